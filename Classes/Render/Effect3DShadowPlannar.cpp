/*
 * Flattens a model onto a plane along the light and draws it in the shadow colour. The projection
 * is set in the constructor, before any state exists; createState hands it to new states and
 * setProjectInfo to those already made.
 */
#include "Render/Effect3DShadowPlannar.h"

#include "Engine/Render/Gl.h"
#include "Engine/Render/Mesh.h"
#include "Render/MathTool.h"
#include "Render/RenderMgr.h"

Effect3DShadowPlannar::Effect3DShadowPlannar()
{
    const RenderMgr& manager = RenderMgr::singleton();
    // The manager's values are taken once here; a later change of them needs another
    // setProjectInfo.
    setProjectInfo(manager.getLightDirection(), {0, 1, 0}, manager.getShadowPlane());
}

void Effect3DShadowPlannar::setProjectInfo(Vec3 light, Vec3 planeNormal, float planeValue)
{
    m_projection = MathTool::getPlanarShadowProjectMatrix(planeNormal, planeValue, light);
    for (const auto& state : m_states)
        if (state) state->setUniform("u_projectMat", m_projection);
}

Ref<ProgramState> Effect3DShadowPlannar::createState(const Mesh& mesh)
{
    static constexpr char fragment[] = "shader/sprite3DShadow.frg";
    const auto program = mesh.hasSkin()
        ? getOrCreateProgram("Effect3DLibrary_ShadowPlanar_Skin", "shader/sprite3DShadow_skin.vsh", fragment)
        : getOrCreateProgram("Effect3DLibrary_ShadowPlanar", "shader/sprite3DShadow.vsh", fragment);
    auto state = make<ProgramState>(program);
    state->setUniform("u_projectMat", m_projection);
    state->setUniform("u_shadowColor", RenderMgr::singleton().getShadowColor());
    // Read when the state is applied, not when it is made, so draw must store the matrix before it
    // draws the meshes.
    state->setUniform("u_modelToWorld", ProgramState::Setter([this](int location) {
                          glUniformMatrix4fv(location, 1, GL_FALSE, m_modelToWorld.m.data());
                      }));
    return state;
}

void Effect3DShadowPlannar::draw(const Mat4& modelToWorld)
{
    m_modelToWorld = modelToWorld;
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Only view and projection go in here, as the model's matrix has its own uniform.
    for (size_t mesh = 0; mesh < kMostMeshes; ++mesh)
        drawMesh(mesh, Renderer::singleton().getViewProjection());
}
