#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>
#include <set>

struct TextInfo;

// What a building of each kind does, one record a level. top_function: the effects (buff_effect) that it grants.
// In the kinds marked "all" the list holds those of the lower levels, too.
using TopFunction = Commas<Items<int>>;
ROW(ResourceRow, (int) level, (double) max_capacity, (double) harvest_num, (int) harvest_type,
    (Exact<IntPair>) speed_up, (int) fight_point, (TopFunction) top_function);
struct ResourceFunction : ResourceRow { // harvest_num is per second; the file gives it per hour
    int item = 0;
};
ROW(HomeTownFunction, (int) level, (int) attack_army, (TopFunction) top_function);  // all
ROW(HeroMinisterFunction, (int) level, (int) base_exp, (TopFunction) top_function); // all
ROW(HoldFunction, (int) level, (int) harvest_type, (TopFunction) top_function);     // all
ROW(FariyFunction, (int) level, (float) soldier_attribute, (int) soldier_effect, (int) soldiers,
    (TopFunction) top_function);
ROW(WallFunction, (int) level, (int) max_capacity, (int) wear, (int) scale, (int) patrol_num,
    (TopFunction) top_function);
ROW(EmbassyFunction, (int) level, (int) max_help_count, (int) help_time, (int) defend_count, (int) donate_cd,
    (int) weight, (int) cess, (TopFunction) top_function);
ROW(TowerFunction, (int) level, (int) ATK, (TopFunction) top_function);
ROW(StorageFunction, (int) level, (NumberValues) top_res, (TopFunction) top_function);
ROW(WarHallFunction, (int) level, (int) attack_count, (TopFunction) top_function);
ROW(HospitalFunction, (int) level, (int) max_cure, (int) atkwoundrate, (TopFunction) top_function);
ROW(ExpeditionFunction, (int) level, (int) expedition_add, (TopFunction) top_function);
ROW(AssemblyFunction, (int) level, (int) attack_army, (TopFunction) top_function);
ROW(PrisonFunction, (int) level, (int) reduce_time, (int) executed_time, (int) catch_time, (int) catch_num,
    (int) wait_time, (int) catch_maxlv, (TopFunction) top_function);
ROW(ArmoryFunction, (int) level, (int) accelerate, (int) lock, (TopFunction) top_function);
ROW(SoldierFunction, (int) level, (float) soldier_attribute, (int) soldier_effect, (int) soldier_lv,
    (int) fair_info, (string) soldier_name, (string) soldier_icon, (TopFunction) top_function); // all
ROW(TradeInterest, (int) term, (int) firstRate, (int) secondRate); // in percent; the file gives hundredths
ROW(BankFunction, (int) level, (int) max_gold, (int) min_gold, (Exact<Items<TradeInterest>>) trade_interest,
    (TopFunction) top_function);
ROW(TrapFunction, (int) level, (int) effect, (IntMap) max_trap, (TopFunction) top_function);
ROW(PlainFunction, (int) level, (TopFunction) top_function);
using FarmHoldFunction = HoldFunction;
using WoodHoldFunction = HoldFunction;
using IronHoldFunction = HoldFunction;
using GemHoldFunction = HoldFunction;
using TradHoldFunction = HoldFunction;
using TownHoldFunction = HoldFunction;
using WishPoolFunction = PlainFunction;
using MarketFunction = PlainFunction;
using LookTowerFunction = PlainFunction;
using ScienceFunction = PlainFunction;

// The levels of one kind. Levels count from 1, by their place in the file.
template <class Function>
struct BuildingLevels : std::vector<Function> {
    const Function* at(int kind, int ownKind, int level) const
    {
        return kind == ownKind && level >= 1 && size_t(level) <= this->size() ? &(*this)[level - 1] : nullptr;
    }
};

// Each getter knows one kind of building (BuildingType) and gives null for any other.
class CBuildingFunctionConfig final : public BaseConfig<CBuildingFunctionConfig> {
public:
    static constexpr bool kMadeInOwnFile = true;
    static constexpr auto file = "resource/xml/building_function.xml";
    void loadData();

    const ResourceFunction* getResourctFunction(int kind, int level) const; // fields and mines
    const std::vector<ResourceFunction>* getResource(int kind) const { return lookUp(m_resources, kind); }
    const std::vector<HomeTownFunction>* getHomeTown() const { return &m_homeTown; }
    const SoldierFunction* getSoldierFunction(int kind, int level) const; // 28 to 31

