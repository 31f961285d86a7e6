#include "Logic/Battle/LogicBattle.h"

#include "Config/Xml/Pve.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Core/Random.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Net/Taps.h"

static constexpr int kPatienceMs = 15'000;

void LogicBattle::init()
{
    using Self = LogicBattle;
    receive(
        &Self::onChallengeReturn, &Self::onBossChallengeReturn, &Self::onResultReturn,
        &Self::onBossResultReturn, &Self::onQuickLoginSync);
    listen(CGameLogic::singleton().loginLeft, [this] {
        if (CGameLogic::singleton().getGameState() == E_Game_State::Entering) return; // broken off
        const auto owed = std::exchange(*m_owed, {});
        if (!owed) return;
        if (owed->hasEnded) m_brokenOff.remember(false);
        for (const auto& step : {owed->report, owed->won})
            if (step) step();
    });
    m_brokenOff.init(); // after that
    listen(CTutorialManager::singleton().rested, [this] {
        while (m_state.lessonPauses > 0)
            resumeAfterLesson();
    });
}

void LogicBattle::OnGameReloaded()
{
    const bool isFighting = m_state.state == State::Fighting;
    const bool hasEnded = m_state.state == State::Reporting || (isFighting && m_state.endSec >= 0);
    if (hasEnded || (isFighting && m_state.setup.type == eBT_Boss))
        *m_owed = Owed{hasEnded, makeReporter(), m_state.tellsWin()};
    if (m_state.state == State::Result) *m_owed = Owed{true, {}, m_state.tellsWin()};
    m_state = {};
}

// From the choice to the answer

void LogicBattle::preparePEVBattle(int chapter, int section, OnStageWon onWon)
{
    if (m_state.state != State::Idle || !Pve_chapterXml::singleton().getCellByKey(chapter, section)) return;
    m_state = {.setup = {.type = eBT_Pve, .chapter = chapter, .section = section}};
    m_state.onStageWon = std::move(onWon);
    troopsAsked([this](const Heroes& heroes, const Soldiers& soldiers) { start(heroes, soldiers); });
}

void LogicBattle::prepareVillageBattle(int village, int event, std::function<void(int)> onWon)
{
    if (m_state.state != State::Idle) return;
    m_state = {.setup = {.type = eBT_Village, .village = village, .villageEvent = event}};
    m_state.onVillageWon = std::move(onWon);
    troopsAsked([this](const Heroes& heroes, const Soldiers& soldiers) { start(heroes, soldiers); });
}

void LogicBattle::prepareMonsterBossBattle()
{
    if (m_state.state != State::Idle) return;
    m_state = {.setup = {.type = eBT_Boss}};
    troopsAsked([this](const Heroes& heroes, const Soldiers& soldiers) { start(heroes, soldiers); });
}

static PVEHeroArmyInfo troopOf(int hero, int64_t soldiers) // as the player knows it
{
    PVEHeroArmyInfo troop;
    troop.heroId = hero;
    troop.soldierId = HeroDataManager::getSoldierID(hero);
    troop.soldierCount = int32_t(soldiers);
    if (const auto* info = heroes().getHeroInfoByID(hero)) {
        troop.heroLevel = info->level;
        troop.heroAttribute = uint8_t(info->star);
    }
    return troop;
}

void LogicBattle::start(const Heroes& heroes, const Soldiers& soldiers)
{
    if (m_state.state != State::Idle || m_state.setup.type == eBT_None) return;
    std::vector<QueueHeroInfo> queue;
    m_state.setup.troops.clear();
    for (const int hero : heroes) {
        const auto count = soldiers.find(hero);
        if (count == soldiers.end() || count->second <= 0) continue;
        queue.push_back({uint32_t(hero), uint32_t(count->second)});
        m_state.setup.troops.push_back(troopOf(hero, count->second));
    }
    if (queue.empty() || !mayFightBoss()) return;
    const auto open = PVEManager::singleton().getCurUnLockSection();
    m_state.setup.progress = open.chapter * 1000 + open.section;
    m_state.starsBefore =
        PVEManager::singleton().getStarNumByChapter(m_state.setup.chapter, m_state.setup.section);
    m_state.setup.seed = unsigned(randomInt(1, 0x7fffffff));
    m_state.state = State::Asked;
    if (m_state.setup.type == eBT_Boss) {
        send(CMSG_WORLD_BOSS_CHALLENGE_REQUEST{.queueHeroes = queue});
    } else {
        CMSG_PVE_CHALLENGE_REQUEST request;
        request.troops.assign(queue.begin(), queue.end());
        send(request);
    }
    watch();
    challenged();
}

