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
struct Image;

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

// Draws the scene. Nodes hand over quads in world space while they are visited; neighbours in drawing order go out in
// one draw call, but for other programs, blending and clips. Without a GL context (most tests) it only counts them.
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
    // Direct GL, with the blending and depth test of the renderer. Programs, buffers, textures and blending are
    // put right again afterwards; a stencil test stays for what follows.
    void addCustom(std::function<void()> draw, float globalZ = 0);

    // What is added between these is clipped to the rectangle (in world space, within those around it).
    void pushClip(const Rect& world);
    void popClip();

    // A group owns a queue: what is added between push and pop is drawn where `addGroup` is first called with it.
    int createGroup();
    void pushGroup(int group);
    void popGroup();
    void addGroup(int group, float globalZ = 0);

    void setDepthTest(bool on) { m_depthTest = on; }
    unsigned getCameraMask() const { return m_cameraMask; }            // of the camera that draws
    const Mat4& getViewProjection() const { return m_viewProjection; } // likewise
    void addCamera(Camera& camera);                                    // they do it themselves
    void removeCamera(Camera& camera);

    // For the director, the window and tests.
    void draw(Node& scene);
    // From the second time on it raises "event_renderer_recreated", then "event_come_to_foreground".
    void contextCreated();
    void contextLost();
    bool hasContext() const;
    Image readPicture();                       // the running scene, drawn anew; empty without a context
    bool savePicture(const std::string& file); // the same as PNG
    struct Statistics {
        size_t drawCalls = 0, vertices = 0;
    };
    const Statistics& getStatistics() const { return m_statistics; } // of the last frame
    void countDrawing(size_t vertices) { ++m_statistics.drawCalls, m_statistics.vertices += vertices; }

private:
    struct Queues;
    struct Card;
    void drawOnce(Node& scene, unsigned cameraMask, const Mat4& viewProjection);
    std::unique_ptr<Queues> m_queues;
    std::unique_ptr<Card> m_card;
    std::vector<Camera*> m_cameras;
    Statistics m_statistics;
    Mat4 m_viewProjection;
    unsigned m_cameraMask = 1;
    bool m_depthTest = false, m_hadContext = false;
};
