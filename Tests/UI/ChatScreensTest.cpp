#include "Engine/App/View.h"
#include "Engine/Widgets/TextField.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Tests/UI/Probe.h"
#include "UI/Chat/ChatBLockUI.h"
#include "UI/Chat/ChatCell_Personal.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Chat/ChatMenus.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Foundation/Notices/CMarqueeUI.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Friends/RedEnvelopesUseUI.h"

namespace {
class ChatScreens : public ScreenTest {
protected:
    ChatScreens()
    {
        GetMainPlayer()->setExtraAttr(kExtraAccountFlags, 1); // he has a name
    }
    static ChatHistory line(uint64_t id, const char* text)
    {
        return {
            .un64Id = id,
            .un64SenderId = 7,
            .eChannel = eCC_World,
            .strContent = text,
            .tSendTime = SSTimer::getServerTime(),
            .strName = "[color red]Anna"};
    }
    void hear(const ChatHistory& line)
    {
        server.push(CMSG_CHAT_HISTORY{.messages = {line}});
        run();
    }
};

Ref<ChatCell_Global> cellOf(const ChatHistory& line)
{
    auto cell = make<ChatCell_Global>();
    cell->load(getpath(line));
    cell->show(line);
    return cell;
}
} // namespace

TEST_F(ChatScreens, PlayersWordsAreNeverMarkup)
{
    static constexpr const char* kTyped[] = {"[color red]soup", "[[", "<b>soup</b>", "{1} soups & 100%"};
    for (const char* typed : kTyped) {
        const auto cell = cellOf(line(1, typed));
        EXPECT_EQ(Probe(cell.get()).text("m_pTextInput"), typed);
        EXPECT_EQ(Probe(cell.get()).text("m_pTextName"), "tid_chat_main_playname([\u2060color red]Anna)");
    }
}

TEST_F(ChatScreens, APlaceInALineLeadsThereAndTheRestStaysText)
{
    const auto cell = cellOf(line(1, "[b] come to 1,626,634 [[ soon"));
    EXPECT_NE(Probe(cell.get()).text("m_pTextInput").find("626"), std::string::npos);
    const auto plain = cellOf(line(1, "it was 3,14 or 12"));
    EXPECT_EQ(Probe(plain.get()).text("m_pTextInput"), "it was 3,14 or 12");
}

TEST_F(ChatScreens, NumbersOnARedEnvelopeAreNoPlace)
{
    ChatHistory gift = line(1, "3,2,1 go!");
    gift.strExtend = R"({"type":18})";
    EXPECT_EQ(Probe(cellOf(gift).get()).text("m_pTextInput"), "3,2,1 go!");
}

TEST_F(ChatScreens, NewsHaveTheMarkupOfTheirTextButNotOfNames)
{
    memoryFiles()["texts.xml"] =
        "<r><g><t Id='guild_msg_atk1' t='To [color #d03030]{1}[color #503820]! [[now'/></g></r>";
    TextConfigManager::singleton().loadConfigFile("texts.xml");
    ChatHistory news = line(1, "");
    news.strExtend = R"({"type":7,"name":"[ul]Mill"})";
    EXPECT_EQ(getRealString(news), "To [ul]Mill! [now");
    EXPECT_EQ(
        Probe(cellOf(news).get()).text("m_pTextInput"),
        "[color #2f7fb5]To [color #d03030][\u2060ul]Mill[color #503820]! [[now");
}

TEST_F(ChatScreens, ANoticeOfTheGameHasItsMarkup)
{
    const auto& lines = chat().getHistoryByChannel(eCC_World);
    CMarqueeManager::singleton().pushNotice({.text = "[color #ff3030]Sale[color #ffffff] begins [[now]"});
    CMarqueeManager::singleton().pushNotice({.text = "Sale ends [[now]"});
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(getRealString(lines[0]), "Sale begins [now]");
    EXPECT_EQ(
        Probe(cellOf(lines[0]).get()).text("m_pTextInput"),
        "[color #ff3030]Sale[color #503820] begins [[now]");
    EXPECT_EQ(Probe(cellOf(lines[1]).get()).text("m_pTextInput"), "Sale ends [now]");
}

