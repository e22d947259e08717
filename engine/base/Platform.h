#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Format.h"

// What the device tells the program. A test installs its own to play an hour in a second.
class Platform {
public:
    virtual ~Platform() = default;

    virtual int64_t milliseconds() const;  // since 1970
    int64_t seconds() const { return milliseconds() / 1000; }
    virtual int64_t monotonicMicroseconds() const;  // for measuring: nobody can set it, and it runs on in a sleep

    virtual uint32_t random();  // 0 … 2^31 − 1
    virtual void seedRandom(uint32_t seed);
    float randomUnit() { return static_cast<float>(random() * (1.0 / 2147483648.0)); }  // 0 ≤ x < 1

    virtual int networkType() const { return 2; }  // 0 none, 1 connected, 2 Wi-Fi
    bool isWifi() const { return networkType() == 2; }
    virtual std::string language() const { return "zh"; }
    virtual int kind() const { return 1; }       // 5: a tablet
    virtual std::string writableFolder() const;  // ends with "/"
    virtual void writeLog(std::string_view line, LogLevel level, std::string_view tag);
    virtual void showMessage(const std::string& message, const std::string& title);
};

Platform& platform();
// Null brings the real one back. The caller keeps ownership.
void setPlatform(Platform* replacement);

// Runs a job on the main thread, at the start of the next frame. From any thread.
void runOnMainThread(std::function<void()> job);
// The frame loop's part: runs what has been handed over until now.
void runMainThreadJobs();
bool isMainThread();
