#pragma once

#include <array>
#include <string_view>
#include <type_traits>

namespace lua {

namespace detail {
template <class T>
constexpr std::string_view spelled() {
    std::string_view text = __PRETTY_FUNCTION__;
    auto start = text.find("T = ") + 4;
    return text.substr(start, text.find_first_of(";]", start) - start);
}
}  // namespace detail

// The name under which scripts know a C++ type: as it is written in C++. Specialise it where the compiler writes
// another.
template <class T>
struct TypeName {
    // Every type has two names; the second stands for what may not be changed.
    static constexpr auto text = [] {
        constexpr auto name = detail::spelled<T>();
        std::array<char, name.size() + 7> result{'c', 'o', 'n', 's', 't', ' '};
        for (std::size_t i = 0; i < name.size(); ++i) result[i + 6] = name[i];
        return result;
    }();
};

template <class T>
constexpr const char* typeName() {
    if constexpr (std::is_const_v<T>)
        return TypeName<std::remove_const_t<T>>::text.data();
    else
        return TypeName<T>::text.data() + 6;
}

// A type of its own that stands for T where scripts shall see a T without its functions.
template <class T>
struct Sealed;
template <class T>
constexpr const char* sealedName() {
    return typeName<Sealed<T>>();
}

}  // namespace lua
