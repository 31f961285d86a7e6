#include "Base/SSString.h"
#include "Config/Global.h"
#include "Config/League.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "Protocol/League/LeagueLatestMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueStatusMsg.h"
#include "Protocol/Map/DominionMsg.h"

// Leagues of the county: the player's own one with its people, and those that can be found.

namespace {

constexpr uint32_t kMember = 2, kLeader = 32;
constexpr uint64_t kPlayer = 1001; // who he is in the first values
constexpr uint32_t kMost = 50;     // members
constexpr int kPage = 10;

struct Known {
    const char *shortName, *name, *leader;
    uint8_t opensAtOnce;
    uint32_t members;
    const char* declaration;
};
constexpr Known kLeagues[] = {
    // from 501 on
    {"SPN", "The Crooked Spoon", "Auntie Marrow", 0, 9, "We cook, we build, we wash up. In this order."},
    {"SRG", "The Sour Grapes", "Baron Grumbold", 0, 31, "We did not want the hill anyway."},
    {"LBR", "The Late Breakfast", "Mistress Thimble", 1, 17, "Everybody is welcome. Nobody is early."},
    {"BTS", "Nine Left Boots", "Master Lackwit", 0, 23, "Looking for nine right boots."},
    {"GSE", "The Quiet Geese", "Widow Pillowfeather", 0, kMost, "Hush."},
    {"KTL", "The Patient Kettles", "Brother Simmer", 1, 12, "It will boil."},
    {"TWG", "Two Wise Goats", "Gruff the Elder", 0, 28, "One of them is asleep."},
    {"HAT", "The Second-Best Hats", "Dame Velvet", 1, 19, "The best ones were stolen."},
    {"MUD", "Friends of Mud", "Squelch", 1, 7, "Wipe your feet when you leave."},
    {"OWL", "Day Owls", "Lady Blink", 0, 22, "We are awake. Ask us anything before noon."},
    {"PIE", "The Even Pies", "Goodman Crust", 1, 36, "Everybody gets a piece of the same size."},
    {"RNT", "The Rented Castle", "Count Overdue", 0, 15, "We pay on Thursdays."},
    {"SNL", "Swift Snails", "Old Hurry", 1, 11, "On our way since spring."},
    {"BLT", "The Loose Buckles", "Sir Slack", 0, 26, "Held together by hope."},
    {"DWN", "Before Dawn", "Mother Candle", 0, 40, "Bring your own light."},
    {"NUT", "The Cracked Nuts", "Pip Hazel", 1, 9, "Hard outside."},
    {"FOG", "Somewhere in the Fog", "Who Is There", 1, 5, "If you can read this, come closer."},
    {"INK", "The Spilled Inkpot", "Scribe Blot", 0, 18, "Our rules are on page      ."},
    {"CRW", "A Polite Murder of Crows", "Caw Esquire", 0, 33, "After you. No, after you."},
    {"YRN", "The Long Yarn", "Granny Purl", 1, 21, "It began in a winter like this one"},
    {"BEL", "The Silent Bell", "Ringer Tom", 1, 14, "Knock."},
    {"TUB", "Seven in a Tub", "Captain Soap", 0, 7, "There is room for an eighth, if he is thin."},
    {"STP", "Three Steps Back", "General Retreat", 1, 24, "Undefeated, as nobody catches us."},
};
constexpr const char* kNames[] = {"Hob Nettlebed", "Wilma Wick", "Tom of the Well", "Sister Barley",
                                  "Young Grudge",  "Ada Anvil",  "Quill",           "Morgan Mudlark"};
struct Wanderer { // who has no league
    uint64_t id;
    const char* name;
    uint32_t head;
    uint8_t castle;
};
constexpr Wanderer kWanderers[] = {{2011, "Bram Butterfield", 11, 4}, {2012, "Iris of the Ferry", 20, 6},
                                   {2013, "Little Oak", 14, 3},       {2014, "Nan Nimble", 22, 7},
                                   {2015, "Rolf Roundhouse", 16, 5},  {2016, "Tilly Thatch", 18, 2},
                                   {2017, "Udo Underhill", 13, 8}};

bool isTaken(LocalServer& server, const char* Known::*kind, const std::string& name) // by another league
{
    return std::ranges::any_of(kLeagues, [&](const Known& one) {
        const bool isOwn = ownLeague(server).id == 501u + size_t(&one - kLeagues);
        return !isOwn && SSString::getLower(one.*kind) == SSString::getLower(name);
    });
}

uint64_t powerOf(int castle)
{
    return uint64_t(castle) * uint64_t(castle) * 2100;
}

SLeagueInfo describe(int index)
{
    const Known& one = kLeagues[index];
    return {
        .leagueId = uint64_t(501 + index),
        .leaderId = uint64_t(9000 + index),
        .attrValue21 = uint32_t(11 + (9000 + index) % 10), // his portrait
        .leaderName = one.leader,
        .language = index % 9 == 8 ? 14u : 1u,
        .bannerId = uint32_t((index % 8 + 1) << 4 | (index * 3 % 8 + 1)),
        .leagueName = one.name,
        .shortName = one.shortName,
        .declaration = one.declaration,
        .maxMemberCount = kMost,
        .memberCount = one.members,
        .autoJoin = one.opensAtOnce,
        .power = one.members * 48'300ull + uint64_t(index) * 977,
        .joinLevelLimit = uint16_t(one.opensAtOnce ? 1 : 5),
        .joinPowerLimit = one.opensAtOnce ? 0ull : 20'000ull};
}

const County::Resident* findResident(uint64_t id)
{
    for (const auto* one : County::kAll)
        if (uint64_t(one->id) == id) return one;
    return nullptr;
}

class Leagues {
public:
    Leagues(LocalServer& server, OwnLeague& own) : m_server(server), m_own(own) {}

    SLeagueMemberInfo describeMember(uint64_t id, uint32_t rank) const
    {
        SLeagueMemberInfo member{.playerId = id, .memberRank = rank};
        const auto fill = [&](const std::string& name, uint32_t head, int castle) {
            member.playerName = name;
            member.headId = uint8_t(head);
            member.castleLevel = uint8_t(castle);
            member.power = powerOf(castle);
        };
        if (int64_t(id) == m_server.playerId) {
            fill(playerName(m_server), uint32_t(playerHead(m_server)), castleOf(m_server));
            member.power = uint64_t(m_server.has(kAttrPower));
        } else if (const auto* one = findResident(id)) {
            fill(one->name, uint32_t(one->head), one->castle ? one->castle : 4);
            member.castleX = one->x, member.castleY = one->y;
        } else if (id >= 9000 && id < 9000 + std::size(kLeagues)) {
            fill(kLeagues[id - 9000].leader, uint32_t(11 + id % 10), 12);
        } else {
            const auto found = std::ranges::find(kWanderers, id, &Wanderer::id);
            if (found != std::end(kWanderers))
                fill(found->name, found->head, found->castle);
            else
                fill(kNames[id % std::size(kNames)], uint32_t(11 + id % 12), 3 + int(id % 7));
        }
        if (id % 3 == 2 && int64_t(id) != m_server.playerId)
            member.lastOfflineTime = uint64_t(m_server.now() - 700 * int64_t(id % 1000));
        if (const auto post = m_own.posts.find(id); post != m_own.posts.end())
            std::tie(member.officialPlaceType, member.officialPlaceId) = post->second;
        if (rank == 1) member.applyText = "I bring my own bowl.";
        return member;
    }
    SLeagueInfo describeOwn() const
    {
        SLeagueInfo league{
            .leagueId = m_own.id,
            .leaderId = m_own.leader,
            .leaderName = describeMember(m_own.leader, kLeader).playerName,
            .language = m_own.language,
            .bannerId = m_own.flag,
            .leagueName = m_own.name,
            .shortName = m_own.shortName,
            .declaration = m_own.declaration,
            .notice = m_own.notice,
            .maxMemberCount = kMost,
            .autoJoin = m_own.autoJoin,
            .leagueMoney = m_own.money,
            .joinLevelLimit = m_own.joinLevel,
            .joinPowerLimit = m_own.joinPower,
            .attrValue19 = m_own.energy,
            .attrValue20 = m_own.box,
            .advisers = m_own.advisers};
        for (const auto& [id, rank] : m_own.ranks)
            if (rank > 1) ++league.memberCount, league.power += describeMember(id, rank).power;
        return league;
    }
    void tell() const
    {
        CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW all{.league = describeOwn()};
        for (const auto& [id, rank] : m_own.ranks)
            all.members.push_back(describeMember(id, rank));
        m_server.push(all);
        m_server.setExtra(38, int64_t(m_own.id));
        constexpr int kInLeague = 26; // a quest
        m_server.reached(kInLeague, 0, 1);
    }
    void seatPlayer() const // under his own number
    {
        const auto player = uint64_t(m_server.playerId);
        m_own.ranks[player] = kLeader / 2;
        if (!m_own.ranks.erase(kPlayer)) return;
        if (auto post = m_own.posts.extract(kPlayer))
            post.key() = player, m_own.posts.insert(std::move(post));
    }
    void setRank(uint64_t id, uint32_t rank) const
    {
        if (rank)
            m_own.ranks[id] = rank;
        else
            m_own.ranks.erase(id);
        if (rank)
            m_server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = describeMember(id, rank)});
        else
            m_server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = id});
    }
    void welcome() const // to his first league
    {
        constexpr int kGold = 1;
        if (m_server.isNewPlayer && !std::exchange(m_server.data<int64_t>("FirstLeague"), 1))
            m_server.earn(kGold, CGlobalConfig::singleton().LeagueJoinOrCreate.Reward);
    }
    void join(uint64_t leagueId) const
    {
        const size_t index = size_t(leagueId - 501);
        if (index >= std::size(kLeagues)) return;
        welcome();
        if (leagueId == 501) {
            m_own = {};
            m_own.ranks.erase(kPlayer), m_own.posts.erase(kPlayer);
            m_own.ranks[uint64_t(m_server.playerId)] = kMember;
            tell();
            return greetNewMember(m_server);
        }
        const SLeagueInfo league = describe(int(index));
        m_own = {
            .id = leagueId,
            .leader = league.leaderId,
            .name = league.leagueName,
            .shortName = league.shortName,
            .declaration = league.declaration,
            .notice = {},
            .flag = league.bannerId,
            .autoJoin = league.autoJoin,
            .advisers = {},
            .posts = {},
            .energy = 0};
        m_own.ranks = {{league.leaderId, kLeader}, {uint64_t(m_server.playerId), kMember}};
        for (uint64_t i = 0; i + 2 < std::min(league.memberCount, 12u); ++i)
            m_own.ranks[leagueId * 100 + i] = 2u << (i % 4);
        tell();
    }
    void invite(int index) const
    {
        const SLeagueInfo league = describe(index);
        m_server.push(CMSG_ADD_LEAGUE_INVITE{
            .invite = {
                .leagueId = league.leagueId,
                .leaderName = league.leaderName,
                .declaration = league.declaration,
                .language = league.language,
                .bannerId = league.bannerId,
                .leagueName = league.leagueName,
                .shortName = league.shortName,
                .maxMemberCount = league.maxMemberCount,
                .memberCount = league.memberCount,
                .power = uint32_t(league.power),
                .inviteTime = uint32_t(m_server.now() - index * 60)}});
    }
    void search(const std::string& asked)
    {
        using SSString::getLower;
        const std::string text = getLower(asked);
        m_found.clear();
        for (int i = 0; i < int(std::size(kLeagues)); ++i) {
            const SLeagueInfo league = m_own.id == uint64_t(501 + i) ? describeOwn() : describe(i);
            if (getLower(league.leagueName + ' ' + league.shortName).find(text) != text.npos)
                m_found.push_back(league);
        }
        tellPage(0);
    }
    void tellPage(size_t page) const
    {
        CMSG_RESP_LEAGUE_INFO_LIST reply;
        for (size_t i = page * kPage; i < std::min(m_found.size(), (page + 1) * kPage); ++i)
            reply.leagues.push_back(m_found[i]);
        reply.lastPage = (page + 1) * kPage >= m_found.size();
        m_server.push(reply);
    }
    void pay(const NumberValue& cost) const { m_server.earn(cost.id, -cost.value); }

