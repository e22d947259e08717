#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

// Values as objects: payloads of events and callbacks, and what scripts get and give.

class String : public Object {
public:
    static String* create(std::string value) { return make<String>(std::move(value)); }
    explicit String(std::string value = {}) : value(std::move(value)) {}
    Object* copy() const override { return new String(value); }

    int intValue() const;  // as atoi reads it
    double doubleValue() const;
    bool boolValue() const;  // false for "", "0" and "false"

    std::string value;
};

class Integer : public Object {
public:
    static Integer* create(int value) { return make<Integer>(value); }
    explicit Integer(int value = 0) : value(value) {}
    Object* copy() const override { return new Integer(value); }

    int value;
};

class Float : public Object {
public:
    static Float* create(float value) { return make<Float>(value); }
    explicit Float(float value = 0) : value(value) {}
    Object* copy() const override { return new Float(value); }

    float value;
};

class Double : public Object {
public:
    static Double* create(double value) { return make<Double>(value); }
    explicit Double(double value = 0) : value(value) {}
    Object* copy() const override { return new Double(value); }

    double value;
};

class Boolean : public Object {
public:
    static Boolean* create(bool value) { return make<Boolean>(value); }
    explicit Boolean(bool value = false) : value(value) {}
    Object* copy() const override { return new Boolean(value); }

    bool value;
};

// An ordered list that owns a share of each of its objects.
class Array : public Object {
public:
    static Array* create() { return make<Array>(); }
    static Array* create(std::initializer_list<Object*> objects);
    Object* copy() const override;  // another list of the same objects

    int count() const { return static_cast<int>(objects_.size()); }
    Object* at(int index) const;  // null outside
    Object* last() const { return at(count() - 1); }
    template <class T>
    T* at(int index) const {
        return dynamic_cast<T*>(at(index));
    }
    int indexOf(const Object* object) const;  // -1 when absent
    bool contains(const Object* object) const { return indexOf(object) >= 0; }

    void add(Object* object);  // null is ignored, here and in insert
    void insert(Object* object, int index);
    void remove(const Object* object);  // the first identical one
    void removeAt(int index);
    void removeAll();
    void exchange(int first, int second);

    // The objects of class T, as a list of its own: the array may change during the walk.
    //   for (auto& item : array->all<groundItem>()) …
    template <class T = Object>
    std::vector<Ref<T>> all() const {
        std::vector<Ref<T>> result;
        for (const auto& object : objects_)
            if (auto* typed = dynamic_cast<T*>(object.get())) result.emplace_back(typed);
        return result;
    }

private:
    std::vector<Ref<Object>> objects_;
};

// What its Integers and Strings say; nothing for null.
std::vector<int> toNumbers(const Array* array);

// Keys are texts or integers, kept in the order in which they were first set.
class Dictionary : public Object {
public:
    static Dictionary* create() { return make<Dictionary>(); }

    int count() const { return static_cast<int>(entries_.size()); }
    Object* get(std::string_view key) const;
    Object* get(int key) const;
    template <class T, class Key>
    T* get(const Key& key) const {
        return dynamic_cast<T*>(get(key));
    }
    void set(std::string_view key, Object* object);  // null removes the key
    void set(int key, Object* object);
    void remove(std::string_view key) { set(key, nullptr); }
    void remove(int key) { set(key, nullptr); }
    void removeAll();
    std::vector<std::string> keys() const;  // integer keys as decimal text

private:
    std::vector<std::pair<std::string, Ref<Object>>> entries_;
    std::map<std::string, std::size_t, std::less<>> index_;
};

// Points that scripts collect one by one.
class CCDrawArray : public Object {
public:
    static CCDrawArray* create() { return make<CCDrawArray>(); }
    void addPoint(int x, int y) { points.emplace_back(static_cast<float>(x), static_cast<float>(y)); }
    int count() const { return static_cast<int>(points.size()); }

    std::vector<Point> points;
};
