#include "Classes/arena/AreanHelloWorld.h"
#include "Classes/arena/AreanPlayer.h"
#include "Classes/arena/EquipSkillLayer.h"
#include "Classes/arena/searchEmenyDat.h"
#include "engine/anim/Armature.h"
#include "engine/script/Binder.h"

#define FUNCTION(name) function<&Bound::name>(#name)
#define METHOD(name) method<&Bound::name>(#name)
#define FIELD(name) variable<&Bound::name>(#name)
#define CONSTANT(name) constant(#name, name)
#define WITH_OR_WITHOUT_NUMBER(name)                                   \
    method<[](Bound& arena, int of) { return arena.name(of); }>(#name) \
        .method<[](Bound& arena) { return arena.name(); }>(#name)

BIND(arena) {
    using Bound = _StrTime;
    module.type<Bound>("_StrTime", base<Object>)
        .FIELD(years)
        .FIELD(months)
        .FIELD(days)
        .FIELD(hours)
        .FIELD(minutes)
        .FIELD(seconds);
}

BIND(arena) {
    using Bound = _strSubject;
    module.type<Bound>("_strSubject", base<Object>)
        .FIELD(id)
        .FIELD(name)
        .FIELD(Label)
        .FIELD(KeyLabel)
        .FIELD(MainLabelAdd)
        .FIELD(SubLabelAdd)
        .FIELD(Style)
        .FIELD(StyleMode)
        .FIELD(IgnoreClothes)
        .FIELD(describe)
        .FIELD(describe2)
        .FIELD(initPos)
        .FIELD(hutId)
        .FIELD(NameSprite);
}

BIND(arena) {
    using Bound = _strSeason;
    module.type<Bound>("_strSeason", base<Object>)
        .FIELD(id)
        .FIELD(subject)
        .FIELD(rank_id)
        .FIELD(start_time)
        .FIELD(end_time);
}

BIND(arena) {
    using Bound = _strCompetitor;
    module.type<Bound>("_strCompetitor", base<Object>)
        .FIELD(nick)
        .FIELD(userid)
        .FIELD(sex)
        .FIELD(collection)
        .FIELD(score)
        .FIELD(vip)
        .FIELD(title)
        .FIELD(pos)
        .FIELD(isShowwing)
        .FIELD(clothUid)
        .FIELD(clothId)
        .FIELD(clothState)
        .FIELD(sub_clothUid)
        .FIELD(sub_clothId)
        .FIELD(sub_clothState)
        .FIELD(skillid)
        .FIELD(quality)
        .FIELD(level)
        .FIELD(equipPos)
        .FIELD(unlockTime);
}

BIND(arena) {
    using Bound = _strLevelNameAndImage;
    module.type<Bound>("_strLevelNameAndImage", base<Object>).FIELD(id).FIELD(name).FIELD(image);
}

BIND(arena) {
    using Bound = skillDetail;
    module.type<Bound>("skillDetail", sealedBase<Object>)
        .FIELD(btn_state)
        .FIELD(skillID)
        .FIELD(skillSlot)
        .FIELD(skillType)
        .FIELD(skillName)
        .FIELD(skillImageName)
        .FIELD(nowSkillQuality)
        .FIELD(nowSkillLevel)
        .FIELD(discription)
        .FIELD(discription1)
        .FIELD(nextLevelUpItemID)
        .FIELD(nextLevelUpMoney)
        .FIELD(nextQualityUpMoney)
        .FIELD(nextQualityUpItemID)
        .FIELD(nextQualityUpitemValue)
        .FIELD(nowEffect)
        .FIELD(nowEffectType)
        .FIELD(nextLevelEffect)
        .FIELD(nextQualityEffect)
        .FIELD(unLockLevel);
}

BIND(arena) {
    using Bound = searchEmenyDat;
    module.type<Bound>("searchEmenyDat", base<Object>)
        .FUNCTION(getInstance)
        .FUNCTION(destoryInstance)
        .METHOD(readArena_InfoXML)
        .METHOD(getSubjectInfoById)
        .METHOD(getSubjectInfo)
        .METHOD(getSeasonInfoById)
        .METHOD(getSeasonInfo)
        .METHOD(getLabelVecBySubId)
        .METHOD(getSeasonLastTimeBySeasonId)
        .METHOD(getSeasonLastTime)
        .METHOD(getSeasonLastDays)
        .METHOD(getHutId)
        .METHOD(getSubjectNameSprite)
        .METHOD(getSubjectDes)
        .METHOD(getSubjectName)
        .METHOD(getSubjectInitPos)
        .METHOD(getBigLevelNameWithLevel)
        .METHOD(getBigLevelImageNameWithLevel)
        .METHOD(getCallengeState)
        .METHOD(canCallenge)
        .METHOD(BeginChallenge)
        .METHOD(getSelfSeasonRank)
        .METHOD(beginSearchEmeny)
        .METHOD(searchEmenyCallBack)
        .METHOD(getEmenyInfoByTarn)
        .METHOD(cleanEmenyMap)
        .METHOD(isEmenyShowwing)
        .METHOD(setEmenyShowwing)
        .METHOD(remveEmeny)
        .METHOD(setEmenyPos)
        .METHOD(addSingleEmeny)
        .METHOD(addEmenys)
        .METHOD(addEmenysWithFlag)
        .METHOD(removeChallengeEmeny)
        .METHOD(haveShowingPlayer)
        .METHOD(showSearchEmenyLayer)
        .METHOD(enterAreanRoom)
        .METHOD(initAreanRoomInfo)
        .METHOD(addPvp_times)
        .METHOD(addPve_times_total)
        .METHOD(getTalkVec)
        .METHOD(recordScore)
        .WITH_OR_WITHOUT_NUMBER(getSeasonTimeShow)
        .WITH_OR_WITHOUT_NUMBER(getBigLevel)
        .WITH_OR_WITHOUT_NUMBER(getSmallLevel)
        .WITH_OR_WITHOUT_NUMBER(getBigLevelName)
        .WITH_OR_WITHOUT_NUMBER(getBigLevelImageName)
        .method<&Bound::splitTime>("splitTime")
        .method<&Bound::getSeasonBeginTimeBySeasonId>("getSeasonBeginTimeBySeasonId")
        .method<&Bound::getSeasonEndedTimeBySeasonId>("getSeasonEndedTimeBySeasonId")
        .method<[](Bound& arena, _strCompetitor* one) {
            if (one) arena.addEmenyInfo(*one);
        }>("addEmenyInfo")
        .method<[](Bound&, _strCompetitor& to, _strCompetitor& from) { Bound::copyEmenyInfo(to, from); }>(
            "copyEmenyInfo");
    module.CONSTANT(AREAN_UNOPEN).CONSTANT(AREAN_IS_IN).CONSTANT(AREAN_CALLENGED).CONSTANT(AREAN_NONE);
}

BIND(arena) {
    using Bound = AreanPlayer;
    module.type<Bound>("AreanPlayer", base<virtualPlayer>)
        .constructor<>()
        .FUNCTION(create)
        .METHOD(onEnter)
        .METHOD(onExit)
        .METHOD(touchPlayer)
        .METHOD(removeAI)
        .METHOD(stopAI)
        .METHOD(startAI)
        .METHOD(addAction)
        .METHOD(removeAction)
        .METHOD(isShowChallengeButton)
        .METHOD(canPlayerShowDialog)
        .METHOD(showChallengeButton)
        .METHOD(BtnChallenge)
        .METHOD(BtnFastChallenge)
        .METHOD(selectOtherPlayerCallBack)
        .METHOD(shengliCallBack)
        .METHOD(shibaiCallBack);
}

BIND(arena) {
    using Bound = AreanHelloWorld;
    module.type<Bound>("AreanHelloWorld", base<virtualHelloWorld>)
        .constructor<>()
        .FUNCTION(create)
        .FUNCTION(getAreanHelloWorld)
        .METHOD(init)
        .METHOD(onEnter)
        .METHOD(onExit)
        .METHOD(onlyCreatePlayer)
        .METHOD(createSelf)
        .METHOD(ChallengeCallBack)
        .METHOD(addItems)
        .METHOD(randomPlayerAndTalk);
}

BIND(arena) {
    using Bound = EquipSkillLayer;
    module.type<Bound>("EquipSkillLayer")
        .constructor<>()
        .METHOD(init)
        .function<[] { return Bound::create(); }>("create");
}
