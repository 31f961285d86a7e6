#include "Engine/Text/Label.h"

Label::Label()
{
    setAnchorPoint({0.5f, 0.5f});
}

void Label::resize()
{
    const Size letters = m_block.getSize();
    setContentSize({m_area.w > 0 ? m_area.w : letters.w, m_area.h > 0 ? m_area.h : letters.h});
    changed();
}

void Label::setText(std::string text)
{
    if (m_block.setText(std::move(text))) resize();
}

void Label::setStyle(TextStyle style)
{
    if (m_block.getStyle() == style) return;
    m_block.setStyle(std::move(style));
    resize();
}

void Label::setAlign(Align align, VerticalAlign vertical)
{
    m_block.setAlign(align, vertical);
    changed();
}

void Label::setArea(Size area)
{
    m_area = area;
    m_block.setWrapWidth(area.w);
    resize();
}

void Label::setClipping(bool on, bool showEnd)
{
    m_block.setClipping(on, showEnd);
    changed();
}

void Label::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    m_block.draw(
        renderer, nodeToWorld, getContentSize(), {getDisplayedColor(), getProgramState(), getGlobalZOrder()});
}

Ref<Node> Label::createCloneInstance() const
{
    return make<Label>();
}

void Label::copyProperties(const Node& model)
{
    const auto& from = static_cast<const Label&>(model);
    m_block = from.m_block;
    m_area = from.m_area;
    Node::copyProperties(model);
}
