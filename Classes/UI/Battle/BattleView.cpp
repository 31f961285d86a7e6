#include "UI/Battle/BattleView.h"

#include "Engine/Scene/Actions.h"
#include "Engine/Text/Label.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Render/CSoldier.h"
#include "Render/RenderMgr.h"
#include "Render/ShaderMgr.h"

static constexpr int kFigures = 10'000, kPanels = 20'000, kNumbers = 30'000; // layers
static constexpr int kMostSteps = 5; // in a frame; after a hitch the battle goes on where it was

BattleView::BattleView(Battle& battle) : m_battle(battle)
{
    m_listening.push_back(battle.hurt.connect([this](auto& unit, int lost, auto) { popNumber(unit, lost); }));
    m_listening.push_back(battle.shot.connect(
        [this](auto& soldier, Vec2 target, float seconds) { shoot(soldier, target, seconds); }));
}

void BattleView::onEnter()
{
    Node::onEnter();
    scheduleUpdate();
}

void BattleView::update(float seconds)
{
    m_owedSec = std::min(m_owedSec + seconds, kMostSteps * Battle::kStepSec);
    for (; m_owedSec >= Battle::kStepSec; m_owedSec -= Battle::kStepSec)
        m_battle.step();
    for (const auto& [id, unit] : m_battle.objects.getAgents())
        if (const auto* troop = dynamic_cast<const BattleTroopAgent*>(unit.get())) show(*troop);
}

void BattleView::put(Node& node, Vec2 place) const
{
    RenderMgr::singleton().SetUpNode(node);
    node.setPosition(place);
    node.setLocalZOrder(kFigures - int(place.y));
}

void BattleView::show(const BattleTroopAgent& troop)
{
    troop.eachSoldier([&](const BattleSoldierAgent& soldier) { show(soldier, m_figures[&soldier]); });
    auto [found, isNew] = m_panels.try_emplace(troop.getObjectId());
    Panel& panel = found->second;
    if (isNew) panel = addPanel(troop);
    const auto& data = troop.getFightData();
    panel.root->setVisible(troop.isActive());
    panel.root->setPosition(troop.getAgentPosition() + Vec2{0, 110});
    panel.soldiers->setText(std::to_string(data.amount));
    panel.bar->setPercent(float(data.amount) * 100 / float(std::max(1, data.maximum)));
}

void BattleView::show(const BattleSoldierAgent& soldier, Figure& figure)
{
    if (!figure.picture) {
        auto picture = make<CSoldier>(soldier.getModel());
        figure.picture = picture.get();
        addChild(picture);
        picture->setAnimationName("idle");
        picture->update(0); // makes the sprite that the shader goes to
        if (!soldier.getTroop().isAttacker()) ShaderMgr::singleton().setSwapRBShader(picture.get());
    }
    CSoldier& picture = *figure.picture;
    picture.setVisible(soldier.isActive());
    put(picture, soldier.getAgentPosition());
    picture.setAngle(std::atan2(soldier.getHeading().y, soldier.getHeading().x));
    const auto& act = soldier.getAct();
    if (std::exchange(figure.act, act.number) != act.number) picture.setAnimationName(act.name);
}

BattleView::Panel BattleView::addPanel(const BattleTroopAgent& troop)
{
    auto root = RenderMgr::singleton().CreateUpNode();
    auto face = make<Sprite>("people/hero_" + std::to_string(troop.getStart().heroId) + ".png");
    face->setScale(56 / std::max(1.f, face->getContentSize().h));
    face->setPosition({-50, 0});
    auto bar = make<LoadingBar>(troop.isAttacker() ? "theme/bar_green.png" : "theme/bar_red.png");
    bar->setContentSize({90, 16});
    bar->setPosition({28, -12});
    auto soldiers = make<Label>();
    soldiers->setStyle({.size = 22, .outline = 2});
    soldiers->setPosition({28, 10});
    root->addChild(face);
    root->addChild(bar);
    root->addChild(soldiers);
    addChild(root, kPanels);
    return {root.get(), soldiers.get(), bar.get()};
}

void BattleView::popNumber(const IBattleAttackableAgent& unit, int soldiers)
{
    auto number = make<Label>();
    RenderMgr::singleton().SetUpNode(*number);
    number->setStyle({.size = 24, .color = {255, 90, 60}, .outline = 2});
    number->setText("-" + std::to_string(soldiers));
    number->setPosition(unit.getAgentPosition() + Vec2{float(soldiers * 37 % 60 - 30), 40});
    addChild(number, kNumbers);
    number->runAction(act::sequence(act::moveBy(0.8f, {0, 70}), act::removeSelf()));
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
