/*
 * Puts the battle screens into the gallery. Some samples build their data on the spot, such as the
 * results; others go through openIn, which first brings LogicBattle into a running stage by
 * playing the server's part with tell. Skirmish needs neither, since it owns a small Battle and
 * draws it, either on plain grass or on a tiled map. The static tables enter samples and script
 * commands before main begins. LogicBattle is shared, so samples of the same battle type reuse the
 * stage that an earlier one began.
 */
#include "Config/Xml/Soldier.h"
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Scene.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/Battle/BattleGrid.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Battle/PVEManager.h"
#include "Render/RenderMgr.h"
#include "Render/TMXTiledMap.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Battle/BattleAimsUi.h"
#include "UI/Battle/BattleMainUI.h"
#include "UI/Battle/BattleResultUi.h"
#include "UI/Battle/BattleScenarioUi.h"
#include "UI/Battle/BattleUseMiceSkillUi.h"
#include "UI/Battle/BattleView.h"
#include "UI/Battle/NewBattleMap.h"
#include "UI/Battle/PVEAttackInfoUI.h"
#include "UI/Battle/PVEDailyReward.h"
#include "UI/Foundation/IUniqueDialog.h"

namespace {

// Two troops and their enemies on a meadow.
class Skirmish final : public Node {
public:
    // Places are given in the node's own coordinates here, with the attackers on the left and the
    // defenders on the right.
    Skirmish() : m_battle(7, m_field)
    {
        setContentSize({768, 1000});
        // Rows lie 96 apart and odd ones are shifted by half a tile of 128, so that the tiles
        // interlock. For a negative odd y the remainder is -1 and the shift goes left; as 64
        // either way is half a tile, the pattern still holds.
        for (int x = -4; x < 5; ++x)
            for (int y = -3; y < 13; ++y) {
                auto grass = make<Sprite>("map/grass.png");
                grass->setPosition({384 + float(x) * 128 + float(y % 2) * 64, float(y) * 96});
                addChild(grass);
            }
        auto& riders = add(1, 1, 2002, 120, {110, 260}, eBPT_Attacker);
        auto& archers = add(2, 2, 4002, 100, {110, 480}, eBPT_Attacker);
        auto& guards = add(11, 3, 1002, 200, {640, 360}, eBPT_Defender);
        add(12, 10, 8001, 90, {660, 640}, eBPT_Defender);
        begin(riders, guards, archers, {620, 620});
    }
    // Takes cells of the grid instead and leaves it to placeOf to find their place on the map. The
    // ground is the map's, so no grass is laid.
    explicit Skirmish(const std::function<Vec2(Vec2 grid)>& placeOf) : m_battle(7, m_grid)
    {
        auto& riders = add(1, 1, 2002, 220, placeOf({36, 24}), eBPT_Attacker);
        auto& archers = add(2, 2, 4002, 200, placeOf({28, 31}), eBPT_Attacker);
        auto& guards = add(11, 3, 1002, 300, placeOf({19, 17}), eBPT_Defender);
        add(12, 10, 8001, 190, placeOf({15, 19}), eBPT_Defender);
        begin(riders, guards, archers, placeOf({16, 20}));
    }

private:
    // Expects the troops to be in the battle already. The AI starts and two steps pass before
    // riders and archers get their orders; the fourth troop gets none. The view comes last, when
    // there is a battle to show.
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
        // The thousands of a soldier's id are its type: 4002 is looked up under type 4. Without a
        // row in the table the troop is still made, from a default cell.
        const auto* known = SoldiersXml::getInstance()->getCellByKey(soldierId / 1000, soldierId);
        const auto row = known ? *known : SoldiersXml::Cell{};
        // The number of soldiers goes in twice, so the troop starts at full strength.
        SBattleFightData data{id,       soldierId, soldierId / 1000, side,           soldiers,
                              soldiers, 0,         float(row.ATK),   float(row.DEF), float(row.HP)};
        data.heroId = hero;
        // A side with the value 0 faces right and the other left, so the two look at each other.
        return m_battle.add<BattleTroopAgent>(
            data, BattleTroopAgent::Start{hero, row.MapModelID, place, {side ? -1.f : 1.f, 0}});
    }
    // Field and grid must stay above m_battle: members are built in the order of their
    // declaration, and the battle is given one of the two in its constructor.
    const OpenField m_field;
    const BattleGrid m_grid{1};
    Battle m_battle;
};

} // namespace

