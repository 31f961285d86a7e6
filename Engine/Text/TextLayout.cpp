#include "Engine/Text/TextLayout.h"

#include "Engine/Text/Bidi.h"
#include "Engine/Text/TextStyle.h"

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

namespace {

class LayoutMaker {
public:
    LayoutMaker(std::u32string_view text, std::span<const TextRun> runs, const TextLimits& limits)
        : m_runs(runs),
          m_limits(limits)
    {
        m_layout.letters.reserve(text.size());
        if (runs.size() > 1) m_runOf.reserve(text.size());
        for (unsigned run = 0; runs.size() > 1 && run < runs.size(); ++run)
            m_runOf.resize(std::min(runs[run].end, text.size()), run);
        for (size_t start = 0; start <= text.size();) {
            const size_t end = std::min(text.find(U'\n', start), text.size());
            addParagraph(text.substr(start, end - start), start);
            start = end + 1;
        }
    }
    TextLayout take() { return std::move(m_layout); }

private:
    void addParagraph(std::u32string_view text, size_t start)
    {
        m_start = start;
        m_text = text;
        std::optional<BidiParagraph> bidi;
        if (hasRightToLeft(text)) {
            const bool isTyped = m_limits.wantsPlaces; // who types sees it as the others will
            bidi.emplace(text, m_limits.rightToLeft || (textDirection().rightToLeft && !isTyped));
            m_text = bidi->getJoined();
            if (start == 0) m_layout.isRightToLeft = bidi->isRightToLeft();
        }
        size_t at = 0;
        do {
            const size_t next = m_limits.width > 0 ? findLineEnd(at) : text.size();
            size_t end = next;
            while (next < text.size() && end > at && isSpace(text[end - 1]))
                --end;
            addLine(at, end, bidi ? bidi->getOrder(at, end) : std::vector<int>());
            TextLayout::Line& line = m_layout.lines.back();
            line.first = start + at;
            line.end = start + next;
            if (m_limits.wantsPlaces) arrangePlaces(line.places, at, next, bidi);
            at = next;
        } while (at < text.size());
    }

    unsigned runOf(size_t i) const // of the paragraph's letters
    {
        i += m_start;
        return m_runs.size() == 1 ? 0 : i < m_runOf.size() ? m_runOf[i] : unsigned(m_runs.size()) - 1;
    }
    float getKerning(size_t left, size_t right) const
    {
        const unsigned run = runOf(left);
        return run != runOf(right)
            ? 0
            : m_runs[run].font->getKerning(m_text[left], m_text[right]) * m_runs[run].size;
    }

    // Behind the last letter of the line that begins at `at`, one letter at least. Its last spaces need no room.
    size_t findLineEnd(size_t at) const
    {
        constexpr float kRounding = 0.01f;
        size_t breakAt = at;
        float x = 0;
        for (size_t i = at; i < m_text.size(); ++i) {
            const TextRun& run = m_runs[runOf(i)];
            const bool isPicture = run.picture.w > 0;
            const Font::Letter& letter = run.font->getLetter(m_text[i]);
            if (i > at) {
                if (!letter.isMark && mayBreak(m_text[i - 1], m_text[i])) breakAt = i;
                x += getKerning(i - 1, i);
            }
            const float advance = isPicture ? run.picture.w : letter.advance * run.size;
            x += advance;
            if (x <= m_limits.width + kRounding || advance == 0 || isSpace(m_text[i])) continue;
            return breakAt > at ? breakAt : std::max(i, at + 1);
        }
        return m_text.size();
    }

    void addLine(size_t first, size_t end, const std::vector<int>& order)
    {
        TextLayout::Line line{m_layout.letters.size(), 0, m_layout.stretches.size()};
        if (m_limits.wantsPlaces) line.places.resize(end - first);
        m_pen = 0;
        size_t before = m_text.npos;
        if (first == end) include(line, runOf(first));
        for (size_t i = first; i < end; ++i) {
            const size_t at = order.empty() ? i : size_t(order[i - first]);
            const unsigned run = runOf(at);
            if (line.firstStretch == m_layout.stretches.size() || m_layout.stretches.back().run != run) {
                m_layout.stretches.push_back({run, m_pen, m_pen});
                include(line, run);
            }
            const float begin = m_pen;
            addLetter(at, before);
            m_layout.stretches.back().end = m_pen;
            if (m_limits.wantsPlaces) line.places[at - first] = {begin, m_pen};
        }
        line.endLetter = m_layout.letters.size();
        line.endStretch = m_layout.stretches.size();
        line.width = m_pen;
        if (m_limits.centreRuns) centre(line);
        m_layout.size = {std::max(m_layout.size.w, line.width), m_layout.size.h + line.ascent + line.descent};
        m_layout.lines.push_back(std::move(line));
    }

