#include "UI/Battle/BattleView.h"

#include "Engine/Scene/Actions.h"
#include "Engine/Text/Label.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Engine/Widgets/RadialProgress.h"
#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/BuildingAttackAgent.h"
#include "Render/CSoldier.h"
#include "Render/RenderMgr.h"
#include "UI/Battle/BattleTroopInfoUi.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/MapGround.h"

static constexpr int kGround = 1'000, kFigures = 10'000, kPanels = 20'000, kNumbers = 30'000; // layers
static constexpr int kMostSteps = 5; // in a frame; after a hitch the battle goes on where it was
static constexpr Vec2 kPlateAbove{0, 150}, kPlateBelow{0, -100}; // theirs above, ours below: they never meet

BattleView::BattleView(Battle& battle, LetTimePass letTimePass)
    : m_battle(battle),
      m_letTimePass(std::move(letTimePass))
{
    const auto listen = [&](auto& signal, auto function) { m_listening.push_back(signal.connect(function)); };
    listen(battle.hurt, [this](auto& unit, int64_t lost, auto type) { popNumber(unit, lost, type); });
    listen(battle.shot, [this](auto& soldier, Vec2 target, float sec) { shoot(soldier, target, sec); });
    listen(battle.effect, [this](int id, Vec2 place) { addEffect(id, place); });
    listen(battle.rewardDropped, [this](int effect) { dropReward(effect); });
    listen(battle.bossWarned, [this](Vec2 at, float radius, float sec) { showWarning(at, radius, sec); });
    listen(battle.skillFired, [this](int troop) {
        if (const auto panel = m_panels.find(troop); panel != m_panels.end())
            panel->second->playSkillShifaEffect();
    });
}

void BattleView::onEnter()
{
    Node::onEnter();
    scheduleUpdate();
}

void BattleView::update(float seconds)
{
    if (m_letTimePass) {
        m_letTimePass(seconds);
    } else {
        m_owedSec = std::min(m_owedSec + seconds, kMostSteps * Battle::kStepSec);
        for (; m_owedSec >= Battle::kStepSec; m_owedSec -= Battle::kStepSec)
            m_battle.step();
    }
    for (const auto& [id, unit] : m_battle.objects.getAgents()) {
        if (const auto* troop = dynamic_cast<const BattleTroopAgent*>(unit.get()))
            show(*troop);
        else if (const auto* building = dynamic_cast<const BuildingAttackAgent*>(unit.get()))
            show(*building);
        else if (const auto* boss = dynamic_cast<const BattleBossAgent*>(unit.get()))
            show(*boss);
        const auto ice = m_ice.find(id);
        const bool isFrozen = unit->isFrozen() && unit->isValid();
        constexpr int kFrozen = 99062;
        if (isFrozen && ice == m_ice.end())
            IEffect::createFromID(
                kFrozen, (m_ice[id] = &addUpright(unit->getAgentPosition(), kPanels)).get());
        else if (!isFrozen && ice != m_ice.end())
            ice->second->removeFromParent(), m_ice.erase(ice);
        if (const auto mark = m_marks.find(id); mark != m_marks.end()) {
            mark->second->setVisible(unit->isValid());
            mark->second->setPosition(unit->getAgentPosition());
        }
    }
}

Node& BattleView::addUpright(Vec2 place, int layer)
{
    auto node = RenderMgr::singleton().CreateUpNode();
    node->setPosition(place);
    addChild(node, layer);
    return *node;
}

void BattleView::put(Node& node, Vec2 place) const
{
    RenderMgr::singleton().SetUpNode(node);
    node.setPosition(place);
    node.setLocalZOrder(kFigures - int(place.y));
}

// Units

BattleTroopInfoUi& BattleView::getPanel(const BattleTroopAgent& troop)
{
    auto& panel = m_panels[troop.getObjectId()];
    if (panel) return *panel;
    auto made = make<BattleTroopInfoUi>();
    made->load();
    made->setAnchorPoint({0.5f, 0.5f});
    RenderMgr::singleton().SetUpNode(*made);
    made->setScale(1.6f); // to be read from afar
    made->show(troop.getFightData());
    addChild(made, kPanels);
    return *(panel = made.get());
}

void BattleView::show(const BattleTroopAgent& troop)
{
    troop.eachSoldier([&](const BattleSoldierAgent& soldier) { show(soldier, m_figures[&soldier]); });
    const auto& data = troop.getFightData();
    BattleTroopInfoUi& panel = getPanel(troop);
    panel.setVisible(troop.isActive() && troop.isReady());
    panel.setPosition(troop.getAgentPosition() + (troop.isAttacker() ? kPlateBelow : kPlateAbove));
    panel.setSoldierAmount(data.amount, float(data.amount) * 100 / float(std::max<int64_t>(1, data.maximum)));
    panel.setMPPercent(m_battle.skills.getAngerPercent(data.objectId));
    panel.setRestraintVisible(troop.isRestraining());
    if (data.objectId == m_chosen) showWay(troop);
}

