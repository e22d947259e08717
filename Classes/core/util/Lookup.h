#pragma once

// Reading a map without adding to it.

// Where its value for the key lies; null when it has none.
template <class Map, class Key>
auto* findValue(Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

// For a map of Ref or Weak: the object itself.
template <class Map, class Key>
auto* findObject(const Map& map, const Key& key) {
    const auto* held = findValue(map, key);
    return held ? held->get() : nullptr;
}

// A copy of the value.
template <class Map, class Key>
typename Map::mapped_type valueOr(const Map& map, const Key& key, typename Map::mapped_type otherwise) {
    const auto* value = findValue(map, key);
    return value ? *value : otherwise;
}
