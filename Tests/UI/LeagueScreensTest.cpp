/*
 * Opens league, rally, dominion, gift and shop screens against a scripted server and checks what
 * the player would see or what the client sends. In the usual path a test pushes a message, run()
 * lets it reach managers and screens, and Probe reads or clicks widgets by their layout names.
 * Handlers set with server.on or server.once replace the answer to a query; an empty one leaves
 * the query open, which is how the states before an answer are held still. Managers, the main
 * player, the tips and the log behind server.sent() are shared within a test, so the order of
 * messages, openings and log readings matters. Tests on LeagueScreens start inside a league, while
 * those on ScreenTest call enterSample() themselves.
 */
#include "Config/Dominion.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/CLoadingManager.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/GameReloadManager.h"
#include "Logic/League/GarrisonManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Protocol/League/LeagueStatusMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/RankMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/LeagueSamples.h"
#include "UI/Chat/ChatMenus.h"
#include "UI/Chat/ChatPopMenuUI.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Dominion/CDominionPlaceCell.h"
#include "UI/Dominion/DominionBuildingVewUI.h"
#include "UI/Dominion/DominionDefenceUI.h"
#include "UI/Dominion/DominionInfomationShareUI.h"
#include "UI/Empire/EmpireBattle.h"
#include "UI/Empire/EmpireRewardUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/Rewards/TaskTipAttributeCell.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Friends/GuildContributionRankUI.h"
#include "UI/Friends/RankUI.h"
#include "UI/League/CLeagueDonateUI.h"
#include "UI/League/CLeagueGiftUI.h"
#include "UI/League/CLeagueShopUI.h"
#include "UI/League/CLeagueTechUI.h"
#include "UI/League/LeagueDominionInfoUI.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/League/LeagueFlagChangeUI.h"
#include "UI/League/LeagueInfoChangeUI.h"
#include "UI/League/LeagueInfoUI.h"
#include "UI/League/LeagueInviteUI.h"
#include "UI/League/LeagueJoinSearchUI.h"
#include "UI/League/LeagueMemberUI.h"
#include "UI/League/LeagueScrollMsgUI.h"
#include "UI/League/LeagueTexts.h"
#include "UI/League/War/LeagueWarDeclareUI.h"
#include "UI/League/War/LeagueWarRallyJoinUI.h"
#include "UI/League/War/LeagueWarRallyUI.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/March/HeroExpeditionUI.h"
#include "UI/March/MarchItems.h"
#include "UI/March/MarchStart.h"

namespace {

// Ids used in messages and dialogs. kThrone stands for the king's own place, whose row in the
// dominion list does not unfold as that of kFerryGate does.
constexpr int kFerryGate = 3, kThrone = 4001;

// What a league's deputy sees of his league, and of others.
class LeagueScreens : public ScreenTest {
protected:
    LeagueScreens()
    {
        useSample(kEnglish);
        liveInLeague();
    }
    // Delivers one message as if the server had sent it by itself. The push needs run() to be
    // handled, and the loading manager is told the id last, so a spinner that waits for this
    // message ends after the screens have taken it in.
    template <class Message>
    void hear(const Message& message)
    {
        server.push(message);
        run();
        CLoadingManager::singleton().onMsg(message.id);
    }
};

} // namespace

TEST_F(LeagueScreens, WhoCallsARallyOnADominionMayAddGoldIfHeHasIt)
{
    // The league's fund is known and filled first, so in the two calls that follow the player's
    // gold is what decides.
    hear(CMSG_QUERY_LEAGUE_MONEY_RETURN{.leagueMoney = 1000});
    // Opens the declaration anew with the given gold, ticks the third choice with its gold option
    // and confirms. The result shows where the price lies: 500 is enough and 499 is not.
    const auto call = [](int64_t gold) {
        GetMainPlayer()->setValue(kAttrGold, gold);
        bool isPaid = false;
        // The callback writes to a local by reference, so it has to run within the click on
        // m_pBtnOK, before the lambda returns.
        auto* screen = showUniqueDialog<LeagueWarDeclareUI>(
            {kFerryGate, {300, 600, 1800}, [&](int, bool, bool paysGold) { isPaid = paysGold; }});
        screen->ui.find(Name<CheckBox>("m_pBtnSelect_3"))->click();
        Probe(screen).click("m_pBtnOK");
        return isPaid;
    };
    EXPECT_TRUE(call(500));
    EXPECT_FALSE(call(499));
    hear(CMSG_QUERY_LEAGUE_MONEY_RETURN{});
    // The query for the fund now stays unanswered, so the empty fund just told is not replaced
    // when the screen opens again.
    server.on<CMSG_QUERY_LEAGUE_MONEY_REQUEST>([](auto&) {});
    EXPECT_TRUE(call(500)) << "in the league's place";
}

TEST_F(LeagueScreens, ADefenderWhoIsSpedUpArrivesEarlierInTheList)
{
    // Loads the bare layout and puts the list logic on it, without the screen around it. The base
    // is constructed before the member, so ui exists when list takes it.
    struct Page final : IBaseUIComponent {
        Page() : IBaseUIComponent("ui/guild_joinmass_embassy.csb") {}
        LeagueWarRallyListLogic list{ui, "m_pListViewAll"};
    } page;
    ASSERT_TRUE(page.load());
    constexpr int kQueue = 3;
    // Tells the client of its own march 900 at the given speed and returns the seconds that the
    // map's march job works out. Both calls use the same march id, so the second one changes the
    // march that is already on its way.
    const auto march = [this](uint16_t speed) {
        SMarchSyncInfo own;
        own.marchId = 900, own.ownerId = int64_t(GetMainPlayer()->getQoxID()), own.queueId = kQueue;
        own.marchType = kMarchReinforce, own.speed = speed;
        own.srcTileX = own.srcTileY = 626, own.destTileX = own.destTileY = 726;
        hear(CMSG_NOTIFY_OWNER_MARCH{.march = own});
        return KingdomMap::singleton().getMarch(900)->job().secondsLeft();
    };
    const int64_t leftSec = march(100);
    LeagueBattleArmy army;
    // Player id and queue id are the same as in the march, which is what ties this row to it.
    army.playerId = int64_t(GetMainPlayer()->getQoxID()), army.queueId = kQueue;
    army.startTime = SSTimer::getServerTime(), army.arriveTime = army.startTime + leftSec;
    page.list.initList({army});
    // Read from the list's players at each call, as the local army keeps its first arrival time.
    // The server time is taken off because the clock goes on between the checks, hence also the
    // tolerance of 2 seconds.
    const auto arrivesIn = [&] { return page.list.getPlayers()[0].arriveTime - SSTimer::getServerTime(); };
    // The tap alone brings no earlier arrival; the row keeps its time until the faster march is
    // told.
    Probe(Probe(&page).cells<LeagueWarRallyTimedCell>("m_pListViewAll").at(0)).click("m_pButtonSpeedup");
    EXPECT_NEAR(double(arrivesIn()), double(leftSec), 2);
    // The same way at double speed takes less time, and the row has to follow the march without
    // another initList().
    const int64_t soonerSec = march(200);
    EXPECT_LT(soonerSec, leftSec);
    EXPECT_NEAR(double(arrivesIn()), double(soonerSec), 2);
}

TEST_F(LeagueScreens, TheKingsPostsAreNotGivenInTheListOfDominions)
{
    // Answers a single query with an ordinary dominion and the throne, in this order, which is the
    // order of the rows below.
    server.once<CMSG_QUERY_DOMINION_INFO>([this](auto&) {
        server.push(
            CMSG_SYNC_DOMINION_INFO{.dominions = {{.dominionId = kFerryGate}, {.dominionId = kThrone}}});
    });
    Probe ui(showUniqueDialog<LeagueDominionInfoUI>(0));
    run();
    // The cells are fetched anew after each tap, since unfolding a dominion changes the number of
    // rows.
    const auto rows = [&] { return ui.cells<LeagueDominionInfoCell>("m_pPanelList"); };
    ASSERT_EQ(rows().size(), 2u);
    EXPECT_FALSE(ui.visible("m_pBtnJump"));
    // A tap on the throne leaves the two rows as they are, while the same tap on the first
    // dominion adds rows for its posts.
    Probe(rows()[1]).click("m_pImageProps");
    EXPECT_EQ(rows().size(), 2u);
    Probe(rows()[0]).click("m_pImageProps");
    EXPECT_GT(rows().size(), 2u);
}

TEST_F(LeagueScreens, ListsOfAllKingdomsSayWhereALordLives)
{
    // Opens the ranking of one type and answers it with a single entry of the same type. Without
    // rows it gives an empty text, so a list that stays empty fails as a plain comparison instead
    // of reading a cell that is not there.
    const auto lordIn = [&](int type, const char* label) {
        Probe ui(showUniqueDialog<RankUI>({type}));
        run();
        hear(CMSG_RANK_INFO_RETURN{.rankType = type, .ranks = {{42, 1, 7, "Zamir", "The Spoons", 900}}});
        const auto rows = ui.cells<RankCell>("m_pPanelAll");
        return rows.empty() ? "" : Probe(rows[0]).text(label);
    };
    EXPECT_EQ(lordIn(kRankPower, "m_pTextName"), "Zamir");
    // The 7 in the entry is the kingdom. The ranking within one kingdom leaves it out, the two
    // world rankings write it behind the name as #7.
    EXPECT_EQ(lordIn(kRankWorldPower, "m_pTextName"), "Zamir #7");
    EXPECT_EQ(lordIn(kRankWorldLeague, "m_pTextAlliance"), "Zamir #7");
}

