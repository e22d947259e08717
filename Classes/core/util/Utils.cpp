#include "Classes/core/util/Utils.h"

// The general interface to digests takes 5 ms to start, and would in the frame that shows the first portrait.
#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/md5.h>

#include <array>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>

#include "engine/base/Format.h"
#include "engine/io/Files.h"
#include "engine/script/Binder.h"

namespace fs = std::filesystem;

struct MD5::State {
    MD5_CTX context;
};

MD5::MD5() : state_(std::make_unique<State>()) { reset(); }
MD5::~MD5() = default;

void MD5::reset() { MD5_Init(&state_->context); }
void MD5::update(std::string_view bytes) { MD5_Update(&state_->context, bytes.data(), bytes.size()); }

bool MD5::setByFilePath(const std::string& path, const std::stop_token& stop) {
    reset();
    std::ifstream file(path, std::ios::binary);
    std::array<char, 65536> block;
    while (!stop.stop_requested() && (file.read(block.data(), block.size()) || file.gcount() > 0))
        update({block.data(), static_cast<std::size_t>(file.gcount())});
    return file.eof();
}

std::string MD5::md5() const {
    State copy = *state_;  // so that more can be added
    std::array<unsigned char, MD5_DIGEST_LENGTH> digest;
    MD5_Final(digest.data(), &copy.context);
    std::string text;
    for (unsigned char byte : digest) text += format("%02x", byte);
    return text;
}

bool Utils::IsDirExist(const std::string& path) {
    std::error_code error;
    return fs::exists(path, error);
}

bool Utils::IsFileExist(const std::string& path) {
    std::error_code error;
    return !fs::is_directory(path, error) && std::ifstream(path, std::ios::binary).is_open();
}

bool Utils::MyCopyFile(const std::string& from, const std::string& to) {
    auto bytes = Files::get().read(from);
    return bytes && Files::get().write(to, {reinterpret_cast<const char*>(bytes->data()), bytes->size()});
}

bool Utils::WriteFile(const std::string& name, const std::vector<char>& bytes) {
    return SaveDataToFile(Files::get().writablePath() + name, {bytes.data(), bytes.size()});
}

bool Utils::SaveDataToFile(const std::string& path, std::string_view bytes) { return Files::get().write(path, bytes); }

bool Utils::CreatePath(const std::string& path) {
    if (!path.ends_with('/') && !path.ends_with('\\')) return false;
    std::string folders = path;
    for (char& c : folders)
        if (c == '\\') c = '/';
    std::error_code error;
    fs::create_directories(folders, error);
    return fs::is_directory(folders, error);
}

bool Utils::removeFile(const std::string& path) {
    std::error_code error;
    return !fs::is_directory(path, error) && fs::remove(path, error);
}

std::vector<std::string> Utils::getAllFileInPath(const std::string& directory) {
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(directory, error))
        if (entry.is_regular_file(error)) names.push_back(entry.path().filename().string());
    return names;
}

std::string Utils::md5File(const std::string& name) {
    auto bytes = Files::get().read(name);
    if (!bytes) return "";
    const class MD5 digest({reinterpret_cast<const char*>(bytes->data()), bytes->size()});  // not OpenSSL's function
    return digest.md5();
}

uint32_t Utils::getVersion(int a, int b, int c, int d) {
    return static_cast<uint32_t>(a) << 24 | (b & 255) << 16 | (c & 255) << 8 | (d & 255);
}

uint32_t Utils::getVersion(const std::string& text) {
    int parts[4] = {};
    std::size_t start = 0;
    for (int& part : parts) {
        if (start >= text.size()) break;
        part = std::atoi(text.c_str() + start);
        std::size_t point = text.find('.', start);
        start = point == std::string::npos ? text.size() : point + 1;
    }
    return getVersion(parts[0], parts[1], parts[2], parts[3]);
}

int64_t Utils::getTime() { return std::clock(); }

std::istream& Utils::safeGetLine(std::istream& stream, std::string& line) {
    line.clear();
    std::istream::sentry ready(stream, true);
    if (!ready) return stream;
    for (std::streambuf* buffer = stream.rdbuf();;) {
        int c = buffer->sbumpc();
        if (c == '\n') return stream;
        if (c == '\r') {
            if (buffer->sgetc() == '\n') buffer->sbumpc();
            return stream;
        }
        if (c == std::char_traits<char>::eof()) {
            if (line.empty()) stream.setstate(std::ios::eofbit | std::ios::failbit);
            return stream;
        }
        line += static_cast<char>(c);
    }
}

BIND(manual) {
    module.type<Utils>("Utils")
        .function<[](int a, int b, int c, int d) { return Utils::getVersion(a, b, c, d); }>("getVersion")
        .function<&Utils::getTime>("getTime")
        .function<&Utils::IsDirExist>("IsDirExist")
        .function<&Utils::IsFileExist>("IsFileExist")
        .function<&Utils::MyCopyFile>("MyCopyFile")
        .function<&Utils::WriteFile>("WriteFile")
        .function<[](const std::string& path, std::string_view bytes, unsigned count) {
            return Utils::SaveDataToFile(path, bytes.substr(0, count));
        }>("SaveDataToFile")
        .function<&Utils::removeFile>("removeFile")
        .function<&Utils::md5ToLua>("md5ToLua")
        .function<&Utils::md5File>("md5File")
        .function<&Utils::getAllFileInPath>("getAllFileInPath")
        .function<&Utils::CreatePath>("CreatePath")
        .function<&Utils::getFileModifyTime>("getFileModifyTime")
        .function<&Utils::getAllFileInPathWin>("getAllFileInPathWin");
}
