/*
 * Answers each question by scanning the text from the start; nothing is indexed or parsed ahead.
 * FindIndex finds the section, FindData walks its lines to the key, and ReadText cuts the value
 * out at that offset. Write edits the same text in place, so comments and order survive a Save. It
 * also moves what lies behind the edit, so offsets found before a Write must not be used after it.
 */
#include "Base/Ini.h"

#include "Base/SSString.h"
#include "Engine/Core/Files.h"

#include <algorithm>
#include <cstring>

static std::string_view keyOf(std::string_view line)
{
    // Spaces are not trimmed: in "hp = 5" the key is "hp " with the space.
    return line.substr(0, line.find_first_of("=;"));
}

static std::string_view valueOf(std::string_view text)
{
    // A value that contains one of these characters reads only up to it. In "5 ;lives" the space
    // remains: "5 ".
    return text.substr(0, text.find_first_of(";\t\r\n]"));
}

bool Ini::Open(const std::string& path)
{
    // Kept even when reading fails, so that Save() can create the file there.
    m_path = path;
    m_text = Files::singleton().readText(path);
    return !m_text.empty();
}

bool Ini::Save(const std::string& path) const
{
    return Files::singleton().write(path.empty() ? m_path : path, m_text);
}

std::string_view Ini::lineAt(int offset) const
{
    const std::string_view rest = std::string_view(m_text).substr(offset);
    return rest.substr(0, rest.find_first_of("\r\n"));
}

int Ini::GotoNextLine(int offset) const
{
    // Without another line break the result is the size of the text, which ends the callers'
    // loops. In an empty text the size minus one wraps round, and the cast and the + 1 bring it to
    // 0.
    return int(std::min(m_text.find('\n', offset), m_text.size() - 1)) + 1;
}

int Ini::FindIndex(std::string_view section) const
{
    for (int at = 0; at < int(m_text.size()); at = GotoNextLine(at)) {
        const std::string_view line = lineAt(at);
        // Where sections share a name, the first one counts.
        if (line.starts_with('[') && line.substr(1, line.find(']') - 1) == section) return at + 1;
    }
    return -1;
}

int Ini::FindData(int section, std::string_view key) const
{
    if (section < 0) return -1;
    for (int at = GotoNextLine(section); at < int(m_text.size()) && m_text[at] != '[';
         at = GotoNextLine(at)) {
        const std::string_view line = lineAt(at);
        // keyOf also stops at ";", so the "=" is checked as well: "hp;old" holds no value for hp.
        if (keyOf(line) == key && line.size() > key.size() && line[key.size()] == '=')
            return at + int(key.size()) + 1;
    }
    return -1;
}

std::string Ini::ReadText(int offset) const
{
    return std::string(valueOf(std::string_view(m_text).substr(offset)));
}

std::optional<std::string> Ini::ReadText(std::string_view section, std::string_view key) const
{
    const int value = FindData(FindIndex(section), key);
    // A key with nothing behind the "=" is there and reads as an empty text, not as absent.
    if (value < 0) return {};
    return ReadText(value);
}

std::string Ini::ReadText(std::string_view section, std::string_view key, const std::string& absent) const
{
    return ReadText(section, key).value_or(absent);
}

int Ini::ReadInt(std::string_view section, std::string_view key, int absent) const
{
    const auto value = ReadText(section, key);
    return value ? SSString::toInteger(*value) : absent;
}

int Ini::findLine(std::string_view section, int line) const
{
    int at = FindIndex(section);
    if (at < 0) return -1;
    // Counts every line, comments and empty ones too, and does not stop at the next section. Past
    // the end the offset stays at the size of the text, which the check below turns into -1.
    for (at = GotoNextLine(at); line > 0; --line)
        at = GotoNextLine(at);
    return at < int(m_text.size()) ? at : -1;
}

std::optional<std::string> Ini::ReadText(std::string_view section, int line) const
{
    const int at = findLine(section, line);
    if (at < 0) return {};
    const std::string_view text = lineAt(at);
    const size_t sign = text.find('=');
    if (sign == text.npos) return {};
    return std::string(valueOf(text.substr(sign + 1)));
}

int Ini::ReadInt(std::string_view section, int line) const
{
    const auto value = ReadText(section, line);
    return value ? SSString::toInteger(*value) : kNoNumber;
}

std::string Ini::ReadCaption(std::string_view section, int line) const
{
    const int at = findLine(section, line);
    return at < 0 ? "" : std::string(keyOf(lineAt(at)));
}

int Ini::GetContinueDataNum(std::string_view section) const
{
    int count = 0;
    // The strchr call also matches a zero character, as it counts the end of its string.
    for (int at; (at = findLine(section, count)) >= 0 && !std::strchr("\n\t/\r [", m_text[at]);)
        ++count;
    return count;
}

int Ini::GotoLastLine(std::string_view section) const
{
    const int count = GetContinueDataNum(section);
    // A section without lines gives the offset behind its "[", and the rest of that line leads to
    // the end of the header.
    const int last = count ? findLine(section, count - 1) : FindIndex(section);
    return last < 0 ? -1 : last + int(lineAt(last).size());
}

void Ini::Write(std::string_view section, std::string_view key, std::string_view value)
{
    // The line break in front gives the header a line of its own, which FindIndex needs to find
    // it.
    if (FindIndex(section) < 0) m_text.append("\r\n[").append(section).append("]");
    const int old = FindData(FindIndex(section), key);
    // A new key goes behind the section's first unbroken run of lines and in front of the line
    // break there.
    if (old < 0)
        m_text.insert(GotoLastLine(section), std::string("\r\n").append(key).append("=").append(value));
    else
        m_text.replace(old, ReadText(old).size(), value);
}

void Ini::Write(std::string_view section, std::string_view key, int value)
{
    Write(section, key, std::to_string(value));
}

int Ini::GetLines(int offset) const
{
    return 1 + int(std::count(m_text.begin(), m_text.begin() + offset, '\n'));
}

int Ini::FindOneLine(int line) const
{
    // A text that ends with a line break has one more, empty line: "a" and a break make two.
    if (line < 1 || line > GetLines()) return -1;
    int at = 0;
    while (--line)
        at = GotoNextLine(at);
    return at;
}

std::optional<std::string> Ini::ReadOneLine(int line) const
{
    const int at = FindOneLine(line);
    if (at < 0) return {};
    return std::string(lineAt(at));
}

int Ini::ReturnLineNum(std::string_view section) const
{
    const int at = FindIndex(section);
    return at < 0 ? -1 : GetLines(at) - 1;
}
