#include "UI/League/War/LeagueWarDeclareUI.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static constexpr Name<CheckBox> kOnlyHe{"m_pBtnOnlySelfSpeedUp"}, kGold{"m_pBtnSelect_3"};

static int goldCost()
{
    return CGlobalConfig::singleton().Gold_cost;
}

void LeagueWarDeclareUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextDesc1", "m_pTextOnlySelfSpeedUp", "m_pBtnOK", "m_pTextOK_2");
    for (int option = 0; option < countOptions(); ++option)
        if (auto* box = ui.find(Name<CheckBox>(numbered("m_pBtnSelect_%d", option))))
            box->setSelectFunction([this, option](CheckBox&, bool) { setSelected(option); });
    if (auto* gold = data.dominion ? ui.find(kGold) : nullptr)
        gold->setSelectFunction([this](CheckBox& box, bool) {
            if (GetMainPlayer()->getValue(kAttrGold) >= goldCost()) return showCost();
            box.setSelected(false);
            CMessageBoxMgr::singleton().showConfirm(
                {.text = "no_gold_tips", .stands = Stands::IsRead, .buttonText = "item_pop_btn_01"});
        });
    ui.click("m_pBtnOK", [this] { onConfirm(); });
    listen(LeagueDataManager::singleton().left, [this] { closeUI(); });
}

void LeagueWarDeclareUI::initData(const SWarDeclaration&)
{
    for (int option = 0; option < countOptions(); ++option) {
        const bool isThere = option < int(data.waits.size());
        ui.show(numbered("m_pBtnSelect_%d", option), isThere);
        ui.show(numbered("m_pTextSelect_%d", option), isThere);
        if (isThere)
            ui.text(
                numbered("m_pTextSelect_%d", option), "rally_wait",
                FormatTimeString(data.waits[size_t(option)], 3));
    }
    ui.show("m_pPanelGold", data.dominion);
    ui.text("m_pTextKinggold", own, getFormatCount(goldCost()));
    setSelected(0);
    follow(*this, [this] { showCost(); });
    if (data.dominion) LeagueDataManager::singleton().onQueryLeagueMoneyRequest();
}

void LeagueWarDeclareUI::setSelected(int selected) // one of them always is
{
    m_selected = selected;
    for (int option = 0; option < countOptions(); ++option)
        if (auto* box = ui.find(Name<CheckBox>(numbered("m_pBtnSelect_%d", option))))
            box->setSelected(option == selected);
}

static int costOf(int dominion)
{
    const auto* row = dominion ? CDominionConfig::singleton().getConfig(dominion) : nullptr;
    return row ? row->Attack_Cost : 0;
}

bool LeagueWarDeclareUI::paysGold()
{
    const auto* gold = data.dominion ? ui.find(kGold) : nullptr;
    return gold && gold->isSelected();
}

bool LeagueWarDeclareUI::canPay() // his gold is paid in the league's place
{
    return paysGold() ||
        int64_t(LeagueDataManager::singleton().getLeague().leagueMoney) >= costOf(data.dominion);
}

void LeagueWarDeclareUI::showCost()
{
    const int cost = costOf(data.dominion);
    ui.show("m_pCostPanel", cost > 0);
    ui.show("m_pTextOK_2", cost < 1);
    ui.text("m_pTextOK", canPay() ? "guild_need_met" : "guild_need_unmet", getFormatCount(cost));
    ui.gray("m_pCostPanel", paysGold());
}

void LeagueWarDeclareUI::onConfirm()
{
    if (!canPay()) return showTip({.textId = "no_mithril_tips"});
    const auto* onlyHe = ui.find(kOnlyHe);
    const auto confirm = data.onConfirm;
    const int selected = m_selected;
    const bool isOnlyHe = onlyHe && onlyHe->isSelected(), isGold = paysGold();
    closeDirectly();
    if (confirm) confirm(selected, isOnlyHe, isGold);
}
