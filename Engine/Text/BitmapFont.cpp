#include "Engine/Text/BitmapFont.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Render/Sheet.h"

#include <algorithm>
#include <charconv>

namespace {

// One line of the file:  char id=65 x=0 y=0 width=20 height=32 xoffset=1 yoffset=4 xadvance=22 page=0
class Line {
public:
    explicit Line(std::string_view line) : m_line(line) {}
    std::string_view kind() const { return m_line.substr(0, m_line.find(' ')); }
    std::string_view get(std::string_view key) const
    {
        for (size_t at = m_line.find(key); at != m_line.npos; at = m_line.find(key, at + 1)) {
            const size_t end = at + key.size();
            if (at == 0 || m_line[at - 1] != ' ' || end >= m_line.size() || m_line[end] != '=') continue;
            const bool isQuoted = end + 1 < m_line.size() && m_line[end + 1] == '"';
            const size_t start = end + (isQuoted ? 2 : 1);
            return m_line.substr(start, m_line.find(isQuoted ? '"' : ' ', start) - start);
        }
        return {};
    }
    int number(std::string_view key) const
    {
        const std::string_view word = get(key);
        int value = 0;
        std::from_chars(word.data(), word.data() + word.size(), value);
        return std::clamp(value, -100'000, 2'000'000); // code points fit, and sums can't overflow
    }

private:
    std::string_view m_line;
};

uint64_t pairOf(char32_t left, char32_t right)
{
    return uint64_t(left) << 32 | right;
}

} // namespace

Ref<BitmapFont> BitmapFont::load(const std::string& file)
{
    auto font = make<BitmapFont>();
    if (font->read(file)) return font;
    logLine("missing bitmap font: %s", file.c_str());
    return {};
}

bool BitmapFont::read(const std::string& file)
{
    const std::string text = Files::singleton().readText(file);
    const std::string folder = file.substr(0, file.rfind('/') + 1);
    struct Page {
        Vec2 corner;
        Size whole;
    };
    std::vector<Page> pages;
    float base = 0, lineHeight = 0;
    for (size_t at = 0, end = 0; at < text.size(); at = end + 1) {
        end = std::min(text.find_first_of("\r\n", at), text.size());
        const Line line(std::string_view(text).substr(at, end - at));
        if (line.kind() == "common") {
            base = float(line.number("base"));
            lineHeight = float(line.number("lineHeight"));
        } else if (line.kind() == "page") {
            const Frame* frame = SheetCache::singleton().getPicture(folder + std::string(line.get("file")));
            if (!frame || !frame->texture) return false;
            m_pages.push_back(frame->texture);
            pages.push_back({{frame->rect.x, frame->rect.y}, frame->texture->getSize()});
        } else if (line.kind() == "char") {
            const size_t number = size_t(line.number("page"));
            if (number >= pages.size()) continue;
            const auto& [corner, whole] = pages[number];
            const Rect px{
                corner.x + float(line.number("x")), corner.y + float(line.number("y")),
                float(line.number("width")), float(line.number("height"))};
            Glyph glyph{
                m_pages[number].get(), // placed from the line's upper edge; y goes down there
                {float(line.number("xoffset")), base - float(line.number("yoffset")) - px.h, px.w, px.h},
                px.x / whole.w,
                px.y / whole.h,
                px.right() / whole.w,
                px.top() / whole.h};
            if (px.w <= 0 || px.h <= 0) glyph = {};
            m_chars[char32_t(line.number("id"))] = {glyph, float(line.number("xadvance"))};
        } else if (line.kind() == "kerning") {
            const auto letter = [&](const char* key) { return char32_t(line.number(key)); };
            m_kernings[pairOf(letter("first"), letter("second"))] = float(line.number("amount"));
        }
    }
    if (m_chars.empty() || lineHeight <= 0) return false;
    m_fixedSize = int(lineHeight);
    m_ascent = base / lineHeight;
    m_descent = 1 - m_ascent;
    return true;
}

Font::Letter BitmapFont::measure(char32_t code)
{
    const auto found = m_chars.find(code);
    if (found == m_chars.end()) return {};
    return {found->second.advance / float(m_fixedSize), true, false, 0};
}

Glyph BitmapFont::getGlyph(char32_t code, int, int)
{
    const auto found = m_chars.find(code);
    return found == m_chars.end() ? Glyph() : found->second.glyph;
}

float BitmapFont::getKerning(char32_t left, char32_t right)
{
    if (m_kernings.empty()) return 0;
    const auto found = m_kernings.find(pairOf(left, right));
    return found == m_kernings.end() ? 0 : found->second / float(m_fixedSize);
}
