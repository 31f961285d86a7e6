#include "Config/Xml/Posterity.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/Files.h"
#include "Logic/CSpineModel.h"
#include "Logic/CUserManager.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Net/Taps.h"
#include "Protocol/Account/SystemMsg.h"
#include "Tests/UI/Probe.h"
#include "UI/Child/ChangeChildNameUI.h"
#include "UI/Child/ChildBornUI.h"
#include "UI/Child/ChildBringUpUI.h"
#include "UI/Child/ChildMarriageProposeUI.h"
#include "UI/Child/ChildMarriageRequestUI.h"
#include "UI/Child/ChildMarriageTaskUI.h"
#include "UI/Child/ChildSpecialTrainUI.h"
#include "UI/Child/ChildrenMainUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Wife/WifeChatUI.h"
#include "UI/Wife/WifeDateEndUI.h"
#include "UI/Wife/WifeFlipCardUI.h"
#include "UI/Wife/WifeHuntUI.h"
#include "UI/Wife/WifeMainViewUI.h"
#include "UI/Wife/WifeMemoryMainUI.h"
#include "UI/Wife/WifePlayHuntUI.h"
#include "UI/Wife/WifeQuestUI.h"

namespace {
class FamilyScreens : public ScreenTest {
protected:
    FamilyScreens()
    {
        memoryFiles()[Posterity_avatarXml::file] =
            "<r><C ID='1' Gender='1'/><C ID='2' Gender='2'/><C ID='3' Gender='1'/><C ID='4' Gender='2'/></r>";
        memoryFiles()[Posterity_jazzXml::file] =
            "<r><O ID='2'><T Gender='1' MarriageGold='200'/><T Gender='2' MarriageGold='200'/></O></r>";
        memoryFiles()[Posterity_baseXml::file] = "<r><R ID='1' RequestCD='600' TaskTimes='1000' "
                                                 "RequestMAX='2' RequestType='1;2;3;4' BlessingCD='60'/></r>";
        memoryFiles()[Posterity_taskXml::file] = "<r><T Id='1' Chain='1' Progress='1'/></r>";
        memoryFiles()[Wife_gameXml::file] =
            "<r><G Id='3' time='30'><P Game='1' maxmount='5'/></G><G Id='5' time='30'/><G Id='6' time='10' "
            "Ready_Time='1' Game_Times='1' Max_Score='2000;50' "
            "speed='100' score='10' Produce_rate='1'><P Game='1' maxmount='2' pop='100'/></G></r>";
        memoryFiles()[WifeXml::file] = "<r><W ID='1'/></r>";
        GetMainPlayer()->setLoginID(server.playerId, false);
        enter();
        ScreenOpeners::singleton();
        server.sent();
    }
    void breakConnection() // and a new one
    {
        server.cut();
        run(1);
        Taps::singleton().lineBroke();
        server.accept();
        enter();
        Taps::singleton().lineIsBack();
        CGameLogic::singleton().userInfoComplete();
        run(1);
    }
    void hearEcho() // the game asks for one now and then: what has no answer by then gets none
    {
        server.push(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(SSTimer::getTimeCountMS())});
        run();
    }
    WifeInfo stayIn(WifeDataManager::Place place) // all day
    {
        WifeInfo wife = *wives.getWifeInfoByID(1);
        for (uint8_t time = 1; time <= 4; ++time)
            wife.curSchedule[time] = place;
        server.push(CMSG_SYNC_WIFE_INFO{.wives = {wife}, .timeZone = 0});
        run(1);
        return wife;
    }
    SmallGame* playInGarden()
    {
        stayIn(WifeDataManager::kGarden);
        Probe ui(showUniqueDialog<WifeMainViewUI>());
        server.sent();
        ui.click("m_pBtnPlay");
        Probe(CUIDialogManager::getUIByName("messagebox_ok")).click("m_pButtonConfirm"); // the rules
        run(3);
        return WifeMainViewUI::_getDialog()->getGame();
    }
    static constexpr const char* kRoses[] = {"m_pImg_1", "m_pImg_2", "m_pImg_3", "m_pImg_4", "m_pImg_5"};
    CUserManager& user = CUserManager::singleton();
    LeagueDataManager& leagues = LeagueDataManager::singleton();
    WifeDataManager& wives = WifeDataManager::singleton();
    ChildDataManager& children = ChildDataManager::singleton();
};
} // namespace