TEST_F(ChatScreens, NewsThatNobodySaysAreRead)
{
    ChatHistory news = line(1, "");
    news.un64SenderId = 0;
    news.strExtend = R"({"type":7,"name":"Mill"})";
    EXPECT_NE(Probe(cellOf(news).get()).text("m_pTextInput").find("Mill"), std::string::npos);
}

TEST_F(ChatScreens, WhoFollowsNewsLeavesTheChatButAReportLiesOverIt)
{
    for (const bool isReport : {true, false}) {
        auto* screen = showUniqueDialog<ChatMainUI>(eCC_World);
        ChatHistory news = line(isReport ? 1 : 2, "");
        news.strExtend = isReport ? R"({"type":4,"mail_type":22,"mail_id":77,"battle_report_type":1})"
                                  : R"({"type":2,"leagueId":9,"name":"Spoons"})";
        hear(news);
        Probe(Probe(screen).cells<ChatCell_Global>("m_pPanelChat").back()).click("m_pImageBg");
        run(1);
        EXPECT_EQ(ChatMainUI::_getDialog() != nullptr, isReport);
    }
}

TEST_F(ChatScreens, NewsOfABrokenKindAreAKindWordAndNoCrash)
{
    static constexpr const char* kBroken[] = {
        "{", "[]", "{\"type\":999}", "{\"type\":\"x\",\"a\":[1,{}]}", "{\"type\":3,\"param\":null}"};
    for (const char* extend : kBroken) {
        ChatHistory news = line(1, "hello");
        news.strExtend = extend;
        EXPECT_NE(Probe(cellOf(news).get()).text("m_pTextInput"), "") << extend;
    }
}

TEST_F(ChatScreens, ASharedReportIsAskedFor)
{
    ChatHistory report = line(5, "");
    report.sFromServerId = 3;
    report.strExtend = R"({"type":4,"mail_type":22,"mail_id":77,"battle_report_type":1,"name":"Pike"})";
    const auto function = createFunctionFromJson(report);
    ASSERT_TRUE(function.action);
    server.sent();
    function.action();
    EXPECT_EQ(server.sent(), "CMSG_CHAT_READ_SHARE_MAIL 5 7 3 1 77 0");
}

TEST_F(ChatScreens, ANewLineShowsAtOnce)
{
    showUniqueDialog<ChatMainUI>();
    run();
    hear(line(1, "one"));
    hear(line(2, "two"));
    auto cells = Probe(ChatMainUI::_getDialog()).cells<ChatCell_Global>("m_pPanelChat");
    ASSERT_EQ(cells.size(), 2u);
    EXPECT_EQ(cells.back()->line().strContent, "two");
}

TEST_F(ChatScreens, ATalkInWhichNobodyHasSpokenSaysSo)
{
    talkTo({.un64PlayerId = 7, .strPlayerName = "Anna"});
    Probe ui(ChatTwoPersonUI::_getDialog());
    EXPECT_TRUE(ui.visible("m_pTextEmpty"));
    ChatHistory first = line(1, "Hello?");
    first.eChannel = eCC_Personal;
    hear(first);
    EXPECT_FALSE(ui.visible("m_pTextEmpty"));
}

TEST_F(ChatScreens, ATalkLeadsBackToTheChatOnlyWhenThePlayerClosesIt)
{
    for (const bool isClosedByHim : {true, false}) {
        showUniqueDialog<ChatMainUI>();
        talkTo(line(1, "soup"));
        ASSERT_TRUE(ChatTwoPersonUI::_getDialog() && !ChatMainUI::_getDialog());
        if (isClosedByHim)
            Probe(ChatTwoPersonUI::_getDialog()).click("m_pBtnClose");
        else
            UIManager::singleton().closeAllAutoCloseDialog(); // a place on the map is shown
        EXPECT_FALSE(ChatTwoPersonUI::_getDialog());
        EXPECT_EQ(ChatMainUI::_getDialog() != nullptr, isClosedByHim);
    }
}

