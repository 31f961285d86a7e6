/*
 * Keeps the state of the cake event as the server tells it and derives pictures, pieces, boxes and
 * shares from it and the table. `onInfo` replaces the whole state, the other answers amend it, and
 * each accepted one ends in `change`, which tells the listeners and the event hub. The requests
 * check what can be known here and leave `m_state` alone: it changes only when an answer comes or
 * a new day starts.
 */
#include "Logic/Activity/AnniversaryManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Tip.h"

#include <bit>
#include <climits>

// Box and photo numbers become flags: 1 gives 1, 3 gives 4. Numbers outside 1 to 32 give 0, which
// matches no bit of a mask and avoids an invalid shift.
static uint32_t bitOf(int number) // from 1
{
    return number >= 1 && number <= 32 ? 1u << (number - 1) : 0;
}

void AnniversaryManager::init()
{
    using Self = AnniversaryManager;
    receive(&Self::onInfo, &Self::onDonate, &Self::onBox, &Self::onShare);
    EventOperationsManager::singleton().add(
        kPage, {.round = [this] { return getRound(); }, .tips = [this] { return getTipNum(); }});
}

EventTimes::Round AnniversaryManager::getRound() const
{
    // The lead and the time left afterwards are read from picture 1 for the whole event. Without
    // that row there is no round.
    const Picture* first = getPicture(1);
    if (!first) return {};
    return EventTimes{
        .begin = m_state.beginTime,
        .end = m_state.donateEndTime,
        .beforeSec = first->ShowTime,
        .afterSec = first->Overtime}
        .now();
}

int AnniversaryManager::getPhotoNum() const
{
    return int(Anniversary_donateXml::singleton().getDataArr().size());
}

int AnniversaryManager::getCurrentPhotoID() const
{
    // With 2 of 5 pictures finished the current one is 3. With all 5 finished the clamp keeps it
    // at 5, so the last picture stays on show.
    return m_state.beginTime ? std::clamp(m_state.completedPhotos + 1, 0, getPhotoNum()) : 0;
}

bool AnniversaryManager::isCompleted() const
{
    return m_state.beginTime && m_state.completedPhotos >= getPhotoNum();
}

int64_t AnniversaryManager::getProgress() const
{
    const Picture* picture = getPicture(getCurrentPhotoID());
    // Once all is finished the last picture counts as full, whatever `donatedValue` says.
    return isCompleted() && picture ? picture->DonateMax : m_state.donatedValue;
}

bool AnniversaryManager::isChipEnable(int photo, int chip) const
{
    const Picture* picture = getPicture(photo);
    // Pictures before the current one show all pieces, later ones none; only the current one needs
    // its marks.
    if (!picture || photo != getCurrentPhotoID() || isCompleted()) return photo <= getCurrentPhotoID();
    const auto& marks = picture->DonateSchedule;
    return chip >= 1 && size_t(chip) <= marks.size() && getProgress() >= marks[size_t(chip) - 1];
}

int AnniversaryManager::getDonateItemID() const
{
    const Picture* picture = getPicture(std::max(1, getCurrentPhotoID()));
    return picture ? picture->DonateItemID : 0;
}

static std::vector<NumberValue> rewardsOf(const Anniversary_donateXml::Cell& box)
{
    std::vector<NumberValue> rewards;
    for (const auto& reward : box.DonateReward)
        rewards.push_back({reward.id, reward.count});
    return rewards;
}

RewardSteps AnniversaryManager::getBoxes() const
{
    const Picture* picture = getPicture(getCurrentPhotoID());
    if (!picture) return RewardSteps(m_state.donateTotal);
    // Bit 0 of the mask stands for box 1, so `DonateID` has to fit the numbering of `bitOf`.
    RewardSteps boxes(m_state.donateTotal, uint32_t(m_state.rewardMask));
    for (const auto* box : picture->getDataArr())
        boxes.add(box->DonateID, box->DonateNum, rewardsOf(*box));
    return boxes;
}

