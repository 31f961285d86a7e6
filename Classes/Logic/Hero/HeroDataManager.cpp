#include "Logic/Hero/HeroDataManager.h"

#include "Logic/Bag/ItemManager.h"

void HeroDataManager::init()
{
    receive(&HeroDataManager::onHeroInfo);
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
    auto& [heroes, active, byPower, ready, others] = m_state;
    active.clear(), ready.clear(), others.clear();
    for (const auto& [id, hero] : heroes)
        (hero.recruited ? active : hero.isReadiness() ? ready : others).push_back(id);
    const auto by = [&](Ids& ids, auto key) {
        std::ranges::sort(ids, std::greater(), [&](int id) { return key(heroes.at(id)); });
    };
    by(active, [](const ClientHeroInfo& h) { return std::pair(h.qualityLv(), h.heroId); });
    byPower = active;
    by(byPower, [](const ClientHeroInfo& h) { return std::tuple(h.power, h.qualityLv(), h.heroId); });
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
