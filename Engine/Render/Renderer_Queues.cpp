/*
 * Turns the recorded commands into as few steps as drawing order allows. `build` walks a queue in
 * order of `globalZ`, goes into groups where they stand, cuts clipped quads where it can, and has
 * `stepFor` choose the step whose index range then grows. Steps, indices and texture slots are
 * written in the same order, so a step's indices lie together from its first one on.
 */
#include "Engine/Render/Renderer_Queues.h"

#include <algorithm>
#include <cmath>
#include <span>

int Renderer::Queues::Step::findTexture(const Material& wanted)
{
    // The texture is the one thing that may differ, so it is made equal before the comparison.
    Material alike = wanted;
    alike.texture = material.texture;
    if (alike != material) return -1;
    const auto end = textures.begin() + textureCount;
    const auto found = std::find(textures.begin(), end, wanted.texture);
    if (found == end) {
        // A separate alpha takes unit 1, where a second picture would go, so such a step stays
        // with one texture.
        if (material.alphaTexture || textureCount == textures.size()) return -1;
        if (material.program && !material.program->getForMany()) return -1;
        // `found` points at the slot being filled: with two textures there, a third goes to slot 2
        // and 2 is returned.
        textures[textureCount++] = wanted.texture;
    }
    return int(found - textures.begin());
}

void Renderer::Queues::build(Queue& queue)
{
    // Marked before its commands are built, or a group that contains itself would never end.
    if (std::exchange(queue.isDrawn, true)) return; // a group in two places, or within itself
    const auto before = [](const Command& a, const Command& b) { return a.globalZ < b.globalZ; };
    // Equal depths keep the order in which they were added, so a plain sort won't do. Most queues
    // have one depth throughout and skip it.
    if (!std::is_sorted(queue.commands.begin(), queue.commands.end(), before))
        std::stable_sort(queue.commands.begin(), queue.commands.end(), before);
    for (const Command& command : queue.commands)
        build(command);
}

// The step that draws these vertices: the last one when it draws alike and reaches them.
Renderer::Queues::Step& Renderer::Queues::stepFor(const Command& command, size_t first, size_t count)
{
    Material material = command.material;
    // Otherwise naming the standard program and leaving it out would look like two materials and
    // split a step.
    if (material.program == &ProgramCache::singleton().getStandard()) material.program = nullptr; // the same
    int texture = -1;
    if (!steps.empty()) {
        Step& last = steps.back();
        // The vertices must lie within `kMaxVertices` of the step's start, or their 16-bit indices
        // could not reach them. Vertices of other steps in between do no harm.
        if (last.custom < 0 && last.clip == command.clip && first >= last.vertex &&
            first + count <= last.vertex + kMaxVertices)
            texture = last.findTexture(material);
    }
    if (texture < 0) {
        steps.push_back({material, command.clip, uint32_t(first), uint32_t(indices.size())});
        texture = 0;
    }
    // Every vertex carries its slot, which both the shader for many textures and the card's search
    // for runs read.
    std::fill_n(&textures[first], count, float(texture));
    return steps.back();
}

// A quad that stands upright in one colour, so that a part of it is one again.
static bool canCut(std::span<const Vertex, 4> quad)
{
    const Vertex &a = quad[0], &b = quad[1], &c = quad[2], &d = quad[3];
    const bool isUpright = a.x == c.x && b.x == d.x && a.y == b.y && c.y == d.y;
    return isUpright && a.color == b.color && a.color == c.color && a.color == d.color;
}

static void cut(std::span<Vertex, 4> quad, const Rect& clip)
{
    // Copies, because the corners are overwritten while later ones still need the old edges.
    const Vertex a = quad[0], b = quad[1], c = quad[2], d = quad[3];
    const auto part = [](float at, float from, float to) {
        // A quad without width or height would divide by zero.
        return from == to ? 0 : (at - from) / (to - from);
    };
    for (Vertex& corner : quad) {
        // With x from 0 to 10, u from 0 to 1 and a clip that starts at 4, the left corners move to
        // 4 and their u to 0.4. A quad wholly outside shrinks to no area and draws nothing.
        corner.x = std::clamp(corner.x, clip.x, clip.right());
        corner.y = std::clamp(corner.y, clip.y, clip.top());
        const float x = part(corner.x, a.x, d.x), y = part(corner.y, a.y, d.y);
        corner.u = std::lerp(std::lerp(a.u, b.u, x), std::lerp(c.u, d.u, x), y);
        corner.v = std::lerp(std::lerp(a.v, b.v, x), std::lerp(c.v, d.v, x), y);
    }
}