private:
    LocalServer& m_server;
    OwnLeague& m_own;
    std::vector<SLeagueInfo> m_found;
};

} // namespace

OwnLeague& ownLeague(LocalServer& server)
{
    return server.data<OwnLeague>("League");
}

void onNewLeague(LocalServer& server, std::function<void()> begin, std::function<void()> tell)
{
    server.onNew(
        "League", [&server] { return int64_t(ownLeague(server).id); },
        [&server, begin = std::move(begin), tell = std::move(tell)] {
            begin();
            server.later(0, tell);
        });
}

namespace {
struct SomeNews {
    int64_t sec = 0;
    uint8_t kind = 0;
    std::string words;
};
struct News {
    std::vector<SomeNews> latest; // the newest first
};
} // namespace

void addNews(LocalServer& server, LeagueNews kind, const std::map<std::string, Json::Value>& words)
{
    constexpr size_t kMost = 20;
    Json::Value all;
    for (const auto& [name, value] : words)
        all[name] = value;
    auto& latest = server.data<News>("LeagueNews").latest;
    latest.insert(latest.begin(), {server.now(), uint8_t(kind), writeJson(all)});
    if (latest.size() > kMost) latest.pop_back();
}

SLeagueMemberInfo describePlayer(LocalServer& server, uint64_t id)
{
    return Leagues(server, ownLeague(server)).describeMember(id, 0);
}

