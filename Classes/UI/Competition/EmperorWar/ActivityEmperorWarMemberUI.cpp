/*
 * Shows one group of the war with a row for each member, and lets its leader change ranks or expel
 * somebody. Opening the screen draws what the manager already holds and asks the server for more;
 * the answers come back as signals of the manager, which redraw head and list together. Rows and
 * menu send requests and change no rank themselves, so what is seen follows the manager's data.
 * The stage, and whether the player is on the battle map, decide which list of members is read and
 * which buttons a row has.
 */
#include "UI/Competition/EmperorWar/ActivityEmperorWarMemberUI.h"

#include "Config/Lord.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

using Stage = SEmperorWarActivityStage;
using War = CEmperorWarActivityManager;

static bool isLeading()
{
    return emperorWar().IsR5(GetMainPlayer()->getQoxID());
}

static uint64_t ownGroup()
{
    return emperorWar().GetSelfWorldBattleGroupSimpInfo().groupId;
}

static bool makeDeputy(uint64_t player) // false: there are enough
{
    // The comma makes this return false after the tip, so that callers neither wait for an answer
    // nor close the menu.
    if (emperorWar().IsR4Full())
        return CMessageBoxMgr::singleton().showTip("champion_war_group_tip_4"), false;
    emperorWar().requestSetAuthority(player, War::kR4);
    return true;
}

// A member

void ActivityEmperorWarMemberCell::show(const SForceMemberInfo& member, int row, EStyle style)
{
    const bool isDeputy = member.authority == War::kR4, isLeader = member.authority == War::kR5;
    const bool isOwn = GetMainPlayer()->isSelf(member.playerId);
    // Rows count from 0 and places from 1: row 0 reads "1".
    ui.plain("m_pIdxTxt", std::to_string(row + 1));
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(member.headId))
        ui.image("m_pImgHead", head->SmallIcon);
    ui.text("m_pTextName", "war_rank_name", member.serverId, member.playerName);
    ui.showLong("m_pTextName");
    ui.text("m_pTextPower", own, getFormatCount(int64_t(member.power)));
    ui.text("m_pTextRank", isLeader ? "force_leader" : isDeputy ? "force_deputy" : "force_member");
    ui.show("m_pTextScore", style == kPoints || style == kForce);
    ui.text("m_pTextScore", own, getFormatCount(emperorWar().GetPersonScore(member.playerId)));
    ui.show("m_pTextState", style == kForce);
    ui.text("m_pTextState", War::isAtWar(member) ? "force_at_war" : "force_at_home");
    // Leaves kSignup and kForce, for a leader looking at somebody else. The three lines below then
    // show at most one button: the menu in kSignup, and in kForce either the step up or, for a
    // deputy, the step down.
    const bool mayChange = style != kOthers && style != kPoints && isLeading() && !isOwn;
    ui.show("m_pOpBtn_1", mayChange && style == kSignup);
    ui.show("m_pBtnUp", mayChange && style == kForce && !isDeputy);
    ui.show("m_pBtnLvDown", mayChange && style == kForce && isDeputy);
    ui.localise("m_pOpBtn_1", "m_pBtnUp", "m_pBtnLvDown");
    // The member is copied into the handler, because the row is drawn from a list that may be gone
    // when the click comes.
    ui.click("m_pOpBtn_1", [member] { showUniqueDialog<ActivityEmperorWarMemberOpMenu>(member); });
    ui.click("m_pBtnUp", [this, id = member.playerId] {
        // Waits only if a request went out; when there are enough deputies no answer would come to
        // end the wait.
        if (makeDeputy(id)) ui.await<CMSG_WORLD_BATTLE_SET_POWER_RETURN>("m_pBtnUp");
    });
    ui.click("m_pBtnLvDown", [this, id = member.playerId] {
        emperorWar().requestSetAuthority(id, War::kMember);
        ui.await<CMSG_WORLD_BATTLE_SET_POWER_RETURN>("m_pBtnLvDown");
    });
    // A click on the player's own row does nothing.
    ui.click("m_pImageButton", [id = member.playerId, server = int(member.serverId), isOwn] {
        if (!isOwn) CUserManager::singleton().requestPlayerInfo(id, server);
    });
}

