#pragma once
#include "Protocol/Message.h"

// What chat messages, the league board and the chat's own lists share

enum ChatChannel : uint8_t {
    eCC_World = 1,
    eCC_League = 2,
    eCC_Personal = 3,
    eCC_LeagueGroup = 4,
    eCC_LeagueBoard = 5,
    eCC_World_Map1 = 6, // world chat on a special map
    eCC_World_Map2 = 7,
    eCC_League_Map2 = 8,
    eCC_Group = 9,
};

struct ChatHistory { // one chat line; no message sends it whole
    uint16_t sFromServerId = 0;
    uint64_t un64Id = 0, un64SenderId = 0, un64ReceiverId = 0;
    ChatChannel eChannel = eCC_World;
    std::string strContent;
    int64_t tSendTime = 0;
    uint32_t unLanguage = 0;
    uint8_t eHistoryType = 0;
    uint64_t un64MailId = 0;            // of a shared mail
    std::string strName, strLeagueName; // of the sender, like what follows
    int32_t cHead = 0;
    int8_t cVipLevel = 0;
    std::string strExtend; // JSON of a line that is more than text
    bool bHorn = false, bFilter = false, bBigWorldHorn = false;
    int32_t nChatBoxID = 0, nChatBubbleID = 0;
    uint8_t ucWorldBattleReward = 0, ucSenderLevel = 0;
    int64_t n64SenderPower = 0;
    void wireMain(auto& w)
    {
        w(sFromServerId, un64Id, un64SenderId, un64ReceiverId, eChannel, strContent, tSendTime, unLanguage,
          eHistoryType, un64MailId, strName, strLeagueName, cHead, cVipLevel, strExtend, bHorn, bFilter,
          bBigWorldHorn, nChatBoxID, ucWorldBattleReward);
    }
    void wireBoard(auto& w)
    {
        w(un64Id, un64SenderId, un64ReceiverId, strContent, tSendTime, unLanguage, strName, strLeagueName,
          cHead, cVipLevel, strExtend, nChatBoxID, ucWorldBattleReward);
    }
};
struct BlockInfo { // a blocked player
    uint64_t un64PlayerId = 0;
    std::string strPlayerName, strPlayerLeagueName;
    int32_t nHead = 0;
    int64_t n64Power = 0;
    int32_t nLeagueFlag = 0;
};
struct ChatBlockCondition { // whose lines a channel shows
    bool bOpen = false;
    int32_t nChannel = 0;
    uint8_t ucMinLevel = 0;
    int64_t n64MinPower = 0;
};
