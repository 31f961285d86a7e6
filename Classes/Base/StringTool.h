#pragma once
#include <cstddef>
#include <string>
#include <vector>

// Cuts at every separator; empty pieces count, so an empty text is one of them.
void SplitStr(const std::string& text, const char* separator, std::vector<std::string>& pieces);
int eraseStr(std::string& text, const std::string& pattern); // answers how many there were

// A group chat's title carries a marker in front. True when it was there; `text` is the title without it.
bool filterGroupTitle(const std::string& title, std::string& text, std::string* marker = nullptr);

// the two parts of "...{a,b}..."
bool SplitWithForm(const std::string& text, std::vector<std::string>& pieces);
// The first JSON object among the bytes, up to so many of them.
void TramsformJsonData(const std::vector<char>* bytes, std::string& object, int mostCount);

int memcpy_s(void* to, size_t size, const void* from, size_t count); // -1: not filled
int strcpy_s(char* to, size_t size, const char* from);               // -1: cut

// Files of the app's writable directory
[[gnu::format(printf, 2, 3)]] void saveLocalFile(const char* name, const char* format, ...); // adds a line
void deleteLocalFile(const char* name);
