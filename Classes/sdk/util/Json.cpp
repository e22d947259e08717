#include "Classes/sdk/util/Json.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <iomanip>
#include <sstream>

namespace velthars {
namespace {

using rapidjson::Document;
using rapidjson::Value;

constexpr int kDeepest = 128;  // containers are converted, and freed, by recursion
constexpr int kInnerPrecision = 2;

std::string withDecimals(double number, int precision) {
    std::ostringstream text;
    text << std::fixed << std::setprecision(std::max(0, precision)) << number;
    return text.str();
}

class PrecisionWriter : public rapidjson::Writer<rapidjson::StringBuffer> {
public:
    PrecisionWriter(rapidjson::StringBuffer& buffer, int precision) : Writer(buffer), precision_(precision) {}

    bool Double(double number) {
        std::string text = withDecimals(number, precision_);
        return RawValue(text.c_str(), text.size(), rapidjson::kNumberType);
    }

private:
    int precision_;
};

// Null when it is no JSON.
Document parse(const char* json) {
    Document document;
    if (json) document.Parse<rapidjson::kParseIterativeFlag>(json);
    return document;
}

// As it reads once it has been written: without decimals it is an integer.
void round(Value& number, int precision) {
    if (number.IsDouble()) number = parse(withDecimals(number.GetDouble(), precision).c_str()).Move();
}

// `depth` counts the containers around the value. Null when it has no counterpart.
Object* toObject(Value& value, int precision, int depth = 0) {
    if (depth > 1) round(value, precision);
    if (depth > 2) round(value, kInnerPrecision);

    if (value.IsBool()) return Boolean::create(value.GetBool());
    if (value.IsString()) return String::create(value.GetString());
    if (value.IsDouble()) return Double::create(value.GetDouble());
    if (value.IsInt()) return Integer::create(value.GetInt());
    if (depth == kDeepest) return nullptr;
    if (value.IsObject()) {
        auto* dictionary = Dictionary::create();
        for (auto& member : value.GetObject())
            if (auto* object = toObject(member.value, precision, depth + 1))
                dictionary->set(member.name.GetString(), object);
        return dictionary;
    }
    if (value.IsArray()) {
        auto* array = Array::create();
        for (auto& element : value.GetArray()) array->add(toObject(element, precision, depth + 1));
        return array;
    }
    return nullptr;
}

template <class Container>
Container* toContainer(const char* json, int precision) {
    auto* container = dynamic_cast<Container*>(jsonToObject(json, precision));
    return container ? container : Container::create();
}

Value toValue(Document& document, const Object* object, int depth);

Value toValue(Document& document, const std::string& text) {
    return {text.data(), static_cast<rapidjson::SizeType>(text.size()), document.GetAllocator()};
}

Value getMapValue(Document& document, const Dictionary* dictionary, int depth = 0) {
    Value members(rapidjson::kObjectType);
    if (!dictionary) return members;
    for (const auto& key : dictionary->keys())
        if (Value value = toValue(document, dictionary->get(key), depth + 1); !value.IsNull())
            members.AddMember(toValue(document, key).Move(), value, document.GetAllocator());
    return members;
}

Value getVectorValue(Document& document, const Array* array, int depth = 0) {
    Value elements(rapidjson::kArrayType);
    if (!array) return elements;
    for (const auto& object : array->all())
        if (Value value = toValue(document, object, depth + 1); !value.IsNull())
            elements.PushBack(value, document.GetAllocator());
    return elements;
}

// Null when it has no counterpart.
Value toValue(Document& document, const Object* object, int depth) {
    if (auto* text = dynamic_cast<const String*>(object)) return toValue(document, text->value);
    if (auto* integer = dynamic_cast<const Integer*>(object)) return Value(integer->value);
    if (auto* number = dynamic_cast<const Double*>(object)) return Value(number->value);
    if (auto* number = dynamic_cast<const Float*>(object)) return Value(double{number->value});
    if (auto* truth = dynamic_cast<const Boolean*>(object)) return Value(truth->value);
    if (depth == kDeepest) return {};
    if (auto* dictionary = dynamic_cast<const Dictionary*>(object)) return getMapValue(document, dictionary, depth);
    if (auto* array = dynamic_cast<const Array*>(object)) return getVectorValue(document, array, depth);
    return {};
}

std::string write(const Value& value, int precision) {
    rapidjson::StringBuffer buffer;
    PrecisionWriter writer(buffer, precision);
    value.Accept(writer);
    return buffer.GetString();
}

}  // namespace

Object* jsonToObject(const char* json, int precision) {
    Document document = parse(json);
    return document.IsObject() || document.IsArray() ? toObject(document, precision) : make<Object>();
}

Dictionary* JsonToMap(const char* json, int precision) { return toContainer<Dictionary>(json, precision); }
Array* JsonToVec(const char* json, int precision) { return toContainer<Array>(json, precision); }

std::string mapToJson(const Dictionary* dictionary, int precision) {
    Document document;
    return write(getMapValue(document, dictionary), precision);
}

std::string vectorToJson(const Array* array, int precision) {
    Document document;
    return write(getVectorValue(document, array), precision);
}

std::string digitsOf(const char* json, const char* key) {
    Document document = parse(json);
    if (!document.IsObject()) return "";
    auto member = document.FindMember(key);
    return member != document.MemberEnd() && member->value.IsInt64() ? std::to_string(member->value.GetInt64()) : "";
}

std::optional<std::string> textOf(const Dictionary* dictionary, const std::string& key) {
    auto* text = dictionary ? dictionary->get<String>(key) : nullptr;
    return text ? std::optional(text->value) : std::nullopt;
}

}  // namespace velthars
