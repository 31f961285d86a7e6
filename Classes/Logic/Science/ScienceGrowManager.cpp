/*
 * Works out which rewards for the total research level can be taken, requests them and stores what
 * the server answers. The checks build on each other: isReached() and isBought() feed
 * isRewardEnabled(), then come getReceiveFlag(), isRewardCanGet() and getCountReceiveReward().
 * They read m_state, which the requests leave as it is; only the answers and a reload change it.
 * After an answer the event hub is told that the page has changed.
 */
#include "Logic/Science/ScienceGrowManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Science/CScienceManager.h"

static const Tech_grow_lvXml::Head* rewards() // only the first group counts
{
    const auto& groups = Tech_grow_lvXml::singleton().getDataArr();
    return groups.empty() ? nullptr : groups[0];
}

static const ScienceGrowManager::Row* rowOf(int reward)
{
    return rewards() ? rewards()->getCellByKey(reward) : nullptr;
}

static bool isReached(const ScienceGrowManager::Row* row)
{
    // A reward that the table doesn't have counts as not reached, so the checks above this need no
    // null test of their own.
    return row && CScienceManager::singleton().getScienceTotalLevel() >= row->NeedTechPoint;
}

void ScienceGrowManager::init()
{
    using Self = ScienceGrowManager;
    receive(
        &Self::onScieneceGrowInfo, &Self::onScieneceGrowGiftInfo, &Self::onScieneceGrowAwardReturn,
        &Self::onAllScieneceGrowAwardReturn);
    // The hub gets functions instead of values, so each call sees the stage of that moment. The
    // count of tips covers the current stage only.
    EventOperationsManager::singleton().add(
        kPage,
        {.round =
             [this] {
                 return EventTimes::Round{isShowScienceGrow() ? EventPhase::Running : EventPhase::Hidden};
             },
         .tips = [this] { return getCountReceiveReward(m_state.stage); },
         .title =
             [this] {
                 const auto* stage = Tech_grow_typeXml::singleton().getCellByKey(m_state.stage);
                 return stage ? stage->name : "";
             },
         .icon =
             [this] {
                 const auto* stage = Tech_grow_typeXml::singleton().getCellByKey(m_state.stage);
                 return stage ? stage->icon : "";
             }});
    // A higher research level can open rewards without a message to this manager, and the count of
    // tips would go stale.
    listen(CScienceManager::singleton().changed, [] { EventOperationsManager::singleton().change(kPage); });
}

std::vector<const ScienceGrowManager::Row*> ScienceGrowManager::getScienceGrowStageInfo(int stage)
{
    std::vector<const Row*> rows;
    if (rewards())
        for (const Row* row : rewards()->getDataArr())
            if (row->PackType == stage) rows.push_back(row);
    return rows;
}

bool ScienceGrowManager::isShowScienceGrow() const
{
    const auto& city = CBuildingDataManager::singleton();
    // rewards() comes first, as the next condition dereferences it. A stage without rows in the
    // table hides the page, for instance one past the last.
    return rewards() && city.getHighestLvl(kCastle) >= rewards()->CastleLV &&
        city.getHighestLvl(kAcademy) > 0 && !getScienceGrowStageInfo(m_state.stage).empty();
}

bool ScienceGrowManager::isRewardReceived(int reward, int parts) const
{
    // parts is a mask, and one common bit is enough: with 1 stored, a query for 3 gives true, one
    // for 2 false.
    return lookUp(m_state.received, reward, uint8_t(0)) & parts;
}

bool ScienceGrowManager::isRewardEnabled(int reward, Part part) const
{
    // The pack is looked up for the current stage, not for the PackType of the reward's row, so
    // the paid answer only holds for rewards of the current stage.
    return isReached(rowOf(reward)) && (part == kFree || isBought(m_state.stage));
}

int ScienceGrowManager::getReceiveFlag(int reward) const
{
    int parts = 0;
    // With the level reached, the pack bought and 1 already received, kFree drops out and the
    // result is 2. Without the pack it would be 0.
    for (const Part part : {kFree, kPaid})
        if (isRewardEnabled(reward, part) && !isRewardReceived(reward, part)) parts |= part;
    return parts;
}

