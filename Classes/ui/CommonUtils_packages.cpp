#include "Classes/ui/CommonUtils.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/jni/Jni.h"

void CommonUtils::addExplorer() {
    writeLog("CommonUtils::addExplorer begin");
    std::string expansion = jni::callStaticString("com/vondrel/sprigalla/Sprigalla", "getExpansionFile");
    if (expansion.empty()) expansion = Settings::get().text("expansion.file");  // where there is no Java side
    logLine("load obb %s", expansion);
    Files& files = Files::get();
    bool mounted = !expansion.empty() && files.exists(expansion) ? files.addExplorer(expansion, false)
                                                                 : files.addExplorer("client.zpk", true);
    writeLog(mounted ? "load zpk succ" : "load zpk faild");
    writeLog("CommonUtils::addExplorer ended");
}
