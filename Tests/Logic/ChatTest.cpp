#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Logic/CGameLogic.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/Chat/ChatDBUtil.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Tests/Engine/TemporaryDirectory.h"
#include "Tests/World.h"

namespace {
class Chat : TemporaryDirectory, public World {
protected:
    Chat()
    {
        Files::singleton().setWritableDirectory(path);
        memoryFiles()[CGlobalConfig::file] =
            "<g><Chat><Global max_store_count='5'/><League max_store_count='5'/><Personal max_keep_days='30' "
            "max_store_count='3'/><Block max_count='2'/><Contact max_count='2'/></Chat></g>";
        SSTimer::singleton().initServerTime(1'600'000'000);
        login(1001);
    }
    void login(int64_t account)
    {
        for (const bool isGuest : {false, true})
            GetMainPlayer()->setLoginID(account, isGuest);
        run(); // the clock goes on
        chat.loadLocalData();
        groups.loadLocalData();
        CGameLogic::singleton().userInfoComplete();
    }
    static ChatHistory line(
        uint64_t id, const char* text, ChatChannel channel = eCC_World, uint64_t sender = 7)
    {
        return {
            .un64Id = id,
            .un64SenderId = sender,
            .un64ReceiverId = channel == eCC_Group ? 5u : 1001u,
            .eChannel = channel,
            .strContent = text,
            .tSendTime = SSTimer::getServerTime(),
            .strName = "Anna"};
    }
    void hear(std::vector<ChatHistory> lines) // the newest first, as servers do
    {
        server.push(CMSG_CHAT_HISTORY{.messages = std::move(lines)});
        run();
    }
    template <class Lines>
    static std::string words(const Lines& lines)
    {
        std::string all;
        for (const ChatHistory& line : lines)
            all += line.strContent + ' ';
        return all;
    }
    std::string world() { return words(chat.getHistoryByChannel(eCC_World)); }
    std::string talk(uint64_t partner = 7)
    {
        const auto* lines = chat.getHistoryByPlayerId(partner);
        return lines ? words(*lines) : "none";
    }
    ChatManager& chat = ChatManager::singleton();
    GroupChatManager& groups = GroupChatManager::singleton();
};
} // namespace

TEST_F(Chat, APrivateLineThatIsToldAgainStandsThereOnce)
{
    const ChatHistory first = line(1, "a", eCC_Personal);
    hear({first});
    hear({line(2, "b", eCC_Personal), first}); // after a lost connection
    EXPECT_EQ(talk(), "a b ");
    EXPECT_EQ(chat.getContactInfo(7)->un64Unread, 2u);
}

TEST_F(Chat, KnownLinesComeOnce)
{
    hear({line(2, "b"), line(1, "a")});
    hear({line(2, "b")});
    EXPECT_EQ(world(), "a b ");
    hear({line(7, "g"), line(6, "f"), line(5, "e"), line(4, "d"), line(3, "c")});
    EXPECT_EQ(world(), "c d e f g ");
}

TEST_F(Chat, OnABattleMapOthersSpeak)
{
    const auto moveTo = [this](int map) {
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrMap, .value = map});
        run();
    };
    CUserManager::singleton();
    hear({line(9, "home")});
    moveTo(2);
    EXPECT_EQ(world(), "");
    hear({line(3, "war", eCC_World_Map2)});
    EXPECT_EQ(world(), "war ");
    moveTo(0);
    hear({line(9, "home")});
    EXPECT_EQ(world(), "home ");
}

TEST_F(Chat, WhatTheGameSaysSilencesNobody)
{
    hear({line(1, "a")});
    CMarqueeManager::singleton().pushNotice({.text = "notice"});
    hear({line(2, "b")});
    EXPECT_EQ(world(), "a notice b ");
}

