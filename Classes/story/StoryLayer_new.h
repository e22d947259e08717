#pragma once

#include "Classes/story/StoryProgress.h"
#include "Classes/story/StoryTables.h"
#include "Classes/ui/Ui.h"
#include "engine/base/Values.h"
#include "engine/scene/Layer.h"

class RichText;

// The story player: performs the current task step by step, as a child of the story world's display.
//
// A talk or a picture waits for a tap. During any other step the layer is hidden and swallows taps, until the step's
// end calls goOn(). Its buttons and the black screen lie on the scene, the backdrop and pictures on the display; they
// all leave with it.
class StoryLayer_new : public Layer {
public:
    static constexpr int kTag = 105;
    static constexpr int kButtonsTag = 6543, kBackdropTag = 6523, kBlackScreenTag = 5432;
    static constexpr int kPictureTag = 997, kSecondPictureTag = 998;
    static constexpr int kNoStep = -1;
    enum StoryType { kBeforeMission = 0, kAfterMission = 1 };  // which of the task's groups of steps

    static void crateStoryLayer(int storyType);
    static StoryLayer_new* create() { return make<StoryLayer_new>(); }
    static StoryLayer_new* running();  // null while no story is told
    bool init() override;
    void onEnter() override;
    void onExit() override;

    int getStoryType() const { return storyType; }
    void setStoryType(int type) { storyType = type; }  // before it enters
    int getEventType() const;                          // the current step's kind, or kNoStep

    bool ccTouchBegan(Touch* touch) override;
    int getTouchOrder() const override;
    void goOn();

    // ---- Buttons
    void back();
    void skip();
    void popupPanel();  // offers the mission

    // ---- Texts
    void setNextDialog();
    void addWord_animation();
    void addWord_atOnce();
    void showBlackGround(const std::string& text);
    void setSplitBlackStringVec(const std::string& text, Node* layer);  // "/" between its lines
    void addWord_blackAnimation();
    void removeBlackVec();
    static void deleteBlackGround();

    static void switchBgm(const std::string& name);

    // ---- The end
    void taskEndHandle();
    std::string getNextTaskDescription() const;
    static void saveServerLauch() { story::reportIfFurther(); }
    static void getStageIdByNewRoomWorld(int& world, int& task);

private:
    Ui ui() { return {this, "story player"}; }
    Ui display() { return {getParent(), "story display"}; }
    const StoryStep& step() const { return steps_[dialogIndex]; }

    void addButtons();
    void prepareOutfits();
    bool loadSteps();
    void removeButtonsAndBackdrop();
    void skipToNextMission();

    void playStep();
    void showPicturePair();
    void showTallPicture();
    void removePictures();

    static void showWholeScreen(const Ui& sprite, const std::string& picture);
    void showTalkPictures();
    void fitBubble();
    void showSpeaker();
    void beginText(const std::string& text);
    void typePiece(RichText* into, Color3 plain);
    void endBlackScreen();

    void offerMission();
    void jumpTo(story::Position position);

    int storyType = kBeforeMission;
    std::vector<StoryStep> steps_;
    std::size_t dialogIndex = 0;
    std::string taskTarget;
    Ref<Array> storyClothes, houseClothes_;

    Ui dimLayer, bubble, frameSprite, zoomSprite, speakerSpine, nameLabel, buttons_, backdropSprite;

    std::string dialogText;     // being typed: a talk, or a line of the black screen
    std::size_t wordIndex = 0;  // in bytes
    int richElementTag = 0;
    Color3 textColor;
    Ui dialogRichText;

    Ui blackLayer;
    std::vector<Ui> blackRichTexts;
    std::vector<std::string> blackLines;
    std::size_t blackLineIndex = 0;
    std::vector<std::string> blackScreenFlags;  // "1" fades it in; a second "1" fades it out
    float wordInterval = 0;
};
