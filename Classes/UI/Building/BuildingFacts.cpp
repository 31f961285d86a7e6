/*
 * Describes buildings by facts: short texts for a kind and level, read from the config tables, and
 * what the player's effects add to them. Small functions produce the texts, mostly returning an
 * empty one where a table has no row. factsOf ties them together in static lists, one for each
 * kind or group of kinds, and getColumnsOf picks and orders those that belong in a table of
 * levels. The names and icons of a fact come from its text ids or, failing these, from its
 * resource.
 */
#include "UI/Building/BuildingFacts.h"

#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Building.h"
#include "Config/City.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/Xml/Village.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Shares.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Layouts/Placeholder.h"

using Functions = CBuildingFunctionConfig;

static const Functions& functions()
{
    return Functions::singleton();
}

// A field of the row that a getter finds, as it is shown.

template <auto Get, auto Field>
static std::string count(int kind, int level)
{
    // Getter and field are template arguments, so each use becomes a plain function that fits into
    // a fact without any captured state.
    const auto* row = (functions().*Get)(kind, level);
    return row ? getFormatCount(int64_t(row->*Field)) : "";
}

template <auto Get, auto Field>
static std::string shortly(int kind, int level)
{
    const auto* row = (functions().*Get)(kind, level);
    return row ? FormateNumber(int64_t(row->*Field)) : "";
}

// With Whole at 100 a field of 1250 is shown as 12.5; the default of 1 shows the field as it is.
// The cast to float comes before the division, or the fraction would be lost.
template <auto Get, auto Field, int Whole = 1> // Whole 100: the table has hundredths of a percent
static std::string percent(int kind, int level)
{
    const auto* row = (functions().*Get)(kind, level);
    return row ? tr("build_ui_info_num_per", float(row->*Field) / Whole) : "";
}

// Only the first value of an effect counts. An unknown effect or one without values gives 0, so
// callers show a zero there and keep the empty text for a missing building row.
static int effectValue(int effect)
{
    const auto* row = CBuffEffect::singleton().getBuffEffectData(effect);
    return row && !row->Value.empty() ? row->Value.front() : 0;
}

// The field attack_army holds the id of an effect, not an amount, and so has to be looked up once
// more.
static std::string castleArmy(int kind, int level)
{
    const auto* row = functions().getHomeTownFunction(kind, level);
    return row ? FormateNumber(effectValue(row->attack_army)) : "";
}

static std::string castleArmyInFull(int kind, int level)
{
    const auto* row = functions().getHomeTownFunction(kind, level);
    return row ? std::to_string(effectValue(row->attack_army)) : "";
}

static std::string wounded(int kind, int level)
{
    const auto* row = functions().getHospitalFnction(kind, level);
    // The field is again an effect id, and the effect's value is in hundredths of a percent: 3000
    // is shown as 30.
    return row ? tr("build_ui_info_num_per", float(effectValue(row->atkwoundrate)) / 100) : "";
}

template <int Resource>
static std::string room(int kind, int level)
{
    const auto* row = functions().getStorageFunction(kind, level);
    if (!row) return "";
    // The row lists its resources as pairs of id and amount. One that is not listed has room for
    // 0, which differs from a missing row, where the text is empty.
    const auto amount = std::ranges::find(row->top_res, Resource, &NumberValue::id);
    return FormateNumber(amount == row->top_res.end() ? 0 : amount->value);
}

static std::string harvest(int kind, int level)
{
    const auto* row = functions().getResourctFunction(kind, level);
    // The table has the yield of a second, shown here for an hour. Adding a half before the cast
    // rounds to the nearest whole: 0.028 a second makes 100.8 and is shown as 101, where the cast
    // alone would give 100.
    return row ? getFormatCount(int64_t(row->harvest_num * 3600 + 0.5)) : "";
}

static std::string interest(int kind, int level)
{
    const auto* row = functions().getBankFunction(kind, level);
    if (!row) return "";
    // Only the first interest entry is shown; a bank level without entries shows 0.
    return tr("build_ui_info_num_per", row->trade_interest.empty() ? 0 : row->trade_interest[0].secondRate);
}