TEST_F(ChatScreens, AnotherTabOpensWhateverTheFormerOneShowed)
{
    enterSample();
    GetMainPlayer()->setExtraAttr(kExtraAccountFlags, 1);
    for (uint64_t id = 1001; id <= 1040; ++id)
        hear(line(id, "soup"));
    auto* screen = showUniqueDialog<ChatMainUI>();
    run();
    Probe ui(screen);
    ui.click("m_pButtonExpression"); // the faces cover half of the lines
    run(1);
    ui.click("m_pButtonCombat");
    run(1);
    const auto& league = ChatManager::singleton().getHistoryByChannel(eCC_League);
    ASSERT_LT(league.size(), 30u);
    EXPECT_EQ(ui.cells<ChatCell_Global>("m_pPanelChat").back()->line().strContent, league.back().strContent);
}

TEST_F(ChatScreens, BackKeyPutsTheFacesAwayFirst)
{
    Probe ui(showUniqueDialog<ChatMainUI>());
    ui.click("m_pButtonExpression");
    ASSERT_TRUE(ui.visible("m_pNodeExpression"));
    EventDispatcher::singleton().keyReleased(kBackKey);
    EXPECT_FALSE(ui.visible("m_pNodeExpression"));
    ASSERT_TRUE(ChatMainUI::_getDialog());
    EventDispatcher::singleton().keyReleased(kBackKey);
    EXPECT_FALSE(ChatMainUI::_getDialog());
}

TEST_F(ChatScreens, ATapOnTheLinesPutsTheFacesAwayAndASlideDoesNot)
{
    auto* screen = showUniqueDialog<ChatMainUI>(eCC_World);
    Probe ui(screen);
    hear(line(1, "soup"));
    ui.click("m_pButtonExpression");
    run(1);
    for (const float way : {200.f, 0.f}) {
        Touch finger(1, screen->ui.find(Name<>("m_pPanelChat"))->toWorldSpace({300, 100}));
        EventDispatcher::singleton().touchBegan(finger);
        finger.moveTo(finger.getLocation() + Vec2{0, way});
        EventDispatcher::singleton().touchMoved(finger);
        EventDispatcher::singleton().touchEnded(finger);
        run(0.1);
        EXPECT_EQ(ui.visible("m_pNodeExpression"), way > 0);
    }
}

TEST_F(ChatScreens, WhoReadsOlderLinesStaysWithThemWhenOthersGo)
{
    enterSample();
    for (uint64_t id = 1001; id <= 1060; ++id) {
        ChatHistory said = line(id, "soup");
        said.un64SenderId = id % 5 ? 7 : 8;
        hear(said);
    }
    auto* screen = showUniqueDialog<ChatMainUI>(eCC_World);
    run(1);
    Layout& panel = *screen->ui.find(Name<Layout>("m_pPanelChat"));
    auto& table = dynamic_cast<TableView&>(*panel.getChildren().back());
    table.setOffset(table.getOffset() - Vec2{0, 1500});
    run(0.1);
    uint64_t id = 0; // the newest that he reads and that stays
    const auto placeOf = [&](uint64_t wanted) {
        float place = NAN;
        for (auto* cell : Probe(screen).cells<ChatCell_Global>("m_pPanelChat")) {
            if (cell->line().un64Id == wanted) place = cell->toWorldSpace({}).y;
            if (!wanted && cell->line().un64SenderId == 7) id = cell->line().un64Id;
        }
        return place;
    };
    placeOf(0);
    const float before = placeOf(id);
    chat().linesChanged(eCC_LeagueGroup);
    run(0.1);
    EXPECT_FLOAT_EQ(placeOf(id), before);
    chat().addBlock(8);
    run(0.1);
    EXPECT_FLOAT_EQ(placeOf(id), before);
}

TEST_F(ChatScreens, APictureOfAGroupHasAsMuchAirOnEitherSide)
{
    enterSample();
    const auto picture = makeCell<GroupChatHeadIcon>();
    const std::vector<GroupChatHead> heads(9, {.headId = int(GetMainPlayer()->getValue(kAttrPortrait))});
    for (int members = 1; members <= 9; ++members) {
        picture->show({heads.begin(), heads.begin() + members});
        std::map<float, float> air; // of each row, more on the left
        for (const auto& head : picture->ui.reader.FindRoot()->getChildren())
            if (const Rect at = head->getBoundingBox(); head->isVisible())
                air[at.y] += at.x + at.right() - picture->getContentSize().w;
        for (const auto& [row, more] : air)
            EXPECT_NEAR(more, 0, 0.1) << members;
    }
}

