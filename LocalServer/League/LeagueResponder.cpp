#include "Base/SSString.h"
#include "Base/WordFilters.h"
#include "Config/League.h"
#include "LocalServer/Account/Renumber.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/DominionNews.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Membership.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/DominionMsg.h"

// The player's league: its people, their posts, and how it is called.

static void seatPlayer(LocalServer& server) // under his own number
{
    OwnLeague& own = ownLeague(server);
    renumber(server, own.ranks), renumber(server, own.posts), renumber(server, own.leader);
    for (auto& [post, adviser] : own.advisers)
        renumber(server, adviser);
    own.ranks.try_emplace(uint64_t(server.playerId), kDeputy);
}

static void tellPage(LocalServer& server) // all that it shows; one message has no room for the energy
{
    server.push(CMSG_SYNC_OWNER_LEAGUE_INFO{.league = describeOwnLeague(server)});
    tellEnergy(server);
}

static Responder membership([](LocalServer& server) {
    auto& own = ownLeague(server);
    const auto leave = [&] {
        Marches(server).callHelpBack(); // while its money can still be given back
        own = OwnLeague::ofNewPlayer();
        takeOffLentSkin(server);
    };
    server.onEnter([&, leave] {
        const auto player = uint64_t(server.playerId);
        if (own.id && !own.ranks.contains(player)) {
            if (server.isNewPlayer && !own.ranks.contains(uint64_t(server.data<Account>("Account").former)))
                leave(), server.setExtra(38, 0); // he never was in one
            else
                seatPlayer(server);
        }
        if (own.id) return tellLeague(server);
        server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{}); // he is in none: the next one is news
        server.push(CMSG_SYNC_LEAGUE_INVITE{});
        constexpr int kKnown = 3; // castles below this level are not invited
        if (castleOf(server) < kKnown) return;
        inviteFrom(server, {5, 10});
    });
    server.on<CMSG_QUERY_LEAGUE_MEMBER_INFO>([&](auto&) { // of the others he hears anyway
        if (!own.id) return;
        const auto player = uint64_t(server.playerId);
        tellPage(server); // he may lead it
        server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = describeMember(server, player, own.ranks[player])});
    });
    server.on<CMSG_LEAGUE_MEMBER_INFO_REQUEST>([&](auto& request) {
        if (own.ranks.contains(request.playerId))
            setRank(server, request.playerId, own.ranks[request.playerId]);
    });
    server.on<CMSG_LEAGUE_PANEL_CLOSE>([](auto&) {});
    server.on<CMSG_EXIT_LEAGUE>([&, leave](auto&) {
        leave();
        server.data<OwnDominions>("Dominions").levels.clear(); // nor is he king any more
        tellCastles(server);
        server.later(2, [&server] { inviteFrom(server, {5, 10}); });
    });
    const auto freePost = [&](uint64_t player) { // of an adviser
        return std::erase_if(own.advisers, [=](const auto& post) { return post.second == player; }) > 0;
    };
    server.on<CMSG_KICK_MEMBER>([&, freePost](auto& request) {
        addNews(
            server, LeagueNews::Left,
            {{"name", describePlayer(server, request.playerId).playerName},
             {"operate_name", playerName(server)},
             {"leave_type", 1}});
        own.posts.erase(request.playerId);
        setRank(server, request.playerId, 0);
        if (freePost(request.playerId)) tellPage(server);
        tellCastles(server);
        Marches marches(server);
        marches.callBackFrom(kMarchReinforce, int64_t(request.playerId)); // who defend his castle
        if (int64_t(request.playerId) == County::kButtons.id)
            marches.rallies.leave(kFriendsRally); // it was his
        tellWars(server);
    });
    server.on<CMSG_CHANGE_MEMBER_POWER>([&](auto& request) {
        const uint32_t rank = lookUp(own.ranks, request.playerId, 0u);
        if (rank > kApplicant && rank < kLeader)
            setRank(
                server, request.playerId,
                std::clamp<uint32_t>(request.rankChange ? rank / 2 : rank * 2, kMember, kDeputy));
    });
    server.on<CMSG_CHANGE_LEAGUE_LEADER>([&, freePost](auto& request) {
        freePost(request.playerId); // a leader advises nobody
        own.ranks[own.leader] = kDeputy;
        own.ranks[request.playerId] = kLeader;
        own.leader = request.playerId;
        tellLeague(server);
    });
    const auto judge = [&](uint64_t player, bool accept) {
        if (lookUp(own.ranks, player, 0u) != kApplicant) return; // he was let in already
        if (!accept)
            setRank(server, player, 0);
        else if (!admit(server, player))
            setRank(server, player, kApplicant); // he goes on waiting
    };
    server.on<CMSG_HANDLE_APPLY_ENTER_LEAGUE>(
        [judge](auto& request) { judge(request.playerId, request.accept); });
    server.on<CMSG_HANDLE_APPLY_ENTER_LEAGUE_EX>([&, judge](auto& request) {
        for (const uint64_t player : request.playerIds)
            judge(player, request.accept);
        server.push(CMSG_HANDLE_APPLY_ENTER_LEAGUE_REPLY_EX{});
    });
    server.on<CMSG_CHANGE_LEAGUE_POSTION>([&, freePost](auto& request) {
        freePost(request.playerId);
        if (request.playerId)
            own.advisers[request.position] = request.playerId;
        else
            own.advisers.erase(request.position);
        tellPage(server);
    });
    server.on<CMSG_SET_DOMINION_OFFICIAL>([&](auto& request) {
        const auto player = uint64_t(request.playerId);
        const std::pair post(uint32_t(request.dominionId), uint32_t(request.dominionPlaceId));
        CMSG_SET_DOMINION_OFFICIAL_RESULT reply{
            .dominionId = request.dominionId,
            .dominionPlaceId = request.dominionPlaceId,
            .playerId = request.playerId};
        if (post == kKingsPost || lookUp(own.posts, player, std::pair(0u, 0u)) == kKingsPost) {
            reply.result = 1; // the war for the throne decides who is king
            return server.push(reply);
        }
        if (lookUp(own.warmPosts, post, int64_t(0)) > server.now()) {
            constexpr int kStillWarm = 4;
            reply.result = kStillWarm;
            return server.push(reply);
        }
        own.posts.erase(player);
        if (post.second) // nobody else has it any more
            for (const auto& [other, held] : std::map(own.posts))
                if (held == post) own.posts.erase(other), setRank(server, other, own.ranks[other]);
        if (post.second) {
            own.posts[player] = post;
            reply.coolDownEndTime = warmUpPost(server, post.first, post.second);
            addNews(
                server, DominionNews::Appointed, request.dominionId, playerName(server),
                {{"target_name", describePlayer(server, player).playerName},
                 {"official_id", request.dominionPlaceId}});
        }
        server.push(reply);
        setRank(server, player, own.ranks[player]);
        tellCastles(server);
    });
});

