#include "engine/script/ScriptEngine.h"

#include <tolua++.h>

extern "C" {
#include <lualib.h>
}

#include <cstring>
#include <unordered_map>

#include "engine/base/Format.h"
#include "engine/io/Files.h"
#include "engine/script/Binder.h"

namespace {

ScriptEngine* engine = nullptr;

// Registry key of the table of held functions, and of tables that calls brought back.
const char kFunctions = 0;

void pushFunctions(lua_State* state) {
    lua_pushlightuserdata(state, const_cast<char*>(&kFunctions));
    lua_rawget(state, LUA_REGISTRYINDEX);
}

std::string textAt(lua_State* state, int index) {
    std::size_t length = 0;
    const char* text = lua_tolstring(state, index, &length);
    return text ? std::string(text, length) : "(" + std::string(luaL_typename(state, index)) + ")";
}

class StackGuard {
public:
    explicit StackGuard(lua_State* state) : state_(state), top_(lua_gettop(state)) { lua_checkstack(state, 20); }
    ~StackGuard() { lua_settop(state_, top_); }

private:
    lua_State* state_;
    int top_;
};

// Compiles a script file. Leaves the chunk or an error text; the answer tells which. None at all: the file is missing.
enum class Loaded { Chunk, Error, Missing };
Loaded load(lua_State* state, const std::string& name) {
    auto bytes = Files::get().read(name);
    if (!bytes) return Loaded::Missing;
    const char* text = reinterpret_cast<const char*>(bytes->data());
    return luaL_loadbuffer(state, text, bytes->size(), ("@" + name).c_str()) ? Loaded::Error : Loaded::Chunk;
}

// The functions below raise script errors only where no C++ object waits for its destructor.

Loaded findModule(lua_State* state) {
    std::string module = textAt(state, 1), tried;
    for (char& c : module)
        if (c == '.') c = '/';
    lua_getglobal(state, "package");
    lua_getfield(state, -1, "path");
    std::string patterns = textAt(state, -1) + ";";
    for (std::size_t start = 0, end; (end = patterns.find(';', start)) != std::string::npos; start = end + 1) {
        std::string name = patterns.substr(start, end - start);
        if (name.empty()) continue;
        for (std::size_t at = 0; (at = name.find('?', at)) != std::string::npos; at += module.size())
            name.replace(at, 1, module);
        if (auto loaded = load(state, name); loaded != Loaded::Missing) return loaded;
        tried += "\n\tno file '" + name + "'";
    }
    lua_pushlstring(state, tried.data(), tried.size());
    return Loaded::Missing;
}

int searchModule(lua_State* state) {
    luaL_checkstring(state, 1);
    if (findModule(state) == Loaded::Error) return lua_error(state);
    return 1;
}

int loadFile(lua_State* state) {
    luaL_checkstring(state, 1);
    auto loaded = load(state, textAt(state, 1));
    if (loaded == Loaded::Chunk) return 1;
    if (loaded == Loaded::Missing) lua_pushfstring(state, "cannot open %s", lua_tostring(state, 1));
    lua_pushnil(state);
    lua_insert(state, -2);
    return 2;
}

int doFile(lua_State* state) {
    if (loadFile(state) == 2) return lua_error(state);
    int top = lua_gettop(state) - 1;
    lua_call(state, 0, LUA_MULTRET);
    return lua_gettop(state) - top;
}

int print(lua_State* state) {
    int count = lua_gettop(state);
    lua_getglobal(state, "tostring");
    for (int i = 1; i <= count; ++i) {
        lua_pushvalue(state, count + 1);
        lua_pushvalue(state, i);
        lua_call(state, 1, 1);
        if (i < count) lua_pushliteral(state, "\t");
    }
    lua_concat(state, lua_gettop(state) - count - 1);
    writeLog(textAt(state, -1));
    return 0;
}

// name → function, and the table before a ":"
int lookUp(lua_State* state) {
    const char* name = lua_tostring(state, 1);
    const char* mark = strchr(name, '.');
    if (!mark) mark = strchr(name, ':');
    if (!mark) {
        lua_getglobal(state, name);
        return 1;
    }
    lua_pushlstring(state, name, mark - name);
    lua_gettable(state, LUA_GLOBALSINDEX);
    if (!lua_istable(state, -1)) return luaL_error(state, "no table before '%s'", mark);
    const char* field = mark + 1;
    lua_pushlstring(state, field, strcspn(field, std::string_view(mark, 1) == "." ? "." : ":"));
    lua_gettable(state, -2);
    lua_insert(state, -2);
    return *mark == ':' ? 2 : (lua_pop(state, 1), 1);
}

int assign(lua_State* state) {
    const char* name = lua_tostring(state, 1);
    if (const char* dot = strchr(name, '.')) {
        lua_pushlstring(state, name, dot - name);
        lua_gettable(state, LUA_GLOBALSINDEX);
        if (!lua_istable(state, -1)) return luaL_error(state, "no table before '%s'", dot);
        lua_pushlstring(state, dot + 1, strcspn(dot + 1, "."));
    } else {
        lua_pushvalue(state, LUA_GLOBALSINDEX);
        lua_pushvalue(state, 1);
    }
    lua_pushvalue(state, 2);
    lua_rawset(state, -3);
    return 0;
}

// Copies script values into objects. A table that is met twice becomes one object; one that holds itself has null
// there.
class Reader {
public:
    explicit Reader(lua_State* state) : state_(state) {}

