#pragma once
#include "Base/SSTimer.h"
#include "Logic/League/LeagueBattles.h"
#include "UI/Foundation/Lists/List.h"

#include <set>

// A player with his army. The player's own can be sped up, those of others may be sent home.
class LeagueWarRallyPlayerCell : public IBaseUIComponent {
public:
    using PlayerInfo = LeagueBattleArmy;
    struct State {
        bool isLeader = false, isOpen = false, attacks = false, canRemove = false;
        int64_t arriveLimit = 0; // who comes later comes too late; 0: nobody does
    };
    explicit LeagueWarRallyPlayerCell(const char* layout = "ui/guild_joinmass_cell_2.csb")
        : IBaseUIComponent(layout)
    {
    }
    void show(const PlayerInfo& player, const State& state);

private:
    void showMember(const PlayerInfo& player, bool isLeader);
    void showWay(const PlayerInfo& player, int64_t arriveLimit);
};

// One who is still on the way.
class LeagueWarRallyTimedCell final : public LeagueWarRallyPlayerCell {
public:
    LeagueWarRallyTimedCell() : LeagueWarRallyPlayerCell("ui/guild_joinmass_cell_5.csb") {}
};

// Items that speed the player's own march up, below his row.
class LeagueWarSpeedUpCell final : public IBaseUIComponent {
public:
    LeagueWarSpeedUpCell() : IBaseUIComponent("ui/guild_joinmass_cell_6.csb") {}
    void bindController() override { ui.localise("m_pTextSpeedup"); }
    void show(int64_t march);

private:
    List m_items{ui, "m_pListView"};
};

// Who takes part in a rally or a defence. A tap on a player opens his heroes.
class LeagueWarRallyListLogic final : Listening {
public:
    using PlayerInfo = LeagueWarRallyPlayerCell::PlayerInfo;
    LeagueWarRallyListLogic(Controls& ui, Name<ListView> list);
    // The leader comes first, or defenders without a player; then the player himself.
    void initList(std::vector<PlayerInfo> players, uint64_t leader = 0);
    void setName(int64_t player, const std::string& name); // that was not known at first
    const std::vector<PlayerInfo>& getPlayers() const { return m_players; }

    std::function<void(const PlayerInfo&)> removeCallback; // the way home
    std::function<void()> armyArrived = [this] { reload(); };
    int64_t arriveLimit = 0;
    bool attackSide = false, canRemove = false;

private:
    using RowKey = std::pair<int64_t, int>; // a player may have several armies: which of his rows
    void reload();
    void toggle(const RowKey& row);
    void toggleSpeedUp(int queue);
    List m_list;
    std::vector<PlayerInfo> m_players;
    uint64_t m_leader = 0;
    std::set<RowKey> m_opened;
    int m_speedUpQueue = 0;   // of the own march whose items are shown
    DelayCallerPtr m_arrival; // of the next one
};
