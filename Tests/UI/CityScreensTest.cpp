#include "Config/Building.h"
#include "Config/City.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Grants.h"
#include "Config/Item.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Render/ProgramState.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CLoadingManager.h"
#include "Logic/CUserManager.h"
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Net/Taps.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/League/LeagueStatusMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Render/EasySprite3D.h"
#include "Tests/UI/Gallery.h"
#include "UI/Building/BuildingFacts.h"
#include "UI/Building/BuildingGains.h"
#include "UI/Building/CBuildingDetailListUI.h"
#include "UI/Building/CItemSpeedUpUI.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/City/BuildingLook.h"
#include "UI/City/CCityEditUI.h"
#include "UI/City/CCityPlusDetail.h"
#include "UI/City/CCityPlusUI.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/City/NewCityMap.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/BuyWorkerTime.h"
#include "UI/MainUI/CMainUI.h"
#include "UI/MainUI/HudButtons.h"

namespace {

// A city with the sample's tables.
class CityScreens : public ScreenTest {
protected:
    CityScreens()
    {
        useSample(kEnglish);
        CBuildingDataManager::singleton().init();
        CWorkerManger::singleton().init();
        ItemManager::singleton().init();
        BuildingBuyResManager::singleton();
        put({{1, 1, 8}, {2, 2, 7}, {5, 5, 4}, {21, 21, 7}, {71, 52, 6}});
        server.push(CMSG_WORKER_INFO{.workers = {{.workerId = 0}, {.workerId = 1, .hireSeconds = 86'400}}});
        run();
    }
    struct At {
        int position, kind, level, secondsLeft = 0;
    };
    void put(std::vector<At> buildings)
    {
        CMSG_BUILDING_INFO all;
        for (const auto& [position, kind, level, secondsLeft] : buildings)
            all.buildings.push_back(
                {.position = int16_t(position),
                 .kind = int16_t(kind),
                 .level = int16_t(level),
                 .secondsLeft = secondsLeft,
                 .state = int8_t(secondsLeft ? kUpgrading : kIdle)});
        server.push(all);
        run();
    }
    void give(const std::vector<NumberValue>& items)
    {
        CMSG_ITEM_INFO m;
        m.items.assign(items.begin(), items.end());
        server.push(m);
        run(0.3);
    }
};

} // namespace

TEST(HudButtons, StandInColumnsWithoutGaps)
{
    const struct {
        const char* name;
        size_t count;
        float height;
        std::vector<Vec2> places;
    } cases[] = {
        {"one column", 3, 300, {{45, 48}, {45, 144}, {45, 240}}},
        {"a second one", 5, 300, {{45, 48}, {45, 144}, {45, 240}, {135, 48}, {135, 144}}},
        {"with a rest", 5, 278, {{45, 48}, {45, 144}, {135, 48}, {135, 144}, {225, 48}}},
        {"no room", 3, 0, {}},
    };
    for (const auto& c : cases)
        EXPECT_EQ(HudButtons::placesInColumn(c.count, c.height), c.places) << c.name;
}

TEST_F(CityScreens, AHireCoversTheMissingTimeAndNoMore)
{
    CGlobalConfig::singleton().Employ_Time = 100;
    const struct {
        int64_t missing;
        int periods;
    } cases[] = {{0, 1}, {100, 1}, {101, 2}, {401, 5}, {500, 5}};
    for (const auto& c : cases)
        EXPECT_EQ(BuyWorkerTime::periodsFor(c.missing), c.periods) << c.missing;
}

TEST_F(
    CityScreens,
    BoxesCoverWhatIsMissing) // 10001 holds 10,000 food, 10003 5,000 iron, 10004 now two resources
{
    auto& resources = BuildingBuyResManager::singleton();
    BoxConfig::singleton().rows[10004].Fixed.assign({{1, kAttrWood, 2'000}, {1, kAttrSilver, 2'000}});
    give({{10001, 5}, {10003, 1}, {10004, 2}});
    const struct {
        const char* name;
        std::vector<NumberValue> costs, items;
        int64_t missing;
    } cases[] = {
        {"nothing is missing", {}, {}, 0},
        {"a box that is larger than needed", {{kAttrFood, 500}}, {{10001, 1}}, 0},
        {"as many as it takes", {{kAttrFood, 25'000}}, {{10001, 3}}, 0},
        {"and gold for the rest", {{kAttrFood, 10'000}, {kAttrIron, 8'000}}, {{10001, 1}, {10003, 1}}, 3'000},
        {"all of one kind", {{kAttrFood, 60'000}}, {{10001, 5}}, 10'000},
        {"one box for two", {{kAttrWood, 2'000}, {kAttrSilver, 2'000}}, {{10004, 1}}, 0},
        {"never more than he has", {{kAttrWood, 2'000}, {kAttrSilver, 5'000}}, {{10004, 2}}, 1'000},
    };
    for (const auto& c : cases) {
        resources.showBuyDialog(BuildingBuyResManager::Upgrade, c.costs, {});
        int64_t missing = 0;
        for (const auto& resource : resources.getResources())
            missing += resource.missing;
        const auto isSame = [](const NumberValue& a, const NumberValue& b) {
            return a.id == b.id && a.value == b.value;
        };
        EXPECT_TRUE(std::ranges::equal(resources.trySetMsgToUseItemData(), c.items, isSame)) << c.name;
        EXPECT_EQ(missing, c.missing) << c.name;
    }
}

TEST_F(CityScreens, EveryLevelOfEveryKindTellsWhatItDoes)
{
    for (int kind = 1; kind <= kLastHold; ++kind)
        for (int level = 1; buffsOf(kind, level); ++level)
            for (const BuildingFact* fact : getColumnsOf(kind)) {
                EXPECT_NE(fact->getTitle(), "") << kind;
                fact->value(kind, level);
            }
    const auto* farm = CBuildingFunctionConfig::singleton().getResourctFunction(52, 3);
    ASSERT_TRUE(farm);
    EXPECT_EQ(factsOf(52)[1].value(52, 3), getFormatCount(int64_t(farm->max_capacity)));
    EXPECT_EQ(factsOf(52)[1].value(52, 99), "");
}

TEST_F(CityScreens, TheTableNamesASoldierWhereHeIsNew)
{
    const BuildingFact* soldier = getColumnsOf(kBarracks).back();
    EXPECT_EQ(soldier->getCell(kBarracks, 4), soldier->value(kBarracks, 4));
    EXPECT_EQ(soldier->getCell(kBarracks, 5), "");
    EXPECT_NE(soldier->value(kBarracks, 5), "");
}

TEST_F(CityScreens, ANewLevelBringsOnlyWhatIsNewAndTellsItInFull)
{
    const auto words = [](int kind, int level) {
        std::string all;
        for (const BuildingGain& gain : gainsOf(kind, level))
            if (gain.isWords) all += gain.next.get().text + '|';
        return all;
    };
    const auto wordsAt = [](int kind, int level) { // without what stands there already
        for (const BuildingFact& fact : factsOf(kind))
            if (fact.gain == BuildingFact::Words && fact.value(kind, level) != fact.value(kind, level + 1))
                return fact.value(kind, level + 1) + '|';
        return std::string();
    };
    for (const int kind : {int(kBarracks), int(kWatchTower)})
        for (const int level : {1, 2, 5})
            EXPECT_EQ(words(kind, level), wordsAt(kind, level)) << kind << ' ' << level;
    EXPECT_EQ(words(kAcademy, 0), tr("w_build_21_d") + '|'); // what it is for
    CBuildingDescriptionCell cell;
    ASSERT_TRUE(cell.load());
    const float line = cell.getContentSize().h;
    cell.show({.name = "w_build_21", .next = "speed_waste", .isWords = true});
    EXPECT_GT(cell.getContentSize().h, line);
    for (const char* next : {"w_build_21", "w_build_4"}) {
        cell.show({.name = "w_build_21", .now = "w_build_21", .next = next});
        EXPECT_EQ(cell.ui.find(Name<>("m_pImgArrow"))->isVisible(), next == std::string("w_build_4"))
            << "what stays has no arrow";
    }
}

TEST_F(ScreenTest, ANewFieldTellsTheBonusThatItGets)
{
    enterSample(); // whose lord knows how to farm
    const auto room = [](int level) { return gainsOf(kFirstField, level).back().next.get().text; };
    EXPECT_NE(room(0).find(" +"), std::string::npos) << room(0);
    EXPECT_EQ(room(1).find(" +"), std::string::npos) << room(1);
}

TEST_F(CityScreens, TheTableMarksThePlayersLevel)
{
    Probe ui(showUniqueDialog<CBuildingDetailListUI>({52, 3}));
    const auto rows = ui.cells<CBuildingDetailCell>("m_pListView");
    ASSERT_GT(rows.size(), 3u);
    EXPECT_TRUE(rows[2]->ui.reader.FindController("m_pPanelCur")->isVisible());
    EXPECT_FALSE(rows[1]->ui.reader.FindController("m_pPanelCur")->isVisible());
}

TEST_F(CityScreens, TheTableOfAHoldHasAFaceBeforeTheWords)
{
    auto* head = Probe(showUniqueDialog<CBuildingDetailListUI>({kFirstHold, 3}))
                     .cells<CBuildingDetailCell>("m_pNode")
                     .at(0);
    const Node* face = head->ui.find(Name<>("img_face"));
    const Text* words = head->ui.find(Name<Text>("m_pText1"));
    EXPECT_TRUE(face->isVisible());
    EXPECT_LE(
        face->toWorldSpace({face->getContentSize().w, 0}).x,
        words->toWorldSpace({words->getContentSize().w - words->getRenderedSize().w, 0}).x);
}

TEST_F(CityScreens, TheTableTellsOfKindsThatGiveOnlyPower)
{
    constexpr int kInns = 6;
    Probe ui(showUniqueDialog<CBuildingDetailListUI>({kInns, 3}));
    EXPECT_EQ(ui.cells<CBuildingDetailCell>("m_pListView").size(), 10u);
}

TEST_F(CityScreens, TheQuestionForTheSecondBuilderSaysWhatFor)
{
    const auto question = [](const BuyWorkerTimeParam& missing) {
        return Probe(showUniqueDialog<BuyWorkerTime>(missing)).text("m_pTextDes_1");
    };
    const std::string sawmill = tr("w_build_52");
    EXPECT_EQ(question({}).find(sawmill), std::string::npos);
    EXPECT_NE(question({0, 600, 600, "w_build_52"}).find(sawmill), std::string::npos);
}

TEST_F(CityScreens, ItemsThatFitAreChosenAndUsed)
{
    put({{1, 1, 8}, {71, 52, 6, 1000 + GetMainPlayer()->getBuildingFreeTime()}});
    give({{10101, 5}, {10102, 2}}); // five minutes, an hour
    Probe ui(showUniqueDialog<CItemSpeedUpUI>({71, SpeedUpTarget::Building}));
    EXPECT_EQ(CItemSpeedUpUI::_getDialog()->getClickItemID(), 10101);
    EXPECT_FALSE(ui.visible("m_pBtnRight")) << "all are in view";
    server.sent();
    ui.click("m_pBtnItemcheck");
    EXPECT_NE(server.sent().find("CMSG_BUILDING_OPERAT_REQUEST 17 71 10101 3"), std::string::npos);
}

TEST_F(CityScreens, TheLongestItemThatFitsIsChosenAndInView)
{
    const int free = int(GetMainPlayer()->getBuildingFreeTime());
    put({{1, 1, 8}, {71, 52, 6, 4000 + free}});
    give({{10101, 5}, {10102, 2}}); // five minutes, an hour
    auto* screen = showUniqueDialog<CItemSpeedUpUI>({71, SpeedUpTarget::Building});
    auto* list = dynamic_cast<ListView*>(screen->ui.reader.FindController("m_pListView"));
    list->setContentSize({list->getItems().at(0)->getContentSize().w, list->getContentSize().h});
    showUniqueDialog<CItemSpeedUpUI>({71, SpeedUpTarget::Building});
    EXPECT_EQ(screen->getClickItemID(), 10102);
    EXPECT_FALSE(Probe(screen).visible("m_pBtnRight"));
    put({{1, 1, 8}, {71, 52, 6, 400 + free}}); // one of them was used
    run(1);
    EXPECT_EQ(screen->getClickItemID(), 10101);
    EXPECT_FALSE(Probe(screen).visible("m_pBtnLeft"));
}

TEST_F(CityScreens, WhatIsFreeIsFinishedForNothing)
{
    put({{1, 1, 8}, {71, 52, 6, GetMainPlayer()->getBuildingFreeTime()}});
    give({{10101, 5}});
    Probe ui(showUniqueDialog<CItemSpeedUpUI>({71, SpeedUpTarget::Building}));
    EXPECT_TRUE(CItemSpeedUpUI::_getDialog()->isFree());
    server.sent();
    ui.click("m_pBtnGoldcheck");
    EXPECT_NE(server.sent().find("CMSG_BUILDING_OPERAT_REQUEST 11 71"), std::string::npos);
    EXPECT_FALSE(CItemSpeedUpUI::_getDialog());
}

TEST_F(CityScreens, ItemsForAWorkThatGotShorterAreNotUsedUnasked)
{
    const int free = int(GetMainPlayer()->getBuildingFreeTime());
    put({{1, 1, 8}, {71, 52, 6, 1000 + free}});
    give({{10102, 1}}); // an hour: more than is left
    auto* screen = showUniqueDialog<CItemSpeedUpUI>({71, SpeedUpTarget::Building});
    screen->onClickItem(10102);
    Probe(screen).click("m_pBtnItemcheck");
    ASSERT_TRUE(ItemSpeedTips::_getDialog());
    put({{1, 1, 8}, {71, 52, 6, 60 + free}}); // the league has helped
    run(2);
    EXPECT_FALSE(ItemSpeedTips::_getDialog());
}

TEST_F(CityScreens, AQuestionAboutAWorkEndsWithIt)
{
    put({{1, 1, 8}, {71, 52, 6, 1000 + GetMainPlayer()->getBuildingFreeTime()}});
    give({{10102, 2}}); // an hour: more than is left
    auto* screen = showUniqueDialog<CItemSpeedUpUI>({71, SpeedUpTarget::Building});
    screen->onClickItem(10102);
    Probe(screen).click("m_pBtnItemcheck");
    ASSERT_TRUE(ItemSpeedTips::_getDialog());
    put({{1, 1, 8}, {71, 52, 7}});
    run(1);
    EXPECT_FALSE(ItemSpeedTips::_getDialog());
}

TEST_F(CityScreens, AMissingResourceIsOfferedBeforeAnythingIsSent)
{
    GetMainPlayer()->setValue(kAttrWood, 0);
    server.sent();
    Probe ui(showUniqueDialog<CNewBuildingDetail>({71}));
    ui.click("m_pBtnBuildonce");
    EXPECT_EQ(server.sent().find("CMSG_BUILDING_OPERAT_REQUEST"), std::string::npos);
}

TEST_F(CityScreens, NothingIsOrderedWhileTheOnlyBuilderWorks)
{
    put({{1, 1, 8}, {2, 2, 7}, {5, 5, 4}, {21, 21, 7}, {71, 52, 6}, {72, 52, 5, 5000}});
    server.push(CMSG_WORKER_INFO{.workers = {{.workerId = 0, .position = 72}}});
    run();
    for (const int resource : {kAttrGold, kAttrFood, kAttrWood, kAttrIron, kAttrSilver})
        GetMainPlayer()->setValue(resource, 100'000'000);
    for (const char* button : {"m_pBtnBuildonce", "m_pBtnBuildnow"}) {
        server.sent();
        Probe ui(showUniqueDialog<CNewBuildingDetail>({71}));
        ui.click(button);
        EXPECT_EQ(server.sent().find("CMSG_BUILDING_OPERAT_REQUEST"), std::string::npos) << button;
        EXPECT_TRUE(CNewBuildingDetail::_getDialog()) << button;
    }
}

TEST_F(CityScreens, ALevelWithoutAnAnswerIsNotOfferedAgain)
{
    const auto comeBack = [] {
        COpeatorBuilding::singleton().command(3, 71);
        return CNewBuildingDetail::_getDialog() != nullptr;
    };
    server.once<CMSG_BUILDING_OPERAT_REQUEST>([](auto&) {}); // it refuses
    server.delayMs = 5000;
    buildings().request(BuildingOperation::Upgrade, 71);
    server.delayMs = 0;
    server.push(CMSG_SYSTEM_MESSAGE{.messageId = 1}); // about somebody else
    run(1);
    EXPECT_FALSE(comeBack()) << "the answer would close the window";
    run(5);
    EXPECT_TRUE(comeBack());
}

TEST_F(
    CityScreens, GoldReplacesItemsButNoBuildings) // the sample's next tower needs two items, and three farms
{
    put({{1, 1, 8}, {68, 68, 5}, {71, 52, 6}, {72, 52, 6}});
    GetMainPlayer()->setValue(kAttrGold, 1'000'000);
    auto* screen = showUniqueDialog<CNewBuildingDetail>({68});
    const auto isGray = [&](const char* button) {
        const auto* state = screen->ui.find(Name<Widget>(button))->getInnerRenderer()->getProgramState();
        return state && state->getProgram() == ProgramCache::singleton().get("Gray");
    };
    EXPECT_TRUE(isGray("m_pBtnBuildnow")) << "a farm is missing";
    const auto rows = [&] {
        std::vector<std::string> names;
        for (const auto& cell : Probe(screen).cells("m_pLayerBuildlist"))
            names.push_back(Probe(cell).text("Text_1"));
        return names;
    };
    const auto asOpened = rows();
    EXPECT_TRUE(Probe(Probe(screen).cells("m_pLayerBuildlist").at(0)).visible("m_pBtnBuildlist"))
        << "what is missing stands first";
    screen->getWidgetAsync("m_pBtnBuildonce", [](const Widget* shown) {
        EXPECT_EQ(shown->getName(), "m_pBtnBuildlist") << "a guide leads there, not to the grey button";
    });
    put({{1, 1, 8}, {68, 68, 5}, {71, 52, 6}, {72, 52, 6}, {73, 52, 6}});
    run(1);
    EXPECT_EQ(rows(), asOpened) << "nothing moves while he looks";
    EXPECT_TRUE(isGray("m_pBtnBuildonce"));
    EXPECT_FALSE(isGray("m_pBtnBuildnow"));
    give({{10102, 2}});
    run(1);
    EXPECT_FALSE(isGray("m_pBtnBuildonce")) << "the items have come";
}

TEST_F(CityScreens, BarracksNameTheNextSoldier)
{
    const auto gains = gainsOf(28, 5);
    const auto next = std::ranges::find(
        gains, tr("w_soldier_1003"), [](const BuildingGain& gain) { return gain.name.get().text; });
    ASSERT_NE(next, gains.end());
    EXPECT_EQ(next->next.get().text, tr("build_info_ui_lv", 8));
    EXPECT_FALSE(nextSoldier(28, 8).first);
}

TEST_F(CityScreens, ABonusThatIsOverTellsAgainWhatItDoes)
{
    constexpr int kBonus = 6;
    CCityPlusManager::singleton();
    server.push(CMSG_STATUS_INFO{.buffs = {{.buffId = kBonus, .value = 60, .secondsLeft = 20}}});
    run();
    Probe list(showUniqueDialog<CCityPlusUI>()), detail(showUniqueDialog<CCityPlusDetail>(kBonus));
    const auto countRunning = [&] {
        return std::ranges::count_if(list.cells<CCityPlusCell>("m_pListView"), [](CCityPlusCell* cell) {
            return cell->ui.find(Name<>("m_pLayer"))->isVisible();
        });
    };
    run(1);
    EXPECT_EQ(countRunning(), 1);
    EXPECT_FALSE(detail.visible("m_pTextPrompt"));
    run(20);
    EXPECT_EQ(countRunning(), 0);
    EXPECT_TRUE(detail.visible("m_pTextPrompt"));
}

TEST_F(CityScreens, EachBonusOfTheLeagueIsInSight)
{
    constexpr int kOfLeague = 21;
    memoryFiles()[CCityPlusConfig::file] =
        "<b><bonus PlusType='21' NameTid='w_plus_21' NoteTid='w_plus_21_n' "
        "ItemId='10203,10204' ShopId='17,61'/></b>";
    CCityPlusManager::singleton();
    auto* screen = showUniqueDialog<CCityPlusDetail>(kOfLeague);
    List running(screen->ui, "m_pListView_top");
    std::vector<float> heights;
    for (const size_t count : {1, 2, 1}) {
        CMSG_LEAGUE_STATUS_RETURN bonuses;
        for (const int item : {10203, 10204})
            if (bonuses.buffs.size() < count)
                bonuses.buffs.push_back(
                    {.buffId = ItemConfig::singleton().getItemInofByID(item)->Value,
                     .value = 60,
                     .endTime = SSTimer::getServerTime() + 60});
        server.push(bonuses);
        run(0.2);
        EXPECT_EQ(running.size(), count);
        EXPECT_EQ(running.hidden().after, 0) << count;
        heights.push_back(screen->ui.find(Name<Widget>("m_pPanelBox"))->getContentSize().h);
    }
    EXPECT_GT(heights[1], heights[0]);
    EXPECT_EQ(heights[2], heights[0]);
}

TEST_F(CityScreens, TheHudLeavesWhileFieldsAreMoved)
{
    const Node* hud = showUniqueDialog<CMainUI>()->ui.reader.FindRoot();
    CBuildingDataManager::singleton().startEdit();
    Probe ui(showUniqueDialog<CCityEditUI>());
    CSystemTip::showTid("build_move_ui_error");
    EXPECT_FALSE(hud->isVisible());
    ui.click("m_pBtnCancel");
    EXPECT_FALSE(CCityEditUI::_getDialog());
    EXPECT_TRUE(hud->isVisible());
}

TEST_F(CityScreens, ALettersTitleWaitsUntilTheRingIsClosed)
{
    auto* screen = showUniqueDialog<CMainUI>();
    Probe hud(screen);
    screen->makeRoomForRing(true);
    CMailManager::singleton().letterCame(std::make_shared<CMail>(MailInfo{}));
    EXPECT_FALSE(hud.visible("m_pLayerMail_Information"));
    screen->makeRoomForRing(false);
    EXPECT_TRUE(hud.visible("m_pLayerMail_Information"));
    run(11);
    EXPECT_FALSE(hud.visible("m_pLayerMail_Information"));
}

TEST_F(CityScreens, TalksWaitAmongTheMailsAndOtherLinesInTheChat)
{
    Probe hud(showUniqueDialog<CMainUI>());
    const auto hear = [&](ChatChannel channel) {
        server.push(CMSG_CHAT_HISTORY{
            .messages = {
                {.un64Id = 1,
                 .un64SenderId = 7,
                 .eChannel = channel,
                 .tSendTime = server.now(),
                 .strName = "A"}}});
        run(1.1f);
    };
    hear(eCC_Personal);
    EXPECT_TRUE(hud.visible("m_pTextCircle_0"));
    EXPECT_FALSE(hud.visible("m_pTextChatNum"));
    hear(eCC_World);
    EXPECT_TRUE(hud.visible("m_pTextChatNum"));
}

TEST_F(CityScreens, TheQuestionForGoldEndsWhenNothingIsLeftToPay)
{
    constexpr int kFinishForGold = 25;
    put({{1, 1, 8}, {71, 52, 6, 30 + GetMainPlayer()->getBuildingFreeTime()}});
    GetMainPlayer()->setValue(kAttrGold, 1000);
    COpeatorBuilding::singleton().command(kFinishForGold, 71);
    const auto* question = CUIDialogManager::getUIByName("messagebox_ok");
    ASSERT_TRUE(question);
    run(28);
    EXPECT_TRUE(question->isOpen());
    server.sent();
    run(3);
    EXPECT_FALSE(question->isOpen());
    EXPECT_EQ(server.sent(), "");
}

TEST_F(CityScreens, WhoWantsNoParticlesHasNoWeather)
{
    Probe hud(showUniqueDialog<CMainUI>());
    for (const bool wanted : {false, true}) {
        Particles::setEnabled(wanted);
        run(1.1f);
        EXPECT_EQ(hud.visible("m_pWeather"), wanted);
    }
}

TEST_F(CityScreens, TheLightComesFromOneSideHoweverOneComesHome)
{
    auto& weathers = CClientGlobalConfig::singleton().bg_effect;
    weathers[1].effectId = weathers[2].effectId = 1; // whichever it is
    auto* hud = showUniqueDialog<CMainUI>();
    const auto angle = [hud] {
        const Node* layer = hud->ui.find(Name<>("m_pWeather"));
        return layer && !layer->getChildren().empty() ? layer->getChildren().front()->getRotation() : 0;
    };
    showUniqueDialog<NewCityMapUI>();
    const float atFirst = angle();
    EXPECT_NE(atFirst, 0);
    hud->showWayTo(CMainUI::Place::City);
    hud->showWayTo(CMainUI::Place::Kingdom);
    EXPECT_EQ(angle(), atFirst);
}

TEST_F(CityScreens, ARoofTellsWhatWaitsBelowIt)
{
    LogicLordEquipment::singleton();
    const auto forge = [this](int64_t seconds) {
        server.push(
            CMSG_LORD_EQUIP_MERGE_SYN{.equipId = 7, .configId = 102, .endTime = server.now() + seconds});
        run();
    };
    const int freeSec = GetMainPlayer()->getBuildingFreeTime();
    put(
        {{1, 1, 8},
         {21, 21, 7, 5000 + freeSec},
         {22, 22, 5},
         {71, 52, 6, 5000 + freeSec},
         {72, 52, 6, freeSec}});
    CScienceManager::singleton();
    server.push(CMSG_SCIENCE_INFO{.runningId = 1, .secondsLeft = 1, .levels = {{1, 0}}});
    run(0);
    const struct {
        const char* name;
        std::function<void()> before;
        int position;
        BuildingLook::Tip tip;
        int effect;
        bool hasBar;
    } cases[] = {
        {"a smithy without work", [] {}, 22, BuildingLook::Idle, 8171, false},
        {"a piece on the anvil", [&] { forge(100); }, 22, BuildingLook::None, 0, true},
        {"a finished piece", [&] { forge(-1); }, 22, BuildingLook::Collect, 8170, false},
        {"a long work", [] {}, 71, BuildingLook::None, 0, true},
        {"the rest of a work is free", [] {}, 72, BuildingLook::Free, 0, true},
        {"that of a research, not of the work on its academy", [] {}, 21, BuildingLook::None, 0, true},
    };
    for (const auto& c : cases) {
        c.before();
        const BuildingLook look = lookOf(*CBuildingDataManager::singleton().getBuilding(c.position));
        EXPECT_EQ(look.tip, c.tip) << c.name;
        EXPECT_EQ(look.effect, c.effect) << c.name;
        EXPECT_EQ(look.job.totalSec > 0, c.hasBar) << c.name;
    }
}

TEST_F(CityScreens, ARingOffersWhatCanBeDoneNow)
{
    const int freeSec = GetMainPlayer()->getBuildingFreeTime();
    put({{1, 1, 8}, {2, 2, 10}, {5, 5, 4, 5000 + freeSec}, {21, 21, 4, freeSec}, {71, 52, 6}});
    const struct {
        const char* name;
        int position, operation;
        bool isOffered;
    } cases[] = {
        {"an empty field: nothing to collect", 71, 4, false},
        {"a field: more for a while", 71, 23, true},
        {"a long work: cancel", 5, 7, true},
        {"a long work: gold", 5, 25, true},
        {"a short one costs nothing", 21, 25, false},
        {"a castle without children", 1, 114, false},
        {"a castle: the next level", 1, 3, true},
        {"a wall as high as can be", 2, 3, false},
    };
    for (const auto& c : cases) {
        const auto offered =
            COpeatorBuilding::getNowOpearte(*CBuildingDataManager::singleton().getBuilding(c.position));
        EXPECT_EQ(std::ranges::count(offered, c.operation), c.isOffered) << c.name;
    }
}

TEST_F(ScreenTest, ASlowAnswerToARoofsSignShowsASpinner)
{
    enterSample();
    showUniqueDialog<NewCityMapUI>();
    const CNewMainCityUI& city = *NewCityMapUI::_getDialog()->getMainCityUI();
    const int barracks = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kBarracks);
    server.push(CMSG_SOLDIER_NORMAL_PRODUCE_RETURN{
        .soldierType = LogicNewSoldier::getSoldierTypeByBuildingType(kBarracks),
        .count = 5,
        .endTime = server.now() - 1});
    run(1);
    const Widget* sign = city.getSign(barracks);
    ASSERT_TRUE(sign);
    const Size size = sign->getContentSize();
    Touch finger(0, sign->toWorldSpace({size.w / 2, size.h / 2}));
    server.delayMs = 3000;
    EventDispatcher::singleton().touchBegan(finger);
    EventDispatcher::singleton().touchEnded(finger);
    run(1);
    EXPECT_EQ(CLoadingManager::singleton().countWaiting(), 1u);
    run(3);
    EXPECT_EQ(CLoadingManager::singleton().countWaiting(), 0u);
}

TEST_F(ScreenTest, ATapOnItsWayToABubbleThatLeavesOpensNoRing)
{
    enterSample();
    showUniqueDialog<NewCityMapUI>();
    CNewMainCityUI& city = *NewCityMapUI::_getDialog()->getMainCityUI();
    constexpr int kFarm = 52;
    const int farm = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kFarm);
    city.moveScrollViewToBuidling(farm, 0);
    run(1);
    const Widget* sign = city.getSign(farm);
    ASSERT_TRUE(sign);
    const Size size = sign->getContentSize();
    const Vec2 place = sign->toWorldSpace({size.w / 2, size.h / 2});
    const auto opensRing = [&] {
        Touch finger(0, place);
        EventDispatcher::singleton().touchBegan(finger);
        EventDispatcher::singleton().touchEnded(finger);
        run(0.5);
        return city.getMenu() != nullptr;
    };
    EXPECT_FALSE(opensRing());
    EXPECT_FALSE(city.getSign(farm)) << "it is harvested";
    EXPECT_FALSE(opensRing());
    run(1);
    EXPECT_TRUE(opensRing());
}

TEST_F(CityScreens, ARingCountsWhatWaitsBehindAButton)
{
    put({{7, 7, 1}});
    tModelPopMenuInfo shop{.operation = 19};
    COpeatorBuilding::modifyOperation(*CBuildingDataManager::singleton().getBuilding(7), shop);
    EXPECT_TRUE(shop.redPoint);
    EXPECT_EQ(shop.pointCount, CGlobalConfig::singleton().CamelShop.RefreshMaxTimes);
}

TEST_F(CityScreens, AnOpenRingFollowsGoldAndHelp)
{
    constexpr int kFinishForGold = 25;
    CUserManager::singleton().init();
    put({{1, 1, 8}, {5, 5, 4, 50'000}});
    const auto view = make<OffsetScrollView>(Size{768, 1366});
    UIManager::singleton().getMainLayer()->addChild(view);
    const auto city = make<CNewMainCityUI>(*view);
    ASSERT_TRUE(city->load());
    view->addChild(city);
    const CMainCityBuilding& upgraded = *CBuildingDataManager::singleton().getBuilding(5);
    city->showPopMenu(upgraded, COpeatorBuilding::getNowOpearte(upgraded));
    ASSERT_TRUE(city->getMenu());
    auto* price = dynamic_cast<Text*>(city->getMenu()->getButton(kFinishForGold)->findByName("m_pTextGold"));
    const auto colourWith = [&](int64_t gold) {
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrGold, .value = gold});
        run(0.1);
        return price->getTextStyle().color;
    };
    EXPECT_NE(colourWith(0), colourWith(1'000'000)) << "red: he has too little";

    const std::string before = price->getText();
    const auto leave = [&](int seconds) { // of the upgrade
        server.push(CMSG_UPDATE_BUILDING{
            .building = {
                .position = 5, .kind = 5, .level = 4, .secondsLeft = seconds, .state = int8_t(kUpgrading)}});
        run(0.1);
    };
    leave(40'000);
    ASSERT_TRUE(city->getMenu());
    EXPECT_NE(price->getText(), before);
    Taps::singleton().lineBroke();
    put({{1, 1, 8}, {5, 5, 4, 40'000}}); // after a lost line he is told the same again
    EXPECT_TRUE(city->getMenu());
    Taps::singleton().lineIsBack();
    leave(1);
    EXPECT_FALSE(city->getMenu()) << "it ends for nothing now";
    server.push(CMSG_UPDATE_BUILDING{}); // of no building
    run(0.1);
}

TEST_F(CityScreens, WaterLiesWhereItsDocumentSays)
{
    const std::string models =
        R"({"sea": [{"Position": "12.5, 40", "Scale": 2}], "lake": [{"Position": "1, 2"}], "ice": 5})";
    const struct {
        const char* name;
        Vec2 position;
        float scale;
        bool isKnown;
    } cases[] = {
        {"sea", {12.5f, 40}, 2, true}, {"lake", {1, 2}, 1, true}, {"ice", {}, 1, false}, {"", {}, 1, false}};
    for (const auto& c : cases) {
        const auto water = NewCityMap::jsonArrayTowaterArgs(models, c.name);
        EXPECT_EQ(water.name, c.isKnown ? c.name : "") << c.name;
        EXPECT_EQ(water.position, c.position) << c.name;
        EXPECT_EQ(water.scale, c.scale) << c.name;
    }
    EXPECT_EQ(NewCityMap::jsonArrayTowaterArgs("{", "sea").name, "");

    memoryFiles()["map/water/pond.c3b"] = "mesh art/map/deep_water.svg\nvertex 0 0 0 0 1\nvertex 9 0 0 1 1\n"
                                          "vertex 9 9 0 1 0\nface 0 1 2\n";
    memoryFiles()["map/water/effect_pond.json"] = R"({"_Height": 3, "_TintColor": "0.1, 0.2, 0.3, 0.4"})";
    const auto parent = make<Node>();
    const auto pond = NewCityMap::addWater("pond", *parent, R"({"pond": [{"Position": "7, 8"}]})");
    ASSERT_TRUE(pond);
    EXPECT_EQ(pond->getPosition(), (Vec2{7, 8}));
    EXPECT_FALSE(NewCityMap::addWater("desert", *parent, models));
}

TEST_F(CityScreens, AWorkshopTellsOfItsNewestTrapAtEveryLevel)
{
    const auto& newest = factsOf(kTrapWorkshop).front().own;
    EXPECT_EQ(newest(), "");
    for (const auto& [level, trap] : {std::pair(1, 1), {3, 1}, {4, 4}, {10, 8}}) {
        put({{23, kTrapWorkshop, level}});
        EXPECT_EQ(newest(), tr(numbered("pitfall_info_effect_%d", trap))) << level;
    }
}