TEST_F(FamilyScreens, AHuntNeedsAnAnswerAndIsOverWithItsTime)
{
    Probe ui(showUniqueDialog<WifeHuntUI>());
    server.once<CMSG_WIFE_HUNTING_REQUEST>([](auto&) {}); // it gets lost
    ui.click("m_pBtnPlayHunt");
    run(31);
    hearEcho();
    ui.click("m_pBtnPlayHunt"); // and can be asked for again
    run(1);
    EXPECT_FALSE(ui.visible("m_pPanelAllWidget"));
    server.sent();
    run(12);
    EXPECT_EQ(server.sent(), "CMSG_WIFE_HUNTING_RESULT_REQUEST 1 0 0 0 0");
    EXPECT_EQ(wives.getHuntLeftCount(), 0);
}

TEST_F(FamilyScreens, WhoHasShotHisLastArrowSeesItLandAndReadsWhatTheHuntHasBrought)
{
    Probe(showUniqueDialog<WifeHuntUI>()).click("m_pBtnPlayHunt");
    run(2);
    SmallGame* game = WifeHuntUI::_getDialog()->getGame();
    ASSERT_TRUE(game);
    auto* meadow = game->ui.find(Name<Widget>("m_pPanelTouch"));
    for (int arrow = 0; arrow < 2; ++arrow) {
        UIManager::singleton().touched();
        meadow->getTouchFunction()(*meadow, TouchKind::Ended);
    }
    run(1);
    EXPECT_TRUE(game->isVisible());
    EXPECT_FALSE(NewRewardEffect::_getDialog());
    run(2);
    EXPECT_TRUE(NewRewardEffect::_getDialog());
}

TEST_F(FamilyScreens, EachRoseCountsAndTheStorkWaits)
{
    Probe garden(playInGarden());
    EXPECT_EQ(server.sent(), "CMSG_WIFE_START_GAME_REQUEST 1 1");
    const Node* holder = WifeMainViewUI::_getDialog()->ui.find(Name<>("m_pPlanePlayGame"));
    Probe home(WifeMainViewUI::_getDialog());
    bool hasStorkCome = false;
    tellNews(News::Child, [&]() -> IUniqueDialog* { return hasStorkCome = true, nullptr; });
    const int before = wives.getWifeInfoByID(1)->todayImpression;
    garden.click("m_pBtnBack");
    const auto* question = CUIDialogManager::getUIByName("messagebox_ok");
    EXPECT_TRUE(question->isOpen());
    for (const char* rose : kRoses)
        garden.click(rose);
    run(1); // the last one grows
    EXPECT_FALSE(question->isOpen()) << "there is nothing to leave any more";
    EXPECT_EQ(wives.getWifeInfoByID(1)->todayImpression, before + 20);
    EXPECT_TRUE(holder->getChildren().empty());
    EXPECT_FALSE(WifeMainViewUI::_getDialog()->ui.find(Name<>("m_pNodeAddEffect"))->getChildren().empty());
    EXPECT_FALSE(NewRewardEffect::_getDialog()); // it would hide the hearts
    run(2);
    EXPECT_FALSE(hasStorkCome); // the reward is looked at first
    EXPECT_FALSE(home.visible("m_pBtnPlay")) << "who still taps would begin the next game";
    NewRewardEffect::_getDialog()->closeDirectly();
    run(2);
    EXPECT_TRUE(home.visible("m_pBtnPlay"));
    WifeMainViewUI::_getDialog()->closeDirectly();
    run(1);
    EXPECT_TRUE(hasStorkCome);
}

TEST_F(FamilyScreens, RosesAreThirstyAgainWhileTheGameAsksForMore)
{
    memoryFiles()[Wife_gameXml::file] = "<r><G Id='3'><P Game='1' maxmount='7'/></G></r>";
    GameConfigManager::singleton().doReloaded();
    Probe garden(playInGarden());
    const auto favour = [this] { return wives.getWifeInfoByID(1)->todayImpression; };
    const auto waterAll = [&] {
        for (const char* rose : kRoses)
            garden.click(rose);
    };
    const int before = favour();
    waterAll();
    waterAll(); // they are still wet
    run(1);
    EXPECT_EQ(favour(), before + 5 * 4);
    waterAll();
    run(1);
    EXPECT_EQ(favour(), before + 7 * 4);
}

