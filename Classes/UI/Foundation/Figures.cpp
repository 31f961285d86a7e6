#include "UI/Foundation/Figures.h"

#include "Config/Lord.h"
#include "Engine/Scene/Actions.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Texts/WrappedText.h"

#include <cmath>
#include <numbers>

Ref<ImageView> makeFigure(const std::string& picture, float side)
{
    auto figure = make<ImageView>();
    figure->setPicture(picture);
    figure->setAnchorPoint({0.5f, 0});
    figure->setContentSize({side, side});
    breathe(*figure);
    return figure;
}

void showLord(Node* holder, int figure, float side)
{
    const auto* row = CLordHeadConfig::singleton().getHeadInfo(figure);
    if (!holder || !row || holder->getChildByTag(figure)) return;
    holder->removeAllChildren();
    setLordSpine(holder, figure, 1);
    if (holder->getChildren().empty() && !row->BigIcon.empty())
        holder->addChild(makeFigure(row->BigIcon, side));
    if (!holder->getChildren().empty()) holder->getChildren().front()->setTag(figure);
}

void breathe(Node& figure)
{
    constexpr float kBreathSec = 3, kHigher = 0.013f;
    const float x = figure.getScaleX(), y = figure.getScaleY(), height = figure.getBoundingBox().h;
    figure.runAction(act::repeatForever(act::custom(kBreathSec, [=](Node& node, float share) {
        const float full = height * kHigher,
                    lungs = (1 - std::cos(share * 2 * std::numbers::pi_v<float>)) / 2;
        const float higher = std::round(full * lungs); // point by point: what nobody sees needs no drawing
        node.setScale(x, height > 0 ? y * (1 + higher / height) : y);
    })));
}

void say(Controls& ui, const std::string& textId)
{
    constexpr float kWidest = 440;
    Text* label = ui.find(Name<Text>("m_pTextDialog"));
    Node *bubble = ui.find(Name<ImageView>("m_pImgDialogBg")), *holder = ui.find(Name<>("m_pNodeDialog"));
    if (!label || !bubble || !holder) return;
    TextInfo text = *TextConfigManager::singleton().getConfig("family_says");
    text.text = tr(textId);
    label->setTextArea({});
    showText(*label, text);
    const float width = std::min(kWidest, label->getRenderedSize().w);
    label->setContentSize({width, 0});
    const float height = showWrapped(*label, text);
    label->setPosition({0, 46 + height / 2});
    bubble->setContentSize({std::max(width + 60, 140.f), height + 44});
    popUp(*holder);
}

void popUp(Node& node, float seconds)
{
    node.stopAllActions();
    node.setVisible(true);
    node.setScale(0.6f);
    node.runAction(act::sequence(act::easeOut(act::scaleTo(0.15f, 1)), act::delay(seconds), act::hide()));
}
