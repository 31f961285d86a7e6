/*
 * Keeps the stage and the points that the server sends, and derives the rest from them and the
 * table: the next reward, the round and the number of tips. Each of the three messages updates
 * m_state and then calls change(), which tells the listeners and the page of the gift shop.
 * Claiming only sends a request; the stage moves on when the answer brings the new one.
 */
#include "Logic/Store/AccRebateManager.h"

#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Store/AccRebateMsg.h"
#include "Protocol/Store/SubscriptionMsg.h"

void AccRebateManager::init()
{
    receive(
        &AccRebateManager::onSubscriptionInfo, &AccRebateManager::onMsgRechargeGiftRewardReturn,
        &AccRebateManager::onMsgRechargeGiftPoint);
    EventOperationsManager::singleton().add(
        kPage, {.round = [this] { return getRound(); }, .tips = [this] { return getTipNum(); }});
}

const Recharge_giftXml::Head* AccRebateManager::getRules()
{
    return Recharge_giftXml::singleton().getHeadByIndex(0);
}

const Recharge_giftXml::Cell* AccRebateManager::getStage() const
{
    return getRules() ? getRules()->getCellByKey(m_state.stage) : nullptr;
}

EventTimes::Round AccRebateManager::getRound() const
{
    constexpr int64_t kNeverEnds = int64_t(1) << 39;
    const auto* server = CUserManager::singleton().getServerInfo(int(GetMainPlayer()->getServerId()));
    // getStage() is asked before getRules() is read, because it is null without rules too.
    if (!server || !getStage() ||
        CBuildingDataManager::singleton().getHighestLvl(kCastle) < getRules()->CityLV)
        return {};
    return EventTimes{.begin = server->openTime + getRules()->serverTime, .end = kNeverEnds}.now();
}

int AccRebateManager::getTipNum() const
{
    if (!getRound().isRunning()) return 0;
    // A running round means that there are rules to read here. If stages 1 to 5 need 100 to 500
    // points in steps of 100, then stage 3 with 450 points counts two: 3 and 4.
    return int(std::ranges::count_if(getRules()->getDataArr(), [this](const auto* stage) {
        return stage->ID >= m_state.stage && stage->point <= m_state.points;
    }));
}

static std::string rebateSeenKey()
{
    return "isNewAccRebate-" + std::to_string(GetMainPlayer()->getQoxID());
}

bool AccRebateManager::isNew()
{
    // A missing entry reads as true, so an account is new until setSeen writes false under its own
    // key.
    return KeyValueStore::singleton().getBool(rebateSeenKey(), true);
}

void AccRebateManager::setSeen()
{
    KeyValueStore::singleton().setBool(rebateSeenKey(), false);
}

bool AccRebateManager::requestRechargeGiftReward()
{
    const auto* stage = getStage();
    return stage && stage->point <= m_state.points && send(CMSG_RECHARGE_GIFT_REWARD_REQUEST{});
}

void AccRebateManager::onSubscriptionInfo(const CMSG_SYNC_SUBSCRIPTION_INFO& m)
{
    m_state = {.stage = m.rebateStageId, .points = m.rebatePoints};
    change();
}

void AccRebateManager::onMsgRechargeGiftRewardReturn(const CMSG_RECHARGE_GIFT_REWARD_RETURN& m)
{
    m_state.stage = m.stageId;
    change();
    tellGains(m.rewards);
}

void AccRebateManager::onMsgRechargeGiftPoint(const CMSG_RECHARGE_GIFT_POINT& m)
{
    m_state.points = m.points;
    change();
}

void AccRebateManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

MADE_HERE(AccRebateManager);
