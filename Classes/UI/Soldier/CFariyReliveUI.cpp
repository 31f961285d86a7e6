#include "UI/Soldier/CFariyReliveUI.h"

#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Engine/App/View.h"
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Soldier/ExpeditionSoldierItem.h"

void CFariyReliveUI::bindController()
{
    ui.localise(
        "m_pTextFairyrevive_title", "m_pTextHide", "m_pTextFairyrevive_immed", "m_pTextFairyrevive_revive",
        "m_pTextGoldSpeed", "m_pTextItemSpeed");
    ui.click("m_pBtnBack", [this] { closeUI(); });
    ui.click("m_pBtnFairyrevive_revive", [this] { heal(); });
    ui.click("m_pBtnFairyrevive_gold", [this] { healWithGold(); });
    ui.click("m_pButtonGoldSpeed", [this] { finishWithGold(); });
    ui.click("m_pButtonItemSpeed", [] {
        const int position = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kHospital);
        ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{position, SpeedUpTarget::Healing});
    });
    m_costs.bindController();
    listen(soldiers().healingChanged, [this] {
        const bool isAwaited = std::exchange(m_hasAsked, false) && isUntouched();
        const bool isDone = isAwaited && soldiers().getRemainCureTime() > 0;
        isDone && !View::singleton().getTextInput() ? closeUI() : refreshUI(); // nothing closes under a field
    });
    join(CUserManager::singleton(), this);
}

std::vector<const ExpeditionSoldierItem*> CFariyReliveUI::rows() const
{
    std::vector<const ExpeditionSoldierItem*> all;
    if (const ListView* list = m_wounded.view())
        for (const Widget* item : list->getItems())
            if (const auto* row = dynamic_cast<const ExpeditionSoldierItem*>(item)) all.push_back(row);
    return all;
}

void CFariyReliveUI::refreshUI()
{
    const bool isHealing = soldiers().getRemainCureTime() > 0;
    const auto& shown = isHealing ? soldiers().getAllCureInfo() : soldiers().getAllInjuredData();
    std::map<std::pair<int, int64_t>, int64_t> chosenBefore; // of those who lie there as before
    for (const auto* row : rows())
        chosenBefore[{row->soldier(), row->owned()}] = row->amount();
    m_wounded.clear();
    int64_t total = 0;
    for (const auto& [type, wounded] : shown) {
        if (wounded.num < 1) continue;
        total += wounded.num;
        auto* row = m_wounded.add<ExpeditionSoldierItem>(wounded);
        if (!row) continue;
        row->ui.text("m_pTextArmyNum", "soldier_lie", getFormatCount(wounded.num));
        row->setIsCure(isHealing);
        row->choose(lookUp(chosenBefore, std::pair(wounded.soldierId, wounded.num), wounded.num));
        row->changed = [this] { updateCosts(); };
    }
    ui.show("m_pLayerSpeed", isHealing);
    ui.show("m_pPanelCure", !isHealing);
    ui.show("m_pLayerHide", total > 0);
    ui.show("m_pTextHide", total == 0);
    ui.text(
        "m_pTextFairyrevive_info", own, getFormatCount(soldiers().getAllInjureNum()),
        getFormatCount(LogicNewSoldier::beds()));
    updateCosts();
    if (isHealing) m_job.follow([] { return soldiers().cureJob(); }, [this] { ui.hide("m_pLayerSpeed"); });
}

LogicNewSoldier::Counts CFariyReliveUI::chosen() const
{
    LogicNewSoldier::Counts counts;
    for (const auto* row : rows())
        if (row->amount() > 0) counts[row->soldier()] = row->amount();
    return counts;
}

void CFariyReliveUI::updateCosts()
{
    const auto counts = chosen();
    m_costs.show(LogicNewSoldier::costToCure(counts));
    const int64_t seconds = LogicNewSoldier::secondsToCure(counts),
                  usual = LogicNewSoldier::baseSecondsToCure(counts);
    ui.text("m_pTextFairyrevive_time", "build_up_ui_up_time2", FormateDateTime(unsigned(seconds)));
    ui.show("m_pTextFairyrevive_total_time", seconds < usual);
    ui.text("m_pTextFairyrevive_total_time", "build_up_ui_up_time1", FormateDateTime(unsigned(usual)));
    showGold(ui, "m_pTextFairyrevive_goldnum", LogicNewSoldier::goldToCure(counts), Nothing::IsNothing);
    ui.allow("m_pBtnFairyrevive_revive", !counts.empty());
    ui.allow("m_pBtnFairyrevive_gold", !counts.empty());
}

void CFariyReliveUI::heal()
{
    const auto counts = chosen();
    if (counts.empty()) return;
    const auto costs = LogicNewSoldier::costToCure(counts);
    const auto cure = [counts](LogicNewSoldier::Boxes boxes) {
        const bool isSent = soldiers().requestSoldierNormalCure(counts, std::move(boxes));
        if (auto* screen = _getDialog()) screen->m_hasAsked = isSent;
    };
    BuildingBuyResManager::singleton().pay(BuildingBuyResManager::Heal, costs, cure);
}

void CFariyReliveUI::healWithGold()
{
    const auto counts = chosen();
    if (counts.empty()) return;
    const auto price = [counts] { return LogicNewSoldier::goldToCure(counts); };
    const auto isIdle = [] { return _getDialog() && soldiers().getRemainCureTime() <= 0; };
    askToBuyAtOnce(price, isIdle, [counts] { soldiers().requestSoldierGoldCure(counts); });
}

void CFariyReliveUI::finishWithGold()
{
    askToFinishForGold(
        [] { return LogicNewSoldier::goldForTime(soldiers().getRemainCureTime()); },
        [] { return soldiers().cureJob(); }, [] { soldiers().requestSoldierGoldSpeedCure(); });
}
