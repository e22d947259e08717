#pragma once

#include "Classes/core/Property.h"
#include "Classes/ui/Popup.h"

// The chapters of the difficulty that the choice of missions shows, three to a row. A tap leads there.
class BigGateSelectLayer : public Popup<BigGateSelectLayer> {
    PROPERTY(bool, FromSelectLayer)  // a tap outside leads back to the choice of missions

public:
    static constexpr Place kPlace{.tag = 117, .z = 100, .priority = -684};

    static BigGateSelectLayer* createBigGateSelectLayer(bool fromSelect) { return open(fromSelect); }
    static BigGateSelectLayer* getBigGateSelectLayer() { return find(); }
    static void destoryBigGateSelectLayer() { closeIfOpen(); }

    explicit BigGateSelectLayer(bool fromSelect) { setFromSelectLayer(fromSelect); }
    bool init() override;
    void destoryLayer() { close(); }

private:
    void fillRow(Ui row, int firstNumber);
    void choose(int gate);
    void tappedOutside(Touch* touch) override;
};