    // clang-format off
    const HomeTownFunction* getHomeTownFunction(int kind, int level) const { return m_homeTown.at(kind, 1, level); }
    const WallFunction* getWallFunction(int kind, int level) const { return m_wall.at(kind, 2, level); }
    const TowerFunction* getTowerFunction(int kind, int level) const { return m_tower.at(kind, 3, level); }
    const LookTowerFunction* getLookTowerFunction(int kind, int level) const { return m_lookTower.at(kind, 4, level); }
    const StorageFunction* getStorageFunction(int kind, int level) const { return m_storage.at(kind, 5, level); }
    const BankFunction* getBankFunction(int kind, int level) const { return m_bank.at(kind, 10, level); }
    const ExpeditionFunction* getExpeditionFunction(int kind, int level) const { return m_expedition.at(kind, 13, level); }
    const ScienceFunction* getScienceFunction(int kind, int level) const { return m_science.at(kind, 21, level); }
    const ArmoryFunction* getArmoryFunction(int kind, int level) const { return m_armory.at(kind, 22, level); }
    const TrapFunction* getTrapFunction(int kind, int level) const { return m_trap.at(kind, 23, level); }
    const WishPoolFunction* getWishPoolFunction(int kind, int level) const { return m_wishPool.at(kind, 24, level); }
    const EmbassyFunction* getEmbassyFunction(int kind, int level) const { return m_embassy.at(kind, 25, level); }
    const MarketFunction* getMarketFunction(int kind, int level) const { return m_market.at(kind, 26, level); }
    const WarHallFunction* getWallHallFunction(int kind, int level) const { return m_warHall.at(kind, 27, level); }
    const SoldierFunction* getWalkFunction(int kind, int level) const { return m_walk.at(kind, 28, level); }
    const SoldierFunction* getHorseFunction(int kind, int level) const { return m_horse.at(kind, 29, level); }
    const SoldierFunction* getSkyFunction(int kind, int level) const { return m_sky.at(kind, 30, level); }
    const SoldierFunction* getCarFunction(int kind, int level) const { return m_car.at(kind, 31, level); }
    const AssemblyFunction* getAssemblyFunction(int kind, int level) const { return m_assembly.at(kind, 32, level); }
    const HeroMinisterFunction* getHeroMinisterFunction(int kind, int level) const { return m_minister.at(kind, 33, level); }
    const HospitalFunction* getHospitalFnction(int kind, int level) const { return m_hospital.at(kind, 34, level); }
    const FariyFunction* getFairyFunction(int kind, int level) const { return m_fairy.at(kind, 55, level); }
    const PrisonFunction* getPrisonFunction(int kind, int level) const { return m_prison.at(kind, 58, level); }
    const TowerFunction* getTower2Function(int kind, int level) const { return m_tower2.at(kind, 68, level); }
    const FarmHoldFunction* getFarmHoldFunction(int kind, int level) const { return m_holds[0].at(kind, 100, level); }
    const WoodHoldFunction* getWoodHoldFunction(int kind, int level) const { return m_holds[1].at(kind, 101, level); }
    const IronHoldFunction* getIronHoldFunction(int kind, int level) const { return m_holds[2].at(kind, 102, level); }
    const GemHoldFunction* getGemHoldFunction(int kind, int level) const { return m_holds[3].at(kind, 103, level); }
    const TradHoldFunction* getTradHoldFunction(int kind, int level) const { return m_holds[4].at(kind, 104, level); }
    const TownHoldFunction* getTownHoldFunction(int kind, int level) const { return m_holds[5].at(kind, 105, level); }
    // clang-format on

private:
    std::map<int, std::vector<ResourceFunction>> m_resources;
    BuildingLevels<HomeTownFunction> m_homeTown;
    BuildingLevels<HeroMinisterFunction> m_minister;
    BuildingLevels<HoldFunction> m_holds[6];
    BuildingLevels<FariyFunction> m_fairy;
    BuildingLevels<WallFunction> m_wall;
    BuildingLevels<EmbassyFunction> m_embassy;
    BuildingLevels<TowerFunction> m_tower, m_tower2;
    BuildingLevels<StorageFunction> m_storage;
    BuildingLevels<WarHallFunction> m_warHall;
    BuildingLevels<HospitalFunction> m_hospital;
    BuildingLevels<ExpeditionFunction> m_expedition;
    BuildingLevels<AssemblyFunction> m_assembly;
    BuildingLevels<PrisonFunction> m_prison;
    BuildingLevels<ArmoryFunction> m_armory;
    BuildingLevels<SoldierFunction> m_walk, m_horse, m_sky, m_car;
    BuildingLevels<BankFunction> m_bank;
    BuildingLevels<TrapFunction> m_trap;
    BuildingLevels<PlainFunction> m_wishPool, m_market, m_lookTower, m_science;
};

// Where buildings may stand, and how the locked areas of the city open.
ROW(openArea, (int) areaIndex, (int) home_town_lvl, (Commas<Items<int>>) area_id, (NumberValues) cost,
    (NumberValues) res_build_num, (string) tip_tid);
