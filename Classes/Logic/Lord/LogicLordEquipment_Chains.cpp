/*
 * Finds what a piece, gem or material is made from and what it turns into by scanning config
 * tables, where a row names its source. chainThrough follows these links both ways from one step,
 * and the advance sheets, the class level and the first piece of a part rest on it. Merging and
 * decomposing take the source from madeFrom, check the counts in the bag before sending, and
 * report the gain as a reward afterwards. The rest picks and sorts pieces for awakening and
 * matches effects against a filter condition.
 */
#include "Config/Buff.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Lord/LogicLordEquipment.h"

// What is made of what: the steps of pieces, gems and materials, and what awakening makes of the last step.

using Row = LogicLordEquipment::Row;

// All steps through one of them. A wrong table may lead in a circle: each step is taken once.
template <class Before, class Next>
static std::vector<int> chainThrough(int id, Before before, Next next)
{
    std::vector<int> chain;
    // Zero or less means there is no further step. Both walks share the chain, so the second can't
    // add again what the first has found.
    const auto isNew = [&](int step) { return step > 0 && !std::ranges::count(chain, step); };
    // This walk takes id itself and puts each earlier step in front. If 3 is made from 2 and 2
    // from 1, starting at 3 gives 1, 2, 3, and the second walk goes on from next(3).
    for (int step = id; isNew(step); step = before(step))
        chain.insert(chain.begin(), step);
    for (int step = next(id); isNew(step); step = next(step))
        chain.push_back(step);
    return chain;
}

// Awakened kinds lie above kLastStep and are skipped, so the last ordinary step has no next one
// and gives 0. If several rows consume the same piece, the last in the table wins. The test for
// config > 0 keeps 0 from matching the rows that consume nothing.
int LogicLordEquipment::GetNextForgeEquipID(int config)
{
    int next = 0;
    for (const auto* row : Lord_equipXml::singleton().getDataArr())
        if (config > 0 && row->consume_equip == config && row->equip_lv <= kLastStep) next = row->id;
    return next;
}

std::vector<int> LogicLordEquipment::GetEquipAdvanceSheet(int config)
{
    const auto before = [](int step) {
        // A source without a row of its own counts as none, so the chain begins at the first piece
        // that the table knows.
        const Row* row = rowOf(step);
        return row && rowOf(row->consume_equip) ? row->consume_equip : 0;
    };
    return rowOf(config) ? chainThrough(config, before, GetNextForgeEquipID) : std::vector<int>();
}

// The place in the chain, counted from 1: the third step is found at index 2 and gives 3. An
// unknown config has an empty chain and gives 1.
int LogicLordEquipment::GetEquipClassLev(int config)
{
    const auto chain = GetEquipAdvanceSheet(config);
    const auto found = std::ranges::find(chain, config);
    return found == chain.end() ? 1 : int(found - chain.begin()) + 1;
}

int LogicLordEquipment::GetFirstEquipByPart(int part)
{
    // The first row of this part in the table may be at any step, so its chain is walked back to
    // the front.
    for (const auto* row : Lord_equipXml::singleton().getDataArr())
        if (row->parts == part) return GetEquipAdvanceSheet(row->id).front();
    return 0;
}

// Gems and materials

template <class Table>
static int nextIn(int item)
{
    int next = 0;
    // A source with a count of 0 is no source here, just as in madeFrom, so the walks up and down
    // agree on the links.
    for (const auto* row : Table::singleton().getDataArr())
        if (item > 0 && row->forging.id == item && row->forging.count > 0) next = row->item_id;
    return next;
}

// Gems are looked up before materials. A source with an id or count that is not positive comes
// back wholly empty, so callers need to test only the id, and mostToMerge never divides by zero.
ItemCount LogicLordEquipment::madeFrom(int item)
{
    ItemCount from{};
    if (const auto* gem = Lord_gemXml::singleton().getCellByKey(item))
        from = gem->forging;
    else if (const auto* material = Lord_materialXml::singleton().getCellByKey(item))
        from = material->forging;
    return from.id > 0 && from.count > 0 ? from : ItemCount{};
}

static int stepBelow(int item)
{
    return int(LogicLordEquipment::madeFrom(item).id);
}

int LogicLordEquipment::GetNextForgeGemID(int gem)
{
    return nextIn<Lord_gemXml>(gem);
}

int LogicLordEquipment::GetNextForgeMaterialID(int material)
{
    return nextIn<Lord_materialXml>(material);
}

// Unlike the sheet of a piece, this one does not ask for a row first: a positive id that no table
// links to anything gives a chain of itself alone.
std::vector<int> LogicLordEquipment::GetGemAdvanceSheet(int gem)
{
    return chainThrough(gem, stepBelow, GetNextForgeGemID);
}

std::vector<int> LogicLordEquipment::GetMaterialAdvanceSheet(int material)
{
    return chainThrough(material, stepBelow, GetNextForgeMaterialID);
}

int LogicLordEquipment::mostToMerge(int item)
{
    const ItemCount from = madeFrom(item);
    // Whole merges only: with 11 in the bag and 4 needed for each, the result is 2.
    return from.id ? ItemManager::singleton().getItemCount(int(from.id)) / int(from.count) : 0;
}

