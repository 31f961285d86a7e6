/*
 * Keeps the levels and last uses of the lord's skills and answers requests to raise or use them.
 * Learnt levels are merged with what the settings and the city's buildings grant, and the table
 * row for the merged level decides effect, price and times. Whether a skill works or rests is not
 * stored but worked out from its last use and the clock, so the handler that notes a use also
 * decides what the effect sources below report.
 */
#include "Config/Global.h"
#include "Config/Xml/Castle.h"
#include "Config/Xml/Lord.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Lord/LordSkillMsg.h"

namespace {
struct LordSkills {
    std::map<int32_t, int32_t> levels = {{1, 3}, {2, 2}, {3, 2}, {10, 1}, {11, 1}, {12, 1}};
    std::map<int32_t, int64_t> used; // when

    static LordSkills ofNewPlayer() { return {.levels = {}}; }
};
} // namespace

static std::map<int32_t, int32_t> levelsOf(
    LocalServer& server) // what he has learnt, and what the city brings
{
    // A copy, so what the city adds never gets into the stored levels and goes when the building
    // goes.
    auto levels = server.data<LordSkills>("LordSkill").levels;
    const auto& leader = CGlobalConfig::singleton().Leader_parameter;
    // Set before the loop, so that buildings add to this 1 instead of being overwritten by it.
    if (leader.SkillID && castleOf(server) >= leader.Castle_lv) levels[leader.SkillID] = 1;
    // Rows up to the building's level add up: if rows 5 and 10 both unlock a skill, a building of
    // level 12 gives it two levels.
    for (const auto& [position, building] : cityOf(server).buildings)
        if (const auto* glory = Castle_gloryXml::singleton().getHeadByKey(building.kind))
            for (const auto* row : glory->getDataArr())
                if (row->unlock_skill && row->Level <= building.level) ++levels[row->unlock_skill];
    return levels;
}

static const Lord_skillXml::Cell* skillRow(LocalServer& server, int32_t skill) // null: he doesn't have it
{
    // Goes by the merged level, so a skill that only a building grants can be used too.
    return Lord_skillXml::singleton().getCellByKey(skill, lookUp(levelsOf(server), skill, 0));
}

static int researchFor(LocalServer& server, int32_t skill) // each level of it leads to the next effect
{
    // The result is added to EffectID: with the two sciences at 2 and 1, the effect three places
    // further on applies.
    const auto* row = Lord_skillXml::singleton().getHeadByKey(skill);
    return row ? levelOfScience(server, row->ScienceID) + levelOfScience(server, row->ScienceID_2) : 0;
}

// Active skills work for a while after each use, the others always.
enum class Skill { Always, InUse, Rests };
template <Skill State>
static std::vector<int> effectsOf(LocalServer& server)
{
    const auto& own = server.data<LordSkills>("LordSkill");
    std::vector<int> effects;
    for (const auto& [skill, level] : levelsOf(server))
        if (const auto* row = Lord_skillXml::singleton().getCellByKey(skill, level)) {
            // A skill used at 1000 with a ContinueTime of 300 works up to 1299 and rests from
            // 1300. One without a noted use counts from 0.
            const bool isInUse = lookUp(own.used, skill, int64_t(0)) + row->ContinueTime > server.now();
            const Skill state = !row->CDTime ? Skill::Always : isInUse ? Skill::InUse : Skill::Rests;
            if (state == State) effects.push_back(row->EffectID + researchFor(server, skill));
        }
    return effects;
}
static const EffectSource s_skillEffects(effectsOf<Skill::Always>),
    s_usedSkills(effectsOf<Skill::InUse>, false);
static const IdleEffects s_restingSkills(effectsOf<Skill::Rests>);

static Responder lordSkill([](LocalServer& server) {
    auto& own = server.data<LordSkills>("LordSkill");
    server.onEnter([&] {
        CMSG_LORD_SKILL_SYN all;
        // These are the learnt levels alone, without the city's.
        for (const auto& [skill, level] : own.levels)
            all.levels.push_back({skill, level});
        for (const auto& [skill, time] : own.used)
            if (const auto* row = skillRow(server, skill))
                all.activeSkills.push_back({skill, time, row->ContinueTime, row->CDTime});
        server.push(all);
    });
    server.on<CMSG_LORD_SKILL_UPGRADE_REQUEST>([&](auto& request) {
        // Counts from the learnt level, not the merged one. After the last level of the table no
        // row is found, and the request stays unanswered.
        const int32_t level = lookUp(own.levels, request.skillId, 0) + 1;
        if (!Lord_skillXml::singleton().getCellByKey(request.skillId, level)) return;
        own.levels[request.skillId] = level;
        server.push(CMSG_LORD_SKILL_UPGRADE_RETURN{.skillId = request.skillId, .level = uint8_t(level)});
    });
    server.on<CMSG_LORD_SKILL_USE_ACTIVE_REQUEST>([&](auto& request) {
        const auto* row = skillRow(server, request.skillId);
        // The rest is counted from the start of the last use, not from the end of its effect. It
        // is checked before spend(), so a refused use costs nothing.
        if (!row || lookUp(own.used, request.skillId, int64_t(0)) + row->CDTime > server.now()) return;
        if (row->medal && !spend(server, {row->Type, row->medal})) return;
        own.used[request.skillId] = server.now();
        server.push(CMSG_LORD_SKILL_USE_ACTIVE_RETURN{
            .skillId = request.skillId,
            .useTime = server.now(),
            .effectSeconds = row->ContinueTime,
            .coolDownSeconds = row->CDTime});
    });
});
