#include "UI/Competition/EmperorWar/ActivityEmperorWarApplyUI.h"

#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/PlayerDisplay.h"
#include "Protocol/Map/MapMsg.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarGroupUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarRankUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarRewardUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarScoreUI.h"
#include "UI/Competition/WarCells.h"
#include "UI/Empire/EmperorHonourUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Map/MapWays.h"
#include "UI/Store/CGiftPackPopUI.h"
#include "UI/Store/CRechargeFullUI.h"

using Stage = SEmperorWarActivityStage;
using War = CEmperorWarActivityManager;

void ActivityEmperorWarApplyUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pDesctText", "m_pApplyCondTitleTxt", "m_pCancelTipText", "m_pLeaveTipText",
        "m_pMarchTipTxt", "m_pJoinTeamTipText", "m_pCannotEnterTipText");
    ui.localise(
        "m_pApplyBtn", "m_pActvDestBtn", "m_pRewardBtn", "m_pRankBtn", "m_pEmperorHonourBtn", "m_pEnterBtn",
        "m_pLeaveBtn", "m_pViewBtn", "m_pBattleDataBtn1", "m_pBattleDataBtn2", "m_pViewTeamBtn",
        "m_pJoinTeamBtn", "m_pApplyCond4False");
    ui.click("m_pActvDestBtn", [] { showUniqueDialog<ActivityEmperorWarScoreUI>(); });
    ui.click("m_pRewardBtn", [] { showUniqueDialog<ActivityEmperorWarRewardUI>(); });
    ui.click("m_pRankBtn", [] { showUniqueDialog<ActivityEmperorWarRankUI>(); });
    ui.click("m_pEmperorHonourBtn", [] { showUniqueDialog<EmperorHonourUI>(); });
    ui.click("m_pViewTeamBtn", [] {
        showUniqueDialog<ActivityEmperorWarGroupUI>(ActivityEmperorWarGroupUI::kMine);
    });
    for (const char* button : {"m_pJoinTeamBtn", "m_pBattleDataBtn2"})
        ui.click(
            button, [] { showUniqueDialog<ActivityEmperorWarGroupUI>(ActivityEmperorWarGroupUI::kAll); });
    ui.click("m_pBattleDataBtn1", [] {
        showUniqueDialog<ActivityEmperorWarGroupUI>(ActivityEmperorWarGroupUI::kMine);
    });
    ui.click("m_pApplyCond4False", [] {
        showUniqueDialog<CGiftPackPopUI>({CGlobalConfig::singleton().EmperorPack.PackType});
    });
    ui.click("m_pApplyBtn", [] {
        ask(emperorWar().whyNotSignUp(), [] { emperorWar().requestWorldBattleSignupNew(); });
    });
    ui.click("m_pEnterBtn", [] {
        ask(emperorWar().whyNotEnter(), [] { emperorWar().requestEnterBattleField(); });
    });
    ui.click("m_pViewBtn", [] {
        ask(emperorWar().whyNotView(), [] { emperorWar().requestWorldBattleEnterViewRequest(); });
    });
    ui.click("m_pLeaveBtn", [this] { leave(); });
    listen(emperorWar().stageBegan, [] { emperorWar().requestWorldBattleScoreData(); });
}

void ActivityEmperorWarApplyUI::initControls()
{
    CRechargeSoldierIcon::place(ui.find(Name<>("m_pPanelBuySoldier")), War::GetEmperorActivityId());
    follow(*this, [this] { UpdatePageData(); });
    askServer(*this, [this] {
        emperorWar().requestWorldBattleSignupCondition();
        ui.await<War::Signup>("m_pPanelStage");
        if (emperorWar().IsNowJoinBattlingStage()) emperorWar().requestWorldBattleScoreData();
    });
}

void ActivityEmperorWarApplyUI::UpdatePageData()
{
    const Stage stage = emperorWar().GetActivityStage();
    if (stage.stage == Stage::Closed) return closeUI();
    static constexpr const char* kNames[] = {
        "league_war_sign_up", "league_war_matching", "league_war_battle"};
    showStages(ui, {std::begin(kNames), std::end(kNames)}, stage.stage - Stage::Apply);
    const int64_t left = stage.end - SSTimer::getServerTime(),
                  untilPreparation = left - War::getPreparationSec();
    const bool isPreparing = stage.stage == Stage::Matching && untilPreparation <= 0;
    ui.text(
        "m_pStageTxt",
        isPreparing                         ? "champion_war_event_preparing"
            : stage.stage == Stage::Cooling ? "champion_war_event_cooling"
                                            : kNames[stage.stage - Stage::Apply]);
    const bool isMatching = stage.stage == Stage::Matching && !isPreparing;
    ui.countdown("m_pTimeTxt", own, isMatching ? untilPreparation : left, {});
    const NumberValue crown = emperorWar().GetEmperorRewardInfo();
    if (crown.id) {
        const RewardInfo reward{RewardInfo::Item, crown.id};
        showRewards(ui.find(Name<>("m_pRewardItemNd_1")), {reward}, {.side = 88});
        ui.text("Text_37", own, lookOf(reward).name);
    }

    const bool isSignedUp = emperorWar().GetActivitySignupConditionInfo().signedUp;
    const bool isBattle = stage.stage == Stage::Battle;
    const bool mayFight =
        isSignedUp && (emperorWar().IsInBattleScene() || !emperorWar().GetAlreadyEnterBattleTimes());
    ui.show("m_pCoolingPanel", stage.stage == Stage::Cooling);
    ui.showNone("m_pCondPnael", stage.stage == Stage::Apply && !isSignedUp, "m_pPanelStage");
    ui.show("m_pChoiceTeamPanel", stage.stage == Stage::Apply && isSignedUp);
    ui.show("m_pMarchingPanel", stage.stage == Stage::Matching);
    ui.show("m_pRuningPanel", isBattle && mayFight);
    ui.showNone("m_pNoJoinPanel", isBattle && !mayFight, "m_pPanelStage");
    if (stage.stage == Stage::Apply) isSignedUp ? showChoiceTeamPanel() : showApplyPanel();
    if (isBattle) mayFight ? showRunningPanel() : showNoJoinPanel();
}

