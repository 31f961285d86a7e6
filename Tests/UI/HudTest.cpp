/*
 * Opens the main screen, changes something behind it and checks that the screen follows. The
 * changes come as server messages, as the player's own orders, as other dialogs laid over it, or
 * as moves between city and map. Most checks compare a state with the one before it, so a first
 * reading or an ASSERT makes sure that there was something to change. Where a test reads the
 * screen with no run() in between, the change has to come from the call itself.
 */
#include "Config/Xml/Unlock.h"
#include "Logic/CGameLoad.h"
#include "Logic/CGameLogic.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/City/CCityEditUI.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Notices/CMarqueeUI.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/CMainUI.h"
#include "UI/MainUI/HudCalls.h"
#include "UI/Map/MapWays.h"
#include "UI/Task/TaskUI.h"

TEST_F(ScreenTest, NoButtonOfTheHudCoversAnother)
{
    useSample(kEnglish);
    const auto* hud = showUniqueDialog<CMainUI>();
    std::set<std::pair<int, int>> places;
    size_t shown = 0;
    // Sorts the visible buttons into squares of 50 by 50. Two at x 110 and 140 in the same line
    // both land in square 2, so the set ends up smaller than the count.
    for (const auto& button : hud->ui.reader.FindController("panel_top_gift")->getChildren()) {
        if (!button->isVisible()) continue;
        places.emplace(int(button->getPosition().x) / 50, int(button->getPosition().y) / 50);
        ++shown;
    }
    // An empty row would pass the comparison below, so a few buttons have to be there.
    EXPECT_GT(shown, 2u);
    EXPECT_EQ(places.size(), shown);
}

TEST_F(ScreenTest, WhatIsOnStandsAboveTheCityFromTheStart)
{
    useSample(kEnglish);
    // Calls makeManagers with 0, 1, 2 and so on until it returns false; the body only moves to the
    // next row.
    for (int row = 0; CGameLoad::makeManagers(row);)
        ++row;
    Probe hud(showUniqueDialog<CMainUI>()); // the server tells the rest after that
    // Were the button visible already, the last check would say nothing about what
    // userInfoComplete() does.
    ASSERT_FALSE(hud.visible("m_pLayerBtn_Day7Ac"));
    enter();
    game().userInfoComplete();
    EXPECT_TRUE(hud.visible("m_pLayerBtn_Day7Ac"));
}

TEST_F(ScreenTest, HisNameMakesWayForWhatHePays)
{
    useSample(kEnglish);
    Probe hud(showUniqueDialog<CMainUI>());
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrFood, .value = 500});
    // Short enough to catch the moment in which the name is hidden; the longer run after it must
    // bring the name back.
    run(0.1);
    EXPECT_FALSE(hud.visible("m_pTextLords_Name"));
    run(1.5);
    EXPECT_TRUE(hud.visible("m_pTextLords_Name"));
}

TEST_F(ScreenTest, WhoHasOrderedABuilderSeesNoIdleOne)
{
    enterSample();
    Probe hud(showUniqueDialog<CMainUI>());
    // Fixes the starting text, so that the other one can only come from the order below.
    ASSERT_EQ(hud.text("m_pNorBuildFreeTitle"), tr("main_builder_idle"));
    buildings().request(BuildingOperation::Upgrade, buildings().getHighestLvlBuidingIndex(kBarracks));
    EXPECT_EQ(hud.text("m_pNorBuildFreeTitle"), tr("main_builder_called")); // there is no answer yet
}

TEST_F(ScreenTest, EventsMakeWayForANoticeThatRunsAboveThem)
{
    useSample(kEnglish);
    const Node& row = *showUniqueDialog<CMainUI>()->ui.reader.FindController("panel_top_gift");
    // Height of the first visible button, or 0 if there is none. It is measured, not written down,
    // so the test holds for any layout.
    const auto height = [&] {
        const auto& buttons = row.getChildren();
        const auto first = std::ranges::find_if(buttons, &Node::isVisible);
        return first == buttons.end() ? 0 : (*first)->getPosition().y;
    };
    const float before = height();
    auto* notice = showUniqueDialog<CMarqueeUI>({.text = "The king has a cold."});
    run(1.1f);
    // A smaller y is lower on the screen: the row has moved down while the notice runs.
    EXPECT_LT(height(), before);
    notice->closeDirectly();
    run(1.1f);
    // The very same height is wanted, so that notices can't push the row a little further each
    // time.
    EXPECT_EQ(height(), before);
}