// Cuts what is drawn to its clip, so that lists and framed pictures need no draw calls of their own. False: the card
// has to do it.
bool Renderer::Queues::cut(const Command& command)
{
    const Rect& clip = clips[command.clip].world;
    const auto isInside = [&](const Vertex& v) { return clip.contains({v.x, v.y}); };
    const std::span<Vertex> all(&vertices[command.vertex], command.vertices);
    // Under another camera, or off the plane z = 0, the clip's world rectangle need not match its
    // pixels.
    if (!isFlat || std::ranges::any_of(all, [](const Vertex& v) { return v.z != 0; })) return false;
    if (std::ranges::all_of(all, isInside)) return true;
    if (command.kind != Command::Quads) return false;
    const auto quad = [&](size_t first) { return std::span<Vertex, 4>(&all[first], 4); };
    // All quads are checked before the first is changed, so false leaves the vertices as they
    // were.
    for (size_t i = 0; i < all.size(); i += 4)
        if (!canCut(quad(i)) && !std::ranges::all_of(quad(i), isInside)) return false;
    for (size_t i = 0; i < all.size(); i += 4)
        if (!std::ranges::all_of(quad(i), isInside)) ::cut(quad(i), clip);
    return true;
}

const std::vector<uint16_t> Renderer::Queues::s_quads = [] {
    std::vector<uint16_t> corners;
    // Two triangles a quad: the first gives 0, 1, 2, 2, 1, 3, the second 4, 5, 6, 6, 5, 7. They
    // are made once and copied from then on.
    for (size_t quad = 0; quad < kMaxVertices; quad += 4)
        for (const size_t i : {0, 1, 2, 2, 1, 3})
            corners.push_back(uint16_t(quad + i));
    return corners;
}();

void Renderer::Queues::build(Command command)
{
    if (command.clip) {
        const Clip& clip = clips[command.clip];
        // Nothing could show through an empty clip, so whole groups and custom draws are left out
        // as well.
        if (clip.width == 0 || clip.height == 0) return;
        const bool hasVertices = command.kind == Command::Quads || command.kind == Command::Triangles;
        // The command is a copy, so this changes nothing in the queue. Once cut, it can share a
        // step with neighbours that have no clip.
        if (hasVertices && cut(command)) command.clip = 0;
    }
    switch (command.kind) {
    // The group's commands bring the clips they were added under; the one of this command has done
    // its work above.
    case Command::Group: build(groups[command.index]); break;
    case Command::Custom: steps.push_back({.clip = command.clip, .custom = int(command.index)}); break;
    case Command::Triangles: {
        Step& step = stepFor(command, command.vertex, command.vertices);
        for (size_t i = 0; i < command.indices; ++i)
            indices.push_back(uint16_t(command.vertex - step.vertex + triangles[command.index + i]));
        step.indices += command.indices;
        break;
    }
    case Command::Quads:
        // Joined quads may exceed what one step can reach, so they go out in portions, for which
        // `stepFor` may open further steps.
        for (size_t done = 0; done < command.vertices;) {
            const size_t first = command.vertex + done,
                         count = std::min(command.vertices - done, kMaxVertices);
            Step& step = stepFor(command, first, count);
            // Eight vertices are two quads and need 12 indices. `corner` is how far they lie
            // behind the step's start; at 0 the copied pattern fits as it is.
            const size_t at = indices.size(), added = count / 4 * 6, corner = first - step.vertex;
            indices.insert(indices.end(), s_quads.begin(), s_quads.begin() + ptrdiff_t(added));
            for (size_t i = at; corner && i < indices.size(); ++i)
                indices[i] = uint16_t(indices[i] + corner);
            step.indices += uint32_t(added);
            done += count;
        }
        break;
    }
}
