#pragma once
#include "Engine/Scene/Node.h"

// A plain node as large as the view; its own position ignores the anchor.
class Layer : public Node {
public:
    Layer();
    const char* kind() const override { return "layer"; }
};

// The root of what is on screen. The director runs one.
class Scene : public Layer {
public:
    const char* kind() const override { return "scene"; }
};
