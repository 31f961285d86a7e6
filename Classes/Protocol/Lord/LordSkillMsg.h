#pragma once
#include "Protocol/Message.h"

// 2200-2204: the lord's skills

struct LordSkillParam { // a skill that was learnt
    int32_t skillId = 0, level = 0;
};
struct LordSkillInfo { // a skill that is used by hand
    int32_t skillId = 0;
    int64_t lastUseTime = 0;
    int32_t effectSeconds = 0, coolDownSeconds = 0; // both since its use
};

struct CMSG_LORD_SKILL_SYN {
    uint16_t length = 0, id = 2200;
    std::vector<LordSkillParam> levels;
    std::vector<LordSkillInfo> activeSkills;
};
struct CMSG_LORD_SKILL_UPGRADE_REQUEST {
    uint16_t length = 0, id = 2201;
    int32_t skillId = 0;
    uint8_t skillType = 0;
};
struct CMSG_LORD_SKILL_UPGRADE_RETURN {
    uint16_t length = 0, id = 2202;
    int32_t skillId = 0;
    uint8_t level = 0; // holds for skills below 100, others gain one level
};
struct CMSG_LORD_SKILL_USE_ACTIVE_REQUEST {
    uint16_t length = 0, id = 2203;
    int32_t skillId = 0;
};
struct CMSG_LORD_SKILL_USE_ACTIVE_RETURN {
    uint16_t length = 0, id = 2204;
    int32_t skillId = 0;
    int64_t useTime = 0, effectSeconds = 0, coolDownSeconds = 0;
    std::vector<int32_t> results;
};
