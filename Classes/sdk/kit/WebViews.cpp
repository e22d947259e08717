/*
 * Carries calls both ways between the native page objects and the Java views behind them. Going
 * out, a method passes its java_ to a small helper that calls the Java method by name. Coming
 * back, an exported function finds the current page of its class, converts the address if there is
 * one, and runs the page's handler. destroy() gives java_ away, so it has to be the last call that
 * needs the Java side.
 */
#include "Classes/sdk/kit/WebViews.h"

#include "Classes/sdk/util/JavaHelpers.h"
#include "engine/base/NotificationCenter.h"
#include "engine/base/Values.h"
#include "engine/jni/Native.h"

namespace velthars {
namespace {

// What the two Java classes offer, in their own spelling.
using Java = jni::Object;

Java createExWebViewJni() { return Java::create(util::javaClass("/utils/ExWebView")); }
bool startExWebviewJni(Java tab, const std::string& url) { return tab.tryCall("startCustomTabsService", url); }
bool checkExWebviewAvailableJni(Java tab) { return tab.call<bool>("checkChromeAvailable"); }
void destroyExWebViewJni(Java tab) { tab.call("closeTabsSerivce"); }

Java createWebViewJni() { return Java::create(util::javaClass("/utils/WebView")); }
void loadUrlJni(Java view, const std::string& url) { view.call("loadURL", url); }
void evaluateJSJni(Java view, const std::string& script) { view.call("evaluateJS", script); }
void setVisibilityJni(Java view, bool visible) { view.call("setVisibility", visible); }
void setRectJni(Java view, int left, int top, int right, int bottom) {
    view.call("setMargins", left, top, right, bottom);
}
void destroyJni(Java view) { view.call("destroyview"); }
void clearCacheJni(Java view) { view.call("clearCache"); }
void setSchemeJni(Java view, const std::string& scheme) { view.call("setScheme", scheme); }

}  // namespace

// A failed creation returns before the constructor runs, so the earlier tab, if still alive, goes
// on receiving Java's calls.
ExWebView* ExWebView::create() {
    Java tab = createExWebViewJni();
    return tab ? make<ExWebView>(tab) : nullptr;
}

bool ExWebView::startExWebview(const std::string& url) { return startExWebviewJni(java_, url); }
bool ExWebView::checkExWebviewAvailable() const { return checkExWebviewAvailableJni(java_); }
// java_ is already empty when Java is told to close, and the helper's own copy serves that one
// call. The native object stays registered until it dies or another is made, so news of the
// closing can still reach its handlers.
void ExWebView::destroy() { destroyExWebViewJni(std::exchange(java_, {})); }

CCWebView* CCWebView::create() {
    Java view = createWebViewJni();
    return view ? make<CCWebView>(view) : nullptr;
}

void CCWebView::loadUrl(const std::string& url) { loadUrlJni(java_, url); }
void CCWebView::evaluateJS(const std::string& script) { evaluateJSJni(java_, script); }
void CCWebView::setVisibility(bool visible) { setVisibilityJni(java_, visible); }
void CCWebView::setRect(int left, int top, int right, int bottom) { setRectJni(java_, left, top, right, bottom); }
void CCWebView::clearCache() { clearCacheJni(java_); }
void CCWebView::destroy() { destroyJni(std::exchange(java_, {})); }

void CCWebView::setOnSchemeCallback(const Callback& callback, const std::string& scheme) {
    // Stored before Java learns the scheme, so that no matching address can arrive while the
    // callback is still unset.
    calledFromScheme_ = callback;
    setSchemeJni(java_, scheme);
}

}  // namespace velthars

// What Java calls, on the main thread. Each holds its page: a callback may let go of it.

using velthars::CCWebView;
using velthars::ExWebView;

// The JVM finds these functions by symbol name, so package, class and method must match the Java
// side exactly. TAB_NATIVE(void, nativeOnCloseView) gives
// Java_com_velthars_utils_ExWebView_nativeOnCloseView; a rename on one side alone makes the Java
// call fail at run time.
#define TAB_NATIVE(Result, name) extern "C" JNIEXPORT Result JNICALL Java_com_velthars_utils_ExWebView_##name
#define VIEW_NATIVE(Result, name) extern "C" JNIEXPORT Result JNICALL Java_com_velthars_utils_WebView_##name

TAB_NATIVE(jboolean, nativeShouldStartLoading)(JNIEnv* env, jobject, jstring url) {
    Ref tab = ExWebView::getInstance();
    // Without a tab the answer is false, while a tab that has no callback answers true. The kit's
    // callback answers false for its own scheme, after handling the address itself.
    return tab && tab->handleShouldStartLoad(jni::fromJava(env, url));
}

TAB_NATIVE(void, nativeOnCustomUrlScheme)(JNIEnv* env, jobject, jstring url) {
    // Posted as a notification and not through the current tab, so the address gets out even when
    // no tab object is left.
    NotificationCenter::get().post(velthars::kOpenUrlNotification, String::create(jni::fromJava(env, url)));
}

TAB_NATIVE(void, nativeOnFailLoading)(JNIEnv*, jobject) {
    if (Ref tab = ExWebView::getInstance()) tab->handleOnFailLoading();
}

TAB_NATIVE(void, nativeOnCloseView)(JNIEnv*, jobject) {
    if (Ref tab = ExWebView::getInstance()) tab->handleOnCloseView();
}

VIEW_NATIVE(jboolean, nativeShouldStartLoading)(JNIEnv* env, jobject, jstring url) {
    // The two page classes each keep their own current instance, so a newer tab never takes the
    // calls meant for this view.
    Ref view = CCWebView::getInstance();
    return view && view->handleShouldStartLoad(jni::fromJava(env, url));
}

VIEW_NATIVE(void, nativeCalledFromScheme)(JNIEnv* env, jobject, jstring url) {
    if (Ref view = CCWebView::getInstance()) view->handleCalledFromScheme(jni::fromJava(env, url));
}

VIEW_NATIVE(void, nativeDidFailLoading)(JNIEnv* env, jobject, jstring url) {
    if (Ref view = CCWebView::getInstance()) view->handleDidFailLoading(jni::fromJava(env, url));
}

VIEW_NATIVE(void, nativeDidFinishLoading)(JNIEnv* env, jobject, jstring url) {
    if (Ref view = CCWebView::getInstance()) view->handleDidFinishLoading(jni::fromJava(env, url));
}
