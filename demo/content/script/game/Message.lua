-- Messages of the protocol as tables, with the field names of Classes/pb:
--
--   local bytes = Message.encode("cs_get_common_data", {extra_data = 14, data_keys = {11000004}})
--   Message.decode("sc_get_common_data", bytes).common_datas[1].data_value
--
-- A field that was not sent reads as 0, "", false, an empty list or an empty message. A name that two packages have
-- needs its package: "homeproto.sc_home_walk".
local schemas = require "game.Schemas"
local Message = {}

local kVarint, kEightBytes, kBytes = 0, 1, 2
local kAmbiguous = {}

local byShortName = {}
for name, fields in pairs(schemas) do
    local short = name:match("[^.]+$")
    byShortName[short] = byShortName[short] and kAmbiguous or fields
end

local function fieldsOf(name)
    local fields = schemas[name] or byShortName[name]
    if fields == kAmbiguous then error("several packages have a message " .. name, 3) end
    return fields or error("the protocol has no message " .. name, 3)
end

local function isText(kind) return kind == "string" or kind == "bytes" end

local function encodeValue(write, number, kind, value)
    if schemas[kind] or isText(kind) then
        local bytes = schemas[kind] and Message.encode(kind, value) or value
        pb.varint_encoder(write, number * 8 + kBytes)
        pb.varint_encoder(write, #bytes)
        write(bytes)
    else
        pb.varint_encoder(write, number * 8 + kVarint)
        pb.signed_varint_encoder(write, kind == "bool" and (value and 1 or 0) or value)
    end
end

function Message.encode(name, values)
    local parts, known = {}, {}
    local function write(part) parts[#parts + 1] = part end
    for _, field in ipairs(fieldsOf(name)) do
        local number, key, kind, repeated = unpack(field)
        known[key] = true
        if values[key] ~= nil then
            for _, value in ipairs(repeated and values[key] or {values[key]}) do encodeValue(write, number, kind, value) end
        end
    end
    for key in pairs(values) do
        if not known[key] then error(name .. " has no field " .. key, 2) end
    end
    return table.concat(parts)
end

-- The values of each field by its number: numbers and bytes, as they travel.
local function split(bytes)
    local found, at = {}, 0
    while at < #bytes do
        local tag, value
        tag, at = pb.varint_decoder(bytes, at)
        if tag % 8 == kVarint then
            value, at = pb.signed_varint_decoder(bytes, at)
        else
            local length = tag % 8 == kEightBytes and 8 or 4
            if tag % 8 == kBytes then length, at = pb.varint_decoder(bytes, at) end
            value, at = bytes:sub(at + 1, at + length), at + length
        end
        local number = math.floor(tag / 8)
        found[number] = found[number] or {}
        table.insert(found[number], value)
    end
    return found
end

local function decodeValue(kind, value)
    if schemas[kind] then return Message.decode(kind, value or "") end
    if isText(kind) then return value or "" end
    if kind == "bool" then return (value or 0) ~= 0 end
    return value or 0
end

function Message.decode(name, bytes)
    local found, message = split(bytes), {}
    for _, field in ipairs(fieldsOf(name)) do
        local number, key, kind, repeated = unpack(field)
        local values = found[number] or {}
        if repeated then
            for i, value in ipairs(values) do values[i] = decodeValue(kind, value) end
            message[key] = values
        else
            message[key] = decodeValue(kind, values[#values])
        end
    end
    return message
end

return Message
