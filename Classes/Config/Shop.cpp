/*
 * Loads the shops, gift packs, VIP levels, trade and refresh costs, and answers questions about
 * their prices, contents and times. Item goods and packs stay in the order of the file and are
 * searched one by one, while other tables are looked up by key. A gift's client rewards and shown
 * items are kept apart from the pack, by pack type and then by gift id. Sale times are in seconds
 * and are compared with the server's time.
 */
#include "Config/Shop.h"

#include "Base/DateTime.h"
#include "Base/SSTimer.h"
#include "Config/Activity.h"
#include "Config/XmlFile.h"

#include <algorithm>
#include <cmath>

using table::children;
using table::childrenFrom;

void CItemShopConfig::loadData()
{
    const table::XmlFile xml(file);
    version = table::number(xml.root(), "version");
    const auto readPair = [](const table::Element* e, const char* attribute, int& type, int& amount) {
        const auto n = table::numbers(table::text(e, attribute), ',');
        // With fewer than two numbers both members keep their initial values.
        if (n.size() >= 2) type = n[0], amount = n[1];
    };
    for (auto* e : childrenFrom(xml.root(), "List")) {
        auto& good = rows.emplace_back();
        good.ID = table::number(e, "ID");
        good.Type = table::number(e, "Type");
        good.Castle = table::number(e, "Castle");
        good.hot = table::number(e, "hot");
        readPair(e, "Price", good.priceType, good.priceValue);
        readPair(e, "Value", good.valueType, good.valueAmount);
        good.Increase = table::number(e, "Increase");
        good.VIP = table::number(e, "VIP");
        good.BuyTimes = table::number(e, "BuyTimes");
    }
}

const ItemShopInfo* CItemShopConfig::getItemShopCfgInfoByID(int id) const
{
    // Gives the first good with the id. The pointer leads into a vector, so adding goods may make
    // it invalid.
    const auto found = std::ranges::find(rows, id, &ItemShopInfo::ID);
    return found == rows.end() ? nullptr : &*found;
}

void CGiftPackConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root())) {
        GiftPackConfigInfo info;
        table::read(*e, info);
        // Being there is enough; the attribute's value does not matter.
        info.Month = e->Attribute("Month");
        // The order matters: Android falls back to Type, and Shop then to the Android just found.
        // A row of type 5 with neither has 5 in both.
        info.Android = table::number(e, "Android", info.Type);
        info.Shop = table::number(e, "Shop", info.Android);
        rows[info.Type] = info;
    }
}

// Empties ids first and returns whether any pack was found. Pages count from 1, and packs whose
// Android is 0 are left out.
bool CGiftPackConfig::getPackagesIDByPageID(int page, std::vector<unsigned>& ids) const
{
    ids.clear();
    for (const auto& [id, info] : rows)
        if (page >= 1 && info.Android && isInPackagePage(id, page)) ids.push_back(id);
    return !ids.empty();
}

bool CGiftPackConfig::isInPackagePage(unsigned id, int page) const
{
    const auto* info = getInfo(id);
    return info && std::ranges::find(info->Page, page) != info->Page.end();
}

int CGiftPackConfig::getOriginPrice(float price, int discount)
{
    // Works back from the reduced price: 4 at a discount of 20 is 4 * 100 / 80 = 5. A discount of
    // 100 would divide by zero, so values outside 1 to 99 change nothing. The result is rounded
    // up, 4.99 to 5.
    if (discount >= 1 && discount <= 99) price *= 100.f / (100 - discount);
    return int(std::ceil(price));
}

float CGiftPackConfig::getPrice(std::string text)
{
    // Commas only group digits here: "1,234.50" is read as 1234.5.
    std::erase(text, ',');
    return table::real(text, 0);
}

std::string CGiftPackConfig::getPriceString(const std::string& currency, const std::string& amount)
{
    return currency.empty() ? amount : currency + ' ' + amount;
}

namespace {

// Parts are parted by semicolons, and each needs three numbers: type, id and count.
// "1,200,5;2,300" gives one reward, as the second part is too short.
CPackageShopConfig::Rewards readRewards(const std::string& text)
{
    CPackageShopConfig::Rewards rewards;
    for (const auto& part : table::split(text, ';'))
        if (const auto n = table::numbers(part, ','); n.size() >= 3)
            rewards.push_back({.rewardType = uint8_t(n[0]), .rewardId = n[1], .count = n[2]});
    return rewards;
}

int64_t saleStart(int date) // 20200105: that day at 05:00 UTC
{
    // For 20200105, the divisions give 2020, 105 / 100 = 1 and 5. A date below 1 gives 0, which is
    // passed on without the five hours.
    const int64_t start = date < 1 ? 0 : mkgmtime(date / 10000, date % 10000 / 100, date % 100, 0, 0, 0);
    return start > 0 ? start + 5 * 3600 : start;
}

} // namespace

void CPackageShopConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root())) {
        auto& pack = m_packs.emplace_back();
        pack.packTypeId = table::number(e, "Type");
        pack.priority = table::number(e, "priority");
        pack.packState = table::number(e, "state");
        pack.flag = table::number(e, "flag");
        pack.startTime = saleStart(table::number(e, "start_time"));
        // Widened before the multiplication, so that many days do not overflow an int.
        pack.duration = int64_t(table::number(e, "duration")) * kDaySec;
        pack.interval = int64_t(table::number(e, "interval")) * kDaySec;
        // Collected over all gifts of the pack and stored after the loop.
        ShowItemInfo shown{.type = unsigned(pack.packTypeId)};
        std::map<int, Rewards> clientRewards;
        for (auto* g : children(e)) {
            auto& gift = pack.smallGifts.emplace_back();
            gift.smallGiftId = table::number(g, "id");
            gift.giftState = table::number(g, "state_gift");
            gift.baseGold = table::number(g, "base");
            gift.bonusGold = table::number(g, "present");
            gift.refund = table::number(g, "refund");
            gift.productId = table::number(g, "code");
            gift.shopId = table::number(g, "shop_id");
            gift.rewards = readRewards(table::text(g, "reward"));
            for (const auto& [id, count] : table::pairs(table::text(g, "league_reward")))
                gift.leagueRewards.push_back({.rewardId = id, .count = count});
            if (const auto text = table::text(g, "client_reward"); !text.empty())
                clientRewards.try_emplace(gift.smallGiftId, readRewards(text));
            // Gifts without an item_id get no entry, rather than an item of 0.
            if (g->Attribute("item_id")) shown.items[gift.smallGiftId] = table::number(g, "item_id");
        }
        if (!shown.items.empty()) m_shownItems.try_emplace(pack.packTypeId, shown);
        // Empty maps are not stored, on which getClientItems relies when it takes the first entry.
        // Of packs with the same type the first keeps its place.
        if (!clientRewards.empty()) m_clientRewards.try_emplace(pack.packTypeId, clientRewards);
    }
}

static const GiftPackConfig* findGift(const GiftPackCategoryConfig& pack, unsigned id)
{
    const auto found = std::ranges::find(pack.smallGifts, int(id), &GiftPackConfig::smallGiftId);
    return found == pack.smallGifts.end() ? nullptr : &*found;
}

const GiftPackCategoryConfig* CPackageShopConfig::getInfo(int type) const
{
    const auto found = std::ranges::find(m_packs, type, &GiftPackCategoryConfig::packTypeId);
    return found == m_packs.end() ? nullptr : &*found;
}

const GiftPackConfig* CPackageShopConfig::getSmallGiftConfig(unsigned type, unsigned gift) const
{
    const auto* pack = getInfo(type);
    return pack ? findGift(*pack, gift) : nullptr;
}

const GiftPackConfig* CPackageShopConfig::getSmallGiftConfigBySmallId(unsigned gift) const
{
    // Runs through all packs, so a gift that several packs hold comes from the last of them.
    const GiftPackConfig* last = nullptr;
    for (const auto& pack : m_packs)
        if (const auto* found = findGift(pack, gift)) last = found;
    return last;
}

unsigned CPackageShopConfig::getPackageTypeIDBySmallID(unsigned gift) const
{
    // Stops at the first pack that has the gift, passing over packs of type 0, since 0 stands for
    // not found.
    for (const auto& pack : m_packs)
        if (pack.packTypeId && findGift(pack, gift)) return pack.packTypeId;
    return 0;
}

const CPackageShopConfig::Rewards* CPackageShopConfig::getClientItems(unsigned type, unsigned gift) const
{
    const auto* gifts = lookUp(m_clientRewards, int(type));
    if (!gifts) return nullptr;
    // Gift 0 asks for any gift of the pack and gets the one with the lowest id.
    return gift == 0 ? &gifts->begin()->second : lookUp(*gifts, int(gift));
}

const CPackageShopConfig::Rewards* CPackageShopConfig::getClientItemsBySmallID(unsigned gift) const
{
    for (const auto& [type, gifts] : m_clientRewards)
        if (const auto* rewards = lookUp(gifts, int(gift))) return rewards;
    return nullptr;
}

int64_t CPackageShopConfig::getActiveRemainTime(unsigned type) const
{
    const auto* pack = getInfo(type);
    const int64_t now = SSTimer::getServerTime();
    if (!pack || now < pack->startTime) return 0;
    const int64_t period = pack->duration + pack->interval;
    // Sales repeat after duration plus interval. With 3 days on and 4 off, 8 days after the start
    // the remainder is 1 day, so 2 days are left; after 5 days the result is -2 days, so values of
    // 0 or below mean a pause. A period of 0 would divide by zero.
    return period ? pack->duration - (now - pack->startTime) % period : 0;
}

void CVipCfg::loadData()
{
    const table::XmlFile xml(file);
    for (const auto& [item, points] :
         table::pairs(table::text(table::child(xml.child("vip_point"), "PointList"), "Item")))
        m_pointItems.set(item, points);
    table::readRows(childrenFrom(xml.child("vip_lv"), "List"), rows, table::Again::Updates);
}

void CLeagueShopConfig::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(childrenFrom(xml.root(), "List"), rows);
}

void CTradeConfig::loadData()
{
    const table::XmlFile xml(file);
    // Without levels the weights are not read either.
    if (!xml.child("Level")) return;
    table::readRows(childrenFrom(xml.child("Level"), "List"), rows, table::Again::Updates);
    for (auto* e : childrenFrom(xml.child("Weight"), "List"))
        m_weights.set(table::number(e, "type"), table::number(e, "weight"));
}

void CSpecialStoreConfig::loadData()
{
    const table::XmlFile xml(file);
    refreshCosts = table::numbers(table::text(xml.child("RefreshCost"), "value"), ',');
}

int CSpecialStoreConfig::getRefreshCost(int times) const
{
    if (times < 0 || refreshCosts.empty()) return 0;
    // Past the end of the list the last cost stays: with 10, 20 and 50, times 0 costs 10, and
    // times 2 and 7 both cost 50. The check above keeps size() - 1 from wrapping on an empty list.
    return refreshCosts[std::min<size_t>(times, refreshCosts.size() - 1)];
}

void CSoulChangePayConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root()))
        if (e->Attribute("ID") && e->Attribute("soulcost"))
            costs.set(table::number(e, "ID"), table::number(e, "soulcost"));
}
