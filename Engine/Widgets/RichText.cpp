/*
 * Collects runs of text and pictures and hands them to a TextBlock, which lays them into lines.
 * Changes do not lay out at once: markForLayout() clears m_isLaidOut and registers with the
 * Director, and layOut() builds the parts, the size and the picture sprites. Parts and elements
 * share their indices, which is how a picture finds its box and a touch finds the element to
 * click.
 */
#include "Engine/Widgets/RichText.h"

#include "Engine/App/Director.h"

#include <algorithm>

RichText::RichText()
{
    setAnchorPoint({});
}

void RichText::markForLayout()
{
    // Registers once for a series of changes, until layOut() sets the flag again. It starts out
    // true, as an empty text needs no layout.
    if (!std::exchange(m_isLaidOut, false)) return;
    Director::singleton().layOutBeforeDrawing(*this);
    changed();
}

// Content

void RichText::add(RichElement element)
{
    if (element.click) setTouchEnabled(true);
    m_elements.push_back(std::move(element));
    markForLayout();
}

void RichText::clear()
{
    m_text.clear();
    m_elements.clear();
    markForLayout();
}

void RichText::setText(const std::string& text)
{
    clear();
    // Set after clear(), which empties it. Elements added one by one do not appear in m_text.
    m_text = text;
    if (!text.empty()) add({.text = text, .style = m_style});
}

void RichText::setAdaptToContent(bool on)
{
    m_adapts = on;
    markForLayout();
}

void RichText::setAlignment(int code)
{
    m_alignment = code;
    markForLayout();
}

void RichText::setRightToLeft(bool on)
{
    m_rightToLeft = on;
    markForLayout();
}

void RichText::setContentSize(Size size)
{
    // Kept apart from the content size, which layOut() overwrites with its result.
    m_given = size;
    Widget::setContentSize(size);
    markForLayout();
}

// Layout

void RichText::layOut()
{
    if (std::exchange(m_isLaidOut, true)) return;
    m_pictures.clear();
    const auto isText = [](const RichElement& element) { return element.picture.empty(); };
    // A picture takes the style of the text before it; one ahead of the first text takes that
    // text's style, and m_style serves when there is no text. Picture, text A, picture, text B
    // thus use the styles A, A, A, B.
    const auto first = std::find_if(m_elements.begin(), m_elements.end(), isText);
    // a picture: it is level with that
    const TextStyle* beside = first == m_elements.end() ? &m_style : &first->style;
    std::vector<TextBlock::Part> parts;
    parts.reserve(m_elements.size());
    for (const RichElement& element : m_elements) {
        TextBlock::Part& part = parts.emplace_back();
        if (isText(element)) {
            beside = &element.style;
            part.text = element.text;
        } else {
            m_pictures.push_back(make<Sprite>(element.picture));
            part.picture = m_pictures.back()->getContentSize();
        }
        part.style = *beside;
        // A line end after the last element is dropped, as it would add an empty line.
        if (element.endsLine && &element != &m_elements.back()) part.text += '\n';
    }
    const bool isCentred = m_alignment == 3 || m_alignment == 4;
    m_block.setParts(std::move(parts), m_rightToLeft, isCentred);
    const bool isRight = m_alignment == 2 || m_alignment == 4 || m_alignment == 18;
    const bool isMiddle = m_alignment == 1 || m_alignment == 19;
    // Codes not named above, such as 0, 3, 16 and 17, end up on the left.
    m_block.setAlign(isRight ? Align::Right : isMiddle ? Align::Centre : Align::Left, VerticalAlign::Top);
    m_block.setWrapWidth(m_adapts ? 0 : m_given.w);
    Size size = m_block.getSize();
    if (!m_adapts && m_given.w > 0) size.w = m_given.w;
    // From 16 on, the set height is the least height, so the text hangs from its upper edge. With
    // 200 x 100 set and a block 40 high, code 18 gives a height of 100 and code 2 gives 40.
    if (!m_adapts && m_alignment >= 16) size.h = std::max(size.h, m_given.h);
    // Called on the base, as the override would store the result in m_given and ask for another
    // layout.
    Widget::setContentSize(size);
    auto picture = m_pictures.begin();
    for (size_t i = 0; i < m_elements.size(); ++i) {
        // m_pictures has entries just for elements with a picture, so its iterator moves on
        // separately from i.
        if (m_elements[i].picture.empty()) continue;
        const Rect at = m_block.getFirstBox(i, size);
        const Color color = m_elements[i].style.color;
        (*picture)->setPosition({at.x + at.w / 2, at.y + at.h / 2});
        (*picture)->setColor(color);
        (*picture++)->setOpacity(color.a);
    }
    changed();
}

Size RichText::getRenderedSize()
{
    layOut();
    // The block's own size, which can be smaller than the content size when a width or height was
    // set.
    return m_block.getSize();
}

void RichText::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    const Color color = getDisplayedColor();
    m_block.draw(renderer, nodeToWorld, getContentSize(), {color, getProgramState(), getGlobalZOrder()});
    for (const auto& picture : m_pictures)
        picture->drawAsPart(renderer, nodeToWorld, color);
}

// Clicks

const RichElement* RichText::findClickable(Vec2 world) const
{
    Vec2 at = toNodeSpace(world);
    if (isMirrored()) at.x = getContentSize().w - at.x; // letters are where they are drawn
    // Until the layout is done, the block's parts may belong to earlier elements, so nothing is
    // found.
    const size_t part = m_isLaidOut ? m_block.findPart(at, getContentSize()) : TextBlock::kNone;
    return part < m_elements.size() && m_elements[part].click ? &m_elements[part] : nullptr;
}

bool RichText::hitTest(Vec2 world) const
{
    return Widget::hitTest(world) && (getClickFunction() || getTouchFunction() || findClickable(world));
}

void RichText::onReleased(Touch& touch)
{
    // A click may drop the last other reference, yet the base call below still needs the widget.
    const Ref<RichText> alive(this);
    if (const RichElement* element = findClickable(touch.getLocation())) {
        const auto click = element->click; // it may replace the elements
        click();
    }
    Widget::onReleased(touch);
}

// Cloning

Ref<Node> RichText::createCloneInstance() const
{
    return cloneInstance(*this);
}

void RichText::copyProperties(const Node& model)
{
    const auto& from = static_cast<const RichText&>(model);
    m_text = from.m_text;
    m_style = from.m_style;
    m_elements = from.m_elements;
    m_alignment = from.m_alignment;
    m_adapts = from.m_adapts;
    m_rightToLeft = from.m_rightToLeft;
    setLayoutText(from.getLayoutText());
    Widget::copyProperties(model);
    // Taken after the base call, which could overwrite it through setContentSize() with the
    // model's laid-out size.
    m_given = from.m_given;
    markForLayout();
}