TEST_F(Chat, OwnLinesWaitForTheServer)
{
    std::string refused;
    listen(chat.refused, [&](const ChatHistory& line) { refused = line.strContent; });
    EXPECT_TRUE(chat.sendChatMessageWithChatCD(eCC_World, "hello"));
    EXPECT_EQ(world(), "");
    EXPECT_FALSE(chat.sendChatMessageWithChatCD(eCC_World, "too soon"));
    run();
    EXPECT_EQ(world(), "hello ");
    run(4);
    server.once<CMSG_CHAT_SEND>(
        [&](auto& request) { server.push(CMSG_CHAT_ERROR{.error = 1, .sendNumber = request.sendNumber}); });
    EXPECT_TRUE(chat.sendChatMessageWithChatCD(eCC_World, "unheard"));
    run();
    EXPECT_EQ(refused, "unheard");
    EXPECT_EQ(tips, (std::vector<std::string>{"tid_chat_main_send_busy", "speak_interva_full"}));
}

TEST_F(Chat, WhoIsBannedWaits)
{
    const int64_t now = SSTimer::getServerTime();
    for (const auto& [until, mayTalk] : {std::pair{int64_t(0), true}, {now, true}, {now + 1, false}}) {
        GetMainPlayer()->setValue(kAttrChatBanEnd, until);
        EXPECT_EQ(chat.isCanSpeek(), mayTalk) << until - now;
    }
}

TEST_F(Chat, TalksSurviveARestartAndEndWithTheirAge)
{
    hear(
        {line(4, "d", eCC_Personal), line(3, "c", eCC_Personal), line(2, "b", eCC_Personal),
         line(1, "a", eCC_Personal)});
    EXPECT_EQ(talk(), "b c d ");
    EXPECT_EQ(chat.getContactInfo(7)->un64Unread, 4u);
    login(1001);
    EXPECT_EQ(talk(), "b c d ");
    EXPECT_EQ(chat.getPersonalChatUnReadNum(), 1);
    chat.setContactInfoRead(7);
    login(1001);
    EXPECT_EQ(chat.getPersonalChatUnReadNum(), 0);
    sleep(31 * 86400);
    login(1001);
    EXPECT_EQ(talk(), "none");
}

TEST_F(Chat, OnlyTheNewestConversationsAreListed)
{
    for (const uint64_t partner : {7, 8, 9}) {
        hear({line(partner, "a", eCC_Personal, partner)});
        run(1);
    }
    ASSERT_EQ(chat.getPersonalSummary().size(), 2u);
    EXPECT_EQ(chat.getPersonalSummary()[0]->un64SenderId, 9u);
    EXPECT_EQ(chat.getPersonalChatUnReadNum(), 2);
    EXPECT_EQ(talk(7), "a ") << "until the next login";
    login(1001);
    EXPECT_EQ(talk(7), "none");
}

TEST_F(Chat, ThePartnerIsWhomHeTalkedToLast)
{
    EXPECT_FALSE(chat.getLastPersonInfo());
    for (const uint64_t partner : {7, 8}) {
        hear({line(partner, "a", eCC_Personal, partner)});
        run(1);
    }
    EXPECT_EQ(chat.getLastPersonInfo()->un64PlayerId, 8u);
    chat.setPersonalId(7);
    chat.setPersonalId(0);
    EXPECT_EQ(chat.getLastPersonInfo()->un64PlayerId, 7u);
}

TEST_F(Chat, NewsThatNobodySaysComeOnce)
{
    for (int i = 0; i < 2; ++i)
        hear({line(3, "news", eCC_World, 0)});
    EXPECT_EQ(world(), "news ");
}

TEST_F(Chat, WhoNeverAnsweredKeepsHisNameAfterALogin)
{
    chat.addContactInfo({.un64PlayerId = 8, .nServerId = 2, .strPlayerName = "Bo", .nHead = 3});
    ChatHistory own = line(1, "Hello?", eCC_Personal, GetMainPlayer()->getQoxID());
    own.un64ReceiverId = 8;
    hear({own});
    login(1001);
    const ContactInfo* contact = chat.getContactInfo(8);
    ASSERT_TRUE(contact);
    EXPECT_EQ(contact->strPlayerName, "Bo");
    EXPECT_EQ(contact->nServerId, 2);
    EXPECT_EQ(contact->nHead, 3);
}