static void fillMembers(List& list, const War::Members& members, ActivityEmperorWarMemberCell::EStyle style)
{
    Refill rows(list);
    for (int row = 0; const SForceMemberInfo& member : members)
        rows.add<ActivityEmperorWarMemberCell>(member, row++, style);
}

void fillOwnGroup(List& list)
{
    using Cell = ActivityEmperorWarMemberCell;
    // On the battle map the rows come from the force. Otherwise they come from the group, and the
    // stage picks the style: Battle gives kPoints, Apply gives kSignup, and any other stage gives
    // kOthers, which has no points, no state and no rank buttons.
    const auto stage = emperorWar().GetActivityStage().stage;
    if (stage == Stage::Battle && emperorWar().IsInBattleScene())
        return fillMembers(list, emperorWar().GetForceMembers(), Cell::kForce);
    const auto members = emperorWar().GetGroupAllMemmbers(ownGroup());
    fillMembers(
        list, members,
        stage == Stage::Battle      ? Cell::kPoints
            : stage == Stage::Apply ? Cell::kSignup
                                    : Cell::kOthers);
}

// The menu

void ActivityEmperorWarMemberOpMenu::bindController()
{
    ui.localise("m_pMakeR5Text", "m_pMakeR4Text", "m_pMakeR0Text", "m_pExpelText", "m_pTextApplyContent");
    ui.click("m_pMakeR5Btn", [this] {
        // The handler takes the id by value, since groupsChanged may replace data while the
        // question stands, and it finds the menu through _getDialog instead of keeping this.
        CMessageBoxMgr::singleton().showConfirm(
            {.text = "champion_war_group_tip_2", .stands = whileOpen<ActivityEmperorWarMemberOpMenu>()},
            [id = data.playerId] {
                emperorWar().requestSetAuthority(id, War::kR5);
                _getDialog()->closeUI();
            });
    });
    // If there are enough deputies the menu stays open, so the leader can choose something else.
    ui.click("m_pMakeR4Btn", [this] {
        if (makeDeputy(data.playerId)) closeUI();
    });
    ui.click("m_pMakeR0Btn", [this] {
        emperorWar().requestSetAuthority(data.playerId, War::kMember);
        closeUI();
    });
    ui.click("m_pExpelBtn", [this] {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = {"guild_msg_except_check", data.playerName},
             .stands = whileOpen<ActivityEmperorWarMemberOpMenu>()},
            [id = data.playerId] {
                emperorWar().requestKickMember(id);
                _getDialog()->closeUI();
            });
    });
    // Rows offer this menu in the style kSignup alone, so it does not outlive the stage.
    listen(emperorWar().stageBegan, [this] { closeUI(); });
    listen(emperorWar().groupsChanged, [this] { // he may have left, or have another rank
        const auto members = emperorWar().GetGroupAllMemmbers(ownGroup());
        // Without this an empty list would look as if the member had left, and the menu would
        // close.
        if (members.empty()) return; // after a new login, until they are told again
        const auto present = std::ranges::find(members, data.playerId, &SForceMemberInfo::playerId);
        // Also closes when the player himself no longer leads, for then none of the buttons
        // applies.
        if (present == members.end() || !isLeading()) return closeUI();
        // Stores the new state before drawing it: the handlers read data at the click, and present
        // points into a list that ends with this call.
        initData(data = *present);
    });
}

// Also redraws an open menu after a change of rank, so both buttons are set each time: a deputy
// can be made a plain member, and anybody else a deputy.
void ActivityEmperorWarMemberOpMenu::initData(const SForceMemberInfo& member)
{
    const bool isDeputy = member.authority == War::kR4;
    ui.plain("m_pTextName", member.playerName);
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(member.headId))
        ui.image("m_pImageFigure", head->SmallIcon);
    ui.text("m_pBMFontLabelLv", isDeputy ? "force_deputy" : "force_member");
    ui.show("m_pMakeR4Btn", !isDeputy);
    ui.show("m_pMakeR0Btn", isDeputy);
}