TEST_F(ChatScreens, WhoWritesOnlyBlanksSaysNothing)
{
    enterSample();
    GetMainPlayer()->setExtraAttr(kExtraAccountFlags, 1);
    auto* screen = showUniqueDialog<ChatMainUI>(eCC_World);
    run();
    const auto says = [&](const char* text) {
        screen->ui.find(Name<TextField>("m_pTextField_3"))->setText(text);
        server.sent();
        Probe(screen).click("m_pButton_send");
        return server.sent().find("CMSG_CHAT_SEND") != std::string::npos;
    };
    EXPECT_FALSE(says("   "));
    EXPECT_TRUE(says(" soup "));
}

TEST_F(ChatScreens, ARedEnvelopeHasEnoughGoldForItsShares) // 10 for each, at least
{
    enterSample();
    GetMainPlayer()->setValue(kAttrGold, 65);
    auto* screen = showUniqueDialog<RedEnvelopesUseUI>();
    const auto type = [&](const char* name, const char* number) {
        TextField& field = *screen->ui.find(Name<TextField>(name));
        field.openKeyboard();
        View::singleton().getTextInput()->insert(number);
        field.closeKeyboard();
        return Probe(screen).text("m_pTextFieldGoldNum");
    };
    EXPECT_EQ(type("m_pTextFieldGiftNum", "5"), "50");
    EXPECT_EQ(type("m_pTextFieldGoldNum", "7"), "50");
    EXPECT_EQ(type("m_pTextFieldGoldNum", "60"), "60");
    EXPECT_EQ(type("m_pTextFieldGiftNum", "20"), "60") << "he has too little: nothing is taken";
}

TEST_F(ChatScreens, SavingOneLimitKeepsWhatIsTypedForTheOther)
{
    enterSample();
    const CMSG_CHAT_SYNC_BLOCK_CONDITION conditions{
        .conditions = {{true, eCC_World, 5}, {true, eCC_Personal, 5}}};
    server.push(conditions);
    run();
    auto* screen = showUniqueDialog<ChatBLockUI>();
    run(1);
    const auto limits = [&] { return Probe(screen).cells<ChatBLockSettingCell2>("m_pListViewSetting"); };
    ASSERT_EQ(limits().size(), 2u);
    for (auto* cell : limits()) {
        TextField& level = *cell->ui.find(Name<TextField>("TextField_level"));
        level.openKeyboard();
        View::singleton().getTextInput()->insert("9");
        level.closeKeyboard();
    }
    server.push(conditions); // as after a lost connection
    run();
    Probe(limits()[0]).click("Button_save");
    run(1);
    for (auto* cell : limits())
        EXPECT_EQ(Probe(cell).text("TextField_level"), "9");
}

TEST_F(ChatScreens, ALineStaysWithWhomItWasWrittenForAndARefusedOneComesBack)
{
    enterSample();
    auto* screen = showUniqueDialog<ChatMainUI>(eCC_World);
    Probe ui(screen);
    TextField& field = *screen->ui.find(Name<TextField>("m_pTextField_3"));
    const auto refuse = [](const char* text) {
        chat().giveBack({.eChannel = chat().getWorldChannel(), .strContent = text});
    };
    field.setText("Hello, world");
    refuse("Good morning");
    EXPECT_EQ(field.getText(), "Hello, world") << "he types on";
    ui.click("m_pButtonCombat"); // the league's lines
    EXPECT_EQ(field.getText(), "");
    ui.click("m_pButtonQuality");
    EXPECT_EQ(field.getText(), "Hello, world");
    field.setText("");
    refuse("Soup?");
    EXPECT_EQ(field.getText(), "Good morning") << "the first one first";
}

