#include "UI/Foundation/Texts/BBRichText.h"

#include "App/OpenUrl.h"
#include "Base/Markup.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Number.h"
#include "Engine/Widgets/Text.h"
#include "UI/Foundation/Texts/TextStyles.h"

#include <algorithm>
#include <charconv>
#include <unordered_map>

static std::function<void(uint64_t)>& playerFunction()
{
    static std::function<void(uint64_t)> function;
    return function;
}

void BBRichText::addClickPlayEvent(std::function<void(uint64_t)> function)
{
    playerFunction() = std::move(function);
}

// Colours

static uint8_t hexPair(std::string_view digits)
{
    const auto value = [](char c) {
        return c >= '0' && c <= '9' ? c - '0'
            : c >= 'a' && c <= 'f'  ? c - 'a' + 10
            : c >= 'A' && c <= 'F'  ? c - 'A' + 10
                                    : 0;
    };
    return uint8_t(value(digits[0]) * 16 + (digits.size() > 1 ? value(digits[1]) : 0));
}

bool BBRichText::parseColor(std::string_view word, Color& color)
{
    static const std::unordered_map<std::string_view, Color> names{
        {"white", {255, 255, 255}}, {"black", {0, 0, 0}},  {"red", {255, 0, 0}},
        {"green", {0, 255, 0}},     {"blue", {0, 0, 255}}, {"yellow", {255, 255, 0}},
        {"gray", {166, 166, 166}}};
    if (const auto named = names.find(word); named != names.end()) {
        color = named->second;
        return true;
    }
    if (word.starts_with('#'))
        word.remove_prefix(1);
    else if (word.starts_with("0x") || word.starts_with("0X"))
        word.remove_prefix(2);
    if (word.size() < 6) return false;
    color = {hexPair(word), hexPair(word.substr(2)), hexPair(word.substr(4)), 255};
    if (word.size() > 6) color.a = hexPair(word.substr(6));
    return true;
}

// Tags

static const std::string kPlayersBracket = escapeMarkup("["); // it begins no tag

namespace {

using Words = std::vector<std::string_view>;

float toNumber(std::string_view word) // its leading number, or 0
{
    constexpr float kMost = 10000; // players write markup, too
    float number = 0;
    readNumber(word.data(), word.data() + word.size(), number);
    return std::clamp(number, -kMost, kMost);
}

uint8_t toOpacity(std::string_view word)
{
    return uint8_t(std::strtol(std::string(word).c_str(), nullptr, 10));
}

Words splitWords(std::string_view text)
{
    Words words;
    for (size_t at = 0; (at = text.find_first_not_of(' ', at)) != text.npos;) {
        const size_t end = std::min(text.find(' ', at), text.size());
        words.push_back(text.substr(at, end - at));
        at = end;
    }
    return words;
}

// The attributes of a tag that are written key=value; the last of a key counts.
class Attributes {
public:
    explicit Attributes(const Words& tag) : m_words(tag.begin() + 1, tag.end()) {}
    const std::string_view* find(std::string_view key)
    {
        const std::string_view* found = nullptr;
        for (const std::string_view word : m_words) {
            const size_t equals = std::min(word.find('='), word.size());
            if (word.substr(0, equals) != key) continue;
            m_value = word.substr(std::min(equals + 1, word.size()));
            found = &m_value;
        }
        return found;
    }

private:
    Words m_words;
    std::string_view m_value;
};

Color opaque(Color color, uint8_t opacity)
{
    color.a = opacity;
    return color;
}

class Reader {
public:
    Reader(BBRichText& text, TextStyle style) : m_text(text), m_style(std::move(style)) {}

