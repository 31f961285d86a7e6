#include "UI/Foundation/Flight.h"

#include "Config/Client.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/UIManager.h"

Vec2 middleIn(const Node& layer, const Node& node)
{
    const Size size = node.getContentSize();
    return layer.toNodeSpace(node.toWorldSpace({size.w / 2, size.h / 2}));
}

IEffect* flash(const Node* node, int id)
{
    Node* layer = UIManager::singleton().getEffectLayer();
    IEffect* effect = layer && node && node->isVisible() ? IEffect::createFromID(id, layer) : nullptr;
    if (effect) effect->setPosition(middleIn(*layer, *node));
    return effect;
}

void fly(const Ref<Node>& icon, Node& layer, const Flight& flight)
{
    const auto& config = CClientGlobalConfig::singleton();
    const auto& times = *config.getFlyAnimation();
    const Vec2 from = middleIn(layer, flight.from), to = middleIn(layer, *flight.to);
    const Vec2 aside{float(randomInt(-239, 239)), 0};
    icon->setPosition(from);
    icon->setScale(config.mainui.fly_resource_scal);
    icon->runAction(act::sequence(
        act::bezierTo(times.move_time, {from + aside, to + aside, to}),
        act::call([target = flight.to, rest = flight.restScale, landed = flight.landed, times] {
            target->stopAllActions();
            target->runAction(act::sequence(
                act::scaleTo(times.scale_bigger_time, times.scale_bigger),
                act::scaleTo(times.scale_recover, rest)));
            if (landed) landed();
        }),
        act::removeSelf()));
    if (!icon->getParent()) layer.addChild(icon);
}