// The same on a real map.
static Node* openBattlefield()
{
    // The ground has to be initialised before its node is created, and the layer be known before
    // places on it can be computed. Without the map file the bare node is returned.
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
    // A tile is two cells of the grid wide, hence the half: cell (36, 24) lies on tile (18, 12).
    const auto placeOf = [&](Vec2 grid) {
        return RenderMgr::convertTileCoordToNodeCoord(layer, grid * 0.5f, 0);
    };
    mapNode->addChild(make<Skirmish>(placeOf), 1);
    // A cell amid the four troops, so that they are in view together.
    const Vec2 middle = placeOf({23, 23});
    // Half the view minus the point moves that point to the middle of the screen.
    scrollView->setOffset(Vec2{view.w / 2, view.h / 2} - middle);
    ground.setGroundZoomScale(1.3f);
    ground.MoveMapToScreenCenter(middle);
    return mapNode;
}

// `open stage 1-1`, `open village 100` and `open world boss` of a script: the real way, from the choice of troops on.
static const ScreenClasses::Open s_stages[] = {
    ScreenClasses::add("stage 1-1", [](const std::any&) { LogicBattle::singleton().preparePEVBattle(1, 1); }),
    ScreenClasses::add("stage 1-4", [](const std::any&) { LogicBattle::singleton().preparePEVBattle(1, 4); }),
    ScreenClasses::add("stage 1-7", [](const std::any&) { LogicBattle::singleton().preparePEVBattle(1, 7); }),
    ScreenClasses::add("stage 2-5", [](const std::any&) { LogicBattle::singleton().preparePEVBattle(2, 5); }),
    ScreenClasses::add("stage 2-7", [](const std::any&) { LogicBattle::singleton().preparePEVBattle(2, 7); }),
    ScreenClasses::add(
        "village 100", [](const std::any&) { LogicBattle::singleton().prepareVillageBattle(100, 0); }),
    ScreenClasses::add(
        "world boss", [](const std::any&) { LogicBattle::singleton().prepareMonsterBossBattle(); }),
};

// A stage as the server would begin it.
static void beginBattle(int type)
{
    LogicBattle& logic = LogicBattle::singleton();
    // A stage of the wanted type is kept, so going from one battle screen to the next does not
    // begin the battle again.
    if (logic.getSetup().type == type && logic.getStage()) return;
    // Has to go before the reset below takes away the battle it shows.
    if (auto* map = NewBattleMap::_getDialog()) map->closeDirectly(); // it shows the battle before
    logic.OnGameReloaded();
    // Answers the question for troops at once with heroes 1 to 3 and 300 soldiers each. It must be
    // connected before the prepare calls below, which ask it.
    const Connection chosen = logic.troopsAsked.connect([](const LogicBattle::Start& start) {
        start({1, 2, 3}, {{1, 300}, {2, 300}, {3, 300}});
    });
    // The manager must exist before the message is told, or nobody would hear it.
    CWorldBossActivityManager::singleton();
    const int64_t now = SSTimer::getServerTime();
    // The round began a minute ago and lasts an hour, so 3540 seconds of it are left.
    tell(CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG{
        .firstRoundStart = now - 60, .eventEndTime = now + 7200, .battleSeconds = 3600, .restSeconds = 600});
    if (type == eBT_Boss)
        logic.prepareMonsterBossBattle();
    else
        logic.preparePEVBattle(1, 4);
    // The answer has to match the choice made above: the same three heroes with 300 soldiers each.
    std::vector<PVEHeroArmyInfo> troops;
    static constexpr int kSoldiers[] = {2002, 4003, 1002};
    for (int hero = 1; hero <= 3; ++hero) {
        auto& troop = troops.emplace_back();
        troop.heroId = hero;
        troop.soldierId = kSoldiers[hero - 1];
        troop.soldierCount = 300;
    }
    // Told after the prepare call, since it is the reply to the challenge; each type of battle has
    // its own.
    if (type == eBT_Boss)
        tell(CMSG_WORLD_BOSS_CHALLENGE_RETURN{.bossId = 1, .heroArmies = troops});
    else
        tell(CMSG_PVE_CHALLENGE_RETURN{.troops = troops});
}

