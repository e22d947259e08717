#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "Classes/core/player/MyTools.h"
#include "engine/base/Values.h"
#include "engine/script/Binder.h"

// Scripts find what a feature keeps of a login on the player, too. In the feature's X_script.cpp:
//
//   BIND(social) {
//       auto player = module.type<MyTools>("MyTools", base<Object>);
//       bindField<coupleCard, &CoupleCard::wish>(player, "hopeDec");
//   }
//
// Here coupleCard() is the feature's record: see UntilLogout.
template <auto record, auto Field>
auto& fieldOf(MyTools&) {
    return record().*Field;
}
template <auto record, auto Field>
void setFieldOf(MyTools&, const std::remove_reference_t<decltype(record().*Field)>& value) {
    record().*Field = value;
}
template <auto record, auto Field>
void bindField(lua::Type<MyTools>& type, const char* name) {
    type.variable<fieldOf<record, Field>, setFieldOf<record, Field>>(name);
}

// One field of every record in a list, as a list of its own. What scripts do with it doesn't reach the records.
template <auto List, auto Field>
auto column(MyTools& tools) {
    const auto& records = std::invoke(List, tools);
    std::vector<std::remove_cvref_t<decltype(std::invoke(Field, *records.begin()))>> values;
    for (const auto& record : records) values.push_back(std::invoke(Field, record));
    return values;
}
// Scripts that put in a list of another length go on with the other fields: the records follow.
template <auto List, auto Field>
void setColumn(MyTools& tools, const decltype(column<List, Field>(tools))& values) {
    auto& records = std::invoke(List, tools);
    records.resize(values.size());
    for (std::size_t i = 0; i < values.size(); ++i) std::invoke(Field, records[i]) = values[i];
}
template <auto List, auto Field>
void bindColumn(lua::Type<MyTools>& type, const char* name) {
    type.variable<column<List, Field>, setColumn<List, Field>>(name);
}

template <auto List>
int countOf(MyTools& tools) {
    return static_cast<int>(std::invoke(List, tools).size());
}
template <auto List>
void cutTo(MyTools& tools, int count) {
    std::invoke(List, tools).resize(static_cast<std::size_t>(std::clamp(count, 0, countOf<List>(tools))));
}
template <auto List>
void bindCount(lua::Type<MyTools>& type, const char* name) {
    type.variable<countOf<List>, cutTo<List>>(name);
}

inline Array* asObjects(const std::vector<int>& numbers) {
    auto* objects = Array::create();
    for (int number : numbers) objects->add(Integer::create(number));
    return objects;
}
