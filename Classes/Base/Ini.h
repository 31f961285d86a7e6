#pragma once
#include <optional>
#include <string>
#include <string_view>

// A text of sections "[name]" with lines "key=value ; comment", held in memory. Offsets are -1 where there is nothing.
class Ini {
public:
    static constexpr int kNoNumber = -99'999'999;

    Ini() = default;
    explicit Ini(const std::string& path) { Open(path); }
    bool Open(const std::string& path);            // false: missing or empty
    bool Save(const std::string& path = {}) const; // by default where it came from
    void Close() { m_text.clear(); }
    void reset() { *this = {}; }
    const std::string& GetData() const { return m_text; }

    std::optional<std::string> ReadText(std::string_view section, std::string_view key) const;
    std::string ReadText(std::string_view section, std::string_view key, const std::string& absent) const;
    int ReadInt(std::string_view section, std::string_view key, int absent = 0) const;
    void Write(std::string_view section, std::string_view key, std::string_view value);
    void Write(std::string_view section, std::string_view key, int value);

    // By the number of a line behind the section's header, from 0
    std::optional<std::string> ReadText(std::string_view section, int line) const;
    int ReadInt(std::string_view section, int line) const; // kNoNumber: no such line, or no value in it
    std::string ReadCaption(std::string_view section, int line) const; // its key
    int GetContinueDataNum(std::string_view section) const; // lines up to the first empty one or comment

    // By the number of a line in the text, from 1
    int GetLines() const { return GetLines(int(m_text.size())); }
    int GetLines(int offset) const; // the line that an offset lies in
    int FindOneLine(int line) const;
    std::optional<std::string> ReadOneLine(int line) const;
    int ReturnLineNum(std::string_view section) const; // the lines before it

    int FindIndex(std::string_view section) const;         // behind the "["
    int FindData(int section, std::string_view key) const; // the value, in the section with that offset
    std::string ReadText(int offset) const;
    int GotoNextLine(int offset) const;
    int GotoLastLine(std::string_view section) const; // the end of its last line

private:
    int findLine(std::string_view section, int line) const;
    std::string_view lineAt(int offset) const; // the rest of the line
    std::string m_path, m_text;
};
