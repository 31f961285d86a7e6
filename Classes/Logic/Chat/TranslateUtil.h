#pragma once
#include <cstdint>
#include <functional>
#include <string>

// Asks the translation service for a text in the player's language. Whoever does not hear from it may ask again.
namespace TranslateUtil {
using Translated = std::function<void(uint64_t lineId, const std::string& text)>;
void getTranlateString(uint64_t lineId, const std::string& text, Translated translated);
} // namespace TranslateUtil
