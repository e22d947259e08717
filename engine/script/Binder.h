#pragma once

#include <cstring>
#include <typeinfo>
#include <vector>

#include "engine/script/Conversion.h"

// Makes C++ classes known to the scripts, one line a name, in X_script.cpp beside X.cpp:
//
//   BIND(town) {  // the engine's classes are there from the start, all others come with the game
//       module.type<Lantern>("Lantern", base<Layer>)
//           .constructor<>()                       // new, new_local, Lantern(), delete
//           .function<&Lantern::create>("create")  // Lantern:create()
//           .method<&Lantern::light>("light")      // lantern:light(2)
//           .variable<&Lantern::colour>("colour")  // lantern.colour = 1
//           .constant("RED", 1);
//       module.function<&has_bit>("has_bit").constant("MAX_CHAT_HISTORY", 100);
//   }
//
// Any function pointer will do, a lambda too; for a method its first parameter may be the object:
//           .method<[](Node& node, int tag) { return node.getChildByTag(tag); }>("getChildByTag")
// Overloads: bind the same name several times, the one to be tried first last.
// Trailing parameters that scripts may leave out: .function<&T::create>("create", defaults<-384>)
// Texts that a function takes and scripts get back after its result: .method<&T::get>("get", returnsTexts)
// An object that is nil or has died is null to a function that takes a pointer, and the script's error where it takes a
// reference. A list may come as a table, and what the function puts into it gets there. Functions of scripts come as
// ScriptFunction or any Method<…>, other values of any kind as Ref<Object>.
// Results are engine objects or copies; what is neither is refused by the compiler. A std::shared_ptr is shared, and a
// std::tuple brings several results. A variable is the field itself, which keeps its owner alive: box.origin.x = 1

