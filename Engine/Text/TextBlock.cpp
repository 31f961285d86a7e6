#include "Engine/Text/TextBlock.h"

#include "Engine/App/View.h"
#include "Engine/Scene/Node.h"
#include "Engine/Text/Utf8.h"

#include <algorithm>
#include <cmath>

// Larger letters are stretched.
constexpr float kMaxLetterPx = 250;

bool TextBlock::setText(std::string text)
{
    if (m_text == text) return false;
    m_text = std::move(text);
    m_layout.reset();
    return true;
}

void TextBlock::setStyle(TextStyle style)
{
    style.size = std::clamp(style.size, 1, 1000);
    style.outline = std::clamp(style.outline, 0, 50);
    if (m_style.font != style.font) m_font = {};
    if (m_style.font != style.font) m_layout.reset(); // it knows no size
    m_picture.generation = 0;
    m_style = std::move(style);
}

void TextBlock::setAlign(Align align, VerticalAlign vertical)
{
    m_align = align;
    m_vertical = vertical;
    m_picture.generation = 0;
}

void TextBlock::setWrapWidth(float width)
{
    if (m_wrapWidth != std::exchange(m_wrapWidth, std::max(0.f, width))) m_layout.reset();
}

void TextBlock::setClipping(bool on, bool showRight)
{
    m_clipping = on;
    m_showRight = showRight;
    m_picture.generation = 0;
}

// Measuring

Font& TextBlock::getFont() const
{
    if (!m_font) m_font = FontCache::singleton().get(m_style.font);
    return *m_font;
}

float TextBlock::getFontSize() const
{
    const int fixed = getFont().getFixedSize();
    return float(fixed > 0 ? fixed : m_style.size);
}

const TextLayout& TextBlock::getLayout() const
{
    if (!m_layout) {
        m_layout = layOutText(toLetters(m_text), getFont(), m_wrapWidth / getFontSize());
        m_picture.generation = 0;
    }
    return *m_layout;
}

float TextBlock::getLineHeight() const
{
    return (getFont().getAscent() + getFont().getDescent()) * getFontSize();
}

float TextBlock::getAscent() const
{
    return getFont().getAscent() * getFontSize();
}

Size TextBlock::getSize() const
{
    if (m_text.empty()) return {};
    const TextLayout& layout = getLayout();
    return {layout.width * getFontSize(), float(layout.lines.size()) * getLineHeight()};
}

// Drawing

// Fills a picture. Letters stand on whole pixels, each line by itself, so that equal words look alike.
struct TextBlock::Painter {
    const TextBlock& text;
    Picture& picture;
    const float scale; // pixels to one design unit
    const float fontSize = text.getFontSize();
    const bool isBitmap = text.getFont().getFixedSize() > 0;
    const int sizePx = std::max(1, int(std::lround(fontSize* scale)));
    const int outlinePx = text.m_style.outline > 0
        ? std::max(1, int(std::lround(float(text.m_style.outline) * scale)))
        : 0;

    float onPixel(float length) const { return isBitmap ? length : std::round(length * scale) / scale; }

    void addLine(const TextLayout::Line& line, Vec2 start)
    {
        GlyphAtlas& atlas = FontCache::singleton().getAtlas();
        Font& font = text.getFont();
        start = {onPixel(start.x), onPixel(start.y)};
        for (size_t i = line.first; i < line.end; ++i) {
            const TextLayout::Letter& letter = text.m_layout->letters[i];
            const Vec2 pen = start + Vec2{onPixel(letter.x * fontSize), onPixel(letter.y * fontSize)};
            add(picture.letters, font.getGlyph(letter.code, sizePx, 0), pen);
            if (outlinePx > 0 && !isBitmap)
                add(picture.under, font.getGlyph(letter.code, sizePx, outlinePx), pen);
        }
        const float width = line.width * fontSize,
                    thickness = std::max(1.f, std::round(fontSize * scale / 14)) / scale;
        const auto addStroke = [&](float height) {
            const Rect stroke{start.x, start.y + onPixel(height * fontSize), width, thickness};
            const float border = float(outlinePx) / scale;
            const Glyph white = atlas.getWhite();
            add(picture.letters, white, stroke);
            if (outlinePx > 0)
                add(picture.under, white,
                    Rect{stroke.x - border, stroke.y - border, stroke.w + 2 * border, stroke.h + 2 * border});
        };
        if (text.m_style.underline) addStroke(-0.15f);
        if (text.m_style.strikeThrough) addStroke(0.25f);
    }

    void add(std::vector<Quad>& quads, const Glyph& glyph, Vec2 pen)
    {
        const float unit = isBitmap ? 1 : scale;
        const Rect& px = glyph.box;
        add(quads, glyph, Rect{pen.x + px.x / unit, pen.y + px.y / unit, px.w / unit, px.h / unit});
    }