TEST_F(FamilyScreens, HerModelWearsAllHerDresses)
{
    memoryFiles()["a.json"] = "{}";
    memoryFiles()["a.atlas"] = "";
    memoryFiles()[WifeXml::file] = "<r><W ID='1' Spine='a.json' Spine_atlas='a.atlas'/></r>";
    GameConfigManager::singleton().doReloaded();
    WifeInfo wife = stayIn(WifeDataManager::kGarden);
    auto& screen = *showUniqueDialog<WifeMainViewUI>();
    for (const int dress : {1, 2}) {
        wife.appearanceId = dress;
        server.push(CMSG_SYNC_WIFE_INFO{.wives = {wife}, .timeZone = 0});
        run();
        const auto& figures = screen.ui.find(Name<>("m_pNodeWife"))->getChildren();
        ASSERT_EQ(figures.size(), 1u);
        EXPECT_TRUE(dynamic_cast<CSpineModel*>(figures[0].get())) << dress;
    }
}

TEST_F(FamilyScreens, PillowsAreForWhomSheKnowsWell)
{
    memoryFiles()[WifeXml::file] = "<r><W ID='1'><L Level='1'/><L Level='2' Unlock_love='1'/></W></r>";
    memoryFiles()[Wife_gameXml::file] = "<r><G Id='1' Game_rule='pillow_rules' time='30'/></r>";
    GameConfigManager::singleton().doReloaded();
    WifeInfo wife = stayIn(WifeDataManager::kParlour);
    Probe ui(showUniqueDialog<WifeMainViewUI>());
    for (const auto& [favour, text] : {std::pair(1, "family_love_later(, 2)"), {2, "pillow_rules"}}) {
        wife.impressionLevel = favour;
        server.push(CMSG_SYNC_WIFE_INFO{.wives = {wife}, .timeZone = 0});
        run();
        EXPECT_EQ(ui.visible("m_pImgGameRed"), favour == 2);
        ui.click("m_pBtnPlay");
        Probe box(CUIDialogManager::getUIByName("messagebox_ok"));
        EXPECT_EQ(box.text("m_pTextshuoming"), text);
        box.click("m_pButtonConfirm");
    }
}

TEST_F(FamilyScreens, AGameWaitsForWhoVisitsAnotherMeanwhile)
{
    memoryFiles()[WifeXml::file] = "<r><W ID='1'/><W ID='2'/></r>";
    GameConfigManager::singleton().doReloaded();
    Probe ui(showUniqueDialog<WifeMainViewUI>());
    auto* screen = WifeMainViewUI::_getDialog();
    screen->showWife(1);
    const auto play = [&] {
        ui.click("m_pBtnPlay");
        Probe(CUIDialogManager::getUIByName("messagebox_ok")).click("m_pButtonConfirm");
    };
    play();
    screen->showWife(2); // before the answer
    run(1);
    EXPECT_EQ(screen->getWifeId(), 2);
    EXPECT_FALSE(screen->getGame());
    screen->showWife(1);
    server.sent();
    play();
    run(1);
    EXPECT_TRUE(screen->getGame());
    EXPECT_EQ(server.sent(), "") << "it is paid";
}

TEST_F(FamilyScreens, WhoLeavesBeforeTheAnswerStillPlaysOnce)
{
    const auto play = [] {
        Probe(showUniqueDialog<WifeMainViewUI>()).click("m_pBtnPlay");
        Probe(CUIDialogManager::getUIByName("messagebox_ok")).click("m_pButtonConfirm");
    };
    server.delayMs = 4000;
    play();
    WifeMainViewUI::_getDialog()->closeDirectly();
    run(1);
    wives.requestPlay(1); // once more
    EXPECT_EQ(server.sent(), "CMSG_WIFE_START_GAME_REQUEST 1 1");
    run(4);
    EXPECT_FALSE(WifeMainViewUI::_getDialog()) << "he does something else";
    play(); // it has waited
    EXPECT_TRUE(WifeMainViewUI::_getDialog()->getGame());
    EXPECT_EQ(server.sent(), "");
    WifeMainViewUI::_getDialog()->closeDirectly();
    run(2);

    Probe(showUniqueDialog<WifeHuntUI>()).click("m_pBtnPlayHunt");
    WifeHuntUI::_getDialog()->closeDirectly();
    run(1);
    wives.requestHunting(1);
    EXPECT_EQ(server.sent(), "CMSG_WIFE_HUNTING_REQUEST 1");
    run(4);
    EXPECT_FALSE(WifeHuntUI::_getDialog());
    EXPECT_EQ(wives.getHuntLeftCount(), 1);
    Probe(showUniqueDialog<WifeHuntUI>()).click("m_pBtnPlayHunt");
    EXPECT_TRUE(WifeHuntUI::_getDialog()->getGame());
    EXPECT_EQ(server.sent(), "");
}

