#include "Logic/Lord/LogicLordEquipment.h"

#include "Config/Buff.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"

static const Lord_gemXml::Cell* gemOf(int item)
{
    return item ? Lord_gemXml::singleton().getCellByKey(item) : nullptr;
}

void LogicLordEquipment::init()
{
    using Self = LogicLordEquipment;
    CLogicStateManager::singleton().addLogicState(this);
    receive(
        &Self::onSync, &Self::onNew, &Self::onPut, &Self::onGem, &Self::onDecomposed, &Self::onSuitAdded,
        &Self::onSuitSet, &Self::onSuitUsed, &Self::onForge, &Self::onMaterialMerged, &Self::onGemMerged,
        &Self::onMaterialDecomposed, &Self::onGemDecomposed);
}

void LogicLordEquipment::told()
{
    onChange();
    piecesChanged();
}

// Pieces

const LordEquipInfo* LogicLordEquipment::FindUseEquipment(int piece) const
{
    const auto found = std::ranges::find(m_state.worn, piece, [](const auto& each) { return each.equipId; });
    return piece && found != m_state.worn.end() ? &*found : nullptr;
}

const LordEquipBase* LogicLordEquipment::FindEquipment(int piece) const
{
    if (const auto* worn = FindUseEquipment(piece)) return worn;
    const auto found = std::ranges::find(m_state.bag, piece, &LordEquipBase::equipId);
    return piece && found != m_state.bag.end() ? &*found : nullptr;
}

LordEquipBase* LogicLordEquipment::find(int piece)
{
    return const_cast<LordEquipBase*>(FindEquipment(piece));
}

int LogicLordEquipment::GetSlotEquipID(int slot) const
{
    for (const auto& worn : m_state.worn)
        if (worn.slot == slot) return worn.equipId;
    return 0;
}

LogicLordEquipment::Pieces LogicLordEquipment::GetAllEquipments() const
{
    Pieces all = m_state.bag;
    all.insert(all.end(), m_state.worn.begin(), m_state.worn.end());
    std::erase_if(all, [this](const auto& piece) { return IsForging(piece.equipId); });
    return all;
}

bool LogicLordEquipment::isWearable(const Row& row)
{
    return GetMainPlayer()->getValue(kAttrLordLevel) >= row.lv;
}

LogicLordEquipment::Pieces LogicLordEquipment::GetEquipmentCountByType(int part, bool onlyWearable) const
{
    Pieces all = GetAllEquipments();
    std::erase_if(all, [=](const auto& piece) {
        const Row* row = rowOf(piece.configId);
        return !row || row->parts != part || (onlyWearable && !isWearable(*row));
    });
    return all;
}

LogicLordEquipment::Pieces LogicLordEquipment::GetEquipmentCountByID(int config) const
{
    Pieces all = GetAllEquipments();
    std::erase_if(all, [=](const auto& piece) { return piece.configId != config; });
    return all;
}

int LogicLordEquipment::GetEquipFreeCount() const
{
    return kMost - int(GetAllEquipments().size()) - IsForging();
}

int LogicLordEquipment::GetEquipPower(int id) const
{
    const auto* piece = FindEquipment(id);
    const Row* row = piece ? rowOf(piece->configId) : nullptr;
    if (!row) return 0;
    int power = row->Power;
    for (const int item : piece->gems)
        if (const auto* gem = gemOf(item)) power += gem->Power;
    return power;
}

EffectSum LogicLordEquipment::effectsOf(int id) const
{
    EffectSum sum;
    const auto* piece = FindEquipment(id);
    const Row* row = piece ? rowOf(piece->configId) : nullptr;
    if (!row) return sum;
    sum.addAll(row->effects);
    for (const int item : piece->gems)
        if (const auto* gem = gemOf(item)) sum.addAll(gem->effects);
    return sum;
}

bool LogicLordEquipment::HasBestGem(int id, int socket) const
{
    const auto* piece = FindEquipment(id);
    std::vector<NumberValue> items;
    if (!piece || !ItemManager::singleton().getItemsByType(kItemGem, items)) return false;
    const auto* set = gemOf(piece->gems[size_t(socket)]);
    return std::ranges::any_of(items, [&](const NumberValue& item) {
        const auto* gem = gemOf(item.id);
        if (!gem) return false;
        if (set) return gem->type == set->type && gem->quality > set->quality;
        return std::ranges::none_of(
            piece->gems, [&](int other) { return gemOf(other) && gemOf(other)->type == gem->type; });
    });
}

// Places

static const Lord_partsXml::Cell* placeOf(int slot)
{
    return slot < 0 ? nullptr : Lord_partsXml::singleton().getCellByKey(slot + 1);
}

