#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/script/ScriptEngine.h"

// An HTTP request of a script. The progress listener hears of it every frame, the listener when it has ended:
// "completed" with whatever status the server answered, or "failed". It lives at least until then.
class CCHttpRequest : public Object {
public:
    enum class State { Created = 0, Running = 2, Completed = 3, Failed = 5 };

    // Method 1 is POST, anything else GET.
    static CCHttpRequest* createWithUrlLua(ScriptFunction listener, const std::string& url, int method = 0);
    CCHttpRequest();
    ~CCHttpRequest() override;

    // Before start()
    bool initWithUrl(const std::string& url, int method = 0);
    bool initWithListener(ScriptFunction listener, const std::string& url, int method = 0);
    void setRequestUrl(const std::string& url);
    void addRequestHeader(const std::string& line);  // "Name: value"
    // Values go as a form, in the order of their keys; a body drops them.
    void addPOSTValue(const std::string& key, const std::string& value);
    void setPOSTData(const std::string& text);
    void setPOSTBytes(std::string_view bytes);
    void addFormFile(const std::string& name, const std::string& path, const std::string& contentType);
    void addFormContents(const std::string& name, const std::string& value);
    void setAcceptEncoding(int kind);  // 1 gzip, 2 deflate, else none; gzip unless set
    void setTimeout(double seconds);
    void setProgressListener(ScriptFunction listener) { progressListener_ = std::move(listener); }

    void start();
    void cancel();   // ends as failed
    void dismiss();  // cancelled, and nobody hears of it

    State getState() const { return state_; }
    // Once it has ended
    int getResponseStatusCode() const;
    int getErrorCode() const;  // libcurl's, with its text
    std::string getErrorMessage() const;
    const std::vector<std::string>& getResponseHeaders() const;  // whole lines
    const std::string& getResponseString() const;                // any bytes
    int saveResponseData(const std::string& name) const;         // in the writable folder: the bytes written, or −1

    void update(float seconds) override;

private:
    void reportProgress();

    struct Transfer;
    std::shared_ptr<Transfer> transfer_;  // shared with the worker
    ScriptFunction listener_, progressListener_;
    State state_ = State::Created;
};

// Requests in one line, for scripts.
class CCHttpClient {
public:
    static CCHttpRequest* createHTTPRequestLua(ScriptFunction listener, const std::string& url, int method = 0);
    static CCHttpRequest* createHttpRequestWithoutStart(ScriptFunction listener, const std::string& url,
                                                        int method = 0);
    static CCHttpRequest* createHTTPRequestLuaWithProgress(ScriptFunction listener, ScriptFunction progressListener,
                                                           const std::string& url, int method = 0);
    static CCHttpRequest* createHTTPRequestLuaWithPost(ScriptFunction listener, const std::string& url,
                                                       const std::string& body);
};
