/*
 * Keeps the values that a program is drawn with and hands them to GL in `apply`, which must run
 * before a draw call and with the wanted vertex buffer bound. Setting a value touches no GL, so
 * states can be filled without a context. Locations are kept until the program's build number
 * changes or a new uniform name arrives. A state without values of its own can also lend a variant
 * that takes several textures, made on demand in `getForMany`.
 */
#include "Engine/Render/ProgramState.h"

#include "Engine/Render/Gl.h"
#include "Engine/Scene/Node.h"

#include <algorithm>
#include <array>
#include <numeric>

ProgramState::ProgramState(Ref<Program> program) : m_program(std::move(program)) {}

ProgramState::~ProgramState()
{
    // `m_shared` does not own the state, so the last owner's release must clear it here. Other
    // states over the same program leave it alone.
    if (m_program && m_program->m_shared == this) m_program->m_shared = nullptr;
}

Ref<ProgramState> ProgramState::shared(Program& program)
{
    // The caller's reference keeps the shared state alive. Once nobody holds one, the next call
    // makes a fresh state.
    if (program.m_shared) return program.m_shared;
    auto state = make<ProgramState>(&program);
    program.m_shared = state.get();
    return state;
}

// The first change after a draw reports a changed scene; further ones stay quiet until `apply` or
// `getForMany` marks the state as shown again.
void ProgramState::setUniform(const std::string& name, Value value)
{
    // Animated values are set each frame whether or not anything is drawn with them.
    if (std::exchange(m_isShown, false)) Node::sceneChanged();
    for (auto& uniform : m_uniforms)
        if (uniform.name == name) {
            uniform.value = std::move(value);
            return;
        }
    m_uniforms.push_back({name, std::move(value)});
    // The new entry has no location yet. Forgetting the build makes the next `apply` look up all
    // of them.
    m_build = 0;
}

const ProgramState::Value* ProgramState::getUniform(const std::string& name) const
{
    for (const auto& uniform : m_uniforms)
        if (uniform.name == name) return &uniform.value;
    return nullptr;
}

ProgramState* ProgramState::getForMany()
{
    m_isShown = true; // whoever asks draws it
    if (!m_program || !m_uniforms.empty() || !m_attributes.empty()) return nullptr;
    // The version is noted even when no variant could be made, so a failure isn't tried again
    // until the source changes. The count starts at 0 and the program's at 1, so the first call
    // gets through.
    if (std::exchange(m_manyVersion, m_program->getVersion()) != m_program->getVersion()) {
        auto program = m_program->makeForMany();
        m_forMany = program ? make<ProgramState>(std::move(program)) : Ref<ProgramState>();
        if (m_forMany)
            m_forMany->setUniform("u_textures", [](int location) {
                std::array<int, ProgramCache::kMostTextures> units;
                std::iota(units.begin(), units.end(), 0);
                glUniform1iv(location, int(units.size()), units.data());
            });
    }
    return m_forMany.get();
}

namespace {

struct SetUniform {
    int location;
    // A reference, because a new visitor is made for each uniform and the count has to go on: two
    // textures of its own get units 2 and 3.
    int& textureUnit;
    void operator()(float v) const { glUniform1f(location, v); }
    void operator()(Vec2 v) const { glUniform2f(location, v.x, v.y); }
    void operator()(Vec3 v) const { glUniform3f(location, v.x, v.y, v.z); }
    void operator()(Vec4 v) const { glUniform4f(location, v.x, v.y, v.z, v.w); }
    void operator()(const Mat4& v) const { glUniformMatrix4fv(location, 1, GL_FALSE, v.m.data()); }
    void operator()(const Ref<Texture>& texture) const
    {
        // Asked for before the unit is chosen, since getting the name may itself bind a texture.
        const unsigned name = texture ? texture->getGlName() : 0;
        glActiveTexture(GL_TEXTURE0 + unsigned(textureUnit));
        glBindTexture(GL_TEXTURE_2D, name);
        glActiveTexture(GL_TEXTURE0);
        glUniform1i(location, textureUnit++);
    }
    void operator()(const ProgramState::Setter& set) const
    {
        if (set) set(location);
    }
};

} // namespace

bool ProgramState::apply(const Mat4& transform)
{
    m_isShown = true;
    if (!glContext().number || !m_program || !m_program->use()) return false;
    if (std::exchange(m_build, m_program->getBuild()) != m_program->getBuild())
        for (auto& uniform : m_uniforms)
            uniform.location = m_program->getUniform(uniform.name);
    glUniformMatrix4fv(m_program->getUniform("u_transform"), 1, GL_FALSE, transform.m.data());
    glUniform1i(m_program->getUniform("u_texture"), 0);
    glUniform1i(m_program->getUniform("u_alphaTexture"), 1);
    // Units 0 and 1 belong to the picture and its separate alpha.
    int textureUnit = 2;
    for (const auto& uniform : m_uniforms)
        if (uniform.location >= 0) std::visit(SetUniform{uniform.location, textureUnit}, uniform.value);
    for (const auto& [name, attribute] : m_attributes) {
        const int location = m_program->getAttribute(name);
        if (location < 0) continue;
        glEnableVertexAttribArray(unsigned(location));
        // The offset counts from the start of the buffer bound at this moment, not from the
        // vertices of one step.
        glVertexAttribPointer(
            unsigned(location), attribute.numbers, attribute.type, attribute.isNormalised,
            attribute.strideBytes, reinterpret_cast<const void*>(attribute.offsetBytes));
    }
    return true;
}
