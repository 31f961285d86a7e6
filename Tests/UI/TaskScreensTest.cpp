#include "Base/DateTime.h"
#include "Logic/Activity/Gifts/C7DayskingRoadActivityManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Events/KingRoadMsg.h"
#include "Tests/UI/Probe.h"
#include "UI/Activity/Activity7DaysKingRoadUI.h"
#include "UI/Activity/ActivityUI.h"
#include "UI/Activity/ConquerUI.h"
#include "UI/Activity/EventTasks.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Competition/CPalaceUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/MessageBox/LockedFunction.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/CMainUI.h"
#include "UI/Task/AchievementUI.h"
#include "UI/Task/PlotTaskUI.h"
#include "UI/Task/TaskRoute.h"
#include "UI/Task/TaskTip.h"
#include "UI/Task/TaskUI.h"

TEST_F(ScreenTest, EveryWayOfATaskToAScreenCanBeGone)
{
    enterSample();
    constexpr int kLast = 22, kTasksOfTheDay = 17;
    for (int screen = 1; screen <= kLast; ++screen) {
        SCOPED_TRACE(screen);
        showUniqueDialog<TaskUI>();
        const bool leads = TaskRoute::go({.skipType = 1, .skipValue = screen, .emptyIndex = 1}, 0);
        run(0.5);
        EXPECT_EQ(TaskUI::_getDialog() != nullptr, !leads || screen == kTasksOfTheDay);
        if (screen == kTasksOfTheDay) {
            EXPECT_TRUE(Probe(TaskUI::_getDialog()).visible("Panel_daily"));
        }
        UIManager::singleton().closeAllAutoCloseDialog();
        run(0.5);
    }
}

TEST_F(ScreenTest, ThePalaceWaitsBelowItsTasksUntilOneLeadsAway)
{
    enterSample();
    constexpr int kToScreen = 1, kHeroes = 2;
    Probe palace(showUniqueDialog<CPalaceUI>());
    palace.click("m_pBtnLordTask");
    run(0.5);
    AchievementUI::_getDialog()->closeUI();
    run(0.5);
    ASSERT_TRUE(CPalaceUI::_getDialog());
    palace.click("m_pBtnMainTask");
    run(0.5);
    TaskRoute::go({.skipType = kToScreen, .skipValue = kHeroes}, 0);
    run(0.5);
    EXPECT_FALSE(CPalaceUI::_getDialog());
}

TEST_F(ScreenTest, WhoGoesFromAnEventsTaskLeavesTheEvents)
{
    enterSample();
    constexpr int kToScreen = 1, kHeroes = 2, kNoWay = 99;
    for (const auto& [way, stays] : {std::pair(kNoWay, true), std::pair(kToScreen, false)}) {
        showUniqueDialog<ActivityUI>();
        showUniqueDialog<Activity7DaysKingRoadUI>();
        run(0.5);
        goFromEvents({.skipType = way, .skipValue = kHeroes}, 0);
        run(0.5);
        EXPECT_EQ(ActivityUI::_getDialog() != nullptr, stays);
        EXPECT_EQ(Activity7DaysKingRoadUI::_getDialog() != nullptr, stays);
    }
}

TEST_F(ScreenTest, TheRoadBeginsWithItsFirstDayAndSaysWhatItsEndNeeds)
{
    enterSample();
    C7DayskingRoadActivityManager::singleton();
    const int64_t begin = server.now() - 2 * kDaySec;
    server.push(CMSG_SYNC_KING_ROAD_QUEST_INFO{.beginTime = begin, .endTime = begin + 7 * kDaySec});
    run();
    Probe road(showUniqueDialog<Activity7DaysKingRoadUI>());
    const auto days = road.cells<ActivityRoadTab>("m_pDayListView");
    ASSERT_FALSE(days.empty());
    EXPECT_TRUE(Probe(days[0]).visible("m_pImgDayOn"));
    EXPECT_FALSE(CSystemTip::_getDialog());
    road.click("m_pBtnClaim");
    EXPECT_TRUE(CSystemTip::_getDialog());
}

TEST_F(ScreenTest, WhatOpensWithAChapterDoesNotNameACastle)
{
    memoryFiles()["resource/xml/unlock_lv.xml"] =
        "<f><F ID='15' PowerName='w_unlock_art' BuildLv='9' Chapter='99'/><F ID='16' "
        "PowerName='w_unlock_art' BuildLv='9'/></f>";
    enterSample();
    tellWhenItOpens(15);
    EXPECT_EQ(tips.size(), 1u);
    tellWhenItOpens(16);
    EXPECT_EQ(tips.size(), 1u);
}

