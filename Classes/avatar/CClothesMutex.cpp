/*
 * Swaps the sleeves of the worn shirt for an empty attachment when the worn coat excludes it, and
 * puts them back when it no longer does. The rules are loaded into a map on construction. Each
 * change of clothes stores an id and ends in adjustShirt, which works out the shirt's arm slots
 * and sets their attachments; without a skeleton from init the ids are merely remembered. An
 * edited rule goes from the map into a freshly read document and from there to the writable
 * folder.
 */
#include "Classes/avatar/CClothesMutex.h"

#include <tinyxml2.h>

#include <algorithm>

#include "Classes/avatar/DressRules.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/util/Text.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Format.h"
#include "engine/io/Files.h"

constexpr const char* kTable = "table/clothesMutex.xml";

static const AtLogout freeShared(LogoutStep::CClothesMutex, &CClothesMutex::destoryInstance);

// --- Rules

static bool excludes(const std::vector<int>& shirts, int shirt) {
    // An empty list excludes whatever is asked, so a caller must first make sure that the coat has
    // a rule at all.
    return shirts.empty() || std::ranges::count(shirts, shirt) > 0;
}

// With the rules {10: none listed, 11: 5}, coat 10 gives CoatOverAny without a shirt and Excluded
// with any. Coat 11 gives CoatOverListed without one, Excluded with 5 and Compatible with 6. Coat
// 12 gives NoRule.
MutexState mutexState(const ExclusionRules& rules, int coat, int shirt) {
    if (coat <= 0) return MutexState::NoCoat;
    auto rule = rules.find(coat);
    if (rule == rules.end()) return MutexState::NoRule;
    if (shirt < 1) return rule->second.empty() ? MutexState::CoatOverAny : MutexState::CoatOverListed;
    return excludes(rule->second, shirt) ? MutexState::Excluded : MutexState::Compatible;
}

std::vector<int> armSlots(const std::string& spineFront) {
    static constexpr int g_ArmSolts[] = {206,  207,  208,  217,  227,  238,  237,  236,  106,  107,  108,
                                         117,  127,  138,  137,  136,  1006, 1007, 1008, 1017, 1027, 1038,
                                         1037, 1036, 1106, 1107, 1108, 1117, 1127, 1138, 1137, 1136};
    std::vector<int> slots = splitToVec(spineFront, ",");
    // Drops what follows the last comma: "206,300,117," leaves 206, 300 and 117, of which 300 is
    // no arm slot, while "206,207" leaves just 206. There must be an element to drop, even for an
    // empty text.
    slots.pop_back();
    std::erase_if(slots, [](int slot) { return std::ranges::count(g_ArmSolts, slot) == 0; });
    return slots;
}

// --- The figure's clothes

CClothesMutex::CClothesMutex() : CSingleton(OnlyOnRequest()) { loadMeutexData(); }
CClothesMutex::~CClothesMutex() = default;

void CClothesMutex::init(SkeletonAnimation* skeleton) {
    clear();
    m_curArmSlots.clear();
    m_skeleton = skeleton;
}

void CClothesMutex::adjustMutex(int subType, int itemId) {
    if (subType == kDress || subType == kTop) {
        m_curShirt = itemId;
        adjustShirt();  // also for the same shirt: put on again, it shows its sleeves
    }
    if (subType == kCoat) addCoat(itemId);
}

bool CClothesMutex::addShirt(int id) {
    // Stores the new id and compares it with the old one in one go. The same id again touches no
    // attachment and gives false.
    if (std::exchange(m_curShirt, id) == id) return false;
    return adjustShirt();
}

bool CClothesMutex::addCoat(int id) {
    if (std::exchange(m_curCoat, id) == id) return false;
    return adjustShirt();
}

bool CClothesMutex::isHidden(int shirtId, const std::string& slot) const {
    // Slots are compared as text, and the answer rests on the arm slots last worked out for the
    // current shirt.
    return shirtId == m_curShirt && mutexState(m_mutexMap, m_curCoat, m_curShirt) == MutexState::Excluded &&
           std::ranges::any_of(m_curArmSlots, [&](int arm) { return std::to_string(arm) == slot; });
}

void CClothesMutex::setCurArmSlots(int shirtId) {
    const auto* cloth = ItemXMLManager::getInstance()->getClothDataById(shirtId);
    // An unknown id, such as −1 for no shirt, leaves no slots, so adjustShirt then changes no
    // attachment.
    m_curArmSlots = cloth ? armSlots(cloth->spineFront) : std::vector<int>();
}

