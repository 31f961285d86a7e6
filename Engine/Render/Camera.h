#pragma once
#include "Engine/Scene/Node.h"

// Shows the scene once more, in perspective, while it is in the running scene and visible. The renderer's standard camera looks
// straight at the design area, whose plane z = 0 it shows one to one.
class Camera : public Node {
public:
    Camera(float fieldOfViewDegrees, float aspect, float near, float far);
    const char* kind() const override { return "camera"; }
    void lookAt(Vec3 point, Vec3 up = {0, 1, 0}); // from where it stands; the direction stays when it moves

    // Draws the nodes whose camera mask has a bit in common.
    void setMask(unsigned mask);
    unsigned getMask() const { return m_mask; }
    void setOrder(int order); // lower ones first; those below 0 before the standard camera
    int getOrder() const { return m_order; }

    // What they show or hide holds for this camera's picture and is no change of the scene.
    void setBeforeDraw(std::function<void()> call) { m_beforeDraw = std::move(call); }
    void setAfterDraw(std::function<void()> call) { m_afterDraw = std::move(call); }
    const std::function<void()>& getBeforeDraw() const { return m_beforeDraw; }
    const std::function<void()>& getAfterDraw() const { return m_afterDraw; }

    Mat4 getViewProjection() const;
    static Mat4 standardViewProjection(Size design);
    static float standardDistance(Size design); // from the plane z = 0

    void onEnter() override;
    void onExit() override;

private:
    Mat4 m_projection, m_direction;
    std::function<void()> m_beforeDraw, m_afterDraw;
    unsigned m_mask = 1;
    int m_order = -1;
};