TEST_F(ScreenTest, NoQuestTakesThePlaceOfOneThatIsTakenWhileHeIsBusy)
{
    enterSample();
    constexpr int kDone = 2, kTaken = 3, kAdvice = 101;
    server.push(CMSG_UPDATE_QUEST{.quest = {kAdvice, 1, kDone}});
    Probe screen(showUniqueDialog<TaskUI>());
    run(0.1);
    const auto rows = screen.cells<TaskCell>("m_pListViewAll").size();
    server.push(CMSG_UPDATE_QUEST{.quest = {kAdvice, 1, kTaken}});
    run(0.5);
    EXPECT_FALSE(screen.visible("m_pPanelRecommend"));
    EXPECT_EQ(screen.cells<TaskCell>("m_pListViewAll").size(), rows);
    run(8);
    EXPECT_TRUE(screen.visible("m_pPanelRecommend"));
    EXPECT_EQ(screen.cells<TaskCell>("m_pListViewAll").size(), rows - 1);
}

TEST_F(ScreenTest, AQuestWithoutAWaySaysWhatItWants)
{
    enterSample();
    ClientQuestInfo quest = *tasks().getClientQuestInfo(101);
    QuestCofigInfo config = *quest.config;
    config.SkipType = 0;
    quest.config = &config;
    goOnWith(quest);
    EXPECT_TRUE(TaskTip::_getDialog());
}

TEST_F(ScreenTest, AGuideAloneIsAWay)
{
    enterSample();
    constexpr int kToTrain = 6;
    showUniqueDialog<TaskUI>();
    EXPECT_TRUE(TaskRoute::go({}, kToTrain));
    EXPECT_TRUE(CTaskGuideManager::singleton().isInGuide());
    run(0.5);
    EXPECT_FALSE(TaskUI::_getDialog());
}

TEST_F(ScreenTest, WhoComesBackFromATaskOfTheDayFindsTheOthers)
{
    enterSample();
    const auto isDay = [](const int page) {
        showUniqueDialog<TaskUI>(page);
        const bool is = Probe(TaskUI::_getDialog()).visible("Panel_daily");
        TaskUI::_getDialog()->closeDirectly();
        return is;
    };
    EXPECT_TRUE(isDay(TaskUI::kDaily));
    EXPECT_FALSE(isDay(TaskUI::kQuests));
    const auto all = tasks().getDailyTasks();
    ASSERT_FALSE(all.empty());
    const auto cell = makeCell<TaskDailyCell>();
    cell->show(all[0]);
    cell->ui.find(Name<Widget>("m_pButtonGo"))->click();
    UIManager::singleton().closeAllAutoCloseDialog();
    EXPECT_TRUE(isDay(TaskUI::kQuests));
    EXPECT_FALSE(isDay(TaskUI::kQuests));
}

TEST_F(ScreenTest, AGuideBelowTheStoryClosesIt)
{
    enterSample();
    constexpr int kNowhere = 7, kToTrain = 6;
    Plot_quest_newXml::Cell row = *PlotTaskManager::singleton().getTasks().at(0).row;
    row.SkipType = kNowhere, row.GuideID = kToTrain;
    showUniqueDialog<PlotTaskUI>();
    auto cell = make<PlotTaskCell>();
    cell->load();
    cell->show({.row = &row});
    cell->ui.find(Name<Widget>("m_pButtonGo"))->click();
    EXPECT_FALSE(PlotTaskUI::_getDialog());
}

TEST_F(ScreenTest, NewsOfAQuestLeaveAFingerOnItsRow)
{
    enterSample();
    Probe ui(showUniqueDialog<TaskUI>());
    const auto rows = ui.cells<TaskCell>("m_pListViewAll");
    ASSERT_FALSE(rows.empty());
    tasks().questsChanged();
    EXPECT_EQ(ui.cells<TaskCell>("m_pListViewAll"), rows);
}

TEST_F(ScreenTest, ATasksRewardFliesToItsIconOnceItHasCome)
{
    enterSample();
    ScreenOpeners::singleton();
    auto* screen = showUniqueDialog<TaskUI>();
    run(0.5);
    const auto isFlying = [&] {
        return std::ranges::any_of(
            screen->getChildren(), [](auto& part) { return dynamic_cast<IEffect*>(part.get()) != nullptr; });
    };
    const auto quests = tasks().getQuests();
    ASSERT_FALSE(quests.empty());
    ASSERT_EQ(quests.front()->state, ClientQuestInfo::kComplete);
    server.once<CMSG_GAIN_REWARD_REQUEST>([](auto&) {}); // it went with the line
    Probe(Probe(screen).cells<TaskCell>("m_pListViewAll").front()).click("m_pButtonAchieved");
    run(0.2);
    EXPECT_FALSE(isFlying());
    server.push(CMSG_GAIN_REWARD_RSP{
        .questId = quests.front()->questId, .level = quests.front()->level, .success = 1});
    run(1);
    EXPECT_TRUE(isFlying());
}

TEST_F(ScreenTest, WhatIsOverKeepsTheTasksOpenAndSaysSo)
{
    enterSample();
    constexpr int kEvent = 8, kEventPage = 9, kGiftShop = 10, kUnknown = 9999;
    for (const int way : {kEvent, kEventPage, kGiftShop}) {
        EXPECT_FALSE(TaskRoute::go({.skipType = way, .skipValue = kUnknown, .emptyIndex = kUnknown}, 0));
        ASSERT_TRUE(CSystemTip::_getDialog()) << way;
        CSystemTip::_getDialog()->closeDirectly();
    }
}

