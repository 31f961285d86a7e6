#include "UI/Empire/EmpireRewardUI.h"

#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Xml/EmperorWar.h"
#include "Logic/EffectSum.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/Empire/CEmpireRewardManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/KingdomMapView.h"

static CEmpireRewardManager& rewards()
{
    return CEmpireRewardManager::singleton();
}
static std::string nameOfItem(int item)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    return row ? tr(row->NameID) : "";
}

// Rewards

static void give(int item)
{
    const auto& wars = CEmpireBattleManager::singleton();
    if (wars.isFighting()) return showTip({.textId = "msg_empire_reward_fail_war"});
    if (!wars.isKing()) return showTip({.textId = "msg_empire_reward_fail_power"});
    showUniqueDialog<CEmpireMemberUI>(item);
}

void EmpireRewardCell::show(const KingRewardInfo& reward)
{
    ui.localise("m_pButtonReward", "m_pButtonView");
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pBagRoot")))) {
        if (cell->getItemID() != reward.itemId) cell->setItemID(reward.itemId);
        cell->setItemCount(reward.remainingCount);
        cell->setClickEnabled(true);
    }
    ui.text("m_pTextName", own, nameOfItem(reward.itemId));
    ui.text("m_pTextDes", describeItem(reward.itemId));
    const auto& wars = CEmpireBattleManager::singleton();
    ui.show("m_pButtonReward", reward.remainingCount > 0 && wars.isKing() && !wars.isFighting());
    ui.click("m_pButtonReward", [item = reward.itemId] { give(item); });
    ui.click("m_pButtonView", [receivers = reward.receivers] {
        showUniqueDialog<EmpireRewardRecordUI>(receivers);
    });
}

void EmpireRewardUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextNullTip");
}

void EmpireRewardUI::initData(const NoData&)
{
    follow(*this, [this] { refreshUI(); });
    askServer(*this, [this] {
        rewards().requestRewardInfo();
        ui.await<CMSG_KING_REWARD_INFO_RETURN>("m_pListViewAll");
    });
}

void EmpireRewardUI::refreshUI()
{
    std::vector<KingRewardInfo> shown;
    for (const NumberValue& offered : CGlobalConfig::singleton().DominionAction.KingReward)
        if (const auto* reward = rewards().getRewardInfoByItemID(offered.id)) shown.push_back(*reward);
    refill<EmpireRewardCell>(m_rewards, shown);
    ui.showNone("m_pTextNullTip", shown.empty(), "m_pListViewAll");
}

void EmpireRewardRecordUI::initData(const std::vector<KingRewardPlayer>& receivers)
{
    ui.show("m_pTextNullTip", receivers.empty());
    m_receivers.fill(receivers);
}

// Who gets it

CEmpireMemberUI::CEmpireMemberUI()
    : UniqueDialog({.layout = "ui/empire_member.csb", .level = 11, .directClose = true, .bottomMargin = 0}),
      m_list(ui, "m_pListView", [this](const SLeagueMemberInfo& member) { onMemberClicked(member); })
{
}

void CEmpireMemberUI::bindController()
{
    ui.localise("m_pTextSelect");
    listen(leagues().left, [this] { closeUI(); });
    listen(leagues().membersChanged, [this] { initData(data); });
}

void CEmpireMemberUI::initData(const int& item)
{
    std::vector<SLeagueMemberInfo> members;
    for (const auto& [id, member] : leagues().getMembers())
        if (member.memberRank > LeagueDataManager::kApplicant) members.push_back(member);
    sortForList(members);
    LeagueMemberBaseUI::Options options;
    options.isRewarded = [item](uint64_t player) { return rewards().isMemberRewarded(player, item); };
    m_list.initDataFromInfo(std::move(members), leagues().getLeague().advisers, options);
}

void CEmpireMemberUI::onMemberClicked(const SLeagueMemberInfo& member) const
{
    if (rewards().isMemberRewarded(member.playerId, data))
        return showTip({.textId = "msg_empire_reward_fail_repeat"});
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"msg_empire_reward_comfirm", nameOfItem(data), member.playerName},
         .stands = [item = data,
                    player = member.playerId] { return !rewards().isMemberRewarded(player, item); },
         .buttonText = "item_pop_btn_01"},
        [item = data, player = member.playerId] {
            rewards().requestRewardToMember(item, player);
            if (auto* screen = _getDialog()) screen->closeUI();
        });
}

// The emperor

void EmpireBuffInfoUI::initControls()
{
    std::vector<EffectSum::Line> lines;
    for (const auto* row : World_champion_event_leaderXml::singleton().getDataArr())
        lines.push_back({tr(row->TID), tr("emperor_buff_value", row->Value / 100)});
    m_effects.fill<EffectLineCell>(lines);
    fitToWidth(m_effects);
}

static const HudButton s_luck(
    "m_pBtnEmperorBuf",
    [] { return KingdomMapView::singleton().isOpen() && LeagueDataManager::singleton().isInBattleMap(); },
    [] { showUniqueDialog<EmpireBuffInfoUI>(); });
