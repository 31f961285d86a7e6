#include "UI/City/CityMovers.h"

#include "Base/SSTimer.h"
#include "Config/Client.h"
#include "Engine/App/View.h"
#include "Engine/Core/Random.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Actions.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Texts/FilledText.h"

#include <cmath>

void CityMovers::init()
{
    const auto& clouds = CClientGlobalConfig::singleton().MoveCloudAction;
    for (size_t kind = 0; kind < clouds.size(); ++kind)
        waitForCloud(kind);
    listen(CBuildingDataManager::singleton().cityChanged, [this] { startWalks(); });
    listen(CBuildingDataManager::singleton().buildingChanged, [this](int) { startWalks(); });
    startWalks();
}

// Clouds

static bool isInView(const Node& node)
{
    const Size size = node.getContentSize(), view = View::singleton().getDesignSize();
    return transformed({0, 0, size.w, size.h}, node.getNodeToWorld()).intersects({0, 0, view.w, view.h});
}

// The rest of the city stands still, and each step draws it all. So they come together with the clocks' seconds, for the
// slow no more often, and for nobody out of view.
static act::Interval strollTo(
    Vec2 from, Vec2 to, float seconds, std::function<void(Node&, int64_t step)> onStep = {})
{
    constexpr float kSlow = 12; // units a second
    const int64_t stepMs = from.distance(to) > kSlow * seconds ? 250 : 1000;
    return act::custom(seconds, [=, last = int64_t(-1)](Node& node, float share) mutable {
        const int64_t step = (SSTimer::getTimeCountSEC() * 1000 + SSTimer::getPartOfSecondMS()) / stepMs;
        if (std::exchange(last, step) != step || share == 1) {
            node.setPosition(from + (to - from) * share);
            if (onStep) onStep(node, step);
        }
        node.setVisible(isInView(node));
    });
}

static float within(const FloatPair& range)
{
    return randomFloat(std::min(range.x, range.y), std::max(range.x, range.y));
}

void CityMovers::waitForCloud(size_t kind)
{
    const auto& cloud = CClientGlobalConfig::singleton().MoveCloudAction[kind];
    m_clouds[kind] = DelayCaller::create([this, kind] {
        makeMovingCloud(CClientGlobalConfig::singleton().MoveCloudAction[kind]);
        waitForCloud(kind);
    });
    const int seconds = randomInt(int(cloud.randStartTime.x), int(cloud.randStartTime.y));
    m_clouds[kind]->start(std::max(1, seconds) * int64_t(1000));
}

void CityMovers::makeMovingCloud(const MoveCloudAc& cloud)
{
    if (cloud.main_city_parent_name.size() != 2 || cloud.pic.empty()) return;
    Node* ends[2];
    for (size_t i = 0; i < 2; ++i)
        if (!(ends[i] = m_ui.reader.FindController(cloud.main_city_parent_name[i]))) return;
    auto picture = make<ImageView>(cloud.pic[size_t(randomInt(0, int(cloud.pic.size()) - 1))]);
    picture->setScale(within({cloud.randScaleMin, cloud.randScaleMax}));
    picture->setOpacity(uint8_t(std::clamp(within(cloud.alpha), 0.f, 255.f)));
    const Vec2 start = ends[0]->getPosition() + Vec2{within(cloud.offsetX), within(cloud.offsetY)};
    picture->setPosition(start);
    picture->runAction(
        act::sequence(strollTo(start, ends[1]->getPosition(), within(cloud.moveTime)), act::removeSelf()));
    ends[0]->getParent()->addChild(picture);
}

// Carriers

CityMovers::Walk CityMovers::planWalk(const std::vector<Vec2>& way, float seconds, float passed)
{
    if (way.empty()) return {};
    Walk walk{way.front()};
    float length = 0;
    for (size_t i = 1; i < way.size(); ++i)
        length += way[i].distance(way[i - 1]);
    if (length < 1 || seconds <= 0 || passed > seconds) return walk;
    const float speed = length / seconds;
    float behind = speed * passed; // what he has walked already
    for (size_t i = 1; i < way.size(); ++i) {
        const float leg = way[i].distance(way[i - 1]);
        if (leg <= behind) {
            behind -= leg;
            continue;
        }
        if (walk.legs.empty()) walk.start = way[i - 1] + (way[i] - way[i - 1]) * (behind / leg);
        walk.legs.push_back({way[i], (leg - behind) / speed});
        behind = 0;
    }
    return walk;
}

static Ref<Node> makeCarrier()
{
    constexpr float kSide = 64;
    auto carrier = make<Sprite>();
    carrier->setPicture("people/carrier_01.png");
    carrier->setAnchorPoint({0.5f, 0});
    carrier->setScale(kSide / std::max(1.f, carrier->getContentSize().w));
    return carrier;
}

static void moveLegs(Node& carrier, int64_t step)
{
    dynamic_cast<Sprite&>(carrier).setPicture(step % 2 ? "people/carrier_02.png" : "people/carrier_01.png");
}

void CityMovers::startWalks()
{
    Node* front = m_ui.reader.FindController("Panel_front");
    if (!front) return;
    int64_t nextSec = 0;
    for (const auto& path : CClientGlobalConfig::singleton().FortressWalkPath) {
        const auto* hold = CBuildingDataManager::singleton().getBuilding(path.buildingIndex);
        const HoldCycle cycle = hold ? CBuildingFortressManager::getCycle(*hold) : HoldCycle();
        Ref<Node>& carrier = m_carriers[path.buildingIndex];
        if (!cycle.allSec) continue;
        nextSec = nextSec ? std::min(nextSec, cycle.leftSec) : cycle.leftSec;
        if (!cycle.drives || (carrier && carrier->getParent())) continue;
        std::vector<Vec2> way;
        for (const std::string& name : path.path)
            if (const Node* point = m_ui.reader.FindController(name)) way.push_back(point->getPosition());
        const Walk walk = planWalk(way, float(cycle.allSec), float(cycle.allSec - cycle.leftSec));
        if (walk.legs.empty()) continue;
        carrier = makeCarrier();
        carrier->setPosition(walk.start);
        std::vector<act::Interval> steps;
        for (Vec2 from = walk.start; const auto& [to, seconds] : walk.legs) {
            steps.push_back(act::callWith([isLeft = to.x < from.x](Node& node) {
                node.setScale(std::abs(node.getScaleX()) * (isLeft ? -1.f : 1.f), node.getScaleY());
            }));
            steps.push_back(strollTo(from, to, seconds, moveLegs));
            from = to;
        }
        steps.push_back(act::call([this] { showTranslateOverTip(); }));
        steps.push_back(act::removeSelf());
        carrier->runAction(act::sequence(std::move(steps)));
        front->addChild(carrier);
    }
    m_nextWalk.reset();
    if (!nextSec) return;
    m_nextWalk = DelayCaller::create([this] { startWalks(); });
    m_nextWalk->start((nextSec + 1) * 1000);
}

void CityMovers::showTranslateOverTip()
{
    constexpr float kShownSec = 3;
    Node* place = m_ui.find(Name<>("node_translate_full_tip"));
    if (!place || !CBuildingFortressManager::singleton().getCapAndReward().isFull) return;
    place->removeAllChildren();
    const auto bubble = makeCell<IBaseUIComponent>("ui/npc_dialog.csb");
    if (!bubble) return;
    growWithText(*bubble, "m_pText", FilledText("translate_over_tip").get());
    bubble->setAnchorPoint({0.5f, 0});
    bubble->runAction(act::sequence(act::delay(kShownSec), act::removeSelf()));
    place->addChild(bubble);
}