// Auntie Marrow finds better names for the ranks now and then.
static Responder rankNames([](LocalServer& server) {
    auto& turn = server.data<int32_t>("RankNames");
    const auto tell = [&] {
        static constexpr const char* kNames[][5] = {
            {"", "", "", "", ""}, // as everywhere
            {"Teaspoon", "Soup Spoon", "Ladle", "Pot Lid", "The Big Pot"}};
        CMSG_NOTIFY_LEAGUE_MEMBER_LEVEL_NAME names;
        for (uint8_t rank = 1;
             const char* name : kNames[isSpoon(server) ? turn % int32_t(std::size(kNames)) : 0])
            names.levels.push_back({rank++, name});
        server.push(names);
    };
    server.onNewWeek([&] { ++turn; });
    server.onEnter(tell);
    onNewLeague(
        server, [] {}, tell);
});

static void answerCall(LocalServer& server) // the first one who may come
{
    const OwnLeague& own = ownLeague(server);
    for (const uint64_t id : wanderers()) {
        const bool isStrong = findPerson(id).castle >= own.joinLevel && powerOf(server, id) >= own.joinPower;
        if (!own.id || !isStrong || own.ranks.contains(id)) continue;
        return own.autoJoin ? (void) admit(server, id) : setRank(server, id, kApplicant);
    }
}

