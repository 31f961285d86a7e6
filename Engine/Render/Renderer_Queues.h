#pragma once
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Renderer.h"

#include <array>
#include <functional>
#include <vector>

// What nodes handed over for the picture of one camera, and the draw calls that it comes to.
struct Renderer::Queues {
    static constexpr size_t kMaxVertices = 65536; // in one draw call: indices have 16 bits

    struct Clip { // in pixels of the frame
        int x = 0, y = 0, width = 0, height = 0;
        Rect world; // the same
        bool operator==(const Clip&) const = default;
    };

    struct Command {
        enum Kind : uint8_t { Quads, Triangles, Custom, Group };
        Kind kind = Quads;
        Material material;
        float globalZ = 0;
        uint32_t clip = 0;
        uint32_t vertex = 0, vertices = 0; // the first one and how many
        uint32_t index = 0, indices = 0; // of triangles; `index` is also the number of a function or a group
    };

    struct Queue {
        std::vector<Command> commands;
        bool isDrawn = false;
    };

    struct Step { // one draw call, or a function
        Material material;
        uint32_t clip = 0;
        uint32_t vertex = 0; // what index 0 means
        uint32_t index = 0, indices = 0;
        int custom = -1;
        size_t textureCount = 1;
        std::array<Texture*, ProgramCache::kMostTextures> textures{material.texture};

        // Which of its textures is that of the material. Most programs take several; -1: this needs another step.
        int findTexture(const Material& wanted);
    };

    std::vector<Vertex> vertices; // grows only; `used` of them count
    std::vector<float> textures;  // for each vertex, which of its step's
    size_t used = 0;
    std::vector<uint16_t> triangles;
    std::vector<std::function<void()>> customs;
    std::vector<Clip> clips{{}}; // the first one means none
    std::vector<uint32_t> clipStack{0};
    std::vector<Queue> groups{1}; // the first one is the scene's own
    std::vector<int> groupStack{0};
    bool isFlat = true; // what lies at z 0 is seen at its place in the world

    std::vector<uint16_t> indices;
    std::vector<Step> steps;
    static const std::vector<uint16_t> s_quads; // the indices of as many quads as a draw call takes

    void add(const Command& command) { groups[size_t(groupStack.back())].commands.push_back(command); }
    Vertex* grow(size_t count)
    {
        if (vertices.size() < used + count) {
            vertices.resize(std::max(used + count, vertices.size() * 2));
            textures.resize(vertices.size());
        }
        used += count;
        return &vertices[used - count];
    }
    void clear()
    {
        used = 0;
        triangles.clear(), customs.clear(), indices.clear(), steps.clear();
        clips.resize(1), clipStack.resize(1), groupStack.resize(1);
        for (auto& group : groups)
            group.commands.clear(), group.isDrawn = false;
    }

    void build(Queue& queue);
    void build(Command command);
    bool cut(const Command& command);
    Step& stepFor(const Command& command, size_t first, size_t count);
};
