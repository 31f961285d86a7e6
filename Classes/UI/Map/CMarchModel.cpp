#include "UI/Map/CMarchModel.h"

#include "Config/Map.h"
#include "Config/Xml/Championship.h"
#include "Engine/Core/Random.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/NoviceMap.h"
#include "Protocol/Map/MarchSpeed.h"
#include "Render/ShaderMgr.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/Effects/MapAttackEffect.h"
#include "UI/Map/MapGround.h"

#include <algorithm>
#include <cmath>
#include <limits>

CMarchModel::CMarchModel() : m_troops(make<MapTroops>())
{
    addChild(m_troops, 1);
}

void CMarchModel::show(const ModelMarchInfo& march)
{
    const auto [from, to] = KingdomMap::singleton().getWay(march);
    const bool goesOn = march.marchId == m_march.marchId && march.source() == m_march.source() &&
        march.destination() == m_march.destination() && march.armies.size() == m_march.armies.size();
    m_march = march;
    if (goesOn) return; // faster or slower at most
    m_from = MapGround::singleton().toNode(from);
    m_to = MapGround::singleton().toNode(to);
    m_isFighting = false;
    showTroops(to - from);
    showBanner();
    scheduleUpdate();
    update(0);
}

static int figureOf(int march) // of scouts, traders and others who are no army; 0: they are one
{
    const auto& figures = CClientMapConfig::singleton();
    const auto* camels =
        march == kMarchCaravan ? COperationActivityManager::singleton().getCamelRow() : nullptr;
    return camels ? figures.getCamelMarchModelID(camels->Art)
                  : figures.getMarchModelID(isCart(march) ? int(kMarchTrade) : march);
}

void CMarchModel::showTroops(Vec2 way)
{
    const int kind = m_march.marchType;
    if (const int figure = figureOf(kind)) {
        m_troops->showFigure(figure, way, "run");
    } else if (!m_march.groups.empty() || isBuildUpAttackMarch(kind) || isBuildUpAttackMarchWithdraw(kind)) {
        m_troops->showRally(way, "run");
    } else {
        MapTroops::Counts troops;
        for (const auto& army : m_march.armies)
            troops[MapTroops::typeOf(army.soldierId)] += army.soldierCount;
        m_troops->show(std::move(troops), way, "run");
    }
    const bool areOut = CGameLogic::singleton().isInTutorial(); // else they leave one after the other
    for (auto& block : m_troops->blocks())
        block.isShown = areOut;
    for (CSoldier* soldier : m_troops->all()) {
        soldier->setVisible(areOut);
        if (!NoviceMap::isEnemy(m_march.marchId)) continue;
        soldier->update(0); // until then it has no picture
        ShaderMgr::singleton().setSwapRBShader(soldier);
    }
}

void CMarchModel::showBanner() // that the league has won
{
    const auto& banners = Championship_bannerXml::singleton();
    const int id = int(m_march.championBannerId);
    const auto* row = id ? banners.getCellByKey(id) : nullptr;
    if (id && !row) row = banners.getCellByIndex(0);
    if (m_banner) m_banner->removeFromParent();
    m_banner = {};
    if (!row || row->EffectID < 1) return;
    m_banner = Ref<Node>(IEffect::createFromID(row->EffectID, this));
    if (!m_banner) return;
    m_banner->setScale(row->MarchScale);
    m_banner->setPosition({0, 20});
}

void CMarchModel::leaveCastle()
{
    constexpr float kFadeSec = 0.5f;
    const float gone = getPosition().distance(m_from);
    for (auto& block : m_troops->blocks()) {
        if (block.isShown || (!m_isFighting && block.behind > gone)) continue;
        block.isShown = true;
        for (CSoldier* soldier : block.soldiers) {
            soldier->setVisible(true);
            soldier->setOpacity(0);
            soldier->runAction(act::fadeIn(kFadeSec));
        }
    }
    showRing();
}

void CMarchModel::update(float)
{
    if (m_isFighting) return;
    const Vec2 at = m_from + (m_to - m_from) * m_march.getShare();
    setPosition(at);
    setLocalZOrder(MapGround::singleton().zOrderAt(at));
    leaveCastle();
}

float CMarchModel::distanceTo(Vec2 screen) const
{
    float nearest = std::numeric_limits<float>::max();
    for (const CSoldier* soldier : m_troops->all())
        if (soldier->isVisible()) {
            const Vec2 middle = soldier->getPosition() + Vec2{0, 25};
            nearest = std::min(nearest, MapGround::singleton().toScreen(*this, middle).distance(screen));
        }
    return nearest;
}

