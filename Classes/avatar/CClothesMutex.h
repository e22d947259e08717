#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"

class SkeletonAnimation;
namespace tinyxml2 {
class XMLDocument;
class XMLElement;
}  // namespace tinyxml2

// Shirts whose sleeves don't fit below a coat, by the coat. An empty list: none does.
using ExclusionRules = std::map<int, std::vector<int>>;

enum class MutexState {
    NoCoat = 1,
    Excluded = 2,        // coat and shirt don't go together
    CoatOverAny = 3,     // no shirt; the coat hides the sleeves of any
    CoatOverListed = 4,  // no shirt; the coat hides the sleeves of some
    Compatible = 5,
    NoRule = 6,
};
MutexState mutexState(const ExclusionRules& rules, int coat, int shirt);

// The slots of a cloth ("SpineFront" of the item table) in which it has its sleeves. A slot counts with the comma
// behind it.
std::vector<int> armSlots(const std::string& spineFront);

// Hides a shirt's sleeves below a coat that excludes it, and shows them again when the coat comes off. Every large
// figure has one of its own; the shared one serves the fitting room and the scripts.
class CClothesMutex : public Object, public CSingleton<CClothesMutex> {
public:
    static CClothesMutex* instance() { return getInstance(); }
    CClothesMutex();
    ~CClothesMutex() override;

    using Object::init;
    void init(SkeletonAnimation* skeleton);  // which wears neither shirt nor coat

    // A cloth was put on, or taken off (−1). Others than shirts, dresses and coats don't matter.
    void adjustMutex(int subType, int itemId);
    bool addShirt(int id);  // whether its sleeves are hidden now
    bool addCoat(int id);
    void deleteShirt(int /*id*/) { addShirt(-1); }
    void deleteCoat(int /*id*/) { addCoat(-1); }
    int getCurShirt() const { return m_curShirt; }
    int getCurMutexState() const { return static_cast<int>(mutexState(m_mutexMap, m_curCoat, m_curShirt)); }
    bool isHidden(int shirtId, const std::string& slot) const;  // the coat hides what it has there
    void clear() { m_curShirt = m_curCoat = -1; }

    // For those who make the table: whether the coat that is worn excludes the shirt that is worn (without one: every
    // shirt). Kept in the writable folder, where the table is looked for first.
    bool setCurClothesMutex(bool add);
    tinyxml2::XMLElement* getXmlNodeByID(int id);  // null when the coat has no rule

    // Appends the numbers between the separators.
    static void slipt(std::vector<int>& list, const std::string& text, char separator);

private:
    void loadMeutexData();
    void readDocument();
    void writeItemToXml(int id);
    void setCurArmSlots(int shirtId);
    bool adjustShirt();

    int m_curShirt = -1;
    int m_curCoat = -1;
    std::unique_ptr<tinyxml2::XMLDocument> m_mutexDoc;
    Weak<SkeletonAnimation> m_skeleton;
    ExclusionRules m_mutexMap;
    std::vector<int> m_curArmSlots;
};
