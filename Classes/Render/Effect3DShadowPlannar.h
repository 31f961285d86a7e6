#pragma once
#include "Render/Effect3D.h"

// A model's shadow on a plane, by the light that the render manager keeps.
class Effect3DShadowPlannar final : public Effect3D {
public:
    Effect3DShadowPlannar();
    void draw(const Mat4& modelToWorld) override;
    void setProjectInfo(Vec3 light, Vec3 planeNormal, float planeValue);
    Vec3 project(Vec3 point) const { return m_projection.transform(point); } // onto the plane

protected:
    Ref<ProgramState> createState(const Mesh& mesh) override;

private:
    Mat4 m_projection, m_modelToWorld;
};
