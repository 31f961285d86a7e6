#include "Config/Xml/Wife.h"
#include "Engine/Events/EventDispatcher.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Tutorial/CTutorialUI.h"
#include "UI/Wife/WifeChatUI.h"
#include "UI/Wife/WifeClothUI.h"
#include "UI/Wife/WifeFavorRewardUI.h"
#include "UI/Wife/WifeFlipCardUI.h"
#include "UI/Wife/WifeMainViewUI.h"
#include "UI/Wife/WifeSendGiftUI.h"

namespace {

class WifeFavor : public ScreenTest {
protected:
    WifeFavor()
    {
        useSample(kEnglish);
        WifeDataManager::singleton();
    }
    static void touch(const Node* control, Vec2 way = {})
    {
        const Size size = control->getContentSize();
        const Vec2 begin = control->toWorldSpace({size.w / 2, size.h / 2});
        Touch finger(0, begin);
        EventDispatcher::singleton().touchBegan(finger);
        finger.moveTo(begin + way, begin + way);
        EventDispatcher::singleton().touchMoved(finger);
        EventDispatcher::singleton().touchEnded(finger);
    }
    void like(int level, int points)
    {
        server.push(CMSG_SYNC_WIFE_INFO{
            .wives = {{.wifeId = 1, .impressionLevel = level, .impressionValue = points}}});
        run();
    }
};

} // namespace

TEST_F(WifeFavor, FavourShowsTheWayToTheNextLevel)
{
    like(3, 120);
    Probe page(showUniqueDialog<WifeFavorRewardUI>(1));
    EXPECT_EQ(page.percent("m_pLoadingBar"), 40);
    EXPECT_EQ(page.cells("m_pListView").size(), 1u);
    EXPECT_EQ(page.cells<WifeHelpCell>("m_pListView_1").size(), 5u);
    like(5, 7); // the highest, while the page is open
    EXPECT_EQ(page.percent("m_pLoadingBar"), 100);
    EXPECT_TRUE(page.cells("m_pListView").empty());
}

TEST_F(WifeFavor, EachDressHasItsOwnPicture)
{
    for (const auto* wardrobe : Wife_wardrobeXml::singleton().getDataArr()) {
        const auto* wife = WifeXml::singleton().getHeadByKey(wardrobe->ID);
        std::set<std::string> pictures;
        for (const auto* suit : wardrobe->getDataArr())
            pictures.insert(pictureInSuit(wife->Wife_Body, suit->Suit));
        EXPECT_EQ(pictures.size(), wardrobe->getDataArr().size()) << wife->ID;
    }
}

TEST_F(WifeFavor, GiftsThatWouldBringNothingMoreAreAskedAbout)
{
    constexpr int kRose = 10501, kHighest = 5; // each gives 10 points, and the day's last award needs 60
    ItemManager::singleton();
    for (const auto& [level, count, isWaste] :
         {std::tuple(kHighest - 1, 9, false), {kHighest, 6, false}, {kHighest, 7, true}}) {
        server.push(CMSG_ITEM_INFO{.items = {{{kRose, 9}}}});
        like(level, 0);
        auto* screen = showUniqueDialog<WifeSendGiftUI>(1);
        TextField& field = *screen->ui.find(Name<TextField>("TextField_1"));
        field.openKeyboard();
        View::singleton().getTextInput()->insert(std::to_string(count));
        field.closeKeyboard();
        server.sent();
        Probe(screen).click("m_pBtnItemcheck");
        EXPECT_EQ(server.sent().empty(), isWaste) << level << ' ' << count;
        run();
        EXPECT_EQ(screen->isOpen(), isWaste);
    }
}

TEST_F(WifeFavor, WhatADaysAwardBringsDoesNotCoverTheNext)
{
    ItemManager::singleton();
    ScreenOpeners::singleton();
    like(3, 0);
    showUniqueDialog<WifeFavorRewardUI>(1);
    server.push(CMSG_WIFE_GET_DAILY_AWARD_RETURN{.wifeId = 1, .awardId = 1, .rewards = {{10001, 1}}});
    run();
    EXPECT_FALSE(NewRewardEffect::_getDialog());
    EXPECT_EQ(UIManager::singleton().getEffectLayer()->getChildren().size(), 1u);
}

TEST_F(WifeFavor, AGiftClosesNoWindowInWhichHeChoosesTheNext)
{
    ItemManager::singleton();
    ScreenOpeners::singleton();
    server.push(CMSG_ITEM_INFO{.items = {{{10501, 9}}}});
    like(3, 0);
    server.delayMs = 3000;
    for (const bool goesOn : {false, true}) {
        auto* screen = showUniqueDialog<WifeSendGiftUI>(1);
        Probe(screen).click("m_pBtnItemcheck");
        run(1);
        if (goesOn) touch(screen->ui.find(Name<>("m_pListView")));
        run(3);
        EXPECT_EQ(screen->isOpen(), goesOn);
    }
}

