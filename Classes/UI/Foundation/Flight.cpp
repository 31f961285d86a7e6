#include "UI/Foundation/Flight.h"

#include "Config/Client.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/TextStyles.h"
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

namespace {
struct ChangeText final : Text {
    int64_t change = 0;
};
} // namespace

void showChange(Node& screen, Controls& ui, int attribute, int64_t before, int64_t now)
{
    static constexpr std::pair<int, const char*> kLabels[] = {
        {kAttrWood, "m_pTextMain_resource1"}, {kAttrFood, "m_pTextMain_resource2"},
        {kAttrIron, "m_pTextMain_resource3"}, {kAttrSilver, "m_pTextMain_resource4"},
        {kAttrPower, "m_pEffectFighting"},
    };
    const auto* row = std::ranges::find(kLabels, attribute, &std::pair<int, const char*>::first);
    Node* label = row == std::end(kLabels) ? nullptr : ui.find(Name<>{row->second});
    if (!label || before == now) return;
    const bool isMore = now > before;
    const auto show = [&](ChangeText& text, int64_t change) {
        text.change = change;
        applyText(
            text,
            FilledText(isMore ? "main_ui_res_add" : "main_ui_res_reduce", getFormatCount(change)).get());
    };
    const std::string name = (isMore ? "more" : "less") + std::to_string(attribute);
    if (auto* passing = dynamic_cast<ChangeText*>(screen.getChildByName(name))) // several fields at one tap
        return show(*passing, passing->change + std::abs(now - before));
    const Vec2 near = screen.toNodeSpace(label->toWorldSpace({6, label->getContentSize().h / 2 - 5})),
               far = near - Vec2{0, 60}; // above all other parts
    const auto text = make<ChangeText>();
    text->setName(name);
    show(*text, std::abs(now - before));
    text->setAnchorPoint({0, 0.5f});
    text->setPosition(isMore ? far : near);
    screen.addChild(Ref<Node>(text), 1);
    const Ref<IEffect> effect(IEffect::createFromID(isMore ? 7102 : 7103, label));
    if (effect) effect->setPosition({label->getContentSize().w / 2, label->getContentSize().h / 2});
    text->runAction(act::sequence(
        act::moveTo(1, isMore ? near : far), act::fadeOut(0.2f), act::call([effect] {
            if (effect) effect->removeFromParent();
        }),
        act::removeSelf()));
}
