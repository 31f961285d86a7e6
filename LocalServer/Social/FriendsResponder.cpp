#include "Base/DateTime.h"
#include "Base/SSString.h"
#include "Config/Global.h"
#include "LocalServer/County.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Social/FriendMsg.h"

namespace {

struct Friends {
    std::set<uint64_t> ids = {1002, 1003}, asking = {1006}, gifted, asked;
    int64_t day = 0; // of the gifts

    static Friends ofNewPlayer() { return {.ids = {}}; } // one asks already
};

CMSG_SYNC_FRIEND_INFO describe(const County::Resident& one, const Friends& own)
{
    return {
        .playerId = uint64_t(one.id),
        .name = one.name,
        .headId = one.head,
        .castleLevel = one.castle,
        .power = 42'000 * std::max<int64_t>(one.castle, 1) + one.id % 7 * 900,
        .leagueText = one.league.shortName,
        .serverId = 1,
        .giftSent = own.gifted.contains(uint64_t(one.id))};
}

template <class F>
void eachOf(const std::set<uint64_t>& ids, F function)
{
    for (const auto* one : County::kAll)
        if (ids.contains(uint64_t(one->id))) function(*one);
}

} // namespace

static Responder friends([](LocalServer& server) {
    auto& own = server.data<Friends>("Friends");
    const auto tellFriends = [&] {
        if (std::exchange(own.day, server.now() / kDaySec) != own.day) own.gifted.clear();
        server.push(CMSG_SYNC_FRIEND{
            .friendIds = {own.ids.begin(), own.ids.end()},
            .giftsSent = uint8_t(own.gifted.size()),
            .giftedIds = own.gifted});
        server.push(CMSG_SYNC_FRIEND_APPLY_COUNT{.count = uint8_t(own.asking.size())});
    };
    server.onEnter(tellFriends);
    server.on<CMSG_FRIEND_VIEW_REQUEST>([&](auto&) {
        CMSG_FRIEND_VIEW_RETURN reply;
        eachOf(own.ids, [&](auto& one) { reply.friends.push_back(describe(one, own)); });
        server.push(reply);
    });
    server.on<CMSG_FRIEND_APPLY_VIEW_REQUEST>([&](auto&) {
        CMSG_FRIEND_APPLY_VIEW_RETURN reply;
        eachOf(own.asking, [&](auto& one) {
            reply.applications.push_back(
                {.playerId = uint64_t(one.id),
                 .name = one.name,
                 .headId = one.head,
                 .castleLevel = one.castle,
                 .message = "I have two boots. Have you?",
                 .leagueText = one.league.shortName,
                 .serverId = 1});
        });
        server.push(reply);
    });
    server.on<CMSG_FRIEND_SEARCH_REQUEST>([&](auto& request) {
        CMSG_FRIEND_SEARCH_RETURN reply;
        const auto& steps = CGlobalConfig::singleton().GameFriend.levelInterval;
        const auto choice = size_t(std::max<int>(0, request.castleLevel)); // the castles up to that step
        const auto isWanted = [&](const County::Resident& one) {
            if (request.byName)
                return SSString::getLower(one.name).find(SSString::getLower(request.name)) != std::string::npos;
            if (!choice || choice >= steps.size()) return true;
            return one.castle <= steps[choice] && one.castle >= steps[choice - 1] + (choice > 1);
        };
        for (const auto* one : County::kAll)
            if (isWanted(*one))
                reply.players.push_back(
                    {.playerId = uint64_t(one->id),
                     .name = one->name,
                     .headId = one->head,
                     .language = 1,
                     .castleLevel = one->castle,
                     .leagueText = one->league.shortName,
                     .serverId = 1,
                     .applied = own.asked.contains(uint64_t(one->id))});
        server.push(reply);
    });
    server.on<CMSG_FRIEND_APPLY_ADD_REQUEST>(
        [&, tellFriends](auto& request) { // he thinks it over, and says yes
            own.asked.insert(request.playerId);
            server.later(3, [&, id = request.playerId] {
                own.asked.erase(id);
                own.ids.insert(id);
                server.push(CMSG_SYNC_FRIEND_ADD{.friendIds = {id}});
            });
        });
    server.on<CMSG_FRIEND_DELETE_REQUEST>([&](auto& request) {
        own.ids.erase(request.playerId);
        server.push(CMSG_FRIEND_DELETE_RETURN{.result = 0, .playerId = request.playerId});
    });
    server.on<CMSG_FRIEND_ACCEPT_REQUEST>([&](auto& request) {
        const std::set<uint64_t> accepted = request.playerId ? std::set{request.playerId} : own.asking;
        CMSG_FRIEND_ACCEPT_RETURN reply{.operation = request.operation};
        eachOf(accepted, [&](auto& one) {
            own.asking.erase(uint64_t(one.id));
            own.ids.insert(uint64_t(one.id));
            reply.friends.push_back(describe(one, own));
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
        constexpr int kGift = 10001;
        const auto to = request.playerId ? std::set{request.playerId} : own.ids;
        int sent = 0;
        for (const uint64_t id : to)
            sent += own.gifted.insert(id).second;
        addItems(server, kGift, sent);
        server.push(CMSG_FRIEND_SEND_GIFT_RETURN{
            .result = 0, .playerId = request.playerId, .rewards = {{kGift, sent}}});
    });
    server.on<CMSG_FRIEND_RECV_GIFT_COUNT_REQUEST>(
        [&](auto&) { server.push(CMSG_FRIEND_RECV_GIFT_COUNT_RETURN{.count = 2}); });
});