void BattleView::show(const BattleSoldierAgent& soldier, Figure& figure)
{
    if (!figure.picture) {
        auto picture = make<CSoldier>(soldier.getModel());
        figure.picture = picture.get();
        addChild(picture);
        picture->setAnimationName("idle");
    }
    CSoldier& picture = *figure.picture;
    picture.setVisible(soldier.isActive());
    put(picture, soldier.getAgentPosition());
    picture.setAngle(std::atan2(soldier.getHeading().y, soldier.getHeading().x));
    const auto& act = soldier.getAct();
    if (std::exchange(figure.act, act.number) != act.number) picture.setAnimationName(act.name);
}

// Gates run to the lower left or right; a fort stands alone.
static std::string pictureOf(const BuildingAttackAgent& building)
{
    if (building.getFightData().kind == eBFD_Trap) return "battle/battle_trap";
    switch (building.getPlace().objType) {
    case 10: return "battle/battle_fort";
    case 12:
    case 22: return "battle/battle_gate";
    case 14: return "battle/battle_gate_left";
    default: return "battle/battle_tower";
    }
}

void BattleView::showProduction(const BuildingAttackAgent& building, Building& look)
{
    for (const auto& production : m_battle.events.getProductions()) {
        if (production.building != building.getObjectId()) continue;
        const bool isShown = production.periodSec > 0 && building.isValid();
        if (isShown && !look.clock) {
            auto clock = make<RadialProgress>("pmrt_new/ui3/battle/battle1_bg12.png");
            clock->setScale(60 / std::max(1.f, clock->getContentSize().w));
            RenderMgr::singleton().SetUpNode(*clock);
            clock->setPosition(building.getAgentPosition() + Vec2{-75, 130});
            look.clock = clock.get();
            addChild(clock, kPanels);
        }
        if (!look.clock) return;
        look.clock->setVisible(isShown);
        if (isShown) look.clock->setPercent(production.elapsedSec * 100 / production.periodSec);
    }
}

void BattleView::show(const BuildingAttackAgent& building)
{
    const auto& data = building.getFightData();
    const bool isTrap = data.kind == eBFD_Trap;
    const auto [found, isNew] = m_buildings.try_emplace(data.objectId);
    Building& look = found->second;
    if (isNew) {
        auto picture = make<Sprite>(pictureOf(building) + ".png");
        look.picture = picture.get();
        picture->setAnchorPoint({0.5f, 0.15f});
        picture->setScale((isTrap ? 90 : 170) / std::max(1.f, picture->getContentSize().h));
        put(*picture, building.getAgentPosition());
        addChild(picture, picture->getLocalZOrder());
        auto bar = make<LoadingBar>(building.isAttacker() ? "theme/bar_green.png" : "theme/bar_red.png");
        look.bar = bar.get();
        bar->setContentSize({90, 14});
        RenderMgr::singleton().SetUpNode(*bar);
        bar->setPosition(building.getAgentPosition() + Vec2{-45, 150});
        addChild(bar, kPanels);
    }
    look.bar->setVisible(building.isValid() && !building.isHidden());
    look.bar->setPercent(float(data.amount) * 100 / float(std::max<int64_t>(1, data.maximum)));
    if (isTrap) look.picture->setVisible(building.isValid());
    showProduction(building, look);
    if (!isTrap && !building.isAlive() && look.shots >= 0) { // once
        look.shots = -1;
        look.picture->setPicture(pictureOf(building) + "_fallen.png");
        addEffect(10006, building.getAgentPosition());
    }
    if (look.shots < 0 || look.shots == building.getShots()) return;
    look.shots = building.getShots();
    if (isTrap || !building.getEnemyAgent()) return;
    auto ball = make<Sprite>("icons/bomb.png");
    ball->setScale(30 / std::max(1.f, ball->getContentSize().h));
    put(*ball, building.getAgentPosition() + Vec2{0, 110});
    addChild(ball, kPanels - 1);
    ball->runAction(act::sequence(
        act::jumpTo(0.5f, building.getEnemyAgent()->getAgentPosition(), 60, 1), act::removeSelf()));
}

