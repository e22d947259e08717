#include "engine/base/Values.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <cstdlib>

int String::intValue() const { return std::atoi(value.c_str()); }
double String::doubleValue() const { return std::atof(value.c_str()); }
bool String::boolValue() const { return !value.empty() && value != "0" && value != "false"; }

Array* Array::create(std::initializer_list<Object*> objects) {
    auto* array = create();
    for (auto* object : objects) array->add(object);
    return array;
}

Object* Array::copy() const {
    auto* other = new Array;
    other->objects_ = objects_;
    return other;
}

Object* Array::at(int index) const { return index >= 0 && index < count() ? objects_[index].get() : nullptr; }

int Array::indexOf(const Object* object) const {
    for (int i = 0; i < count(); ++i)
        if (objects_[i].get() == object) return i;
    return -1;
}

void Array::add(Object* object) {
    if (object) objects_.emplace_back(object);
}

void Array::insert(Object* object, int index) {
    if (object) objects_.insert(objects_.begin() + std::clamp(index, 0, count()), object);
}

void Array::remove(const Object* object) { removeAt(indexOf(object)); }

void Array::removeAt(int index) {
    if (index < 0 || index >= count()) return;
    auto keep = objects_[index];  // its end may change this array
    objects_.erase(objects_.begin() + index);
}

void Array::removeAll() {
    KeepAlive alive(this);
    auto gone = std::exchange(objects_, {});  // likewise
    gone.clear();
    if (objects_.empty()) objects_.swap(gone);  // what is filled anew in every frame keeps its room
}

void Array::exchange(int first, int second) {
    if (at(first) && at(second)) std::swap(objects_[first], objects_[second]);
}

static int toInt(double number) { return std::abs(number) <= INT_MAX ? static_cast<int>(number) : 0; }

std::vector<int> toNumbers(const Array* array) {
    std::vector<int> numbers;
    for (int i = 0; array && i < array->count(); ++i) {
        if (auto* number = array->at<Integer>(i)) numbers.push_back(number->value);
        if (auto* number = array->at<Double>(i)) numbers.push_back(toInt(number->value));
        if (auto* text = array->at<String>(i)) numbers.push_back(text->intValue());
    }
    return numbers;
}

Object* Dictionary::get(std::string_view key) const {
    auto found = index_.find(key);
    return found == index_.end() ? nullptr : entries_[found->second].second.get();
}

Object* Dictionary::get(int key) const { return get(std::to_string(key)); }

void Dictionary::set(std::string_view key, Object* object) {
    auto found = index_.find(key);
    if (found != index_.end()) {
        auto place = found->second;
        Ref<Object> old = entries_[place].second;
        if (object) {
            entries_[place].second = object;
            return;
        }
        entries_.erase(entries_.begin() + place);
        index_.erase(found);
        for (auto& [text, position] : index_)
            if (position > place) --position;
    } else if (object) {
        index_.emplace(key, entries_.size());
        entries_.emplace_back(key, object);
    }
}

void Dictionary::removeAll() {
    index_.clear();
    auto gone = std::exchange(entries_, {});
}

void Dictionary::set(int key, Object* object) { set(std::to_string(key), object); }

std::vector<std::string> Dictionary::keys() const {
    std::vector<std::string> result;
    for (const auto& [key, object] : entries_) result.push_back(key);
    return result;
}
