#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

struct SBattleFightData;

std::string getBattleFace(int hero, int icon); // the picture of a troop's hero; icon: in place of his own

// The small plate of a troop: who leads it, how many soldiers are left, and how angry he is.
class BattleTroopInfoUi final : public IBaseUIComponent {
public:
    BattleTroopInfoUi() : IBaseUIComponent("ui/battle_troop_info_panel.csb") {}
    void bindController() override;
    void show(const SBattleFightData& troop);
    void setSoldierAmount(int64_t amount, float hpPercent);
    void setMPPercent(float percent);
    void setRestraintVisible(bool visible);
    void playSkillShifaEffect();
    void playSkillRiestEffect(float delaySec); // a skill aims at it
    void playSkillHurtEffect() { play("m_pSkillEffRootNode_1", 61103); }
    void playDieEffect(); // once

private:
    static constexpr int kPips = 4;
    void play(const char* holder, int effect, const char* text = nullptr); // text: an id
    int64_t m_amount = -1;
    int m_pips = -1;
    bool m_restrains = false, m_isDead = false;
};
