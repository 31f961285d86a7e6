#include "UI/Battle/BattleHaloCellUi.h"

#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/BattleSkillManager.h"

void BattleHaloCellUi::show(const SBattleMiceDispItemMeta& strategy)
{
    setAnchorPoint({0.5f, 0.5f});
    ui.show("m_pPlaceholdNode", !IsMiceSkill(strategy.type));
    ui.image("m_pImgUnit", strategy.image);
    changeHaloRadius(float(strategy.range));
}

void BattleHaloCellUi::showBossSkillArea(float radius)
{
    setAnchorPoint({0.5f, 0.5f});
    ui.hide("m_pPlaceholdNode");
    setPlaceable(false);
    changeHaloRadius(radius);
}

void BattleHaloCellUi::changeHaloRadius(float radius)
{
    if (radius > 0) setContentSize({2 * radius, 2 * radius}); // the circle follows
}

void BattleHaloCellUi::setPlaceable(bool placeable)
{
    if (std::exchange(m_placeable, placeable) == placeable) return;
    ui.image(
        "m_pHaloImg",
        placeable ? "pmrt_new/ui3/battle/battle_circle_green.png"
                  : "pmrt_new/ui3/battle/battle_circle_red.png");
}
