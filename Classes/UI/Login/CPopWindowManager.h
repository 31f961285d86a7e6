#pragma once
#include "Logic/CGameLoad.h"

#include <functional>
#include <map>

enum E_POP_WINDOW { // in the order in which they greet the player
    kPopOldPlayer,
    kPopGiftPack,
    kPopLostReturn,
    kPopVipLogin,
    kPopVipLevelUp,
    kPopBeginnerSign,
    kPopDailySign,
    kPopMergeServer,
    kPopActivity
};
enum E_EVENT_POP { kPopReturnHome };

// The windows that greet the player after a login. They are queued while the game loads and open one after the other:
// each asks for the next one when the player closes it, by onCloseWindow. In the tutorial most of them are dropped.
class CPopWindowManager final : public Manager<CPopWindowManager>, public IGameLoadListener {
public:
    using Open = std::function<void()>;
    void init() { join(CGameLoad::singleton(), this); }
    void OnGameReloaded() override { m_state = {}; }

    // one of a kind; of the two sign-in windows only the first
    void regObserver(E_POP_WINDOW kind, Open open);
    bool isQueued(E_POP_WINDOW kind) const { return m_state.windows.contains(kind); }
    void removeObserver(E_POP_WINDOW kind) { m_state.windows.erase(kind); }
    void removeLoginPopWindows();
    void removeAllObserver() { m_state.windows.clear(); }
    void openNextWindow();
    void openWhenFree(); // at once, unless another window is open that asks for the next one
    void onCloseWindow();

    void regObserverByEvent(E_EVENT_POP event, Open open); // once, when it happens
    void openWindowByEvent(E_EVENT_POP event);
    void onReturnHome() { openWindowByEvent(kPopReturnHome); }

    void onComplete() override;

private:
    struct State {
        std::map<E_POP_WINDOW, Open> windows;
        std::multimap<E_EVENT_POP, Open> atEvents;
        bool isLoaded = false, loadedInTutorial = false, isOneOpen = false, waitsForRest = false;
    } m_state;
};
