#pragma once
#include "Config/Records.h"
#include "UI/Foundation/Controls.h"

// What soldiers cost, in the places of the four resources: those that don't suffice are red, and a tap there buys what
// is missing.
class SoldierCosts {
public:
    SoldierCosts(Controls& ui, const char* enoughId, const char* tooFewId)
        : m_ui(ui),
          m_enoughId(enoughId),
          m_tooFewId(tooFewId)
    {
    }
    void bindController();
    void show(const NumberValues& costs);

private:
    int needed(int resource) const;
    Controls& m_ui;
    const char *m_enoughId, *m_tooFewId;
    NumberValues m_costs;
};
