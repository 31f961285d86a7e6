#include "Engine/Render/Renderer_Queues.h"

#include <algorithm>

int Renderer::Queues::Step::findTexture(const Material& wanted)
{
    Material alike = wanted;
    alike.texture = material.texture;
    if (alike != material) return -1;
    const auto end = textures.begin() + textureCount;
    const auto found = std::find(textures.begin(), end, wanted.texture);
    if (found == end) {
        if (material.alphaTexture || textureCount == textures.size()) return -1;
        if (material.program && !material.program->getForMany()) return -1;
        textures[textureCount++] = wanted.texture;
    }
    return int(found - textures.begin());
}

void Renderer::Queues::build(Queue& queue)
{
    if (std::exchange(queue.isDrawn, true)) return; // a group in two places, or within itself
    const auto before = [](const Command& a, const Command& b) { return a.globalZ < b.globalZ; };
    if (!std::is_sorted(queue.commands.begin(), queue.commands.end(), before))
        std::stable_sort(queue.commands.begin(), queue.commands.end(), before);
    for (const Command& command : queue.commands)
        build(command);
}

// The step that draws these vertices: the last one when it draws alike and reaches them.
Renderer::Queues::Step& Renderer::Queues::stepFor(const Command& command, size_t first, size_t count)
{
    Material material = command.material;
    if (material.program == &ProgramCache::singleton().getStandard()) material.program = nullptr; // the same
    int texture = -1;
    if (!steps.empty()) {
        Step& last = steps.back();
        if (last.custom < 0 && last.clip == command.clip && first >= last.vertex &&
            first + count <= last.vertex + kMaxVertices)
            texture = last.findTexture(material);
    }
    if (texture < 0) {
        steps.push_back({material, command.clip, uint32_t(first), uint32_t(indices.size())});
        texture = 0;
    }
    std::fill_n(&textures[first], count, float(texture));
    return steps.back();
}

void Renderer::Queues::build(const Command& command)
{
    const Clip& clip = clips[command.clip];
    if (command.clip && (clip.width == 0 || clip.height == 0)) return;
    switch (command.kind) {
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
        for (size_t done = 0; done < command.vertices;) {
            const size_t first = command.vertex + done,
                         count = std::min(command.vertices - done, kMaxVertices);
            Step& step = stepFor(command, first, count);
            const size_t at = indices.size(), added = count / 4 * 6;
            indices.resize(at + added);
            uint16_t* out = &indices[at];
            for (size_t corner = first - step.vertex; out != indices.data() + at + added; corner += 4)
                for (const int i : {0, 1, 2, 2, 1, 3})
                    *out++ = uint16_t(corner + size_t(i));
            step.indices += uint32_t(added);
            done += count;
        }
        break;
    }
}
