#include "Base/DateTime.h"
#include "Base/SSString.h"
#include "Config/Global.h"
#include "LocalServer/County.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Social/FriendMsg.h"

namespace {

struct Friends {
    std::set<uint64_t> ids = {1002, 1003}, asking = {1006}, gifted, asked;
    std::map<uint64_t, int64_t> lastGifts; // when, or since when one waits

    static Friends ofNewPlayer() { return {.ids = {}}; } // one asks already
};

CMSG_SYNC_FRIEND_INFO describe(LocalServer& server, const County::Resident& one, const Friends& own)
{
    return {
        .playerId = uint64_t(one.id),
        .name = one.name,
        .headId = one.head,
        .castleLevel = one.castle,
        .power = int64_t(powerOf(server, uint64_t(one.id))),
        .leagueText = one.league.shortName,
        .serverId = int32_t(kingdomOf(server, one.id)),
        .giftSent = own.gifted.contains(uint64_t(one.id))};
}

void eachOf(
    LocalServer& server, const std::set<uint64_t>& ids,
    const std::function<void(const County::Resident&)>& function)
{
    for (const uint64_t id : ids)
        asResident(server, id, function);
}

// As the menus of the search have them; who lives elsewhere has no castle here.
bool isWanted(const County::Resident& one, const CMSG_FRIEND_SEARCH_REQUEST& request)
{
    const auto& steps = CGlobalConfig::singleton().GameFriend.levelInterval;
    const auto step = size_t(std::max<int>(0, request.castleLevel));
    const bool isOfLevel = !one.castle || !step || step >= steps.size() ||
        (one.castle <= steps[step] && (step == 1 || one.castle > steps[step - 1]));
    return isOfLevel && (!request.language || languageOf(one) == request.language);
}

std::set<uint64_t> search(const CMSG_FRIEND_SEARCH_REQUEST& request)
{
    std::set<uint64_t> found;
    for (const auto* one : County::kAll)
        if (request.byName || isWanted(*one, request)) found.insert(uint64_t(one->id));
    if (!request.byName) return found;
    for (const auto& people : {wanderers(), loners()})
        found.insert(people.begin(), people.end());
    for (size_t i = 0; i < countKnownLeagues(); ++i)
        for (const auto& [member, rank] : membersOf(i))
            found.insert(member);
    const std::string name = SSString::getLower(request.name);
    std::erase_if(found, [&](uint64_t id) {
        return SSString::getLower(findPerson(id).name).find(name) == std::string::npos;
    });
    constexpr size_t kMost = 30;
    while (found.size() > kMost)
        found.erase(std::prev(found.end()));
    return found;
}

// Whom everybody wants as a friend has no room for more.
bool isFull(uint64_t id)
{
    return id % 5 == 0;
}

// Once a week one goes who has waited for a gift too long; those of his league see him anyway.
void loseFriend(LocalServer& server, Friends& own)
{
    constexpr int64_t kPatienceSec = 14 * kDaySec;
    for (const auto& [id, since] : own.lastGifts) {
        const bool isNear = ownLeague(server).ranks.contains(id);
        if (isNear || !own.ids.contains(id) || server.now() - since < kPatienceSec) continue;
        own.ids.erase(id);
        server.push(CMSG_SYNC_FRIEND_DEL{.friendIds = {id}});
        asResident(server, id, [&](auto& one) { sendWord(server, kFriendLost, one.name); });
        break;
    }
    std::erase_if(own.lastGifts, [&](const auto& gift) { return !own.ids.contains(gift.first); });
}

// Each day one more would like to be a friend.
void ask(Friends& own)
{
    constexpr size_t kMost = 3;
    if (own.asking.size() >= kMost) return;
    for (const auto& people : {wanderers(), loners()})
        for (const uint64_t id : people)
            if (!own.ids.contains(id) && !own.asked.contains(id) && own.asking.insert(id).second) return;
}

} // namespace

