/*
 * Lays out the packets for founding, finding, joining and running a league, each a struct that
 * starts with length and id. Many are plain requests or answers, while those that carry an
 * SLeagueInfo have a wire function that chooses which blocks of it travel. Single values of a
 * league change through pairs of an attribute type and a number or a string. Lists of leagues and
 * members are not always sent record by record: some fields follow in later passes over the same
 * list, so the order of the passes is part of the layout.
 */
#pragma once
#include "Protocol/League/LeagueElements.h"

#include <numeric>

// 1700-1773 without 1751-1759 (LeagueTechMsg.h): leagues, their members, values and battles

struct SLeagueBattleRecordInfo {
    // His own league has won when the two flags differ: 1 and 0 is an attack on it that failed, 0
    // and 1 an attack of its own that succeeded. With 1 and 1 it was attacked and lost.
    uint8_t battleSide = 0, winFlag = 0; // 1: the first league, his own, was attacked; 1: who attacked won
    uint32_t battleTime = 0;
    std::string firstLeagueName, secondLeagueName;
};
struct SLeagueBossAction {
    uint32_t bossId = 0;
    uint64_t beginTime = 0, endTime = 0;
    // One round lasts the sum of both, so 3,600 and 7,200 repeat every 10,800. Both start as 0,
    // and a remainder by their sum needs a check for that first.
    uint32_t openDuration = 0, closedDuration = 0; // by turns
};

