#pragma once

#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

// Digests files on disk, on a thread of its own. The main thread is told: one digest a path, "" for a missing file.
// A job that is destroyed reports nothing.
class DigestJob {
public:
    using Done = std::function<void(const std::vector<std::string>& digests)>;
    DigestJob(std::vector<std::string> paths, Done done);
    ~DigestJob();

private:
    struct State;
    std::shared_ptr<State> state_;
    std::jthread worker_;
};