void BattleView::show(const BattleBossAgent& boss)
{
    constexpr int kPicture = 99069;
    if (!m_boss.picture) {
        Node& stand = addUpright(boss.getAgentPosition(), kFigures - int(boss.getAgentPosition().y));
        m_boss.picture = IEffect::createFromID(kPicture, &stand, "idle_idle");
    }
    if (!m_boss.picture || std::exchange(m_boss.status, int(boss.getStatus())) == int(boss.getStatus()))
        return;
    const auto play = [&](const char* name) { m_boss.picture->PlayAnimation(name, {}, 1); };
    switch (boss.getStatus()) {
    case eBBS_Attack: return play("attack_idle");
    case eBBS_Die_S2: return play("die");
    case eBBS_Rebirth_S2: return play("relive");
    case eBBS_Guard: return play("idle_idle");
    case eBBS_Death: return m_boss.picture->setVisible(false);
    default: return;
    }
}

// The chosen one, and where he goes

void BattleView::mark(int unit, bool isChosen)
{
    if (const auto old = m_marks.find(unit); old != m_marks.end()) {
        old->second->removeFromParent();
        m_marks.erase(old);
    }
    if (const auto way = m_ways.find(unit); way != m_ways.end()) {
        way->second->removeFromParent();
        m_ways.erase(way);
        m_wayLengths.erase(unit);
    }
    const auto* agent = m_battle.objects.getBattleAttackableAgent(unit);
    if (agent && agent->isAttacker()) m_chosen = isChosen ? unit : 0;
    if (!agent || !isChosen) return;
    auto node = make<Sprite>(agent->isAttacker() ? "battle/circle_green.png" : "battle/circle_red.png");
    constexpr float kWidth = 240;
    const float scale = kWidth / std::max(1.f, node->getContentSize().w);
    node->setScale(scale);
    node->runAction(
        act::repeatForever(act::sequence(act::scaleTo(0.5f, scale * 1.08f), act::scaleTo(0.5f, scale))));
    node->setPosition(agent->getAgentPosition());
    addChild(node, kGround);
    m_marks[unit] = node;
    if (agent->isAttacker()) return;
    constexpr float kShownSec = 1.5f; // an enemy only blinks
    node->runAction(act::sequence(act::delay(kShownSec), act::call([this, unit] { mark(unit, false); })));
}

void BattleView::showWay(const BattleTroopAgent& troop)
{
    const int id = troop.getObjectId();
    const auto& points = troop.getWaypoints();
    if (std::exchange(m_wayLengths[id], points.size()) == points.size() && !points.empty()) return;
    if (const auto old = m_ways.find(id); old != m_ways.end()) {
        old->second->removeFromParent();
        m_ways.erase(old);
    }
    if (points.empty() || !troop.isValid()) return;
    auto way = make<Node>();
    addChild(way, kGround + 1);
    m_ways[id] = way;
    Vec2 from = troop.getAgentPosition();
    constexpr float kBetween = 60;
    for (const Vec2 to : points) {
        const float length = from.distance(to);
        for (float at = kBetween; at < length; at += kBetween) {
            auto dot = make<Sprite>("battle/waypoint.png");
            dot->setScale(18 / std::max(1.f, dot->getContentSize().h));
            dot->setPosition(from + (to - from) * (at / length));
            way->addChild(dot);
        }
        from = to;
    }
    auto flag = make<Sprite>("battle/waypoint_target.png");
    flag->setScale(56 / std::max(1.f, flag->getContentSize().h));
    flag->setAnchorPoint({0.5f, 0});
    flag->setPosition(from);
    RenderMgr::singleton().SetUpNode(*flag);
    way->addChild(flag);
}

int BattleView::findUnit(Vec2 screen) const
{
    int nearest = 0;
    float least = 1;
    const auto& ground = MapGround::singleton();
    for (const auto& [id, unit] : m_battle.objects.getAgents()) {
        if (!unit->isValid() || unit->isHidden()) continue;
        const Vec2 at = ground.toScreen(*this, unit->getAgentPosition());
        const float scale = ground.toScreen(*this, unit->getAgentPosition() + Vec2{100, 0}).x - at.x;
        const bool own = unit->isAttacker();
        const Vec2 middle = at + Vec2{0, own ? -10.f : 45.f} * (scale / 100);
        const Vec2 way = (screen - middle) * (100 / scale); // with the plate
        const float distance = std::max(std::abs(way.x) / 90, std::abs(way.y) / 110);
        if (distance >= least) continue;
        least = distance;
        nearest = id;
    }
    return nearest;
}

void BattleView::pauseFigures(bool paused)
{
    for (const auto& [soldier, figure] : m_figures)
        if (figure.picture) paused ? figure.picture->pauseAction() : figure.picture->resumeAction();
}
