/*
 * Reads XML with tinyxml2 and offers it in two ways. An XmlTable holds a parsed document and hands
 * out XmlRows, which point into it and must not be used once it is gone. parseXmlFile() and
 * parseXml() also build the whole document first, then walk it and report its elements and texts
 * to a handler. A row without an element answers with empty texts and further empty rows, so
 * look-ups can be chained without checks between them.
 */
#include "engine/io/Xml.h"

#include <tinyxml2.h>

#include <cstdlib>
#include <vector>

#include "engine/base/Format.h"
#include "engine/io/Files.h"

using tinyxml2::XMLElement;

std::string_view XmlRow::name() const { return element_ ? element_->Name() : ""; }

bool XmlRow::has(const char* attribute) const { return element_ && element_->FindAttribute(attribute); }

const char* XmlRow::text(const char* attribute) const {
    const char* value = element_ ? element_->Attribute(attribute) : nullptr;
    return value ? value : "";
}

// Reads the leading number and ignores the rest: "12px" gives 12, a missing attribute 0.
int XmlRow::number(const char* attribute) const { return static_cast<int>(std::strtol(text(attribute), nullptr, 10)); }
float XmlRow::real(const char* attribute) const { return std::strtof(text(attribute), nullptr); }

// Finds only text that comes before the first child element: <a><b/>x</a> gives "".
const char* XmlRow::content() const {
    const char* text = element_ ? element_->GetText() : nullptr;
    return text ? text : "";
}

void XmlRow::forEachAttribute(const std::function<void(const char*, const char*)>& use) const {
    auto* attribute = element_ ? element_->FirstAttribute() : nullptr;
    for (; attribute; attribute = attribute->Next()) use(attribute->Name(), attribute->Value());
}

XmlRow XmlRow::child(int index) const {
    // Counts child elements from 0: index 2 takes two steps from the first. A negative index or
    // one past the last gives an empty row.
    auto* element = element_ && index >= 0 ? element_->FirstChildElement() : nullptr;
    while (element && index-- > 0) element = element->NextSiblingElement();
    return XmlRow(element);
}

XmlRow XmlRow::child(const char* name) const { return XmlRow(element_ ? element_->FirstChildElement(name) : nullptr); }
XmlRow::Iterator XmlRow::begin() const { return Iterator(element_ ? element_->FirstChildElement() : nullptr); }

XmlRow::Iterator& XmlRow::Iterator::operator++() {
    // Needs a current element; after the last one it becomes null, the state in which begin()
    // starts for a row without children.
    element_ = element_->NextSiblingElement();
    return *this;
}

// An empty document when the file is missing or broken.
static std::unique_ptr<tinyxml2::XMLDocument> load(const std::string& name) {
    auto bytes = Files::get().read(name);
    if (!bytes) {
        logError("%s is missing", name);
        return std::make_unique<tinyxml2::XMLDocument>();
    }
    std::string_view text(reinterpret_cast<const char*>(bytes->data()), bytes->size());
    // Looking for entities value by value is dear, and most tables have none.
    bool hasEntities = text.find('&') != text.npos;
    // The choice holds for the whole file: a single "&" turns entity decoding on for all its
    // values.
    auto document = std::make_unique<tinyxml2::XMLDocument>(hasEntities);
    // A failed parse leaves tinyxml2's document without nodes, so callers see a missing root just
    // as for a missing file.
    if (document->Parse(text.data(), text.size()) != tinyxml2::XML_SUCCESS)
        logError("%s can't be read: %s", name, document->ErrorStr());
    return document;
}

XmlTable::XmlTable(const std::string& name) : document_(load(name)) {}
XmlTable::~XmlTable() = default;
XmlRow XmlTable::root() const { return XmlRow(document_->RootElement()); }

// Hands over the rows one by one and deletes each after its call, so memory shrinks along the way.
// The section is empty afterwards, and a row that use() keeps would dangle.
void XmlTable::takeRows(XmlRow section, const std::function<void(XmlRow)>& use) {
    auto* parent = const_cast<XMLElement*>(section.element_);  // it is this table's own
    // Asks for the first child each time, since the previous row has been deleted and can't lead
    // to its sibling.
    while (auto* row = parent ? parent->FirstChildElement() : nullptr) {
        use(XmlRow(row));
        // With the remarks before it, which would be searched through again and again.
        while (parent->FirstChild() != row) parent->DeleteChild(parent->FirstChild());
        parent->DeleteChild(row);
    }
}

static void report(const XMLElement& element, XmlHandler& handler, void* context) {
    std::vector<const char*> attributes;
    for (auto* attribute = element.FirstAttribute(); attribute; attribute = attribute->Next())
        attributes.insert(attributes.end(), {attribute->Name(), attribute->Value()});
    // Names and values alternate up to a closing null: id="7" becomes "id", "7", nullptr. An
    // element without attributes passes a null pointer instead of a list.
    attributes.push_back(nullptr);
    handler.startElement(context, element.Name(), attributes.size() > 1 ? attributes.data() : nullptr);

    std::string text;
    // Gathers text until an element interrupts it, so a remark doesn't split it: a<!-- r -->b<c/>d
    // reports "ab", then c, then "d".
    auto reportText = [&] {
        if (!text.empty()) handler.textHandler(context, text.c_str(), static_cast<int>(text.size()));
        text.clear();
    };
    for (auto* node = element.FirstChild(); node; node = node->NextSibling()) {
        if (node->ToText()) text += node->Value();
        if (!node->ToElement()) continue;
        reportText();
        report(*node->ToElement(), handler, context);
    }
    // Text after the last child must go out before the element ends.
    reportText();
    handler.endElement(context, element.Name());
}

static bool report(const tinyxml2::XMLDocument& document, XmlHandler& handler, void* context) {
    if (!document.RootElement()) return false;
    report(*document.RootElement(), handler, context);
    return true;
}

bool parseXmlFile(const std::string& name, XmlHandler& handler, void* context) {
    // The document lives until report() returns, so the handler must copy any text it wants to
    // keep.
    return report(*load(name), handler, context);
}

bool parseXml(std::string_view text, XmlHandler& handler, void* context) {
    tinyxml2::XMLDocument document;
    // Parsing finishes before the first report, so broken text reaches the handler not even in
    // part.
    return document.Parse(text.data(), text.size()) == tinyxml2::XML_SUCCESS && report(document, handler, context);
}
