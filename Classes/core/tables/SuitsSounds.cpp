#include "Classes/core/tables/SuitsSounds.h"

#include <cstdlib>

#include "Classes/core/LogoutSteps.h"
#include "Classes/core/util/Lookup.h"
#include "Classes/core/util/Random.h"
#include "Classes/core/util/Text.h"
#include "engine/io/Xml.h"

static const AtLogout freeSounds(&SuitsSounds::destoryInstance);
static const std::string kNone;

// "NAME/WEIGHT,NAME/WEIGHT,…": calls add with each pair that has a weight.
template <class Add>
static void readWeights(const char* text, Add add) {
    for (const auto& entry : split(text, ",")) {
        auto parts = split(entry, "/");
        if (parts.size() != 2) continue;
        if (int weight = std::atoi(parts[1].c_str())) add(parts[0], weight);
    }
}

// Null when there is nothing to pick.
template <class Entry>
static const Entry* pick(const std::vector<Entry>* entries) {
    int total = 0;
    if (entries)
        for (const auto& entry : *entries) total += entry.percent;
    if (total < 1) return nullptr;
    int drawn = get_random_num(0, total);
    for (const auto& entry : *entries)
        if ((drawn -= entry.percent) < 0) return &entry;
    return nullptr;
}

static ExpressionObj readExpression(XmlRow row) {
    ExpressionObj expression{
        row.number("type"), std::string(row.name()), row.text("action"), row.number("useDefault") == 1, {}};
    readWeights(row.text("sound"), [&](std::string name, int weight) {
        if (name.find(".mp3") == std::string::npos) name += ".mp3";
        expression.sounds.push_back({std::move(name), weight});
    });
    return expression;
}

static TouchPosObj readTouchPosition(XmlRow row) {
    TouchPosObj position{row.number("type"), row.number("useDefault") == 1, {}};
    readWeights(row.text("expression"), [&](const std::string& type, int weight) {
        position.expressions.push_back({std::atoi(type.c_str()), weight});
    });
    return position;
}

void SuitsSounds::readSuitsSoundsXML() {
    XmlTable table("table/suitsSound.xml");
    for (XmlRow row : table.root()) {
        SuitsSoundsObj suit;
        suit.suitId = row.number("SuitID");
        suit.hasSound = row.number("SuitSound") > 1;
        suit.hasEffect = row.number("SuitEffect") > 1;
        suit.suitAction = row.text("SuitAction");
        suit.daijiAction = row.text("DaijiAction");
        for (XmlRow list : row) {
            if (list.name() == "expressions")
                for (XmlRow expression : list)
                    suit.expressions.emplace(expression.number("type"), readExpression(expression));
            if (list.name() == "touchPos")
                for (XmlRow touch : list) suit.touchPositions.emplace(touch.number("type"), readTouchPosition(touch));
        }
        suits_.emplace(suit.suitId, std::move(suit));
    }
}

const SuitsSoundsObj* SuitsSounds::getSuitSoundInfo(int suitId) const { return findValue(suits_, suitId); }

bool SuitsSounds::isSuitHasSound(int suitId) const {
    auto* suit = getSuitSoundInfo(suitId);
    return suit && suit->hasSound;
}

bool SuitsSounds::isSuitHasEffect(int suitId) const {
    auto* suit = getSuitSoundInfo(suitId);
    return suit && suit->hasEffect;
}

const std::string& SuitsSounds::getSuitAction(int suitId) const {
    auto* suit = getSuitSoundInfo(suitId);
    return suit ? suit->suitAction : kNone;
}

const std::string& SuitsSounds::getSuitDaijiAction(int suitId) const {
    auto* suit = getSuitSoundInfo(suitId);
    return suit ? suit->daijiAction : kNone;
}

const ExpressionObj* SuitsSounds::findExpression(int suitId, int type) const {
    auto* suit = getSuitSoundInfo(suitId);
    return suit ? findValue(suit->expressions, type) : nullptr;
}

const TouchPosObj* SuitsSounds::findTouchPosition(int suitId, int position) const {
    auto* suit = getSuitSoundInfo(suitId);
    return suit ? findValue(suit->touchPositions, position) : nullptr;
}

const std::string& SuitsSounds::getActionNameBySuitIdAndType(int suitId, int type) const {
    auto* expression = findExpression(suitId, type);
    return expression ? expression->action : kNone;
}

const std::vector<SoundObj>* SuitsSounds::getSoundListBySuitIdAndType(int suitId, int type) const {
    auto* expression = findExpression(suitId, type);
    return expression ? &expression->sounds : nullptr;
}

std::string SuitsSounds::getSoundNameBySuitIdAndTypeWithRandom(int suitId, int type) const {
    auto* sound = pick(getSoundListBySuitIdAndType(suitId, type));
    return sound ? sound->name : "";
}

bool SuitsSounds::useDefault(int suitId, int type) const {
    auto* expression = findExpression(suitId, type);
    return !expression || expression->useDefault;
}

const std::vector<TypeAndPercent>* SuitsSounds::getExpressVecByTouchPos(int suitId, int position) const {
    auto* touch = findTouchPosition(suitId, position);
    return touch ? &touch->expressions : nullptr;
}

int SuitsSounds::getExpressIdWithTouchPos(int suitId, int position) const {
    auto* expression = pick(getExpressVecByTouchPos(suitId, position));
    return expression ? expression->type : -1;
}

bool SuitsSounds::useDefaultExpressWithTouchPos(int suitId, int position) const {
    auto* touch = findTouchPosition(suitId, position);
    return !touch || touch->useDefault;
}
