#include "UI/Foundation/Nodes/BatchNodes.h"

#include "UI/Foundation/CBaseUIHelper.h"

void CUIBatchNode::addChild(Ref<Node> child, int z)
{
    if (const auto* picture = dynamic_cast<const Sprite*>(child.get()); picture && !m_texture) {
        m_texture = picture->getTexture();
        m_blend = picture->getBlend();
    }
    Node::addChild(std::move(child), z);
}

CUISpriteBatchNode::CUISpriteBatchNode(const std::string& file)
{
    m_texture = TextureCache::singleton().get(file);
}

void CUISpriteBatchNode::setGray(bool gray)
{
    ::setGray(this, gray);
}

void CUIParticleSystemQuad2::setVisible(bool visible)
{
    if (visible && !isVisible()) reset();
    Particles::setVisible(visible);
}