TEST_F(LeagueScreens, AnApplicationIsWrittenUntilALeagueTakesHim)
{
    showUniqueDialog<LeagueApplyUI>(501);
    hear(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{}); // he is in none, as after a lost connection
    EXPECT_TRUE(LeagueApplyUI::_getDialog());
    // The application closes when the league in the message is the one applied to, here 501; the
    // empty message before it must not be taken for an admission.
    hear(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{.league = {.leagueId = 501}});
    EXPECT_FALSE(LeagueApplyUI::_getDialog());
}

TEST_F(LeagueScreens, ContributionsBeginWithThePlayerAsLongAsHeLikes)
{
    constexpr uint64_t kOthers = 40;
    // The player has a place among the members but no entry in the contributions, while the forty
    // others have from 999 (id 1) down to 960 (id 40).
    const uint64_t self = GetMainPlayer()->getQoxID();
    CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW league{.league = {.leagueId = 501}};
    CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN work;
    for (uint64_t id = 1; id <= kOthers; ++id) {
        league.members.push_back({.playerId = id, .playerName = std::to_string(id), .memberRank = 2});
        work.members.push_back({id, 0, 0, 0, int64_t(1000 - id)});
    }
    league.members.push_back({.playerId = self, .playerName = "Me", .memberRank = 2});
    // He is given no memberRank, which marks him as somebody who has applied and not yet joined;
    // he must not turn up among the contributors.
    league.members.push_back({.playerId = self + 1, .playerName = "Applicant"});
    // Members go first: the contributions carry ids and numbers but no names, so the names looked
    // for below come from this message.
    hear(league);
    Probe ui(showUniqueDialog<GuildContributionRankUI>());
    hear(work);
    // Looks through the cells that the list has at this moment, so a player without a cell counts
    // as not shown.
    const auto shows = [&](const std::string& name) {
        return std::ranges::any_of(ui.cells<GuildContributionPlayer>("m_pListView"), [&](auto* cell) {
            return Probe(cell).text("cell_pTextName") == name;
        });
    };
    EXPECT_FALSE(shows("Me"));
    // The button is a switch: the first tap puts the player into sight, the second one at the end
    // takes him away again. A new set of contributions in between must not reset it.
    ui.click("m_pBtnRanking");
    EXPECT_TRUE(shows("Me"));
    EXPECT_FALSE(shows("Applicant"));
    hear(work); // sorted anew
    EXPECT_TRUE(shows("Me"));
    ui.click("m_pBtnRanking");
    EXPECT_FALSE(shows("Me"));
}

TEST_F(LeagueScreens, AFlagAndANameArePaidForOnce)
{
    // buyTwice() lets about four seconds pass. With ten seconds of delay the answer to the first
    // purchase is still out when the second tap comes.
    server.delayMs = 10'000;
    GetMainPlayer()->setValue(kAttrGold, 5000);
    // Taps the button twice, confirms the question if one is shown, and counts the change messages
    // that went out. Flag and name share the beginning CMSG_MODIFY_LEAGUE, so one search serves
    // both.
    const auto buyTwice = [this](Probe ui, const char* button) {
        // Reading the log empties it, so what the opening of the screen had sent is not counted.
        server.sent();
        for (int time = 0; time < 2; ++time) {
            ui.click(button);
            // The question may be absent on the second tap, and that is a proper way to refuse a
            // second purchase, so it is not asserted.
            auto* question = CUIDialogManager::getUIByName("messagebox_ok");
            if (question && question->isVisible()) Probe(question).click("m_pButtonConfirm");
            run(1);
            // An unrelated answer must not free the button: the purchase is still under way until
            // its own answer comes.
            server.push(CMSG_LEAGUE_STATUS_RETURN{}); // something else comes
            run(1);
        }
        const std::string sent = server.sent();
        int times = 0;
        // Each find begins one character behind the last hit, which the increment in the loop sees
        // to; otherwise the same hit would be found without end.
        for (size_t at = 0; (at = sent.find("CMSG_MODIFY_LEAGUE", at)) != sent.npos; ++at)
            ++times;
        return times;
    };
    Probe flags(showUniqueDialog<LeagueFlagChangeUI>());
    Probe(flags.cells<LeagueFlagSelectList>("m_pListView").at(0)).click("Panel_1");
    EXPECT_EQ(buyTwice(flags, "m_pBtnOk"), 1);

    Probe settings(showUniqueDialog<LeagueInfoChangeUI>());
    auto* name = settings.cells<LeagueInfoChangeCellGuildName>("m_pListView").at(0);
    Probe(name).click("m_pBtnShrink");
    TextField& field = *name->ui.find(Name<TextField>("m_pTextFieldEdit"));
    field.setText("Straight Spoon");
    EXPECT_EQ(buyTwice(name, "m_pButton"), 1);
    server.delayMs = 0;
    // The server confirms "Straight Spoon" both times. With "Next Spoon" in the field the text
    // differs from what was bought and stays; with "Straight Spoon" it is the bought name and the
    // field is emptied.
    for (const auto& [written, left] : {std::pair{"Next Spoon", "Next Spoon"}, {"Straight Spoon", ""}}) {
        field.setText(written);
        hear(CMSG_SYNC_LEAGUE_STRING_VALUE{
            .attrType = ELeagueAttrType::LeagueName, .stringValue = "Straight Spoon"});
        EXPECT_EQ(field.getText(), left) << "what was bought goes, not what he writes since";
    }
}

TEST_F(LeagueScreens, WhoMayNotSpeakPaysForNoCallToTheWorld)
{
    GetMainPlayer()->setValue(kAttrGold, 5000);
    // A ban that ends in 60 seconds still holds, so nothing may be sent. One that ends now is
    // over, and the same taps send the invitation.
    for (const int ban : {60, 0}) {
        GetMainPlayer()->setValue(kAttrChatBanEnd, SSTimer::getServerTime() + ban);
        Probe(showUniqueDialog<LeagueInviteUI>()).click("m_pBtnAnnouncement");
        // Empties the log after the tap on the announcement, so what is found below was sent by
        // the confirmation.
        server.sent();
        // Under a ban the question need not appear at all; the test looks at what is sent, not at
        // how the player is held back.
        auto* question = CUIDialogManager::getUIByName("messagebox_ok");
        if (question && question->isVisible()) Probe(question).click("m_pButtonConfirm");
        const bool isPaid = server.sent().find("CMSG_REQUEST_BROADCAST_INVITE") != std::string::npos;
        EXPECT_EQ(isPaid, !ban);
        run(1);
    }
}

TEST_F(LeagueScreens, ARallyOnAnotherKingdomNamesBoth)
{
    // The count message makes battle 601 known at version 1 before its details arrive; the other
    // rally tests begin in the same way.
    hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}, .markedBattles = {{601, 1}}});
    // The first field of rallyText is the attacker's league tag. When it is empty the row still
    // has to say SPN, which then comes from the player's own league.
    for (const std::string ours : {"SPN", ""}) { // a server may leave out what the player knows
        // rallyText is split at semicolons: the two tags come first, then the kingdoms of attacker
        // and defender, here 1 and 2. The comma in "7,8 Goats" belongs to the name and must
        // survive.
        hear(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
            .buildupBattles = {
                {.battleKind = 0,
                 .battleId = 601,
                 .gatherEndTime = uint32_t(server.now() + 900),
                 .rallyText = ours + ";SRG;1;2;0;0;0;0;0;0;1",
                 .attackers = {{.playerId = 1003, .playerName = "7,8 Goats"}},
                 .defenders = {{.playerId = 2001, .playerName = "Baron Grumbold"}}}}});
        Probe ui(showUniqueDialog<LeagueWarRallyUI>(false));
        const auto rows = ui.cells<LeagueWarRallyCell>("m_pPanelTableView");
        ASSERT_EQ(rows.size(), 1u);
        Probe row(rows[0]);
        EXPECT_EQ(row.text("m_pTextAttack"), "(SPN) 7,8 Goats #1");
        EXPECT_EQ(row.text("m_pTextDefense"), "(SRG) Baron Grumbold #2");
        EXPECT_EQ(row.text("m_pTextTitle"), "Rally") << "no wave of the computer's";
    }
}

TEST_F(LeagueScreens, WhoHelpsAFriendSeesWhereTheEnemyComesFrom)
{
    hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}, .markedBattles = {{601, 1}}});
    // Here the enemy is the attacker. rallyValue1 and rallyValue2 hold where he comes from, (610,
    // 640), while rallyValue5 holds the friend's castle in one number: x in the lower 16 bits and
    // y above them, so 500 and 520 give 34079220.
    hear(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
        .buildupBattles = {
            {.battleId = 601,
             .gatherEndTime = uint32_t(server.now() + 900),
             .rallyValue1 = 610,
             .rallyValue2 = 640,
             .rallyValue5 = 500 | 520 << 16, // the friend's castle
             .rallyText = "SRG;SPN;1;1;0;0;0;0;0;0;1",
             .attackers = {{.playerId = 2001, .playerName = "Baron Grumbold"}},
             .defenders = {{.playerId = 1003, .playerName = "Buttons"}}}}});
    Probe ui(showUniqueDialog<LeagueWarRallyJoinUI>(601));
    EXPECT_EQ(ui.text("m_pTextTargetName"), "(SRG) Baron Grumbold");
    // Of the two places in the message the enemy's has to be written, and a tap on it takes the
    // map there and not to the castle.
    EXPECT_NE(ui.text("m_pTextTargetCoord").find("610"), std::string::npos) << ui.text("m_pTextTargetCoord");
    ui.click("m_pTextTargetCoord");
    EXPECT_LT(KingdomMapView::singleton().getCenterPos().distance({610, 640}), 1);
}

