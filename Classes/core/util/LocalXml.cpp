#include "Classes/core/util/LocalXml.h"

#include "engine/base/Format.h"
#include "engine/io/Files.h"

LocalXml::LocalXml(const std::string& name, const char* rootName) : path_(Files::get().writablePath() + name) {
    if (exists(name)) {
        std::string text = Files::get().getFileContent(path_);
        if (document_.Parse(text.data(), text.size()) == tinyxml2::XML_SUCCESS && root()) return;
        logLine("%s can't be read and begins anew", path_);
        document_.Clear();
    }
    document_.InsertEndChild(document_.NewDeclaration("xml version=\"1.0\" encoding=\"UTF-8\""));
    document_.InsertEndChild(document_.NewElement(rootName));
}

bool LocalXml::exists(const std::string& name) { return Files::get().exists(Files::get().writablePath() + name); }

tinyxml2::XMLElement* LocalXml::findById(tinyxml2::XMLElement* parent, int id) {
    auto* child = parent->FirstChildElement();
    while (child && child->IntAttribute("ID") != id) child = child->NextSiblingElement();
    return child;
}

bool LocalXml::save() {
    tinyxml2::XMLPrinter text;
    document_.Print(&text);
    return Files::get().write(path_, text.CStr());
}
