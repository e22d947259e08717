#pragma once

// What time the server has, in seconds since 1970. All times that it sets are compared with this clock: the device's
// may be hours off.
class ServerClock {
public:
    long now() const;
    // The server has had this time. The first that it reached only just now may set the clock back, no later one does.
    void hear(long time, bool justNow);
    long getAhead() const { return ahead_; }

private:
    long ahead_ = 0;  // of the device's
    bool known_ = false;
};