SLeagueInfo describeLeagueOf(LocalServer& server, uint64_t player)
{
    OwnLeague& own = ownLeague(server);
    if (const auto member = own.ranks.find(player); member != own.ranks.end() && member->second > 1)
        return Leagues(server, own).describeOwn();
    const size_t index = player >= 50'100 ? size_t(player / 100 - 501) : size_t(player - 9000);
    return index < std::size(kLeagues) ? describe(int(index)) : SLeagueInfo{};
}

void asResident(LocalServer& server, uint64_t player, const std::function<void(const County::Resident&)>& use)
{
    if (const auto* one = findResident(player)) return use(*one);
    const SLeagueMemberInfo who = describePlayer(server, player);
    const SLeagueInfo his = describeLeagueOf(server, player);
    const County::League league{
        int32_t(his.leagueId), his.shortName.c_str(), his.leagueName.c_str(), int32_t(his.bannerId)};
    use({int64_t(player), who.playerName.c_str(), league, who.headId, 0, who.castleLevel, 0, 0});
}

static Responder search([](LocalServer& server) {
    auto& own = ownLeague(server);
    const auto leagues = std::make_shared<Leagues>(server, own);
    server.on<CMSG_QUERY_LEAGUE>([leagues](auto& request) { leagues->search(request.searchText); });
    server.on<CMSG_QUERY_LEAGUE_PAGE>([leagues](auto& request) { leagues->tellPage(request.pageIndex); });
    server.on<CMSG_APPLY_ENTER_LEAGUE>([&, leagues](auto& request) {
        const size_t index = size_t(request.leagueId - 501);
        if (index < std::size(kLeagues) && kLeagues[index].opensAtOnce)
            return leagues->join(request.leagueId);
        server.push(CMSG_NOTIFY_APPLY_ENTER_LEAGUE_RESULT{.leagueId = request.leagueId, .result = 1});
        server.later(3, [&own, leagues, id = request.leagueId] {
            if (!own.id) leagues->join(id); // unless he has found or founded another one
        });
    });
    server.on<CMSG_APPLY_ENTER_LEAGUE_FAST>([&server, leagues](auto&) {
        // The league whose people have been about him since he came.
        const uint64_t league = server.isNewPlayer ? 501 : 503;
        server.push(CMSG_APPLY_ENTER_LEAGUE_FAST_RETURN{.leagueId = league});
        leagues->join(league);
    });
    server.on<CMSG_HANDLE_INVITE_ENTER_LEAGUE>([leagues](auto& request) {
        if (request.accept) leagues->join(request.leagueId);
    });
    server.on<CMSG_READ_LEAGUE_INVITE>([](auto&) {});
    server.on<CMSG_QUERY_RECOMMEND_LEAGUE_REQUEST>([&server](auto&) {
        const SLeagueInfo league = describe(2);
        server.push(CMSG_QUERY_RECOMMEND_LEAGUE_RETURN{
            .leagueId = league.leagueId,
            .bannerId = league.bannerId,
            .leagueName = league.leagueName,
            .shortName = league.shortName});
    });
    server.on<CMSG_CREATE_LEAGUE>([&, leagues](auto& request) {
        if (isTaken(server, &Known::name, request.leagueName))
            return server.push(CMSG_LEAGUE_ERROR{.errorCode = 53});
        leagues->pay(LeagueConfigManager::singleton().resource);
        leagues->welcome();
        const auto player = uint64_t(server.playerId);
        own = {
            .id = 601,
            .leader = player,
            .name = request.leagueName,
            .shortName = "NEW",
            .declaration = request.declaration,
            .notice = {},
            .flag = 0x11,
            .money = 0,
            .advisers = {},
            .posts = {},
            .energy = 0};
        own.ranks = {{player, kLeader}};
        leagues->tell();
    });
    server.on<CMSG_QUERY_OTHER_LEAGUE_INFO>([&, leagues](auto& request) {
        const size_t index = size_t(request.leagueId - 501);
        if (request.leagueId == own.id)
            server.push(CMSG_SYNC_OTHER_LEAGUE_INFO{.league = leagues->describeOwn()});
        else
            server.push(CMSG_SYNC_OTHER_LEAGUE_INFO{
                .otherViewFlag = index >= std::size(kLeagues),
                .league = index < std::size(kLeagues) ? describe(int(index)) : SLeagueInfo{}});
    });
    server.on<CMSG_QUERY_OTHER_LEAGUE_MEMBER>([&, leagues](auto& request) {
        CMSG_SYNC_OTHER_LEAGUE_MEMBER reply;
        for (uint8_t rank = 0; rank < 6; ++rank)
            reply.levels.push_back({.levelIndex = rank});
        const size_t index = size_t(request.leagueId - 501);
        if (index < std::size(kLeagues)) {
            reply.members.push_back(leagues->describeMember(9000 + index, kLeader));
            for (uint64_t i = 0; i + 1 < kLeagues[index].members; ++i)
                reply.members.push_back(leagues->describeMember(
                    request.leagueId * 100 + i, 2u << std::min<uint64_t>(3, 9 / (i + 1))));
        }
        server.push(reply);
    });
});