void CMarchModel::setSelected(bool selected)
{
    m_isSelected = selected;
    if (selected && !m_ring) m_ring = Ref<Node>(IEffect::createFromID(kEffectRing, this));
    showRing();
}

void CMarchModel::showRing() // when all have left the castle
{
    if (!m_ring) return;
    m_ring->setVisible(
        m_isSelected && !m_isFighting && std::ranges::all_of(m_troops->blocks(), &MapTroops::Block::isShown));
    m_ring->setPosition(m_troops->getMiddle());
}

// Who can't reach the enemy shoots, again and again.
void CMarchModel::fight(CSoldier& soldier, Vec2 target)
{
    const auto* row = SoldierActXml::singleton().getHeadByKey(soldier.getId());
    if (!row || !row->trajectory) return soldier.setAnimationName("attack", -1);
    soldier.setAnimationName("attack", 1, [this, &soldier, target, trajectory = row->trajectory] {
        shootAt(*this, trajectory, soldier.getPosition(), target);
        fight(soldier, target);
    });
}

static std::vector<Vec2> placesIn(const std::string& file) // in tiles
{
    std::map<int, Vec2> places;
    if (const Ref<Node> layout = loadLayout(file))
        for (const auto& place : layout->getChildren())
            if (const std::string& name = place->getName(); name.starts_with("a_"))
                places[std::atoi(name.c_str() + 2)] = place->getPosition() * 0.01f;
    std::vector<Vec2> inOrder;
    for (const auto& [number, place] : places)
        inOrder.push_back(place);
    return inOrder;
}

static float keepOff(const CSoldier& soldier) // how many tiles farther off those stand who shoot
{
    constexpr int kArrow = 1;
    const auto* row = SoldierActXml::singleton().getHeadByKey(soldier.getId());
    if (!row || !row->trajectory) return 0;
    return float((row->trajectory == kArrow ? 55 : 70) + randomInt(0, 14)) / 100;
}

Vec2 CMarchModel::getSide(bool isBuilding) const
{
    const MapGround& ground = MapGround::singleton();
    Vec2 way = m_from - m_to;
    if (isBuilding) { // nobody stands on its roof, or behind it
        const float angle = std::clamp(std::atan2(-std::abs(way.y), way.x), -2.4f, -0.7f);
        way = {std::cos(angle), std::sin(angle)};
    }
    const Vec2 side = ground.toTile(m_to + way * (1000 / std::max(1.f, way.length()))) - ground.toTile(m_to);
    return side * (1 / std::max(0.01f, side.length()));
}

void CMarchModel::runAttackAction(Vec2 target, const std::string& places, bool isBuilding)
{
    m_isFighting = true;
    leaveCastle();
    const MapGround& ground = MapGround::singleton();
    const Vec2 side = getSide(isBuilding), across{side.y, -side.x}, middle = ground.toTile(target);
    auto place = placesIn(places);
    place.resize(std::max(place.size(), m_troops->blocks().size()));
    for (size_t i = 0; const auto& block : m_troops->blocks()) {
        Vec2 front = place[i++];
        const float off = front.length();
        for (size_t k = 0; k < block.soldiers.size(); ++k) {
            CSoldier& soldier = *block.soldiers[k];
            if (!off) { // there is no room for them
                soldier.setAnimationName("idle", -1);
                continue;
            }
            if (!k) front = front * (1 + keepOff(soldier) / off);
            const Vec2 ahead = front * (-1 / front.length()), own = block.places[k];
            const Vec2 at = front + ahead * own.x + Vec2{-ahead.y, ahead.x} * own.y;
            goAndFight(soldier, ground.toNode(middle - side * at.x + across * at.y) - getPosition(), target);
        }
    }
}

void CMarchModel::goAndFight(CSoldier& soldier, Vec2 spot, Vec2 target)
{
    constexpr float kTilesPerSec = 3;
    const MapGround& ground = MapGround::singleton();
    const Vec2 from = soldier.getPosition(), enemy = target - getPosition();
    const float tiles = ground.toTile(getPosition() + spot).distance(ground.toTile(getPosition() + from));
    soldier.setAngle(std::atan2(spot.y - from.y, spot.x - from.x));
    soldier.runAction(act::sequence(act::moveTo(tiles / kTilesPerSec, spot), act::call([=, this, &soldier] {
                                        soldier.setAngle(std::atan2(enemy.y - spot.y, enemy.x - spot.x));
                                        fight(soldier, enemy);
                                    })));
    soldier.setLocalZOrder(int(-spot.y));
}
