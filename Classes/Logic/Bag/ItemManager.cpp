#include "Logic/Bag/ItemManager.h"

#include "Base/LookUp.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/GainTips.h"
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Tip.h"
#include "Net/Taps.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"

void ItemManager::init()
{
    auto& game = CGameLogic::singleton();
    join(game, this);
    game.RegUpdateListener(this);
    join(CUserManager::singleton(), this);
    using Self = ItemManager;
    receive(
        &Self::onItemInfo, &Self::onItemUseResult, &Self::onItemAddSoldierSuc, &Self::onSpecialEventDrop,
        &Self::onRewardBox);
    OnGameReloaded();
}

void ItemManager::OnGameReloaded()
{
    m_state = {};
    for (const auto& [id, row] : ItemConfig::singleton().getAllItemMap()) {
        insertAnItem(id, 0);
        if (const auto* item = getItemByID(id)) noteChange(*item);
    }
}

// Questions

const ItemManager::Items* ItemManager::getItemListByStorage(int storage) const
{
    return size_t(storage) < kStorages ? &m_state.storages[storage] : nullptr;
}

const ItemManager::Ids* ItemManager::getItemIDListByStorage(int storage) const
{
    return size_t(storage) < kStorages ? &m_state.sorted[storage] : nullptr;
}

const ItemManager::Ids* ItemManager::getItemIDListItemUseType(int tab) const
{
    return lookUp(m_state.tabs, tab);
}

const ClientItem* ItemManager::getItemByStorageTypeAndID(int storage, int id) const
{
    const auto* items = getItemListByStorage(storage);
    return items ? lookUp(*items, id) : nullptr;
}

const ClientItem* ItemManager::getItemByID(int id) const
{
    const auto* row = ItemConfig::singleton().getItemInofByID(id);
    return row ? getItemByStorageTypeAndID(row->System, id) : nullptr;
}

int ItemManager::getItemCount(int id) const
{
    const ClientItem* item = getItemByID(id);
    return item ? item->count : 0;
}

bool ItemManager::isHaveItem(int id) const
{
    const auto* item = getItemByID(id);
    return item && item->count > 0;
}

bool ItemManager::isHaveItem(const Ids& ids) const
{
    return std::ranges::any_of(ids, [this](int id) { return isHaveItem(id); });
}

std::vector<const ClientItem*> ItemManager::getHaveCountItem() const
{
    std::vector<const ClientItem*> items;
    for (const auto& storage : m_state.storages)
        for (const auto& [id, item] : storage)
            if (item.count) items.push_back(&item);
    std::ranges::sort(items, {}, &ClientItem::id);
    return items;
}

int ItemManager::countFunction(int function) const
{
    int count = 0;
    for (const auto* item : getHaveCountItem())
        if (item->config->Type == kItemFunction && item->config->Value == function) count += item->count;
    return count;
}

const ClientItem* ItemManager::getItemByTypeAndFun(int type, int function) const
{
    for (const auto* item : getHaveCountItem())
        if (item->config->Type == type && item->config->Value == function) return item;
    return nullptr;
}

const ClientItem* ItemManager::findItemByItemType(int type) const
{
    for (const auto* item : getHaveCountItem())
        if (item->config->Type == type) return item;
    return nullptr;
}

bool ItemManager::getItemsByType(int type, std::vector<NumberValue>& items) const
{
    items.clear();
    for (const auto* item : getHaveCountItem())
        if (item->config->Type == type) items.push_back({item->id, item->config->Value});
    return !items.empty();
}

bool ItemManager::getItemsByType(int type, int subType, std::vector<NumberValue>& items) const
{
    items.clear();
    for (const auto* item : getHaveCountItem()) {
        const auto& row = *item->config;
        if (row.Type == type && row.SubType == subType)
            items.push_back({item->id, type == kItemSoul ? row.TidyOrder : row.Value});
    }
    return !items.empty();
}

static bool arePieces(const ItemCfgInfo& row) // that make another item
{
    return row.Type == kItemPieces && (row.SubType == 0 || row.SubType == 2);
}

