#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Method.h"

class HttpResponse;

// One GET. The hooks run on the worker thread; the completion arrives on the main thread.
class HttpRequest : public Object {
public:
    static HttpRequest* create(std::string url) { return make<HttpRequest>(std::move(url)); }
    explicit HttpRequest(std::string url) : url(std::move(url)) {}

    std::string url;
    std::string tag;
    Method<class HttpClient*, HttpResponse*> completion;
    Ref<Object> keep;  // kept alive until the answer was delivered; usually the completion's target

    // Takes each chunk instead of the response's body; answers how many bytes it took (fewer: the transfer fails).
    std::function<std::size_t(const void* data, std::size_t size)> write;
    std::function<void(double total, double now)> progress;
    int64_t resumeFrom = 0;
    // Asks only for the headers, from the offset on, and reports the size they tell.
    std::function<void(int64_t size, HttpRequest* request)> callRequestSizeCallBack;
    long timeoutSeconds = 3600;
};

class HttpResponse : public Object {
public:
    Ref<HttpRequest> request;
    bool succeeded = false;  // a complete answer with a status of 200 to 299
    int status = -1;         // −1: no HTTP answer at all
    std::string error;
    std::vector<uint8_t> body;
    std::map<std::string, std::string> headers;  // names in lower case
};

class HttpClient {
public:
    static HttpClient& get();

    void send(HttpRequest* request);
    void cancel(HttpRequest* request);  // its completion does not run
    void stop();                        // cancels all and ends the worker

private:
    HttpClient();
    ~HttpClient();
    struct State;
    State* state_;
};