static std::string helpTime(int kind, int level)
{
    const auto* row = functions().getEmbassyFunction(kind, level);
    return row ? tr("embassy_help_time", row->help_time) : "";
}

// The trade table is keyed by level alone. The kind stays in the signature because all these
// functions must fit the same field of a fact.
static std::string load(int, int level)
{
    const auto* row = CTradeConfig::singleton().getTradeConfigInfo(level);
    return row ? getFormatCount(row->weight) : "";
}

static std::string tax(int, int level)
{
    const auto* row = CTradeConfig::singleton().getTradeConfigInfo(level);
    return row ? tr("build_ui_info_num_per", float(row->cess) / 100) : "";
}

static std::string slots(int kind, int level) // for equipment; few levels have any
{
    const auto* row = functions().getArmoryFunction(kind, level);
    return row && row->lock > 0 ? std::to_string(row->lock) : "";
}

static std::string heroLevel(int, int level)
{
    return std::to_string(HeroConfig::singleton().getHeroMaxLevelByHomeLevel(level));
}

static std::string soldierName(int kind, int level)
{
    const auto* row = functions().getSoldierFunction(kind, level);
    // The field is a text id and may be empty, in which case no translation is tried.
    return row && !row->soldier_name.empty() ? tr(row->soldier_name) : "";
}

// Unlike soldierName, this goes through the soldier's own config and is empty when the level's
// soldier_lv leads to no soldier.
static std::string newSoldier(int kind, int level)
{
    const auto* row = functions().getSoldierFunction(kind, level);
    const auto* soldier = row ? LogicNewSoldier::getSoldierConfigById(row->soldier_lv) : nullptr;
    return soldier ? tr(soldier->Name) : "";
}

// Gives the speed only at levels where it differs from the level before, and a missing row counts
// as 0. If levels 1 to 3 have 5, 5 and 8 and level 0 has no row, the texts are 5, nothing and 8.
static std::string newFairySpeed(int kind, int level)
{
    const auto speed = [kind](int of) {
        const auto* row = functions().getFairyFunction(kind, of);
        return row ? row->soldier_attribute : 0;
    };
    return speed(level) == speed(level - 1) ? "" : tr("build_ui_info_num_per", float(speed(level)));
}

// Searches upward from the level after the given one and returns the first soldier found with the
// level that brings him. Rows whose soldier is unknown are passed over: from level 3, with nothing
// at 4 and 5, the answer may be level 6. The first missing row ends the search, and the result is
// then a null pointer and 0.
std::pair<const LogicNewSoldier::Cell*, int> nextSoldier(int kind, int level)
{
    while (const auto* row = functions().getSoldierFunction(kind, ++level))
        if (const auto* soldier = LogicNewSoldier::getSoldierConfigById(row->soldier_lv))
            return {soldier, level};
    return {};
}

static std::string prisonerLevels(int kind, int level)
{
    const auto* row = functions().getPrisonFunction(kind, level);
    // The lower bound is a global setting and the same for every level; only the upper one grows
    // with the building's row.
    const int least = CGlobalConfig::singleton().prison.Catchlordlevel;
    return row ? tr("build_ui_info_num_to_num", least, row->catch_maxlv) : "";
}

static std::string prisonTime(int kind, int level)
{
    const auto* row = functions().getPrisonFunction(kind, level);
    // The time is in seconds. A whole number of days is formatted with 1 as the last argument,
    // other times with 2: 172800 gets 1 and 100000 gets 2.
    return row ? FormateTimeTrim(unsigned(row->catch_time), row->catch_time % kDaySec ? 2 : 1) : "";
}

template <int Wish>
static std::string wish(int, int level)
{
    const auto& wishes = CWishingPoolConfig::singleton();
    // The count of wishes is fixed at 1 so that levels can be compared with each other. What the
    // player's own next wish brings comes from nextWish, which asks the manager instead.
    return getFormatCount(wishes.getResourceByWishTimesAndType(level, 1, Wish));
}

