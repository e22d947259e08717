// The protocol asks for RC4.
#define OPENSSL_SUPPRESS_DEPRECATED
#include "Classes/net/PacketCipher.h"

#include <openssl/rc4.h>

#include <cstdlib>
#include <vector>

#include "Classes/core/player/MyTools.h"
#include "Classes/net/cmd/Session.h"
#include "engine/base/Format.h"
#include "engine/io/Settings.h"

namespace {

// What the settings say, ready to use.
struct Cipher {
    unsigned version = 0;
    bool hasKey = false;
    RC4_KEY key{};
    std::vector<unsigned char> stream;  // what was drawn from the key: every body is enciphered from its beginning
    uint32_t c1 = 0, c2 = 0;
};

Cipher& cipher() {
    static Cipher cipher;
    Settings& settings = Settings::get();
    if (cipher.version == settings.getVersion()) return cipher;
    cipher.version = settings.getVersion();
    const std::string& key = settings.text("cipher.key");
    cipher.hasKey = !key.empty();
    cipher.stream.clear();
    if (cipher.hasKey)
        RC4_set_key(&cipher.key, static_cast<int>(key.size()), reinterpret_cast<const unsigned char*>(key.data()));
    cipher.c1 = static_cast<uint32_t>(std::strtoul(settings.text("cipher.c1").c_str(), nullptr, 0));
    cipher.c2 = static_cast<uint32_t>(std::strtoul(settings.text("cipher.c2").c_str(), nullptr, 0));
    return cipher;
}

const unsigned char* keyStream(std::size_t length) {
    Cipher& own = cipher();
    if (const std::size_t drawn = own.stream.size(); drawn < length) {
        own.stream.resize(length);
        RC4(&own.key, length - drawn, &own.stream[drawn], &own.stream[drawn]);
    }
    return own.stream.data();
}

uint32_t fold(uint32_t sum, uint32_t byte, uint32_t c1, uint32_t c2) {
    return (((((sum ^ byte) << 8) ^ c1) + sum) ^ c2) + byte;
}

}  // namespace

bool isEnciphered(unsigned cmd) {
    if (!me().getUSEENCRYPTION()) return false;
    if (!cipher().hasKey) {
        writeLog("There is no cipher key: packets travel in clear");
        me().setUSEENCRYPTION(false);
        return false;
    }
    return cmd >= cmd::kEnterServer && cmd != cmd::kRelogin;
}

// Four passes over one key stream that runs on.
void encrypt_msg(char* body, std::size_t length) {
    if (!cipher().hasKey) return;
    const unsigned char* stream = keyStream(4 * length);
    for (int pass = 0; pass < 4; ++pass, stream += length)
        for (std::size_t i = 0; i < length; ++i) body[i] ^= static_cast<char>(stream[i]);
}

void decrypt_msg(char* body, std::size_t length) { encrypt_msg(body, length); }

uint32_t fold_uint_pair(uint32_t sum, uint32_t byte) { return fold(sum, byte, cipher().c1, cipher().c2); }

uint32_t fold_binary(const char* bytes, std::size_t length) {
    uint32_t c1 = cipher().c1, c2 = cipher().c2, sum = 0;
    for (std::size_t i = 0; i < length; ++i) sum = fold(sum, static_cast<unsigned char>(bytes[i]), c1, c2);
    return sum;
}
