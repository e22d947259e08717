package com.vondrel.sprigalla.channel;

import standin.Calls;

/** Stands in for the app's channel helper. */
public class VeltharSdkHelper {
    static native void nativeInitSdk(String configPath);
    static native void nativeLogin(String language);
    static native void nativeLogout();
    static native void nativeOpenInGameUrl();
    static native void nativeForegroundEvent();
    static native void nativeBackgroundEvent();
    static native void nativeLogFtue(int step);
    static native void nativeLogUserLevel(int level);
    static native void nativeLogTutorialComplete();
    static native void nativeLogFacebookId(String id);
    static native void nativeHelpShiftFaq();
    static native void nativeHelpShiftContactSupport();

    static void callWithNulls() {
        nativeInitSdk(null);
        nativeLogin(null);
        nativeLogFacebookId(null);
    }

    public static Object getInstance() { return new VeltharSdkHelper(); }
    public void onLoginSuccess(String userId, String token) { Calls.note("onLoginSuccess", userId, token); }
    public void onRecvError(int code) { Calls.note("onRecvError", code); }
    public void onLogoutSuccess() { Calls.note("onLogoutSuccess"); }
    public void onWebViewClosed() { Calls.note("onWebViewClosed"); }
}