static Responder membership([](LocalServer& server) {
    auto& own = ownLeague(server);
    const auto leagues = std::make_shared<Leagues>(server, own);
    const auto leave = [&] {
        own = {.id = 0, .leader = 0};
        own.ranks.clear(), own.advisers.clear(), own.posts.clear();
    };
    server.onEnter([&, leagues, leave] {
        const auto player = uint64_t(server.playerId);
        if (own.id && !own.ranks.contains(player)) {
            if (server.isNewPlayer)
                leave(), server.setExtra(38, 0); // he never was in one
            else
                leagues->seatPlayer();
        }
        if (own.id) return leagues->tell();
        server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{}); // he is in none: the next one is news
        server.push(CMSG_SYNC_LEAGUE_INVITE{});
        constexpr int kKnown = 3; // castles below this level are not invited
        if (castleOf(server) < kKnown) return;
        leagues->invite(5), leagues->invite(10);
    });
    server.on<CMSG_QUERY_LEAGUE_MEMBER_INFO>([](auto&) {}); // he hears of all changes anyway
    server.on<CMSG_LEAGUE_MEMBER_INFO_REQUEST>([&, leagues](auto& request) {
        if (own.ranks.contains(request.playerId))
            leagues->setRank(request.playerId, own.ranks[request.playerId]);
    });
    onNewLeague(server, [&] { server.data<News>("LeagueNews") = {}; });
    server.on<CMSG_LEAGUE_LATEST_REQUEST>([&](auto& request) {
        CMSG_LEAGUE_LATEST_RETURN latest;
        for (const SomeNews& one : server.data<News>("LeagueNews").latest)
            latest.news.push_back({uint64_t(one.sec), one.kind, one.words});
        if (!isSpoon(server)) return server.push(request.newsKey == 1 ? CMSG_LEAGUE_LATEST_RETURN{} : latest);
        const int64_t morning = server.now() / 86400 * 86400; // the same news all day
        const auto ago = [&](int minutes) { return uint64_t(morning - minutes * 60); };
        if (request.newsKey == 1) // older ones
            return server.push(CMSG_LEAGUE_LATEST_RETURN{
                .news = {
                    {ago(1500), 13, R"({"dominion_count":2,"wealth_count":800})"},
                    {ago(2900), 1, R"({"name":"Tall Tilda"})"}}});
        latest.news.push_back({ago(12), 1, R"({"name":"Finch the New"})"});
        latest.news.push_back({ago(95), 10, R"({"name":"Count Buttons","dominion_id":3})"});
        latest.news.push_back({ago(600), 14, R"({"name":"Old Pike","science_id":1,"level":1})"});
        server.push(latest);
    });
    server.on<CMSG_LEAGUE_PANEL_CLOSE>([](auto&) {});
    server.on<CMSG_EXIT_LEAGUE>([&, leagues, leave](auto&) {
        leave();
        server.later(2, [leagues] { leagues->invite(5), leagues->invite(10); });
    });
    server.on<CMSG_KICK_MEMBER>([&, leagues](auto& request) {
        const std::string name = leagues->describeMember(request.playerId, 0).playerName;
        addNews(
            server, LeagueNews::Left,
            {{"name", name}, {"operate_name", playerName(server)}, {"leave_type", 1}});
        leagues->setRank(request.playerId, 0);
    });
    server.on<CMSG_CHANGE_MEMBER_POWER>([&, leagues](auto& request) {
        const uint32_t rank = own.ranks[request.playerId];
        leagues->setRank(request.playerId, request.rankChange ? rank / 2 : rank * 2);
    });
    server.on<CMSG_CHANGE_LEAGUE_LEADER>([&, leagues](auto& request) {
        own.ranks[own.leader] = kLeader / 2;
        own.ranks[request.playerId] = kLeader;
        own.leader = request.playerId;
        leagues->tell();
    });
    server.on<CMSG_HANDLE_APPLY_ENTER_LEAGUE>([&, leagues](auto& request) {
        const std::string name = leagues->describeMember(request.playerId, 0).playerName;
        if (request.accept) addNews(server, LeagueNews::Joined, {{"name", name}});
        leagues->setRank(request.playerId, request.accept ? kMember : 0);
    });
    server.on<CMSG_CHANGE_LEAGUE_POSTION>([&, leagues](auto& request) {
        std::erase_if(own.advisers, [&](auto& post) { return post.second == request.playerId; });
        if (request.playerId)
            own.advisers[request.position] = request.playerId;
        else
            own.advisers.erase(request.position);
        server.push(CMSG_SYNC_OWNER_LEAGUE_INFO{.league = leagues->describeOwn()});
    });
    server.on<CMSG_SET_DOMINION_OFFICIAL>([&, leagues](auto& request) {
        const auto player = uint64_t(request.playerId);
        own.posts.erase(player);
        if (request.dominionPlaceId)
            own.posts[player] = {uint32_t(request.dominionId), uint32_t(request.dominionPlaceId)};
        server.push(CMSG_SET_DOMINION_OFFICIAL_RESULT{
            .dominionId = request.dominionId,
            .dominionPlaceId = request.dominionPlaceId,
            .playerId = request.playerId});
        leagues->setRank(player, own.ranks[player]);
    });
    server.on<CMSG_QUERY_LEAGUE_INVITE>([&](auto& request) {
        CMSG_RESP_LEAGUE_INVITE_LIST reply;
        for (const Wanderer& one : kWanderers)
            if (!own.ranks.contains(one.id) &&
                std::string(one.name).find(request.searchText) != std::string::npos)
                reply.players.push_back(
                    {one.id, one.name, powerOf(one.castle), 1, uint8_t(one.head), one.castle});
        server.push(reply);
    });
    // all were on the first one
    server.on<CMSG_QUERY_LEAGUE_INVITE_PAGE>([&](auto&) { server.push(CMSG_RESP_LEAGUE_INVITE_LIST{}); });
    server.on<CMSG_INVITE_ENTER_LEAGUE>([&server, leagues](auto& request) {
        server.later(3, [leagues, id = request.playerId] { leagues->setRank(id, kMember); });
    });
    server.on<CMSG_REQUEST_BROADCAST_INVITE>([&server, leagues](auto&) {
        leagues->pay(LeagueConfigManager::singleton().invite_announce_cost);
        server.push(CMSG_LEAGUE_ERROR{.errorCode = 1}); // he says it in the chat
    });
});

