#pragma once

#include <optional>
#include <string>
#include <utility>

#include "Classes/core/Events.h"
#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// Where a popup lies, and what goes with its coming and going.
struct Place {
    int tag = Node::kNoTag;
    int z = 100;
    int dim = 75;                      // the opacity of the black below it; 0: none
    bool coversFigure = false;         // the hub's large figure keeps quiet meanwhile
    bool stacks = false;               // begins a flow of CPopUIManager: it and all later popups lie from z 999 upwards
    bool freesPictures = false;        // those loaded meanwhile leave memory with it
    int priority = -384;               // only for those who read it back: touches go to what is drawn on top
    const char* view = nullptr;        // the name under which the scripts hear of it
    const char* closedView = nullptr;  // when they know it by another as it closes
};

// When a touch beside a popup's frame closes it.
enum class Outside {
    Begins,  // as soon as the finger comes down outside
    Began,   // when it leaves, wherever it has moved meanwhile
    Ends,    // when it leaves, if it is outside then too
};

// The body of Popup<T>, and the base of what twin popups share: it dims what lies below and keeps all touches from it.
class ModalPopup : public Layer {
public:
    virtual void close();  // it lives to the end of the frame, so a handler may go on after this

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

protected:
    explicit ModalPopup(const Place& place = {});

    Ui ui() { return {this, "popup"}; }  // to build on in code
    // Added with tag 1. Without that layout the handle is empty, and any tap closes the popup.
    Ui showLayout(const std::string& name, Hang hang = Hang::Middle);

    // Without one of these, taps beside the popup do nothing.
    void closeOutside(const Ui& frame, Outside when = Outside::Ends);
    void closeOnAnyTap() { closeOutside({}); }
    virtual void tappedOutside(Touch* /*touch*/) { close(); }

    static ModalPopup* newestOnStage(bool (*wanted)(ModalPopup*));
    static void addToScene(Node* popup);
    static bool hasScene();

private:
    Place place_;
    Weak<Node> frame_;
    std::optional<Outside> closesWhen_;
    bool beganOutside_ = false;
};

// A popup, or a screen that lies over the scene. T says where it lies, and builds itself in init(); see README.md.
//
//   class SeedSelectLayer : public Popup<SeedSelectLayer> {
//   public:
//       static constexpr Place kPlace{.tag = 130, .z = 100, .coversFigure = true};
//       explicit SeedSelectLayer(int plot) : plot_(plot) {}
//       bool init() override;
//   };
//   SeedSelectLayer::open(plot);
template <class T, class Base = ModalPopup>
class Popup : public Base {
public:
    // On the running scene, unless one is open: then that is the answer. Null when init() fails.
    template <class... Args>
    static T* open(Args&&... args) {
        if (T* shown = find()) return shown;
        T* popup = ModalPopup::hasScene() ? make<T>(std::forward<Args>(args)...) : nullptr;
        ModalPopup::addToScene(popup);
        return popup;
    }
    // For the caller to add; it has its tag and z order.
    template <class... Args>
    static T* create(Args&&... args) {
        return make<T>(std::forward<Args>(args)...);
    }
    // The one on stage, whoever its parent; of several the newest.
    static T* find() {
        return static_cast<T*>(ModalPopup::newestOnStage([](ModalPopup* popup) { return !!dynamic_cast<T*>(popup); }));
    }
    static void closeIfOpen() {
        if (ModalPopup* shown = find()) shown->close();
    }

protected:
    // Further arguments are those of a base that twins share, after its Place.
    template <class... Args>
    explicit Popup(Args&&... args) : Base(T::kPlace, std::forward<Args>(args)...) {}
};

// Tells the scripts that a native screen came or went.
void notifyOpenView(const std::string& view);
void notifyCloseView(const std::string& view);
