#pragma once

#include <functional>
#include <string>

#include "engine/base/Method.h"
#include "engine/jni/Jni.h"

namespace velthars {

// Posted with the address as a String when the system hands the app an address of its own scheme.
inline constexpr const char* kOpenUrlNotification = "MyApplicationHandleOpenURLNotification";

// The native half of a page that Java shows. Java's calls go to the one of its class that was made last. It takes
// destroy() to close the page: dying only lets go of it.
template <class T>
class JavaPage : public Object {
public:
    // Answers whether the address is to be loaded.
    using ShouldStartLoading = std::function<bool(Object* sender, const std::string& url)>;

    static T* getInstance() { return static_cast<T*>(current_); }

    explicit JavaPage(jni::Object java) : java_(std::move(java)) { current_ = this; }
    ~JavaPage() override {
        if (current_ == this) current_ = nullptr;
    }

    void setOnShouldStartLoading(ShouldStartLoading callback) { shouldStartLoading_ = std::move(callback); }
    bool handleShouldStartLoad(const std::string& url) {
        auto callback = shouldStartLoading_;  // it may replace itself
        return !callback || callback(this, url);
    }

protected:
    jni::Object java_;

private:
    inline static JavaPage* current_ = nullptr;
    ShouldStartLoading shouldStartLoading_;
};

// A browser tab over the app.
class ExWebView : public JavaPage<ExWebView> {
public:
    static ExWebView* create();  // null when Java has none
    using JavaPage::JavaPage;

    bool startExWebview(const std::string& url);  // false when Java could not
    bool checkExWebviewAvailable() const;
    void destroy();

    void setOnFailLoading(const Method<ExWebView*>& callback) { failed_ = callback; }
    void setOnCloseView(const Method<ExWebView*>& callback) { closed_ = callback; }
    void handleOnFailLoading() { failed_(this); }
    void handleOnCloseView() { closed_(this); }

private:
    Method<ExWebView*> failed_, closed_;
};

// A page inside the app. For hosts: the kit opens none itself.
class CCWebView : public JavaPage<CCWebView> {
public:
    using Callback = Method<CCWebView*, const std::string&>;  // gets the address

    static CCWebView* create();  // null when Java has none
    using JavaPage::JavaPage;

    void loadUrl(const std::string& url);
    void evaluateJS(const std::string& script);
    void setVisibility(bool visible);
    void setRect(int left, int top, int right, int bottom);  // margins
    void clearCache();
    void destroy();

    void setOnDidFinishLoading(const Callback& callback) { finished_ = callback; }
    void setOnDidFailLoading(const Callback& callback) { failed_ = callback; }
    void setOnSchemeCallback(const Callback& callback, const std::string& scheme);
    void handleDidFinishLoading(const std::string& url) { finished_(this, url); }
    void handleDidFailLoading(const std::string& url) { failed_(this, url); }
    void handleCalledFromScheme(const std::string& url) { calledFromScheme_(this, url); }

private:
    Callback finished_, failed_, calledFromScheme_;
};

}  // namespace velthars
