#pragma once
#include "Logic/Mail/BattleReport.h"

// A fight between players, man by man. The fields have the names that the server gives them.
struct SlotsInfo {
    uint16_t unSoulID = 0;
    uint8_t ucLevel = 0;
    void load(base::JsonReader& json);
};
struct BattleArmy { // a hero with his soldiers
    uint32_t hero_id = 0, skilllevel = 0, level = 0, id = 0, kill = 0, loss = 0, injured = 0, survival = 0;
    std::vector<SlotsInfo> vecSlots;
    void load(base::JsonReader& json);
};
struct BattleTower {
    uint32_t id = 0, level = 0, kill = 0;
    void load(base::JsonReader& json);
};
struct BattleOther {
    uint32_t kill = 0, injured = 0, survival = 0;
    void load(const base::JsonReader& json);
};
struct BattlePlayer {
    struct BattleTrap {
        uint32_t id = 0, kill = 0, loss = 0, survival = 0;
        void load(base::JsonReader& json);
    };
    uint64_t id = 0;
    std::string name, league;
    uint32_t queue_id = 0, head = 0, level = 0;
    std::vector<BattleArmy> armys;
    std::vector<BattleTrap> traps;
    std::vector<BattleTower> towers;
    BattleOther other;
    void load(base::JsonReader& json);
};
struct BattleRound {
    std::vector<BattlePlayer> attackers, defenders;
    void load(const base::JsonReader& json);
};
struct BattleDetailReport {
    std::string id;
    int64_t time = 0;
    int32_t type = 1;
    BattleRound summary;
    BattleReport::SideInfo attack_side, defend_side;
    bool parse(const std::string& text); // false: it is none, and nothing has changed
};
