#pragma once

#include <type_traits>
#include <utility>

// A field with its pair getNAME and setNAME.
//   PROPERTY(int, Money)
#define PROPERTY(Type, Name)                                                \
public:                                                                     \
    std::add_const_t<Type>& get##Name() const { return property##Name##_; } \
    void set##Name(Type value) { property##Name##_ = std::move(value); }    \
                                                                            \
private:                                                                    \
    Type property##Name##_{};                                               \
                                                                            \
public:
