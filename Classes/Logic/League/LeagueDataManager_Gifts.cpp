#include "Base/Json.h"
#include "Base/Plausible.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/Text.h"
#include "Engine/Core/Json.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "Protocol/League/LeagueShopMsg.h"
#include "Protocol/Map/MapMsg.h"

#include <bit>

void LeagueDataManager::initGifts()
{
    using Self = LeagueDataManager;
    receive(
        &Self::onSyncOwnerDominion, &Self::onSyncAllDominionBuild, &Self::onSyncSelfCastlePos,
        &Self::onDominionChanged);
    receive(
        &Self::onSynLeagueGiftInfo, &Self::onSynAddLeagueGift, &Self::onMsgReceiveLeagueGiftReturn,
        &Self::onMsgReceiveAllLeagueGiftReturn, &Self::onSysLeagueGiftBinary);
    receive(
        &Self::onQueryLeagueMoneyReturn, &Self::onSyncLeagueShopRerturn, &Self::onSyncLeagueRechargeAction);
    listen(GetMainPlayer()->extraAttrStored, [this](int number, int64_t value) {
        if (number == kExtraLeagueCoolDownEnd) setCoolDownEndTime(value);
    });
}

// Dominions

void LeagueDataManager::onSyncOwnerDominion(const CMSG_SYNC_OWNER_DOMINION_ID& m)
{
    for (const int id : m.dominionIds)
        if (m.changeKind == 1)
            m_state.ownDominions.erase(id);
        else if (m.changeKind == 0 || m.changeKind == 2)
            m_state.ownDominions.insert(id);
    raise("OWN_DOMINIONS"); // whoever marches there is an enemy now, or no longer
}

int LeagueDataManager::getDominionCount() const
{
    return int(std::ranges::count_if(m_state.ownDominions, [](int id) {
        const auto* row = CDominionConfig::singleton().getConfig(id);
        return row && row->Lv != 4 && row->Lv != 5;
    }));
}

int LeagueDataManager::getMaxDominionCount() const
{
    constexpr int kEffectMoreDominions = 301;
    if (!getLeagueId()) return 0;
    return GetMainPlayer()->getEffectValue(kEffectMoreDominions) +
        CGlobalConfig::singleton().BaseOwnerDominionCount.Value;
}

void LeagueDataManager::onSyncAllDominionBuild(const CMSG_SYNC_ALL_DOMINION_BUILD& m)
{
    m_state.dominionBuilds = m.entries;
    onChange();
}

void LeagueDataManager::onSyncSelfCastlePos(const CMSG_NOTIFY_OWNER_CASTLE& m)
{
    m_state.castleX = m.tileX;
    m_state.castleY = m.tileY;
    onChange();
}

void LeagueDataManager::calculateState() // what the first dominion gives whose range the castle lies in
{
    auto& buffs = getClearVec();
    if (!isSelfInLeague()) return;
    for (const auto& build : m_state.dominionBuilds) {
        const auto* dominion = CDominionConfig::singleton().getConfig(build.dominionId);
        const auto* level = CDominionBuildingConfig::singleton().getBuildingLvlUpConfig(
            build.dominionId, build.buildId, build.buildLevel);
        if (!dominion || !level || std::abs(m_state.castleX - dominion->x) > level->Range ||
            std::abs(m_state.castleY - dominion->y) > level->Range)
            continue;
        buffs.insert(buffs.end(), level->Wealth.begin(), level->Wealth.end());
        return;
    }
}

void LeagueDataManager::onDominionChanged(const CMSG_DOMINION_CHANGE_HAND& m)
{
    const Json::Value value = parseJson(m.details);
    const base::JsonReader json(value);
    int dominionId = 0;
    json.readObject("dominion_id", dominionId);
    const auto* dominion = CDominionConfig::singleton().getConfig(dominionId);
    if (!dominion) return;
    // A league's name, or that of one that the computer plays; false: nobody knows it.
    const auto readName = [&](const char* nameKey, const char* idKey, std::string& name) {
        json.readObject(nameKey, name);
        uint64_t id = 0;
        json.readObject(idKey, id);
        if (!name.empty() || !id) return true;
        const auto* league = CDominionNpcConfig::singleton().getinfo(id);
        if (league) name = tr(league->LeagueName);
        return league != nullptr;
    };
    std::string attacker, defender;
    if (!readName("defender_league_name", "defender_npc_league_id", defender) ||
        !readName("attacker_league_name", "attacker_npc_league_id", attacker))
        return;
    const std::string place = tr(dominion->TID);
    CMarqueeManager::singleton().pushNotice(
        {.text = defender.empty() ? tr("change_master_text1", attacker, place)
                                  : tr("change_master_text2", attacker, place, defender)});
}

// Gifts

void LeagueDataManager::onSynLeagueGiftInfo(const CMSG_SYS_LEAGUE_GIFT_INFO& m)
{
    m_state.energyBoxes = m.energyBoxMask;
    m_state.gifts.assign(m.gifts.begin(), m.gifts.end());
    giftsChanged();
}

void LeagueDataManager::onSynAddLeagueGift(const CMSG_ADD_LEAGUE_GIFT& m)
{
    m_state.gifts.push_back(m.gift);
    giftsChanged();
}

void LeagueDataManager::onMsgReceiveLeagueGiftReturn(const CMSG_RECEIVE_LEAGUE_GIFT_RETURN& m)
{
    const auto gift = std::ranges::find(m_state.gifts, m.giftId, &LEAGUE_GIFT_DATA::giftId);
    if (gift == m_state.gifts.end()) return; // opened already
    const std::vector<NumberValue> items{{gift->itemId, gift->itemCount}};
    m_state.gifts.erase(gift);
    flyGains(items);
    giftsChanged();
}

void LeagueDataManager::onMsgReceiveAllLeagueGiftReturn(const CMSG_RECEIVE_ALL_LEAGUE_GIFT_RETURN&)
{
    std::vector<NumberValue> items;
    for (const LEAGUE_GIFT_DATA& gift : std::exchange(m_state.gifts, {}))
        items.push_back({gift.itemId, gift.itemCount});
    tellGains(items);
    giftsChanged();
}

void LeagueDataManager::onSysLeagueGiftBinary(const CMSG_SYS_LEAGUE_GIFT_BINARY& m)
{
    m_state.energyBoxes = m.energyBoxMask;
    m_state.openedBoxes += !m.rewards.empty();
    flyGains(m.rewards);
    giftsChanged();
}

int LeagueDataManager::getEnergyBoxNum() const
{
    return std::popcount(m_state.energyBoxes);
}

int LeagueDataManager::getEnergyBoxIDByIndex(int index) const
{
    for (int box = 32; box > 0; --box)
        if (m_state.energyBoxes >> (box - 1) & 1 && index-- == 0) return box;
    return 0;
}

void LeagueDataManager::requestReceiveLeagueGift(uint64_t giftId) const
{
    if (giftId)
        send(CMSG_RECEIVE_LEAGUE_GIFT_REQUEST{.giftId = giftId});
    else
        send(CMSG_RECEIVE_ALL_LEAGUE_GIFT_REQUEST{});
}

void LeagueDataManager::requestOpenEnergyGift(int box) const
{
    send(CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST{.energyBoxId = uint32_t(box)});
}

// Money and shop

void LeagueDataManager::onQueryLeagueMoneyRequest() const
{
    if (!isInBattleMap()) send(CMSG_QUERY_LEAGUE_MONEY_REQUEST{});
}

void LeagueDataManager::onQueryLeagueMoneyReturn(const CMSG_QUERY_LEAGUE_MONEY_RETURN& m)
{
    m_state.league.leagueMoney = m.leagueMoney;
    moneyChanged();
}

void LeagueDataManager::onSyncLeagueShopRerturn(const CMSG_LEAGUE_SHOP_BUY_RETURN& m)
{
    const auto* row = CLeagueShopConfig::singleton().getShop(m.shopId);
    const auto* item = row ? ItemManager::singleton().getItemByID(row->Item.id) : nullptr;
    if (!item) return;
    showTip(
        {.textId = "guild_msg_shop", .values = {tr(item->config->NameID), std::to_string(row->Item.value)}});
    bought(m.shopId);
}

void LeagueDataManager::onSyncLeagueRechargeAction(const CMSG_SYNC_LEAGUE_RECHARGE_ACTION& m)
{
    m_state.recharge = m;
    rechargeChanged();
}

void LeagueDataManager::setCoolDownEndTime(int64_t endSec)
{
    m_state.coolDown = nullptr;
    if (endSec <= 0) return;
    const int64_t left = endSec - SSTimer::getServerTime();
    if (left <= 0) return donateReady();
    m_state.coolDown = DelayCaller::create([this] { donateReady(); });
    m_state.coolDown->start(plausible(left) * 1000);
}
