#pragma once
#include <string>
#include <string_view>
#include <vector>

// Letters that are written from right to left: found, joined (Arabic letters have up to four forms) and put into the
// order in which they stand side by side. Texts without any never come here.
bool hasRightToLeft(std::u32string_view text);
bool beginsAtRight(std::u32string_view text); // its first letter decides
// In UTF-8, to stand beside other words: an Arab's name turns neither them nor a number round, nor does an Arabic
// sentence turn a Latin name. Nobody sees the marks for it.
std::string keptTogether(const std::string& text);
// In UTF-8, what a player wrote, to stand alone: an English sentence with an Arab's name in it stays one in Arabic, too.
std::string asWritten(std::string text);

class BidiParagraph {
public:
    BidiParagraph(std::u32string_view text, bool rightToLeft);   // else its first letter decides
    const std::u32string& getJoined() const { return m_joined; } // in reading order, as long as the text
    bool isRightToLeft() const;
    bool isRightToLeft(size_t letter) const { return m_levels[letter] % 2; }
    std::vector<int> getOrder(size_t first, size_t end) const; // the letters of a line, from left to right

private:
    std::u32string m_joined;
    std::vector<unsigned> m_types;
    std::vector<signed char> m_levels;
    unsigned m_direction = 0;
};
