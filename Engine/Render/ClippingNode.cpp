/*
 * Clips children by drawing the stencil node into one bit of the stencil buffer and then letting
 * pixels pass only where that bit and those of the surrounding clipping nodes are set. The stencil
 * hangs below a hidden holder, which is the first child, so the ordinary visit of the children
 * reaches it before the content. The state of the graphics context is changed by commands among
 * the drawing commands; they capture their bits by value, because s_bits has moved on when the
 * visit is over.
 */
#include "Engine/Render/ClippingNode.h"

#include "Engine/Render/Gl.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Renderer.h"

#include <limits>

// Clipping nodes within each other take one bit of the stencil buffer each, from the lowest on. These are the bits of
// those that are being visited.
static unsigned s_bits = 0;

class ClippingNode::Holder final : public Node {
public:
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override
    {
        if (!isOn) return;
        // In a second clipping node within a first, all is 3, around is 1 and own is 2. The mask
        // limits clearing and writing to bit 2, and the test lets the stencil mark only pixels
        // where bit 1 is set already.
        const unsigned all = s_bits, around = all >> 1, own = all ^ around;
        renderer.addCustom([=] {
            glEnable(GL_STENCIL_TEST);
            glStencilMask(own);
            glClear(GL_STENCIL_BUFFER_BIT);
            glStencilFunc(GL_EQUAL, int(all), around);
            glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
            glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        });
        Node::visit(renderer, parent, parentMoved);
        renderer.addCustom([=] {
            glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
            glStencilFunc(GL_EQUAL, int(all), all);
            glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        });
    }
    bool isOn = false; // while its clipping node is visited

protected:
    Ref<Node> createCloneInstance() const override { return {}; } // the clipping node makes its own
};

ClippingNode::ClippingNode(Ref<Node> stencil)
    : m_program(make<ProgramState>(ProgramCache::singleton().get(ProgramCache::kAlphaTest)))
{
    m_program->setUniform("u_alphaThreshold", 0.f);
    setStencil(std::move(stencil));
}

static void setProgram(Node& node, const Ref<ProgramState>& program)
{
    node.getInnerRenderer()->setProgramState(program);
    for (const auto& child : node.getChildren())
        setProgram(*child, program);
}

void ClippingNode::setStencil(Ref<Node> stencil)
{
    if (m_holder) m_holder->removeFromParent();
    m_holder = nullptr;
    if (!stencil) return;
    // The program is handed to the nodes that are below the stencil at this moment. They share one
    // state, so a later threshold reaches them all through a single uniform.
    setProgram(*stencil, m_program);
    auto holder = make<Holder>();
    m_holder = holder.get();
    holder->addChild(std::move(stencil));
    // The lowest order puts the holder before the other children, whose test needs the finished
    // bit. The node owns the holder as its child; m_holder only points to it.
    addChild(std::move(holder), std::numeric_limits<int>::min());
}

Node* ClippingNode::getStencil() const
{
    return m_holder && !m_holder->getChildren().empty() ? m_holder->getChildren()[0].get() : nullptr;
}

void ClippingNode::setAlphaThreshold(float threshold)
{
    m_threshold = threshold;
    m_program->setUniform("u_alphaThreshold", threshold);
}

void ClippingNode::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    const unsigned around = s_bits, all = around << 1 | 1;
    // With eight bits in use, all becomes 0x1ff and the node draws its children under the
    // surrounding clipping. Its holder stays off, so the stencil does not appear as a picture.
    const bool clips = isVisible() && m_holder && all <= 0xff; // the ninth within each other clips no further
    if (!clips) {
        Node::visit(renderer, parent, parentMoved);
        return;
    }
    s_bits = all;
    m_holder->isOn = true;
    Node::visit(renderer, parent, parentMoved);
    m_holder->isOn = false;
    s_bits = around;
    // Gives the siblings that follow the test of the surrounding nodes again; the outermost node
    // switches the test off.
    renderer.addCustom([=] {
        glStencilMask(0xff);
        glStencilFunc(GL_EQUAL, int(around), around);
        if (!around) glDisable(GL_STENCIL_TEST);
    });
}

Ref<Node> ClippingNode::createCloneInstance() const
{
    return make<ClippingNode>();
}

void ClippingNode::copyProperties(const Node& model)
{
    Node::copyProperties(model);
    const auto& from = static_cast<const ClippingNode&>(model);
    setStencil(from.getStencil() ? from.getStencil()->clone() : Ref<Node>());
    setAlphaThreshold(from.m_threshold);
}
