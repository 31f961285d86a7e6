#pragma once
#include "Base/Format.h"
#include "Config/GameConfigManager.h"
#include "Config/Language.h"
#include "Engine/Core/Geometry.h"

#include <mutex>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <vector>

// One text with its style. Sizes are fractions of the font size; the UI framework applies all this to a widget.
struct TextInfo {
    std::string text;
    std::string fontFile; // empty: the widget's own font
    float scale = 0;      // of the node, when above 0.001
    Color color;          // applied when hasColor
    bool hasColor = false;
    float fontSize = 0;    // when above 0.001
    float outlineSize = 0; // drawn when above 0.001
    Color outlineColor = {0, 0, 0, 255};
    float shadowOffsetX = 0, shadowOffsetY = 0;
    Color shadowColor = {0, 0, 0, 128};
    bool underline = false, strikethrough = false;
};

// The texts of the current language by id. Main thread only, but for a load into the staging area: a loader
// thread may read a language there while the game goes on with the texts it has.
class TextConfigManager final : public BaseConfig<TextConfigManager> {
public:
    enum eConfigFileType { Login, Main };

    E_LANGUAGE_TYPE curLanguage = 0;   // what a load of language 0 means
    E_LANGUAGE_TYPE localLanguage = 0; // of the device

    TextConfigManager();
    void loadData() {} // the game says when: initFromFile
    // Reads the files of one kind, unless they are loaded. Another language drops all texts of the one before.
    void initFromFile(eConfigFileType type, E_LANGUAGE_TYPE language, bool toTemp = false);
    void loadConfigFile(const std::string& path, bool toTemp = false);
    void copyTmpTextData(); // takes the staged texts over
    void clearTmpTextData();
    void clearAllConfig() { m_texts.clear(); }
    static std::string getTextFilePath() { return getLocaleConfigPath(Main); }
    static std::string getLocaleConfigPath(int type);

    bool hasConfig(const std::string& id) const { return m_texts.contains(id); }
    const TextInfo* tryGetConfig(const std::string& id) const; // null when missing, which is logged once
    const TextInfo* getConfig(const std::string& id) const;    // never null: a missing id shows itself in red
    std::string getText(const std::string& id) const { return getConfig(id)->text; }
    const TextInfo* getCurrencyText(int attribute) const; // its name; null when missing

    static void format(std::string& text, const std::string& pattern, const std::string& replacement); // once
    // Appends every run from `open` to the next `close`, both included.
    static void findFormat(const std::string& text, char open, char close, std::vector<std::string>& found);

    // A value with its signs where the language wants them; kind 1 is a percentage in hundredths.
    std::string getValueString(float value, int kind, bool showPlus, bool signAfter) const;

private:
    std::unordered_map<std::string, TextInfo> m_texts;
    bool m_loaded[2] = {};
    E_LANGUAGE_TYPE m_textLanguage = 0;
    std::mutex m_stagingMutex;
    std::vector<std::pair<std::string, TextInfo>> m_staged;
    mutable TextInfo m_fallback; // its text is the last missing id
    mutable std::unordered_set<std::string> m_reported;
};

using TextValue = Format_Argument_T; // what stands for {1}, {2}, ...
inline std::string fillText(const std::string& text, const std::vector<TextValue>& values)
{
    return SSString::format(text, values);
}
std::string formatText(const std::string& id, const std::vector<TextValue>& values);

// A description whose values each stand in a style of their own, a text with {1} for the value.
std::string describeValues(
    const std::string& id, const std::string& styleId, const std::vector<std::string>& values);

// The text of an id with its values: tr("item_ui_num", 5).
template <class... A>
std::string tr(const std::string& id, const A&... values)
{
    return formatText(id, {TextValue(values)...});
}

// How a missing id shows: as itself. Tests let it tell its values, too.
inline std::string (*showMissingText)(const std::string& id, const std::vector<TextValue>& values) =
    [](const std::string& id, const std::vector<TextValue>&) { return id; };