template <int Wish>
static std::string nextWish()
{
    return getFormatCount(CWishPoolManager::singleton().getAmount(Wish));
}

static std::string freeWishes(int, int level)
{
    const auto* row = CWishingPoolConfig::singleton().getConfigWishingPoolBase(level);
    // A level without a row shows 0 here, not an empty text as most of the others do.
    return std::to_string(row ? row->free_times : 0);
}

static std::string textOfLevel(const char* id, int level) // some levels have a text of their own
{
    const auto& texts = TextConfigManager::singleton();
    // The level is put into the id, so the pattern for traps with level 4 becomes
    // pitfall_info_effect_4. The check for it comes first because a level without such a text is
    // normal and has to stay empty.
    const std::string named = numbered(id, level);
    return texts.hasConfig(named) ? texts.getText(named) : "";
}

static std::string newTrap(int, int level)
{
    return textOfLevel("pitfall_info_effect_%d", level);
}

static std::string newestTrap()
{
    const auto* workshop = CBuildingDataManager::singleton().getBuildingByType(kTrapWorkshop);
    std::string trap;
    // Walks down from the workshop's present level to the nearest one with a text. At level 5,
    // with texts only for 1 and 4, it gives that of 4. Without a workshop the walk starts at 0 and
    // the result is empty.
    for (int level = workshop ? workshop->getLevel() : 0; level > 0 && trap.empty(); --level)
        trap = newTrap(kTrapWorkshop, level);
    return trap;
}

static std::string watch(int, int level)
{
    return textOfLevel("warn_info_effect_%d", level);
}

// What the player's effects add

template <int Effect>
static FilledText more(int, int)
{
    const int value = GetMainPlayer()->getEffectValue(Effect);
    // An empty result means that there is no bonus to show. A negative value still counts as one
    // here, unlike in added.
    return value ? FilledText("build_ui_info_add", getFormatCount(value)) : FilledText();
}

template <int Effect>
static FilledText morePercent(int, int)
{
    // This getter yields a fraction, so 0.15 becomes 15 percent.
    const float value = GetMainPlayer()->getLordEffectPerValue(Effect) * 100;
    return value != 0 ? FilledText("build_ui_info_per", value) : FilledText();
}

// Callers pass the difference between a total and the table's value. Zero or less gives an empty
// text, so a loss is never shown as a gain.
static FilledText added(int64_t value)
{
    return value > 0 ? FilledText("build_ui_info_add", getFormatCount(value)) : FilledText();
}

template <int Resource>
static FilledText moreStored(int kind, int level)
{
    const auto* row = functions().getStorageFunction(kind, level);
    if (!row) return {};
    const auto amount = std::ranges::find(row->top_res, Resource, &NumberValue::id);
    const int64_t usual = amount == row->top_res.end() ? 0 : amount->value;
    // Effect 102 adds a fixed amount, while 108 is applied to the usual room, which is then taken
    // off again to leave only its gain. With 1000 as usual, 200 fixed and 1100 after effect 108,
    // the bonus is 300.
    return added(GetMainPlayer()->getEffectValue(102) + withEffects(usual, {108}) - usual);
}

static FilledText moreBeds(int kind, int level) // in other hospitals, and by effects
{
    const auto* row = functions().getHospitalFnction(kind, level);
    // The beds are counted for the whole player and the row is for this one hospital, so the
    // difference holds everything else. 500 beds in all and 200 in the row give 300.
    return row ? added(LogicNewSoldier::beds() - row->max_cure) : FilledText();
}

static FilledText moreWounded(int, int) // who would have died
{
    // The effect is in hundredths of a percent: 250 is shown as 2.5.
    const float value = float(GetMainPlayer()->getEffectValue(112)) / 100;
    return value > 0 ? FilledText("build_ui_info_per", value) : FilledText();
}

