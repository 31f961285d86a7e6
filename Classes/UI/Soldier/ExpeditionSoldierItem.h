#pragma once
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IBaseUIComponent.h"

// Soldiers of one kind, and how many of them the player chooses. Rows that share one room tell each other their limits.
class ExpeditionSoldierItem final : public IBaseUIComponent {
public:
    ExpeditionSoldierItem() : IBaseUIComponent("ui/hero_gust_army_item.csb") {}
    void show(const SoldierInfo& owned); // whoever is chosen stays so
    void setIsCure(bool on);             // they are being healed: there is nothing to choose
    int soldier() const { return m_owned.soldierId; }
    int64_t owned() const { return m_owned.num; }
    int64_t amount() const { return m_amount.amount(); }
    void choose(int64_t amount) { m_amount.set(amount); }
    void limit(int64_t most) { m_amount.setRange(0, std::clamp<int64_t>(most, 0, owned())); }
    void setRoom(int64_t room) { m_amount.setSliderEnd(std::min(room, owned())); } // that all of them share
    std::function<void()> changed;

private:
    AmountChooser m_amount{ui, {"m_pBtnLess", "m_pBtnAdd", "Slider_3", "m_pNumEditBox"}, [this](int64_t) {
                               if (changed) changed();
                           }};
    SoldierInfo m_owned;
};
