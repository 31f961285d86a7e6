#pragma once
#include "Base/Json.h"

#include <optional>

// What the server's mails say, but for those of battles. The fields have the names that it gives them.

struct ReportDrop {
    enum Kind { Attribute = 1, Item, Hero };
    uint32_t nType = Item, nItemID = 0, nCount = 0;
    void load(const base::JsonReader& json);
};

struct MonsterBattleReport {
    using DropItem = ReportDrop;
    std::vector<DropItem> first_kill_drop, drop;
    uint32_t server_id = 0, nMonsterID = 0, nMonsterPosX = 0, nMonsterPosY = 0;
    bool bFirstKill = false, bWin = false;
    int64_t battle = 0; // the power of the march
    uint32_t army = 0, loss = 0, injured = 0, survival = 0, ucTimes = 0, nExp = 0, nLordExp = 0;
    void load(const base::JsonReader& json);
};

struct BossBattleReport {
    using DropItem = ReportDrop;
    std::vector<DropItem> drop;
    uint32_t server_id = 0, nID = 0, nPosX = 0, nPosY = 0, nHp = 0; // nID: its level; nHp: what is left
    int64_t battle = 0;
    uint32_t army = 0, loss = 0, injured = 0, survival = 0;
    int64_t nEndTime = 0; // when it comes again
    int32_t nHurt = 0;    // what the march did to it
    void load(const base::JsonReader& json);
};

struct ResourceReport { // what a march brought home
    std::vector<ReportDrop> drop;
    int32_t ucResourceType = 0; // 1: from a building of the league
    int32_t nResourceID = 0;
    uint32_t nValue = 0;
    int32_t serverid = 0, nResourcePosX = 0, nResourcePosY = 0, nExp = 0;
    void load(const base::JsonReader& json);
};

struct CannonBattleReport { // cannons of dominions that shot at marches
    struct BattleCannon {
        uint32_t id = 0;  // of its dominion
        std::string name; // of the league that owns it; empty: none
        uint32_t kill = 0;
        void load(const base::JsonReader& json);
    };
    struct BattlePlayer {
        struct BattleArmy {
            uint32_t hero_id = 0, skilllevel = 0, level = 0, id = 0, injured = 0, loss = 0, alive = 0;
            void load(const base::JsonReader& json);
        };
        uint64_t id = 0;
        std::string name, league;
        uint32_t queue_id = 0;
        std::vector<BattleArmy> armys;
        void load(const base::JsonReader& json);
    };
    std::vector<BattleCannon> vecCannon;
    std::vector<BattlePlayer> vecPlayer;
    void load(const base::JsonReader& json);
};

struct SpyReport {
    enum Kind { Seen = 1, Noticed, Failed };
    enum Place { Dominion = 3, Invaders = 5, LeagueFight, Territory }; // any other: a player's
    struct Target {
        std::string name, league;
        int32_t head = 0, posx = 0, posy = 0, serverid = 0, lv = 0;
        void load(const base::JsonReader& json);
    };
    struct Resource {
        int32_t type = 0;
        int64_t collected_count = 0, uncollected_count = 0;
        void load(const base::JsonReader& json);
    };
    struct Hero {
        int32_t id = 0, slv = 0, lv = 0, armyid = 0, army_amount = 0, max_army_amount = 0, battle_value = 0;
        void load(const base::JsonReader& json);
    };
    struct Count { // of soldiers or traps, or a level
        int32_t id = 0;
        int64_t value = 0;
        void load(const base::JsonReader& json);
    };
    struct Troops { // what stands there. A lookout of a low level sees only about how many
        bool isExact = true;
        int64_t amount = 0;
        std::vector<Hero> heros;
        std::vector<Count> counts;
    };
    struct Supporter {
        int32_t level = 0;
        std::string name;
        std::vector<Hero> heros;
        void load(const base::JsonReader& json);
    };
    struct Invader {
        int32_t id = 0, army_amount = 0, troop_amount = 0;
        std::optional<int32_t> skill_level;
        void load(const base::JsonReader& json);
    };

    int32_t type = 0, detect_type = 0, reason = 0;
    bool success = true; // of one that was noticed
    Target target;
    int32_t alien_type_id = 0, posx = 0, posy = 0; // of invaders
    std::vector<Resource> resource;
    std::optional<Troops> defence, injured, support, traps;
    std::vector<Supporter> supporter;
    std::optional<std::vector<Invader>> invaders;
    int64_t npc_amount = 0;
    std::vector<Count> towers, skill_list, buff_list; // towers: by the kind of their building
    std::optional<int32_t> low_tower_lv_flag;
    std::string fightLeague, fightName; // where a league fights
    void load(const base::JsonReader& json);
};

struct SystemMailBody { // a letter of the game's own; `type` has a row in its table
    int32_t type = 0;
    std::string value; // for the text, separated by commas
    int32_t dominionID = 0, dominion_level = 0;
    std::string slaveHolder, slaveTextID, reward;
    void load(const base::JsonReader& json);
};
