/*
 * Reads the languages into a map by key, a map from file code to key, and a list in file order;
 * the getters answer from these.
 */
#include "Config/Language.h"

#include "Base/LookUp.h"
#include "Config/XmlFile.h"

void CLanguageConfig::loadData()
{
    const table::XmlFile xml(file);
    m_inFileOrder.clear(); // it may be read anew
    LanguageData last;
    for (auto* e : table::children(xml.root())) {
        // A row without a key belongs to the language of the row before, so several codes can lead
        // to one language.
        LanguageData row{
            .key = last.key, .logoEffectID = last.logoEffectID, .arenaLvUpEID = last.arenaLvUpEID};
        table::read(*e, row);
        last = row;
        m_byCode[row.flag] = row.key;
        // try_emplace keeps the first row of a key. The list may point into the map, as an
        // unordered_map does not move its elements when it grows.
        if (row.key == 0)
            m_default = row;
        else
            m_inFileOrder.push_back(&m_languages.try_emplace(row.key, row).first->second);
    }
}

const LanguageData* CLanguageConfig::getLanguageInfo(E_LANGUAGE_TYPE type) const
{
    return type == 0 ? &m_default : lookUp(m_languages, type);
}

const LanguageData* CLanguageConfig::getLanguageInfo(const std::string& code) const
{
    const auto* type = lookUp(m_byCode, code);
    return type ? getLanguageInfo(*type) : nullptr;
}

bool CLanguageConfig::getLangueString(E_LANGUAGE_TYPE type, std::string& code)
{
    // The place in the list is the language's number: 14 is ar, 34 is ur.
    static constexpr const char* kCodes[] = {
        "en", "en", "zh-CN", "zh-TW", "fr", "it", "de", "es", "nl", "ru", "ko", "ja", //
        "hu", "pt", "ar",    "no",    "pl", "tr", "uk", "ro", "bg", "cs", "da", "el", //
        "fi", "sk", "sv",    "vi",    "th", "ca", "iw", "id", "ms", "fa", "ur"};
    if (type < 0 || type >= int(std::size(kCodes))) return false;
    code = kCodes[type];
    return true;
}
