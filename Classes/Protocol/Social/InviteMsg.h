#pragma once
#include "Protocol/Message.h"

// 4900-4907: rewards for inviting friends. A reply without its result has failed.

struct InviteContributeInfo { // an invited friend and the gold he brought
    uint64_t playerId = 0, gold = 0;
    uint32_t headId = 0, serverId = 0;
    std::string name;
};

struct CMSG_FB_INVITE_REWARD_REQUEST {
    uint16_t length = 0, id = 4900;
    uint64_t inviterId = 0; // the number in the invite code
};
struct CMSG_FB_INVITE_REWARD_RESP {
    uint16_t length = 0, id = 4901;
    uint64_t inviterId = 0;
    uint8_t result = 1; // 0: accepted
};
struct CMSG_INVITE_INFO_REQUEST {
    uint16_t length = 0, id = 4902;
};
struct CMSG_INVITE_INFO_RESP {
    uint16_t length = 0, id = 4903;
    uint64_t inviterId = 0; // 0: nobody invited the player
    uint32_t score = 0, rewardMask = 0, inviteNum = 0;
};
struct CMSG_INVITE_GOLD_LIST_REQUEST {
    uint16_t length = 0, id = 4904;
};
struct CMSG_INVITE_GOLD_LIST_RESP {
    uint16_t length = 0, id = 4905;
    uint32_t weekGold = 0;
    uint64_t totalGold = 0;
    uint8_t listComplete = 0;
    std::vector<InviteContributeInfo> friends;
};
struct CMSG_INVITE_SCORE_REWARD_REQUEST {
    uint16_t length = 0, id = 4906;
    uint32_t rewardBit = 0; // bit n-1 for reward n
};
struct CMSG_INVITE_SCORE_REWARD_RESP {
    uint16_t length = 0, id = 4907;
    uint32_t rewardBit = 0;
    uint8_t result = 1; // 0: granted
};
