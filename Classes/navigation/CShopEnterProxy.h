#pragma once

#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

// The shop hub's table, "table/flower_shop.xml": the cloth that it features and the activities that it lists.
class CShopEnterProxy : public CProxyBase, public CSingleton<CShopEnterProxy> {
public:
    struct activeStruct {
        int id = 0;
        std::string icon;
    };

    CShopEnterProxy() { readLocalXml(); }
    void readLocalXml();

    void openPanel();
    void close();

    const std::string& getClothName() const { return clothName_; }
    const std::string& getClothPicName() const { return clothPicture_; }
    int getGoType() const { return goType_; }  // where the cloth is got: see CPanelShopEnter::onGoBtnClick()
    int getGoID() const { return goId_; }
    const std::vector<activeStruct>& getActiveList() const { return actives_; }

private:
    std::string clothName_, clothPicture_;
    std::vector<activeStruct> actives_;
    int goType_ = 0, goId_ = 0;
};
