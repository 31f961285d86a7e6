#include "Config/Text.h"

#include "Base/DateTime.h"
#include "Base/LookUp.h"
#include "Base/Markup.h"
#include "Config/MarkupText.h"
#include "Config/XmlFile.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Bidi.h"
#include "Engine/Text/TextStyle.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr size_t kLongestText = 8191, kMostReports = 1000;

std::string unescape(const char* from)
{
    std::string text;
    for (; *from; ++from) {
        const char next = *from == '\\' ? from[1] : 0;
        const char meant = next == '\\' ? '\\'
            : next == 'n'               ? '\n'
            : next == 'r'               ? '\r'
            : next == 't'               ? '\t'
                                        : 0;
        if (meant) ++from;
        text += meant ? meant : *from;
    }
    if (text.size() > kLongestText) {
        size_t end = kLongestText;
        while (end && (text[end] & 0xC0) == 0x80) // not within a character
            --end;
        text.resize(end);
    }
    return text;
}

Color colorOf(const table::Element& e, const char* attribute, Color fallback)
{
    const char* text = e.Attribute(attribute);
    return text && *text ? table::color(text) : fallback;
}

// `info` may hold an earlier file's text: underline, strike-through and shadow stay unless they are given.
void readText(const table::Element& e, TextInfo& info)
{
    const char* text = e.Attribute("t");
    if (!text) return;
    info.text = unescape(text);
    info.scale = table::real(&e, "s", -1);
    const std::string font = table::text(&e, "f");
    info.fontFile = font.empty() ? "" : "resource/ui/font/" + font;
    info.hasColor = !table::text(&e, "c").empty();
    info.color = colorOf(e, "c", {});
    info.fontSize = table::real(&e, "fs");
    info.outlineSize = table::real(&e, "o", -1);
    info.outlineColor = colorOf(e, "oc", {0, 0, 0, 255});
    info.underline = table::number(&e, "unline", info.underline) > 0;
    info.strikethrough = table::number(&e, "strike", info.strikethrough) > 0;
    info.shadowOffsetX = table::real(&e, "sx", info.shadowOffsetX);
    info.shadowOffsetY = table::real(&e, "sy", info.shadowOffsetY);
    info.shadowColor = colorOf(e, "sc", info.shadowColor);
}

} // namespace

TextConfigManager::TextConfigManager()
{
    findLocalText = [](const std::string& id) { return singleton().getText(id); }; // for dates and durations
    m_fallback.scale = -1;
    m_fallback.color = {255, 0, 0, 255};
    m_fallback.hasColor = true;
}

std::string TextConfigManager::getLocaleConfigPath(int type)
{
    switch (type) {
    case Login: return "resource/local/text/text_login_";
    case Main: return "resource/local/text/text_";
    }
    return "";
}

void TextConfigManager::initFromFile(eConfigFileType type, E_LANGUAGE_TYPE language, bool toTemp)
{
    if (language != m_textLanguage) {
        m_loaded[Login] = m_loaded[Main] = false;
        if (!toTemp) clearAllConfig();
    } else if (m_loaded[type]) {
        return;
    }
    if (language == 0) language = curLanguage;
    const auto* row = CLanguageConfig::singleton().getLanguageInfo(language);
    if (!row) return;
    m_textLanguage = language;
    m_loaded[type] = true;
    if (toTemp) clearTmpTextData();
    const std::string path = getLocaleConfigPath(type) + row->flag;
    loadConfigFile(path + ".xml", toTemp);
    if (!toTemp) loadConfigFile("resource/xml/emoji.xml");
    loadConfigFile(path + "_diff.xml", toTemp); // replaces single texts
}

void TextConfigManager::loadConfigFile(const std::string& path, bool toTemp)
{
    const table::XmlFile xml(path);
    const std::lock_guard lock(m_stagingMutex);
    for (auto* group : table::children(xml.root())) {
        for (auto* e : table::children(group)) {
            std::string id = table::text(e, "Id");
            if (id.empty()) continue;
            readText(*e, toTemp ? m_staged.emplace_back(std::move(id), TextInfo{}).second : m_texts[id]);
        }
    }
}

