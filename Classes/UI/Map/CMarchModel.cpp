#include "UI/Map/CMarchModel.h"

#include "Config/Map.h"
#include "Config/Xml/Championship.h"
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
    for (auto& block : m_troops->blocks())
        block.isShown = false;
    for (CSoldier* soldier : m_troops->all()) {
        soldier->setVisible(false);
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
    constexpr float kPart = 0.7f, kFadeSec = 0.5f;
    const float gone = getPosition().distance(m_from);
    for (auto& block : m_troops->blocks()) {
        if (block.isShown || (!m_isFighting && block.behind * kPart > gone)) continue;
        block.isShown = true;
        for (CSoldier* soldier : block.soldiers) {
            soldier->setVisible(true);
            soldier->setOpacity(0);
            soldier->runAction(act::fadeIn(kFadeSec));
        }
    }
}

void CMarchModel::update(float)
{
    if (m_isFighting) return;
    const Vec2 at = m_from + (m_to - m_from) * m_march.getShare();
    setPosition(at);
    setLocalZOrder(MapGround::singleton().zOrderAt(at));
    leaveCastle();
}

bool CMarchModel::covers(Vec2 screen) const
{
    constexpr float kReach = 60;
    return MapGround::singleton().toScreen(*this, {0, 25}).distance(screen) < kReach;
}

void CMarchModel::setSelected(bool selected)
{
    if (selected && !m_ring) m_ring = Ref<Node>(IEffect::createFromID(kEffectRing, this));
    if (m_ring) m_ring->setVisible(selected && !m_isFighting);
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

void CMarchModel::runAttackAction(Vec2 target, int side)
{
    m_isFighting = true;
    leaveCastle();
    if (m_ring) m_ring->setVisible(false);
    constexpr float kSec = 0.5f;
    constexpr size_t kRows = 2;
    const bool isBuilding = side > 1; // nobody stands on its roof, or on the name below it
    const float nearest = isBuilding ? 130.f * float(side) : 110, width = isBuilding ? 2.4f : 3.6f;
    const float wayX = m_from.x - m_to.x, wayY = m_from.y - m_to.y;
    const float begin =
        isBuilding ? std::clamp(std::atan2(-std::abs(wayY), wayX), -2.4f, -0.7f) : std::atan2(wayY, wayX);
    const auto soldiers = m_troops->all();
    for (size_t i = 0; i < soldiers.size(); ++i) { // a half circle on the side they came from
        CSoldier* soldier = soldiers[i];
        const float angle =
            begin + (float(i) + 0.5f - float(soldiers.size()) / 2) * width / float(soldiers.size());
        const float radius = nearest + float(i % kRows) * 42;
        const Vec2 spot = target - getPosition() + Vec2{std::cos(angle), std::sin(angle) * 0.7f} * radius;
        soldier->runAction(act::sequence(act::moveTo(kSec, spot), act::call([=, this] {
                                             soldier->setAngle(angle + 3.14159f);
                                             fight(*soldier, target - getPosition());
                                         })));
        soldier->setLocalZOrder(int(-spot.y));
    }
}
