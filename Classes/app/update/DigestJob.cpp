#include "Classes/app/update/DigestJob.h"

#include <utility>

#include "Classes/core/util/Utils.h"
#include "engine/base/Platform.h"

struct DigestJob::State {
    std::vector<std::string> paths, digests;
    Done done;  // emptied when nobody waits any more; the main thread's
};

DigestJob::DigestJob(std::vector<std::string> paths, Done done)
    : state_(std::make_shared<State>(State{std::move(paths), {}, std::move(done)})) {
    worker_ = std::jthread([state = state_](const std::stop_token& stop) {
        for (const auto& path : state->paths) {
            if (stop.stop_requested()) return;
            MD5 md5;
            state->digests.push_back(md5.setByFilePath(path, stop) ? md5.md5() : "");
        }
        runOnMainThread([state] {
            if (Done done = std::exchange(state->done, nullptr)) done(state->digests);
        });
    });
}

DigestJob::~DigestJob() { state_->done = nullptr; }
