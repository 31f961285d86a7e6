#include "Base/DateTime.h"
#include "Config/Activity.h"
#include "Config/Dominion.h"
#include "Config/Xml/Dominion.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/League/DominionNews.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Membership.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Map/Raids.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"

// The dominions of the player's league, their posts and news, and the throne: he is king until Sunday.

namespace {

constexpr int kSlavePost = 3; // at the throne

struct Court {
    std::map<int32_t, int64_t> slaves = {{kSlavePost, 2001}}; // by post
    std::map<int32_t, std::vector<int64_t>> rewarded;         // by item
    int32_t heralds = 0;                                      // sent to await the war; the last one counts
    std::vector<std::pair<int64_t, int64_t>> reigns;          // since when, and whose; 0: nobody's
};
constexpr size_t kRewardsOfEach = 3;

std::string nameOf(LocalServer& server, int64_t player)
{
    return describePlayer(server, uint64_t(player)).playerName;
}

int8_t headOf(LocalServer& server, int64_t player)
{
    return int8_t(describePlayer(server, uint64_t(player)).headId);
}

void tellPosts(LocalServer& server, const Court& court, int32_t dominion)
{
    const OwnLeague& own = ownLeague(server);
    const auto warmUntil = [&](int32_t post) {
        return lookUp(own.warmPosts, std::pair(uint32_t(dominion), uint32_t(post)), int64_t(0));
    };
    CMSG_SYNC_DOMINION_OFFICIAL_INFO reply{.dominionId = dominion};
    for (const auto& [post, endSec] : own.warmPosts) // free ones, too
        if (int32_t(post.first) == dominion)
            reply.officials.push_back({.dominionPlaceId = int32_t(post.second), .coolDownEndTime = endSec});
    for (const auto& [player, post] : own.posts)
        if (int32_t(post.first) == dominion)
            reply.officials.push_back(
                {.dominionPlaceId = int32_t(post.second),
                 .playerId = int64_t(player),
                 .coolDownEndTime = warmUntil(int32_t(post.second))});
    if (dominion != kThrone) return server.push(reply);
    if (const King king = kingOf(server); !server.data<OwnDominions>("Dominions").levels.contains(kThrone))
        reply.otherLeagueOfficials.push_back(
            {.dominionPlaceId = int32_t(kKingsPost.second),
             .playerId = king.id,
             .playerName = king.name,
             .headId = int8_t(king.head)});
    for (const auto& [post, player] : court.slaves)
        reply.slaves.push_back(
            {.dominionPlaceId = post,
             .playerId = player,
             .playerName = player ? nameOf(server, player) : "",
             .endTime = warmUntil(post),
             .headId = headOf(server, player)});
    server.push(reply);
}

int32_t heroesIn(LocalServer& server, int32_t dominion)
{
    size_t heroes = 0;
    for (const auto& one : defendersOf(server, kMarchDefendDominion, dominion))
        heroes += one.armies.size();
    return int32_t(heroes);
}

constexpr int16_t kTownHall = 1; // the building of each dominion

void tellOwnDominions(LocalServer& server)
{
    CMSG_SYNC_OWNER_DOMINION_ID ids;
    CMSG_SYNC_ALL_DOMINION_BUILD buildings;
    for (const auto& [id, level] : server.data<OwnDominions>("Dominions").levels) {
        ids.dominionIds.push_back(id);
        buildings.entries.push_back({int16_t(id), kTownHall, level});
    }
    server.push(ids);
    server.push(buildings);
}

void crown(LocalServer& server)
{
    const auto king = uint64_t(kingOf(server).id);
    server.push(CMSG_SYNC_KING_INFO{.kingPlayerId = int64_t(king)});
    if (isKing(server)) server.data<OwnDominions>("Dominions").isThroneLost = false; // he has won it back
    OwnLeague& own = ownLeague(server);
    if (!own.ranks.contains(king) || lookUp(own.posts, king, std::pair(0u, 0u)) == kKingsPost) return;
    own.posts[king] = kKingsPost;
    setRank(server, king, own.ranks[king]);
}

// Tells whether the throne can be won, now and whenever that changes.
void awaitThroneWar(LocalServer& server)
{
    const int64_t now = server.now();
    const ThroneWar war = throneWar(server);
    if (!war.nextSec) return;
    const int64_t safeSec = war.safeUntil(now), next = safeSec ? safeSec : war.endSec;
    server.push(CMSG_UPDATE_CITY_DOMINION_DEFEND_TIME{.defendTime = int32_t(safeSec)});
    server.push(CMSG_SYNC_DOMINION_DEFEND_STATUS{.isDefending = safeSec != 0});
    auto& court = server.data<Court>("Court");
    server.later(double(next - now), [&, herald = ++court.heralds, isEnd = !safeSec] {
        if (herald != court.heralds) return;
        if (isEnd) {
            const King king = kingOf(server);
            crown(server);
            tellServers(server);
            tellCastles(server);
            server.push(CMSG_DOMINION_ACTION_END{
                .dominionId = kThrone, .broadcastArg1 = king.name, .broadcastArg2 = king.league});
        }
        tellDominions(server);
        awaitThroneWar(server);
    });
}

} // namespace

