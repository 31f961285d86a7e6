#include "Config/Text.h"
#include "LocalServer/Events/Counts.h"
#include "Logic/Activity/AnniversaryManager.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Games/CAskAnswerActivityManager.h"
#include "Logic/Activity/Games/LogicLuckyStore.h"
#include "Logic/Activity/Games/SweetyActivityManager.h"
#include "Logic/Activity/Gifts/AccumulationManager.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/Activity/Wars/WarKingManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/CLoadingManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/COnlineRewardsVipManager.h"
#include "Logic/Store/DailyRechargeManager.h"
#include "Logic/Store/LogicWeeklyPass.h"
#include "Logic/Store/PointMallManager.h"
#include "Protocol/Events/FlipCardMsg.h"
#include "Protocol/Events/LuckyBoxMsg.h"
#include "Protocol/Events/LuckyLineMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/Events/SolomonMsg.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Activity/ActivityAskAnswerApplyUI.h"
#include "UI/Activity/ActivityAskAnswerQuestionUI.h"
#include "UI/Activity/ActivityOperationUI.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Activity/ActivitySpecialDetailUI.h"
#include "UI/Activity/ActivityWeekCycleUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarGroupUI.h"
#include "UI/Competition/Mobilization/MobilizationTaskUI.h"
#include "UI/Competition/WarKingActivityMainUI.h"
#include "UI/Competition/WoldbossActivityMainUI.h"
#include "UI/EventOperations/EventLuckyStore.h"
#include "UI/EventOperations/EventOperationsLuckyBox.h"
#include "UI/EventOperations/EventOperationsLuckyWheel.h"
#include "UI/EventOperations/EventOperationsPageCastle.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventOperations/EventPageFlipCardActivity.h"
#include "UI/EventOperations/EventPageSolomon.h"
#include "UI/EventOperations/EventPageSweetyActivity.h"
#include "UI/EventOperations/OnlineRewardsPageVipBox.h"
#include "UI/EventOperations/OnlineRewardsUI.h"
#include "UI/Foundation/Events/GoodsShelf.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Tutorial/NpcQuestionAndAnswerUI.h"

// The sample's events through their whole life, as `/event` of the local server moves them.
class EventPhases : public ScreenTest {
protected:
    EventPhases()
    {
        enterSample();
        restart();
    }
    void move(int event, const char* when)
    {
        server.obey("/event " + std::to_string(event) + ' ' + when);
        run();
    }
    void restart()
    {
        GameReloadManager::singleton().doReloaded();
        GetMainPlayer()->setServerId(1);
        enter();
        CGameLogic::singleton().userInfoComplete();
        run();
    }
    void expectNewRound(unsigned event, Probe page, const char* ownPoints) // while it is open
    {
        run(1);
        const std::string noPoints = tr("activity_my_score", 0);
        EXPECT_NE(page.text(ownPoints), noPoints);
        move(int(event), "soon");
        run(11);
        EXPECT_EQ(page.text(ownPoints), noPoints);
    }
    static int64_t countLetters() // with what he has left behind, or won
    {
        return std::ranges::count_if(mails().getMailGroup(kMailNotice), [](const MailPtr& mail) {
            const auto* letter = mail->get<SystemMailBody>();
            constexpr int kLeftBehind = 2, kSavings = 637;
            return letter && mail->hasGifts() && (letter->type == kLeftBehind || letter->type == kSavings);
        });
    }
};

TEST_F(EventPhases, APageOfTheHubRunsWithItsEvent)
{
    const struct {
        int event, page;
    } cases[] = {{1, 33},   {605, 4}, {624, 25}, {625, 21}, {634, 24}, {635, 11},
                 {636, 27}, {637, 8}, {638, 19}, {643, 38}, {646, 36}};
    const auto isRunning = [](int page) { return hub().getRound(page).isRunning(); };
    for (const auto& [event, page] : cases) {
        for (const bool now : {false, true}) {
            move(event, now ? "now" : "before");
            EXPECT_EQ(isRunning(page), now) << page;
            restart();
            EXPECT_EQ(isRunning(page), now) << page << " after a restart";
        }
        move(event, "soon");
        EXPECT_FALSE(isRunning(page)) << page;
        run(11);
        EXPECT_TRUE(isRunning(page)) << page << " has begun";
        move(event, "after");
        EXPECT_FALSE(isRunning(page)) << page;
        restart();
        EXPECT_FALSE(isRunning(page)) << page << " after a restart";
    }
}

TEST_F(EventPhases, AListedEventRunsInItsTime)
{
    constexpr unsigned kHolyPlaces = 638; // they began with the server
    constexpr unsigned kKnights = 621;    // a week after one visit comes the next
    for (const auto& event : events().getListed()) {
        if (event.isSpecial || event.id == kHolyPlaces) continue;
        for (const std::string when : {"before", "now", "after"}) {
            if (event.id == kKnights && when == "after") continue;
            move(int(event.id), when.c_str());
            const bool isRunning = events().getRound(event.id).isRunning();
            EXPECT_EQ(isRunning, when == "now") << event.id << ' ' << when;
            restart();
            EXPECT_EQ(events().getRound(event.id).isRunning(), isRunning) << event.id << " after a restart";
        }
    }
}

