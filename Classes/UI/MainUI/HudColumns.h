#pragma once
#include "UI/Foundation/Controls.h"

// The buttons at both sides of the HUD. Who is away leaves his place to those below, and events slide up behind the
// button that brings them back.
class HudColumns {
public:
    explicit HudColumns(Controls& ui) : m_ui(ui) {}
    void bind();                 // the places are the layout's
    void closeUp(bool isInCity); // or on the map
    void hideLeft(bool hides);
    bool areEventsOut() const { return m_areEventsOut; }
    void slideEvents();

private:
    Controls& m_ui;
    Vec2 m_stagesAt, m_listAt, m_eventsAt, m_seasonAt, m_leftAt; // in the city, and slid out
    bool m_areEventsOut = true;
};
