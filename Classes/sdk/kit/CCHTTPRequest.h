#pragma once

#include <atomic>
#include <map>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/base/Object.h"
#include "engine/io/HttpConnection.h"

namespace velthars {

class CCHTTPRequest;

// Hears once, on the main thread, how a request has ended. An answer is an answer, whatever its status.
class CCHTTPRequestDelegate {
public:
    virtual ~CCHTTPRequestDelegate() = default;
    virtual void requestFinished(CCHTTPRequest*) {}
    virtual void requestFailed(CCHTTPRequest*) {}
};

// One transfer on a thread of its own: create, set, start. From then on it keeps itself alive until it has ended, or
// until the director does.
class CCHTTPRequest : public Object {
public:
    enum class Verb { Get, Post };
    enum class State { Idle, Cleaned, InProgress, Completed, Cancelled, Failed };
    enum class Encoding { Identity, Gzip, Deflate };

    static CCHTTPRequest* createWithUrl(CCHTTPRequestDelegate* delegate, const std::string& url, Verb verb);
    bool initWithDelegate(CCHTTPRequestDelegate* delegate, const std::string& url, Verb verb);
    bool initWithUrl(const std::string& url, Verb verb);

    void setRequestUrl(const std::string& url) { transfer_.url = url; }
    const std::string& getRequestUrl() const { return transfer_.url; }
    void addRequestHeader(const std::string& line) { transfer_.headers.push_back(line); }
    // Values or data make any request a POST. Data drops the values so far; later values take its place.
    void addPOSTValue(const std::string& name, const std::string& value) { postValues_[name] = value; }
    void setPOSTData(std::string_view data);
    void addFormFile(const std::string& name, const std::string& path, const std::string& contentType);
    void addFormContents(const std::string& name, const std::string& value);
    void setCookieString(const std::string& cookies) { transfer_.cookies = cookies; }
    void setAcceptEncoding(Encoding encoding);
    void setTimeout(int seconds);

    bool start();    // false when it has been started, cancelled or cleaned before
    void cancel();   // the delegate hears nothing
    void cleanup();  // cancels, and frees the data of both ways

    State getState() const { return state_; }
    CCHTTPRequestDelegate* getDelegate() const { return delegate_; }
    int getErrorCode() const { return response_.result.error; }  // libcurl's
    const std::string& getErrorMessage() const { return response_.result.message; }
    int getResponseStatusCode() const { return response_.result.status; }
    const std::vector<std::string>& getResponseHeaders() const { return response_.headers; }
    std::string getResponseHeadersString() const;
    std::string getCookieString() const;  // those known at the end of the transfer, one a line
    std::string getResponseString() const { return response_.data.c_str(); }  // up to the first zero byte
    const std::string& getResponseData() const { return response_.data; }
    std::size_t getResponseDataLength() const { return response_.data.size(); }
    std::size_t saveResponseData(const std::string& path) const;  // 0 unless all of it was written

    void update(float) override;

private:
    struct Response {
        HttpResult result;
        std::vector<std::string> headers;
        std::string data;
    };
    void onRequest(HttpTransfer transfer, const std::stop_token& stop);
    std::size_t onWriteData(std::string_view data);
    void onWriteHeader(std::string_view line);
    void checkCURLState();

    Weak<CCHTTPRequestDelegate> delegate_;
    State state_ = State::Idle;
    HttpTransfer transfer_;
    std::map<std::string, std::string> postValues_;
    Response response_;

    Response arriving_;  // the worker's, until it is done
    std::atomic<bool> workerDone_ = false;
    std::jthread worker_;  // last, so that it has ended before the rest goes
};

class CCNetwork {
public:
    // Already started.
    static CCHTTPRequest* createHTTPRequest(CCHTTPRequestDelegate* delegate, const std::string& url,
                                            CCHTTPRequest::Verb verb);
};

}  // namespace velthars
