#include "Logic/Hero/CSoulManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Tip.h"

const SoulXml::Cell* ClientHeroSoulInfo::cell() const
{
    return SoulXml::singleton().getCellByKey(soulId, level);
}

int ClientHeroSoulInfo::soulChoice() const
{
    const auto* row = SoulXml::singleton().getHeadByKey(soulId);
    return row ? row->Soul_Choice : 0;
}

void CSoulManager::init()
{
    receive(
        &CSoulManager::onSouls, &CSoulManager::onGained, &CSoulManager::onEmbedded,
        &CSoulManager::onStrengthened);
}

const ClientHeroSoulInfo* CSoulManager::getHeroSoulInfo(int uid) const
{
    const auto* used = lookUp(m_state.used, uid);
    return used ? used : lookUp(m_state.bag, uid);
}

bool CSoulManager::reqEmbed(int hero, int slot, int uid) const
{
    return send(CMSG_HERO_SOUL_EMBED{.heroId = hero, .slot = uint8_t(slot), .soulUid = uid});
}

bool CSoulManager::reqStrengthen(int uid, const std::vector<int>& material) const
{
    CMSG_HERO_SOUL_STRENGTHEN request{.soulUid = uid, .consumedSoulUids = {material.begin(), material.end()}};
    for (const int hero : HeroDataManager::singleton().getActiveHeroID())
        if (std::ranges::count(HeroDataManager::singleton().getHeroInfoByID(hero)->souls, uid))
            request.heroId = hero;
    return send(request);
}

int CSoulManager::getSoulNumByID(int soul) const
{
    return int(
        std::ranges::count_if(m_state.bag, [=](const auto& entry) { return entry.second.soulId == soul; }));
}

int CSoulManager::getSoulNumByLv(int level) const
{
    const auto isHigh = [=](const auto& entry) { return entry.second.level >= level; };
    return int(std::ranges::count_if(m_state.bag, isHigh) + std::ranges::count_if(m_state.used, isHigh));
}

std::vector<const ClientHeroSoulInfo*> CSoulManager::getUseSoul(int exceptUid, int choice) const
{
    std::vector<const ClientHeroSoulInfo*> souls;
    for (const auto& [uid, soul] : m_state.bag) {
        const int own = soul.soulChoice();
        if (uid != exceptUid && (choice == -1 || own == 0 || own == choice)) souls.push_back(&soul);
    }
    std::ranges::stable_sort(souls, std::greater(), [](const ClientHeroSoulInfo* soul) {
        return std::tuple(soul->soulId % 10, soul->level, soul->soulId);
    });
    return souls;
}

static void add(CSoulManager::Souls& souls, const auto& told)
{
    for (const auto& [uid, soul] : told)
        souls[uid] = {soul};
}

void CSoulManager::onSouls(const CMSG_SYNC_HERO_SOUL& m)
{
    m_state = {};
    add(m_state.bag, m.bag);
    add(m_state.used, m.embedded);
    told();
}

void CSoulManager::onGained(const CMSG_SYNC_ADD_HERO_SOUL& m)
{
    add(m_state.bag, m.souls);
    told();
}

void CSoulManager::onEmbedded(const CMSG_HERO_SOUL_EMBED_RESULT& m)
{
    if (m.result != 1) return;
    if (auto removed = m_state.used.extract(m.removedSoulUid)) m_state.bag.insert(std::move(removed));
    if (auto set = m_state.bag.extract(m.soulUid)) m_state.used.insert(std::move(set));
    showTip({.textId = m.removedSoulUid ? "soul_change_sucess_tip" : "soul_use_sucess_tip"});
    told();
    embedded(m);
}

void CSoulManager::onStrengthened(const CMSG_HERO_SOUL_STRENGTHEN_RESULT& m)
{
    if (m.result != 1) return strengthened(false);
    for (Souls* souls : {&m_state.bag, &m_state.used})
        if (auto* soul = lookUp(*souls, m.soul.soulUid)) *soul = {m.soul};
    for (const int uid : m.consumedSoulUids)
        m_state.bag.erase(uid);
    showTip({.textId = "soul_up_sucess_tip"});
    told();
    strengthened(true);
}

void CSoulManager::told()
{
    HeroDataManager::singleton().updatePowers();
    soulsChanged();
}

MADE_HERE(CSoulManager);
