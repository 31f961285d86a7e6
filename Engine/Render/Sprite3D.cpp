/*
 * Draws a model of several meshes, with or without bones, by OpenGL calls of its own. setModel
 * makes one mesh and one texture for each part, and playFrames and update turn the current frame
 * into a palette of bone matrices. draw only queues a function for each mesh; drawMesh runs later,
 * when the renderer gets to it, and reads the palette as it is then. Meshes and textures are
 * matched by index, so they must be filled together.
 */
#include "Engine/Render/Sprite3D.h"

#include "Engine/Render/Gl.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Sheet.h"

#include <cmath>

// A bone is three rows of a matrix, so 96 vectors hold 32 bones; each row's dot product with the
// position gives one coordinate. What the four weights leave over keeps the vertex where it was:
// with a sum of 0.75, a quarter of the unmoved position goes in.
static const char kVertex[] = R"(
attribute vec3 a_position;
attribute vec2 a_texCoord;
uniform mat4 u_transform;
varying vec2 v_texCoord;
#ifdef SKIN
attribute vec4 a_blendIndex, a_blendWeight;
uniform vec4 u_matrixPalette[96];
vec3 moved(vec4 at, float bone)
{
    int row = int(bone) * 3;
    return vec3(dot(u_matrixPalette[row], at), dot(u_matrixPalette[row + 1], at), dot(u_matrixPalette[row + 2], at));
}
vec4 place()
{
    vec4 at = vec4(a_position, 1.0);
    return vec4(
        a_position * (1.0 - a_blendWeight.x - a_blendWeight.y - a_blendWeight.z - a_blendWeight.w) +
        moved(at, a_blendIndex.x) * a_blendWeight.x + moved(at, a_blendIndex.y) * a_blendWeight.y +
        moved(at, a_blendIndex.z) * a_blendWeight.z + moved(at, a_blendIndex.w) * a_blendWeight.w, 1.0);
}
#else
vec4 place() { return vec4(a_position, 1.0); }
#endif
void main()
{
    gl_Position = u_transform * place();
    v_texCoord = a_texCoord;
})";
static const char kFragment[] = R"(
precision mediump float;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform vec4 u_color;
void main() { gl_FragColor = texture2D(u_texture, v_texCoord) * u_color; }
)";

// Both variants come from one source and are made at first use. The define has to stand before the
// source for its #ifdef to see it.
static Program* getProgram(bool hasSkin)
{
    const char* name = hasSkin ? "ModelWithSkin" : "Model";
    ProgramCache& programs = ProgramCache::singleton();
    if (!programs.get(name))
        programs.add(
            name, make<Program>(hasSkin ? std::string("#define SKIN\n") + kVertex : kVertex, kFragment));
    return programs.get(name);
}

void setAttributes(ProgramState& state, const Mesh& mesh)
{
    // Attributes lie one after another in each vertex without gaps, in the order of the list:
    // three floats and then two give offsets 0 and 12.
    size_t offset = 0;
    for (const auto& attribute : mesh.getAttributes()) {
        state.setAttribute(
            attribute.name, {attribute.numbers, GL_FLOAT, false, mesh.getVertexBytes(), offset});
        offset += size_t(attribute.numbers) * sizeof(float);
    }
}

// The setter keeps a reference to the sprite, so the state must not be applied after the sprite is
// gone. The count is in vectors, three for each bone.
void setPalette(ProgramState& state, const Sprite3D& sprite)
{
    state.setUniform("u_matrixPalette", ProgramState::Setter([&sprite](int location) {
                         const auto& palette = sprite.getMatrixPalette();
                         if (!palette.empty()) glUniform4fv(location, int(palette.size()), &palette[0].x);
                     }));
}

Sprite3D::Sprite3D()
{
    setAnchorPoint({0.5f, 0.5f});
}

void Sprite3D::setModel(std::shared_ptr<const ModelData> model)
{
    m_model = std::move(model);
    m_meshes.clear();
    m_textures.clear();
    m_palette.clear();
    // Without a model the content size stays as it was.
    if (!m_model) return changed();
    for (size_t part = 0; part < m_model->parts.size(); ++part) {
        m_meshes.push_back(make<Mesh>(m_model, part));
        // A part without a picture gets one white pixel, so it shows in the plain colour of the
        // node.
        const Frame* frame = SheetCache::singleton().getPicture(m_model->parts[part].picture);
        m_textures.push_back(
            frame ? frame->texture : make<Texture>(Image{1, 1, {255, 255, 255, 255}, {}, false}));
    }
    // The current frame is kept when the model changes.
    m_palette = m_model->pose(m_frame);
    setContentSize({m_model->most.x - m_model->least.x, m_model->most.y - m_model->least.y});
    changed();
}

