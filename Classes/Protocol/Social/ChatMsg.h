#pragma once
#include "Protocol/Social/ChatElements.h"

// 550-565: chat lines, blocked players, shared mails, chat bubbles

struct ChatBubbleInfo { // a bubble that the player owns for some time
    int32_t bubbleId = 0;
    int64_t endTime = 0;
};

struct CMSG_CHAT_BLOCK {
    uint16_t length = 0, id = 550;
    std::vector<BlockInfo> blocks;
};
struct CMSG_CHAT_HISTORY {
    uint16_t length = 0, id = 551;
    std::vector<ChatHistory> messages;
    bool showNotice = false; // horn lines also run through the marquee

    void wire(auto& w) // bubbles, levels and powers follow behind all messages
    {
        w(length, id);
        w.count(messages);
        w.each(messages, [&](auto& message) { message.wireMain(w); });
        w(showNotice);
        w.each(messages, [&](auto& message) { w(message.nChatBubbleID); });
        w.each(messages, [&](auto& message) { w(message.ucSenderLevel, message.n64SenderPower); });
    }
};
struct CMSG_CHAT_CONTACT_OPERATION {
    uint16_t length = 0, id = 552;
    uint8_t operation = 0; // 0: block, 1: unblock
    std::vector<uint64_t> playerIds;
};
struct CMSG_CHAT_SEND {
    uint16_t length = 0, id = 553;
    uint16_t targetServerId = 0;
    uint32_t sendNumber = 0; // comes back in 555 and 558
    ChatChannel channel = eCC_Personal;
    uint64_t receiverId = 0; // a player or a group
    std::string content;
    uint32_t language = 0;
    std::string extension;
    uint8_t horn = 0, bigWorldHorn = 0;
};
struct CMSG_CHAT_UPDATE_WORLD_BATTLE_FLAG {
    uint16_t length = 0, id = 554;
    uint8_t worldBattleReward = 0;
};
struct CMSG_CHAT_SEND_RETURN {
    uint16_t length = 0, id = 555;
    uint64_t messageId = 0;
    int64_t sendTime = 0;
    uint32_t sendNumber = 0;
};
struct CMSG_CHAT_READ_SHARE_MAIL {
    uint16_t length = 0, id = 556;
    uint64_t messageId = 0, sharerId = 0;
    uint32_t serverId = 0;
    uint8_t channel = 1;
    uint64_t mailId = 0, groupId = 0;
    void wire(auto& w) // a short frame does not keep the default channel
    {
        w(length, id, messageId, sharerId, serverId, channel);
        if (w.reading() && !w.ok()) channel = 0;
        w(mailId, groupId);
    }
};
struct CMSG_CHAT_READ_SHARE_MAIL_RESULT {
    uint16_t length = 0, id = 557;
    uint8_t result = 0, mailType = 0;
    uint64_t mailId = 0;
    std::string title, content;
    int64_t time = 0;
    void wire(auto& w) // the mail travels only on success
    {
        w(length, id, result, mailType);
        if (result == 0) w(mailId, title, content, time);
    }
};
struct CMSG_CHAT_ERROR {
    uint16_t length = 0, id = 558;
    uint8_t error = 0;
    uint32_t sendNumber = 0;
};
struct CMSG_CHAT_SHARE_CD { // seconds until the player may speak again
    uint16_t length = 0, id = 559;
    uint32_t leagueSeconds = 0, worldSeconds = 0;
};
struct CMSG_CHAT_DEL_INVALID_MSG {
    uint16_t length = 0, id = 560;
    uint64_t messageId = 0, leagueId = 0;
};
struct CMSG_CHAT_ADD_BUBBLE_RETURN {
    uint16_t length = 0, id = 561;
    ChatBubbleInfo bubble;
};
struct CMSG_CHAT_SYNC_BOX_BUBBLE {
    uint16_t length = 0, id = 562;
    std::vector<ChatBubbleInfo> bubbles;
};
struct CMSG_CHAT_SYNC_BLOCK_CONDITION {
    uint16_t length = 0, id = 563;
    std::vector<ChatBlockCondition> conditions;
};
struct CMSG_CHAT_SET_BLOCK_CONDITION_REQUEST {
    uint16_t length = 0, id = 564;
    ChatBlockCondition condition;
};
struct CMSG_CHAT_SET_BLOCK_CONDITION_RETURN {
    uint16_t length = 0, id = 565;
    ChatBlockCondition condition;
};
