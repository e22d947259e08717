#pragma once

#include <string>
#include <vector>

#include "engine/scene/Node.h"

class Array;
class Sprite;
class heroShowLayer;

// A portrait for lists: a picture that is drawn once for each player and outfit, and from then on read from its file.
// Rows share one hidden figure of each sex, which draws the missing ones.
//   boys = heroShowLayer::create(0);  boys->setVisible(false);  addChild(boys);
//   auto* icon = headIconLayer2::create(boys, 0.6f, 40, 0);
//   icon->setCloth(clothIds, userId);
class headIconLayer2 : public Node {
public:
    static headIconLayer2* create(heroShowLayer* figure, float scale, float radius, int sex);
    headIconLayer2(heroShowLayer* figure, float scale, float radius, int sex);
    bool init() override;

    void setCloth(std::vector<int> clothes, int userId);  // in any order
    void setClothLua(const Array* clothes, int userId);
    float getScale() const override { return m_iconScale; }  // of the picture

private:
    void delayVisit(const std::vector<int>& clothes);

    Ref<Sprite> m_iconSprite;
    Weak<heroShowLayer> m_renderFigure;
    float m_iconScale;
    float m_radius;
    int m_iconSex;
    std::string m_fileName;
};
