#pragma once
#include "Engine/Render/Sprite.h"

// A band that a moving node draws behind itself and that fades away.
class MotionStreak final : public Node {
public:
    MotionStreak(float fadeSeconds, float leastSegment, float width, Color color, const std::string& picture);
    const char* kind() const override { return "streak"; }
    void setBlend(Blend blend) { m_blend = blend; }
    void reset();
    void setUpdating(bool on) { m_updating = on; } // off: it neither grows nor fades

    void onEnter() override;
    void update(float seconds) override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

private:
    struct Point {
        Vec2 place; // in the parent, which may be a map that moves
        float age = 0;
    };
    std::vector<Point> m_points; // the newest last
    Frame m_frame;
    float m_fade, m_least, m_width;
    Blend m_blend;
    bool m_updating = true;
};
