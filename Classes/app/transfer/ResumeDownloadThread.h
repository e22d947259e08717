#pragma once

#include <memory>
#include <string>

#include "engine/scene/Node.h"
#include "engine/script/ScriptEngine.h"

// A download of a script, on a thread of its own. The script hears of it every frame: a table with "result" (0 under
// way, 1 done, −1 failed) and "percent".
class ResumeDownloadThread : public Node {
public:
    static ResumeDownloadThread* create() { return make<ResumeDownloadThread>(); }
    ~ResumeDownloadThread() override;

    int createDownloadThread(const std::string& url, const std::string& storagePath,
                             ScriptFunction handler);     // 0: runs
    void setTimeout(int seconds) { timeout_ = seconds; }  // of silence, before the next attempt
    void clickStop();
    void updateUI(float seconds);

    // These wait for the server's answer, 5 seconds at most.
    static int getDownloadFileStatus(const std::string& url);   // 404 when there is no answer
    static double getDownlaodFileSize(const std::string& url);  // −1 when unknown
    static double getLocalFileSize(const std::string& path);    // 0 when there is none

private:
    struct Work;
    std::shared_ptr<Work> work_;  // shared with the thread, which may outlive the node
    ScriptFunction handler_;
    int timeout_ = 20;
};
