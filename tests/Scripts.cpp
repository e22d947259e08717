#include "tests/Scripts.h"

#include "engine/script/ScriptEngine.h"

std::string evaluate(const std::string& body) {
    static const std::string join = R"(
        local function join(_, ...)
            local all = {...}
            for i = 1, select('#', ...) do all[i] = tostring(all[i]) end
            return table.concat(all, ' ')
        end
        evaluated = join(pcall(function() )";
    ScriptEngine& engine = ScriptEngine::get();
    if (!engine.runString(join + body + " end))")) return "this is no function body: " + body;
    auto text = engine.getGlobal("evaluated");
    return dynamic_cast<String&>(*text).value;
}
