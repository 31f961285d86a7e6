/*
 * Lets one server ask another for its gift packs and receive them as a list of categories, each
 * with its own smaller packs.
 */
#pragma once
#include "Protocol/Store/GiftPackMsg.h"

// 20500-20501: the packs on sale, between servers

struct GiftPackCategoryConfigEx {
    int32_t packTypeId = 0, priority = 0, packState = 0;
    int64_t startTime = 0, duration = 0, interval = 0;
    int32_t flag = 0;
    int16_t extraShort = 0;
    int32_t extraA = 0, extraB = 0, extraC = 0;
    std::vector<GiftPackConfig> smallGifts;
    // Compares every member, smallGifts included, so the same gifts in another order count as a
    // difference. A new member joins the comparison by itself.
    bool operator==(const GiftPackCategoryConfigEx&) const = default;
};

struct SMSG_GIFTPACK_INFO_REQUEST {
    uint16_t length = 0, id = 20500;
    int32_t requesterId = 0;
};
struct SMSG_GIFTPACK_INFO {
    uint16_t length = 0, id = 20501;
    std::vector<GiftPackCategoryConfigEx> categories;
};