static FilledText moreGuests(int kind, int level)
{
    const auto* row = functions().getEmbassyFunction(kind, level);
    // The manager's total already includes the row's own number, which must be subtracted or it
    // would be counted twice.
    return row ? added(CBuildingDataManager::singleton().getEmbassySupportArmyNumEx() - row->defend_count)
               : FilledText();
}

static FilledText lessTax(int, int)
{
    const float value = float(GetMainPlayer()->getEffectValue(11)) / 100;
    // The text used here is the one for a reduction, so the value is passed as it is, without a
    // change of sign.
    return value != 0 ? FilledText("build_ui_info_per_red", value) : FilledText();
}

static FilledText moreOf(const ResourceFunction* field, double usual)
{
    // The usual amount is rounded before the effects are applied, and the same rounded number is
    // subtracted. The difference is thus the bonus alone, without a stray unit from rounding.
    // Which effects apply depends on the row's harvest_type.
    const auto amount = int64_t(usual + 0.5);
    return field ? added(withHarvestEffects(amount, field->harvest_type) - amount) : FilledText();
}

static FilledText moreHarvest(int kind, int level)
{
    const auto* row = functions().getResourctFunction(kind, level);
    // The base must be the same yield of an hour that harvest shows, or text and bonus would not
    // add up. The row is tested here too, because the argument is worked out before moreOf can
    // check the pointer.
    return moreOf(row, row ? row->harvest_num * 3600 : 0);
}

static FilledText moreRoom(int kind, int level)
{
    const auto* row = functions().getResourctFunction(kind, level);
    return moreOf(row, row ? row->max_capacity : 0);
}

static std::string bestHarvest(int kind, int level) // of a hold's happiest people, in a day
{
    constexpr int kHappiest = 5;
    int64_t best = 0; // of several such holds
    // Several villages can share one building kind. Each one's daily yield is summed on its own,
    // leaving out ids known as items, and the largest sum wins: 300 and 200 of two resources in
    // one village beat 400 in another. If no sum is above 0, the text stays empty.
    for (const auto* row : VillageXml::singleton().getDataArr()) {
        int64_t sum = 0;
        if (row->build_id == kind)
            for (const auto& [id, aDay] :
                 CBuildingFortressManager::getDaily(row->village_id, level, kHappiest))
                if (!ItemConfig::singleton().getItemInofByID(id)) sum += aDay;
        best = std::max(best, sum);
    }
    return best ? getFormatCount(best) : "";
}

static const std::vector<BuildingFact>& barracksFacts()
{
    using F = SoldierFunction;
    // The entries are filled by position, so their order must follow the fields of BuildingFact.
    // The number after the first function is the column, and the text id behind it is the title
    // used in place of the name.
    static const std::vector<BuildingFact> s_facts = {
        {"build_soldier_make_num_once", count<&Functions::getSoldierFunction, &F::fair_info>, 1,
         "build_soldier_make_num_once2"},
        {"build_soldier_house_info_speed", percent<&Functions::getSoldierFunction, &F::soldier_attribute>, 2,
         "build_soldier_house_moreinfo_speed", 0, nullptr, BuildingFact::IfNew},
        {"build_soldier_unlock_type_title", soldierName, 3, nullptr, 0, nullptr, BuildingFact::Words, nullptr,
         newSoldier},
    };
    return s_facts;
}

static const std::vector<BuildingFact>& fieldFacts()
{
    static const std::vector<BuildingFact> s_facts = {
        {"build_info_res_output", harvest, 1, nullptr, 0, moreHarvest},
        {"build_info_res_volume", count<&Functions::getResourctFunction, &ResourceFunction::max_capacity>, 2,
         nullptr, 0, moreRoom},
    };
    return s_facts;
}

static const std::vector<BuildingFact>& holdFacts()
{
    static const std::vector<BuildingFact> s_facts = {
        {"building_fortress_best", bestHarvest, 1, nullptr, 0, nullptr, BuildingFact::Never}};
    return s_facts;
}

