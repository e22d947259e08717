// Stand-ins for the kit's ways to the attribution services.
package com.velthars.helpers;

import standin.Calls;

class AppsFlyerHelper {
    public static Object getInstance() { return new AppsFlyerHelper(); }
    public void init(String developerKey) { Calls.note("AppsFlyer.init", developerKey); }
    public void trackLevelAchieved(int level) { Calls.note("AppsFlyer.level", level); }
}

class PartyTrackHelper {
    public static Object getInstance() { return new PartyTrackHelper(); }
    public void init(int appId, String appKey) { Calls.note("PartyTrack.init", appId, appKey); }
}
