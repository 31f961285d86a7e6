#pragma once
#include "Engine/Core/Single.h"

#include <set>
#include <string>
#include <string_view>
#include <unordered_set>

// No line breaks, nor the blanks around it that phones' keyboards write.
std::string cleanName(const std::string& typed);

// Words to be found anywhere in a text. A word that begins with another one is covered by that.
class KeyWords {
public:
    void insert(const std::string& word);
    size_t findIndex(std::string_view text) const; // the length of the word that the text begins with, or 0
    bool empty() const { return m_words.empty(); }

private:
    std::set<std::string, std::less<>> m_words;
};

// For what players write to each other: forbidden words become asterisks, one for each byte, and line breaks go.
class CKeyWords final : public Single<CKeyWords> {
public:
    void init();
    std::string filtrateKeywords(const std::string& text, bool* changed = nullptr) const;
    static std::string FiltrateEnter(std::string text, bool* changed = nullptr); // sets it, never clears it
    std::string FindKeyWord(std::string text, bool* changed = nullptr) const;    // the same

private:
    KeyWords m_illegalWords, m_allowedWords;        // an allowed one protects what it covers
    std::unordered_set<std::string> m_englishWords; // forbidden only as whole words
};

// The same for names, with a list of their own.
class CNameFilterWords final : public Single<CNameFilterWords> {
public:
    void init();
    std::string filtrateKeywords(const std::string& name) const;
    bool allows(const std::string& name) const; // nothing in it is forbidden, nor was covered before

private:
    KeyWords m_words;
};

// Short names that no league may have.
class ShortNameFilterWords final : public Single<ShortNameFilterWords> {
public:
    void init();
    bool hasIllegalityName(const std::string& name) const { return m_names.contains(name); }

private:
    std::unordered_set<std::string> m_names;
};
