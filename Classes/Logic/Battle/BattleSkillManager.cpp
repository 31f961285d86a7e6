/*
 * Decides when heroes and the boss use their skills and what these do. Loading a troop turns table
 * rows into bonuses: lasting ones go to the troop at once, the others wait in its gauge. Hurts
 * fill the gauge with anger, a full one puts the troop in a queue, and the queue lets one skill go
 * at a time. The boss doesn't need anger but follows a list of times. A troop has to be loaded
 * before its hurts count.
 */
#include "Logic/Battle/BattleSkillManager.h"

#include "Config/Battle.h"
#include "Config/Buff.h"
#include "Config/Grants.h"
#include "Config/Hero.h"
#include "Config/Xml/Battle.h"
#include "Config/Xml/WorldBoss.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/BattleTroopAgent.h"

void BattleSkillManager::update(float seconds)
{
    // Comes before the queue, so a troop whose gauge is full can strike in the same step.
    updateAnger(seconds);
    for (; !m_ready.empty(); m_ready.pop_front()) { // who is frozen waits for the thaw, and nobody for him
        const auto* first = m_battle.objects.getBattleAttackableAgent(m_ready.front());
        if (!first || !first->isValid() || !first->isFrozen()) break;
        // Out of the queue but ready again, so updateAnger puts him back at the end once he has
        // thawed, if he still fights with full anger.
        m_gauges[m_ready.front()].isReady = true;
    }
    if (m_ready.empty()) {
        // The pause therefore only separates troops that wait together; an empty queue ends it
        // early.
        m_sinceSkillSec = kBetweenSkillsSec; // the next one strikes at once
    } else if ((m_sinceSkillSec += seconds) >= kBetweenSkillsSec) {
        m_sinceSkillSec = 0;
        const int troop = m_ready.front();
        m_ready.pop_front();
        fireSkill(troop);
    }
    for (auto& [type, strategy] : m_strategies)
        strategy.leftSec = std::max(0.f, strategy.leftSec - seconds);
    updateBoss(seconds);
}

// Heroes

void BattleSkillManager::loadTroopSkillData(IBattleAttackableAgent& troop)
{
    const auto& data = troop.getFightData();
    if (!HeroConfig::singleton().getHeroCfgInfoByID(data.heroId)) return;
    // The gauge starts afresh, so loading a troop again drops its anger and skills.
    Gauge& gauge = m_gauges[data.objectId];
    gauge = {.heroId = data.heroId};
    for (const auto& skill : getSpecHeroSkill(data.heroId, std::max(1, data.heroQuality)))
        readSkill(gauge, data.soldierType, skill.id, skill.value);
    // Only after all skills are read, since a later one may still replace a lasting bonus. What is
    // handed over here leaves the gauge, and applySkill finds only skills that strike.
    std::erase_if(gauge.skills, [&](const Skill& skill) {
        if (skill.work != Work::Always) return false;
        troop.addSkillBonus(skill.bonus);
        return true;
    });
}

void BattleSkillManager::readSkill(Gauge& gauge, int own, int skill, int level)
{
    const auto* row = HeroSkillConfig::singleton().getSkillInfo(skill);
    const auto* cell = HeroSkillConfig::singleton().getSkillLvInfo(skill, level);
    if (!row || !cell) return;
    std::vector<Skill> found;
    for (const int id : cell->CulEffect) {
        const auto* effect = CSkillEffectConfig::singleton().getConfigInfo(unsigned(id));
        if (!effect || row->InnerSkill || effect->Target != 3 || effect->Value.empty()) continue;
        static constexpr EBattleAbility kRaised[] = {eBA_Attack, eBA_Defence, eBA_Hp};
        // The type picks the ability by its distance from 200: 201 raises defence.
        if (effect->Type >= 200 && effect->Type <= 202)
            found.push_back({Work::Always, own, {kRaised[effect->Type - 200], effect->Value[0]}});
    }
    for (const int id : cell->SkillEffect) {
        const auto* effect = CSkillEffectConfig::singleton().getConfigInfo(unsigned(id));
        if (!effect) continue;
        const auto& value = effect->Value;
        const auto [when, what] = effect->trigger;
        // 0 stands for every kind of soldier, as IsTargetAcceptSoldierTyp reads it.
        const int against = when == 2 && IsValidEBattleSoldierType(what) ? what : 0;
        if (effect->Type == 203 && !value.empty())
            found.push_back({Work::Hurt, own, {eBA_Hurt, value[0], against, 1}});
        if (effect->Type != 213 || value.size() < 4) continue;
        static constexpr EBattleAbility kWeakened[] = {eBA_Attack, eBA_Defence, eBA_Hp};
        // Only the first positive value of the three counts: 0, 300, 200 weakens defence by 300
        // and leaves the 200 aside. The fourth value goes along with it.
        for (size_t i = 0; i < std::size(kWeakened); ++i) {
            if (value[i] <= 0) continue;
            found.push_back(
                {Work::Weakens,
                 own,
                 {kWeakened[i], -value[i], against, SBattleSkillBonus::kUntilDeath, value[3]}});
            break;
        }
    }
    // Collected first and replaced afterwards, so that several effects of one skill stay side by
    // side while those of an earlier skill go.
    for (const Skill& skill : found) // those of a later skill replace earlier ones of their kind
        std::erase_if(gauge.skills, [&](const Skill& old) { return old.work == skill.work; });
    gauge.skills.insert(gauge.skills.end(), found.begin(), found.end());
}

