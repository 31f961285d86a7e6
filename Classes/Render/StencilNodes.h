#pragma once
#include "Engine/Scene/Node.h"

// Between these two, each pixel is drawn once only.
class StenciExclusiveNode final : public Node {
public:
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;
};
class StenciCloseNode final : public Node {
public:
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;
};

// A place in the order of drawing where nothing happens: each camera's picture begins with a clean stencil.
class StencilClearNode final : public Node {
public:
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;
};
