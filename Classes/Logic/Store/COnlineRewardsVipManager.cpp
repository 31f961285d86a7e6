/*
 * Keeps two daily VIP rewards apart: a row of boxes, held as a bit mask with a cooldown, and one
 * box for the level, whose state is an extra attribute. Server answers fill m_state and pass
 * through change(), which sets a timer for the end of the pause and signals listeners. The request
 * methods check the same conditions that the tips and buttons read, so a call at the wrong time
 * sends nothing.
 */
#include "Logic/Store/COnlineRewardsVipManager.h"

#include "Base/Plausible.h"
#include "Config/Global.h"
#include "Config/VipLevels.h"
#include "Config/Xml/GiftPack.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"

static constexpr int kExtraVipBoxTaken = 80; // today

void COnlineRewardsVipManager::init()
{
    receive(
        &COnlineRewardsVipManager::onMsgVipBoxInfoReturn, &COnlineRewardsVipManager::onMsgOpenVipBoxReturn);
    join(CUserManager::singleton(), this);
}

void COnlineRewardsVipManager::onNewDay()
{
    // Also drops a running clock and a pending daily request, so yesterday's pause can't signal
    // into the new day.
    m_state = {};
    GetMainPlayer()->setExtraAttr(kExtraVipBoxTaken, 0);
    change();
}

static uint32_t bitOf(int box)
{
    // Box 1 is the lowest bit, so box 3 gives 1 << 2 = 4. A number outside 1 to 32 gives 0, which
    // avoids an invalid shift and reads as not received.
    return box >= 1 && box <= 32 ? 1u << (box - 1) : 0;
}

bool COnlineRewardsVipManager::isBoxReceived(int box) const
{
    return m_state.received & bitOf(box);
}

bool COnlineRewardsVipManager::isBoxUnlocked(int box)
{
    const auto* row = Vip_rewardXml::singleton().getCellByKey(box);
    return row && GetMainPlayer()->getValue(kAttrVipLevel) >= row->UnlockVipLv;
}

bool COnlineRewardsVipManager::isAllBoxesReceived() const
{
    // Locked boxes don't count as outstanding: with boxes 1 and 2 taken and box 3 locked, this is
    // true until the VIP level opens box 3.
    return std::ranges::none_of(Vip_rewardXml::singleton().getDataArr(), [this](const auto* row) {
        return isBoxCanReceive(row->BoxID);
    });
}

int64_t COnlineRewardsVipManager::getLeftTime() const
{
    return std::max<int64_t>(0, m_state.coolEnd - SSTimer::getServerTime());
}

int COnlineRewardsVipManager::getCoolDownTotalTime() const
{
    // The length of the pause belongs to the box opened last; without a row for it, as before the
    // first opening, it is 0.
    const auto* row = Vip_rewardXml::singleton().getCellByKey(m_state.lastBox);
    return row ? row->OpenTime : 0;
}

int COnlineRewardsVipManager::getTipNum() const
{
    return !isAllBoxesReceived() && !getLeftTime();
}

void COnlineRewardsVipManager::requestOpenVipBox(int box) const
{
    if (isBoxCanReceive(box) && !getLeftTime()) send(CMSG_OPEN_VIP_BOX{.boxMask = int32_t(bitOf(box))});
}

void COnlineRewardsVipManager::onMsgVipBoxInfoReturn(const CMSG_VIP_BOX_INFO_RETURN& m)
{
    m_state.received = uint32_t(m.receivedMask);
    m_state.lastBox = m.lastBoxId;
    m_state.coolEnd = m.coolEndTime;
    change();
}

void COnlineRewardsVipManager::onMsgOpenVipBoxReturn(const CMSG_OPEN_VIP_BOX_RETURN& m)
{
    if (m.result) return changed(); // the box can be tapped again
    m_state.received |= uint32_t(m.boxMask);
    // The reverse of bitOf: a mask of 4 has a bit width of 3, so box 3 was opened.
    m_state.lastBox = std::bit_width(uint32_t(m.boxMask));
    m_state.coolEnd = m.coolEndTime;
    change();
    tellGains(m.rewards);
}

void COnlineRewardsVipManager::change()
{
    // The old clock goes first, so that one timer at most is pending. When it fires, change() runs
    // again: with no time left it just signals, otherwise it starts another clock for the rest.
    m_state.clock.reset();
    if (const int64_t left = getLeftTime()) {
        m_state.clock = DelayCaller::create([this] { change(); });
        m_state.clock->start(plausible(left) * 1000);
    }
    changed();
}

void COnlineRewardsVipManager::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kAttrVipLevel) changed();
}

// The level's box

bool COnlineRewardsVipManager::isShowVipGiftPack()
{
    constexpr int kClientVersion = 15, kLastWithIt = 2020099; // where the server says nothing
    return CGlobalConfig::singleton().vipgift.show > 0 ||
        GetMainPlayer()->getExtraAttr(kClientVersion) <= kLastWithIt;
}

bool COnlineRewardsVipManager::isDailyBoxCanReceive()
{
    return isShowVipGiftPack() && !GetMainPlayer()->getExtraAttr(kExtraVipBoxTaken);
}

void COnlineRewardsVipManager::requestReceiveDailyBox()
{
    if (isDailyBoxCanReceive()) m_state.isDailyAsked = send(CMSG_DAILY_VIP_REWARD_REQUEST{});
}

void COnlineRewardsVipManager::onMainPlayerExtraAttr(int attribute)
{
    if (attribute != kExtraVipBoxTaken) return;
    // The flag is cleared only when the attribute says taken, and then at once, so a second notice
    // of the same value doesn't show the rewards again.
    const bool isMine = // a login tells it, too
        GetMainPlayer()->getExtraAttr(attribute) > 0 && std::exchange(m_state.isDailyAsked, false);
    changed();
    const auto gained = VipLevels::getDailyRewards(int(GetMainPlayer()->getValue(kAttrVipLevel)));
    if (isMine) tellGains(gained);
}

MADE_HERE(COnlineRewardsVipManager);
