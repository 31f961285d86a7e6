/*
 * Turns touches on a track into a whole number from 0 to the maximum and draws the track, the
 * filled bar and the thumb. `slideTo` maps a touch to a value, and `setValue` clamps it and fills
 * the bar to match. The thumb's place and scale are worked out from the value and the size
 * whenever they are needed, so only the bar has to be kept in step.
 */
#include "Engine/Widgets/Slider.h"

#include <algorithm>
#include <cmath>

Slider::Slider()
{
    m_bar->setAnchorPoint({});
    m_bar->setPercent(0);
    setTouchEnabled(true);
}

void Slider::setPictures(const std::string& track, const std::string& bar, const std::string& thumb)
{
    setStates({.normal = track});
    m_bar->setPicture(bar);
    // Set after the picture, so that the bar covers the slider whatever size its picture has.
    m_bar->setContentSize(getContentSize());
    m_thumb->setPicture(thumb);
}

void Slider::setInsets(NineSlice::Insets insets)
{
    PictureWidget::setInsets(insets);
    m_bar->setInsets(insets);
}

void Slider::setMirrored(bool mirrored)
{
    PictureWidget::setMirrored(mirrored);
    m_bar->setMirrored(mirrored);
}

void Slider::setMaximum(int maximum)
{
    m_maximum = std::max(0, maximum);
    // Setting the value again clamps it and refills the bar: 80 of 100 becomes 50 under a maximum
    // of 50, while 40 stays 40 but fills 80 percent.
    setValue(m_value);
}

void Slider::setValue(int value)
{
    m_value = std::clamp(value, 0, m_maximum);
    m_bar->setPercent(getShare() * 100);
}

Vec2 Slider::getThumbPosition() const
{
    return {getContentSize().w * getShare(), getContentSize().h / 2};
}

// A thumb is at most twice as high as the track.
float Slider::getThumbScale() const
{
    const float natural = m_thumb->getContentSize().h;
    // A track 20 high allows a thumb of 40, so one of 60 is scaled by two thirds. Smaller thumbs
    // are not enlarged, and one without height keeps scale 1.
    return natural > 0 ? std::min(1.f, 2 * getContentSize().h / natural) : 1;
}

bool Slider::hitTest(Vec2 world) const
{
    const Size natural = m_thumb->getContentSize();
    const Size thumb{natural.w * getThumbScale(), natural.h * getThumbScale()};
    const Vec2 at = toNodeSpace(world), middle = getThumbPosition();
    const Rect box{middle.x - thumb.w / 2, middle.y - thumb.h / 2, thumb.w, thumb.h};
    return PictureWidget::hitTest(world) || box.contains(at);
}

void Slider::slideTo(Vec2 world)
{
    const float width = getContentSize().w, share = width > 0 ? toNodeSpace(world).x / width : 0;
    const int before = m_value;
    // Touches beyond the track count as its ends. At x 50 of 200 with a maximum of 10, the share
    // 0.25 gives 2.5, rounded to 3.
    setValue(int(std::lround(std::clamp(share, 0.f, 1.f) * float(m_maximum))));
    // Moves within the same step raise no event. The function is copied because it may set another
    // one while it runs.
    if (const auto function = m_onSlide; function && m_value != before) function(*this);
}

bool Slider::onTouchBegan(Touch& touch)
{
    // Handlers called below may release the slider, which is still used afterwards.
    const Ref<Slider> alive(this);
    if (!PictureWidget::onTouchBegan(touch)) return false;
    if (isTracking(touch)) slideTo(touch.getLocation());
    return true;
}

void Slider::onTouchMoved(Touch& touch)
{
    const Ref<Slider> alive(this);
    PictureWidget::onTouchMoved(touch);
    if (isTracking(touch)) slideTo(touch.getLocation());
}

void Slider::onSizeChanged()
{
    m_bar->setContentSize(getContentSize());
}

void Slider::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    PictureWidget::draw(renderer, nodeToWorld);
    m_bar->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
    const Vec2 thumb = getThumbPosition();
    // `getThumbPosition` counts from the left; a mirrored slider draws the thumb from the other
    // side, at 140 instead of 60 on a width of 200.
    m_thumb->setPosition({isMirrored() ? getContentSize().w - thumb.x : thumb.x, thumb.y});
    m_thumb->setScale(getThumbScale());
    m_thumb->setColor(getStateColor());
    m_thumb->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}

Ref<Node> Slider::createCloneInstance() const
{
    return cloneInstance(*this);
}

void Slider::copyProperties(const Node& model)
{
    const auto& from = static_cast<const Slider&>(model);
    // Parts and numbers are copied before the base class, so that an override it may reach, such
    // as `onSizeChanged`, works on the new bar.
    m_bar = static_cast<LoadingBar*>(from.m_bar->clone().get());
    m_thumb = static_cast<Sprite*>(from.m_thumb->clone().get());
    m_onSlide = from.m_onSlide;
    m_maximum = from.m_maximum;
    m_value = from.m_value;
    PictureWidget::copyProperties(model);
}
