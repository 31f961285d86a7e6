/*
 * Cuts and copies strings, recognises a few fixed forms in them, and keeps small text files
 * through Files. Results go into the caller's parameters, while return values tell success or a
 * count. SplitWithForm leaves its cutting to SplitStr.
 */
#include "Base/StringTool.h"

#include "Engine/Core/Files.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <cstring>

void SplitStr(const std::string& text, const char* separator, std::vector<std::string>& pieces)
{
    pieces.clear();
    const size_t width = std::strlen(separator);
    size_t begin = 0;
    // An empty separator would be found at the same place for ever; with width 0 the whole text
    // becomes the one piece.
    for (size_t end; width && (end = text.find(separator, begin)) != text.npos; begin = end + width)
        pieces.push_back(text.substr(begin, end - begin));
    pieces.push_back(text.substr(begin));
}

int eraseStr(std::string& text, const std::string& pattern)
{
    int count = 0;
    // The search goes on where the piece was removed, so a pattern that forms across the gap
    // stays: "aabb" without "ab" leaves "ab" and counts 1.
    for (size_t at = 0; !pattern.empty() && (at = text.find(pattern, at)) != text.npos; ++count)
        text.erase(at, pattern.size());
    return count;
}

bool filterGroupTitle(const std::string& title, std::string& text, std::string* marker)
{
    for (const std::string known : {"[type: eCC_Group]", "[chat_type: eCC_Group]"}) {
        if (!title.starts_with(known)) continue;
        text = title.substr(known.size());
        if (marker) *marker = known;
        return true;
    }
    text = title;
    return false;
}

bool SplitWithForm(const std::string& text, std::vector<std::string>& pieces)
{
    pieces.clear();
    const size_t begin = text.find('{'), end = text.find('}', begin);
    if (begin == text.npos || end == text.npos) return false;
    const std::string inner = text.substr(begin + 1, end - begin - 1);
    // A second opening bracket before the first closing one, as in "{{a,b}", is refused.
    if (inner.find('{') != inner.npos) return false;
    SplitStr(inner, ",", pieces);
    if (pieces.size() == 2 && !pieces[0].empty() && !pieces[1].empty()) return true;
    pieces.clear();
    return false;
}

void TramsformJsonData(const std::vector<char>* bytes, std::string& object, int mostCount)
{
    if (!bytes) return;
    object.clear();
    int depth = 0;
    bool inText = false, escaped = false;
    // Brackets within quotes don't count, and a backslash there shields the next character. In
    // {"a":"}"} the depth therefore returns to 0 at the last bracket. If the bytes or `mostCount`
    // run out before that, the object keeps what was copied.
    for (auto at = std::ranges::find(*bytes, '{'); at != bytes->end() && int(object.size()) < mostCount;
         ++at) {
        object += *at;
        if (escaped || (inText && *at == '\\'))
            escaped = !escaped;
        else if (*at == '"')
            inText = !inText;
        else if (!inText && (*at == '{' || *at == '}'))
            depth += *at == '{' ? 1 : -1;
        if (!depth) return;
    }
}

int memcpy_s(void* to, size_t size, const void* from, size_t count)
{
    std::memcpy(to, from, std::min(size, count));
    return count < size ? -1 : 0;
}

int strcpy_s(char* to, size_t size, const char* from)
{
    // snprintf answers the length it needed without the closing zero: 4 letters with size 4 are
    // cut to 3 and give -1.
    return std::snprintf(to, size, "%s", from) < int(size) ? 0 : -1;
}

void saveLocalFile(const char* name, const char* format, ...)
{
    char line[1024]; // the rest of a longer one is cut off
    va_list values;
    va_start(values, format);
    std::vsnprintf(line, sizeof line, format, values);
    va_end(values);
    Files& files = Files::singleton();
    files.write(name, files.readText(files.getWritablePath(name)) + line + "\r\n");
}

void deleteLocalFile(const char* name)
{
    Files::singleton().remove(name);
}
