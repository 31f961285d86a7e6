/*
 * Drives the shared part of a war's main page: it turns the current stage and the player's
 * standing into panels, buttons and a countdown. The owner calls bind once to wire the controls,
 * open to ask the server for the standing, and refresh to redraw from what the war then holds. A
 * new stage leads back to open. Nothing in this class calls refresh; that is left to the owner,
 * whose own callback runs at the end of each full redraw.
 */
#include "UI/Competition/LeagueWar/LeagueWarPage.h"

#include "Config/Xml/LordWar.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Protocol/Map/MapMsg.h"
#include "UI/Competition/LeagueWar/ActivityOverlordRank.h"
#include "UI/Competition/LeagueWar/ActivityOverlordRewardUI.h"
#include "UI/Competition/LeagueWar/ActivityOverlordScoreUI.h"
#include "UI/Competition/WarCells.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

using LeagueWarStage = SOverlordActivityStage;

static void tell(const STip& why)
{
    CMessageBoxMgr::singleton().showTip(FilledText(why.textId, {why.values.begin(), why.values.end()}));
}

LeagueWar& LeagueWarPage::war() const
{
    return OverlordBuffWarManager::getInstance(m_kind);
}

void LeagueWarPage::bind(std::function<void()> refreshed)
{
    // Whether a callback is given also changes showBattle, which then leaves the state of the
    // enter button to it.
    m_refreshed = std::move(refreshed);
    ui.localise(
        "m_pTextTitle", "m_pDesctText", "m_pApplyCondTitleTxt", "m_pCancelTipText", "m_pSingedTipText",
        "m_pMarchTipTxt", "m_pApplyCond3Txt", "m_pApplyBtn", "m_pCancelApplyBtn", "m_pActvDestBtn",
        "m_pRewardBtn", "m_pRankBtn", "m_pLeaveBtn");
    const auto* rules = Lord_war_eventXml::singleton().getCellByIndex(0);
    ui.text("m_pApplyCond1Txt", own, rules ? rules->NeedGuildRank : 0);
    ui.text("m_pApplyCond2Txt", own, rules ? rules->NeedMemberNum : 0);
    ui.click("m_pApplyBtn", [this] { war().requestSignUp(true); });
    ui.click("m_pCancelApplyBtn", [this] { war().requestSignUp(false); });
    ui.click("m_pEnterBtn", [this] { enter(); });
    ui.click("m_pLeaveBtn", [this] { leave(); });
    ui.click("m_pActvDestBtn", [this] { jumpToSpecPage(1); });
    ui.click("m_pRewardBtn", [this] { jumpToSpecPage(2); });
    ui.click("m_pRankBtn", [this] { jumpToSpecPage(3); });
    listen(war().stageBegan, [this] { open(); });
}

void LeagueWarPage::jumpToSpecPage(int page) const
{
    // A number other than 1 to 3 opens nothing.
    if (page == 1) showUniqueDialog<ActivityOverlordScoreUI>(m_kind);
    if (page == 2) showUniqueDialog<ActivityOverlordRewardUI>(m_kind);
    if (page == 3) showUniqueDialog<ActivityOverlordRank>(m_kind);
}

void LeagueWarPage::open()
{
    // The standing belongs to a league member, so without a league neither the request nor the
    // wait begins.
    if (!LeagueDataManager::singleton().isSelfInLeague()) return;
    war().requestOverlordActivityData();
    ui.await<LeagueWar::View>("m_pPanelStage");
}

