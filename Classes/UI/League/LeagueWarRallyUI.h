#pragma once
#include "Logic/League/LeagueBattles.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Tabs.h"
#include "UI/Foundation/TallList.h"

#include <variant>

// One row: a rally, a march against somebody, or a war of the past.
class LeagueWarCell final : public IBaseUIComponent {
public:
    void bindController() override;
    void showRally(const ClientLeagueBuildupBattleSyncInfo& rally, bool isAttack);
    void showAttack(const ClientLeagueNormalBattleSyncInfo& attack);
    void showRecord(const SLeagueBattleRecordInfo& record);

private:
    void showTime(const char* text, int64_t from, int64_t until);
    void onBtnAdd() const;
    uint64_t m_rally = 0;
    std::pair<int, int> m_tile;
};

// The wars of the league: those its members wage, those waged against them, and those of the past.
class LeagueWarRallyUI final : public UniqueDialog<LeagueWarRallyUI, bool> { // true: opens with the defence
public:
    LeagueWarRallyUI();
    void bindController() override;
    void initData(const bool& isDefence) override;

private:
    enum Page { Attack, Defence, Record };
    using Row = std::variant<
        ClientLeagueBuildupBattleSyncInfo, ClientLeagueNormalBattleSyncInfo, SLeagueBattleRecordInfo>;
    void setPageIndex(int page);
    void refreshData();
    std::vector<Row> m_rows;
    TallList<LeagueWarCell> m_list;
    Tabs m_tabs;
};
