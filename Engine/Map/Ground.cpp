#include "Engine/Map/Ground.h"

#include "Engine/App/View.h"

#include <algorithm>
#include <numbers>

void Ground::set(Vec3 position, float tiltDegrees)
{
    m_position = position;
    m_tilt = tiltDegrees;
}

static float radians(float degrees)
{
    return degrees * std::numbers::pi_v<float> / 180;
}

float Ground::getEyeDistance()
{
    return View::singleton().getDesignSize().h / (2 * std::tan(radians(kFieldOfView) / 2));
}

Mat4 Ground::getViewProjection() const
{
    const Size view = View::singleton().getDesignSize();
    const Vec3 ahead{m_camera.x, m_camera.y, m_camera.z - 1};
    return Mat4::perspective(kFieldOfView, view.w / view.h, kNear, kFar) *
        Mat4::lookAt(m_camera, ahead, {0, 1, 0});
}

Vec3 Ground::getPointOfScreen(Vec2 screen) const
{
    // The camera looks along -z: a point of the screen lies on the ray through the plane one eye distance ahead.
    const Size view = View::singleton().getDesignSize();
    const Vec3 ray{screen.x - view.w / 2, screen.y - view.h / 2, -getEyeDistance()};
    // The normal is (0, -sine, cosine).
    const float sine = std::sin(radians(m_tilt)), cosine = std::cos(radians(m_tilt));
    const float along = -sine * ray.y + cosine * ray.z;
    const float distance = -sine * (m_position.y - m_camera.y) + cosine * (m_position.z - m_camera.z);
    // A ray that misses the ground or meets it behind the camera ends at the far plane.
    const float reach = kFar / getEyeDistance();
    const float t = along == 0 || distance / along <= 0 ? reach : std::min(distance / along, reach);
    return {m_camera.x + ray.x * t, m_camera.y + ray.y * t, m_camera.z + ray.z * t};
}

Vec2 Ground::getScreenOfPoint(Vec3 ground) const
{
    const Size view = View::singleton().getDesignSize();
    const float depth = std::max(kNear, m_camera.z - ground.z), scale = getEyeDistance() / depth;
    return {view.w / 2 + (ground.x - m_camera.x) * scale, view.h / 2 + (ground.y - m_camera.y) * scale};
}

Vec3 Ground::getCentre() const
{
    const Size view = View::singleton().getDesignSize();
    return getPointOfScreen({view.w / 2, view.h / 2});
}

std::array<Vec3, 4> Ground::getCorners() const
{
    const Size view = View::singleton().getDesignSize();
    return {
        getPointOfScreen({0, view.h}), getPointOfScreen({view.w, view.h}), getPointOfScreen({0, 0}),
        getPointOfScreen({view.w, 0})};
}
