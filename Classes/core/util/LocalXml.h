#pragma once

#include <tinyxml2.h>

#include <string>

// A small XML file in the writable folder, changed and written as a whole. One that can't be read is begun anew.
class LocalXml {
public:
    LocalXml(const std::string& name, const char* rootName);
    static bool exists(const std::string& name);

    tinyxml2::XMLElement* root() { return document_.RootElement(); }
    // The first child whose attribute "ID" has this value; null when there is none.
    static tinyxml2::XMLElement* findById(tinyxml2::XMLElement* parent, int id);
    bool save();

private:
    std::string path_;
    tinyxml2::XMLDocument document_;
};
