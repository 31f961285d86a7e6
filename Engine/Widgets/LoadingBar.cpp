#include "Engine/Widgets/LoadingBar.h"

#include <algorithm>
#include <cmath>

LoadingBar::LoadingBar()
{
    m_sprite->setAnchorPoint({});
}

bool LoadingBar::setPicture(const std::string& name)
{
    const bool found = m_sprite->setPicture(name);
    m_whole = m_sprite->getCorners();
    if (!m_hasOwnSize) Widget::setContentSize(m_sprite->getContentSize());
    fill();
    return found;
}

void LoadingBar::setPercent(float percent)
{
    percent = std::isnan(percent) ? 0 : std::clamp(percent, 0.f, 100.f);
    if (m_percent == percent) return;
    m_percent = percent;
    fill();
}

void LoadingBar::setFillFrom(Side side)
{
    m_side = side;
    fill();
}

void LoadingBar::setMode(Mode mode)
{
    m_mode = mode;
    fill();
}

void LoadingBar::setContentSize(Size size)
{
    m_hasOwnSize = true;
    Widget::setContentSize(size);
    fill();
}

static Vertex between(const Vertex& a, const Vertex& b, float share)
{
    const auto mix = [share](float from, float to) { return from + (to - from) * share; };
    return {mix(a.x, b.x), mix(a.y, b.y), mix(a.z, b.z), a.color, mix(a.u, b.u), mix(a.v, b.v)};
}

void LoadingBar::fill()
{
    const Size picture = m_sprite->getContentSize(), size = getContentSize();
    const float share = m_percent / 100;
    if (picture.w <= 0 || picture.h <= 0) return;
    const bool squeezes = m_mode == Mode::Scale, fromRight = m_side == Side::Right;
    m_sprite->setScale(size.w / picture.w * (squeezes ? share : 1), size.h / picture.h);
    m_sprite->setPosition({squeezes && fromRight ? size.w * (1 - share) : 0, 0});
    m_sprite->getCorners() = m_whole;
    if (squeezes) return;
    const float edge = picture.w * (fromRight ? 1 - share : share);
    for (const size_t row : {0, 2}) { // the lower and the upper two
        Vertex &left = m_sprite->getCorners()[row], &right = m_sprite->getCorners()[row + 1];
        const float width = right.x - left.x;
        const Vertex cut =
            between(left, right, width > 0 ? std::clamp((edge - left.x) / width, 0.f, 1.f) : 0);
        (fromRight ? left : right) = cut;
    }
}

void LoadingBar::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    if (m_percent > 0) m_sprite->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}

Ref<Node> LoadingBar::createCloneInstance() const
{
    return cloneInstance(*this);
}

void LoadingBar::copyProperties(const Node& model)
{
    const auto& from = static_cast<const LoadingBar&>(model);
    m_sprite = static_cast<Sprite*>(from.m_sprite->clone().get());
    m_whole = from.m_whole;
    m_percent = from.m_percent;
    m_side = from.m_side;
    m_mode = from.m_mode;
    Widget::copyProperties(model);
    m_hasOwnSize = from.m_hasOwnSize;
}
