/*
 * Builds nested objects from a property list's XML by recursion: readDictionary() and read() call
 * each other once for each level of nesting.
 */
#include "engine/io/PropertyList.h"

#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/io/Xml.h"

static Object* read(XmlRow value);

static Dictionary* readDictionary(XmlRow entries) {
    auto* dictionary = Dictionary::create();
    std::string key;
    for (XmlRow entry : entries) {
        // A key waits here for the element after it: <key>a</key><string>1</string> sets "a" to
        // "1".
        if (entry.name() == "key")
            key = entry.content();
        else
            dictionary->set(key, read(entry));
    }
    return dictionary;
}

static Object* read(XmlRow value) {
    if (value.name() == "dict") return readDictionary(value);
    if (value.name() == "array") {
        auto* array = Array::create();
        for (XmlRow entry : value) array->add(read(entry));
        return array;
    }
    // Here the element's name is the value, as its content is empty.
    if (value.name() == "true" || value.name() == "false") return String::create(std::string(value.name()));
    return String::create(value.content());
}

Dictionary* readPropertyList(const std::string& name) {
    XmlTable file(name);
    if (XmlRow content = file.root().child("dict")) return readDictionary(content);
    // A file that is missing or broken has no root and was logged on loading, so this speaks only
    // of readable XML without a "dict".
    if (file.root()) logLine("%s is no property list", name);
    return nullptr;
}
