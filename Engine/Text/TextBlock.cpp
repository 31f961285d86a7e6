#include "Engine/Text/TextBlock.h"

#include "Engine/App/View.h"
#include "Engine/Scene/Node.h"
#include "Engine/Text/Utf8.h"

#include <algorithm>
#include <bit>
#include <cctype>
#include <cmath>

constexpr int kMaxSize = 1000, kMaxOutline = 50;
constexpr float kMaxLetterPx = 250; // larger ones are stretched

bool TextBlock::setText(std::string text)
{
    if (m_text == text) return false;
    m_text = std::move(text);
    m_layout.reset();
    return true;
}

void TextBlock::setStyle(TextStyle style)
{
    TextStyle& own = m_parts[0].style;
    if (own.font != style.font || own.size != style.size) forgetLayout();
    m_picture.generation = 0;
    own = std::move(style);
}

void TextBlock::setParts(std::vector<Part> parts, bool rightToLeft, bool centred)
{
    m_parts = std::move(parts);
    if (m_parts.empty()) m_parts.emplace_back();
    m_text.clear();
    m_limits.rightToLeft = rightToLeft;
    m_limits.centreRuns = centred;
    forgetLayout();
}

void TextBlock::setAlign(Align align, VerticalAlign vertical)
{
    m_align = align;
    m_vertical = vertical;
    m_picture.generation = 0;
}

void TextBlock::setWrapWidth(float width)
{
    if (m_limits.width == width) return;
    m_limits.width = width;
    m_layout.reset();
}

void TextBlock::setClipping(bool on, bool showEnd)
{
    m_clipping = on;
    m_showEnd = showEnd;
    m_picture.generation = 0;
}

// Measuring

void TextBlock::forgetLayout()
{
    m_runs.clear();
    m_layout.reset();
}

static TextRun makeRun(const TextStyle& style)
{
    TextRun run;
    run.font = FontCache::singleton().get(style.font);
    const int fixed = run.font->getFixedSize();
    run.size = float(fixed > 0 ? fixed : std::clamp(style.size, 1, kMaxSize));
    return run;
}

const TextLayout& TextBlock::getLayout() const
{
    if (m_layout) return *m_layout;
    const bool isPlain = m_parts.size() == 1 && m_parts[0].text.empty();
    std::u32string letters;
    if (isPlain) letters = toLetters(m_text);
    const bool needsRuns = m_runs.empty();
    for (size_t i = 0; i < m_parts.size(); ++i) {
        const Part& part = m_parts[i];
        if (needsRuns) {
            const bool isAlike = i > 0 && part.style.font == m_parts[i - 1].style.font &&
                part.style.size == m_parts[i - 1].style.size;
            m_runs.push_back(isAlike ? m_runs[i - 1] : makeRun(part.style));
            m_runs[i].picture = part.picture;
        }
        if (part.picture.w > 0) letters += U'\uFFFC';
        if (!isPlain) letters += toLetters(part.text);
        m_runs[i].end = letters.size();
    }
    m_layout = layOutText(letters, m_runs, m_limits);
    m_picture.generation = 0;
    return *m_layout;
}

float TextBlock::getLineHeight() const
{
    if (m_runs.empty()) m_runs.push_back(makeRun(getStyle()));
    return (m_runs[0].font->getAscent() + m_runs[0].font->getDescent()) * m_runs[0].size;
}

Size TextBlock::getSize() const
{
    const bool isEmpty = m_text.empty() && m_parts.size() == 1 && m_parts[0].text.empty();
    return isEmpty && m_parts[0].picture == Size() ? Size() : getLayout().size;
}

float TextBlock::getTop(Size box) const
{
    const float free = box.h - getLayout().size.h;
    if (m_hasCaret && free < 0) return box.h + (m_limits.width > 0 ? m_scroll : 0);
    return box.h -
        (m_vertical == VerticalAlign::Top          ? 0
             : m_vertical == VerticalAlign::Centre ? free / 2
                                                   : free);
}

