/*
 * Registers sample screens for friends, ranks, invitations, praise and red envelopes under short
 * names. An entry's lambda feeds made-up server messages to tell(), opens a dialog with
 * showUniqueDialog and returns it. The order differs by screen: some data is told before the
 * dialog opens, while rank rows, applications and envelope details are told to a dialog that is
 * already open. What is told goes to singletons, so lambdas that need data tell it themselves
 * through the helpers above the table. Ids and counts recur across messages and have to agree.
 */
#include "App/AuthManager.h"
#include "Logic/CGlobalControl.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/TaskDataManager.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Social/InviteMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Friends/CFanActivityUI.h"
#include "UI/Friends/FriendAndHelpUI.h"
#include "UI/Friends/FriendApplicationUI.h"
#include "UI/Friends/FriendRequestUI.h"
#include "UI/Friends/FriendUI.h"
#include "UI/Friends/GuildContributionRankUI.h"
#include "UI/Friends/PraiseScreens.h"
#include "UI/Friends/RankEnterUI.h"
#include "UI/Friends/RankUI.h"
#include "UI/Friends/RedEnvelopesInfoUI.h"
#include "UI/Friends/RedEnvelopesListUI.h"
#include "UI/Friends/RedEnvelopesUseUI.h"

// Gives the main player's id. 1001 is set only when the id is still zero, so a player who is
// logged in already keeps the id, and the rows that stand for the player carry the same id in
// every message.
static uint64_t self()
{
    if (!GetMainPlayer()->getQoxID()) GetMainPlayer()->setLoginID(1001, false);
    return GetMainPlayer()->getQoxID();
}

// Tells three friends in two steps: first the bare ids, then the details of the same three. An id
// added to one message belongs in the other as well.
static void makeFriends()
{
    // The result is not used. The call is made so that the manager exists before the first message
    // is told.
    FriendsManager::singleton();
    // Player 1003 is the one who got a gift: giftsSent is 1, giftedIds holds 1003, and giftSent is
    // set in the details of 1003 below.
    tell(CMSG_SYNC_FRIEND{.friendIds = {1002, 1003, 2002}, .giftsSent = 1, .giftedIds = {1003}});
    // The third friend differs on purpose of cover: no leagueText is given, and the name is in
    // Arabic script, so the row is also drawn with text that runs from right to left.
    tell(CMSG_FRIEND_VIEW_RETURN{
        .friends = {
            {.playerId = 1002,
             .name = "Auntie Marrow",
             .headId = 21,
             .castleLevel = 10,
             .power = 420'000,
             .leagueText = "SPN",
             .serverId = 1},
            {.playerId = 1003,
             .name = "Count Buttons",
             .headId = 15,
             .castleLevel = 9,
             .power = 371'250,
             .leagueText = "SPN",
             .serverId = 1,
             .giftSent = 1},
            {.playerId = 2002,
             .name = "زامر ابن الآبار السبع",
             .headId = 15,
             .castleLevel = 7,
             .power = 98'400,
             .serverId = 1}}});
    // Two, like the applications that the "friends requests" sample tells.
    tell(CMSG_SYNC_FRIEND_APPLY_COUNT{.count = 2});
}

