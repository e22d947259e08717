#include "demo/play/News.h"

#include "demo/server/UpdateServer.h"
#include "tools/PackageWriter.h"

void offerNews(UpdateServer& updates, std::size_t size, float seconds) {
    PackageWriter package;
    std::string news;
    for (uint32_t i = 1; news.size() < size; i = i * 1'664'525 + 1'013'904'223) news += static_cast<char>(i >> 24);
    package.add("news.bin", news);
    const auto bytesPerSecond = static_cast<std::size_t>(static_cast<float>(size) / seconds);
    updates.offer("1.0.1", "news.zpk",
                  UpdateServer::Answer{.body = package.finish(), .bytesPerSecond = bytesPerSecond});
}