TEST_F(EventPhases, WhatWasEarnedAndNotTakenIsNotLost)
{
    const struct {
        int event;
        int atItsEnd, later; // letters; some can still be taken for a while
        const char* earn = "";
    } cases[] = {
        {604, 0, 1}, {605, 1, 0}, {626, 1, 0, "/paid 3021"}, {636, 1, 0, "/paid 3311"}, {637, 1, 1},
        {639, 1, 0}, {646, 1, 0}, {660, 0, 1, "/paid 3811"},
    };
    for (const int event : {605, 637, 639}) // they begin some days later
        move(event, "now");
    server.obey("/paid 3021");
    constexpr int kStudy = 19, kTimes = 8;
    for (int i = 0; i < kTimes; ++i)
        server.reached(kStudy, 0, 1);
    for (int letters = 0; const auto& [event, atItsEnd, later, earn] : cases) {
        run(2); // what ends at once comes in one letter
        if (*earn) server.obey(earn);
        move(event, "after");
        EXPECT_EQ(countLetters(), letters += atItsEnd) << event;
        restart();
        run(1); // letters are fetched in batches
        EXPECT_EQ(countLetters(), letters) << event << " after a restart";
        move(event, "now");
        EXPECT_EQ(countLetters(), letters += later) << event << " with the next round";
    }
}

TEST_F(EventPhases, WhoHasTakenEveryBoxThatHeSawHasLeftNoneBehind)
{
    constexpr int kEvent = DailyRechargeManager::Everybody;
    auto& recharges = DailyRechargeManager::singleton();
    server.obey("/paid 3021");
    run();
    EXPECT_TRUE(recharges.requestDailyRechargeAward(kEvent, recharges.getCurDay(kEvent)));
    run();
    move(626, "after");
    EXPECT_EQ(countLetters(), 0);
}

TEST_F(EventPhases, ABadgeGoesWithWhatCanBeTaken)
{
    constexpr int kSavings = 8, kPass = 36;
    move(637, "now");
    server.obey("/paid 3021");
    move(637, "after");
    const int boxes = hub().getTipNum(kSavings);
    ASSERT_GT(boxes, 0) << "there is an hour for them";
    AccumulationManager::singleton().requestReward(AccumulationManager::Recharge, 1);
    run();
    EXPECT_EQ(hub().getTipNum(kSavings), boxes - 1);
    run(3600);
    EXPECT_EQ(hub().getTipNum(kSavings), 0);

    auto& pass = LogicWeeklyPass::singleton();
    ASSERT_GT(pass.countReady(1), 0);
    move(646, "after");
    EXPECT_EQ(hub().getTipNum(kPass), 0) << "it came by mail";
    server.sent();
    pass.requestReward(1, 2);
    EXPECT_EQ(server.sent(), "") << "a tap that came too late";
}

TEST_F(EventPhases, AnExamEndsWithItsDay)
{
    auto& exams = CAskAnswerActivityManager::singleton();
    move(603, "now");
    run(1);
    exams.request_CMSG_ASK_MODULE_START_REQUEST();
    run();
    ASSERT_EQ(exams.getStatus(), CAskAnswerActivityManager::Status::Running);
    showUniqueDialog<ActivityAskAnswerQuestionUI>();
    run(1);
    ASSERT_TRUE(ActivityAskAnswerQuestionUI::_getDialog());
    run(double(exams.getRound().secondsLeft()) + 1);
    run(1);
    EXPECT_FALSE(ActivityAskAnswerQuestionUI::_getDialog());
}

TEST_F(EventPhases, AnExamsSpinnerLiesOnTheTappedAnswer)
{
    move(603, "now");
    run(1);
    CAskAnswerActivityManager::singleton().request_CMSG_ASK_MODULE_START_REQUEST();
    run();
    auto* exam = showUniqueDialog<ActivityAskAnswerQuestionUI>();
    run(1);
    server.delayMs = 3000;
    Probe(Probe(exam).cells<ActivityAskAnswerCell>("m_pListAnswers")[0]).click("m_ImgNormal");
    run(1);
    EXPECT_EQ(CLoadingManager::singleton().countWaiting(), 1u);
    EXPECT_FALSE(CLoadingManager::singleton().isAwaiting(*exam->ui.find(Name<>("m_pListAnswers"))));
}

TEST_F(EventPhases, WhoComesBackToAnExamSeesWhatHeHasAnswered)
{
    move(603, "now");
    run(1);
    CAskAnswerActivityManager::singleton().request_CMSG_ASK_MODULE_START_REQUEST();
    run();
    std::vector<ActivityAskAnswerCell*> cells;
    const auto open = [&] { // the answers in their order
        cells = Probe(showUniqueDialog<ActivityAskAnswerQuestionUI>())
                    .cells<ActivityAskAnswerCell>("m_pListAnswers");
        std::vector<int> numbers;
        for (const auto* cell : cells)
            numbers.push_back(cell->getNumber());
        return numbers;
    };
    const auto before = open();
    ASSERT_EQ(before.size(), 4u);
    run(1);
    server.delayMs = 3000;
    Probe(cells[2]).click("m_ImgNormal");
    run(0.5);
    ActivityAskAnswerQuestionUI::_getDialog()->closeDirectly();
    run(0.5);
    EXPECT_EQ(open(), before);
    EXPECT_TRUE(CLoadingManager::singleton().isAwaiting(*cells[2]->ui.find(Name<>("m_ImgNormal"))));
    server.sent();
    cells[0]->ui.find(Name<Widget>("m_ImgNormal"))->click();
    EXPECT_EQ(server.sent(), "") << "it is answered";
    run(2.5);
    EXPECT_TRUE(Probe(cells[2]).visible("m_pImgRight") || Probe(cells[2]).visible("m_pImgError"));
}

