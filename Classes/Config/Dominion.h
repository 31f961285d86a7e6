/*
 * Declares the records and configs for the contested places of the kingdom map: dominions and
 * event cities, their buildings with levels, their offices, the banners, the news icons and the
 * leagues played by the computer. Most records come in two layers, a ROW with plain attributes
 * and, where needed, a derived struct with what the loader works out itself. The configs store
 * them in maps by id, some with a second index by position that leads back to the id. A dominion's
 * id is the key that links places, buildings and offices.
 */
#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"
#include "Engine/Core/Geometry.h"

#include <map>

namespace table {
// Named here so that the header can do without the XML reader. A reference parameter, as in
// loadCity, needs no more than this.
class XmlElement;
}

// The places on the kingdom map that leagues fight over. Table 0 holds the dominions, 1 the event cities of the
// lord war, 2 those of the world championship.
ROW(DominionRow, (int) ID, (int) Lv, (int) Grid, (Commas<Items<int>>) Connect, (string) TID, (string) Icon,
    (string) MapIcon, (float, 1) MapIconScale, (int) Model, (int) Attack_Cost, (int) Investigation_Cost,
    (bool, true) CanAttack, (int) TradingID, (Items<int64_t>) AttackHero, (Items<int64_t>) DefendHero,
    (int) ResType, (int) OpenTime);
// Adds what cannot be read field by field: the position, which is split from a text like "12:34",
// and the table the row belongs to. The table matters because a search in table 0 can return a row
// from another one.
struct DominionInfo : DominionRow {
    // Also 0, 0 for a city without a position, so these numbers alone do not prove that it is on
    // the map.
    int x = 0, y = 0;
    int table = 0;
};
class CDominionConfig final : public BaseConfig<CDominionConfig> {
public:
    static constexpr auto file = "xml/dominion.xml";
    static constexpr auto lordWarFile = "xml/lord_war_event_city.xml";
    static constexpr auto championFile = "xml/world_champion_event_city.xml";
    static constexpr auto profitFile = "xml/dominion_profit_configure.xml";
    struct ProfitInfo { // of a dominion level
        std::vector<IntPair> Profit;
        std::map<int, IntPair> levels;
    };
    void loadData();
    const DominionInfo* getConfig(int id, int table = 0) const; // table 0: the others are searched, too
    const DominionInfo* getConfigByPos(int x, int y, int table = 0) const;
    // Takes the id of a dominion, not a level, and gives null when either the dominion or a profit
    // for its level is missing.
    const ProfitInfo* getProfitInfo(int id) const;
    // type: group of the lord war
    const std::map<int, DominionInfo>& getAllConfig(int table, int type = 0) const;

private:
    DominionInfo* loadCity(const table::XmlElement& e, int table);
    // byPos leads to a key of rows and not to the row itself, so both maps of one table have to be
    // filled together.
    struct Cities {
        std::map<int, DominionInfo> rows;
        std::map<std::pair<int, int>, int> byPos;
    };
    Cities m_tables[3];
    // Holds copies of rows from table 1, first by group and then by city ID. A change made to one
    // of the two is not seen in the other.
    std::map<int, std::map<int, DominionInfo>> m_lordWarGroups;
    // The key is a dominion level.
    std::map<int, ProfitInfo> m_profits;
};

// The numbers of one hero as lists hold them; n0 is not 0.
ROW(DominionHeroInfo, (int) n0, (int) n1, (int) n2, (int) n3, (int) n4, (int) n5, (int) n6, (int) n7,
    (int) n8, (int) n9, (int) n10, (int) n11);
ROW(DominionLevelRow, (int) Lv, (int) Time, (int) Range, (Exact<NumberValue>) Resource,
    (Commas<Items<int>>) Wealth, (int) ShieldCost);
struct DominionBuidlingLevelUpConfig : DominionLevelRow { // Wealth: effects
    // Read without carrying, so numbers that are missing here are 0; in NoHero some come from the
    // hero before.
    std::vector<DominionHeroInfo> Hero;
    int calcDominionMaxArmyAmount(int base) const;
};
ROW(DominionBuildingRow, (int) BuildID, (string) Tid, (string) Info, (string) Icon, (string) Icon2);
struct DominionBuildingConfig : DominionBuildingRow {
    std::vector<DominionHeroInfo> NoHero;
    std::vector<DominionBuidlingLevelUpConfig> levels; // level n is entry n - 1
};
class CDominionBuildingConfig final : public BaseConfig<CDominionBuildingConfig> {
public:
    static constexpr auto file = "resource/xml/dominion_build.xml";
    void loadData();
    const DominionBuildingConfig* getBuildingConifig(int dominion, int building) const;
    // Null means that the dominion is unknown or has no buildings stored; getBuildingNum turns
    // both cases into 0.
    const std::map<int, DominionBuildingConfig>* getAllBuildByDominion(int dominion) const;
    int getBuildingNum(int dominion) const;
    const DominionBuidlingLevelUpConfig* getBuildingLvlUpConfig(int dominion, int building, int level) const;

private:
    // Dominion id outside, building id inside. For an event city both are the same number.
    std::map<int, std::map<int, DominionBuildingConfig>> m_buildings;
};