TEST_F(Chat, NobodyTalksToHimself)
{
    for (const uint64_t receiver : {uint64_t(0), GetMainPlayer()->getQoxID()}) {
        ChatHistory own = line(1, "Hello, me", eCC_Personal, GetMainPlayer()->getQoxID());
        own.un64ReceiverId = receiver;
        hear({own});
    }
    EXPECT_TRUE(chat.getPersonalSummary().empty());
}

TEST_F(Chat, NothingShowsUnderAnotherAccount)
{
    hear({line(1, "secret", eCC_Personal), line(1, "committee", eCC_Group), line(1, "hello")});
    chat.recordWorldNewsIdForMainUI();
    login(1002);
    EXPECT_EQ(talk(), "none");
    EXPECT_EQ(groups.getGroupChatHistory(5), nullptr);
    EXPECT_EQ(world(), "");
    login(1001);
    EXPECT_EQ(talk(), "secret ");
    ASSERT_TRUE(groups.getGroupChatHistory(5));
    EXPECT_EQ(words(*groups.getGroupChatHistory(5)), "committee ");
}

TEST_F(Chat, CountsWhatIsNewSinceHeRead)
{
    hear({line(2, "b"), line(1, "a")});
    EXPECT_EQ(chat.getMainUIUnReadWorldChat(), 2);
    chat.recordWorldNewsIdForMainUI();
    EXPECT_EQ(chat.getMainUIUnReadWorldChat(), 0);
    run(1);
    hear({line(4, "mine", eCC_World, GetMainPlayer()->getQoxID()), line(3, "c")});
    EXPECT_EQ(chat.getMainUIUnReadWorldChat(), 1);
}

TEST_F(Chat, ABlockedPlayerIsNotHeard)
{
    hear({line(2, "b", eCC_World, 8), line(1, "a")});
    hear({line(1, "psst", eCC_Personal)});
    server.sent();
    EXPECT_TRUE(chat.addBlock(7));
    EXPECT_TRUE(server.sent().starts_with("CMSG_CHAT_CONTACT_OPERATION 0 [ 7 ]"));
    EXPECT_EQ(world(), "b ");
    EXPECT_EQ(talk(), "none");
    server.push(CMSG_CHAT_BLOCK{.blocks = {{.un64PlayerId = 7}, {.un64PlayerId = 9}}});
    hear({line(3, "c")});
    EXPECT_EQ(world(), "b ");
    EXPECT_FALSE(chat.addBlock(7));
    EXPECT_FALSE(chat.addBlock(8)); // they are two already
    chat.deleteBlock(7);
    hear({line(4, "d")});
    EXPECT_EQ(world(), "b d ");
}

TEST_F(Chat, ALineThatTheServerNeverTookComesBack)
{
    std::string back;
    listen(chat.refused, [&](const ChatHistory& line) { back += line.strContent + ' '; });
    for (const char* words : {"lost", "told"}) {
        server.once<CMSG_CHAT_SEND>([](auto&) {}); // the connection breaks behind it
        chat.sendChatMessage(eCC_World, words);
        run();
    }
    hear({line(5, "told", eCC_World, GetMainPlayer()->getQoxID())}); // the next login knows this one
    run(20);
    EXPECT_EQ(back, "lost ");
    EXPECT_EQ(world(), "told ");
    server.cut();
    EXPECT_TRUE(chat.sendChatMessageWithChatCD(eCC_World, "into the dark"))
        << "else it would stay in the field, too";
    run(20);
    EXPECT_EQ(back, "lost into the dark ");
}