void BattleSkillManager::increaseSkillMP(int troop, float amount)
{
    const auto found = m_gauges.find(troop);
    // Units without a gauge are passed over, and a full gauge stays as it is until it is spent or
    // fades.
    if (found == m_gauges.end() || found->second.anger >= kFullAnger) return;
    found->second.anger = std::clamp(found->second.anger + amount, 0.f, kFullAnger);
}

float BattleSkillManager::getAngerPercent(int troop) const
{
    const auto found = m_gauges.find(troop);
    // Empty has to be caught here, because CalculatePercent would make 0.01 of it.
    return found == m_gauges.end() || found->second.anger <= 0
        ? 0
        : CalculatePercent(found->second.anger, kFullAnger);
}

void BattleSkillManager::onHurt(const IBattleAttackableAgent& unit, EBattleFightHurtType type)
{
    const auto& params = BattleTroopFacadeConfig::singleton().Params;
    const bool isSkill = type != eBFHT_Normal;
    // Comes from the unit that did the hurting or took it, as the caller chooses; any type but the
    // normal one counts as a skill.
    increaseSkillMP(unit.getObjectId(), isSkill ? params.perAngerValueSkill : params.perAngerValueNormal);
}

void BattleSkillManager::updateAnger(float seconds)
{
    const auto& params = BattleTroopFacadeConfig::singleton().Params;
    for (auto& [id, gauge] : m_gauges) {
        const auto* troop =
            dynamic_cast<const BattleTroopAgent*>(m_battle.objects.getBattleAttackableAgent(id));
        const bool fights = troop && troop->isValid() && troop->isAttacking();
        // Fighting sets the idle time back, so anger fades only after a whole interval without a
        // fight, and then by one portion per interval.
        if (fights || gauge.anger <= 0) {
            gauge.idleSec = 0;
        } else if ((gauge.idleSec += seconds) >= params.angerReduceIntervalSecond) {
            gauge.idleSec = 0;
            gauge.anger = std::max(0.f, gauge.anger - params.perAngerValueReduce);
        }
        if (!fights || troop->isFrozen() || !gauge.isReady || gauge.anger < kFullAnger) continue;
        // Keeps the troop from entering the queue again in the next step; fireSkill or the thaw in
        // update sets it back.
        gauge.isReady = false;
        m_ready.push_back(id);
    }
}

void BattleSkillManager::fireSkill(int id)
{
    Gauge& gauge = m_gauges[id];
    // Spent before the checks below: a caster who has died or lost his enemy uses up his turn and
    // his anger without a strike.
    gauge.anger = 0;
    gauge.isReady = true;
    auto* caster = dynamic_cast<BattleTroopAgent*>(m_battle.objects.getBattleAttackableAgent(id));
    if (!caster || !caster->isValid() || !caster->getEnemyAgent()) return;
    auto* target = static_cast<IBattleAttackableAgent*>(caster->getEnemyAgent());
    const auto* look = Battle_animationXml::singleton().getCellByKey(gauge.heroId);
    // Without a look the skill works at once, and the battle isn't told that it was fired.
    if (!look) return applySkill(gauge, *caster, *target);
    m_battle.skillFired(id);

    const auto play = [this, target](int effect, IntPoint offset) {
        if (effect < 1) return;
        m_battle.effect(effect, target->getAgentPosition() + Vec2{float(offset.x), float(offset.y)});
    };
    const int first = look->skill == Battle_animationXml::kFrozen ? 0 : look->effect1; // nobody is frozen
    play(look->effect2, look->effect2_P);
    play(look->effect3, look->effect3_P);
    // The second and third effects play right away, while the first one and the skill itself wait
    // for its time. Both units are held by pointer, which works because the object manager keeps
    // them until the battle ends; the gauge has to stay in place as well.
    m_battle.after(first > 0 ? look->effect1_time : 0, [=, this, &gauge] {
        play(first, look->effect1_P);
        applySkill(gauge, *caster, *target);
    });
}