TEST_F(FamilyScreens, AGameNeverBeginsBelowAnotherScreen)
{
    auto* home = showUniqueDialog<WifeMainViewUI>();
    wives.requestPlay(1);
    auto* hunt = showUniqueDialog<WifeHuntUI>();
    run(1);
    EXPECT_FALSE(home->isVisible());
    EXPECT_FALSE(home->getGame());
    hunt->closeDirectly();
    run();
    wives.requestPlay(1);
    EXPECT_TRUE(home->getGame());
}

TEST_F(FamilyScreens, AGameStandsStillWhileHeIsAskedWhetherHeLeaves)
{
    auto* home = showUniqueDialog<WifeMainViewUI>();
    wives.requestPlay(1);
    run(4);
    SmallGame* game = home->getGame();
    ASSERT_TRUE(game);
    const auto left = [&] { return Probe(game).text("m_pBmfTextTime"); };
    const std::string before = left();
    game->leave();
    run(5);
    EXPECT_EQ(left(), before);
    Probe(CUIDialogManager::getUIByName("messagebox_ok")).click("m_pBtnClose");
    run(3);
    EXPECT_NE(left(), before);
}

TEST_F(FamilyScreens, WhatALineHasSwallowedCanBeSaidAgain)
{
    memoryFiles()[Wife_dialogueXml::file] = "<r><W ID='1'><Q Dialogue_ID='1'/></W></r>";
    GameConfigManager::singleton().doReloaded();
    auto* question = showUniqueDialog<WifeQuestUI>(1);
    const auto answer = [&] {
        Probe(question).cells<ChatChoiceCell>("m_pListView").at(0)->click();
        return server.sent().substr(0, 26);
    };
    const auto isMarked = [&] {
        return Probe(Probe(question).cells<ChatChoiceCell>("m_pListView").at(0)).visible("m_pPanelSelect");
    };
    server.sent();
    server.once<CMSG_WIFE_ANSWER_REQUEST>([](auto&) {});
    EXPECT_EQ(answer(), "CMSG_WIFE_ANSWER_REQUEST 1");
    EXPECT_EQ(answer(), "") << "she thinks about it";
    EXPECT_TRUE(isMarked());
    breakConnection();
    server.sent();
    ASSERT_TRUE(question->isOpen());
    EXPECT_FALSE(isMarked());
    EXPECT_EQ(answer(), "CMSG_WIFE_ANSWER_REQUEST 1");
    run(1);
    EXPECT_FALSE(WifeQuestUI::_getDialog());
}

TEST_F(FamilyScreens, AResultOutlivesItsConnection)
{
    auto* home = showUniqueDialog<WifeMainViewUI>();
    wives.requestPlay(1);
    run(1);
    ASSERT_TRUE(home->getGame());
    const int before = wives.getWifeInfoByID(1)->todayImpression;
    for (const bool isHeard : {false, true}) { // by the server, whose answer is lost in any case
        server.once(CMSG_WIFE_BEDROOM_NUM_REQUEST{}.id, [&](const char* frame) {
            if (isHeard) server.answerAsUsual(frame);
        });
        wives.requestBedroom(1, 10);
        breakConnection();
    }
    EXPECT_EQ(wives.getWifeInfoByID(1)->todayImpression, before + 40);
}

TEST_F(FamilyScreens, SheRestsAfterATouchUntilItIsAnswered)
{
    memoryFiles()["ui/zones.csb"] = "panel - 0 0 600 600\n  panel m_pBtnHead 0 0 90 90 touch\n";
    memoryFiles()[WifeXml::file] = "<r><W ID='1' Touch='9' Touch_place='ui/zones.csb'/></r>";
    memoryFiles()[Wife_touchXml::file] = "<r><W ID='1'><P Type='1' Dialogue_ID='1'/></W></r>";
    memoryFiles()[Wife_touch_dialogueXml::file] = "<r><L Dialogue_ID='1' Dialogue='hello'/></r>";
    GameConfigManager::singleton().doReloaded();
    auto* screen = showUniqueDialog<WifeMainViewUI>();
    const Node* zones = screen->ui.find(Name<>("m_pNodeTouch"))->getChildren().at(0).get();
    auto& head = dynamic_cast<Widget&>(*zones->getChildren().at(0));
    const auto touch = [&] { head.getTouchFunction()(head, TouchKind::Began); };
    constexpr char kTouch[] = "CMSG_WIFE_TOUCH_REQUEST 1 1";
    server.sent();
    server.once<CMSG_WIFE_TOUCH_REQUEST>([](auto&) {}); // it gets lost
    touch();
    touch();
    EXPECT_EQ(server.sent(), kTouch);
    run(1.1);
    touch();
    EXPECT_EQ(server.sent(), kTouch);
    run(0.1); // the answer comes
    touch();
    EXPECT_EQ(server.sent(), kTouch);
}

