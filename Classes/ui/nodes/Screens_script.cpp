// What scripts use to build and stack screens.
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/UnLockManager.h"
#include "Classes/core/util/CCommonBitFunction.h"
#include "Classes/ui/CommonUtils.h"
#include "Classes/ui/nodes/CCommonNodeFunction.h"
#include "Classes/ui/nodes/CMenuWithLock.h"
#include "Classes/ui/nodes/CPopUIManager.h"
#include "Classes/ui/nodes/RichTextLabel.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Values.h"
#include "engine/draw/ClippingNode.h"
#include "engine/draw/DigitLabel.h"
#include "engine/draw/Label.h"
#include "engine/draw/RichText.h"
#include "engine/draw/Sprite.h"
#include "engine/script/Binder.h"
#include "engine/ui/ProgressTimer.h"
#include "engine/ui/TableView.h"

#define CONSTANT(name) constant(#name, name)

static void bindNodes(lua::Type<CommonUtils>& type) {
    type.function<&CommonUtils::getUIScale>("getUIScale")
        .function<&CommonUtils::getScaleWithScreenSize>("getScaleWithScreenSize")
        .function<&CommonUtils::scaleWithScreenSize>("scaleWithScreenSize")
        .function<&CommonUtils::setMinScale>("setMinScale", defaults<false>)
        .function<&CommonUtils::setNodeVisible>("setNodeVisible")
        .function<[](Label* label, const std::string& text) { CommonUtils::setLabelString(label, text); }>(
            "setLabelString")
        .function<[](Label* label, int number) { CommonUtils::setLabelString(label, number); }>("setLabelString")
        .function<&CommonUtils::setLabelAddWidth>("setLabelAddWidth")
        .function<&CommonUtils::setToParentCenter>("setToParentCenter")
        .function<&CommonUtils::getNodeRealSize>("getNodeRealSize")
        .function<&CommonUtils::addContentSize>("addContentSize")
        .function<&CommonUtils::addPosition>("addPosition")
        .function<&CommonUtils::safeDeleteNode>("safeDeleteNode", defaults<true>)
        .function<&CommonUtils::touchInNode>("touchInNode")
        .function<[](Node* node, int zOrder) { CommonUtils::addGrayLayer(node, zOrder); }>("addGrayLayer", defaults<-3>)
        .function<[](Node* node, int zOrder, Color4 color) { CommonUtils::addGrayLayer(node, zOrder, color); }>(
            "addGrayLayer")
        .function<&CommonUtils::setFadeInOutActions>("setFadeInOutActions")
        .function<&CommonUtils::stopFadeInOutActions>("stopFadeInOutActions")
        .function<&CommonUtils::addNodeCreateAction>("addNodeCreateAction")
        .function<&CommonUtils::addNodeDestoryAction>("addNodeDestoryAction")
        .function<&CommonUtils::createRotationAnimation>("createRotationAnimation")
        .function<&CommonUtils::removeRotationAnimation>("removeRotationAnimation")
        .function<[](const std::vector<Node*>& nodes, const std::vector<Point>& ends, Object*, void*, bool immediate) {
            CommonUtils::nodeUnFold(nodes, ends, nullptr, immediate);
        }>("nodeUnFold")
        .function<[](const std::vector<Node*>& nodes, const std::vector<Point>& ends, Object*, void*, bool delayed) {
            CommonUtils::nodeFold(nodes, ends, nullptr, delayed);
        }>("nodeFold");
}

static void bindBuilders(lua::Type<CommonUtils>& type) {
    type.function<[](int font, Node* parent, Point position, int number, int tag) {
            return CommonUtils::createLabelAtlas(font, parent, position, number, tag);
        }>("createLabelAtlas")
        .function<&CommonUtils::createLabelAtlas>("createLabelAtlas", defaults<1>)
        .function<[](int font, Node* parent, Point position, const std::string& text, int tag) {
            return CommonUtils::createLabelAtlasWithString(font, parent, position, text, tag);
        }>("createLabelAtlasWithString")
        .function<&CommonUtils::createLabelAtlasWithString>("createLabelAtlasWithString", defaults<1>)
        .function<&CommonUtils::createProgressTimer>("createProgressTimer")
        .function<[](Node* parent, int count, int tag) { CommonUtils::addStarImgWithNum(parent, count, tag); }>(
            "addStarImgWithNum")
        .function<&CommonUtils::addStarImgWithNum>("addStarImgWithNum")
        .function<&CommonUtils::crateTableView>("crateTableView")
        .function<[](TableView* view) { CommonUtils::reloadTableViewWithOffSet(view); }>("reloadTableViewWithOffSet")
        .function<[](TableView* view, Point offset) { CommonUtils::reloadTableViewWithOffSet(view, offset); }>(
            "reloadTableViewWithOffSet")
        .function<&CommonUtils::createSpineWithName>("createSpineWithName")
        .function<&CommonUtils::crateItemIcon>("crateItemIcon", defaults<false>)
        .function<&CommonUtils::createClippingSprite>("createClippingSprite")
        .function<[](const std::vector<Point>& points) { return CommonUtils::createShieldLayerWithShap(points); }>(
            "createShieldLayerWithShap")
        .function<&CommonUtils::createShieldLayerWithShap>("createShieldLayerWithShap", defaults<75>)
        .function<&CommonUtils::createFittingRoomBgImg>("createFittingRoomBgImg");
}

