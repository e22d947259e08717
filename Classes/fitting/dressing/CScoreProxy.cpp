#include "Classes/fitting/dressing/CScoreProxy.h"

#include <algorithm>

#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/util/Text.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/ui/CommonUtils.h"
#include "engine/base/Platform.h"
#include "engine/io/Xml.h"

namespace {

constexpr int kRewardsStyle = 1, kPunishesLack = 2;
constexpr double kWrongPoleCosts = 0.3, kBrightestFrom = 1.35;

std::vector<int> slipt(const std::string& text) { return splitToVec(text, ","); }  // never empty

template <class T>
T entry(const std::vector<T>& list, std::size_t index) {
    return index < list.size() ? list[index] : 0;
}

void readById(const char* file, const char* attribute, std::map<int, int>& into) {
    XmlTable table(file);
    for (XmlRow row : table.root()) into[row.number("ID")] = row.number(attribute);
}

}  // namespace

Ref<big_level> levelOf(int gate, const MissionTotalInfo& mission) {
    const MissionInfo& info = *mission.pMissionInfo;
    Ref<big_level> level = make<big_level>();
    level->bigLevel = gate;
    level->levelID = info.ID;
    level->targetScore = info.TargetScore;
    level->name = info.Name;
    level->level_labels = slipt(info.Label);
    level->key_labels = slipt(info.KeyLabel);
    level->level_style = mission.scoring.styles.empty() ? std::vector{0} : mission.scoring.styles;
    level->style_cloth = mission.scoring.styleCloth;
    level->ignoreClothes = slipt(info.IgnoreClothes);
    level->level_stylemode = level->style_mode = info.StyleMode;
    level->main_label_add = info.MainLabelAdd;
    level->sub_label_add = info.SubLabelAdd;
    level->style_range = mission.scoring.styleRange;
    level->cloth_added_score = mission.scoring.clothBonus;
    return level;
}

int glowLevel(bool coversBody, bool isBoss, unsigned total, int targetScore) {
    if (!coversBody) return 1;
    if (isBoss) return 2;
    return total > kBrightestFrom * targetScore ? 3 : total > static_cast<double>(targetScore) ? 2 : 1;
}

// --- The tables

void CScoreProxy::initialize() {
    platform().seedRandom(static_cast<uint32_t>(platform().seconds()));
    readById("table/grade_base.xml", "Score", baseScores_);
    readById("table/grade_star.xml", "Value", stars_);
    items_.clear();
    missions().readXML();
    for (const auto& [id, gate] : missions().getAllBigGates())
        for (const auto* ofType : {&gate->MainMissionVec, &gate->BranchMissionVec})
            for (const auto& mission : *ofType)
                levels_.emplace(std::to_string(id) + mission->pMissionInfo->Name, levelOf(id, *mission));
}

void CScoreProxy::clear() {
    items_.clear();
    levels_.clear();
    baseScores_.clear();
    stars_.clear();
    clothIds_.clear();
}

const cloth_attr_t* CScoreProxy::attributesOf(int itemId) {
    const strCloth* row = ItemXMLManager::getInstance()->getClothDataById(itemId);
    if (!row) return nullptr;
    auto& cloth = items_[itemId];
    if (cloth) return cloth;
    cloth = make<cloth_attr_t>();
    cloth->id = itemId;
    cloth->name = row->name;
    cloth->ctype = row->subType;
    cloth->style = slipt(row->style);
    cloth->sex = row->sex;
    cloth->suit_id = row->suit;
    cloth->labels = slipt(row->label);
    cloth->labels_add = slipt(row->labelScore);
    return cloth;
}

big_level* CScoreProxy::getBigLevelByIdx(int number) const {
    return number < 1 || number > std::ssize(levels_) ? nullptr : std::next(levels_.begin(), number - 1)->second.get();
}

big_level* CScoreProxy::getBigLevelByMisson(int gate, int mission) const {
    for (const auto& [key, level] : levels_)
        if (level->bigLevel == gate && level->levelID == mission) return level;
    return nullptr;
}

void CScoreProxy::addCloth(int itemId) {
    if (std::ranges::count(clothIds_, itemId) == 0) clothIds_.push_back(itemId);
}

void CScoreProxy::removeCloth(int itemId) { std::erase(clothIds_, itemId); }

// --- Scores

int CScoreProxy::get_cloth_label_base_info(int itemId, std::vector<unsigned>& scores, std::vector<int>& styles,
                                           int& ctype) {
    const cloth_attr_t* cloth = attributesOf(itemId);
    auto base = cloth ? baseScores_.find(cloth->ctype) : baseScores_.end();
    if (base == baseScores_.end()) return 0;
    scores.clear();
    for (unsigned percent : cloth->labels_add) scores.push_back(percent * base->second / 100);
    styles = cloth->style;
    ctype = cloth->ctype;
    return 1;
}

int CScoreProxy::get_style_added(const std::vector<int>& clothStyles, int styleMode,
                                 const std::vector<int>& levelStyles, int styleRange, bool fullStyle) {
    if (styleMode == kPunishesLack && fullStyle) return 100;
    if (CommonUtils::vectorConform(clothStyles, levelStyles))
        return styleMode == kRewardsStyle ? std::max(styleRange, 100) : 100;
    return styleMode == kPunishesLack ? std::min(styleRange, 100) : 100;
}

int CScoreProxy::get_label_add(int label, const std::vector<int>& keyLabels, int mainAdd, int subAdd) {
    return std::ranges::count(keyLabels, label) > 0 ? mainAdd : subAdd;
}

int CScoreProxy::getLabelGrade(std::vector<int>& worn, const big_level* level, std::vector<int>& scores) {
    scores.clear();
    if (!level) return 0;
    if (entry(level->ignoreClothes, 0) != 0)
        std::erase_if(worn, [=](int id) { return std::ranges::count(level->ignoreClothes, id) > 0; });

    std::map<int, std::vector<unsigned>> scoresByCloth;
    bool fullStyle = !level->style_cloth.empty();
    for (int id : worn) {
        std::vector<unsigned> own;
        std::vector<int> styles;
        int ctype = 0;
        if (get_cloth_label_base_info(id, own, styles, ctype)) scoresByCloth.emplace(id, own);
        if (std::ranges::count(level->style_cloth, ctype) > 0 &&
            !CommonUtils::vectorConform(styles, level->level_style))
            fullStyle = false;
    }

    for (int label = 0; label < std::ssize(level->level_labels); ++label) {
        const int wanted = level->level_labels[label];
        unsigned sum = 0, penalty = 0;
        for (const auto& [id, own] : scoresByCloth) {
            const cloth_attr_t& cloth = *attributesOf(id);
            const int pole = entry(cloth.labels, label);
            if (wanted == 0 || pole == 0) continue;
            int percent =
                get_style_added(cloth.style, level->style_mode, level->level_style, level->style_range, fullStyle);
            unsigned score = entry(own, label) * percent / 100;
            if (pole == wanted)
                sum += score;
            else
                penalty = static_cast<unsigned>(penalty + score * kWrongPoleCosts);
            if (auto bonus = level->cloth_added_score.find(id); bonus != level->cloth_added_score.end())
                sum += bonus->second;
        }
        int weight = get_label_add(label, level->key_labels, level->main_label_add, level->sub_label_add);
        scores.push_back(static_cast<int>((sum - std::min(sum, penalty)) * weight / 100));
    }
    return 0;
}