TextInfo ItemManager::getItemDes(int id)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(id);
    if (!row) return {};
    TextInfo des = *TextConfigManager::singleton().getConfig(row->DepictID);
    const auto* recipe = arePieces(*row) ? Item_refiningXml::singleton().getCellByKey(id) : nullptr;
    const auto* made = recipe ? ItemConfig::singleton().getItemInofByID(recipe->ItemID.id) : nullptr;
    if (made) des.text = fillText(des.text, {recipe->Num, recipe->ItemID.count, tr(made->NameID)});
    return des;
}

const PlacementXml::Cell* ItemManager::getPlacementItem(int id)
{
    for (const auto* row : PlacementXml::singleton().getDataArr())
        if (row->Item == id) return row;
    return nullptr;
}

bool ItemManager::isDropBoxItem(int id)
{
    const auto* box = BoxConfig::singleton().getBoxInfoByID(id);
    return box && box->Drop.size() == 1;
}

// Counts

bool ItemManager::insertAnItem(int id, int count)
{
    const auto* row = ItemConfig::singleton().getItemInofByID(id);
    if (!row || size_t(row->System) >= kStorages) return false;
    const auto [found, isNew] = m_state.storages[row->System].try_emplace(id, ClientItem{id, count, row});
    const int before = std::exchange(found->second.count, count);
    return isNew || (before != count && (!before || !count));
}

void ItemManager::sortItemID()
{
    for (int storage = 0; storage < kStorages; ++storage) {
        const auto& items = m_state.storages[storage];
        auto& ids = m_state.sorted[storage];
        ids.clear();
        for (const auto& [id, item] : items)
            if (item.count > 0) ids.push_back(id);
        std::ranges::stable_sort(ids, {}, [&](int id) { return items.at(id).config->TidyOrder; });
    }
    m_state.tabs.clear();
    for (int id : m_state.sorted[0]) {
        const int tab = m_state.storages[0].at(id).config->Bag;
        if (tab < 1 || tab > 3) continue;
        m_state.tabs[0].push_back(id);
        m_state.tabs[tab].push_back(id);
    }
}

void ItemManager::noteChange(const ClientItem& item)
{
    m_state.isChanged = true;
    if (!m_state.changed.insert(item.id).second) return;
    m_state.changedStorages.push_back(item.config->System);
    m_state.changedIds.push_back(item.id);
}

void ItemManager::onItemInfo(const CMSG_ITEM_INFO& m)
{
    const int moveItem = CGlobalConfig::singleton().RandomMoveCastle.ItemId;
    bool comesOrLeaves = false;
    for (const auto& [id, count] : m.items) {
        const auto* known = getItemByID(id);
        const int before = known ? known->count : 0;
        if (id == moveItem && before > 0 && count < before)
            showTip({.textId = "item_msg_06", .values = {tr(known->config->NameID)}}); // the castle has moved
        if (count > before && !m_state.pausesGainTips) GainTips::singleton().came(id, count - before);
        comesOrLeaves |= insertAnItem(id, count);
        if (const auto* item = getItemByID(id)) noteChange(*item);
    }
    if (comesOrLeaves) sortItemID();
    m_state.isChanged = true;
}

void ItemManager::onLogicUpdate(float seconds)
{
    m_sinceUpdate += seconds;
    if (m_sinceUpdate <= 0.1f) return;
    m_sinceUpdate = 0;
    if (std::exchange(m_state.migrationChanged, false)) refreshMigrateTimes();
    if (!std::exchange(m_state.isChanged, false)) return;
    const Ids storages = std::exchange(m_state.changedStorages, {});
    const Ids ids = std::exchange(m_state.changedIds, {});
    m_state.changed.clear();
    itemsChanged(storages, ids);
}

// A new player may move to another server a few times. The bag shows these as an item of its own.

