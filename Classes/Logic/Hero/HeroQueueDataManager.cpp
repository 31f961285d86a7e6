#include "Logic/Hero/HeroQueueDataManager.h"

#include "App/CSystemEnvironment.h"
#include "Config/Buff.h"
#include "Config/Building.h"
#include "Config/Global.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Tip.h"

void HeroQueueDataManager::init()
{
    using Self = HeroQueueDataManager;
    receive(
        &Self::onCmsgHeroCandidateQueueInfo, &Self::onCmsgHeroQueueArmyReturn,
        &Self::onCmsgHeroQueueExpeditionInfo, &Self::onCmsgHeroDefendQueueInfo);
    auto& environment = CSystemEnvironment::singleton();
    m_autoRecruit = environment.getGameSettings().autoRecruit.value_or(true);
    listen(
        environment.saving, [this](SStoredGameSettings& settings) { settings.autoRecruit = m_autoRecruit; });
}

void HeroQueueDataManager::setAutoRecruitForUI(bool on)
{
    if (std::exchange(m_autoRecruit, on) == on) return;
    CSystemEnvironment::singleton().saveLacolFile();
}

// Marches

bool HeroQueueDataManager::canExpedition()
{
    const int most = GetMainPlayer()->getMaxMarchCount();
    if (getExpeditionQueueCount() < most) return true;
    noMarchLeft(most < CGlobalConfig::singleton().getQueueMaxCount());
    return false;
}

const std::vector<int>* HeroQueueDataManager::getExpeditionQueueByID(int march) const
{
    const auto* out = lookUp(m_state.marches, march);
    return out ? &out->heroes : nullptr;
}

int64_t HeroQueueDataManager::getExpeditionSoldierNumByType(int type) const
{
    int64_t sum = 0;
    for (const auto& [id, march] : m_state.marches)
        for (const auto& [soldier, count] : march.soldiers)
            if (LogicNewSoldier::getSoldierType(soldier) == type) sum += count;
    return sum;
}

HeroQueueDataManager::Soldiers HeroQueueDataManager::getExpeditionSoldiers() const
{
    Soldiers sum;
    for (const auto& [id, march] : m_state.marches)
        for (const auto& [soldier, count] : march.soldiers)
            sum[soldier] += count;
    return sum;
}

int64_t HeroQueueDataManager::getAllExpeditionSoldierNum() const
{
    int64_t sum = 0;
    for (const auto& [id, march] : m_state.marches)
        for (const auto& [soldier, count] : march.soldiers)
            sum += count;
    return sum;
}

void HeroQueueDataManager::marchesAreOthers()
{
    std::set<int> away(m_state.pveHeroes.begin(), m_state.pveHeroes.end());
    for (const auto& [id, march] : m_state.marches)
        away.insert(march.heroes.begin(), march.heroes.end());
    HeroDataManager::singleton().setAway(away);
    marchesChanged();
}

void HeroQueueDataManager::setAllHeroReturn()
{
    m_state.marches.clear();
    m_state.pveHeroes.clear();
    marchesAreOthers();
}

void HeroQueueDataManager::setPveQueue(std::vector<int> heroes)
{
    m_state.pveHeroes = std::move(heroes);
    marchesAreOthers();
}

void HeroQueueDataManager::onCmsgHeroQueueExpeditionInfo(const CMSG_HERO_QUEUE_EXPEDITION_INFO& m)
{
    m_state.marches.clear();
    m_state.pveHeroes.clear();
    for (const auto& expedition : m.expeditions) {
        March& march = m_state.marches[expedition.expeditionId];
        march.soldiers.clear();
        for (const auto& [hero, soldiers] : expedition.heroes) {
            march.heroes.push_back(int(hero));
            march.soldiers[HeroDataManager::getSoldierID(int(hero))] += soldiers;
        }
    }
    marchesAreOthers();
}

void HeroQueueDataManager::onCmsgHeroQueueArmyReturn(const CMSG_HERO_QUEUE_ARMY_RETURN& m)
{
    m_state.marches.erase(m.expeditionId);
    marchesAreOthers();
}

// Prepared teams

static HeroQueueDataManager::Queues queuesOf(const auto& told)
{
    HeroQueueDataManager::Queues queues;
    for (const auto& [index, heroes] : told)
        queues[index].heroes.assign(heroes.begin(), heroes.end());
    return queues;
}

void HeroQueueDataManager::onCmsgHeroCandidateQueueInfo(const CMSG_HERO_CANDIDATE_QUEUE_INFO& m)
{
    m_state.presets[kMarchQueue] = queuesOf(m.queues);
    queuesChanged();
}