Vec2 TextBlock::getStart(const TextLayout::Line& line, float top, Size box) const
{
    const float free = box.w - line.width, hidden = m_limits.width > 0 ? 0 : m_scroll;
    const Align left = textDirection().rightToLeft ? Align::Right : Align::Left;
    float x = m_align == left ? 0 : m_align == Align::Centre ? free / 2 : free;
    if (m_hasCaret && free < 0)
        x = m_layout->isRightToLeft ? free + hidden : -hidden;
    else if (m_clipping && free < 0)
        x = m_showEnd != m_layout->isRightToLeft ? free : 0;
    return {x, top - line.ascent};
}

template <class Visit>
void TextBlock::forEachStretch(Size box, Visit visit) const
{
    float top = getTop(box);
    for (const TextLayout::Line& line : m_layout->lines) {
        const Vec2 start = getStart(line, top, box);
        const float height = line.ascent + line.descent;
        for (size_t i = line.firstStretch; i < line.endStretch; ++i) {
            const TextLayout::Stretch& stretch = m_layout->stretches[i];
            visit(stretch.run, Rect{start.x + stretch.x, top - height, stretch.end - stretch.x, height});
        }
        top -= height;
    }
}

Rect TextBlock::getFirstBox(size_t part, Size box) const
{
    Rect found;
    forEachStretch(box, [&](size_t run, const Rect& at) {
        if (run == part && found == Rect()) found = at;
    });
    return found;
}

size_t TextBlock::findPart(Vec2 point, Size box) const
{
    size_t found = kNone;
    forEachStretch(box, [&](size_t run, const Rect& at) {
        if (at.contains(point)) found = run;
    });
    return found;
}

// The caret

void TextBlock::knowPlaces()
{
    m_limits.wantsPlaces = true;
    m_layout.reset();
}

void TextBlock::showCaret(Caret caret, Size box)
{
    if (!std::exchange(m_hasCaret, true)) m_scroll = 0;
    const Size size = getLayout().size;
    const Rect at = getBox(caret, box);
    const float beside = std::min(getLineHeight(), box.w / 4); // of the next letters something is seen, too
    const float right = std::clamp(at.x, beside, std::max(beside, box.w - beside)) - at.x;
    const float up = std::max(0.f, -at.y) - std::max(0.f, at.top() - box.h);
    const bool wraps = m_limits.width > 0;
    const float more = wraps ? up : isRightToLeft() ? right : -right;
    m_scroll = std::clamp(m_scroll + more, 0.f, std::max(0.f, wraps ? size.h - box.h : size.w - box.w));
    m_picture.generation = 0;
}

void TextBlock::forgetCaret()
{
    m_hasCaret = false;
    m_picture.generation = 0;
}

Rect TextBlock::getBox(Caret caret, Size box) const
{
    const auto& lines = getLayout().lines;
    const std::u32string letters = toLetters(m_text);
    const size_t at = std::min(caret.at, letters.size());
    const bool isBehind = at > 0 && letters[at - 1] != U'\n' && (!caret.isAtNext || at == letters.size());
    const size_t letter = isBehind ? at - 1 : at;
    auto line = lines.begin();
    float top = getTop(box);
    for (; line + 1 != lines.end() && (line + 1)->first <= letter; ++line)
        top -= line->ascent + line->descent;
    float x = getStart(*line, top, box).x;
    if (letter < line->end) {
        const auto [begin, end] = line->places[letter - line->first];
        x += isBehind ? end : begin;
    }
    return {x, top - line->ascent - line->descent, 0, line->ascent + line->descent};
}

TextBlock::Caret TextBlock::findCaret(Vec2 point, Size box) const
{
    const auto& lines = getLayout().lines;
    auto line = lines.begin();
    float top = getTop(box);
    for (; line + 1 != lines.end() && point.y < top - line->ascent - line->descent; ++line)
        top -= line->ascent + line->descent;
    const float x = point.x - getStart(*line, top, box).x;
    if (x <= 0 || x >= line->width) { // beside the line; an Arab sees Latin words go on at their left, too
        const bool isAtLeft = x <= 0, isBehind = isAtLeft && textDirection().rightToLeft;
        return isBehind || isAtLeft == isRightToLeft() ? Caret{line->end} : Caret{line->first, true};
    }
    for (size_t i = 0; i < line->places.size(); ++i) {
        const auto [begin, end] = line->places[i];
        if (begin == end || x < std::min(begin, end) || x > std::max(begin, end)) continue;
        if (std::abs(x - begin) < std::abs(x - end)) return {line->first + i, true};
        while (i + 1 < line->places.size() && line->places[i + 1].begin == line->places[i + 1].end)
            ++i; // nobody points between a letter and its marks
        return {line->first + i + 1};
    }
    return {line->end};
}

