#include "LocalServer/Bag.h"
#include "LocalServer/County.h"
#include "Protocol/AttributeMsg.h"
#include "Protocol/CityBuffMsg.h"
#include "Protocol/ExtraAttributeMsg.h"
#include "Protocol/PushMsg.h"

namespace {
struct Player {
    std::string name = "Merrit of Larkstead", signature;
    uint32_t portrait = 1;
    int32_t chatBox = 0, chatBubble = 0, vigour = 80;
    std::map<int32_t, int64_t> extra = {{12, 100}, {15, 2000200}, {24, 3}, {38, 501}};
    std::set<int32_t> closedPushes;
    std::map<int32_t, int64_t> wealth = {{1, 5000},   {2, 800},  {3, 120'000},  {4, 120'000}, {5, 60'000},
                                         {6, 30'000}, {9, 2500}, {12, 184'300}, {30, 1500}};
};
} // namespace

std::string playerName(LocalServer& server)
{
    return server.data<Player>("Player").name;
}

static CMSG_ATTRIBUTE_INFO attributes(const LocalServer& server, const Player& own)
{
    const auto wealth = [&](int attribute) { return own.wealth.at(attribute); };
    return {
        .name = own.name,
        .lordLevel = 12,
        .lordExp = int32_t(wealth(30)),
        .headId = own.portrait,
        .battlePower = wealth(12),
        .energy = own.vigour,
        .gold = wealth(1),
        .boundGold = wealth(2),
        .wood = wealth(4),
        .food = wealth(3),
        .ironMine = wealth(5),
        .silverMine = wealth(6),
        .leagueHonor = int32_t(own.wealth.contains(9) ? own.wealth.at(9) : 2500),
        .vipLevel = 3,
        .vipPoints = 950,
        .serverTime = server.now(),
        .forgeMaterial = 500,
        .signature = own.signature,
        .lordModelId = 1,
        .registerTime = 1'600'000'000,
        .chatBoxId = own.chatBox,
        .chatBubbleId = own.chatBubble,
    };
}

static Responder player([](LocalServer& server) {
    auto& own = server.data<Player>("Player");
    const auto change = [&](int32_t attribute, int64_t value) {
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = attribute, .value = value});
    };
    server.earn = [&, change](int attribute, int64_t amount) {
        int64_t& owned = own.wealth[attribute];
        owned = std::max<int64_t>(0, owned + amount);
        change(attribute, owned);
    };
    server.has = [&](int attribute) { return own.wealth[attribute]; };
    server.setExtra = [&](int number, int64_t value) {
        own.extra[number] = value;
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = number, .value = value});
    };
    server.onEnter([&] {
        server.push(attributes(server, own));
        server.push(CMSG_EXTRA_ATTRIBUTE_INFO{.extraAttributes = own.extra});
        server.push(CMSG_EFFECT_INFO{});
        server.push(CMSG_SYN_CLOSE_PUSH{.closedTypes = {own.closedPushes.begin(), own.closedPushes.end()}});
    });
    server.on<CMSG_NPC_REWARD_REQUEST>([&](auto& request) { // 1: his answer was right
        if (request.npcRewardId) server.earn(3, 1000);
        server.setExtra(18, own.extra[18] + 1);
    });
    server.on<CMSG_CHANGE_NAME_REQUEST>([&](auto& request) {
        own.name = request.newName;
        request.itemId ? addItems(server, request.itemId, -1) : server.earn(1, -200);
        server.push(CMSG_CHANGE_NAME_RETURN{.name = own.name});
    });
    server.on<CMSG_CHANGE_SIGNATURE_REQUEST>([&](auto& request) {
        own.signature = request.signature;
        server.push(CMSG_CHANGE_SIGNATURE_RETURN{.playerId = request.playerId, .signature = own.signature});
    });
    server.on<CMSG_CHANGE_LORD_HEAD>([&, change](auto& request) {
        own.portrait = uint32_t(request.headId);
        change(31, request.headId);
    });
    server.on<CMSG_CHANGE_CHAT_BOX>([&, change](auto& request) {
        own.chatBox = request.chatBoxId;
        change(27, request.chatBoxId);
    });
    server.on<CMSG_CHANGE_CHAT_BUBBLE>([&, change](auto& request) {
        own.chatBubble = request.bubbleId;
        change(43, request.bubbleId);
    });
    server.on<CMSG_ENERGY_CD_END>([&, change](auto&) { change(7, ++own.vigour); });
    server.on<CMSG_HOLY_PLACE_TIMES_CD_END>([&](auto&) {
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 81, .value = ++own.extra[81]});
    });
    server.on<CMSG_GET_MYSELF_EXTRA_ATTRIBUTE>(
        [&](auto&) { server.push(CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE{}); });
    server.on<CMSG_GET_OTHER_EXTRA_ATTRIBUTE>([&](auto& request) {
        server.push(CMSG_SYN_OTHER_EXTRA_ATTRIBUTE{
            .data = {
                .playerId = request.playerId, .name = "Baron Grumbold", .leagueId = 502, .serverId = 1}});
    });
    server.on<CMSG_MIGRATE_COST_REQUEST>(
        [&](auto&) { server.push(CMSG_MIGRATE_COST_RETURN{.migrateCost = 100, .migrateRank = 10}); });
    server.on<CMSG_RECEIVE_FIRST_BIND_REWARD>([&](auto&) {
        own.extra[23] |= 8;
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 23, .value = own.extra[23]});
    });
    server.on<CMSG_RECEIVE_OLD_PLAYER_REWARD>([&](auto& request) {
        own.extra[23] |= request.rewardIndex ? 32 : 4; // taken
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 23, .value = own.extra[23]});
    });
    server.on<CMSG_CHANGE_PUSH_REQUEST>([&](auto& request) {
        request.closed ? (void) own.closedPushes.insert(int32_t(request.typeId))
                       : (void) own.closedPushes.erase(int32_t(request.typeId));
    });
});