void HeroQueueDataManager::onCmsgHeroDefendQueueInfo(const CMSG_HERO_DEFINE_QUEUE_INFO& m)
{
    m_state.presets[kDefenceQueue] = queuesOf(m.queues);
    queuesChanged();
}

const CandidateQueue& HeroQueueDataManager::getDefendQueue() const
{
    static const CandidateQueue none;
    const auto* queue = lookUp(m_state.presets[kDefenceQueue], 0);
    return queue ? *queue : none;
}

const CandidateQueue* HeroQueueDataManager::getPresetQueueInfoByIndex(eQueueType type, int index) const
{
    return type == kDefenceQueue && index == 0 ? &getDefendQueue()
                                               : lookUp(getPresetQueueInfoByType(type), index);
}

const CityPlusStatus* HeroQueueDataManager::getMoreDefenders()
{
    constexpr int kMoreDefenders = 20;
    const auto* bonus = CCityPlusManager::singleton().getDataByCityPlusType(kMoreDefenders);
    return bonus && bonus->secondsLeft() ? bonus : nullptr;
}

int HeroQueueDataManager::getDefenderLimit()
{
    const int level = CBuildingDataManager::singleton().getHighestLvl(kWall);
    const auto* wall = CBuildingFunctionConfig::singleton().getWallFunction(kWall, level);
    int limit = wall ? wall->scale : 5;
    const auto* bonus = getMoreDefenders();
    const auto* effect = bonus ? CBuffEffect::singleton().getBuffEffectData(bonus->buffId) : nullptr;
    if (effect) limit += effect->ValueShow;
    return std::min(limit, kMostDefenders);
}

bool HeroQueueDataManager::isQueueInfoFull(const CandidateQueue& queue)
{
    const auto& heroes = HeroDataManager::singleton();
    const int most = std::min(int(SC_MAX_HERO_COUNT), getDefenderLimit());
    return heroes.getActiveHeroID().empty() || int(queue.heroes.size()) >= most ||
        size_t(heroes.getHeroHomeNum()) <= queue.heroes.size();
}

bool HeroQueueDataManager::isQueueInfoChanged(eQueueType type, const CandidateQueue& queue) const
{
    const auto* first = lookUp(getPresetQueueInfoByType(type), 0);
    return first ? first->heroes != queue.heroes : !queue.heroes.empty();
}

static const char* defenceTip(const CandidateQueue& queue)
{
    return HeroQueueDataManager::isQueueInfoFull(queue) ? "msg_wall_defend_save_ok"
                                                        : "msg_wall_defend_save_ok_1";
}

void HeroQueueDataManager::onHeroPresetQueueInfoChanged(
    eQueueType type, int index, const CandidateQueue& queue)
{
    m_state.presets[type][index] = queue;
    sendPresets(type, index);
    showTip({.textId = type == kMarchQueue ? "expedition_edit_preset_save_ok_tip" : defenceTip(queue)});
}

void HeroQueueDataManager::requestSetDefendQueue(const CandidateQueue& queue, bool tells)
{
    m_state.presets[kDefenceQueue][0] = queue;
    sendPresets(kDefenceQueue, 0);
    if (tells) showTip({.textId = defenceTip(queue)});
}

void HeroQueueDataManager::removePresetQueueInfoByIndex(eQueueType type, int removed)
{
    Queues left;
    for (auto& [index, queue] : m_state.presets[type])
        if (index != removed) left[index > removed ? index - 1 : index] = std::move(queue);
    m_state.presets[type] = std::move(left);
    sendPresets(type, removed);
}

void HeroQueueDataManager::sendPresets(eQueueType type, int index)
{
    queuesChanged();
    const auto& presets = m_state.presets[type];
    if (type == kDefenceQueue) {
        CMSG_HERO_DEFINE_QUEUE_INFO one;
        const auto* queue = lookUp(presets, index);
        one.queues[index] = queue ? queue->heroes : std::vector<int32_t>();
        send(one);
        return;
    }
    CMSG_HERO_CANDIDATE_QUEUE_INFO all;
    for (const auto& [each, queue] : presets)
        all.queues[each].assign(queue.heroes.begin(), queue.heroes.end());
    send(all);
}

std::vector<int> HeroQueueDataManager::getHeroInQueues(eQueueType type, int hero) const
{
    std::vector<int> indexes;
    for (const auto& [index, queue] : getPresetQueueInfoByType(type))
        if (std::ranges::count(queue.heroes, hero)) indexes.push_back(index);
    return indexes;
}

bool HeroQueueDataManager::isHeroInOtherQueue(eQueueType type, int index, int hero) const
{
    return std::ranges::any_of(getHeroInQueues(type, hero), [=](int each) { return each != index; });
}

MADE_HERE(HeroQueueDataManager);
