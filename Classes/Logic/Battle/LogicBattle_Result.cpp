// The report of a battle, its answer, and the way back.
#include "Config/Xml/Pve.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Village.h"
#include "Engine/Core/Files.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/CLoadingManager.h"
#include "Net/Taps.h"

void LogicBattle::requestQuitBattle()
{
    if (m_state.state != State::Fighting) return;
    m_state.state = State::Reporting;
    paused(); // for good
    const auto& battle = m_state.stage->battle;
    Files::singleton().write(
        "last_battle.txt", packBattle(m_state.setup, battle.getOrders(), battle.getSteps()));
    Taps::singleton().isLineAway() ? watch() : report(); // else `onQuickLoginSync` does it
}

uint16_t LogicBattle::getAnswerId() const
{
    return m_state.setup.type == eBT_Boss ? CMSG_WORLD_BOSS_BATTLE_RESULT_RETURN{}.id
                                          : CMSG_PVE_BATTLE_RESULE_RETURN{}.id;
}

void LogicBattle::report()
{
    CLoadingManager::singleton().setGlobalLoading(getAnswerId());
    makeReporter()();
    watch();
}

std::function<void()> LogicBattle::makeReporter() const
{
    if (m_state.setup.type == eBT_Boss)
        return [this, damage = getDamage()] {
            send(CMSG_WORLD_BOSS_BATTLE_RESULT_REQUEST{.battleValue = damage});
        };
    return [this, result = makeReport()] { send(result); };
}

int32_t LogicBattle::getDamage() const
{
    const int64_t most = std::numeric_limits<int32_t>::max();
    return int32_t(std::min(most, m_state.stage->battle.data.getHurt()));
}

CMSG_PVE_BATTLE_RESULE_REQUEST LogicBattle::makeReport() const
{
    const auto& battle = m_state.stage->battle;
    const auto& setup = m_state.setup;
    constexpr uint8_t kVillageWon = 255;
    const int stars = battle.events.getStarNum();
    CMSG_PVE_BATTLE_RESULE_REQUEST m{.isPve = setup.type == eBT_Pve, .stageId = setup.getStageId()};
    m.stars = setup.type == eBT_Pve ? uint8_t(stars) : stars > 0 ? kVillageWon : 0;
    double powerLost[2] = {};
    for (const auto& [id, unit] : battle.objects.getAgents()) {
        const auto& data = unit->getFightData();
        if (data.kind == eBFD_Trap) continue; // it has no soldiers
        const auto lost = int32_t(data.maximum - data.amount);
        const bool own = data.side == eBPT_Attacker;
        const bool hasRow =
            data.kind == eBFD_Troop && data.owner != eBO_Script && (own ? data.owner == eBO_Player : true);
        if (hasRow) {
            constexpr int kHero = 10'000;
            auto& rows = own ? m.attackers : m.defenders;
            rows.push_back(
                {own ? data.heroId : id + data.heroId * kHero, uint8_t(data.heroQuality), data.heroLevel,
                 data.soldierId, int32_t(data.dealt), lost, int32_t(data.maximum)});
        } else {
            auto& others = own ? m.otherAttackers : m.otherDefenders;
            others.damage += int32_t(data.dealt);
            others.lost += lost;
            others.atStart += int32_t(data.maximum);
        }
        const int soldier = data.soldierId;
        if (data.kind == eBFD_Troop) {
            const auto* row = SoldiersXml::singleton().getCellByKey(soldier / 1000, soldier);
            powerLost[data.side] -= row ? row->Power * lost : 0;
        } else if (const auto* row = Soldiers_pveXml::singleton().getCellByKey(soldier / 100, soldier)) {
            powerLost[data.side] -= row->Power * lost;
        }
    }
    m.otherAttackers.damage += int32_t(battle.data.getStrategyHurt(eBPT_Attacker));
    m.otherDefenders.damage += int32_t(battle.data.getStrategyHurt(eBPT_Defender));
    m.attackerPowerLost = int32_t(powerLost[eBPT_Attacker]);
    m.defenderPowerLost = int32_t(powerLost[eBPT_Defender]);
    return m;
}

