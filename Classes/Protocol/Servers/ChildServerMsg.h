/*
 * Carries the marriage of children whose families live on different servers, from the proposal
 * through acceptance, tasks and blessing to divorce. Steps come as a request and an answer with
 * the next id, except the forced cancel 22173, which stands alone. Several messages share a layout
 * and differ by id alone. The one piece of logic is the layout of AcceptMarryReturnInfo, which
 * 22153 embeds.
 */
#pragma once
#include "Protocol/Family/ChildMsg.h"

// 22150-22173: marriages of children, between servers

struct AcceptMarryRequestInfo {
    uint64_t valueA = 0, valueB = 0;
    uint32_t valueC = 0;
    uint64_t valueD = 0, valueE = 0;
    uint8_t valueF = 0, valueG = 0;
    std::string textA, textB, textC;
};
struct AcceptMarryReturnInfo {
    AcceptMarryRequestInfo request;
    uint64_t valueA = 0;
    ChildMarryTask task;
    void wire(auto& w)
    {
        // The whole request goes back ahead of the new values, so the answer itself tells which
        // acceptance it settles.
        w(request, valueA);
        // The task travels in its short form, so passing it to w like the request would change the
        // layout. Reader and writer have to use the same form, or what follows, such as valueA of
        // 22153, is read from the wrong place.
        task.wireShort(w);
    }
};
// Used unchanged by both 22165 and 22166, so a field added here changes the question and the
// answer together.
struct ChildStatusInfo {
    uint64_t valueA = 0, valueB = 0, valueC = 0, valueD = 0;
    uint32_t valueE = 0;
    uint64_t valueF = 0;
};

struct SMSG_WIFE_CHILD_MARRY_NEW_REQUEST {
    uint16_t length = 0, id = 22150;
    uint64_t valueA = 0, valueB = 0;
    uint32_t valueC = 0;
    MarryRequestInfo proposal;
};
struct SMSG_WIFE_CHILD_MARRY_NEW_RESPONSE {
    uint16_t length = 0, id = 22151;
    uint64_t valueA = 0, valueB = 0;
    uint8_t valueC = 0;
    uint64_t valueD = 0;
};
struct SMSG_WIFE_CHILD_MARRY_ACCEPT_REQUEST {
    uint16_t length = 0, id = 22152;
    AcceptMarryRequestInfo request;
};
struct SMSG_WIFE_CHILD_MARRY_ACCEPT_RESPONSE {
    uint16_t length = 0, id = 22153;
    AcceptMarryReturnInfo reply;
    uint8_t valueA = 0;
};
// Has one 64-bit value more than the cancel 22156, five against four, so the two cannot share a
// reader.
struct SMSG_WIFE_CHILD_MARRY_DIVORCE_REQUEST {
    uint16_t length = 0, id = 22154;
    uint32_t valueA = 0;
    uint64_t valueB = 0, valueC = 0, valueD = 0, valueE = 0, valueF = 0;
};
struct SMSG_WIFE_CHILD_MARRY_DIVORCE_RESPONSE {
    uint16_t length = 0, id = 22155;
    uint64_t valueA = 0, valueB = 0;
    uint8_t valueC = 0;
    uint64_t valueD = 0;
};
// The same layout, one 32-bit value and four 64-bit ones, serves 22160, 22167, 22169 and 22171; a
// change to one does not reach the others.
struct SMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_REQUEST {
    uint16_t length = 0, id = 22156;
    uint32_t valueA = 0;
    uint64_t valueB = 0, valueC = 0, valueD = 0, valueE = 0;
};
struct SMSG_WIFE_CHILD_MARRY_DIVORCE_CANCEL_RESPONSE {
    uint16_t length = 0, id = 22157;
    uint64_t valueA = 0, valueB = 0;
    uint8_t valueC = 0;
};
struct SMSG_WIFE_CHILD_MARRY_TASK_CANCEL_REQUEST {
    uint16_t length = 0, id = 22158;
    uint64_t valueA = 0, valueB = 0;
    uint32_t valueC = 0;
    uint64_t valueD = 0, valueE = 0;
};
struct SMSG_WIFE_CHILD_MARRY_TASK_CANCEL_RESPONSE {
    uint16_t length = 0, id = 22159;
    uint64_t valueA = 0, valueB = 0;
    uint8_t valueC = 0;
};
struct SMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_REQUEST {
    uint16_t length = 0, id = 22160;
    uint32_t valueA = 0;
    uint64_t valueB = 0, valueC = 0, valueD = 0, valueE = 0;
};
struct SMSG_WIFE_CHILD_MARRY_TASK_COMPLETE_RESPONSE {
    uint16_t length = 0, id = 22161;
    uint64_t valueA = 0, valueB = 0;
    uint8_t valueC = 0;
};
// The ids step from 22161 to 22165 here, so an id cannot be worked out by counting structs.
struct SMSG_WIFE_CHILD_STATUS_REQUEST {
    uint16_t length = 0, id = 22165;
    ChildStatusInfo status;
};
struct SMSG_WIFE_CHILD_STATUS_RESPONSE {
    uint16_t length = 0, id = 22166;
    ChildStatusInfo status;
};
struct SMSG_WIFE_CHILD_GET_NAME_REQUEST {
    uint16_t length = 0, id = 22167;
    uint32_t valueA = 0;
    uint64_t valueB = 0, valueC = 0, valueD = 0, valueE = 0;
};
struct SMSG_WIFE_CHILD_GET_NAME_RESPONSE {
    uint16_t length = 0, id = 22168;
    uint64_t valueA = 0, valueB = 0;
    std::string textA, textB, textC;
};
struct SMSG_WIFE_CHILD_GET_TASK_PROGRESS_REQUEST {
    uint16_t length = 0, id = 22169;
    uint32_t valueA = 0;
    uint64_t valueB = 0, valueC = 0, valueD = 0, valueE = 0;
};
struct SMSG_WIFE_CHILD_GET_TASK_PROGRESS_RESPONSE {
    uint16_t length = 0, id = 22170;
    uint64_t valueA = 0, valueB = 0;
    uint8_t valueC = 0;
    uint32_t valueD = 0;
};
struct SMSG_WIFE_CHILD_BLESS_LIKE_COMPLETE_REQUEST {
    uint16_t length = 0, id = 22171;
    uint32_t valueA = 0;
    uint64_t valueB = 0, valueC = 0, valueD = 0, valueE = 0;
};
// Has no result byte, unlike the answers to the cancel and complete requests.
struct SMSG_WIFE_CHILD_BLESS_LIKE_COMPLETE_RESPONSE {
    uint16_t length = 0, id = 22172;
    uint64_t valueA = 0, valueB = 0;
};
// Equal in layout to the ordinary cancel 22158; what makes it the forced one is its id.
struct SMSG_WIFE_CHILD_MARRY_TASK_CANCEL_FORCE_REQUEST {
    uint16_t length = 0, id = 22173;
    uint64_t valueA = 0, valueB = 0;
    uint32_t valueC = 0;
    uint64_t valueD = 0, valueE = 0;
};