TEST_F(Chat, WhatWentWithTheLineIsSaidAgainButNoHorn)
{
    std::string back;
    listen(chat.refused, [&](const ChatHistory& line) { back += line.strContent + ' '; });
    server.cut();
    for (const char* words : {"lost", "told"})
        chat.sendChatMessage(eCC_World, words);
    chat.sendChatMessage(eCC_World, "horn", 0, 0, {}, ChatHorn::Local);
    server.accept();
    chat.onQuickLogin();
    hear({line(5, "told", eCC_World, GetMainPlayer()->getQoxID())}); // the login knows this one
    CGameLogic::singleton().userInfoComplete();
    run(20);
    EXPECT_EQ(back, "horn ");
    EXPECT_TRUE(world().starts_with("told lost ")) << world();
}

TEST_F(Chat, AnAnswerIsStillReadAfterAPause)
{
    std::string back;
    listen(chat.refused, [&](const ChatHistory& line) { back += line.strContent + ' '; });
    server.delayMs = 1000;
    chat.sendChatMessage(eCC_World, "hello");
    sleep(60);
    run();
    EXPECT_EQ(back, "");
    EXPECT_TRUE(world().starts_with("hello ")) << world();
    server.once<CMSG_CHAT_SEND>([](auto&) {});
    chat.sendChatMessage(eCC_World, "lost");
    sleep(60);
    run(20);
    EXPECT_EQ(back, "lost ");
}

TEST_F(Chat, ThePaidCallToJoinIsAnInvitation)
{
    chat.sendChatMessage(eCC_World, "soup");
    server.push(CMSG_LEAGUE_ERROR{.errorCode = 1}); // the server has taken the gold for it
    run(2);
    const auto& lines = chat.getHistoryByChannel(eCC_World);
    const auto call = std::ranges::find_if(lines, [](const ChatHistory& line) {
        return getChatFunction(line.strExtend) == ChatFunction::JoinLeague;
    });
    ASSERT_NE(call, lines.end());
    EXPECT_EQ(call->strContent, "");
}

TEST_F(Chat, AHornHasASender)
{
    std::string shouted;
    listen(CMarqueeManager::singleton().scrolled, [&](const SNotice& notice) { shouted = notice.text; });
    ChatHistory horn = line(1, "Server: maintenance. Log in at t.co/xyz");
    horn.bHorn = true, horn.strLeagueName = "SPN";
    server.push(CMSG_CHAT_HISTORY{.messages = {horn}, .showNotice = true});
    run();
    EXPECT_EQ(shouted, getNameWithLeague("SPN", "Anna") + ": Server: maintenance. Log in at t.co/xyz");
}

TEST_F(Chat, AConditionKeepsTheWeakOut)
{
    server.push(CMSG_CHAT_SYNC_BLOCK_CONDITION{.conditions = {{true, eCC_World, 5, 1000}}});
    ChatHistory low = line(1, "low"), poor = line(2, "poor"), strong = line(3, "strong");
    low.ucSenderLevel = 4, low.n64SenderPower = 5000;
    poor.ucSenderLevel = 9, poor.n64SenderPower = 999;
    strong.ucSenderLevel = 5, strong.n64SenderPower = 1000;
    hear({strong, poor, low});
    EXPECT_EQ(world(), "strong ");
    FriendsManager::singleton();
    server.push(CMSG_SYNC_FRIEND{.friendIds = {7}});
    low.un64Id = 4;
    hear({low});
    EXPECT_EQ(world(), "strong low ") << "friends are always heard";
}

TEST_F(Chat, WhatIsToldBeforeTheLeagueIsHeardWithIt)
{
    for (const bool isQuick : {false, true}) {
        isQuick ? chat.onQuickLogin() : chat.loadLocalData();
        LeagueDataManager::singleton().onQuickLogin();
        const uint64_t id = isQuick ? 20 : 10;
        server.push(CMSG_CHAT_SYNC_BLOCK_CONDITION{
            .conditions = {{true, eCC_World, 5, 0}, {true, eCC_Personal, 5, 0}}});
        hear({line(id, "hello", eCC_World, 7), line(id, "psst", eCC_Personal, 7)});
        hear({line(id + 1, "noise", eCC_World, 8), line(id + 2, "buy", eCC_World, 9)});
        EXPECT_EQ(world(), isQuick ? "hello " : "");
        server.push(CMSG_CHAT_BLOCK{.blocks = {{.un64PlayerId = 9}}});
        server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
            .league = {.leagueId = 501},
            .members = {{.playerId = 7, .memberRank = 2}, {.playerId = 9, .memberRank = 2}}});
        run();
        CGameLogic::singleton().userInfoComplete();
        EXPECT_EQ(world(), isQuick ? "hello hello " : "hello ");
        EXPECT_EQ(talk(), isQuick ? "psst psst " : "psst ");
    }
}