TEST_F(ChatScreens, AHalfWrittenLineWaitsUntilItsTalkOpensAgain)
{
    enterSample();
    const auto open = [](uint64_t partner) -> TextField& {
        if (auto* before = ChatTwoPersonUI::_getDialog()) before->closeUI();
        talkTo({.un64PlayerId = partner, .strPlayerName = "Anna"});
        return *ChatTwoPersonUI::_getDialog()->ui.find(Name<TextField>("m_pTextField_3"));
    };
    open(7).openKeyboard();
    View::singleton().getTextInput()->insert("Have you any");
    EXPECT_EQ(open(8).getText(), "");
    chat().giveBack({.un64ReceiverId = 7, .eChannel = eCC_Personal, .strContent = "Soup?"});
    EXPECT_EQ(open(7).getText(), "Have you any");
    Probe(ChatTwoPersonUI::_getDialog()).click("m_pButton_send");
    EXPECT_EQ(open(7).getText(), "Soup?") << "it came back while he was elsewhere";
    open(7).openKeyboard();
    View::singleton().getTextInput()->enter();
    EXPECT_TRUE(View::singleton().getTextInput()) << "after a line comes the next";
}

TEST_F(ChatScreens, HisOwnLineIsSeenBeforeTheServerHasIt)
{
    GetMainPlayer()->changePlayer(1001);
    enterSample();
    GetMainPlayer()->setExtraAttr(kExtraAccountFlags, 1);
    auto* screen = showUniqueDialog<ChatMainUI>(eCC_World);
    run(1);
    const auto last = [&](size_t fromEnd = 0) {
        const auto cells = Probe(screen).cells<ChatCell_Global>("m_pPanelChat");
        Probe cell(cells.at(cells.size() - 1 - fromEnd));
        return cell.text("m_pTextInput") + (cell.text("m_pTextDate") == tr("chat_line_on_way") ? " ..." : "");
    };
    screen->ui.find(Name<TextField>("m_pTextField_3"))->setText("soup");
    uint32_t number = 0;
    server.once<CMSG_CHAT_SEND>([&](auto& request) { number = request.sendNumber; });
    Probe(screen).click("m_pButton_send");
    Probe(screen).click("m_pButton_send"); // his finger trembles
    run(1);
    EXPECT_EQ(last(), "soup ...");
    EXPECT_EQ(tips, std::vector<std::string>());
    hear(line(900'001, "bread"));
    run(1);
    EXPECT_EQ(last(1), "bread");
    EXPECT_EQ(last(), "soup ...");
    server.push(CMSG_CHAT_SEND_RETURN{
        .messageId = 900'002, .sendTime = SSTimer::getServerTime(), .sendNumber = number});
    run(1);
    EXPECT_EQ(last(1), "bread");
    EXPECT_EQ(last(), "soup");
}

TEST_F(ChatScreens, WhileTheHornIsHeardItsTabsCanBeReadAndTapped)
{
    enterSample();
    auto* chat = showUniqueDialog<ChatMainUI>();
    auto* horn = showUniqueDialog<CMarqueeUI>({.text = "soup", .isShout = true});
    run(1);
    const float bottom = horn->ui.find(Name<>("m_pPanel"))->toWorldSpace({0, 0}).y;
    for (const char* tab : {"m_pButtonQuality", "m_pButtonCombat", "m_pBtnTable_3"}) {
        const Node& button = *chat->ui.find(Name<>(tab));
        const Size size = button.getContentSize();
        EXPECT_LE(button.toWorldSpace({0, size.h}).y, bottom) << tab;
        Touch touch(0, button.toWorldSpace({size.w / 2, size.h / 2}));
        EventDispatcher::singleton().touchBegan(touch);
        EventDispatcher::singleton().touchEnded(touch);
        run(0.3);
        EXPECT_TRUE(CMarqueeUI::_getDialog()) << tab;
    }
    EXPECT_TRUE(Probe(chat).visible("Panel_private"));
}

TEST_F(ChatScreens, TheLeaguesPageKnowsWhetherHeIsInOne)
{
    enterSample();
    Probe ui(showUniqueDialog<ChatMainUI>(eCC_League));
    const uint64_t self = GetMainPlayer()->getQoxID();
    const auto mayWrite = [&] {
        run();
        EXPECT_NE(ui.visible("m_pTextNoguild"), ui.visible("Panel_all"));
        return ui.visible("Panel_all");
    };
    EXPECT_FALSE(mayWrite());
    server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = {.leagueId = 7}, .members = {{.playerId = self, .memberRank = 2}}});
    EXPECT_TRUE(mayWrite());
    server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = self});
    EXPECT_FALSE(mayWrite());
}