static Responder settings([](LocalServer& server) {
    auto& own = ownLeague(server);
    const auto leagues = std::make_shared<Leagues>(server, own);
    server.on<CMSG_MODIFY_LEAGUE_NUMBER_VALUE>([&, leagues](auto& request) {
        using enum ELeagueAttrType;
        const uint64_t value = request.numberValue;
        if (request.attrType == AutoJoin) own.autoJoin = uint8_t(value);
        if (request.attrType == JoinLevelLimit) own.joinLevel = uint16_t(value);
        if (request.attrType == JoinPowerLimit) own.joinPower = value;
        if (request.attrType == Language) own.language = uint32_t(value);
        if (request.attrType == BannerId) {
            own.flag = uint32_t(value);
            leagues->pay(LeagueConfigManager::singleton().change_flag_cost);
        }
        server.push(CMSG_SYNC_LEAGUE_NUMBER_VALUE{.attrType = request.attrType, .numberValue = value});
    });
    server.on<CMSG_MODIFY_LEAGUE_STRING_VALUE>([&, leagues](auto& request) {
        using enum ELeagueAttrType;
        const auto& rules = LeagueConfigManager::singleton();
        if ((request.attrType == LeagueName && isTaken(server, &Known::name, request.stringValue)) ||
            (request.attrType == ShortName && isTaken(server, &Known::shortName, request.stringValue)))
            return server.push(
                CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT{.attrType = request.attrType, .result = 2});
        if (request.attrType == LeagueName) own.name = request.stringValue, leagues->pay(rules.rename_cost);
        if (request.attrType == ShortName)
            own.shortName = request.stringValue, leagues->pay(rules.rename_short_cost);
        if (request.attrType == Declaration) own.declaration = request.stringValue;
        if (request.attrType == Notice) own.notice = request.stringValue;
        server.push(
            CMSG_SYNC_LEAGUE_STRING_VALUE{.attrType = request.attrType, .stringValue = request.stringValue});
    });
    server.on<CMSG_QUERY_LEAGUE_MONEY_REQUEST>(
        [&](auto&) { server.push(CMSG_QUERY_LEAGUE_MONEY_RETURN{.leagueMoney = own.money}); });
    server.on<CMSG_QUERY_LEAGUE_RECHARGE_ACTION>(
        [&](auto&) { server.push(CMSG_SYNC_LEAGUE_RECHARGE_ACTION{.actionId = 1}); });
    server.on<CMSG_LEAGUE_STATUS_REQUEST>([&](auto&) { server.push(CMSG_LEAGUE_STATUS_RETURN{}); });
});
