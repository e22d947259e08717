#pragma once

#include <map>
#include <string>
#include <string_view>

#include "Classes/core/CSingleton.h"

// The names of the styles that items have, from "table/style.xml".
class styleManager : public CSingleton<styleManager> {
public:
    styleManager() { readStyleXML(); }
    void readStyleXML();
    void resetStyleMap() { names_.clear(); }

    bool isStyleExist(int style) const { return names_.contains(style); }
    const std::string& getStyleName(int style) const;  // "" when unknown
    int getStyleID(std::string_view name) const;       // 0 when unknown

private:
    std::map<int, std::string> names_;
};
