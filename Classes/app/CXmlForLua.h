#pragma once

#include <memory>
#include <string>

#include "Classes/core/CSingleton.h"

namespace tinyxml2 {
class XMLDocument;
class XMLElement;
}  // namespace tinyxml2

// A cursor with which scripts walk through an XML file. A failed step to a first child leaves it nowhere until
// moveToRoot(); other failed steps leave it where it was.
class CXmlForLua : public Object, public CSingleton<CXmlForLua> {
public:
    CXmlForLua();
    ~CXmlForLua() override;

    bool beginRead(const std::string& path);
    void endRead();

    bool moveToRoot();
    bool moveToParent();
    // With no name, any element will do.
    bool firstChildElement(const char* name = nullptr);
    bool nextSiblingElement(const char* name = nullptr);
    bool preSiblingElement(const char* name = nullptr);

    const char* elementName() const;                       // null when the cursor is nowhere
    const char* attribute(const std::string& name) const;  // null when absent

private:
    bool moveTo(const tinyxml2::XMLElement* element);

    std::unique_ptr<tinyxml2::XMLDocument> document_;
    const tinyxml2::XMLElement* current_ = nullptr;
};