    void add(std::vector<Quad>& quads, const Glyph& glyph, const Rect& box)
    {
        if (!glyph.texture || box.w <= 0 || box.h <= 0) return;
        Quad quad{glyph.texture, box, glyph.u0, glyph.v0, glyph.u1, glyph.v1};
        if (text.m_clipping) {
            const Rect seen = box.intersection({0, 0, picture.box.w, picture.box.h});
            if (seen.w <= 0 || seen.h <= 0) return;
            const auto u = [&](float x) { return glyph.u0 + (glyph.u1 - glyph.u0) * (x - box.x) / box.w; };
            const auto v = [&](float y) { return glyph.v1 + (glyph.v0 - glyph.v1) * (y - box.y) / box.h; };
            quad = {glyph.texture, seen, u(seen.x), v(seen.top()), u(seen.right()), v(seen.y)};
        }
        quads.push_back(quad);
    }
};

void TextBlock::paint(Picture& picture) const
{
    picture.under.clear();
    picture.letters.clear();
    const TextLayout& layout = getLayout();
    const Size size = getSize(), box = picture.box;
    const float lineHeight = getLineHeight();
    float top = box.h; // of the line
    if (m_vertical != VerticalAlign::Top)
        top -= (box.h - size.h) / (m_vertical == VerticalAlign::Centre ? 2 : 1);
    const bool beginsAtRight = layout.isRightToLeft && textDirection().rightToLeft;
    const Align align = m_align == Align::Left && beginsAtRight ? Align::Right : m_align;
    Painter painter{*this, picture, picture.scale};
    for (const TextLayout::Line& line : layout.lines) {
        const float free = box.w - line.width * getFontSize();
        float x = align == Align::Left ? 0 : align == Align::Centre ? free / 2 : free;
        if (m_clipping && free < 0) x = m_showRight || layout.isRightToLeft ? free : 0;
        painter.addLine(line, {x, top - getAscent()});
        top -= lineHeight;
    }
}

// While a node is growing or shrinking its letters are stretched; they are made anew when it stands still, or when
// they would look coarse.
float TextBlock::chooseScale(const Mat4& t, bool& isSharp) const
{
    const float most = kMaxLetterPx / float(m_style.size);
    const float wanted = std::min(View::singleton().getScale() * std::hypot(t[0], t[1]), most);
    const float last = std::exchange(m_lastScale, wanted), current = m_picture.scale;
    const auto isAlike = [](float a, float b) { return std::abs(a - b) <= 0.002f * b; };
    isSharp = isAlike(wanted, current);
    if (isSharp) return current;
    if (current > 0 && !isAlike(wanted, last) && wanted < current * 1.5f && wanted > current * 0.5f) {
        Node::changed(); // to see whether it stands still by then
        return current;
    }
    isSharp = true;
    return wanted;
}

void TextBlock::draw(Renderer& renderer, const Mat4& t, Size box, const Look& look) const
{
    if (m_text.empty() || look.color.a == 0) return;
    bool isSharp = false;
    const float scale = chooseScale(t, isSharp);
    if (!(scale > 0.01f)) return;
    getLayout();
    const unsigned generation = FontCache::singleton().getAtlas().getGeneration();
    if (m_picture.scale != scale || m_picture.box != box || m_picture.generation != generation) {
        m_picture.scale = scale;
        m_picture.box = box;
        m_picture.generation = generation;
        paint(m_picture);
    }
    Vec2 origin{t[12], t[13]};
    if (isSharp && t[1] == 0 && t[4] == 0 && t[0] > 0 && t[5] > 0) { // onto whole pixels
        const float px = View::singleton().getScale();
        origin = {std::round(origin.x * px) / px, std::round(origin.y * px) / px};
    }
    const auto add = [&](const std::vector<Quad>& quads, Color color, Vec2 offset) {
        for (size_t first = 0, end = 0; first < quads.size(); first = end) {
            while (end < quads.size() && quads[end].texture == quads[first].texture)
                ++end;
            Vertex* out =
                renderer.addQuads({quads[first].texture, nullptr, look.program}, end - first, look.globalZ)
                    .data();
            for (size_t i = first; i < end; ++i) {
                const Quad& quad = quads[i];
                for (int corner = 0; corner < 4; ++corner, ++out) {
                    const float x = offset.x + (corner % 2 ? quad.box.right() : quad.box.x);
                    const float y = offset.y + (corner / 2 ? quad.box.top() : quad.box.y);
                    *out = {t[0] * x + t[4] * y + origin.x, t[1] * x + t[5] * y + origin.y,
                            t[2] * x + t[6] * y + t[14],    color,
                            corner % 2 ? quad.u1 : quad.u0, corner / 2 ? quad.v0 : quad.v1};
                }
            }
        }
    };
    const auto faded = [&](Color color) {
        color.a = uint8_t(color.a * look.color.a / 255);
        return color;
    };
    const auto mixed = [](int a, int b) { return uint8_t(a * b / 255); };
    const Color& own = m_style.color;
    const auto& silhouette = m_picture.under.empty() ? m_picture.letters : m_picture.under;
    if (m_style.hasShadow) add(silhouette, faded(m_style.shadowColor), m_style.shadowOffset);
    add(m_picture.under, faded(m_style.outlineColor), {});
    add(m_picture.letters,
        faded({mixed(own.r, look.color.r), mixed(own.g, look.color.g), mixed(own.b, look.color.b), own.a}),
        {});
}
