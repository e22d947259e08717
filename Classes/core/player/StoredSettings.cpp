#include "Classes/core/player/StoredSettings.h"

#include <array>
#include <cstdint>
#include <cstdlib>

#include "engine/base/Format.h"
#include "engine/io/UserDefaults.h"

// Never change it: what devices have stored could no longer be found.
static constexpr std::string_view kAlphabet = "q7TzLmXc0RvHe-B4nYkUd2GsWp9JaQo5FiZ/x1EtKhPb8NrCy3MgVwS6lDfAjIuO";
static_assert(kAlphabet.size() == 64);

static constexpr auto kValues = [] {
    std::array<uint8_t, 256> values{};
    values.fill(255);
    for (std::size_t i = 0; i < kAlphabet.size(); ++i) values[static_cast<uint8_t>(kAlphabet[i])] = i;
    return values;
}();

static void encode(std::string_view bytes, std::string& encoded) {
    encoded.clear();
    encoded.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t at = 0; at < bytes.size(); at += 3) {
        auto byte = [&](std::size_t i) { return at + i < bytes.size() ? static_cast<uint8_t>(bytes[at + i]) : 0u; };
        unsigned group = byte(0) << 16 | byte(1) << 8 | byte(2);
        encoded += kAlphabet[group >> 18];
        encoded += kAlphabet[group >> 12 & 63];
        encoded += at + 1 < bytes.size() ? kAlphabet[group >> 6 & 63] : '=';
        encoded += at + 2 < bytes.size() ? kAlphabet[group & 63] : '=';
    }
}

std::string SaveData(std::string_view bytes) {
    std::string encoded;
    encode(bytes, encoded);
    return encoded;
}

std::string ParseData(std::string_view encoded) {
    auto belongs = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '+' || c == '-' ||
               c == '/';
    };
    std::size_t length = 0;
    while (length < encoded.size() && belongs(encoded[length])) ++length;

    std::string bytes;
    for (std::size_t at = 0; at < length; at += 4) {
        std::array<uint8_t, 4> values{255, 255, 255, 255};
        std::size_t count = std::min<std::size_t>(4, length - at);
        for (std::size_t i = 0; i < count; ++i) values[i] = kValues[static_cast<uint8_t>(encoded[at + i])];
        const char group[] = {static_cast<char>(values[0] << 2 | (values[1] >> 4 & 0x03)),
                              static_cast<char>(values[1] << 4 | (values[2] >> 2 & 0x0F)),
                              static_cast<char>(((values[2] & 0x03) << 6) + values[3])};
        bytes.append(group, count - 1);
    }
    return bytes;
}

int StoredSettings::getIntegerForKey(std::string_view key) { return std::atoi(getCCStringForKey(key).c_str()); }

std::string StoredSettings::getCCStringForKey(std::string_view key) {
    thread_local std::string encoded;  // keeps its room: countdowns ask for the server's time in every frame
    encode(key, encoded);
    return ParseData(UserDefaults::get().getString(encoded));
}

void StoredSettings::setIntegerForKey(std::string_view key, int value) {
    setCCStringForKey(key, std::to_string(value));
}

void StoredSettings::setCCStringForKey(std::string_view key, std::string_view value) {
    UserDefaults::get().setString(SaveData(key), SaveData(value));
}
