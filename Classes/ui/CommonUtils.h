#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/Geometry.h"
#include "engine/base/Method.h"

class Armature;
class CCDrawArray;
class ClippingNode;
class DigitLabel;
class Label;
class Node;
class ProgressTimer;
class SkeletonAnimation;
class Sprite;
class TableView;
class Touch;

enum TOPBG_TYPE : int { TOPBG_TYPE_WITH_HEADICON = 0, TOPBG_TYPE_NO_HEADICON = 1 };
enum CLOTH_STAR_STATE : int { CLOTH_STAR_STATE_NONE = 0, CLOTH_STAR_STATE_RATE = 1, CLOTH_STAR_STATE_VERY_RATE = 2 };

// Helpers with which every screen builds its nodes, and small rules that several features share. Nodes may be null
// everywhere: nothing happens then.
class CommonUtils {
public:
    // ---- Screens of other shapes
    // The design is 640 × 1136. On a wider screen it hangs over at top and bottom by this much each, on a taller one it
    // falls short (negative).
    static float getScreenOffsetY();
    static float getUIScale();  // 1 on the design's shape, 0.8 on a 3:4 screen
    static float getScaleWithScreenSize(float a, float b);
    static void scaleWithScreenSize(Node* node, float a, float b);  // unless a is larger
    // Shrinks to the box; with fitSmall grows to it as well.
    static void setMinScale(Node* node, Size box, bool fitSmall = false);
    static Sprite* createFittingRoomBgImg(Node* parent, int kind);
    // So that the figure stands on its floor, `feet` (a part of its size).
    static void placeBackdrop(Sprite* backdrop, Point feet);

    // ---- Nodes
    static void setNodeVisible(Node* node, bool visible);
    static void setLabelString(Label* label, const std::string& text);
    static void setLabelString(Label* label, int number);
    static void setLabelAddWidth(Label* label, Color3 color,
                                 float width);  // colours it, with an outline in that colour
    static void setToParentCenter(const Node* parent, Node* child);
    static Size getNodeRealSize(const Node* node);  // with its scale
    static void addContentSize(Node* node, float width, float height);
    static void addPosition(Node* node, float x, float y);
    static void safeDeleteNode(Node* node, bool cleanup = true);
    static bool touchInNode(const Node* node, const Touch* touch);
    static void addGrayLayer(Node* node, int zOrder = -3, Color4 color = {0, 0, 0, 75});

    // ---- Movement
    static void setFadeInOutActions(Node* node);  // until stopped
    static void stopFadeInOutActions(Node* node);
    static void addNodeCreateAction(Node* node);      // pops up
    static void addNodeDestoryAction(Node* node);     // shrinks and goes
    static void createRotationAnimation(Node* node);  // a shake now and then, to draw attention
    static void removeRotationAnimation(Node* node);
    // Buttons that slide out of a corner and back, one after the other.
    static void nodeUnFold(const std::vector<Node*>& nodes, const std::vector<Point>& ends, const Method<>& done,
                           bool immediate);
    static void nodeFold(const std::vector<Node*>& nodes, const std::vector<Point>& ends, const Method<>& done,
                         bool delayed);

    // ---- Builders
    // Digits from a picture: fonts 1 to 3 have 0 to 9, fonts 4 to 6 also "-" and "/".
    static DigitLabel* createLabelAtlasWithString(int font, Node* parent, Point position, const std::string& text,
                                                  int tag, Point anchor = {0.5f, 0.5f}, float scale = 1);
    static DigitLabel* createLabelAtlas(int font, Node* parent, Point position, int number, int tag,
                                        Point anchor = {0.5f, 0.5f}, float scale = 1);
    static ProgressTimer* createProgressTimer(Node* parent, const std::string& picture, float percent);
    static void addStarImgWithNum(Node* parent, int count, int tag, Point position = {});  // centred on the position
    // The owner is the table's source and delegate, as far as it can be.
    static TableView* crateTableView(Object* owner, Node* parent, Point anchor, Point position, Size size,
                                     int touchPriority);
    static void reloadTableViewWithOffSet(TableView* view);  // stays where it was scrolled to
    static void reloadTableViewWithOffSet(TableView* view, Point offset);
    static Armature* createArmature(const std::string& name, Point position, Point anchor, Node* parent, int zOrder,
                                    bool play);
    static SkeletonAnimation* createSpineWithName(std::string name, float scale);
    static Sprite* crateItemIcon(int itemId, bool currencyIcon = false);
    static void setItemIcon(Sprite* sprite, int itemId, Size box);  // shrunk to the box
    static Sprite* createClippingSprite(Node* parent, Point clipAnchor, Point clipPosition, Size size,
                                        Point spriteAnchor, Point spritePosition, int tag, const std::string& picture);
    // Colour inside a polygon only.
    static ClippingNode* createShieldLayerWithShap(const std::vector<Point>& points, Color3 color = kBlack,
                                                   int opacity = 75);

    // ---- What clothes are like: five axes with two poles each
    static Sprite* createSingleLabel(int axis, int pole);
    static Sprite* addSingleLabelScore(int pole, int axis, int score);  // with its grade
    static void addLabelScore(Node* parent, int clothId, const std::vector<Point>& positions, int zOrder = 1,
                              bool keyOnly = false, Point anchor = {0.5f, 0.5f});
    static void addLabelScoreForLua(Node* parent, int clothId, const CCDrawArray* positions, int zOrder = 1,
                                    bool keyOnly = false, Point anchor = {0.5f, 0.5f});
    static Node* createItemStyleNode(int styleId);
    static int createItemStyleByID(Node* parent, int itemId, int tagBase, Point position, Point anchor = {0.5f, 0.5f});
    static std::string getSearchStyleName(int type);  // 1 to 10
    static void showSearchStypeImg(Sprite* sprite, int type);
    static int getItemStarRare(int star);  // CLOTH_STAR_STATE
    static std::string getItemRareNameByStar(int star);
    static void setItemRateImg(Sprite* sprite, int star);
    static std::string getTopBgImgName(TOPBG_TYPE type);

    // ---- Rules
    static bool isCostEnough(int itemId, int amount);
    static bool isCostEnoughAddBuyNode(int itemId, int amount, bool showHint);  // and tells where to get more
    static bool isNameAccept(const std::string& name);                          // else tells why not
    static bool isContaintEmoji(std::string_view text);
    static bool isNumber(std::string_view text);  // digits only, "" too
    static bool isHutIdExist(int hutId);
    static bool initRoomWithHutId(int hutId);                                // makes a preset room the one being shown
    static bool vectorConform(std::vector<int> all, std::vector<int> part);  // repeats count
    static std::string getAppInfo();
    static int getVersionType() { return 1; }

    // ---- Start
    static void addPictureShearchPath();
    // Mounts the game's resource package: the app's expansion file if there is one, else "client.zpk" from the app.
    static void addExplorer();
    static void readMusicFile();  // the sounds of buttons

    // ---- Texts
    static std::string initWithFormatAndValist(std::string_view pattern,
                                               std::initializer_list<FormatArgument> arguments);
    template <class... Args>
    static std::string stringWithFormat(std::string_view pattern, const Args&... args) {
        return initWithFormatAndValist(pattern, {FormatArgument(args)...});
    }
};