void TextConfigManager::copyTmpTextData()
{
    const std::lock_guard lock(m_stagingMutex);
    for (auto& [id, info] : std::exchange(m_staged, {}))
        m_texts[id] = std::move(info);
}

void TextConfigManager::clearTmpTextData()
{
    const std::lock_guard lock(m_stagingMutex);
    m_staged.clear();
}

const TextInfo* TextConfigManager::tryGetConfig(const std::string& id) const
{
    const auto* found = lookUp(m_texts, id);
    const bool report = !found && !m_texts.empty() && m_reported.size() < kMostReports;
    if (report && m_reported.insert(id).second) logLine("warning: tid \"%s\" is lost.", id.c_str());
    return found;
}

const TextInfo* TextConfigManager::getConfig(const std::string& id) const
{
    if (const auto* found = tryGetConfig(id)) return found;
    m_fallback.text = id;
    return &m_fallback;
}

const TextInfo* TextConfigManager::getCurrencyText(int attribute) const
{
    return tryGetConfig("i_a_" + std::to_string(attribute));
}

void TextConfigManager::format(std::string& text, const std::string& pattern, const std::string& replacement)
{
    const size_t at = text.find(pattern);
    if (at != text.npos) text.replace(at, pattern.size(), replacement);
}

void TextConfigManager::findFormat(
    const std::string& text, char open, char close, std::vector<std::string>& found)
{
    for (size_t from = 0, to = 0; (from = text.find(open, to)) != text.npos; ++to) {
        to = text.find(close, from + 1);
        if (to == text.npos) return;
        found.push_back(text.substr(from, to - from + 1));
    }
}

std::string TextConfigManager::getValueString(float value, int kind, bool showPlus, bool signAfter) const
{
    const bool isPercent = kind == 1;
    const std::string percent = isPercent ? "%" : "";
    if (isPercent) value /= 100;
    const std::string sign = value < 0 ? "-" : showPlus ? "+" : "";
    const float amount = std::fabs(value);
    std::string number = TextValue(amount).text;
    if (amount >= 1000)
        number = getFormatCount(std::atoll(number.c_str())) +
            number.substr(std::min(number.find('.'), number.size()));
    switch (m_textLanguage) {
    case kArabic: return percent + number + sign;
    case kTurkish: return sign + percent + number;
    case kUrdu: return signAfter ? number + percent + sign : sign + number + percent;
    }
    return sign + number + percent;
}

// "({1}) {2} joins us." An Arabic sentence would put the league behind the name.
static std::string keepLeaguesInFront(std::string sentence)
{
    static const std::string kBegin = "\u2068", kEnd = "\u2069"; // as `keptTogether` has them
    for (size_t at = 0; (at = sentence.find("({", at)) != sentence.npos; at += kBegin.size() + 1) {
        const size_t end =
            sentence.compare(at + 3, 4, "}) {") == 0 ? sentence.find('}', at + 7) : sentence.npos;
        if (end == sentence.npos) continue;
        sentence.insert(end + 1, kEnd);
        sentence.insert(at, kBegin);
    }
    return sentence;
}

// A value may be what another player wrote: in any sentence it shows as it would alone.
std::string formatText(const std::string& id, const std::vector<TextValue>& values)
{
    std::vector<TextValue> words = values;
    for (TextValue& value : words)
        value.text = escapeMarkup(value.text);
    const auto* known = TextConfigManager::singleton().tryGetConfig(id);
    if (!known) return showMissingText(id, words);
    if (known->text == "{1}") return fillText(known->text, words);
    for (TextValue& value : words)
        value.text = keptTogether(value.text);
    return fillText(textDirection().rightToLeft ? keepLeaguesInFront(known->text) : known->text, words);
}

TextInfo fillMarkup(const std::string& id, const std::vector<TextValue>& values)
{
    TextInfo text = *TextConfigManager::singleton().getConfig(id);
    const bool isKnown = TextConfigManager::singleton().hasConfig(id);
    text.text = isKnown ? fillText(text.text, values) : showMissingText(id, values);
    return text;
}

std::string describeValues(
    const std::string& id, const std::string& styleId, const std::vector<std::string>& values)
{
    std::vector<TextValue> shown;
    for (const auto& value : values)
        shown.push_back(tr(styleId, value));
    return fillMarkup(id, shown).text;
}
