#pragma once

#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>

#include "engine/base/Object.h"

// A callback: a target with one of its member functions, or a function object.
//
//   button->onClick(method(this, &ShopLayer::buy));
//   button->onClick([this] { close(); });
//
// The handler may take fewer arguments than the caller has to give. The target is not owned: calling a method whose
// target has died does nothing, and the target lives at least until the call returns. Methods made with method()
// compare equal when target and member function are the same, so that they can be found and removed again; a function
// object equals nothing but its own copies.
template <class... Args>
class Method;

namespace method_detail {

// Calls f with as many of the arguments, from the first on, as it takes.
template <std::size_t N, class F, class Tuple>
constexpr std::size_t takes() {
    if constexpr (N > std::tuple_size_v<Tuple>) {
        return N;
    } else {
        constexpr bool fits = []<std::size_t... I>(std::index_sequence<I...>) {
            return std::is_invocable_v<F, std::tuple_element_t<I, Tuple>...>;
        }
        (std::make_index_sequence<std::tuple_size_v<Tuple> - N>());
        if constexpr (fits)
            return N;
        else
            return takes<N + 1, F, Tuple>();
    }
}

template <class F, class... Args>
concept Handler = takes<0, F, std::tuple<Args...>>()
<= sizeof...(Args);

template <class F, class... Args>
void callWithFirst(F&& f, Args... args) {
    using Tuple = std::tuple<Args...>;
    constexpr std::size_t count = sizeof...(Args) - takes<0, F, Tuple>();
    Tuple all(std::forward<Args>(args)...);
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        std::invoke(f, std::forward<std::tuple_element_t<I, Tuple>>(std::get<I>(all))...);
    }
    (std::make_index_sequence<count>());
}

}  // namespace method_detail

template <class T, class Member>
struct BoundMember {
    T* target;
    Member member;
    Object* object;  // the target as an object; null when it is none

    template <class... Args>
    requires std::is_invocable_v<Member, T*, Args...>
    void operator()(Args&&... args) const { std::invoke(member, target, std::forward<Args>(args)...); }
};

// Bound as the class that declares the member, so that base and derived class name the same callback.
template <class T, class Base, class R, class... P>
auto method(T* target, R (Base::*member)(P...)) {
    return BoundMember<Base, R (Base::*)(P...)>{target, member, objectOf(target)};
}
template <class T, class Base, class R, class... P>
auto method(T* target, R (Base::*member)(P...) const) {
    return BoundMember<const Base, R (Base::*)(P...) const>{target, member, objectOf(target)};
}

template <class... Args>
class Method {
public:
    Method() = default;
    Method(std::nullptr_t) {}

    template <class T, class Member>
    requires method_detail::Handler < const BoundMember<T, Member>
    &, Args... > Method(BoundMember<T, Member> bound) : target_(bound.object), counted_(bound.object) {
        if (!bound.target || !bound.member) return;
        static_assert(sizeof(Member) <= sizeof(member_));
        std::memcpy(member_.data(), &bound.member, sizeof(Member));
        self_ = const_cast<void*>(static_cast<const void*>(bound.target));
        call_ = [](const Method& m, Args... args) {
            BoundMember<T, Member> bound{static_cast<T*>(m.self_), {}, nullptr};
            std::memcpy(&bound.member, m.member_.data(), sizeof(Member));
            method_detail::callWithFirst(std::as_const(bound), std::forward<Args>(args)...);
        };
    }

    template <class F>
    requires(!std::is_same_v<std::decay_t<F>, Method> && method_detail::Handler<std::decay_t<F>&, Args...>)
        Method(F&& f)
        : function_(std::make_shared<std::decay_t<F>>(std::forward<F>(f))) {
        call_ = [](const Method& m, Args... args) {
            auto keep = m.function_;  // the call may replace the callback it came from
            method_detail::callWithFirst(*static_cast<std::decay_t<F>*>(keep.get()), std::forward<Args>(args)...);
        };
    }

    explicit operator bool() const { return call_ && !isDead(); }
    Object* getTarget() const { return target_.get(); }

    void operator()(Args... args) const {
        if (!*this) return;
        KeepAlive alive(target_.get());
        Method self = *this;  // likewise
        self.call_(self, std::forward<Args>(args)...);
    }

    bool operator==(const Method& other) const {
        // A new object may live where a dead one did.
        return call_ == other.call_ && self_ == other.self_ && member_ == other.member_ &&
               function_ == other.function_ && isDead() == other.isDead();
    }

private:
    bool isDead() const { return counted_ && !target_.get(); }

    void (*call_)(const Method&, Args...) = nullptr;
    void* self_ = nullptr;
    std::array<std::byte, 2 * sizeof(void*)> member_{};
    Weak<Object> target_;
    bool counted_ = false;
    std::shared_ptr<void> function_;
};
