/*
 * Fills the plate of a building: icon and bar colour once, the amount whenever it changes, and a
 * round clock for production, hidden until showProduction() is called. The amount starts at -1,
 * which marks a plate not yet filled.
 */
#include "UI/Battle/BattleBuildingInfoUi.h"

#include "Engine/Widgets/RadialProgress.h"
#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/BuildingAttackAgent.h"

static const char* iconOf(int objType) // "": it has none
{
    switch (objType) {
    case 10: return "pmrt_new/ui3/battle/battle_fort_icon.png";
    case 11:
    case 16:
    case 17:
    case 18: return "pmrt_new/ui3/battle/battle_tower_icon.png";
    case 12:
    case 14:
    case 22: return "pmrt_new/ui3/battle/battle_gate_icon.png";
    default: return "";
    }
}

void BattleBuildingInfoUi::bindController()
{
    hideProduction();
    Node* holder = ui.find(Name<>("m_pTimeCDProgRoot"));
    if (!holder) return;
    auto clock = make<RadialProgress>("pmrt_new/ui3/fortress/fortress_progress.png");
    constexpr float kSide = 44;
    // Scales the clock to a width of 44; the floor of 1 prevents a division by zero when the
    // picture has no size.
    clock->setScale(kSide / std::max(1.f, clock->getContentSize().w));
    // The holder owns the clock as its child; this pointer only reaches it, and stays null without
    // a holder.
    m_clock = clock.get();
    holder->addChild(clock);
}

void BattleBuildingInfoUi::show(const BuildingAttackAgent& building)
{
    const auto& data = building.getFightData();
    // True until setSoldierAmount() below stores the first amount, so this block must come before
    // it.
    if (m_amount < 0) {
        const std::string icon = iconOf(building.getPlace().objType);
        ui.show("m_pHpBuildingIcon", !icon.empty());
        if (!icon.empty()) ui.image("m_pHpBuildingIcon", icon);
        if (LoadingBar* bar = building.isAttacker() ? ui.find(Name<LoadingBar>("m_pHpProgBar")) : nullptr)
            bar->setPicture("theme/bar_green.png");
    }
    setSoldierAmount(data.amount, getLeftHpPercent(data.amount, data.maximum));
}

void BattleBuildingInfoUi::setSoldierAmount(int64_t amount, float hpPercent)
{
    // An unchanged amount leaves text and bar as they are.
    if (std::exchange(m_amount, amount) == amount) return;
    ui.plain("m_pHpText", std::to_string(amount));
    // Maps 0 to 100 onto 23 to 100: half the strength fills 61.5 percent.
    ui.percent("m_pHpProgBar", 23 + hpPercent * 77 / 100); // what stands never shows next to nothing
}

void BattleBuildingInfoUi::showProduction(float percent)
{
    ui.show("m_pPanel_CD");
    if (m_clock) m_clock->setPercent(percent);
}
