/*
 * Loads lists of forbidden words from XML and covers what they match in texts and names with
 * asterisks; it also tidies typed names. KeyWords keeps its words so that none begins with
 * another, which lets a lookup test a single neighbour. Each init fills its lists through
 * readFile, and before that the filters find nothing to cover. Matching goes by exact bytes, and a
 * covered word keeps its length, so positions stay valid while a text is scanned.
 */
#include "Base/WordFilters.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/MessageBox.h"
#include "Engine/Text/Characters.h"
#include "Engine/Text/Utf8.h"

#include <tinyxml2.h>

#include <algorithm>
#include <functional>

using tinyxml2::XMLElement;

// Calls for each element of that name below the root, until the answer is false.
static void readFile(
    const std::string& path, const char* name, const std::function<bool(const XMLElement&)>& read)
{
    tinyxml2::XMLDocument document;
    const std::string text = Files::singleton().readText(path);
    // Parse answers with an error code, 0 for success. After a failure the callback never runs, so
    // the lists stay as they were.
    if (document.Parse(text.data(), text.size()) || !document.RootElement())
        return showMessageBox("cannot read xml: " + path, "_loadConfigFile");
    const XMLElement* element = document.RootElement()->FirstChildElement(name);
    while (element && read(*element))
        element = element->NextSiblingElement(name);
}

static std::string wordIn(const XMLElement& element, const char* name)
{
    const char* value = element.Attribute(name);
    return value ? value : "";
}

static bool isLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
static bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

// Letters make a word, and so do digits.
static size_t sizeOfWord(std::string_view text)
{
    // Needs at least one character. "ab12" splits into "ab" and "12". Any other byte matches
    // neither test, and its length of 0 is raised to 1 so that the caller's loop moves on.
    const auto isPart = isDigit(text[0]) ? isDigit : isLetter;
    return std::max<size_t>(std::ranges::find_if_not(text, isPart) - text.begin(), 1);
}

void KeyWords::insert(const std::string& word)
{
    // An empty word must stop here: every word begins with it, so the loop below would erase the
    // whole list.
    if (word.empty() || findIndex(word)) return;
    // Words that begin with this one follow it directly in sorted order. Inserting "ab" into "aa",
    // "abc", "abd", "b" erases "abc" and "abd", which keeps the rule findIndex relies on.
    auto longer = m_words.lower_bound(word);
    while (longer != m_words.end() && longer->starts_with(word))
        longer = m_words.erase(longer);
    m_words.insert(word);
}

size_t KeyWords::findIndex(std::string_view text) const
{
    // No word begins with another: only the last one that does not sort behind the text can be its begin.
    const auto next = m_words.upper_bound(text);
    // Nothing sorts at or before the text, or the set is empty; there is no element before begin
    // to look at.
    if (next == m_words.begin()) return 0;
    const std::string& word = *std::prev(next);
    return text.starts_with(word) ? word.size() : 0;
}

static bool isBlank(char32_t c)
{
    static constexpr std::u32string_view kWide = U" \t\u00A0\u1680\u202F\u205F\u2800\u3000\u3164";
    return kWide.find(c) != kWide.npos || (c >= 0x2000 && c <= 0x200A);
}

std::string cleanName(const std::string& typed)
{
    std::u32string name = toLetters(typed);
    std::erase_if(name, [](char32_t c) { return c == '\n' || c == '\r'; });
    const auto isSeen = [](char32_t c) { return !isBlank(c) && !isInvisible(c); };
    const auto first = std::ranges::find_if(name, isSeen);
    auto end = name.end();
    // When nothing in the name can be seen, first is already the end, the loop does not run and
    // the result is empty.
    while (end != first && isBlank(end[-1])) // an emoji may end with what nobody sees
        --end;
    return toUtf8({first, end});
}

void CKeyWords::init()
{
    // One element may carry a forbidden word, an allowed one or both; insert skips the empty
    // string of an absent attribute.
    readFile("resource/xml/Illegality.xml", "X", [this](const XMLElement& element) {
        m_illegalWords.insert(wordIn(element, "X"));
        m_allowedWords.insert(wordIn(element, "W"));
        return true;
    });
    readFile("resource/xml/Illegality_en.xml", "X", [this](const XMLElement& element) {
        m_englishWords.insert(wordIn(element, "X"));
        return true;
    });
}

std::string CKeyWords::filtrateKeywords(const std::string& text, bool* changed) const
{
    // Cleared once here, because the two steps below only ever set it. Line breaks go first, so a
    // word split over two lines is found too.
    if (changed) *changed = false;
    return FindKeyWord(FiltrateEnter(text, changed), changed);
}

std::string CKeyWords::FiltrateEnter(std::string text, bool* changed)
{
    if (std::erase_if(text, [](char c) { return c == '\r' || c == '\n'; }) && changed) *changed = true;
    return text;
}

std::string CKeyWords::FindKeyWord(std::string text, bool* changed) const
{
    const auto cover = [&](size_t at, size_t count) {
        std::fill_n(text.begin() + at, count, '*');
        if (changed) *changed = true;
    };
    // First pass, by whole runs of letters or digits: a listed "cat" is covered in "cat 1" but not
    // in "category". Allowed words have no say here.
    for (size_t at = 0, count; at < text.size(); at += count) {
        count = sizeOfWord(std::string_view(text).substr(at));
        if (m_englishWords.contains(text.substr(at, count))) cover(at, count);
    }
    for (size_t at = 0; at < text.size();) {
        const std::string_view rest = std::string_view(text).substr(at);
        // Allowed words are tried first and skipped whole, so a forbidden word that starts inside
        // one is not seen. One that starts before it still covers their common part.
        size_t count = m_allowedWords.findIndex(rest);
        if (!count && (count = m_illegalWords.findIndex(rest))) cover(at, count);
        at += std::max<size_t>(count, 1);
    }
    return text;
}

void CNameFilterWords::init()
{
    readFile("resource/xml/name.xml", "X", [this](const XMLElement& element) {
        const std::string word = wordIn(element, "X");
        if (word.size() > 127) return false; // no word: the file is damaged from here on
        m_words.insert(word);
        return true;
    });
}

std::string CNameFilterWords::filtrateKeywords(const std::string& name) const
{
    std::string text = CKeyWords::FiltrateEnter(name);
    for (size_t at = 0; at < text.size();) {
        const size_t count = m_words.findIndex(std::string_view(text).substr(at));
        // With a count of 0 this writes nothing.
        std::fill_n(text.begin() + at, count, '*');
        at += std::max<size_t>(count, 1);
    }
    return text;
}

bool CNameFilterWords::allows(const std::string& name) const
{
    // The filter leaves asterisks alone, so they need a test of their own. Line breaks also fail,
    // since the filtered copy lacks them.
    return name.find('*') == name.npos && filtrateKeywords(name) == name;
}

void ShortNameFilterWords::init()
{
    readFile("resource/xml/league_short_name.xml", "Head", [this](const XMLElement& head) {
        for (auto* list = head.FirstChildElement("List"); list; list = list->NextSiblingElement("List")) {
            const std::string name = wordIn(*list, "name_Illegality");
            // Unlike in the list for names, an entry that is too long is skipped and reading goes
            // on.
            if (!name.empty() && name.size() <= 128) m_names.insert(name);
        }
        return true;
    });
}
