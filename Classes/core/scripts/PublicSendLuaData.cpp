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
