#include "demo/play/News.h"

#include "demo/server/UpdateServer.h"
#include "tools/PackageWriter.h"

void offerNews(UpdateServer& updates, std::size_t bytesPerSecond) {
    PackageWriter package;
    std::string news;
    for (uint32_t i = 1; news.size() < 3 << 20; i = i * 1'664'525 + 1'013'904'223) news += static_cast<char>(i >> 24);
    package.add("news.bin", news);
    updates.offer("1.0.1", "news.zpk",
                  UpdateServer::Answer{.body = package.finish(), .bytesPerSecond = bytesPerSecond});
}