// Drawing

// Makes the quads of a text: first all shadows, then all outlines, then the letters. Letters stand on whole pixels,
// each line by itself, so that equal words look alike. What is too long for its box is painted in smaller letters, down
// to 70 %. What doesn't fit then, or is clipped, ends in its box, with dots; whoever asks for the size is still told what
// it would like to have.
class TextBlock::Painter {
public:
    Painter(const TextBlock& text, Picture& picture)
        : m_text(text),
          m_picture(picture),
          m_scale(picture.scale)
    {
        const float size = text.m_runs[0].size;
        std::optional<TextLayout> natural;
        if (!text.m_text.empty() && picture.box.w > 0 && !fits()) natural = text.m_layout;
        if (natural) makeFit();
        float top = text.getTop(picture.box);
        for (const TextLayout::Line& line : text.m_layout->lines) {
            m_start = text.getStart(line, top, picture.box);
            m_start = {onPixel(m_start.x), onPixel(m_start.y)};
            for (size_t i = line.firstLetter; i < line.endLetter; ++i)
                addLetter(text.m_layout->letters[i]);
            for (size_t i = line.firstStretch; i < line.endStretch; ++i)
                addStrokes(text.m_layout->stretches[i]);
            top -= line.ascent + line.descent;
        }
        picture.quads = std::move(m_shadows);
        picture.quads.insert(picture.quads.end(), m_outlines.begin(), m_outlines.end());
        picture.firstLetter = picture.quads.size();
        picture.quads.insert(picture.quads.end(), m_letters.begin(), m_letters.end());
        if (!natural) return;
        text.m_layout = std::move(natural);
        text.m_runs[0].size = size;
    }

private:
    bool fits() const
    {
        constexpr float kTolerance = 3; // letters don't fill their lines
        const TextLayout& layout = *m_text.m_layout;
        return layout.size.w <= m_picture.box.w + kTolerance &&
            (layout.lines.size() == 1 || layout.size.h <= m_picture.box.h + kTolerance);
    }

    bool hasWords() const // else it is a number, and without its end another one
    {
        const auto isLetter = [](char c) { return std::isalpha(uint8_t(c)) || uint8_t(c) >= 0x80; };
        const auto isWord = [&](char a, char b) { return isLetter(a) && isLetter(b); };
        return std::ranges::adjacent_find(m_text.m_text, isWord) != m_text.m_text.end();
    }

    void makeFit()
    {
        float& size = m_text.m_runs[0].size;
        const float usual = size;
        if (!m_text.m_clipping) {
            takeSmallerLetters();
            if (fits() || !hasWords()) return;
        }
        if (m_text.m_showEnd) return;
        const bool isLine = m_text.m_layout->lines.size() == 1;
        if (!isLine && m_picture.box.h < 2 * m_text.getLineHeight()) return; // it is to stand out
        if (isLine) size = usual;
        cut(isLine ? 0 : m_picture.box.w);
    }

    void takeSmallerLetters()
    {
        constexpr float kLeast = 0.7f;
        TextRun& run = m_text.m_runs[0];
        if (run.font->getFixedSize() > 0) return;
        const std::u32string letters = toLetters(m_text.m_text);
        TextLimits limits = m_text.m_limits;
        for (const float least = run.size * kLeast; run.size > least && !fits();) {
            run.size = std::max(run.size - 1, least);
            if (m_picture.box.h >= 2 * m_text.getLineHeight()) limits.width = m_picture.box.w;
            m_text.m_layout = layOutText(letters, m_text.m_runs, limits);
        }
    }