#define BIND_NAME2(name, line) name##line
#define BIND_NAME(name, line) BIND_NAME2(name, line)
#define BIND(group)                                                                                \
    static void BIND_NAME(bindings, __LINE__)(lua::Module & module);                               \
    static const lua::Binding BIND_NAME(binding, __LINE__)(#group, BIND_NAME(bindings, __LINE__)); \
    static void BIND_NAME(bindings, __LINE__)([[maybe_unused]] lua::Module & module)

namespace lua {

class Module;

// One BIND. They stand in a list from the start of the program on.
struct Binding {
    Binding(const char* group, void (*declare)(Module&));
    const char* group;
    void (*declare)(Module&);
    const Binding* next;
};

void openBindings(lua_State* state, bool (*isWanted)(std::string_view group));

template <auto... Values>
struct Defaults {
    static constexpr std::tuple values{Values...};
};
struct ReturnsTexts {
    static constexpr std::tuple<> values{};
};

namespace detail {

// Runs a bound function: the number of its results, or kMismatch when the arguments don't fit.
using Call = int (*)(lua_State*, tolua_Error*);
constexpr int kMismatch = -1;

// Without a type they are global.
void addFunction(lua_State* state, const char* type, const char* name, lua_CFunction function, Call call);
void addVariable(lua_State* state, const char* type, const char* name, lua_CFunction get, lua_CFunction set);
void addConstant(lua_State* state, const char* type, const char* name, double value);

// These find the bound name in the running function's first upvalue.
int raiseMismatch(lua_State* state, tolua_Error* error);
int raiseNoSelf(lua_State* state);

bool isSelf(lua_State* state, const char* type, tolua_Error* error);
std::string castName(std::string type);

// --- Calls

template <class... P>
struct Parameters {};

template <class R, bool isConst, class... P>
struct Shape {
    using Result = R;
    using List = Parameters<P...>;
    static constexpr bool kConst = isConst;
};

template <class F>
struct Signature : Signature<decltype(+std::declval<F>())> {};  // a lambda, as the function pointer that it can be
template <class R, class... P>
struct Signature<R (*)(P...)> : Shape<R, false, P...> {};
template <class R, class... P>
struct Signature<R (*)(P...) noexcept> : Shape<R, false, P...> {};
template <class R, class T, class... P>
struct Signature<R (T::*)(P...)> : Shape<R, false, P...> {};
template <class R, class T, class... P>
struct Signature<R (T::*)(P...) noexcept> : Shape<R, false, P...> {};
template <class R, class T, class... P>
struct Signature<R (T::*)(P...) const> : Shape<R, true, P...> {};
template <class R, class T, class... P>
struct Signature<R (T::*)(P...) const noexcept> : Shape<R, true, P...> {};

// The class that has the member: T or one above it.
template <class F, class T>
T* ownerOf(F T::*);
template <auto F, class T>
using OwnerOf = std::conditional_t<std::is_const_v<T>, std::add_const_t<std::remove_pointer_t<decltype(ownerOf(F))>>,
                                   std::remove_pointer_t<decltype(ownerOf(F))>>;

// A free function bound as a method: its first parameter is the object.
template <class List>
struct WithoutSelf;
template <class First, class... P>
struct WithoutSelf<Parameters<First, P...>> {
    using List = Parameters<P...>;
    static constexpr bool kConst = std::is_const_v<std::remove_pointer_t<std::remove_reference_t<First>>>;
    static constexpr bool kPointer = std::is_pointer_v<First>;
};

template <class T>
class Called {
public:
    explicit Called(lua_State* state) : pointer_(pointerAt<T>(state, 1)) {}
    T* get() const { return pointer_; }

private:
    T* pointer_;
};
template <Counted T>
class Called<T> : CalledObject {
public:
    explicit Called(lua_State* state) : CalledObject(lua_touserdata(state, 1)) {}
    T* get() const { return static_cast<T*>(CalledObject::get()); }
};

enum class Kind { Global, Static, Method };

template <Kind kind, class T, auto F, class... Options>
class Bound {
public:
    static int call(lua_State* state, tolua_Error* error) {
        return [&]<class... P>(Parameters<P...> list) {
            return run(state, error, list, std::index_sequence_for<P...>());
        }(List());
    }

private:
    using Function = std::remove_const_t<decltype(F)>;
    using Whole = Signature<Function>;
    using Result = typename Whole::Result;
    static constexpr bool kMember = std::is_member_function_pointer_v<Function>;

    static auto shape() {
        if constexpr (kind == Kind::Method && !kMember)
            return WithoutSelf<typename Whole::List>();
        else
            return Whole();
    }
    using List = typename decltype(shape())::List;
    using Self = std::conditional_t<decltype(shape())::kConst, const T, T>;

    static constexpr bool kReturnsTexts = (std::same_as<Options, ReturnsTexts> || ...);
    static constexpr auto defaults = std::tuple_cat(Options::values...);
    static constexpr std::size_t kDefaults = std::tuple_size_v<decltype(defaults)>;

    template <class P, std::size_t left>  // `left`: how many parameters follow
    static decltype(auto) argument(lua_State* state, int index) {
        if constexpr (left >= kDefaults)
            return read<P>(state, index);
        else {
            using V = std::remove_cvref_t<P>;
            return lua_isnone(state, index) ? static_cast<V>(std::get<kDefaults - 1 - left>(defaults))
                                            : static_cast<V>(read<P>(state, index));
        }
    }

    // What the function changed in an argument: a text is a further result.
    template <class P, class Held>
    static int giveBack(lua_State* state, [[maybe_unused]] int index, const Held& held) {
        if constexpr (std::same_as<P, std::string&> || (kReturnsTexts && std::same_as<P, const std::string&>)) {
            lua_pushlstring(state, held.data(), held.size());
            return 1;
        } else if constexpr (std::is_lvalue_reference_v<P> && IsList<std::remove_reference_t<P>>::value) {
            returnList(state, index, held);
        }
        return 0;
    }

    template <class... P, std::size_t... I>
    static int run(lua_State* state, tolua_Error* error, Parameters<P...>, std::index_sequence<I...>) {
        constexpr int first = kind == Kind::Global ? 1 : 2;
        constexpr std::size_t count = sizeof...(P);
        if constexpr (kind == Kind::Static)
            if (!tolua_isusertable(state, 1, typeName<T>(), 0, error)) return kMismatch;
        if constexpr (kind == Kind::Method)
            if (!isSelf(state, typeName<Self>(), error)) return kMismatch;
        if (!(fits<P>(state, first + static_cast<int>(I), count - I <= kDefaults, error) && ...) ||
            !tolua_isnoobj(state, first + static_cast<int>(count), error))
            return kMismatch;

        std::tuple<decltype(argument<P, count - 1 - I>(state, 0))...> held{
            argument<P, count - 1 - I>(state, first + static_cast<int>(I))...};
        auto finish = [&](auto&& invoke) {
            int results = 0;
            if constexpr (std::is_void_v<Result>)
                invoke();
            else
                results = pushResult<Result>(state, invoke());
            ((results += giveBack<P>(state, first + static_cast<int>(I), std::get<I>(held))), ...);
            return results;
        };
        if constexpr (kind == Kind::Method) {
            Called<Self> called(state);
            Self* self = called.get();
            if (!self) return raiseNoSelf(state);
            return finish([&]() -> Result {
                if constexpr (kMember) {
                    OwnerOf<F, Self>* owner = self;
                    return (owner->*F)(pass<P>(std::get<I>(held))...);
                } else if constexpr (decltype(shape())::kPointer) {
                    return F(self, pass<P>(std::get<I>(held))...);
                } else {
                    return F(*self, pass<P>(std::get<I>(held))...);
                }
            });
        } else {
            return finish([&]() -> Result { return F(pass<P>(std::get<I>(held))...); });
        }
    }
};

template <Call call>
int enter(lua_State* state) {
    tolua_Error error;
    int results = call(state, &error);
    return results == kMismatch ? raiseMismatch(state, &error) : results;
}

template <class T>
int destroy(lua_State* state, tolua_Error* error) {
    if (!isSelf(state, typeName<T>(), error) || !tolua_isnoobj(state, 2, error)) return kMismatch;
    if (!pointerAt<T>(state, 1)) return raiseNoSelf(state);
    endValue(state, 1);
    return 0;
}

// --- Variables. A getter is called with (object, name), a setter with (object, value) and the name as upvalue.

int raiseNoOwner(lua_State* state, const char* variable);
int raiseWrongValue(lua_State* state, tolua_Error* error);

template <class R>
concept Part = std::is_lvalue_reference_v<R> && std::is_class_v<std::remove_reference_t<R>> &&
               !Counted<std::remove_reference_t<R>> &&
               !Text<std::remove_cvref_t<R>> && !IsRef<std::remove_cvref_t<R>>::value;

template <class T, auto V>
int getVariable(lua_State* state) {
    T* self = pointerAt<T>(state, 1);
    if (!self) return raiseNoOwner(state, lua_tostring(state, 2));
    using R = decltype(std::invoke(V, *self));
    if constexpr (Part<R>) {
        const void* part = &std::invoke(V, *self);
        pushPlain(state, const_cast<void*>(part), ownerAt(state, 1), typeName<std::remove_reference_t<R>>());
        return 1;
    } else {
        return pushResult<R>(state, std::invoke(V, *self));
    }
}

// What a setter takes: a member function, or a free one with the object first.
template <auto V>
auto valueOfSetter() {
    using List = typename Signature<std::remove_const_t<decltype(V)>>::List;
    if constexpr (std::is_member_function_pointer_v<decltype(V)>)
        return List();
    else
        return typename WithoutSelf<List>::List();
}

template <class T, auto V>
int setVariable(lua_State* state) {
    T* self = pointerAt<T>(state, 1);
    if (!self) return raiseNoOwner(state, lua_tostring(state, lua_upvalueindex(1)));
    tolua_Error error;
    if constexpr (!std::is_member_object_pointer_v<decltype(V)>) {
        return []<class P>(lua_State* state, T* self, tolua_Error* error, Parameters<P>) {
            if (!fits<P>(state, 2, false, error)) return raiseWrongValue(state, error);
            auto&& value = read<P>(state, 2);
            std::invoke(V, *self, pass<P>(value));
            return 0;
        }(state, self, &error, valueOfSetter<V>());
    } else {
        auto& field = self->*V;
        using F = std::remove_reference_t<decltype(field)>;
        if constexpr (std::is_array_v<F>) {
            if (!tolua_isstring(state, 2, 0, &error)) return raiseWrongValue(state, &error);
            const char* text = lua_tostring(state, 2);
            std::size_t length = text ? strnlen(text, sizeof(F) - 1) : 0;
            std::memcpy(field, text, length);
            field[length] = 0;
        } else {
            if (!fits<F>(state, 2, false, &error)) return raiseWrongValue(state, &error);
            field = read<F>(state, 2);
        }
        return 0;
    }
}

}  // namespace detail

struct Base {
    const char* name;
};

template <class T>
class Type {
public:
    explicit Type(lua_State* state) : state_(state) {}

    // new: the script deletes it, or hands it on. new_local and a call of the class: it goes with the script's value.
    template <class... P, class... Options>
    Type& constructor(Options...) {
        constexpr auto own = [](P... p) {
            if constexpr (detail::Counted<T>)
                return detail::Owned<T>{new T(static_cast<P>(p)...)};
            else
                return T(static_cast<P>(p)...);
        };
        constexpr auto make = [](P... p) {
            if constexpr (detail::Counted<T>)
                return new T(static_cast<P>(p)...);
            else
                return T(static_cast<P>(p)...);
        };
        add<detail::Bound<detail::Kind::Static, T, make, Options...>>("new");
        add<detail::Bound<detail::Kind::Static, T, own, Options...>>("new_local");
        add<detail::Bound<detail::Kind::Static, T, own, Options...>>(".call");
        if (state_) detail::addFunction(state_, name_, "delete", detail::enter<detail::destroy<T>>, nullptr);
        return *this;
    }
    template <auto F, class... Options>
    Type& function(const char* name, Options...) {
        return add<detail::Bound<detail::Kind::Static, T, F, Options...>>(name);
    }
    template <auto F, class... Options>
    Type& method(const char* name, Options...) {
        return add<detail::Bound<detail::Kind::Method, T, F, Options...>>(name);
    }
    // getNAME and setNAME, as PROPERTY makes them.
    template <auto Get, auto Set>
    Type& property(const char* name) {
        return method<Get>((std::string("get") + name).c_str())
            .template method<Set>((std::string("set") + name).c_str());
    }
    // A field, or what a getter and a setter make look like one.
    template <auto Get, auto Set = Get>
    Type& variable(const char* name) {
        if (state_) detail::addVariable(state_, name_, name, detail::getVariable<T, Get>, detail::setVariable<T, Set>);
        return *this;
    }
    template <auto Get>
    Type& readOnly(const char* name) {
        if (state_) detail::addVariable(state_, name_, name, detail::getVariable<T, Get>, nullptr);
        return *this;
    }
    // A further base: object.__B__ is the object as a B.
    template <class B>
    Type& also() {
        return readOnly<[](T& self) -> B& { return self; }>(
            detail::castName(std::string(detail::spelled<B>())).c_str());
    }
    Type& constant(const char* name, double value) {
        if (state_) detail::addConstant(state_, name_, name, value);
        return *this;
    }

private:
    template <class Bound>
    Type& add(const char* name) {
        if (state_) detail::addFunction(state_, name_, name, detail::enter<&Bound::call>, &Bound::call);
        return *this;
    }

    static constexpr const char* name_ = typeName<T>();
    lua_State* state_;  // null while types are only being declared
};

class Module {
public:
    struct Declared {
        std::string scriptName;  // "Outer.Inner" stands in the table of Outer
        const char* type;
        const char* base;
        IsA isA;
        const std::type_info* info;
    };

    // Without a state the types are declared; with one their members are bound.
    Module(lua_State* state, std::vector<Declared>* declared) : state_(state), declared_(declared) {}

    template <class T>
    Type<T> type(const char* name, Base base = {nullptr}) {
        if (!state_) declared_->push_back({name, typeName<T>(), base.name, detail::isA<T>(), &typeid(T)});
        return Type<T>(state_);
    }
    template <auto F, class... Options>
    Module& function(const char* name, Options...) {
        using Bound = detail::Bound<detail::Kind::Global, void, F, Options...>;
        if (state_) detail::addFunction(state_, nullptr, name, detail::enter<&Bound::call>, &Bound::call);
        return *this;
    }
    Module& constant(const char* name, double value) {
        if (state_) detail::addConstant(state_, nullptr, name, value);
        return *this;
    }

private:
    lua_State* state_;
    std::vector<Declared>* declared_;
};

}  // namespace lua

// The class whose functions a bound class shares in scripts.
template <class T>
constexpr lua::Base base{lua::typeName<T>()};
// Derived in C++ only: scripts find none of the base's functions on it, and can't pass it as a T.
template <class T>
constexpr lua::Base sealedBase{lua::sealedName<T>()};

template <auto... Values>
constexpr lua::Defaults<Values...> defaults;
constexpr lua::ReturnsTexts returnsTexts;
