#pragma once
#include "Engine/Render/Renderer.h"
#include "Engine/Text/TextLayout.h"
#include "Engine/Text/TextStyle.h"

#include <optional>

// A text within a box, as labels, text widgets, fields and rich texts show it. Setters are cheap: letters are placed
// when the size or the drawing is asked for. It redraws nothing by itself.
class TextBlock {
public:
    bool setText(std::string text); // false: it was this one already
    const std::string& getText() const { return m_text; }
    void setStyle(TextStyle style);
    const TextStyle& getStyle() const { return m_parts[0].style; }

    // A text of many looks. A part with a picture is a gap of that size, with a line feed at most.
    struct Part {
        std::string text;
        TextStyle style;
        Size picture;
    };
    void setParts(std::vector<Part> parts, bool rightToLeft, bool centred);
    Rect getFirstBox(size_t part, Size box) const; // where it begins; empty: nowhere
    size_t findPart(Vec2 point, Size box) const;   // kNone: there is none
    static constexpr size_t kNone = size_t(-1);

    // For who types. A caret stands at the edge of a letter, which matters where a line ends or Latin words stand among
    // Arabic ones. What is too long for the box moves below it.
    struct Caret {
        size_t at = 0;         // so many letters are before it
        bool isAtNext = false; // at the letter behind it, not at that before it
    };
    void knowPlaces(); // of all letters: to be asked for once, before any of these
    Caret findCaret(Vec2 point, Size box) const;
    Rect getBox(Caret caret, Size box) const; // it has no width
    void showCaret(Caret caret, Size box);    // brings it into sight
    void forgetCaret();                       // the beginning is seen again
    bool isRightToLeft() const { return getLayout().isRightToLeft; }

    void setAlign(Align align, VerticalAlign vertical);
    Align getAlign() const { return m_align; }
    VerticalAlign getVerticalAlign() const { return m_vertical; }
    void setWrapWidth(float width); // 0: lines end at line feeds only
    float getWrapWidth() const { return m_limits.width; }
    // To the box. Of a line that is too long, its beginning stays visible, or its end.
    void setClipping(bool on, bool showEnd);

    Size getSize() const; // of the letters: the longest line, and all lines
    size_t getLines() const { return getLayout().lines.size(); }
    float getLineHeight() const; // of the style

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
        Color color;
    };
    struct Picture { // the quads at one scale, in node space
        float scale = 0;
        Size box;
        unsigned generation = 0; // of the letter atlas; 0: out of date
        std::vector<Quad> quads;
        size_t firstLetter = 0; // before it stand shadows and outlines, which don't take the node's colour
    };
    class Painter;
    const TextLayout& getLayout() const;
    void forgetLayout();
    Vec2 getStart(const TextLayout::Line& line, float top, Size box) const; // of its baseline
    float getTop(Size box) const;
    template <class Visit>
    void forEachStretch(Size box, Visit visit) const;
    float chooseScale(const Mat4& nodeToWorld, bool& isSharp) const;

    std::string m_text; // of a single part
    std::vector<Part> m_parts{1};
    Align m_align = Align::Left;
    VerticalAlign m_vertical = VerticalAlign::Top;
    TextLimits m_limits;
    bool m_clipping = false, m_showEnd = false, m_hasCaret = false;
    float m_scroll = 0; // while there is a caret: what is hidden before the box, or above it when lines wrap
    mutable std::vector<TextRun> m_runs; // one for each part
    mutable std::optional<TextLayout> m_layout;
    mutable Picture m_picture;
    mutable float m_lastScale = 0;
};
