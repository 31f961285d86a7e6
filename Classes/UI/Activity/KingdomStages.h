#pragma once
#include "Base/Listening.h"
#include "UI/Foundation/IBaseUIComponent.h"

// The two kingdoms of an expedition side by side: who leads, and the way to the other one.
class CActivitySkirmishCell final : public IBaseUIComponent {
public:
    CActivitySkirmishCell() : IBaseUIComponent("ui/event_cell_dominant_kingdom.csb") {}
    void bindController() override;

private:
    void refresh();
    void updateKingdomScore();
    static void onButtonAttack();
};

// What the page of an event has for the kingdom expedition alone: its stages, one of which is shown, and the kingdoms.
class KingdomStages : Listening {
public:
    explicit KingdomStages(Controls& ui) : ui(ui) {}
    void bind();
    void open();
    int shown() const { return m_shown; }
    bool showsCurrent() const; // or it is over
    bool isOver() const;       // what is shown

private:
    void show(int stage);
    void updateStagePanel();
    Controls& ui;
    int m_shown = 1, m_current = 0, m_match = 0; // m_current, m_match: when it opened
};