static Responder friends([](LocalServer& server) {
    auto& own = server.data<Friends>("Friends");
    const auto tellRequests = [&] {
        server.push(CMSG_SYNC_FRIEND_APPLY_COUNT{.count = uint8_t(own.asking.size())});
    };
    const auto tellFriends = [&, tellRequests] {
        server.push(CMSG_SYNC_FRIEND{
            .friendIds = {own.ids.begin(), own.ids.end()},
            .giftsSent = uint8_t(own.gifted.size()),
            .giftedIds = own.gifted});
        tellRequests();
    };
    const auto agree = [&, tellRequests](uint64_t id) {
        if (!own.asked.erase(id)) return;
        own.ids.insert(id);
        if (own.asking.erase(id)) tellRequests(); // both had the same idea
        server.push(CMSG_SYNC_FRIEND_ADD{.friendIds = {id}});
    };
    server.onNewDay([&, tellRequests] {
        own.gifted.clear();
        ask(own);
        tellRequests();
    });
    server.onNewWeek([&] { loseFriend(server, own); });
    server.onEnter([&, tellFriends, agree] {
        for (const uint64_t id : own.ids)
            own.lastGifts.try_emplace(id, server.now());
        tellFriends();
        for (const uint64_t id : std::set(own.asked)) // whom he asked just before he left
            agree(id);
    });
    server.on<CMSG_FRIEND_VIEW_REQUEST>([&](auto&) {
        CMSG_FRIEND_VIEW_RETURN reply;
        eachOf(server, own.ids, [&](auto& one) { reply.friends.push_back(describe(server, one, own)); });
        server.push(reply);
    });
    server.on<CMSG_FRIEND_APPLY_VIEW_REQUEST>([&](auto&) {
        CMSG_FRIEND_APPLY_VIEW_RETURN reply;
        eachOf(server, own.asking, [&](auto& one) {
            reply.applications.push_back(
                {.playerId = uint64_t(one.id),
                 .name = one.name,
                 .headId = one.head,
                 .castleLevel = one.castle,
                 .message = "I have two boots. Have you?",
                 .leagueText = one.league.shortName,
                 .serverId = homeServer(server)});
        });
        server.push(reply);
    });
    server.on<CMSG_FRIEND_SEARCH_REQUEST>([&](auto& request) {
        CMSG_FRIEND_SEARCH_RETURN reply;
        eachOf(server, search(request), [&](auto& one) {
            reply.players.push_back(
                {.playerId = uint64_t(one.id),
                 .name = one.name,
                 .headId = one.head,
                 .language = languageOf(one),
                 .castleLevel = one.castle,
                 .leagueText = one.league.shortName,
                 .serverId = homeServer(server),
                 .applied = own.asked.contains(uint64_t(one.id))});
        });
        server.push(reply);
    });
    server.on<CMSG_FRIEND_APPLY_ADD_REQUEST>([&, agree](auto& request) { // he thinks it over
        const uint64_t id = request.playerId;
        bool isFoe = false;
        asResident(server, id, [&](auto& one) { isFoe = one.league.id == County::kGrapes.id; });
        if (!isFoe) own.asked.insert(id);
        server.later(3, [&server, agree, id, isFoe] {
            isFoe ? server.push(CMSG_FRIEND_REJECTED_RETURN{.playerId = id}) : agree(id);
        });
    });
    server.on<CMSG_FRIEND_DELETE_REQUEST>([&](auto& request) {
        own.ids.erase(request.playerId), own.lastGifts.erase(request.playerId);
        server.push(CMSG_FRIEND_DELETE_RETURN{.result = 0, .playerId = request.playerId});
    });
    server.on<CMSG_FRIEND_ACCEPT_REQUEST>([&, tellRequests](auto& request) {
        std::set<uint64_t> accepted = request.playerId ? std::set{request.playerId} : own.asking;
        CMSG_FRIEND_ACCEPT_RETURN reply{.operation = request.operation};
        enum { kDone, kTheyAreFull = 2, kHeIsFull };
        CMSG_FRIEND_ACCEPT_RESULT problem{.operation = request.operation, .result = kDone};
        const auto room = size_t(CGlobalConfig::singleton().GameFriend.max);
        if (own.ids.size() + accepted.size() > room) problem.result = kHeIsFull, accepted.clear();
        std::erase_if(accepted, [&](uint64_t id) {
            if (!isFull(id)) return false;
            problem.result = kTheyAreFull;
            asResident(server, id, [&](auto& one) { problem.name = one.name; });
            return own.asking.erase(id) > 0;
        });
        if (problem.result) server.push(problem), tellRequests();
        eachOf(server, accepted, [&](auto& one) {
            own.asking.erase(uint64_t(one.id));
            own.ids.insert(uint64_t(one.id));
            reply.friends.push_back(describe(server, one, own));
        });
        server.push(reply);
        server.push(CMSG_SYNC_FRIEND_ADD{.friendIds = {accepted.begin(), accepted.end()}});
    });
    server.on<CMSG_FRIEND_REJECT_REQUEST>([&](auto& request) {
        if (request.playerId)
            own.asking.erase(request.playerId);
        else
            own.asking.clear();
        server.push(CMSG_FRIEND_REJECT_RETURN{
            .result = 0, .playerId = request.playerId, .operation = request.operation});
    });
    server.on<CMSG_FRIEND_SEND_GIFT_REQUEST>([&](auto& request) {
        constexpr int kGift = 10010, kEnoughForToday = 2; // each sends a basket back
        const auto to = request.playerId ? std::set{request.playerId} : own.ids;
        const auto most = size_t(CGlobalConfig::singleton().GameFriend.send);
        int sent = 0;
        for (const uint64_t id : to)
            if (own.gifted.size() < most && own.gifted.insert(id).second)
                ++sent, own.lastGifts[id] = server.now();
        if (!sent)
            return server.push(
                CMSG_FRIEND_SEND_GIFT_RETURN{.result = kEnoughForToday, .playerId = request.playerId});
        addItems(server, kGift, sent);
        server.push(CMSG_FRIEND_SEND_GIFT_RETURN{
            .result = 0, .playerId = request.playerId, .rewards = {{kGift, sent}}});
    });
    server.on<CMSG_FRIEND_RECV_GIFT_COUNT_REQUEST>(
        [&](auto&) { server.push(CMSG_FRIEND_RECV_GIFT_COUNT_RETURN{.count = int32_t(own.gifted.size())}); });
});
