#include "Engine/Render/NineSlice.h"

#include "Engine/Render/ProgramState.h"

#include <algorithm>
#include <utility>

NineSlice::NineSlice()
{
    setAnchorPoint({0.5f, 0.5f});
    setProgramState(&ProgramCache::singleton().getStandard());
}

bool NineSlice::setPicture(const std::string& name)
{
    const Frame* frame = SheetCache::singleton().getPicture(name);
    const auto before = std::exchange(m_frame, frame ? *frame : Frame()).texture;
    if (getContentSize() == Size{}) setContentSize(m_frame.size);
    if (m_picture != name || m_frame.texture != before) changed();
    m_picture = name;
    return frame;
}

void NineSlice::setInsets(Insets insets)
{
    if (std::exchange(m_insets, insets) != insets) changed();
}

void NineSlice::setSlicing(bool on)
{
    if (std::exchange(m_slicing, on) != on) changed();
}

void NineSlice::setFlip(bool x, bool y)
{
    m_flipX = x, m_flipY = y;
    changed();
}

void NineSlice::setShown(float from, float to)
{
    if (m_shownFrom == from && m_shownTo == to) return;
    m_shownFrom = from, m_shownTo = to;
    changed();
}

void NineSlice::setBlend(Blend blend)
{
    m_blend = blend;
    changed();
}

namespace {

// Where the slices of one axis begin and end, in the picture and in the node, both from the left or the bottom.
struct Axis {
    std::array<float, 4> picture, node;

    // `begin` and `end` hold what was not trimmed away of the picture.
    Axis(float pictureSize, float nodeSize, float begin, float end, float before, float after)
    {
        before = std::clamp(before, 0.f, pictureSize);
        after = std::clamp(after, 0.f, pictureSize - before);
        // A node too small for both corners shrinks them alike.
        const float shrunk = before + after > nodeSize && nodeSize >= 0 ? nodeSize / (before + after) : 1;
        const float middle = pictureSize - before - after, stretched = nodeSize - (before + after) * shrunk;
        picture = {begin, std::clamp(before, begin, end), std::clamp(pictureSize - after, begin, end), end};
        for (size_t i = 0; i < 4; ++i) {
            const float at = picture[i];
            if (at <= before)
                node[i] = at * shrunk;
            else if (at >= pictureSize - after)
                node[i] = nodeSize - (pictureSize - at) * shrunk;
            else
                node[i] = before * shrunk + (at - before) / middle * stretched;
        }
    }
    void flip(float nodeSize)
    {
        for (float& at : node)
            at = nodeSize - at;
    }
    void cut(float from, float to) // of the node
    {
        const Axis whole = *this;
        for (size_t i = 0; i < 4; ++i) {
            node[i] = std::clamp(whole.node[i], from, to);
            if (node[i] != whole.node[i]) picture[i] = whole.pictureAt(node[i]);
        }
    }
    bool isUsed(size_t i) const // a slice that shows something begins or ends there
    {
        return (i > 0 && picture[i - 1] != picture[i]) || (i < 3 && picture[i] != picture[i + 1]);
    }
    float pictureAt(float inNode) const
    {
        for (size_t i = 0; i < 3; ++i) {
            const float share = (inNode - node[i]) / (node[i + 1] - node[i]);
            if (share >= 0 && share <= 1) return picture[i] + (picture[i + 1] - picture[i]) * share;
        }
        return (inNode < node[0]) == (node[0] < node[3]) ? picture[0] : picture[3]; // where it was trimmed
    }
};

} // namespace

void NineSlice::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    const Color color = getDisplayedColor();
    if (!m_frame.texture || (color.a == 0 && m_blend == Blend())) return;
    const Rect& rect = m_frame.rect;
    const Size picture = m_frame.size, size = getContentSize();
    Insets in = m_insets;
    if (!m_slicing)
        in = {};
    else if (in == Insets{})
        in = {picture.w / 3, picture.h / 3, picture.w / 3, picture.h / 3};
    const Mat4& t = nodeToWorld;
    if (m_slicing) { // it has no smaller copies: once drawn anew for a near look, it would be jagged from afar
        m_frame.texture->setLevels(false);
    } else {
        const float stretched = std::max(size.w / picture.w, size.h / picture.h);
        m_frame.texture->shownAt((t.m[0] * t.m[0] + t.m[1] * t.m[1]) * stretched * stretched);
    }
    const float left = (picture.w - rect.w) / 2 + m_frame.offset.x;
    const float bottom = (picture.h - rect.h) / 2 + m_frame.offset.y;
    Axis x(picture.w, size.w, left, left + rect.w, in.left, in.right);
    Axis y(picture.h, size.h, bottom, bottom + rect.h, in.bottom, in.top);
    if (m_flipX) x.flip(size.w);
    if (m_flipY) y.flip(size.h);
    if (m_shownFrom > 0 || m_shownTo < 1) x.cut(m_shownFrom * size.w, m_shownTo * size.w);

    std::array<Vertex, 16> grid;
    for (size_t i = 0; i < grid.size(); ++i) {
        const size_t column = i % 4, row = i / 4;
        if (!x.isUsed(column) || !y.isUsed(row)) continue;
        const float atX = x.node[column], atY = y.node[row];
        const Vec2 uv = m_frame.toTexture(x.picture[column] - left, bottom + rect.h - y.picture[row]);
        grid[i] = {
            t[0] * atX + t[4] * atY + t[12],
            t[1] * atX + t[5] * atY + t[13],
            t[2] * atX + t[6] * atY + t[14],
            color,
            uv.x,
            uv.y};
    }
    std::array<size_t, 9> cells;
    size_t count = 0;
    for (size_t cell = 0; cell < 9; ++cell) {
        const size_t column = cell % 3, row = cell / 3;
        const bool isEmpty =
            x.picture[column] == x.picture[column + 1] || y.picture[row] == y.picture[row + 1];
        if (!isEmpty) cells[count++] = row * 4 + column;
    }
    const Material material{m_frame.texture.get(), m_frame.alphaTexture.get(), getProgramState(), m_blend};
    const auto out = renderer.addQuads(material, count, getGlobalZOrder());
    for (size_t i = 0; i < count; ++i) {
        const size_t corner = cells[i];
        out[i * 4] = grid[corner], out[i * 4 + 1] = grid[corner + 1];
        out[i * 4 + 2] = grid[corner + 4], out[i * 4 + 3] = grid[corner + 5];
    }
}

Ref<Node> NineSlice::createCloneInstance() const
{
    return make<NineSlice>();
}

void NineSlice::copyProperties(const Node& model)
{
    const auto& from = static_cast<const NineSlice&>(model);
    m_picture = from.m_picture;
    m_frame = from.m_frame;
    m_insets = from.m_insets;
    m_blend = from.m_blend;
    m_shownFrom = from.m_shownFrom;
    m_shownTo = from.m_shownTo;
    m_slicing = from.m_slicing;
    m_flipX = from.m_flipX;
    m_flipY = from.m_flipY;
    Node::copyProperties(model);
}