    Ref<Object> read(int index) {
        switch (lua_type(state_, index)) {
            case LUA_TBOOLEAN: return Boolean::create(lua_toboolean(state_, index));
            case LUA_TNUMBER: return Double::create(lua_tonumber(state_, index));
            case LUA_TSTRING: return String::create(textAt(state_, index));
            case LUA_TTABLE: return readTable(index > 0 ? index : lua_gettop(state_) + index + 1);
            default: return lua::objectAt(state_, index);
        }
    }

private:
    static constexpr int kDeepest = 200;

    // A table with entries 1 to n and nothing else is an array.
    Ref<Object> readTable(int table) {
        auto [known, isNew] = tables_.try_emplace(lua_topointer(state_, table));
        if (!isNew) return known->second;
        if (depth_ == kDeepest || !lua_checkstack(state_, 4)) return nullptr;
        ++depth_;
        auto* array = Array::create();
        auto* dictionary = Dictionary::create();
        int length = static_cast<int>(lua_objlen(state_, table)), entries = 0;
        for (lua_pushnil(state_); lua_next(state_, table); lua_pop(state_, 1), ++entries) {
            lua_pushvalue(state_, -2);  // reading a number as text would change the key
            dictionary->set(textAt(state_, -1), read(-2));
            lua_pop(state_, 1);
        }
        --depth_;
        Ref<Object> result = dictionary;
        if (entries == length) {
            for (int i = 1; i <= length; ++i) array->add(dictionary->get(i));
            result = array;
        }
        tables_[lua_topointer(state_, table)] = result;
        return result;
    }

    lua_State* state_;
    std::unordered_map<const void*, Ref<Object>> tables_;
    int depth_ = 0;
};

// A table that a call brought back. Scripts like to return whole modules: nobody wants a copy of those.
class UnreadTable : public Object {
public:
    explicit UnreadTable(ScriptFunction table) : table_(std::move(table)) {}
    Ref<Object> read() const {
        if (!engine) return nullptr;
        lua_State* state = engine->getState();
        StackGuard guard(state);
        pushFunctions(state);
        lua_rawgeti(state, -1, table_.getId());
        return Reader(state).read(-1);
    }

private:
    ScriptFunction table_;
};

}  // namespace

struct ScriptEngine::Shared {
    std::unordered_map<int, int> functions;  // how many hold each id
    std::function<void(const std::string&)> errorHandler;
    static inline int lastFunction = 0;

    // Script and game may call each other without end, say by an event whose handler raises it again. Some threads have
    // a small stack.
    static constexpr int kDeepest = 200;
    int depth = 0;
    bool endless = false;  // no call starts any more until all have returned

