#include "Config/Xml/Wife.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Wife/WifeDataManager.h"

#include <numeric>

static constexpr int kPerfect = 2; // an ending

void WifeDataManager::initDates()
{
    using Self = WifeDataManager;
    receive(&Self::onDateAnswer, &Self::onDateTime, &Self::onQuickFinish, &Self::onAchievement);
}

// What there is to be had

int WifeDataManager::getDateCountLeft(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    return known ? known->dateCountFree + known->dateCountBought : 0;
}

int64_t WifeDataManager::isGetDateEndTimeByID(int wife, int ending) const
{
    const auto* known = getWifeInfoByID(wife);
    if (!known) return 0;
    const auto date = std::ranges::find(known->completeDates, ending, &WifeCompleteDateInfo::resultId);
    return date == known->completeDates.end() ? 0 : std::max<int64_t>(1, date->time);
}

void WifeDataManager::dateBegins(int wife)
{
    m_reached.clear();
    if (const auto* known = getWifeInfoByID(wife))
        for (const auto& done : known->completeDates)
            m_reached.insert({wife, done.resultId});
}

bool WifeDataManager::isNewEnding(int wife, int ending) const
{
    return !m_reached.contains({wife, ending});
}

int WifeDataManager::dateOfEnding(int ending)
{
    while (ending >= 100) // the first two digits
        ending /= 10;
    return ending;
}

int WifeDataManager::getEndCountByAppointID(int date)
{
    const auto endings = Wife_resultXml::singleton().getDataArr();
    return int(std::count_if(
        endings.begin(), endings.end(), [=](const auto* row) { return dateOfEnding(row->Result) == date; }));
}

int WifeDataManager::getCompleteDateNumByAppoint(int wife, int date) const
{
    const auto* known = getWifeInfoByID(wife);
    return !known ? 0 : int(std::ranges::count_if(known->completeDates, [=](const auto& done) {
        return dateOfEnding(done.resultId) == date;
    }));
}

bool WifeDataManager::isDateOpen(int wife, int date) const
{
    const auto* row = Wife_appointment_baseXml::singleton().getCellByKey(wife, date);
    return row && row->Unlock_Level <= getWifeImpressionID(wife);
}

bool WifeDataManager::isShowDateTip(int wife) const
{
    const auto* dates = Wife_appointment_baseXml::singleton().getHeadByKey(wife);
    if (!dates || getDateCountLeft(wife) <= 0) return false;
    const auto rows = dates->getDataArr();
    return std::any_of(
        rows.begin(), rows.end(), [&](const auto* row) { return isDateOpen(wife, row->Appointment_ID); });
}

std::vector<int> WifeDataManager::getWifeDateEndBuff() const
{
    std::vector<int> buffs;
    for (const auto& [id, wife] : m_state.wives)
        for (const auto& done : wife.completeDates)
            if (const auto* row = Wife_resultXml::singleton().getCellByKey(done.resultId);
                row && row->Endding == kPerfect)
                buffs.insert(buffs.end(), row->EffectID.begin(), row->EffectID.end());
    return buffs;
}

// Requests and answers

void WifeDataManager::requestDateAnswer(int wife, int line, int choice, bool again)
{
    send(CMSG_WIFE_DATE_ANSWER_REQUEST{
        .wifeId = wife, .appointmentId = line, .choice = choice, .dateUniqueId = m_lastDate, .flag = again});
}

void WifeDataManager::requestDateTime(int wife, int item, int count) const
{
    send(CMSG_WIFE_ADD_DATE_TIME_REQUEST{.wifeId = wife, .itemId = item, .count = count});
}

void WifeDataManager::requestDateTimeByGold(int wife, int shopItem, int count) const
{
    send(CMSG_WIFE_ADD_DATE_TIME_BY_GOLD_REQUEST{.wifeId = wife, .itemId = shopItem, .count = count});
}

void WifeDataManager::requestQuickFinishDate(int wife, int date, int count)
{
    count = std::min(count, getDateCountLeft(wife));
    if (count <= 0) return;
    m_state.quickDates[wife] = count;
    send(CMSG_WIFE_QUICK_FINISH_DATE_REQUEST{.wifeId = wife, .appointmentId = date, .count = count});
}

void WifeDataManager::cutDateCount(int wife, int dates)
{
    auto* known = lookUp(m_state.wives, wife);
    if (!known) return;
    ++m_lastDate;
    dates = std::min(dates, getDateCountLeft(wife));
    const int free = std::min(dates, known->dateCountFree);
    known->dateCountFree -= free;
    known->dateCountBought -= dates - free;
    known->dateDoneCount += dates;
    wifeChanged(wife);
}

void WifeDataManager::onDateAnswer(const CMSG_WIFE_DATE_ANSWER_RETURN& m)
{
    bool isShown = false;
    dateAnswered(m, isShown); // first: whoever shows the ending asks whether it is a new one
    if (!isShown && !m.rewards.empty()) itemsGot({m.rewards.begin(), m.rewards.end()}); // he has left
    auto* known = lookUp(m_state.wives, m.wifeId);
    if (!known || m.rewards.empty() || isGetDateEndByID(m.wifeId, m.resultId)) return;
    known->completeDates.push_back({m.resultId, SSTimer::getServerTime()});
    wifeChanged(m.wifeId);
}

