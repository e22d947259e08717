#include "Classes/app/transfer/ResumeDownload.h"

#include <chrono>
#include <filesystem>

#include "engine/base/Format.h"
#include "engine/io/HttpConnection.h"
#include "engine/io/PartialFile.h"

namespace fs = std::filesystem;

constexpr std::chrono::seconds kPause{1};  // after a failed attempt

ResumeDownload::ResumeDownload(std::string url, std::string storagePath)
    : url_(std::move(url)), fullPath_(std::move(storagePath) + url_.substr(url_.rfind('/') + 1)) {}

void ResumeDownload::stopDownload() {
    std::lock_guard lock(stopLock_);
    stopRequested_ = true;
    stopped_.notify_all();
}

bool ResumeDownload::waitUnlessStopped(std::chrono::seconds pause) {
    std::unique_lock lock(stopLock_);
    return !stopped_.wait_for(lock, pause, [this] { return stopRequested_; });
}

int64_t ResumeDownload::getDownloadFileLenth() {
    HttpResult result = HttpConnection().perform({.url = url_, .headersOnly = true, .connectMilliseconds = 5000});
    logLine("[ResumeDownload] getDownloadFileLenth response code: %d", result.status);
    if (result.error) logLine("get file size error %d %s", result.error, result.message);
    return result.error || result.status != 200 ? -1 : result.length;
}

int64_t ResumeDownload::getLocalFileLength() const {
    std::error_code error;
    auto size = fs::file_size(fullPath_, error);
    return error ? 0 : static_cast<int64_t>(size);
}

void ResumeDownload::startDownload() {
    remoteLength_ = getDownloadFileLenth();
    if (remoteLength_ < 1) {
        writeLog("[ResumeDownload] file size error");
        return delegate_->onError(ERROR_NO_SIZE);
    }
    logLine("[ResumeDownload] %s, %lld bytes, to %s", url_, remoteLength_, fullPath_);
    for (std::chrono::seconds pause{0}; waitUnlessStopped(pause); pause = kPause) {
        if (!downloading()) continue;
        writeLog("[ResumeDownload] download success");
        return delegate_->onSuccess(fullPath_);
    }
    writeLog("[ResumeDownload] stop download");
    delegate_->onError(ERROR_STOPPED);
}

bool ResumeDownload::downloading() {
    int64_t local = getLocalFileLength();
    if (local == remoteLength_) return true;
    if (local > remoteLength_) {  // another file
        std::error_code error;
        fs::remove(fullPath_, error);
        local = 0;
    }
    return transfer(local) && getLocalFileLength() == remoteLength_;
}

bool ResumeDownload::transfer(int64_t from) {
    PartialFile file(fullPath_);
    if (!file.isOpen()) {
        writeLog("[ResumeDownload] open save file error");
        return false;
    }

    HttpTransfer transfer{.url = url_, .offset = from};
    transfer.write = [&](std::string_view data, int64_t position, int status) -> std::size_t {
        if (status != 200 && status != 206) return data.size();  // error pages don't belong into the file
        return file.put(data, position) ? data.size() : 0;
    };
    transfer.progress = [&](const HttpTransfer::Progress& now) {
        if (now.now > 0 && now.total > 0)
            delegate_->onProgress(
                (static_cast<double>(remoteLength_) - now.total + now.now) / static_cast<double>(remoteLength_) * 100,
                this, fullPath_);
    };
    HttpResult result = HttpConnection().perform(transfer);
    bool written = file.close();
    logLine("[ResumeDownload] downloading response code: %d %s", result.status, result.message);
    if (result.status == 416) {  // what is here is no beginning of what is there
        std::error_code error;
        fs::remove(fullPath_, error);
    }
    return !result.error && written;
}