    // Message handler of all calls: (error) → its text.
    static int report(lua_State* state) {
        if (!lua_isstring(state, 1))
            lua_pushfstring(state, "(error object is a %s value)", luaL_typename(state, 1));
        else
            lua_pushvalue(state, 1);
        int message = lua_gettop(state);
        luaL_traceback(state, state, lua_tostring(state, message), 1);
        std::string trace = textAt(state, -1);
        writeLog(trace, LogLevel::Error);
        if (engine->shared_->errorHandler) engine->shared_->errorHandler(trace);
        lua_pushliteral(state, "__G__TRACKBACK__");
        lua_rawget(state, LUA_GLOBALSINDEX);
        if (lua_isfunction(state, -1)) {
            lua_pushvalue(state, message);
            if (lua_pcall(state, 1, 0, 0)) logError("and while reporting this: %s", textAt(state, -1));
        }
        lua_settop(state, message);
        return 1;
    }
};

std::string lua::quote(std::string_view text) {
    std::string result = "\"";
    for (char c : text) switch (c) {
            case '"': result += "\\\""; break;
            case '\\': result += "\\\\"; break;
            case '\n': result += "\\n"; break;
            case '\r': result += "\\r"; break;
            case '\0': result += "\\000"; break;
            default: result += c;
        }
    return result + '"';
}

ScriptFunction::ScriptFunction(int id) {
    if (!engine) return;
    auto held = engine->shared_->functions.find(id);
    if (held == engine->shared_->functions.end()) return;
    ++held->second;
    id_ = id;
}

ScriptFunction::~ScriptFunction() {
    if (!id_ || !engine) return;
    auto held = engine->shared_->functions.find(id_);
    if (held == engine->shared_->functions.end() || --held->second) return;
    engine->shared_->functions.erase(held);
    StackGuard guard(engine->state_);
    pushFunctions(engine->state_);
    lua_pushnil(engine->state_);
    lua_rawseti(engine->state_, -2, id_);
}

ScriptResult ScriptFunction::operator()() const { return (*this)({}); }

ScriptResult ScriptFunction::operator()(const std::vector<ScriptValue>& arguments) const {
    return ScriptEngine::get().call(*this, arguments);
}

Object* ScriptResult::at(std::size_t index) const {
    if (index >= values_.size()) return nullptr;
    if (auto* table = dynamic_cast<UnreadTable*>(values_[index].get())) values_[index] = table->read();
    return values_[index];
}

std::string ScriptResult::text() const {
    if (auto* number = get<Double>()) return format("%.14g", number->value);
    auto* value = get<String>();
    return value ? value->value : "";
}
double ScriptResult::number() const {
    auto* value = get<Double>();
    return value ? value->value : 0;
}
bool ScriptResult::truth() const {
    auto* value = get<Boolean>();
    return value && value->value;
}

ScriptEngine& ScriptEngine::get() {
    if (!engine) engine = new ScriptEngine;
    return *engine;
}

void ScriptEngine::destroy() { delete engine; }

ScriptEngine::ScriptEngine() : state_(luaL_newstate()), shared_(new Shared) {
    luaL_openlibs(state_);
    tolua_open(state_);
    lua::openObjects(state_);
    lua_pushlightuserdata(state_, const_cast<char*>(&kFunctions));
    lua_newtable(state_);
    lua_rawset(state_, LUA_REGISTRYINDEX);

    lua_register(state_, "print", print);
    lua_register(state_, "loadfile", loadFile);
    lua_register(state_, "dofile", doFile);
    lua_getglobal(state_, "package");
    lua_pushliteral(state_, "?.lua");
    lua_setfield(state_, -2, "path");
    lua_getfield(state_, -1, "loaders");
    lua_pushcfunction(state_, searchModule);
    lua_rawseti(state_, -2, 2);
    lua_settop(state_, 0);
    lua::openBindings(state_, [](std::string_view group) { return group == "engine"; });
}

ScriptEngine::~ScriptEngine() {
    lua::closeObjects(state_);
    engine = nullptr;
    lua_close(state_);
}

