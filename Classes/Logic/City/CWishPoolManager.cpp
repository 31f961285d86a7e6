/*
 * Sends wishes for resources and keeps the counts of free, made and paid ones in step with the
 * server's answers. A wish notes its resource, and the answer is booked on that resource, so a
 * second wish is held back while one is open. Amounts and prices come from tables by the number of
 * the next wish. A full report from the server replaces the counts and makes the player confirm
 * gold wishes again.
 */
#include "Logic/City/CWishPoolManager.h"

#include "App/AudioManager.h"
#include "Config/City.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventDeeds.h"
#include "Logic/City/CBuildingDataManager.h"

// The pointer leads into the info that was passed in, so a caller can read or raise the count
// through it. Null for a resource that the pool does not know.
static int32_t* wishesOf(MSG_WISHINGPOOL_INFO& info, int resource)
{
    switch (resource) {
    case 3: return &info.foodWishes;
    case 4: return &info.woodWishes;
    case 5: return &info.ironWishes;
    case 6: return &info.silverWishes;
    case 22: return &info.steelWishes;
    default: return nullptr;
    }
}

static int32_t* paidOf(MSG_WISHINGPOOL_INFO& info, int resource)
{
    switch (resource) {
    case 3: return &info.foodGoldWishes;
    case 4: return &info.woodGoldWishes;
    case 5: return &info.ironGoldWishes;
    case 6: return &info.silverGoldWishes;
    case 22: return &info.steelGoldWishes;
    default: return nullptr;
    }
}

void CWishPoolManager::init()
{
    using Self = CWishPoolManager;
    receive(
        &Self::onRevServerWishPoolInfo, &Self::onRevServerWishPoolBack,
        &Self::onRecvServerWishPoolFreeMultBack);
}

CWishPoolManager::Count CWishPoolManager::getCount(int resource) const
{
    // A copy, because the helpers want an info they may change and this method is const.
    MSG_WISHINGPOOL_INFO info = m_state.info;
    const int32_t *wishes = wishesOf(info, resource), *paid = paidOf(info, resource);
    return wishes && paid ? Count{*wishes, *paid} : Count{};
}

int64_t CWishPoolManager::getAmount(int resource, int wishes) const
{
    const int level =
        std::max(m_state.info.poolLevel, buildings().getHighestLvl(kWishPool)); // it may be raised
    const int made = getCount(resource).wishes;
    int64_t amount = 0;
    // What a wish brings depends on its number, so each is looked up: after 4 wishes, the next 3
    // are numbers 5, 6 and 7.
    for (int wish = made + 1; wish <= made + wishes; ++wish)
        amount += CWishingPoolConfig::singleton().getResourceByWishTimesAndType(level, wish, resource);
    return amount;
}

int CWishPoolManager::getGoldCost(int resource) const
{
    // The price goes by paid wishes alone: after 2 paid ones, row 3 applies. Without a row the
    // cost is 0, which does not mean free; canWish tells the two apart.
    const auto* row = CWishingPoolConfig::singleton().getConfigWishingPoolGold(getCount(resource).paid + 1);
    return row ? row->need_gold : 0;
}

bool CWishPoolManager::canWish(int resource) const
{
    return isHaveFreeTimesWish() ||
        CWishingPoolConfig::singleton().getConfigWishingPoolGold(getCount(resource).paid + 1);
}

void CWishPoolManager::setFirstTimesUseGoldWish(int resource, bool first)
{
    if (first)
        m_state.confirmed.erase(resource);
    else
        m_state.confirmed.insert(resource);
}

void CWishPoolManager::sendMsgToServerWish(int resource, int freeCount)
{
    if (!m_state.asked.begin()) return; // what the next one takes is known when this one is granted
    constexpr int kSplash = 80;
    AudioManager::singleton().PlayEffect(kSplash);
    m_state.lastResource = resource;
    if (freeCount) {
        send(CMSG_FREE_WISHES{.resourceType = uint8_t(resource), .wishCount = freeCount});
        return;
    }
    constexpr uint8_t kForGold = 1, kFree = 2;
    // Worked out before the answer raises the count, after which the same call would give the
    // amount of the following wish.
    m_state.expected = getAmount(resource);
    send(CMSG_WISHING{
        .wishKind = isHaveFreeTimesWish() ? kFree : kForGold, .resourceType = uint8_t(resource)});
}

void CWishPoolManager::onRevServerWishPoolInfo(const CMSG_WISHINGPOOL_INFO& m)
{
    m_state.info = m.info;
    m_state.confirmed.clear();
    changed();
}

void CWishPoolManager::onRevServerWishPoolBack(const CMSG_WISHING_RETURN& m)
{
    // Ended before the result is looked at, so that a refused wish does not block the next one.
    m_state.asked.end();
    if (!m.wishResult) return;
    if (int32_t* wishes = wishesOf(m_state.info, m_state.lastResource)) ++*wishes;
    // Follows the same rule as the sending: free wishes go first. With 1 left it drops to 0 and
    // the paid count stays; the next wish counts as paid.
    if (isHaveFreeTimesWish())
        --m_state.info.freeWishes;
    else if (int32_t* paid = paidOf(m_state.info, m_state.lastResource))
        ++*paid;
    tellDeed(41, 0, 1);
    wishGranted(m_state.lastResource, m_state.expected, int(m.wishResult));
    changed();
}

void CWishPoolManager::onRecvServerWishPoolFreeMultBack(const CMSG_FREE_WISHES_RETURN& m)
{
    m_state.asked.end();
    if (!m.resourceAmount) return;
    if (int32_t* wishes = wishesOf(m_state.info, m_state.lastResource)) *wishes += m.wishCount;
    // Lowered only if enough are left, so the number cannot fall below zero.
    if (m_state.info.freeWishes >= m.wishCount) m_state.info.freeWishes -= m.wishCount;
    m_state.expected = m.resourceAmount;
    tellDeed(41, 0, m.wishCount);
    // The amount already covers all the wishes, so it is announced once and not times their
    // number.
    wishGranted(m_state.lastResource, m.resourceAmount, 1);
    changed();
}

MADE_HERE(CWishPoolManager);
