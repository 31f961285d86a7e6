#pragma once
#include "Protocol/Elements.h"

// 350-371: the buildings, builders and areas of the player's city

struct MSG_BUILDING_INFO {
    int16_t position = 0; // its plot, by which the city knows it
    int16_t kind = 0, level = 0;
    int32_t storedAmount = 0, speedUpTime = 0; // of a building that produces
    int64_t outputStartTime = 0;               // of a building outside the walls
    int32_t secondsLeft = 0;
    int8_t state = 0, areaState = 0; // area: only outside the walls, 0 while locked
};
struct MSG_WORKER_INFO {
    int8_t workerId = -1; // 0: the free one, 1: the hired one
    int16_t position = 0; // of his building, 0 or less: he is free
    int32_t hireSeconds = 0;
};
struct MSG_EXCHANGE_INFO { // two buildings change places
    int16_t position = 0, otherPosition = 0;
};

struct CMSG_BUILDING_BASE_INF {
    uint16_t length = 0, id = 350;
    int8_t openAreas = 0;
};
struct CMSG_BUILDING_INFO {
    uint16_t length = 0, id = 351;
    std::vector<MSG_BUILDING_INFO> buildings;
};
struct CMSG_WORKER_INFO {
    uint16_t length = 0, id = 352;
    std::vector<MSG_WORKER_INFO> workers;
};
struct CMSG_OPEN_AREA_REQUEST {
    uint16_t length = 0, id = 353;
    int8_t areaId = 0;
};
struct CMSG_GOLD_OPEN_AREA_REQUEST {
    uint16_t length = 0, id = 354;
    int8_t areaId = 0;
};
struct CMSG_OPEN_AREA_RETURN {
    uint16_t length = 0, id = 355;
    int8_t openAreas = 0;
};
struct CMSG_EMPLOY_WORKER_REQUEST {
    uint16_t length = 0, id = 356;
    uint8_t workerId = 0, periods = 0;
};
struct CMSG_UPDATE_BUILDING {
    uint16_t length = 0, id = 357;
    MSG_BUILDING_INFO building;
};
struct CMSG_BUILDING_OPERAT_REQUEST {
    uint16_t length = 0, id = 358;
    uint8_t operation = 0;
    int16_t position = 0;
    int32_t kindOrItem = 0; // the item of an item speed-up, else the kind of building
    int32_t itemCount = 0;
    uint8_t useGold = 0;
    std::vector<NumberValue> items; // used up for missing resources
};
struct CMSG_BUILDING_OPERAT_RETURN {
    uint16_t length = 0, id = 359;
    uint8_t operation = 0;
    int32_t extraValue = 0;
    MSG_BUILDING_INFO building;
};
struct CMSG_BUILDING_HELP_REQUEST {
    uint16_t length = 0, id = 360;
    int16_t position = 0;
};
struct CMSG_EXCHANGE_BUILDING_REQUEST {
    uint16_t length = 0, id = 361;
    List1000<MSG_EXCHANGE_INFO> exchanges;
};
struct CMSG_EXCHANGE_BUILDING_RETURN {
    uint16_t length = 0, id = 362;
};
struct CMSG_CPART_BUILD_DATA_INFO { // the buildings outside the walls
    uint16_t length = 0, id = 363;
    int64_t lastTaxTime = 0, extraTime = 0;
    int64_t battleReportId = 0; // of the last village battle
    std::string extraText;
    int64_t lastEventTime = 0;
    int32_t usedCapacity = 0, capacity = 0;         // of the transport
    KeepMap<int16_t, int16_t> events, questions;    // battles and questions that wait, by position
    KeepMap<int32_t, int32_t> rewards, moreRewards; // items and resources that wait to be collected
};
struct CMSG_CPART_BUILD_UNLOCK_REQUEST {
    uint16_t length = 0, id = 364;
    int16_t position = 0;
};
struct CMSG_CPART_BUILD_EVENT_REQUEST {
    uint16_t length = 0, id = 365;
    int16_t position = 0;
    uint8_t wrongAnswer = 0;
};
struct CMSG_CPART_BUILD_EVENT_RETURN {
    uint16_t length = 0, id = 366;
    KeepMap<int16_t, int16_t> questions;
    std::vector<NumberValue> rewards;
};
struct CMSG_CPART_BUILD_TAX_REQUEST {
    uint16_t length = 0, id = 367;
};
struct CMSG_CPART_BUILD_TAX_RETURN {
    uint16_t length = 0, id = 368;
    int64_t extraValue1 = 0, extraValue2 = 0;
    std::vector<NumberValue> resources, items;
};
struct CMSG_CPART_BUILD_TOOL_REQUEST {
    uint16_t length = 0, id = 369;
    uint8_t tool = 0;
};
struct CMSG_CPART_BUILD_TOOL_RETURN {
    uint16_t length = 0, id = 370;
    uint8_t tool = 0;
};
struct CMSG_CPART_BUILD_REFRESH_TAX_REQUEST {
    uint16_t length = 0, id = 371;
};
