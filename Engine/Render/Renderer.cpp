#include "Engine/Render/Renderer.h"

#include "Engine/Scene/Node.h"

struct Renderer::Queues {};

Renderer::Renderer() = default;
Renderer::~Renderer() = default;

void Renderer::draw(Node& scene)
{
    scene.visit(*this, {}, false);
}
