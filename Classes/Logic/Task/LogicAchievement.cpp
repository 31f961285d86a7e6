#include "Logic/Task/LogicAchievement.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/City/CMainCityBuilding.h"
#include "Logic/Task/TaskCount.h"
#include "Protocol/Account/ExtraAttributeMsg.h"

#include <cstdlib>

const AchievementXml::Head* LogicAchievement::AchieveData::head() const
{
    return AchievementXml::singleton().getHeadByKey(achievementId);
}

const AchievementXml::Cell* LogicAchievement::AchieveData::cell() const
{
    return AchievementXml::singleton().getCellByKey(achievementId, level);
}

void LogicAchievement::init()
{
    using Self = LogicAchievement;
    receive(&Self::onAll, &Self::onClaimed, &Self::onTitle);
    listen(TaskCounts::singleton().changed, [this] { changed(); });
}

// What the server tells

void LogicAchievement::onAll(const CMSG_SYN_ALL_QUEST& m)
{
    m_state = {m.achievementScore, m.lordTitleLevel};
    for (const auto& [id, level] : m.achievements)
        m_state.claimed[id] = level;
    changed();
}

void LogicAchievement::onClaimed(const CMSG_ACHIEVEMENT_RECEIVE_REWARD_RETURN& m)
{
    m_state.score = m.achievementScore;
    m_state.claimed[m.achievementId] = m.level;
    send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{}); // his page stays closed
    if (const auto* cell = AchievementXml::singleton().getCellByKey(m.achievementId, m.level))
        flyGains(cell->ItemReward);
    changed();
}

void LogicAchievement::onTitle(const CMSG_UPTITLE_LORD_RETURN& m)
{
    m_state.title = m.lordTitleLevel;
    titleRaised();
    changed();
}

// Achievements

int LogicAchievement::getAchievementById(int id) const
{
    return lookUp(m_state.claimed, id, 0);
}

int LogicAchievement::getShowAchievementById(int id) const
{
    const int claimed = getAchievementById(id);
    return AchievementXml::singleton().getCellByKey(id, claimed + 1) ? claimed + 1 : claimed;
}

// Most kinds are those of the tasks. Here the castle is the only building that counts, and heroes count by their stars.
static int64_t progressOf(int type, const AchievementXml::Cell& cell)
{
    enum { kHeroes = 12, kHeroesWithStars = 116 };
    const auto& counts = TaskCounts::singleton();
    switch (type) {
    case kTaskBuildingLevel: return counts.get(type, kCastle);
    case kHeroes: return counts.get(kHeroesWithStars, cell.Value2);
    }
    return counts.get(type, cell.Value2);
}

LogicAchievement::AchieveData LogicAchievement::getAchievement(int id, int level) const
{
    AchieveData data{id, level, getAchievementById(id) >= level ? kClaimed : kInProgress};
    const auto* head = data.head();
    const auto* cell = data.cell();
    if (!head || !cell) return data;
    data.target = std::strtoll(cell->Value1.c_str(), nullptr, 10);
    data.progress = progressOf(head->AchievementType, *cell);
    if (data.state == kInProgress && data.progress >= std::max<int64_t>(data.target, 1))
        data.state = kCanClaim;
    return data;
}

std::vector<LogicAchievement::AchieveData> LogicAchievement::getAchievements() const
{
    std::vector<AchieveData> all;
    for (const auto* head : AchievementXml::singleton().getDataArr())
        if (head->Visible) all.push_back(getAchievement(head->Id, getShowAchievementById(head->Id)));
    std::ranges::sort(all, {}, [](const AchieveData& data) {
        static constexpr int kOrder[] = {1, 0, 2}; // by state
        return std::pair(kOrder[data.state], data.achievementId);
    });
    return all;
}

int LogicAchievement::getAlreadyNum() const
{
    const auto all = getAchievements();
    return int(std::ranges::count(all, kCanClaim, &AchieveData::state)) + isLordTitleUpgradeEnable();
}

// The title

const Achievement_titleXml::Cell* LogicAchievement::getTitle(int more) const
{
    return Achievement_titleXml::singleton().getCellByKey(m_state.title + more);
}

int LogicAchievement::getUpgradeNeedScore() const
{
    const auto* title = getTitle();
    return title ? title->Score : 0;
}

bool LogicAchievement::isLordTitleUpgradeEnable() const
{
    return getTitle(1) && m_state.score >= getUpgradeNeedScore();
}

MADE_HERE(LogicAchievement);
