/*
 * Covers donating to a league technology, critical donations, claiming donation rewards and
 * studying the next level. The packets are plain structs without wire functions. Two groups of ids
 * stand side by side, and both have a donation request and a message for the end of a waiting
 * time, so check the id before changing one of them.
 */
#pragma once
#include "Protocol/Message.h"

// 1751-1759, 2050-2058: the league's technologies and the donations to them

struct CMSG_LEAGUE_SCIENCE_DONATE_NEW_REQUEST {
    uint16_t length = 0, id = 1751;
    uint8_t donateType = 0; // 0: normal, 1: critical
    uint16_t techId = 0;
    uint32_t donateTimes = 0;
};
struct CMSG_LEAGUE_SCIENCE_DONATE_NEW_RETURN {
    uint16_t length = 0, id = 1752;
    uint8_t donateType = 0;
    uint16_t techId = 0;
    // Test this before announcing a success, as the answer also comes when nothing was given.
    uint32_t donateTimes = 0; // 0: nothing was donated
};
struct CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST {
    uint16_t length = 0, id = 1753;
    uint8_t donateType = 0;
    uint32_t donateTimes = 0;
};
struct CMSG_DO_LEAGUE_DONATE_CRIT_NEW_RETURN {
    uint16_t length = 0, id = 1754;
    uint8_t donateType = 0;
    uint32_t donateTimes = 0;
    uint16_t critMultiple = 0;
};
struct CMSG_LEAGUE_SCIENCE_CD_END_NEW {
    uint16_t length = 0, id = 1755;
};
struct CMSG_SYNC_LEAGUE_DONATE_INFO_NEW {
    uint16_t length = 0, id = 1756;
    uint16_t donateTimes = 0;    // free ones left
    uint32_t nextDonateTime = 0; // 0: none is due
};
struct CMSG_LEAGUE_DONATE_REWARD_REQUEST {
    uint16_t length = 0, id = 1757;
    // Rewards 1 and 4 make 1 + 8 = 9.
    uint32_t rewardMask = 0; // bit n-1 for reward n
};
struct CMSG_LEAGUE_DONATE_REWARD_RETURN { // without its result it has failed
    uint16_t length = 0, id = 1758;
    uint32_t rewardMask = 0;
    // Starts as 1, unlike the other fields, so an answer that ends before this byte counts as
    // failed. A default of 0 would turn it into a claimed reward.
    uint8_t result = 1; // 0: claimed
};
struct CMSG_SYN_LEAGUE_DONATE_REWARD_INFO {
    uint16_t length = 0, id = 1759;
    uint32_t rewardMask = 0, donatePoints = 0; // of today
};

struct CMSG_LEAGUE_SCIENCE_INFO {
    uint16_t length = 0, id = 2050;
    uint16_t studyingId = 0; // 0: none
    uint32_t secondsLeft = 0;
    // Pairs in a vector, not a map: nothing here sorts them or keeps a technology from appearing
    // twice.
    std::vector<std::pair<uint16_t, uint16_t>> levels; // technology, its level
};
struct CMSG_LEAGUE_SCIENCE_PLAYER_INFO {
    uint16_t length = 0, id = 2051;
    uint8_t critical = 0; // the next donation is
};
struct CMSG_LEAGUE_SCIENCE_UPGRADE {
    uint16_t length = 0, id = 2052;
    uint16_t techId = 0;
};
struct CMSG_LEAGUE_SCIENCE_DONATE {
    uint16_t length = 0, id = 2053;
    uint8_t donateType = 0;
    uint16_t techId = 0;
};
struct CMSG_LEAGUE_SCIENCE_CLEAR_CD {
    uint16_t length = 0, id = 2054;
};
struct CMSG_LEAGUE_SCIENCE_CD_END {
    uint16_t length = 0, id = 2055;
};
struct CMSG_LEAGUE_SCIENCE_ERROR {
    uint16_t length = 0, id = 2056;
    uint8_t reason = 0; // 0: it is being studied, 1: it has risen
    uint16_t techId = 0;
};
struct CMSG_LEAGUE_SCIENCE_BROADCAST_UPGRADE_START {
    uint16_t length = 0, id = 2057;
    std::string playerName;
    uint16_t techId = 0, ignoredWord = 0;
};
struct CMSG_LEAGUE_SCIENCE_BROADCAST_UPGRADE_COMPLETE {
    uint16_t length = 0, id = 2058;
    uint16_t techId = 0, level = 0;
};
