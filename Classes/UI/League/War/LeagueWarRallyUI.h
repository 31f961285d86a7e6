#pragma once
#include "Logic/League/LeagueBattles.h"
#include "UI/Empire/ForceMemberPage.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Foundation/Lists/TallList.h"
#include "UI/League/LeagueTexts.h"

#include <map>
#include <variant>

// One who takes part in a rally, as a head in a row.
class LeagueWarHeadCell final : public IBaseUIComponent {
public:
    LeagueWarHeadCell() : IBaseUIComponent("ui/alliance_attack_head.csb") {}
    void show(const SLeagueBattlePlayerInfo& player, int server);
};

// One row: a rally, or a march against somebody.
class LeagueWarRallyCell final : public IBaseUIComponent {
public:
    void bindController() override;
    void showRally(const ClientLeagueBuildupBattleSyncInfo& rally, bool isAttack);
    void showAttack(const ClientLeagueNormalBattleSyncInfo& attack);

private:
    void showTime(const char* text, int64_t from, int64_t until);
    void showPlayers(List& heads, const std::vector<SLeagueBattlePlayerInfo>& players, int server);
    void onBtnAdd() const;
    List m_attackers{ui, "m_pListView_attack"}, m_defenders{ui, "m_pListView_def"};
    uint64_t m_rally = 0;
    BattleTarget m_target;
};

// The wars that the league has fought. Older ones come as the player scrolls down.
class LeagueWarRecordCell final : public IBaseUIComponent {
public:
    void show(const SLeagueBattleRecordInfo& record);
};
class LeagueWarRecordPage final : public IBaseUIComponent {
public:
    LeagueWarRecordPage();
    void bindController() override;
    void initController() override;

private:
    void onSyncBattleRecord();
    TallList<LeagueWarRecordCell> m_records;
    size_t m_count = 0; // of those that it shows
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
    using Row = std::variant<ClientLeagueBuildupBattleSyncInfo, ClientLeagueNormalBattleSyncInfo>;
    void setPageIndex(int page);
    void refreshData();
    std::vector<Row> m_rows;
    std::map<uint64_t, DelayCallerPtr> m_arrivals; // by rally: its time is asked for
    TallList<LeagueWarRallyCell> m_list;
    Tabs m_tabs;
    LeagueWarRecordPage* m_records = nullptr; // children, from their first visit on
    ForceMemberPage* m_force = nullptr;
};
