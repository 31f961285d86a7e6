/*
 * Defines the messages as plain data, each starting with length and a fixed id, plus small records
 * that several of them share. Some are requests answered by the message with the next id, such as
 * 20651 and 20652; others push defenders, rallies, counts or the event's settings without a
 * question. In the request and answer pairs, a playerId or targetId in the request is repeated in
 * the answer, so the answer can be matched to its asker. Only 20660 spells out its layout in wire;
 * elsewhere the declaration order is the only order given, so treat it as part of the format.
 */
#pragma once
#include "Protocol/Wars/LeagueBattlefieldMsg.h"

// 20650-20696: the leagues' battlefield, between a game server and the event's server.
// Mostly the client's messages with the player who asked; targetId is a player or a league.

struct SignLeaguePowerInfo {
    // Shared by the power answer 20658 and the sign info update 20686, so a field added here
    // changes both.
    uint64_t leagueId = 0, power = 0;
};
struct SLeagueBattleFieldMatchInfo {
    uint64_t leagueId = 0;
    uint32_t extraNumber1 = 0, extraNumber2 = 0;
    uint8_t extraByte = 0;
};
// Carried as a list in 20673 and as the values of a map in 20675; both ends of both messages must
// agree on any change made here.
struct SNormalBattleInfoEx {
    uint64_t battleId = 0;
    uint8_t extraByte = 0;
    uint16_t extraWord1 = 0;
    uint32_t extraNumber1 = 0;
    uint64_t extraValue1 = 0;
    uint16_t extraWord2 = 0;
    uint32_t extraNumber2 = 0;
    uint64_t extraValue2 = 0;
    uint16_t extraWord3 = 0;
    uint32_t extraNumber3 = 0;
    uint16_t extraWord4 = 0, extraWord5 = 0;
    uint32_t extraNumber4 = 0;
    uint64_t extraValue3 = 0, extraValue4 = 0;
    uint32_t extraNumber5 = 0;
};
struct SBuildupBattleBlock { // what a tower under attack also tells of a rally
    // This block sits directly in 20669 and, through SBuildupBattleInfoEx, in 20665, 20673 and
    // 20675, so one edit here changes four messages.
    uint64_t battleId = 0;
    uint8_t extraByte1 = 0, extraByte2 = 0;
    uint32_t extraNumber1 = 0, extraNumber2 = 0;
    uint64_t extraValue1 = 0;
    uint32_t extraNumber3 = 0;
    uint16_t extraWord1 = 0;
    uint64_t extraValue2 = 0;
    uint32_t extraNumber4 = 0;
    uint16_t extraWord2 = 0, extraWord3 = 0;
    uint64_t extraValue3 = 0;
};
struct SBuildupBattleInfoEx {
    // The block comes first and the field numbers run on from it: its last number is extraNumber4,
    // so the next one below is extraNumber5.
    SBuildupBattleBlock battle;
    std::vector<std::pair<uint64_t, uint16_t>> entries;
    uint32_t extraNumber5 = 0;
    uint64_t extraValue4 = 0, extraValue5 = 0;
    uint32_t extraNumber6 = 0;
};
struct SBattleFieldDefendInfo {
    // Used alone in 20664 and 20668, and wrapped by SBattleFieldDefendInfoEx, which adds two
    // numbers behind it.
    uint64_t extraValue1 = 0;
    uint16_t extraWord1 = 0;
    uint64_t extraValue2 = 0;
    uint16_t extraWord2 = 0;
    uint8_t extraByte = 0;
};
struct SBattleFieldDefendInfoEx {
    SBattleFieldDefendInfo defend;
    uint32_t extraNumber1 = 0, extraNumber2 = 0;
};
struct SBattleFieldBattleCount {
    // One row of the two lists in 20670. The count has 32 bits here but only 16 in 20678.
    uint64_t ownerId = 0;
    uint32_t battleCount = 0;
};

