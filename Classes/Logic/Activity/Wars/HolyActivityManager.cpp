#include "Logic/Activity/Wars/HolyActivityManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGameLogic.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"

#include <bit>

void HolyActivityManager::init()
{
    receive(&HolyActivityManager::onInfo, &HolyActivityManager::onReward);
    const auto hearOfKingdom = [this] { // before, nobody knows when it began
        if (!m_state.isKnown) return;
        list();
        changed();
    };
    listen(CGameLogic::singleton().userInfoComplete, hearOfKingdom);
    listen("DOMINIONCASTLE_UPDATE", hearOfKingdom);
}

static const DominiondefendbaseXml::Cell* defenceRow()
{
    return DominiondefendbaseXml::singleton().getCellByIndex(0);
}

bool HolyActivityManager::isHolyActivity(unsigned event) const
{
    return m_state.isKnown && defenceRow() && event && event == unsigned(defenceRow()->ActivityID);
}

int HolyActivityManager::getAttackMark()
{
    return defenceRow() ? defenceRow()->attack_mark : 0;
}

EventTimes::Round HolyActivityManager::getRound() const
{
    const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    if (!m_state.isKnown || !defenceRow() || !server) return {};
    return EventTimes{
        .begin = server->openTime,
        .end = server->openTime + defenceRow()->war_time,
        .afterSec = std::max(0, defenceRow()->event_time - defenceRow()->war_time)}
        .now();
}

int64_t HolyActivityManager::getActionScore(int score) const
{
    const auto& info = m_state.info;
    if (score == Kingdom) return info.kingdomScore;
    int64_t sum = 0;
    for (const auto& part : score == Personal ? info.personalScores : info.leagueScores)
        sum += part.points;
    return sum;
}

static auto takenFor(int score) -> int32_t CMSG_SYNC_HOLY_PLACE_ACTION_INFO::*
{
    using Info = CMSG_SYNC_HOLY_PLACE_ACTION_INFO;
    return score == HolyActivityManager::Personal ? &Info::personalBoxMask
        : score == HolyActivityManager::League    ? &Info::leagueBoxMask
                                                  : &Info::kingdomBoxMask;
}

RewardSteps HolyActivityManager::getBoxes(int score) const
{
    const auto* rows = DominiondefendrewardXml::singleton().getHeadByKey(score);
    if (!rows) return {};
    RewardSteps boxes(getActionScore(score), uint32_t(m_state.info.*takenFor(score)));
    for (const auto* row : rows->getDataArr())
        boxes.add(row->ID, row->MarkAward, row->MarkReward);
    return boxes;
}

int HolyActivityManager::getTipNum() const
{
    return isRewardCanReceive(Personal) || isRewardCanReceive(League) || isRewardCanReceive(Kingdom);
}

void HolyActivityManager::requestReceiveBox(int score, int box) const
{
    if (box >= 1 && box <= 32)
        send(CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST{.scoreType = score, .boxFlag = int32_t(1u << (box - 1))});
}

// It stays in the list after the fight only as long as there is something to take.
void HolyActivityManager::list()
{
    auto& list = CActivityManager::singleton();
    const auto shown = [this] {
        auto round = getRound();
        if (round.phase == EventPhase::Over && !getTipNum()) round.phase = EventPhase::Hidden;
        return round;
    };
    const auto round = getRound();
    if (!defenceRow()) return;
    if (!round.isSeen()) return list.deleteAction(unsigned(defenceRow()->ActivityID));
    list.insertAction(
        {.activityId = uint32_t(defenceRow()->ActivityID),
         .firstRoundTime = round.begin,
         .endTime = round.end,
         .endNoticeMinutes = {0, 5}},
        {.tips = [this] { return getTipNum(); },
         .round = shown,
         .clock = [this]() -> CActivityManager::Clock {
             return {getRound().isRunning() ? "activity_list_holy_1" : "activity_list_holy_2"};
         }});
}

void HolyActivityManager::onInfo(const CMSG_SYNC_HOLY_PLACE_ACTION_INFO& m)
{
    m_state = {true, m};
    list();
    changed();
}

void HolyActivityManager::onReward(const CMSG_HOLY_PLACE_ACTION_REWARD_RETURN& m)
{
    const auto flag = uint32_t(m.boxFlag);
    if (m.result || m.scoreType < Personal || m.scoreType > Kingdom || !flag) return;
    const auto boxes = getBoxes(m.scoreType);
    const RewardStep* box = boxes.find(std::bit_width(flag));
    int32_t& taken = m_state.info.*takenFor(m.scoreType);
    const bool isNew = !(uint32_t(taken) & flag);
    taken |= m.boxFlag;
    changed();
    CActivityManager::singleton().refreshActivityTipNum();
    if (isNew && box) tellGains(box->rewards);
}

MADE_HERE(HolyActivityManager);