bool LogicLordEquipment::requestMerge(int item, int count) const
{
    // An item that can't be merged has a most of 0, so every count is refused here.
    if (count < 1 || count > mostToMerge(item)) return false;
    return Lord_gemXml::singleton().getCellByKey(item)
        ? send(CMSG_LORD_GEM_MERGE{.itemId = item, .count = count})
        : send(CMSG_LORD_MATERIAL_MERGE{.itemId = item, .count = count});
}

bool LogicLordEquipment::requestDecompose(int item, int count) const
{
    // What has no source can't be taken apart, even if there is enough of it in the bag.
    if (count < 1 || count > ItemManager::singleton().getItemCount(item) || !madeFrom(item).id) return false;
    return Lord_gemXml::singleton().getCellByKey(item)
        ? send(CMSG_LORD_GEM_DECOMPOSE{.itemId = item, .count = count})
        : send(CMSG_LORD_MATERIAL_DECOMPOSE{.itemId = item, .count = count});
}

void LogicLordEquipment::onMerged(int item, int count) const
{
    if (ItemConfig::singleton().getItemInofByID(item))
        ItemManager::singleton().rewardsCame({.rewards = {{SRewards::Item, item, count}}});
}

void LogicLordEquipment::onDecomposedItem(int item, int count) const
{
    const ItemCount gained = madeFrom(item);
    // The source count is widened before it is multiplied, so a large product does not overflow an
    // int. Three items made from 4 each give back 12.
    if (gained.id)
        ItemManager::singleton().rewardsCame(
            {.rewards = {{SRewards::Item, int(gained.id), int64_t(gained.count) * count}}});
}

// Awakening

LogicLordEquipment::Upgrade LogicLordEquipment::getEquipUpgradeStatus(int id) const
{
    const auto* piece = FindEquipment(id);
    const Row* row = piece ? rowOf(piece->configId) : nullptr;
    if (!row) return Upgrade::None;
    // Below the last step a piece is forged on, at it the piece awakes for the first time, and
    // above it the piece can only awake again.
    return row->equip_lv < kLastStep ? Upgrade::Forge
        : row->equip_lv == kLastStep ? Upgrade::Awake
                                     : Upgrade::AwakeAgain;
}

int LogicLordEquipment::GetHonourForgeEquipID(int config)
{
    const Row* own = rowOf(config);
    // An awakened kind answers with itself, since getRecipe accepts a piece of the same kind for
    // awakening again.
    if (own && own->equip_lv > kLastStep) return config;
    for (const auto* row : Lord_equipXml::singleton().getDataArr())
        if (config > 0 && row->consume_equip == config) return row->id;
    return 0;
}

std::vector<const Row*> LogicLordEquipment::getAllHonourRandomEffect(int config)
{
    std::vector<const Row*> all;
    // Rows that consume the same piece are the possible outcomes of one awakening. The row of
    // config itself is among them.
    if (const Row* own = rowOf(config))
        for (const auto* row : Lord_equipXml::singleton().getDataArr())
            if (row->consume_equip == own->consume_equip) all.push_back(row);
    return all;
}

LogicLordEquipment::Pieces LogicLordEquipment::getHonourEquipsByPart(int part) const
{
    Pieces all = GetAllEquipments();
    // The anvil holds the kind that is being made, so a piece can be listed here under its new
    // kind before the work is done.
    if (IsForging()) all.push_back({.equipId = m_state.forge.equipId, .configId = m_state.forge.configId});
    std::erase_if(all, [=](const auto& piece) {
        const Row* row = rowOf(piece.configId);
        return !row || row->parts != part || row->equip_lv < kLastStep;
    });
    sortEquipment(all);
    return all;
}

void LogicLordEquipment::sortEquipment(Pieces& pieces) const
{
    // Everything is compared in descending order: pieces that FindUseEquipment knows come first,
    // then the higher configId. Equal ones keep their order because the sort is stable.
    std::ranges::stable_sort(pieces, std::greater(), [this](const LordEquipBase& piece) {
        const Row* row = rowOf(piece.configId);
        return std::tuple(
            FindUseEquipment(piece.equipId) != nullptr, piece.configId, row ? row->lv : 0,
            row ? row->quality : 0);
    });
}

// Filters

std::string LogicLordEquipment::GetConditionNameTid(int condition)
{
    if (!condition) return "lord_equip_build_tiaojian_shuxing2";
    const auto* row = Lord_Att_FilterXml::singleton().getCellByKey(condition);
    if (!row) return {};
    // Type 1, Target 2 and Range 3 give "Effect_1_2_3"; a Limit of 4 and 5 makes it
    // "Effect_1_2_3_4_5". A Limit of another size is left out.
    std::string id = "Effect";
    for (const int part : {row->Type, row->Target, row->Range})
        id += "_" + std::to_string(part);
    if (row->Limit.size() == 2)
        for (const int part : row->Limit)
            id += "_" + std::to_string(part);
    return id;
}

bool LogicLordEquipment::containEffect(const std::vector<int>& effects, int condition)
{
    // No condition, or one that the table doesn't know, lets everything through.
    if (!condition || !Lord_Att_FilterXml::singleton().getCellByKey(condition)) return true;
    // Effects are matched by name alone, so the name built here must have exactly the form of
    // getNameTid.
    const std::string name = GetConditionNameTid(condition);
    return std::ranges::any_of(effects, [&](int id) {
        const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
        return effect && effect->getNameTid() == name;
    });
}