// Finds the facts of a building kind, or an empty list for a kind without any. The lists are
// static, so the reference stays valid and callers may keep pointers to single facts.
const std::vector<BuildingFact>& factsOf(int kind)
{
    using B = Functions;
    static const std::vector<BuildingFact> s_none;
    // Entries with a null name take name and icon from their resource. Column 0 keeps a fact out
    // of the table of levels while it stays in this list, as with the embassy's weight and tax.
    static const std::map<int, std::vector<BuildingFact>> s_facts = {
        {kCastle,
         {{"build_ui_up_assembly", castleArmy, 1, nullptr, 0, nullptr, BuildingFact::Always, nullptr,
           castleArmyInFull}}},
        {kWall,
         {{"build_ui_info_pit_num", count<&B::getWallFunction, &WallFunction::max_capacity>, 2,
           "build_info_sub_7", 0, morePercent<114>},
          {"build_ui_info_defense_num", count<&B::getWallFunction, &WallFunction::wear>, 3,
           "build_info_sub_5", 0, morePercent<109>},
          {"build_info_sub_24", count<&B::getWallFunction, &WallFunction::patrol_num>, 1},
          {"build_info_sub_25", count<&B::getWallFunction, &WallFunction::scale>, 4}}},
        {3,
         {{"build_ui_info_tower_attcak", count<&B::getTowerFunction, &TowerFunction::ATK>, 1,
           "build_info_sub_8"}}},
        {68,
         {{"build_ui_info_tower_attcak", count<&B::getTower2Function, &TowerFunction::ATK>, 1,
           "build_info_sub_8"}}},
        {4, {{"build_info_sub_10", watch, 1, nullptr, 0, nullptr, BuildingFact::Words}}},
        {kStorehouse,
         {{nullptr, room<kAttrFood>, 1, nullptr, kAttrFood, moreStored<kAttrFood>},
          {nullptr, room<kAttrWood>, 2, nullptr, kAttrWood, moreStored<kAttrWood>},
          {nullptr, room<kAttrIron>, 3, nullptr, kAttrIron, moreStored<kAttrIron>},
          {nullptr, room<kAttrSilver>, 4, nullptr, kAttrSilver, moreStored<kAttrSilver>}}},
        {kBank,
         {{"build_ui_info_bank_gold_num", count<&B::getBankFunction, &BankFunction::max_gold>, 1},
          {"build_ui_info_bank_interest_add", interest, 2}}},
        {13,
         {{"build_ui_up_expedition",
           percent<&B::getExpeditionFunction, &ExpeditionFunction::expedition_add, 100>, 1}}},
        {kSmithy,
         {{"lord_equip_build_text2", percent<&B::getArmoryFunction, &ArmoryFunction::accelerate, 100>, 1},
          {"lord_equip_build_text12", slots, 2, "lord_equip_build_text3"}}},
        {kTrapWorkshop,
         {{"build_info_sub_6", newTrap, 1, nullptr, 0, nullptr, BuildingFact::Words, newestTrap}}},
        {kWishPool,
         {{nullptr, wish<kAttrWood>, 1, nullptr, kAttrWood, nullptr, BuildingFact::Always,
           nextWish<kAttrWood>},
          {nullptr, wish<kAttrFood>, 2, nullptr, kAttrFood, nullptr, BuildingFact::Always,
           nextWish<kAttrFood>},
          {nullptr, wish<kAttrIron>, 3, nullptr, kAttrIron, nullptr, BuildingFact::Always,
           nextWish<kAttrIron>},
          {"build_ui_info_wishing", freeWishes, 4, "build_info_sub_15"}}},
        {kEmbassy,
         {{"build_ui_info_help_num", count<&B::getEmbassyFunction, &EmbassyFunction::max_help_count>, 1,
           "build_info_sub_16", 0, more<307>},
          {"build_ui_info_help_time", helpTime, 2, "build_info_sub_17", 0, more<306>},
          {"build_ui_info_army_num", shortly<&B::getEmbassyFunction, &EmbassyFunction::defend_count>, 3,
           nullptr, 0, moreGuests},
          {"build_ui_info_guildbuild_time", count<&B::getEmbassyFunction, &EmbassyFunction::donate_cd>, 0,
           nullptr, 0, nullptr, BuildingFact::Never},
          {"build_ui_info_weight", count<&B::getEmbassyFunction, &EmbassyFunction::weight>, 0, nullptr, 0,
           more<10>},
          {"build_ui_info_tax", percent<&B::getEmbassyFunction, &EmbassyFunction::cess, 100>, 0, nullptr, 0,
           lessTax}}},
        {26,
         {{"build_ui_info_weight", load, 1, "build_info_sub_19", 0, more<10>},
          {"build_ui_info_tax", tax, 2, "build_info_sub_20", 0, lessTax}}},
        {27,
         {{"build_ui_info_mass_num", count<&B::getWallHallFunction, &WarHallFunction::attack_count>, 1,
           "build_info_sub_21"}}},
        {32, {{"build_ui_up_assembly", shortly<&B::getAssemblyFunction, &AssemblyFunction::attack_army>, 1}}},
        {kHeroesHall, {{"build_ui_info_more_maxlv", heroLevel, 1}}},
        {kHospital,
         {{"build_ui_info_injured_num", count<&B::getHospitalFnction, &HospitalFunction::max_cure>, 2,
           "build_info_sub_23", 0, moreBeds},
          {"build_ui_info_atkwoundrate_num", wounded, 1, nullptr, 0, moreWounded}}},
        {55,
         {{"build_soldier_house_info_speed", percent<&B::getFairyFunction, &FariyFunction::soldier_attribute>,
           1, "build_soldier_house_moreinfo_speed", 0, nullptr, BuildingFact::IfNew, nullptr,
           newFairySpeed}}},
        {kPrison,
         {{"capture_build_text14", prisonerLevels, 1},
          {"capture_build_text15", count<&B::getPrisonFunction, &PrisonFunction::catch_num>, 2},
          {"capture_build_text16", prisonTime, 3}}},
    };
    // Groups are tested before the map, so an entry there for a kind in one of them would never be
    // reached. The barracks are four kinds in a row, and fields are known by having a resource.
    if (kind >= kBarracks && kind < kBarracks + 4) return barracksFacts();
    if (functions().getResource(kind)) return fieldFacts();
    if (kind >= kFirstHold && kind <= kLastHold) return holdFacts();
    const auto* facts = lookUp(s_facts, kind);
    return facts ? *facts : s_none;
}

