#include "Config/Xml/Friends.h"
#include "Engine/Core/Json.h"
#include "LocalServer/County.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Social/InviteMsg.h"

namespace {
struct Invites {
    uint64_t inviter = 0;
    uint32_t taken = 0, fanRewards = 0;
};
} // namespace

static Responder invites([](LocalServer& server) {
    constexpr uint32_t kScore = 40;
    auto& own = server.data<Invites>("Invites");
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
        one["data"] = "0 " + std::to_string(County::kTansy.id);
        answer["data"].append(one);
        return writeJson(answer);
    });
    server.on<CMSG_INVITE_INFO_REQUEST>([&](auto&) {
        server.push(CMSG_INVITE_INFO_RESP{
            .inviterId = own.inviter, .score = kScore, .rewardMask = own.taken, .inviteNum = 3});
    });
    server.on<CMSG_INVITE_GOLD_LIST_REQUEST>([&](auto&) {
        server.push(CMSG_INVITE_GOLD_LIST_RESP{
            .weekGold = 60,
            .totalGold = 340,
            .listComplete = 1,
            .friends = {
                {uint64_t(County::kTansy.id), 180, uint32_t(County::kTansy.head), 1, County::kTansy.name},
                {uint64_t(County::kFinch.id), 120, uint32_t(County::kFinch.head), 1, County::kFinch.name},
                {uint64_t(County::kDozewell.id), 40, uint32_t(County::kDozewell.head), 1,
                 County::kDozewell.name}}});
    });
    server.on<CMSG_FB_INVITE_REWARD_REQUEST>([&](auto& request) {
        if (own.inviter) return server.push(CMSG_FB_INVITE_REWARD_RESP{.inviterId = own.inviter});
        own.inviter = request.inviterId;
        if (const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0))
            addAll(server, rules->InviteReward2);
        server.push(CMSG_FB_INVITE_REWARD_RESP{.inviterId = request.inviterId, .result = 0});
    });
    server.on<CMSG_INVITE_SCORE_REWARD_REQUEST>([&](auto& request) {
        if (own.taken & request.rewardBit)
            return server.push(CMSG_INVITE_SCORE_REWARD_RESP{.rewardBit = request.rewardBit, .result = 1});
        own.taken |= request.rewardBit;
        const auto* rules = Invite_rewardXml::singleton().getHeadByIndex(0);
        if (const auto* box =
                rules ? rules->getCellByIndex(unsigned(std::bit_width(request.rewardBit)) - 1) : nullptr)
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
