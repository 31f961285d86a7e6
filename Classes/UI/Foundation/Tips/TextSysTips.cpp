#include "UI/Foundation/Tips/TextSysTips.h"

#include "Engine/Scene/Actions.h"
#include "UI/Foundation/Texts/BBRichText.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/UIManager.h"

// As large as its text, but never smaller than its picture looks good.
static Ref<Node> makeTip(const FilledText& filled, float widest)
{
    static constexpr Size kLeast{300, 50};
    static constexpr float kSide = 30, kEdge = 8;
    auto text = make<BBRichText>();
    TextStyle style;
    style.size = 26;
    style.outline = 2;
    text->setTextStyle(style);
    text->setAlignment(1);
    applyText(*text, filled.get());
    if (text->getRenderedSize().w > widest) {
        text->setAdaptToContent(false);
        text->setContentSize({widest, 0});
    }
    text->layOut();
    const Size size = text->getContentSize();
    auto tip = make<ImageView>("pmrt_new/ui3/build/build_recruit/build_hero1_bg5.png");
    tip->setContentSize({std::max(kLeast.w, size.w + 2 * kSide), std::max(kLeast.h, size.h + 2 * kEdge)});
    tip->setCascadeOpacity(true);
    text->setAnchorPoint({0.5f, 0.5f});
    text->setPosition({tip->getContentSize().w / 2, tip->getContentSize().h / 2});
    tip->addChild(text);
    return tip;
}

void TextSysTips::show(const FilledText& text, Pile pile)
{
    static constexpr size_t kMost = 3;
    static constexpr float kFadeSec = 3;
    Widget* layer = UIManager::singleton().getEffectLayer();
    if (!layer) return;
    const Ref<Node> tip = makeTip(text, layer->getContentSize().w * 2 / 3);
    auto& shown = m_shown[pile];
    if (shown.size() == kMost) {
        shown.front()->removeFromParent();
        shown.erase(shown.begin());
    }
    shown.push_back(tip);
    layer->addChild(tip);
    tip->runAction(act::sequence(act::fadeOut(kFadeSec), act::callWith([&shown](Node& node) {
                                     std::erase_if(
                                         shown, [&](const auto& other) { return other.get() == &node; });
                                     node.removeFromParent();
                                 })));
    layout(pile);
}

void TextSysTips::layout(Pile pile)
{
    static constexpr float kGap = 8; // above and below each
    const Size size = UIManager::singleton().getEffectLayer()->getContentSize();
    float y = pile == Middle ? size.h / 2 : size.h / 4;
    for (auto tip = m_shown[pile].rbegin(); tip != m_shown[pile].rend(); ++tip) {
        const float half = (*tip)->getContentSize().h / 2 + kGap;
        (*tip)->setPosition({size.w / 2, y + half});
        y += 2 * half;
    }
}

void TextSysTips::setPosOffset(Pile pile, Vec2 way)
{
    for (const auto& tip : m_shown[pile])
        tip->setPosition(tip->getPosition() + way);
}
