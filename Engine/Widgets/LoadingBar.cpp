/*
 * Shows a share of a picture, cut or squeezed. The setters store their value and let `fitPicture`
 * work out size, place and visible part anew from all of them.
 */
#include "Engine/Widgets/LoadingBar.h"

#include <algorithm>
#include <cmath>

void LoadingBar::setPercent(float percent)
{
    // NaN is caught apart because clamping would let it through.
    percent = std::isnan(percent) ? 0 : std::clamp(percent, 0.f, 100.f);
    if (m_percent == percent) return;
    m_percent = percent;
    fitPicture();
}

void LoadingBar::setFillFrom(Side side)
{
    m_side = side;
    fitPicture();
}

void LoadingBar::setMirrored(bool mirrored)
{
    PictureWidget::setMirrored(mirrored);
    fitPicture();
}

void LoadingBar::setMode(Mode mode)
{
    m_mode = mode;
    fitPicture();
}

void LoadingBar::fitPicture()
{
    const Size size = getContentSize();
    // Filled from the right, 30 percent begins at 0.7: a picture 200 wide is shown from 0.7 to 1,
    // or squeezed to 60 and placed at 140.
    const float share = m_percent / 100, begin = (m_side == Side::Left) != isMirrored() ? 0 : 1 - share;
    const bool squeezes = m_mode == Mode::Scale;
    getSlices().setContentSize({squeezes ? size.w * share : size.w, size.h});
    getSlices().setPosition({squeezes ? size.w * begin : 0, 0});
    getSlices().setShown(squeezes ? 0 : begin, squeezes ? 1 : begin + share);
}

void LoadingBar::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    if (m_percent > 0) PictureWidget::draw(renderer, nodeToWorld);
}

Ref<Node> LoadingBar::createCloneInstance() const
{
    return cloneInstance(*this);
}

void LoadingBar::copyProperties(const Node& model)
{
    const auto& from = static_cast<const LoadingBar&>(model);
    m_percent = from.m_percent;
    m_side = from.m_side;
    m_mode = from.m_mode;
    // Comes last, so that any fitting done in it finds the bar's own values.
    PictureWidget::copyProperties(model);
}
