#include "Logic/Hero/HeroDataManager.h"

#include "App/AudioManager.h"
#include "App/CSystemEnvironment.h"
#include "Config/Language.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"

#include <cmath>

void HeroDataManager::init()
{
    receive(&HeroDataManager::onHeroInfo, &HeroDataManager::onCmsgHeroKillMonsterAward);
    listen(ItemManager::singleton().itemsChanged, [this](const Ids&, const Ids& items) {
        Ids changed;
        for (const auto& [id, hero] : m_state.heroes)
            if (std::ranges::count(items, hero.config.PieceID)) changed.push_back(id);
        if (changed.empty()) return;
        sortHeroes();
        heroesChanged(changed);
    });
    OnGameReloaded();
}

void HeroDataManager::OnGameReloaded()
{
    m_state = {};
    for (const auto& [id, row] : HeroConfig::singleton().getAllHeroCfg())
        m_state.heroes.emplace(id, ClientHeroInfo(row));
    sortHeroes();
}

void HeroDataManager::onHeroInfo(const CMSG_HERO_INFO& m)
{
    Ids changed;
    for (const HeroInfo& info : m.heroes)
        if (auto* hero = lookUp(m_state.heroes, info.heroId); hero && hero->setServerInfo(info))
            changed.push_back(info.heroId);
    sortHeroes();
    heroesChanged(changed);
    for (const int id : changed)
        if (m_state.joining.erase(id)) heroJoined(id);
}

void HeroDataManager::onCmsgHeroKillMonsterAward(const CMSG_HERO_KILL_MONSTER_AWARD& m)
{
    constexpr int64_t kAfterTheFightMs = 1000;
    m_state.awards.push_back(
        DelayCaller::create([this, hero = m.heroId, number = m.number] { heroAwarded(hero, number); }));
    m_state.awards.back()->start(kAfterTheFightMs);
}

bool HeroDataManager::reqRecruit(int hero)
{
    m_state.joining.insert(hero);
    return send(CMSG_HERO_RECRUIT_HERO{.heroId = hero});
}

bool HeroDataManager::reqUseExpBalls(int hero, std::vector<ExpBallInfo> books) const
{
    CMSG_HERO_USE_EXP_BALL request{.heroId = hero};
    request.items.assign(books.begin(), books.end());
    return send(request);
}

void HeroDataManager::updatePowers()
{
    for (auto& [id, hero] : m_state.heroes)
        hero.updateHeroPower();
    sortHeroes();
    heroesChanged(m_state.active);
}

void HeroDataManager::sortHeroes()
{
    auto& [heroes, active, byPower, byLevel, ready, others, joining, awards] = m_state;
    active.clear(), ready.clear(), others.clear();
    for (const auto& [id, hero] : heroes)
        (hero.recruited ? active : hero.isReadiness() ? ready : others).push_back(id);
    const auto by = [&](Ids& ids, auto key) {
        std::ranges::sort(ids, std::greater(), [&](int id) { return key(heroes.at(id)); });
    };
    by(active, [](const ClientHeroInfo& h) { return std::pair(h.qualityLv(), h.heroId); });
    byPower = active;
    by(byPower, [](const ClientHeroInfo& h) { return std::tuple(h.power, h.qualityLv(), h.heroId); });
    byLevel = active;
    by(byLevel, [](const ClientHeroInfo& h) { return std::tuple(h.level, h.power, h.qualityLv()); });
    by(ready, [](const ClientHeroInfo& h) { return std::pair(h.getChipPercent(), h.heroId); });
    by(others, [](const ClientHeroInfo& h) { return -h.config.Sort; });
}

int HeroDataManager::neighbour(int id, int step) const
{
    const auto* hero = getHeroInfoByID(id);
    Ids row = m_state.byPower;
    if (!hero || !hero->recruited) {
        row = m_state.ready;
        row.insert(row.end(), m_state.others.begin(), m_state.others.end());
    }
    if (row.empty()) return 0;
    const auto place = std::ranges::find(row, id);
    if (place == row.end()) return row.front();
    return row[(place - row.begin() + row.size() + step) % row.size()];
}

int HeroDataManager::getHeroTipNum() const
{
    return int(std::ranges::count_if(m_state.heroes, [](const auto& entry) {
        return entry.second.isReadiness() || entry.second.isCanUpGrade();
    }));
}

int HeroDataManager::getHeroHomeNum() const
{
    return int(std::ranges::count_if(
        m_state.active, [this](int id) { return m_state.heroes.at(id).isInHomeTown(); }));
}

int64_t HeroDataManager::getActivityHeroTotalPower() const
{
    int64_t sum = 0;
    for (const int id : m_state.active)
        sum += m_state.heroes.at(id).power;
    return sum;
}

int HeroDataManager::getHeroSoldierNum() const
{
    int sum = 0;
    for (const int id : m_state.active)
        sum += m_state.heroes.at(id).soldierNum();
    return sum;
}

int HeroDataManager::getArmyType(int hero)
{
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    return row && !row->arms.empty() ? row->arms[0] : 1;
}

int HeroDataManager::getSoldierID(int hero, int level)
{
    const int type = getArmyType(hero);
    return level < 1 ? LogicNewSoldier::getSoldierId(type) : LogicNewSoldier::getSoldierId(type, level);
}

int64_t HeroDataManager::getAllSoldierPower()
{
    int64_t sum = 0;
    for (const auto& [id, count] : ownedSoldiers())
        if (const auto* row = LogicNewSoldier::getSoldierConfigById(id))
            sum += int64_t(std::ceil(double(count) * row->Power));
    return sum;
}

int HeroDataManager::recordSpecHeroPower(int hero, int level, int star)
{
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    if (!row) return 0;
    const auto* grade = lookUp(row->stars, star);
    return (grade ? grade->Power : 0) + HeroConfig::singleton().getLvGrowPower(level, row->Strong);
}

void HeroDataManager::SortHeros(std::vector<const ClientHeroInfo*>& heroes)
{
    std::ranges::stable_sort(heroes, {}, [](const ClientHeroInfo* hero) {
        return std::tuple(-hero->qualityLv(), -hero->level, hero->heroId);
    });
}

HeroDataManager::Ids HeroDataManager::SortHeros(const Ids& ids) const
{
    std::vector<const ClientHeroInfo*> heroes;
    for (const int id : ids)
        if (const auto* hero = getHeroInfoByID(id)) heroes.push_back(hero);
    SortHeros(heroes);
    Ids sorted;
    for (const auto* hero : heroes)
        sorted.push_back(hero->heroId);
    return sorted;
}

void HeroDataManager::playHeroSound(int hero)
{
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    if (!row) return;
    auto& audio = AudioManager::singleton();
    if (m_voice) audio.StopEffect(m_voice);
    const bool isTurkish = CSystemEnvironment::singleton().getCurLanguage() == kTurkish;
    m_voice = audio.PlayEffect(isTurkish ? row->Hero_sound_t : row->Hero_sound);
}

void HeroDataManager::setAway(const std::set<int>& away)
{
    Ids changed;
    for (const int id : m_state.active) {
        auto& hero = m_state.heroes.at(id);
        const int state = away.count(id) ? 1 : 0;
        if (std::exchange(hero.state, state) != state) changed.push_back(id);
    }
    heroesChanged(changed);
}

MADE_HERE(HeroDataManager);
