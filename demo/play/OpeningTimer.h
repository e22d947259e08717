#pragma once

// A Playtester that times how screens open. It tells one screen from the next by the tap between them; an entry that
// goes on without a tap says so.
class OpeningTimer {
public:
    virtual void nextScreenOpens() = 0;

protected:
    ~OpeningTimer() = default;
};
