/*
 * Defines the plain data that servers exchange about a battle: signing up, matching, scores and
 * ranks, then single changes to buildings, soldiers, traps, heroes and equipment. Each message
 * starts with a length of 0 and its own preset id, followed by its payload. Requests and their
 * answers are separate types with neighbouring ids, such as 21812 and 21813. A message without a
 * wire method has only its member declarations to describe its layout, so treat their order and
 * widths as part of the protocol. SignPlayerInfo and the sign-up request spell out their order
 * instead.
 */
#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Wars/EmperorWarElements.h"

// 21800-21850: the emperor war's battlefield, activity and changes in its cities, between servers

struct WorldBattleMatchInfo {
    uint64_t matchKeyA = 0, matchKeyB = 0;
};
// Two orders exist for the same player, and neither names the last four members. value3 is sent by
// the sign-up request itself, while text3, number2 and number4 have to be filled locally: after a
// read into a new object they are still empty or 0.
struct SignPlayerInfo { // a player who signs up; no message sends all of it
    uint64_t signId = 0, value1 = 0, value2 = 0;
    uint32_t number1 = 0;
    uint8_t byte1 = 0;
    std::string text1, text2;
    uint64_t value3 = 0;
    std::string text3;
    uint32_t number2 = 0, number4 = 0;
    // Has the method name that messages use for their own layout, so this is the order for a
    // player inside a list, as in 21817.
    void wire(auto& w) { w(signId, value1, value2, number1, byte1, text1, text2); }
    // Same seven members as wire, in another order. With signId 7, value1 1, value2 2, number1 3
    // and byte1 4, wire gives 7, 1, 2, 3, 4 and then the texts, while this gives 7, 3, 1, 2, the
    // texts and then 4. Mixing up the two shifts the fields after signId.
    void wireRequest(auto& w) { w(signId, number1, value1, value2, text1, text2, byte1); }
};
struct HeroInfoEntry {
    uint32_t number1 = 0;
    uint8_t byte1 = 0;
    uint32_t number2 = 0, number3 = 0, number4 = 0;
};

