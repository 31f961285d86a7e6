#include "Logic/Store/CGiftPackManager.h"

#include "Config/Shop.h"
#include "Logic/CLoadingManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CProductManager.h"

void CGiftPackManager::init()
{
    using Self = CGiftPackManager;
    receive(&Self::onMessAllConfig, &Self::onMessBuySuccess);
    auto& store = CProductManager::singleton();
    listen(store.purchaseEnded, [this](int result, int product) { onBuyProduct(result, product); });
    listen(store.pricesChanged, [this] { changed(); });
    listen(m_buying.changed, [this] { changed(); });
    join(CGameLogic::singleton(), this);
}

void CGiftPackManager::OnGameReloaded()
{
    m_state = {};
    m_buying.load(0);
}

EventTimes::Round CGiftPackManager::getRound(int packType) const
{
    const auto* pack = getInfo(packType);
    if (!pack) return {};
    if (!pack->startTime) return {.phase = EventPhase::Running};
    return EventTimes{.begin = pack->startTime, .roundSec = pack->duration, .pauseSec = pack->interval}.now();
}

std::vector<int> CGiftPackManager::getPackagesOfPage(int page) const
{
    std::vector<std::pair<int, int>> found;
    for (const auto& [type, pack] : m_state.packs) {
        const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(type));
        const bool isListed = row && row->Android && std::ranges::count(row->Page, page);
        if (isListed && getRound(type).isRunning() && getFirstGiftPack(type))
            found.push_back({pack.priority, type});
    }
    std::ranges::stable_sort(found, {}, &std::pair<int, int>::first);
    std::vector<int> types;
    for (const auto& [priority, type] : found)
        types.push_back(type);
    return types;
}

const GiftPackConfig* CGiftPackManager::getFirstGiftPack(int packType) const
{
    const auto* pack = getInfo(packType);
    if (!pack) return nullptr;
    const auto it =
        std::ranges::find_if(pack->smallGifts, [this](auto& gift) { return !isSmallGiftInBuying(gift); });
    return it == pack->smallGifts.end() ? nullptr : &*it;
}

bool CGiftPackManager::isUnlock(int packType) const
{
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    return row && GetMainPlayer()->getValue(kAttrVipLevel) >= row->Vip_lv &&
        CBuildingDataManager::singleton().getHighestLvl(kCastle) >= row->Castle_lv;
}

void CGiftPackManager::buySmallGiftPack(int packType, int smallGiftId)
{
    const auto* pack = getInfo(packType);
    if (!pack || !getRound(packType).isRunning() || !isUnlock(packType)) return;
    const auto gift = std::ranges::find(pack->smallGifts, smallGiftId, &GiftPackConfig::smallGiftId);
    if (gift == pack->smallGifts.end() || isSmallGiftInBuying(*gift)) return; // a second tap
    const int product = gift->productId; // `gift` ends with the signals below
    if (!CProductManager::singleton().getItem(product)) return;
    m_buying.begin(product);
    CLoadingManager::singleton().setGlobalLoading(CMSG_CHARGE_INFO{}.id);
    constexpr int kMostWaitMs = 8000; // the store has its own window; ours must not lock the game behind it
    DelayCaller::callOnce([] { CLoadingManager::singleton().onMsg(CMSG_CHARGE_INFO{}.id); }, kMostWaitMs);
    CProductManager::singleton().buyProduct(product);
}

void CGiftPackManager::onBuyProduct(int result, int productId)
{
    if (result == CProductManager::Paid) { // the goods may have been faster
        if (m_buying.has(productId))
            m_waitingNotice = askPlayer({.textId = "msg_package_waiting", .isNotice = true});
        return;
    }
    CLoadingManager::singleton().onMsg(CMSG_CHARGE_INFO{}.id);
    m_buying.end(productId);
    switch (result) {
    case CProductManager::Cancelled:
    case CProductManager::Offline: return; // the store has said so
    case CProductManager::CannotBuy: askPlayer({.textId = "msg_package_unablebuy", .isNotice = true}); return;
    default:
        askPlayer({.textId = "msg_package_error_txt", .values = {std::to_string(result)}, .isNotice = true});
    }
}

void CGiftPackManager::onMessAllConfig(const CMSG_GIFTPACK_INFO& m)
{
    m_state.packs.clear();
    for (const auto& pack : m.categories)
        m_state.packs.insert({pack.packTypeId, pack}); // of two with one number the first stays
    const uint64_t account = GetMainPlayer()->getQoxID();
    if (account != std::exchange(m_state.account, account)) return m_buying.load(account); // tells the change
    changed();
}

void CGiftPackManager::onMessBuySuccess(const CMSG_CHARGE_INFO& m)
{
    CLoadingManager::singleton().onMsg(m.id);
    Questions::singleton().withdraw(m_waitingNotice);
    m_buying.end(m.smallGift.productId);
    purchaseCame(m);
}