    void read(std::string_view markup)
    {
        for (size_t i = 0; i < markup.size(); ++i) {
            if (markup[i] == '\n') {
                flush(true);
            } else if (markup[i] != '[') {
                m_run += markup[i];
            } else if (markup.substr(i).starts_with(kPlayersBracket)) {
                m_run += markup[i];
                i += kPlayersBracket.size() - 1;
            } else if (markup.substr(i + 1, 1) == "[") {
                m_run += markup[i++];
            } else {
                flush(false);
                const size_t end = std::min(markup.find(']', i), markup.size());
                apply(splitWords(markup.substr(i + 1, end - i - 1)));
                i = end;
            }
        }
        flush(false);
    }

private:
    void flush(bool endsLine) // a line feed without a text before it breaks no line
    {
        if (m_run.empty()) return;
        add(std::exchange(m_run, {}), m_style, {}, endsLine);
    }
    void add(std::string text, TextStyle style, std::function<void()> click, bool endsLine = false)
    {
        style.color.a = m_opacity;
        m_text.add(
            {.tag = m_tag++,
             .text = std::move(text),
             .style = std::move(style),
             .endsLine = endsLine,
             .click = std::move(click)});
    }

    void apply(const Words& tag)
    {
        static const std::unordered_map<std::string_view, void (Reader::*)(const Words&)> tags{
            {"font", &Reader::font},       {"size", &Reader::size},           {"color", &Reader::color},
            {"opa", &Reader::opacity},     {"image", &Reader::image},         {"ol", &Reader::outline},
            {"outline", &Reader::outline}, {"sd", &Reader::shadow},           {"shadow", &Reader::shadow},
            {"ul", &Reader::underline},    {"underline", &Reader::underline}, {"url", &Reader::url},
            {"player", &Reader::player}};
        if (tag.empty()) return;
        const auto found = tags.find(tag[0]);
        const bool canBeBare = tag[0] == "ul" || tag[0] == "underline";
        if (found != tags.end() && (tag.size() > 1 || canBeBare)) (this->*found->second)(tag);
    }
    void font(const Words& tag) { m_style.font = tag[1]; }
    void size(const Words& tag) { m_style.size = int(std::min(toNumber(tag[1]), 140.f)); }
    void color(const Words& tag) { BBRichText::parseColor(tag[1], m_style.color); }
    void opacity(const Words& tag) { m_opacity = toOpacity(tag[1]); }
    void image(const Words& tag)
    {
        Attributes values(tag);
        Color color;
        uint8_t opacity = 255;
        std::string path;
        if (const auto* word = values.find("path")) path = *word;
        if (const auto* word = values.find("opa")) opacity = toOpacity(*word);
        if (const auto* word = values.find("color")) BBRichText::parseColor(*word, color);
        if (path.empty() || !SheetCache::singleton().getPicture(path)) return;
        TextStyle style;
        style.color = opaque(color, opacity);
        m_text.add({.tag = m_tag++, .style = style, .picture = path});
    }
    void outline(const Words& tag)
    {
        if (tag.size() == 2) {
            if (tag[1].find('=') == tag[1].npos) m_style.outline = int(toNumber(tag[1]));
            return;
        }
        Attributes values(tag);
        if (const auto* word = values.find("size")) m_style.outline = int(toNumber(*word));
        if (const auto* word = values.find("color")) BBRichText::parseColor(*word, m_style.outlineColor);
    }
    void shadow(const Words& tag)
    {
        Attributes values(tag);
        if (!m_style.hasShadow) m_style.shadowOffset = {};
        m_style.hasShadow = true;
        if (const auto* word = values.find("x")) m_style.shadowOffset.x = toNumber(*word);
        if (const auto* word = values.find("y")) m_style.shadowOffset.y = toNumber(*word);
        if (const auto* word = values.find("color")) BBRichText::parseColor(*word, m_style.shadowColor);
    }
    void underline(const Words& tag)
    {
        const std::string_view word = tag.size() > 1 ? tag[1] : "yes";
        if (word == "yes" || word == "1" || word == "true") m_style.underline = true;
        if (word == "none" || word == "0" || word == "no" || word == "false") m_style.underline = false;
    }
    void url(const Words& tag)
    {
        Color color{0, 0, 255};
        std::string link;
        for (size_t i = 1; i < tag.size(); ++i) {
            if (tag[i].find('=') == tag[i].npos) link = tag[i];
            if (tag[i].starts_with("color=")) BBRichText::parseColor(tag[i].substr(6), color);
        }
        if (link.empty()) return;
        TextStyle style = m_style;
        style.color = color;
        style.underline = true;
        add(link, style, [link] { OpenUrl::open_url(link); });
    }
    void player(const Words& tag)
    {
        if (tag.size() < 3) return;
        std::string name;
        for (size_t i = 1; i + 1 < tag.size(); ++i)
            name.append(i > 1 ? " " : "").append(tag[i]);
        uint64_t id = 0;
        std::from_chars(tag.back().data(), tag.back().data() + tag.back().size(), id);
        add(name, m_style, [id] {
            if (const auto& function = playerFunction()) function(id);
        });
    }

