#pragma once
#include "Engine/Widgets/Widget.h"

// Holds the markers of a map that is zoomed: they keep their size on the screen, but stand where the map's scale puts
// them. Children with a negative order are drawn in the map's own scale of this node, where they stand.
class ScaleIndepentNode final : public Node {
public:
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;

protected:
    Ref<Node> createCloneInstance() const override { return make<ScaleIndepentNode>(); }
};

// Takes the place of such a marker, and its touches: within the area that the marker covers on the screen.
class ScaleIndepentTouch final : public Widget {
public:
    // The reference tells the map's scale; it lives as long as the map.
    ScaleIndepentTouch(const Node* reference, Ref<Node> content);
    bool hitTest(Vec2 world) const override;

private:
    const Node* m_reference;
};