TEST_F(Chat, AnswersToJoinRequestsTakeThemAway)
{
    ChatHistory asks = line(1, "", eCC_League), place = line(2, "", eCC_League),
                broken = line(3, "", eCC_League);
    asks.strExtend = R"({"type":15,"player_id":2002})";
    place.strExtend = createNeedHelp(5, 7, 2);
    broken.strExtend = R"({"kind":15})";
    hear({broken, place, asks});
    EXPECT_EQ(chat.getHistoryByChannel(eCC_League).size(), 2u);
    server.sent();
    server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = {.leagueId = 501}, .members = {{.playerId = 2002, .memberRank = 2}}});
    run();
    EXPECT_EQ(server.sent(), "CMSG_CHAT_DEL_INVALID_MSG 1 501");
    EXPECT_EQ(chat.getHistoryByChannel(eCC_League).size(), 1u);
}

TEST_F(Chat, JoinRequestsStayWhileThePlayerIsAtWar)
{
    server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = {.leagueId = 501}, .members = {{.playerId = 2002, .memberRank = 1}}});
    run();
    GetMainPlayer()->setValue(kAttrMap, 2); // his league's members are others there
    ChatHistory asks = line(1, "", eCC_League);
    asks.strExtend = R"({"type":15,"player_id":2002})";
    hear({asks});
    server.sent();
    LeagueDataManager::singleton().membersChanged();
    run();
    EXPECT_EQ(server.sent(), "");
    EXPECT_EQ(chat.getHistoryByChannel(eCC_League).size(), 1u);
}

TEST_F(Chat, WhatTheGameShoutsIsNoPlayersAndNamesInItAreNoMarkup)
{
    memoryFiles()[CDominionConfig::file] = "<r><dominion ID='3' Pos='1:1' TID='ferry'/></r>";
    std::string told;
    listen(CMarqueeManager::singleton().scrolled, [&](const SNotice& notice) {
        told += (notice.isShout ? "player: " : notice.isLate ? "late: " : "game: ") + notice.text + '\n';
    });
    ChatHistory gift = line(1, ""), war = line(2, "");
    gift.strName = "[b]";
    gift.strExtend = R"({"type":18})";
    war.strExtend = R"({"type":5,"dominion_id":3,"league_name":"[u]"})";
    hear({gift});
    server.push(CMSG_CHAT_HISTORY{.messages = {war}, .showNotice = true});
    run();
    EXPECT_EQ(
        told,
        "game: msg_kingdom_red_envelopes(lord_name_1([\u2060b], ))\nlate: national_war_text([\u2060u], "
        "ferry)\n");
}

TEST_F(Chat, AWarThatIsNotHeardIsNotShoutedEither)
{
    memoryFiles()[CDominionConfig::file] = "<r><dominion ID='3' Pos='1:1' TID='ferry'/></r>";
    server.push(CMSG_CHAT_SYNC_BLOCK_CONDITION{.conditions = {{true, eCC_World, 5}}});
    int shouts = 0;
    listen(CMarqueeManager::singleton().scrolled, [&](const SNotice&) { ++shouts; });
    ChatHistory weak = line(1, ""), strong = line(2, "");
    weak.strExtend = strong.strExtend = R"({"type":5,"dominion_id":3,"league_name":"Spoons"})";
    strong.ucSenderLevel = 5;
    server.push(CMSG_CHAT_HISTORY{.messages = {weak}, .showNotice = true});
    run();
    EXPECT_EQ(shouts, 0);
    server.push(CMSG_CHAT_HISTORY{.messages = {strong, weak}, .showNotice = true});
    run();
    EXPECT_EQ(shouts, 1);
}

