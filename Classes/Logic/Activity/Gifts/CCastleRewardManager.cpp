/*
 * Offers rewards by castle level on two hub pages, one free and one tied to a bought fund.
 * getSteps joins the castle's level, the config rows and the server's bits of taken steps, and
 * both pages, their tips and requestReward are derived from it. A request only notes the step as
 * asked; the gains are shown once a changed extra attribute reports it as taken.
 */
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

static uint64_t takenOf(CCastleRewardManager::Page page)
{
    return uint64_t(
        GetMainPlayer()->getExtraAttr(page == CCastleRewardManager::Fund ? kTakenFund : kTakenGifts));
}

static bool isFundSold()
{
    return packs().getRound(CGlobalConfig::singleton().CastleFund.castle).isRunning();
}

void CCastleRewardManager::init()
{
    join(CUserManager::singleton(), this);
    // Both pages depend on all three sources below: buildings and city decide the castle's level,
    // and the packs decide whether the fund is on sale.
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
                     // A page needs a next step to stay in the hub. The fund's page also needs the
                     // fund to be bought or on sale, so it goes when an unbought fund's sale ends.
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
    // Level 0 stands in for the castle while the fund is not bought, so its steps can be listed
    // without being reached.
    RewardSteps steps(page == Gifts || isFundBought() ? castle : 0, takenOf(page));
    if (page == Gifts) {
        for (const auto* row : Castle_up_rewardXml::singleton().getDataArr())
            steps.add(row->ID, row->Level, row->Reward);
    } else if (const auto* fund = Castle_fundXml::singleton().getHeadByIndex(0)) {
        for (const auto* row : fund->getDataArr())
            steps.add(row->Level, row->Item);
    }
    return steps;
}

int CCastleRewardManager::getGiftVip(int step) const
{
    const auto* row = Castle_up_rewardXml::singleton().getCellByKey(step);
    return row ? row->Vip : 0;
}

static const Castle_fundXml::Cell* fundStep(int step) // the server's bits follow the file's order
{
    // Steps count from 1 and the table from 0, so step 3 is row 2. The row's own ID may differ
    // from both and is what requestReward sends.
    return Castle_fundXml::singleton().getCellByIndex(0, unsigned(step) - 1);
}

int CCastleRewardManager::getFundGold(int step) const
{
    const auto* row = fundStep(step);
    return row && !row->Reward.empty() ? row->Reward[0].count : 0;
}

void CCastleRewardManager::requestReward(Page page, int step)
{
    // This check also covers fundStep(step)->ID below, which is read without a null test: a ready
    // step comes from the same fund rows.
    if (!getSteps(page).isReady(step)) return;
    // Noted before sending, so that showTaken can match the step when the server's bits change.
    m_state.asked[page].ask(step);
    if (page == Gifts)
        send(CMSG_RECEIVE_CITY_LV_REWARD{.rewardIndex = uint8_t(step)});
    else
        send(CMSG_RECEIVE_CITY_FUND_REWARD{.rewardIndex = uint8_t(fundStep(step)->ID)});
}

void CCastleRewardManager::onMainPlayerExtraAttr(int attribute)
{
    // The three attributes have consecutive numbers, 48 to 50, so a range test covers them.
    // Renumbering one would break it.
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
    // Goes through asked steps only, so gifts taken earlier don't pop up again when the attributes
    // are loaded at login.
    for (const int id : m_state.asked[page].given(takenOf(page))) {
        const RewardStep* step = steps.find(id);
        if (!step) continue;
        auto rewards = step->rewards;
        // The VIP level is compared at the time of showing: with a gift VIP of 3, a player at VIP
        // 3 sees 500 as 1000. The doubling works on a copy of the step's rewards.
        const bool isTwice = page == Gifts && GetMainPlayer()->getValue(kAttrVipLevel) >= getGiftVip(id);
        for (auto& reward : rewards)
            if (isTwice) reward.value *= 2;
        // The fund's gold is not part of the step's rewards, which hold the row's items, so it is
        // handed over separately.
        const int gold = page == Fund ? getFundGold(id) : 0;
        tellGains(rewards, gold ? Gains{{kAttrGold, gold}} : Gains(), page == Fund);
    }
}

MADE_HERE(CCastleRewardManager);