struct CMSG_CREATE_LEAGUE {
    uint16_t length = 0, id = 1700;
    std::string leagueName, declaration;
};
struct CMSG_QUERY_LEAGUE {
    uint16_t length = 0, id = 1702;
    std::string searchText;
    uint8_t language = 0;
};
struct CMSG_RESP_LEAGUE_INFO_LIST {
    uint16_t length = 0, id = 1703;
    uint8_t lastPage = 0;
    std::vector<SLeagueInfo> leagues;
    // For leagues A and B the order is: count, A's core and join block, B's core and join block,
    // count, A's advisers, B's advisers, A's attrValue3, B's attrValue3. wirePublic can't be used
    // here, since it puts the advisers straight behind each league.
    void wire(auto& w) // column by column, the count twice
    {
        w(length, id, lastPage);
        w.count(leagues);
        // The comma operator runs its left side first, so the core block is sure to come before
        // the join block.
        w.each(leagues, [&](auto& league) { league.wireCore(w), league.wireJoin(w); });
        w.count(leagues);
        w.each(leagues, [&](auto& league) { w(league.advisers); });
        w.each(leagues, [&](auto& league) { w(league.attrValue3); });
    }
};
struct CMSG_QUERY_LEAGUE_PAGE {
    uint16_t length = 0, id = 1704;
    // Differs from CMSG_QUERY_LEAGUE_BATTLE_RECORD, where the first page is 0.
    uint16_t pageIndex = 0; // from 1
};
struct CMSG_APPLY_ENTER_LEAGUE {
    uint16_t length = 0, id = 1705;
    uint64_t leagueId = 0;
    std::string applyText;
};
struct CMSG_UNAPPLY_ENTER_LEAGUE {
    uint16_t length = 0, id = 1706;
    uint64_t leagueId = 0;
};
struct CMSG_APPLY_ENTER_LEAGUE_FAST {
    uint16_t length = 0, id = 1707;
};
struct CMSG_APPLY_ENTER_LEAGUE_FAST_RETURN {
    uint16_t length = 0, id = 1708;
    uint64_t leagueId = 0;
    uint8_t result = 0; // 1: no league was joined
};
struct CMSG_MODIFY_LEAGUE_NUMBER_VALUE {
    uint16_t length = 0, id = 1709;
    // Starts as 0, which is no value of the enum, so it has to be set before sending.
    ELeagueAttrType attrType{};
    // Wide enough for every number in SLeagueInfo, but many of the fields are narrower: 70,000
    // stored into the 16 bits of joinLevelLimit would become 4,464.
    uint64_t numberValue = 0;
};
struct CMSG_MODIFY_LEAGUE_STRING_VALUE {
    uint16_t length = 0, id = 1710;
    ELeagueAttrType attrType{};
    std::string stringValue;
};
// The league's counterpart to CMSG_MODIFY_LEAGUE_NUMBER_VALUE with the same layout. The texts,
// such as the name or the notice, come in CMSG_SYNC_LEAGUE_STRING_VALUE instead.
struct CMSG_SYNC_LEAGUE_NUMBER_VALUE {
    uint16_t length = 0, id = 1711;
    ELeagueAttrType attrType{};
    uint64_t numberValue = 0;
};
struct CMSG_SYNC_LEAGUE_STRING_VALUE {
    uint16_t length = 0, id = 1712;
    ELeagueAttrType attrType{};
    std::string stringValue;
};
struct CMSG_SYNC_OWNER_LEAGUE_INFO {
    uint16_t length = 0, id = 1713;
    SLeagueInfo league;
    void wire(auto& w)
    {
        w(length, id);
        league.wirePublic(w);
    }
};
struct CMSG_INVITE_ENTER_LEAGUE {
    uint16_t length = 0, id = 1714;
    uint64_t playerId = 0;
};
struct CMSG_SYNC_LEAGUE_MEMBER_NEW { // added or changed
    uint16_t length = 0, id = 1715;
    SLeagueMemberInfo member;
};
struct CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW {
    uint16_t length = 0, id = 1717;
    SLeagueInfo league;
    std::vector<SLeagueMemberInfo> members;
    void wire(auto& w) // the members' battles and portraits follow behind the league
    {
        w(length, id);
        league.wireCore(w);
        // None of the blocks in SLeagueInfo includes this value, nor attrValue19 and attrValue20
        // below. A league taken from wirePublic has them at their defaults, so it should not
        // replace the one filled here.
        w(league.protectPermission);
        w.count(members);
        w.each(members, [&](auto& member) { member.wireMember(w); });
        league.wireJoin(w);
        w(league.attrValue19, league.attrValue20, league.advisers);

        // Starts with the size of members, so that writing gives the right count.
        std::vector<size_t> known(members.size()); // positions, never more than there are members
        w.count(known);
        // The count that was read may differ from the number of members, and the smaller one is
        // kept so that members[i] stays in range: 5 members and a count of 7 give positions 0 to
        // 4, a count of 3 gives 0 to 2. This must come before the positions are filled in.
        known.resize(std::min(known.size(), members.size()));
        std::iota(known.begin(), known.end(), 0);
        w.each(known, [&](size_t i) { w(members[i].inBattle, members[i].inBattleEndTime); });
        // A second pass without a count of its own: first the battle values of all known members,
        // then all their portraits. Joining the two loops would mix the columns.
        for (const size_t i : known)
            w(members[i].portraitId);
        w(league.attrValue3);
    }
};
struct CMSG_QUERY_LEAGUE_MONEY_REQUEST {
    uint16_t length = 0, id = 1718;
};
struct CMSG_QUERY_LEAGUE_MONEY_RETURN {
    uint16_t length = 0, id = 1719;
    uint64_t leagueMoney = 0;
};
struct CMSG_EXIT_LEAGUE {
    uint16_t length = 0, id = 1720;
};
struct CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE {
    uint16_t length = 0, id = 1721;
    uint64_t playerId = 0;
};
struct CMSG_NOTIFY_LEAVE_LEAGUE {
    uint16_t length = 0, id = 1722;
};
struct CMSG_LEAGUE_ERROR {
    uint16_t length = 0, id = 1723;
    uint32_t errorCode = 0;
};
struct CMSG_QUERY_LEAGUE_MEMBER_INFO {
    uint16_t length = 0, id = 1724;
};
struct CMSG_LEAGUE_PANEL_CLOSE {
    uint16_t length = 0, id = 1725;
};
struct CMSG_CHANGE_LEAGUE_MEMBER_LEVEL_NAME {
    uint16_t length = 0, id = 1726;
    uint8_t levelIndex = 0;
    std::string levelName;
};
struct CMSG_NOTIFY_LEAGUE_MEMBER_LEVEL_NAME {
    uint16_t length = 0, id = 1727;
    std::vector<SLeagueLevelInfo> levels;
};
struct CMSG_READ_LEAGUE_INVITE {
    uint16_t length = 0, id = 1728;
    uint64_t leagueId = 0;
};
struct CMSG_ADD_LEAGUE_INVITE {
    uint16_t length = 0, id = 1729;
    SLeagueInviteSyncInfo invite;
};
struct CMSG_SYNC_LEAGUE_INVITE {
    uint16_t length = 0, id = 1730;
    std::vector<SLeagueInviteSyncInfo> invites;
};
struct CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT {
    uint16_t length = 0, id = 1731;
    ELeagueAttrType attrType{};
    uint8_t result = 0; // 1: refused, 2 and 7: the name is taken, 3: too expensive
};
struct CMSG_CHANGE_MEMBER_POWER {
    uint16_t length = 0, id = 1732;
    uint8_t rankChange = 0; // 0: up, 1: down
    uint64_t playerId = 0;
};
struct CMSG_CHANGE_LEAGUE_LEADER {
    uint16_t length = 0, id = 1733;
    uint64_t playerId = 0;
};
struct CMSG_KICK_MEMBER {
    uint16_t length = 0, id = 1734;
    uint64_t playerId = 0;
};
struct CMSG_QUERY_OTHER_LEAGUE_INFO {
    uint16_t length = 0, id = 1735;
    uint64_t leagueId = 0;
};
struct CMSG_CHANGE_LEAGUE_POSTION { // appoints or dismisses an adviser
    uint16_t length = 0, id = 1736;
    uint64_t playerId = 0; // 0: nobody
    // The key in SLeagueInfo::advisers. Player 7 with position 2 fills that place, player 0 with
    // position 2 empties it.
    uint8_t position = 0;
};
struct CMSG_SYNC_OTHER_LEAGUE_INFO {
    uint16_t length = 0, id = 1737;
    uint8_t otherViewFlag = 0; // 0: the league can be shown
    SLeagueInfo league;
    // The league goes through whatever the flag says, so its bytes are part of the packet even
    // when it can't be shown. Check otherViewFlag before using them.
    void wire(auto& w)
    {
        w(length, id, otherViewFlag);
        league.wirePublic(w);
    }
};
struct CMSG_QUERY_OTHER_LEAGUE_MEMBER {
    uint16_t length = 0, id = 1738;
    uint64_t leagueId = 0;
};
struct CMSG_SYNC_OTHER_LEAGUE_MEMBER {
    uint16_t length = 0, id = 1739;
    uint8_t otherMemberFlag = 0;
    std::vector<SLeagueLevelInfo> levels;
    std::vector<SLeagueMemberSynInfo> members;
    // wireForeign leaves out the castle's position, so castleX and castleY stay 0 in these members
    // and mean nothing.
    void wire(auto& w)
    {
        w(length, id, otherMemberFlag, levels);
        w.count(members);
        w.each(members, [&](auto& member) { member.wireForeign(w); });
    }
};
struct CMSG_HANDLE_APPLY_ENTER_LEAGUE {
    uint16_t length = 0, id = 1740;
    uint64_t playerId = 0;
    uint8_t accept = 0;
};
struct CMSG_HANDLE_APPLY_ENTER_LEAGUE_EX {
    uint16_t length = 0, id = 1741;
    uint32_t requestSerial = 0;
    // One answer for the whole list. To accept some applicants and refuse others takes two
    // messages.
    uint8_t accept = 0;
    List1000<uint64_t> playerIds;
};
struct CMSG_HANDLE_APPLY_ENTER_LEAGUE_REPLY_EX {
    uint16_t length = 0, id = 1742;
    uint32_t replyValue = 0;
};
struct CMSG_HANDLE_INVITE_ENTER_LEAGUE {
    uint16_t length = 0, id = 1743;
    uint64_t leagueId = 0;
    uint8_t accept = 0;
};
struct CMSG_NOTIFY_REFUSE_INVITE {
    uint16_t length = 0, id = 1744;
    uint64_t playerId = 0;
    uint8_t result = 0;
};
struct CMSG_QUERY_LEAGUE_BATTLE {
    uint16_t length = 0, id = 1745;
    uint32_t requestSerial = 0; // comes back in the answers
    List1000<uint64_t> battleIds;
};
struct CMSG_QUERY_LEAGUE_BATTLE_RECORD {
    uint16_t length = 0, id = 1746;
    uint16_t pageIndex = 0; // from 0
};
struct CMSG_SYNC_LEAGUE_BATTLE_RECORD {
    uint16_t length = 0, id = 1747;
    uint8_t lastPage = 0;
    std::vector<SLeagueBattleRecordInfo> records;
};
struct CMSG_NOTIFY_LEAGUE_BATTLE_COUNT {
    uint16_t length = 0, id = 1748;
    uint16_t battleCount = 0;
};
struct CMSG_REQUEST_BROADCAST_INVITE {
    uint16_t length = 0, id = 1749;
};
struct CMSG_LEAGUE_MEMBER_INFO_REQUEST {
    uint16_t length = 0, id = 1750;
    uint64_t playerId = 0;
};
struct CMSG_QUERY_LEAGUE_INVITE {
    uint16_t length = 0, id = 1760;
    std::string searchText;
    uint8_t language = 0;
};
struct CMSG_QUERY_LEAGUE_INVITE_PAGE {
    uint16_t length = 0, id = 1761;
    std::string searchText;
    uint8_t language = 0;
    // The next page starts from a player, not from a page number, so searchText and language have
    // to be the same as in the query before.
    uint64_t playerId = 0; // the last one of the previous page
};
struct CMSG_RESP_LEAGUE_INVITE_LIST {
    uint16_t length = 0, id = 1762;
    std::vector<SLeagueInvitePlayerInfo> players;
};
// Same fields as CMSG_APPLY_ENTER_LEAGUE, but under another id.
struct CMSG_APPLY_ENTER_LEAGUE_EX { // from a chat line
    uint16_t length = 0, id = 1763;
    uint64_t leagueId = 0;
    std::string applyText;
};
struct CMSG_NOTIFY_APPLY_ENTER_LEAGUE_RESULT {
    uint16_t length = 0, id = 1764;
    uint64_t leagueId = 0;
    uint8_t result = 0; // 1: applied, 2: already before, 5: too little power, 6: too low a castle
};
struct CMSG_LEAGUE_RANK_REQUEST {
    uint16_t length = 0, id = 1765;
};
struct CMSG_LEAGUE_RANK_RESPONSE {
    uint16_t length = 0, id = 1766;
    uint32_t rankNumberA = 0;
    // A map runs in ascending order of its keys, whatever order the entries came in.
    std::map<uint32_t, uint64_t> rankEntries;
    uint32_t rankNumberB = 0;
};
struct CMSG_LEAGUE_SET_COLOR_REQUEST {
    uint16_t length = 0, id = 1767;
    uint32_t colorId = 0;
};
struct CMSG_LEAGUE_SET_COLOR_RETURN {
    uint16_t length = 0, id = 1768;
    uint8_t result = 0;
};
struct CMSG_QUERY_LEAGUE_RECHARGE_ACTION {
    uint16_t length = 0, id = 1769;
};
struct CMSG_SYNC_LEAGUE_RECHARGE_ACTION {
    uint16_t length = 0, id = 1770;
    uint32_t actionId = 0;
    uint64_t rechargeScore = 0, actionEndTime = 0;
};
struct CMSG_SYNC_LEAGUE_BOSS_ACTION_CONFIG {
    uint16_t length = 0, id = 1771;
    std::vector<SLeagueBossAction> actions;
};
struct CMSG_QUERY_RECOMMEND_LEAGUE_REQUEST {
    uint16_t length = 0, id = 1772;
};
// Gives only what names and marks the league; leagueId is the key for asking for more with
// CMSG_QUERY_OTHER_LEAGUE_INFO.
struct CMSG_QUERY_RECOMMEND_LEAGUE_RETURN {
    uint16_t length = 0, id = 1773;
    uint64_t leagueId = 0;
    uint32_t bannerId = 0;
    std::string leagueName, shortName;
};
