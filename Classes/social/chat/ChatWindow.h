#pragma once

#include "Classes/ui/panels/CPanelBase.h"
#include "Classes/ui/panels/CPanelManager.h"

// What the chat, its contacts and the horn share: they keep all touches from what lies below, and the hub's figure is
// quiet meanwhile.
class ChatWindowBase : public CPanelBase {
public:
    void showOn(Node* parent);

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch*) override { return true; }

protected:
    explicit ChatWindowBase(const char* name);

    static void setTouchable(Node* group, bool touchable);  // all controls in it
    static void chooseTab(const Ui& tabs, int tag);
    static void showTab(const Ui& tabs, int tag, bool shown);  // without it the others move to the left
};

// T has kName and kLayout.
template <class T>
class ChatWindow : public ChatWindowBase {
public:
    static T* find() { return dynamic_cast<T*>(CPanelManager::getInstancePtr()->get(T::kName)); }
    static T* getOrCreate() {
        return dynamic_cast<T*>(CPanelManager::getInstancePtr()->getOrCreateFromFile(T::kName, T::kLayout));
    }
    static bool closeIfShown() {
        T* window = find();
        if (!window || !window->isVisible()) return false;
        window->close();
        return true;
    }

protected:
    ChatWindow() : ChatWindowBase(T::kName) {}
};