TEST_F(FamilyScreens, AHeldFingerDoesNotLeaveADateThatEndsMeanwhile)
{
    memoryFiles()[Wife_appointment_baseXml::file] = "<r><W ID='1'><D Appointment_ID='11'/></W></r>";
    memoryFiles()[Wife_appointmentXml::file] =
        "<r><L Dialogue_ID='11001' type='1'/><L Dialogue_ID='11002' type='5'/></r>";
    memoryFiles()[Wife_resultXml::file] = "<r><E Result='111' Endding='2' EffectID='100101'/></r>";
    GameConfigManager::singleton().doReloaded();
    auto* date = showUniqueDialog<WifeChatUI>({1});
    server.once<CMSG_WIFE_DATE_ANSWER_REQUEST>([&](auto&) {
        server.push(CMSG_WIFE_DATE_ANSWER_RETURN{
            .wifeId = 1, .nextAppointmentId = 11002, .resultId = 111, .rewards = {{10001, 1}}});
    });
    Widget* screen = date->ui.find(Name<Widget>("m_pPanelBottomClick"));
    const auto touch = [&](float seconds) {
        screen->getTouchFunction()(*screen, TouchKind::Began);
        run(seconds);
        screen->getTouchFunction()(*screen, TouchKind::Ended);
    };
    touch(3);
    EXPECT_TRUE(date->isOpen()) << "the last line is still to be read";
    ASSERT_TRUE(WifeDateGoodEndNewUI::_getDialog());
    WifeDateGoodEndNewUI::_getDialog()->closeDirectly();
    EXPECT_TRUE(NewRewardEffect::_getDialog());
    touch(0.1f);
    EXPECT_FALSE(date->isOpen());
}

TEST_F(FamilyScreens, WhoLeavesBeforeTheEndingComesIsToldOfIt)
{
    memoryFiles()[Wife_appointment_baseXml::file] = "<r><W ID='1'><D Appointment_ID='11'/></W></r>";
    memoryFiles()[Wife_appointmentXml::file] =
        "<r><L Dialogue_ID='11001' type='1'/><L Dialogue_ID='11002' type='1'/>"
        "<L Dialogue_ID='11003' type='5'/></r>";
    memoryFiles()[Wife_resultXml::file] = "<r><E Result='111' Endding='2' EffectID='100101'/></r>";
    GameConfigManager::singleton().doReloaded();
    auto* date = showUniqueDialog<WifeChatUI>({1});
    Probe ui(date);
    Widget* more = date->ui.find(Name<Widget>("m_pPanelBottomClick"));
    const auto goOn = [&] {
        for (const TouchKind kind : {TouchKind::Began, TouchKind::Ended})
            more->getTouchFunction()(*more, kind);
    };
    server.once<CMSG_WIFE_DATE_ANSWER_REQUEST>(
        [&](auto&) { server.push(CMSG_WIFE_DATE_ANSWER_RETURN{.wifeId = 1, .nextAppointmentId = 11002}); });
    goOn();
    run(1);
    server.once<CMSG_WIFE_DATE_ANSWER_REQUEST>([](auto&) {}); // the ending is late
    goOn();
    ui.click("m_pBtnBack");
    run(1);
    ASSERT_FALSE(date->isOpen()) << "nothing is lost, so nothing is asked";
    server.push(CMSG_WIFE_DATE_ANSWER_RETURN{
        .wifeId = 1, .nextAppointmentId = 11003, .resultId = 111, .rewards = {{10001, 1}}});
    run(1);
    EXPECT_TRUE(WifeDateGoodEndNewUI::_getDialog());
}

TEST_F(FamilyScreens, AWheelWithoutAnAnswerStopsAndCanBeTurnedAgain)
{
    Probe ui(showUniqueDialog<ChildBringUpUI>(9001));
    server.once<CMSG_WIFE_CHILD_STUDY_FREE_REQUEST>([](auto&) {}); // it gets lost
    ui.click("m_pButtonTurn1");
    run(12);
    hearEcho();
    ui.click("m_pButtonTurn1");
    run(8);
    EXPECT_FALSE(children.hasFreeStudy(9001));
}

