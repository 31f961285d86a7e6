/*
 * Loads what buildings do at each level, where they may stand, what an upgrade needs, how they are
 * shown, and the traps. Each loadData turns one XML file into containers that the getters then
 * read. Levels lie in vectors in file order and count from 1, so level n is at index n - 1 and the
 * order in the file decides which level a record belongs to. The getters shown here answer null, 0
 * or -1 for what they do not find.
 */
#include "Config/Building.h"

#include "Config/Text.h"
#include "Config/XmlFile.h"
#include "Engine/Core/MadeHere.h"

#include <algorithm>

using table::child;
using table::children;
using table::childrenFrom;
using table::Element;

namespace {

// One element for each level, taken from the section's item, with level 1 first.
std::vector<const Element*> levelsOf(const Element* root, const char* section)
{
    return childrenFrom(child(child(root, section), "item"), "info");
}

template <class Function>
void readLevels(const Element* root, const char* section, std::vector<Function>& levels)
{
    for (auto* e : levelsOf(root, section))
        levels.push_back(table::readNew<Function>(*e));
}

// One record goes through all levels: absent texts and fractions stay, and the effects add up.
template <class Function>
void readGrowing(const Element* root, const char* section, std::vector<Function>& levels)
{
    Function working;
    for (auto* e : levelsOf(root, section)) {
        // The effects so far are set aside and the field emptied, so that reading yields just this
        // level's own, which are then appended. If level 1 gives A and level 2 gives B, level 2
        // ends up with A and B.
        auto effects = working.top_function;
        working.top_function.clear();
        table::read(*e, working, table::Absent::IsZero);
        effects.insert(effects.end(), working.top_function.begin(), working.top_function.end());
        working.top_function = effects;
        // Stores a copy; the working record goes on to the next level.
        levels.push_back(working);
    }
}

} // namespace

void CBuildingFunctionConfig::loadData()
{
    const table::XmlFile xml(file);
    const Element* root = xml.root();
    for (auto* kind : childrenFrom(child(root, "resource"), "item")) {
        auto& levels = m_resources[table::number(kind, "build_Type")];
        for (auto* e : childrenFrom(kind, "info")) {
            auto& level = levels.emplace_back();
            table::read(*e, level);
            // Kept as the written number divided by 3600, so 7200 becomes 2.
            level.harvest_num /= 3600;
            // The item is written once for the whole kind and copied to each of its levels.
            level.item = table::number(kind, "item");
        }
    }
    // Sections read with readGrowing carry values over from level to level; those read with
    // readLevels start each level from a new record. Swapping the two changes what higher levels
    // hold.
    readGrowing(root, "hometown", m_homeTown);
    // Section names and members do not always match: "demon" fills m_fairy, "house" m_storage and
    // "dock" m_bank.
    readLevels(root, "demon", m_fairy);
    readLevels(root, "trapconstructor", m_trap);
    readLevels(root, "wall", m_wall);
    readLevels(root, "embassy", m_embassy);
    readLevels(root, "tower", m_tower);
    readLevels(root, "tower1", m_tower2);
    readLevels(root, "house", m_storage);
    readLevels(root, "warhall", m_warHall);
    readLevels(root, "homecure", m_hospital);
    readLevels(root, "expedition", m_expedition);
    readLevels(root, "prison", m_prison);
    readLevels(root, "armory", m_armory);
    readGrowing(root, "walk", m_walk);
    readGrowing(root, "horse", m_horse);
    readGrowing(root, "sky", m_sky);
    readGrowing(root, "car", m_car);
    readLevels(root, "dock", m_bank);
    // Runs after all levels of the bank are read, and by reference, so that the stored rates
    // themselves are divided. Users of the rates must not divide them by 100 again.
    for (auto& level : m_bank) {
        for (auto& interest : level.trade_interest) {
            interest.firstRate /= 100;
            interest.secondRate /= 100;
        }
    }
    readLevels(root, "assembly", m_assembly);
    readLevels(root, "wishpool", m_wishPool);
    readLevels(root, "market", m_market);
    readLevels(root, "looktower", m_lookTower);
    readLevels(root, "science", m_science);
    readGrowing(root, "minister", m_minister);
    // The order fixes the index in m_holds: 0 for "farmhold" up to 5 for "townhold". A new section
    // belongs at the end, or the others shift.
    const char* const holds[] = {"farmhold", "woodhold", "ironhold", "gemhold", "tradhold", "townhold"};
    for (size_t i = 0; i < std::size(holds); ++i)
        readGrowing(root, holds[i], m_holds[i]);
}

