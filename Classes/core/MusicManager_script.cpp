/*
 * Gives scripts the sound player: its methods, and the numbers that those methods take and answer.
 * A script fetches the object through getInstance and then calls it with the constants for kinds
 * of sound, occasions and voices. Calls go straight to the C++ object, except for one form of
 * playDaiJiDubbing, which fills in the voice first.
 */
#include "Classes/core/MusicManager.h"
#include "Classes/core/player/MyTools.h"
#include "engine/script/Binder.h"

// #name quotes the identifier itself: CONSTANT(MUSICTYPE_VOICE) becomes
// constant("MUSICTYPE_VOICE", MUSICTYPE_VOICE). Renaming an enumerator therefore renames it for
// scripts as well.
#define CONSTANT(name) constant(#name, name)

BIND(core) {
    // Ids, names and volumes are fields of the object, so only the one from getInstance knows the
    // music it started. The quoted names are what scripts use, and no compiler checks them against
    // the scripts.
    module.type<MusicManager>("MusicManager", base<Node>)
        .constructor<>()
        .function<&MusicManager::getInstance>("getInstance")
        .method<&MusicManager::preload>("preload")
        .method<&MusicManager::playMusic>("playMusic")
        .method<&MusicManager::changeBGM>("changeBGM")
        .method<&MusicManager::playEffect>("playEffect")
        .method<&MusicManager::setBackMusicState>("setBackMusicState")
        .method<&MusicManager::setEffectState>("setEffectState")
        .method<&MusicManager::isPlayingEffect>("isPlayingEffect")
        .method<&MusicManager::getBackGroundMusicState>("getBackGroundMusicState")
        .method<&MusicManager::getEffectState>("getEffectState")
        .method<&MusicManager::fadeOutBackMusic>("fadeOutBackMusic")
        .method<&MusicManager::fadeInBackMusic>("fadeInBackMusic", returnsTexts)
        .method<&MusicManager::fadeOutBackMusicCallback>("fadeOutBackMusicCallback")
        .method<&MusicManager::fadeInBackMusicCallback>("fadeInBackMusicCallback")
        .method<&MusicManager::onBackMusicFadeFinish>("onBackMusicFadeFinish")
        .method<&MusicManager::onPlayDubbingFinish>("onPlayDubbingFinish")
        .method<&MusicManager::fadeOutDubbing>("fadeOutDubbing")
        .method<&MusicManager::fadeOutCommonEffect>("fadeOutCommonEffect")
        .method<&MusicManager::fadeOutCommonEffectCallBack>("fadeOutCommonEffectCallBack")
        .method<&MusicManager::onCommonEffectFadeFinish>("onCommonEffectFadeFinish")
        .method<&MusicManager::playPlayerDubbing>("playPlayerDubbing")
        .method<&MusicManager::stopPlayerDubbing>("stopPlayerDubbing")
        .method<[](MusicManager& music) {
            // The player's sex serves as the voice unchanged: 0 is DUBBING_SEX_BOY, 1 is
            // DUBBING_SEX_GIRL. The cast checks no range, so both numberings have to agree.
            return music.playDaiJiDubbing(static_cast<DUBBING_SEX_TYPE>(MyTools::getSelfSex()));
        }>("playDaiJiDubbing")
        .method<&MusicManager::playDaiJiDubbing>("playDaiJiDubbing")
        .method<&MusicManager::stopMusicByType>("stopMusicByType")
        .method<&MusicManager::getIdByName>("getIdByName")
        .method<&MusicManager::setBackMusicVolume>("setBackMusicVolume")
        .method<&MusicManager::setDubbingVolume>("setDubbingVolume")
        .method<&MusicManager::setVoiceVolume>("setVoiceVolume")
        .method<&MusicManager::setVolumeByID>("setVolumeByID")
        .method<&MusicManager::setVolumeByName>("setVolumeByName");

    // DUBBING_TYPE_MAX is more than a bound: scripts compare the answer of playDaiJiDubbing with
    // it.
    module.CONSTANT(MUSICTYPE_BACKGROUND)
        .CONSTANT(MUSICTYPE_VOICE)
        .CONSTANT(MUSICTYPE_DUBBING)
        .CONSTANT(MUSICTYPE_MAX)
        .CONSTANT(DUBBING_TYPE_BEIMO_BUKAIXING)
        .CONSTANT(DUBBING_TYPE_BEIMO_JINGYA)
        .CONSTANT(DUBBING_TYPE_BEIMO_KAIXING)
        .CONSTANT(DUBBING_TYPE_DAIJI_JIANGHUA)
        .CONSTANT(DUBBING_TYPE_DAIJI_FACHOU)
        .CONSTANT(DUBBING_TYPE_DAIJI_FANKUN)
        .CONSTANT(DUBBING_TYPE_DAIJI_KAIXING)
        .CONSTANT(DUBBING_TYPE_MAX)
        .CONSTANT(DUBBING_SEX_BOY)
        .CONSTANT(DUBBING_SEX_GIRL)
        .CONSTANT(DUBBING_SEX_MAID)
        .CONSTANT(DUBBING_SEX_MALEDEACON)
        .CONSTANT(DUBBING_SEX_MAX);
}
