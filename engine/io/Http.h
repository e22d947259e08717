#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Method.h"

class HttpResponse;

// One GET. Fill it in, hand it to HttpClient::send(), and leave it alone until the answer has arrived.
class HttpRequest : public Object {
public:
    static HttpRequest* create(std::string url) { return make<HttpRequest>(std::move(url)); }
    explicit HttpRequest(std::string url) : url(std::move(url)) {}

    std::string url;
    std::string tag;
    Method<class HttpClient*, HttpResponse*> completion;  // its target lives until then
    int64_t resumeFrom = 0;                               // leaves out that many bytes …
    std::string resumeVersion;  // … unless the file has another version by now: see HttpResponse::getVersion()
    long timeoutSeconds = 3600;
    std::size_t largestBody = SIZE_MAX;  // bytes; more end the transfer

    // These two run on the worker thread; neither runs any more once cancel() has returned.
    //
    // Takes the chunks of a successful answer in place of the response's body; an error page goes there all the same.
    // `position` tells where in the file a chunk belongs: a server may begin at 0 in spite of resumeFrom. Answers how
    // many bytes it took; fewer end the transfer.
    std::function<std::size_t(std::string_view chunk, int64_t position)> write;
    std::function<void(double total, double now)> progress;

    // When set, only the size of what is left behind resumeFrom is asked for. Called before the completion, and not at
    // all when the server doesn't tell.
    std::function<void(int64_t size, HttpRequest* request)> callRequestSizeCallBack;
};

class HttpResponse : public Object {
public:
    Ref<HttpRequest> request;
    bool succeeded = false;  // a complete answer with a status of 200 to 299
    int status = -1;         // −1: no HTTP answer at all
    std::string error;
    std::vector<uint8_t> body;
    std::map<std::string, std::string> headers;  // names in lower case

    // Whether the line ended it, before the answer or within one that would have been good.
    bool isCutOff() const { return !succeeded && (status == -1 || (status >= 200 && status < 300)); }
    // What the server tells versions of a file apart by: its tag, else its date; "" without either.
    std::string getVersion() const;
};

// Performs requests one after the other on a thread of its own. Answers arrive on the main thread, at the start of a
// frame.
class HttpClient {
public:
    static HttpClient& get();

    void send(HttpRequest* request);
    void cancel(HttpRequest* request);  // its completion does not run
    void stop();                        // cancels all and ends the thread until something is sent again

private:
    HttpClient();
    ~HttpClient();
    struct Job;
    struct State;
    void cancelAll(HttpRequest* request);
    void finish(Job& job);
    std::unique_ptr<State> state_;
};