TEST_F(LeagueScreens, ARallyThatHasSetOffIsNotLate)
{
    const auto self = int64_t(GetMainPlayer()->getQoxID());
    // In both rounds the player's troops arrive in 600 seconds. If the gathering ends in 300
    // seconds they come 300 seconds too late and the bar is red; if it ended 300 seconds ago the
    // rally is on its way, and the same arrival is no delay.
    for (const int gathersSec : {300, -300}) {
        const auto now = int32_t(server.now());
        hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}, .markedBattles = {{601, 1}}});
        hear(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
            .buildupBattles = {
                {.battleId = 601,
                 .gatherEndTime = uint32_t(now + gathersSec),
                 .attackTime = uint32_t(now + 600),
                 .rallyText = "SPN;SRG;1;1;0;0;0;0;0;0;1",
                 .attackers = {{.playerId = self}},
                 .defenders = {{.playerId = 2001}}}}});
        Probe ui(showUniqueDialog<LeagueWarRallyJoinUI>(601));
        // The arrival times come in a message of their own, after the screen is open, matched to
        // the rows by player id.
        hear(CMSG_RESPONSE_BUILDUP_BATTLE_MOVE_TIME{
            .battleId = 601, .arriveTimes = {{self, now + 600}}, .startTimes = {now}, .extraValues = {1}});
        Probe row(ui.cells<LeagueWarRallyTimedCell>("m_pListViewAll").at(0));
        EXPECT_EQ(row.visible("m_pBarLeftTimeRed"), gathersSec > 0);
        // Closed so that the next round opens a screen for its own times.
        LeagueWarRallyJoinUI::_getDialog()->closeUI();
    }
}

TEST_F(LeagueScreens, WhoHasJoinedARallyIsNotAskedToJoinAgain)
{
    const auto gathered = uint32_t(server.now() + 300);
    hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}, .markedBattles = {{601, 1}}});
    // The player is not among the attackers, so at first the screen offers to join.
    hear(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
        .buildupBattles = {
            {.battleId = 601,
             .gatherEndTime = gathered,
             .rallyText = "SPN;SRG;1;1;0;0;0;0;0;0;1",
             .attackers = {{.playerId = 1003}},
             .defenders = {{.playerId = 2001}}}}});
    Probe ui(showUniqueDialog<LeagueWarRallyJoinUI>(601));
    EXPECT_TRUE(ui.visible("m_pButtonAtkin"));
    // The list of attackers stays as it was; the player's own buildup with the same id 601 is
    // enough to change the button from joining to leaving.
    hear(CMSG_SYNC_OWNER_BUILDUP{.buildups = {{.buildupId = 601, .buildupEndTime = gathered}}});
    EXPECT_TRUE(!ui.visible("m_pButtonAtkin") && ui.visible("m_pButtonAtkout"));
}

TEST_F(LeagueScreens, WhoseTroopsMarchToAFriendIsNotAskedToHelpAgain)
{
    // Used twice: packed into rallyValue5 as the friend's castle and as the goal of the march.
    // That both agree is how the screen can tell that the troops go to this friend.
    constexpr uint16_t kX = 500, kY = 520;
    hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}, .markedBattles = {{601, 1}}});
    hear(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
        .buildupBattles = {
            {.battleId = 601,
             .gatherEndTime = uint32_t(server.now() + 900),
             .rallyValue5 = kX | uint32_t(kY) << 16,
             .rallyText = "SRG;SPN;1;1;0;0;0;0;0;0;1",
             .attackers = {{.playerId = 2001}},
             .defenders = {{.playerId = 1003}}}}});
    Probe ui(showUniqueDialog<LeagueWarRallyJoinUI>(601));
    EXPECT_TRUE(ui.visible("m_pButtonDefin"));
    SMarchSyncInfo help;
    help.marchId = 900, help.ownerId = int64_t(GetMainPlayer()->getQoxID()), help.queueId = 3;
    help.marchType = kMarchReinforce, help.destTileX = kX, help.destTileY = kY;
    // At speed 1 the march is still on the road when the buttons are read, so this is about troops
    // under way and not about troops that have arrived.
    help.speed = 1;
    hear(CMSG_NOTIFY_OWNER_MARCH{.march = help});
    // One button has to replace the other; checking both catches a screen that shows the two at
    // once or neither.
    EXPECT_TRUE(!ui.visible("m_pButtonDefin") && ui.visible("m_pButtonDefout"));
}

TEST_F(LeagueScreens, NobodySaysThatTheThroneIsFreeBeforeItIsKnown)
{
    // The question who is king stays open, so "nobody" may not be shown yet. The empty answer
    // below is the first real word that the throne is free.
    server.on<CMSG_QUERY_KING_INFO_REQUEST>([](auto&) {});
    Probe ui(showUniqueDialog<EmpireBattle>());
    run(2);
    EXPECT_FALSE(ui.visible("nd_nothing"));
    hear(CMSG_QUERY_KING_INFO_RETURN{});
    EXPECT_TRUE(ui.visible("nd_nothing"));
}

TEST_F(LeagueScreens, WhoLeavesAFriendTakesHisTroopsAlongWhateverIsStillUnknown)
{
    constexpr uint64_t kFriend = 1003;
    const auto self = int64_t(GetMainPlayer()->getQoxID());
    // Tells the battle again, opens its screen, asks to leave and says yes, then returns what that
    // last yes has sent. The log is emptied just before it, so queries from opening the screen do
    // not get in.
    const auto leave = [&] {
        hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}, .markedBattles = {{601, 1}}});
        hear(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
            .buildupBattles = {
                {.battleId = 601,
                 .gatherEndTime = uint32_t(server.now() + 900),
                 .rallyValue5 = 500 | 520 << 16,
                 .rallyText = "SRG;SPN;1;1;0;0;0;0;0;0;1",
                 .attackers = {{.playerId = 2001}},
                 .defenders = {{.playerId = int64_t(kFriend)}, {.playerId = self}}}}});
        // The button for leaving is there because the player himself is listed among the
        // defenders.
        Probe(showUniqueDialog<LeagueWarRallyJoinUI>(601)).click("m_pButtonDefout");
        server.sent();
        Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonYes");
        return server.sent();
    };
    server.on<CMSG_QUERY_DEFEND_ARMY_INFO>([](auto&) {}); // who is there comes late
    SMarchSyncInfo there;
    there.marchId = 900, there.ownerId = self, there.queueId = 3, there.marchType = kMarchReinforce;
    // marchParam names the friend as text. This march is all that the client knows of the troops
    // until the garrisons are told.
    there.speed = 1, there.destTileX = 500, there.marchParam = std::to_string(kFriend);
    hear(CMSG_NOTIFY_OWNER_MARCH{.march = there});
    // While the garrison is unknown the troops count as marching: no order is sent, and the screen
    // for calling a march back opens instead.
    EXPECT_EQ(leave(), "");
    EXPECT_TRUE(CMarchBackUI::_getDialog()) << "an item calls it back";
    // Two castles are told, and the order must carry queue 3, which stands with kFriend, and not
    // queue 2, which stands with somebody else.
    hear(CMSG_SYNC_DEFEND_INFO{
        .castles = {{.queueId = 2, .ownerId = 1002}, {.queueId = 3, .ownerId = kFriend}}});
    EXPECT_EQ(leave(), "CMSG_BACK_DEFEND [ 3 ]");
}

TEST_F(LeagueScreens, NothingIsSaidOfADominionsDefendersBeforeTheyAreKnown)
{
    // Both queries stay open, so size and defenders arrive just when the test tells them.
    server.on<CMSG_QUERY_DOMINION_SIMPLE_BATTLE_INFO>([](auto&) {});
    server.on<CMSG_QUERY_DOMINION_DEFEND_INFO>([](auto&) {});
    // Tells how many heroes the defence can hold, and nothing about who is there. That alone must
    // not bring up "no army".
    const auto size = [this] {
        hear(CMSG_SYNC_DOMINION_SIMPLE_BATTLE_INFO{.dominionId = kFerryGate, .defendHeroMax = 20});
    };
    for (int time = 0; time < 2; ++time) { // what was told before may be wrong by now
        Probe ui(showUniqueDialog<DominionDefenceUI>(kFerryGate));
        const auto shows = [&] {
            return std::vector{
                ui.visible("m_pNodeInfo"), ui.visible("m_pTextNoarmy"), ui.visible("m_pButtonDefheroinfo")};
        };
        EXPECT_EQ(shows(), std::vector(3, false));
        // Told in the first round alone. In the second the client has heard both size and
        // defenders before, and a newly opened screen must still wait for a new answer.
        if (!time) size();
        EXPECT_EQ(shows(), std::vector(3, false));
        hear(CMSG_SYNC_DOMINION_DEFEND_INFO_NEW{.dominionConfigId = kFerryGate});
        EXPECT_EQ(shows(), std::vector(3, true));
        // The screen has to be gone before the next round, which is about opening it anew.
        DominionDefenceUI::_getDialog()->closeDirectly();
        run(1);
    }
}

