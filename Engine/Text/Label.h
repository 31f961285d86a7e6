#pragma once
#include "Engine/Scene/Node.h"
#include "Engine/Text/TextBlock.h"

// Shows one text. Its content size follows the text, at once after any change.
class Label : public Node {
public:
    Label();
    const char* kind() const override { return "label"; }
    void setText(std::string text);
    const std::string& getText() const { return m_block.getText(); }
    void setStyle(TextStyle style);
    const TextStyle& getStyle() const { return m_block.getStyle(); }
    void setAlign(Align align, VerticalAlign vertical = VerticalAlign::Top);
    Align getAlign() const { return m_block.getAlign(); }
    VerticalAlign getVerticalAlign() const { return m_block.getVerticalAlign(); }
    // (0, 0): one line; (w, 0): wrapped at w, as high as it becomes; (w, h): wrapped and aligned within.
    void setArea(Size area);
    Size getRenderedSize() const { return m_block.getSize(); } // of the letters as placed
    // To the area, or to a content size that was set by hand after the text. Of a line that is too long, its
    // beginning stays visible, or its end.
    void setClipping(bool on, bool showEnd = false);

    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void resize();
    TextBlock m_block;
    Size m_area;
};