const ResourceFunction* CBuildingFunctionConfig::getResourctFunction(int kind, int level) const
{
    const auto* levels = getResource(kind);
    // Level 0 must be refused, since it would reach the element before the first. With three
    // levels loaded, 1 to 3 give a record and 4 gives null. The pointer leads into the vector and
    // lasts only while that is unchanged.
    return levels && level >= 1 && size_t(level) <= levels->size() ? &(*levels)[level - 1] : nullptr;
}

const SoldierFunction* CBuildingFunctionConfig::getSoldierFunction(int kind, int level) const
{
    // The kind picks the getter; only these four kinds have a function for soldiers.
    switch (kind) {
    case 28: return getWalkFunction(kind, level);
    case 29: return getHorseFunction(kind, level);
    case 30: return getSkyFunction(kind, level);
    case 31: return getCarFunction(kind, level);
    }
    return nullptr;
}

void CBuildingAreaConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.child("empty_area"))) {
        const int position = table::number(e, "index");
        // The first entry for a position decides what may be built there. It is movable, however,
        // as soon as one of its entries says so.
        m_allowed.try_emplace(position, table::numbers(table::text(e, "allow_build"), ','));
        if (table::number(e, "if_move") > 0) m_movable.insert(position);
    }
    table::readRows(children(xml.child("open_area")), m_areas, table::Again::IsIgnored);
}

int CBuildingAreaConfig::getOpenIndex(int position) const
{
    // The search does not stop at the first hit: if several areas contain the position, the last
    // one visited wins. -1 means that no area does.
    int index = -1;
    for (const auto& [key, area] : m_areas)
        if (std::ranges::find(area.area_id, position) != area.area_id.end()) index = key;
    return index;
}

void CBuildingLevelUpConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : childrenFrom(xml.root(), "item")) {
        const int kind = table::number(e, "build_Type");
        // For a kind that is written twice the first value stays, while the levels of the second
        // are added behind those of the first.
        m_removable.try_emplace(kind, table::number(e, "could_remove"));
        auto& levels = m_levels[kind];
        for (auto* level : children(e)) {
            auto& info = levels.emplace_back(table::readNew<LevelUpInfo>(*level));
            // Only a written 1 counts as a need; any other number is turned into 0.
            info.requirement_worker = info.requirement_worker == 1;
        }
    }
}

const LevelUpInfo* CBuildingLevelUpConfig::getBuildInfo(int kind, int level) const
{
    const auto* levels = getBuildingAllInfo(kind);
    return levels && level >= 1 && size_t(level) <= levels->size() ? &(*levels)[level - 1] : nullptr;
}

int CBuildingLevelUpConfig::getBuildRequirelvlFromInfo(const LevelUpInfo* info, int kind)
{
    if (!info) return 0;
    // With a requirement of id 1 and value 5, asking for kind 1 gives 5. Asking for another kind
    // gives 0, the same as for a missing info.
    const auto& needs = info->requirement_build_level;
    const auto found = std::ranges::find(needs, kind, &NumberValue::id);
    return found == needs.end() ? 0 : found->value;
}

