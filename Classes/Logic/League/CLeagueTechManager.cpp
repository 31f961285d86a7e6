#include "Logic/League/CLeagueTechManager.h"

#include "Base/Rate.h"
#include "Config/Building.h"
#include "Config/Client.h"
#include "Config/Text.h"
#include "Config/Xml/League.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventDeeds.h"
#include "Logic/Bag/Gains.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Question.h"
#include "Logic/Task/TaskDataManager.h"
#include "Logic/Tip.h"

static const CLeagueTechConfig& config()
{
    return CLeagueTechConfig::singleton();
}

void CLeagueTechManager::init()
{
    using Self = CLeagueTechManager;
    receive(
        &Self::onMsgScienceInfo, &Self::onMsgError, &Self::onMsgUpgradeStar, &Self::onMsgComplete,
        &Self::onMsgSyncLeagnueDonateInfoNew, &Self::onMsgSyncLeagnueDonateRewardInfo,
        &Self::onMsgLeagnueDonateRewardReturn, &Self::onMsgDoLeagnueDonateCritNewReturn,
        &Self::onMsgLeagnueTechDonateNewReturn);
    CLogicStateManager::singleton().addLogicState(this);
    listen(leagues().left, [this] { // his free donations and the day's boxes stay his
        m_state.levels.clear();
        m_state.studying = 0, m_state.studyEndSec = 0;
        onChange();
        techsChanged();
    });
}

void CLeagueTechManager::onNewDay()
{
    m_state.claimed = 0, m_state.score = 0;
    rewardsChanged();
}

void CLeagueTechManager::OnGameReloaded()
{
    m_state = {};
}

// What is known

int CLeagueTechManager::getLevel(int techId) const
{
    return lookUp(m_state.levels, techId, 0);
}

const TechInfo* CLeagueTechManager::getTech(int techId) const
{
    return config().getTechInfo(techId, getLevel(techId));
}

std::vector<const TechInfo*> CLeagueTechManager::getTechsByType(int type) const
{
    std::vector<const TechInfo*> techs;
    for (const auto& [id, levels] : config().getMapTechInfo())
        if (const auto* tech = getTech(id); tech && tech->Type == type) techs.push_back(tech);
    std::ranges::stable_sort(
        techs, {}, [](const TechInfo* tech) { return std::pair(tech->Tab, tech->Sort); });
    return techs;
}

int CLeagueTechManager::getCurTotalLevByType(int type) const
{
    int total = 0;
    for (const TechInfo* tech : getTechsByType(type))
        total += tech->Lv;
    return total;
}

int CLeagueTechManager::getCurAllTotalLevel() const
{
    return getCurTotalLevByType(1) + getCurTotalLevByType(2) + getCurTotalLevByType(3);
}

int CLeagueTechManager::getMaxTotalLevByType(int type) const
{
    int total = 0;
    for (const TechInfo* tech : getTechsByType(type))
        total += config().getTechMaxLevel(tech->ID);
    return total;
}

bool CLeagueTechManager::isOpen(int type) const
{
    return type <= 1 || getCurTotalLevByType(type - 1) >= config().getLimitByType(type);
}

RunningJob CLeagueTechManager::job() const
{
    const auto* tech = getTech(m_state.studying);
    return {m_state.studyEndSec, tech ? tech->Time : 0};
}

int64_t CLeagueTechManager::getStudyTechTime(int techId) const
{
    return techId && techId == m_state.studying ? job().secondsLeft() : 0;
}

void CLeagueTechManager::calculateState()
{
    auto& buffs = getClearVec();
    for (const auto& [id, level] : m_state.levels)
        if (const auto* tech = config().getTechInfo(id, level); tech && tech->EffectID)
            buffs.push_back(tech->EffectID);
}

// The next level

bool CLeagueTechManager::isMet(const PreviousTech& needed)
{
    return !needed.id || singleton().getLevel(needed.id) >= needed.level;
}

CLeagueTechManager::Upgrade CLeagueTechManager::checkUpgrade(int techId) const
{
    const auto* tech = getTech(techId);
    if (!tech || !tech->next) return Upgrade::Highest;
    if (!leagues().may(LeagueRight::Study)) return Upgrade::NoRight;
    if (m_state.studying) return Upgrade::Busy;
    if (!isOpen(tech->Type) || !std::ranges::all_of(tech->Previous, isMet)) return Upgrade::LacksTechs;
    if (int64_t(leagues().getLeague().leagueMoney) < tech->Resource.value) return Upgrade::LacksMoney;
    return Upgrade::Possible;
}

