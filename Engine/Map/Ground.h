#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Single.h"

#include <array>

// The ground of a map seen in perspective: a plane through a point, tilted about the x axis, and the camera above it.
// It projects between the flat screen and the ground. Points of the screen are in design units.
class Ground final : public Single<Ground> {
public:
    void set(Vec3 position, float tiltDegrees);
    Vec3 getPosition() const { return m_position; }
    void setCameraPosition(Vec3 position) { m_camera = position; }
    void setCameraScale(float scale) { m_cameraScale = scale; } // 1: as near as the eye; larger is farther
    float getCameraScale() const { return m_cameraScale; }

    // From here the plane z = 0 shows design units one to one.
    static float getEyeDistance();
    static constexpr float kFieldOfView = 60, kNear = 1, kFar = 5000;
    Mat4 getViewProjection() const;

    Vec3 getPointOfScreen(Vec2 screen) const; // where a ray through the screen meets the ground
    Vec2 getScreenOfPoint(Vec3 ground) const;
    Vec3 getCentre() const;                 // under the middle of the view
    std::array<Vec3, 4> getCorners() const; // of the view: upper left, upper right, lower left, lower right

private:
    Vec3 m_position, m_camera;
    float m_tilt = 0, m_cameraScale = 1;
};
