#include "Classes/core/scripts/PublicSendLuaData.h"

#include "engine/base/Format.h"

std::optional<std::string> PublicSendLuaData::textOf(const Object* value) {
    if (auto* text = dynamic_cast<const String*>(value)) return text->value;
    if (auto* number = dynamic_cast<const Double*>(value)) return format("%.14g", number->value);
    return std::nullopt;
}

PublicSendLuaData* PublicSendLuaData::getInstance() {
    static PublicSendLuaData instance;
    return &instance;
}

void PublicSendLuaData::callLuaFuncPar(const std::string& function, const std::vector<ScriptValue>& values) {
    ScriptEngine::get().callGlobal(function, values);
}

std::string PublicSendLuaData::callLuaFuncParReturn(const std::string& function,
                                                    const std::vector<ScriptValue>& values) {
    auto result = ScriptEngine::get().callGlobal(function, values);
    return result ? textOf(result.get()).value_or("") : "0";
}

static Ref<Object> globalOf(const std::string& file, const std::string& name) {
    auto& engine = ScriptEngine::get();
    return engine.runFile(file) ? engine.getGlobal(name) : nullptr;
}

std::optional<std::string> PublicSendLuaData::getLuaVarString(const std::string& file, const std::string& name) {
    return textOf(globalOf(file, name));
}

std::optional<std::string> PublicSendLuaData::getLuaVarOneOfTable(const std::string& file, const std::string& table,
                                                                  const std::string& key) {
    auto values = getLuaVarTable(file, table);
    auto found = values.find(key);
    return found == values.end() ? std::nullopt : std::optional(found->second);
}

std::map<std::string, std::string> PublicSendLuaData::getLuaVarTable(const std::string& file,
                                                                     const std::string& table) {
    std::map<std::string, std::string> result;
    auto global = globalOf(file, table);
    if (auto* values = dynamic_cast<Dictionary*>(global.get()))
        for (const auto& key : values->keys())
            if (auto text = textOf(values->get(key))) result[key] = *text;
    if (auto* list = dynamic_cast<Array*>(global.get()))
        for (int i = 0; i < list->count(); ++i)
            if (auto text = textOf(list->at(i))) result[std::to_string(i + 1)] = *text;
    return result;
}