TEST_F(LeagueScreens, NobodyIsLeftToInviteOnlyWhenTheServerSaysSo)
{
    server.on<CMSG_QUERY_LEAGUE_INVITE>([](auto&) {});
    Probe ui(showUniqueDialog<LeagueInviteUI>());
    run(1);
    EXPECT_FALSE(ui.visible("m_pTextTips"));
    EXPECT_EQ(CLoadingManager::singleton().countWaiting(), 1u) << "a spinner turns meanwhile";
    // An empty list is an answer, unlike silence: it ends the waiting and allows the text that
    // nobody is left.
    hear(CMSG_RESP_LEAGUE_INVITE_LIST{});
    EXPECT_TRUE(ui.visible("m_pTextTips"));
}

TEST_F(LeagueScreens, AnEmptyPageSaysWhyNobodyCanBeInvited)
{
    server.on<CMSG_QUERY_LEAGUE_INVITE>([](auto&) {});
    server.on<CMSG_QUERY_LEAGUE_INVITE_PAGE>([](auto&) {});
    constexpr uint64_t kNan = 41;
    // Which text is due depends on two things: whether a name was searched for, and whether
    // anybody was found. Nobody found gives one text without a name and another with one; somebody
    // found who has been invited already gives the third text, with or without a name.
    const struct {
        const char* name;
        bool isFound; // and has an invitation
        const char* text;
    } cases[] = {
        {"", false, "guild_invite_none"},
        {"Zeb", false, "msg_alliance_invite_search_null"},
        {"Nan", true, "guild_invite_all_invited"},
        {"", true, "guild_invite_all_invited"}};
    // Nan is invited before the screen opens, so in the two cases where the server finds her there
    // is still nobody to show.
    leagues().requestInvite(kNan);
    auto* screen = showUniqueDialog<LeagueInviteUI>();
    Probe ui(screen);
    for (const auto& [name, isFound, text] : cases) {
        screen->ui.find(Name<TextField>("m_pTextField"))->setText(name);
        ui.click("m_pBtnSearch");
        run(1);
        if (isFound) {
            // A page with an invited player fills no row, yet it is not the end of the list. The
            // spinner goes on and no text may appear until an empty page follows.
            hear(CMSG_RESP_LEAGUE_INVITE_LIST{.players = {{.playerId = kNan}}});
            run(0.1);
            EXPECT_FALSE(ui.visible("m_pTextTips"));
            EXPECT_EQ(CLoadingManager::singleton().countWaiting(), 1u) << "there may be more of them";
        }
        // The empty page ends the search, and only now may the screen give its reason.
        hear(CMSG_RESP_LEAGUE_INVITE_LIST{});
        EXPECT_TRUE(ui.visible("m_pTextTips"));
        EXPECT_EQ(ui.text("m_pTextTips"), tr(text)) << name;
    }
}

TEST_F(LeagueScreens, WhoIsInvitedLeavesAGapUntilThePlayerRests)
{
    server.on<CMSG_QUERY_LEAGUE_INVITE>([this](auto&) {
        server.push(CMSG_RESP_LEAGUE_INVITE_LIST{.players = {{.playerId = 41}, {.playerId = 42}}});
    });
    Probe ui(showUniqueDialog<LeagueInviteUI>());
    run(1);
    // Gives the visibility of the rows in order, so a gap is a false in the list, while a row that
    // has gone makes the list shorter.
    const auto rows = [&] {
        std::vector<bool> seen;
        for (const auto* cell : ui.cells<LeagueInviteUICell>("m_pPanelList"))
            seen.push_back(cell->isVisible());
        return seen;
    };
    Probe(ui.cells<LeagueInviteUICell>("m_pPanelList")[0]).click("Cell3");
    auto* question = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
    ASSERT_TRUE(question);
    Probe(question).click("m_pButtonConfirm");
    run(0.5);
    // Half a second after the invitation the first row is hidden but keeps its place, so a quick
    // second tap does not hit a player who has just moved up.
    EXPECT_EQ(rows(), (std::vector{false, true}));
    // Seven seconds without a touch are enough for the gap to close, which leaves the one player
    // who is not invited.
    run(7);
    EXPECT_EQ(rows(), std::vector{true});
}

TEST_F(LeagueScreens, ASecondTapOnSearchFindsTheSamePlayers)
{
    server.on<CMSG_QUERY_LEAGUE_INVITE>([this](auto&) {
        server.push(CMSG_RESP_LEAGUE_INVITE_LIST{.players = {{.playerId = 41, .playerName = "Nan"}}});
    });
    Probe ui(showUniqueDialog<LeagueInviteUI>());
    // Three taps within a fraction of a second bring the same player several times over; the list
    // must show her once and not add the answers together.
    for (int tap = 0; tap < 3; ++tap) {
        ui.click("m_pBtnSearch");
        run(0.05);
    }
    EXPECT_EQ(ui.cells<LeagueInviteUICell>("m_pPanelList").size(), 1u);
}

TEST_F(LeagueScreens, AnAnsweredInvitationKeepsItsPlace)
{
    // Invitations are for players without a league, and the fixture has put him into one.
    leagues().doExit();
    hear(CMSG_SYNC_LEAGUE_INVITE{.invites = {{.leagueId = 77}, {.leagueId = 78}}});
    Probe ui(showUniqueDialog<LeagueJoinSearchUI>());
    const auto cells = ui.cells<LeagueJoinInviteCell>("m_pListInvite");
    ASSERT_EQ(cells.size(), 2u);
    ui.click("m_pBtnInvite");
    Probe(cells[0]).click("m_pBtnRefuse");
    // The number counts invitations still open, so it falls from 2 to 1 although both rows remain.
    EXPECT_EQ(ui.text("m_pTextNum"), "1");
    run(1);
    // The same cells in the same order are expected, not merely two of them: a refused row loses
    // its buttons but nothing moves under the player's finger.
    EXPECT_EQ(ui.cells<LeagueJoinInviteCell>("m_pListInvite"), cells);
    EXPECT_FALSE(Probe(cells[0]).visible("m_pBtnRefuse"));
    // Three invitations have been told by now and one of them was refused; the list holds two rows
    // again.
    hear(CMSG_ADD_LEAGUE_INVITE{.invite = {.leagueId = 79}});
    EXPECT_EQ(ui.cells<LeagueJoinInviteCell>("m_pListInvite").size(), 2u);
}

