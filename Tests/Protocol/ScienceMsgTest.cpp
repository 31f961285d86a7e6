/*
 * Puts the science records and those of science growth through the shared checks, and spells out
 * the bytes of one record with two lists.
 */
#include "Protocol/City/ScienceMsg.h"

#include "Protocol/Events/ScienceGrowMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(ScienceMsg, Records)
{
    checkRecords<
        CMSG_SCIENCE_INFO, CMSG_SCIENCE_NORMAL_STUDY_REQUEST, CMSG_SCIENCE_GOLD_STUDY_REQUEST,
        CMSG_SCIENCE_CANCEL_STUDY_REQUEST, CMSG_SCIENCE_UPGRADE_OVER, CMSG_SCIENCE_GOLD_SPEED,
        CMSG_SCIENCE_ITEM_SPEED, CMSG_SCIENCE_OPERAT_RETURN, CMSG_SCIENCE_HELP_REQUEST>();
}

TEST(ScienceGrowMsg, Records)
{
    checkRecords<
        CMSG_SYNC_SCIENCE_GROW_INFO, CMSG_SYNC_SCIENCE_GROW_GIFT_INFO, CMSG_GET_SCIENCE_GROW_AWARD_REQUEST,
        CMSG_GET_SCIENCE_GROW_AWARD_RETURN, CMSG_GET_ALL_SCIENCE_GROW_AWARD_REQUEST,
        CMSG_GET_ALL_SCIENCE_GROW_AWARD_RETURN>();

    // Both counts, 2 and 3, take 4 bytes, while the stage, the taken values and the bought stages
    // take one each: 26 bytes, or 0x1a, in all.
    packs(
        "counts of 4 bytes",
        CMSG_SYNC_SCIENCE_GROW_INFO{.stage = 1, .takenRewards = {{5, 1}, {6, 3}}, .boughtStages = {1, 2, 3}},
        "1a00 b414 01 02000000 05000000 01 06000000 03 03000000 01 02 03");
}
