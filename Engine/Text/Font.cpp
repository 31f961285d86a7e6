#include "Engine/Text/Font.h"

#include "Engine/Core/Log.h"
#include "Engine/Text/BitmapFont.h"
#include "Engine/Text/Characters.h"
#include "Engine/Text/FontFile.h"

#include <SDL2/SDL_ttf.h>

// The first one is the standard font; the others help out with what it lacks. Resources come before system fonts.
static constexpr const char* kStandardFonts[] = {
    "NotoSans-Regular", "NotoSansArabic-Regular", "NotoSansThai-Regular",       "NotoSansHebrew-Regular",
    "DejaVuSans",       "NotoSansCJK-Regular",    "NotoSansSC-Regular",         "wqy-microhei",
    "wqy-zenhei",       "DroidSansFallbackFull",  "NotoSansDevanagari-Regular", "NotoSansSymbols2-Regular",
    "Symbola_hint"};

const Font::Letter& Font::getLetter(char32_t code)
{
    static const Letter kInvisible{0, true};
    if (isInvisible(code) || code > 0x10FFFF) return kInvisible;
    if (m_pages.size() <= code / 256) m_pages.resize(code / 256 + 1);
    auto& page = m_pages[code / 256];
    if (!page) page = std::make_unique<Page>();
    Letter& letter = (*page)[code % 256];
    if (!letter.isKnown) letter = measure(code);
    letter.isKnown = true;
    return letter;
}

namespace {

// A TrueType file and those that help out. They are opened when a letter is asked for that the former ones lack.
class TrueTypeFont final : public Font {
public:
    explicit TrueTypeFont(std::vector<std::string> paths) : m_paths(std::move(paths))
    {
        for (size_t i = 0; i < m_paths.size(); ++i)
            if (FontFile* file = getFile(i)) {
                m_ascent = file->getAscent();
                m_descent = file->getDescent();
                break;
            }
    }

private:
    FontFile* getFile(size_t i)
    {
        if (m_files.size() <= i) m_files.resize(i + 1);
        if (!m_files[i]) m_files[i] = FontCache::singleton().getFile(m_paths[i]);
        return m_files[i]->isOpen() ? m_files[i] : nullptr;
    }
    Letter measure(char32_t code) override
    {
        for (const char32_t tried : {code, U'\uFFFD', U'?'})
            for (size_t i = 0; i < m_paths.size(); ++i)
                if (FontFile* file = getFile(i); file && file->has(tried)) {
                    Letter letter = file->measure(tried);
                    letter.file = short(i);
                    if (tried != code) m_instead[code] = tried;
                    return letter;
                }
        return {0.5f};
    }
    Glyph getGlyph(char32_t code, int sizePx, int outlinePx) override
    {
        const Letter& letter = getLetter(code);
        if (letter.file < 0) return {};
        const auto instead = m_instead.find(code);
        return m_files[size_t(letter.file)]->getGlyph(
            instead == m_instead.end() ? code : instead->second, sizePx, outlinePx);
    }
    std::vector<std::string> m_paths;
    std::vector<FontFile*> m_files;
    std::unordered_map<char32_t, char32_t> m_instead;
};

} // namespace

FontCache::FontCache()
{
    if (TTF_Init() != 0) logLine("there are no TrueType fonts: %s", TTF_GetError());
}

FontCache::~FontCache()
{
    m_fonts.clear();
    m_files.clear();
    TTF_Quit();
}

FontFile* FontCache::getFile(const std::string& path)
{
    auto& file = m_files[path];
    if (!file) {
        file = std::make_unique<FontFile>(Files::singleton().readBytes(path), short(m_files.size()));
        if (!file->isOpen()) logLine("the font can't be read: %s", path.c_str());
    }
    return file.get();
}

static Ref<Font> loadFont(const std::string& name)
{
    const auto isFile = [&](const char* extension) { return name.ends_with(extension); };
    if (isFile(".fnt")) {
        if (Ref<Font> font = BitmapFont::load(name)) return font;
        return FontCache::singleton().get({});
    }
    std::vector<std::string> paths;
    const auto add = [&](const std::string& file, const std::string& systemFont) {
        std::string path = Files::singleton().getFullPath(file);
        if (path.empty()) path = findSystemFont(systemFont);
        if (!path.empty()) paths.push_back(path);
        return !path.empty();
    };
    if (!name.empty() && !add(name, name)) {
        if (isFile(".ttf") || isFile(".otf") || isFile(".ttc")) logLine("missing font: %s", name.c_str());
        return FontCache::singleton().get({});
    }
    for (const std::string font : kStandardFonts)
        add(font + ".ttf", font);
    if (paths.empty()) logLine("this system has no fonts: texts stay invisible");
    return make<TrueTypeFont>(std::move(paths));
}

Ref<Font> FontCache::get(const std::string& name)
{
    if (const auto known = m_fonts.find(name); known != m_fonts.end()) return known->second;
    Ref<Font> font = loadFont(name); // which may ask for the standard font
    m_fonts[name] = font;
    return font;
}
