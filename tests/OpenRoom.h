#pragma once

#include "Classes/avatar/player.h"
#include "Classes/core/furnitureItemDetail.h"
#include "Classes/room/EXTestZoomControllerLayer.h"
#include "Classes/room/HelloWorld.h"
#include "Classes/room/groundItem.h"
#include "engine/base/Format.h"
#include "engine/scene/Scene.h"

// A room on the running scene that writes down what it and its figures are told.
class OpenRoom : public HelloWorld {
public:
    static OpenRoom* create() {
        auto* room = make<OpenRoom>();
        auto* root = make<EXTestZoomControllerLayer>();
        root->addChild(room, 0, EXTestZoomControllerLayer::kRoomTag);
        director().getRunningScene()->setTag(EXTestZoomControllerLayer::kSceneTag);
        director().getRunningScene()->addChild(root, 0, EXTestZoomControllerLayer::kTag);
        return room;
    }
    OpenRoom() {
        for (Weak<Layer>* layer : {&wallItems_, &carpets_, &groundItems_}) {
            *layer = make<Layer>();
            addChild(*layer);
        }
    }

    class Figure : public player {
    public:
        explicit Figure(OpenRoom* room) : room_(room) {}
        void netCallbackPlayerLogic(Point to, groundItem*, bool) override { told("walks to %.0f,%.0f", to.x, to.y); }
        void otherFollowPlayer(virtualPlayer* leader) override { told("follows %d", leader->getUserID()); }
        void playAnimationZuoXia(Node*, Integer* seat) override { told("sits on %d", seat->value); }
        void playAnimationShuiJiao(Node*, Integer* seat) override { told("sleeps on %d", seat->value); }
        void playAnimationXiZao(Node*, Integer* seat) override { told("bathes in %d", seat->value); }
        void playAnimationHuXi() override { told("stands"); }
        void playAnimationGaoXing() override { told("cheers"); }
        void playAnimationJiZhang(int direction) override { told("high five %d", direction); }
        void showMoneyAdd(int amount) override { told("+%d", amount); }
        void showHeartAdd() override { told("heart"); }
        void refreshZOrder() override {}
        void sendDigCMDToServerSuccess(int, int, int reward, int type, const std::vector<int>& itemIds,
                                       const std::vector<int>& counts) override {
            told("digs reward %d of type %d", reward, type);
            for (std::size_t i = 0; i < itemIds.size(); ++i) told("finds %d of %d", counts[i], itemIds[i]);
        }

    private:
        template <class... Args>
        void told(const char* what, const Args&... args) {
            room_->told_ += format("%d ", getUserID()) + format(what, args...) + "\n";
        }
        OpenRoom* room_;
    };

    Figure* addFigure(int userId, Point tile, bool own = false) {
        auto* figure = make<Figure>(this);
        figure->setUserID(userId);
        figure->setTiledPoint(tile);
        figure->setFinalRecordTiledPoint(tile);
        groundItems_->addChild(figure);
        if (own)
            player1_ = figure;
        else
            otherPlayers_->add(figure);
        return figure;
    }

    // As the room's record and as a drawn piece.
    furnitureItemDetail* addPiece(int uid, int itemId, int room, Point tile, int interaction = 0, int positions = 0) {
        struct Piece : groundItem {
            using groundItem::interactionPositions_;
        };
        auto* drawn = make<Piece>();
        drawn->setUniqueID(uid);
        drawn->setInteractionType(interaction);
        drawn->interactionPositions_.resize(static_cast<std::size_t>(positions));
        groundItems_->addChild(drawn);

        auto* record = furnitureItemDetail::create();
        record->uniqueID = uid;
        record->itemID = itemId;
        record->roomID = room;
        record->tiledPoint = tile;
        furnitureItemDetails_->add(record);
        return record;
    }
    bool isDrawn(int uid) const {
        return std::ranges::any_of(groundItems_->getChildren(), [uid](const auto& child) {
            auto* piece = dynamic_cast<groundItem*>(child.get());
            return piece && piece->getUniqueID() == uid;
        });
    }

    void initNewPlayer(int userId, int x, int y, const std::vector<int>&, const std::vector<int>&,
                       const std::vector<int>&, const std::string& name, int, int) override {
        told_ += name + " comes\n";
        addFigure(userId, {static_cast<float>(x), static_cast<float>(y)});
    }
    void deletePlayer(int userId) override { told_ += format("%d goes\n", userId); }

    std::string told() { return std::exchange(told_, {}); }  // since the last time
    using HelloWorld::modePlace_;

private:
    std::string told_;
};
