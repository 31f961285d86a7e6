#pragma once
#include "Logic/League/LeagueSearchManager.h"

// The wars that the league has fought, the newest first. They are asked for as the player scrolls.
class LeagueWarRecords final : public Manager<LeagueWarRecords> {
public:
    static constexpr bool kMadeInOwnFile = false; // it has none
    Signal<> recordsCame;
    void init() { receive(&LeagueWarRecords::onSyncBattleRecord); }
    void OnGameReloaded() override { m_state = {}; }
    const std::vector<SLeagueBattleRecordInfo>& getRecords() const { return m_state.records; }
    void reqRecord()
    {
        if (m_state.pages.mayAsk())
            send(CMSG_QUERY_LEAGUE_BATTLE_RECORD{.pageIndex = uint16_t(m_state.pages.ask())});
    }
    void restart() // there may be newer ones
    {
        m_state = {};
        reqRecord();
    }

private:
    void onSyncBattleRecord(const CMSG_SYNC_LEAGUE_BATTLE_RECORD& m)
    {
        const auto nameOf = [](const SLeagueBattleRecordInfo& war) {
            return std::tie(war.battleTime, war.firstLeagueName, war.secondLeagueName);
        };
        for (const auto& war : m.records) // a page may come twice, or a new war may push it on
            if (std::ranges::find(m_state.records, nameOf(war), nameOf) == m_state.records.end())
                m_state.records.push_back(war);
        m_state.pages.came(m.lastPage || m.records.empty());
        recordsCame();
    }
    struct State {
        std::vector<SLeagueBattleRecordInfo> records;
        Pages pages;
    } m_state;
};
