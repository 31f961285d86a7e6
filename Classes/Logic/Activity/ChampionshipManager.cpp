#include "Logic/Activity/ChampionshipManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"

static const Championship_baseXml::Attributes& rules()
{
    static const Championship_baseXml::Attributes s_none{};
    const auto* row = Championship_baseXml::singleton().getHeadByIndex(0);
    return row ? *row : s_none;
}

void ChampionshipManager::init()
{
    using Self = ChampionshipManager;
    receive(
        &Self::onConfig, &Self::onAll, &Self::onQuest, &Self::onReward, &Self::onBox, &Self::onPackage,
        &Self::onFrames);
    join(CUserManager::singleton(), this);
    CommonExchangeManager::singleton().championLevel = [this] { return getRewardLevel(); };
}

void ChampionshipManager::OnGameReloaded()
{
    m_state = {};
    restartClock();
}

// Seasons

EventTimes::Round ChampionshipManager::getRound() const
{
    return EventTimes{
        .begin = int64_t(m_config.beginTime),
        .end = int64_t(m_config.endTime),
        .roundSec = m_config.seasonDuration,
        .pauseSec = m_config.breakDuration,
        .beforeSec = m_config.advanceDisplayTime}
        .now();
}

EventTimes::Round ChampionshipManager::getWeek() const
{
    const auto season = getRound();
    if (!season.isRunning() || !m_config.weekDuration) return {};
    return EventTimes{.begin = season.begin, .end = season.end, .roundSec = m_config.weekDuration}.now();
}

bool ChampionshipManager::isValid() const
{
    return EventTimes{.begin = int64_t(m_config.beginTime), .end = int64_t(m_config.endTime)}
        .now()
        .isRunning();
}

int ChampionshipManager::getCurrentSeasonID() const
{
    const auto round = getRound();
    const bool isNext = round.number && round.begin > SSTimer::getServerTime(); // this one is over
    return int(round.number) + (isNext ? 0 : 1);
}

int64_t ChampionshipManager::getLeftTime() const
{
    const auto round = getRound();
    if (!round.changesAt) return 0;
    return round.isRunning() ? round.secondsLeft() : round.begin - SSTimer::getServerTime();
}

int ChampionshipManager::getNumOfWeeks() const
{
    return m_config.weekDuration ? int(m_config.seasonDuration / m_config.weekDuration) : 0;
}

int ChampionshipManager::getCurrentWeek() const
{
    if (const auto week = getWeek(); week.isRunning()) return int(week.number) + 1;
    return isValid() ? getNumOfWeeks() + 1 : 1;
}

int ChampionshipManager::getCurRewardRounds() const
{
    const auto rounds = Championship_lvXml::singleton().getDataArr();
    if (!rules().Open || rounds.empty()) return 0;
    int last = 1;
    for (const auto* round : rounds)
        last = std::max(last, round->Round);
    return (getCurrentSeasonID() - 1) % last + 1;
}

bool ChampionshipManager::canShowChampionShip() const
{
    return getRound().isSeen() || (isValid() && isRewardCanGet());
}

void ChampionshipManager::restartClock()
{
    const int64_t season = getRound().number;
    const bool wasActive = isActive();
    m_state.clock = awaitNextPhase({getRound(), getWeek()}, [this, season, wasActive] {
        const bool hasBegun = isActive() && (!wasActive || getRound().number != season);
        if (hasBegun) { // the server makes the new tasks first
            constexpr int kReadyMs = 5000;
            m_state.refresh = DelayCaller::create([this] {
                m_state.areQuestsOld = true;
                changed();
            });
            m_state.refresh->start(kReadyMs);
        }
        restartClock();
        changed();
        questsChanged();
    });
}

void ChampionshipManager::onConfig(const CMSG_SYNC_CHAMPIONSHIP_CONFIG& m)
{
    m_config = m;
    restartClock();
    changed();
}

// Tasks

std::vector<ChampionshipManager::Quest> ChampionshipManager::getWeekTask(int week) const
{
    std::vector<Quest> quests;
    for (const auto& [key, quest] : m_state.quests)
        if (int(key.first) == week && Championship_taskXml::singleton().getCellByKey(int(quest.questId)))
            quests.push_back(quest);
    std::ranges::stable_partition(quests, [](const Quest& quest) { return !isFinished(quest); });
    return quests;
}

std::pair<int, int> ChampionshipManager::getSeasonProgress() const
{
    const auto quests = getWeekTask(0);
    return {int(std::ranges::count_if(quests, isFinished)), int(quests.size())};
}

int64_t ChampionshipManager::getWeekExp(int week) const
{
    int64_t exp = 0;
    for (const Quest& quest : getWeekTask(week))
        exp += int64_t(Championship_taskXml::singleton().getCellByKey(int(quest.questId))->Exp) *
            quest.finishCount;
    return exp;
}

int ChampionshipManager::getMaxWeekExp()
{
    return rules().WeekExpMax;
}

void ChampionshipManager::requestChampionshipQuest()
{
    if (std::exchange(m_state.areQuestsOld, false)) send(CMSG_QUEST_CHAMPIONSHIP_REQUEST{});
}

bool ChampionshipManager::isBoxSigned() const
{
    const int week = getCurrentWeek();
    return week <= 32 && m_state.all.signedWeeks >> (week - 1) & 1;
}