TEST_F(EventPhases, NothingOpensWhereAnExamIsAboutTo)
{
    move(603, "now");
    run(1);
    server.delayMs = 3000;
    Probe page(showUniqueDialog<ActivityAskAnswerApplyUI>());
    run(1);
    const auto mayOpen = [] {
        auto& ui = ActivityAskAnswerApplyUI::_getDialog()->ui;
        return std::pair(
            ui.find(Name<Widget>("m_pHelpBtn"))->isEnabled(),
            ui.find(Name<Widget>("m_pRewardBtn"))->isEnabled());
    };
    EXPECT_EQ(mayOpen(), std::pair(true, true));
    page.click("m_pBtnStart");
    EXPECT_EQ(mayOpen(), std::pair(false, false));
    run(2.5); // what the page has asked for comes first
    EXPECT_EQ(mayOpen(), std::pair(false, false));
    run(1);
    EXPECT_EQ(mayOpen(), std::pair(true, true)) << "it has begun";
}

TEST_F(EventPhases, TheExpeditionBeginsWhileItsPageIsOpen)
{
    move(631, "soon");
    Probe page(showUniqueDialog<ActivityRandDetailUI>(631));
    run(1);
    EXPECT_NE(page.text("m_pTextPageTitle"), tr("kvk_activity_3"));
    server.sent();
    run(11);
    EXPECT_EQ(page.text("m_pTextPageTitle"), tr("kvk_activity_3")); // the first stage
    const std::string sent = server.sent();
    for (const char* question : {"CMSG_QUERY_KINGDOM_ACTION 1", "CMSG_KINGDOM_SERVER_ACTION_VALUE_REQUEST"})
        EXPECT_NE(sent.find(question), std::string::npos) << question;
}

TEST_F(EventPhases, WhoWaitsWithHisGroupForTheBattleStaysThere)
{
    move(606, "before");
    emperorWar().requestWorldBattleSignupNew();
    emperorWar().requestAllGroupInfo();
    run(1);
    ASSERT_FALSE(emperorWar().GetAllGroups().empty());
    emperorWar().requestJoinGroup(emperorWar().GetAllGroups().front().groupId);
    run(1);
    move(606, "soon");
    run(2);
    showUniqueDialog<ActivityEmperorWarGroupUI>(ActivityEmperorWarGroupUI::kMine);
    run(11);
    ASSERT_EQ(emperorWar().GetActivityStage().stage, SEmperorWarActivityStage::Battle);
    EXPECT_TRUE(ActivityEmperorWarGroupUI::_getDialog());
    move(606, "after");
    run(1);
    EXPECT_FALSE(ActivityEmperorWarGroupUI::_getDialog());
}

TEST_F(EventPhases, TheCamelsPageGoesOnWithTheNextRound)
{
    constexpr unsigned kCamels = 622;
    expectNewRound(kCamels, showUniqueDialog<ActivityOperationUI>(kCamels), "m_pMyScoreLab1");
    move(kCamels, "after");
    run(1);
    EXPECT_FALSE(ActivityOperationUI::_getDialog());
}

TEST_F(EventPhases, TheCamelsPageTellsNoPointsBeforeTheServerDoes)
{
    server.delayMs = 1000;
    Probe page(showUniqueDialog<ActivityOperationUI>(622u));
    for (const bool isTold : {false, true}) {
        run(isTold ? 1 : 0.5);
        for (const char* points : {"m_pMyScoreLab1", "m_pMyRankLab1"})
            EXPECT_EQ(page.visible(points), isTold) << points;
    }
}

TEST_F(EventPhases, TheBosssRewardsCanBeTakenForAWhile)
{
    const auto& boss = CWorldBossActivityManager::singleton();
    move(int(CWorldBossActivityManager::getActivityID()), "now");
    showUniqueDialog<WoldbossActivityAwardUI>();
    for (const auto phase : {EventPhase::Running, EventPhase::Over}) {
        run(1);
        ASSERT_EQ(boss.getActivityStage().phase, phase);
        EXPECT_TRUE(WoldbossActivityAwardUI::_getDialog());
        run(double(boss.getActivityStage().secondsLeft()));
    }
    run(2);
    EXPECT_FALSE(WoldbossActivityAwardUI::_getDialog());
}

TEST_F(EventPhases, TheBoardOfCommonTasksCallsNobodyWhenItsRoundIsOver)
{
    constexpr int kAllHands = 630;
    move(kAllHands, "now");
    Probe page(showUniqueDialog<MobilizationTaskUI>());
    run(1);
    const std::string noTask = tr("event_league_no_task");
    EXPECT_EQ(page.text("m_pTextNoTask"), noTask);
    move(kAllHands, "after");
    run(6);
    EXPECT_NE(page.text("m_pTextNoTask"), noTask);
}

