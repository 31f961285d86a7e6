#pragma once
#include "Engine/Text/TextBlock.h"
#include "Engine/Widgets/TextHolder.h"
#include "Engine/Widgets/Widget.h"

// A text in a box. The box keeps its size when the text changes: callers compare it with the rendered size, which is
// right at once. A text whose box was never set is as large as its letters. What doesn't fit is painted smaller.
class Text : public Widget, public TextHolder {
public:
    const char* kind() const override { return "text"; }
    void setText(const std::string& text) override;
    std::string getText() const override { return m_block.getText(); }
    void setTextStyle(const TextStyle& style) override;
    TextStyle getTextStyle() const override { return m_block.getStyle(); }
    void setAlign(Align align, VerticalAlign vertical);
    Align getAlign() const { return m_block.getAlign(); }
    VerticalAlign getVerticalAlign() const { return m_block.getVerticalAlign(); }

    // (0, 0): one line, and the box follows the text; (w, 0): wrapped at w, as high as it becomes, while the box stays;
    // (w, h): wrapped, in a box of that size. Until it is set, a text wraps when its box has room for two lines.
    void setTextArea(Size area);
    Size getRenderedSize() const; // as wide as the area it wraps in
    // What is too long ends at the box. Its beginning stays visible, or its end.
    void setClipping(bool on, bool showEnd = false);
    bool isClippingText() const { return m_clipping; }

    void setContentSize(Size size) override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void refresh();
    TextBlock m_block;
    std::optional<Size> m_area;
    bool m_hasBox = false, m_clipping = false;
};
