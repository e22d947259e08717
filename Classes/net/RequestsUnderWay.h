#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

// What is at stake while a request waits for its answer.
enum class Stake {
    Nothing,     // it may be repeated
    Answer,      // it may, but until the answer the player is on the way: out of a place, or into the game
    Gold,        // it may, and may bring gold. When its answer is lost, only a new login tells how much there is
    Once,        // a second one would count, or come in the way: a flower for a friend, a chat line
    WayIn,       // it leads into a place that others share: the player is on one such way at a time
    Belongings,  // it pays or gives. When its answer is lost, only a new login tells what the player has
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

    // Whether an answer was lost that would have told what the player has.
    bool belongingsAreUnknown() const { return belongingsAreUnknown_; }

    std::vector<Request> olderThan(float seconds) const;  // with something at stake

private:
    struct Question {
        std::string packet;
        int losses = 0;
    };

    std::vector<Request> requests_;      // the oldest first, with those that were just answered
    std::map<int, Question> questions_;  // by their numbers
    bool belongingsAreUnknown_ = false;
};
