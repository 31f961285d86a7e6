/*
 * Draws one picture and takes touches within a polygon. hitTest decides whether a point belongs to
 * the widget; from then on the touch methods share m_hasMoved, which takes the click from a finger
 * that wandered off. Both hexagon functions go through setPolygonVertexs, which replaces the
 * former points.
 */
#include "Base/UIPolygonWidget.h"

#include <algorithm>
#include <cmath>

static constexpr float kTrembling = 10;          // a finger that moves no further still clicks
static constexpr float kHalfHeight = 0.8660254f; // of a hexagon with the radius 1
static constexpr Color kGray = {102, 102, 102, 255};

void UIPolygonWidget::loadTexture(const std::string& picture)
{
    if (!picture.empty()) m_image->setPicture(picture);
}

void UIPolygonWidget::setGray(bool gray)
{
    m_isGray = gray;
    m_image->setColor(gray ? kGray : Color());
}

void UIPolygonWidget::setPolygonVertexs(const std::vector<Vec2>& vertexs)
{
    m_polygon.clearAllVertex();
    for (const Vec2 vertex : vertexs)
        m_polygon.addVertex(vertex);
}

void UIPolygonWidget::initWithHexagon(float r)
{
    // Counterclockwise from the upper left: a radius of 10 begins with (-5, 8.66), (-10, 0).
    const float x = r / 2, y = r * kHalfHeight;
    setPolygonVertexs({{-x, y}, {-r, 0}, {-x, -y}, {x, -y}, {r, 0}, {x, y}});
}

void UIPolygonWidget::initWithHexagon2(float r)
{
    const float x = r * kHalfHeight, y = r / 2;
    setPolygonVertexs({{0, r}, {-x, y}, {-x, -y}, {0, -r}, {x, -y}, {x, y}});
}

void UIPolygonWidget::getMinMaxXY(float& minX, float& maxX, float& minY, float& maxY) const
{
    minX = maxX = minY = maxY = 0;
    const auto& all = m_polygon.getVertexs();
    if (all.empty()) return;
    const auto [left, right] = std::ranges::minmax(all, {}, &Vec2::x);
    const auto [bottom, top] = std::ranges::minmax(all, {}, &Vec2::y);
    minX = left.x, maxX = right.x, minY = bottom.y, maxY = top.y;
}

bool UIPolygonWidget::hitTest(Vec2 world) const
{
    // Both must agree, so a part of the polygon that Widget::hitTest refuses takes no touch.
    return Widget::hitTest(world) && m_polygon.isPtInPolygon(toNodeSpace(world));
}

void UIPolygonWidget::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    // Set at each drawing, so the picture stays central when the widget's size changes.
    m_image->setPosition({getContentSize().w / 2, getContentSize().h / 2});
    m_image->drawAsPart(renderer, nodeToWorld, getDisplayedColor());
}

bool UIPolygonWidget::onTouchBegan(Touch& touch)
{
    // Another finger during a press must not wipe out the movement noted so far.
    if (!isTouched()) m_hasMoved = false;
    return Widget::onTouchBegan(touch);
}

void UIPolygonWidget::onTouchMoved(Touch& touch) // parents do not hear of it
{
    // Measured from the start of the touch, each direction for itself: (8, 8) still clicks, (11,
    // 0) doesn't, even if the finger comes back.
    const Vec2 way = touch.getLocation() - touch.getStart();
    if (isTracking(touch) && std::max(std::abs(way.x), std::abs(way.y)) > kTrembling) m_hasMoved = true;
}

void UIPolygonWidget::onReleased(Touch& touch)
{
    if (!m_hasMoved) Widget::onReleased(touch);
}

void UIPolygonWidget::copyProperties(const Node& model)
{
    const auto& from = static_cast<const UIPolygonWidget&>(model);
    m_polygon = from.m_polygon;
    // The copy gets a picture of its own, so graying one widget leaves the other alone. m_hasMoved
    // stays behind, as it belongs to a press.
    m_image = static_cast<Sprite*>(from.m_image->clone().get());
    m_isGray = from.m_isGray;
    Widget::copyProperties(model);
}
