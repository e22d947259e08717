// The protocol asks for RC4.
#define OPENSSL_SUPPRESS_DEPRECATED
#include "Classes/net/PacketCipher.h"

#include <openssl/rc4.h>

#include <cstdlib>

#include "Classes/core/MyTools.h"
#include "engine/base/Format.h"
#include "engine/io/Settings.h"

constexpr unsigned kFirstOnlineCommand = 1000, kReloginCommand = 1041;

bool isEnciphered(unsigned cmd) {
    MyTools* session = MyTools::GetInstance();
    if (!session->getUSEENCRYPTION()) return false;
    if (Settings::get().text("cipher.key").empty()) {
        writeLog("There is no cipher key: packets travel in clear");
        session->setUSEENCRYPTION(false);
        return false;
    }
    return cmd >= kFirstOnlineCommand && cmd != kReloginCommand;
}

void encrypt_msg(char* body, std::size_t length) {
    if (length == 0) return;
    const std::string& key = Settings::get().text("cipher.key");
    auto* bytes = reinterpret_cast<unsigned char*>(body);
    RC4_KEY state;
    RC4_set_key(&state, static_cast<int>(key.size()), reinterpret_cast<const unsigned char*>(key.data()));
    for (int pass = 0; pass < 4; ++pass) RC4(&state, length, bytes, bytes);
}

void decrypt_msg(char* body, std::size_t length) { encrypt_msg(body, length); }

static uint32_t mask(const char* setting) {
    return static_cast<uint32_t>(std::strtoul(Settings::get().text(setting).c_str(), nullptr, 0));
}

static uint32_t fold(uint32_t sum, uint32_t byte, uint32_t c1, uint32_t c2) {
    return (((((sum ^ byte) << 8) ^ c1) + sum) ^ c2) + byte;
}

uint32_t fold_uint_pair(uint32_t sum, uint32_t byte) { return fold(sum, byte, mask("cipher.c1"), mask("cipher.c2")); }

uint32_t fold_binary(const char* bytes, std::size_t length) {
    uint32_t c1 = mask("cipher.c1"), c2 = mask("cipher.c2"), sum = 0;
    for (std::size_t i = 0; i < length; ++i) sum = fold(sum, static_cast<unsigned char>(bytes[i]), c1, c2);
    return sum;
}