struct SMSG_WORLDBATTLEFIELD_LOAD_PLAYER {
    uint16_t length = 0, id = 21800;
    uint64_t value1 = 0;
};
struct SMSG_WORLDBATTLEFIELD_MIGRATE {
    uint16_t length = 0, id = 21801;
    struct MigrateRecord {
        std::string text1;
        uint16_t short1 = 0;
    };
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    std::vector<MigrateRecord> records;
    // Raw bytes of variable size. The length field is a uint16_t and cannot state more than 65535,
    // which bounds what one message can describe.
    std::vector<uint8_t> list1;
};
struct SMSG_WORLDBATTLEFIELD_RESULT {
    uint16_t length = 0, id = 21802;
    // Starting at 255 keeps a real result of 0 apart from an answer that nobody filled in.
    uint8_t result = 255; // 255: not set
};
struct SMSG_SYNC_WORLD_BATTLE_REWARD_MEMBER_INFO {
    uint16_t length = 0, id = 21803;
    KeepMap<uint64_t, uint8_t> memberRewards;
};
struct SMSG_SYNC_WORLD_BATTLE_ACTION_INFO {
    uint16_t length = 0, id = 21804;
    uint32_t number1 = 0;
    bool flag1 = false;
    uint64_t value1 = 0;
    uint32_t number2 = 0;
};
struct SMSG_SYNC_WORLD_BATTLE_MATCH_INFO {
    uint16_t length = 0, id = 21805;
    std::vector<WorldBattleMatchInfo> matches;
};
struct SMSG_WORLD_BATTLE_SIGNUP_REQUEST {
    uint16_t length = 0, id = 21806;
    SignPlayerInfo player;
    uint8_t signupValue = 0;
    // Written by hand because the player must go through wireRequest, and because value3 follows
    // signupValue on the wire although it is declared inside player. The header stays first, as in
    // the other messages.
    void wire(auto& w)
    {
        w(length, id);
        player.wireRequest(w);
        w(signupValue, player.value3);
    }
};
struct SMSG_WORLD_BATTLE_SIGNUP_RESPONSE {
    uint16_t length = 0, id = 21807;
    uint8_t signupResult = 0, signupValue = 0;
    uint64_t envelopeId = 0;
};
struct SMSG_WORLD_BATTLE_ACTION_INFO_REQUEST {
    uint16_t length = 0, id = 21808;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint64_t value2 = 0;
};
struct SMSG_WORLD_BATTLE_ACTION_INFO_RESPONSE {
    uint16_t length = 0, id = 21809;
    uint64_t value1 = 0;
    uint32_t number1 = 0, number2 = 0;
    bool flag1 = false;
    SWorldBattleGroupSimpInfo group;
};
struct SMSG_WORLD_BATTLE_ACTION_DETAIL_INFO_REQUEST {
    uint16_t length = 0, id = 21810;
    uint64_t envelopeId = 0;
    // The answer has an envelopeId but no number, so a caller that still needs the number
    // afterwards must keep it.
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLD_BATTLE_ACTION_DETAIL_INFO_RESPONSE {
    uint16_t length = 0, id = 21811;
    uint64_t envelopeId = 0;
    int32_t personalRank = 0, groupRank = 0;
    // The gaps are unsigned while ranks and scores are signed. Subtract the smaller score from the
    // larger one: 40 - 50 stored here would wrap to a huge value instead of -10.
    uint64_t personalGap = 0, groupGap = 0;
    int64_t personalScore = 0, groupScore = 0;
    std::vector<NumberValue64> personalSources, groupSources;
};
struct SMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST {
    uint16_t length = 0, id = 21812;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLD_BATTLE_PLAYER_RANK_RESPONSE {
    uint16_t length = 0, id = 21813;
    uint64_t envelopeId = 0;
    std::vector<SWorldBattleRankInfo> ranks;
};
struct SMSG_WORLD_BATTLE_GROUP_RANK_REQUEST {
    uint16_t length = 0, id = 21814;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLD_BATTLE_GROUP_RANK_RESPONSE {
    uint16_t length = 0, id = 21815;
    uint64_t envelopeId = 0;
    std::vector<SWorldBattleRankInfo> ranks;
};
struct SMSG_WORLD_BATTLE_SIGN_INFO_UPDATE_REQUEST {
    uint16_t length = 0, id = 21816;
    std::vector<uint64_t> list1;
};
struct SMSG_WORLD_BATTLE_SIGN_INFO_UPDATE_RESPONSE {
    uint16_t length = 0, id = 21817;
    // These entries carry no value3, text3, number2 or number4. Copying a received entry whole
    // over a stored player would therefore reset those members to their defaults.
    std::vector<SignPlayerInfo> signPlayers;
};
struct SMSG_WORLD_BATTLE_UPDATE_LEAGUE_ID {
    uint16_t length = 0, id = 21818;
    uint64_t value1 = 0, value2 = 0;
};
struct SMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST {
    uint16_t length = 0, id = 21819;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLD_BATTLE_OVERLORD_RECORD_RESPONSE {
    uint16_t length = 0, id = 21820;
    uint64_t envelopeId = 0;
    uint8_t recordFlag = 0;
    List32<WorldBattle_History_Data> records;
};
struct SMSG_WORLDBATTLEFIELD_MAIN_DEFENSE_LOSS {
    uint16_t length = 0, id = 21821;
    uint64_t value1 = 0, value2 = 0;
    // Three maps of the same type stand side by side, so the compiler cannot notice when two are
    // swapped. Only their position tells them apart.
    KeepMap<int32_t, int64_t> map1, map2, map3;
    KeepMap<uint32_t, uint32_t> map4;
    uint8_t byte1 = 0;
    uint32_t number1 = 0;
    uint8_t byte2 = 0;
    std::vector<uint32_t> list1;
};
struct SMSG_WORLDBATTLEFIELD_CHANGE_ATTRBUTE {
    uint16_t length = 0, id = 21822;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    std::vector<NumberValue64> attributes;
};
struct SMSG_WORLDBATTLEFIELD_CHANGE_EXTRA_ATTRBUTE {
    uint16_t length = 0, id = 21823;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint64_t value2 = 0;
};
struct SMSG_SYNC_WORLD_BATTLE_ACTION_PLAYER_REWARD {
    uint16_t length = 0, id = 21824;
    uint64_t value1 = 0;
    std::vector<uint8_t> list1;
};
struct SMSG_WORLDBATTLEFIELD_BUILDING_BUILD {
    uint16_t length = 0, id = 21825;
    uint64_t value1 = 0;
    // Building takes two 16-bit values, whereas the upgrade and the removal below take one, so the
    // three payloads are not interchangeable.
    uint16_t short1 = 0, short2 = 0;
};
struct SMSG_WORLDBATTLEFIELD_BUILDING_UPGRADE {
    uint16_t length = 0, id = 21826;
    uint64_t value1 = 0;
    uint16_t short1 = 0;
};
struct SMSG_WORLDBATTLEFIELD_BUILDING_REMOVE {
    uint16_t length = 0, id = 21827;
    uint64_t value1 = 0;
    uint16_t short1 = 0;
};
struct SMSG_WORLDBATTLEFIELD_CHANGE_SOLDIER {
    uint16_t length = 0, id = 21828;
    uint64_t value1 = 0;
    KeepMap<int32_t, int64_t> map1;
};
struct SMSG_WORLDBATTLEFIELD_CHANGE_TRAP {
    uint16_t length = 0, id = 21829;
    uint64_t value1 = 0;
    uint32_t number1 = 0, number2 = 0;
};
struct SMSG_WORLDBATTLEFIELD_TRAP_DESTROY_REQUEST {
    uint16_t length = 0, id = 21830;
    uint64_t value1 = 0;
    // The answer 21831 has exactly the same members as this request, so only the id tells the two
    // directions apart.
    uint32_t number1 = 0, number2 = 0;
};
struct SMSG_WORLDBATTLEFIELD_TRAP_DESTROY_RESPONSE {
    uint16_t length = 0, id = 21831;
    uint64_t value1 = 0;
    uint32_t number1 = 0, number2 = 0;
};
struct SMSG_WORLDBATTLEFIELD_SOLDIER_DISMISS_REQUEST {
    uint16_t length = 0, id = 21832;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint64_t value2 = 0;
};
struct SMSG_WORLDBATTLEFIELD_SOLDIER_DISMISS_RESPONSE {
    uint16_t length = 0, id = 21833;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    // Mirrors the request 21832 member for member. There is no separate status field to report a
    // refusal.
    uint64_t value2 = 0;
};
struct SMSG_WORLDBATTLEFIELD_SYN_HERO_INFO {
    uint16_t length = 0, id = 21834;
    uint64_t value1 = 0;
    List32<HeroInfoEntry> heroes;
};
struct SMSG_WORLDBATTLEFIELD_CHANGE_LORD_SKILL {
    uint16_t length = 0, id = 21835;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint64_t value2 = 0;
    uint32_t number2 = 0, number3 = 0;
};
struct SMSG_WORLDBATTLEFIELD_CHANGE_EQUIP_INDEX {
    uint16_t length = 0, id = 21836;
    uint64_t value1 = 0;
    uint8_t byte1 = 0;
    uint32_t number1 = 0;
};
struct SMSG_WORLDBATTLEFIELD_CHANGE_EQUIP_GEM {
    uint16_t length = 0, id = 21837;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
    uint8_t byte1 = 0;
    uint32_t number2 = 0;
};
struct SMSG_WORLDBATTLEFIELD_ADD_EQUIP {
    uint16_t length = 0, id = 21838;
    uint64_t value1 = 0;
    uint32_t number1 = 0, number2 = 0;
};
struct SMSG_WORLDBATTLEFIELD_ADD_HERO_QUEUE {
    uint16_t length = 0, id = 21839;
    uint64_t value1 = 0;
    uint32_t number1 = 0, number2 = 0;
    std::vector<std::pair<uint32_t, uint32_t>> list1;
};
struct SMSG_WORLDBATTLEFIELD_DELETE_HERO_QUEUE {
    uint16_t length = 0, id = 21840;
    uint64_t value1 = 0;
    uint32_t number1 = 0;
};
struct SMSG_WORLDBATTLEFIELD_UPDATE_DEFEND_QUEUE {
    uint16_t length = 0, id = 21841;
    uint64_t value1 = 0;
    // A key can be present with an empty vector, which is not the same as the key being absent.
    // Keep the two cases apart when filling the map.
    KeepMap<uint32_t, std::vector<uint32_t>> map1;
};
struct SMSG_WORLDBATTLEFIELD_CHANGE_EFFECT_INFO {
    uint16_t length = 0, id = 21842;
    uint64_t value1 = 0;
    std::vector<uint32_t> list1, list2;
    // The values are signed, so a change can be negative, while the keys are unsigned. std::map
    // keeps one value per key and walks the keys in ascending order.
    std::map<uint32_t, int32_t> map1, map2;
};
struct SMSG_WORLDBATTLEFIELD_PACKAGE_SET {
    uint16_t length = 0, id = 21843;
    uint64_t value1 = 0;
    uint8_t byte1 = 0;
    // Eight numbers of one type follow each other here, and a swapped pair would still compile.
    // Fill them by name rather than by position.
    uint32_t number1 = 0, number2 = 0, number3 = 0, number4 = 0;
    uint32_t number5 = 0, number6 = 0, number7 = 0, number8 = 0;
};
struct SMSG_SYNC_WORLD_BATTLE_ACTION_RANK {
    uint16_t length = 0, id = 21844;
    using Ranks = std::vector<std::pair<uint64_t, int32_t>>;
    uint32_t number1 = 0;
    // The rule is a template argument and so a fixed part of the type. With Append, a key that
    // comes twice adds to its list instead of replacing it: key 3 with (10, 5) and again key 3
    // with (11, 4) ends as one list of both pairs.
    Ruled<std::map<int32_t, Ranks>, ListRule{.repeat = RepeatedKey::Append}> map1;
    // A flat list of the same pairs, without the grouping by key that map1 has.
    Ranks list1;
};
struct SMSG_SYNC_WORLD_BATTLE_ACTION_MARK {
    uint16_t length = 0, id = 21845;
    uint32_t number1 = 0, number2 = 0;
    uint64_t value1 = 0, value2 = 0, value3 = 0, value4 = 0, value5 = 0;
    std::string text1, text2;
};
struct SMSG_WORLDBATTLEFIELD_ENTER_CHECK_REQUEST {
    uint16_t length = 0, id = 21846;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLDBATTLEFIELD_ENTER_CHECK_RETURN {
    uint16_t length = 0, id = 21847;
    // This single value is the whole payload: there is no result code beside it, unlike the result
    // in 21802.
    uint64_t value1 = 0;
};
struct SMSG_WORLDBATTLEFIELD_EXIT_REQUEST {
    uint16_t length = 0, id = 21848;
    uint64_t envelopeId = 0;
    uint32_t envelopeNumber = 0;
};
struct SMSG_WORLDBATTLEFIELD_EXIT_RETURN {
    uint16_t length = 0, id = 21849;
    uint64_t value1 = 0;
};
struct SMSG_WORLD_BATTLE_UPDATE_POWER_PLAYER {
    uint16_t length = 0, id = 21850;
    uint64_t value1 = 0;
    KeepMap<uint64_t, uint32_t> map1;
};