// Opens the ranking of the given type and then tells it 25 rows. isLeagueRank(type) picks the
// title, the range of the head numbers and whether the last text is a full league name or a short
// one.
static Node* showRank(int type)
{
    auto* screen = showUniqueDialog<RankUI>({type, tr(isLeagueRank(type) ? "w_rank_5" : "w_rank_1")});
    // ownRank has to match the row that the loop gives to self(), which is i == 14.
    CMSG_RANK_INFO_RETURN ranks{.rankType = type, .ownRank = 14};
    // Power falls by 9'100 a row and meets the player's own 184'300 at row 14: row 1 has 184'300 +
    // 13 * 9'100 = 302'600, row 25 has 184'300 - 11 * 9'100 = 84'200. The other ids run from 3001
    // to 3025 without 3014, so none equals the 1001 that self() may set.
    for (int i = 1; i <= 25; ++i)
        ranks.ranks.push_back(
            {i == 14 ? self() : uint64_t(3000 + i), isLeagueRank(type) ? 0x30 + i % 5 : 11 + i % 12, 1,
             i == 14 ? "Merrit of Larkstead" : "Nan Halfpenny",
             isLeagueRank(type) ? "The Crooked Spoon" : "SPN",
             i == 14 ? 184'300 : 184'300 + (14 - i) * 9'100});
    // One language for each row; the 25 has to follow the limit of the loop above.
    ranks.languages.assign(25, 1);
    tell(ranks);
    return screen;
}

// Too large for a signed 32-bit number, hence the int64_t. It is a fixed time in seconds, so these
// constants need no clock while static data is set up.
static constexpr int64_t kFarAway = 4'000'000'000;
// No giftId is named here, unlike in kOwn. showEnvelope takes a giftId of zero to mean that the
// envelope is not the player's own.
static const LuckyGiftBaseInfo kKings{
    .channel = 1,
    .detailFlag = 1,
    .takenGold = 240,
    .totalGold = 1000,
    .takenCount = 2,
    .totalCount = 10,
    .endTime = kFarAway};
static const LuckyGiftBaseInfo kOwn{
    .giftId = 7,
    .channel = 2,
    .detailFlag = 1,
    .takenGold = 55,
    .totalGold = 200,
    .takenCount = 1,
    .totalCount = 5,
    .endTime = kFarAway};

// Takes the gift by value, so the constants keep their fixed endTime. The end is counted from the
// moment of the call: 23 hours give now + 82'800 seconds.
static LuckyGiftBaseInfo lasting(LuckyGiftBaseInfo gift, int hours)
{
    gift.endTime = SSTimer::getServerTime() + hours * 3600;
    return gift;
}

// Tells the list of both envelopes, with 23 and 5 hours left. The ends are worked out anew on each
// call, so the time left does not depend on when the sample is shown.
static void giveGold()
{
    CRedEnvelopesManager::singleton();
    tell(CMSG_LUCKY_GIFT_INFO_RETURN{
        .kingGiftReceivable = 1,
        .kingName = "Baron Grumbold",
        .kingHeadId = 3,
        .kingLeagueShortName = "SRG",
        .gifts = {lasting(kKings, 23), lasting(kOwn, 5)}});
}

// Opens the invitations, clicks the widget with the given name to change the tab, and tells the
// list of gold only after that click.
static Node* showInvites(const char* tab)
{
    CSocialityManager::singleton();
    auto* screen = showUniqueDialog<FriendUI>();
    tell(CMSG_INVITE_INFO_RESP{.score = 40, .inviteNum = 3});
    // Without a screen or a widget of that name nothing is clicked, and the rest of the sample
    // still runs.
    if (Widget* button = screen ? screen->ui.find(Name<Widget>(tab)) : nullptr) button->click();
    tell(CMSG_INVITE_GOLD_LIST_RESP{
        .weekGold = 60,
        .totalGold = 340,
        .listComplete = 1,
        .friends = {
            {.playerId = 1006, .gold = 180, .headId = 18, .serverId = 1, .name = "Tansy Two-Boots"},
            {.playerId = 1007, .gold = 120, .headId = 12, .serverId = 1, .name = "Sir Dozewell"}}});
    return screen;
}

// Builds on showInvites, then calls the token handler directly, so the sample does not wait for a
// login. The dialog is open by then.
static Node* showFaceBookFriends()
{
    auto* screen = showInvites("m_pBtnFBInvited");
    AuthManager::singleton().onFetchToken("sample");
    return screen;
}

// Callers join this to showUniqueDialog with a comma: the left side finishes first, so the quest
// is told before the dialog opens, and the lambda returns the dialog. Both sides must name the
// same quest, 106 or 107.
static void showPraise(int questId) // both switches are on, only the first one pays
{
    CGlobalControl::singleton().setFbLikeShowFlag(true);
    CGlobalControl::singleton().setFbGiftFlag(true);
    CGlobalControl::singleton().setShowGooglePraise(true);
    tell(CMSG_DELETE_QUEST{.questId = questId}); // it is a new one each time
    tell(CMSG_UPDATE_QUEST{.quest = {questId, 1, 1, 0}});
}

// Tells the list, opens the dialog for one gift and then tells its details. isOwn follows from
// giftId: kOwn has 7, so it is true there.
static Node* showEnvelope(const LuckyGiftBaseInfo& gift)
{
    giveGold();
    auto* screen = showUniqueDialog<RedEnvelopesInfoUI>({.giftId = gift.giftId, .isOwn = gift.giftId != 0});
    // The details carry the constant as it is, with kFarAway as its end, while the list from
    // giveGold holds copies that end in hours.
    CMSG_SYS_LUCKY_GIFT_DETAILED_INFO detail{
        .base = gift, .message = "For new spoons. Not for sweets, Pike."};
    // The key is the player's id and is repeated as the first field of the record; keep the two
    // alike.
    detail.receivers[1005] = {1005, "Old Pike", 19, "SPN", 55};
    detail.receivers[1003] = {1003, "Count Buttons", 15, "SPN", 40};
    tell(detail);
    return screen;
}

// The entries hold lambdas, so messages and dialogs wait until an entry is called and are not made
// by writing the table.
static const Samples s_friends({
    {"friends",
     [] {
         makeFriends();
         return showUniqueDialog<FriendAndHelpUI>();
     }},
    {"friends search",
     [] {
         makeFriends();
         // Three cases in one result: 1006 is a stranger, 1007 has been applied to already, and
         // 1002 is a friend since makeFriends.
         tell(CMSG_FRIEND_SEARCH_RETURN{
             .players = {
                 {.playerId = 1006,
                  .name = "Tansy Two-Boots",
                  .headId = 18,
                  .language = 1,
                  .castleLevel = 6,
                  .leagueText = "SPN",
                  .serverId = 1},
                 {.playerId = 1007,
                  .name = "Sir Dozewell",
                  .headId = 12,
                  .language = 1,
                  .castleLevel = 5,
                  .leagueText = "SPN",
                  .serverId = 1,
                  .applied = 1},
                 {.playerId = 1002,
                  .name = "Auntie Marrow",
                  .headId = 21,
                  .language = 1,
                  .castleLevel = 10,
                  .leagueText = "SPN",
                  .serverId = 1}}});
         auto* screen = showUniqueDialog<FriendAndHelpUI>();
         // The result was told before the dialog opened; the click then brings up the tab that is
         // to be shown.
         if (Widget* tab = screen ? screen->ui.find(Name<Widget>("m_pLayer_Two")) : nullptr) tab->click();
         return screen;
     }},
    {"friends requests",
     [] {
         makeFriends();
         auto* screen = showUniqueDialog<FriendApplicationUI>();
         // Told after the dialog opens. The second message starts with a colour tag, to show what
         // becomes of markup in a text that a player wrote.
         tell(CMSG_FRIEND_APPLY_VIEW_RETURN{
             .applications = {
                 {.playerId = 1006,
                  .name = "Tansy Two-Boots",
                  .headId = 18,
                  .castleLevel = 6,
                  .message = "I have two boots. Have you?",
                  .leagueText = "SPN",
                  .serverId = 1},
                 {.playerId = 1007,
                  .name = "Sir Dozewell",
                  .headId = 12,
                  .castleLevel = 5,
                  .message = "[color red]Wake me up",
                  .leagueText = "SPN",
                  .serverId = 1}}});
         return screen;
     }},
    {"friends ask",
     [] {
         return showUniqueDialog<FriendRequestUI>(
             {.playerId = 1006,
              .name = "Tansy Two-Boots",
              .league = "SPN",
              .head = 18,
              .castle = 6,
              .language = 1});
     }},
    {"ranks", [] { return showUniqueDialog<RankEnterUI>(); }},
    {"rank power", [] { return showRank(kRankPower); }},
    {"rank leagues", [] { return showRank(kRankLeague); }},
    {"rank contributions",
     []() -> Node* {
         // Names are found only in this message. The contributions told later hold ids and sums,
         // so 1002 and self() have to be members here too.
         tell(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
             .league = {.leagueId = 501, .leagueName = "The Crooked Spoon", .shortName = "SPN"},
             .members = {
                 {.playerId = 1002,
                  .playerName = "Auntie Marrow",
                  .power = 420'000,
                  .headId = 21,
                  .castleLevel = 10,
                  .memberRank = 32},
                 {.playerId = self(),
                  .playerName = "Merrit of Larkstead",
                  .power = 184'300,
                  .headId = 1,
                  .castleLevel = 8,
                  .memberRank = 16}}});
         auto* screen = showUniqueDialog<GuildContributionRankUI>();
         tell(CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN{
             .members = {
                 {.playerId = 1002,
                  .warfareAll = 52'000,
                  .resourceAll = 91'000,
                  .warfareWeek = 8'000,
                  .resourceWeek = 12'090},
                 {.playerId = self(),
                  .warfareAll = 31'000,
                  .resourceAll = 58'000,
                  .warfareWeek = 5'200,
                  .resourceWeek = 7'400}}});
         return screen;
     },
     {},
     true},
    {"invites", [] { return showInvites("m_pLayer_One"); }},
    {"invites gold", [] { return showInvites("m_pLayer_Two"); }},
    {"invites code", [] { return showInvites("m_pLayer_Three"); }},
    {"invites friends", [] { return showFaceBookFriends(); }},
    {"fan pages", [] { return showUniqueDialog<CFanActivityUI>(); }, {}, true},
    {"share reward", [] { return showUniqueDialog<CFacebookShareReward>(); }},
    {"praise like", [] { return showPraise(106), showUniqueDialog<FacebookZanUI>(106); }, {}, true},
    {"praise stars", [] { return showPraise(107), showUniqueDialog<Google5StarUI>(107); }, {}, true},
    {"envelopes",
     [] {
         giveGold();
         return showUniqueDialog<RedEnvelopesListUI>();
     }},
    {"envelope king", [] { return showEnvelope(kKings); }},
    {"envelope own", [] { return showEnvelope(kOwn); }},
    {"envelope new", [] { return showUniqueDialog<RedEnvelopesUseUI>(); }},
});
