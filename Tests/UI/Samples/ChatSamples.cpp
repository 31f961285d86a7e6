/*
 * Fills the chat managers with invented messages and opens the chat dialogs on them, one named
 * sample for each state of a screen. The helpers build on each other: line() makes a plain
 * message, told() turns one into a card, speak() sets up the player, the league and three
 * conversations, and speakInCards() adds cards to those. Messages go through tell() to managers
 * that live as singletons, so a manager is created before the messages meant for it. Replies that
 * a dialog waits for are told after it has opened.
 */
#include "Config/Client.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/GroupChatManager.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/FriendMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Chat/CLeagueBoard.h"
#include "UI/Chat/ChatBLockUI.h"
#include "UI/Chat/ChatBubbleSelectUI.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Chat/ChatMenus.h"
#include "UI/Chat/ChatPopMenuUI.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/Chat/ChatUseHornUI.h"
#include "UI/Chat/Group/GroupChatChooseMemberUI.h"
#include "UI/Chat/Group/GroupChatSettingUI.h"
#include "UI/Chat/Group/GroupChatShareUI.h"
#include "UI/Chat/Group/GroupChatUI.h"

namespace {

// The id also sets the age of the message: it was sent an hour ago plus one minute for each id, so
// id 1 is 59 minutes old and id 22 is 38. Higher ids are therefore newer, and an id above 60 would
// lie in the future. A group message is addressed to group 7, the others to the player, whose id
// must be set by then.
ChatHistory line(uint64_t id, const char* text, ChatChannel channel = eCC_World)
{
    return {
        .sFromServerId = 1,
        .un64Id = id,
        .un64SenderId = 1002,
        .un64ReceiverId = channel == eCC_Group ? 7u : GetMainPlayer()->getQoxID(),
        .eChannel = channel,
        .strContent = text,
        .tSendTime = SSTimer::getServerTime() - 3600 + int64_t(id) * 60,
        .strName = "Auntie Marrow",
        .strLeagueName = "SPN",
        .cHead = 21,
        .cVipLevel = 4};
}

// The card's data travels in strExtend while strContent stays empty; a caller that wants text as
// well sets it afterwards, as the envelope does.
ChatHistory told(uint64_t id, std::string function, ChatChannel channel = eCC_World)
{
    ChatHistory news = line(id, "", channel);
    news.strExtend = std::move(function);
    return news;
}

void join() // a league
{
    // The leader's id 1002 is also the sender that line() writes, so the chat lines come from a
    // fellow member. The player's own entry takes the current id, which is why speak() sets the
    // login id before it calls this.
    tell(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = {.leagueId = 501, .leaderId = 1002, .leagueName = "The Crooked Spoon", .shortName = "SPN"},
        .members = {
            {.playerId = 1002, .playerName = "Auntie Marrow", .headId = 21, .memberRank = 32},
            {.playerId = GetMainPlayer()->getQoxID(), .playerName = "Merrit", .headId = 1, .memberRank = 16},
            {.playerId = 1003, .playerName = "Count Buttons", .headId = 15, .memberRank = 8},
            {.playerId = 1006, .playerName = "Tansy Two-Boots", .headId = 18, .memberRank = 8},
            {.playerId = 1008, .playerName = "Finch the New", .headId = 17, .memberRank = 2}}});
}

