#include "Config/Xml/Lord.h"
#include "LocalServer/Effects.h"
#include "Protocol/Lord/LordSkillMsg.h"

namespace {
struct LordSkills {
    std::map<int32_t, int32_t> levels = {{1, 2}, {2, 1}};
    std::map<int32_t, int64_t> used; // when

    static LordSkills ofNewPlayer() { return {.levels = {}}; }
};
constexpr int32_t kEffectSec = 60, kRestSec = 120;
} // namespace

static const EffectSource s_skillEffects([](LocalServer& server) {
    std::vector<int> effects;
    for (const auto& [skill, level] : server.data<LordSkills>("LordSkill").levels)
        if (const auto* row = Lord_skillXml::singleton().getCellByKey(skill, level))
            effects.push_back(row->EffectID);
    return effects;
});

static Responder lordSkill([](LocalServer& server) {
    auto& own = server.data<LordSkills>("LordSkill");
    server.onEnter([&] {
        CMSG_LORD_SKILL_SYN all;
        for (const auto& [skill, level] : own.levels)
            all.levels.push_back({skill, level});
        for (const auto& [skill, time] : own.used)
            all.activeSkills.push_back({skill, time, kEffectSec, kRestSec});
        server.push(all);
    });
    server.on<CMSG_LORD_SKILL_UPGRADE_REQUEST>([&](auto& request) {
        const int32_t level = ++own.levels[request.skillId];
        server.push(CMSG_LORD_SKILL_UPGRADE_RETURN{.skillId = request.skillId, .level = uint8_t(level)});
    });
    server.on<CMSG_LORD_SKILL_USE_ACTIVE_REQUEST>([&](auto& request) {
        own.used[request.skillId] = server.now();
        server.push(CMSG_LORD_SKILL_USE_ACTIVE_RETURN{
            .skillId = request.skillId,
            .useTime = server.now(),
            .effectSeconds = kEffectSec,
            .coolDownSeconds = kRestSec});
    });
});