bool LogicBattle::mayFightBoss() // or another battle
{
    using Boss = CWorldBossActivityManager;
    if (m_state.setup.type != eBT_Boss) return true;
    const auto entry = Boss::singleton().canEnterBattleScene();
    if (entry == Boss::Entry::Open) return true;
    m_state = {};
    showTip(
        {.textId = entry == Boss::Entry::TooLate ? "champion_war_event_warzone_info_2"
                                                 : "champion_war_event_warzone_info_3"});
    bossClosed();
    return false;
}

void LogicBattle::watch()
{
    m_state.waiting = DelayCaller::create([this] {
        if (m_state.state == State::Asked) return fail();
        if (m_state.state != State::Reporting) return;
        auto& game = CGameLogic::singleton();
        const bool logsIn = !game.isActiveState() || Taps::singleton().isLineAway();
        if (!logsIn && std::exchange(m_state.hasAskedAgain, true)) {
            showTip({.textId = "battle_no_answer"});
            return quitBattle();
        }
        if (!logsIn) game.quickLogin(); // then the server tells whether the report has come
        watch();
    });
    if (m_state.state == State::Asked) return m_state.waiting->await();
    m_state.waiting->start(kPatienceMs); // after a lost connection the server tells whether it has come
}

void LogicBattle::fail()
{
    m_state = {};
    showTip({.textId = "battle_cannot_begin"});
}

void LogicBattle::onChallengeReturn(const CMSG_PVE_CHALLENGE_RETURN& m)
{
    if (m_state.state == State::Asked && m_state.setup.type != eBT_Boss) begin(0, m.troops, m.globalBonus);
}

void LogicBattle::onBossChallengeReturn(const CMSG_WORLD_BOSS_CHALLENGE_RETURN& m)
{
    if (m_state.state != State::Asked || m_state.setup.type != eBT_Boss) return;
    m_state.setup.bossSet = m.bossId;
    begin(m.bossHp, m.heroArmies, m.globalBonus);
}

static std::string automaticKey()
{
    return GetMainPlayer()->getKey("battle-automatic");
}

void LogicBattle::begin(int64_t bossHp, const std::vector<PVEHeroArmyInfo>& troops, const GlobalBonus& bonus)
{
    if (troops.empty()) return fail();
    for (const auto& troop : troops) { // in whatever order: each keeps the place that he chose for it
        const auto own = std::ranges::find(m_state.setup.troops, troop.heroId, &PVEHeroArmyInfo::heroId);
        if (own == m_state.setup.troops.end()) return fail();
        *own = troop;
    }
    m_state.setup.bossHp = bossHp;
    m_state.setup.bonus = bonus;
    m_state.stage = std::make_unique<StageBattle>(m_state.setup);
    if (!m_state.stage->isReady()) return fail();
    m_state.waiting = nullptr;
    m_state.state = State::Fighting;
    if (KeyValueStore::singleton().getBool(automaticKey())) m_state.stage->battle.order({.automatic = 1});
    m_brokenOff.remember(true);
}

// The fight