TEST_F(LeagueScreens, WhoReadsOldNewsStaysWithThem)
{
    std::vector<LeagueLatestInfo> news;
    // The times run from 999960 to 999999, so the news told later, at 1100000, is newer than the
    // whole list.
    for (uint64_t i = 0; i < 40; ++i)
        news.push_back({.newsTime = 999'960 + i, .newsText = "Soup " + std::to_string(i)});
    const LeagueLatestInfo newest = {.newsTime = 1'100'000, .newsText = "More soup"};
    hear(CMSG_LEAGUE_LATEST_RETURN{.news = news});
    Probe ui(showUniqueDialog<LeagueScrollMsgUI>());
    run(1);
    auto* first = ui.cells<LeagueMsgCell>("m_pPanelList").at(0);
    // The table is found by climbing from a cell through its parents. If the nesting changes the
    // cast gives null and the assertion stops the test.
    auto* view = dynamic_cast<TableView*>(first->getParent()->getParent()->getParent());
    ASSERT_TRUE(view);
    // Scrolls away from the newest news; a reader who is still at the top would not show whether
    // the place is kept.
    view->setOffset(view->getOffset() + Vec2{0, 1500});
    run(1);
    // Maps each line's text to its height on the screen. Comparing two such maps finds a changed
    // set of lines as well as a shift of the same lines.
    const auto seen = [&] {
        std::map<std::string, float> places;
        for (auto* cell : ui.cells<LeagueMsgCell>("m_pPanelList"))
            places[Probe(cell).text("m_pTextScrolling")] = cell->toWorldSpace({}).y;
        return places;
    };
    const auto before = seen();
    hear(CMSG_LEAGUE_LATEST_RETURN{.news = {newest}});
    run(1);
    EXPECT_EQ(seen(), before);
}

TEST_F(LeagueScreens, NewsThatComeLateStandInTheirOrder)
{
    const auto tell = [this](uint64_t time, const char* text) {
        hear(CMSG_LEAGUE_LATEST_RETURN{.news = {{.newsTime = time, .newsText = text}}});
        run(1);
    };
    // Collects text and time of the lines from top to bottom, leaving out labels that a cell does
    // not have. The dialog is looked up at each call, since it is closed and opened again in
    // between.
    const auto seen = [] {
        std::vector<std::string> lines;
        for (auto* cell : Probe(LeagueScrollMsgUI::_getDialog()).cells<LeagueMsgCell>("m_pPanelList"))
            for (const char* name : {"m_pTextScrolling", "m_pTextTime"})
                if (const Text* label = cell->ui.find(Name<Text>(name))) lines.push_back(label->getText());
        return lines;
    };
    tell(1'000'000, "Soup"), tell(990'000, "Bread");
    showUniqueDialog<LeagueScrollMsgUI>();
    run(1);
    // Cheese is told last but lies between Bread (990000) and Soup (1000000). It has to be put
    // there while the screen is open.
    tell(999'000, "Cheese");
    const auto before = seen();
    LeagueScrollMsgUI::_getDialog()->closeDirectly();
    showUniqueDialog<LeagueScrollMsgUI>();
    run(1);
    // The screen opened anew builds its list from what is stored, so equality means that the
    // insertion into the open list gave the same order.
    EXPECT_EQ(seen(), before);
}

TEST_F(LeagueScreens, SavingPutsNothingBackThatAnotherOfficerHasSet)
{
    using enum ELeagueAttrType;
    // Nothing is confirmed unless the test says so, which lets it choose between consent, refusal
    // and another officer's change.
    server.on<CMSG_MODIFY_LEAGUE_NUMBER_VALUE>([](auto&) {});
    const auto tell = [this](ELeagueAttrType type, uint64_t value) {
        hear(CMSG_SYNC_LEAGUE_NUMBER_VALUE{.attrType = type, .numberValue = value});
    };
    tell(AutoJoin, 0), tell(JoinLevelLimit, 3), tell(JoinPowerLimit, 0);
    Probe screen(showUniqueDialog<LeagueInfoChangeUI>());
    auto* cell = screen.cells<LeagueInfoChangeCellRecruit>("m_pListView").at(0);
    Probe ui(cell);
    ui.click("m_pBtnShrink");
    // Enters a number by way of the keyboard and closes it, as a player would; setText() would
    // pass over what the field does on closing.
    const auto type = [cell](const char* name, const char* number) {
        auto* field = cell->ui.find(Name<TextField>(name));
        field->openKeyboard();
        View::singleton().getTextInput()->insert(number);
        field->closeKeyboard();
    };
    type("TextField_power", "700");
    // Another officer raises the level from 3 to 9 while the player has touched just the power.
    // The untouched field takes over the new value.
    tell(JoinLevelLimit, 9);
    EXPECT_EQ(cell->ui.find(Name<TextField>("TextField_level"))->getText(), "9");
    server.sent();
    ui.click("Button_save");
    // The whole log is compared, so a level sent along with the power, old or new, would fail
    // here. 17 is the number of JoinPowerLimit in the message.
    EXPECT_EQ(server.sent(), "CMSG_MODIFY_LEAGUE_NUMBER_VALUE 17 700");
    // The tip comes with the server's confirmation of the value, not with the tap on save.
    tell(JoinPowerLimit, 700);
    EXPECT_EQ(tips, std::vector<std::string>{"guild_saved"});

    // Now two values are saved together. The level is confirmed and the power refused, so no
    // second tip may appear, and the power goes back to 700, the last value that the server
    // confirmed.
    type("TextField_power", "800"), type("TextField_level", "12");
    ui.click("Button_save");
    tell(JoinLevelLimit, 12);
    hear(CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT{.attrType = JoinPowerLimit, .result = 1});
    EXPECT_EQ(tips.size(), 1u) << "half of it was refused";
    EXPECT_EQ(cell->ui.find(Name<TextField>("TextField_power"))->getText(), "700");
}

TEST_F(LeagueScreens, NobodySaysThatThereIsNothingBeforeItIsTold)
{
    server.on<CMSG_QUERY_DOMINION_INFO>([](auto&) {});
    server.on<CMSG_QUERY_LEAGUE_BATTLE>([](auto&) {});
    // An empty list heard before the screen opens does not count: the screen asks again and has to
    // wait for that answer before it says that there are no dominions.
    hear(CMSG_SYNC_DOMINION_INFO{});
    // One battle is announced but its details stay unanswered, so the list of wars is empty for
    // the moment without there being no wars.
    hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}});
    Probe dominions(showUniqueDialog<LeagueDominionInfoUI>(0));
    run(1);
    EXPECT_FALSE(dominions.visible("m_pListViewNone"));
    hear(CMSG_SYNC_DOMINION_INFO{});
    run(1);
    EXPECT_TRUE(dominions.visible("m_pListViewNone"));

    Probe wars(showUniqueDialog<LeagueWarRallyUI>(false));
    run(1);
    EXPECT_FALSE(wars.visible("m_pTextHelp"));
    // A count without battles settles it, and no details are needed for the text to appear.
    hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{});
    run(1);
    EXPECT_TRUE(wars.visible("m_pTextHelp"));
}

TEST_F(LeagueScreens, ALayoutMayHaveThePlaceOfAFlag)
{
    const auto host = make<Node>(), place = make<Node>();
    place->setName("Node_Flag");
    host->addChild(place);
    // The flag is placed on a plain node found by its name Node_Flag. Creating it a second time
    // must replace the first one, so a single child remains.
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(LeagueFlagCell::create(18, host.get()));
        EXPECT_EQ(place->getChildren().size(), 1u);
    }
}

TEST_F(LeagueScreens, TheLeaguesWordsAreShownAsOthersWillReadThem)
{
    Probe screen(showUniqueDialog<LeagueInfoChangeUI>());
    auto* cell = screen.cells<LeagueInfoChangeCellDeclaration>("m_pListView").at(0);
    Probe(cell).click("m_pBtnShrink");
    auto* field = cell->ui.find(Name<TextField>("m_pTextFieldEdit"));
    // The line break has to go on saving, as the field afterwards shows the text in the form in
    // which others will get it.
    field->setText("Soup,\n no war");
    Probe(cell).click("m_pButtonSave");
    EXPECT_EQ(field->getText(), "Soup, no war"); // of forbidden words only stars are left
}

TEST_F(LeagueScreens, WhoMayJoinIsSwitchedToAndFro)
{
    // The server's consent is played by hand below, once for each change.
    server.on<CMSG_MODIFY_LEAGUE_NUMBER_VALUE>([](auto&) {});
    Probe screen(showUniqueDialog<LeagueInfoChangeUI>());
    auto* cell = screen.cells<LeagueInfoChangeCellRecruit>("m_pListView").at(0);
    Probe ui(cell);
    ui.click("m_pBtnShrink");
    for (int time = 0; time < 3; ++time) {
        SCOPED_TRACE(time);
        run(1);
        server.sent();
        // The buttons are named for the state they show, so a tap on m_pButtonOff switches joining
        // on and sends a 1. Here 12 is the number of AutoJoin.
        ui.click("m_pButtonOff");
        EXPECT_EQ(server.sent().find("CMSG_MODIFY_LEAGUE_NUMBER_VALUE 12 1"), 0u);
        // The switch turns when the server confirms, and then the other button can be tapped.
        // Three rounds show that it does not stay locked after the first change.
        hear(CMSG_SYNC_LEAGUE_NUMBER_VALUE{.attrType = ELeagueAttrType::AutoJoin, .numberValue = 1});
        run(1);
        server.sent();
        ui.click("m_pButtonOn");
        EXPECT_EQ(server.sent(), "CMSG_MODIFY_LEAGUE_NUMBER_VALUE 12 0");
        hear(CMSG_SYNC_LEAGUE_NUMBER_VALUE{.attrType = ELeagueAttrType::AutoJoin});
    }
    auto* level = cell->ui.find(Name<TextField>("TextField_level"));
    // The level is kept between 1 and 30: 45 becomes 30 and 0 becomes 1, 12 stays, and 07 loses
    // its leading zero.
    for (const auto& [typed, shown] : {std::pair("45", "30"), {"0", "1"}, {"12", "12"}, {"07", "7"}}) {
        level->openKeyboard();
        // The digits go in one by one, as from a keyboard, and the result is read once the
        // keyboard is closed.
        for (const char* letter = typed; *letter; ++letter)
            View::singleton().getTextInput()->insert({*letter});
        level->closeKeyboard();
        EXPECT_EQ(level->getText(), shown);
    }
}

TEST_F(LeagueScreens, FreePostsFollowTheMembers)
{
    server.once<CMSG_QUERY_DOMINION_INFO>(
        [this](auto&) { server.push(CMSG_SYNC_DOMINION_INFO{.dominions = {{.dominionId = kFerryGate}}}); });
    Probe ui(showUniqueDialog<LeagueDominionInfoUI>(kFerryGate)); // whose posts were told, too
    run();
    // The number of posts is taken from the configuration, so the test holds for whatever the
    // dominion offers there.
    const int all = CDominionPlaceConfig::singleton().getPlaceNum(kFerryGate);
    const auto freePosts = [&] {
        return Probe(ui.cells<LeagueDominionInfoCell>("m_pPanelList").at(0)).text("m_pTextOfficial");
    };
    EXPECT_EQ(freePosts(), tr("guild_dominion_posts", all, all));
    // A change to one member is enough: he gets post 1 of this dominion, and the line goes from
    // all posts free to one fewer without the dominion being told again.
    hear(CMSG_SYNC_LEAGUE_MEMBER_NEW{
        .member = {
            .playerId = 1008, .memberRank = 2, .officialPlaceType = kFerryGate, .officialPlaceId = 1}});
    run(1);
    EXPECT_EQ(freePosts(), tr("guild_dominion_posts", all - 1, all));
}