// Banners that a kingdom can choose, and where its king sits.
ROW(Stu_Banner_Info_Cfg, (int) Id, (string) Icon, (string) TidName, (int) CostBanner);
ROW(KingPlace, (int, 4001) id, (int, 1) place); // dominion and official place
ROW(BannerRoot, (int) CostName, (Full<KingPlace>) King);
struct BannerInfoConfig : BaseConfig<BannerInfoConfig>, BannerRoot {
    static constexpr auto file = "resource/xml/banner_info.xml";
    void loadData();
    const Stu_Banner_Info_Cfg* getBannerInfoCfg(int id) const { return lookUp(m_banners, id); }
    const std::vector<Stu_Banner_Info_Cfg>& getBannerInfo() const { return m_inFileOrder; }
    // CostName comes from the root element and applies to the whole kingdom; the price of a single
    // banner is its CostBanner.
    int getChangeCountryNameCost() const { return CostName; }

private:
    std::map<int, Stu_Banner_Info_Cfg> m_banners;
    // The map sorts by Id, so the order of the file is kept separately here.
    std::vector<Stu_Banner_Info_Cfg> m_inFileOrder;
};

// Icons of dominion news, and the texts of shared ones.
ROW(Stu_DominionInfomationConfig, (int) Type, (string) Icon);
ROW(Stu_DominionInfoMationShareConfig, (int) Id, (string) Tid);
struct DominionInfomationConfig : BaseConfig<DominionInfomationConfig> {
    static constexpr auto file = "resource/xml/dominion_infomation_icon.xml";
    void loadData();
    // Points at the string inside the table, so the caller must not free it and has to test for
    // null.
    const std::string* getIconFile(unsigned type) const;
    const Stu_DominionInfoMationShareConfig* getDominionShareConfig(int id) const
    {
        return lookUp(m_shares, id);
    }

private:
    std::map<int, Stu_DominionInfomationConfig> m_icons;
    std::map<int, Stu_DominionInfoMationShareConfig> m_shares;
};

// The offices of each dominion.
ROW(DominionPlace, (int) PlaceID, (int) PlaceType, (string) TID, (string) Icon,
    (Commas<Items<int>>) EffectID);
struct CDominionPlaceConfig : BaseConfig<CDominionPlaceConfig> {
    static constexpr auto file = "resource/xml/dominion_place.xml";
    // Dominion id outside, PlaceID inside. A PlaceID has a meaning only together with its
    // dominion.
    std::map<int, std::map<int, DominionPlace>> rows;
    void loadData();
    const std::map<int, DominionPlace>* getPlaceInfoMap(int dominion) const { return lookUp(rows, dominion); }
    const DominionPlace* getPlaceInfo(int dominion, int place) const;
    int getPlaceNum(int dominion) const;
};

// The leagues that the computer plays; they hold dominions at the start.
ROW(DominionNpcConfigData, (int) ID, (int) FlagId, (string) FlagIcon, (string) LeagueLeaderSmallIcon,
    (string) LeagueLeaderBodyIconId, (string) MiddleIcon, (string) LeagueName, (string) LeagueShortName,
    (string) LeagueLeader, (string) AllianceCradle, (string) CastleStory, (string) Office,
    (string) OfficeIcon, (int) Model, (int) Grid, (Colons<IntPair>) Pos, (Color) ForceColor);
struct CDominionNpcConfig : BaseConfig<CDominionNpcConfig> {
    static constexpr auto file = "resource/xml/npc_league.xml";
    std::map<int64_t, DominionNpcConfigData> rows;
    void loadData();
    static constexpr int64_t kLeagues = 1'000'000'000'000'000'000; // messages number them from here on
    // Takes either form of a league's number: 7 and kLeagues + 7 both leave the remainder 7. The
    // remainder is below kLeagues and so always fits into int64_t.
    const DominionNpcConfigData* getinfo(uint64_t id) const { return lookUp(rows, int64_t(id % kLeagues)); }
    const DominionNpcConfigData* findLeague(int64_t id) const
    {
        // Smaller numbers are not computer-played leagues here. findLeague(7) gives null, while
        // findLeague(kLeagues + 7) gives row 7. Use this one when the number may belong to a
        // league of players.
        return id < kLeagues ? nullptr : getinfo(id);
    }
    const DominionNpcConfigData* getInfoByPos(int x, int y) const;
    const std::map<int64_t, DominionNpcConfigData>& getAllMap() const { return rows; }

private:
    // Holds the short ID as it stands in rows, without kLeagues added.
    std::map<std::pair<int, int>, int64_t> m_byPos;
};
