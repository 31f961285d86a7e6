#include "UI/Foundation/Nodes/NodeTools.h"

#include "Base/LookUp.h"
#include "Engine/Events/Touch.h"

void CUINode::initScale(float factor)
{
    m_factor = factor;
    setScale(1, 1);
}

const CUIParameterContainer::Value* CUIParameterContainer::getNodeParameter(const std::string& name) const
{
    return lookUp(m_values, name);
}

static void setPaused(Node* node, bool paused)
{
    if (!node) return;
    paused ? node->pause() : node->resume();
    for (const auto& child : node->getChildren())
        setPaused(child.get(), paused);
}

void AnimUtil::pauseAnim(Node* node)
{
    setPaused(node, true);
}

void AnimUtil::resumeAnim(Node* node)
{
    setPaused(node, false);
}

bool IsTouchInside(const Touch& touch, const Node& node)
{
    return node.getParent() &&
        node.getBoundingBox().contains(node.getParent()->toNodeSpace(touch.getLocation()));
}