TEST_F(LeagueScreens, ARallyInViewLeavesTheListBelowItComplete)
{
    const auto& battles = leagues().battles();
    // Answers for exactly the battles asked for and puts the version that the client knows at the
    // end of the text, so those battles count as up to date. A battle that no screen asks for
    // stays changed.
    server.on<CMSG_QUERY_LEAGUE_BATTLE>([&](auto& request) {
        CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW halves{.requestSeq = request.requestSerial};
        for (const uint64_t id : request.battleIds) {
            const std::string text = ";0;0;0;0;" + std::to_string(*battles.getVersion(id));
            halves.buildupAtk.push_back({.battleId = int64_t(id), .rallyText = text});
            halves.buildupDef.push_back({.battleId = int64_t(id), .rallyText = text});
        }
        server.push(halves);
    });
    showUniqueDialog<LeagueWarRallyUI>(false);
    hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}, .markedBattles = {{601, 1}}});
    run(1);
    // The screen of rally 601 now lies above the list. The next count raises 601 to version 2 and
    // adds 602, which the upper screen does not show.
    showUniqueDialog<LeagueWarRallyJoinUI>(601);
    hear(CMSG_SYNC_LEAGUE_BATTLE_COUNT{
        .battles = {{601, 2}, {602, 1}}, .markedBattles = {{601, 2}, {602, 1}}});
    run(1);
    // 602 can be up to date only if its details were fetched while the other rally was in view.
    for (const uint64_t rally : {601, 602})
        EXPECT_FALSE(battles.isChanged(rally)) << rally;
}

TEST_F(LeagueScreens, AWarOfThePastWasWonByWhoAttackedOrWhoHeldOut)
{
    // The attacker's name stands first in the title. battleSide is 0 when our league attacked and
    // 1 when it defended, so we have won where attackerWon is 1 on side 0 or 0 on side 1; the last
    // line is a defence that held out.
    static constexpr struct {
        uint8_t battleSide, attackerWon;
        const char* title;
        bool hasWon;
    } kWars[] = {
        {0, 1, "Ours against Theirs", true},
        {0, 0, "Ours against Theirs", false},
        {1, 1, "Theirs against Ours", false},
        {1, 0, "Theirs against Ours", true}};
    for (const auto& war : kWars) {
        const auto cell = make<LeagueWarRecordCell>();
        ASSERT_TRUE(cell->load("ui/alliance_war_record_cell.csb"));
        cell->show({war.battleSide, war.attackerWon, 1, "Ours", "Theirs"});
        Probe ui(cell.get());
        EXPECT_EQ(ui.text("m_pTextTitle"), war.title);
        EXPECT_EQ(ui.visible("m_pImageWon"), war.hasWon);
        // The picture for a loss must be the opposite of the one for a win, so one of the two is
        // shown and not both.
        EXPECT_NE(ui.visible("m_pImageLost"), war.hasWon);
    }
}

TEST_F(LeagueScreens, OlderWarsLeaveTheReaderWhereHeIs)
{
    // Prepares the answer to the next query alone: 20 records, with times 1 to 20 for the first
    // page and 101 to 120 for the last. It has to be called before the action that asks for the
    // page.
    const auto turnPage = [this](bool isLast) {
        server.once<CMSG_QUERY_LEAGUE_BATTLE_RECORD>([this, isLast](auto&) {
            CMSG_SYNC_LEAGUE_BATTLE_RECORD page{.lastPage = isLast};
            for (int war = 1; war <= 20; ++war)
                page.records.push_back({.battleTime = uint32_t(100 * isLast + war)});
            server.push(page);
        });
    };
    turnPage(false);
    Probe ui(showUniqueDialog<LeagueWarRallyUI>(false));
    ui.click("m_pTabBtnRecord");
    run(1);
    Node* list = ui.cells<LeagueWarRecordCell>("m_pPanelWarRecord").at(0);
    // Climbs from a cell to the table around it, however many nodes lie between; the cell has to
    // be inside a TableView for the loop to end.
    while (!dynamic_cast<TableView*>(list))
        list = list->getParent();
    auto& wars = dynamic_cast<TableView&>(*list);
    turnPage(true);
    // Going to the end of the list is what asks for the second page, for which the answer has just
    // been prepared.
    wars.setOffset(wars.getMaxOffset());
    run(1);
    EXPECT_EQ(wars.getRows(), 40u);
    // Twenty more rows make the list longer, and the view must not jump to its lower bound when
    // they arrive.
    EXPECT_GT(wars.getOffset().y, wars.getMinOffset().y);
}

TEST_F(LeagueScreens, AnotherLeagueHasTheUsualRanksAndKeepsWhoIsOnlineToItself)
{
    // Our own league calls its fifth rank Cauldron. That name must not reach another league's
    // list, where the same rank is the usual Leader.
    hear(CMSG_NOTIFY_LEAGUE_MEMBER_LEVEL_NAME{.levels = {{5, "Cauldron"}}});
    Probe ui(showUniqueDialog<LeagueOtherMemberUI>({.leagueId = 503}));
    run();
    const auto rows = ui.cells<LeagueMemberListCell>("m_pListView");
    ASSERT_GT(rows.size(), 1u);
    EXPECT_EQ(Probe(rows[0]).text("m_pTextName"), "Leader");
    EXPECT_EQ(Probe(rows[0]).text("m_pTextPeople"), "1");
    const auto leader = Probe(rows[1]).cells<LeagueMemberCell>("Cell_leader");
    ASSERT_EQ(leader.size(), 1u);
    // Row 0 is the title of the rank and row 1 holds the leader's cell, whose light for being
    // online stays dark for strangers.
    EXPECT_FALSE(Probe(leader[0]).visible("m_pImageLight"));
}

TEST_F(LeagueScreens, WhoLivesElsewhereIsWrittenToInHisKingdom)
{
    constexpr uint64_t kThere = 700;
    // Makes league 700 known as one of kingdom 2, which is what the first of the two cases relies
    // on.
    leagues().requestOtherLeague(kThere, 2);
    // There are two ways to the kingdom. Player 41 has it from his league, which was asked for
    // above. League 701 is unknown, so it comes from the upper 32 bits of the player's id: (3 <<
    // 32) + 42 gives 3.
    for (const auto& [player, league, kingdom] :
         {std::tuple{uint64_t(41), kThere, 2}, {(uint64_t(3) << 32) + 42, uint64_t(701), 3}}) {
        talkTo({.playerId = player, .playerName = "Anna"}, "FAR", league);
        EXPECT_EQ(ChatManager::singleton().getContactInfo(player)->nServerId, kingdom);
        EXPECT_FALSE(Probe(ChatTwoPersonUI::_getDialog()).visible("m_pButtonGroup"));
    }
}

TEST_F(LeagueScreens, WhoHasJoinedSinceHeSpokeIsNotInvited)
{
    const auto countChoices = [](uint64_t speaker) {
        // The line itself says nothing of a league, so whether the speaker is a member has to be
        // looked up by his id when the menu opens.
        showLineMenu({.un64SenderId = speaker, .strContent = "soup", .strName = "Anna"});
        return Probe(ChatPopMenuUI::_getDialog()).cells<ChatMenuCell>("m_pPanelButtons").size();
    };
    constexpr uint64_t kMember = 1008, kStranger = 41;
    // The two menus differ by one choice, the invitation, which a member of the player's own
    // league does not get.
    EXPECT_EQ(countChoices(kMember) + 1, countChoices(kStranger));
}

TEST_F(LeagueScreens, AFortThatTheLeagueHasTakenIsDefendedLikeItsOwn)
{
    // The manager has to exist before the message comes, since it is created on first use and
    // hears nothing earlier.
    CDominionBuildingManager::singleton();
    // The fort belongs to league 502 but is held by 501, the player's league; it is the holder who
    // counts for the free place and the buttons below.
    hear(CMSG_SELF_LEAGUEBUILD_SYNC{
        .buildings = {
            {.buildingId = 64001, .ownerLeagueId = 502, .occupierLeagueId = 501, .territoryId = 9101}}});
    server.once<CMSG_LEAGUE_BUILDING_DETAIL_REQUEST>([this](auto&) {
        server.push(CMSG_LEAGUE_BUILDING_DETAIL_RETURN{
            .territoryId = 9101,
            .occupierLeagueId = 501,
            .buildState = 2,
            .queueList = {{.playerId = 1003, .playerName = "Count Buttons"}}});
    });
    Probe ui(showUniqueDialog<DominionBuildingVewUI>(64001));
    run();
    const auto rows = ui.cells<DominionBuildingViewPlayerCell>("m_pArmyItemList");
    ASSERT_EQ(rows.size(), 2u) << "his army, and a free place";
    EXPECT_TRUE(Probe(rows[1]).visible("m_pLayer2"));
    EXPECT_FALSE(ui.visible("m_pViewBtn"));
}