std::vector<const BuildingFact*> getColumnsOf(int kind)
{
    std::vector<const BuildingFact*> columns;
    for (const BuildingFact& fact : factsOf(kind))
        if (fact.column) columns.push_back(&fact);
    // The lists are not kept in column order: the wall has 2, 3, 1 and 4, and the hospital 2
    // before 1. Sorting moves only the pointers.
    std::ranges::sort(columns, {}, &BuildingFact::column);
    return columns;
}

// Names and pictures

static const UICommonIcon* findIcon(int resource)
{
    // Resource 0 means that the fact has none, so no icon is looked up for it.
    return resource ? CClientGlobalConfig::singleton().getUICommonIcon(resource) : nullptr;
}

std::string BuildingFact::getName() const
{
    const UICommonIcon* icon = findIcon(resource);
    // A text id of its own goes first, then the name of the resource. A fact with neither gets an
    // empty name.
    return name ? tr(name) : icon ? tr(icon->tid) : "";
}

std::string BuildingFact::getTitle() const
{
    // Only facts whose heading differs from their name need a title; the others fall back to the
    // name, and through it to the resource.
    return title ? tr(title) : getName();
}

std::string BuildingFact::getIcon() const
{
    const UICommonIcon* icon = findIcon(resource);
    return icon ? icon->Icon : "";
}