static Responder invitations([](LocalServer& server) {
    server.on<CMSG_QUERY_LEAGUE_INVITE>([&server](auto& request) {
        using SSString::getLower;
        CMSG_RESP_LEAGUE_INVITE_LIST reply;
        for (const uint64_t id : wanderers()) {
            const Person one = findPerson(id);
            const bool isHe = getLower(one.name).find(getLower(request.searchText)) != std::string::npos;
            if (isHe && !ownLeague(server).ranks.contains(id))
                reply.players.push_back(
                    {id, one.name, powerOf(server, id), 1, uint8_t(one.head), uint8_t(one.castle)});
        }
        server.push(reply);
    });
    // all were on the first one
    server.on<CMSG_QUERY_LEAGUE_INVITE_PAGE>(
        [&server](auto&) { server.push(CMSG_RESP_LEAGUE_INVITE_LIST{}); });
    server.on<CMSG_INVITE_ENTER_LEAGUE>([&server](auto& request) { // he thinks it over, and says yes
        server.later(3, [&server, id = request.playerId, league = ownLeague(server).id] {
            if (ownLeague(server).id != league || !admit(server, id))
                server.push(CMSG_NOTIFY_REFUSE_INVITE{.playerId = id});
        });
    });
    server.on<CMSG_REQUEST_BROADCAST_INVITE>([&server](auto&) {
        enum { kSaid = 1, kNoGold = 51 }; // he says it in the chat
        const bool isPaid = spend(server, LeagueConfigManager::singleton().invite_announce_cost);
        server.push(CMSG_LEAGUE_ERROR{.errorCode = isPaid ? kSaid : kNoGold});
        if (isPaid) server.later(15, [&server] { answerCall(server); });
    });
});

static Responder settings([](LocalServer& server) {
    auto& own = ownLeague(server);
    enum { kNotAllowed = 1, kNameTaken, kNoGold }; // why a change is refused
    const auto refuse = [&server](ELeagueAttrType type, int reason) {
        server.push(CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT{.attrType = type, .result = uint8_t(reason)});
    };
    server.on<CMSG_MODIFY_LEAGUE_NUMBER_VALUE>([&, refuse](auto& request) {
        using enum ELeagueAttrType;
        const uint64_t value = request.numberValue;
        if (request.attrType == BannerId && !spend(server, LeagueConfigManager::singleton().change_flag_cost))
            return refuse(BannerId, kNoGold);
        if (request.attrType == AutoJoin) own.autoJoin = uint8_t(value);
        if (request.attrType == JoinLevelLimit) own.joinLevel = uint16_t(value);
        if (request.attrType == JoinPowerLimit) own.joinPower = value;
        if (request.attrType == Language) own.language = uint32_t(value);
        if (request.attrType == BannerId) own.flag = uint32_t(value);
        server.push(CMSG_SYNC_LEAGUE_NUMBER_VALUE{.attrType = request.attrType, .numberValue = value});
    });
    server.on<CMSG_MODIFY_LEAGUE_STRING_VALUE>([&, refuse](auto& request) {
        using enum ELeagueAttrType;
        const auto& rules = LeagueConfigManager::singleton();
        const bool isName = request.attrType == LeagueName, isShort = request.attrType == ShortName;
        const bool isOwn = request.stringValue == (isName ? own.name : own.shortName);
        if ((isName && !CNameFilterWords::singleton().allows(request.stringValue)) ||
            (isShort && ShortNameFilterWords::singleton().hasIllegalityName(request.stringValue)))
            return refuse(request.attrType, kNotAllowed);
        if ((isName || isShort) && (isOwn || isNameTaken(request.stringValue, own.id)))
            return refuse(request.attrType, kNameTaken);
        if ((isName || isShort) && !spend(server, isName ? rules.rename_cost : rules.rename_short_cost))
            return refuse(request.attrType, kNoGold);
        if (isName) own.name = request.stringValue;
        if (isShort) own.shortName = request.stringValue;
        if (request.attrType == Declaration) own.declaration = request.stringValue;
        if (request.attrType == Notice) own.notice = request.stringValue;
        server.push(
            CMSG_SYNC_LEAGUE_STRING_VALUE{.attrType = request.attrType, .stringValue = request.stringValue});
        if (isShort) tellCastles(server), tellDominions(server), tellForts(server); // they all bear it
    });
    server.on<CMSG_QUERY_LEAGUE_MONEY_REQUEST>(
        [&](auto&) { server.push(CMSG_QUERY_LEAGUE_MONEY_RETURN{.leagueMoney = own.money}); });
});
