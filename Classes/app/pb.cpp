// The protocol-buffer wire format for scripts: they know the messages, this knows the bytes. Encoders hand what they
// have encoded to the function given as their first argument.

#include <cstdint>
#include <cstring>
#include <lua.hpp>

#include "Classes/app/ScriptModules.h"

namespace {

// Nothing with a destructor may stand in these functions: script errors leave them by a jump.

constexpr const char* kBufferType = "protobuf.IOString";
constexpr uint32_t kAreaSize = 65536;

struct Buffer {
    uint32_t length;
    char bytes[kAreaSize];
};

int giveTo(lua_State* state, const char* bytes, std::size_t count) {
    lua_settop(state, 1);
    lua_pushlstring(state, bytes, count);
    lua_call(state, 1, 0);
    return 0;
}

// Beyond 64 bits, and for what is no number, the result is 0 instead of anything.
int64_t toSigned(double number) { return number >= -0x1p63 && number < 0x1p63 ? static_cast<int64_t>(number) : 0; }
uint64_t toUnsigned(double number) {
    return number >= 0x1p63 && number < 0x1p64 ? static_cast<uint64_t>(number)
                                               : static_cast<uint64_t>(toSigned(number));
}

int encodeVarint(lua_State* state, uint64_t value) {
    char bytes[10];
    int count = 0;
    for (; value >= 128; value >>= 7) bytes[count++] = static_cast<char>(value | 128);
    bytes[count++] = static_cast<char>(value);
    return giveTo(state, bytes, count);
}

int varintEncoder(lua_State* state) { return encodeVarint(state, toUnsigned(luaL_checknumber(state, 2))); }
int signedVarintEncoder(lua_State* state) {
    return encodeVarint(state, static_cast<uint64_t>(toSigned(luaL_checknumber(state, 2))));
}

// `width` bytes at the position that the arguments (text, position) name from `first` on.
const char* bytesAt(lua_State* state, int first, std::size_t width, std::size_t* left = nullptr) {
    std::size_t length = 0;
    const char* text = luaL_checklstring(state, first, &length);
    lua_Integer position = luaL_checkinteger(state, first + 1);
    luaL_argcheck(state,
                  position >= 0 && static_cast<std::size_t>(position) <= length &&
                      length - static_cast<std::size_t>(position) >= width,
                  first + 1, "Out of range");
    if (left) *left = length - static_cast<std::size_t>(position);
    return text + position;
}

struct Varint {
    const char* bytes;
    std::size_t length;
    uint64_t value;
};

Varint varintAt(lua_State* state) {
    std::size_t left = 0;
    const char* bytes = bytesAt(state, 1, 0, &left);
    Varint result{bytes, 0, 0};
    while (result.length < left) {
        auto byte = static_cast<uint8_t>(bytes[result.length]);
        if (result.length < 10) result.value |= static_cast<uint64_t>(byte & 127) << (7 * result.length);
        ++result.length;
        if (byte < 128) return result;
    }
    luaL_error(state, "error data %s, len:%d", bytes, -1);
    return result;
}

int pushEnd(lua_State* state, const Varint& varint) {
    lua_pushinteger(state, lua_tointeger(state, 2) + static_cast<lua_Integer>(varint.length));
    return 2;
}

int readTag(lua_State* state) {
    Varint varint = varintAt(state);
    lua_pushlstring(state, varint.bytes, varint.length);
    return pushEnd(state, varint);
}

int varintDecoder(lua_State* state) {
    Varint varint = varintAt(state);
    lua_pushnumber(state, static_cast<lua_Number>(varint.value));
    return pushEnd(state, varint);
}

int signedVarintDecoder(lua_State* state) {
    Varint varint = varintAt(state);
    lua_pushnumber(state, static_cast<lua_Number>(static_cast<int64_t>(varint.value)));
    return pushEnd(state, varint);
}

// The machines that this runs on are little-endian, like the format.
template <class T>
int pack(lua_State* state, T value) {
    char bytes[sizeof value];
    std::memcpy(bytes, &value, sizeof value);
    return giveTo(state, bytes, sizeof value);
}

int structPack(lua_State* state) {
    int code = static_cast<int>(luaL_checkinteger(state, 2));
    lua_Number number = luaL_checknumber(state, 3);
    switch (code) {
        case 'i': return pack(state, static_cast<int32_t>(toSigned(number)));
        case 'I': return pack(state, static_cast<uint32_t>(toUnsigned(number)));
        case 'q': return pack(state, toSigned(number));
        case 'Q': return pack(state, toUnsigned(number));
        case 'f': return pack(state, static_cast<float>(number));
        case 'd': return pack(state, number);
        default: return luaL_error(state, "Unknown, format");
    }
}

template <class T>
int unpack(lua_State* state) {
    T value;
    std::memcpy(&value, bytesAt(state, 2, sizeof value), sizeof value);
    lua_pushnumber(state, static_cast<lua_Number>(value));
    return 1;
}

int structUnpack(lua_State* state) {
    switch (luaL_checkinteger(state, 1)) {
        case 'i': return unpack<int32_t>(state);
        case 'I': return unpack<uint32_t>(state);
        case 'q': return unpack<int64_t>(state);
        case 'Q': return unpack<uint64_t>(state);
        case 'f': return unpack<float>(state);
        case 'd': return unpack<double>(state);
        default: return luaL_error(state, "Unknown, format");
    }
}

int push32(lua_State* state, uint64_t low) {
    lua_pushinteger(state, static_cast<int32_t>(low));
    return 1;
}

int zigZagDecode32(lua_State* state) {
    auto n = static_cast<uint32_t>(luaL_checkinteger(state, 1));
    return push32(state, (n >> 1) ^ (0 - (n & 1)));
}
int zigZagEncode32(lua_State* state) {
    auto n = static_cast<int32_t>(luaL_checkinteger(state, 1));
    return push32(state, (static_cast<uint32_t>(n) << 1) ^ static_cast<uint32_t>(n >> 31));
}
int zigZagDecode64(lua_State* state) {
    uint64_t n = toUnsigned(luaL_checknumber(state, 1));
    return push32(state, (n >> 1) ^ (0 - (n & 1)));
}
int zigZagEncode64(lua_State* state) {
    int64_t n = toSigned(luaL_checknumber(state, 1));
    return push32(state, (static_cast<uint64_t>(n) << 1) ^ static_cast<uint64_t>(n >> 63));
}

int newBuffer(lua_State* state) {
    static_cast<Buffer*>(lua_newuserdata(state, sizeof(Buffer)))->length = 0;
    luaL_getmetatable(state, kBufferType);
    lua_setmetatable(state, -2);
    return 1;
}

Buffer* bufferAt1(lua_State* state) { return static_cast<Buffer*>(luaL_checkudata(state, 1, kBufferType)); }

int bufferToString(lua_State* state) {
    Buffer* buffer = bufferAt1(state);
    lua_pushlstring(state, buffer->bytes, buffer->length);
    return 1;
}

int bufferLength(lua_State* state) {
    lua_pushinteger(state, bufferAt1(state)->length);
    return 1;
}

int bufferWrite(lua_State* state) {
    Buffer* buffer = bufferAt1(state);
    std::size_t count = 0;
    const char* bytes = luaL_checklstring(state, 2, &count);
    if (count >= kAreaSize - buffer->length) return luaL_error(state, "Out of range");
    std::memcpy(buffer->bytes + buffer->length, bytes, count);
    buffer->length += static_cast<uint32_t>(count);
    return 0;
}

int bufferSub(lua_State* state) {
    Buffer* buffer = bufferAt1(state);
    lua_Integer begin = luaL_checkinteger(state, 2), end = luaL_checkinteger(state, 3);
    if (begin < 1 || begin > end || end > static_cast<lua_Integer>(buffer->length))
        return luaL_error(state, "Out of range");
    lua_pushlstring(state, buffer->bytes + begin - 1, static_cast<std::size_t>(end - begin + 1));
    return 1;
}

int bufferClear(lua_State* state) {
    bufferAt1(state)->length = 0;
    return 0;
}

const luaL_Reg kBufferMethods[] = {{"__tostring", bufferToString}, {"__len", bufferLength},
                                   {"write", bufferWrite},         {"sub", bufferSub},
                                   {"clear", bufferClear},         {nullptr, nullptr}};

const luaL_Reg kFunctions[] = {{"varint_encoder", varintEncoder},
                               {"signed_varint_encoder", signedVarintEncoder},
                               {"read_tag", readTag},
                               {"struct_pack", structPack},
                               {"struct_unpack", structUnpack},
                               {"varint_decoder", varintDecoder},
                               {"signed_varint_decoder", signedVarintDecoder},
                               {"zig_zag_decode32", zigZagDecode32},
                               {"zig_zag_encode32", zigZagEncode32},
                               {"zig_zag_decode64", zigZagDecode64},
                               {"zig_zag_encode64", zigZagEncode64},
                               {"new_iostring", newBuffer},
                               {nullptr, nullptr}};

}  // namespace

int luaopen_pb(lua_State* state) {
    luaL_newmetatable(state, kBufferType);
    lua_pushvalue(state, -1);
    lua_setfield(state, -2, "__index");
    luaL_register(state, nullptr, kBufferMethods);
    lua_pop(state, 1);
    luaL_register(state, "pb", kFunctions);
    return 1;
}
