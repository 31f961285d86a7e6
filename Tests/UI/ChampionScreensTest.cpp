#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/Games/RuinsManager.h"
#include "Logic/Activity/Games/WishMasterManager.h"
#include "Logic/CLoadingManager.h"
#include "Protocol/Events/ChampionshipMsg.h"
#include "Protocol/Events/SecretBossMsg.h"
#include "Protocol/Events/WishMasterMsg.h"
#include "Protocol/Wars/BlackKnightMsg.h"
#include "Protocol/Wars/WorldBossMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Activity/Activity7DaysRewardExchangeUI.h"
#include "UI/Competition/ActivityWishMasterUI.h"
#include "UI/Competition/BlackKnightActivityScreens.h"
#include "UI/Competition/CSecretBossUI.h"
#include "UI/Competition/Championship/ChampionshipUI.h"
#include "UI/Competition/WoldbossActivityMainUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/ActivityRewardExchangeNumBoxUI.h"
#include "UI/Foundation/Events/OfferCell.h"

namespace {

class ChampionScreens : public ScreenTest { // a player of the sample in his city
protected:
    ChampionScreens() { enterSample(); }
    int countSent(const std::string& message)
    {
        int count = 0;
        std::istringstream lines(server.sent());
        for (std::string line; std::getline(lines, line);)
            count += line.starts_with(message);
        return count;
    }
};

} // namespace

TEST_F(ChampionScreens, ARewardWithoutAnAnswerCanBeAskedForAgain)
{
    auto* screen = showUniqueDialog<WoldbossActivityAwardUI>();
    run(1);
    const auto tapFirst = [&] {
        Probe(Probe(screen).cells<AcitiviRankMarkOrRankUI>("m_pListView")[0]).click("m_pBtnGet");
    };
    server.once<CMSG_WORLD_BOSS_ACTION_REWARD_REQUEST>([](auto&) {});
    tapFirst();
    run(9);
    tapFirst();
    run(1);
    EXPECT_EQ(countSent("CMSG_WORLD_BOSS_ACTION_REWARD_REQUEST"), 2);
}

