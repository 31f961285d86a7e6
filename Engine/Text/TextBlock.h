#pragma once
#include "Engine/Render/Renderer.h"
#include "Engine/Text/TextLayout.h"

#include <optional>

// A text within a box, as labels, text widgets, fields and rich texts show it. Setters are cheap: letters are placed
// when the size or the drawing is asked for. It redraws nothing by itself.
class TextBlock {
public:
    bool setText(std::string text); // false: it was this one already
    const std::string& getText() const { return m_text; }
    void setStyle(TextStyle style);
    const TextStyle& getStyle() const { return m_style; }
    void setAlign(Align align, VerticalAlign vertical);
    Align getAlign() const { return m_align; }
    VerticalAlign getVerticalAlign() const { return m_vertical; }
    void setWrapWidth(float width); // 0: lines end at line feeds only
    float getWrapWidth() const { return m_wrapWidth; }
    // To the box. Of a line that is too long, its beginning stays visible, or its right end.
    void setClipping(bool on, bool showRight);

    Size getSize() const; // of the letters: the longest line, and all lines
    size_t getLines() const { return getLayout().lines.size(); }
    float getLineHeight() const;
    float getAscent() const; // from a line's upper edge to its baseline

    struct Look {
        Color color; // of the node; alpha is the opacity
        ProgramState* program = nullptr;
        float globalZ = 0;
    };
    void draw(Renderer& renderer, const Mat4& nodeToWorld, Size box, const Look& look) const;

private:
    struct Quad {
        Texture* texture = nullptr;
        Rect box;
        float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
    };
    struct Picture { // the quads at one scale, in node space
        float scale = 0;
        Size box;
        unsigned generation = 0;
        std::vector<Quad> under, letters; // shadow and outline are drawn with `under`
    };
    struct Painter;
    const TextLayout& getLayout() const;
    Font& getFont() const;
    float getFontSize() const;
    void paint(Picture& picture) const;
    float chooseScale(const Mat4& nodeToWorld, bool& isSharp) const;

    std::string m_text;
    TextStyle m_style;
    float m_wrapWidth = 0;
    Align m_align = Align::Left;
    VerticalAlign m_vertical = VerticalAlign::Top;
    bool m_clipping = false, m_showRight = false;
    mutable Ref<Font> m_font;
    mutable std::optional<TextLayout> m_layout;
    mutable Picture m_picture;
    mutable float m_lastScale = 0;
};
