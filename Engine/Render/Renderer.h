#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Object.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

class Camera;
class Node;
class ProgramState;
class Texture;

struct Vertex {
    float x = 0, y = 0, z = 0;
    Color color; // not premultiplied
    float u = 0, v = 0;
};

struct Blend { // GL's factors
    unsigned source = 0x0302, destination = 0x0303;
    bool operator==(const Blend&) const = default;
    static const Blend kAlpha, kAdditive, kPremultiplied;
};

// What can be drawn in one call.
struct Material {
    Texture* texture = nullptr;      // null: white
    Texture* alphaTexture = nullptr; // of compressed sheets
    ProgramState* program = nullptr; // null: the standard program
    Blend blend;
    bool operator==(const Material&) const = default;
};

// Draws the scene. Nodes hand over quads in world space while they are visited; neighbours in drawing order with
// the same material go out in one draw call. Without a GL context (most tests) everything is counted, nothing drawn.
class Renderer final : public Single<Renderer> {
public:
    Renderer();
    ~Renderer();

    // For Node::draw. Four corners a quad: lower left, lower right, upper left, upper right. The caller fills the
    // vertices at once; they are valid until the next call.
    std::span<Vertex> addQuads(const Material& material, size_t quads, float globalZ = 0);
    void addTriangles(
        const Material& material, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
        float globalZ = 0);
    void addCustom(
        std::function<void()> draw, float globalZ = 0); // direct GL; the renderer restores its state

    // What is added between these is clipped to the rectangle (in world space, within those around it).
    void pushClip(const Rect& world);
    void popClip();

    // A group owns a queue: what is added between push and pop is drawn where `addGroup` was called with it.
    int createGroup();
    void pushGroup(int group);
    void popGroup();
    void addGroup(int group, float globalZ = 0);

    void setDepthTest(bool on) { m_depthTest = on; }
    unsigned getCameraMask() const { return m_cameraMask; } // of the camera that draws
    const Mat4& getViewProjection() const;

    // For the director, the window and tests.
    void draw(Node& scene);
    void
    contextCreated(); // programs and textures come (back) into being; raises "event_renderer_recreated" from the second time on
    void contextLost();
    bool hasContext() const { return m_hasContext; }
    bool savePicture(const std::string& file); // the last frame as PNG
    struct Statistics {
        size_t drawCalls = 0, vertices = 0;
    };
    const Statistics& getStatistics() const { return m_statistics; } // of the last frame

private:
    struct Queues;
    std::unique_ptr<Queues> m_queues;
    Statistics m_statistics;
    unsigned m_cameraMask = 1;
    bool m_hasContext = false, m_depthTest = false;
};