TEST_F(LeagueScreens, TroopsOnTheirWayToTheMineHaveGatheredNothing)
{
    constexpr int kMine = 9301;
    constexpr uint8_t kQueue = 4;
    CDominionBuildingManager::singleton();
    hear(CMSG_SELF_LEAGUEBUILD_SYNC{
        .buildings = {{.buildingId = 64001, .ownerLeagueId = 501, .territoryId = kMine, .buildState = 3}}});
    // The march under way and the row in the mine's list share queue 4, which is how the client
    // knows that these troops have not arrived yet.
    CMSG_NOTIFY_OWNER_MARCH out;
    out.march.marchId = 900, out.march.queueId = kQueue;
    hear(out);
    server.once<CMSG_LEAGUE_BUILDING_DETAIL_REQUEST>([this](auto&) {
        server.push(CMSG_LEAGUE_BUILDING_DETAIL_RETURN{
            .territoryId = kMine,
            .buildState = 3,
            .queueList = {
                {.playerId = GetMainPlayer()->getQoxID(),
                 .marchQueueId = kQueue,
                 .armies = {{.soldierCount = 1000, .soldierId = 1002}}}}});
    });
    Probe ui(showUniqueDialog<DominionBuildingVewUI>(64001));
    run();
    // True when the one army in the list can be tapped for its details.
    const auto tellsMore = [&] {
        const auto rows = ui.cells<DominionBuildingViewPlayerCell>("m_pArmyItemList");
        return rows.size() == 1 && rows[0]->ui.find(Name<Widget>("m_pLayer1"))->isTouchEnabled();
    };
    EXPECT_FALSE(tellsMore());
    // A collecting time without an end must not be taken for work already done, so the amount
    // stays 0 while the troops are on the road.
    hear(CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN{.duration = 1});
    EXPECT_EQ(forts().getGathering().now(), 0);
    // The end of march 900 is what turns the row into troops at work; the details of the mine are
    // not sent again.
    hear(CMSG_NOTIFY_MARCH_END{.marchId = 900});
    EXPECT_TRUE(tellsMore());
    // The end lies 50 seconds ahead of a duration of 100, so half of the time is over and
    // something has been gathered.
    hear(CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN{.endTime = uint64_t(server.now() + 50), .duration = 100});
    EXPECT_GT(forts().getGathering().now(), 0);
}

TEST_F(LeagueScreens, TroopsForAMemberAreChosenOnlyWhileThePlayerWaits)
{
    constexpr uint64_t kMember = 1003;
    // Has to exist before the answers come, as it opens the screen for choosing troops when it
    // hears them.
    ScreenOpeners::singleton();
    const auto answer = [this] {
        hear(CMSG_SYNC_DEFEND_HERO_INFO_NEW{.targetId = kMember, .heroCapacity = 20});
    };
    server.once<CMSG_QUERY_DEFEND_ARMY_INFO>([](auto&) {});
    reinforceCastle(kMember);
    // Ten seconds without an answer are too long: the player gets a tip and the request is given
    // up, so the answer that comes afterwards must open nothing.
    run(10);
    EXPECT_EQ(tips, std::vector<std::string>{"msg_event_league_failure"});
    answer();
    EXPECT_FALSE(HeroExpeditionUI::_getDialog());
    server.once<CMSG_QUERY_DEFEND_ARMY_INFO>([](auto&) {});
    // The same request answered in time opens the screen, which shows that the first one failed
    // for its lateness and not for its content.
    reinforceCastle(kMember);
    answer();
    EXPECT_TRUE(HeroExpeditionUI::_getDialog());
}

TEST_F(LeagueScreens, SomebodyIsOnHisWayHomeOnceHeIsGone)
{
    const GarrisonKey castle = GarrisonManager::ownCastle();
    SLeagueBattlePlayerInfoEx anna;
    anna.playerId = 1003;
    // The garrison of the player's own castle with Anna in it, told twice below. She must be known
    // before tellSentHome(), which is handed her army out of that garrison.
    CMSG_SYNC_DEFEND_HERO_INFO_NEW there{.targetId = int64_t(castle.target), .defenders = {anna}};
    hear(there);
    tellSentHome("remove_queue_text", "Anna", castle, garrisons().get(castle)->armies.at(0));
    // She is still listed, so the order to leave has had no effect yet and no tip may claim that
    // it had.
    hear(there);
    EXPECT_TRUE(tips.empty());
    // The tip waits for a garrison without her, not for the next message as such.
    there.defenders.clear();
    hear(there);
    EXPECT_EQ(tips, std::vector<std::string>{"remove_queue_text"});
}

TEST_F(LeagueScreens, WhoHasLeftGivesTheLeagueNothingMore)
{
    auto& techs = CLeagueTechManager::singleton();
    showUniqueDialog<CLeagueUpradeUI>(2);
    showUniqueDialog<CLeagueDonateUI>();
    server.sent();
    techs.requestLeagueDonateNew(techs.kLeagueGold, 1);
    // Shows that the donation does go out while he is a member; otherwise the silence at the end
    // would prove nothing.
    EXPECT_NE(server.sent().find("DONATE"), std::string::npos);
    // Leaving closes both screens and also stops the request itself, which could still be called
    // from a question left open.
    hear(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = GetMainPlayer()->getQoxID()});
    run(1);
    EXPECT_FALSE(CLeagueUpradeUI::_getDialog());
    EXPECT_FALSE(CLeagueDonateUI::_getDialog());
    server.sent();
    techs.requestLeagueDonateNew(techs.kLeagueGold, 1); // he had been asked before
    EXPECT_EQ(server.sent(), "");
}

TEST_F(LeagueScreens, WhoHasLeftIsNotOfferedItsChat)
{
    Probe ui(showUniqueDialog<DominionInfomationShareUI>());
    // Counted anew at each call. One place to share with, the league's chat, has to go while the
    // list is open.
    const auto offered = [&] { return ui.cells<DominionShareCellUI>("m_pListView").size(); };
    const size_t before = offered();
    hear(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = GetMainPlayer()->getQoxID()});
    EXPECT_EQ(offered() + 1, before);
}

TEST_F(LeagueScreens, WhoSharesAgainTooSoonIsToldAndTheListCloses)
{
    // Both rounds share to the league, the second shortly after the first. The first goes through
    // and the expected list of tips is empty; the second is refused with one tip. The list closes
    // either way.
    for (const size_t refusals : {0, 1}) {
        auto* screen = showUniqueDialog<DominionInfomationShareUI>(
            {.share = [](const SShareTarget&) { return std::string("{}"); }});
        screen->share({MyEnumShareType::League, eCC_League});
        run(1);
        EXPECT_EQ(tips, std::vector<std::string>(refusals, "speak_interva_tips"));
        EXPECT_FALSE(DominionInfomationShareUI::_getDialog());
    }
}

TEST_F(LeagueScreens, AMailCanBeSentOnToSeveral)
{
    int sent = 0;
    // In mail mode the list stays open after a choice, so the mail can go to several. The callback
    // counts how often a text was asked for, which is once for each of the two.
    auto* screen = showUniqueDialog<DominionInfomationShareUI>(
        {.mailMode = true, .share = [&](const SShareTarget&) { return std::to_string(++sent); }});
    for (const auto kind : {MyEnumShareType::League, MyEnumShareType::World}) {
        run(5); // the chat's own wait
        screen->share({kind, kind == MyEnumShareType::League ? eCC_League : eCC_World});
    }
    run(1);
    EXPECT_EQ(sent, 2);
    EXPECT_TRUE(DominionInfomationShareUI::_getDialog());
}

TEST_F(LeagueScreens, TheKingGivesNothingWhileOthersWantHisThrone)
{
    // Sets the end of the throne's protection, in seconds from now; a negative number means that
    // it has run out.
    const auto shieldFor = [this](int64_t sec) {
        hear(CMSG_UPDATE_CITY_DOMINION_DEFEND_TIME{.defendTime = int32_t(server.now() + sec)});
    };
    CEmpireBattleManager::singleton();
    // The player gets the id that the next message names as king, so the one thing left to decide
    // is the protection.
    GetMainPlayer()->setLoginID(1001, false);
    hear(CMSG_SYNC_KING_INFO{.kingPlayerId = 1001});
    shieldFor(60);
    EmpireRewardCell reward;
    ASSERT_TRUE(reward.load());
    // The cell decides about its button in show(), so it is shown again before the button is read.
    const auto mayGive = [&] {
        reward.show({.itemId = 10009, .remainingCount = 2});
        return reward.ui.find(Name<>("m_pButtonReward"))->isVisible();
    };
    EXPECT_TRUE(mayGive());
    shieldFor(-1);
    EXPECT_FALSE(mayGive());
}

TEST_F(LeagueScreens, WhoRisesToAnEmptyRankStaysInSight)
{
    setDevice(768, 2400); // all ranks are in view
    Probe ui(showUniqueDialog<LeagueMemberUI>());
    run(1);
    // Member 1008 moves to a rank that had nobody in it while the list is open. The rank has to
    // show him, or he would vanish from sight by his promotion.
    hear(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = {.playerId = 1008, .playerName = "Finch", .memberRank = 4}});
    run(1);
    const auto members = ui.cells<LeagueMemberCell>("m_pListView");
    EXPECT_TRUE(std::ranges::any_of(members, [](LeagueMemberCell* cell) {
        return Probe(cell).text("cell_pTextName").find("Finch") != std::string::npos;
    }));
}

TEST_F(LeagueScreens, AnOpenedRankLeavesTheListWhereItWas)
{
    // Twenty more members of one rank make it long, so opening it changes the height of the list
    // by a good deal.
    for (uint64_t id = 3000; id < 3020; ++id)
        hear(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = {.playerId = id, .memberRank = 2}});
    Probe ui(showUniqueDialog<LeagueMemberUI>());
    run(1);
    const auto first = [&] { return ui.cells<LeagueMemberListCell>("m_pListView").front(); };
    const std::string title = Probe(first()).text("m_pTextName");
    for (int taps = 0; taps < 2; ++taps) {
        // The callback is copied before it is called, as the tap may rebuild the rows and with
        // them the cell that holds it.
        const auto tap = first()->titleClicked;
        tap();
        run(1);
        EXPECT_EQ(Probe(first()).text("m_pTextName"), title);
    }
}