void Sprite3D::setTexture(Ref<Texture> texture)
{
    if (!texture) return;
    for (auto& own : m_textures)
        own = texture;
    changed();
}

void Sprite3D::playFrames(int first, int last, float framesASecond)
{
    // A last frame before the first one counts as equal to it: the model stands still.
    m_first = first, m_last = std::max(first, last);
    m_framesASecond = framesASecond;
    m_frame = float(first);
    if (m_model) m_palette = m_model->pose(m_frame);
    if (m_last > m_first)
        scheduleUpdate();
    else
        unscheduleUpdate();
    changed();
}

void Sprite3D::onEnter()
{
    Node::onEnter();
    // playFrames may have been called before the node entered.
    if (m_last > m_first) scheduleUpdate();
}

void Sprite3D::update(float seconds)
{
    if (!m_model || m_palette.empty()) return;
    const float length = float(m_last - m_first);
    // From 10 to 20 at 30 frames a second, frame 19.5 after 0.05 seconds is 9.5 + 1.5 = 11, less
    // 10, so frame 11. The length can't be 0 here while updates are scheduled only for last >
    // first, and fmod by 0 would give no number.
    m_frame = float(m_first) + std::fmod(m_frame - float(m_first) + seconds * m_framesASecond, length);
    m_palette = m_model->pose(m_frame);
    changed();
}

void Sprite3D::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    drawMeshes(renderer, nodeToWorld);
}

// Moves the origin from the node's corner to its anchor: with a size of 100 by 200 and the anchor
// in the middle, by 50 and 100.
Mat4 Sprite3D::getModelToWorld(const Mat4& nodeToWorld) const
{
    const Size size = getContentSize();
    return nodeToWorld * Mat4::translation(size.w * getAnchorPoint().x, size.h * getAnchorPoint().y);
}

void Sprite3D::drawMeshes(Renderer& renderer, const Mat4& nodeToWorld)
{
    const Mat4 place = getModelToWorld(nodeToWorld);
    // Place and colour are copied, but the sprite is only pointed to: it must live, and keep its
    // meshes, until the renderer has run these.
    for (size_t mesh = 0; mesh < m_meshes.size(); ++mesh)
        renderer.addCustom(
            [this, mesh, place, color = getDisplayedColor()] { drawMesh(mesh, place, color); },
            getGlobalZOrder());
}

void Sprite3D::drawMesh(size_t index, const Mat4& nodeToWorld, Color color)
{
    Mesh& mesh = *m_meshes[index];
    ProgramState state(getProgram(mesh.hasSkin()));
    setAttributes(state, mesh);
    if (mesh.hasSkin()) setPalette(state, *this);
    state.setUniform(
        "u_color",
        Vec4{float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, float(color.a) / 255});
    // getGlName may upload and bind on its own, so it comes before the other state is set.
    glBindTexture(GL_TEXTURE_2D, m_textures[index]->getGlName());
    glEnable(GL_DEPTH_TEST);
    // Colour is weighted by its alpha here, while alpha itself is added at full weight so that it
    // isn't multiplied by itself.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Bound before the state is applied, as the attribute offsets count from the start of the
    // bound buffer.
    mesh.bind();
    if (state.apply(Renderer::singleton().getViewProjection() * nodeToWorld)) mesh.draw();
    Mesh::unbind();
}

Ref<Node> Sprite3D::createCloneInstance() const
{
    return make<Sprite3D>();
}

void Sprite3D::copyProperties(const Node& model)
{
    const auto& from = static_cast<const Sprite3D&>(model);
    setModel(from.m_model);
    // After setModel, which fills in the model's own pictures: this brings over what setTexture
    // had put there.
    m_textures = from.m_textures;
    Node::copyProperties(model);
    // The clone starts at the first frame, not at the one its model is showing.
    if (from.m_framesASecond > 0) playFrames(from.m_first, from.m_last, from.m_framesASecond);
}
