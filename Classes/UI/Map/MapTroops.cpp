#include "UI/Map/MapTroops.h"

#include "Config/Client.h"
#include "Config/Xml/Soldier.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Render/RenderMgr.h"
#include "UI/Map/MapGround.h"

#include <algorithm>
#include <cmath>

void MapTroops::begin(Vec2 way, const char* action)
{
    removeAllChildren();
    m_blocks.clear();
    m_length = 0;
    m_action = action;
    m_ahead = way * (1 / std::max(0.01f, way.length()));
    const MapGround& ground = MapGround::singleton();
    const Vec2 seen = ground.toNode(m_ahead) - ground.toNode({});
    m_angle = std::atan2(seen.y, seen.x);
}

void MapTroops::show(Counts troops, Vec2 way, const char* action)
{
    begin(way, action);
    if (troops.empty()) troops = {{1, 1}, {2, 1}, {4, 1}, {8, 1}};
    for (const auto& [type, count] : troops)
        if (const auto* style = CClientGlobalConfig::singleton().getMarchLineCsbMeta(type, count))
            addBlocks(type, std::max(1, style->row), style->lineCsb);
}

void MapTroops::showRally(Vec2 way, const char* action)
{
    begin(way, action);
    for (const auto& style : CClientGlobalConfig::singleton().getBuildupMarchStyleMeta())
        addBlocks(style.soldierType, style.num, style.lineCsb);
}

void MapTroops::showFigure(int figure, Vec2 way, const char* action)
{
    begin(way, action);
    addBlock(figure, "ui/march_line_0.csb");
}

void MapTroops::addBlocks(int type, int count, const std::string& formation)
{
    const auto* levels = SoldiersXml::singleton().getHeadByKey(type);
    const auto* soldier = levels ? levels->getCellByIndex(0) : nullptr;
    for (int i = 0; soldier && i < count; ++i)
        addBlock(soldier->MapModelID, formation);
}

static constexpr float kGap = 12; // between two blocks

void MapTroops::addBlock(int figure, const std::string& formation)
{
    const Ref<Node> layout = loadLayout(formation);
    if (!layout) return;
    const MapGround& ground = MapGround::singleton();
    const Vec2 origin = ground.toNode({}), aside{-m_ahead.y, m_ahead.x};
    Block& block = m_blocks.emplace_back();
    block.behind = (ground.toNode(m_ahead * (m_length / 100)) - origin).length();
    for (const auto& place : layout->getChildren()) {
        const Vec2 at = place->getPosition() - Vec2{m_length, 0};
        const Vec2 spot = ground.toNode(m_ahead * (at.x / 100) + aside * (at.y / 100)) - origin;
        auto soldier = make<CSoldier>(figure);
        soldier->setPosition(spot);
        soldier->setAngle(m_angle);
        soldier->setRandomStartEnable(true);
        soldier->setAnimationName(m_action, -1);
        soldier->setCascadeOpacity(true);
        RenderMgr::singleton().SetUpNode(*soldier);
        addChild(soldier, int(-spot.y));
        block.soldiers.push_back(soldier.get());
        block.places.push_back(place->getPosition() * 0.01f);
    }
    m_length += layout->getContentSize().w + kGap;
}

Vec2 MapTroops::getMiddle() const
{
    const MapGround& ground = MapGround::singleton();
    return ground.toNode(m_ahead * ((kGap - m_length) / 200)) - ground.toNode({});
}

std::vector<CSoldier*> MapTroops::all() const
{
    std::vector<CSoldier*> all;
    for (const Block& block : m_blocks)
        all.insert(all.end(), block.soldiers.begin(), block.soldiers.end());
    return all;
}