    void cut(float lineWidth) // behind a whole word, unless a long one would leave a gap
    {
        constexpr float kLeast = 0.6f;
        const std::u32string letters = toLetters(m_text.m_text);
        TextLimits limits = m_text.m_limits;
        limits.width = lineWidth;
        const auto endAt = [&](size_t end) {
            const size_t last = letters.find_last_not_of(U" ,.:", end - 1);
            const std::u32string begin = letters.substr(0, last == letters.npos ? 0 : last + 1) + U'\u2026';
            m_text.m_layout = layOutText(begin, m_text.m_runs, limits);
        };
        size_t end = 1;
        for (size_t step = std::bit_floor(letters.size()); step; step /= 2) {
            if (end + step >= letters.size()) continue;
            endAt(end + step);
            if (fits()) end += step;
        }
        const size_t space = letters.rfind(U' ', end);
        endAt(space != letters.npos && float(space) >= kLeast * float(end) ? space : end);
    }

    float onPixel(float length) const { return std::round(length * m_scale) / m_scale; }
    int toPixels(int length) const
    {
        return length > 0 ? std::max(1, int(std::lround(float(std::min(length, kMaxOutline)) * m_scale))) : 0;
    }

    void addLetter(const TextLayout::Letter& letter)
    {
        const TextStyle& style = m_text.m_parts[letter.run].style;
        const TextRun& run = m_text.m_runs[letter.run];
        const bool isBitmap = run.font->getFixedSize() > 0;
        const int sizePx = std::clamp(int(std::lround(run.size * m_scale)), 1, int(kMaxLetterPx));
        const int outlinePx = isBitmap ? 0 : toPixels(style.outline);
        const Vec2 pen = m_start + Vec2{onPixel(letter.x), onPixel(letter.y)};
        const float unit = isBitmap ? 1 : m_scale;
        const auto add = [&](std::vector<Quad>& quads, const Glyph& glyph, Color color, Vec2 at) {
            const Rect& px = glyph.box;
            addQuad(quads, glyph, {at.x + px.x / unit, at.y + px.y / unit, px.w / unit, px.h / unit}, color);
        };
        const Glyph glyph = run.font->getGlyph(letter.code, sizePx, 0);
        add(m_letters, glyph, style.color, pen);
        const Glyph whole = outlinePx > 0 ? run.font->getGlyph(letter.code, sizePx, outlinePx) : glyph;
        if (outlinePx > 0) add(m_outlines, whole, style.outlineColor, pen);
        if (style.hasShadow) add(m_shadows, whole, style.shadowColor, pen + style.shadowOffset);
    }

    void addStrokes(const TextLayout::Stretch& stretch)
    {
        const TextStyle& style = m_text.m_parts[stretch.run].style;
        if (style.underline) addStroke(stretch, -0.15f);
        if (style.strikeThrough) addStroke(stretch, 0.25f);
    }

    void addStroke(const TextLayout::Stretch& stretch, float height)
    {
        const TextStyle& style = m_text.m_parts[stretch.run].style;
        const float size = m_text.m_runs[stretch.run].size;
        const Glyph white = FontCache::singleton().getAtlas().getWhite();
        const Rect stroke{
            m_start.x + onPixel(stretch.x), m_start.y + onPixel(stretch.y + height * size),
            onPixel(stretch.end) - onPixel(stretch.x),
            std::max(1.f, std::round(size * m_scale / 14)) / m_scale};
        const float border = float(toPixels(style.outline)) / m_scale;
        Rect whole{stroke.x - border, stroke.y - border, stroke.w + 2 * border, stroke.h + 2 * border};
        addQuad(m_letters, white, stroke, style.color);
        if (border > 0) addQuad(m_outlines, white, whole, style.outlineColor);
        whole.x += style.shadowOffset.x, whole.y += style.shadowOffset.y;
        if (style.hasShadow) addQuad(m_shadows, white, whole, style.shadowColor);
    }

