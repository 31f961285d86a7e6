#pragma once
#include "Base/SimplePolygon.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Part.h"
#include "Engine/Widgets/Widget.h"

// A picture that is touched within a polygon, not in its whole box. Layouts name it as a class. A finger that has
// moved away meanwhile does not click it.
class UIPolygonWidget final : public Widget {
public:
    UIPolygonWidget() { setTouchEnabled(true); }
    const char* kind() const override { return "custom"; }
    void loadTexture(const std::string& picture); // in its own size, at the centre
    void setGray(bool gray);
    bool isGray() const { return m_isGray; }

    // The polygon's points are the widget's: its lower left corner is (0, 0).
    void setPolygonVertexs(const std::vector<Vec2>& vertexs);
    void initWithHexagon(float radius);  // around (0, 0), flat at the top
    void initWithHexagon2(float radius); // pointed at the top
    void getMinMaxXY(float& minX, float& maxX, float& minY, float& maxY) const; // all 0: there are no points
    bool hitTest(Vec2 world) const override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    bool onTouchBegan(Touch& touch) override;
    void onTouchMoved(Touch& touch) override;
    void onReleased(Touch& touch) override;
    Ref<Node> createCloneInstance() const override { return cloneInstance(*this); }
    void copyProperties(const Node& model) override;

private:
    SimplePolygon m_polygon;
    Part<Sprite> m_image{*this};
    bool m_isGray = false;
    bool m_hasMoved = false; // the finger that presses
};