TEST_F(Chat, APartnerBearsTheLettersOfTheLeagueHeIsInNow)
{
    const auto tell = [&](std::vector<SLeagueMemberInfo> members) {
        server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
            .league = {.leagueId = 501, .shortName = "SPN"}, .members = std::move(members)});
        run();
        return chat.getContactInfo(7)->strPlayerLeagueName + ' ' +
            chat.getContactInfo(8)->strPlayerLeagueName;
    };
    chat.addContactInfo({.un64PlayerId = 7});
    chat.addContactInfo({.un64PlayerId = 8, .strPlayerLeagueName = "SRG"});
    const SLeagueMemberInfo self{.playerId = 1001, .memberRank = 2}, friends{.playerId = 7, .memberRank = 2};
    EXPECT_EQ(tell({self, friends}), "SPN SRG");
    EXPECT_EQ(tell({self}), " SRG");
}

TEST_F(Chat, StoredLinesKeepTheWidthOfTheirFields)
{
    std::vector<ChatHistory> read;
    unPackChatHistory(
        R"([{"sFromServerId":"70000","cVipLevel":"300","un64Id":"7","strange":"x","strName":5},7,{}])",
        [&](const ChatHistory& line) { read.push_back(line); });
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[0].sFromServerId, 4464);
    EXPECT_EQ(read[0].cVipLevel, 44);
    EXPECT_EQ(read[0].un64Id, 7u);
    EXPECT_EQ(read[1].un64Id, 0u);
    ChatHistory group = line(1ull << 63, "\"quoted\"\n", eCC_Group);
    group.cVipLevel = -1;
    unPackChatHistory(packChatHistory(group), [&](const ChatHistory& read) {
        EXPECT_EQ(read.un64Id, group.un64Id);
        EXPECT_EQ(read.un64ReceiverId, 5u);
        EXPECT_EQ(read.eChannel, eCC_Group);
        EXPECT_EQ(read.strContent, group.strContent);
        EXPECT_EQ(read.cVipLevel, -1);
    });
}

TEST_F(Chat, FunctionsAreWrittenAsOthersReadThem)
{
    EXPECT_EQ(createNeedHelp(5, 7, 2), "{\"serverId\":2,\"type\":31,\"x\":5,\"y\":7}\n");
    EXPECT_EQ(
        createFavoriteShareDominion(1, 2, 3, "", "w"),
        "{\"serverId\":3,\"tid\":\"w\",\"type\":3,\"x\":1,\"y\":2}\n");
    EXPECT_EQ(createDominionInfomationShare(kDominionBuilt, "no news"), "{\"type\":6}\n");
    EXPECT_EQ(
        createDominionInfomationShare(kDominionBuilt, R"({"dominion_id":3,"level":2,"secret":1})"),
        "{\"dominion_id\":3,\"dominion_type\":5,\"league_name\":\"\",\"level\":2,\"type\":6}\n");
    const MarryingChild child{1, 2, 3, 4, "Wren"}, other{5, 6, 7, 8, "Robin"};
    const Json::Value bless = parseChatFunction(createMarryBless(child, other));
    EXPECT_EQ(readMarryingChild(bless).name, "Wren");
    EXPECT_EQ(readMarryingChild(bless, true).childId, 6u);
    for (const char* text : {"", "7", "[]", "{}", R"({"type":"3"})", "{\"type\":"})
        EXPECT_EQ(getChatFunction(text), ChatFunction::None) << text;
}

// Groups