TEST_F(ScreenTest, TheHudFollowsWhatIsSaidAndWhatGoes)
{
    useSample(kEnglish);
    auto* hud = showUniqueDialog<CMainUI>();
    // Looks the cells up at each call, because a message or a block changes the list.
    const auto lines = [&] { return Probe(hud).cells<MainChatCell>("m_pListViewChat"); };
    server.push(CMSG_CHAT_HISTORY{
        .messages = {
            {.un64Id = 1,
             .un64SenderId = 7,
             .eChannel = eCC_World,
             .strContent = "[chat_type: eCC_Group][chat_face]_4",
             .strName = "Anna"}}});
    run();
    // Has to stop the test on failure, since the next line reads the first cell.
    ASSERT_EQ(lines().size(), 1u);
    EXPECT_TRUE(Probe(lines()[0]).visible("m_pPanelEmoji"));
    // Blocks the sender of the only line. The list is read straight after, so it must be emptied
    // without waiting for run().
    chat().addBlock(7);
    EXPECT_TRUE(lines().empty());
}

TEST_F(ScreenTest, ABattleLeavesTheHudAsThePlayerWantsIt)
{
    enterSample();
    HudCalls::open();
    // Asks for the dialog each time, since it is closed and opened again in between and a kept
    // pointer would outlive it.
    const auto shows = [](const char* name) { return Probe(CMainUI::_getDialog()).visible(name); };
    // Neither of the two may show at first; at the end both must. Otherwise the last check could
    // pass without anything having been remembered.
    EXPECT_FALSE(shows("Image_channel_tip2") || shows("m_pImgScrollBtnsDown"));
    HudCalls::setChatChannel(chat().getLeagueChannel());
    Probe(CMainUI::_getDialog()).click("m_pScrollBtns");
    HudCalls::close();
    HudCalls::open();
    EXPECT_TRUE(shows("Image_channel_tip2") && shows("m_pImgScrollBtnsDown"));
}

TEST_F(ScreenTest, WhereKingdomsMeetTheLeaguesButtonIsThatOfHisSide)
{
    enterSample();
    Probe hud(showUniqueDialog<CMainUI>());
    // First 2, then 0, so the button must change to the side's text and also find its way back.
    for (const int64_t map : {2, 0}) {
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrMap, .value = map});
        run(1.1f);
        EXPECT_EQ(
            hud.text("m_pTextUnion"), tr(map ? "champion_war_event_main_page_force_btn" : "main_btn_league"));
        EXPECT_EQ(hud.visible("m_pImgForce"), map != 0);
    }
}

TEST_F(ScreenTest, TheSeasonStandsHigherWhileThereIsNoCalendar)
{
    useSample(kEnglish);
    auto* hud = showUniqueDialog<CMainUI>();
    const Node& season = *hud->ui.reader.FindController("m_pContest");
    const Node& calendar = *hud->ui.reader.FindController("m_pLayerBtn_Activity");
    for (const bool hasCalendar : {true, false}) {
        hud->ui.show("m_pLayerBtn_Activity", hasCalendar);
        run(1.1f);
        // A hidden node keeps its position, so the calendar's height can be compared even when it
        // isn't shown. The two heights must be equal exactly when there is no calendar.
        EXPECT_EQ(season.getPosition().y == calendar.getPosition().y, !hasCalendar);
    }
}

TEST_F(ScreenTest, TheQuestionMarkComesWithItsLesson)
{
    useSample(kEnglish);
    // Made before the message is pushed, so that the finished lessons have somewhere to arrive.
    CTutorialManager::singleton();
    const Node& help = *showUniqueDialog<CMainUI>()->ui.reader.FindController("m_pPanelHelp");
    EXPECT_FALSE(help.isVisible());
    server.push(CMSG_SYN_ALL_COMPLETE_GUIDE{.guideIds = {1001, 1018}});
    run(1.1f);
    EXPECT_TRUE(help.isVisible());
}