bool CClothesMutex::adjustShirt() {
    if (!m_skeleton) return false;
    setCurArmSlots(m_curShirt);
    // A coat that was taken off has no rule, so this same path puts the sleeves back: shirt 301
    // gets "301-206" in slot 206.
    auto rule = m_mutexMap.find(m_curCoat);
    bool hides = rule != m_mutexMap.end() && excludes(rule->second, m_curShirt);
    for (int slot : m_curArmSlots)
        m_skeleton->setAttachment(std::to_string(slot), hides ? "empty" : format("%d-%d", m_curShirt, slot));
    return hides;
}

// --- The table

void CClothesMutex::slipt(std::vector<int>& list, const std::string& text, char separator) {
    std::string separators(1, separator);
    std::vector<int> numbers = splitToVec(text, separators);
    // Unlike armSlots, this keeps a last number without a separator: "1,2" and "1,2," both give 1
    // and 2, and an empty text gives nothing.
    if (text.empty() || text.back() == separator) numbers.pop_back();
    list.insert(list.end(), numbers.begin(), numbers.end());
}

void CClothesMutex::readDocument() {
    m_mutexDoc = std::make_unique<tinyxml2::XMLDocument>();
    // The copy in the writable folder comes first, as edits are saved there. One that doesn't
    // parse or has no root is passed over.
    for (const std::string& path : {Files::get().writablePath() + kTable, std::string(kTable)}) {
        const std::string text = Files::get().getFileContent(path);
        if (m_mutexDoc->Parse(text.data(), text.size()) == tinyxml2::XML_SUCCESS && m_mutexDoc->RootElement()) return;
    }
    logLine("%s can't be read: no coat excludes a shirt", kTable);
    m_mutexDoc->Clear();
    // Callers use the root without a check, so there has to be one even when no table could be
    // read.
    m_mutexDoc->InsertEndChild(m_mutexDoc->NewElement("clothesMutex"));
}

void CClothesMutex::loadMeutexData() {
    readDocument();
    m_mutexMap.clear();
    auto* item = m_mutexDoc->RootElement()->FirstChildElement();
    for (; item; item = item->NextSiblingElement()) {
        const char* shirts = item->Attribute("mutexItems");
        // A coat listed twice keeps its last entry. A missing attribute leaves the list empty,
        // which means every shirt.
        auto& rule = m_mutexMap[item->IntAttribute("id")];
        rule.clear();
        slipt(rule, shirts ? shirts : "", ',');
    }
}

tinyxml2::XMLElement* CClothesMutex::getXmlNodeByID(int id) {
    // The result belongs to the document, which the next reading replaces; don't keep the pointer
    // beyond that.
    readDocument();  // another one may have changed it
    auto* item = m_mutexDoc->RootElement()->FirstChildElement();
    while (item && item->IntAttribute("id") != id) item = item->NextSiblingElement();
    return item;
}

void CClothesMutex::writeItemToXml(int id) {
    // Reads the table again and changes just this coat's entry, so that rules saved by another
    // figure's manager survive.
    auto* item = getXmlNodeByID(id);
    auto rule = m_mutexMap.find(id);
    if (rule == m_mutexMap.end()) {
        if (item) m_mutexDoc->RootElement()->DeleteChild(item);
        return;
    }
    if (!item) {
        item = m_mutexDoc->NewElement("Item");
        item->SetAttribute("id", id);
        m_mutexDoc->RootElement()->InsertEndChild(item);
    }
    std::string shirts;
    // {5, 6} becomes "5,6", and an empty list an empty text, which slipt reads back as an empty
    // list.
    for (int shirt : rule->second) shirts += (shirts.empty() ? "" : ",") + std::to_string(shirt);
    item->SetAttribute("mutexItems", shirts.c_str());
}

bool CClothesMutex::setCurClothesMutex(bool add) {
    if (m_curCoat < 1) return false;
    // Without a shirt the call is about all of them: adding empties the list, removing drops the
    // whole rule.
    bool any = m_curShirt < 1;
    if (add) {
        auto& shirts = m_mutexMap[m_curCoat];
        if (any)
            shirts.clear();
        else if (std::ranges::count(shirts, m_curShirt) == 0)
            shirts.push_back(m_curShirt);
    } else if (auto rule = m_mutexMap.find(m_curCoat); rule != m_mutexMap.end()) {
        std::erase(rule->second, m_curShirt);
        // A list that has run empty must go together with its rule; left in place it would exclude
        // every shirt instead of none.
        if (any || rule->second.empty()) m_mutexMap.erase(rule);
    }
    writeItemToXml(m_curCoat);

    tinyxml2::XMLPrinter text;
    m_mutexDoc->Print(&text);
    std::string path = Files::get().writablePath() + kTable;
    if (!Files::get().write(path, text.CStr())) logLine("%s can't be saved", path);
    // Tells whether the sleeves are hidden now, not whether the table was saved. After a failed
    // write the rule still holds in memory.
    return adjustShirt();
}