TEST_F(EventPhases, AnOpenPageGoesOnWithTheNextRound)
{
    constexpr unsigned kRace = 601, kHelpingHands = 602;
    move(kRace, "now");
    countBuilding(server, 600);
    expectNewRound(kRace, showUniqueDialog<ActivityRandDetailUI>(kRace), "m_pTextMyscore");

    Probe bonus(showUniqueDialog<ActivitySpecialDetailUI>(kHelpingHands));
    const std::string over = tr("event_clock_over");
    for (const char* when : {"now", "after", "now"}) {
        move(kHelpingHands, when);
        EXPECT_EQ(bonus.text("m_pTextTime") == over, when == std::string("after"));
    }
}

TEST_F(ScreenTest, AWheelsNextRoundHasPrizesOfItsOwn)
{
    memoryFiles()["resource/xml/drop.xml"] =
        "<d><Random DropID='1'><List ID='10001' Num='1'/></Random>"
        "<Random DropID='2'><List ID='10001' Num='1'/><List ID='10002' Num='1'/></Random></d>";
    memoryFiles()["resource/xml/wheel_of_gift.xml"] = "<w><W Id='2' Rounds='1,1;2,2'/></w>";
    memoryFiles()["resource/xml/wheel_of_gift_cycle.xml"] =
        "<r><R Rounds='1' Drop='1'/><R Rounds='2' Drop='2'/></r>";
    enterSample();
    const int64_t now = server.now();
    server.push(CMSG_SYNC_WHEEL_INFO{
        .wheels = {
            {.beginTime = now,
             .endTime = now + 100,
             .openDuration = 5,
             .closedDuration = 1,
             .wheelType = 2}}});
    run();
    Probe hub(showUniqueDialog<EventOperationsUI>(34));
    run(1);
    const auto pages = hub.cells<EventOperationsLuckyWheel>("m_pPanelContent");
    ASSERT_EQ(pages.size(), 1u);
    Probe page(pages[0]);
    EXPECT_EQ(page.cells("m_pFileNodeItem0").size(), 1u);
    EXPECT_EQ(page.cells("m_pFileNodeItem1").size(), 0u);
    run(6);
    EXPECT_EQ(page.cells("m_pFileNodeItem1").size(), 1u);
}

TEST_F(EventPhases, AMultiplierShowsOnWhatTheLuckyBoxHolds)
{
    move(635, "now");
    Probe hub(showUniqueDialog<EventOperationsUI>(11));
    run(1);
    const auto pages = hub.cells<EventOperationsLuckyBox>("m_pPanelContent");
    ASSERT_EQ(pages.size(), 1u);
    Probe page(pages[0]);
    for (const auto& [times, count] : {std::pair(0, "5"), {2, "5x2"}, {0, "5"}}) {
        server.push(CMSG_SYNC_LUCKY_TURNTABLE_INFO{.nextTimes = times});
        run(0.1);
        EXPECT_EQ(Probe(page.cells("m_pFileNodeItem6").at(0)).text("m_pTextCount2"), count);
    }
}

TEST_F(EventPhases, WhatIsOverIsNotThrownAwayAnyMore)
{
    move(625, "now");
    server.push(CMSG_DESSERT_ACTION_REWARD_INFO_RETURN{.desserts = {{1, 1, 0}}});
    run(1);
    showUniqueDialog<SweetyActivityMsgBox>();
    run(1);
    EXPECT_TRUE(SweetyActivityMsgBox::_getDialog());
    move(625, "after");
    run(1);
    EXPECT_FALSE(SweetyActivityMsgBox::_getDialog());
}

TEST_F(EventPhases, PlatesAreLaidInTheirOrder)
{
    move(625, "now");
    Probe hub(showUniqueDialog<EventOperationsUI>(SweetyActivityManager::kPage));
    run(1);
    const auto pages = hub.cells<EventPageSweetyActivity>("m_pPanelContent");
    ASSERT_EQ(pages.size(), 1u);
    Probe page(pages[0]);
    page.click("m_pBtnDo"); // he has read what it is about
    page.click("panel_add_4");
    const int room = SweetyActivityManager::getRoom(1);
    EXPECT_EQ(page.text("m_pTextUseTip"), tr("sweety_choose", 1, 0, room)) << "the first one that is empty";
    for (int dish = 0; dish < room; ++dish)
        Probe(page.cells<EventPageSweetyActivityItem>("m_pListView_items").at(size_t(dish)))
            .click("m_pImageSelect");
    page.click("m_pBtnDo");
    run(1);
    EXPECT_EQ(page.text("m_pTextUseTip"), tr("sweety_choose", 2, 0, SweetyActivityManager::getRoom(2)));
}

TEST_F(EventPhases, DishesAreCookedOnce)
{
    move(625, "now");
    CMSG_DESSERT_ACTION_REWARD_INFO_RETURN info;
    for (int plate = 1; plate <= SweetyActivityManager::kPlates; ++plate)
        info.plates.push_back({.plateId = plate, .rewardId = 1});
    Probe hub(showUniqueDialog<EventOperationsUI>(SweetyActivityManager::kPage));
    run(1); // the server has told of its plates
    auto* page = hub.cells<EventPageSweetyActivity>("m_pPanelContent").at(0);
    server.push(info);
    run();
    Probe(page).click("m_pBtnDo");
    Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonYes");
    server.push(CMSG_DESSERT_ACTION_COOKING_RETURN{});
    run(0.5); // the cloud is there
    EXPECT_FALSE(Probe(page).visible("m_pBtnDo"));
}

