#include "UI/Map/CMarchModel.h"

#include "Config/Client.h"
#include "Config/Xml/Soldier.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Scene/Actions.h"
#include "Render/RenderMgr.h"
#include "UI/Map/Effects/MapAttackEffect.h"
#include "UI/Map/MapGround.h"

#include <algorithm>
#include <cmath>

static constexpr int kLevelsPerType = 1000; // a soldier's id is type x 1000 + level
static constexpr float kGap = 12;           // between blocks, hundredths of a tile

void CMarchModel::show(const ModelMarchInfo& march)
{
    const MapGround& ground = MapGround::singleton();
    m_march = march;
    m_from = ground.toNode(march.source());
    m_to = ground.toNode(march.destination());
    m_isFighting = false;
    removeAllChildren();
    m_soldiers.clear();

    std::map<int, int64_t> troops; // by type
    for (const auto& army : march.armies)
        troops[int(army.soldierId) / kLevelsPerType] += army.soldierCount;
    if (troops.empty()) troops = {{1, 1}, {2, 1}};
    float length = 0;
    for (const auto& [type, count] : troops) {
        const auto* style = CClientGlobalConfig::singleton().getMarchLineCsbMeta(type, count);
        const auto* kind = SoldiersXml::singleton().getHeadByKey(type);
        const auto* soldier = kind ? kind->getCellByIndex(0) : nullptr;
        if (!style || !soldier) continue;
        for (int row = 0; row < std::max(1, style->row); ++row)
            addBlock(style->lineCsb, soldier->MapModelID, length);
    }
    scheduleUpdate();
    update(0);
}

void CMarchModel::addBlock(const std::string& formation, int figure, float& length)
{
    const Ref<Node> layout = loadLayout(formation);
    if (!layout) return;
    const MapGround& ground = MapGround::singleton();
    const Vec2 way = m_march.destination() - m_march.source();
    const Vec2 ahead = way * (1 / std::max(0.01f, way.length())), aside{-ahead.y, ahead.x};
    const Vec2 origin = ground.toNode({});
    const Vec2 walks = m_to - m_from;
    for (const auto& place : layout->getChildren()) {
        const Vec2 at = place->getPosition() - Vec2{length, 0};
        const Vec2 tiles = ahead * (at.x / 100) + aside * (at.y / 100);
        const Vec2 spot = ground.toNode(tiles) - origin;
        auto soldier = make<CSoldier>(figure);
        soldier->setPosition(spot);
        soldier->setAngle(std::atan2(walks.y, walks.x));
        soldier->setRandomStartEnable(true);
        soldier->setAnimationName("run", -1);
        RenderMgr::singleton().SetUpNode(*soldier);
        addChild(soldier, int(-spot.y));
        m_soldiers.push_back(soldier.get());
    }
    length += layout->getContentSize().w + kGap;
}

void CMarchModel::update(float)
{
    if (m_isFighting) return;
    const Vec2 at = m_from + (m_to - m_from) * m_march.getShare();
    setPosition(at);
    setLocalZOrder(MapGround::singleton().zOrderAt(at));
}

bool CMarchModel::covers(Vec2 screen) const
{
    constexpr float kReach = 60;
    return MapGround::singleton().toScreen(*this, {0, 25}).distance(screen) < kReach;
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

void CMarchModel::runAttackAction(Vec2 target)
{
    m_isFighting = true;
    constexpr float kRadius = 110, kSec = 0.5f;
    constexpr size_t kRows = 2;
    const float begin = std::atan2(m_from.y - m_to.y, m_from.x - m_to.x);
    for (size_t i = 0; i < m_soldiers.size(); ++i) { // a half circle on the side they came from
        CSoldier* soldier = m_soldiers[i];
        const float angle =
            begin + (float(i) + 0.5f - float(m_soldiers.size()) / 2) * 3.6f / float(m_soldiers.size());
        const float radius = kRadius + float(i % kRows) * 42;
        const Vec2 spot = target - getPosition() + Vec2{std::cos(angle), std::sin(angle) * 0.7f} * radius;
        soldier->runAction(act::sequence(act::moveTo(kSec, spot), act::call([=, this] {
                                             soldier->setAngle(angle + 3.14159f);
                                             fight(*soldier, target - getPosition());
                                         })));
        soldier->setLocalZOrder(int(-spot.y));
    }
}
