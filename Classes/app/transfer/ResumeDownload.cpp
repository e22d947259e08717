#include "Classes/app/transfer/ResumeDownload.h"

#include <strings.h>

#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <mutex>

#include "engine/base/Format.h"
#include "engine/io/Files.h"
#include "engine/io/HttpConnection.h"
#include "engine/io/PartialFile.h"

namespace fs = std::filesystem;

namespace {

constexpr std::chrono::seconds kPause{1};  // after a failed attempt

// False when stopped.
bool wait(std::chrono::seconds pause, const std::stop_token& stop) {
    std::mutex mutex;
    std::unique_lock lock(mutex);
    std::condition_variable_any never;
    never.wait_for(lock, stop, pause, [] { return false; });
    return !stop.stop_requested();
}

// What changes with the remote file: the server's tag for it, else its date.
void readMark(std::string_view line, std::string& mark) {
    auto begins = [line](std::string_view name) {
        return line.size() > name.size() && !strncasecmp(line.data(), name.data(), name.size());
    };
    if (begins("HTTP/")) mark.clear();  // a redirection's
    if (begins("ETag:") || (mark.empty() && begins("Last-Modified:"))) mark = line;
}

}  // namespace

ResumeDownload::ResumeDownload(std::string url, std::string storagePath)
    : url_(std::move(url)),
      fullPath_(std::move(storagePath) + url_.substr(url_.rfind('/') + 1)),
      markPath_(fullPath_ + ".mark") {}

int64_t ResumeDownload::getDownloadFileLenth() {
    HttpTransfer question{.url = url_, .headersOnly = true, .connectMilliseconds = 5000, .stallSeconds = timeout_};
    HttpResult result = HttpConnection().perform(question, stop_.get_token());
    logLine("[ResumeDownload] getDownloadFileLenth response code: %d", result.status);
    if (result.error) logLine("get file size error %d %s", result.error, result.message);
    return result.error || result.status != 200 ? -1 : result.length;
}

int64_t ResumeDownload::getLocalFileLength() const {
    std::error_code error;
    auto size = fs::file_size(fullPath_, error);
    return error ? 0 : static_cast<int64_t>(size);
}

void ResumeDownload::removePart() {
    std::error_code error;
    fs::remove(fullPath_, error);
    fs::remove(markPath_, error);
}

void ResumeDownload::startDownload() {
    remoteLength_ = getDownloadFileLenth();
    if (remoteLength_ < 1) {
        writeLog("[ResumeDownload] file size error");
        return delegate_->onError(ERROR_NO_SIZE);
    }
    logLine("[ResumeDownload] %s, %lld bytes, to %s", url_, remoteLength_, fullPath_);
    for (std::chrono::seconds pause{0}; wait(pause, stop_.get_token()); pause = kPause) {
        if (!downloading()) continue;
        writeLog("[ResumeDownload] download success");
        std::error_code error;
        fs::remove(markPath_, error);
        return delegate_->onSuccess(fullPath_);
    }
    writeLog("[ResumeDownload] stop download");
    delegate_->onError(ERROR_STOPPED);
}

bool ResumeDownload::downloading() {
    if (getLocalFileLength() > remoteLength_) removePart();  // another file
    int64_t local = getLocalFileLength();
    return local == remoteLength_ || (transfer(local) && getLocalFileLength() == remoteLength_);
}

bool ResumeDownload::transfer(int64_t from) {
    PartialFile file(fullPath_);
    if (!file.isOpen()) {
        writeLog("[ResumeDownload] open save file error");
        return false;
    }

    const std::string known = Files::get().getFileContent(markPath_);
    std::string mark;
    bool begins = false, isOther = false;
    HttpTransfer transfer{
        .url = url_, .offset = from, .connectMilliseconds = timeout_ * 1000, .stallSeconds = timeout_};
    transfer.header = [&](std::string_view line) { readMark(line, mark); };
    transfer.write = [&](std::string_view data, int64_t position, int status) -> std::size_t {
        if (status != 200 && status != 206) return data.size();  // error pages don't belong into the file
        if (position == 0) {
            begins = true;
            if (!file.cut(0) || !Files::get().write(markPath_, mark)) return 0;
        } else if (!begins && !known.empty() && known != mark) {
            isOther = true;
            return 0;
        }
        return file.put(data, position) ? data.size() : 0;
    };
    transfer.progress = [&](const HttpTransfer::Progress& now) {
        if (now.now > 0 && now.total > 0)
            delegate_->onProgress(
                (static_cast<double>(remoteLength_) - now.total + now.now) / static_cast<double>(remoteLength_) * 100,
                this, fullPath_);
    };
    HttpResult result = HttpConnection().perform(transfer, stop_.get_token());
    bool written = file.close();
    logLine("[ResumeDownload] downloading response code: %d %s", result.status, result.message);
    // It may have changed since the first question, or come packed. Without a length it may have ended too early.
    if (begins && result.status == 200 && result.length > 0) remoteLength_ = result.error ? result.length : file.size();
    if (isOther || result.status == 416) removePart();  // what is here is no beginning of what is there
    return !result.error && written;
}
