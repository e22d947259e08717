// Stand-ins for the Java half of the publisher's kit.
package com.velthars.utils;

import standin.Calls;

class ExWebView {
    static native boolean nativeShouldStartLoading(String url);
    static native void nativeOnCustomUrlScheme(String url);
    static native void nativeOnFailLoading();
    static native void nativeOnCloseView();

    public boolean checkChromeAvailable() { return true; }

    public void startCustomTabsService(String url) {
        if (!url.startsWith("https://")) throw new IllegalArgumentException("nothing opens " + url);
        Calls.note("openTab", url);
    }

    /** A tab tells of its end, whoever has closed it. */
    public void closeTabsSerivce() {
        Calls.note("closeTab");
        nativeOnCloseView();
    }
}

class WebView {
    static native boolean nativeShouldStartLoading(String url);
    static native void nativeCalledFromScheme(String url);
    static native void nativeDidFailLoading(String url);
    static native void nativeDidFinishLoading(String url);

    public void loadURL(String url) { Calls.note("loadURL", url); }
    public void evaluateJS(String script) { Calls.note("evaluateJS", script); }
    public void setVisibility(boolean visible) { Calls.note("setVisibility", visible); }
    public void setMargins(int a, int b, int c, int d) { Calls.note("setMargins", a, b, c, d); }
    public void destroyview() { Calls.note("destroyview"); }
    public void clearCache() { Calls.note("clearCache"); }
    public void setScheme(String scheme) { Calls.note("setScheme", scheme); }
}

class PopupUtil {
    public static Object getInstance() { return new PopupUtil(); }
    public void showXSell(String name, String message, String url, String deeplink) {
        Calls.note("showXSell", name, message, url, deeplink);
    }
}

class DeviceUtil {
    private static String advertisingId = "ad-1";
    static void setADID(String id) { advertisingId = id; }

    public static Object getInstance() { return new DeviceUtil(); }
    public void doVibrate() { Calls.note("doVibrate"); }
    public String getADID() { return advertisingId; }
    public String getUDID() { return "udid1"; }
    public String getDeviceName() { return "Phone 9"; }
    public String getDeviceType() { return "phone"; }
    public String getDeviceManufacturer() { return null; }
    public int getTimezoneOffset() { return -3600; }
}

class GeneralUtil {
    public static Object getInstance() { return new GeneralUtil(); }
    public String getAppVersion() { return "1.2"; }
    public String getAppBuildNumber() { return "34"; }
    public String getOsVersion() { return "13"; }
}