void LogicBattle::onResultReturn(const CMSG_PVE_BATTLE_RESULE_RETURN& m)
{
    if (m_state.state != State::Reporting || m_state.setup.type == eBT_Boss) return;
    if (m_state.setup.type == eBT_Pve) {
        raise(m.won ? "GuidePVEResult" : "GuidePVEResultFail");
        PVEManager::singleton().setChallenged(true);
    }
    showResult();
}

void LogicBattle::onBossResultReturn(const CMSG_WORLD_BOSS_BATTLE_RESULT_RETURN& m)
{
    if (m_state.state != State::Reporting || m_state.setup.type != eBT_Boss) return;
    m_state.bossRefused = m.result != 0;
    if (!m_state.bossRefused) m_state.bossRewards = m.rewardList;
    showResult();
}

// After a new login: the server has the result, or it was lost on the way.
void LogicBattle::onQuickLoginSync(const CMSG_SYNC_PVE_QUICK_LOGIN& m)
{
    if (auto& owed = *m_owed; m.state == 1 && owed) { // only its answer was lost
        if (owed->hasEnded) m_brokenOff.remember(false);
        owed->report = {};
    }
    if (m_state.state != State::Reporting) return;
    if (m.state == 1)
        showResult();
    else
        report();
}

void LogicBattle::showResult()
{
    CLoadingManager::singleton().onMsg(getAnswerId()); // a login may have brought the answer
    m_brokenOff.remember(false);
    m_state.waiting = nullptr;
    m_state.state = State::Result;
    resultCame(makeResult());
}

SBattleResult LogicBattle::makeResult() const
{
    const auto& setup = m_state.setup;
    const auto& battle = m_state.stage->battle;
    SBattleResult result{
        .type = setup.type,
        .victory = battle.events.isTaskVictoryTriggered(),
        .stars = battle.events.getStarNum(),
        .tasks = battle.events.getTasks(),
        .damage = battle.data.getHurt(),
        .chapter = setup.chapter,
        .section = setup.section};
    const auto add = [&](const auto& items) {
        for (const auto& item : items)
            result.rewards.push_back({item.id, item.count});
    };
    if (setup.type == eBT_Boss) {
        result.rewards = m_state.bossRewards;
        if (!m_state.bossRefused) result.drops = battle.data.getDropped();
    } else if (setup.type == eBT_Village) {
        result.stars = result.victory ? 3 : 0;
        const auto* row = VillageXml::singleton().getCellByKey(setup.village);
        if (!result.victory) return result;
        if (!setup.villageEvent && row) add(row->Reward1);
        if (setup.villageEvent)
            for (const auto* level : Village_event_1Xml::singleton().getDataArr())
                if (const auto* event = level->getCellByKey(setup.villageEvent)) {
                    add(event->village_event_1_reward);
                    break;
                }
    } else if (const auto* row = Pve_chapterXml::singleton().getCellByKey(setup.chapter, setup.section)) {
        const int before = m_state.starsBefore;
        if (before < 1 && result.stars >= 1) add(row->Reward1);
        if (before < 2 && result.stars >= 2) add(row->Reward2);
        if (before < 3 && result.stars >= 3) add(row->Reward3);
    }
    return result;
}

std::function<void()> LogicBattle::Battle::tellsWin() const
{
    if (!stage->battle.events.isTaskVictoryTriggered()) return {};
    return [onStage = onStageWon, onVillage = onVillageWon, chapter = setup.chapter, section = setup.section,
            village = setup.village, stars = stage->battle.events.getStarNum()] {
        if (onStage) onStage(chapter, section, stars);
        if (onVillage) onVillage(village);
    };
}

void LogicBattle::quitBattle()
{
    if (m_state.setup.type == eBT_None) return;
    CLoadingManager::singleton().onMsg(getAnswerId()); // which may never come
    m_brokenOff.remember(false);
    const auto ended = std::exchange(m_state, {}); // what shows it goes before it does
    if (const auto won = ended.state == State::Result ? ended.tellsWin() : nullptr) won();
    left(ended.setup);
    if (ended.state == State::Result && ended.setup.type == eBT_Village)
        raise(
            ended.stage->battle.events.isTaskVictoryTriggered() ? "GuideJvdian_Victory"
                                                                : "GuideJvdian_Defeat");
}
