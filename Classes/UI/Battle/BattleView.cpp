#include "UI/Battle/BattleView.h"

#include "Config/Battle.h"
#include "Config/Model.h"
#include "Config/Xml/Battle.h"
#include "Config/Xml/GridMap.h"
#include "Engine/Core/Random.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Scene/PauseAll.h"
#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/BuildingAttackAgent.h"
#include "Render/CSoldier.h"
#include "Render/RenderMgr.h"
#include "Render/ShaderMgr.h"
#include "UI/Battle/BattleBossKillCDUi.h"
#include "UI/Battle/BattleBuildingInfoUi.h"
#include "UI/Battle/BattleHaloCellUi.h"
#include "UI/Battle/BattleTroopInfoUi.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/MapGround.h"

static constexpr int kMostSteps = 5; // in a frame; after a hitch the battle goes on where it was
static constexpr Vec2 kPlateAbove{0, 150}, kPlateBelow{0, -135}; // theirs above, ours below: they never meet

BattleView::BattleView(Battle& battle, LetTimePass letTimePass)
    : m_battle(battle),
      m_letTimePass(std::move(letTimePass)),
      m_passing(make<Node>())
{
    addChild(m_passing, kPanels + 1);
    const auto listen = [&](auto& signal, auto function) { m_listening.push_back(signal.connect(function)); };
    listen(battle.hurt, [this](auto& unit, int64_t lost, auto type) {
        Hurt& hurt = m_hurts[unit.getObjectId()];
        hurt.soldiers += lost;
        hurt.type = std::max(hurt.type, type);
    });
    listen(battle.shot, [this](auto& soldier) { shoot(soldier); });
    listen(battle.effect, [this](int id, Vec2 place) { addEffect(id, place); });
    listen(battle.rewardDropped, [this](int effect) { dropReward(effect); });
    listen(battle.bossWarned, [this](Vec2 at, float radius, float sec) { showWarning(at, radius, sec); });
    listen(battle.skillFired, [this](int troop) { playSkill(troop); });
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
        showLooks(*unit);
        if (Hurt& hurt = m_hurts[id]; hurt.soldiers && m_battle.getElapsedSec() >= hurt.nextSec)
            popNumber(*unit, hurt);
        if (const auto mark = m_marks.find(id); mark != m_marks.end()) {
            const auto* troop = dynamic_cast<const BattleTroopAgent*>(unit.get());
            const bool fights = troop && !troop->isAttacker() && troop->isAttacking(); // he sees that anyway
            mark->second->setVisible(unit->isValid() && !fights);
            mark->second->setPosition(unit->getAgentPosition());
        }
    }
    updateWarning();
    pushPanelsApart();
}

// Troops that stand close to each other keep readable plates: those of one side lie on one height.
void BattleView::pushPanelsApart()
{
    std::vector<BattleTroopInfoUi*> shown;
    for (const auto& [id, panel] : m_panels)
        if (panel->isVisible()) shown.push_back(panel);
    std::ranges::stable_sort(shown, {}, [](auto* panel) { return panel->getPosition().x; });
    for (size_t i = 0; i < shown.size(); ++i)
        for (size_t j = i + 1; j < shown.size(); ++j) {
            const Vec2 way = shown[j]->getPosition() - shown[i]->getPosition();
            const float scale = shown[i]->getScaleX();
            const Size size = shown[i]->getContentSize();
            const float over = size.w * scale - way.x;
            if (over <= 0 || std::abs(way.y) >= size.h * scale) continue;
            shown[i]->setPosition(shown[i]->getPosition() - Vec2{over / 2, 0});
            shown[j]->setPosition(shown[j]->getPosition() + Vec2{over / 2, 0});
        }
}

