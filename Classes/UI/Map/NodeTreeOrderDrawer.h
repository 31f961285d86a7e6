#pragma once
#include "Engine/Core/Single.h"
#include "Engine/Scene/Node.h"

// Holds the name plates of the map in the flat layer above it: nothing that stands on the ground covers them, they are as
// sharp as any text, and fingers and scripts find them. Each follows its place on the ground.
class NodeTreeOrderDrawer final : public Node {
public:
    // The plate leaves its parent and follows the point of `model` at which it stood. It goes when the model does.
    void hook(Node& model, Ref<Node> plate);
    void unhook(const Node& model);
    void drop(Node& plate); // only that one
    void follow();          // after each move of the map
    void follow(const Node& model);

private:
    struct Hook {
        Node* model;
        Ref<Node> plate;
        Vec2 at;
        bool isSeen = true; // the model; it may hide the plate alone
    };
    void place(Hook& hook) const;
    std::vector<Hook> m_hooks;
};
