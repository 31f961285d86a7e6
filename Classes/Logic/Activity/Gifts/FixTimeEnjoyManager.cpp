/*
 * Tells which meals of the day are open and which were taken, from the table's hours and a bit
 * mask in an extra attribute. change is the centre: it runs at start, on a new day, when the mask
 * changes and after a meal is granted, and it sets a clock that calls it again at the next phase.
 */
#include "Logic/Activity/Gifts/FixTimeEnjoyManager.h"

#include "Base/DateTime.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"

static constexpr int kMealTaken = 78; // extra attribute

void FixTimeEnjoyManager::init()
{
    receive(&FixTimeEnjoyManager::onReturn);
    listen(GetMainPlayer()->extraAttrStored, [this](int attribute, int64_t) {
        if (attribute == kMealTaken) change();
    });
    // The page is added before change is called, because change already reports to it.
    EventOperationsManager::singleton().add(kPage, {.tips = [this] { return getTipNum(); }});
    change();
}

EventTimes::Round FixTimeEnjoyManager::getRound(int meal) const
{
    const Meal* row = Collect_energyXml::singleton().getCellByKey(meal);
    if (!row) return {};
    // Integer division drops the time of day: with days of 86400 seconds, 200000 becomes 172800.
    // The table's hours are added to that.
    const int64_t today = SSTimer::getServerTime() / kDaySec * kDaySec;
    return EventTimes{
        .begin = today + row->FixedTimeMin * kHourSec,
        .end = today + row->FixedTimeMax * kHourSec,
        .beforeSec = kDaySec,
        .afterSec = kDaySec}
        .now();
}

bool FixTimeEnjoyManager::hasTakenFixTimeReward(int meal) const
{
    // Meal 1 is bit 0, so meal 3 is tested with a shift by 2. The range check keeps the shift from
    // going negative for meal 0.
    return meal > 0 && meal <= 32 && GetMainPlayer()->getExtraAttr(kMealTaken) >> (meal - 1) & 1;
}

int FixTimeEnjoyManager::getTipNum() const
{
    return int(std::ranges::count_if(Collect_energyXml::singleton().getDataArr(), [this](const Meal* meal) {
        return getRound(meal->Id).isRunning() && !hasTakenFixTimeReward(meal->Id);
    }));
}

void FixTimeEnjoyManager::change()
{
    std::vector<EventTimes::Round> rounds;
    for (const Meal* meal : Collect_energyXml::singleton().getDataArr())
        rounds.push_back(getRound(meal->Id));
    // Replaces the previous clock, so each call leaves one that matches the current rounds.
    m_clock = awaitNextPhase(rounds, [this] { change(); });
    changed();
    EventOperationsManager::singleton().change(kPage);
}

void FixTimeEnjoyManager::onReturn(const CMSG_FIXED_TIME_RETURN& m)
{
    const Meal* meal = Collect_energyXml::singleton().getCellByKey(m.fixedTimeId);
    if (m.result != 1 || !meal || meal->Id > 32) return;
    const int64_t taken = GetMainPlayer()->getExtraAttr(kMealTaken);
    // The shift binds before the or: with meal 1 taken, meal 3 turns 1 into 1 | 4 = 5. The mask is
    // updated here so that change below already sees the meal as taken.
    GetMainPlayer()->setExtraAttr(kMealTaken, taken | int64_t(1) << (meal->Id - 1));
    change();
    Gains items, resources;
    constexpr int kResource = 1;
    // Splits the reward by type, since tellGains takes items and resources as separate lists.
    for (const auto& [type, id, count] : meal->Reward)
        (type == kResource ? resources : items).push_back({id, count});
    tellGains(items, resources);
}

MADE_HERE(FixTimeEnjoyManager);