TEST_F(FamilyScreens, WhoLeavesTheWheelStillHearsWhatItHasBrought)
{
    constexpr uint64_t kChild = 9001;
    const int level = children.getChild(kChild)->level;
    Probe ui(showUniqueDialog<ChildBringUpUI>(kChild));
    server.once<CMSG_WIFE_CHILD_STUDY_FREE_REQUEST>([](auto&) {}); // the answer takes its time
    ui.click("m_pButtonTurn1");
    ChildBringUpUI::_getDialog()->closeDirectly();
    run(1);
    const auto& told = UIManager::singleton().getEffectLayer()->getChildren();
    EXPECT_EQ(told.size(), 0u);
    server.push(
        CMSG_WIFE_CHILD_STUDY_FREE_RETURN{.childId = kChild, .level = uint8_t(level + 1), .studyResult = 1});
    run(1);
    EXPECT_EQ(told.size(), 1u) << "where he is by now, by no window";
    EXPECT_FALSE(ChildLevelUpUI::_getDialog());
}

TEST_F(FamilyScreens, InATutorialTheSecondCardOfThePlayerIsTheGoose)
{
    const auto game = makeCell<WifeFlipCardByGuideUI>();
    auto* screen = showUniqueDialog<WifeHuntUI>();
    screen->addChild(game);
    game->start(1);
    run(40); // nobody is in a hurry
    Probe ui(game.get());
    ui.click("m_pPanelClick_1");
    run(1);
    EXPECT_EQ(ui.text("m_pTextTurn"), "family_card_her_turn");
    raise("EVENT_WIFE_FLIP_CARD_BY_GUIDE_EVENT", 2);
    run(1);
    EXPECT_EQ(ui.text("m_pTextTurn"), "family_card_my_turn");
    ASSERT_TRUE(game->getEmptyCard());
    game->getEmptyCard()->click();
    run(1);
    EXPECT_EQ(ui.text("m_pTextTurn"), "family_card_lost");
    game->getEmptyCard()->click();
    EXPECT_FALSE(CSystemTip::_getDialog()) << "it is nobody's turn";
    EXPECT_TRUE(game->isVisible());
    raise("EVENT_WIFE_FLIP_CARD_BY_GUIDE_EVENT", 1);
    EXPECT_FALSE(game->isVisible());
    EXPECT_EQ(server.sent(), "");
}

TEST_F(FamilyScreens, EachPageOfTheMemoriesHasItsTitle)
{
    Probe ui(showUniqueDialog<WifeMemoryMainUI>());
    EXPECT_EQ(ui.text("m_pTextTitle"), "wife_chengjiu_title");
    ui.click("m_pBtnMemory");
    EXPECT_EQ(ui.text("m_pTextTitle"), "wife_help_label");
}

TEST_F(FamilyScreens, WhoIsAskedAnswersByName)
{
    std::vector<uint64_t> accepted, refused;
    listen(children.proposalsAnswered, [&](const ChildDataManager::ProposalResult& result) {
        accepted = result.accepted, refused = result.refused;
    });
    children.requestNewMarry(9002, {1002, 2001});
    run(3);
    EXPECT_EQ(accepted, std::vector<uint64_t>{1002});
    EXPECT_EQ(refused, std::vector<uint64_t>{2001}); // Baron Grumbold
    EXPECT_EQ(children.getProposalsLeft(), 0);
    run(10);
    EXPECT_EQ(children.getChild(9002)->partnerPlayerId, 1002u);
    EXPECT_EQ(children.getMarriageTaskStatus(9002), ChildDataManager::Task::Running);
}

TEST_F(FamilyScreens, WhoWaitsTooLongForTheWeddingMayPart)
{
    memoryFiles()[Posterity_baseXml::file] = "<r><R ID='1' TaskForceTimes='5'/></r>";
    GameConfigManager::singleton().doReloaded();
    ChildInfo child{.childId = 9, .headId = 1, .identityStatus = ChildDataManager::kEngaged};
    child.task.ownPartDone = child.task.partnerPartDone = 1;
    child.taskCompleteTime = uint64_t(server.now());
    CMSG_WIFE_SYNC_CHILD_INFO all;
    all.children[9] = child;
    server.push(all);
    run();
    Probe ui(showUniqueDialog<ChildrenMainUI>());
    ui.click("m_pBtnMarried");
    EXPECT_FALSE(ui.visible("m_pBtnDivorce"));
    run(7);
    EXPECT_TRUE(ui.visible("m_pBtnDivorce"));
    server.sent();
    ui.click("m_pBtnDivorce");
    EXPECT_EQ(server.sent(), "") << "it can't be taken back";
    auto* question = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
    ASSERT_TRUE(question);
    Probe(question).click("m_pButtonConfirm");
    EXPECT_EQ(server.sent(), "CMSG_WIFE_CHILD_MARRY_TASK_CANCEL_FORCE_REQUEST 9");
    showUniqueDialog<ChildMarriageSucCheckUI>(9);
    run(1);
    EXPECT_FALSE(ChildMarriageSucCheckUI::_getDialog()) << "there is nobody to marry any more";
}

