#pragma once
#include "Protocol/Message.h"

// A league, its members and its invitations

enum class ELeagueAttrType : uint8_t { // the values of SLeagueInfo that can change alone
    LeaderId = 1,
    LeaderName,
    AttrValue3,
    Language,
    BannerId,
    LeagueName,
    ShortName,
    Declaration,
    Notice,
    MaxMemberCount,
    MemberCount,
    AutoJoin,
    Power,
    LeagueMoney,
    ProtectPermission,
    JoinLevelLimit,
    JoinPowerLimit,
    RecruitFlag,
    AttrValue19,
    AttrValue20,
    AttrValue21,
};

struct SLeagueInfo { // travels in blocks, never whole
    uint64_t leagueId = 0, leaderId = 0;
    uint32_t attrValue21 = 0;
    std::string leaderName;
    uint32_t language = 0, bannerId = 0;
    std::string leagueName, shortName, declaration, notice;
    uint32_t maxMemberCount = 0, memberCount = 0;
    uint8_t autoJoin = 0; // set: without approval
    uint64_t power = 0, leagueMoney = 0;
    uint8_t protectPermission = 0;
    uint16_t joinLevelLimit = 0;
    uint64_t joinPowerLimit = 0;
    uint8_t recruitFlag = 0;
    uint32_t attrValue19 = 0;
    uint8_t attrValue20 = 0;
    std::map<uint8_t, uint64_t> advisers; // position, player
    uint8_t attrValue3 = 0;
    void wireCore(auto& w)
    {
        w(leagueId, leaderId, attrValue21, leaderName, language, bannerId, leagueName, shortName, declaration,
          notice, maxMemberCount, memberCount, autoJoin, power, leagueMoney);
    }
    void wireJoin(auto& w) { w(joinLevelLimit, joinPowerLimit, recruitFlag); }
    void wirePublic(auto& w) // what everybody may know
    {
        wireCore(w);
        wireJoin(w);
        w(advisers, attrValue3);
    }
};

struct SLeagueMemberInfo { // a member or an applicant
    uint64_t playerId = 0;
    std::string playerName;
    uint64_t power = 0;
    uint8_t headId = 0, castleLevel = 0;
    uint32_t memberRank = 0; // one bit. 1: applicant, 2 to 16: ranks 1 to 4, 32: leader
    uint16_t castleX = 0, castleY = 0;
    uint64_t lastOfflineTime = 0; // 0: online
    uint32_t officialPlaceType = 0, officialPlaceId = 0;
    uint32_t extraNumber = 0;
    uint64_t extraValue = 0;
    std::string applyText;
    uint8_t inBattle = 0;
    uint64_t inBattleEndTime = 0;
    uint32_t portraitId = 0;
    void wireMember(auto& w)
    {
        w(playerId, playerName, power, headId, castleLevel, memberRank, castleX, castleY, lastOfflineTime,
          officialPlaceType, officialPlaceId, extraNumber, extraValue, applyText);
    }
    void wireForeign(auto& w) // a member of another league
    {
        w(playerId, playerName, power, headId, castleLevel, memberRank, lastOfflineTime);
    }
};
using SLeagueMemberSynInfo = SLeagueMemberInfo;

struct SLeagueLevelInfo { // the league's own name of a rank
    uint8_t levelIndex = 0;
    std::string levelName;
};
struct SLeagueInviteSyncInfo { // an invitation that the player received
    uint64_t leagueId = 0, inviteExtraId = 0;
    std::string leaderName;
    uint32_t inviteExtraA = 0;
    std::string declaration;
    uint32_t inviteExtraB = 0;
    uint16_t inviteWordA = 0, inviteWordB = 0;
    uint32_t language = 0, bannerId = 0;
    std::string leagueName, shortName, inviteExtraText;
    uint32_t maxMemberCount = 0, memberCount = 0, power = 0;
    uint8_t readFlag = 0;
    uint32_t inviteTime = 0;
};
struct SLeagueInvitePlayerInfo { // a player to invite
    uint64_t playerId = 0;
    std::string playerName;
    uint64_t power = 0;
    uint8_t language = 0, headId = 0, castleLevel = 0;
};
