/*
 * Declares two tables: the league's own rules, rights and members, and its technologies with what
 * donating gives. loadData fills them, and lookups by id then return pointers into them, or null
 * for an unknown id. The levels of a technology form a chain through next, which leads into the
 * same table, so levels must not be removed one by one.
 */
#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"
#include "Engine/Core/Geometry.h"

#include <map>

ROW(LeagueFlagConfig, (int) id, (int) file, (string) Icon);
// Serves both members and advisers, which are kept in separate maps.
ROW(LeagueMemberConfig, (int) id, (string) name, (string) icon, (string) bg, (string) light,
    (string) bgOfficial);

// The fixed rules and pictures of leagues.
ROW(LeagueRules, (int) level, (int) max_invite_count, (NumberValue) resource, (NumberValue) rename_cost,
    (NumberValue) rename_short_cost, (NumberValue) change_flag_cost, (NumberValue) invite_announce_cost,
    (NumberValue) color_settings_cost);
// Inherits the rules, so they can be read straight from the singleton.
struct LeagueConfigManager : BaseConfig<LeagueConfigManager>, LeagueRules {
    static constexpr auto file = "xml/league.xml";
    ROW(PowerInfo, (int) id, (string) tid, (int) power); // a right, and the bits of the ranks that hold it
    ROW(ColorInfo, (int) id, (Color) code, (string) symbol);
    std::vector<int> powerIds; // in file order
    void loadData();

    const std::map<int, LeagueFlagConfig>& getAllFlags() const { return m_flags; }
    const PowerInfo* getPowerInfo(int id) const { return lookUp(m_powers, id); }
    // False for an unknown right. If rank holds several bits, one in common is enough.
    bool checkPower(int right, int rank) const;
    static std::string getLeaguePower2OfficeTid(int rank); // of 1, 2, 4, ... 32
    // Null for an unknown id; colours that lack a code in the file are not kept.
    const ColorInfo* getDominonColor(int id) const { return lookUp(m_colors, id); }
    // Empty for a tid without an entry.
    std::string getMsgBackground(const std::string& tid) const;
    const LeagueMemberConfig* getMemberConfig(int id) const { return lookUp(m_members, id); }
    const LeagueMemberConfig* getAdviserConfig(int id) const { return lookUp(m_advisers, id); }

private:
    std::map<int, LeagueFlagConfig> m_flags;
    std::map<int, PowerInfo> m_powers;
    std::map<int, ColorInfo> m_colors;
    std::map<std::string, std::string> m_backgrounds;
    std::map<int, LeagueMemberConfig> m_members, m_advisers;
};

ROW(PreviousTech, (int) id, (int) level);
// What the levels of a technology have in common; each level holds its own copy.
ROW(TechRow, (int) ID, (int) Type, (int) Tab, (int) Sort, (string) Tid, (string) Info, (string) Icon,
    (Full<NumberValue>) DonateResource);
ROW(TechLevelRow, (int) Lv, (int) Time);
// Read afresh for each level, unlike the two rows above, whose absent values carry over.
ROW(TechEffectRow, (int) EffectID, (Full<NumberValue>) Resource, (Full<Items<PreviousTech>>) Previous);
struct TechInfo : TechRow, TechLevelRow, TechEffectRow {
    // Null at the highest level. It points into m_techs, where map nodes stay in place.
    const TechInfo* next = nullptr; // the level above
};
ROW(DonateData, (int) Honor, (int) Get, (Full<NumberValue>) Resource);
ROW(LeagueDonateInfo, (string) Tid, (string) Info, (string) Icon);

// The league's technologies, and what donating for them and speeding up its buildings gives.
class CLeagueTechConfig final : public BaseConfig<CLeagueTechConfig> {
public:
    static constexpr auto file = "resource/xml/league_science.xml";
    static constexpr auto donationFile = "resource/xml/league_accelerate.xml";
    void loadData();
    // Null if the technology or the level is unknown.
    const TechInfo* getTechInfo(int id, int level) const;
    // It is the number of entries less one, so it relies on levels without gaps.
    int getTechMaxLevel(int id) const; // levels count from 0; 1 for an unknown technology
    const std::map<int, std::map<int, TechInfo>>& getMapTechInfo() const { return m_techs; }
    // Types are 1 to 3; the limit is 0 for others, or if the file lists too few.
    int getLimitByType(int type) const;

    // Times in seconds
    int getTotalDonateTime() const { return m_rules.TotalCD; }
    int getTipDonateTime() const { return m_rules.TipCD; }
    int getTimesFreeMax() const { return m_rules.TimesFreeMax; }
    int getTimerFree() const { return m_rules.TimerFree; } // until one more is free
    int getLeagueCD() const { return m_rules.ForceCD; }
    const NumberValue& getClearCdCost() const { return m_rules.ClearCDCost; }

    ROW(DonateRule, (int) Honor, (int) AddCD, (double) ReduceCDMul, (Full<NumberValue>) Resource);
    // Null outside that range; 0 stands for Contribute1.
    const DonateData* getLeagueDonateData(int type) const; // 0 to 2
    const LeagueDonateInfo* getLeagueDonateInfo() const { return &m_donateInfo; }
    const NumberValue& getCritResource() const { return m_critDonate.Resource; }
    const NumberValue& getBuildCritResource() const { return m_critAccelerate.Resource; }
    const DonateRule& getNorDonate() const { return m_normalDonate; }
    const DonateRule& getCritDonate() const { return m_critDonate; }
    const DonateRule& getBuildNormalDonate() const { return m_normalAccelerate; }
    const DonateRule& getBuildCritDonate() const { return m_critAccelerate; }
    double getNormalBuildReduceCDMul() const { return m_normalAccelerate.ReduceCDMul; }
    double getCritilBuildReduceCDMul() const { return m_critAccelerate.ReduceCDMul; }

private:
    // Called by loadData. It reads donationFile, which gives everything here but the technologies
    // and the type limits.
    void loadDonataCD();
    ROW(Rules, (int) TotalCD, (int) TipCD, (int, 1) TimesFreeMax, (int) TimerFree, (int) ForceCD,
        (Full<NumberValue>) ClearCDCost);
    Rules m_rules;
    DonateRule m_normalDonate, m_critDonate, m_normalAccelerate, m_critAccelerate;
    // From Contribute1, Contribute2 and Contribute3, in this order.
    DonateData m_donations[3];
    LeagueDonateInfo m_donateInfo;
    // The limit of type 1 stands at index 0.
    std::vector<int> m_typeLimits;
    // By technology id, then by level. The sorted levels are what lets loadData link each to the
    // one above.
    std::map<int, std::map<int, TechInfo>> m_techs;
};
