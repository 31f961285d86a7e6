#pragma once
#include "Engine/Core/Single.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Widgets/Widget.h"

class IUniqueDialog;

// The root of all screens: the main layer, which holds the open ones in the order of their levels, and above it the
// effect layer for what must cover every screen.
class UIManager final : public Single<UIManager> {
public:
    static constexpr int kMainLayerZ = 999, kEffectLayerZ = 1000;
    bool initialize(Scene* scene); // false: there is no scene
    Scene* getMainScene() const { return m_scene.get(); }
    Node* getMainLayer() const { return m_mainLayer.get(); } // null before `initialize`
    Widget* getEffectLayer() const { return m_effectLayer.get(); }

    bool addGameUI(Node* screen, int level); // its z-order and tag
    void setOnAddUIEvent(std::function<void(Node&)> function) { m_onAdd = std::move(function); }
    // The topmost full screen hides all below it, and the ground of the map.
    void refreshOrderVisible();
    void closeAllAutoCloseDialog();                                // at once
    std::vector<IUniqueDialog*> getOpenScreens() const;            // the topmost last
    IUniqueDialog* findScreen(const std::string& className) const; // null: it is not open
    void purge();                                                  // pictures that nobody shows any more

    // Whether the press of the back key is still unused. The topmost screen that closes by it uses it up.
    bool isKeyBack() const { return m_keyBack; }
    void setKeyBack(bool keyBack) { m_keyBack = keyBack; }
    Signal<> quitAsked; // the back key, and no screen took it
    Signal<> touched;   // a finger came down, wherever it was
    // The player has touched nothing for a while: a window may come up without taking a tap that is meant for another.
    bool isAtRest() const;
    // What moves things below his finger waits until he has rested, from now on. The last one of a node counts.
    void whenAtRest(Node& node, std::function<void()> move) const;

    void printCachedTexLog(int tag); // what the texture cache holds, to the log; 1 purges it first

private:
    void onTouched();
    void onKeyReleased(int key);
    void showTouch(Vec2 at);
    Ref<Scene> m_scene;
    Ref<Node> m_mainLayer;
    Ref<Widget> m_effectLayer;
    std::function<void(Node&)> m_onAdd;
    bool m_keyBack = true;
    int64_t m_touchedMs = 0; // when last
};
