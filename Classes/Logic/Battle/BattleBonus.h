#pragma once

// What can be raised or lowered in a unit. The first nine are those of scripts.
enum EBattleAbility {
    eBA_Attack = 1,
    eBA_Hp,
    eBA_Defence,
    eBA_AttackSpeed, // the time between two hurts
    eBA_AttackRange,
    eBA_Soldiers,
    eBA_Anger,
    eBA_MoveSpeed,
    eBA_GuardRange,
    eBA_Hurt,
    eBA_HurtTaken, // the hurt that an enemy does to it
};

// Whatever makes a unit stronger or weaker: the player's castle, souls, skills, strategies, scripts.
struct SBattleSkillBonus {
    static constexpr int kUntilDeath = -1;
    EBattleAbility what = eBA_Hurt;
    int value = 0;          // ten-thousandths; below 0: weaker
    int soldierType = 0;    // counts only against these; 0: all
    int uses = kUntilDeath; // hurts that it lasts for
    int look = 0;           // row of the table of battle animations that marks the unit
};
