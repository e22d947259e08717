#pragma once

#include <functional>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>

namespace tinyxml2 {
class XMLDocument;
class XMLElement;
}  // namespace tinyxml2

// One element of a table. Missing attributes read as 0 and "", missing children as an element without anything.
//
//   XmlTable table("table/music.xml");
//   for (XmlRow row : table.root())
//       sounds[row.text("key")] = row.text("sound");
class XmlRow {
public:
    explicit XmlRow(const tinyxml2::XMLElement* element = nullptr) : element_(element) {}

    explicit operator bool() const { return element_; }
    std::string_view name() const;
    bool has(const char* attribute) const;
    const char* text(const char* attribute) const;  // never null
    int number(const char* attribute) const;
    float real(const char* attribute) const;
    const char* content() const;  // the text between the tags
    // In the order of the file. For tables of many rows: by name, every attribute is searched for.
    void forEachAttribute(const std::function<void(const char* name, const char* value)>& use) const;
    XmlRow child(int index) const;
    XmlRow child(const char* name) const;

    class Iterator {
    public:
        using value_type = XmlRow;
        using difference_type = std::ptrdiff_t;
        explicit Iterator(const tinyxml2::XMLElement* element = nullptr) : element_(element) {}
        XmlRow operator*() const { return XmlRow(element_); }
        Iterator& operator++();
        bool operator==(const Iterator&) const = default;

    private:
        const tinyxml2::XMLElement* element_;
    };
    Iterator begin() const;  // the child elements in order
    Iterator end() const { return Iterator(); }

private:
    friend class XmlTable;
    const tinyxml2::XMLElement* element_;
};

// An XML file read through the file utilities. A missing or broken file logs its name and has an empty root.
class XmlTable {
public:
    explicit XmlTable(const std::string& name);
    ~XmlTable();
    XmlRow root() const;
    // For tables of many rows: each child of the section is freed right after its use, while it is still in the cache.
    void takeRows(XmlRow section, const std::function<void(XmlRow)>& use);

private:
    std::unique_ptr<tinyxml2::XMLDocument> document_;
};

// Reads a document as events. The text between two tags comes in one piece, entities resolved. `attributes` is a flat
// list name, value, …, null; null when there are none.
class XmlHandler {
public:
    virtual ~XmlHandler() = default;
    virtual void startElement(void* context, const char* name, const char** attributes) = 0;
    virtual void endElement(void* context, const char* name) = 0;
    virtual void textHandler(void* context, const char* text, int length) = 0;
};
bool parseXmlFile(const std::string& name, XmlHandler& handler, void* context = nullptr);
bool parseXml(std::string_view text, XmlHandler& handler, void* context = nullptr);