void ItemManager::refreshMigrateTimes()
{
    const auto& player = *GetMainPlayer();
    const auto& rules = CGlobalConfig::singleton().ServerMigrate;
    const int item = player.getExtraAttr(kExtraMigrationEnd) ? rules.ClientItemid_1 : rules.ClientItemid_2;
    onItemInfo({.items = {{{item, int32_t(player.getExtraAttr(kExtraMigrationTimes))}}}});
    raise("NEW_PLAYER_MIGRATE_TIMES_CHANGE");
}

void ItemManager::onMainPlayerExtraAttr(int attribute)
{
    if (attribute == kExtraAll || attribute == kExtraMigrationEnd) awaitEndOfMigration();
    if (attribute == kExtraAll || attribute == kExtraMigrationTimes) sendMigrateTimesChange();
}

void ItemManager::awaitEndOfMigration()
{
    m_state.migrationEnd = nullptr;
    const int64_t endSec = GetMainPlayer()->getExtraAttr(kExtraMigrationEnd);
    const int64_t leftSec = endSec - SSTimer::getServerTime();
    if (endSec && leftSec < 0) return;
    const auto expire = [this] {
        GetMainPlayer()->setExtraAttr(kExtraMigrationTimes, 0);
        sendMigrateTimesChange();
    };
    if (!endSec) return sendMigrateTimesChange();
    if (!leftSec) return expire();
    m_state.migrationEnd = DelayCaller::create(expire);
    m_state.migrationEnd->start(leftSec * 1000);
}

// What the player sees of uses and gifts

void ItemManager::onItemUseResult(const CMSG_ITEM_USE_RESULT& m)
{
    std::map<int, CMSG_ITEM_USE_RESULT::Result> merged;
    for (const auto& reward : m.rewards) {
        auto& sum = merged[reward.rewardId];
        sum = {reward.rewardId, reward.kind, sum.amount + reward.amount};
    }
    SRewards shown;
    for (const auto& [id, reward] : merged) {
        switch (reward.kind) {
        case 1: shown.rewards.push_back({SRewards::Attribute, id, reward.amount}); break;
        case 2:
        case 9: shown.rewards.push_back({SRewards::Item, id, reward.amount}); break;
        case 6: shown.rewards.push_back({SRewards::Equipment, id, reward.amount}); break;
        }
    }
    itemUsed(m.itemId);
    const auto* row = ItemConfig::singleton().getItemInofByID(m.itemId);
    if (row && arePieces(*row)) {
        const auto* made =
            shown.rewards.empty() ? nullptr : ItemConfig::singleton().getItemInofByID(shown.rewards[0].id);
        if (made)
            showTip({
                .textId = row->SubType ? "heroui_soul_compose_tip4" : "heroui_soul_compose_tip9",
                .values = {std::to_string(shown.rewards[0].count), tr(made->NameID)},
            });
        return;
    }
    shown.inDialog = row && (row->Type == kItemTask || (row->Type == kItemBox && row->SubType == 15));
    rewardsCame(shown);
}

void ItemManager::onItemAddSoldierSuc(const CMSG_ITEM_ADD_SOLDIER_SUC& m)
{
    itemUsed(m.itemId);
    const int soldier = LogicNewSoldier::getSoldierId(m.soldierType); // the best that he can train
    if (LogicNewSoldier::getSoldierConfigById(soldier))
        rewardsCame({{{SRewards::Soldier, soldier, m.soldiers}}});
}

void ItemManager::onRewardBox(const CMSG_REWARD_BOX& m)
{
    // An army's prize may come while he reads or writes: no window comes over that.
    SRewards shown{.inDialog = Taps::singleton().isAnyAwaited()};
    for (const auto& reward : m.rewards)
        shown.rewards.push_back({SRewards::Item, reward.itemId, reward.count});
    rewardsCame(shown);
}

void ItemManager::onSpecialEventDrop(const CMSG_SPECIAL_EVENT_DROP& m)
{
    if (!m.drops.empty() && m.drops[0].value > 0) itemDropped(m.buildingId, m.drops[0].id);
}

MADE_HERE(ItemManager);