TEST_F(EventPhases, AfterANewLoginTheCardsLieAsTheServerHasThem)
{
    const auto sample =
        std::ranges::find(Samples::all(), std::string("treasure cards turned"), &Sample::name);
    Probe hub(dynamic_cast<EventOperationsUI*>(sample->open()));
    const auto cards = hub.cells<TreasureCard>("m_pPanelContent");
    ASSERT_EQ(cards.size(), size_t(CFlipCardManager::kCards));
    Probe page(hub.cells<EventPageFlipCardActivity>("m_pPanelContent").at(0));
    for (const int turned : {1, 0, 3, 9}) { // after the last one there is a new board
        CMSG_SYNC_TREASURE_CARD_QUEST_INFO info{
            .beginTime = server.now() - 60, .endTime = server.now() + 86400, .activityType = 19};
        for (int card = 0; card < turned; ++card)
            info.flippedCards[uint8_t(card)] = {1, 1};
        server.push(info);
        run(1);
        const bool goesOn = turned && turned < CFlipCardManager::kCards;
        EXPECT_EQ(std::ranges::count_if(cards, &TreasureCard::isUp), goesOn ? turned : 0) << turned;
        EXPECT_EQ(page.visible("m_pBtnShow"), goesOn) << turned;
        EXPECT_EQ(page.visible("m_pBtnDo"), !goesOn) << turned;
    }
}

TEST_F(EventPhases, ShuffledCardsOutlastALine)
{
    const auto sample =
        std::ranges::find(Samples::all(), std::string("treasure cards turned"), &Sample::name);
    Probe hub(dynamic_cast<EventOperationsUI*>(sample->open()));
    Probe page(hub.cells<EventPageFlipCardActivity>("m_pPanelContent").at(0));
    const CMSG_SYNC_TREASURE_CARD_QUEST_INFO info{
        .beginTime = server.now() - 60, .endTime = server.now() + 86400, .activityType = 19};
    server.push(info);
    run(1);
    server.push(CMSG_TREASURE_CARD_REWARD_INFO_RETURN{.cardRewards = {9, {1, 1}}});
    run(1);
    page.click("m_pBtnDo"); // shuffles them
    run(2);
    ASSERT_TRUE(page.visible("m_pNodePuke"));
    server.push(info); // as after each login
    run(1);
    EXPECT_TRUE(page.visible("m_pNodePuke"));
}

TEST_F(EventPhases, ACloudHidesHowPlatesBecomeDesserts)
{
    auto& kitchen = SweetyActivityManager::singleton();
    move(625, "now");
    for (int plate = 1; plate <= SweetyActivityManager::kPlates; ++plate) {
        auto dishes = kitchen.getMenu(plate);
        dishes.resize(size_t(SweetyActivityManager::getRoom(plate)));
        kitchen.requestSetReward(plate, dishes);
        run();
    }
    Probe hub(showUniqueDialog<EventOperationsUI>(SweetyActivityManager::kPage));
    run(1);
    Probe page(hub.cells<EventPageSweetyActivity>("m_pPanelContent").at(0));
    page.click("m_pBtnDo");
    Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonYes");
    run(0.5);
    EXPECT_EQ(kitchen.getStage(), SweetyActivityManager::Stage::Eat);
    EXPECT_FALSE(page.visible("m_pBtnEat"));
    run(1.5);
    EXPECT_TRUE(page.visible("m_pBtnEat"));
}

TEST_F(EventPhases, AStallSellsOnceItIsOpen)
{
    move(634, "soon");
    Probe hub(showUniqueDialog<EventOperationsUI>(PointMallManager::kPage));
    run(1);
    const auto good = [&] { return Probe(hub.cells<GoodsCell>("m_pPanelContent").at(0)); };
    EXPECT_EQ(good().text("m_pTextLock"), tr("Point_shop_activity_not_start_1"));
    EXPECT_TRUE(good().visible("m_pPanelLock"));
    expectReadable(*EventOperationsUI::_getDialog(), "a stall that opens soon");
    run(11);
    EXPECT_FALSE(good().visible("m_pPanelLock"));
}

TEST_F(EventPhases, CardsAndFavoursLeadTheHubEvenWithNothingToTake)
{
    constexpr int kCards = 3, kFavours = 15, kSmallCards = 73,
                  kFirstThatDoesNot = 20; // it has nothing to take
    const auto pages = hub().getPages();
    const auto placeOf = [&](int page) { return std::ranges::find(pages, page) - pages.begin(); };
    ASSERT_LT(placeOf(kFirstThatDoesNot), std::ssize(pages));
    for (const int page : {kCards, kFavours, kSmallCards})
        EXPECT_LT(placeOf(page), placeOf(kFirstThatDoesNot)) << page;
}

TEST_F(EventPhases, ATabThatWasCutOffIsWholeOnceItIsTapped)
{
    Probe hub(showUniqueDialog<EventOperationsUI>(0));
    run(0.1);
    const auto tabs = hub.cells<EventOperationsTabCell>("m_pListViewTab");
    const ListView* list = EventOperationsUI::_getDialog()->ui.find(Name<ListView>("m_pListViewTab"));
    const auto rightOf = [&](size_t tab) {
        return tabs[tab]->getBoundingBox().right() + list->getOffset().x;
    };
    const float width = list->getContentSize().w;
    size_t cut = 0;
    while (cut + 1 < tabs.size() && rightOf(cut) <= width)
        ++cut;
    ASSERT_GT(rightOf(cut), width);
    Probe(tabs[cut]).click("m_pTabButton");
    run(0.5);
    EXPECT_LE(rightOf(cut), width + 0.5f);
}

