#pragma once
#include "Base/Json.h"

// What a battle's mail says of it. The fields have the names that the server gives them.
struct BattleReport {
    struct Resource {
        int32_t key = 0;
        int64_t value = 0;
        void load(base::JsonReader& json);
    };
    struct BuffInfo {
        uint32_t nBuffID = 0;
        int32_t nValue = 0; // in hundredths of a percent
        void load(base::JsonReader& json);
    };
    struct SideInfo {
        uint32_t server_id = 0;
        std::string name, leguage; // the league
        uint32_t object_type = 0, head = 0;
        int16_t posx = 0, posy = 0;
        int64_t power = 0;
        uint32_t amount = 0, kill = 0, loss = 0, injured = 0, survival = 0, trap_loss = 0;
        int64_t all_power = 0;
        uint64_t player_id = 0;
        std::vector<BuffInfo> buff_list;
        uint32_t portrait = 0;
        void load(const base::JsonReader& json);
    };
    int32_t type = 1; // odd: the player attacked
    std::string detail;
    bool victory = false;
    std::vector<Resource> resource;
    SideInfo attack_side, defend_side;
    bool bResourcesProtection = false, destroy = false;
    int32_t protect = 0;
    int64_t nDieValue = 0;
    uint32_t protect_injured = 0;

    void load(const base::JsonReader& json);
    bool isAttack() const { return type % 2 == 1; }
    const SideInfo& getOwnSide() const { return isAttack() ? attack_side : defend_side; }
    const SideInfo& getOpponent() const { return isAttack() ? defend_side : attack_side; }
};