// The marks of skills that a unit suffers from, of the table of battle animations: on each soldier of a troop. Ice is
// one for all of them.
void BattleView::showLooks(const IBattleAttackableAgent& unit)
{
    std::set<SkillMark> wanted;
    if (unit.isValid()) {
        const auto* troop = dynamic_cast<const BattleTroopAgent*>(&unit);
        if (unit.isFrozen()) wanted.emplace(Battle_animationXml::kFrozen, &unit);
        for (const auto& bonus : unit.getBonuses()) {
            if (!bonus.look) continue;
            if (!troop || bonus.look == Battle_animationXml::kFrozen) {
                wanted.emplace(bonus.look, &unit);
                continue;
            }
            troop->eachSoldier([&](const BattleSoldierAgent& soldier) {
                if (soldier.isValid()) wanted.emplace(bonus.look, &soldier);
            });
        }
    }
    auto& shown = m_looks[unit.getObjectId()];
    std::erase_if(shown, [&](auto& look) {
        if (wanted.contains(look.first)) return false;
        look.second->removeFromParent();
        return true;
    });
    for (const SkillMark& look : wanted) {
        const auto* row = Battle_animationXml::singleton().getCellByKey(look.first);
        if (!row) continue;
        const Vec2 place =
            look.second->getAgentPosition() + Vec2{float(row->effect1_P.x), float(row->effect1_P.y)};
        auto& mark = shown[look];
        if (!mark) IEffect::createFromID(row->effect1, (mark = &addUpright(place, kPanels - 1)).get());
        mark->setPosition(place);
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
    made->setScale(BattleTroopFacadeConfig::singleton().Params.troop_infoui_scale);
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
    if (!troop.isAlive()) panel.playDieEffect();
    if (data.objectId == m_chosen) showWay(troop), showAim(troop);
}

bool BattleView::standsStill(const IBattleAttackableAgent& unit, const IBattleHitAgent& figure) const
{
    return m_isStill || (unit.isFrozen() && figure.isAlive()); // who dies in the ice falls
}

static float scaleOf(const IBattleAttackableAgent& unit) // of its figures
{
    const auto& config = BattleTroopFacadeConfig::singleton();
    const auto* row = config.getBattleTroopMovingAndAttackAttribs(unit.getFightData().soldierType);
    return row ? row->scale : 1;
}

void BattleView::show(const BattleSoldierAgent& soldier, Figure& figure)
{
    if (!figure.picture) {
        auto picture = make<CSoldier>(soldier.getModel());
        picture->setAdjustDelayPerUnit(float(randomInt(-2, 2)) * 0.01f); // they don't move in step
        picture->setScale(scaleOf(soldier.getTroop()));
        figure.picture = picture.get();
        addChild(picture);
        picture->setAnimationName("idle");
        if (soldier.getTroop().getStart().isRecoloured) {
            picture->update(0); // until then it has no picture
            ShaderMgr::singleton().setSwapRBShader(picture.get());
        }
    }
    CSoldier& picture = *figure.picture;
    picture.setVisible(soldier.isActive() && soldier.getTroop().isActive());
    put(picture, soldier.getAgentPosition());
    const bool isStill = figure.act >= 0 && standsStill(soldier.getTroop(), soldier);
    if (isStill != picture.isPauseAction()) isStill ? picture.pauseAction() : picture.resumeAction();
    if (isStill) return;
    picture.setAngle(std::atan2(soldier.getHeading().y, soldier.getHeading().x));
    const auto& act = soldier.getAct();
    if (std::exchange(figure.act, act.number) != act.number) picture.setAnimationName(act.name);
}

static const SceneModelInfo* modelOf(int objType) // null: it shows nothing
{
    const auto* row = NewMapModelXml::singleton().getCellByKey(objType);
    return row ? CModelConfig::singleton().getBattleInfo(row->ModeId) : nullptr;
}

// What is left of it: a gate has a broken one behind it in the table, of others gate.png leaves gate_fallen.png.
static std::string ruinOf(const BuildingAttackAgent& building)
{
    const int kind = building.getPlace().objType;
    if (kind == 12 || kind == 14 || kind == 22) {
        const auto* broken = modelOf(kind + 1);
        return broken ? broken->ImageFile : "";
    }
    const auto* model = modelOf(kind);
    if (!model) return "";
    std::string ruin = model->ImageFile;
    ruin.insert(std::min(ruin.rfind('.'), ruin.size()), "_fallen");
    return SheetCache::singleton().getPicture(ruin) ? ruin : model->ImageFile;
}

static Vec2 placeOf(const FloatPair& place)
{
    return {place.x, place.y};
}

Ref<Sprite> makeBattlePicture(int objType)
{
    const auto* row = NewMapModelXml::singleton().getCellByKey(objType);
    const auto* model = modelOf(objType);
    const float height = row && row->gridSize.width > 1 ? 170 : 90;
    auto picture = model ? make<Sprite>(model->ImageFile) : make<Sprite>();
    picture->setAnchorPoint({0.5f, 0.15f});
    if (model) picture->setScale(height * model->Scale / std::max(1.f, picture->getContentSize().h));
    if (row) picture->setPosition(placeOf(row->modePos));
    RenderMgr::singleton().SetUpNode(*picture);
    return picture;
}

Sprite& BattleView::addPicture(int objType, Vec2 place)
{
    const auto picture = makeBattlePicture(objType);
    put(*picture, place + picture->getPosition());
    addChild(picture, picture->getLocalZOrder());
    return *picture;
}

void BattleView::addObject(int objType, Vec2 place)
{
    addPicture(objType, place);
}

void BattleView::showProduction(const BuildingAttackAgent& building, BattleBuildingInfoUi& plate) const
{
    for (const auto& production : m_battle.events.getProductions()) {
        if (production.building != building.getObjectId()) continue;
        if (production.periodSec > 0 && building.isValid())
            plate.showProduction(production.elapsedSec * 100 / production.periodSec);
        else
            plate.hideProduction();
    }
}

void BattleView::show(const BuildingAttackAgent& building)
{
    const auto& data = building.getFightData();
    const bool isTrap = data.kind == eBFD_Trap;
    const auto [found, isNew] = m_buildings.try_emplace(data.objectId);
    Building& look = found->second;
    if (isNew) {
        const int objType = building.getPlace().objType;
        const auto* row = NewMapModelXml::singleton().getCellByKey(objType);
        look.picture = &addPicture(objType, building.getAgentPosition());
        auto plate = make<BattleBuildingInfoUi>();
        look.plate = plate.get();
        plate->load();
        plate->setAnchorPoint({0.5f, 0.5f});
        RenderMgr::singleton().SetUpNode(*plate);
        plate->setScale(BattleTroopFacadeConfig::singleton().Params.building_infoui_scale);
        plate->setPosition(building.getAgentPosition() + (row ? placeOf(row->hpPos) : kPlateAbove));
        addChild(plate, kPanels);
    }
    look.plate->setVisible(building.isValid() && !building.isHidden());
    look.plate->show(building);
    if (isTrap) look.picture->setVisible(building.isValid());
    showProduction(building, *look.plate);
    if (!isTrap && !building.isAlive() && look.shots >= 0) { // once
        look.shots = -1;
        look.picture->setPicture(ruinOf(building));
        constexpr int kBlast = 10006, kFire = 99061;
        addEffect(kBlast, building.getAgentPosition());
        IEffect::createFromID(
            kFire,
            &addUpright(building.getAgentPosition() + Vec2{0, 40}, look.picture->getLocalZOrder() + 1));
    }
    if (look.shots < 0 || look.shots == building.getShots()) return;
    look.shots = building.getShots();
    if (!isTrap) shoot(building);
}

void BattleView::show(const BattleBossAgent& boss)
{
    if (!m_boss.picture) {
        Node& stand = addUpright(boss.getAgentPosition(), kFigures - int(boss.getAgentPosition().y));
        m_boss.picture = IEffect::createFromID(boss.getNature().picture, &stand, boss.getAct().name);
        if (m_boss.picture) m_boss.picture->setScale(m_boss.picture->getScaleX() * scaleOf(boss));
    }
    if (!m_boss.picture) return;
    m_boss.picture->setVisible(boss.isActive());
    const bool isStill = m_boss.act >= 0 && standsStill(boss, boss);
    if (std::exchange(m_boss.isStill, isStill) != isStill) pauseAll(*m_boss.picture, isStill);
    if (isStill) return;
    const auto& act = boss.getAct();
    if (std::exchange(m_boss.act, act.number) != act.number) m_boss.picture->PlayAnimation(act.name, {}, 1);
}

// The chosen one, and where he goes

void BattleView::mark(int unit, bool isChosen)
{
    if (const auto old = m_marks.find(unit); old != m_marks.end()) {
        old->second->removeFromParent();
        m_marks.erase(old);
    }
    const auto* agent = m_battle.objects.getBattleAttackableAgent(unit);
    if (agent && agent->isAttacker()) {
        m_chosen = isChosen ? unit : 0;
        clearWay();
    }
    if (m_aim && !m_chosen) m_aim->setVisible(false);
    if (!agent || !isChosen) return;
    constexpr int kOwn = 61101, kEnemy = 61104;
    constexpr float kScale = 1.6f; // as wide as a troop
    auto node = make<Node>();
    node->setScale(kScale);
    IEffect::createFromID(agent->isAttacker() ? kOwn : kEnemy, node.get());
    node->setPosition(agent->getAgentPosition());
    addChild(node, kGround);
    m_marks[unit] = node;
    if (agent->isAttacker()) return;
    constexpr int kBlink = 61106;
    constexpr float kShownSec = 1.5f; // an enemy only blinks
    addEffect(kBlink, agent->getAgentPosition());
    node->runAction(act::sequence(act::delay(kShownSec), act::call([this, unit] { mark(unit, false); })));
}

void BattleView::showAim(const BattleTroopAgent& troop)
{
    const auto* enemy = dynamic_cast<const IBattleAttackableAgent*>(troop.getEnemyAgent());
    const bool isAimed = enemy && enemy->isValid() && troop.isValid() &&
        dot(enemy->getAgentPosition() - troop.getAgentPosition(), troop.getHeading()) > 0; // not behind it
    constexpr int kAim = 61105;
    if (isAimed && !m_aim) {
        m_aim = &addUpright(enemy->getAgentPosition(), kPanels - 1);
        IEffect::createFromID(kAim, m_aim.get());
    }
    if (!m_aim) return;
    m_aim->setVisible(isAimed);
    if (isAimed) m_aim->setPosition(enemy->getAgentPosition());
}

void BattleView::clearWay()
{
    if (m_way.line) m_way.line->removeFromParent();
    m_way = {};
}

void BattleView::showWay(const BattleTroopAgent& troop)
{
    const auto& points = troop.getWaypoints();
    const auto* enemy = troop.getEnemyAgent();
    if (points.empty() || !troop.isValid()) return clearWay();
    if (m_way.line && m_way.points == points && m_way.enemy == enemy) return;
    clearWay();
    m_way = {make<Node>(), points, enemy};
    addChild(m_way.line, kGround + 1);
    Vec2 from = troop.getAgentPosition();
    constexpr float kBetween = 60;
    const float speed = BattleTroopFacadeConfig::singleton().Params.waypointLineSpeed;
    for (const Vec2 to : points) {
        const float length = from.distance(to);
        for (float at = kBetween; at < length; at += kBetween) {
            auto dot = make<Sprite>("battle/waypoint.png");
            dot->setScale(18 / std::max(1.f, dot->getContentSize().h));
            const Vec2 place = from + (to - from) * (at / length), step = (to - from) * (kBetween / length);
            dot->setPosition(place);
            if (speed > 0 && at + kBetween < length) // to the place of the next one, again and again
                dot->runAction(act::repeatForever(act::custom(kBetween / speed, [=](Node& dot, float share) {
                    dot.setPosition(place + step * share);
                })));
            m_way.line->addChild(dot);
        }
        from = to;
    }
    if (enemy) return; // who is aimed at has a mark of his own
    auto flag = make<Sprite>("battle/waypoint_target.png");
    flag->setScale(56 / std::max(1.f, flag->getContentSize().h));
    flag->setAnchorPoint({0.5f, 0});
    flag->setPosition(from);
    RenderMgr::singleton().SetUpNode(*flag);
    m_way.line->addChild(flag);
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
        const Vec2 plate = ground.toScreen(
            *this, unit->getAgentPosition() + (unit->isAttacker() ? kPlateBelow : kPlateAbove));
        const Vec2 way = (screen - (at + plate) * 0.5f) * (100 / scale);
        Size reach{90, std::abs(plate.y - at.y) / 2 * (100 / scale) + 60};
        if (const auto* boss = dynamic_cast<const BattleBossAgent*>(unit.get())) {
            const Size size = boss->getNature().size;
            reach = {std::max(reach.w, size.w / 2), std::max(reach.h, size.h / 2)};
        }
        const float distance = std::max(std::abs(way.x) / reach.w, std::abs(way.y) / reach.h);
        if (distance >= least) continue;
        least = distance;
        nearest = id;
    }
    return nearest;
}

void BattleView::pauseFigures(bool paused)
{
    m_isStill = paused;
    pauseAll(*m_passing, paused);
}
