/*
 * Flies battle effects along an arc or plays them in place, and keeps ended ones for the next use.
 * getFreeBullet() marks a node as used, and PlayBallist() or Play() then starts it. Both end in
 * Stop(), which clears the mark and takes the node out of the scene, while the pool's reference
 * keeps it alive. The same curve serves a whole node and a single part of one.
 */
#include "UI/Battle/BallisticNode.h"

#include "Config/Model.h"
#include "Render/RenderMgr.h"

#include <cmath>
#include <numbers>
#include <optional>

static constexpr float kPi = std::numbers::pi_v<float>;

// What the arc bends towards: upwards, and to the side where it is steep.
static Vec2 findBend(Vec2 from, Vec2 to, float height)
{
    // Flights between 50 and 90 degrees, and their mirror between -130 and -90, count as steep.
    constexpr float kSteep = 40 * kPi / 180, kUpright = 0.01f;
    const Vec2 middle = (from + to) * 0.5f;
    const float angle = std::atan2(to.y - from.y, to.x - from.x);
    // These are the sizes of a step of length height at right angles to the flight; the cases
    // below choose its signs. A level flight to the right gives {0, height}, straight up from the
    // middle.
    const Vec2 way{std::abs(std::sin(angle)) * height, std::abs(std::cos(angle)) * height};
    if (angle > kPi / 2 || (angle > -kPi / 2 && angle < 0)) return middle + way; // it falls to the right
    // Straight up or down has no upper side, so the arc bends to the right at half the way.
    if (std::abs(from.x - to.x) < kUpright)
        return {from.x + height, std::min(from.y, to.y) + from.distance(to) / 2};
    const bool isSteep = angle > kPi / 2 - kSteep || (angle <= -kPi / 2 && angle > -kPi / 2 - kSteep);
    // At 60 degrees and a height of 100 the bend lies 86.6 to the right of the middle and 50 below
    // it; at 30 degrees it lies 50 to the left and 86.6 above.
    return isSteep ? middle + Vec2{way.x, -way.y} : middle + Vec2{-way.x, way.y};
}

static Vec2 placeOnArc(Vec2 from, Vec2 to, float height, float share)
{
    // A cubic Bezier curve with both control points at the bend. The weights add up to 1; halfway
    // they are 0.125, 0.75 and 0.125, so the arc reaches three quarters of the height.
    const float rest = 1 - share;
    return from * (rest * rest * rest) + findBend(from, to, height) * (3 * rest * share) +
        to * (share * share * share);
}

act::Interval FlyAction::create(float seconds, Vec2 target, float height, Turn turn)
{
    return act::custom(
        seconds, [=, start = std::optional<Vec2>(), last = Vec2{}](Node& node, float share) mutable {
            // Taken at the first step, not in create(), so the node may still be placed after the
            // action is made.
            if (!start) start = last = node.getPosition();
            const Vec2 now = placeOnArc(*start, target, height, share);
            node.setPosition(now);
            // Without a move there is no direction, so the rotation stays. A flight to the right
            // has an angle of 0 and turns the upright picture by 90 degrees.
            if (turn == Turn::WithWay && now != last)
                node.setRotation(90 - std::atan2(now.y - last.y, now.x - last.x) * 180 / kPi);
            last = now;
        });
}

act::Interval BulletFlyAction::create(float seconds, Vec2 target, float height, Ref<Node> part)
{
    return act::custom(seconds, [=](Node& node, float share) {
        Mat4 toField; // from where the part lies
        // Gathers the transforms from the part's parent up to and including the node. The part's
        // own is left out, since its position is given within its parent.
        for (const Node* at = part->getParent(); at && at != node.getParent(); at = at->getParent())
            toField = at->getNodeToParent() * toField;
        // The node doesn't move, so its position serves as the start at every step.
        const Vec2 now = placeOnArc(node.getPosition(), target, height, share);
        const Vec3 place = toField.inverted().transform(Vec3{now.x, now.y, 0}); // the node may stand upright
        part->setPosition({place.x, place.y});
        part->setPositionZ(place.z);
    });
}

static constexpr const char* kAnimation = "autoplay";

BallisticNode::BallisticNode(const EffectConfig& config)
    : m_config(config),
      m_effect(IEffect::create(config, nullptr))
{
    RenderMgr::singleton().SetUpNode(*this);
    m_effect->setScale(config.Scale);
    addChild(m_effect);
}

int BallisticNode::GetEffectId() const
{
    return m_config.ID;
}

void BallisticNode::PlayBallist(float seconds, Vec2 target, float height)
{
    setVisible(true);
    m_effect->PlayAnimation(kAnimation, {}, m_config.FrameRate);
    Node* part = m_effect->ui.find(Name<>("EffRootNode"));
    if (part) part->setPosition({}), part->setPositionZ(0); // it lies where it fell the last time
    constexpr float kRate = 0.75f;
    runAction(act::sequence(
        act::easeIn(
            part ? BulletFlyAction::create(seconds, target, height, part)
                 : FlyAction::create(seconds, target, height, FlyAction::Turn::WithWay),
            kRate),
        act::call([this] { Stop(); })));
}

void BallisticNode::Play(float delaySec)
{
    constexpr float kMostSec = 3; // some have no end of their own
    setVisible(false);
    // An earlier flight may have left this node turned.
    setRotation(0);
    // The end of the animation or the time limit stops it, whichever comes first.
    runAction(act::sequence(
        act::delay(delaySec), act::show(), act::call([this] {
            m_effect->PlayAnimation(
                kAnimation, [this] { Stop(); }, m_config.FrameRate);
        }),
        act::delay(kMostSec), act::call([this] { Stop(); })));
}

void BallisticNode::Stop()
{
    m_isUsing = false;
    removeFromParent(); // which ends its actions
}

BattleEffectCache::BattleEffectCache()
{
    constexpr int kStone = 10003, kHit = 10004, kArrowHit = 10005, kBlast = 10006, kDust = 10007;
    static constexpr std::pair<int, int> kUsual[] = {
        {kStone, 30}, {kHit, 200}, {kArrowHit, 100}, {kBlast, 50}, {kDust, 50}};
    // Builds these nodes ahead, so that the usual effects needn't be made in the middle of a
    // battle. An effect without a config is skipped.
    for (const auto& [effect, count] : kUsual)
        if (const auto* config = EffectConfigManager::singleton().getEffectConfig(effect))
            for (int i = 0; i < count; ++i)
                m_pools[effect].push_back(make<BallisticNode>(*config));
}

Ref<BallisticNode> BattleEffectCache::getFreeBullet(int effect)
{
    // An effect met for the first time gets an empty pool here.
    auto& pool = m_pools[effect];
    auto free = std::ranges::find(pool, false, [](const auto& node) { return node->IsUsing(); });
    if (free == pool.end()) {
        const auto* config = EffectConfigManager::singleton().getEffectConfig(effect);
        if (!config) return {};
        // Inserting may move the pool's storage, so the iterator must be taken anew. The pool
        // grows by one and doesn't shrink here.
        free = pool.insert(free, make<BallisticNode>(*config));
    }
    (*free)->SetUsingFlag(true);
    return *free;
}
