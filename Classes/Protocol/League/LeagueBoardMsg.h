#pragma once
#include "Protocol/Social/ChatElements.h"

// 300-304: the league's message board

struct CMSG_LEAGUE_BOARD_REQUEST {
    uint16_t length = 0, id = 300;
    uint64_t leagueId = 0, anchorMessageId = 0;
    uint8_t requestType = 0; // 1: all, 2: newer than the anchor, 3: older
};
struct CMSG_LEAGUE_BOARD_RETURN {
    uint16_t length = 0, id = 301;
    std::vector<ChatHistory> messages;
    void wire(auto& w) // the bubbles of all messages follow at the end
    {
        w(length, id);
        w.count(messages);
        w.each(messages, [&](auto& message) { message.wireBoard(w); });
        w.each(messages, [&](auto& message) { w(message.nChatBubbleID); });
    }
};
struct CMSG_LEAGUE_BOARD_LEAVE_WORD {
    uint16_t length = 0, id = 302;
    int16_t unsetShort = 0;
    int32_t clientSeq = 0; // comes back in 303
    uint64_t leagueId = 0;
    std::string strContent;
    int32_t unLanguage = 0;
};
struct CMSG_LEAGUE_BOARD_LEAVE_WORD_RETURN {
    uint16_t length = 0, id = 303;
    uint64_t un64Id = 0;
    int64_t tSendTime = 0;
    int32_t clientSeq = 0;
};
struct CMSG_LEAGUE_NEW_BOARD_LEAVE_WORD {
    uint16_t length = 0, id = 304;
};
