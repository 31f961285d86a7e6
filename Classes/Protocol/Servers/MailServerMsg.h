/*
 * Moves mails and battle reports as ready texts. Most messages hold just two strings; 20852 asks
 * for a report by its key, 20853 answers with two texts and a state, and 20855 brings whole
 * MailInfo records.
 */
#pragma once
#include "Protocol/Social/MailMsg.h"

// 20850-20855: mails and battle reports, between servers

struct SMSG_BATTLE_DETAIL_REPORT {
    uint16_t length = 0, id = 20850;
    std::string textA, textB;
};
struct SMSG_ROUTING_BATTLE_DETAIL_REPORT {
    uint16_t length = 0, id = 20851;
    std::string textA, textB;
};
struct SMSG_BATTLE_DETAIL_REPORT_REQUEST {
    uint16_t length = 0, id = 20852;
    std::string reportKey;
};
struct SMSG_BATTLE_DETAIL_REPORT_RETURN {
    uint16_t length = 0, id = 20853;
    std::string textA, textB;
    uint8_t state = 0;
};
struct SMSG_ALERT_MAIL {
    uint16_t length = 0, id = 20854;
    std::string textA, textB;
};
struct SMSG_MAILBOX_MAIL {
    uint16_t length = 0, id = 20855;
    List8<MailInfo> mails;
};
