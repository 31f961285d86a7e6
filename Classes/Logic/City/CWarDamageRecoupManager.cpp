/*
 * Works out which items the player may claim for lost soldiers, and empties that list once the
 * claim is answered. Losses arrive as numbered attributes, in a message of their own or among
 * others, and both ways lead through the same calculation. Each report replaces the earlier
 * result.
 */
#include "Logic/City/CWarDamageRecoupManager.h"

#include "Config/Xml/WarDamage.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Protocol/Account/ExtraAttributeMsg.h"

void CWarDamageRecoupManager::init()
{
    using Self = CWarDamageRecoupManager;
    receive(&Self::onArmyLossRewardReturn, &Self::onSyncVecExtrattr, &Self::onExtraAttributes);
}

void CWarDamageRecoupManager::sendMsgToRecoup() const
{
    send(CMSG_ARMY_LOSS_REWARD_REQUEST{});
}

static constexpr int kFirst = 51, kLast = 60; // the losses of soldiers of level 1 to 10

void CWarDamageRecoupManager::onSyncVecExtrattr(const CMSG_SYNC_VEC_EXTRAATTR& m)
{
    constexpr int64_t kSpecial = 100'000'000; // a value holds special ones times this, plus the others
    m_items.clear();
    for (const auto& [number, value] : m.extraAttributes) {
        // 51 to 60 become rows 1 to 10; other numbers are used as the row key unchanged.
        const int level = number >= kFirst && number <= kLast ? number - kFirst + 1 : number;
        const auto* row = Army_lossrewardXml::singleton().getCellByKey(level);
        if (!row) continue;
        const auto add = [this](const auto& items, int64_t lost, int each) {
            // Only full units count: 250 lost at 100 a unit give 2. A unit size of 0 gives nothing
            // and avoids a division by zero.
            const int units = each > 0 ? int(lost / each) : 0;
            for (const auto& [item, count] : items)
                if (units > 0) m_items[item] += count * units;
        };
        // A value of 300,000,250 means 250 ordinary losses and 3 special ones.
        add(row->Mackup, value % kSpecial, row->Soldier);
        add(row->SpecialMackup, value / kSpecial, row->SpecialSoldier);
    }
    changed();
}

// A login may tell them among all the player's other numbers.
void CWarDamageRecoupManager::onExtraAttributes(const CMSG_EXTRA_ATTRIBUTE_INFO& m)
{
    CMSG_SYNC_VEC_EXTRAATTR losses;
    for (const auto& [number, value] : m.extraAttributes)
        if (number >= kFirst && number <= kLast) losses.extraAttributes.push_back({number, value});
    // The calculation clears the items first, so calling it without any losses would wipe what is
    // waiting.
    if (!losses.extraAttributes.empty()) onSyncVecExtrattr(losses);
}

void CWarDamageRecoupManager::onArmyLossRewardReturn(const CMSG_ARMY_LOSS_REWARD_RETURN& m)
{
    Items came;
    // Added up, because the same item may be listed more than once.
    for (const auto& [item, count] : m.rewards)
        came[int(item)] += int(count);
    m_items.clear();
    tellGains(came);
    changed();
}

MADE_HERE(CWarDamageRecoupManager);
