#pragma once
#include "Base/Json.h"
#include "Logic/CGameLogic.h"
#include "Logic/Manager.h"
#include "Protocol/City/WatchTowerMsg.h"

#include <set>

// A march towards the player, as far as his lookout sees it.
struct MarchOnMeInfo {
    struct Coord {
        int x = 0, y = 0;
        void load(base::JsonReader& json);
    };
    struct MarchHeroInfo {
        int id = 0, level = 0, army_level = 0, army_amount = 0, max_army_amount = 0, battle_value = 0,
            skill_level = 0;
        void load(base::JsonReader& json);
    };
    struct MarchAttacker {
        int64_t nPlayerID = 0, battle_value = 0;
        std::string name, league;
        int head = 0;
        std::vector<MarchHeroInfo> heros;
        void load(base::JsonReader& json);
    };
    struct MarchSponsor {
        std::string name, league;
        int head = 0, level = 0, dominion_id = 0, dominion_official_id = 0;
        int64_t battle_value = 0;
        void load(base::JsonReader& json);
    };
    int64_t id = 0, arrive_time = 0;
    int march_type = -1, nHeroMaxNum = 0;
    Coord coord, coord_target;
    MarchSponsor sponsor;
    std::vector<MarchAttacker> attackers;
    uint32_t serverId = 0;
    bool parse(const std::string& text);
    void nameKnights(int wave); // of an event: only tables know who they are
};

// The marches towards the player, and the log of his wars.
class CWatchTowerManager final : public Manager<CWatchTowerManager>, public IGameLogicListener {
public:
    using MarchInfoKey = std::pair<int64_t, uint16_t>;
    using Marches = std::map<MarchInfoKey, MarchOnMeInfo>;
    Signal<> changed;
    Signal<> warLogCame;
    Signal<> defendHeroNumChanged;

    void init();
    void OnGameReloaded() override { clearTowerInfo(); }
    void onQuickLogin() override; // the server tells them anew
    void clearTowerInfo();
    void forgetMarches(); // his castle goes to another map, and they don't find it

    const Marches& getWatchTowerInfo() const { return m_state.marches; }
    const MarchOnMeInfo* getWatchTowerInfo(const MarchInfoKey& key) const
    {
        return lookUp(m_state.marches, key);
    }
    const MarchOnMeInfo& getLastMarchInfo() const { return m_state.last; } // the one to warn of
    int getHostileCount() const;
    // The player wants no warning, until the next march.
    bool beAttacked() const;
    bool isCloseWatchtowerEffect() const { return m_state.isSilent; }
    void setCloseWatchTowerEffect(bool silent);
    static bool isFriendMarch(int marchType) { return marchType == 4 || marchType == 5; }
    static bool isEffectEnabled(int warning);          // his lookout is high enough for it
    static const char* getMarchTypeTid(int marchType); // null: no warning
    void reqWarLog() const { send(CMSG_FIGHT_RECORD_REQUEST{}); }
    const std::vector<FightRecordInfo>& getWarLog() const { return m_state.warLog; }
    int getDefendHeroNum() const { return m_state.defendHeroNum; }

private:
    void onRevWatchTowerInfo(const CMSG_TOWER_MILITARY_SITUATION& m);
    void onRevWarLogInfo(const CMSG_SYN_FIGHT_RECORD& m);
    void onRevDefendHeroNum(const struct CMSG_SYNC_DEFEND_HERO_NUM& m);
    struct State {
        Marches marches;
        MarchOnMeInfo last;
        std::set<MarchInfoKey> known; // no reason for a second alarm, whatever the server tells again
        bool isSilent = false;
        std::vector<FightRecordInfo> warLog;
        int defendHeroNum = 0;
    } m_state;
};
