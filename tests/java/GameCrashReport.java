package com.vondrel.game.crash;

import standin.Calls;

/** Stands in for the app's crash reporter. */
public class GameCrashReport {
    private static native String getLuaStack();

    public static void postLuaException(String trace) { Calls.note("postLuaException", trace); }

    public static String report() { return getLuaStack(); }

    /** As a crash on another thread would ask. */
    public static String reportFromAfar() throws InterruptedException {
        String[] stack = new String[1];
        Thread thread = new Thread(() -> stack[0] = report());
        thread.start();
        thread.join();
        return stack[0];
    }
}
