#include "UI/Soldier/HideSoldierUI.h"

#include "Base/Format.h"
#include "Base/LookUp.h"
#include "Config/Building.h"
#include "Config/Xml/Castle.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Soldier/ExpeditionSoldierItem.h"
#include "UI/Soldier/SoldierCells.h"

static CHideSoldierManager& patrol()
{
    return CHideSoldierManager::singleton();
}

static int wallLevel()
{
    return CBuildingDataManager::singleton().getHighestLvl(kWall);
}

static int64_t roomOfWall() // for those who may go
{
    const auto* row = CBuildingFunctionConfig::singleton().getWallFunction(kWall, wallLevel());
    const int64_t room = row ? row->patrol_num : 0;
    return room < 0 ? LogicNewSoldier::singleton().getAllSoldierNum() : room; // below 0: all may
}

void HideSoldierArmySubCell::show(const std::pair<const int, int64_t>& soldiers)
{
    const auto* row = LogicNewSoldier::getSoldierConfigById(soldiers.first);
    CSoldierImageCell::createCell(soldiers.first, ui.find(Name<>("m_pImgSoldierType")));
    ui.text("m_pTextArmyType", own, row ? tr(row->Name) : "");
    ui.text("m_pTextArmyNum", own, getFormatCount(soldiers.second));
}

void HideSoldierUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pBtnDoTitle", "m_pBtnUnDoTitle", "m_pTextNoHideTip", "m_pTextCellTitle");
    ui.click("m_pBtnDo", [] { HideSoldierSettingUI::open({}); });
    ui.click("btn_info", [] { CHelpUI::open("patrol_main_box_text1"); });
    ui.click("m_pBtnUndo", [] {
        CMessageBoxMgr::singleton().showConfirm(
            TwoButtonParam{
                .text = "ui_hide_soldier_give_up",
                .stands = [] { return patrol().isBusy(); },
                .yesText = "guild_masswar_btn_ok",
                .noText = "guild_masswar_btn_cancel"},
            [] { patrol().requestCancelPatrol(); });
    });
    follow(*this, [this] { updateUI(); });
}

void HideSoldierUI::updateUI()
{
    const bool isOut = patrol().isBusy();
    ui.show("m_pBtnDo", !isOut);
    ui.show("m_pBtnUndo", isOut);
    ui.show("m_pTextNoHideTip", !isOut);
    if (isOut)
        ui.countdown("m_pTextHideTime", own, patrol().getLessTime(), {});
    else
        ui.text("m_pTextHideTime", own, tr("ui_hide_soldier_hide_no_time"));
    using Soldiers = CHideSoldierManager::Soldiers; // known until the server has heard of the end
    refill<HideSoldierArmySubCell>(m_soldiers, isOut ? patrol().getHideSoldiers() : Soldiers());
    const auto* row = Patrol_rewardXml::singleton().getCellByKey(isOut ? patrol().getLevel() : wallLevel());
    Rewards rewards;
    if (row)
        for (const int item : row->patrol_reward_show)
            rewards.push_back({RewardInfo::Item, item, 0});
    showRewards(ui.find(Name<>("m_pPanelRewards")), rewards, {.side = 112, .centred = true});
}

// Who is to go

void HideSoldierSettingUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextNoArmyTip", "m_pTextImmedtxt", "m_pTextGotxt");
    ui.click("m_pButtonPull", [this] { onBtnPull(); });
    ui.click("m_pButtonSetting", [this] { onBtnSetting(); });
    listen(patrol().patrolAnswered, [this](bool granted) {
        if (granted) closeUI();
    });
}

void HideSoldierSettingUI::initControls()
{
    follow(*this, [this] { updateSoldiers(); });
}

void HideSoldierSettingUI::updateSoldiers() // they march, fall and are trained while he chooses
{
    if (patrol().isBusy()) return closeUI(); // they have gone, though the answer got lost
    std::vector<SoldierInfo> owned;
    LogicNewSoldier::SortSoldier(owned, &LogicNewSoldier::singleton().getAllSoldierData(), true);
    LogicNewSoldier::Counts counts;
    for (const SoldierInfo& soldiers : owned)
        counts[soldiers.soldierId] = soldiers.num;
    const bool isKnown = std::exchange(m_counts, counts) == counts;
    if (isKnown && m_soldiers.size()) return;
    std::map<int, int64_t> chosenBefore;
    for (const ExpeditionSoldierItem* row : rows())
        chosenBefore[row->soldier()] = row->amount();
    m_isUpdating = true;
    for (Refill list(m_soldiers); const SoldierInfo& soldiers : owned)
        if (auto* row = list.add<ExpeditionSoldierItem>(soldiers)) {
            row->setRoom(roomOfWall());
            row->choose(lookUp(chosenBefore, soldiers.soldierId, 0));
            row->changed = [this] { updateArmySelect(); };
        }
    m_isUpdating = false;
    ui.show("m_pTextNoArmyTip", !m_soldiers.size());
    updateArmySelect();
}

std::vector<ExpeditionSoldierItem*> HideSoldierSettingUI::rows() const
{
    std::vector<ExpeditionSoldierItem*> all;
    if (const ListView* list = m_soldiers.view())
        for (Widget* item : list->getItems())
            if (auto* row = dynamic_cast<ExpeditionSoldierItem*>(item)) all.push_back(row);
    return all;
}

int64_t HideSoldierSettingUI::chosen() const
{
    int64_t sum = 0;
    for (const ExpeditionSoldierItem* row : rows())
        sum += row->amount();
    return sum;
}

void HideSoldierSettingUI::updateArmySelect()
{
    if (std::exchange(m_isUpdating, true)) return; // the rows share one room, and tell of each other's limits
    const int64_t room = roomOfWall();
    for (ExpeditionSoldierItem* row : rows())
        row->limit(std::max<int64_t>(0, room - (chosen() - row->amount())));
    m_isUpdating = false;
    ui.text("m_pTextArmy", own, getFormatCount(chosen()), getFormatCount(room));
}

void HideSoldierSettingUI::onBtnPull() // as many as there is room for, or nobody
{
    const auto all = rows();
    std::vector<int64_t> owned;
    for (const ExpeditionSoldierItem* row : all)
        owned.push_back(row->owned());
    const auto shares = CHideSoldierManager::spread(chosen() ? 0 : roomOfWall(), owned);
    m_isUpdating = true; // their limits follow when all have their share
    for (size_t i = 0; i < all.size(); ++i) {
        all[i]->limit(owned[i]);
        all[i]->choose(shares[i]);
    }
    m_isUpdating = false;
    updateArmySelect();
}

void HideSoldierSettingUI::onBtnSetting()
{
    CHideSoldierManager::Soldiers soldiers;
    for (const ExpeditionSoldierItem* row : rows())
        soldiers[row->soldier()] = row->amount();
    if (chosen() < 1) return CSystemTip::showTid("ui_hide_soldier_setting_no_armys");
    patrol().requestPatrol(soldiers);
}