int32_t slavePostOf(LocalServer& server, int64_t player)
{
    const auto& slaves = server.data<Court>("Court").slaves;
    const auto found = std::ranges::find(slaves, player, [](const auto& slave) { return slave.second; });
    return found == slaves.end() ? 0 : found->first;
}

King kingNextDoor()
{
    const County::Resident& duke = County::kDumpling;
    return {duke.id,        duke.name, duke.league.name, duke.league.shortName,
            figureOf(duke), duke.head, duke.league.flag};
}

King kingOf(LocalServer& server)
{
    const auto& own = ownLeague(server);
    if (isKing(server))
        return {server.playerId,      playerName(server), own.name,         own.shortName,
                playerFigure(server), playerHead(server), int32_t(own.flag)};
    const bool isBaron = server.data<OwnDominions>("Dominions").isThroneLost;
    const County::Resident& who = isBaron ? County::kGrumbold : County::kMarrow;
    const SLeagueInfo his = describeLeagueOf(server, uint64_t(who.id));
    return {who.id, who.name, his.leagueName, his.shortName, figureOf(who), who.head, int32_t(his.bannerId)};
}

std::pair<uint32_t, uint32_t> postOf(LocalServer& server, int64_t player)
{
    const bool isKing = player == kingOf(server).id || player == kingNextDoor().id;
    const auto none = isKing ? kKingsPost : std::pair(0u, 0u);
    return lookUp(ownLeague(server).posts, uint64_t(player), none);
}

ThroneWar throneWar(LocalServer& server)
{
    const auto* rules = Dominion_baseXml::singleton().getHeadByIndex(0);
    if (!rules || rules->Intervals <= 0) return {};
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    std::sscanf(rules->OpenTime.c_str(), "%d-%d-%d %d:%d:%d", &year, &month, &day, &hour, &minute, &second);
    const int64_t now = server.now(), first = mkgmtime(year, month, day, hour, minute, second);
    ThroneWar war{.beginSec = now - (now - first) % rules->Intervals};
    war.nextSec = war.beginSec + rules->Intervals;
    war.heldSec = std::max(war.beginSec, server.data<OwnDominions>("Dominions").throneSec);
    for (const auto* step : rules->getDataArr())
        if (step->FightingTime <= war.heldSec - war.beginSec) war.endSec = war.heldSec + step->OccupiedTime;
    return war;
}

int64_t safeUntil(LocalServer& server, int dominion)
{
    if (dominion == kThrone) return throneWar(server).safeUntil(server.now());
    if (!server.data<OwnDominions>("Dominions").levels.contains(dominion)) return 0;
    const int64_t end = server.now() / kHourSec * kHourSec + kHourSec / 2; // war comes soon here
    return server.now() < end ? end : 0;
}

bool isKing(LocalServer& server)
{
    const auto& own = server.data<OwnDominions>("Dominions");
    const ThroneWar war = throneWar(server);
    return own.levels.contains(kThrone) && !own.wasThroneTheirs &&
        (own.throneSec < war.beginSec || server.now() >= war.endSec);
}

static const EffectSource s_postEffects([](LocalServer& server) {
    std::vector<int> effects;
    for (const auto& [player, post] : ownLeague(server).posts)
        if (player == uint64_t(server.playerId))
            if (const auto* row =
                    CDominionPlaceConfig::singleton().getPlaceInfo(int(post.first), int(post.second)))
                effects = row->EffectID;
    return effects;
});

