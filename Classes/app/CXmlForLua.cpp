#include "Classes/app/CXmlForLua.h"

#include <tinyxml2.h>

#include "engine/io/Files.h"
#include "engine/script/Binder.h"

CXmlForLua::CXmlForLua() = default;
CXmlForLua::~CXmlForLua() = default;

bool CXmlForLua::beginRead(const std::string& path) {
    endRead();
    auto bytes = Files::get().read(path);
    if (!bytes) return false;
    auto document = std::make_unique<tinyxml2::XMLDocument>();
    if (document->Parse(reinterpret_cast<const char*>(bytes->data()), bytes->size())) return false;
    document_ = std::move(document);
    return moveToRoot();
}

void CXmlForLua::endRead() {
    current_ = nullptr;
    document_.reset();
}

bool CXmlForLua::moveTo(const tinyxml2::XMLElement* element) {
    if (element) current_ = element;
    return element;
}

bool CXmlForLua::moveToRoot() { return document_ && moveTo(document_->RootElement()); }

bool CXmlForLua::moveToParent() { return current_ && current_->Parent() && moveTo(current_->Parent()->ToElement()); }

bool CXmlForLua::firstChildElement(const char* name) {
    if (current_) current_ = current_->FirstChildElement(name);
    return current_;
}

bool CXmlForLua::nextSiblingElement(const char* name) { return current_ && moveTo(current_->NextSiblingElement(name)); }

bool CXmlForLua::preSiblingElement(const char* name) {
    return current_ && moveTo(current_->PreviousSiblingElement(name));
}

const char* CXmlForLua::elementName() const { return current_ ? current_->Name() : nullptr; }

const char* CXmlForLua::attribute(const std::string& name) const {
    return current_ ? current_->Attribute(name.c_str()) : nullptr;
}

BIND(app) {
    module.type<CXmlForLua>("CXmlForLua", base<Object>)
        .constructor<>()
        .function<&CXmlForLua::getInstancePtr>("getInstancePtr")
        .function<&CXmlForLua::destoryInstance>("destoryInstance")
        .method<&CXmlForLua::beginRead>("beginRead", returnsTexts)
        .method<&CXmlForLua::endRead>("endRead")
        .method<&CXmlForLua::moveToRoot>("moveToRoot")
        .method<&CXmlForLua::moveToParent>("moveToParent")
        .method<&CXmlForLua::firstChildElement>("firstChildElement", defaults<nullptr>)
        .method<&CXmlForLua::nextSiblingElement>("nextSiblingElement", defaults<nullptr>)
        .method<&CXmlForLua::preSiblingElement>("preSiblingElement", defaults<nullptr>)
        .method<&CXmlForLua::attribute>("attribute")
        .method<&CXmlForLua::elementName>("elementName");
}
