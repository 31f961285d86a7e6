#include "Logic/Activity/Gifts/AccumulationManager.h"

#include "Config/Xml/Accumulation.h"
#include "Config/Xml/GiftPack.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"

static constexpr int kTypes[] = {1, 2, 3};

static const Fixed_accumulation_rewardXml::Head* headOf(int type)
{
    const auto heads = Fixed_accumulation_rewardXml::singleton().getDataArr();
    for (const auto* head : heads)
        if (head->TypeID == type) return head;
    return nullptr;
}

void AccumulationManager::init()
{
    using Self = AccumulationManager;
    receive(
        &Self::onInfo, &Self::onGift, &Self::onNewServerGift, &Self::onGold, &Self::onReward, &Self::onRank);
    for (const int type : kTypes)
        EventOperationsManager::singleton().add(
            getPage(type),
            {.round = [this, type] { return getRound(type); },
             .tips = [this, type] { return getBoxes(type).countReady(); },
             .isNew = [this, type] { return getBoxes(type).next() != nullptr; }});
}

int AccumulationManager::getPage(int type)
{
    return type == Recharge ? 8 : type == Consumption ? 9 : 13;
}

EventTimes::Round AccumulationManager::getRound(int type) const
{
    const auto& info = m_state.info;
    const auto* head = headOf(type);
    if (!head) return {};
    EventTimes times{.beforeSec = head->ShowTime, .afterSec = head->ShowTimeEnd};
    std::tie(times.begin, times.end) = type == Recharge
        ? std::pair(info.rechargeBeginTime, info.rechargeEndTime)
        : type == Consumption ? std::pair(info.consumptionBeginTime, info.consumptionEndTime)
                              : std::pair(info.newServerBeginTime, info.newServerEndTime);
    return times.now();
}

static int64_t worthOf(const std::vector<int32_t>& gifts)
{
    int64_t worth = 0;
    for (const int32_t gift : gifts)
        if (const auto* row = Shop_giftXml::singleton().getCellByKey(gift)) worth += row->Power;
    return worth;
}

RewardSteps AccumulationManager::getBoxes(int type) const
{
    const auto& info = m_state.info;
    RewardSteps boxes = type == Recharge
        ? RewardSteps(worthOf(info.rechargeGiftIds), uint32_t(info.rechargeRewardMask))
        : type == Consumption
        ? RewardSteps(info.consumedGold, uint32_t(info.consumptionRewardMask))
        : RewardSteps(worthOf(info.newServerGiftIds), uint32_t(info.newServerRewardMask));
    if (const auto* head = headOf(type))
        for (const auto* box : head->getDataArr()) {
            int64_t target = type == Consumption ? 0 : box->ServerTargetNum;
            if (type == Consumption)
                for (const int part : box->ClientTargetNum)
                    target += part;
            boxes.add(box->Level, target, box->Reward);
        }
    return boxes;
}

void AccumulationManager::change(int type)
{
    changed(type);
    EventOperationsManager::singleton().change(getPage(type));
}

void AccumulationManager::onInfo(const CMSG_ACCUMULATION_INFO& m)
{
    m_state.info = m;
    for (const int type : kTypes)
        change(type);
}

void AccumulationManager::onGift(const CMSG_ADD_ACCUMULATION_GIFT& m)
{
    m_state.info.rechargeGiftIds.push_back(m.giftId);
    change(Recharge);
}

void AccumulationManager::onNewServerGift(const CMSG_ADD_ACCUMULATION_GIFT_NEW_SERVER& m)
{
    m_state.info.newServerGiftIds.push_back(m.giftId);
    change(NewServer);
}

void AccumulationManager::onGold(const CMSG_SYS_ACCUMULATION_GOLD_CONSUMPTION& m)
{
    m_state.info.consumedGold = m.consumedGold;
    change(Consumption);
}

void AccumulationManager::onReward(const CMSG_RECEIVE_ACCUMULATION_REWARD_RETURN& m)
{
    const auto boxes = getBoxes(m.activityType);
    const RewardStep* box = boxes.find(m.boxIndex);
    if (!box) return; // nothing was given
    auto& info = m_state.info;
    (m.activityType == Recharge          ? info.rechargeRewardMask
         : m.activityType == Consumption ? info.consumptionRewardMask
                                         : info.newServerRewardMask) |=
        m.boxIndex <= 32 ? int32_t(1u << (m.boxIndex - 1)) : 0;
    change(m.activityType);
    flyGains(box->rewards);
}

MADE_HERE(AccumulationManager);