int heroLimitOf(int dominion, bool attacks)
{
    constexpr int kUsual = 20;
    const auto* row = CDominionConfig::singleton().getConfig(dominion);
    const auto* heroes = !row ? nullptr : attacks ? &row->AttackHero : &row->DefendHero;
    if (!heroes || heroes->empty()) return kUsual;
    return int(row->table ? heroes->front() : heroes->back()); // there were many wars for the old ones
}

static bool isNews(LocalServer& server, int64_t sec)
{
    constexpr int kJustNowSec = 60;
    return server.now() - sec < kJustNowSec;
}

static void proclaim( // to the whole kingdom, who has taken it, unless that is long ago
    LocalServer& server, int dominion, const std::string& winner, const std::string& loser, int64_t sec)
{
    if (!isNews(server, sec)) return;
    Json::Value news;
    news["dominion_id"] = dominion;
    news["attacker_league_name"] = winner, news["defender_league_name"] = loser;
    server.push(CMSG_DOMINION_CHANGE_HAND{.details = writeJson(news)});
}

void takeDominion(LocalServer& server, int id, int64_t sec)
{
    constexpr int kNews = 131; // a letter
    if (CDominionConfig::singleton().getConfig(id, 1)) return takeCity(server, id);
    if (takeEmperorsCity(server, id)) return;
    if (!CDominionConfig::singleton().getConfig(id)) return;
    if (!sec) sec = server.now();
    const auto [loser, level] = holderOf(server, id);
    proclaim(server, id, ownLeague(server).name, loser.name, sec);
    auto& own = server.data<OwnDominions>("Dominions");
    own.levels[id] = int16_t(level);
    own.changedSec[id] = sec;
    if (id != kThrone)
        own.wonBy[id] = int64_t(ownLeague(server).id); // and stays theirs when the player leaves
    if (id == kThrone) own.throneSec = sec, own.wasThroneTheirs = false, awaitThroneWar(server);
    countDeed(server, Deed::Dominions, 5'000);
    tellOwnDominions(server);
    server.push(CMSG_DOMINION_BUILD_INFO{
        .dominion = {.dominionId = uint16_t(id), .buildings = {{kTownHall, int16_t(level)}}}});
    tellDominions(server);
    Marches(server).rallies.callOff(kDominions + id);
    tellWars(server);
    report(
        server, kNews,
        R"({"type":31,"value":")" + std::to_string(id) + R"(","dominion_level":)" + std::to_string(level) +
            "}",
        {}, sec);
}

void loseDominion(LocalServer& server, int id)
{
    auto& own = server.data<OwnDominions>("Dominions");
    if (!own.levels.erase(id)) return;
    own.changedSec[id] = server.now();
    if (id != kThrone) own.wonBy[id] = 0;
    if (id == kThrone) own.isThroneLost = true, server.data<Court>("Court").slaves.clear(); // the new king's
    Marches(server).callBackFrom(kMarchDefendDominion, id);
    auto& league = ownLeague(server);
    for (const auto& [player, post] : std::map(league.posts))
        if (int(post.first) == id) league.posts.erase(player), setRank(server, player, league.ranks[player]);
    server.push(CMSG_SYNC_OWNER_DOMINION_ID{.changeKind = 1, .dominionIds = {id}});
    tellDominions(server);
    if (id == kThrone) crown(server), tellServers(server), awaitThroneWar(server);
    tellCastles(server); // without its offices
}

int64_t warmUpPost(LocalServer& server, uint32_t dominion, uint32_t post)
{
    constexpr int64_t kWarmSec = 600;
    return ownLeague(server).warmPosts[{dominion, post}] = server.endOfWork(kWarmSec);
}

int32_t skinOfPost(LocalServer& server)
{
    constexpr int kGreat = 3, kThroneSkin = 10001; // a level of dominions; theirs is the next one
    const auto [dominion, place] =
        lookUp(ownLeague(server).posts, uint64_t(server.playerId), std::pair(0u, 0u));
    const auto* row =
        place == kKingsPost.second ? CDominionConfig::singleton().getConfig(int(dominion)) : nullptr;
    return !row || row->Lv < kGreat ? 0 : row->Lv == kGreat ? kThroneSkin + 1 : kThroneSkin;
}

static int64_t lastSiege(LocalServer& server)
{
    constexpr int64_t kAfterSec = 1800;
    const ThroneWar war = throneWar(server);
    const int64_t siege = war.beginSec + kAfterSec;
    return siege <= server.now() ? siege : siege - (war.nextSec - war.beginSec);
}

// In each war for the throne the Sour Grapes come once. They take it unless its defenders are stronger: more than its usual
// two are needed.
static void besiegeThrone(LocalServer& server, int64_t sec)
{
    constexpr int kNews = 131, kFriends = 4; // a letter; each is as strong as the baron
    constexpr int kHeld = 10;                // a notice
    auto& own = server.data<OwnDominions>("Dominions");
    if (!own.levels.contains(kThrone) || ownLeague(server).id == uint64_t(County::kGrapes.id)) return;
    double ours = 0, theirs = 0;
    for (const auto& one : defendersOf(server, kMarchDefendDominion, kThrone))
        for (const auto& army : one.armies)
            ours += strengthOf(army);
    for (const auto& army : garrisonOf(County::kGrumbold.castle))
        theirs += strengthOf(army) * kFriends;
    const bool isHeld = ours >= theirs;
    addNews(
        server, isHeld ? DominionNews::Held : DominionNews::Lost, kThrone, County::kGrumbold.name, {}, sec);
    rememberWar(server, County::kGrapes.name, WarSide::Defence, isHeld, sec);
    if (isHeld && isNews(server, sec))
        server.push(CMSG_SYSTEM_MESSAGE{.messageId = kHeld, .params = County::kGrapes.name});
    if (isHeld) return;
    proclaim(server, kThrone, County::kGrapes.name, ownLeague(server).name, sec);
    own.throneSec = sec;
    loseDominion(server, kThrone);
    report(server, kNews, R"({"type":32,"value":"4001","dominion_level":4})", {}, sec);
}

static Responder leagueDominion([](LocalServer& server) {
    auto& own = server.data<OwnDominions>("Dominions");
    auto& court = server.data<Court>("Court");
    const auto tell = [&] {
        tellOwnDominions(server);
        crown(server);
        awaitThroneWar(server);
    };
    server.onEnter(tell);
    onNewLeague(
        server,
        [&] {
            own.levels = dominionsOfNewLeague(server);
            own.wasThroneTheirs = true;
        },
        [&, tell] {
            tell(), tellServers(server);
            tellCastles(server), tellDominions(server); // with its letters
            tellTrendCount(server);
        });
    server.on<CMSG_QUERY_DOMINION_INFO>([&](auto&) {
        CMSG_SYNC_DOMINION_INFO reply;
        for (const auto& [id, level] : own.levels)
            reply.dominions.push_back(
                {.dominionId = id,
                 .level = level,
                 .defendHeroMax = heroLimitOf(id, false),
                 .defendHeroCount = heroesIn(server, id),
                 .shieldEndTime = int32_t(safeUntil(server, id))});
        server.push(reply);
    });
    server.on<CMSG_DOMINION_DISCARD>([&](auto& request) {
        if (own.levels.contains(request.dominionId))
            addNews(server, DominionNews::GivenUp, request.dominionId, playerName(server));
        loseDominion(server, request.dominionId);
    });
    server.on<CMSG_ALL_DOMINION_BUILD_INFO_REQUEST>([&](auto&) {
        CMSG_ALL_DOMINION_BUILD_INFO_RETURN reply;
        for (const auto& [id, level] : own.levels)
            reply.entries[uint16_t(id)] = {.dominionId = uint16_t(id), .buildings = {{kTownHall, level}}};
        server.push(reply);
        server.push(CMSG_DOMINION_BUILD_PLAYER_INFO{});
    });
    server.on<CMSG_QUERY_DOMINION_OFFICIAL_INFO>(
        [&](auto& request) { tellPosts(server, court, request.dominionId); });
    server.on<CMSG_QUERY_DOMINION_DETAIL_INFO>([&](auto& request) {
        const auto [holder, level] = holderOf(server, request.dominionId);
        CMSG_SYNC_DOMINION_DETAIL_INFO_NEW reply{
            .dominionConfigId = uint32_t(request.dominionId),
            .dominionLevel = uint16_t(level),
            .leagueName = holder.name};
        for (const auto& [player, post] : ownLeague(server).posts)
            if (int32_t(post.first) == request.dominionId)
                reply.garrison.push_back({.garrisonValue = post.second, .garrisonId = int64_t(player)});
        server.push(reply);
    });
    server.on<CMSG_DOMINION_LATEST_REQUEST>([&](auto& request) {
        enum { kDefended = 1, kTaken = 4, kBuilt };
        CMSG_DOMINION_LATEST_RETURN news;
        const auto add = [&](int64_t sec, int kind, Json::Value words) {
            words["dominion_id"] = request.dominionId;
            news.entries.push_back({.newsTime = sec, .newsKind = uint8_t(kind), .details = writeJson(words)});
        };
        const auto [holder, level] = holderOf(server, request.dominionId);
        const bool isTheirs = holder.id == County::kGrapes.id, isSpoons = holder.id == County::kSpoons.id;
        Json::Value built, taken, kept;
        built["league_name"] = taken["attacker_league_name"] = holder.name;
        built["level"] = level;
        taken["attacker_name"] = isTheirs ? County::kGrumbold.name
            : isSpoons                    ? County::kButtons.name
                                          : playerName(server);
        kept["attacker_league_name"] = isTheirs ? County::kSpoons.name : County::kGrapes.name;
        const auto change = own.changedSec.find(request.dominionId);
        const bool isOld = change == own.changedSec.end(); // then others have come for it since
        const int64_t takenSec = isOld ? firstVisit(server) - 30 * kHourSec : change->second;
        const int64_t builtSec = firstVisit(server) - 2 * kHourSec, siegeSec = lastSiege(server);
        const bool isKeptThrone = request.dominionId == kThrone && !isTheirs;
        if (isKeptThrone && siegeSec > std::max(takenSec, firstVisit(server))) add(siegeSec, kDefended, kept);
        if (holder.id && level > 1 && builtSec > takenSec) add(builtSec, kBuilt, built);
        if (holder.id && isOld) add(takenSec + kHourSec, kDefended, kept);
        if (holder.id) add(takenSec, kTaken, taken);
        server.push(news); // nobody bothers a free one
    });
    server.on<CMSG_QUERY_DOMINION_DEFEND_NUM_REQUEST>([&](auto& request) {
        CMSG_QUERY_DOMINION_DEFEND_NUM_RETURN reply;
        for (const int32_t id : request.dominionIds)
            reply.defendNums.push_back({id, heroesIn(server, id)});
        server.push(reply);
    });
    server.on<CMSG_HOLY_PLACE_POS_REQUEST>(
        [&](auto&) { server.push(CMSG_HOLY_PLACE_POS_RETURN{.dominionId = kHolyPlace}); });
});

static Responder throne([](LocalServer& server) {
    auto& court = server.data<Court>("Court");
    const auto ago = [&server](int weeks) { // wars that are over
        const ThroneWar war = throneWar(server);
        return war.beginSec - (weeks - (server.now() >= war.endSec)) * kWeekSec;
    };
    server.onNew(
        "Reign", [&] { return throneWar(server).beginSec; }, [&] { court.rewarded.clear(); });
    server.onNew( // after "Siege": they come in the order of their names
        "Yields", [ago] { return ago(1); },
        [&, ago] {
            if (!court.reigns.empty()) court.reigns.emplace_back(ago(1), kingOf(server).id);
            Prizes yields;
            for (const auto& [dominion, level] : server.data<OwnDominions>("Dominions").levels)
                if (const auto* row = Dominion_rewardXml::singleton().getCellByKey(dominion))
                    append(yields, row->Reward);
            sendGifts(server, yields, kWellDone);
        });
    server.onEnter([&, ago] {
        if (court.reigns.empty())
            court.reigns = {{ago(3), 0}, {ago(2), County::kGrumbold.id}, {ago(1), kingOf(server).id}};
    });
    server.onNew(
        "Siege", [&] { return lastSiege(server); }, [&] { besiegeThrone(server, lastSiege(server)); });
    server.on<CMSG_QUERY_KING_INFO_REQUEST>([&](auto&) {
        const King king = kingOf(server);
        server.push(CMSG_QUERY_KING_INFO_RETURN{
            .kingLordId = king.figure,
            .leagueFlag = king.flag,
            .kingName = king.name,
            .leagueName = king.league});
    });
    server.on<CMSG_QUERY_DOMINION_ACTION_INTEGRAL_REQUEST>([&](auto&) {
        const int64_t now = server.now();
        CMSG_QUERY_DOMINION_ACTION_INTEGRAL_RETURN best;
        best.entries.push_back({501, 5200, now - 600, County::kSpoons.name, County::kMarrow.name});
        best.entries.push_back({502, 4100, now - 900, County::kGrapes.name, County::kGrumbold.name});
        server.push(best);
    });
    server.on<CMSG_WORLD_BATTLE_DOMINION_RECORD_REQUEST>([&](auto& request) {
        server.push(CMSG_WORLD_BATTLE_DOMINION_RECORD_RETURN{.dominionId = request.dominionId});
    });
    server.on<CMSG_QUERY_DOMINION_ACTION_HISTORY_REQUEST>([&](auto&) {
        CMSG_QUERY_DOMINION_ACTION_HISTORY_RETURN all{.lastBatch = 1};
        for (const auto& [sec, king] : court.reigns) {
            const SLeagueMemberInfo who = king ? describePlayer(server, uint64_t(king)) : SLeagueMemberInfo();
            const std::string league = describeLeagueOf(server, uint64_t(king)).shortName;
            all.entries.push_back({int32_t(all.entries.size()) + 1, who.headId, sec, who.playerName, league});
        }
        server.push(all);
    });
    server.on<CMSG_QUERY_SERVER_KING_INFO_REQUEST>([&](auto&) {
        const King king = kingNextDoor();
        server.push(CMSG_QUERY_SERVER_KING_INFO_RETURN{
            .kingLordId = king.figure,
            .leagueFlag = king.flag,
            .kingName = king.name,
            .leagueName = king.league});
    });
    server.on<CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_REQUEST>([&, ago](auto&) {
        const King king = kingNextDoor();
        server.push(CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_RETURN{
            .lastBatch = 1,
            .entries = {{2, king.head, ago(1), king.name, king.shortName}, {1, 0, ago(2), "", ""}}});
    });
    server.on<CMSG_DOMINION_ACTION_SET_SLAVE_REQUEST>([&](auto& request) {
        court.slaves[request.dominionPlaceId] = request.playerId;
        const auto post = uint32_t(request.dominionPlaceId);
        server.push(CMSG_DOMINION_ACTION_SET_SLAVE_RETURN{
            .dominionPlaceId = request.dominionPlaceId,
            .playerId = request.playerId,
            .playerName = request.playerId ? nameOf(server, request.playerId) : "",
            .endTime = request.playerId ? warmUpPost(server, kThrone, post) : 0,
            .headId = headOf(server, request.playerId)});
        tellCastles(server);
    });
    server.on<CMSG_KING_REWARD_INFO_REQUEST>([&](auto&) {
        constexpr int kPlainChest = 10009;
        KingRewardInfo reward{.itemId = kPlainChest};
        for (const int64_t player : court.rewarded[kPlainChest])
            reward.receivers.push_back({player, nameOf(server, player)});
        reward.remainingCount = int32_t(kRewardsOfEach - reward.receivers.size());
        server.push(CMSG_KING_REWARD_INFO_RETURN{.rewards = {reward}});
    });
    server.on<CMSG_BESTOW_KING_REWARD_REQUEST>([&](auto& request) {
        auto& rewarded = court.rewarded[request.itemId];
        const bool isLeft = rewarded.size() < kRewardsOfEach;
        if (!isKing(server) || !isLeft || std::ranges::count(rewarded, request.playerId))
            return server.push(CMSG_BESTOW_KING_REWARD_RETURN{.itemId = request.itemId, .result = 0});
        rewarded.push_back(request.playerId);
        if (request.playerId == server.playerId) addItems(server, request.itemId, 1);
        server.push(CMSG_BESTOW_KING_REWARD_RETURN{
            .itemId = request.itemId,
            .playerId = request.playerId,
            .playerName = nameOf(server, request.playerId),
            .result = 1});
    });
});
