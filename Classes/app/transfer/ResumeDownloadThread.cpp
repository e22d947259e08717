#include "Classes/app/transfer/ResumeDownloadThread.h"

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <system_error>
#include <thread>

#include "Classes/app/transfer/ResumeDownload.h"
#include "engine/io/HttpConnection.h"
#include "engine/scene/Director.h"
#include "engine/script/Binder.h"

struct ResumeDownloadThread::Work : ResumeDownloadDelegate {
    enum class Status { None, Error, Progress, Success };

    Work(const std::string& url, const std::string& storagePath) : downloader(url, storagePath) {
        downloader.setDelegate(this);
    }
    void onError(ERROR_CODE) override { set(Status::Error, 0); }
    void onProgress(double now, ResumeDownload*, const std::string&) override { set(Status::Progress, now); }
    void onSuccess(const std::string&) override { set(Status::Success, 100); }

    void set(Status newStatus, double newPercent) {
        std::lock_guard lock(statusLock);
        status = newStatus;
        percent = newPercent;
    }

    ResumeDownload downloader;
    std::mutex statusLock;
    Status status = Status::None;
    double percent = 0;
};

ResumeDownloadThread::~ResumeDownloadThread() { clickStop(); }

void ResumeDownloadThread::clickStop() {
    if (work_) work_->downloader.stopDownload();
}

int ResumeDownloadThread::createDownloadThread(const std::string& url, const std::string& storagePath,
                                               ScriptFunction handler) {
    clickStop();
    work_ = std::make_shared<Work>(url, storagePath);
    work_->downloader.setTimeout(std::clamp(timeout_, 1, 3600));
    handler_ = std::move(handler);
    try {
        std::thread([work = work_] { work->downloader.startDownload(); }).detach();
    } catch (const std::system_error& error) {
        return error.code().value();
    }
    // The timer holds the node until the last report: a script needn't.
    Ref<ResumeDownloadThread> self = this;
    unscheduleAll();
    director().getScheduler().schedule([self](float seconds) { self->updateUI(seconds); }, 0, Scheduler::kForever, 0,
                                       false, this);
    return 0;
}

void ResumeDownloadThread::updateUI(float) {
    using Status = Work::Status;
    std::unique_lock lock(work_->statusLock);
    auto status = work_->status;
    double percent = work_->percent;
    lock.unlock();
    if (status == Status::None) return;
    if (status != Status::Progress) unscheduleAll();
    auto* report = Dictionary::create();
    report->set("result", Integer::create(status == Status::Success ? 1 : status == Status::Error ? -1 : 0));
    report->set("percent", Double::create(percent));
    handler_({report});
}

int ResumeDownloadThread::getDownloadFileStatus(const std::string& url) {
    HttpTransfer transfer{.url = url, .totalMilliseconds = 5000};
    // The status is known by now: the rest needn't come.
    transfer.write = [](std::string_view, int64_t, int) { return std::size_t{0}; };
    int status = HttpConnection().perform(transfer).status;
    return status ? status : 404;
}

double ResumeDownloadThread::getDownlaodFileSize(const std::string& url) {
    HttpResult result = HttpConnection().perform({.url = url, .headersOnly = true, .totalMilliseconds = 5000});
    return result.error ? -1 : static_cast<double>(result.length);
}

double ResumeDownloadThread::getLocalFileSize(const std::string& path) {
    std::error_code error;
    auto size = std::filesystem::file_size(path, error);
    return error ? 0 : static_cast<double>(size);
}

BIND(manual) {
    module.type<ResumeDownloadThread>("ResumeDownloadThread", base<Node>)
        .function<&ResumeDownloadThread::create>("create")
        .function<&ResumeDownloadThread::getDownloadFileStatus>("getDownloadFileStatus")
        .function<&ResumeDownloadThread::getDownlaodFileSize>("getDownlaodFileSize")
        .function<&ResumeDownloadThread::getLocalFileSize>("getLocalFileSize")
        .method<&ResumeDownloadThread::createDownloadThread>("createDownloadThread")
        .method<&ResumeDownloadThread::setTimeout>("setTimeout")
        .method<&ResumeDownloadThread::clickStop>("clickStop");
}
