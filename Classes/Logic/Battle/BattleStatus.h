#pragma once
#include <cstdint>

// What an agent of the battle is about. Operations and trees write the next status; it counts from the agent's next
// step on. S1, S2 and S3: something begins, goes on and ends.

enum EBattleTroopStatus : uint32_t {
    eBTS_Born,
    eBTS_Idle, // waits for the battle to begin
    eBTS_Guard,
    eBTS_MarchRun,
    eBTS_Pursue, // until the enemy is caught
    eBTS_Seek,   // as long as the enemy is near
    eBTS_Attack,
    eBTS_Die_S1,
    eBTS_Die_S2,
    eBTS_Dead,
    eBTS_Hide_S1,
    eBTS_Hide_S2,
    eBTS_Hide_End,
};

enum EBattleSoldierStatus : uint32_t {
    eBSS_Born,
    eBSS_Idle,
    eBSS_FreeRun,
    eBSS_MarchRun,
    eBSS_PrepareAttack, // looks for somebody to hit
    eBSS_Attack,
    eBSS_Die_S1,
    eBSS_Die_S2,
    eBSS_Dead,
    eBSS_Hide_S1,
    eBSS_Hide_S2,
    eBSS_Hide_End,
};

enum EBattleBossStatus : uint32_t {
    eBBS_Born,
    eBBS_Idle,
    eBBS_Guard,
    eBBS_Attack,
    eBBS_Die_S1,
    eBBS_Die_S2,
    eBBS_Die_S3,
    eBBS_Rebirth_S1,
    eBBS_Rebirth_S2,
    eBBS_Rebirth_S3,
    eBBS_Death,
};

// Of soldiers, bosses and buildings that shoot; it changes at once.
enum ESoldierAttackStatus : uint32_t { eSAS_Ready, eSAS_Attacking, eSAS_Cooling, eSAS_SeekAim };