struct CBuildingAreaConfig : BaseConfig<CBuildingAreaConfig> {
    static constexpr auto file = "resource/xml/build_area.xml";
    void loadData();
    const std::vector<int>* getBuildVec(int position) const { return lookUp(m_allowed, position); }
    bool isCanMove(int position) const { return m_movable.contains(position); }
    const openArea* getOpenArea(int areaIndex) const { return lookUp(m_areas, areaIndex); }
    int getOpenIndex(int position) const; // -1: in no area

private:
    std::map<int, std::vector<int>> m_allowed;
    std::set<int> m_movable;
    std::map<int, openArea> m_areas;
};

// What raising a building to a level takes and gives. requirement_build_level: kind and level.
ROW(LevelUpInfo, (int) level, (int) requirement_time, (int) requirement_worker, (int) remove_time,
    (int) power, (int) LordExp, (NumberValues) requirement_money, (NumberValues) requirement_build_level,
    (NumberValues) requirement_build_num, (NumberValues) requirement_item);
struct CBuildingLevelUpConfig : BaseConfig<CBuildingLevelUpConfig> {
    static constexpr auto file = "resource/xml/building_levelup_info.xml";
    void loadData();
    const LevelUpInfo* getBuildInfo(int kind, int level) const;
    const std::vector<LevelUpInfo>* getBuildingAllInfo(int kind) const { return lookUp(m_levels, kind); }
    bool isTopBuildLevel(int kind, int level) const { return !getBuildInfo(kind, level + 1); }
    bool isBuildingCanRemove(int kind) const
    {
        return m_removable.contains(kind) && m_removable.at(kind) > 0;
    }
    static int getBuildRequirelvlFromInfo(const LevelUpInfo* info, int kind);

private:
    std::map<int, std::vector<LevelUpInfo>> m_levels;
    std::map<int, int> m_removable;
};

// How the city shows a building at one level.
ROW(ClientBuildingRow, (int) level, (string) csb_path, (string) resource_full, (int) tip_effect,
    (string) small_icon, (string) name_tid, (string) building_csb, (string) descrip_tid, (string) detail_tid,
    (string) build_text_1, (string) queue_icon, (float) scale, (Exact<IntPair>) offset,
    (Exact<IntPair>) honor_offset, (Exact<IntPair>) lvOffset, (int) pitch_effect_id, (string) res_cue_text_2,
    (Commas<Items<int>>) operate, (Commas<Items<int>>) build_operate, (Commas<Items<int>>) upgrade_operate,
    (Commas<Items<int>>) remove_operate);
struct ClientBuildingInfo : ClientBuildingRow {
    int type = 0; // BuildingType
};
ROW(BuildingMenuInfo, (Exact<IntPair>) menu_offset, (double, 1) menu_scale, (Exact<IntPair>) uplv_offset);
class CClientBuildingConfigManager final : public BaseConfig<CClientBuildingConfigManager> {
public:
    static constexpr auto file = "resource/xml/client_building.xml";
    void loadData();
    const ClientBuildingInfo* getInfo(int kind, int level) const;
    const TextInfo* getDetailText(int title) const; // 0 to 3; null for any other
    static int getModelType(int kind);              // 0: none
    int getSoundId(int kind) const;
    const BuildingMenuInfo* getBuildingMenuInfo(int kind) const { return lookUp(m_menus, kind); }

private:
    std::string m_detailTids[4];
    std::map<int, std::vector<ClientBuildingInfo>> m_levels;
    std::map<int, int> m_sounds;
    std::map<int, BuildingMenuInfo> m_menus;
};

// The ring menu's entries, by number.
ROW(OpearteAction, (int) type, (string) tid, (string) icon_path);
struct CClientBuildingOpearteConfig : BaseConfig<CClientBuildingOpearteConfig> {
    static constexpr auto file = "resource/xml/client_operate.xml";
    std::map<int, OpearteAction> rows;
    void loadData();
    const OpearteAction* getInfo(int operation) const { return lookUp(rows, operation); }
};
// Text ids for cancelling, by BuildingState; null when there is nothing to cancel.
const char* getCancleButonTid(int state, bool canRemove);
const char* getCancleMessageContentTid(int state, bool canRemove);

ROW(TrapConfig, (int) sort_id, (int) id, (int) level, (int) trap_effect, (float) time, (string) pitfall_name,
    (string) pitfall_text, (string) pitfall_icon, (NumberValues) cost);
struct CTrapConfigManager : BaseConfig<CTrapConfigManager> {
    static constexpr auto file = "resource/xml/trap_constructor.xml";
    std::map<int, TrapConfig> rows; // in the order of the screens
    void loadData();
    int getTrapID(int sortId) const; // -1: there is none
    const TrapConfig* getTrap(int id) const;
    const std::map<int, TrapConfig>& getAll() const { return rows; }
};
