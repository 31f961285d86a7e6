#include "Config/Dominion.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"

// The dominions of the player's league, their posts and news, and the throne: he is king until Sunday.

namespace {

constexpr int kThrone = 4001, kShieldSec = 8 * 3600; // posts are given under a shield
constexpr int kSlavePost = 3;

struct Court {
    std::map<int32_t, int64_t> slaves = {{kSlavePost, 2001}}; // by post
    std::map<int32_t, std::vector<int64_t>> rewarded;         // by item
};
constexpr int kRewardsOfEach = 3;

std::string nameOf(LocalServer& server, int64_t player)
{
    if (player == server.playerId) return playerName(server);
    for (const auto* one : County::kAll)
        if (one->id == player) return one->name;
    return "Somebody";
}

struct King {
    std::string name, league, shortName;
    int32_t figure, head, flag;
};
King kingOf(LocalServer& server)
{
    const auto& own = ownLeague(server);
    if (isKing(server))
        return {playerName(server),   own.name,           own.shortName,
                playerFigure(server), playerHead(server), int32_t(own.flag)};
    const auto& [id, shortName, name, flag] = County::kSpoons;
    constexpr int kLady = 2;
    return {County::kMarrow.name, name, shortName, kLady, County::kMarrow.head, int32_t(flagOf(server, id))};
}

int8_t headOf(LocalServer& server, int64_t player)
{
    for (const auto* one : County::kAll)
        if (one->id == player) return int8_t(one->head);
    return player == server.playerId ? int8_t(playerHead(server)) : int8_t(1);
}

void tellPosts(LocalServer& server, const Court& court, int32_t dominion)
{
    CMSG_SYNC_DOMINION_OFFICIAL_INFO reply{.dominionId = dominion};
    for (const auto& [player, post] : ownLeague(server).posts)
        if (int32_t(post.first) == dominion)
            reply.officials.push_back({.dominionPlaceId = int32_t(post.second), .playerId = int64_t(player)});
    if (dominion == kThrone)
        for (const auto& [post, player] : court.slaves)
            reply.slaves.push_back(
                {.dominionPlaceId = post,
                 .playerId = player,
                 .playerName = player ? nameOf(server, player) : "",
                 .headId = headOf(server, player)});
    server.push(reply);
}

void tellOwnDominions(LocalServer& server)
{
    CMSG_SYNC_OWNER_DOMINION_ID ids;
    for (const auto& [id, level] : server.data<OwnDominions>("Dominions").levels)
        ids.dominionIds.push_back(id);
    server.push(ids);
}

} // namespace

static const EffectSource s_postEffects([](LocalServer& server) {
    std::vector<int> effects;
    for (const auto& [player, post] : ownLeague(server).posts)
        if (player == uint64_t(server.playerId))
            if (const auto* row =
                    CDominionPlaceConfig::singleton().getPlaceInfo(int(post.first), int(post.second)))
                effects = row->EffectID;
    return effects;
});

