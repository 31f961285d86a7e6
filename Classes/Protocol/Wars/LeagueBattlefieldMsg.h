/*
 * Describes the messages for signing up to, watching, entering and being rewarded for two league
 * wars. Most are plain records whose fields pass in the order of their declaration, so moving a
 * field changes the bytes. Sign-up and reward messages serve both wars and tell them apart by
 * warType. Who holds the cities comes as a list of forces in 1861 and 1870.
 */
#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Map/BattleMapElements.h"

// 1850-1871: the leagues' battlefield event and the buff war (war types 0 and 1)

struct LeagueForceBattleMap { // who holds a city of the battlefield
    // Test this for an unheld city, not the names or the banner.
    uint64_t leagueId = 0;    // 0: nobody
    uint32_t bannerId = 0;
    std::string leagueName, shortName;
    uint32_t dominionId = 0;
};
// When a tier comes more than once, its rewards are added to the earlier ones: tier 1 sent twice
// with one reward each ends as one entry with two options.
template <class Tier>
using LeagueRewardOptions = // by reward tier
    Ruled<std::map<Tier, std::vector<NumberValue>>, ListRule{.repeat = RepeatedKey::Append}>;

struct CMSG_SYS_LEAGUE_BATTLEFIELD_INFO {
    uint16_t length = 0, id = 1850;
    uint8_t enterTimes = 0;
};
struct CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW {
    uint16_t length = 0, id = 1851;
};
struct CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN {
    uint16_t length = 0, id = 1852;
    // The default 0 already counts as not ranked, so a record that has not been filled shows no
    // false place.
    int32_t leagueRank = 0, personalRank = 0; // below 1: not ranked
    int64_t leagueScoreGap = 0, personalScoreGap = 0, leagueScore = 0, personalScore = 0;
    uint64_t extraValue = 0;
    bool matched = false, rewardClaimable = false, conditionMet = false;
    std::vector<NumberValue64> leagueScoreSources, personalScoreSources;
    // Test the bits singly, as both can be set: 3 means signed up for both wars, 2 for the buff
    // war alone.
    uint8_t signUpFlags = 0; // bit 0: for the battlefield, bit 1: for the buff war
};
struct CMSG_QUERY_LEAGUE_BATTLEFIELD_ACTION {
    uint16_t length = 0, id = 1853;
};
struct CMSG_LEAGUE_BATTLEFIELD_SIGNUP_REQUEST {
    uint16_t length = 0, id = 1854;
    uint8_t signUp = 0; // 0: cancel
    uint16_t warType = 0;
};
struct CMSG_LEAGUE_BATTLEFIELD_SIGNUP_RETURN {
    uint16_t length = 0, id = 1855;
    uint8_t signUp = 0;
    uint16_t warType = 0;
};
struct CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_REQUEST {
    uint16_t length = 0, id = 1856;
};
struct CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_RETURN {
    uint16_t length = 0, id = 1857;
    // These rows pass without their bannerId, which only 1863 sends along.
    std::vector<SBattleMapActivityInfo> leagueRanks, personalRanks;
};
struct CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST {
    uint16_t length = 0, id = 1858;
};
struct CMSG_EXIT_LEAGUE_BATTLEFIELD_REQUEST {
    uint16_t length = 0, id = 1859;
};
struct CMSG_LEAGUE_BATTLEFIELD_FORCE_REQUEST {
    uint16_t length = 0, id = 1860;
};
struct CMSG_LEAGUE_BATTLEFIELD_FORCE_RETURN {
    uint16_t length = 0, id = 1861;
    std::vector<LeagueForceBattleMap> forces;
};
struct CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_REQUEST {
    uint16_t length = 0, id = 1862;
};
struct CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_RETURN {
    uint16_t length = 0, id = 1863;
    std::vector<SBattleMapActivityInfo> leaguePoints;
    // Names the fields itself, so a field added to this record must be added here as well. The
    // count goes ahead of the rows because a reader needs it to know how many follow. Each row is
    // followed directly by its bannerId, not by a separate list of banners at the end.
    void wire(auto& w) // these rows have a banner
    {
        w(length, id);
        w.count(leaguePoints);
        w.each(leaguePoints, [&](auto& row) { w(row, row.bannerId); });
    }
};
struct CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION { // durations in seconds
    uint16_t length = 0, id = 1864;
    uint32_t actionId = 0;
    uint64_t beginTime = 0, endTime = 0;
    int32_t battlePhaseTime = 0, claimTime = 0;
    uint64_t roundEndTime = 0;
    int32_t matchTime = 0, roundCount = 0, roundGap = 0, roundTime = 0;
};
struct CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_REQUEST {
    uint16_t length = 0, id = 1865;
};
struct CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_RETURN {
    uint16_t length = 0, id = 1866;
    LeagueRewardOptions<uint8_t> leagueRewardOptions, otherRewardOptions;
};
struct CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST {
    uint16_t length = 0, id = 1867;
    // The options to choose from are those of 1866; a uint8_t can name none above 255.
    List1000<uint8_t> rewardChoices; // an option for each tier
    uint32_t warType = 0;
};
struct CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN {
    uint16_t length = 0, id = 1868;
    // Starts as a failure, so only a reply that says 0 counts as success.
    uint8_t result = 1; // 0: success
    uint32_t warType = 0;
};
struct CMSG_LEAGUE_BATTLEFIELD_MAPINFO_REQUEST {
    uint16_t length = 0, id = 1869;
};
struct CMSG_LEAGUE_BATTLEFIELD_MAPINFO_RESPONSE {
    uint16_t length = 0, id = 1870;
    std::vector<LeagueForceBattleMap> forces;
    KeepMap<uint64_t, SignLeagueInfo> signedLeagues;
};
struct CMSG_LEAGUE_BATTLE_FIELD_DOMINION_OCCUPY {
    uint16_t length = 0, id = 1871;
    // Names the dominion but not its holder, who has to be looked up in a list of forces.
    uint32_t dominionId = 0;
};
