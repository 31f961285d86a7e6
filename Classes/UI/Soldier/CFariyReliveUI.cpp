#include "UI/Soldier/CFariyReliveUI.h"

#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Soldier/ExpeditionSoldierItem.h"

static constexpr int kResources[] = {kAttrWood, kAttrFood, kAttrIron, kAttrSilver}; // by their places

static LogicNewSoldier& soldiers()
{
    return LogicNewSoldier::singleton();
}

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
    for (int place = 0; place < int(std::size(kResources)); ++place)
        ui.click(numbered("m_pLayerResource%d", place + 1), [this, place] {
            for (const auto& [resource, amount] : LogicNewSoldier::costToCure(chosen()))
                if (const int64_t missing = amount - GetMainPlayer()->getResValue(resource);
                    resource == kResources[place] && missing > 0)
                    CMessageBoxMgr::singleton().buyResource(resource, missing);
        });
    listen(soldiers().healingChanged, [this] { m_request.end(), refreshUI(); });
    join(CUserManager::singleton(), this);
}

void CFariyReliveUI::refreshUI()
{
    const bool isHealing = soldiers().getRemainCureTime() > 0;
    const auto& shown = isHealing ? soldiers().getAllCureInfo() : soldiers().getAllInjuredData();
    m_wounded.clear();
    int64_t total = 0;
    for (const auto& [type, wounded] : shown) {
        if (wounded.num < 1) continue;
        total += wounded.num;
        auto* row = m_wounded.add<ExpeditionSoldierItem>(wounded);
        if (!row) continue;
        row->ui.text("m_pTextArmyNum", "soldier_lie", getFormatCount(wounded.num));
        row->setIsCure(isHealing);
        row->choose(wounded.num);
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
    if (const ListView* list = m_wounded.view())
        for (const Widget* item : list->getItems())
            if (const auto* cell = dynamic_cast<const ExpeditionSoldierItem*>(item);
                cell && cell->amount() > 0)
                counts[cell->soldier()] = cell->amount();
    return counts;
}

void CFariyReliveUI::updateCosts()
{
    const auto counts = chosen();
    const auto costs = LogicNewSoldier::costToCure(counts);
    for (int place = 0; place < int(std::size(kResources)); ++place) {
        int needed = 0;
        for (const auto& [resource, amount] : costs)
            if (resource == kResources[place]) needed = amount;
        const bool isEnough = GetMainPlayer()->getResValue(kResources[place]) >= needed;
        ui.text(
            numbered("m_pTextResource%d", place + 1),
            isEnough ? "build_revive_resource_now" : "build_revive_resource_red", getFormatCount(needed));
        ui.show(numbered("m_pImageAdd%d", place + 1), !isEnough);
    }
    ui.text(
        "m_pTextFairyrevive_time", "build_up_ui_up_time2",
        FormateDateTime(unsigned(LogicNewSoldier::secondsToCure(counts))));
    showGold(ui, "m_pTextFairyrevive_goldnum", LogicNewSoldier::goldToCure(counts));
    const bool canHeal = !counts.empty() && !m_request.isRunning();
    ui.allow("m_pBtnFairyrevive_revive", canHeal);
    ui.allow("m_pBtnFairyrevive_gold", canHeal);
}

void CFariyReliveUI::heal()
{
    const auto counts = chosen();
    if (counts.empty()) return;
    const auto costs = LogicNewSoldier::costToCure(counts);
    const auto cure = [counts](std::vector<NumberValue> items) {
        auto* screen = _getDialog();
        if (!screen || !screen->m_request.begin()) return;
        soldiers().requestSoldierNormalCure(counts, std::move(items));
        screen->updateCosts();
    };
    const auto lacks = [](const NumberValue& cost) {
        return GetMainPlayer()->getResValue(cost.id) < cost.value;
    };
    if (std::ranges::none_of(costs, lacks)) return cure({});
    auto& helper = BuildingBuyResManager::singleton();
    helper.showBuyDialog(
        BuildingBuyResManager::Heal, costs, [&helper, cure] { cure(helper.trySetMsgToUseItemData()); });
}

void CFariyReliveUI::healWithGold()
{
    const auto counts = chosen();
    if (counts.empty()) return;
    const int64_t gold = LogicNewSoldier::goldToCure(counts);
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"build_once_finish", gold},
         .buttonText = "item_pop_btn_01",
         .cost = gold,
         .checkGold = true},
        [this, counts](eMessageBoxEvent event) {
            if (event != kBoxConfirmed || !_getDialog() || !m_request.begin()) return;
            soldiers().requestSoldierGoldCure(counts);
            updateCosts();
        });
}

void CFariyReliveUI::finishWithGold()
{
    const int64_t gold = soldiers().cureJob().goldToFinish();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"build_gold_up_text", gold},
         .buttonText = "build_gold_up_btn",
         .cost = gold,
         .checkGold = true,
         .remainingSec = int(soldiers().getRemainCureTime())},
        [](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) soldiers().requestSoldierGoldSpeedCure();
        });
}
