/*
 * Carries requests for server and user information with their answers, an error answer, and the
 * logs of logins and logouts. The two dispatch messages have identical members and differ in their
 * id alone. The logout log repeats the login's members in the same order.
 */
#pragma once
#include "Protocol/Message.h"

// 20750-20756: game server information and login logs, between servers

struct SMSG_GAMESERVER_INFO_REQUEST {
    uint16_t length = 0, id = 20750;
    uint32_t value = 0;
    uint64_t id1 = 0;
    uint32_t value2 = 0, value3 = 0, value4 = 0;
};
struct SMSG_GAMESERVER_INFO_RETURN {
    uint16_t length = 0, id = 20751;
    uint32_t value = 0;
    uint64_t id1 = 0;
    std::string text;
    // Follows a text of variable length, so its position in the message is not fixed and it can be
    // found only by going through the text first.
    uint16_t shortValue = 0;
    uint32_t value2 = 0;
    std::string text2;
};
struct SMSG_GAMESERVER_INRO_REQUEST_ERROR {
    uint16_t length = 0, id = 20752;
    uint64_t id1 = 0;
    uint8_t flag = 0;
};
struct SMSG_DISPATCH_REQUEST_USER_INFO {
    uint16_t length = 0, id = 20753;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0, value3 = 0, value4 = 0;
};
struct SMSG_DISPATCH_RETURN_USER_INFO {
    uint16_t length = 0, id = 20754;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0, value3 = 0, value4 = 0;
};
struct SMSG_WEB_LOGIN_LOG {
    uint16_t length = 0, id = 20755;
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint64_t id2 = 0;
    std::string text;
};
struct SMSG_WEB_LOGOUT_LOG {
    uint16_t length = 0, id = 20756;
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint64_t id2 = 0;
    std::string text;
    // The one member that the login log lacks. It comes last, so everything before it can be
    // handled as in 20755.
    uint64_t id3 = 0;
};