TEST_F(ScreenTest, NoTaskLeadsToWhatIsNotOn)
{
    constexpr int kMonthlyGift = 16, kFirstWeek = 19, kSeason = 21;
    for (const int screen : {kMonthlyGift, kFirstWeek, kSeason})
        EXPECT_FALSE(TaskRoute::go({.skipType = 1, .skipValue = screen}, 0)) << screen;
}

TEST_F(ScreenTest, ATaskForMoreFieldsLeadsToTheLandThatIsStillClosed)
{
    enterSample();
    const auto* city = showUniqueDialog<NewCityMapUI>();
    run(1);
    constexpr int kToFreePlot = 5, kSawmill = 51, kOnClosedLand = 79;
    ASSERT_LT(buildings().getEmtpyIndexByBuildingType(kSawmill), 0); // he has as many as the open land bears
    EXPECT_TRUE(TaskRoute::go(
        {.skipType = kToFreePlot, .skipValue = kSawmill, .type = kTaskBuildings, .emptyIndex = kOnClosedLand},
        0));
    run(1);
    EXPECT_FALSE(city->getMainCityUI()->getMenu());
    EXPECT_EQ(city->getMainCityUI()->moveScrollViewToBuidling(kOnClosedLand, 1), 0); // it is there
    goToBuilding(buildings().getHighestLvlBuidingIndex(kCastle));
    run(1);
    EXPECT_TRUE(goToFreePlot(kSawmill)); // so does a building that needs more of them
    run(1);
    EXPECT_FALSE(city->getMainCityUI()->getMenu());
    EXPECT_FALSE(CNewBuildingDetail::_getDialog());
}

TEST_F(ScreenTest, NobodyIsLedToPayForTheBankThatOpensForNothing)
{
    enterSample();
    showUniqueDialog<NewCityMapUI>();
    run(1);
    goToKind(kBank);
    run(1);
    EXPECT_FALSE(CNewBuildingDetail::_getDialog());
    EXPECT_EQ(tips, std::vector<std::string>{"era_unlock_text1"}); // his castle is too small
}

TEST_F(ScreenTest, WhoHasDoneEveryTaskIsLedToNone)
{
    enterSample();
    const Node* wayToNext = showUniqueDialog<CMainUI>()->ui.reader.FindController("m_pLayerTask_Tips");
    ASSERT_TRUE(wayToNext);
    Probe screen(showUniqueDialog<TaskUI>());
    EXPECT_TRUE(wayToNext->isVisible());
    EXPECT_FALSE(screen.visible("m_pTextEmpty"));
    server.push(CMSG_SYN_ALL_QUEST{});
    run();
    EXPECT_TRUE(wayToNext->isVisible()); // the story goes on
    server.push(CMSG_SYNC_PLOT_QUEST_INFO_NEW{.chapterId = 99});
    run();
    EXPECT_FALSE(wayToNext->isVisible());
    EXPECT_TRUE(screen.visible("m_pTextEmpty"));
}

TEST_F(ScreenTest, WhatOpensWithTheCastleSaysSoAtOnce)
{
    enterSample();
    Probe screen(showUniqueDialog<ConquerUI>());
    const auto isBankOpen = [&] { // which comes last
        return Probe(screen.cells<ConquerUnlockCell>("m_pListViewUnlock").back()).text("m_pTextUnlockTip") ==
            "Open";
    };
    run(1);
    EXPECT_FALSE(isBankOpen());
    const int castle = buildings().getHighestLvlBuidingIndex(kCastle);
    server.push(CMSG_UPDATE_BUILDING{.building = {.position = int16_t(castle), .kind = kCastle, .level = 9}});
    run(1);
    EXPECT_TRUE(isBankOpen());
}

TEST_F(ScreenTest, TutorialsKnowATaskByItsPlaceAndByItsNumber)
{
    enterSample();
    auto* story = showUniqueDialog<PlotTaskUI>();
    ASSERT_TRUE(story);
    const auto tasks = PlotTaskManager::singleton().getTasks();
    const auto find = [&](const std::string& name) {
        Widget* found = nullptr;
        story->getWidgetAsync(name, [&](Widget* widget) { found = widget; });
        return found;
    };
    ASSERT_GT(tasks.size(), 1u);
    EXPECT_TRUE(find("cell_1"));
    EXPECT_EQ(find("cell_1"), find("go_" + std::to_string(tasks[1].row->TasksID)));
    EXPECT_FALSE(find("cell_99"));
}

TEST_F(ScreenTest, AChapterShowsAllThatItWillBring)
{
    enterSample();
    const auto* story = showUniqueDialog<PlotTaskUI>();
    const auto* chapter = PlotTaskManager::singleton().getChapter();
    ASSERT_TRUE(story && chapter);
    for (size_t slot = chapter->RewardItem.size() + chapter->RewardNature.size(); slot > 0; --slot) {
        const Node* reward = story->ui.reader.FindController("m_pLayout_" + std::to_string(slot));
        EXPECT_TRUE(reward && reward->isVisible()) << slot;
    }
}
