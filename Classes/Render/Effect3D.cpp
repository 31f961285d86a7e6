/*
 * Ties an effect to a sprite by making one program state for each of its first meshes, and draws a
 * mesh again with that state. Subclasses supply the states through createState and call drawMesh
 * from their own draw.
 */
#include "Render/Effect3D.h"

#include "Engine/Core/Files.h"
#include "Engine/Render/Gl.h"
#include "Render/EasySprite3D.h"

void Effect3D::setTarget(EasySprite3D* sprite)
{
    if (m_target == sprite) return;
    m_target = sprite;
    // The old states belong to the former sprite's meshes; without a new sprite they stay empty
    // and drawMesh does nothing.
    m_states = {};
    if (!sprite) return;
    const auto& meshes = sprite->getMeshes();
    for (size_t i = 0; i < std::min(kMostMeshes, meshes.size()); ++i) {
        m_states[i] = createState(*meshes[i]);
        setAttributes(*m_states[i], *meshes[i]);
        if (meshes[i]->hasSkin()) setPalette(*m_states[i], *sprite);
    }
}

Ref<Program> Effect3D::getOrCreateProgram(
    const char* name, const char* vertexFile, const char* fragmentFile, const char* define)
{
    ProgramCache& cache = ProgramCache::singleton();
    // The files are read only when the cache lacks the name, so another define needs another name.
    if (!cache.get(name)) {
        const Files& files = Files::singleton();
        cache.add(
            name,
            make<Program>(define + files.readText(vertexFile), files.readText(fragmentFile), fragmentFile));
    }
    return cache.get(name);
}

void Effect3D::drawMesh(size_t index, const Mat4& toScreen)
{
    if (!m_target || !m_states[index] || index >= m_target->getMeshes().size()) return;
    Mesh& mesh = *m_target->getMeshes()[index];
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL); // also on the model's own surface
    glDepthMask(GL_TRUE);
    mesh.bind();
    if (m_states[index]->apply(toScreen)) mesh.draw();
    Mesh::unbind();
    // Back to OpenGL's default comparison for whatever draws next.
    glDepthFunc(GL_LESS);
}
