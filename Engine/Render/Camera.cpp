/*
 * Builds the matrix that takes world coordinates to a camera's picture, and keeps the camera
 * registered with the renderer between entering and leaving the scene. Position and direction are
 * kept apart: the position is read from the node each time, the direction only changes through
 * lookAt. The static functions compute the standard view from the design size alone.
 */
#include "Engine/Render/Camera.h"

#include "Engine/Render/Renderer.h"

#include <numbers>

Camera::Camera(float fieldOfViewDegrees, float aspect, float near, float far)
    : m_projection(Mat4::perspective(fieldOfViewDegrees, aspect, near, far))
{
}

void Camera::lookAt(Vec3 point, Vec3 up)
{
    const Vec3 eye = getNodeToWorld().transform(Vec3{});
    // The eye is put at the origin, so this matrix only turns; getViewProjection adds the
    // position. The point is in world coordinates, and the node has to stand in its place before
    // the call.
    m_direction = Mat4::lookAt({}, {point.x - eye.x, point.y - eye.y, point.z - eye.z}, up);
    changed();
}

void Camera::setMask(unsigned mask)
{
    m_mask = mask;
    changed();
}

void Camera::setOrder(int order)
{
    m_order = order;
    changed();
}

Mat4 Camera::getViewProjection() const
{
    const Vec3 eye = getNodeToWorld().transform(Vec3{});
    return m_projection * m_direction * Mat4::translation(-eye.x, -eye.y, -eye.z);
}

static constexpr float kFieldOfView = 60;

float Camera::standardDistance(Size design)
{
    // Dividing by 360 instead of 180 gives half the angle in radians. A design height of 720 gives
    // 720 / (2 * tan 30°), about 623.5, where exactly 720 units fill the height of the view.
    return design.h / (2 * std::tan(kFieldOfView / 360 * std::numbers::pi_v<float>));
}

Mat4 Camera::standardViewProjection(Size design)
{
    const float distance = standardDistance(design);
    return Mat4::perspective(kFieldOfView, design.w / design.h, distance / 100, distance * 10) *
        Mat4::translation(-design.w / 2, -design.h / 2, -distance);
}

void Camera::onEnter()
{
    Node::onEnter();
    Renderer::singleton().addCamera(*this);
}

void Camera::onExit()
{
    Renderer::singleton().removeCamera(*this);
    Node::onExit();
}
