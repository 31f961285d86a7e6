#include "Logic/Activity/Gifts/CCastleRewardManager.h"

#include "Config/Global.h"
#include "Config/Xml/Castle.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"

static constexpr int kTakenGifts = 48, kBoughtFund = 49, kTakenFund = 50; // extra attributes

static uint64_t takenOf(CCastleRewardManager::Page page) // by the steps' places
{
    if (page == CCastleRewardManager::Fund) return uint64_t(GetMainPlayer()->getExtraAttr(kTakenFund));
    return bitsOfRows(
        uint64_t(GetMainPlayer()->getExtraAttr(kTakenGifts)), Castle_up_rewardXml::singleton().getDataArr());
}

static bool isFundSold()
{
    return packs().getRound(CGlobalConfig::singleton().CastleFund.castle).isRunning();
}

void CCastleRewardManager::init()
{
    join(CUserManager::singleton(), this);
    const auto change = [this] {
        changed();
        for (const Page page : {Gifts, Fund})
            EventOperationsManager::singleton().change(page);
    };
    listen(CBuildingDataManager::singleton().buildingChanged, [change](int) { change(); });
    listen(CBuildingDataManager::singleton().cityChanged, change);
    listen(packs().changed, change);
    for (const Page page : {Gifts, Fund})
        EventOperationsManager::singleton().add(
            page,
            {.round =
                 [this, page] {
                     const bool isOpen =
                         getSteps(page).next() && (page == Gifts || isFundBought() || isFundSold());
                     return EventTimes::Round{isOpen ? EventPhase::Running : EventPhase::Hidden};
                 },
             .tips = [this, page] { return getSteps(page).countReady(); }});
}

bool CCastleRewardManager::isFundBought() const
{
    return GetMainPlayer()->getExtraAttr(kBoughtFund);
}

RewardSteps CCastleRewardManager::getSteps(Page page) const
{
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    RewardSteps steps(page == Gifts || isFundBought() ? castle : 0, takenOf(page));
    if (page == Gifts) {
        for (const auto* row : Castle_up_rewardXml::singleton().getDataArr())
            steps.add(row->Level, row->Reward);
    } else if (const auto* fund = Castle_fundXml::singleton().getHeadByIndex(0)) {
        for (const auto* row : fund->getDataArr())
            steps.add(row->Level, row->Item);
    }
    return steps;
}

int CCastleRewardManager::getGiftVip(int step) const
{
    const auto& rows = Castle_up_rewardXml::singleton().getDataArr();
    return step > 0 && size_t(step) <= rows.size() ? rows[size_t(step) - 1]->Vip : 0;
}

int CCastleRewardManager::getFundGold(int step) const
{
    const auto* fund = Castle_fundXml::singleton().getHeadByIndex(0);
    const auto* row = fund ? fund->getDataArr()[size_t(step) - 1] : nullptr;
    return row && !row->Reward.empty() ? row->Reward[0].count : 0;
}

void CCastleRewardManager::requestReward(Page page, int step)
{
    const auto steps = getSteps(page);
    if (step < 1 || size_t(step) > steps.all().size() ||
        steps.all()[size_t(step) - 1].state != RewardStep::Ready)
        return;
    m_state.asked[page].ask(step);
    const auto row = unsigned(step) - 1;
    if (page == Gifts)
        send(CMSG_RECEIVE_CITY_LV_REWARD{
            .rewardIndex = uint8_t(Castle_up_rewardXml::singleton().getCellByIndex(row)->ID)});
    else
        send(CMSG_RECEIVE_CITY_FUND_REWARD{
            .rewardIndex = uint8_t(Castle_fundXml::singleton().getCellByIndex(0, row)->ID)});
}

void CCastleRewardManager::onMainPlayerExtraAttr(int attribute)
{
    if (attribute != kExtraAll && (attribute < kTakenGifts || attribute > kTakenFund)) return;
    changed();
    for (const Page page : {Gifts, Fund}) {
        showTaken(page);
        EventOperationsManager::singleton().change(page);
    }
}

void CCastleRewardManager::showTaken(Page page)
{
    const auto steps = getSteps(page);
    for (const int step : m_state.asked[page].given(takenOf(page))) {
        if (size_t(step) > steps.all().size()) continue;
        auto rewards = steps.all()[size_t(step) - 1].rewards;
        const bool isTwice = page == Gifts && GetMainPlayer()->getValue(kAttrVipLevel) >= getGiftVip(step);
        for (auto& reward : rewards)
            if (isTwice) reward.value *= 2;
        const int gold = page == Fund ? getFundGold(step) : 0;
        tellGains(rewards, gold ? Gains{{kAttrGold, gold}} : Gains(), page == Fund);
    }
}

MADE_HERE(CCastleRewardManager);