int LogicLordEquipment::partOf(int slot)
{
    const auto* place = placeOf(slot);
    return place ? place->parts : 0;
}

int LogicLordEquipment::unlockLevel(int slot)
{
    const auto* place = placeOf(slot);
    return place ? place->lv : 0;
}

bool LogicLordEquipment::IsSlotUnLock(int slot)
{
    const auto* place = placeOf(slot);
    return place && CBuildingDataManager::singleton().getHighestLvl(kSmithy) >= place->lv;
}

int LogicLordEquipment::GetEquipSlot(int part) const
{
    int first = -1;
    for (int slot = 0; slot < kPlaces; ++slot) {
        if (partOf(slot) != part || !IsSlotUnLock(slot)) continue;
        if (!GetSlotEquipID(slot)) return slot;
        if (first < 0) first = slot;
    }
    return first;
}

int LogicLordEquipment::IsUnlockPart(int part)
{
    for (int slot = 0; slot < kPlaces; ++slot)
        if (partOf(slot) == part) return IsSlotUnLock(slot) ? 0 : unlockLevel(slot);
    return 0;
}

LogicLordEquipment::WhyNot LogicLordEquipment::whyNotWear(int id) const
{
    const auto* piece = FindEquipment(id);
    const Row* row = piece ? rowOf(piece->configId) : nullptr;
    if (row && !isWearable(*row)) return WhyNot::LordLevel;
    return row && GetEquipSlot(row->parts) < 0 ? WhyNot::Smithy : WhyNot::Nothing;
}

bool LogicLordEquipment::requestSetGem(int piece, int socket, int gem, int removalItem) const
{
    return send(CMSG_LORD_GEM_PUT{
        .equipId = piece, .socket = uint8_t(socket), .gemId = gem, .removalItemId = removalItem});
}

// What the server says

void LogicLordEquipment::onSync(const CMSG_LORD_EQUIP_SYN& m)
{
    m_state.bag = m.stored;
    m_state.worn = m.worn;
    m_state.suits = m.suits;
    told();
    suitsChanged();
}

void LogicLordEquipment::onNew(const CMSG_LORD_NEW_EQUIP_SYN& m)
{
    for (const auto& piece : m.equips) {
        m_state.bag.push_back(piece);
        m_state.fresh.insert(piece.equipId);
    }
    piecesChanged();
}

void LogicLordEquipment::onPut(const CMSG_LORD_EQUIP_PUT_RETURN& m)
{
    auto& bag = m_state.bag;
    auto& worn = m_state.worn;
    std::erase_if(worn, [&](const LordEquipInfo& piece) {
        if (piece.slot != m.slot && piece.equipId != m.equipId) return false;
        bag.push_back(piece);
        return true;
    });
    const auto chosen = std::ranges::find(bag, m.equipId, &LordEquipBase::equipId);
    if (m.equipId && chosen != bag.end()) {
        worn.push_back({*chosen, m.slot});
        bag.erase(chosen);
    }
    told();
    putOnOrOff();
}

void LogicLordEquipment::onGem(const CMSG_LORD_GEM_PUT_RETURN& m)
{
    auto* piece = find(m.equipId);
    if (!piece || m.socket >= kSockets) return;
    piece->gems[m.socket] = m.gemId;
    told();
}

void LogicLordEquipment::onDecomposed(const CMSG_LORD_EQUIP_DECOMPOSE_RETURN& m)
{
    std::erase_if(m_state.bag, [&](const auto& piece) { return piece.equipId == m.equipId; });
    std::erase_if(m_state.worn, [&](const auto& piece) { return piece.equipId == m.equipId; });
    m_state.fresh.erase(m.equipId);
    if (m_state.edited) std::ranges::replace(m_state.edited->equipIds, m.equipId, 0);
    SRewards gained;
    for (const auto& [item, count] : m.items)
        gained.rewards.push_back({SRewards::Item, item, count});
    if (!gained.rewards.empty()) ItemManager::singleton().rewardsCame(gained);
    told();
}

void LogicLordEquipment::calculateState()
{
    auto& effects = getClearVec();
    const auto addAll = [&](const auto& buffs) {
        for (const int buff : buffs)
            if (CBuffEffect::singleton().getBuffEffectData(buff)) effects.push_back(buff);
    };
    for (const auto& piece : m_state.worn) {
        if (const Row* row = rowOf(piece.configId)) addAll(row->effects);
        for (const int item : piece.gems)
            if (const auto* gem = gemOf(item)) addAll(gem->effects);
    }
}

MADE_HERE(LogicLordEquipment);
