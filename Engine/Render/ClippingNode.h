#pragma once
#include "Engine/Scene/Node.h"

// Shows its children only where its stencil would be drawn. Without a stencil it shows them whole.
class ClippingNode : public Node {
public:
    explicit ClippingNode(Ref<Node> stencil = {});
    const char* kind() const override { return "clipping"; }
    void setStencil(Ref<Node> stencil); // with all that is below it, which is not to be drawn elsewhere
    Node* getStencil() const;
    void setAlphaThreshold(float threshold); // what is more opaque than this counts; 0 at first
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    class Holder;
    Holder* m_holder = nullptr; // a child of this node, drawn before all others
    Ref<ProgramState> m_program;
    float m_threshold = 0;
};