void ChampionshipManager::requestGainExpReward() const
{
    if (canSignBox()) send(CMSG_GAIN_EXP_REWARD_REQUEST{.week = uint32_t(getCurrentWeek())});
}

void ChampionshipManager::onAll(const CMSG_SYN_ALL_QUEST_CHAMPIONSHIP& m)
{
    m_state.all = m;
    for (const Quest& quest : m.quests)
        m_state.quests[{quest.week, quest.questId}] = quest;
    questsChanged();
    changed();
}

void ChampionshipManager::onQuest(const CMSG_UPDATE_QUEST_CHAMPIONSHIP& m)
{
    m_state.quests[{m.quest.week, m.quest.questId}] = m.quest;
    questsChanged();
}

void ChampionshipManager::onBox(const CMSG_GAIN_EXP_REWARD_RETURN& m)
{
    if (!m.result) {
        m_state.all.signedWeeks = m.signedWeeks;
        constexpr int kExperience = 26;
        if (rules().CheckInExp) tellGains({}, GainList{{kExperience, rules().CheckInExp}});
    }
    changed();
}

// Levels

std::vector<const ChampionshipManager::Level*> ChampionshipManager::getLevels() const
{
    std::vector<const Level*> levels;
    if (const auto* round = Championship_lvXml::singleton().getHeadByKey(getCurRewardRounds()))
        for (const auto* level : round->getDataArr())
            levels.push_back(level);
    return levels;
}

int64_t ChampionshipManager::getCurrentExp() const
{
    return GetMainPlayer()->getValue(kAttrChampionPoints);
}

int ChampionshipManager::getLevelAt(int64_t exp) const
{
    int reached = 0;
    for (const Level* level : getLevels()) {
        if (exp < level->UpgradeExp) break;
        reached = level->ID;
    }
    return reached;
}

int64_t ChampionshipManager::getCanBuyValue() const
{
    const auto levels = getLevels();
    return levels.empty() ? 0 : std::max<int64_t>(0, levels.back()->UpgradeExp - getCurrentExp());
}

int ChampionshipManager::countRewardsUpTo(int highest) const
{
    int count = 0;
    for (const Level* level : getLevels())
        if (level->ID <= highest)
            count += (level->OrdinaryReward.id > 0) +
                (isAdvanceRewardEnable() ? int(level->AdvancedReward.size()) : 0);
    return count;
}

int ChampionshipManager::getTaken(int level) const
{
    return int(lookUp(m_state.all.receivedRewards, uint32_t(level), 0u));
}

int ChampionshipManager::getReceiveFlag(int number) const
{
    const auto* level = Championship_lvXml::singleton().getCellByKey(getCurRewardRounds(), number);
    if (!level || number > getRewardLevel()) return 0;
    const int offered = (level->OrdinaryReward.id > 0 ? kOrdinary : 0) |
        (isAdvanceRewardEnable() && !level->AdvancedReward.empty() ? kAdvanced : 0);
    return offered & ~getTaken(number);
}

bool ChampionshipManager::isRewardCanGet() const
{
    return std::ranges::any_of(getLevels(), [this](const Level* level) { return getReceiveFlag(level->ID); });
}

void ChampionshipManager::requestGainReward(int only) const
{
    CMSG_GAIN_REWARD_REQUEST_CHAMPIONSHIP request{.rewardRound = getCurRewardRounds()};
    for (const Level* level : getLevels())
        if (const int kinds = getReceiveFlag(level->ID); kinds && (!only || only == level->ID))
            request.claimFlags[uint32_t(level->ID)] = kinds;
    if (!request.claimFlags.empty()) send(request);
}

void ChampionshipManager::onReward(const CMSG_GAIN_REWARD_RSP_CHAMPIONSHIP& m)
{
    if (!m.result) return; // nothing was given
    std::vector<NumberValue> gained;
    for (const auto& [number, kinds] : m.receivedRewards) {
        const auto* level = Championship_lvXml::singleton().getCellByKey(m.rewardRound, int(number));
        const int fresh = int(kinds) & ~getTaken(int(number));
        if (!level) continue;
        if (fresh & kOrdinary && level->OrdinaryReward.id > 0)
            gained.push_back({level->OrdinaryReward.id, level->OrdinaryReward.count});
        if (fresh & kAdvanced)
            for (const auto& [id, count] : level->AdvancedReward)
                if (id > 0) gained.push_back({id, count});
    }
    m_state.all.receivedRewards = m.receivedRewards;
    changed();
    tellGains(gained);
}

void ChampionshipManager::onPackage(const CMSG_SYNC_CHAMPIONSHIP_GIFT_ID& m)
{
    m_state.all.boughtPackages.insert(m.giftId);
    changed();
}

void ChampionshipManager::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kAttrChampionPoints || attribute == kAttrAll) changed();
}

int ChampionshipManager::getShop()
{
    return rules().ShopID;
}

int ChampionshipManager::getExchangeCount() const
{
    const auto& shop = CommonExchangeManager::singleton();
    const auto offers = shop.getOffers(getShop());
    return int(std::ranges::count_if(offers, [&](const auto* offer) {
        return offer->Num == getCurRewardRounds() && shop.getMost(getShop(), *offer) > 0 &&
            CommonExchangeManager::isNoticed(getShop(), offer->Exchange);
    }));
}

MADE_HERE(ChampionshipManager);