// Stack: …, function, arguments. Takes all of that away.
ScriptResult ScriptEngine::finish(int arguments) {
    int base = lua_gettop(state_) - arguments;
    ScriptResult result;
    if (shared_->depth == Shared::kDeepest && !std::exchange(shared_->endless, true)) {
        lua_pushliteral(state_, "scripts and the game call each other without end");
        reportError();
    }
    if (shared_->endless) {
        result.error_ = "calls without end";
        lua_settop(state_, base - 1);
        return result;
    }
    lua_pushcfunction(state_, Shared::report);
    lua_insert(state_, base);
    ++shared_->depth;
    result.succeeded_ = lua_pcall(state_, arguments, LUA_MULTRET, base) == 0;
    if (--shared_->depth == 0) shared_->endless = false;
    if (!result.succeeded_)
        result.error_ = textAt(state_, -1);
    else
        for (int i = base + 1, last = lua_gettop(state_); i <= last; ++i)
            result.values_.push_back(lua_istable(state_, i) ? make<UnreadTable>(hold(state_, i)) : toObject(state_, i));
    lua_settop(state_, base - 1);
    return result;
}

// Stack: …, error. Reports it and takes it away.
void ScriptEngine::reportError() {
    lua_pushcfunction(state_, Shared::report);
    lua_insert(state_, -2);
    lua_call(state_, 1, 0);
}

bool ScriptEngine::runString(std::string_view statements) {
    StackGuard guard(state_);
    if (luaL_loadbuffer(state_, statements.data(), statements.size(), std::string(statements).c_str()) == 0)
        return static_cast<bool>(finish(0));
    reportError();
    return false;
}

bool ScriptEngine::pushFile(const std::string& name) {
    auto loaded = load(state_, name);
    if (loaded == Loaded::Error) reportError();
    if (loaded == Loaded::Missing) logError("script file %s is missing", name);
    return loaded == Loaded::Chunk;
}

bool ScriptEngine::runFile(const std::string& name) {
    StackGuard guard(state_);
    return pushFile(name) && finish(0);
}

ScriptFunction ScriptEngine::compileFile(const std::string& name) {
    StackGuard guard(state_);
    return pushFile(name) ? toFunction(state_, -1) : nullptr;
}

void ScriptEngine::addModulePath(const std::string& path) {
    StackGuard guard(state_);
    lua_getglobal(state_, "package");
    lua_getfield(state_, -1, "path");
    std::string patterns = textAt(state_, -1) + ";" + path + (path.ends_with('/') ? "?.lua" : "/?.lua");
    lua_pushlstring(state_, patterns.data(), patterns.size());
    lua_setfield(state_, -3, "path");
}

ScriptResult ScriptEngine::call(const ScriptFunction& function, const std::vector<ScriptValue>& arguments) {
    if (!shared_->functions.contains(function.getId())) return {};  // none, or one of scripts that have ended
    StackGuard guard(state_);
    pushFunctions(state_);
    lua_rawgeti(state_, -1, function.getId());
    lua_checkstack(state_, static_cast<int>(arguments.size()) + 20);
    for (const auto& argument : arguments) push(state_, argument);
    return finish(static_cast<int>(arguments.size()));
}

bool ScriptEngine::pushNamed(std::string_view name, int& arguments) {
    int top = lua_gettop(state_);
    lua_pushcfunction(state_, lookUp);
    lua_pushlstring(state_, name.data(), name.size());
    bool found = lua_pcall(state_, 1, LUA_MULTRET, 0) == 0;
    arguments = lua_gettop(state_) - top - 1;
    return found;
}

ScriptResult ScriptEngine::callGlobal(std::string_view name, const std::vector<ScriptValue>& arguments) {
    StackGuard guard(state_);
    int given = 0;
    bool found = pushNamed(name, given);
    if (!found || lua_isnil(state_, -1 - given)) {  // the caller's affair, not an error in a script
        ScriptResult result;
        result.error_ = found ? "no such function" : textAt(state_, -1);
        return result;
    }
    lua_checkstack(state_, static_cast<int>(arguments.size()) + 20);
    for (const auto& argument : arguments) push(state_, argument);
    return finish(static_cast<int>(arguments.size()) + given);
}

