#pragma once
#include "Engine/Scene/Node.h"

class Controls;
class IEffect;

Vec2 middleIn(const Node& layer, const Node& node);

// A short effect in the middle of the node, above all screens: it goes on when the node is drawn again or leaves.
IEffect* flash(const Node* node, int effect); // null: there is no such node or effect

// What the player gained flies, in a bow, from where it showed to the middle of what holds it. That swells when it comes.
struct Flight {
    const Node& from;
    Ref<Node> to;
    float restScale = 1; // of the target, which may still be swollen from the one before
    std::function<void()> landed = {};
};
void fly(const Ref<Node>& icon, Node& layer, const Flight& flight);

// What the player has is more or less now: beside its number, if the screen shows it, the difference rises or falls.
void showChange(Node& screen, Controls& ui, int attribute, int64_t before, int64_t now);
