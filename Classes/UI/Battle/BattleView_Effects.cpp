// What passes: numbers, arrows, effects.
#include "Engine/Core/Random.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Text/Label.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Render/RenderMgr.h"
#include "UI/Battle/BattleTroopInfoUi.h"
#include "UI/Battle/BattleView.h"
#include "UI/Foundation/IEffect.h"

static constexpr int kGround = 1'000, kPanels = 20'000, kNumbers = 30'000; // layers

void BattleView::popNumber(const IBattleAttackableAgent& unit, int64_t soldiers, EBattleFightHurtType type)
{
    const bool isSkill = type != eBFHT_Normal;
    auto number = make<Label>();
    RenderMgr::singleton().SetUpNode(*number);
    const Color red{255, 90, 60}, gold{255, 214, 90};
    number->setStyle({.size = isSkill ? 40 : 24, .color = isSkill ? gold : red, .outline = 2});
    number->setText("-" + std::to_string(soldiers));
    number->setPosition(unit.getAgentPosition() + Vec2{float(randomInt(-30, 30)), 40});
    addChild(number, kNumbers);
    number->runAction(
        act::sequence(act::moveBy(isSkill ? 1.4f : 0.8f, {0, isSkill ? 110.f : 70.f}), act::removeSelf()));
    const auto panel = m_panels.find(unit.getObjectId());
    if (isSkill && panel != m_panels.end()) panel->second->playSkillHurtEffect();
}

void BattleView::shoot(const BattleSoldierAgent& soldier, Vec2 target, float seconds)
{
    const int type = soldier.getTroop().getFightData().soldierType;
    if (type < 4) return;
    auto arrow = make<Sprite>(type == 4 ? "theme/arrow_right.png" : "icons/bomb.png");
    arrow->setScale((type == 4 ? 14 : 24) / std::max(1.f, arrow->getContentSize().h));
    put(*arrow, soldier.getAgentPosition() + Vec2{0, 25});
    addChild(arrow, kPanels - 1);
    arrow->runAction(act::sequence(act::jumpTo(seconds, target + Vec2{0, 20}, 60, 1), act::removeSelf()));
}

void BattleView::addEffect(int id, Vec2 place)
{
    constexpr float kMostSec = 3; // some have no end of their own
    Node& stand = addUpright(place, kPanels - 1);
    IEffect::createFromID(id, &stand);
    stand.runAction(act::sequence(act::delay(kMostSec), act::removeSelf()));
}

void BattleView::showWarning(Vec2 place, float radius, float seconds)
{
    auto circle = make<Sprite>("battle/circle_red.png");
    circle->setScale(2 * radius / std::max(1.f, circle->getContentSize().w));
    circle->setPosition(place);
    addChild(circle, kGround);
    circle->runAction(act::sequence(act::delay(seconds + 0.1f), act::removeSelf()));
    Node& stand = addUpright(place, kNumbers);
    auto number = make<Label>();
    number->setStyle({.size = 44, .color = {255, 90, 60}, .outline = 3});
    stand.addChild(number);
    for (int left = int(std::ceil(seconds)); left > 0; --left)
        stand.runAction(act::sequence(
            act::delay(std::max(0.f, seconds - float(left))),
            act::call([label = number.get(), left] { label->setText(std::to_string(left)); })));
    stand.runAction(act::sequence(act::delay(seconds), act::removeSelf()));
}

void BattleView::dropReward(int effect)
{
    const auto* boss = m_battle.data.getBoss();
    if (!boss) return;
    constexpr float kFar = 520, kSpeed = 170;
    const float angle = float(randomInt(0, 359)) * 3.14159265f / 180;
    Node& stand = addUpright(boss->getAgentPosition(), kNumbers);
    IEffect::createFromID(effect, &stand);
    stand.runAction(act::sequence(
        act::moveBy(kFar / kSpeed, Vec2{std::cos(angle), std::sin(angle)} * kFar), act::removeSelf()));
}
