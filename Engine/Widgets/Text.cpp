/*
 * Shows a block of text whose size either follows the text or is fixed by a box. Changes to text,
 * style, area or size pass through `refresh`, which settles the wrap width first and then, without
 * a box, takes the size of the rendered text. `m_hasBox` records which of the two rules holds, so
 * it must be set before `refresh` runs.
 */
#include "Engine/Widgets/Text.h"

void Text::refresh()
{
    if (!m_area) { // the box decides
        // Only a box with room for two lines wraps: with lines of 20, one 40 high does and one 39
        // high stays on a single line.
        const bool hasRoom = m_hasBox && getContentSize().h >= 2 * m_block.getLineHeight();
        m_block.setWrapWidth(hasRoom ? getContentSize().w : 0);
    }
    // The base version is called on purpose: the override would mark the size as a box and call
    // `refresh` again.
    if (!m_hasBox) Widget::setContentSize(getRenderedSize());
    changed();
}

void Text::setText(const std::string& text)
{
    if (m_block.setText(text)) refresh();
}

void Text::setTextStyle(const TextStyle& style)
{
    if (m_block.getStyle() == style) return;
    m_block.setStyle(style);
    refresh();
}

void Text::setAlign(Align align, VerticalAlign vertical)
{
    m_block.setAlign(align, vertical);
    changed();
}

void Text::setTextArea(Size area)
{
    m_area = area;
    m_block.setWrapWidth(area.w);
    if (area.w > 0 && area.h > 0) Widget::setContentSize(area);
    // An area of 200 by 0 fixes only the width, and the height follows the text unless a box was
    // there before. An empty area ends the box.
    m_hasBox = area != Size() && (m_hasBox || area.h > 0);
    refresh();
}

Size Text::getRenderedSize() const
{
    Size size = m_block.getSize();
    // Wrapped text takes the full wrap width instead of that of its longest line.
    if (m_block.getWrapWidth() > 0 && (m_area || m_block.getLines() > 1)) size.w = m_block.getWrapWidth();
    return size;
}

void Text::setClipping(bool on, bool showEnd)
{
    m_clipping = on;
    m_block.setClipping(on, showEnd);
    changed();
}

void Text::setContentSize(Size size)
{
    Widget::setContentSize(size);
    // An empty size gives the choice back to the text.
    m_hasBox = size != Size();
    refresh();
}

void Text::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    m_block.draw(
        renderer, nodeToWorld, getContentSize(), {getDisplayedColor(), getProgramState(), getGlobalZOrder()});
}

Ref<Node> Text::createCloneInstance() const
{
    return cloneInstance(*this);
}

void Text::copyProperties(const Node& model)
{
    const auto& from = static_cast<const Text&>(model);
    m_block = from.m_block;
    m_area = from.m_area;
    m_clipping = from.m_clipping;
    setLayoutText(from.getLayoutText());
    Widget::copyProperties(model);
    // Comes last, because the base class may set the size through the override, which changes this
    // flag.
    m_hasBox = from.m_hasBox;
}
