/*
 * Moves lucky gifts from the player who pays to those who take shares. 2251 offers gold split into
 * a number of shares, 2252 confirms it with an id, and 2253 takes a share by that id. 2254 asks
 * for the details, which 2255 brings together with the receivers. The gift of the activity has its
 * own messages, 2259 to 2261, whose requests need no id.
 */
#pragma once
#include "Protocol/Message.h"

// 2250-2261: lucky gifts, gold that players share out in a chat channel

constexpr uint64_t CONST_LUCKYGIFT_KING_ID = 0; // the gift of the king
// The taken numbers run up to the totals: with 3 of 10 shares and 120 of 500 gold taken, 7 shares
// and 380 gold remain.
struct LuckyGiftBaseInfo {
    uint64_t giftId = 0;
    uint8_t channel = 0, detailFlag = 0;
    int64_t takenGold = 0, totalGold = 0;
    uint16_t takenCount = 0, totalCount = 0; // shares
    int64_t endTime = 0;
};
struct LuckyGiftInfo { // a player who took a share
    uint64_t playerId = 0;
    std::string playerName;
    int32_t headId = 0;
    std::string leagueShortName;
    int64_t gold = 0;
};

struct CMSG_LUCKY_GIFT_INFO_RETURN {
    uint16_t length = 0, id = 2250;
    uint8_t kingGiftReceivable = 0;
    std::string kingName;
    int32_t kingHeadId = 0;
    std::string kingLeagueShortName;
    List32<LuckyGiftBaseInfo> gifts;
};
struct CMSG_SEND_LUCKY_GIFT_REQUEST {
    uint16_t length = 0, id = 2251;
    uint8_t channel = 0;
    uint16_t totalCount = 0;
    int64_t totalGold = 0;
    std::string message;
};
// Repeats the offer and adds giftId and endTime, which the sender could not know beforehand.
struct CMSG_SEND_LUCKY_GIFT_RETURN {
    uint16_t length = 0, id = 2252;
    uint64_t giftId = 0;
    uint8_t channel = 0;
    uint16_t totalCount = 0;
    int64_t totalGold = 0;
    std::string message;
    int64_t endTime = 0;
};
struct CMSG_RECEIVE_ORDINARY_LUCKY_GIFT_REQUEST {
    uint16_t length = 0, id = 2253;
    // A giftId left at 0 equals CONST_LUCKYGIFT_KING_ID, so it has to be set for an ordinary gift.
    uint64_t giftId = 0, senderId = 0;
};
struct CMSG_LUCKY_GIFT_DETAILED_INFO_REQUEST {
    uint16_t length = 0, id = 2254;
    uint64_t giftId = 0, senderId = 0;
};
struct CMSG_SYS_LUCKY_GIFT_DETAILED_INFO {
    uint16_t length = 0, id = 2255;
    LuckyGiftBaseInfo base;
    std::string message;
    // Indexed by the playerId inside each entry. signedCount belongs to the list's format, so both
    // sides must agree on it.
    Keyed<LuckyGiftInfo, &LuckyGiftInfo::playerId, ListRule{.signedCount = true}> receivers;
};
struct CMSG_LUCKY_GIFT_TIMEOUT {
    uint16_t length = 0, id = 2256;
    uint64_t giftId = 0;
};
struct CMSG_LUCKY_GIFT_NOTICE_RECEIVE {
    uint16_t length = 0, id = 2257;
    uint64_t giftId = 0;
    int64_t gold = 0;
    std::string playerName;
};
struct CMSG_LUCKY_GIFT_END_TIME_REQUEST {
    uint16_t length = 0, id = 2258;
    List1000<uint64_t> giftIds;
};
struct CMSG_QUERY_ACTIVITY_LUCKY_GIFT_INFO_REQUEST {
    uint16_t length = 0, id = 2259;
};
struct CMSG_RECEIVE_ACTIVITY_LUCKY_GIFT_REQUEST {
    uint16_t length = 0, id = 2260;
};
struct CMSG_ACTIVITY_LUCKY_GIFT_START {
    uint16_t length = 0, id = 2261;
    std::string kingName;
    int32_t kingHeadId = 0;
    std::string kingLeagueShortName;
    LuckyGiftBaseInfo gift;
};
