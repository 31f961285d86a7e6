#pragma once
#include "Logic/League/LeagueBattles.h"
#include "UI/Empire/ForceMemberPage.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Foundation/Lists/TallList.h"

#include <variant>

// One who takes part in a rally, as a head in a row.
class LeagueWarHeadCell final : public IBaseUIComponent {
public:
    LeagueWarHeadCell() : IBaseUIComponent("ui/alliance_attack_head.csb") {}
    void show(const SLeagueBattlePlayerInfo& player);
};

// One row: a rally, a march against somebody, or a war of the past.
class LeagueWarCell final : public IBaseUIComponent {
public:
    void bindController() override;
    void showRally(const ClientLeagueBuildupBattleSyncInfo& rally, bool isAttack);
    void showAttack(const ClientLeagueNormalBattleSyncInfo& attack);
    void showRecord(const SLeagueBattleRecordInfo& record);

private:
    void showTime(const char* text, int64_t from, int64_t until);
    void showPlayers(List& heads, const std::vector<SLeagueBattlePlayerInfo>& players);
    void onBtnAdd() const;
    List m_attackers{ui, "m_pListView_attack"}, m_defenders{ui, "m_pListView_def"};
    uint64_t m_rally = 0;
    std::pair<int, int> m_tile;
};

// The wars of the league: those its members wage, those waged against them, and those of the past. Where
// servers fight for the emperor's crown, the player's force takes the place of the past.
class LeagueWarRallyUI final : public UniqueDialog<LeagueWarRallyUI, bool> { // true: opens with the defence
public:
    LeagueWarRallyUI();
    void bindController() override;
    void initData(const bool& isDefence) override;

private:
    enum Page { Attack, Defence, Record, Member };
    using Row = std::variant<
        ClientLeagueBuildupBattleSyncInfo, ClientLeagueNormalBattleSyncInfo, SLeagueBattleRecordInfo>;
    void setPageIndex(int page);
    void refreshData();
    std::vector<Row> m_rows;
    TallList<LeagueWarCell> m_list;
    Tabs m_tabs;
    Ref<ForceMemberPage> m_force;
};