void takeDominion(LocalServer& server, int id)
{
    constexpr int kNews = 131; // a letter
    if (CDominionConfig::singleton().getConfig(id, 1)) return takeCity(server, id);
    const auto* row = CDominionConfig::singleton().getConfig(id);
    if (!row) return;
    server.data<OwnDominions>("Dominions").levels[id] = int16_t(row->Lv);
    countDeed(server, Deed::Dominions, 5'000);
    tellOwnDominions(server);
    tellDominions(server);
    tellWars(server);
    report(
        server, kNews,
        R"({"type":31,"value":")" + std::to_string(id) + R"(","dominion_level":)" + std::to_string(row->Lv) +
            "}");
}

static Responder leagueDominion([](LocalServer& server) {
    auto& own = server.data<OwnDominions>("Dominions");
    auto& court = server.data<Court>("Court");
    const auto tell = [&] {
        tellOwnDominions(server);
        server.push(
            CMSG_SYNC_KING_INFO{.kingPlayerId = isKing(server) ? server.playerId : County::kMarrow.id});
        if (own.levels.empty()) return;
        server.push(CMSG_UPDATE_CITY_DOMINION_DEFEND_TIME{.defendTime = int32_t(server.now() + kShieldSec)});
        server.push(CMSG_SYNC_DOMINION_DEFEND_STATUS{.isDefending = 1});
    };
    server.onEnter(tell);
    onNewLeague(
        server,
        [&] { own = isSpoon(server) && !server.isNewPlayer ? OwnDominions() : OwnDominions::ofNewPlayer(); },
        tell);
    server.on<CMSG_QUERY_DOMINION_INFO>([&](auto&) {
        CMSG_SYNC_DOMINION_INFO reply;
        for (const auto& [id, level] : own.levels)
            reply.dominions.push_back(
                {.dominionId = id,
                 .level = level,
                 .defendHeroMax = 20,
                 .defendHeroCount = 4,
                 .shieldEndTime = id == kThrone ? 0 : int32_t(server.now() + kShieldSec)});
        server.push(reply);
    });
    server.on<CMSG_DOMINION_DISCARD>([&](auto& request) {
        own.levels.erase(request.dominionId);
        server.push(CMSG_SYNC_OWNER_DOMINION_ID{.changeKind = 1, .dominionIds = {request.dominionId}});
        tellDominions(server);
    });
    server.on<CMSG_ALL_DOMINION_BUILD_INFO_REQUEST>([&](auto&) {
        CMSG_ALL_DOMINION_BUILD_INFO_RETURN reply;
        for (const auto& [id, level] : own.levels)
            reply.entries[uint16_t(id)] = {.dominionId = uint16_t(id), .buildings = {{1, level}}};
        server.push(reply);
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
        const auto add = [&](int hoursAgo, int kind, Json::Value words) {
            words["dominion_id"] = request.dominionId;
            news.entries.push_back(
                {.newsTime = server.now() - hoursAgo * 3600,
                 .newsKind = uint8_t(kind),
                 .details = writeJson(words)});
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
        if (holder.id && level > 1) add(2, kBuilt, built);
        if (holder.id) add(30, kTaken, taken), add(31, kDefended, kept);
        server.push(news); // nobody bothers a free one
    });
    server.on<CMSG_QUERY_DOMINION_DEFEND_NUM_REQUEST>([&](auto& request) {
        CMSG_QUERY_DOMINION_DEFEND_NUM_RETURN reply;
        for (const int32_t id : request.dominionIds)
            reply.defendNums.push_back({id, 4});
        server.push(reply);
    });
    server.on<CMSG_HOLY_PLACE_POS_REQUEST>(
        [&](auto&) { server.push(CMSG_HOLY_PLACE_POS_RETURN{.dominionId = 3}); });
});

static Responder throne([](LocalServer& server) {
    auto& court = server.data<Court>("Court");
    const auto ago = [&server](int weeks) { return server.now() - weeks * 604'800; };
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
    server.on<CMSG_QUERY_DOMINION_ACTION_HISTORY_REQUEST>([&, ago](auto&) {
        const King king = kingOf(server);
        server.push(CMSG_QUERY_DOMINION_ACTION_HISTORY_RETURN{
            .lastBatch = 1,
            .entries = {
                {3, king.head, ago(1), king.name, king.shortName},
                {2, 3, ago(2), County::kGrumbold.name, County::kGrapes.shortName},
                {1, 0, ago(3), "", ""}}});
    });
    server.on<CMSG_QUERY_SERVER_KING_INFO_REQUEST>([&](auto&) {
        server.push(CMSG_QUERY_SERVER_KING_INFO_RETURN{
            .kingLordId = 3, .leagueFlag = 0x42, .kingName = "Duke Dumpling", .leagueName = "The Deep End"});
    });
    server.on<CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_REQUEST>([&, ago](auto&) {
        server.push(CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_RETURN{
            .lastBatch = 1, .entries = {{2, 3, ago(1), "Duke Dumpling", "DPE"}, {1, 0, ago(2), "", ""}}});
    });
    server.on<CMSG_DOMINION_ACTION_SET_SLAVE_REQUEST>([&](auto& request) {
        court.slaves[request.dominionPlaceId] = request.playerId;
        server.push(CMSG_DOMINION_ACTION_SET_SLAVE_RETURN{
            .dominionPlaceId = request.dominionPlaceId,
            .playerId = request.playerId,
            .playerName = request.playerId ? nameOf(server, request.playerId) : "",
            .headId = headOf(server, request.playerId)});
    });
    server.on<CMSG_KING_REWARD_INFO_REQUEST>([&](auto&) {
        constexpr int kPlainChest = 10009;
        KingRewardInfo reward{.itemId = kPlainChest};
        for (const int64_t player : court.rewarded[kPlainChest])
            reward.receivers.push_back({player, nameOf(server, player)});
        reward.remainingCount = kRewardsOfEach - int32_t(reward.receivers.size());
        server.push(CMSG_KING_REWARD_INFO_RETURN{.rewards = {reward}});
    });
    server.on<CMSG_BESTOW_KING_REWARD_REQUEST>([&](auto& request) {
        court.rewarded[request.itemId].push_back(request.playerId);
        if (request.playerId == server.playerId) addItems(server, request.itemId, 1);
        server.push(CMSG_BESTOW_KING_REWARD_RETURN{
            .itemId = request.itemId,
            .playerId = request.playerId,
            .playerName = nameOf(server, request.playerId),
            .result = 1});
    });
});
