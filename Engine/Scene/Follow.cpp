#include "Engine/Scene/Follow.h"

#include "Engine/App/View.h"
#include "Engine/Scene/Node.h"

#include <algorithm>

Follow::Follow(Ref<Node> followed, Rect boundary) : m_followed(std::move(followed)), m_boundary(boundary) {}

void Follow::step(float)
{
    const Size view = View::singleton().getDesignSize();
    Vec2 place = Vec2{view.w / 2, view.h / 2} - m_followed->getPosition();
    if (m_boundary != Rect{}) {
        if (m_boundary.w <= view.w && m_boundary.h <= view.h) return; // all of it is in view
        const auto clamped = [](float value, float least, float greatest) {
            return std::min(std::max(value, std::min(least, greatest)), greatest);
        };
        place.x = clamped(place.x, view.w - m_boundary.right(), -m_boundary.x);
        place.y = clamped(place.y, view.h - m_boundary.top(), -m_boundary.y);
    }
    getTarget()->setPosition(place);
}

bool Follow::isDone() const
{
    return !m_followed->isRunning();
}

Ref<Action> Follow::clone() const
{
    auto copy = make<Follow>(m_followed, m_boundary);
    copy->copyBase(*this);
    return copy;
}
