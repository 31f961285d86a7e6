#pragma once
#include "Protocol/Message.h"

// 2450-2455: the mailbox, the detailed reports of battles

struct MailAccessory { // an attached reward
    int32_t kind = 1, id = 0, count = 0;
};
struct MailInfo {
    int64_t id = 0, senderID = 0;
    std::string senderName;
    int64_t receiverID = 0;
    int32_t type = 0, flag = 0; // bits 1: read, 2: favourite, 4: accessory taken
    std::string title, content; // a report's content is JSON
    List8<MailAccessory> accessory;
    int64_t time = 0;
};

struct CMSG_MAILBOX_MAIL_IDS {
    struct MailBasicInfo {
        int64_t mailId = 0;
        int32_t flag = 0;
    };
    uint16_t length = 0, id = 2450;
    std::vector<MailBasicInfo> mails;
};
struct CMSG_MAILBOX_MAIL_REQUEST {
    uint16_t length = 0, id = 2451;
    List1000<int64_t> mailIds;
};
struct CMSG_MAILBOX_MAIL {
    uint16_t length = 0, id = 2452;
    List8<MailInfo> mails;
};
struct CMSG_MAILBOX_MAIL_OPERATION {
    uint16_t length = 0, id = 2453;
    List1000<int64_t> mailIds;
    int32_t operation = 1; // 1: read, 2: favourite, 3: no favourite, 4: share, 5: take accessory, 6: delete
    std::string text;      // JSON, for sharing
};
struct CMSG_BATTLE_DETAIL_REPORT_REQUEST {
    uint16_t length = 0, id = 2454;
    std::string reportKey;
};
struct CMSG_BATTLE_DETAIL_REPORT {
    uint16_t length = 0, id = 2455;
    uint8_t pushed = 0; // nobody asked for it
    std::string reportKey, content;
    uint8_t state = 0;
};