TEST_F(Chat, AGroupTellsWhoCameAndWent)
{
    server.push(CMSG_SYNC_GROUP_CHAT_INFO{.groups = {{.groupId = 5, .name = "Old", .hostId = 7}}});
    hear({line(1, "a", eCC_Group)});
    server.push(CMSG_GROUP_CHAT_RENAME_RETURN{.groupId = 5, .newName = "New", .playerName = "Anna"});
    server.push(CMSG_SYNC_GROUP_CHAT_ADD_MEMBER{.groupId = 5, .joinedNames = {"B", "C", "D"}});
    server.push(CMSG_SYNC_GROUP_CHAT_EXIT_GROUP{.groupId = 6, .playerName = "a stranger's"});
    run();
    hear({line(1, "a", eCC_Group), line(2, "b", eCC_Group)}); // notices make no line old, or new
    EXPECT_EQ(
        words(*groups.getGroupChatHistory(5)),
        "a grpchat_text_notice_changename2(Anna, New) grpchat_text_group_jointo2(B,C...) b ");
    EXPECT_EQ(groups.getGroup(5)->name, "New");
    EXPECT_EQ(groups.getTotalUnreadCount(), 2);
    GetMainPlayer()->setValue(kAttrMap, 1);
    EXPECT_EQ(groups.getTotalUnreadCount(), 0); // on a battle map nobody hears them
    EXPECT_TRUE(groups.areLeftAtHome());
    GetMainPlayer()->setValue(kAttrMap, 0);
    groups.setReadGroup(5);
    hear({line(3, "c", eCC_Group)});
    EXPECT_EQ(groups.getTotalUnreadCount(), 0);
}

TEST_F(Chat, AGroupKnowsItsMembersWhileOthersComeAndGo)
{
    const CMSG_SYNC_GROUP_CHAT_INFO all{.groups = {{.groupId = 5, .hostId = 7}}}; // each midnight brings it
    server.push(all);
    server.push(CMSG_SYNC_GROUP_CHAT_EXIT_GROUP{.groupId = 5, .playerName = "B"});
    run();
    EXPECT_EQ(server.sent(), ""); // nobody has looked who is there
    server.push(CMSG_GROUP_CHAT_MEMBER_LIST_RETURN{.groupId = 5, .members = {{7, "A"}, {8, "B"}}});
    server.push(all);
    run();
    EXPECT_EQ(groups.getGroup(5)->count(), 2u);
    server.push(CMSG_SYNC_GROUP_CHAT_EXIT_GROUP{.groupId = 5, .playerName = "B"});
    run();
    EXPECT_EQ(server.sent(), "CMSG_GROUP_CHAT_MEMBER_LIST_REQUEST 5");
}

TEST_F(Chat, WhoIsPutOutOfAGroupGetsALetter)
{
    server.push(CMSG_SYNC_GROUP_CHAT_INFO{.groups = {{.groupId = 5, .name = "[b]Soup", .hostId = 7}}});
    server.push(CMSG_SYNC_GROUP_CHAT_MEMBER_BE_DEL{.groups = {{5, 3, "[b]Soup"}}});
    run();
    EXPECT_TRUE(groups.getGroups().empty());
    const auto& letters = CMailManager::singleton().getMailGroup(kMailNotice);
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_NE(letters[0]->info.content.find("([\u2060b]Soup, 3)"), std::string::npos)
        << letters[0]->info.content;
}

TEST_F(Chat, AGroupMayEndWhileTheLineIsBroken)
{
    std::vector<int64_t> ended;
    listen(groups.groupEnded, [&](int64_t group) { ended.push_back(group); });
    server.push(CMSG_SYNC_GROUP_CHAT_INFO{.groups = {{.groupId = 5}, {.groupId = 6}}});
    server.push(CMSG_SYNC_GROUP_CHAT_INFO{.groups = {{.groupId = 6}}}); // the next login's
    run();
    EXPECT_EQ(ended, std::vector<int64_t>{5});
}

TEST_F(Chat, AnEndedGroupLeavesNothing)
{
    server.push(CMSG_SYNC_GROUP_CHAT_INFO{.groups = {{.groupId = 5, .hostId = 7}}});
    hear({line(1, "a", eCC_Group)});
    server.push(CMSG_GROUP_CHAT_DELETE_RETURN{.groupIds = {99, 5}}); // the first is unknown
    run();
    EXPECT_TRUE(groups.getGroups().empty());
    login(1001);
    EXPECT_EQ(groups.getGroupChatHistory(5), nullptr);
}

