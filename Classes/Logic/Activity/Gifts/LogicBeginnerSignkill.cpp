/*
 * Offers one gift for each day while a special event of kind 7 is valid, with the player's extra
 * attribute 45 as the mark that it was taken. A request only sets a flag; the gains are shown when
 * the attribute turns to 1, and a new day sets it back to 0.
 */
#include "Logic/Activity/Gifts/LogicBeginnerSignkill.h"

#include "Config/Activity.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/ExtraAttributeMsg.h"

static constexpr int kHuntReward = 45; // extra attribute
static constexpr int kHunt = 7;        // kind of special events

void LogicBeginnerSignkill::init()
{
    join(CUserManager::singleton(), this);
}

void LogicBeginnerSignkill::onNewDay()
{
    GetMainPlayer()->setExtraAttr(kHuntReward, 0);
    changed();
}

bool LogicBeginnerSignkill::isCanReward() const
{
    return !GetMainPlayer()->getExtraAttr(kHuntReward) &&
        CActivityManager::singleton().isSpecialEventValid(kHunt);
}

std::vector<NumberValue> LogicBeginnerSignkill::getRewards() const
{
    const auto events = CActivityManager::singleton().getSpecialEvents(kHunt);
    const auto* row =
        events.empty() ? nullptr : SpecialGlobalConfig::singleton().getInfoByID(kHunt, int(events[0]));
    return row ? std::vector<NumberValue>(row->Item) : std::vector<NumberValue>();
}

void LogicBeginnerSignkill::requestReceiveSignActivity()
{
    // The flag stays false when nothing can be taken or send() fails, so a later change of the
    // attribute shows no gains.
    m_isAsked = isCanReward() && send(CMSG_RECEIVE_SIGN_ACTIVITY{});
}

void LogicBeginnerSignkill::onMainPlayerExtraAttr(int attribute)
{
    const bool isTaken = attribute == kHuntReward && GetMainPlayer()->getExtraAttr(kHuntReward) == 1;
    // Reading the flag also clears it, so one request shows its gains once even if the attribute
    // is reported again.
    if (isTaken && std::exchange(m_isAsked, false)) tellGains(getRewards()); // a login tells it, too
    if (attribute == kHuntReward || attribute == kExtraAll) changed();
}

MADE_HERE(LogicBeginnerSignkill);