void CLeagueTechManager::requestUpgrade(int techId)
{
    if (checkUpgrade(techId) == Upgrade::Possible)
        send(CMSG_LEAGUE_SCIENCE_UPGRADE{.techId = uint16_t(techId)});
}

void CLeagueTechManager::onMsgScienceInfo(const CMSG_LEAGUE_SCIENCE_INFO& m)
{
    m_state.studying = m.studyingId;
    m_state.studyEndSec = m.secondsLeft ? SSTimer::getTimeCountSEC() + m.secondsLeft : 0;
    for (const auto& [id, level] : m.levels)
        if (config().getTechInfo(id, level)) m_state.levels[id] = level;
    techsChanged();
    onChange();
}

void CLeagueTechManager::onMsgError(const CMSG_LEAGUE_SCIENCE_ERROR& m)
{
    const auto* tech = getTech(m.techId);
    if (!tech || m.reason > 1) return;
    askPlayer(
        {.textId = m.reason ? "guild_msg_donate_leveluped" : "guild_msg_donate_started",
         .values = {tr(tech->Tid), std::to_string(tech->Lv)}});
}

void CLeagueTechManager::onMsgUpgradeStar(const CMSG_LEAGUE_SCIENCE_BROADCAST_UPGRADE_START& m)
{
    if (const auto* tech = getTech(m.techId))
        showTip(
            {.textId = "guild_msg_donate_start",
             .values = {m.playerName, tr(tech->Tid), std::to_string(tech->Lv + 1)}});
}

void CLeagueTechManager::onMsgComplete(const CMSG_LEAGUE_SCIENCE_BROADCAST_UPGRADE_COMPLETE& m)
{
    if (const auto* tech = getTech(m.techId))
        showTip({.textId = "guild_msg_donate_levelup", .values = {tr(tech->Tid), std::to_string(m.level)}});
}

// Donations

int CLeagueTechManager::getMaxFreeTimes()
{
    return config().getTimesFreeMax();
}

bool CLeagueTechManager::isInCoolDown() const
{
    return GetMainPlayer()->getLeagueCoolDown() != 0;
}

int CLeagueTechManager::getTipNum() const
{
    return leagues().isSelfInLeague() && !isInCoolDown() ? m_state.freeTimes : 0;
}

static const CLeagueTechConfig::DonateRule& ruleOf(CLeagueTechManager::eDonateType type)
{
    return type == CLeagueTechManager::kNormal ? config().getNorDonate() : config().getCritDonate();
}

int CLeagueTechManager::getAccelerateTime(eDonateType type) const
{
    const int level = std::max(1, CBuildingDataManager::singleton().getHighestLvl(kEmbassy));
    const auto* embassy = CBuildingFunctionConfig::singleton().getEmbassyFunction(kEmbassy, level);
    return embassy ? int(float(embassy->donate_cd) * float(ruleOf(type).ReduceCDMul)) : 0;
}

static int withBonus(int honour) // of an event for all players
{
    return int(atRate(honour, CActivityManager::singleton().getLeagueSpecialMultiple()));
}

std::vector<NumberValue> CLeagueTechManager::getTechDonateReward(eDonateType type) const
{
    return {{kAttrHonour, withBonus(ruleOf(type).Honor)}, {kStudyTime, getAccelerateTime(type)}};
}

std::vector<NumberValue> CLeagueTechManager::getLeagueDonateReward(ELeagueDonateType type)
{
    const auto* row = config().getLeagueDonateData(type);
    if (!row) return {};
    return {{kAttrHonour, withBonus(row->Honor)}, {kLeagueMoney, row->Get}};
}

bool CLeagueTechManager::hasTimes(int times) const
{
    if (m_state.freeTimes >= times) return true;
    showTip({.textId = "guild_donate_msg_times_limit"});
    return false;
}

