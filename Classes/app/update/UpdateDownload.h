#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <string>

#include "Classes/core/util/Utils.h"
#include "engine/base/Method.h"
#include "engine/io/PartialFile.h"

class HttpRequest;
class HttpResponse;

// Fetches one file of an update to where it grows (UpdateFolder::partPath), and goes on there when the line breaks, as
// long as one of three attempts brings more.
class UpdateDownload {
public:
    static constexpr const char* kFullDevice = "无法保存文件，存储空间可能不足";

    struct Result {
        std::string digest;  // of the whole file; "" when it hasn't come
        int status = 0;      // then why: the server's answer, −1 for the line, 0 when the device can't keep it
        std::string fault;
    };
    using Done = std::function<void(const Result&)>;
    struct Progress {
        std::atomic<double> total = 0, now = 0;  // bytes
    };

    // With the listed digest, "" without one, that shows whether what an earlier run has left belongs to the file.
    UpdateDownload(std::string name, std::string digest, Progress& progress, Done done);
    ~UpdateDownload();  // what has come stays
    UpdateDownload(const UpdateDownload&) = delete;
    UpdateDownload& operator=(const UpdateDownload&) = delete;

    void tryAgain();  // when the line was at fault

    // Where the update server has a file. New each time, so that no cache answers.
    static std::string addressOf(const std::string& name);

private:
    void ask();
    std::size_t writeData(std::string_view piece, int64_t position);
    void onAnswer(const HttpResponse& answer);
    bool goOn(const HttpResponse& answer);
    Result finish();

    const std::string name_;
    const std::string digest_;
    Progress& progress_;
    const Done done_;
    const Method<float> timer_;
    Ref<HttpRequest> request_;
    std::string version_;   // of the file that is coming, as the server marks it; "" when that can't be told
    int64_t furthest_ = 0;  // bytes that were here at most
    int fruitless_ = 0;     // attempts since that brought no more

    // While a request is under way these are its thread's.
    PartialFile file_;
    MD5 md5_;
    int64_t digested_ = -1;  // bytes
    int64_t begin_ = 0;      // of this transfer, in the file
    bool isEmpty_ = true;    // it has brought nothing
    bool isUnwritable_ = false;
};