    // Of a line's letters, which know their left and right edges. What has no width, as marks and the spaces at the end
    // of a full line, stands behind the letter before it.
    void arrangePlaces(
        std::vector<TextLayout::Place>& places, size_t first, size_t end,
        const std::optional<BidiParagraph>& bidi) const
    {
        constexpr char32_t kJoined = 0xFEFF; // with the next letter into one
        places.resize(end - first);
        for (size_t i = 0; i < places.size(); ++i)
            if (bidi && bidi->isRightToLeft(first + i)) std::swap(places[i].begin, places[i].end);
        for (size_t i = 0; i < places.size(); ++i) {
            if (m_text[first + i] == kJoined && i + 1 < places.size()) {
                const float middle = (places[i + 1].begin + places[i + 1].end) / 2;
                places[i] = {std::exchange(places[i + 1].begin, middle), middle};
            } else if (places[i].begin == places[i].end && i > 0) {
                places[i] = {places[i - 1].end, places[i - 1].end};
            }
        }
    }

    void include(TextLayout::Line& line, unsigned number) const // the line grows to the run's height
    {
        const TextRun& run = m_runs[number];
        float ascent = run.font->getAscent() * run.size, descent = run.font->getDescent() * run.size;
        if (run.picture.w > 0) { // in the middle of the letters
            const float middle = (ascent - descent) / 2;
            ascent = middle + run.picture.h / 2, descent = run.picture.h / 2 - middle;
        }
        line.ascent = std::max(line.ascent, ascent);
        line.descent = std::max(line.descent, descent);
    }

    void centre(const TextLayout::Line& line)
    {
        const auto offsetOf = [&](unsigned number) {
            const TextRun& run = m_runs[number];
            const float middle = (run.font->getAscent() - run.font->getDescent()) * run.size / 2;
            return (line.ascent - line.descent) / 2 - middle;
        };
        for (size_t i = line.firstStretch; i < line.endStretch; ++i)
            m_layout.stretches[i].y = offsetOf(m_layout.stretches[i].run);
        for (size_t i = line.firstLetter; i < line.endLetter; ++i)
            m_layout.letters[i].y += offsetOf(m_layout.letters[i].run);
    }

    void addLetter(size_t at, size_t& before)
    {
        const unsigned number = runOf(at);
        const TextRun& run = m_runs[number];
        char32_t code = m_text[at];
        if (run.picture.w > 0) {
            m_pen += run.picture.w;
            before = m_text.npos;
            return;
        }
        if (code >= 0xE33 && code < 0xE50) code = splitThaiAm(at);
        const Font::Letter& letter = run.font->getLetter(code);
        if (letter.isMark) {
            addMark(code, number);
            return;
        }
        if (before != m_text.npos) m_pen += getKerning(before, at);
        if (letter.file >= 0 && !isSpace(code)) m_layout.letters.push_back({code, number, m_pen, 0});
        m_base = {m_pen, letter.advance * run.size};
        m_above.reset();
        m_below.reset();
        m_pen += letter.advance * run.size;
        before = at;
    }

    // Thai "am" is a ring above the letter before it, below that one's tone mark, and an "aa".
    char32_t splitThaiAm(size_t at)
    {
        constexpr char32_t kAm = 0xE33, kAa = 0xE32, kRing = 0xE4D;
        const auto isTone = [&](size_t i) { return m_text[i] >= 0xE48 && m_text[i] <= 0xE4B; };
        const bool isAm = m_text[at] == kAm, hasTone = at > 0 && isTone(at - 1);
        const bool isToneOfAm = isTone(at) && at + 1 < m_text.size() && m_text[at + 1] == kAm;
        if (isToneOfAm || (isAm && !hasTone)) addMark(kRing, runOf(at));
        return isAm ? kAa : m_text[at];
    }

    // Most marks are drawn to the left of the pen, over the letter before it; others want to be centred there.
    // Several pile up.
    void addMark(char32_t code, unsigned number)
    {
        constexpr float kGap = 0.03f;
        const TextRun& run = m_runs[number];
        const Font::Letter& mark = run.font->getLetter(code);
        const float middle = (mark.left + mark.right) / 2;
        const float x = middle < 0 ? m_pen : m_base.x + m_base.advance / 2 - middle * run.size;
        float y = 0;
        if (mark.bottom > 0) {
            if (m_above) y = std::max(0.f, *m_above + kGap - mark.bottom);
            m_above = mark.top + y;
        } else if (mark.top <= 0) {
            if (m_below) y = std::min(0.f, *m_below - kGap - mark.top);
            m_below = mark.bottom + y;
        }
        m_layout.letters.push_back({code, number, x, y * run.size});
    }

    std::span<const TextRun> m_runs;
    std::vector<unsigned> m_runOf; // of every letter, when there are several
    TextLimits m_limits;
    TextLayout m_layout;
    std::u32string_view m_text; // of the paragraph, with joined letters
    size_t m_start = 0;         // of the paragraph in the text
    float m_pen = 0;
    struct {
        float x = 0, advance = 0;
    } m_base;                              // of the marks that follow
    std::optional<float> m_above, m_below; // where those there end, in shares of the font size
};

} // namespace

TextLayout layOutText(std::u32string_view text, std::span<const TextRun> runs, const TextLimits& limits)
{
    return LayoutMaker(text, runs, limits).take();
}
