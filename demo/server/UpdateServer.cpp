#include "demo/server/UpdateServer.h"

#include <openssl/evp.h>

#include <array>
#include <cstdio>

static std::string md5(const std::string& content) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned length = 0;
    EVP_Digest(content.data(), content.size(), digest.data(), &length, EVP_md5(), nullptr);
    std::string text;
    for (unsigned i = 0; i < length; ++i) {
        char pair[3];
        std::snprintf(pair, sizeof pair, "%02x", digest[i]);
        text += pair;
    }
    return text;
}

UpdateServer::UpdateServer() { serve("/download_files.txt", Answer{}); }

void UpdateServer::offer(const std::string& version, const std::string& name, const Answer& answer) {
    serve("/" + name, answer);
    double megabytes = static_cast<double>(answer.body.size()) / (1 << 20);
    addLine(version, name + " " + std::to_string(megabytes) + " " + md5(answer.body));
}

void UpdateServer::retire(const std::string& version, const std::string& name) { addLine(version, name + " -1 0"); }

void UpdateServer::addLine(const std::string& version, const std::string& line) {
    list_ += version + " " + line + "\r\n";
    serve("/version.txt", Answer{.body = version + "\r\n"});
    serve("/download_files.txt", Answer{.body = list_});
}