void LogicBattle::letTimePass(float seconds)
{
    if (m_state.state != State::Fighting || isPaused()) return;
    constexpr int kMostSteps = 5; // in a frame
    auto& battle = m_state.stage->battle;
    m_state.owedSec = std::min(m_state.owedSec + seconds, kMostSteps * ::Battle::kStepSec);
    while (m_state.owedSec >= ::Battle::kStepSec && m_state.state == State::Fighting && !isPaused()) {
        m_state.owedSec -= ::Battle::kStepSec;
        battle.step();
        constexpr float kAfterVictorySec = 1;
        if (m_state.endSec < 0 && battle.events.isTaskDefeateTriggered()) return requestQuitBattle();
        if (m_state.endSec < 0 && battle.events.isTaskVictoryTriggered()) m_state.endSec = kAfterVictorySec;
        if (m_state.endSec >= 0 && (m_state.endSec -= ::Battle::kStepSec) <= 0) return requestQuitBattle();
    }
}

void LogicBattle::pause()
{
    if (!m_state.stage) return;
    if (++m_state.pauses == 1) paused();
}

void LogicBattle::resume()
{
    if (m_state.pauses > 0 && --m_state.pauses == 0 && m_state.state == State::Fighting) resumed();
}

void LogicBattle::pauseForLesson()
{
    if (m_state.stage) ++m_state.lessonPauses;
    pause();
}

void LogicBattle::resumeAfterLesson()
{
    if (m_state.lessonPauses > 0) --m_state.lessonPauses;
    resume();
}

int LogicBattle::getShownSec() const
{
    if (!m_state.stage) return 0;
    const auto& battle = m_state.stage->battle;
    const int limit = battle.events.getLimitSec(), passed = int(battle.getElapsedSec());
    return limit ? std::max(0, limit - passed) : passed;
}

bool LogicBattle::isCurrentGuideBattle() const
{
    const auto& setup = m_state.setup;
    return setup.type == eBT_Pve && setup.chapter == 1 && (setup.section == 1 || setup.section == 2);
}

void LogicBattle::updateCheckedTroop(int troop)
{
    const int before = m_state.checked;
    m_state.checked = troop == before ? 0 : troop;
    if (before) selectionChanged(eBPT_Attacker, before, false);
    if (m_state.checked) selectionChanged(eBPT_Attacker, m_state.checked, true);
}

int LogicBattle::getCheckedTroop() const
{
    if (!m_state.stage || !m_state.checked) return 0;
    const auto* troop = m_state.stage->battle.objects.getBattleAttackableAgent(m_state.checked);
    return troop && troop->isValid() ? m_state.checked : 0;
}

void LogicBattle::orderTo(Vec2 place)
{
    if (const int troop = getCheckedTroop(); troop && m_state.state == State::Fighting)
        m_state.stage->battle.order({.troop = troop, .place = place});
}

void LogicBattle::setAutomatic(bool on)
{
    if (m_state.state != State::Fighting) return;
    m_state.stage->battle.order({.automatic = on ? 1 : -1});
    KeyValueStore::singleton().setBool(automaticKey(), on);
}

bool LogicBattle::attack(int target)
{
    const int troop = getCheckedTroop();
    if (m_state.state != State::Fighting || !troop) return false;
    auto& battle = m_state.stage->battle;
    const auto* unit = battle.objects.getBattleAttackableAgent(target);
    if (!unit || unit->isAttacker() || !unit->isValid() || unit->isHidden()) return false;
    battle.order({.troop = troop, .target = target});
    selectionChanged(eBPT_Defender, target, true);
    return true;
}

std::string LogicBattle::describe() const
{
    if (!m_state.stage) return "";
    const auto& battle = m_state.stage->battle;
    const auto own = battle.data.getTroops(eBPT_Attacker), theirs = battle.data.getTroops(eBPT_Defender);
    char text[160];
    std::snprintf(
        text, sizeof text, "battle: %d, %.1f s, ours %lld/%lld, theirs %lld/%lld, stars %d",
        m_state.setup.getStageId(), double(battle.getElapsedSec()), (long long) own.amount,
        (long long) own.maximum, (long long) theirs.amount, (long long) theirs.maximum,
        battle.events.getStarNum());
    return text;
}

MADE_HERE(LogicBattle);
