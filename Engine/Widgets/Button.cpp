#include "Engine/Widgets/Button.h"

#include <algorithm>

static constexpr float kZoomSec = 0.08f;

Button::Button()
{
    setTouchEnabled(true);
    m_title->setAlign(Align::Centre, VerticalAlign::Centre);
}

void Button::setText(const std::string& text)
{
    m_title->setText(text);
}

void Button::onSizeChanged()
{
    m_title->setPosition({getContentSize().w / 2, getContentSize().h / 2});
}

// A long one has the whole button.
static void fitTitle(Label& title, Size button)
{
    constexpr float kEdge = 8;
    const Size needed = title.getRenderedSize(), room{button.w - 2 * kEdge, button.h};
    title.setContentSize(room.w <= 0 || needed.w <= room.w ? needed : room);
}

void Button::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    PictureWidget::draw(renderer, nodeToWorld);
    fitTitle(*m_title, getContentSize());
    m_title->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}

void Button::onPressChanged()
{
    PictureWidget::onPressChanged();
    const float target = isHighlighted() && m_pressAction ? m_zoomScale : 0;
    if (target == m_grown) return unschedule("press");
    schedule("press", [this, from = m_grown, target, share = 0.f](float seconds) mutable {
        share = std::min(1.f, share + seconds / kZoomSec);
        zoom(from + (target - from) * share);
        if (share == 1) unschedule("press");
    });
}

void Button::zoom(float grown)
{
    m_grown = grown;
    const Vec2 centre{getContentSize().w / 2, getContentSize().h / 2};
    const Mat4 grow = Mat4::translation(centre.x, centre.y) * Mat4::scale(1 + grown, 1 + grown) *
        Mat4::translation(-centre.x, -centre.y);
    setAdditionalTransform(grown == 0 ? nullptr : &grow);
}

void Button::onExit()
{
    PictureWidget::onExit();
    unschedule("press");
    if (m_grown != 0) zoom(0);
}

Ref<Node> Button::createCloneInstance() const
{
    return cloneInstance(*this);
}

void Button::copyProperties(const Node& model)
{
    const auto& from = static_cast<const Button&>(model);
    m_title = static_cast<Label*>(from.m_title->clone().get());
    setLayoutText(from.getLayoutText());
    m_pressAction = from.m_pressAction;
    m_zoomScale = from.m_zoomScale;
    PictureWidget::copyProperties(model);
    if (from.m_grown != 0) zoom(0); // the model is pressed
}
