#pragma once
#include "Engine/Events/EventDispatcher.h"
#include "UI/Foundation/Controls.h"

// A finger that points at the next task of a new player who has touched nothing for a while.
class IdleHint {
public:
    explicit IdleHint(Controls& ui);
    ~IdleHint();
    void update();                              // once a second
    void setWaitForClickPlotButton(bool waits); // a tutorial wants him to tap there: it stays until then
    // How long it waits in a castle of this level; none: that player knows his way.
    static std::optional<int> secondsFor(int castleLevel);

private:
    void show(bool on);
    Controls& m_ui;
    Ref<TouchListener> m_touches;
    int m_idleSec = 0;
    bool m_isShown = false, m_waitsForClick = false;
};