void WifeDataManager::onDateTime(const CMSG_WIFE_ADD_DATE_TIME_RETURN& m)
{
    auto* known = lookUp(m_state.wives, m.wifeId);
    if (!known) return;
    known->dateCountFree = std::max(0, m.dateCountFree);
    known->dateCountBought = std::max(0, m.dateCountBought);
    wifeChanged(m.wifeId);
}

void WifeDataManager::onQuickFinish(const CMSG_WIFE_QUICK_FINISH_DATE_RETURN& m)
{
    cutDateCount(m.wifeId, lookUp(m_state.quickDates, m.wifeId, 0));
    m_state.quickDates.erase(m.wifeId);
    if (!m.rewards.empty()) itemsGot(m.rewards);
}

// Achievements

template <class F>
static int64_t sumOf(const std::map<int32_t, WifeInfo>& wives, F value)
{
    return std::accumulate(wives.begin(), wives.end(), int64_t(0), [&](int64_t sum, const auto& wife) {
        return sum + value(wife.second);
    });
}

template <class F>
static int64_t mostOf(const std::map<int32_t, WifeInfo>& wives, F value)
{
    int64_t most = 0;
    for (const auto& [id, wife] : wives)
        most = std::max<int64_t>(most, value(wife));
    return most;
}

static int games(const WifeInfo& wife, int kind)
{
    return lookUp(wife.gameCounts, uint8_t(kind), 0);
}

static int perfectDates(const WifeInfo& wife)
{
    return int(std::ranges::count_if(wife.completeDates, [](const auto& done) {
        const auto* row = Wife_resultXml::singleton().getCellByKey(done.resultId);
        return row && row->Endding == kPerfect;
    }));
}

// How far the player is, by the kind of the achievement
int64_t WifeDataManager::getProgress(int type, const std::vector<int>& values, int64_t& target) const
{
    enum { kStart = 1, kDinner };
    const auto& all = m_state.wives;
    const int first = values.empty() ? 0 : values[0], second = values.size() > 1 ? values[1] : 0;
    const auto* wife = getWifeInfoByID(first);
    const Hunt& hunt = m_state.hunt;
    switch (type) {
    case 1:
    case 3: return wife ? int64_t(wife->completeDates.size()) : 0;
    case 2: return wife ? perfectDates(*wife) : 0;
    case 4: return wife ? wife->answeredDialogTotal : 0;
    case 5: return wife ? games(*wife, second) : 0;
    case 6: return int64_t(all.size());
    case 7: return wife ? games(*wife, kStart) : 0;
    case 8: return sumOf(all, [](auto& w) { return w.cardWinCount; });
    case 9: return mostOf(all, [](auto& w) { return w.dateDoneCount; });
    case 10: return mostOf(all, [](auto& w) { return games(w, kDinner); });
    case 19: target = first; [[fallthrough]];
    case 11: return sumOf(all, perfectDates);
    case 12: return sumOf(all, [](auto& w) { return games(w, kStart) > 0; });
    case 13: target = first; return mostOf(all, [](auto& w) { return w.unlockedAppearances.size(); });
    case 14: return sumOf(all, [=](auto& w) { return w.impressionLevel >= second; });
    case 15: return sumOf(all, [](auto& w) { return w.touchTotal; });
    case 16: return sumOf(all, [](auto& w) { return games(w, kStart); });
    case 17: target = first; return sumOf(all, [](auto& w) { return w.completeDates.size(); });
    case 18: return wife ? wife->touchTotal : 0;
    case 20: target = getEndCountByAppointID(second); return getCompleteDateNumByAppoint(first, second);
    case 21: return hunt.best;
    case 22: return hunt.scoreSum;
    case 23: return hunt.total;
    }
    return 0;
}

SWifeAchievement WifeDataManager::getDateAchievementState(int achievement, int stage) const
{
    const auto* row = Wife_achievementXml::singleton().getCellByKey(achievement, stage);
    if (!row) return {};
    SWifeAchievement state{.target = row->Value_Client};
    state.progress = getProgress(row->AchievementType, {row->Value.begin(), row->Value.end()}, state.target);
    const auto* received = lookUp(m_state.achievements, achievement);
    if (received && received->contains(stage))
        state.state = SWifeAchievement::Received;
    else if (state.progress > 0 && state.progress >= state.target)
        state.state = SWifeAchievement::Claimable;
    return state;
}

bool WifeDataManager::getWifeAchieveState() const
{
    for (const auto* group : Wife_achievementXml::singleton().getDataArr())
        for (const auto* stage : group->getDataArr())
            if (getDateAchievementState(group->Id, stage->TaskId).state == SWifeAchievement::Claimable)
                return true;
    return false;
}

void WifeDataManager::requestGetAchieveAward(int achievement, int stage) const
{
    send(CMSG_WIFE_GET_ACHIEVEMENT_AWARD_REQUEST{
        .achievementId = uint8_t(achievement), .stageId = uint8_t(stage)});
}

void WifeDataManager::onAchievement(const CMSG_WIFE_GET_ACHIEVEMENT_AWARD_RETURN& m)
{
    m_state.achievements[m.achievementId].insert(m.stageId);
    flyGains(m.rewards);
    wifeChanged(0);
}