TEST_F(ChampionScreens, TheBossesListAndTheOwnLineWriteDamageAlike)
{
    auto* screen = showUniqueDialog<WoldbossActivityMainUI>();
    run(1);
    server.push(CMSG_WORLD_BOSS_ACTION_RETURN{
        .myRank = 0,
        .myScore = 12'345'678'901,
        .bossId = 2,
        .bossHp = 1,
        .rankList = {{1, 0, 12'345'678'901, "Merrit", "SPN"}, {2, -1, 5, "Old Pike", ""}}});
    run();
    const auto places = Probe(screen).cells("m_pRankListView");
    ASSERT_EQ(places.size(), 2u);
    EXPECT_EQ(Probe(places[0]).text("m_pTextAtknum"), "12.3B");
    EXPECT_EQ(Probe(screen).text("m_pSelfRankKillLab"), "12.3B");
    EXPECT_EQ(Probe(places[1]).text("m_pTextRanknum"), tr("rank_list_myrank_over2"));
}

TEST_F(ChampionScreens, EachListOfTheBestAgainstTheKnightsBeginsAtItsTop)
{
    auto* screen = showUniqueDialog<BlackKnightActivityRankUI>();
    run(1);
    CMSG_KNIGHT_ACTION_LEAGUE_RANK_RETURN leagues;
    CMSG_KNIGHT_ACTION_PLAYER_RANK_RETURN players;
    for (int rank = 0; rank < 50; ++rank) {
        leagues.ranks.push_back({.id = 9000 + rank, .rank = rank, .name = "League"});
        players.ranks.push_back({.id = 9000 + rank, .rank = rank, .name = "Player"});
    }
    server.push(leagues);
    server.push(players);
    run();
    const auto first = [&] { return Probe(Probe(screen).cells<RankCell>("m_pPanelRanks")[0]); };
    auto* panel = screen->ui.find(Name<>("m_pPanelRanks"));
    auto* table = dynamic_cast<TableView*>(panel->getChildren()[0].get());
    ASSERT_TRUE(table);
    table->setOffset({0, 0}); // the last
    run();
    EXPECT_FALSE(first().visible("m_pImageRanknum"));
    Probe(screen).click("m_pTabBtnPerson");
    run();
    EXPECT_TRUE(first().visible("m_pImageRanknum"));
    const auto own = Probe(screen).cells<RankCell>("m_pMyPersonInfoNode");
    ASSERT_EQ(own.size(), 1u);
    EXPECT_EQ(Probe(own[0]).text("m_pTextRanknum"), tr("rank_list_myrank_over2"));
}

TEST_F(ChampionScreens, WhoHasTakenHisWishHasAnother)
{
    constexpr int kTraining = 127, kSoldiers = 100;
    auto& lamp = WishMasterManager::singleton();
    server.obey("/event 661 now");
    run();
    EXPECT_FALSE(lamp.canWish()) << "nobody was trained today";
    server.reached(kTraining, 1, kSoldiers);
    for (int wish = 0; wish < 2; ++wish) {
        lamp.requestWishMasterReward();
        run();
        ASSERT_TRUE(lamp.canWish()) << wish;
        for (const int gift : {0, 1}) { // he thinks again
            lamp.requestChooseWashMasterReward(gift);
            run();
            EXPECT_EQ(
                lamp.getWishChooseRewardVector().at(0).id, lamp.getWishAllRewardVector().at(size_t(gift)).id);
        }
        server.obey("/wish");
        run();
        EXPECT_EQ(lamp.getStage(), WishMasterManager::Stage::Ready);
        lamp.requestWishing();
        run();
    }
}

TEST_F(ChampionScreens, OneLevelsGiftAfterTheOtherIsTaken)
{
    auto& season = ChampionshipManager::singleton();
    run(1);
    ASSERT_GE(season.getRewardLevel(), 2);
    server.delayMs = 1000;
    season.requestGainReward(1);
    season.requestGainReward(2);
    run(3);
    for (const int level : {1, 2})
        EXPECT_TRUE(season.getTaken(level) & ChampionshipManager::kOrdinary) << level;
}

TEST_F(ChampionScreens, TasksOfAClosedChampionshipStayAway)
{
    server.push(CMSG_SYNC_CHAMPIONSHIP_CONFIG{});
    run();
    auto* screen = showUniqueDialog<ChampionshipUI>();
    Probe(screen).click("m_pBtnTask");
    run();
    EXPECT_TRUE(Probe(screen).visible("m_pImageBtn_1"));
}

TEST_F(ChampionScreens, AClosedOfferLeadsToTheTasksThatOpenIt)
{
    std::ranges::find(Samples::all(), std::string("championship stall"), &Sample::name)->open();
    run(1);
    auto* screen = ChampionshipUI::_getDialog();
    ASSERT_TRUE(screen);
    const auto offers = Probe(screen).cells<ActivityRewardExchangeUICell>("m_pPanelContent");
    const auto closed =
        std::ranges::find_if(offers, [](auto* offer) { return Probe(offer).visible("m_pGotoButton"); });
    ASSERT_NE(closed, offers.end());
    Probe(*closed).click("m_pGotoButton");
    run(1);
    EXPECT_TRUE(Probe(screen).visible("m_pImageBtn_2"));
}

TEST_F(ChampionScreens, ASwapThatIsPossibleOnceIsConfirmed)
{
    const auto cell = makeCell<OfferCell>();
    int swapped = 0;
    cell->show({.left = 1, .buy = [&](int count) { swapped += count; }});
    Probe(cell.get()).click("m_pBtnExchange");
    EXPECT_EQ(swapped, 0);
    auto* box = ActivityRewardExchangeNumBoxUI::_getDialog();
    ASSERT_TRUE(box);
    Probe(box).click("m_pBtnItemcheck");
    EXPECT_EQ(swapped, 1);
}

TEST_F(ChampionScreens, NobodySwapsAfterTheEnd)
{
    const auto cell = makeCell<OfferCell>();
    bool isRunning = true;
    int swapped = 0;
    cell->show({.left = 1, .buy = [&](int count) { swapped += count; }, .stands = [&] { return isRunning; }});
    for (const bool isQuick : {true, false}) {
        isRunning = true;
        Probe(cell.get()).click("m_pBtnExchange");
        run(1.2);
        auto* box = ActivityRewardExchangeNumBoxUI::_getDialog();
        ASSERT_TRUE(box);
        isRunning = false;
        if (isQuick) Probe(box).click("m_pBtnItemcheck");
        run(1.2);
        EXPECT_FALSE(ActivityRewardExchangeNumBoxUI::_getDialog());
        EXPECT_EQ(swapped, 0);
    }
}

TEST_F(ChampionScreens, OnlyTheFirstPaidThrowAsks)
{
    auto* screen = showUniqueDialog<CSecretBossUI>();
    run(3);
    Probe ui(screen);
    const auto thrown = [&] {
        run(2);
        return countSent("CMSG_ATTACK_SECRET_BOSS_REQUEST");
    };
    ui.click("m_pAttack");
    EXPECT_EQ(thrown(), 1); // the free one
    ui.click("m_pAttack");
    EXPECT_EQ(thrown(), 0);
    Probe(CUIDialogManager::getUIByName("messagebox_ok")).click("m_pButtonConfirm");
    EXPECT_EQ(thrown(), 1);
    ui.click("m_pAttack");
    ui.click("m_pAttack");
    EXPECT_EQ(thrown(), 2);
}

TEST_F(ChampionScreens, WhatIsKnownOfTheRuinsStaysUntilALateAnswer)
{
    server.delayMs = 3000;
    auto* screen = showUniqueDialog<CSecretBossUI>();
    Probe ui(screen);
    const auto isAwaited = [&](const char* part) {
        return CLoadingManager::singleton().isAwaiting(*screen->ui.find(Name<>(part)));
    };
    run(1);
    EXPECT_TRUE(ui.visible("m_pPanelBoss")) << "the login has told of him";
    EXPECT_FALSE(ui.visible("m_pTextName_1")) << "nobody knows yet who has won";
    EXPECT_TRUE(isAwaited("m_pPanelRanks"));
    run(3);
    EXPECT_TRUE(ui.visible("m_pTextName_1"));
    const std::string jackpot = ui.text("m_pTotalGoldTxt");
    for (const char* tab : {"m_pFullAttack", "m_pNormalAttack"}) {
        ui.click(tab);
        run(1);
        EXPECT_TRUE(ui.visible("m_pPanelBoss")) << tab;
        run(2.5f);
        EXPECT_FALSE(ui.visible("m_pEffectLayout")) << tab << ": he has long been there";
    }
    EXPECT_EQ(ui.text("m_pTotalGoldTxt").size(), jackpot.size());
    server.delayMs = 0;
    server.push(CMSG_SECRET_BOSS_RETURN{.bossId = 3, .bossHp = 1000, .leaveTime = server.now() + 600});
    run(2);
    EXPECT_TRUE(ui.visible("m_pEffectLayout")) << "another one";
}

TEST_F(ChampionScreens, TheThirdRubWakesTheLamp)
{
    server.obey("/event 661 now");
    run();
    auto* screen = showUniqueDialog<ActivityWishMasterUI>();
    Probe ui(screen);
    Widget& lamp = *screen->ui.find(Name<Widget>("m_pPanelWipe"));
    for (const int sent : {0, 0, 1}) {
        for (const TouchKind touch : {TouchKind::Began, TouchKind::Moved, TouchKind::Ended})
            lamp.getTouchFunction()(lamp, touch);
        EXPECT_EQ(countSent("CMSG_WIPE_WISHMASTER_REQUEST"), sent);
    }
    run(1);
    EXPECT_TRUE(ui.visible("m_pPanelReward"));
}