void BattleSkillManager::applySkill(Gauge& gauge, BattleTroopAgent& caster, IBattleAttackableAgent& target)
{
    constexpr int kSound = 71;
    m_battle.sound(kSound);
    const int own = caster.getFightData().soldierType;
    for (const Skill& skill : gauge.skills) {
        if (skill.work == Work::Hurt) {
            if (!IsTargetAcceptSoldierTyp(skill.fireType, own)) continue;
            // The bonus comes before the hurt it is meant for.
            caster.addSkillBonus(skill.bonus);
            caster.triggerSkillHurt(eBFHT_Skill);
        } else if (
            gauge.weakened != target.getObjectId() &&
            IsTargetAcceptSoldierTyp(skill.bonus.soldierType, target.getFightData().soldierType)) {
            SBattleSkillBonus bonus = skill.bonus;
            bonus.soldierType = 0; // it chose whom it weakens; from then on it counts against everybody
            target.addSkillBonus(bonus);
            gauge.weakened = target.getObjectId();
        }
    }
}

// The boss

void BattleSkillManager::loadBossSchedule()
{
    // Without a row the list of times stays empty, and updateBoss never strikes.
    m_boss = {};
    const auto* row = World_bossXml::singleton().getCellByIndex(0);
    if (!row) return;
    m_boss.times.assign(row->skill_time.begin(), row->skill_time.end());
    m_boss.noticeSec = float(row->skill_notice);
}

void BattleSkillManager::updateBoss(float seconds)
{
    // After a strike its time stays in front until the pause is over; only then does the next one
    // count.
    if (!m_boss.isWaiting && (m_boss.sinceStrikeSec += seconds) >= kBetweenSkillsSec) {
        m_boss.times.pop_front();
        m_boss.isWaiting = true;
        m_boss.hasWarned = false;
    }
    auto* boss = dynamic_cast<BattleBossAgent*>(m_battle.data.getBoss());
    if (!boss || m_boss.times.empty() || !m_boss.isWaiting) return;
    // Times count from the start of the battle. One of 60 with a notice of 5 warns at 55 and
    // strikes at 60.
    const float leftSec = m_boss.times.front() - m_battle.getElapsedSec();
    if (!m_boss.hasWarned && leftSec <= m_boss.noticeSec) {
        // Set even if the boss can't act, so the target is chosen once for each time.
        m_boss.hasWarned = true;
        std::vector<const IBattleAttackableAgent*> troops;
        for (const auto& [id, unit] : m_battle.objects.getAgents())
            if (unit->isAttacker() && unit->isValid() && unit->getFightData().kind == eBFD_Troop)
                troops.push_back(unit.get());
        // The random number may reach the count itself, hence the limit to the last index below.
        const auto chosen = size_t(m_battle.random(0, float(troops.size())));
        // The place is fixed at the warning, so troops that leave it in time escape the strike.
        m_boss.target = troops.empty() ? boss->getAgentPosition()
                                       : troops[std::min(chosen, troops.size() - 1)]->getAgentPosition();
        if (boss->isValid()) // of what it strikes, whatever its description says
            m_battle.bossWarned(
                m_boss.target, readStrike(boss->getSkill(), 1).radius, std::max(0.f, leftSec));
    }
    // A time that ran out during the pause gets here in the same step as its warning.
    if (leftSec > 0) return;
    // The time is used up even when the boss is no longer valid.
    m_boss.isWaiting = false;
    m_boss.sinceStrikeSec = 0;
    if (!boss->isValid()) return;
    boss->castSkill();
    playMiceSkillEffect(boss->getSkill(), 1, m_boss.target, eBPT_Defender);
}
