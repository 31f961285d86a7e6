/*
 * Marks a spot on the battlefield, either with the picture of what will be placed there or with a
 * circle as wide as the effect reaches. The circle is green or red, depending on whether the spot
 * is allowed.
 */
#include "UI/Battle/BattleHaloCellUi.h"

#include "Engine/Render/Sprite.h"
#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/BattleSkillManager.h"
#include "UI/Battle/BattleView.h"

void BattleHaloCellUi::show(const SBattleMiceDispItemMeta& strategy)
{
    setAnchorPoint({0.5f, 0.5f});
    const int placed = EBattleMiceType_to_E_NMapObj(strategy.type);
    ui.show("m_pPlaceholdNode", placed);
    // A type of 0 places no object, so the range sizes the circle instead.
    if (!placed) return changeHaloRadius(float(strategy.range));
    if (Node* stand = ui.find(Name<>("m_pModelRootNode"))) stand->addChild(makeBattlePicture(placed));
}

void BattleHaloCellUi::showBossSkillArea(float radius)
{
    setAnchorPoint({0.5f, 0.5f});
    ui.hide("m_pPlaceholdNode");
    // The boss's area uses the red circle.
    setPlaceable(false);
    changeHaloRadius(radius);
}

void BattleHaloCellUi::changeHaloRadius(float radius)
{
    // The radius is doubled into a side length; 0 or less keeps the present size.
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
