/*
 * Messages of a war in which players of several servers fight in groups. 3801 gives the timetable
 * and 3803 the player's own standing; signing up, joining, leaving, kicking and changing ranks
 * each have a request and a return with the next id. Rankings, past emperors and the titles given
 * after the war follow the same pairing, and the row types come from the elements header. The
 * result codes do not share one convention, so each has to be read by its own comment.
 */
#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Wars/EmperorWarElements.h"

// 3800-3853: the emperor war between servers

struct CMSG_QUERY_WORLD_BATTLE_ACTION_CONFIG {
    uint16_t length = 0, id = 3800;
};
struct CMSG_SYNC_WORLD_BATTLE_ACTION_CONFIG {
    uint16_t length = 0, id = 3801;
    uint32_t configValue = 0;
    uint64_t firstRoundTime = 0, endTime = 0;
    // Signed, unlike the other lengths and counts around them, so mixed arithmetic with the
    // uint32_t fields turns a negative value into a huge one.
    int32_t cyclePartA = 0, cyclePartB = 0;
    uint32_t signupLead = 0;
    uint64_t battleEnd = 0;
    uint32_t rotationRounds = 0, rotationStep = 0, battleLength = 0, rewardId = 0, rewardCount = 0;
};
struct CMSG_WORLD_BATTLE_ACTION_REQUEST {
    uint16_t length = 0, id = 3802;
};
struct CMSG_WORLD_BATTLE_ACTION_RETURN {
    uint16_t length = 0, id = 3803;
    bool signedUp = false, stateFlagB = false, stateFlagC = false;
    uint32_t stateValue = 0, groupMemberCount = 0;
    // Present even for a player without a group; its members then stay at their zero defaults.
    SWorldBattleGroupSimpInfo ownGroup;
};
struct CMSG_WORLD_BATTLE_ACTION_DETAIL_REQUEST {
    uint16_t length = 0, id = 3804;
};
struct CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN {
    uint16_t length = 0, id = 3805;
    // Signed so that it can hold values below 1; test for those before showing it as a place.
    int32_t groupRank = 0; // below 1: not ranked
    int32_t personalRank = 0;
    uint64_t groupGap = 0, personalGap = 0;
    int64_t groupScore = 0, personalScore = 0;
    // Two separate breakdowns in number pairs, one for the group's score and one for the player's
    // own.
    std::vector<NumberValue64> groupSources, personalSources;
};
struct CMSG_WORLD_BATTLEFIELD_SELF_RANK_REQUEST {
    uint16_t length = 0, id = 3806;
};
struct CMSG_WORLD_BATTLEFIELD_SELF_RANK_RETURN {
    uint16_t length = 0, id = 3807;
    uint32_t selfRank = 0;
    uint64_t value1 = 0, value2 = 0;
};
struct CMSG_WORLD_BATTLE_GROUP_MEMBER_REQUEST {
    uint16_t length = 0, id = 3808;
    uint64_t groupId = 0;
};
struct CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN {
    uint16_t length = 0, id = 3809;
    uint64_t groupId = 0;
    // The groupId beside the list tells whose members these are, so a late answer for another
    // group can be told apart.
    std::vector<SWorldBattleGroupMemberInfo> members;
};
struct CMSG_WORLD_BATTLE_GROUP_INFO_REQUEST {
    uint16_t length = 0, id = 3810;
};
struct CMSG_WORLD_BATTLE_GROUP_INFO_RETURN {
    uint16_t length = 0, id = 3811;
    std::vector<SWorldBattleGroupSimpInfo> groups;
};
struct CMSG_WORLD_BATTLEFIELD_SELF_GROUP_REQUEST {
    uint16_t length = 0, id = 3812;
};
struct CMSG_WORLD_BATTLEFIELD_SELF_GROUP_RETURN {
    uint16_t length = 0, id = 3813;
    SWorldBattleGroupSimpInfo ownGroup;
};
struct CMSG_WORLD_BATTLE_LEAVE_GROUP_REQUEST {
    uint16_t length = 0, id = 3814;
    uint64_t groupId = 0;
};
struct CMSG_WORLD_BATTLE_LEAVE_GROUP_RETURN {
    uint16_t length = 0, id = 3815;
    // Starts at 1, so an unfilled return does not remove the player from the group.
    uint8_t result = 1; // 0: left
    uint64_t groupId = 0;
};
struct CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST {
    uint16_t length = 0, id = 3816;
};
struct CMSG_WORLD_BATTLE_NEW_SIGN_UP_RETURN {
    uint16_t length = 0, id = 3817;
    // 1 is success here, while in the join return below 0 is; a shared check for both would get
    // one of them wrong.
    uint8_t result = 0; // 1: signed up
    SWorldBattleGroupSimpInfo ownGroup;
};
struct CMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST {
    uint16_t length = 0, id = 3818;
    uint64_t groupId = 0;
};
struct CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN {
    uint16_t length = 0, id = 3819;
    // The default 0 already means joined, so a refusal needs another value set on purpose.
    uint8_t result = 0; // 0: joined
    SWorldBattleGroupSimpInfo ownGroup;
};
struct CMSG_WORLD_BATTLE_SET_POWER_REQUEST {
    uint16_t length = 0, id = 3820;
    uint64_t groupId = 0, playerId = 0;
    // The same values as in the member lists. Setting 0 takes a deputy or commander back to a
    // plain member.
    uint32_t authority = 0; // 32: commander, 16: deputy, 0: member
};
struct CMSG_WORLD_BATTLE_SET_POWER_RETURN {
    uint16_t length = 0, id = 3821;
    uint8_t result = 1; // 0: changed
    // The player comes before the group here, while the request has the group first. Both are
    // uint64_t, so copying by position would swap them silently.
    uint64_t playerId = 0;
    uint32_t authority = 0;
    uint64_t groupId = 0;
};
struct CMSG_WORLD_BATTLE_KICK_MEMBER_REQUEST {
    uint16_t length = 0, id = 3822;
    uint64_t groupId = 0, playerId = 0;
};
struct CMSG_WORLD_BATTLE_KICK_MEMBER_RETURN {
    uint16_t length = 0, id = 3823;
    uint8_t result = 1; // 0: kicked out
    // Also in the reverse order of the request: the player first, then the group.
    uint64_t playerId = 0, groupId = 0;
};
struct CMSG_WORLD_BATTLE_SYNC_BE_KICKED {
    uint16_t length = 0, id = 3824;
    // Tells the one who was kicked out; only the group is named, as the receiver is the player
    // concerned.
    uint64_t groupId = 0;
};
struct CMSG_WORLD_BATTLE_SIGNUP_REQUEST {
    uint16_t length = 0, id = 3825;
    uint8_t signupValue = 0;
};
struct CMSG_WORLD_BATTLE_SIGNUP_RETURN {
    uint16_t length = 0, id = 3826;
    uint8_t signupResult = 0, signupValue = 0;
};
struct CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST {
    uint16_t length = 0, id = 3827;
};
struct CMSG_WORLD_BATTLE_PLAYER_RANK_RETURN {
    uint16_t length = 0, id = 3828;
    // The same row type as the group ranking in 3830, so only the message tells whether a row's id
    // is a player or a group.
    std::vector<SWorldBattleRankInfo> ranks;
};
struct CMSG_WORLD_BATTLE_GROUP_RANK_REQUEST {
    uint16_t length = 0, id = 3829;
};
struct CMSG_WORLD_BATTLE_GROUP_RANK_RETURN {
    uint16_t length = 0, id = 3830;
    std::vector<SWorldBattleRankInfo> ranks;
};
struct CMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST {
    uint16_t length = 0, id = 3831;
};
struct CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN {
    uint16_t length = 0, id = 3832;
    uint8_t recordFlag = 0;
    List32<WorldBattle_History_Data> records;
};
struct CMSG_SYNC_FORCE_INFO_REQUEST {
    uint16_t length = 0, id = 3833;
    uint64_t forceKey = 0;
};
struct CMSG_SYNC_FORCE_INFO_RETURN {
    uint16_t length = 0, id = 3834;
    uint64_t forceKey = 0, forceValue = 0;
};
struct CMSG_SYNC_FORCE_POWER_INFO_REQUEST {
    uint16_t length = 0, id = 3835;
    uint64_t playerId = 0;
    // 16 bits, as in the return, where the mask tells how much of the list is sent.
    uint16_t syncMask = 0;
};
struct CMSG_SYNC_FORCE_POWER_INFO_RETURN {
    uint16_t length = 0, id = 3836;
    // 63 is 1 + 2 + 4 + 8 + 16 + 32, the six lowest bits together. With another value, members
    // must not replace the list already held, or those not sent would be lost.
    uint16_t syncMask = 0; // 63: members is the whole list
    uint64_t nextUpdateTime = 0;
    std::vector<SForceMemberInfo> members;
};
struct CMSG_WORLD_BATTLE_ENTER_REQUEST {
    uint16_t length = 0, id = 3837;
};
struct CMSG_WORLD_BATTLE_EXIT_REQUEST {
    uint16_t length = 0, id = 3838;
};
struct CMSG_WORLD_BATTLEFIELD_SYS_INFO {
    uint16_t length = 0, id = 3839;
    uint8_t enterTimes = 0;
    uint32_t playerOfficialId = 0;
    uint64_t nextSignupTime = 0;
};
struct CMSG_WORLD_BATTLE_ENTER_VIEW_REQUEST {
    uint16_t length = 0, id = 3840;
};
struct CMSG_WORLD_BATTLE_ENTER_VIEW_RETURN {
    uint16_t length = 0, id = 3841;
    // The default permits watching, so a refusal has to be set explicitly.
    uint8_t result = 0; // 0: watching may begin
};
struct CMSG_WORLD_BATTLE_SERVER_OFFICIAL_REQUEST {
    uint16_t length = 0, id = 3842;
};
struct CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN {
    uint16_t length = 0, id = 3843;
    std::vector<WorldBattleServerOfficial> serverOfficials;
};
struct CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_REQUEST {
    uint16_t length = 0, id = 3844;
};
struct CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN {
    uint16_t length = 0, id = 3845;
    std::vector<WorldBattlePlayerOfficial> playerOfficials;
};
struct CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_REQUEST {
    uint16_t length = 0, id = 3846;
    uint32_t officialId = 0, serverId = 0;
    // The same message appoints and dismisses, told apart by this field; the default 0 does not
    // appoint.
    uint8_t appoint = 0;
    std::string officialText;
};
struct CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN {
    uint16_t length = 0, id = 3847;
    // Starts at 1, as in the player title return 3849, with resultDetail beside it for a closer
    // reason.
    uint8_t result = 1, resultDetail = 0;
    uint32_t officialId = 0, serverId = 0;
    uint64_t officialValue = 0;
    std::string officialText;
};
struct CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST {
    uint16_t length = 0, id = 3848;
    uint32_t officialId = 0, detailValue = 0;
    uint64_t playerId = 0;
    uint8_t appoint = 0, detailByte = 0;
    std::string detailText;
};
struct CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RETURN {
    uint16_t length = 0, id = 3849;
    uint8_t result = 1, resultDetail = 0;
    uint32_t officialId = 0;
    // Carries the end of the wait along with the player, so a title just vacated can show at once
    // until when it stays empty.
    uint64_t playerId = 0, cooldownEnd = 0;
    std::string officialText;
};
struct CMSG_WORLD_BATTLE_CENTER_FORCE_ID_REQUEST {
    uint16_t length = 0, id = 3850;
};
struct CMSG_WORLD_BATTLE_CENTER_FORCE_ID_RETURN {
    uint16_t length = 0, id = 3851;
    // Test this and not forceName to see whether there is a force.
    uint64_t forceId = 0; // 0: none
    std::string forceName;
};
struct CMSG_WORLD_BATTLE_DOMINION_RECORD_REQUEST {
    uint16_t length = 0, id = 3852;
    uint32_t dominionId = 0;
};
struct CMSG_WORLD_BATTLE_DOMINION_RECORD_RETURN {
    uint16_t length = 0, id = 3853;
    uint32_t dominionId = 0;
    // Each string is parsed on its own, so one broken record need not spoil the others; the list
    // as a whole is not a JSON array.
    std::vector<std::string> records; // a JSON object each
};
