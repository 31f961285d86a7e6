#include "Logic/Activity/Games/SolomonManager.h"

#include "Config/Item.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Tip.h"

void SolomonManager::init()
{
    using Self = SolomonManager;
    receive(&Self::onInfo, &Self::onRoll, &Self::onAnswer, &Self::onChoice);
    EventOperationsManager::singleton().add(
        kPage,
        {.round = [this] { return EventTimes::Round{isUnlock() ? EventPhase::Running : EventPhase::Hidden}; },
         .tips = [this] { return int(getRollCount() > 0) + canTakeReward(); }});
    listen(ItemManager::singleton().itemsChanged, [this](auto&, const ItemManager::Ids& ids) {
        if (getRules() && std::ranges::count(ids, getRules()->Item)) change();
    });
}

bool SolomonManager::isUnlock() const
{
    return getRules() && CBuildingDataManager::singleton().getHighestLvl(kCastle) >= getRules()->CastleNeed;
}

bool SolomonManager::hasFreeTime() const
{
    return getMapID() && SSTimer::getServerTime() >= getNextFreeTime();
}

int SolomonManager::getSolomonCoin() const
{
    return getRules() ? int(ItemManager::singleton().getItemCount(getRules()->Item)) : 0;
}

bool SolomonManager::canTakeReward() const
{
    return getRules() && getCircleCount() >= getRules()->Value;
}

bool SolomonManager::requestRollDice()
{
    const bool isFree = hasFreeTime();
    if (!isFree && !getSolomonCoin()) return false;
    m_roll.begin();
    send(CMSG_SOLOMON_ROLL_DICE_REQUEST{.useCoin = !isFree});
    if (isFree) m_state.info.nextFreeTime = SSTimer::getServerTime() + getRules()->CD;
    change();
    return true;
}

void SolomonManager::requestAnswerQuestion(bool isRight)
{
    if (m_answer.begin()) send(CMSG_SOLOMON_ANWSER_QUESTIONS_REQUEST{.answer = !isRight});
}

void SolomonManager::requestChooseReward(NumberValue reward)
{
    if (!reward.id || !canTakeReward()) return;
    m_state.chosen[reward.id] = reward.value;
    send(CMSG_SOLOMON_CHOOSE_REWARD_REQUEST{.itemId = reward.id, .count = 1});
}

void SolomonManager::change()
{
    m_state.clock.reset();
    if (getMapID() && !hasFreeTime()) {
        const EventTimes::Round free{.changesAt = getNextFreeTime()};
        m_state.clock = awaitNextPhase({free}, [this] { change(); });
    }
    changed();
    EventOperationsManager::singleton().change(kPage);
}

void SolomonManager::onInfo(const CMSG_SYNC_SOLOMON_INFO& m)
{
    const int64_t nextFreeTime = getNextFreeTime();
    m_state.info = m;
    if (m_roll.isRunning()) m_state.info.nextFreeTime = nextFreeTime; // asked before he threw
    change();
}

void SolomonManager::goOn(int fields)
{
    m_state.info.position += fields;
    const Field* field = Solomon_positionXml::singleton().getCellByKey(getMapID(), getPosition());
    if (field && field->Type == kQuestion) m_state.info.answerTag = 1;
}

void SolomonManager::onRoll(const CMSG_SOLOMON_ROLL_DICE_RETURN& m)
{
    m_roll.end();
    m_state.gains = m.rewards;
    const int dice = std::clamp(m.dice, 0, 6);
    goOn(dice);
    change();
    rolled(dice);
    tellGains(takeRewards()); // he has left
}

void SolomonManager::onAnswer(const CMSG_SOLOMON_ANWSER_QUESTIONS_RETURN& m)
{
    m_answer.end();
    m_state.info.answerTag = 0;
    const bool isKnown = m.outcome >= 0 && m.outcome <= int(Outcome::Jump);
    const auto outcome = isKnown ? Outcome(m.outcome) : Outcome::Reward;
    const auto* item = ItemConfig::singleton().getItemInofByID(m.outcomeValue);
    if (outcome != Outcome::Item) m_state.gains = m.rewards;
    switch (outcome) {
    case Outcome::Advance:
        if (m.outcomeValue > 0) goOn(m.outcomeValue);
        showTip({.textId = "solomon_reward_info_1", .values = {std::to_string(m.outcomeValue)}});
        break;
    case Outcome::Bonus: showTip({.textId = "solomon_reward_info_2"}); break;
    case Outcome::Item:
        if (item) showTip({.textId = "solomon_reward_info_3", .values = {tr(item->NameID)}});
        break;
    case Outcome::Jump: showTip({.textId = "solomon_reward_info_4"}); break;
    case Outcome::Reward: break;
    }
    change();
    answered({outcome, m.outcomeValue});
    tellGains(takeRewards());
}

void SolomonManager::onAnswerLost() // the server knows whether it still waits for one
{
    m_state.info.answerTag = 0;
    requestSolomonInfo();
    answered({});
}

void SolomonManager::onChoice(const CMSG_SOLOMON_CHOOSE_REWARD_RETURN& m)
{
    if (m.result != 1) return change();
    if (getRules()) m_state.info.circleCount -= getRules()->Value;
    change();
    if (const int count = lookUp(m_state.chosen, m.itemId, 0)) tellGains({{m.itemId, count}});
}

MADE_HERE(SolomonManager);