struct SMSG_LEAGUE_BATTLE_FIELD_MATCH_INFO_RESPONSE {
    uint16_t length = 0, id = 20650;
    std::vector<SLeagueBattleFieldMatchInfo> matchInfos;
};
struct SMSG_LEAGUE_BATTLE_FIELD_POINT_REQUEST {
    uint16_t length = 0, id = 20651;
    uint64_t playerId = 0, leagueId = 0;
    uint32_t serverId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_POINT_RESPONSE {
    uint16_t length = 0, id = 20652;
    uint64_t playerId = 0;
    int32_t leagueRank = 0, personalRank = 0;
    // All six are signed, so a gap can go below zero: -200 is stored as it is and does not wrap to
    // a huge number.
    int64_t leagueScoreGap = 0, personalScoreGap = 0, leagueScore = 0, personalScore = 0;
    uint64_t extraValue = 0;
    bool matched = false, rewardClaimable = false;
    std::vector<NumberValue64> leagueScoreSources, personalScoreSources;
    uint8_t signUpFlags = 0;
};
// Brings the league's name, banner and power along with the request. The answer 20654 repeats
// signUp, warType and playerId but not leagueId, so the asking side has to find the league through
// the player.
struct SMSG_LEAGUE_BATTLE_FIELD_SIGNUP_REQUEST {
    uint16_t length = 0, id = 20653;
    uint32_t serverId = 0;
    uint64_t leagueId = 0, power = 0;
    uint32_t bannerId = 0;
    std::string leagueName, shortName;
    uint8_t signUp = 0;
    uint16_t warType = 0;
    uint64_t playerId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_SIGNUP_RESPONSE {
    uint16_t length = 0, id = 20654;
    uint8_t signUp = 0;
    uint16_t warType = 0;
    uint64_t playerId = 0;
};
// Has the same fields as 20651 and 20659; only the id tells which of the three answers is wanted.
struct SMSG_LEAGUE_BATTLE_FIELD_RANK_REQUEST {
    uint16_t length = 0, id = 20655;
    uint64_t playerId = 0, leagueId = 0;
    uint32_t serverId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_RANK_RESPONSE {
    uint16_t length = 0, id = 20656;
    uint64_t playerId = 0;
    // The same row type as in 20660, but there wire adds a bannerId behind each row and here
    // nothing does.
    std::vector<SBattleMapActivityInfo> leagueRanks, personalRanks;
};
struct SMSG_LEAGUE_BATTLE_FIELD_POWER_REQUEST {
    uint16_t length = 0, id = 20657;
    std::vector<uint64_t> leagueIds;
};
struct SMSG_LEAGUE_BATTLE_FIELD_POWER_RESPONSE {
    uint16_t length = 0, id = 20658;
    uint32_t extraNumber = 0;
    std::vector<SignLeaguePowerInfo> leaguePowers;
};
struct SMSG_LEAGUE_BATTLE_FIELD_LEAGUE_POINT_REQUEST {
    uint16_t length = 0, id = 20659;
    uint64_t playerId = 0, leagueId = 0;
    uint32_t serverId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_LEAGUE_POINT_RESPONSE {
    uint16_t length = 0, id = 20660;
    uint64_t playerId = 0;
    std::vector<SBattleMapActivityInfo> leaguePoints;
    // Written by hand because the banner has to travel with its row. Two rows go through as count
    // 2, row, banner, row, banner, and the same code serves both directions.
    void wire(auto& w) // these rows have a banner
    {
        w(length, id, playerId);
        // The count must come before the rows: when reading, the list has to have its size before
        // each can walk it.
        w.count(leaguePoints);
        // Each bannerId directly follows its own row, so leaving it out on one end would make that
        // end take the banner for the start of the next row.
        w.each(leaguePoints, [&](auto& row) { w(row, row.bannerId); });
    }
};
struct SMSG_LEAGUE_BATTLE_FIELD_EXIT_REQUEST {
    uint16_t length = 0, id = 20661;
    uint64_t playerId = 0, leagueId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_EXIT_RESPONSE {
    uint16_t length = 0, id = 20662;
    uint64_t playerId = 0;
};
struct SMSG_ACTIVITY_STAGE_CHANGE {
    uint16_t length = 0, id = 20663;
    int32_t stage = 0;
    uint64_t beginTime = 0, endTime = 0;
    // Each group number leads to a whole list of leagues, so the stage, its times and the grouping
    // arrive together in one message.
    KeepMap<uint32_t, std::vector<SignLeagueInfo>> groups;
};
struct SMSG_LEAGUE_BATTLE_FIELD_SYNC_DEFEND_INFO {
    uint16_t length = 0, id = 20664;
    uint64_t targetId = 0;
    std::vector<SBattleFieldDefendInfo> defenders;
};
struct SMSG_LEAGUE_BATTLE_FIELD_SYNC_BUILDUP_INFO {
    uint16_t length = 0, id = 20665;
    uint64_t targetId = 0;
    std::vector<SBuildupBattleInfoEx> buildupBattles;
};
struct SMSG_LEAGUE_BATTLE_FIELD_UPDATE_EMBASSY_VERSION {
    uint16_t length = 0, id = 20666;
    uint64_t targetId = 0;
    // With 16 bits, the version after 65535 is 0, so test for a different version and not for a
    // larger one.
    uint16_t version = 0;
};
struct SMSG_GET_DEFEND_INFO_BY_PLAYERID {
    uint16_t length = 0, id = 20667;
    uint64_t targetId = 0, playerId = 0;
    uint16_t extraWord = 0;
};
struct SMSG_GET_DEFEND_INFO_BY_PLAYERID_RESPONSE {
    uint16_t length = 0, id = 20668;
    uint64_t targetId = 0, playerId = 0;
    // This list and defendersEx are independent: nothing here ties their lengths or order
    // together, so do not pair them by index.
    std::vector<SBattleFieldDefendInfo> defenders;
    std::vector<SBattleFieldDefendInfoEx> defendersEx;
    uint16_t extraWord = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_TOWER_BEATTACK {
    uint16_t length = 0, id = 20669;
    uint64_t targetId = 0;
    // Starts at 1 while the other fields of this message start at 0, so a sender that means 0 has
    // to set it.
    uint8_t extraByte1 = 0, extraByte2 = 1;
    uint16_t extraWord1 = 0;
    uint64_t extraValue1 = 0;
    uint8_t extraByte3 = 0;
    uint16_t extraWord2 = 0;
    uint32_t extraNumber1 = 0;
    uint64_t extraValue2 = 0;
    uint16_t extraWord3 = 0;
    uint32_t extraNumber2 = 0;
    uint64_t extraValue3 = 0;
    uint16_t extraWord4 = 0;
    uint32_t extraNumber3 = 0;
    uint16_t extraWord5 = 0, extraWord6 = 0;
    SBuildupBattleBlock battle;
    uint64_t extraValue4 = 0;
    uint16_t extraWord7 = 0;
    uint64_t extraValue5 = 0;
    uint16_t extraWord8 = 0;
    uint8_t extraByte4 = 0;
    uint32_t extraNumber4 = 0, extraNumber5 = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_SYNC_LEAGUE_BATTLE_COUNT {
    uint16_t length = 0, id = 20670;
    uint64_t targetId = 0;
    uint8_t extraByte = 0;
    std::vector<SBattleFieldBattleCount> battleCounts1, battleCounts2;
};
struct SMSG_QUERY_LEAGUE_BATTLE_FIELD_COUNT_REQUEST {
    uint16_t length = 0, id = 20671;
    uint64_t targetId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_GET_BATTLE_INFO_REQUEST {
    uint16_t length = 0, id = 20672;
    uint64_t targetId = 0;
    uint16_t extraWord = 0;
    uint32_t extraNumber = 0;
    uint64_t extraValue = 0;
    std::vector<uint64_t> battleIds;
};
// Repeats the fields of the request 20672 in the same order, including the asked battleIds, and
// then adds the battles found in two lists, normal ones and rallies.
struct SMSG_LEAGUE_BATTLE_FIELD_GET_BATTLE_INFO_RESPONSE {
    uint16_t length = 0, id = 20673;
    uint64_t targetId = 0;
    uint16_t extraWord = 0;
    uint32_t extraNumber = 0;
    uint64_t extraValue = 0;
    std::vector<uint64_t> battleIds;
    std::vector<SNormalBattleInfoEx> normalBattles;
    std::vector<SBuildupBattleInfoEx> buildupBattles;
    // The inner map has the same types as the entries of SBuildupBattleInfoEx, a 64-bit key with a
    // 16-bit number, grouped here under one more 64-bit key.
    KeepMap<uint64_t, KeepMap<uint64_t, uint16_t>> battleEntries;
};
struct SMSG_LEAGUE_BATTLE_FIELD_GET_DEF_BATTLEINFO_REQUEST {
    uint16_t length = 0, id = 20674;
    uint64_t targetId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_GET_DEF_BATTLEINFO_RESPONSE {
    uint16_t length = 0, id = 20675;
    uint64_t targetId = 0;
    std::vector<uint64_t> battleIds;
    // Here the battles can be looked up by a 64-bit key, while 20673 sends the same records as
    // lists that have to be walked.
    KeepMap<uint64_t, SNormalBattleInfoEx> normalBattles;
    KeepMap<uint64_t, SBuildupBattleInfoEx> buildupBattles;
};
struct SMSG_LEAGUE_BATTLE_FIELD_FORCE_REQUEST {
    uint16_t length = 0, id = 20676;
    uint64_t playerId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_ALL_DOMINION_BATTLE_REQUEST {
    uint16_t length = 0, id = 20677;
    uint64_t targetId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_SEND_DOMINION_BATTLE_COUNT {
    uint16_t length = 0, id = 20678;
    uint64_t targetId = 0;
    // Only 16 bits wide: a count of 65536 would be stored as 0, so limit a larger count before
    // assigning it.
    uint16_t battleCount = 0;
};
struct SMSG_LEAGUE_BATTLE_SYNC_DOMINION_DEFEND_VERSION {
    uint16_t length = 0, id = 20679;
    uint64_t targetId = 0;
    uint32_t extraNumber1 = 0, extraNumber2 = 0;
};
struct SMSG_SYNC_LEAGUE_BATTLE_FIELD_ACTION_RANK {
    uint16_t length = 0, id = 20680;
    // A list of pairs keeps its order and allows the same first value twice; a reader that needs
    // it unique must check that itself.
    std::vector<std::pair<uint64_t, uint32_t>> actionRanks;
    uint32_t extraNumber = 0;
};
struct SMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST {
    uint16_t length = 0, id = 20681;
    uint64_t playerId = 0, leagueId = 0;
    uint32_t serverId = 0;
    std::vector<uint8_t> rewardChoices;
    // 32 bits wide here and in the answer 20682, but 16 bits in the sign-up messages 20653 and
    // 20654.
    uint32_t warType = 0;
};
struct SMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN {
    uint16_t length = 0, id = 20682;
    uint64_t playerId = 0;
    // Starts as a failure, so an answer that is sent before anyone sets the result does not claim
    // success.
    uint8_t result = 1; // 0: success
    std::vector<NumberValue> rewards;
    uint32_t warType = 0;
};
struct SMSG_SYNC_LEAGUE_BATTLE_FIELD_ACTION_MARK {
    uint16_t length = 0, id = 20683;
    uint32_t extraNumber = 0;
    uint64_t extraValue1 = 0, extraValue2 = 0, extraValue3 = 0, extraValue4 = 0, extraValue5 = 0;
    std::string extraText1, extraText2;
};
struct SMSG_SYNC_LEAGUE_BATTLE_FIELD_ACTION_INFO {
    uint16_t length = 0, id = 20684;
    uint32_t actionId = 0;
    // A bool in spite of its name: assigning 2 stores true, and the 2 is lost.
    bool extraByte = false;
    uint64_t extraValue = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_SIGN_INFO_UPDATE_REQUEST {
    uint16_t length = 0, id = 20685;
    std::vector<uint64_t> leagueIds;
};
struct SMSG_LEAGUE_BATTLE_FIELD_SIGN_INFO_UPDATE_RESPONSE {
    uint16_t length = 0, id = 20686;
    std::vector<SignLeaguePowerInfo> leaguePowers;
};
struct SMSG_SYNC_LEAGUE_BATTLE_FIELD_REWARD_CONFIG {
    uint16_t length = 0, id = 20687;
    LeagueRewardOptions<int32_t> leagueRewardOptions, otherRewardOptions;
};
struct SMSG_LEAGUE_BATTLE_NOTIFICATION {
    uint16_t length = 0, id = 20688;
    uint32_t extraNumber1 = 0;
    uint64_t targetId = 0;
    std::string text;
    uint32_t extraNumber2 = 0;
};
struct SMSG_LEAGUE_BATTLEFIELD_DOMINION_BATTLE {
    uint16_t length = 0, id = 20689;
    uint64_t targetId = 0;
    KeepMap<uint64_t, uint64_t> dominionBattles;
};
struct SMSG_LEAGUE_BATTLEFIELD_MAPINFO_REQUEST {
    uint16_t length = 0, id = 20690;
    uint64_t playerId = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_SYNC_DETECT_INFO {
    uint16_t length = 0, id = 20691;
    uint64_t targetId = 0;
};
struct SMSG_SEND_BACK_DEFEND_BY_BATTLEFIELD {
    uint16_t length = 0, id = 20694;
    uint64_t targetId = 0;
    uint16_t extraWord = 0;
};
struct SMSG_SEND_BACK_DEFEND_BY_BATTLEFIELD_RETURN {
    uint16_t length = 0, id = 20695;
    uint64_t targetId = 0;
    uint16_t extraWord1 = 0;
    uint64_t extraValue = 0;
    uint16_t extraWord2 = 0;
    uint8_t extraByte = 0;
};
struct SMSG_LEAGUE_BATTLE_FIELD_DOMINION_OCCUPY {
    uint16_t length = 0, id = 20696;
    uint64_t targetId = 0;
    uint32_t dominionId = 0;
};
