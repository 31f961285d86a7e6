#include "Base/DateTime.h"
#include "Base/StringTool.h"
#include "Config/Global.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Social/ChatMsg.h"

namespace {

struct Said { // by the player
    uint8_t channel = 0;
    uint64_t id = 0;
    int64_t time = 0;
    std::string text, extension;
};
struct Heard { // by him, from others
    uint64_t by = 0, id = 0;
    uint8_t channel = 0;
    int64_t time = 0;
    std::string text;
};
struct Chat {
    uint64_t lastId = 100'000; // a later line has a higher one
    std::vector<Said> own;     // of the world and the league, to be seen again
    std::set<uint64_t> blocked;
    std::map<int32_t, ChatBlockCondition> conditions; // by channel
    int64_t firstSec = 0;                             // when he first came: the county has talked before
    std::vector<Heard> heard;                         // since then
    std::map<uint64_t, uint64_t> boards;              // whose he has written on, by the line
    int64_t leagueShareSec = 0, worldShareSec = 0;    // when he showed them something last
    uint64_t days = 0;                                // that have begun for him
};

struct Line {
    ChatChannel channel;
    const County::Resident& by;
    int minutesAgo;
    const char *text, *extension = "";
};
const Line kLines[] = {
    {eCC_World, County::kGrumbold, 190, "Whoever took my second-best hat: I know. I know everything."},
    {eCC_World, County::kTansy, 186, "It is on your head, Baron."},
    {eCC_World, County::kZamir, 150, "مرحبًا بالجميع! هل بقي شيء من الحساء؟"},
    {eCC_World, County::kMarrow, 149, "Always. Come to 1,626,634 and bring a spoon."},
    {eCC_World, County::kButtons, 62, "[chat_face]_4"},
    {eCC_World, County::kMarrow, 60, "", R"({"type":2,"leagueId":501,"name":"The Crooked Spoon"})"},
    {eCC_World, County::kGrumbold, 12, "I do not like soup."},
    {eCC_World, County::kTansy, 11, "[chat_face]_2"},
    {eCC_League, County::kMarrow, 700,
     "Good day, Spoons. Today we carry stones to Ferry Gate. Those who carry two may sit down; those who "
     "carry three may tell the others about it at supper."},
    {eCC_League, County::kButtons, 655, "I have carried one, and I have told everybody."},
    {eCC_League, County::kZamir, 90, "",
     R"({"type":15,"player_id":2002,"player_name":"زامر ابن الآبار السبع"})"},
    {eCC_League, County::kTansy, 35, "Wolves at 1,608,620. One of them has opinions."},
    {eCC_League, County::kPike, 34, "", R"({"type":3,"x":652,"y":612,"serverId":1,"name":"Grumbold's den"})"},
    {eCC_League, County::kNettle, 20, "", R"({"type":5,"dominion_id":7,"league_name":"The Sour Grapes"})"},
    {eCC_World_Map2, County::kGrumbold, 9, "This hill is mine. So is the next one."},
    {eCC_World_Map2, County::kPike, 4, "They are all the same hill, Baron."},
    {eCC_League_Map2, County::kMarrow, 3, "Stay together, and eat something first."},
};
const Line kBoard[] = {
    {eCC_LeagueBoard, County::kMarrow, 6000,
     "Whose turn is it to wash the big pot? Please write your name here."},
    {eCC_LeagueBoard, County::kButtons, 5800, "It was Pike's turn yesterday."},
    {eCC_LeagueBoard, County::kPike, 5790, "It was not."},
    {eCC_LeagueBoard, County::kDozewell, 2100, "I have looked into the pot. It is not as bad as it smells."},
    {eCC_LeagueBoard, County::kFinch, 300, "I am new. Which of these is the pot?"},
};

const Line kOfTheDay[] = {
    {eCC_League, County::kMarrow, 25, "Today's soup is pea. Whoever finds it may keep it."},
    {eCC_World, County::kTansy, 16, "I have counted the wolves. I think they have counted me, too."},
    {eCC_League, County::kPike, 31, "The bell on Mill Hill rang by itself. I was only near it."},
    {eCC_World, County::kGrumbold, 18, "My hat is back. I have no questions, and no answers."},
    {eCC_League, County::kButtons, 22,
     "I have won a race. Next time I shall tell the others that it is one."},
    {eCC_League, County::kDozewell, 14, "Good morning. Or is it the other one?"},
    {eCC_World, County::kMarrow, 27, "Somebody has left a left boot at my door. The other one may come in."},
};

ChatHistory spoken(
    LocalServer& server, const County::Resident& by, ChatChannel channel, uint64_t id, int64_t time,
    std::string text, std::string extension = {})
{
    return {
        .sFromServerId = uint16_t(kingdomOf(server, by.id)),
        .un64Id = id,
        .un64SenderId = uint64_t(by.id),
        .eChannel = channel,
        .strContent = std::move(text),
        .tSendTime = time,
        .unLanguage = 1,
        .strName = by.name,
        .strLeagueName = by.league.shortName,
        .cHead = by.head,
        .cVipLevel = by.vip,
        .strExtend = std::move(extension),
        .ucSenderLevel = by.castle,
        .n64SenderPower = int64_t(powerOf(server, uint64_t(by.id)))};
}

const char* answerTo(const CMSG_CHAT_SEND& request, uint64_t number)
{
    if (request.extension.find("\"x\":") != std::string::npos) // a place, such as one where he needs help
        return "It is on my map now. Be brave!";
    static constexpr const char* kWords[] = {
        "Yes. No. What was the question?", "That is what my mother said, too.", "[chat_face]_1",
        "Write it on a stone, then it is a law.", "I was just about to say that."};
    return kWords[number % std::size(kWords)];
}

uint64_t whoAnswers(LocalServer& server, const CMSG_CHAT_SEND& request) // 0: nobody hears it
{
    if (request.channel == eCC_Personal) return request.receiverId;
    if (request.channel == eCC_Group) return whoSpeaksIn(server, int64_t(request.receiverId));
    if (request.channel == eCC_World) return uint64_t(County::kGrumbold.id);
    const bool isOfLeague = request.channel == eCC_League || request.channel == eCC_LeagueGroup;
    if (!isOfLeague || isSpoon(server)) return uint64_t(County::kMarrow.id);
    for (const auto& [member, rank] : ownLeague(server).ranks)
        if (rank > 1 && int64_t(member) != server.playerId) return member;
    return 0;
}

ChatHistory ownLine(LocalServer& server, const Said& said)
{
    ChatHistory line;
    asResident(server, uint64_t(server.playerId), [&](const County::Resident& player) {
        line =
            spoken(server, player, ChatChannel(said.channel), said.id, said.time, said.text, said.extension);
    });
    line.n64SenderPower = server.has(kAttrPower);
    std::tie(line.nChatBoxID, line.nChatBubbleID) = playerChatLook(server);
    return line;
}

ChatHistory lineOf(LocalServer& server, const Heard& heard)
{
    ChatHistory line;
    asResident(server, heard.by, [&](const County::Resident& by) {
        line = spoken(server, by, ChatChannel(heard.channel), heard.id, heard.time, heard.text);
    });
    return line;
}

bool isOfLeague(int channel)
{
    return channel == eCC_League || channel == eCC_LeagueGroup;
}

bool isOnBoard(const Chat& own, const Said& said, uint64_t league)
{
    return said.channel == eCC_LeagueBoard &&
        lookUp(own.boards, said.id, uint64_t(County::kSpoons.id)) == league;
}

void keep(auto& lines, auto line)
{
    constexpr size_t kMost = 40; // the saved file has no room for more than 64 KB
    if (lines.size() >= kMost) lines.erase(lines.begin());
    lines.push_back(std::move(line));
}

bool isOfBattleMap(int channel)
{
    return channel == eCC_World_Map2 || channel == eCC_League_Map2;
}

void payHorn(LocalServer& server, const CMSG_CHAT_SEND& request)
{
    if (!request.horn) return;
    const auto& global = CGlobalConfig::singleton();
    const int item = request.bigWorldHorn ? global.GlobalSpeaker1.ItemID : global.GlobalSpeaker.ItemID;
    const int cost = request.bigWorldHorn ? global.GlobalSpeaker1.Cost : global.GlobalSpeaker.Cost;
    server.data<Bag>("Item").counts[item] ? addItems(server, item, -1) : server.earn(kAttrGold, -cost);
}

void rememberShare(Chat& own, const CMSG_CHAT_SEND& request, int64_t sec)
{
    if (!request.content.empty() || request.extension.empty()) return;
    if (isOneOf(request.channel, {eCC_League, eCC_League_Map2})) own.leagueShareSec = sec;
    if (isOneOf(request.channel, {eCC_World, eCC_World_Map2})) own.worldShareSec = sec;
}

void tellShareWaits(LocalServer& server, const Chat& own)
{
    const auto& rules = CGlobalConfig::singleton().ShareCd;
    const auto left = [&](int64_t sec, int wait) {
        return uint32_t(std::max<int64_t>(0, sec + wait - server.now()));
    };
    server.push(CMSG_CHAT_SHARE_CD{
        .leagueSeconds = left(own.leagueShareSec, rules.share_union_cd),
        .worldSeconds = left(own.worldShareSec, rules.share_kingdom_cd)});
}

BlockInfo blockOf(LocalServer& server, const County::Resident& one)
{
    return {uint64_t(one.id),
            one.name,
            one.league.shortName,
            one.head,
            int64_t(powerOf(server, uint64_t(one.id))),
            one.league.flag};
}

} // namespace

void tellChat(LocalServer& server)
{
    constexpr int kBattleMap = 2;
    const bool isAway = server.has(kAttrMap) == kBattleMap;
    auto& own = server.data<Chat>("Chat");
    if (!own.firstSec) own.firstSec = server.now();
    std::vector<ChatHistory> lines;
    uint64_t id = 0;
    for (const Line& line : kLines) {
        ++id;
        if (isOfBattleMap(line.channel) != isAway) continue;
        if (line.channel == eCC_League && ownLeague(server).id != uint64_t(County::kSpoons.id)) continue;
        asResident(server, uint64_t(line.by.id), [&](const County::Resident& by) {
            lines.push_back(spoken(
                server, by, line.channel, id, own.firstSec - line.minutesAgo * 60, line.text,
                line.extension));
        });
    }
    for (const Said& said : own.own)
        if (said.channel != eCC_LeagueBoard && isOfBattleMap(said.channel) == isAway)
            lines.push_back(ownLine(server, said));
    for (const Heard& line : own.heard)
        if (isOfBattleMap(line.channel) == isAway) lines.push_back(lineOf(server, line));
    for (const ChatHistory& line : linesOfEnvelopes(server))
        if (isOfBattleMap(line.eChannel) == isAway) lines.push_back(line);
    std::ranges::stable_sort(lines, std::greater(), &ChatHistory::un64Id); // the newest first
    server.push(CMSG_CHAT_HISTORY{.messages = lines});
}

void sayWhereMailIs(LocalServer& server, int channel, uint64_t receiver, const std::string& link)
{
    auto& own = server.data<Chat>("Chat");
    const Said said{uint8_t(channel), ++own.lastId, server.now(), "", link};
    ChatHistory line = ownLine(server, said);
    line.un64ReceiverId = receiver;
    server.push(CMSG_CHAT_HISTORY{.messages = {line}});
    if (!receiver) keep(own.own, said);
}

static void hear(LocalServer& server, const Heard& line, double seconds) // he is told then, if he is there
{
    keep(server.data<Chat>("Chat").heard, line);
    server.later(
        seconds, [&server, line] { server.push(CMSG_CHAT_HISTORY{.messages = {lineOf(server, line)}}); });
}

static Responder chat([](LocalServer& server) {
    auto& own = server.data<Chat>("Chat");
    const auto tellBlocks = [&] {
        CMSG_CHAT_BLOCK blocks;
        for (const uint64_t player : own.blocked)
            asResident(server, player, [&](auto& one) { blocks.blocks.push_back(blockOf(server, one)); });
        server.push(blocks);
    };
    server.onEnter([&, tellBlocks] {
        tellBlocks();
        CMSG_CHAT_SYNC_BLOCK_CONDITION conditions;
        for (const auto& [channel, condition] : own.conditions)
            conditions.conditions.push_back(condition);
        server.push(conditions);
        tellChat(server);
        tellShareWaits(server, own);
    });
    onNewLeague(server, [&] { // what he said to the former one stays there
        std::erase_if(own.own, [](const Said& said) { return isOfLeague(said.channel); });
        std::erase_if(own.heard, [](const Heard& line) { return isOfLeague(line.channel); });
        if (!isSpoon(server)) return;
        const char* const welcome =
            "Welcome! Buy yourself a spoon. We eat at six, and we help each other build until then.";
        hear(server, {uint64_t(County::kMarrow.id), ++own.lastId, eCC_League, server.now(), welcome}, 0);
    });
    server.onNewDay([&] {
        const Line& line = kOfTheDay[own.days++ % std::size(kOfTheDay)];
        auto by = uint64_t(line.by.id);
        if (isOfLeague(line.channel) && !ownLeague(server).ranks.contains(by)) {
            const auto companions = companionsOf(server);
            if (companions.empty()) return;
            by = companions[0];
        }
        const int64_t midnight = server.now() / kDaySec * kDaySec, // what he said himself was before
            time = std::max(midnight, server.now() - line.minutesAgo * 60);
        constexpr int kLoginSec = 30; // by then he has heard it with the others, unless he was in the game
        hear(server, {by, ++own.lastId, uint8_t(line.channel), time, line.text}, kLoginSec);
    });
    server.on<CMSG_CHAT_SEND>([&, said = std::make_shared<std::vector<int64_t>>()](auto& request) {
        auto& lines = *said; // when, lately
        constexpr int64_t kShortSec = 10;
        constexpr size_t kMostLines = 10; // in such a time
        std::erase_if(lines, [&](int64_t sec) { return sec + kShortSec <= server.now(); });
        if (lines.size() >= kMostLines)
            return server.push(CMSG_CHAT_ERROR{.error = 1, .sendNumber = request.sendNumber});
        lines.push_back(server.now());
        rememberShare(own, request, server.now());
        server.push(CMSG_CHAT_SEND_RETURN{
            .messageId = ++own.lastId, .sendTime = server.now(), .sendNumber = request.sendNumber});
        payHorn(server, request);
        hearOfChildren(server, request.channel, request.extension);
        if (request.channel != eCC_Personal && request.channel != eCC_Group)
            keep(
                own.own,
                Said{uint8_t(request.channel), own.lastId, server.now(), request.content, request.extension});
        const uint64_t by = whoAnswers(server, request);
        if (!by) return;
        const char* text = answerTo(request, own.lastId);
        ChatHistory answer;
        asResident(server, by, [&](const County::Resident& who) {
            answer = spoken(server, who, request.channel, ++own.lastId, server.now() + 1, text);
        });
        if (request.channel == eCC_Group) answer.un64ReceiverId = request.receiverId;
        if (request.channel != eCC_Personal && request.channel != eCC_Group)
            keep(own.heard, Heard{by, answer.un64Id, uint8_t(request.channel), answer.tSendTime, text});
        server.delayMs += 1500; // to think
        server.push(CMSG_CHAT_HISTORY{.messages = {answer}});
        if (request.channel == eCC_LeagueBoard) server.push(CMSG_LEAGUE_NEW_BOARD_LEAVE_WORD{});
        server.delayMs -= 1500;
    });
    server.on<CMSG_CHAT_DEL_INVALID_MSG>([](auto&) {});

    server.on<CMSG_CHAT_CONTACT_OPERATION>([&, tellBlocks](auto& request) {
        for (const uint64_t player : request.playerIds)
            request.operation ? (void) own.blocked.erase(player) : (void) own.blocked.insert(player);
        if (!request.operation) tellBlocks();
    });
    server.on<CMSG_CHAT_SET_BLOCK_CONDITION_REQUEST>([&](auto& request) {
        own.conditions[request.condition.nChannel] = request.condition;
        server.push(CMSG_CHAT_SET_BLOCK_CONDITION_RETURN{.condition = request.condition});
    });

    server.on<CMSG_LEAGUE_BOARD_REQUEST>([&](auto& request) {
        std::vector<ChatHistory> lines;
        uint64_t id = std::size(kLines); // a translation knows its line by the number alone
        for (const Line& line : kBoard)
            if (++id; uint64_t(line.by.league.id) == request.leagueId)
                asResident(server, uint64_t(line.by.id), [&](const County::Resident& by) {
                    lines.push_back(
                        spoken(server, by, line.channel, id, own.firstSec - line.minutesAgo * 60, line.text));
                });
        for (const Said& said : own.own)
            if (isOnBoard(own, said, request.leagueId)) lines.push_back(ownLine(server, said));
        std::erase_if(lines, [&](const ChatHistory& line) {
            return request.requestType == 2 ? line.un64Id <= request.anchorMessageId
                : request.requestType == 3  ? line.un64Id >= request.anchorMessageId
                                            : false;
        });
        std::ranges::reverse(lines);
        server.push(CMSG_LEAGUE_BOARD_RETURN{.messages = lines});
    });
    server.on<CMSG_LEAGUE_BOARD_LEAVE_WORD>([&](auto& request) {
        keep(own.own, Said{eCC_LeagueBoard, ++own.lastId, server.now(), request.strContent, ""});
        own.boards[own.lastId] = request.leagueId;
        own.boards.erase(own.boards.begin(), own.boards.lower_bound(own.own.front().id)); // forgotten lines
        server.push(CMSG_LEAGUE_BOARD_LEAVE_WORD_RETURN{
            .un64Id = own.lastId, .tSendTime = server.now(), .clientSeq = request.clientSeq});
    });
});

uint64_t nextChatLine(LocalServer& server)
{
    return ++server.data<Chat>("Chat").lastId;
}