void LeagueWarPage::refresh()
{
    const LeagueWarStage stage = war().GetOverlordActivityStage();
    // Leaves before stage - 1 is used as an index into the three names; it also skips the owner's
    // callback, as the screen is closing.
    if (stage.stage == LeagueWarStage::Closed) return m_screen.closeUI();
    static constexpr const char* kNames[] = {
        "league_war_sign_up", "league_war_matching", "league_war_battle"};
    showStages(ui, {std::begin(kNames), std::end(kNames)}, stage.stage - 1);
    ui.countdown("m_pTimeTxt", own, stage.end - SSTimer::getServerTime(), {}); // the next stage tells itself
    ui.text("m_pStageTxt", kNames[stage.stage - 1]);

    // In battle, being matched is enough, and so is standing on the battle map. In the other
    // stages only isMatch decides.
    const bool takesPart = stage.stage == LeagueWarStage::Battle
        ? war().GetOverlordActivityInfo().matched || war().IsInBattleScene() // he can go home
        : war().isMatch();
    const bool signsUp = stage.stage == LeagueWarStage::SignUp;
    // One panel fits each case: while signing up, the conditions or the cancel tip, depending on
    // isSignUp; later the matching or battle panel for those who take part, and the no-join panel
    // for the rest.
    ui.showNone("m_pCondPnael", signsUp && !war().isSignUp(), "m_pPanelStage");
    ui.show("m_pCancelTipPanel", signsUp && war().isSignUp());
    ui.show("m_pMarchingPanel", stage.stage == LeagueWarStage::Matching && takesPart);
    ui.show("m_pRuningPanel", stage.stage == LeagueWarStage::Battle && takesPart);
    ui.showNone("m_pNoJoinPanel", !signsUp && !takesPart, "m_pPanelStage");
    const bool hasLeague = LeagueDataManager::singleton().isSelfInLeague();
    ui.text("m_pNoJoinTipTxt", hasLeague ? own : Tid("lord_war_event_no_league"));
    if (signsUp) showSignUp();
    if (stage.stage == LeagueWarStage::Battle && takesPart) showBattle();
    ui.allow("m_pRankBtn", war().mayLookAtRanks());
    ui.allow("m_pRewardBtn", war().mayLookAtRewards());
    // The mark on the reward button needs both: the rewards may be looked at and there is
    // something to claim.
    ui.show("m_pImgCrcle", war().mayLookAtRewards() && war().canClaimReward());
    if (m_refreshed) m_refreshed();
}

void LeagueWarPage::showSignUp()
{
    const auto* rules = Lord_war_eventXml::singleton().getCellByIndex(0);
    const auto& league = LeagueDataManager::singleton();
    const bool isIn = league.isSelfInLeague();
    // The order matches m_pApplyCond1 to m_pApplyCond3. Without a league, isIn ends the first two
    // early, so getLeague is not asked. With NeedMemberNum at 20, a league of 20 passes and one of
    // 19 fails; a missing table row fails too.
    const bool conditions[] = {
        isIn && war().GetOverlordActivityInfo().conditionMet,
        isIn && rules && int(league.getLeague().memberCount) >= rules->NeedMemberNum, LeagueWar::mayDecide()};
    for (int i = 0; i < 3; ++i) {
        ui.show(numbered("m_pApplyCond%dTrue", i + 1), conditions[i]);
        ui.show(numbered("m_pApplyCond%dFalse", i + 1), !conditions[i]);
    }
    // Applying needs the war's consent as well as the right to decide; cancelling needs only that
    // right.
    ui.allow("m_pApplyBtn", war().mayTakePart() && LeagueWar::mayDecide());
    ui.allow("m_pCancelApplyBtn", LeagueWar::mayDecide());
}

void LeagueWarPage::showBattle()
{
    const auto* rules = Lord_war_eventXml::singleton().getCellByIndex(0);
    const bool isThere = war().IsInBattleScene();
    ui.show("m_pLeaveBtn", isThere);
    ui.show("m_pEnterBtn", !isThere);
    ui.text("m_pEnterBtn", own, war().getJoinsLeft(), rules ? rules->JoinTimes : 0);
    // With a callback set, the button is left alone here, because the callback runs after this and
    // decides.
    if (!m_refreshed) ui.allow("m_pEnterBtn", war().getJoinsLeft() > 0); // else the page knows
}

void LeagueWarPage::enter()
{
    // A known obstacle is told to the player at once, and no request is sent.
    if (const auto why = war().whyNotEnter()) return tell(*why);
    war().requestEnterBattleField();
}

void LeagueWarPage::leave()
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "lord_war_event_msg_9",
         .stands = [] { return BattleMapVisit::isOn(BattleMapVisit::LeagueWar); },
         .buttonText = "item_pop_btn_01"},
        [kind = m_kind] {
            if (const auto why = LeagueWar::whyNotLeave()) return tell(*why);
            OverlordBuffWarManager::getInstance(kind).requestLeaveBattleField();
        },
        CMessageBoxMgr::Boxes::Another);
}
