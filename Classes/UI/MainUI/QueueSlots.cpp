/*
 * Gathers the slots of the queue panel from features that register themselves, and builds the
 * parts these slots share. A QueueKind stores a function by its kind; getQueueGroups calls those
 * functions in the order of kOrder and drops the empty results. showRunning gives a slot its job
 * and a button, whose press either ends the work for free or goes on to speedUp.
 */
#include "UI/MainUI/QueueSlots.h"

#include "Config/City.h"
#include "Config/Client.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/IUniqueDialog.h"

#include <algorithm>
#include <map>

namespace {
struct Look {
    int kind;
    const char *icon, *title;
};
} // namespace
// This order, not that of the enum, is the order in the panel. A kind without a row here never
// shows, even if it is registered.
static constexpr Look kOrder[] = {
    {kQueueBuilders, "pmrt_new/ui3/mian/main_list_jianzaoduilie_icon1.png", "main_ui_queue_type_title1"},
    {kQueueTraining, "pmrt_new/ui3/mian/main_list_troops_icon1.png", "main_ui_queue_type_title2"},
    {kQueueResearch, "pmrt_new/ui3/mian/main_list_kejiyanjiu_icon1.png", "main_ui_queue_type_title3"},
    {kQueuePatrol, "pmrt_new/ui3/mian/main_list_xuncha_icon1.png", "main_ui_queue_type_title9"},
    {kQueueHealing, "pmrt_new/ui3/mian/main_list_shangbingzhiliao_icon1.png", "main_ui_queue_type_title4"},
    {kQueueWishes, "pmrt_new/ui3/mian/main_list_xuyuan_icon1.png", "main_ui_queue_type_title7"},
    {kQueueMobilization, "pmrt_new/ui3/mian/main_list_lianmengzongdongyuan_icon1.png",
     "main_ui_queue_type_title8"},
    {kQueueMarches, "pmrt_new/ui3/mian/main_list_xingjunduilie_icon1.png", "main_ui_queue_type_title5"},
};

static std::map<int, QueueKind::Slots>& kinds()
{
    // Created at the first call, as QueueKind objects are statics of other source files and may be
    // constructed before any static of this one.
    static std::map<int, QueueKind::Slots> all;
    return all;
}

QueueKind::QueueKind(eMainUIQueueCellType kind, Slots slots)
{
    // A second registration of the same kind replaces the first.
    kinds()[kind] = slots;
}

bool QueueSlot::looksLike(const QueueSlot& other) const
{
    // The callbacks are left out, since std::function objects cannot be compared with each other.
    // Whoever skips a redraw on this result must still take over the new slot.
    return icon == other.icon && title == other.title && hint == other.hint &&
        job.endSec == other.job.endSec && job.totalSec == other.job.totalSec && button == other.button &&
        picture == other.picture && isWaiting == other.isWaiting;
}

std::vector<QueueGroup> getQueueGroups()
{
    std::vector<QueueGroup> groups;
    for (const Look& look : kOrder) {
        const auto known = kinds().find(look.kind);
        if (known == kinds().end()) continue;
        // The function runs on every call, so the slots show the state of this moment.
        auto slots = known->second();
        if (!slots.empty()) groups.push_back({look.kind, look.icon, tr(look.title), std::move(slots)});
    }
    return groups;
}

int countWaiting(const std::vector<QueueGroup>& groups)
{
    int waiting = 0;
    for (const QueueGroup& group : groups)
        waiting += int(std::ranges::count_if(group.slots, &QueueSlot::isWaiting));
    return waiting;
}

// What slots have in common

std::string queuePicture(const char* name)
{
    return std::string("pmrt_new/ui3/mian/main_list_") + name + ".png";
}

std::string queueTitle(int queue) // of the table of queues
{
    const auto* row = QueueConfig::singleton().getConfigByID(queue);
    return row ? tr(row->Title) : "";
}

std::string buildingKindName(int kind)
{
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1);
    return look ? tr(look->name_tid) : "";
}

// With the items for it, or at once for gold
static void speedUp(int kind, int position)
{
    // Items come first. Without any, healing and traps go through a command of the building, other
    // kinds through the queue's own payment. A kind that has no payment opens the item dialog
    // after all.
    if (hasSpeedUpItem(SpeedUpTarget::Kind(kind)))
        return ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{position, kind});
    enum { kHealForGold = 13, kTrapsForGold = 20 }; // of the buildings' rings
    if (kind == SpeedUpTarget::Healing) return COpeatorBuilding::singleton().command(kHealForGold, position);
    if (kind == SpeedUpTarget::Traps) return COpeatorBuilding::singleton().command(kTrapsForGold, position);
    const SpeedUpQueue* queue = findSpeedUpQueue(kind);
    if (!queue || !queue->payGold)
        return ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{position, kind});
    queue->askToPay(position);
}

// A running work: its end is free, or it can be shortened.
void showRunning(QueueSlot& slot, int kind, int position)
{
    const SpeedUpQueue* queue = findSpeedUpQueue(kind);
    // The kind must have an entry among the speed-up queues, as the result of the lookup is used
    // directly.
    slot.job = queue->job(position);
    // Free needs both a way to finish for nothing and no seconds left to pay for: 0 gives Finish,
    // 90 gives SpeedUp.
    const bool isFree = queue->finishFree && !queue->secondsToPay(position);
    slot.button = isFree ? QueueSlot::Finish : QueueSlot::SpeedUp;
    // The choice is fixed when the slot is built. It changes with the next slot, not at the tap.
    slot.press = [queue, kind, position, isFree] {
        isFree ? queue->finishFree(position) : speedUp(kind, position);
    };
}
