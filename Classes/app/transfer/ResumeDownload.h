#pragma once

#include <cstdint>
#include <stop_token>
#include <string>

class ResumeDownload;

enum ERROR_CODE : int {
    ERROR_NO_SIZE = 1,  // the server doesn't tell how large the file is, or there is none
    ERROR_STOPPED = 3,
};

// Told by the thread that downloads.
class ResumeDownloadDelegate {
public:
    virtual ~ResumeDownloadDelegate() = default;
    virtual void onError(ERROR_CODE code) = 0;
    virtual void onProgress(double percent, ResumeDownload* downloader, const std::string& path) = 0;
    virtual void onSuccess(const std::string& path) = 0;
};

// Downloads one file into a folder, going on where an earlier download ended, again and again until it is whole. Works
// on the calling thread.
class ResumeDownload {
public:
    ResumeDownload(std::string url, std::string storagePath);  // the folder ends with "/"
    void setDelegate(ResumeDownloadDelegate* delegate) { delegate_ = delegate; }

    void setTimeout(int seconds) { timeout_ = seconds; }  // how long a line may be silent before the next attempt

    void startDownload();
    void stopDownload() { stop_.request_stop(); }  // from any thread

    int64_t getDownloadFileLenth();      // as the server tells it; −1 when it doesn't
    int64_t getLocalFileLength() const;  // 0 when there is none
    bool downloading();                  // one attempt; whether the file is whole now

private:
    bool transfer(int64_t from);
    void removePart();

    std::string url_, fullPath_;
    std::string markPath_;  // tells which version of the remote file the part is of, perhaps for another day
    int64_t remoteLength_ = 0;
    int timeout_ = 20;
    ResumeDownloadDelegate* delegate_ = nullptr;
    std::stop_source stop_;
};
