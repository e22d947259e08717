#pragma once

#include <functional>
#include <memory>
#include <string>
#include <thread>

#include "Classes/app/update/UpdateList.h"

// Compares the downloaded files with the server's list, on a thread of its own: with thousands of files it takes longer
// than a frame. The main thread is told; a check that is destroyed reports nothing.
class UpdateCheck {
public:
    struct Task {
        std::string listName;
        std::string fetchedList;  // "" to go by the stored one
        std::string localVersion, serverVersion;
        bool anew = false;       // as though all files were damaged
        bool needsList = false;  // ends when the stored one doesn't know all files in use
    };
    struct Findings {
        bool isListLost = false;  // or damaged: then nothing else was looked at
        UpdateList list;
        LocalFiles files;
        DownloadChoice choice;
        std::string version;    // what the device has once all that has come; "" when it is no newer one
        int good = 0, bad = 0;  // recorded files
        bool adopted = false;   // files that had come completely before the game ended
        bool written = true;    // the list and the record of files are on disk
    };
    using Done = std::function<void(Findings)>;

    UpdateCheck(Task task, Done done);
    ~UpdateCheck();

private:
    std::shared_ptr<Done> done_;  // emptied when nobody waits any more; the main thread's
    std::jthread worker_;
};
