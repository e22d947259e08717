#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Platform.h"

// For a button that sends a request and stays as it is until the reply: makes a double tap one tap.
//   if (claimGuard_.lets()) sendClaim();
class TapGuard {
public:
    bool lets() {
        constexpr int64_t kRestMicroseconds = 1'000'000;
        const int64_t now = platform().monotonicMicroseconds();
        if (last_ && now - *last_ < kRestMicroseconds) return false;
        last_ = now;
        return true;
    }
    void reset() { last_.reset(); }  // the reply has come

private:
    std::optional<int64_t> last_;
};