static SBattleResult resultOf(bool victory)
{
    using Task = SSBattleTaskMeta;
    // A victory fulfils two of the three tasks, which agrees with its 2 stars; the last one fails
    // in both results. A defeat fulfils none.
    return {
        .type = eBT_Pve,
        .victory = victory,
        .stars = victory ? 2 : 0,
        .rewards = {{10001, 4}, {10101, 4}},
        .tasks = {
            {Task::Victory, {11, 0}, "w_pve_1_1_d", victory},
            {Task::Star, {2, 120'000}, "w_pve_1_1_b", victory},
            {Task::Star, {10, 5000}, "w_pve_1_1_c", false}}};
}

template <class Screen>
static Node* openIn(int type, const typename Screen::OpenData& data = {})
{
    // Comes before the screen is opened, because the screen reads the running stage.
    beginBattle(type);
    return showUniqueDialog<Screen>(data);
}

static const Samples s_battle({
    {"campaign", [] { return showUniqueDialog<PVEMainUI>(); }},
    {"campaign star box",
     [] {
         tell(CMSG_SYNC_PVE_CHAPTER_INFO{.chapters = {{1, {{1, 3}, {2, 2}}}}});
         return showUniqueDialog<PVEDailyReward>();
     }},
    {"campaign stage",
     [] {
         // The same stage that beginBattle prepares.
         return showUniqueDialog<PVEAttackInfoUI>({1, 4});
     }},
    {"battle main", [] { return openIn<BattleMainUI>(eBT_Pve); }},
    {"battle boss main", [] { return openIn<BattleMainUI>(eBT_Boss); }},
    {"battle aims", [] { return openIn<BattleAimsUi>(eBT_Pve); }},
    {"battle aims at first", [] { return openIn<BattleAimsUi>(eBT_Pve, BattleAims::Introduced); }},
    {"battle strategies", [] { return openIn<BattleUseMiceSkillUi>(eBT_Pve); }},
    {"battle story", [] { return openIn<BattleScenarioUi>(eBT_Pve, 2); }},
    {"battle story with an arrival", [] { return openIn<BattleScenarioUi>(eBT_Pve, 1); }},
    {"battle won", [] { return showUniqueDialog<BattleResultUi>(resultOf(true)); }},
    {"battle lost", [] { return showUniqueDialog<BattleResultUi>(resultOf(false)); }},
    {"battle boss result",
     [] {
         // Filled in by hand, so no boss battle has to be running.
         return showUniqueDialog<BattleBossResultUi>(
             {.type = eBT_Boss, .rewards = {{10009, 1}}, .drops = {8123, 8124}, .damage = 1'234'567});
     }},
    {"battle power up", [] { return showUniqueDialog<BattlePowerUpTipBox>(2); }},
    widgetSample(
        "skirmish",
        [](Node& holder) {
            auto skirmish = make<Skirmish>();
            // Half of the 768 by 1000 content, negated: it centres the meadow on the holder's
            // origin.
            skirmish->setPosition({-384, -500});
            holder.addChild(skirmish);
        }),
    {"battlefield", openBattlefield, [] { RenderMgr::singleton().clearMap(); }},
});
