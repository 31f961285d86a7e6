#include "UI/Competition/EmperorWar/ActivityEmperorWarGroupUI.h"

#include "Config/Xml/EmperorWar.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarMemberUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/KingdomMapView.h"

using Stage = SEmperorWarActivityStage;
using War = CEmperorWarActivityManager;

static bool isForming()
{
    return emperorWar().GetActivityStage().stage == Stage::Apply;
}

void ActivityEmperorWarGroupCell::show(const SWorldBattleGroupSimpInfo& group)
{
    const auto* place = emperorWar().GetGroupScoreRankInfo(group.groupId);
    const bool isBattle = emperorWar().GetActivityStage().stage == Stage::Battle;
    ui.text("m_pTextName", own, group.shortName, group.groupName);
    if (group.leaderName.empty())
        ui.text("m_pLeaderText", "champion_war_group_no_leader");
    else
        ui.text("m_pLeaderText", own, group.serverId, group.shortName, group.leaderName);
    if (Node* flag = ui.find(Name<>("m_pFlagNode"))) {
        flag->removeAllChildren();
        LeagueFlagCell::create(int(group.flagId), flag);
    }
    ui.show("m_pScoreLab", isBattle);
    ui.show("m_pTextMemberCount", !isBattle);
    ui.show("m_pTextBattlePower", !isBattle);
    ui.text("m_pScoreLab", own, getFormatCount(place ? place->score : 0));
    ui.text("m_pTextMemberCount", own, group.memberCount, War::getGroupSize());
    ui.text("m_pTextBattlePower", own, FormateNumber(int64_t(group.power)));
    ui.show("m_pJoinBtn", isForming() && emperorWar().IsRegisterAndNotJoinForce());
    ui.allow("m_pJoinBtn", int(group.memberCount) < War::getGroupSize());
    ui.localise("m_pJoinBtn");
    ui.click("m_pJoinBtn", [id = group.groupId] {
        emperorWar().requestJoinGroup(id);
        if (auto* screen = ActivityEmperorWarGroupUI::_getDialog()) screen->closeUI();
    });
    ui.click("m_pImageProps", [id = group.groupId] { showUniqueDialog<ActivityEmperorWarMemberUI>(id); });
}

void ActivityEmperorWarGroupUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pLeaveBtn", "m_pTextEmpty");
    ui.click("m_pLeaveBtn", [this] { leaveGroup(); });
    for (auto* signal :
         {&emperorWar().groupsChanged, &emperorWar().forceChanged, &emperorWar().ranksCame,
          &emperorWar().scoresCame})
        listen(*signal, [this] { UpdatePageData(); });
    listen(emperorWar().stageBegan, [this] { // who waits for the battle stays
        emperorWar().GetActivityStage().stage == Stage::Battle ? request() : closeUI();
    });
}

void ActivityEmperorWarGroupUI::initData(const int& tab)
{
    m_tabs.choose(tab ? kAll : kMine);
}

void ActivityEmperorWarGroupUI::request()
{
    askServer(*this, [this] {
        const uint64_t group = emperorWar().GetSelfWorldBattleGroupSimpInfo().groupId;
        if (emperorWar().GetActivityStage().stage == Stage::Battle) {
            emperorWar().requestWorldBattleGroupRank();
            emperorWar().requestWorldBattlePlayerRank();
            emperorWar().requestWorldBattleScoreData();
        }
        if (m_tabs.current() == kAll) {
            emperorWar().requestAllGroupInfo();
            ui.await<CMSG_WORLD_BATTLE_GROUP_INFO_RETURN>("m_pGroupListView");
        } else if (emperorWar().IsInBattleScene()) {
            emperorWar().requestWorldBattleForceMember();
            ui.await<CMSG_SYNC_FORCE_POWER_INFO_RETURN>("m_pMemListView");
        } else if (group) {
            emperorWar().requestGroupMembers(group);
            ui.await<CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN>("m_pMemListView");
        }
    });
    UpdatePageData();
}

void ActivityEmperorWarGroupUI::UpdatePageData()
{
    updatePanelTipStatus();
    const uint64_t group = emperorWar().GetSelfWorldBattleGroupSimpInfo().groupId;
    if (m_tabs.current() == kAll)
        return m_groups.fill<ActivityEmperorWarGroupCell>(emperorWar().GetAllGroups());
    ui.show("m_pTextEmpty", !group);
    ui.show("m_pPanelMine", group);
    if (!group) return;
    showGroupHead(ui, group);
    ui.show("m_pLeaveBtn", isForming());
    fillOwnGroup(m_members);
}

void ActivityEmperorWarGroupUI::updatePanelTipStatus()
{
    const auto* rules = World_champion_eventXml::singleton().getCellByIndex(0);
    constexpr int kUsualSec = 10; // where the server hasn't told the next time
    int64_t left = emperorWar().GetLastForcePowerNextUpdateTime() - SSTimer::getServerTime();
    if (left <= 0) left = rules ? rules->ForceLeaderRefreshTime : kUsualSec;
    const bool isCounted = m_tabs.current() == kMine && emperorWar().IsInBattleScene();
    const auto& group = emperorWar().GetSelfWorldBattleGroupSimpInfo();
    const bool isMine = m_tabs.current() == kMine;
    ui.show("m_pTextTip_1", isCounted || (isForming() && (!isMine || group.groupId)));
    if (isCounted)
        ui.countdown("m_pTextTip_1", "champion_war_event_force_page_tip_1", left, [this] { request(); });
    else if (isMine)
        ui.text("m_pTextTip_1", "champion_war_group_own", group.shortName);
    else
        ui.text("m_pTextTip_1", "champion_war_group_tip_7", rules ? rules->GroupNumLimit : 0);
}

void ActivityEmperorWarGroupUI::leaveGroup()
{
    const auto& group = emperorWar().GetSelfWorldBattleGroupSimpInfo();
    if (emperorWar().IsR5(GetMainPlayer()->getQoxID()) && group.memberCount > 1)
        return (void) CMessageBoxMgr::singleton().showTip("champion_war_group_tip_5");
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "champion_war_group_tip_3",
         .stands = unchanged([] { return emperorWar().GetSelfWorldBattleGroupSimpInfo().groupId; })},
        [] {
            emperorWar().requestLeaveGroup();
            if (_getDialog()) _getDialog()->m_tabs.choose(kAll);
        });
}

static const HudButton s_group(
    "m_pChampionDetail",
    [] {
        return KingdomMapView::singleton().isOpen() &&
            (emperorWar().IsInBattleScene() || emperorWar().IsInViewStatus());
    },
    [] {
        const bool isInGroup = emperorWar().GetSelfWorldBattleGroupSimpInfo().groupId;
        showUniqueDialog<ActivityEmperorWarGroupUI>(
            isInGroup ? ActivityEmperorWarGroupUI::kMine : ActivityEmperorWarGroupUI::kAll);
    });
