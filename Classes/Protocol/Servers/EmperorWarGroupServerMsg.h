/*
 * Runs the emperor war between servers: signing up, forming and leading groups, appointing
 * officials, and moving armies and dominions. Many requests open with envelopeId and
 * envelopeNumber, and their returns repeat one or both, so an answer can be matched to its
 * question. Shared types such as SignPlayerInfo and the group and official structs come in through
 * the include. Three messages have their own wire method, because they send parts of those types
 * or send them in another order.
 */
#pragma once
#include "Protocol/Servers/EmperorWarServerMsg.h"

// 21851-21902: the emperor war's ranks, officials, groups, dominions and armies, between servers

struct SWorldActivityMemberInfo {
    uint64_t memberId = 0;
    uint32_t value1 = 0;
    std::string text1;
    uint64_t value2 = 0;
    uint32_t value3 = 0, value4 = 0, value5 = 0;
};

struct SMSG_WORLD_BATTLEFIELD_SELF_RANK_REQUEST {
    uint16_t length = 0, id = 21851;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLD_BATTLEFIELD_SELF_RANK_RETURN {
    uint16_t length = 0, id = 21852;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0, selfRank = 0;
    uint64_t value1 = 0, value2 = 0;
};
struct SMSG_WORLD_ACTIVITY_STAGE_START {
    uint16_t length = 0, id = 21853;
    uint64_t value1 = 0, value2 = 0;
    // The three maps have separate keys, so a key found here need not be in textsA or textsB; look
    // each one up before use.
    KeepMap<uint64_t, std::vector<SWorldActivityMemberInfo>> stageMembers;
    KeepMap<uint64_t, std::string> textsA, textsB;
};
struct SMSG_MARKET_SUPPORT_RESOURCE {
    uint16_t length = 0, id = 21854;
    uint64_t value1 = 0, value2 = 0;
    uint16_t short1 = 0;
    uint32_t number1 = 0, number2 = 0;
    // A list of pairs keeps order and repeats: (3, 100) and (3, 50) stay two entries, where a map
    // would hold one.
    std::vector<std::pair<uint32_t, uint32_t>> resourcePairs;
};
struct SMSG_SUPPORT_ADD_RESOURCE {
    uint16_t length = 0, id = 21855;
    uint64_t value1 = 0;
    std::vector<std::pair<uint32_t, uint32_t>> resourcePairs;
};
struct SMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_REQUEST {
    uint16_t length = 0, id = 21856;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0, officialId = 0, serverId = 0;
    uint8_t appoint = 0;
    std::string officialText;
};
struct SMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RESPONSE {
    uint16_t length = 0, id = 21857;
    uint64_t envelopeId = 0;
    // Starts at 1 with resultDetail at 0, so a response left unfilled does not report 0; the
    // player form 21859 starts its byte1 the same way.
    uint8_t result = 1, resultDetail = 0;
    uint32_t officialId = 0, serverId = 0;
    uint64_t officialValue = 0;
    std::string officialText;
};
struct SMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST {
    uint16_t length = 0, id = 21858;
    uint64_t value1 = 0, value2 = 0;
    uint32_t number1 = 0, number2 = 0, number3 = 0;
    uint8_t byte1 = 0, byte2 = 0;
    std::string text1;
};
struct SMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RESPONSE {
    uint16_t length = 0, id = 21859;
    uint8_t byte1 = 1, byte2 = 0, byte3 = 0;
    uint32_t number1 = 0;
    uint64_t value1 = 0, value2 = 0, value3 = 0;
    std::string text1;
};
// Brings a single changed official, while 21874 brings the lists of servers and players together.
struct SMSG_WORLD_BATTLE_UPDATE_SERVER_OFFICIAL {
    uint16_t length = 0, id = 21860;
    WorldBattleServerOfficial official;
};
struct SMSG_WORLD_BATTLE_UPDATE_PLAYER_OFFICIAL {
    uint16_t length = 0, id = 21861;
    WorldBattlePlayerOfficial official;
};
struct SMSG_WORLD_BATTLE_UPDATE_SIGNUP_POWER {
    uint16_t length = 0, id = 21862;
    uint64_t value1 = 0, value2 = 0, value3 = 0;
};
struct SMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST {
    uint16_t length = 0, id = 21863;
    SignPlayerInfo signInfo;
    void wire(auto& w)
    {
        // The header goes first by hand, since a message with its own wire has to name length and
        // id itself.
        w(length, id);
        signInfo.wireRequest(w);
        // These four follow the common part that wireRequest handles. The join request 21865 stops
        // after number2, so number4 is not part of it.
        w(signInfo.value3, signInfo.text3, signInfo.number2, signInfo.number4);
    }
};
struct SMSG_WORLD_BATTLE_NEW_SIGN_UP_RETURN {
    uint16_t length = 0, id = 21864;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint8_t result = 0; // 1: signed up
    SWorldBattleGroupSimpInfo ownGroup;
    void wire(auto& w) // the leader's name comes last here
    {
        auto& g = ownGroup;
        w(length, id, envelopeId, envelopeNumber, result);
        // The group goes field by field, not whole as in 21866. A field added to the group type
        // therefore does not reach this message until it is named here, and the order has to stay
        // as it is for both ends.
        w(g.groupId, g.leaderId, g.serverId, g.memberCount, g.flagId, g.power, g.groupName, g.shortName,
          g.leaderName);
    }
};
struct SMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST {
    uint16_t length = 0, id = 21865;
    uint64_t groupId = 0;
    SignPlayerInfo signInfo;
    void wire(auto& w)
    {
        // groupId stands ahead of the player's data, as a join has to name an existing group;
        // signing up in 21863 has none to name.
        w(length, id, groupId);
        signInfo.wireRequest(w);
        w(signInfo.value3, signInfo.text3, signInfo.number2);
    }
};
struct SMSG_WORLD_BATTLE_JOIN_GROUP_RETURN {
    uint16_t length = 0, id = 21866;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    // The opposite of 21864, where 1 is the good result. Both defaults mean failure, so a return
    // left unfilled does not claim success.
    uint8_t result = 1; // 0: joined
    SWorldBattleGroupSimpInfo ownGroup;
};
// authority is the new right of playerId inside groupId; the return repeats it, so the asker need
// not remember what was set.
struct SMSG_WORLD_BATTLE_SET_POWER_REQUEST {
    uint16_t length = 0, id = 21867;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint64_t groupId = 0, playerId = 0;
    uint32_t authority = 0;
};
struct SMSG_WORLD_BATTLE_SET_POWER_RETURN {
    uint16_t length = 0, id = 21868;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint8_t result = 1;
    // The return puts playerId before groupId, the request the other way round. Both are 64-bit,
    // so the compiler does not notice a swap: group 7 and player 9 go out as 7, 9 and come back as
    // 9, 7.
    uint64_t playerId = 0;
    uint32_t authority = 0;
    uint64_t groupId = 0;
};
struct SMSG_WORLD_BATTLE_KICK_MEMBER_REQUEST {
    uint16_t length = 0, id = 21869;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint64_t groupId = 0, playerId = 0;
};
struct SMSG_WORLD_BATTLE_KICK_MEMBER_RETURN {
    uint16_t length = 0, id = 21870;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint8_t result = 1;
    // Again in the reverse order of its request 21869.
    uint64_t playerId = 0, groupId = 0;
};
struct SMSG_WORLD_BATTLE_LEAVE_GROUP_REQUEST {
    uint16_t length = 0, id = 21871;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint64_t groupId = 0;
};
struct SMSG_WORLD_BATTLE_LEAVE_GROUP_RETURN {
    uint16_t length = 0, id = 21872;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint8_t result = 1;
    uint64_t groupId = 0;
};
// Carries no result and no envelopeNumber: it is a notice and not the answer to a request.
struct SMSG_WORLD_BATTLEFIELD_SYNC_BE_KICKED {
    uint16_t length = 0, id = 21873;
    uint64_t envelopeId = 0, groupId = 0;
};
struct SMSG_WORLD_BATTLE_SYNC_OFFICIAL_INFO {
    uint16_t length = 0, id = 21874;
    std::vector<WorldBattleServerOfficial> serverOfficials;
    std::vector<WorldBattlePlayerOfficial> playerOfficials;
};
struct SMSG_WORLD_BATTLE_UPDATE_OFFICIAL_SERVER_ID {
    uint16_t length = 0, id = 21875;
    uint64_t value1 = 0;
    uint32_t serverId = 0;
};
struct SMSG_WORLD_BATTLE_GROUP_MEMBER_REQUEST {
    uint16_t length = 0, id = 21876;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint64_t groupId = 0;
};
struct SMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN {
    uint16_t length = 0, id = 21877;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    uint64_t groupId = 0;
    // groupId comes ahead of the members, so an empty list still tells which group it is for.
    std::vector<SWorldBattleGroupMemberInfo> members;
};
struct SMSG_WORLD_BATTLE_GROUP_INFO_REQUEST {
    uint16_t length = 0, id = 21878;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
// Brings a list of groups, while 21881 brings the asker's own; both are asked for with nothing but
// the envelope pair.
struct SMSG_WORLD_BATTLE_GROUP_INFO_RETURN {
    uint16_t length = 0, id = 21879;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    std::vector<SWorldBattleGroupSimpInfo> groups;
};
struct SMSG_WORLD_BATTLEFIELD_SELF_GROUP_REQUEST {
    uint16_t length = 0, id = 21880;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLD_BATTLEFIELD_SELF_GROUP_RETURN {
    uint16_t length = 0, id = 21881;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    // There is no result byte, so a player without a group has to be recognised from the contents
    // of ownGroup.
    SWorldBattleGroupSimpInfo ownGroup;
};
struct SMSG_WORLD_BATTLE_ENTER_VIEW_REQUEST {
    uint16_t length = 0, id = 21882;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLD_BATTLE_ENTER_VIEW_RETURN {
    uint16_t length = 0, id = 21883;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
    // Starts at 0, unlike the group returns from 21866 to 21872, which start at 1.
    uint8_t result = 0;
};
struct SMSG_WORLDBATTLE_BROADCAST_CLIENT {
    uint16_t length = 0, id = 21884;
    std::vector<uint64_t> ids;
};
struct SMSG_WORLD_BATTLE_ADD_CITY_FIRE_CD {
    uint16_t length = 0, id = 21885;
    uint64_t value1 = 0;
};
struct SMSG_WORLD_BATTLE_CENTER_FORCE_ID_REQUEST {
    uint16_t length = 0, id = 21886;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
// Returns envelopeId without envelopeNumber, so an asker that needs the number has to keep it.
struct SMSG_WORLD_BATTLE_CENTER_FORCE_ID_RESPONSE {
    uint16_t length = 0, id = 21887;
    uint64_t envelopeId = 0, forceId = 0;
    std::string forceName;
};
struct SMSG_SYNC_FORCE_POWER_INFO_REQUEST {
    uint16_t length = 0, id = 21888;
    uint64_t value1 = 0;
};
struct SMSG_WORLD_BATTLE_FIELD_ALL_DOMINION_BATTLE_REQUEST {
    uint16_t length = 0, id = 21889;
    uint64_t value1 = 0;
};
struct SMSG_KICK_DOMINION_DEFEND_HERO {
    uint16_t length = 0, id = 21890;
    uint64_t envelopeId = 0;
    uint32_t number1 = 0;
    uint64_t value1 = 0;
    uint16_t short1 = 0;
};
// Has no 32-bit number1 between the ids, unlike the kick of a dominion's defending hero in 21890.
struct SMSG_KICK_DEFEND_ARMY {
    uint16_t length = 0, id = 21891;
    uint64_t envelopeId = 0, value1 = 0;
    uint16_t short1 = 0;
};
struct SMSG_KICK_BUILDUP_ARMY {
    uint16_t length = 0, id = 21892;
    uint64_t envelopeId = 0, value1 = 0, value2 = 0;
};
struct SMSG_WORLD_BATTLE_DOMINION_RECORD_REQUEST {
    uint16_t length = 0, id = 21893;
    // Comes before the envelope pair here, while the group requests put the pair first, so code
    // that expects the pair right after the header does not fit.
    uint32_t dominionId = 0;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLD_BATTLE_FIELD_GET_BATTLE_INFO_REQUEST {
    uint16_t length = 0, id = 21894;
    uint64_t value1 = 0;
    uint16_t short1 = 0;
    uint32_t number1 = 0;
    uint64_t value2 = 0, value3 = 0;
    KeepMap<int32_t, int64_t> valueMap;
};
// Matches the request 21894 up to value3. Then number2 comes before valueMap, so the two layouts
// part there and the answer cannot be read with the request's struct.
struct SMSG_WORLD_BATTLE_FIELD_GET_BATTLE_INFO_RESPONSE {
    uint16_t length = 0, id = 21895;
    uint64_t value1 = 0;
    uint16_t short1 = 0;
    uint32_t number1 = 0;
    uint64_t value2 = 0, value3 = 0;
    uint32_t number2 = 0;
    KeepMap<int32_t, int64_t> valueMap;
    uint64_t value4 = 0;
    uint8_t byte1 = 0, byte2 = 0;
    uint32_t number3 = 0, number4 = 0;
    uint64_t value5 = 0;
    uint32_t number5 = 0;
    uint16_t short2 = 0;
    uint64_t value6 = 0;
    uint32_t number6 = 0;
    uint16_t short3 = 0, short4 = 0;
    uint64_t value7 = 0;
    // A list and not a map, so the same 64-bit value may occur twice and the order is kept.
    std::vector<std::pair<uint64_t, uint16_t>> pairList;
    uint32_t number7 = 0;
    uint64_t value8 = 0, value9 = 0;
    uint32_t number8 = 0;
};
struct SMSG_WORLD_BATTLE_FIELD_OCCUPY_DOMINION {
    uint16_t length = 0, id = 21896;
    uint32_t number1 = 0;
    uint64_t value1 = 0;
    std::string text1;
};
struct SMSG_WORLD_BATTLE_SYNC_DOMINION_DEFEND_VERSION {
    uint16_t length = 0, id = 21897;
    uint64_t envelopeId = 0;
    uint32_t number1 = 0, number2 = 0;
};
struct SMSG_WORLD_GET_DEFEND_INFO_BY_PLAYERID {
    uint16_t length = 0, id = 21898;
    uint64_t value1 = 0, value2 = 0;
    uint16_t short1 = 0;
    uint32_t number1 = 0;
};
struct SMSG_QUERY_NAME_INFO {
    uint16_t length = 0, id = 21899;
    uint64_t value1 = 0, value2 = 0;
    uint32_t number1 = 0;
};
struct SMSG_WORLDBATTLEFIELD_EXPDITION {
    uint16_t length = 0, id = 21900;
    uint64_t value1 = 0;
    uint16_t short1 = 0;
    KeepMap<int32_t, int64_t> valueMap;
};
// The same layout as 21902; the id alone says whether soldierMap tells of an overflow or of a
// finished cure.
struct SMSG_WORLDBATTLEFIELD_SYNC_SOLDIER_OVERFLOW {
    uint16_t length = 0, id = 21901;
    uint64_t value1 = 0;
    // Keys and values are signed, so the type itself does not rule out negative ones.
    KeepMap<int32_t, int64_t> soldierMap;
};
struct SMSG_WORLDBATTLEFIELD_SOLDIER_CURE_OVER {
    uint16_t length = 0, id = 21902;
    uint64_t value1 = 0;
    KeepMap<int32_t, int64_t> soldierMap;
};
