#pragma once
#include "Logic/Manager.h"
#include "Protocol/EmperorWarMsg.h"

// The war between kingdoms for the emperor's crown: the offices that it brings, the emperors of the past, and the force
// that the player belongs to.
class CEmperorWarActivityManager final : public Manager<CEmperorWarActivityManager> {
public:
    static constexpr unsigned kEmperor = 1; // an office
    enum Rank : unsigned { kMember = 0, kR4 = 16, kR5 = 32 };
    Signal<> officesChanged, historyCame, appointmentAnswered;
    Signal<> forceChanged;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    // Offices: of whole kingdoms, and of single players
    const WorldBattleServerOfficial* GetServerOfficial(unsigned office) const;
    const WorldBattleServerOfficial* GetServerOfficialByServerID(unsigned server) const; // null: it has no title
    const WorldBattlePlayerOfficial* GetPlayerOfficial(unsigned office) const;
    unsigned GetEmperorServerID() const; // 0: there is none
    unsigned GetPlayerOfficialID() const { return m_state.ownOffice; }
    const std::vector<WorldBattle_History_Data>& GetHistoryEmperorRecord() const { return m_state.history; }
    void requestWorldBattleCountry() const { send(CMSG_WORLD_BATTLE_SERVER_OFFICIAL_REQUEST{}); }
    void requestWorldBattleJob() const { send(CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_REQUEST{}); }
    void requestWorldBattleHistoryEmperorRecord();
    void requestWorldBattleCountrySet(unsigned office, unsigned server) const; // 0: it loses it
    void requestWorldBattleJobSet(unsigned office, uint64_t player) const;

    // The player's force
    std::vector<SForceMemberInfo> GetForceMembers()
        const; // who leads it first, then who is at war, then the strongest
    const SWorldBattleGroupSimpInfo& GetSelfWorldBattleGroupSimpInfo() const { return m_state.group; }
    int64_t GetLastForcePowerNextUpdateTime() const { return m_state.nextUpdate; } // 0: unknown
    static bool isAtWar(const SForceMemberInfo& member) { return member.warStateA || member.warStateB; }
    bool IsR5(uint64_t player) const;
    bool IsR4Full() const;
    void requestWorldBattleForceMember() const;
    void requestSetAuthority(uint64_t player, Rank rank) const;

private:
    void onSystemInfo(const CMSG_WORLD_BATTLEFIELD_SYS_INFO& m)
    {
        m_state.ownOffice = m.playerOfficialId;
        officesChanged();
    }
    void onServerOffices(const CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN& m);
    void onPlayerOffices(const CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN& m);
    void onServerAppointed(const CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN& m);
    void onPlayerAppointed(const CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RETURN& m);
    void onHistory(const CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN& m);
    void onForce(const CMSG_SYNC_FORCE_POWER_INFO_RETURN& m);
    void onRank(const CMSG_WORLD_BATTLE_SET_POWER_RETURN& m);
    void onJoined(const CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN& m);
    struct State {
        std::vector<WorldBattleServerOfficial> serverOffices;
        std::vector<WorldBattlePlayerOfficial> playerOffices;
        std::vector<WorldBattle_History_Data> history;
        std::vector<SForceMemberInfo> members;
        SWorldBattleGroupSimpInfo group;
        int64_t nextUpdate = 0;
        unsigned ownOffice = 0;
    } m_state;
};