// The screen

void showGroupHead(Controls& ui, uint64_t id)
{
    const bool isForming = emperorWar().GetActivityStage().stage == Stage::Apply;
    const auto* group = emperorWar().GetWorldBattleGroupSimpInfo(id);
    const auto* told = emperorWar().GetGroupScoreRankInfo(id);
    const bool isOwn = id == ownGroup(); // the ranking may not name it
    // The own group's points and place come from its own score data, another's from the ranking. A
    // ranked group with 900 points in place 4 gives {900, 0, 4}; one the ranking does not name
    // gets the default values.
    const auto place = isOwn ? emperorWar().GetSoreData(War::Group)
        : told               ? SEmperorWarSoreData{told->score, 0, int(told->rank)}
                             : SEmperorWarSoreData();
    // An unknown group has its name hidden, and its members and power count as 0 below.
    ui.show("m_pTextName", group);
    ui.text("m_pTextName", own, group ? group->shortName : "", group ? group->groupName : "");
    ui.show("m_pTextMemberCount", isForming);
    ui.show("m_pTextBattlePower", isForming);
    ui.show("m_pScoreText", !isForming);
    ui.show("m_pRankText", !isForming);
    ui.text("m_pTextMemberCount", own, group ? group->memberCount : 0, War::getGroupSize());
    ui.text("m_pTextBattlePower", own, FormateNumber(int64_t(group ? group->power : 0)));
    ui.text("m_pScoreText", own, getFormatCount(place.score));
    ui.text("m_pRankText", own, place.rank);
}

void ActivityEmperorWarMemberUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextDesc0");
    // Head and list draw on several answers that may come in any order, so each of these signals
    // redraws the whole page.
    for (auto* signal :
         {&emperorWar().groupsChanged, &emperorWar().forceChanged, &emperorWar().ranksCame,
          &emperorWar().scoresCame})
        listen(*signal, [this] { UpdatePageData(); });
    // The battle needs other data, so it is asked for again; at any other new stage the screen
    // closes.
    listen(emperorWar().stageBegan, [this] { // as the groups do
        emperorWar().GetActivityStage().stage == Stage::Battle ? request() : closeUI();
    });
}

void ActivityEmperorWarMemberUI::initData(const uint64_t&)
{
    askServer(*this, [this] { request(); });
    // Draws at once what is already known, so the head does not wait for the answer.
    UpdatePageData();
}

void ActivityEmperorWarMemberUI::request()
{
    if (emperorWar().GetActivityStage().stage == Stage::Battle) {
        // Both are needed, as showGroupHead takes the own group's place from the score data and
        // another's from the ranking.
        emperorWar().requestWorldBattleGroupRank();
        emperorWar().requestWorldBattleScoreData();
    }
    const bool isOwn = data == ownGroup();
    // Matches the source that fillOwnGroup reads on the battle map. Each branch waits for the
    // answer to its own request; waiting for the other's would leave the list waiting.
    if (isOwn && emperorWar().IsInBattleScene()) {
        emperorWar().requestWorldBattleForceMember();
        ui.await<CMSG_SYNC_FORCE_POWER_INFO_RETURN>("m_pListView");
    } else {
        emperorWar().requestGroupMembers(data);
        ui.await<CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN>("m_pListView");
    }
}

void ActivityEmperorWarMemberUI::UpdatePageData()
{
    showGroupHead(ui, data);
    // Another group is drawn as kOthers at every stage, so its rows never offer a change of rank.
    if (data == ownGroup())
        fillOwnGroup(m_members);
    else
        fillMembers(m_members, emperorWar().GetGroupAllMemmbers(data), ActivityEmperorWarMemberCell::kOthers);
}