TEST_F(FamilyScreens, ARefusedTrainingCanBeAskedForAgainAtOnce)
{
    Probe ui(showUniqueDialog<ChildSpecialTrainUI>(9002));
    server.sent();
    for (int i = 0; i < 2; ++i) {
        server.once<CMSG_WIFE_CHILD_EXERCISE_REQUEST>(
            [&](auto&) { server.push(CMSG_WIFE_CHILD_EXERCISE_RETURN{}); });
        ui.click("m_pBtnTrainOne");
        run(1);
        EXPECT_EQ(server.sent(), "CMSG_WIFE_CHILD_EXERCISE_REQUEST 9002 1") << i;
    }
    EXPECT_FALSE(ChildSpecialTrainResultUI::_getDialog());
}

TEST_F(FamilyScreens, WhatTrainingHasBroughtIsNotThrownAwayByMoreOfIt)
{
    Probe ui(showUniqueDialog<ChildSpecialTrainUI>(9002));
    server.push(CMSG_WIFE_CHILD_EXERCISE_RETURN{.childId = 9002, .trainingCandidates = {{200101, 200102}}});
    run(1);
    ASSERT_TRUE(ChildSpecialTrainResultUI::_getDialog());
    ChildSpecialTrainResultUI::_getDialog()->closeDirectly(); // a careless tap
    server.sent();
    ui.click("m_pBtnTrainTen");
    EXPECT_EQ(server.sent(), "");
    EXPECT_TRUE(ChildSpecialTrainResultUI::_getDialog());
}

TEST_F(FamilyScreens, AChildsNameIsMoreThanBlanks)
{
    memoryFiles()["resource/xml/client_global.xml"] = "<r><ChangeName min='1' max='20'/></r>";
    GameConfigManager::singleton().doReloaded();
    auto* screen = showUniqueDialog<ChangeChildNameUI>(9002);
    for (const auto& [name, sent] :
         {std::pair("   ", ""), {"Nib", "CMSG_WIFE_CHILD_NAME_REQUEST 9002 \"Nib\""}}) {
        server.sent();
        screen->ui.find(Name<TextField>("m_pTextFieldName"))->setText(name);
        Probe(screen).click("Button_1");
        EXPECT_EQ(server.sent(), sent);
    }
}

TEST_F(FamilyScreens, TheDiceOfferNoNameThatAnotherChildHas)
{
    memoryFiles()["resource/xml/client_global.xml"] = "<r><ChangeName min='1' max='20'/></r>";
    memoryFiles()[Posterity_nameXml::file] =
        "<r><G Gender='1'><N ID='1' Name='Nib'/><N ID='2' Name='Toby'/><N ID='3' Name='Wick'/></G></r>";
    GameConfigManager::singleton().doReloaded();
    CMSG_WIFE_SYNC_CHILD_INFO all;
    all.children[1] = {
        .childId = 1, .headId = 1, .name = "Nib", .identityStatus = ChildDataManager::kMarried};
    all.children[2] = {.childId = 2, .headId = 1};
    server.push(all);
    run();
    auto* screen = showUniqueDialog<ChangeChildNameUI>(2);
    std::string offered;
    for (int i = 0; i < 4; ++i) {
        Probe(screen).click("m_pButtonRandom");
        offered += screen->ui.find(Name<TextField>("m_pTextFieldName"))->getText() + ' ';
    }
    EXPECT_TRUE(offered == "Toby Wick Toby Wick " || offered == "Wick Toby Wick Toby ") << offered;
}

TEST_F(FamilyScreens, ASecondNameIsPaidForKnowingly)
{
    memoryFiles()["resource/xml/client_global.xml"] = "<r><ChangeName min='1' max='20'/></r>";
    GameConfigManager::singleton().doReloaded();
    auto* screen = showUniqueDialog<ChangeChildNameUI>(9002);
    Probe ui(screen);
    const Widget* button = screen->ui.find(Name<Widget>("Button_1"));
    const auto call = [&](const char* name) {
        screen->ui.find(Name<TextField>("m_pTextFieldName"))->setText(name);
        ui.click("Button_1");
    };
    server.once<CMSG_WIFE_CHILD_NAME_REQUEST>([](auto&) {});
    call("Nib");
    run(1);
    EXPECT_FALSE(button->isEnabled());
    run(20);
    EXPECT_TRUE(button->isEnabled());
    EXPECT_TRUE(ui.visible("m_pImageIcon")) << "it may have been heard: then the next one costs gold";
    breakConnection();
    run(1);
    EXPECT_TRUE(button->isEnabled()) << "it was never heard";
    EXPECT_FALSE(ui.visible("m_pImageIcon"));
    call("Nob");
    breakConnection(); // with the answer
    run(1);
    EXPECT_EQ(children.getChild(9002)->name, "Nob");
    EXPECT_TRUE(ui.visible("m_pImageIcon"));
    server.sent();
    call("Nub");
    EXPECT_EQ(server.sent(), "") << "he is asked first";
}