TEST_F(ScreenTest, NoListOfWorksLiesOverABuildingThatIsPointedAt)
{
    useSample(kEnglish);
    Probe hud(showUniqueDialog<CMainUI>());
    auto* city = showUniqueDialog<NewCityMapUI>();
    hud.click("m_pLayerQueue");
    ASSERT_TRUE(hud.visible("m_pLayerLinedClick"));
    // The callback does nothing, as the widget itself isn't wanted: merely asking for it must
    // close the list, and at once.
    city->getWidgetAsync("building_1", [](Widget*) {});
    EXPECT_FALSE(hud.visible("m_pLayerLinedClick"));
}

TEST_F(ScreenTest, BackKeyEndsWhatLiesOverTheCityBeforeItAsksToQuit)
{
    useSample(kEnglish);
    // Sends the key's release through the dispatcher, so whatever listens there decides who takes
    // it.
    const auto back = [] { EventDispatcher::singleton().keyReleased(kBackKey); };
    int quits = 0;
    listen(UIManager::singleton().quitAsked, [&] { ++quits; });
    Probe hud(showUniqueDialog<CMainUI>());
    hud.click("m_pLayerQueue");
    back();
    EXPECT_FALSE(hud.visible("m_pLayerLinedClick"));

    // The edit state and its screen are set up separately, and one press must end both.
    CBuildingDataManager::singleton().startEdit();
    showUniqueDialog<CCityEditUI>();
    back();
    EXPECT_FALSE(CCityEditUI::_getDialog());
    EXPECT_FALSE(CBuildingDataManager::singleton().isInEditStatus());
    // Two presses so far, and each had something to close. Only the third finds nothing over the
    // city and asks to quit.
    EXPECT_EQ(quits, 0);
    back();
    EXPECT_EQ(quits, 1);
}

TEST_F(ScreenTest, TheCityComesBelowTheHudWhateverIsOpen)
{
    enterSample();
    auto* hud = showUniqueDialog<CMainUI>();
    goToMap();
    // Another dialog is open while the city is shown again, which is when the order of the two
    // could go wrong.
    showUniqueDialog<TaskUI>();
    goToCity();
    run(1);
    // The lower order is drawn first, so the city lies beneath the buttons.
    EXPECT_LT(NewCityMapUI::_getDialog()->getLocalZOrder(), hud->getLocalZOrder());
}

TEST_F(ScreenTest, WhoComesHomeFindsTheCityWhereHeLeftIt)
{
    enterSample();
    showUniqueDialog<CMainUI>();
    // Finds the city's dialog anew, as the one left behind is gone by the time of the last look.
    const auto look = [] {
        const auto* view = NewCityMapUI::_getDialog()->getView();
        return std::tuple(view->getOffset().x, view->getOffset().y, view->getZoom());
    };
    auto* city = showUniqueDialog<NewCityMapUI>()->getMainCityUI();
    const auto first = look();
    // Both moves have a duration of 0, so the view can be read right after them without run().
    city->setScrollZoomScale(1.2f, 0);
    city->moveScrollViewTo({-300, -200}, 0);
    const auto left = look();
    // If nothing had moved, coming back to the starting view would look like success.
    EXPECT_NE(left, first);
    enterMap();
    // The old dialog must really be gone; otherwise the view would simply have stayed as it was.
    ASSERT_FALSE(NewCityMapUI::_getDialog());
    leaveMap();
    EXPECT_EQ(look(), left);
}

TEST_F(ScreenTest, WhoIsOnTheMapComesHomeThoughTheMapIsStillLocked)
{
    enterSample();
    auto* hud = showUniqueDialog<CMainUI>();
    // Replaces the unlock table and loads it again, so that the map's entry asks for chapter 20.
    memoryFiles()["xml/unlock_lv.xml"] = "<u><F ID='1' Chapter='20'/></u>";
    Unlock_lvXml::singleton().loadData();
    showUniqueDialog<NewCityMapUI>();
    Probe(hud).click("m_pLayerMap");
    run(5);
    // The click yields exactly one tip, and he stays in the city.
    EXPECT_EQ(tips, std::vector<std::string>{"ui_show_simple_1"});
    EXPECT_FALSE(goToPlace({0, 626, 634})) << "no other way leads there";
    // Gets him onto the map past the lock, so the same button now has to lead home although the
    // table hasn't changed.
    enterMap(); // as a tutorial does
    ASSERT_FALSE(NewCityMapUI::_getDialog());
    Probe(hud).click("m_pLayerMap");
    run(5);
    EXPECT_TRUE(NewCityMapUI::_getDialog());
}