TEST_F(EventPhases, APageStaysWhenItsLastGiftIsTaken)
{
    constexpr int kCastleGifts = 6, kTakenGifts = 48, kAll = 15;
    Probe hub(showUniqueDialog<EventOperationsUI>(kCastleGifts));
    run(0.1);
    GetMainPlayer()->setExtraAttr(kTakenGifts, kAll);
    run(0.1);
    EXPECT_EQ(hub.cells<EventOperationsPageCastleUpgrade>("m_pPanelContent").size(), 1u);
}

TEST_F(EventPhases, ATabShowsItsNameOrItsTime)
{
    constexpr int kWheel = 33;
    move(1, "now");
    Probe hub(showUniqueDialog<EventOperationsUI>(kWheel));
    run(0.1);
    const auto tabs = hub.cells<EventOperationsTabCell>("m_pListViewTab");
    const auto tab = std::ranges::find(tabs, kWheel, &EventOperationsTabCell::page);
    ASSERT_NE(tab, tabs.end());
    for (const float moment : {0.1f, 0.2f, 0.4f}) { // while they change places
        (*tab)->refresh();
        run(4 + moment);
        (*tab)->refresh();
        run(1);
        EXPECT_EQ((*tab)->ui.find(Name<>("m_pTextName"))->getOpacity(), 255) << moment;
        EXPECT_EQ((*tab)->ui.find(Name<>("m_pTextTime"))->getOpacity(), 0) << moment;
    }
}

TEST_F(EventPhases, TheTabOfThePictureCountsToTheLastGift)
{
    for (const auto& [when, phase] : {std::pair("now", EventPhase::Running), {"after", EventPhase::Over}}) {
        move(646, when);
        EXPECT_EQ(hub().getRound(AnniversaryManager::kPage).phase, phase);
    }
}

TEST_F(EventPhases, TheNextScratchCardMayBeLate)
{
    server.push(CMSG_SYNC_LUCKY_SHOP_INFO{.resetTime = server.now() + 1, .luckyValue = 1, .itemsId = 1});
    run(3);
    Probe hub(showUniqueDialog<EventOperationsUI>(LogicLuckyStore::kPage));
    run();
    Probe page(hub.cells<EventLuckyStore>("m_pPanelContent").at(0));
    EXPECT_EQ(page.text("m_pTextTime"), tr("lucky_store_due"));
}

TEST_F(EventPhases, AScratchCardIsRubbedByStrokesThatBeginBesideIt)
{
    server.push(CMSG_SYNC_LUCKY_SHOP_INFO{.resetTime = server.now() + 60, .luckyValue = 1, .itemsId = 1});
    run();
    Probe hub(showUniqueDialog<EventOperationsUI>(LogicLuckyStore::kPage));
    run(1);
    auto* page = hub.cells<EventLuckyStore>("m_pPanelContent").at(0);
    const Widget& card = *page->ui.find(Name<Widget>("m_pPanelSellOff"));
    for (float y = 20; y < card.getContentSize().h; y += 60) {
        Touch touch(0, card.toWorldSpace({-40, y}));
        EventDispatcher::singleton().touchBegan(touch);
        touch.moveTo(card.toWorldSpace({card.getContentSize().w, y}));
        EventDispatcher::singleton().touchMoved(touch);
        EventDispatcher::singleton().touchEnded(touch);
    }
    EXPECT_TRUE(LogicLuckyStore::singleton().isOpen());
}

TEST_F(EventPhases, AVipBoxIsSeenToOpen)
{
    auto* screen = showUniqueDialog<OnlineRewardsUI>(OnlineRewardsUI::kVipBoxes);
    run();
    const auto tap = [screen](size_t box) {
        const auto boxes = Probe(screen).cells<OnlineRewardsPageVipBoxReward>("m_pPanelContent");
        ASSERT_GT(boxes.size(), box);
        Probe(boxes[box]).click("m_pLayerContent_1");
    };
    tap(0);
    run(0.5);
    EXPECT_FALSE(vip().isBoxReceived(1));
    tap(1); // meanwhile
    run(1);
    EXPECT_EQ(std::pair(vip().isBoxReceived(1), vip().isBoxReceived(2)), std::pair(true, false));
}