void CClientBuildingConfigManager::loadData()
{
    const table::XmlFile xml(file);
    for (int i = 0; i < 4; ++i)
        m_detailTids[i] = table::text(xml.root(), ("sub" + std::to_string(i + 1)).c_str());
    for (auto* e : childrenFrom(xml.root(), "item")) {
        // For a repeated kind the sound and menu are replaced, but its levels are appended.
        const int kind = table::number(e, "build_Type");
        m_sounds[kind] = table::number(e, "sound");
        m_menus[kind] = table::readNew<BuildingMenuInfo>(*e);
        for (auto* level : children(e)) {
            auto& info = m_levels[kind].emplace_back();
            table::read(*level, info);
            // Set after reading, so that the kind of the enclosing item has the last word.
            info.type = kind;
        }
    }
}

const ClientBuildingInfo* CClientBuildingConfigManager::getInfo(int kind, int level) const
{
    const auto* levels = lookUp(m_levels, kind);
    return levels && level >= 1 && size_t(level) <= levels->size() ? &(*levels)[level - 1] : nullptr;
}

const TextInfo* CClientBuildingConfigManager::getDetailText(int title) const
{
    // Keeps the index within the four texts that loadData fills.
    if (title < 0 || title > 3) return nullptr;
    return TextConfigManager::singleton().getConfig(m_detailTids[title]);
}

int CClientBuildingConfigManager::getModelType(int kind)
{
    // Pairs of building kind and model. Each kind occurs once, so the order of the pairs does not
    // matter.
    static constexpr int kKinds[][2] = {
        {51, 1},  {52, 1},   {53, 1},   {54, 1},   {55, 2},   {34, 3},   {23, 4},   {21, 5},
        {7, 6},   {24, 7},   {26, 8},   {8, 9},    {6, 10},   {2, 11},   {31, 12},  {29, 13},
        {28, 14}, {30, 15},  {22, 16},  {58, 17},  {25, 18},  {13, 19},  {10, 20},  {32, 21},
        {1, 22},  {100, 23}, {101, 24}, {102, 25}, {103, 26}, {104, 27}, {105, 28},
    };
    for (const auto& [building, model] : kKinds)
        if (building == kind) return model;
    // No model has the number 0, so callers can tell an unlisted kind by it.
    return 0;
}

int CClientBuildingConfigManager::getSoundId(int kind) const
{
    return lookUp(m_sounds, kind, 0);
}

void CClientBuildingOpearteConfig::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(children(xml.root()), rows);
}

const char* getCancleButonTid(int state, bool canRemove)
{
    // canRemove counts in state 0 alone. The message function below answers null for the same
    // states, so button and message are present or absent together.
    switch (state) {
    case 0: return canRemove ? "build_ui_operate_btn_5" : nullptr;
    case 1: return "build_ui_operate_btn_5";
    case 2: return "build_ui_operate_btn_2";
    case 3: return "build_ui_operate_btn_3";
    }
    return nullptr;
}

const char* getCancleMessageContentTid(int state, bool canRemove)
{
    switch (state) {
    case 0: return canRemove ? "build_remove_cue_un" : nullptr;
    case 1: return "build_cancel_operate_create";
    case 2: return "build_cancel_operate_up";
    case 3: return "build_cancel_operate_remove";
    }
    return nullptr;
}

void CTrapConfigManager::loadData()
{
    const table::XmlFile xml(file);
    table::readRows(children(xml.child("TrapCost")), rows);
}

int CTrapConfigManager::getTrapID(int sortId) const
{
    // The rows are found here by their sort number, not by the trap's own id, which is the result.
    const auto* trap = lookUp(rows, sortId);
    return trap ? trap->id : -1;
}

const TrapConfig* CTrapConfigManager::getTrap(int id) const
{
    // The id is not the key of the map, so every row may have to be looked at; the first match is
    // returned.
    for (const auto& [sortId, trap] : rows)
        if (trap.id == id) return &trap;
    return nullptr;
}

MADE_HERE(CBuildingFunctionConfig);
