#include "Classes/fitting/dressing/CScoreProxy.h"
#include "Classes/fitting/dressing/CSearchClothesProxy.h"
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"

#define FIELD(Record, name) variable<&Record::name>(#name)
#define METHOD(Class, name) method<&Class::name>(#name)

BIND(fitting) {
    module.type<FittingRoomScene>("FittingRoomScene", base<heroShowLayer>).function<&FittingRoomScene::scene>("scene");

    module.type<cloth_attr_t>("cloth_attr_t", base<Object>)
        .FIELD(cloth_attr_t, id)
        .FIELD(cloth_attr_t, name)
        .FIELD(cloth_attr_t, max)
        .FIELD(cloth_attr_t, star)
        .FIELD(cloth_attr_t, ctype)
        .FIELD(cloth_attr_t, style)
        .FIELD(cloth_attr_t, sex)
        .FIELD(cloth_attr_t, suit_id)
        .FIELD(cloth_attr_t, labels)
        .FIELD(cloth_attr_t, labels_add);
    module.type<big_level>("big_level", base<Object>)
        .FIELD(big_level, bigLevel)
        .FIELD(big_level, levelID)
        .FIELD(big_level, targetScore)
        .FIELD(big_level, name)
        .FIELD(big_level, level_labels)
        .FIELD(big_level, key_labels)
        .FIELD(big_level, level_style)
        .FIELD(big_level, style_cloth)
        .FIELD(big_level, ignoreClothes)
        .FIELD(big_level, level_stylemode)
        .FIELD(big_level, main_label_add)
        .FIELD(big_level, sub_label_add)
        .FIELD(big_level, style_range)
        .FIELD(big_level, style_mode)
        .FIELD(big_level, cloth_added_score);
    module.type<CScoreProxy>("CScoreProxy", base<Object>)
        .constructor<>()
        .function<&CScoreProxy::getInstance>("getInstance")
        .function<&CScoreProxy::destoryInstance>("destoryInstance")
        .METHOD(CScoreProxy, getBigLevelCfg)
        .METHOD(CScoreProxy, getBigLevelByIdx)
        .METHOD(CScoreProxy, getBigLevelByMisson)
        .METHOD(CScoreProxy, addCloth)
        .METHOD(CScoreProxy, removeCloth)
        .METHOD(CScoreProxy, getCurCloth)
        .METHOD(CScoreProxy, getLabelGrade)
        .METHOD(CScoreProxy, initialize)
        .METHOD(CScoreProxy, clear);

    module.type<CSearchClothesProxy>("CSearchClothesProxy")
        .constructor<>()
        .function<&CSearchClothesProxy::getInstancePtr>("getInstancePtr")
        .function<&CSearchClothesProxy::destoryInstance>("destoryInstance")
        .METHOD(CSearchClothesProxy, openUI)
        .METHOD(CSearchClothesProxy, resetClothArray)
        .method<&CSearchClothesProxy::searchByName>("searchByName", returnsTexts)
        .METHOD(CSearchClothesProxy, searchByStyle)
        .METHOD(CSearchClothesProxy, searchByStyles)
        .METHOD(CSearchClothesProxy, searchByRecordStyles)
        .METHOD(CSearchClothesProxy, getSearchResult)
        .METHOD(CSearchClothesProxy, cleanStyles)
        .METHOD(CSearchClothesProxy, cleanSearchResult)
        .METHOD(CSearchClothesProxy, getStyles);
}
