#include "Config/Xml/Friends.h"
#include "Engine/Core/Json.h"
#include "LocalServer/County.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Social/InviteMsg.h"

#include <span>

namespace {
struct Invites {
    uint64_t inviter = 0;
    uint32_t taken = 0, fanRewards = 0;
};
struct Guest { // who came because the player had invited him
    const County::Resident& who;
    uint32_t gold, goldOfWeek; // that he brought
};
const Guest kGuests[] = {{County::kTansy, 180, 40}, {County::kFinch, 120, 20}, {County::kDozewell, 40, 0}};
} // namespace

static uint32_t scoreOf(std::span<const Guest> guests)
{
    const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
    if (!rules) return 0;
    const auto grown = std::ranges::count_if(
        guests, [rules](const Guest& guest) { return guest.who.castle >= rules->InviteCityLv; });
    return uint32_t(grown * rules->InviteIPoint);
}

static Responder invites([](LocalServer& server) {
    auto& own = server.data<Invites>("Invites");
    const auto guests = [&server] {
        return std::span(kGuests).first(server.isNewPlayer ? 0 : std::size(kGuests));
    };
    // Friends elsewhere, and what they have sent there
    server.onWeb("/v5.0/me/invitable_friends", [](const std::string&) {
        Json::Value answer;
        for (const char* name : {"Nettle", "Cousin Barley", "Old Hob", "Hazel of the Ford", "Uncle Thrush"}) {
            Json::Value one;
            one["id"] = "friend-" + std::to_string(answer["data"].size());
            one["name"] = name;
            answer["data"].append(one);
        }
        return writeJson(answer);
    });
    server.onWeb("/v5.0/me/apprequests", [](const std::string&) {
        Json::Value one, answer;
        one["application"]["id"] = "1001"; // as the sample's addresses have it
        one["data"] = "0 " + std::to_string(County::kNettle.id);
        answer["data"].append(one);
        return writeJson(answer);
    });
    server.on<CMSG_INVITE_INFO_REQUEST>([&, guests](auto&) {
        server.push(CMSG_INVITE_INFO_RESP{
            .inviterId = own.inviter,
            .score = scoreOf(guests()),
            .rewardMask = own.taken,
            .inviteNum = uint32_t(guests().size())});
    });
    server.on<CMSG_INVITE_GOLD_LIST_REQUEST>([&, guests](auto&) {
        CMSG_INVITE_GOLD_LIST_RESP answer{.listComplete = 1};
        for (const auto& [who, gold, goldOfWeek] : guests()) {
            answer.weekGold += goldOfWeek, answer.totalGold += gold;
            answer.friends.push_back(
                {uint64_t(who.id), gold, uint32_t(who.head), homeServer(server), who.name});
        }
        server.push(answer);
    });
    server.on<CMSG_FB_INVITE_REWARD_REQUEST>([&](auto& request) {
        if (own.inviter || !residentOf(int64_t(request.inviterId)))
            return server.push(CMSG_FB_INVITE_REWARD_RESP{.inviterId = own.inviter});
        own.inviter = request.inviterId;
        if (const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0))
            addAll(server, rules->InviteReward2);
        server.push(CMSG_FB_INVITE_REWARD_RESP{.inviterId = request.inviterId, .result = 0});
    });
    server.on<CMSG_INVITE_SCORE_REWARD_REQUEST>([&, guests](auto& request) {
        const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
        const auto* box =
            rules ? rules->getCellByIndex(unsigned(std::bit_width(request.rewardBit)) - 1) : nullptr;
        if (!box || own.taken & request.rewardBit || int64_t(scoreOf(guests())) < box->Point)
            return server.push(CMSG_INVITE_SCORE_REWARD_RESP{.rewardBit = request.rewardBit, .result = 1});
        own.taken |= request.rewardBit;
        addAll(server, box->RewardItem);
        server.push(CMSG_INVITE_SCORE_REWARD_RESP{.rewardBit = request.rewardBit, .result = 0});
    });
    server.on<CMSG_RECEIVE_FANS_REWARD>([&](auto& request) {
        constexpr int kTaken = 47;
        const auto* row = Fans_rewardXml::singleton().getCellByKey(request.rewardIndex);
        if (!row || own.fanRewards >> (request.rewardIndex - 1) & 1) return;
        own.fanRewards |= 1u << (request.rewardIndex - 1);
        server.setExtra(kTaken, own.fanRewards);
        server.earn(row->Reward.iconId, row->Reward.count);
    });
});
