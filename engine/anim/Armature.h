#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

class Armature;
struct ArmatureData;
struct Figure;

// Armatures by name. One that no loaded file holds is looked for in "animation/NAME/NAME.ExportJson", then in
// "skill/…"; an addition in brackets doesn't count there: "girl(back)" is found in girl's file.
class ArmatureStore {
public:
    static ArmatureStore& get();
    bool add(const std::string& name);  // repeating is harmless
    bool add(const std::string& picture, const std::string& frameList, const std::string& file);
    void remove(const std::string& name);  // figures that are there already go on working
    void removeAll();
    std::shared_ptr<const ArmatureData> find(const std::string& armature);  // null when unknown

private:
    ArmatureStore();
    ~ArmatureStore();
    struct State;
    std::unique_ptr<State> state_;
};

// A picture worn by a bone.
class Skin : public Object {
public:
    static Skin* create(const std::string& picture);  // null when missing
    explicit Skin(Frame* frame) : frame(frame) {}
    void setScale(float x, float y) {
        scaleX = x;
        scaleY = y;
    }
    void setScale(float scale) { setScale(scale, scale); }

    const Ref<Frame> frame;
    float scaleX = 1, scaleY = 1;
};

// A joint of an armature. It shows one of its displays: pictures from the file, or skins put in their place.
class Bone : public Object {
public:
    Bone(std::shared_ptr<Figure> figure, int index) : figure_(std::move(figure)), index_(index) {}
    const std::string& getName() const;

    // Shows this picture and nothing else, whatever the movement says; null hides the bone.
    //   if (Bone* bone = figure->getBone("40701")) bone->wear(Skin::create("200101_40701.png"));
    void wear(Skin* skin);

    void changeDisplay(int index);  // −1 hides; movements don't change it any more
    int getDisplayIndex() const;
    void addDisplay(Skin* skin, int index);  // drawn where the file has its own picture of that index
    Skin* getDisplay(int index) const;       // null for the file's own pictures

    void setScale(float scale);
    float getScale() const;
    Transform getTransform() const;  // bone → armature, at this moment

private:
    std::shared_ptr<Figure> figure_;
    int index_;
};

enum class MovementEvent { Start = 0, Complete = 1, LoopComplete = 2 };  // a loop tells LoopComplete, not Complete

// A figure of jointed pictures that plays movements. Its content is the figure's box when it was created, its space
// begins at the figure's feet, and there it stands unless the anchor is changed. Opacity and colour apply to the whole
// figure.
class Armature : public TintedNode {
public:
    static Armature* create(const std::string& name);  // null when unknown
    explicit Armature(std::shared_ptr<const ArmatureData> data);
    ~Armature() override;

    const std::string& getName() const;
    Bone* getBone(const std::string& name) const;  // null when absent

    // Times in frames, 60 a second. −1 and 10000: as the file says. Blend-in 0: at once. Loop 0 or 1 forces.
    void play(const std::string& movement, int blendIn = -1, int duration = -1, int loop = -1, int easing = 10000);
    void playSequence(std::vector<std::string> movements, int blendIn = -1, bool loop = false);  // each of them once
    void stop();                                                                                 // stays as it stands
    void pause();
    void resume();
    bool isPlaying() const;
    bool hasMovement(const std::string& movement) const;
    std::string getMovementName(int index) const;  // "" outside
    // "" when none plays. Still the movement's name while its end is reported.
    std::string getCurrentMovement() const;
    void setSpeedScale(float scale);

    // Called during the update; may play, replace the callbacks, remove the armature or leave the scene.
    void setMovementCallback(const Method<Armature*, MovementEvent, std::string>& callback) {
        movementCallback_ = callback;
    }
    // Bone, event, the event's frame, the current frame.
    void setFrameCallback(const Method<Bone*, std::string, int, int>& callback) { frameCallback_ = callback; }

    void setBlend(Blend blend) { blend_ = blend; }

    void update(float seconds) override;
    void onEnter() override;
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    Bone* bone(int index) const;
    void playNext();  // of the sequence

    std::shared_ptr<Figure> figure_;
    mutable std::vector<Ref<Bone>> bones_;  // those that were asked for
    Method<Armature*, MovementEvent, std::string> movementCallback_;
    Method<Bone*, std::string, int, int> frameCallback_;
    Blend blend_ = Blend::Normal;
};