static void bindClothes(lua::Type<CommonUtils>& type) {
    type.function<&CommonUtils::createSingleLabel>("createSingleLabel")
        .function<&CommonUtils::addSingleLabelScore>("addSingleLabelScore")
        .function<[](Node* parent, int clothId, const std::vector<Point>& positions, int zOrder, bool keyOnly) {
            CommonUtils::addLabelScore(parent, clothId, positions, zOrder, keyOnly);
        }>("addLabelScore", defaults<1, false>)
        .function<&CommonUtils::addLabelScore>("addLabelScore")
        .function<[](Node* parent, int clothId, const CCDrawArray* positions, int zOrder, bool keyOnly) {
            CommonUtils::addLabelScoreForLua(parent, clothId, positions, zOrder, keyOnly);
        }>("addLabelScoreForLua", defaults<1, false>)
        .function<&CommonUtils::addLabelScoreForLua>("addLabelScoreForLua")
        .function<&CommonUtils::createItemStyleNode>("createItemStyleNode")
        .function<[](Node* parent, int itemId, int tagBase, Point position) {
            return CommonUtils::createItemStyleByID(parent, itemId, tagBase, position);
        }>("createItemStyleByID")
        .function<&CommonUtils::createItemStyleByID>("createItemStyleByID")
        .function<&CommonUtils::getSearchStyleName>("getSearchStyleName")
        .function<&CommonUtils::showSearchStypeImg>("showSearchStypeImg")
        .function<&CommonUtils::getItemStarRare>("getItemStarRare")
        .function<&CommonUtils::getItemRareNameByStar>("getItemRareNameByStar")
        .function<&CommonUtils::setItemRateImg>("setItemRateImg")
        .function<&CommonUtils::getTopBgImgName>("getTopBgImgName");
}

static void bindRules(lua::Type<CommonUtils>& type) {
    type.function<&CommonUtils::isCostEnough>("isCostEnough")
        .function<&CommonUtils::isCostEnoughAddBuyNode>("isCostEnoughAddBuyNode")
        .function<&CommonUtils::isNameAccept>("isNameAccept")
        .function<&CommonUtils::isContaintEmoji>("isContaintEmoji")
        .function<&CommonUtils::isNumber>("isNumber")
        .function<&CommonUtils::isHutIdExist>("isHutIdExist")
        .function<&CommonUtils::initRoomWithHutId>("initRoomWithHutId")
        .function<&CommonUtils::getVersionType>("getVersionType")
        .function<[](const std::string& pattern) { return CommonUtils::stringWithFormat(pattern); }>(
            "initWithFormatAndValist")
        .function<&CommonUtils::addPictureShearchPath>("addPictureShearchPath")
        .function<&CommonUtils::addExplorer>("addExplorer")
        .function<&CommonUtils::readMusicFile>("readMusicFile");
}

BIND(core) {
    auto type = module.type<CommonUtils>("CommonUtils");
    bindNodes(type);
    bindBuilders(type);
    bindClothes(type);
    bindRules(type);
    module.constant("VOICETYPE_VOICE", 1)
        .constant("VOICETYPE_DUBBING", 2)
        .CONSTANT(TOPBG_TYPE_WITH_HEADICON)
        .CONSTANT(TOPBG_TYPE_NO_HEADICON)
        .CONSTANT(CLOTH_STAR_STATE_NONE)
        .CONSTANT(CLOTH_STAR_STATE_RATE)
        .CONSTANT(CLOTH_STAR_STATE_VERY_RATE);
}

BIND(core) {
    module.type<MyTools>("MyTools", base<Object>)
        .method<[](MyTools&, const std::string& text, Node* parent, Point anchor, Point position, Size size,
                   Color3 color, float fontSize, Color3 strokeColor, float strokeWidth, int zOrder, bool adapt,
                   bool centerX, bool centerY) {
            createRichTextLabel(text, parent, anchor, position, size,
                                {color, fontSize, strokeColor, strokeWidth, adapt, centerX, centerY}, zOrder);
        }>("createRichTextLabel")
        .method<[](MyTools&, const RichText* text) { return text ? text->elementCount() : 0; }>("getRichTextSize");
}

BIND(core) {
    module.type<CCommonBitFunction>("CCommonBitFunction").function<&CCommonBitFunction::getVaule>("getVaule");
    module.type<CCommonNodeFunction>("CCommonNodeFunction")
        .function<&CCommonNodeFunction::setOpacity>("setOpacity")
        .function<&CCommonNodeFunction::grayNode>("grayNode")
        .function<&CCommonNodeFunction::normalNode>("normalNode");

    module.type<CPopUIManager>("CPopUIManager", base<Object>)
        .constructor<>()
        .function<&CPopUIManager::getInstancePtr>("getInstancePtr")
        .function<&CPopUIManager::destoryInstance>("destoryInstance")
        .method<&CPopUIManager::startListen>("startListen")
        .method<&CPopUIManager::endListen>("endListen")
        .method<&CPopUIManager::listener>("listener")
        .method<&CPopUIManager::getIslistening>("getIslistening")
        .method<&CPopUIManager::getPoPtouchPriority>("getPoPtouchPriority");

    module.type<UnLockManager>("UnLockManager", base<Object>)
        .function<&UnLockManager::getInstance>("getInstance")
        .method<&UnLockManager::isLockUnLocked>("isLockUnLocked");
    module.type<CMenuSpriteWithLock>("CMenuSpriteWithLock", base<MenuItemSprite>)
        .function<&CMenuSpriteWithLock::createLua>("createLua");
    module.type<CMenuWithLock>("CMenuWithLock", base<Menu>)
        .function<[] { return CMenuWithLock::create(); }>("createLua");
}
