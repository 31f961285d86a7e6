#include "Engine/Text/TextLayout.h"

#include "Engine/Text/Bidi.h"

#include <algorithm>
#include <optional>

TextDirection& textDirection()
{
    static TextDirection s_direction;
    return s_direction;
}

// Where lines may break

static bool isSpace(char32_t c)
{
    return c == ' ' || c == '\t' || c == 0x3000 || c == 0x200B;
}

static bool isThai(char32_t c) // and its neighbours, which write no spaces either
{
    return (c >= 0xE00 && c < 0xF00) || (c >= 0x1000 && c < 0x10A0) || (c >= 0x1780 && c < 0x1800);
}

static bool standsAlone(char32_t c) // a letter that is a word, or ends one
{
    return isThai(c) || (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xAC00 && c < 0xD7B0) ||
        (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x1F000;
}

static bool holdsOn(char32_t c) // to the letter before it
{
    static constexpr std::u32string_view kClosing =
        U"!%),.:;?]}\u00BB\u2019\u201D\u2026\u3001\u3002\u3009\u300B\u300D\u300F\u3011\u3015"
        U"\uFF01\uFF05\uFF09\uFF0C\uFF0E\uFF1A\uFF1B\uFF1F\uFF5D\u0E2F\u0E30\u0E32\u0E33\u0E45\u0E46";
    return kClosing.find(c) != kClosing.npos;
}

static bool leads(char32_t c) // to the letter after it
{
    static constexpr std::u32string_view kOpening =
        U"([{"
        U"\u00AB\u2018\u201C\u3008\u300A\u300C\u300E\u3010\u3014\uFF08\uFF5B\u0E40\u0E41\u0E42\u0E43\u0E44";
    return kOpening.find(c) != kOpening.npos;
}

static bool mayBreak(char32_t before, char32_t after)
{
    if (isSpace(after)) return false;
    if (isSpace(before)) return true;
    if (textDirection().breakAtSpacesOnly) return false;
    return (standsAlone(before) || standsAlone(after)) && !holdsOn(after) && !leads(before);
}

// The end of the line that begins at `at`; `at` itself when not even one word fits and `whole` words are wanted.
static size_t findLineEnd(std::u32string_view text, Font& font, size_t at, float width, bool whole)
{
    constexpr float kRounding = 0.001f;
    size_t breakAt = at;
    float x = 0;
    for (size_t i = at; i < text.size(); ++i) {
        const Font::Letter& letter = font.getLetter(text[i]);
        if (i > at) {
            if (!letter.isMark && mayBreak(text[i - 1], text[i])) breakAt = i;
            x += font.getKerning(text[i - 1], text[i]);
        }
        x += letter.advance;
        if (x <= width + kRounding || letter.advance == 0 || isSpace(text[i])) continue;
        return breakAt > at || whole ? breakAt : std::max(i, at + 1);
    }
    return text.size();
}

size_t getFittingLetters(std::u32string_view text, Font& font, float width, float lineWidth)
{
    const std::u32string joined =
        hasRightToLeft(text) ? BidiParagraph(text).getJoined() : std::u32string(text);
    const size_t end = findLineEnd(joined, font, 0, width, true);
    if (end > 0 || width < lineWidth) return end;
    return findLineEnd(joined, font, 0, width, false); // a word longer than any line
}

// Placing

namespace {

class Placer {
public:
    Placer(Font& font, TextLayout& layout) : m_font(font), m_layout(layout) {}
    void addLine(std::u32string_view text) // from left to right
    {
        TextLayout::Line line{m_layout.letters.size()};
        float x = 0;
        char32_t before = 0;
        for (const char32_t code : text) {
            const Font::Letter& letter = m_font.getLetter(code);
            if (letter.isMark) {
                addMark(code, letter, x);
                continue;
            }
            if (before) x += m_font.getKerning(before, code);
            if (letter.file >= 0 && !isSpace(code)) m_layout.letters.push_back({code, x, 0});
            m_base = {x, letter.advance};
            m_above.reset();
            m_below.reset();
            x += letter.advance;
            before = code;
        }
        line.end = m_layout.letters.size();
        line.width = x;
        m_layout.width = std::max(m_layout.width, x);
        m_layout.lines.push_back(line);
    }

private:
    // Most marks are drawn to the left of the pen, over the letter before it; others want to be centred there.
    // Several pile up.
    void addMark(char32_t code, const Font::Letter& mark, float pen)
    {
        constexpr float kGap = 0.03f;
        const bool isDrawnLeft = (mark.left + mark.right) / 2 < 0;
        const float x = isDrawnLeft ? pen : m_base.x + (m_base.advance - mark.left - mark.right) / 2;
        float y = 0;
        if (mark.bottom > 0) {
            if (m_above) y = std::max(0.f, *m_above + kGap - mark.bottom);
            m_above = mark.top + y;
        } else if (mark.top <= 0) {
            if (m_below) y = std::min(0.f, *m_below - kGap - mark.top);
            m_below = mark.bottom + y;
        }
        m_layout.letters.push_back({code, x, y});
    }
    Font& m_font;
    TextLayout& m_layout;
    struct {
        float x = 0, advance = 0;
    } m_base;
    std::optional<float> m_above, m_below; // where the marks end
};

} // namespace

TextLayout layOutText(std::u32string_view text, Font& font, float width)
{
    TextLayout layout;
    layout.letters.reserve(text.size());
    Placer placer(font, layout);
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find(U'\n', start), text.size());
        const std::u32string_view paragraph = text.substr(start, end - start);
        std::optional<BidiParagraph> bidi;
        if (hasRightToLeft(paragraph)) bidi.emplace(paragraph);
        if (bidi && start == 0) layout.isRightToLeft = bidi->beginsAtRight();
        const std::u32string_view letters = bidi ? std::u32string_view(bidi->getJoined()) : paragraph;
        for (size_t at = 0; at == 0 || at < letters.size();) {
            const size_t next = width > 0 ? findLineEnd(letters, font, at, width, false) : letters.size();
            size_t lineEnd = next;
            while (next < letters.size() && lineEnd > at && isSpace(letters[lineEnd - 1]))
                --lineEnd;
            if (bidi)
                placer.addLine(bidi->getLine(at, lineEnd));
            else
                placer.addLine(letters.substr(at, lineEnd - at));
            if (next == at) break; // an empty paragraph
            at = next;
        }
        start = end + 1;
    }
    return layout;
}
