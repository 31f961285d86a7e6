/*
 * Shows one frame of a texture as a quad. A new picture comes in through setFrame, which takes
 * over the frame's values, picks the program and has updateCorners work out four vertices in node
 * space. draw then only moves these into the world and hands them to the renderer. The corners are
 * stored, so a change to the rect, the offset, the flipping or the texture has to be followed by
 * updateCorners.
 */
#include "Engine/Render/Sprite.h"

#include "Engine/Render/ProgramState.h"

#include <algorithm>
#include <cstring>

Sprite::Sprite()
{
    setAnchorPoint({0.5f, 0.5f});
    // Set before any picture, because chooseProgram swaps only what it finds to be the standard
    // program or its twin.
    setProgramState(&ProgramCache::singleton().getStandard());
}

Sprite::Sprite(const std::string& picture) : Sprite()
{
    setPicture(picture);
}

Sprite::Sprite(Ref<Texture> texture) : Sprite()
{
    setTexture(std::move(texture));
}

bool Sprite::setPicture(const std::string& name)
{
    // Kept even if there is no such picture.
    m_picture = name;
    const Frame* frame = SheetCache::singleton().getPicture(name);
    if (frame)
        setFrame(*frame);
    else
        setTexture({});
    return frame;
}

void Sprite::setFrame(const Frame& frame)
{
    m_texture = frame.texture;
    m_alphaTexture = frame.alphaTexture;
    m_rect = frame.rect;
    m_offset = frame.offset;
    m_rotated = frame.rotated;
    // Before updateCorners, which measures from the middle of the content size.
    setContentSize(frame.size);
    chooseProgram();
    updateCorners();
}

// A separate alpha texture takes the twin of the standard program.
void Sprite::chooseProgram()
{
    // Any program other than these two was chosen by somebody else and stays.
    ProgramState& standard = ProgramCache::singleton().getStandard();
    ProgramState& twin = ProgramCache::singleton().getStandardAlphaTwin();
    if (m_alphaTexture && getProgramState() == &standard) setProgramState(&twin);
    if (!m_alphaTexture && getProgramState() == &twin) setProgramState(&standard);
}

void Sprite::setTexture(Ref<Texture> texture)
{
    setFrame(Frame(std::move(texture)));
}

void Sprite::setTextureAdd(Ref<Texture> alpha)
{
    m_alphaTexture = std::move(alpha);
    chooseProgram();
    changed();
}

// Call it after setTexture, which would put the whole texture back. Trimming and turning of an
// earlier frame are dropped.
void Sprite::setTextureRect(const Rect& px)
{
    m_rect = px;
    m_offset = {};
    m_rotated = false;
    setContentSize({px.w, px.h});
    updateCorners();
}

void Sprite::setFlip(bool x, bool y)
{
    // Besides saving work, this keeps corners that were edited through getCorners.
    if (m_flipX == x && m_flipY == y) return;
    m_flipX = x, m_flipY = y;
    updateCorners();
}

void Sprite::setBlend(Blend blend)
{
    m_blend = blend;
    changed();
}

std::array<Vertex, 4>& Sprite::getCorners()
{
    changed(); // the caller is about to
    return m_corners;
}

void Sprite::updateCorners()
{
    // Without a texture, 1 by 1 avoids a division by zero.
    const Size whole = m_texture ? m_texture->getSize() : Size{1, 1};
    // Flipping mirrors the trimmed part within the whole picture: at a width of 100 and an offset
    // of 10 the centre is at 60, flipped at 40.
    const Vec2 centre{
        getContentSize().w / 2 + (m_flipX ? -m_offset.x : m_offset.x),
        getContentSize().h / 2 + (m_flipY ? -m_offset.y : m_offset.y)};
    for (size_t i = 0; i < 4; ++i) {
        const bool right = i % 2, top = i / 2;
        // The corners keep their places when flipped and only the texture coordinates change
        // sides. Corner 1, lower right, takes the left edge if flipped in x.
        const float fromLeft = right != m_flipX ? m_rect.w : 0, fromTop = top != m_flipY ? 0 : m_rect.h;
        m_corners[i].x = centre.x + (right ? m_rect.w : -m_rect.w) / 2;
        m_corners[i].y = centre.y + (top ? m_rect.h : -m_rect.h) / 2;
        m_corners[i].u = (m_rect.x + (m_rotated ? m_rect.h - fromTop : fromLeft)) / whole.w;
        m_corners[i].v = (m_rect.y + (m_rotated ? fromLeft : fromTop)) / whole.h;
    }
    changed();
}

void Sprite::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    const Color color = getDisplayedColor();
    // With another blend even a colour of alpha 0 may change what is seen, so only the default one
    // is skipped.
    if (!m_texture || (color.a == 0 && m_blend == Blend())) return;
    const Mat4& t = nodeToWorld;
    // The square of the horizontal scale, which saves a root: twice the size gives 4.
    m_texture->shownAt(t.m[0] * t.m[0] + t.m[1] * t.m[1]);
    const auto out = renderer.addQuads(
        {m_texture.get(), m_alphaTexture.get(), getProgramState(), m_blend}, 1, getGlobalZOrder());
    using Column [[gnu::vector_size(4 * sizeof(float))]] = float;
    // Columns of the matrix, four floats each. The third is left out as corners have z 0. They are
    // copied because the matrix need not be aligned for vectors.
    Column x, y, origin;
    std::memcpy(&x, &t.m[0], sizeof x);
    std::memcpy(&y, &t.m[4], sizeof y);
    std::memcpy(&origin, &t.m[12], sizeof origin);
    for (size_t i = 0; i < 4; ++i) {
        const Vertex& in = m_corners[i];
        const Column place = x * in.x + y * in.y + origin;
        out[i] = {place[0], place[1], place[2], color, in.u, in.v};
    }
}

Ref<Node> Sprite::createCloneInstance() const
{
    return make<Sprite>();
}

void Sprite::copyProperties(const Node& model)
{
    const auto& from = static_cast<const Sprite&>(model);
    m_picture = from.m_picture;
    m_texture = from.m_texture;
    m_alphaTexture = from.m_alphaTexture;
    m_rect = from.m_rect;
    m_offset = from.m_offset;
    // Copied rather than worked out again, so edited corners carry over to the clone.
    m_corners = from.m_corners;
    m_blend = from.m_blend;
    m_rotated = from.m_rotated;
    m_flipX = from.m_flipX;
    m_flipY = from.m_flipY;
    Node::copyProperties(model);
}
