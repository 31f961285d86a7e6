#include "Config/Xml/Soldier.h"
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Scene.h"
#include "Logic/Battle/BattleGrid.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Render/RenderMgr.h"
#include "Render/TMXTiledMap.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Battle/BattleView.h"

namespace {

// Two troops and their enemies on a meadow.
class Skirmish final : public Node {
public:
    Skirmish() : m_battle(7, m_field)
    {
        setContentSize({768, 1000});
        for (int x = -4; x < 5; ++x)
            for (int y = -1; y < 13; ++y) {
                auto grass = make<Sprite>("map/grass.png");
                grass->setPosition({384 + float(x) * 128 + float(y % 2) * 64, float(y) * 96});
                addChild(grass);
            }
        auto& riders = add(1, 1, 2002, 120, {110, 260}, eBPT_Attacker);
        auto& archers = add(2, 2, 4002, 100, {110, 480}, eBPT_Attacker);
        auto& guards = add(11, 3, 1002, 200, {640, 360}, eBPT_Defender);
        add(12, 10, 4001, 90, {660, 640}, eBPT_Defender);
        begin(riders, guards, archers, {620, 620});
    }
    explicit Skirmish(const std::function<Vec2(Vec2 grid)>& placeOf) : m_battle(7, m_grid)
    {
        auto& riders = add(1, 1, 2002, 220, placeOf({36, 24}), eBPT_Attacker);
        auto& archers = add(2, 2, 4002, 200, placeOf({28, 31}), eBPT_Attacker);
        auto& guards = add(11, 3, 1002, 300, placeOf({19, 17}), eBPT_Defender);
        add(12, 10, 4001, 190, placeOf({15, 19}), eBPT_Defender);
        begin(riders, guards, archers, placeOf({16, 20}));
    }

private:
    void begin(BattleTroopAgent& riders, BattleTroopAgent& guards, BattleTroopAgent& archers, Vec2 to)
    {
        m_battle.objects.startAI();
        m_battle.step();
        m_battle.step();
        riders.attackEnemy(guards);
        archers.gotoMapPos(to, true);
        addChild(make<BattleView>(m_battle));
    }
    BattleTroopAgent& add(int id, int hero, int soldierId, int soldiers, Vec2 place, EBattlePlayerType side)
    {
        const auto* known = SoldiersXml::getInstance()->getCellByKey(soldierId / 1000, soldierId);
        const auto row = known ? *known : SoldiersXml::Cell{};
        const SBattleFightData data{id,       soldierId, soldierId / 1000, side,           soldiers,
                                    soldiers, 0,         float(row.ATK),   float(row.DEF), float(row.HP)};
        return m_battle.add<BattleTroopAgent>(
            data, BattleTroopAgent::Start{hero, row.MapModelID, place, {side ? -1.f : 1.f, 0}});
    }
    const OpenField m_field;
    const BattleGrid m_grid{1};
    Battle m_battle;
};

} // namespace

// The same on a real map.
static Node* openBattlefield()
{
    RenderMgr& ground = RenderMgr::singleton();
    Node& scene = *Director::singleton().getScene();
    ground.InitGround({}, -25);
    const Size view = View::singleton().getDesignSize();
    const auto scrollView = make<OffsetScrollView>(view);
    Node* mapNode = ground.CreateGroundNode(scene, scrollView.get(), nullptr);
    const auto map =
        vellow::TMXTiledMap::create("pmrt_new/map/battle.tmx", 1, vellow::TMXTiledMap::Use::Ground);
    if (!map) return mapNode;
    mapNode->addChild(map);
    vellow::TMXLayer* layer = map->getLayers()[0];
    ground.setGroundlayer(layer);
    const auto placeOf = [&](Vec2 grid) {
        return RenderMgr::convertTileCoordToNodeCoord(layer, grid * 0.5f, 0);
    };
    mapNode->addChild(make<Skirmish>(placeOf), 1);
    const Vec2 middle = placeOf({23, 23});
    scrollView->setOffset(Vec2{view.w / 2, view.h / 2} - middle);
    ground.setGroundZoomScale(1.3f);
    ground.MoveMapToScreenCenter(middle);
    return mapNode;
}

static const Samples s_battle({
    widgetSample(
        "skirmish",
        [](Node& holder) {
            auto skirmish = make<Skirmish>();
            skirmish->setPosition({-384, -500});
            holder.addChild(skirmish);
        }),
    {"battlefield", openBattlefield, [] { RenderMgr::singleton().clearMap(); }},
});