TEST_F(ScreenTest, AGiftOfTheLeagueIsSeenToOpenBeforeItGoes)
{
    enterSample();
    auto* screen = showUniqueDialog<CLeagueGiftUI>();
    run(1);
    const auto gifts = [&] { return Probe(screen).cells<CLeagueGiftUICell>("m_pPanelList"); };
    ASSERT_EQ(gifts().size(), 3u);
    Probe(gifts()[0]).click("Button_Receive");
    // Shortly after the tap the gift is still in the list with its effect running, and its button
    // is off so that it cannot be taken twice.
    run(0.2f);
    ASSERT_EQ(gifts().size(), 3u);
    EXPECT_FALSE(gifts()[0]->ui.find(Name<>("m_pNodeEff"))->getChildren().empty());
    EXPECT_FALSE(gifts()[0]->ui.find(Name<Widget>("Button_Receive"))->isEnabled());
    run(7); // its place closes when he has rested
    EXPECT_EQ(gifts().size(), 2u);
}

TEST_F(ScreenTest, GiftsOpenedOneAfterTheOtherOpenOnceEach)
{
    enterSample();
    Probe ui(showUniqueDialog<CLeagueGiftUI>());
    run(1);
    // Fetched once and used throughout: the cells must outlast the first opening, and a list
    // rebuilt by it would also start the effect anew.
    const auto gifts = ui.cells<CLeagueGiftUICell>("m_pPanelList");
    for (const size_t gift : {0, 1}) {
        Probe(gifts.at(gift)).click("Button_Receive");
        run(0.2f);
    }
    // A second child would mean that opening one gift had started the other's effect again.
    for (const size_t gift : {0, 1})
        EXPECT_EQ(gifts[gift]->ui.find(Name<>("m_pNodeEff"))->getChildren().size(), 1u);
}

TEST_F(ScreenTest, WhatCostsMoreHonourThanHeHasIsRed)
{
    enterSample();
    // One less than the dearer price: 1,500 has to be red and 800 not. With exactly 1,500 the
    // price can be paid and loses its red.
    GetMainPlayer()->setValue(kAttrHonour, 1'499);
    Probe ui(showUniqueDialog<CLeagueShopUI>());
    // Maps each price as it is written, with its comma, to whether it is red. Red is recognised by
    // little green in the colour, below 200.
    const auto prices = [&] {
        std::map<std::string, bool> isRed;
        for (auto* offer : ui.cells<CLeagueShopUICell>("ListView_3")) {
            auto* price = Probe(offer).cells<TaskTipAttributeCell>("m_pPanelPrice").at(0);
            isRed[Probe(price).text("m_pTextItemmun")] =
                price->ui.find(Name<TextHolder>("m_pTextItemmun"))->getTextStyle().color.g < 200;
        }
        return isRed;
    };
    EXPECT_FALSE(prices().at("800"));
    EXPECT_TRUE(prices().at("1,500"));
    GetMainPlayer()->setValue(kAttrHonour, 1'500);
    // A little over a second passes before the prices are looked at again, with the shop still
    // open.
    run(1.1f);
    EXPECT_FALSE(prices().at("1,500"));
}

TEST_F(ScreenTest, AShopWithoutGoodsSaysSo)
{
    enterSample();
    // The first round sees the shop with goods. The reload at its end prepares the second, in
    // which the empty text is due.
    for (const bool isEmpty : {false, true}) {
        EXPECT_EQ(Probe(showUniqueDialog<CLeagueShopUI>()).visible("m_pTextEmpty"), isEmpty);
        CLeagueShopUI::_getDialog()->closeUI();
        run(1);
        GameReloadManager::singleton().doReloaded(); // a castle without a level opens none
    }
}

TEST_F(LeagueScreens, WhoHasTakenADominionStandsInTheChat)
{
    std::vector<std::string> said;
    // Listens where the marquee hands its lines on to the world chat, so the test needs no chat
    // screen.
    listen(CMarqueeManager::singleton().saidToWorld, [&](const std::string& text) { said.push_back(text); });
    hear(CMSG_DOMINION_CHANGE_HAND{
        .details =
            R"({"dominion_id":3,"attacker_league_name":"The Spoons","defender_league_name":"Forks"})"});
    ASSERT_EQ(said.size(), 1u);
    EXPECT_NE(said[0].find("The Spoons"), std::string::npos);
}

TEST_F(LeagueScreens, OnlyWhoGivesPostsSeesHowLongAFreeOneIsClosed)
{
    CDominionMemberManager::singleton();
    hear(CMSG_SYNC_OWNER_DOMINION_ID{.dominionIds = {kFerryGate}});
    hear(CMSG_SYNC_DOMINION_OFFICIAL_INFO{
        .dominionId = kFerryGate,
        .officials = {{.dominionPlaceId = 1, .coolDownEndTime = server.now() + 90}}});
    // Gives the player the rank by way of a member message, shows post 1 in a fresh cell and
    // returns its line about the waiting time, which still runs for 90 seconds.
    const auto lineFor = [this](uint32_t rank) {
        hear(CMSG_SYNC_LEAGUE_MEMBER_NEW{
            .member = {.playerId = GetMainPlayer()->getQoxID(), .memberRank = rank}});
        CDominionPlaceCell post;
        EXPECT_TRUE(post.load());
        const auto* place = CDominionPlaceConfig::singleton().getPlaceInfo(kFerryGate, 1);
        CDominionPlaceCell::showPost(post.ui, kFerryGate, *place);
        return Probe(&post).text("Text_10");
    };
    // Rank 32 may give posts and sees the time; for rank 2 the line stays empty although the post
    // is closed in the same way.
    EXPECT_NE(lineFor(32), "");
    EXPECT_EQ(lineFor(2), "");
}

TEST_F(LeagueScreens, NewsNameWhatThisEditionKnows)
{
    // Turns one piece of news, a kind with its JSON, into the text that is shown. An empty text
    // means that there is nothing to show.
    const auto tell = [](uint8_t kind, const char* text) { return getTextInfo({0, kind, text}).text.text; };
    EXPECT_NE(tell(14, R"({"name":"Old Pike","science_id":1,"level":2})"), "");
    // Science 999 is not in the configuration, so the news is left out rather than shown with a
    // gap in place of the name.
    EXPECT_EQ(tell(14, R"({"name":"Old Pike","science_id":999,"level":2})"), "");
    // The king's dominion is set to one whose name can be looked up; news of kind 20 carries no
    // dominion id and has to take the name from here.
    BannerInfoConfig::singleton().King.id = kFerryGate;
    const std::string freed = tell(20, R"({"name":"Old Pike","slave_official_id":1})");
    const std::string kings = tr(CDominionConfig::singleton().getConfig(kFerryGate)->TID);
    EXPECT_NE(freed.find(kings), std::string::npos) << freed;
}

TEST_F(LeagueScreens, ALateSecondAnswerOpensNothing)
{
    ScreenOpeners::singleton();
    // The request is what entitles one answer to open the screen. The first answer uses it up, so
    // the second must not bring back what the player has closed.
    leagues().requestOtherLeague(502, 0);
    hear(CMSG_SYNC_OTHER_LEAGUE_INFO{.league = {.leagueId = 502}});
    ASSERT_TRUE(LeagueInfoUI::_getDialog());
    LeagueInfoUI::_getDialog()->closeUI();
    run(1);
    hear(CMSG_SYNC_OTHER_LEAGUE_INFO{.league = {.leagueId = 502}}); // he had tapped twice
    EXPECT_FALSE(LeagueInfoUI::_getDialog());
}

TEST_F(LeagueScreens, AnotherLeaguesLeaderHasHisOwnFaceAtOnce)
{
    constexpr uint32_t kWoman = 2;
    auto* page = showUniqueDialog<LeagueInfoUI>({.leagueId = 502, .attrValue21 = kWoman});
    // There is no run() between opening and reading, so the picture has to come from the data
    // handed to the screen and not from a later answer.
    EXPECT_EQ(page->ui.find(Name<ImageView>("m_pImgPlayers"))->getPicture(), "people/lord_woman.png");
}

TEST_F(LeagueScreens, ADaysGiftOpensBeforeOnesEyes)
{
    Probe ui(showUniqueDialog<CLeagueTechUI>());
    // With 60 points the first box can be opened and the second cannot, which the names of their
    // effects show: receiveTip and autoplay.
    hear(CMSG_SYN_LEAGUE_DONATE_REWARD_INFO{.donatePoints = 60});
    const auto boxes = ui.cells<ActivityLoadingBarBoxCell>("m_pPanelDailyReward");
    // Names the first effect on a box. The cells are kept from before the reward, so the change
    // has to happen on the same box in front of the player.
    const auto look = [&](size_t box) {
        return boxes.at(box)->ui.find(Name<>("m_pNodeEffect"))->getChildren().at(0)->getName();
    };
    EXPECT_EQ(look(0) + ' ' + look(1), "receiveTip autoplay");
    // Bit 0 of the mask stands for the first box. It goes over to openBox, and the second keeps
    // its effect.
    hear(CMSG_LEAGUE_DONATE_REWARD_RETURN{.rewardMask = 1, .result = 0});
    run(2);
    EXPECT_EQ(look(0) + ' ' + look(1), "openBox autoplay");
}