TEST_F(FamilyScreens, WhoIsEngagedMeanwhileCanNoLongerBeChosen)
{
    children.requestMarryList();
    run(1);
    const auto proposals = children.getMarryRequestList();
    ASSERT_EQ(proposals.size(), 2u);
    showUniqueDialog<ChildMarriageSelectMemberUI>(proposals[0]);
    children.requestAcceptMarry(9002, proposals[1].playerId, proposals[1].childId, false);
    run(1);
    EXPECT_FALSE(ChildMarriageSelectMemberUI::_getDialog());
}

TEST_F(FamilyScreens, WhoAsksForAnotherChildStaysInTheList)
{
    CMSG_WIFE_SYNC_CHILD_INFO all;
    all.children[9] = *children.getChild(9002);
    all.children[9].childId = 9;
    server.push(all);
    Probe list(showUniqueDialog<ChildMarriageProposeUI>());
    run(1);
    const auto proposal = children.getMarryRequestList().at(0);
    children.requestAcceptMarry(9002, proposal.playerId, proposal.childId, false);
    run(1);
    ASSERT_TRUE(ChildMarriageProposeUI::_getDialog());
    EXPECT_EQ(list.cells<ChildMarriageProposeItemUI>("m_pListView").size(), 1u);
}

TEST_F(FamilyScreens, WhenAnotherPlayerSaysYesHeReadsOn)
{
    showUniqueDialog<ChildMarriageProposeUI>();
    run(1);
    const auto partner = children.getMarryRequestList().at(0);
    server.push(CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN{
        .firstPlayerId = partner.playerId,
        .firstChildId = partner.childId,
        .secondPlayerId = uint64_t(server.playerId),
        .secondChildId = 9002,
        .partner = partner});
    run(1);
    EXPECT_EQ(children.getChild(9002)->partnerChildId, partner.childId);
    EXPECT_TRUE(children.getMarryRequestList().empty());
    EXPECT_TRUE(ChildMarriageProposeUI::_getDialog());
}

TEST_F(FamilyScreens, AProposalLeadsToAWedding)
{
    Probe list(showUniqueDialog<ChildMarriageProposeUI>());
    run(1);
    auto proposals = list.cells<ChildMarriageProposeItemUI>("m_pListView");
    ASSERT_EQ(proposals.size(), 2u);
    Probe(proposals[1]).click("m_pBtnDisagree");
    run(1);
    proposals = list.cells<ChildMarriageProposeItemUI>("m_pListView");
    ASSERT_EQ(proposals.size(), 1u);
    Probe(proposals[0]).click("m_pBtnAgree");
    Probe(ChildMarriageObjectInfoUI::_getDialog()).click("m_pBtnCheck");
    Probe(ChildMarriageSelectMemberUI::_getDialog()).click("m_pBtnAgree");
    Probe(ChildRequestComfirmUI::_getDialog()).click("m_pButtonYes");
    EXPECT_EQ(children.getMarryRequestList().size(), 1u); // until the answer
    run(1);
    EXPECT_TRUE(children.getMarryRequestList().empty());
    EXPECT_FALSE(ChildMarriageProposeUI::_getDialog());

    Probe task(showUniqueDialog<ChildMarriageTaskUI>(9002));
    task.click("m_pBtnGoto"); // the league hears of it
    EXPECT_FALSE(children.isOwnTaskDone(9002));
    run(10);
    EXPECT_TRUE(children.isOwnTaskDone(9002));
    run(70);
    EXPECT_FALSE(ChildMarriageTaskUI::_getDialog());
    EXPECT_EQ(children.getMarriageTaskStatus(9002), ChildDataManager::Task::Done);

    Probe book(showUniqueDialog<ChildMarriageSucCheckUI>(9002));
    book.click("m_pBtnOk");
    run(1);
    EXPECT_TRUE(ChildMarriageCongratulationUI::_getDialog());
    EXPECT_EQ(children.getChild(9002)->identityStatus, uint32_t(ChildDataManager::kMarried));
}