TEST_F(EventPhases, WhoLeavesAGameWhileItTurnsIsToldWhatItBrought)
{
    constexpr int kItem = 10001;
    for (const int event : {1, 624, 635})
        move(event, "now");
    const auto play = [this](const char* game, const auto& answer) {
        SCOPED_TRACE(game);
        const auto sample = std::ranges::find(Samples::all(), std::string(game), &Sample::name);
        ASSERT_NE(sample, Samples::all().end());
        auto* hub = dynamic_cast<IUniqueDialog*>(sample->open());
        ASSERT_TRUE(hub);
        run(1);
        server.push(answer);
        run(0.1);
        EXPECT_FALSE(NewRewardEffect::_getDialog()) << "before the end";
        hub->closeDirectly();
        run(0.2);
        auto* told = NewRewardEffect::_getDialog();
        ASSERT_TRUE(told);
        EXPECT_EQ(Probe(told).cells("m_pListViewAll").size(), 1u);
        told->closeDirectly();
        run(1);
    };
    play("lucky wheel", CMSG_WHEEL_TURN_RETURN{.turns = 1, .wheelType = 1, .rewards = {{kItem, 1}}});
    play("lucky box", CMSG_LUCKY_TURNTABLE_TURN_RETURN{.turns = 1, .rewards = {{2, kItem, 1}}});
    play(
        "five in a row",
        CMSG_LUCKY_LINE_OPEN_RETURN{
            .result = 1, .openCount = 1, .openedCards = {1}, .rewards = {{kItem, 1}}});
    play("treasure cards turned", CMSG_TREASURE_CARD_GET_REWARD_RETURN{.position = 2, .reward = {1, 1}});
    play("treasure map", CMSG_SOLOMON_ROLL_DICE_RETURN{.dice = 1, .rewards = {{kItem, 1}}});
}

TEST_F(EventPhases, TheMapsQuestionWaitsForItsPage)
{
    constexpr int kMap = 23, kSign = EventOperationsManager::kSign;
    EventOperationsUI::open(kMap);
    run(1);
    EventOperationsUI::open(kSign);
    server.push(CMSG_SYNC_SOLOMON_INFO{.mapId = 1, .answerTag = 1});
    run(2);
    EXPECT_FALSE(NpcQuestionAndAnswerUI::_getDialog());
    EventOperationsUI::open(kMap);
    run(2);
    EXPECT_TRUE(NpcQuestionAndAnswerUI::_getDialog());
}

TEST_F(EventPhases, AMapIsCrossedWhenThePieceIsThere)
{
    constexpr int kMap = 23;
    const auto tellLaps = [this](int laps) {
        server.push(CMSG_SYNC_SOLOMON_INFO{.mapId = 1, .circleCount = laps});
        run(0.1);
    };
    Probe hub(showUniqueDialog<EventOperationsUI>(kMap));
    run(1);
    tellLaps(1);
    Probe page(hub.cells<EventPageSolomon>("m_pPanelContent").at(0));
    const std::string before = page.text("m_pTxtProgress");
    server.push(CMSG_SOLOMON_ROLL_DICE_RETURN{.dice = 1});
    tellLaps(2);
    EXPECT_EQ(page.text("m_pTxtProgress"), before);
    run(10);
    EXPECT_NE(page.text("m_pTxtProgress"), before);
}

TEST_F(EventPhases, NobodyRacesForAPlaceInAStageThatIsOver)
{
    move(629, "now");
    Probe screen(showUniqueDialog<WarKingActivityMainUI>(WarKingManager::singleton().getActivityId()));
    run(1);
    for (const bool isOver : {false, true}) {
        EXPECT_EQ(Probe(screen.cells("m_pListView_Info").at(0)).visible("m_pTextRanknote"), !isOver);
        if (!isOver) screen.click("m_pBtnLeft");
        run(2);
    }
}

TEST_F(EventPhases, WhoSeesAnEventEndIsToldSo)
{
    const struct {
        int event;
        std::function<void()> open;
    } cases[] = {
        {635, [] { EventOperationsUI::open(11); }},
        {638, [] { EventOperationsUI::open(19); }},
        {639, [] { showUniqueDialog<ActivityWeekCycleUI>(); }},
    };
    for (const auto& [event, open] : cases) {
        move(event, "now");
        open();
        run(1);
        EXPECT_FALSE(CSystemTip::_getDialog()) << event;
        move(event, "after");
        run(1);
        ASSERT_TRUE(CSystemTip::_getDialog()) << event;
        EXPECT_EQ(Probe(CSystemTip::_getDialog()).text("m_pTextIntermediate"), tr("event_clock_over"));
        CSystemTip::_getDialog()->closeDirectly();
        UIManager::singleton().closeAllAutoCloseDialog();
    }
}

// What a screen asks when it opens, it asks again after a new login: what was said meanwhile is lost.
struct ScreenQuestion {
    const char *sample, *question;
};
static void PrintTo(const ScreenQuestion& row, std::ostream* out)
{
    *out << row.sample;
}
class ScreenQuestions : public ScreenTest, public testing::WithParamInterface<ScreenQuestion> {};

