#pragma once

#include "Classes/avatar/figure/heroShowLayer.h"

class ClippingNode;

// Shows its children inside a circle, whose box begins at (0, 0).
ClippingNode* createHeadMask(float radius);

// A portrait that lives: the large figure behind a round hole. It takes no touches, says nothing and dresses with the
// same events as every figure. For lists there is headIconLayer2.
//   auto* icon = headIconLayer::create(0.6f, 40, sex, clothIds);
class headIconLayer : public heroShowLayer {
public:
    // Flags: 1 for clothes that are worn. Lists of different lengths count as none.
    static headIconLayer* create(float scale, float radius, int sex, const std::vector<int>& clothes,
                                 const std::vector<int>& flags);
    static headIconLayer* create(float scale, float radius, int sex, const std::vector<int>& clothes);
    static headIconLayer* createLua(float scale, float radius, int sex, const Array* clothes);
    headIconLayer(float scale, float radius, int sex, std::vector<int> clothes);

    void setCloth(const std::vector<int>& clothes) { setClothState(clothes, true); }
    void setSpinePosition(Point position);
    float getScale() const override { return m_iconScale; }  // of the figure

    using heroShowLayer::init;
    bool init(int priority) override;

private:
    float m_iconScale;
    float m_radius;
};