    BBRichText& m_text;
    TextStyle m_style;
    std::string m_run;
    uint8_t m_opacity = 255;
    int m_tag = 0;
};

} // namespace

BBRichText::BBRichText()
{
    setRightToLeft(textDirection().rightToLeft);
}

void BBRichText::setText(const std::string& markup)
{
    clear();
    m_markup = markup;
    Reader(*this, getTextStyle()).read(markup);
}

std::string BBRichText::escape(const std::string& words)
{
    return escapeMarkup(words);
}

bool BBRichText::isRichText(std::string_view text)
{
    static constexpr std::string_view words[] = {"font",    "size", "color",  "opa", "image",     "ol",
                                                 "outline", "sd",   "shadow", "ul",  "underline", "url",
                                                 "player",  "path", "x",      "y"};
    for (size_t at = 0; (at = text.find('[', at)) != text.npos;) {
        if (text.substr(at++).starts_with(kPlayersBracket)) continue;
        const size_t end = text.find(']', at);
        if (end == text.npos) return false;
        const Words tag = splitWords(text.substr(at, end - at));
        if (!tag.empty() && std::ranges::find(words, tag[0]) != std::end(words)) return true;
        at = end + 1;
    }
    return false;
}

// Its own style, which a text begins with

void BBRichText::setFontName(const std::string& name)
{
    TextStyle style = getTextStyle();
    style.font = name;
    setTextStyle(style);
}

void BBRichText::setFontSize(float size)
{
    TextStyle style = getTextStyle();
    style.size = int(size);
    setTextStyle(style);
}

void BBRichText::setFontColor(Color color)
{
    TextStyle style = getTextStyle();
    style.color = color;
    setTextStyle(style);
}

static int alignmentOf(const Text& label)
{
    return label.getAlign() == Align::Centre ? 1 : label.getAlign() == Align::Right ? 2 : 0;
}

void BBRichText::takePlaceOf(const Text& label)
{
    setName(label.getName());
    setAnchorPoint(label.getAnchorPoint());
    setAdaptToContent(false);
    setContentSize(label.getContentSize());
    setPosition(label.getPosition());
    setPlacement(label.getPlacement());
    setTextStyle(label.getTextStyle());
    setLayoutText(label.getLayoutText());
    setAlignment(alignmentOf(label));
    if (Node* parent = label.getParent()) parent->addChild(Ref<Node>(this), label.getLocalZOrder());
}

Ref<Node> BBRichText::createCloneInstance() const
{
    return cloneInstance(*this);
}

void BBRichText::copyProperties(const Node& model)
{
    m_markup = static_cast<const BBRichText&>(model).m_markup;
    RichText::copyProperties(model);
}

BBRichText* showRichText(Text& label, const TextInfo& info)
{
    label.removeAllChildren();
    label.setText("");
    const Size size = label.getContentSize();
    auto text = make<BBRichText>();
    text->setTextStyle(label.getTextStyle());
    text->setAnchorPoint({0.5f, 0.5f});
    text->setPosition({size.w / 2, size.h / 2});
    text->setAdaptToContent(false);
    text->setContentSize({size.w, 0});
    text->setAlignment(alignmentOf(label));
    applyText(*text, info);
    label.addChild(text);
    text->layOut();
    return text.get();
}