void CLeagueTechManager::requestDonateNew(eDonateType type, int techId, int times)
{
    const auto* tech = getTech(techId);
    if (!tech) return;
    if (getStudyTechTime(techId) <= 0) { // while he thought about it
        const int level = tech->Lv + (m_state.studying == techId);
        return showTip(
            {.textId = "guild_msg_donate_leveluped", .values = {tr(tech->Tid), std::to_string(level)}});
    }
    if (type == kNormal && !hasTimes(times)) return;
    send(CMSG_LEAGUE_SCIENCE_DONATE_NEW_REQUEST{
        .donateType = uint8_t(type), .techId = uint16_t(techId), .donateTimes = uint32_t(times)});
}

void CLeagueTechManager::requestLeagueDonateNew(ELeagueDonateType type, int times)
{
    if (!leagues().isSelfInLeague()) return; // while he thought about it
    if (type != kLeagueGold && !hasTimes(times)) return;
    send(CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST{.donateType = uint8_t(type), .donateTimes = uint32_t(times)});
}

static int timesOf(int64_t told) // in one go
{
    constexpr int kUsualMost = 100;
    return int(
        std::clamp<int64_t>(told, 1, std::max(kUsualMost, CClientGlobalConfig::singleton().UseItem.max)));
}

static std::vector<NumberValue> times(std::vector<NumberValue> rewards, int count)
{
    for (NumberValue& reward : rewards)
        reward.value *= count;
    return rewards;
}

void CLeagueTechManager::onMsgLeagnueTechDonateNewReturn(const CMSG_LEAGUE_SCIENCE_DONATE_NEW_RETURN& m)
{
    if (m.donateTimes)
        donated(times(getTechDonateReward(eDonateType(m.donateType != 0)), timesOf(m.donateTimes)));
}

void CLeagueTechManager::onMsgDoLeagnueDonateCritNewReturn(const CMSG_DO_LEAGUE_DONATE_CRIT_NEW_RETURN& m)
{
    const auto rewards = getLeagueDonateReward(ELeagueDonateType(m.donateType));
    if (!m.donateTimes || rewards.empty()) return;
    tellDeed(131, 0, timesOf(m.donateTimes));
    const int factor = timesOf(m.critMultiple) * timesOf(m.donateTimes);
    donated(times(rewards, factor));
    bonusCame(m.critMultiple);
    m_state.score += factor * rewards[1].value;
    rewardsChanged();
}

void CLeagueTechManager::onMsgSyncLeagnueDonateInfoNew(const CMSG_SYNC_LEAGUE_DONATE_INFO_NEW& m)
{
    m_state.freeTimes = m.donateTimes;
    m_state.nextFreeTime = m.nextDonateTime;
    const bool comesMore = m.donateTimes < getMaxFreeTimes();
    m_state.nextFree.await(
        comesMore ? m.nextDonateTime : 0, [this] { send(CMSG_LEAGUE_SCIENCE_CD_END_NEW{}); });
    donateInfoChanged();
    leagues().donateReady();
}

// The day's boxes

int64_t CLeagueTechManager::getNextRefreshTime()
{
    return TaskDataManager::singleton().getDailyLeft();
}

RewardSteps CLeagueTechManager::getDailyRewards() const
{
    RewardSteps steps(m_state.score, m_state.claimed);
    for (const auto* row : Daily_guild_rewardXml::singleton().getDataArr())
        steps.add(row->ID, row->Point, row->RewardItem);
    return steps;
}

void CLeagueTechManager::requestDailyTaskRewardByID(int id) const
{
    send(CMSG_LEAGUE_DONATE_REWARD_REQUEST{.rewardMask = 1u << (id - 1)});
}

void CLeagueTechManager::onMsgSyncLeagnueDonateRewardInfo(const CMSG_SYN_LEAGUE_DONATE_REWARD_INFO& m)
{
    m_state.claimed = m.rewardMask;
    m_state.score = int(m.donatePoints);
    rewardsChanged();
}

void CLeagueTechManager::onMsgLeagnueDonateRewardReturn(const CMSG_LEAGUE_DONATE_REWARD_RETURN& m)
{
    if (m.result) return;
    m_state.claimed |= m.rewardMask;
    if (const auto* box = Daily_guild_rewardXml::singleton().getCellByKey(std::bit_width(m.rewardMask)))
        tellGains(box->RewardItem, box->RewardNature, waitsForBox());
    rewardsChanged();
}

MADE_HERE(CLeagueTechManager);
