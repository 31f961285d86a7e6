#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Map/MarchElements.h"

// 1400-1410: the player's heroes, their queues and the soldiers they lead

struct HeroInfo {
    int32_t heroId = 0, level = 0, experience = 0;
    int8_t grade = 0;
    int32_t extraValue = 0, away = 0;  // away: 0 in the home town
    Slots<int32_t, 5, int8_t> souls{}; // the soul in each slot, 0: none
};
struct ExpeditionQueue {
    int32_t expeditionId = 0;
    List8<QueueHeroInfo> heroes;
};
struct ExpBallInfo { // experience items for a hero
    int32_t itemId = 0, count = 0;
};

struct CMSG_HERO_INFO {
    uint16_t length = 0, id = 1400;
    List32<HeroInfo> heroes;
};
struct CMSG_HERO_CANDIDATE_QUEUE_INFO { // the heroes prepared for marches
    uint16_t length = 0, id = 1401;
    Map8<int32_t, List8<int32_t>> queues;
};
struct CMSG_HERO_QUEUE_EXPEDITION_INFO {
    uint16_t length = 0, id = 1402;
    List8<ExpeditionQueue> expeditions;
};
struct CMSG_HERO_QUEUE_ARMY_RETURN {
    uint16_t length = 0, id = 1403;
    int32_t expeditionId = 0;
};
struct CMSG_HERO_UPGRADE_SKILL_LEVEL { // to the next grade
    uint16_t length = 0, id = 1404;
    int32_t heroId = 0;
};
struct CMSG_HERO_RECRUIT_HERO {
    uint16_t length = 0, id = 1405;
    int32_t heroId = 0;
};
struct CMSG_HERO_KILL_MONSTER_AWARD {
    uint16_t length = 0, id = 1406;
    int16_t number = 0; // stands in the message to the player
    int32_t heroId = 0;
};
struct CMSG_HERO_DEFINE_QUEUE_INFO { // the heroes prepared for the defence
    uint16_t length = 0, id = 1407;
    KeepMap<int32_t, std::vector<int32_t>> queues;
};
struct CMSG_HERO_USE_EXP_BALL {
    uint16_t length = 0, id = 1408;
    int32_t heroId = 0;
    List1000<ExpBallInfo> items;
};
struct CMSG_HERO_SOLDIER_RECRUIT_REQUEST {
    uint16_t length = 0, id = 1409;
    uint8_t useGold = 0;
    Ruled<std::set<int32_t>, ListRule{.readLimit = 1000}> heroIds;
};
struct CMSG_HERO_SOLDIER_RECRUIT_RETURN {
    uint16_t length = 0, id = 1410;
    uint8_t result = 0; // 1: recruited
    std::vector<NumberValue64> soldiers;
};