void speak()
{
    // An id that is already there is kept; 1001 is given only when it is zero. This has to come
    // first, because join() and line() both read it.
    if (!GetMainPlayer()->getQoxID()) GetMainPlayer()->setLoginID(1001, false);
    ChatManager::singleton(), GroupChatManager::singleton();
    GetMainPlayer()->setExtraAttr(kExtraAccountFlags, 1); // he has a name
    GetMainPlayer()->setName("Merrit of Larkstead");
    join();
    ChatHistory own = line(5, "[color red]Soup?[[ I was first.");
    own.un64SenderId = GetMainPlayer()->getQoxID(), own.strName = "Merrit of Larkstead", own.cHead = 1;
    // Copied once the sender, name and head of own are in place, so this message belongs to the
    // player too.
    ChatHistory bubble = own;
    bubble.un64Id = 6, bubble.nChatBubbleID = 2, bubble.strContent = "These are golden words.";
    ChatHistory horn = line(7, "Soup is ready!");
    // line() gives its sender VIP level 4; the horn message shows one without it.
    horn.bHorn = true, horn.cVipLevel = 0;
    // The history is listed newest first, from id 9 down to 1, and the two later histories keep
    // that order. Ids do not overlap between the channels: 1 to 9 are world, 11 to 13 private, 19
    // to 22 group, and the cards take 27 to 30.
    tell(CMSG_CHAT_HISTORY{
        .messages = {
            line(9, "مرحبًا بالجميع! هل بقي شيء من الحساء؟"),
            told(8, createJoinLeague(501, "The Crooked Spoon")), horn, bubble, own,
            told(4, createFavoriteShareCastle(652, 612, 1, "Grumbold's den")), line(3, "[chat_face]_4"),
            line(
                2,
                "Come to 1,626,634 and bring a spoon. A large one, if you have it; the small ones are all "
                "taken, and Baron Grumbold sits on the rest."),
            line(1, "Hello.")}});
    tell(CMSG_CHAT_HISTORY{
        .messages = {
            line(13, "Then bring two.", eCC_Personal), line(12, "[chat_face]_2", eCC_Personal),
            line(11, "Have you seen my ladle?", eCC_Personal)}});
    // The group id must equal the 7 that line() puts in as receiver for eCC_Group, and "chat
    // group" opens the dialog with the same number. The group is told before its messages.
    tell(CMSG_SYNC_GROUP_CHAT_INFO{
        .groups = {
            {.groupId = 7,
             .name = "Soup Committee",
             .hostId = GetMainPlayer()->getQoxID(),
             .timeStamp = 1'600'000'000,
             .heads = {{1002, 21}, {1003, 15}, {1006, 18}}}}});
    ChatHistory notice = line(20, "Tansy Two-Boots has left.", eCC_Group);
    // Sender 0 sets the notice apart from what members say; line() would have left 1002 here.
    notice.un64SenderId = 0;
    tell(CMSG_CHAT_HISTORY{
        .messages = {
            line(22, "I vote for onions.", eCC_Group), notice,
            line(19, "The committee is open. First item: soup.", eCC_Group)}});
}

void blockBaron()
{
    // Works without speak(), so it creates the manager itself before the block list is told.
    ChatManager::singleton();
    tell(CMSG_CHAT_BLOCK{
        .blocks = {
            {.un64PlayerId = 2001,
             .strPlayerName = "Baron Grumbold",
             .strPlayerLeagueName = "SRG",
             .nHead = 3,
             .n64Power = 108'000,
             .nLeagueFlag = 0x31}}});
}

void speakInCards() // an envelope, a proposal, a wedding, a report; the king shares out gold
{
    speak();
    CRedEnvelopesManager::singleton(), ChildDataManager::singleton();
    const MarryingChild wren{.playerId = 1002, .childId = 21, .officeLevel = 3, .head = 4, .name = "Wren"},
        robin{.playerId = 1003, .childId = 22, .officeLevel = 3, .head = 3, .name = "Robin"};
    // Only the type is in the extra data; the greeting goes into strContent, which told() left
    // empty.
    ChatHistory envelope = told(30, R"({"type":18})");
    envelope.strContent = "For new spoons.";
    // Id 30 would make the envelope half an hour old; it is set to one minute instead.
    envelope.tSendTime = SSTimer::getServerTime() - 60;
    tell(CMSG_CHAT_HISTORY{
        .messages = {
            envelope, told(29, createMarryBless(wren, robin)), told(28, createMarryObject(wren)),
            told(
                27,
                R"({"type":4,"mail_type":22,"mail_id":7,"battle_report_type":1,"name":"Pike","victory":true})")}});
    tell(CMSG_LUCKY_GIFT_INFO_RETURN{
        .kingGiftReceivable = 1,
        .kingName = "Grumbold",
        .kingLeagueShortName = "SRG",
        .gifts = {
            {.giftId = CONST_LUCKYGIFT_KING_ID,
             .totalCount = 9,
             .endTime = SSTimer::getServerTime() + 3600}}});
}

// Built during static initialisation, whereas the player's id is settled only in speak(). The host
// and the first member therefore hold id 0 here, and "chat group settings" writes the real id into
// its own copy.
const ChatGroup kGroup = [] {
    ChatGroup group(GroupChatInfoBase{.groupId = 7, .name = "Soup Committee", .hostId = 0});
    group.members = {
        {0, "Merrit", 1},
        {1002, "Auntie Marrow", 21},
        {1003, "Count Buttons", 15},
        {1006, "Tansy Two-Boots", 18},
        {1007, "Sir Dozewell", 12}};
    return group;
}();