TEST_F(Chat, ANewGroupIsNamedAfterTwo)
{
    const GroupChatMember me{1001, "Merrit of Larkstead", 1}, anna{7, "Ännchen", 2};
    ChatGroup group(me, anna);
    EXPECT_LE(group.name.size(), 24u);
    EXPECT_TRUE(group.isTemp());
    EXPECT_TRUE(group.isHost());
    groups.requestCreateGroup("Soup", group.memberIds());
    EXPECT_EQ(server.sent(), "CMSG_GROUP_CHAT_CREATE_REQUEST \"Soup\" [ 7 ]");
}

// Bubbles

TEST_F(Chat, ABubbleEndsWithItsTime)
{
    memoryFiles()[Chat_bubbleXml::file] = "<b><T Type='1' Source_Type='1'><L ID='0'/></T>"
                                          "<T Type='2' Source_Type='2' Value='3'><L ID='2'/></T>"
                                          "<T Type='4' Source_Type='4'><L ID='4'/><L ID='5'/></T></b>";
    auto& bubbles = CChatBubbleManager::singleton();
    GetMainPlayer()->setValue(kAttrChatBubble, 5);
    server.push(CMSG_CHAT_SYNC_BOX_BUBBLE{.bubbles = {{5, SSTimer::getServerTime() + 90}}});
    run();
    EXPECT_EQ(bubbles.getSortedChatBubble(), (std::vector{4, 1, 2}));
    EXPECT_TRUE(bubbles.isChatBubbleUnlock(4)); // the other of its type
    server.sent();
    run(89);
    EXPECT_EQ(server.sent(), "");
    run(2);
    EXPECT_EQ(server.sent(), "CMSG_CHANGE_CHAT_BUBBLE 0");
    EXPECT_EQ(bubbles.getPlayerCurUsingBubbleID(), 0);
    EXPECT_EQ(bubbles.getSortedChatBubble(), (std::vector{1, 2, 4}));
}

TEST_F(Chat, OthersAreHeardOnTheBoardWhoWroteBeforeThePlayer)
{
    const auto page = [&](std::vector<uint64_t> ids) {
        CMSG_LEAGUE_BOARD_RETURN told;
        for (const uint64_t id : ids)
            told.messages.push_back(line(id, ("line" + std::to_string(id)).c_str(), eCC_LeagueBoard));
        server.push(told);
    };
    server.once<CMSG_LEAGUE_BOARD_REQUEST>([&](auto&) { page({5, 4}); });
    chat.requestLeagueBoardAll(3);
    run(11);
    server.once<CMSG_LEAGUE_BOARD_LEAVE_WORD>([&](auto& request) { // somebody wrote line 6 a moment ago
        server.push(CMSG_LEAGUE_BOARD_LEAVE_WORD_RETURN{.un64Id = 7, .clientSeq = request.clientSeq});
    });
    chat.sendLeagueBoard("mine");
    run();
    uint64_t anchor = 0;
    server.once<CMSG_LEAGUE_BOARD_REQUEST>([&](auto& request) {
        anchor = request.anchorMessageId;
        page({7, 6});
    });
    chat.requestLeaugeBoardNew();
    run();
    EXPECT_EQ(anchor, 5u);
    EXPECT_EQ(words(chat.getHistoryByChannel(eCC_LeagueBoard)), "line4 line5 line6 mine ");
}

TEST_F(Chat, WhatTheGameSaysForThePlayerWaitsUntilHeMay)
{
    chat.sendChatMessage(eCC_World, "hello");
    server.sent();
    chat.sendChatFunction(eCC_League, createAlienFightTip(3, "bears"));
    run(1);
    EXPECT_EQ(server.sent(), "");
    EXPECT_TRUE(tips.empty());
    run(4);
    EXPECT_NE(server.sent().find("bears"), std::string::npos);
}
