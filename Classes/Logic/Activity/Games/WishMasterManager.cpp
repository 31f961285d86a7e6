#include "Logic/Activity/Games/WishMasterManager.h"

#include "Base/DateTime.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"

static const WishXml::Cell* wishRules()
{
    return WishXml::singleton().getCellByKey(1);
}

void WishMasterManager::init()
{
    using Self = WishMasterManager;
    receive(&Self::onInfo, &Self::onWiped, &Self::onChosen, &Self::onTaken);
}

void WishMasterManager::onNewDay()
{
    auto& info = m_state.info;
    info.wishCount = info.taskProgress = 0;
    if (!info.rewardBeginTime) info.offeredRewards.clear(); // who has not chosen rubs it again
    changed();
}

EventTimes::Round WishMasterManager::getRound() const
{
    const int64_t first = GetMainPlayer()->getRegiesterTime() / kDaySec * kDaySec;
    return wishRules() ? EventTimes{.begin = first, .end = first + wishRules()->New_Server_Time}.now()
                       : EventTimes::Round{};
}

bool WishMasterManager::isOpen() const
{
    return getRound().isRunning() || (getRound().begin && m_state.info.rewardBeginTime);
}

WishMasterManager::Stage WishMasterManager::getStage() const
{
    if (m_state.info.offeredRewards.empty()) return Stage::Lamp;
    if (!m_state.info.rewardBeginTime) return Stage::Offered;
    return getWaitTime() ? Stage::Waiting : Stage::Ready;
}

int64_t WishMasterManager::getWaitTime() const
{
    return std::max<int64_t>(0, m_state.info.rewardBeginTime - SSTimer::getServerTime());
}

int WishMasterManager::getTaskTarget() const
{
    const auto round = getRound();
    const auto day = size_t((SSTimer::getServerTime() - round.begin) / kDaySec);
    return wishRules() && round.isRunning() && day < wishRules()->Progress.size() ? wishRules()->Progress[day]
                                                                                  : 0;
}

WishMasterManager::Gifts WishMasterManager::getLampReward()
{
    Gifts gifts;
    if (wishRules())
        for (const auto& [id, count] : wishRules()->reward)
            gifts.push_back({id, count});
    return gifts;
}

void WishMasterManager::requestWishMasterReward()
{
    if (getStage() != Stage::Lamp) return;
    send(CMSG_WIPE_WISHMASTER_REQUEST{});
    raise("GUIDE_WISH_LAMP_WIPED");
}

void WishMasterManager::requestWishing() const
{
    send(CMSG_GET_WISHMASTER_REWARD_REQUEST{});
}

void WishMasterManager::requestChooseWashMasterReward(int gift) const
{
    send(CMSG_CHOOSE_WISHMASTER_REWARD_REQUEST{.chosenIndexes = {uint8_t(gift)}});
}

void WishMasterManager::onInfo(const CMSG_SYNC_WISHMASTER_INFO& m)
{
    m_state = {.info = m};
    m_state.info.rewardBeginTime = m.rewardBeginTime;
    changed();
}

void WishMasterManager::onWiped(const CMSG_WIPE_WISHMASTER_RETURN& m)
{
    if (m.result) m_state.info.offeredRewards = m.offeredRewards;
    changed();
    bool isShown = !m.result;
    if (!isShown) rubbed(isShown);
    if (!isShown) tellGains(getLampReward()); // he has left
}

void WishMasterManager::onChosen(const CMSG_CHOOSE_WISHMASTER_REWARD_RETURN& m)
{
    if (m.result) {
        m_state.info.rewardBeginTime = (SSTimer::getServerTime() / kDaySec + 1) * kDaySec;
        m_state.info.wishCount = 0;
        m_state.info.chosenRewards = m.chosenRewards;
    }
    changed();
}

void WishMasterManager::onTaken(const CMSG_GET_WISHMASTER_REWARD_RETURN& m)
{
    if (!m.result) return;
    const Gifts gifts = std::exchange(m_state.info.chosenRewards, {});
    m_state.info.offeredRewards.clear();
    m_state.info.rewardBeginTime = 0;
    changed();
    tellGains(gifts);
}

MADE_HERE(WishMasterManager);
