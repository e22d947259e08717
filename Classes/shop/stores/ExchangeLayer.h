#pragma once

#include "Classes/ui/Popup.h"

using EXCHANGE_SHOPID = int;  // a goods id

// Trades the whole stock of one item for another, at the rate of a goods.
class ExchangeLayer : public Popup<ExchangeLayer> {
public:
    static constexpr int kTag = 1120;
    static constexpr Place kPlace{.tag = kTag, .z = 1000, .priority = -768};

    static void createExchangeLayer(EXCHANGE_SHOPID shopId) { open(shopId); }
    static ExchangeLayer* getExchangeLayer() { return find(); }
    static void destoryExchangeLayer() { closeIfOpen(); }

    explicit ExchangeLayer(EXCHANGE_SHOPID shopId) : shopId_(shopId) {}
    bool init() override;
    bool setLayerType(EXCHANGE_SHOPID shopId);

private:
    void initLayerShow();
    void BtnExchange();
    void ExchangedCallBack();

    EXCHANGE_SHOPID shopId_;
    int count_ = 0;  // of the exchanges that the player can afford
    Ui root_;
};
