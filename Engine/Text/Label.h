#pragma once
#include "Engine/Render/Renderer.h"
#include "Engine/Scene/Node.h"

// How a text looks. Sizes are whole points of the design.
struct TextStyle {
    std::string font; // a file, a system font's name, or a ".fnt"; empty: the standard font
    int size = 20;
    Color color; // of the letters; the node's own colour is multiplied on
    int outline = 0;
    Color outlineColor{0, 0, 0, 255};
    bool hasShadow = false;
    Color shadowColor{0, 0, 0, 255};
    Vec2 shadowOffset{2, -2};
    bool underline = false, strikeThrough = false;
    bool operator==(const TextStyle&) const = default;
};

enum class Align { Left, Centre, Right };
enum class VerticalAlign { Top, Centre, Bottom };

// Switches that come with the language.
struct TextDirection {
    bool rightToLeft = false;       // letters are joined and ordered accordingly; texts begin at the right
    bool breakAtSpacesOnly = false; // else anywhere
};
TextDirection& textDirection();

// Draws one text. Changes are cheap: letters are placed when a size or a picture is asked for.
class Label : public Node {
public:
    Label();
    const char* kind() const override { return "label"; }
    void setText(std::string text);
    const std::string& getText() const { return m_text; }
    void setStyle(TextStyle style);
    const TextStyle& getStyle() const { return m_style; }
    void setAlign(Align align, VerticalAlign vertical = VerticalAlign::Top);
    Align getAlign() const { return m_align; }
    VerticalAlign getVerticalAlign() const { return m_vertical; }
    // (0, 0): one line; (w, 0): wrapped at w, as high as it becomes; (w, h): wrapped and aligned within.
    void setArea(Size area);
    Size getArea() const { return m_area; }
    Size getRenderedSize() const;                    // of the letters as placed, at once after any change
    void setClipping(bool on, bool showEnd = false); // to the area; the end or the beginning stays visible

    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    struct Placed; // the letters' quads
    void place() const;
    std::string m_text;
    TextStyle m_style;
    Size m_area;
    Align m_align = Align::Left;
    VerticalAlign m_vertical = VerticalAlign::Top;
    bool m_clipping = false, m_showEnd = false;
    mutable std::shared_ptr<const Placed> m_placed; // null: to be done
};