void ActivityEmperorWarApplyUI::showApplyPanel()
{
    const struct {
        War::Condition condition;
        int number;
    } conditions[] = {{War::kCastle, 1}, {War::kPlaces, 3}, {War::kTicket, 4}};
    bool areMet = true;
    for (const auto& [condition, number] : conditions) {
        const auto state = emperorWar().getCondition(condition);
        const std::string id =
            std::string(numbered("champion_war_event_requiment_%d_", number)) + (state.isMet ? "2" : "3");
        ui.show(numbered("m_pApplyCond%dTrue", number), state.isMet);
        ui.show(numbered("m_pApplyCond%dFalse", number), !state.isMet);
        if (condition == War::kCastle)
            ui.text("m_pApplyCond1Txt", id, state.needed);
        else
            ui.text(numbered("m_pApplyCond%dTxt", number), id, state.value, state.needed);
        areMet = areMet && state.isMet;
    }
    ui.allow("m_pApplyBtn", areMet);
}

void ActivityEmperorWarApplyUI::showChoiceTeamPanel()
{
    const auto& group = emperorWar().GetSelfWorldBattleGroupSimpInfo();
    ui.show("m_pJoinTeamBtn", !group.groupId);
    ui.show("m_pJoinTeamTipText", !group.groupId);
    ui.show("m_pViewTeamBtn", group.groupId);
    ui.show("m_pTemaInfoListView", group.groupId);
    if (!group.groupId) return;
    ui.text("m_pTeamNameTxt", own, group.shortName, group.groupName);
    ui.text("m_pTeamLeaderTxt", own, group.serverId, group.shortName, group.leaderName);
    ui.text("m_pMemberCountTxt", own, group.memberCount, War::getGroupSize());
    ui.text("m_pTeamPowerTxt", own, FormateNumber(int64_t(group.power)));
}

void ActivityEmperorWarApplyUI::showRunningPanel()
{
    const bool isThere = emperorWar().IsInBattleScene();
    ui.show("m_pLeaveBtn", isThere);
    ui.show("m_pLeaveTipText", isThere);
    ui.show("m_pEnterBtn", !isThere);
    ui.text("m_pTeamScoreTxt", own, getFormatCount(emperorWar().GetSoreData(War::Group).score));
    ui.text("m_pPersonScoreTxt", own, getFormatCount(emperorWar().GetSoreData(War::Personal).score));
}

void ActivityEmperorWarApplyUI::showNoJoinPanel()
{
    ui.show("m_pCannotEnterTipText", emperorWar().GetActivitySignupConditionInfo().signedUp);
    ui.allow("m_pViewBtn", !emperorWar().IsInViewStatus());
}

void ActivityEmperorWarApplyUI::ask(const std::optional<STip>& whyNot, const std::function<void()>& request)
{
    if (!whyNot) return request();
    CMessageBoxMgr::singleton().showTip(
        FilledText(whyNot->textId, {whyNot->values.begin(), whyNot->values.end()}));
}

void ActivityEmperorWarApplyUI::leave()
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "champion_war_event_cannot_enter_tip",
         .stands = [] { return emperorWar().IsInBattleScene(); },
         .buttonText = "item_pop_btn_01"},
        [] {
            if (const auto why = emperorWar().whyNotLeave())
                CMessageBoxMgr::singleton().showTip(FilledText(why->textId), CMessageBoxMgr::Boxes::Another);
            else
                emperorWar().requestLeaveBattleField();
        });
}

static const EventScreen s_emperorWar(
    [](unsigned event) { return event && event == War::GetEmperorActivityId(); },
    [](unsigned) {
        showUniqueDialog<ActivityEmperorWarApplyUI>();
        const int page = firstEventPage();
        if (page == 1) showUniqueDialog<ActivityEmperorWarScoreUI>();
        if (page == 2) showUniqueDialog<ActivityEmperorWarRewardUI>();
        if (page == 3) showUniqueDialog<ActivityEmperorWarRankUI>();
    });

static const Opener s_view([](ScreenOpeners& open) {
    const auto lookOn = [] {
        const auto& cities = CDominionConfig::singleton().getAllConfig(BattleMapVisit::EmperorWar);
        if (!cities.empty()) goToPlace(placeOf(cities.begin()->second));
    };
    open.listen(emperorWar().viewBegan, whileThere(lookOn));
    open.listen(emperorWar().viewEnded, [] { CSystemTip::showTid("lord_war_event_msg_8"); });
});
