#include "Config/Xml/Lord.h"
#include "LocalServer/Effects.h"
#include "Protocol/Lord/LordSkillMsg.h"

namespace {
struct LordSkills {
    std::map<int32_t, int32_t> levels = {{1, 2}, {2, 1}};
    std::map<int32_t, int64_t> used; // when

    static LordSkills ofNewPlayer() { return {.levels = {}}; }
};
} // namespace

static const Lord_skillXml::Cell& rowOf(const LordSkills& own, int32_t skill)
{
    static const Lord_skillXml::Cell s_none;
    const auto level = own.levels.find(skill); // castles bring some, too
    const auto* row =
        Lord_skillXml::singleton().getCellByKey(skill, level == own.levels.end() ? 1 : level->second);
    return row ? *row : s_none;
}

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
        for (const auto& [skill, time] : own.used) {
            const auto& row = rowOf(own, skill);
            all.activeSkills.push_back({skill, time, row.ContinueTime, row.CDTime});
        }
        server.push(all);
    });
    server.on<CMSG_LORD_SKILL_UPGRADE_REQUEST>([&](auto& request) {
        const int32_t level = ++own.levels[request.skillId];
        server.push(CMSG_LORD_SKILL_UPGRADE_RETURN{.skillId = request.skillId, .level = uint8_t(level)});
    });
    server.on<CMSG_LORD_SKILL_USE_ACTIVE_REQUEST>([&](auto& request) {
        const auto& row = rowOf(own, request.skillId);
        own.used[request.skillId] = server.now();
        if (row.medal) server.earn(row.Type, -row.medal);
        server.push(CMSG_LORD_SKILL_USE_ACTIVE_RETURN{
            .skillId = request.skillId,
            .useTime = server.now(),
            .effectSeconds = row.ContinueTime,
            .coolDownSeconds = row.CDTime});
    });
});
