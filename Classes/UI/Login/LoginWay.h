#pragma once
#include "UI/Foundation/Controls.h"

// A way to log in as "m_pImageIcon" and "m_pTextSwitch" show it: its icon and name, or the name alone, in the middle.
class LoginWay {
public:
    explicit LoginWay(Controls& ui);
    LoginWay(const LoginWay&) = delete;
    void show(int type); // a LoginType

private:
    Controls& m_ui;
    Vec2 m_place, m_anchor; // of the name beside its icon
};
