#pragma once

#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "engine/script/ScriptEngine.h"

// Calls script functions by name: "name", "table.field", or "table:method", which gets the table first.
//   CLuaOperator::getInstancePtr()->callLuaFunction("PanelShop:buildControls", {panel, 3});
class CLuaOperator : public CSingleton<CLuaOperator> {
public:
    bool callLuaFunction(const std::string& name, const std::vector<ScriptValue>& arguments = {});
    ScriptFunction loadFile(const std::string& path);  // the file as a function; none when it is missing or wrong
    bool doFile(const std::string& path);
    // A global, or "table.field"; nothing happens when there is no such table.
    void setVaule(const std::string& name, const ScriptValue& value);
    void stackDump();  // logs what lies on the script stack
};