Ref<Object> ScriptEngine::getGlobal(std::string_view name) {
    StackGuard guard(state_);
    int given = 0;
    return pushNamed(name, given) ? toObject(state_, -1) : nullptr;
}

bool ScriptEngine::setGlobal(std::string_view name, const ScriptValue& value) {
    StackGuard guard(state_);
    lua_pushcfunction(state_, assign);
    lua_pushlstring(state_, name.data(), name.size());
    push(state_, value);
    return lua_pcall(state_, 2, 0, 0) == 0;
}

std::string ScriptEngine::getLuaStack() {
    StackGuard guard(state_);
    lua_pushcfunction(state_, lookUp);
    lua_pushliteral(state_, "debug.traceback");
    if (lua_pcall(state_, 1, 1, 0) == 0) lua_pcall(state_, 0, 1, 0);
    return textAt(state_, -1);
}

void ScriptEngine::setErrorHandler(std::function<void(const std::string& message)> handler) {
    shared_->errorHandler = std::move(handler);
}

void ScriptEngine::push(lua_State* state, const ScriptValue& value) {
    switch (value.kind) {
        case ScriptValue::Kind::Nil: return lua_pushnil(state);
        case ScriptValue::Kind::Boolean: return lua_pushboolean(state, value.number != 0);
        case ScriptValue::Kind::Number: return lua_pushnumber(state, value.number);
        case ScriptValue::Kind::Text: return lua_pushlstring(state, value.text.data(), value.text.size());
        case ScriptValue::Kind::List:
            luaL_checkstack(state, 4, nullptr);
            lua_createtable(state, static_cast<int>(value.list.size()), 0);
            for (std::size_t i = 0; i < value.list.size(); ++i) {
                push(state, value.list[i]);
                lua_rawseti(state, -2, static_cast<int>(i) + 1);
            }
            return;
        case ScriptValue::Kind::Object: break;
    }
    Object* object = value.object;
    if (value.type) return lua::pushObject(state, object, value.type);
    luaL_checkstack(state, 4, nullptr);
    if (auto* text = dynamic_cast<String*>(object))
        lua_pushlstring(state, text->value.data(), text->value.size());
    else if (auto* integer = dynamic_cast<Integer*>(object))
        lua_pushinteger(state, integer->value);
    else if (auto* single = dynamic_cast<Float*>(object))
        lua_pushnumber(state, single->value);
    else if (auto* real = dynamic_cast<Double*>(object))
        lua_pushnumber(state, real->value);
    else if (auto* boolean = dynamic_cast<Boolean*>(object))
        lua_pushboolean(state, boolean->value);
    else if (auto* array = dynamic_cast<Array*>(object)) {
        lua_createtable(state, array->count(), 0);
        for (int i = 0; i < array->count(); ++i) {
            push(state, ScriptValue(array->at(i), nullptr));
            lua_rawseti(state, -2, i + 1);
        }
    } else if (auto* dictionary = dynamic_cast<Dictionary*>(object)) {
        lua_newtable(state);
        for (const auto& key : dictionary->keys()) {
            lua_pushlstring(state, key.data(), key.size());
            push(state, ScriptValue(dictionary->get(key), nullptr));
            lua_rawset(state, -3);
        }
    } else {
        lua::pushObject(state, object, object ? lua::boundType(*object) : nullptr);
    }
}

Ref<Object> ScriptEngine::toObject(lua_State* state, int index) { return Reader(state).read(index); }

ScriptFunction ScriptEngine::toFunction(lua_State* state, int index) {
    return lua_isfunction(state, index) ? hold(state, index) : nullptr;
}

ScriptFunction ScriptEngine::hold(lua_State* state, int index) {
    int id = ++Shared::lastFunction;
    lua_pushvalue(state, index);
    pushFunctions(state);
    lua_insert(state, -2);
    lua_rawseti(state, -2, id);
    lua_pop(state, 1);
    engine->shared_->functions[id] = 0;
    return ScriptFunction(id);
}