TEST_P(ScreenQuestions, AreAskedAgainAfterANewLogin)
{
    enterSample();
    server.obey("/event 625 now"); // the pudding
    run(1);
    server.sent();
    const auto isAsked = [&] {
        run(0.5);
        return server.sent().find(GetParam().question) != std::string::npos;
    };
    const auto sample = std::ranges::find(Samples::all(), std::string(GetParam().sample), &Sample::name);
    ASSERT_NE(sample, Samples::all().end());
    const Ref<Node> screen(sample->open());
    EXPECT_TRUE(isAsked());
    CGameLogic::singleton().userInfoComplete();
    EXPECT_TRUE(isAsked());
}
INSTANTIATE_TEST_SUITE_P(
    All, ScreenQuestions,
    testing::ValuesIn(std::initializer_list<ScreenQuestion>{
        {"harvest race", "CMSG_QUERY_CYCLE_ACTION 601"},
        {"swap stall", "CMSG_COMMON_EXCHAGE_COUNT_REQUEST 628"},
        {"builder race", "CMSG_QUERY_RUSH_ACTION 1"},
        {"quiz days", "CMSG_ASK_MODULE_INFO_REQUEST"},
        {"holy places", "CMSG_QUERY_HOLY_PLACE_ACTION_INFO"},
        {"camel weeks", "CMSG_QUERY_OPERATION_ACTION 1"},
        {"war of kings", "CMSG_QUERY_WAR_KING_ACTION 629 2"},
        {"kingdom expedition", "CMSG_QUERY_KINGDOM_ACTION 2"},
        {"big picture", "CMSG_ANNIVERSARY_DONATE_INFO_REQUEST"},
        {"pudding hour", "CMSG_DESSERT_ACTION_REWARD_INFO_REQUEST"},
        {"treasure map", "CMSG_SOLOMON_INFO_REQUEST"},
        {"places of the rich", "CMSG_ACCUMULATION_RANK_REQUEST 1"},
        {"boxes for those who stay", "CMSG_VIP_BOX_INFO_REQUEST"},
        {"group buy", "CMSG_GROUP_GIFT_SERVER_BUY_TIMES_REQUEST"},
        {"world boss", "CMSG_WORLD_BOSS_ACTION_REQUEST"},
        {"championship", "CMSG_COMMON_EXCHAGE_COUNT_REQUEST 648"},
        {"league tasks", "CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST"},
        {"league task rewards", "CMSG_MOBILIZATION_ACTION_STATUS_REQUEST"},
        {"league task places", "CMSG_MOBILIZATION_ACTION_RANK_INFO_REQUEST"},
        {"crown war sign up", "CMSG_WORLD_BATTLE_ACTION_REQUEST"},
        {"crown war groups", "CMSG_WORLD_BATTLE_GROUP_INFO_REQUEST"},
        {"crown war places", "CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST"},
        {"crown war scores", "CMSG_WORLD_BATTLE_ACTION_DETAIL_REQUEST"},
        {"crown war rewards", "CMSG_WORLD_BATTLE_ACTION_DETAIL_REQUEST"},
        {"league war signs up", "CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW"},
        {"league war ranks", "CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_REQUEST"},
        {"league war scores", "CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW"},
        {"buff war signs up", "CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW"},
        {"battle map", "CMSG_LEAGUE_BATTLEFIELD_MAPINFO_REQUEST"},
        {"battle map buffs", "CMSG_LEAGUE_BATTLEFIELD_MAPINFO_REQUEST"},
        {"black knights", "CMSG_KNIGHT_ACTION_REQUEST"},
        {"black knight ranks", "CMSG_KNIGHT_ACTION_PLAYER_RANK_REQUEST"},
        {"black knight rewards", "CMSG_KNIGHT_ACTION_DETAIL_REQUEST"},
        {"black knight scores", "CMSG_KNIGHT_ACTION_DETAIL_REQUEST"},
        {"dominion", "CMSG_QUERY_DOMINION_DETAIL_INFO"},
        {"dominion defence", "CMSG_QUERY_DOMINION_DEFEND_INFO"},
        {"dominion posts", "CMSG_QUERY_DOMINION_SIMPLE_BATTLE_INFO"},
        {"league building", "CMSG_LEAGUE_BUILDING_DETAIL_REQUEST"},
        {"league building defence", "CMSG_QUERY_LEAGUEBUILD_DEFEND_INFO"},
        {"league mine", "CMSG_LEAGUE_BUILD_COLLECT_TIME_REQUEST"},
        {"league storehouse", "CMSG_STOREHOUSE_INFO_REQUEST"},
        {"reinforcements", "CMSG_QUERY_DEFEND_ARMY_INFO"},
        {"league other members", "CMSG_QUERY_OTHER_LEAGUE_MEMBER"},
        {"league help", "CMSG_QUERY_LEAGUE_HELP"},
        {"rank power", "CMSG_RANK_INFO_REQUEST"},
        {"rank contributions", "CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST"},
        {"friends", "CMSG_FRIEND_VIEW_REQUEST"},
        {"friends requests", "CMSG_FRIEND_APPLY_VIEW_REQUEST"},
        {"invites", "CMSG_INVITE_INFO_REQUEST"},
        {"envelope own", "CMSG_LUCKY_GIFT_DETAILED_INFO_REQUEST"},
        {"lord details", "CMSG_GET_MYSELF_EXTRA_ATTRIBUTE"},
        {"prison", "CMSG_LORD_CATCH_INFO_REQUEST"},
        {"rewards offered", "CMSG_LORD_BEREWARD_INFO_REQUEST"},
        {"throne", "CMSG_QUERY_KING_INFO_REQUEST"},
        {"king rewards", "CMSG_KING_REWARD_INFO_REQUEST"},
        {"kingdom news", "CMSG_QUERY_ALL_DOMINION_BATTLE"},
        {"emperor offices", "CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_REQUEST"},
        {"emperor history", "CMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST"},
        {"map servers", "CMSG_WORLD_BATTLE_SERVER_OFFICIAL_REQUEST"},
        {"map migration", "CMSG_MIGRATE_COST_REQUEST"},
        {"map province", "CMSG_QUERY_ALL_DOMINION_OCCUPY"}}),
    [](const auto& info) {
        std::string name = info.param.sample;
        std::ranges::replace(name, ' ', '_');
        return name;
    });
