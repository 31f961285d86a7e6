#include "Engine/Render/Renderer.h"

#include "Engine/Scene/Node.h"

const Blend Blend::kAlpha{}, Blend::kAdditive{0x0302, 1}, Blend::kPremultiplied{1, 0x0303};

struct Renderer::Queues {
    std::vector<Vertex> vertices;
};

Renderer::Renderer() : m_queues(std::make_unique<Queues>()) {}
Renderer::~Renderer() = default;

std::span<Vertex> Renderer::addQuads(const Material&, size_t quads, float)
{
    auto& vertices = m_queues->vertices;
    if (vertices.size() < quads * 4) vertices.resize(quads * 4);
    return {vertices.data(), quads * 4};
}

void Renderer::addTriangles(const Material&, std::span<const Vertex>, std::span<const uint16_t>, float) {}
void Renderer::addCustom(std::function<void()>, float) {}
void Renderer::pushClip(const Rect&) {}
void Renderer::popClip() {}

void Renderer::draw(Node& scene)
{
    scene.visit(*this, {}, false);
}
