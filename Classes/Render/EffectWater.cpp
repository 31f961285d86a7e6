/*
 * Draws a model's meshes again as moving water, adding light to what is already there. Each state
 * starts with fixed values, two repeating textures and the current time, which a scheduled update
 * then renews in the existing states. Single values can be changed by console commands, but a new
 * target makes new states with the fixed values again.
 */
#include "Render/EffectWater.h"

#include "Base/SSString.h"
#include "Engine/App/Scheduler.h"
#include "Engine/Render/Gl.h"
#include "Engine/Render/Mesh.h"
#include "Engine/Render/Renderer.h"
#include "Render/ShaderMgr.h"

static Ref<Texture> loadWaves(const char* file)
{
    auto texture = TextureCache::singleton().get(file);
    if (texture) texture->setFilter(true);
    // Texture coordinates beyond 0 to 1 wrap round instead of stopping at the edge.
    if (texture) texture->setRepeat(true, true);
    return texture;
}

static float getTime()
{
    return float(ShaderMgr::singleton().getTimeCount()) / 10000;
}

EffectWater::EffectWater()
    : m_mask(loadWaves("map/water/mask.png")),
      m_caustics(loadWaves("map/water/caustictex.png"))
{
    Scheduler::singleton().scheduleUpdate(this, Scheduler::kSystemPriority, [this](float) {
        for (const auto& state : m_states)
            if (state) state->setUniform("_time", getTime());
    });
}

EffectWater::~EffectWater()
{
    // The scheduled function uses this object and must not be called after it is gone.
    Scheduler::singleton().unscheduleUpdate(this);
}

Ref<ProgramState> EffectWater::createState(const Mesh& mesh)
{
    // Both variants share their files; the define is put before the vertex source, and the names
    // keep the two programs apart in the cache.
    const auto program = mesh.hasSkin()
        ? getOrCreateProgram(
              "Effect3DLibrary_Water_Skin", "shader/water.vsh", "shader/water.fsh", "#define SKIN\n")
        : getOrCreateProgram("Effect3DLibrary_Water", "shader/water.vsh", "shader/water.fsh");
    auto state = make<ProgramState>(program);
    const std::pair<const char*, ProgramState::Value> values[] = {
        {"_ColorStrength", 0.85f},
        {"_Distortion", 12.f},
        {"_TintColor", Vec4{1, 1, 1, 1}},
        {"_WaterColor", Vec4{0, 0, 0, 1}},
        {"_Height", 8.f},
        {"_CausticDirection", Vec4{0.4f, 0.6f, -0.1f, -0.1f}},
        {"_DistortionDirection", Vec4{4, 6, 0, 0}},
        {"_CausticTex1_ST", Vec4{10, 10, 0, 0}},
        {"_CausticMask_ST", Vec4{40, 40, 0, 0}},
        {"_time", getTime()},
        {"_CausticMask", m_mask},
        {"_CausticTex1", m_caustics},
    };
    for (const auto& [name, value] : values)
        state->setUniform(name, value);
    return state;
}

void EffectWater::draw(const Mat4& modelToWorld)
{
    // Colour is added in proportion to the source's alpha, while the alpha already in the target
    // stays as it is.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
    for (size_t mesh = 0; mesh < kMostMeshes; ++mesh)
        drawMesh(mesh, Renderer::singleton().getViewProjection() * modelToWorld);
}

void EffectWater::setUniform(const std::string& name, ProgramState::Value value)
{
    // Reaches the first mesh only, and nothing happens before a target with a mesh is set.
    if (m_states[0]) m_states[0]->setUniform(name, std::move(value));
}

bool EffectWater::processConsoleCommand(const std::string& name, const Arguments& arguments)
{
    // Reads an argument only when called, after the counts below are checked: a name and one
    // number, or a name and four.
    const auto number = [&](size_t i) { return SSString::toFloat(arguments[i]); };
    if (name == "waterfloat" && arguments.size() >= 2) setUniformFloat(arguments[0], number(1));
    if (name == "watervec4" && arguments.size() >= 5)
        setUniformVec4(arguments[0], {number(1), number(2), number(3), number(4)});
    return true;
}