int AnniversaryManager::getTipNum() const
{
    const auto boxes = getBoxes();
    const auto taken = std::ranges::count(boxes.all(), RewardStep::Taken, &RewardStep::state);
    return getRound().isRunning() ? int(boxes.all().size()) - int(taken) : 0;
}

bool AnniversaryManager::isEnableShare(int photo) const
{
    const Picture* picture = getPicture(photo);
    const bool isFull = picture && photo == getCurrentPhotoID() && getProgress() >= picture->DonateMax;
    return photo < getCurrentPhotoID() || isCompleted() || isFull;
}

bool AnniversaryManager::isShared(int photo) const
{
    return uint32_t(m_state.shareMask) & bitOf(photo);
}

int AnniversaryManager::getUsefulGifts() const
{
    if (!isCompleted()) return INT_MAX;
    const auto boxes = getBoxes();
    // Takes the last box as the highest. With its mark at 50 and 30 given today, 20 more gifts are
    // of use; before all pictures are finished there is no limit.
    const int64_t highest = boxes.all().empty() ? 0 : boxes.all().back().mark;
    return int(std::max<int64_t>(0, highest - boxes.reached()));
}

void AnniversaryManager::requestDonate(int count) const
{
    if (!getRound().isRunning()) return showTip({.textId = "anniversary_donate_event_over"});
    if (count > getUsefulGifts()) return showTip({.textId = "nothing_paid"});
    send(CMSG_ANNIVERSARY_DONATE_REQUEST{.donateCount = count});
}

void AnniversaryManager::requestReceiveDonateReward(int box) const
{
    if (getBoxes().isReady(box)) send(CMSG_ANNIVERSARY_DONATE_REWARD_REQUEST{.boxFlag = int32_t(bitOf(box))});
}

void AnniversaryManager::requestShareSuccess(int photo) const
{
    // Sharing stays possible after the giving has ended, unlike `requestDonate`, which needs a
    // running round.
    const auto phase = getRound().phase;
    if (phase != EventPhase::Running && phase != EventPhase::Over)
        return showTip({.textId = "anniversary_donate_event_over"});
    send(CMSG_ANNIVERSARY_SHARE_REWARD_REQUEST{.boxFlag = int32_t(bitOf(photo))});
}

void AnniversaryManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

void AnniversaryManager::onInfo(const CMSG_SYNC_ANNIVERSARY_DONATE_INFO& m)
{
    m_state = m;
    change();
}

void AnniversaryManager::onDonate(const CMSG_ANNIVERSARY_DONATE_RETURN& m)
{
    if (m.result) return;
    // The picture and its value come as new totals, but the player's own count for the day grows
    // by what he gave.
    m_state.completedPhotos = m.completedPhotos;
    m_state.donatedValue = m.donatedValue;
    m_state.donateTotal += m.donateCount;
    change();
}

void AnniversaryManager::onBox(const CMSG_ANNIVERSARY_DONATE_REWARD_RETURN& m)
{
    if (m.result || !m.boxFlag) return;
    // `bit_width` undoes `bitOf`: flag 4 gives box 3. A flag of 0 has been turned away above, as
    // it names no box.
    const auto* box = Anniversary_donateXml::singleton().getCellByKey(
        getCurrentPhotoID(), std::bit_width(uint32_t(m.boxFlag)));
    m_state.rewardMask |= m.boxFlag;
    change();
    if (box) tellGains(rewardsOf(*box));
}

void AnniversaryManager::onShare(const CMSG_ANNIVERSARY_SHARE_REWARD_RETURN& m)
{
    if (!m.result) m_state.shareMask |= m.boxFlag;
    change();
}

void AnniversaryManager::onNewDay()
{
    // Only the day's gifts and boxes start again; pictures and shares last for the whole event.
    m_state.donateTotal = m_state.rewardMask = 0;
    change();
}

MADE_HERE(AnniversaryManager);