// The functions run when a sample is asked for, not when the table is built. In "return speak(),
// show..." the comma runs the preparation first and returns only the dialog.
const Samples s_chat({
    {"chat", [] { return speak(), showUniqueDialog<ChatMainUI>(); }},
    {"chat cards", [] { return speakInCards(), showUniqueDialog<ChatMainUI>(); }},
    {"chat private", [] { return speak(), showUniqueDialog<ChatMainUI>(eCC_Personal); }},
    {"chat menu",
     [] {
         speak();
         // The menu is opened by this call rather than by showUniqueDialog, so the dialog is
         // fetched from its class afterwards.
         showLineMenu(line(1, "Hello."));
         return ChatPopMenuUI::_getDialog();
     }},
    {"chat talk", [] { return speak(), showUniqueDialog<ChatTwoPersonUI>({.partnerId = 1002}); }},
    {"chat group", [] { return speak(), showUniqueDialog<GroupChatUI>(7); }},
    {"chat group settings",
     [] {
         speak();
         ChatGroup group = kGroup;
         // Sets both ids at once, which makes the player the host and also the first member.
         group.hostId = group.members[0].playerId = GetMainPlayer()->getQoxID();
         auto* screen = showUniqueDialog<GroupChatSettingUI>(group);
         // The member list answers the opened dialog, so it must carry the same group id and the
         // same members as the group passed in.
         tell(CMSG_GROUP_CHAT_MEMBER_LIST_RETURN{.groupId = group.groupId, .members = group.members});
         return screen;
     }},
    {"chat group members",
     [] {
         speak();
         FriendsManager::singleton();
         const auto here = uint16_t(GetMainPlayer()->getServerId());
         // The friends' ids come first and their details second; the two messages have to name the
         // same players.
         tell(CMSG_SYNC_FRIEND{.friendIds = {1002, 1003}});
         tell(CMSG_FRIEND_VIEW_RETURN{
             .friends = {
                 {.playerId = 1002,
                  .name = "Auntie Marrow",
                  .headId = 21,
                  .castleLevel = 10,
                  .power = 420'000,
                  .leagueText = "SPN",
                  .serverId = here},
                 {.playerId = 1003,
                  .name = "Count Buttons",
                  .headId = 15,
                  .castleLevel = 9,
                  .power = 371'250,
                  .leagueText = "SPN",
                  .serverId = here,
                  .giftSent = 1}}});
         // Passing 1002 as a member leaves Count Buttons as the only friend who is not in the list
         // yet.
         return showUniqueDialog<GroupChatChooseMemberUI>({.members = {1002}});
     }},
    {"chat group share", [] { return speak(), showUniqueDialog<GroupChatShareUI>(); }},
    {"chat board",
     [] {
         speak();
         auto* board = showUniqueDialog<CLeagueBoard>();
         // The board's messages are told once the dialog is open, as an answer to it.
         tell(CMSG_LEAGUE_BOARD_RETURN{
             .messages = {line(2, "It was Pike's turn yesterday."), line(1, "Who washes the big pot?")}});
         return board;
     }},
    {"chat blocks",
     [] {
         ChatManager::singleton();
         tell(CMSG_CHAT_SYNC_BLOCK_CONDITION{.conditions = {{true, eCC_World, 5, 20'000}}});
         blockBaron();
         return showUniqueDialog<ChatBLockUI>();
     }},
    {"chat blocked players",
     [] {
         blockBaron();
         auto* screen = showUniqueDialog<ChatBLockUI>();
         // The second tab is reached by clicking its widget, so the dialog's own handler does the
         // switching. A missing dialog or widget skips the click, and the sample returns what it
         // has.
         if (auto* tab = screen ? screen->ui.find(Name<Widget>("m_pTabButton_2")) : nullptr) tab->click();
         return screen;
     }},
    {"chat bubbles",
     [] {
         speak();
         GetMainPlayer()->setValue(kAttrVipLevel, 3);
         return showUniqueDialog<ChatBubbleSelectUI>();
     }},
    {"chat horn", [] { return showUniqueDialog<ChatUseHornUI>(); }},
});

} // namespace
