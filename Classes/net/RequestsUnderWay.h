#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

// What is at stake while a request waits for its answer. When that is lost, the server has to tell how things stand:
// after Belongings by a new login, at once; after Gold and Fee that can wait until the player comes to the hub, where
// it leads; after Friends their list is enough.
enum class Stake {
    Nothing,     // it may be repeated
    Answer,      // it may, but until the answer the player is on the way: out of a place, or into the game
    Gold,        // it may, and may bring a little gold
    Once,        // a second one would count, or come in the way: a flower for a friend
    Fee,         // the same, and it may cost a little: a chat line
    Friends,     // the same, and it changes who is a friend
    WayIn,       // it leads into a place that others share: the player is on one such way at a time
    Belongings,  // it pays or gives
};

// The requests that have gone out and wait for their answer, whoever has sent them: the player's controls or the
// scripts. The packet path alone tells what happens to them. What is at stake stands in the command's row: see
// NC_Notification.
class RequestsUnderWay {
public:
    struct Request {
        int cmd = 0, seq = 0;
        std::string body;
        int64_t sentAt = 0;  // in microseconds, by the platform's clock
        bool answered = false;
    };

    bool hasAny() const;                     // with something at stake
    bool has(int cmd, int after = 0) const;  // sent after the one with this number
    // The same one, as its command tells requests apart. A quick answer doesn't make two taps of a double tap.
    bool has(int cmd, const std::string& body) const;

    void sent(int cmd, int seq, const std::string& body, const std::string& packet);
    // Ends it. A push has the number 0, and may be the answer too: to the oldest. One with cmd 0 when there is none.
    Request answered(int cmd, int seq);
    // The line has broken: answers those whose answer won't come. What hadn't left yet goes out with the next line.
    std::vector<Request> connectionLost(const std::set<int>& unsent);
    // The packets of those that may be asked again, and mean the same on the next line.
    std::vector<std::string> questionsLost(const std::set<int>& unsent);
    void connected();
    void forgetAll() {
        requests_.clear();
        questions_.clear();
    }

    // Whether an answer was lost with this at stake, and the server hasn't told since how things stand.
    bool hasLost(Stake stake) const { return lost_.contains(stake); }
    bool isPurseKnown() const { return !hasLost(Stake::Gold) && !hasLost(Stake::Fee); }
    void isToldAnew(Stake stake) { lost_.erase(stake); }
    void allIsToldAnew() { lost_.clear(); }

    std::vector<Request> olderThan(float seconds) const;  // with something at stake

private:
    struct Question {
        std::string packet;
        int losses = 0;
    };

    std::vector<Request> requests_;      // the oldest first, with those that were just answered
    std::map<int, Question> questions_;  // by their numbers
    std::set<Stake> lost_;
};