TEST_F(WifeFavor, NoGiftIsChosenInPlaceOfOneThatIsGone)
{
    constexpr int kRose = 10501, kWhistle = 10504; // which is worth most
    ItemManager::singleton();
    server.push(CMSG_ITEM_INFO{.items = {{kRose, 5}, {kWhistle, 1}}});
    like(3, 0);
    Probe ui(showUniqueDialog<WifeSendGiftUI>(1));
    EXPECT_TRUE(ui.visible("Panel_1"));
    server.push(CMSG_ITEM_INFO{.items = {{kWhistle, 0}}});
    run();
    static_cast<IGameLogicListener&>(ItemManager::singleton()).onLogicUpdate(1);
    EXPECT_FALSE(ui.visible("Panel_1"));
}

TEST_F(WifeFavor, OnlyWhatTheFamilyGivesHasATitle)
{
    like(3, 120);
    Probe page(showUniqueDialog<WifeFavorRewardUI>(1));
    page.click("m_pBtnBuff");
    EXPECT_EQ(page.cells<WifeBuffTitleCell>("m_pBuffListView").size(), 1u); // no day to remember yet
    EXPECT_EQ(page.cells<EffectLineCell>("m_pBuffListView").size(), 2u);
}

TEST_F(WifeFavor, ADateGoesOnAfterItsLinesWereLookedThrough)
{
    like(3, 120);
    auto* date = showUniqueDialog<WifeChatUI>({1, 11});
    const auto* lines = date->ui.find(Name<ListView>("m_pListViewAll"));
    const auto linesAfter = [&](const char* name, Vec2 way) {
        touch(date->ui.find(Name<>(name)), way);
        run(1);
        return lines->getItems().size();
    };
    EXPECT_EQ(linesAfter("m_pListViewAll", {0, 200}), 1u);
    EXPECT_EQ(linesAfter("m_pTextContin", {0, 1}), 2u);
}

TEST_F(WifeFavor, WhoTapsFromLineToLineChoosesNoAnswerUnread)
{
    like(3, 120);
    auto* date = showUniqueDialog<WifeChatUI>({1, 11});
    Probe ui(date);
    run(1);
    const auto asksAfterTap = [&](const Node* where) {
        touch(where);
        run(0.1);
        return ui.visible("m_pNodeChoice");
    };
    while (!asksAfterTap(date->ui.find(Name<>("m_pTextContin"))))
        continue;
    const Node* answer = ui.cells<ChatChoiceCell>("m_pListView").at(1);
    EXPECT_TRUE(asksAfterTap(answer));
    run(1);
    EXPECT_FALSE(asksAfterTap(answer));
}

TEST_F(WifeFavor, TheLessonInCardsPointsAtNoneThatHeHasTurnedAlready)
{
    like(1, 0);
    ScreenOpeners::singleton();
    auto& tutorials = CTutorialManager::singleton();
    tutorials.onComplete();
    auto* home = showUniqueDialog<WifeMainViewUI>();
    Probe ui(home);
    tutorials.RunStep(1201);
    const auto points = [] {
        const auto* ring = CTutorialUI::_getDialog();
        return ring && ring->getFocus().control;
    };
    for (int i = 0; i < 50 && !points(); ++i)
        run(0.1);
    ASSERT_TRUE(points());
    touch(home->ui.find(Name<>("m_pBtnPlay")));
    run(0.5);
    const auto turned = [&] {
        const auto* cards = dynamic_cast<WifeFlipCardByGuideUI*>(home->getGame());
        return cards && cards->isHersNext();
    };
    int ownCards = 0;
    for (int i = 0; i < 200 && tutorials.isInTutorial(); ++i, run(0.1)) {
        EXPECT_FALSE(points()) << "after " << ownCards;
        const bool wasTurned = turned();
        if (!wasTurned && home->getGame())
            dynamic_cast<WifeFlipCardByGuideUI*>(home->getGame())->getEmptyCard()->click();
        ownCards += !wasTurned && turned();
    }
    EXPECT_EQ(ownCards, 2);
    EXPECT_FALSE(tutorials.isInTutorial());
    EXPECT_FALSE(home->getGame());
    EXPECT_TRUE(ui.visible("m_pPanelFirst"));
    ui.click("m_pBtnGift");
    EXPECT_FALSE(ui.visible("m_pPanelFirst")) << "her thanks would lie under it";
}
