#pragma once
#include "Protocol/Elements.h"

// 5500-5503: five days of recharge rewards; type 1 is for new servers, 2 for all

struct DailyRechargeInfo {
    struct DailyValue {
        uint32_t points = 0;
        uint8_t received = 0;
    };
    int32_t activityId = 0, currentDay = 0;
    std::map<uint32_t, DailyValue> days;
    int32_t rewardGroupId = 0; // only set by the client
    void wire(auto& w) { w(activityId, currentDay, days); }
};
struct DailyRechargeRewardConfig {
    uint32_t day = 0, pointsNeeded = 0;
    std::vector<NumberValue> rewards;
};

struct CMSG_SYNC_DAILY_RECHARGE_INFO {
    uint16_t length = 0, id = 5500;
    std::map<uint8_t, DailyRechargeInfo> types;
    int64_t beginTime = 0, endTime = 0;                          // of type 2
    std::map<uint32_t, DailyRechargeRewardConfig> rewardConfigs; // of type 2, by day
    void wire(auto& w)
    {
        std::vector<DailyRechargeRewardConfig> configs;
        for (auto& [day, config] : rewardConfigs)
            configs.push_back(config);
        w(length, id, types, beginTime, endTime, configs);
        if (!w.reading()) return;
        for (auto& config : configs) { // the rewards of a day that comes twice add up
            auto& kept = rewardConfigs[config.day];
            config.rewards.insert(config.rewards.begin(), kept.rewards.begin(), kept.rewards.end());
            kept = config;
        }
    }
};
struct CMSG_DAILY_RECHARGE_REWARD_REQUEST {
    uint16_t length = 0, id = 5501;
    uint8_t rechargeType = 0;
    uint32_t day = 0;
};
struct CMSG_DAILY_RECHARGE_REWARD_RETURN {
    uint16_t length = 0, id = 5502;
    uint8_t rechargeType = 0;
    uint32_t day = 0;
    List32<NumberValue> rewards;
};
struct CMSG_DAILY_RECHARGE_POINT {
    uint16_t length = 0, id = 5503;
    uint32_t points = 0;
};
