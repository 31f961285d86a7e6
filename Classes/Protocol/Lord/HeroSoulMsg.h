/*
 * Carries the stock of souls, their placing in a hero's slot and their strengthening. Requests and
 * answers come in pairs, 4602 with 4603 and 4604 with 4605. An answer repeats the ids of its
 * request, so it can be applied without remembering what was asked.
 */
#pragma once
#include "Protocol/Message.h"

// 4600-4605: the souls that strengthen heroes

struct HeroSoulInfo {
    // The key of the Keyed lists below; soulId is not used as one.
    int32_t soulUid = 0;
    int16_t soulId = 0;
    int8_t level = 0;
    int32_t extraValue = 0;
};

struct CMSG_SYNC_HERO_SOUL {
    uint16_t length = 0, id = 4600;
    Keyed<HeroSoulInfo, &HeroSoulInfo::soulUid> bag, embedded;
};
struct CMSG_SYNC_ADD_HERO_SOUL {
    uint16_t length = 0, id = 4601;
    Keyed<HeroSoulInfo, &HeroSoulInfo::soulUid> souls;
};
struct CMSG_HERO_SOUL_EMBED {
    uint16_t length = 0, id = 4602;
    int32_t heroId = 0;
    uint8_t slot = 0;
    int32_t soulUid = 0;
};
struct CMSG_HERO_SOUL_EMBED_RESULT {
    uint16_t length = 0, id = 4603;
    int32_t heroId = 0;
    uint8_t slot = 0;
    int32_t soulUid = 0;
    uint8_t result = 0;         // 1: done
    // Any other value names the soul that had to make room for soulUid.
    int32_t removedSoulUid = 0; // 0: the slot was empty
};
struct CMSG_HERO_SOUL_STRENGTHEN {
    uint16_t length = 0, id = 4604;
    int32_t soulUid = 0;
    std::vector<int32_t> consumedSoulUids;
    int32_t heroId = 0; // who carries the soul, 0: nobody
};
struct CMSG_HERO_SOUL_STRENGTHEN_RESULT {
    uint16_t length = 0, id = 4605;
    uint8_t result = 0; // 1: done
    HeroSoulInfo soul;
    std::vector<int32_t> consumedSoulUids;
    int32_t heroId = 0;
};