bool ScienceGrowManager::isRewardCanGet(int reward) const
{
    const Row* row = rowOf(reward);
    const int parts = getReceiveFlag(reward);
    // A part may be open and still hold nothing in the table; such a part doesn't make the reward
    // count. A free reward exists when its id is above 0, a paid one when its list has entries.
    return row && ((parts & kFree && row->FreeReward.id > 0) || (parts & kPaid && !row->PayReward.empty()));
}

int ScienceGrowManager::getCountReceiveReward(int stage) const
{
    const auto rows = getScienceGrowStageInfo(stage);
    return int(std::ranges::count_if(rows, [this](const Row* row) { return isRewardCanGet(row->ID); }));
}

int ScienceGrowManager::getPackage(int stage)
{
    const auto* row = Tech_grow_typeXml::singleton().getCellByKey(stage);
    return row ? row->PackID : 0;
}

const Tech_grow_typeXml::Cell* ScienceGrowManager::findPackage(int pack)
{
    const auto& rows = Tech_grow_typeXml::singleton().getDataArr();
    const auto found = std::ranges::find_if(rows, [pack](const auto* row) { return row->PackID == pack; });
    return found == rows.end() ? nullptr : *found;
}

bool ScienceGrowManager::requestScieneceGrowAward(int reward) const
{
    // All open parts go out in one request, so 3 asks for both. With none open nothing is sent and
    // the result is false.
    const int parts = getReceiveFlag(reward);
    return parts &&
        send(CMSG_GET_SCIENCE_GROW_AWARD_REQUEST{
            .stage = uint8_t(m_state.stage), .rewardLevel = reward, .rewardFlags = uint8_t(parts)});
}

bool ScienceGrowManager::requestAllScieneceGrowAward() const
{
    // Asks by the count of the current stage, so nothing is sent when the open parts are all
    // empty.
    return getCountReceiveReward(m_state.stage) && send(CMSG_GET_ALL_SCIENCE_GROW_AWARD_REQUEST{});
}

// Answers

void ScienceGrowManager::onScieneceGrowInfo(const CMSG_SYNC_SCIENCE_GROW_INFO& m)
{
    // Replaces the whole state, so rewards and stages that the message leaves out are forgotten.
    m_state = {.stage = m.stage, .received = m.takenRewards, .bought = m.boughtStages};
    EventOperationsManager::singleton().change(kPage);
}

void ScienceGrowManager::onScieneceGrowGiftInfo(const CMSG_SYNC_SCIENCE_GROW_GIFT_INFO& m)
{
    m_state.bought.insert(m.boughtStage);
    packageBought();
    EventOperationsManager::singleton().change(kPage);
}

void ScienceGrowManager::onScieneceGrowAwardReturn(const CMSG_GET_SCIENCE_GROW_AWARD_RETURN& m)
{
    // The flags overwrite the stored ones instead of being added to them, so the message has to
    // carry all parts received so far. The state is set before taken() tells the listeners.
    m_state.received[m.rewardLevel] = m.rewardFlags;
    taken(m.stage, m.items);
}

void ScienceGrowManager::onAllScieneceGrowAwardReturn(const CMSG_GET_ALL_SCIENCE_GROW_AWARD_RETURN& m)
{
    // One value of flags holds for all the rewards in the list.
    for (const int reward : m.rewardLevels)
        m_state.received[reward] = m.rewardFlags;
    taken(m.stage, m.items);
}

void ScienceGrowManager::taken(int stage, const std::vector<NumberValue>& items)
{
    // Stores the new stage and compares it with the old one in one step; the listeners of
    // rewardsTaken then already see the new stage.
    const bool isOther = std::exchange(m_state.stage, stage) != stage;
    SRewards shown{.inDialog = true};
    for (const auto& [id, count] : items)
        shown.rewards.push_back({SRewards::Item, int(id), int64_t(count)});
    // An answer without items shows no dialog, but the page and the listeners are still told, as
    // flags or stage may have changed.
    if (!items.empty()) ItemManager::singleton().rewardsCame(shown);
    rewardsTaken(isOther);
    EventOperationsManager::singleton().change(kPage);
}

MADE_HERE(ScienceGrowManager);