    void addQuad(std::vector<Quad>& quads, const Glyph& glyph, const Rect& at, Color color)
    {
        if (!glyph.texture || at.w <= 0 || at.h <= 0) return;
        if (!m_text.m_clipping) {
            quads.push_back({glyph.texture, at, glyph.u0, glyph.v0, glyph.u1, glyph.v1, color});
            return;
        }
        const Size box = m_picture.box;
        const bool isOneLine = m_text.m_layout->lines.size() == 1; // its tails may hang out
        const Rect seen = at.intersection(isOneLine ? Rect{0, at.y, box.w, at.h} : Rect{0, 0, box.w, box.h});
        if (seen.w <= 0 || seen.h <= 0) return;
        const auto u = [&](float x) { return glyph.u0 + (glyph.u1 - glyph.u0) * (x - at.x) / at.w; };
        const auto v = [&](float y) { return glyph.v1 + (glyph.v0 - glyph.v1) * (y - at.y) / at.h; };
        quads.push_back({glyph.texture, seen, u(seen.x), v(seen.top()), u(seen.right()), v(seen.y), color});
    }

    const TextBlock& m_text;
    Picture& m_picture;
    const float m_scale; // pixels to one design unit
    Vec2 m_start;        // of the line's baseline
    std::vector<Quad> m_shadows, m_outlines, m_letters;
};

// While a node is growing or shrinking its letters are stretched; they are made anew when it stands still, or when
// they would look coarse.
float TextBlock::chooseScale(const Mat4& t, bool& isSharp) const
{
    float largest = 1;
    for (const TextRun& run : m_runs)
        largest = std::max(largest, run.size);
    const float wanted =
        std::min(View::singleton().getScale() * std::hypot(t[0], t[1]), kMaxLetterPx / largest);
    const float last = std::exchange(m_lastScale, wanted), current = m_picture.scale;
    const auto isAlike = [](float a, float b) { return std::abs(a - b) <= 0.002f * b; };
    isSharp = isAlike(wanted, current);
    if (isSharp) return current;
    if (current > 0 && !isAlike(wanted, last) && wanted < current * 1.5f && wanted > current * 0.5f) {
        Node::sceneChanged(); // to see whether it stands still by then
        return current;
    }
    isSharp = true;
    return wanted;
}

void TextBlock::draw(Renderer& renderer, const Mat4& t, Size box, const Look& look) const
{
    if (look.color.a == 0 || getSize() == Size()) return;
    bool isSharp = false;
    const float scale = chooseScale(t, isSharp);
    if (!(scale > 0.01f)) return;
    const unsigned generation = FontCache::singleton().getAtlas().getGeneration();
    if (m_picture.scale != scale || m_picture.box != box || m_picture.generation != generation) {
        m_picture.scale = scale;
        m_picture.box = box;
        m_picture.generation = generation;
        Painter(*this, m_picture);
    }
    Vec2 origin{t[12], t[13]};
    if (isSharp && t[1] == 0 && t[4] == 0 && t[0] > 0 && t[5] > 0) { // onto whole pixels
        const float px = View::singleton().getScale();
        origin = {std::round(origin.x * px) / px, std::round(origin.y * px) / px};
    }
    const auto mixed = [](int a, int b) { return uint8_t(a * b / 255); };
    const std::vector<Quad>& quads = m_picture.quads;
    for (size_t first = 0, end = 0; first < quads.size(); first = end) {
        while (end < quads.size() && quads[end].texture == quads[first].texture)
            ++end;
        Vertex* out =
            renderer.addQuads({quads[first].texture, nullptr, look.program}, end - first, look.globalZ)
                .data();
        for (size_t i = first; i < end; ++i) {
            const Quad& quad = quads[i];
            Color color = quad.color;
            if (i >= m_picture.firstLetter)
                color = {
                    mixed(color.r, look.color.r), mixed(color.g, look.color.g), mixed(color.b, look.color.b),
                    color.a};
            color.a = mixed(color.a, look.color.a);
            for (int corner = 0; corner < 4; ++corner, ++out) {
                const float x = corner % 2 ? quad.box.right() : quad.box.x;
                const float y = corner / 2 ? quad.box.top() : quad.box.y;
                *out = {t[0] * x + t[4] * y + origin.x, t[1] * x + t[5] * y + origin.y,
                        t[2] * x + t[6] * y + t[14],    color,
                        corner % 2 ? quad.u1 : quad.u0, corner / 2 ? quad.v0 : quad.v1};
            }
        }
    }
}
