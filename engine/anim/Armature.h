#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"

class Armature;
class Bone;
struct ArmatureData;

// Armatures by name, from "animation/NAME/NAME.ExportJson" files.
class ArmatureStore {
public:
    static ArmatureStore& get();
    bool add(const std::string& file);  // repeating is harmless
    bool add(const std::string& picture, const std::string& frameList, const std::string& file);
    void remove(const std::string& file);  // figures still on stage go on working
    std::shared_ptr<const ArmatureData> find(const std::string& armature);
    void removeAll();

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
    void setScale(float x, float y) { scaleX = x; scaleY = y; }
    void setScale(float scale) { setScale(scale, scale); }

    Ref<Frame> frame;
    float scaleX = 1, scaleY = 1;
    Transform transform;  // within the bone, as the file says
};

class Bone : public Object {
public:
    const std::string& getName() const;
    void changeDisplay(int index, bool force = false);  // −1 hides; forced, the animation doesn't change it back
    int getDisplayIndex() const;
    void addDisplay(Skin* skin, int index);
    Skin* getDisplay(int index) const;
    void setScale(float scale);
    float getScale() const;
    Transform getTransform() const;  // bone → armature

private:
    friend class Armature;
    struct State;
    std::shared_ptr<State> state_;
};

enum class MovementEvent { Start = 0, Complete = 1, LoopComplete = 2 };

// A figure of jointed pictures that plays movements. Fades as a whole.
class Armature : public TintedNode {
public:
    static Armature* create(const std::string& name);  // null when unknown
    ~Armature() override;

    const std::string& getName() const;
    // −1 and 10000: as the file says. Blend-in 0: at once. Loop 0 or 1 forces.
    void play(const std::string& movement, int blendIn = -1, int duration = -1, int loop = -1, int easing = 10000);
    void playByIndex(int index, int blendIn = -1, int loop = -1);
    void play(const std::vector<std::string>& movements, int blendIn = -1, bool loop = false);  // one after the other
    void stop();
    void pause();
    void resume();
    bool isPlaying() const;
    bool hasMovement(const std::string& movement) const;
    std::string getCurrentMovement() const;  // "" when none plays, also after stop()
    void setSpeedScale(float scale);
    float getSpeedScale() const;

    void setMovementCallback(const Method<Armature*, MovementEvent, std::string>& callback);
    void setFrameCallback(const Method<Bone*, std::string, int, int>& callback);  // event, its frame, current frame

    Bone* getBone(const std::string& name) const;  // null when absent
    Blend getBlend() const;
    void setBlend(Blend blend);

    void update(float seconds) override;
    void onEnter() override;
    void draw(Renderer& renderer, const DrawState& state) override;

private:
    explicit Armature(std::shared_ptr<const ArmatureData> data);
    bool init() override;
    template <class T, class... Args>
    friend T* make(Args&&...);
    struct State;
    std::unique_ptr<State> state_;
};
