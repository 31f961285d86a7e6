#pragma once
#include "Config/GameConfigManager.h"
#include "Config/Row.h"

#include <unordered_map>

using E_LANGUAGE_TYPE = int; // 0: none chosen yet
inline constexpr E_LANGUAGE_TYPE kEnglish = 1, kArabic = 14, kTurkish = 17, kUrdu = 34;

// "flag" is the code in file names: text_en.xml.
ROW(LanguageData, (int) key, (string) name, (string) flag, (string) icon, (string) big_icon,
    (int) logoEffectID, (int) arenaLvUpEID, (bool) useSpaceSplit);

// The languages that the player may choose.
class CLanguageConfig final : public BaseConfig<CLanguageConfig> {
public:
    static constexpr auto file = "resource/local/language.xml";
    void loadData();
    // Language 0 is the file's default row, which always exists.
    const LanguageData* getLanguageInfo(E_LANGUAGE_TYPE type) const;
    const LanguageData* getLanguageInfo(const std::string& code) const;
    const std::unordered_map<E_LANGUAGE_TYPE, LanguageData>& getAllData() const { return m_languages; }
    const std::vector<const LanguageData*>& getAllSequenceData() const { return m_inFileOrder; }

    // The code of any language that the game knows, listed or not.
    static bool getLangueString(E_LANGUAGE_TYPE type, std::string& code);

private:
    std::unordered_map<E_LANGUAGE_TYPE, LanguageData> m_languages;
    std::unordered_map<std::string, E_LANGUAGE_TYPE> m_byCode;
    LanguageData m_default;
    std::vector<const LanguageData*> m_inFileOrder;
};
