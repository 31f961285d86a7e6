#include "Engine/Layout/LayoutFile.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Number.h"
#include "Engine/Layout/Mirror.h"

#include <algorithm>
#include <charconv>
#include <cmath>

static constexpr float kLargest = 100'000; // design units; anything beyond is a mistake in the file
static constexpr size_t kDeepest = 64;

static bool toNumber(std::string_view text, float& value)
{
    const auto [end, error] = readNumber(text.data(), text.data() + text.size(), value);
    return error == std::errc{} && end == text.data() + text.size() && std::abs(value) <= kLargest;
}

static std::vector<std::string_view> split(std::string_view text, char separator)
{
    std::vector<std::string_view> parts;
    for (size_t at = 0; at <= text.size();) {
        const size_t end = std::min(text.find(separator, at), text.size());
        parts.push_back(text.substr(at, end - at));
        at = end + 1;
    }
    return parts;
}

static bool toColor(std::string_view text, Color& color)
{
    uint32_t value = 0;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (error != std::errc{} || end != text.data() + text.size()) return false;
    if (text.size() == 7) value = value << 8 | 0xff;
    color = {uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)};
    return true;
}

const std::string* LayoutNode::find(std::string_view key) const
{
    for (const auto& [word, value] : words)
        if (word == key) return &value;
    return nullptr;
}

std::string LayoutNode::get(std::string_view key, std::string fallback) const
{
    const auto* value = find(key);
    return value ? *value : fallback;
}

float LayoutNode::getNumber(std::string_view key, float fallback) const
{
    const auto* value = find(key);
    float number = 0;
    return value && toNumber(*value, number) ? number : fallback;
}

std::vector<float> LayoutNode::getNumbers(std::string_view key) const
{
    std::vector<float> numbers;
    if (const auto* value = find(key))
        for (const auto part : split(*value, ',')) {
            float number = 0;
            if (!toNumber(part, number)) return {};
            numbers.push_back(number);
        }
    return numbers;
}

Color LayoutNode::getColor(std::string_view key, Color fallback) const
{
    const auto* value = find(key);
    Color color;
    return value && toColor(*value, color) ? color : fallback;
}

namespace {

// Reads the words of one line; a word may hold blanks within quotes: key="two words".
class Words {
public:
    explicit Words(std::string_view line) : m_rest(line) {}
    bool next(std::string& word, bool& quoted) // false: at the end
    {
        m_rest.remove_prefix(std::min(m_rest.find_first_not_of(' '), m_rest.size()));
        word.clear();
        quoted = !m_rest.empty() && m_rest[0] == '"';
        if (m_rest.empty()) return false;
        bool inside = false;
        size_t i = 0;
        for (; i < m_rest.size() && (inside || m_rest[i] != ' '); ++i) {
            if (m_rest[i] == '\\' && i + 1 < m_rest.size())
                word += m_rest[++i] == 'n' ? '\n' : m_rest[i];
            else if (m_rest[i] == '"')
                inside = !inside;
            else
                word += m_rest[i];
        }
        m_rest.remove_prefix(i);
        m_open = inside;
        return true;
    }
    bool isOpen() const { return m_open; } // a quote was not closed

private:
    std::string_view m_rest;
    bool m_open = false;
};

const char* parseNode(Words words, LayoutNode& node)
{
    std::string word;
    bool quoted = false;
    words.next(node.kind, quoted);
    if (!words.next(node.name, quoted)) return "a control needs a name, or \"-\" for none";
    if (node.name == "-") node.name.clear();
    float* const numbers[] = {&node.box.x, &node.box.y, &node.box.w, &node.box.h};
    for (size_t i = 0; i < node.shares.size(); ++i) {
        words.next(word, quoted);
        node.shares[i] = !word.empty() && word.back() == '%';
        if (node.shares[i]) word.pop_back();
        if (!toNumber(word, *numbers[i])) return "x, y, width and height are four numbers";
    }
    while (words.next(word, quoted)) {
        if (words.isOpen()) return "a quote is not closed";
        if (quoted) {
            node.text = word;
            continue;
        }
        const size_t equals = word.find('=');
        node.words.emplace_back(word.substr(0, equals), equals == word.npos ? "" : word.substr(equals + 1));
    }
    return nullptr;
}

bool parseKey(const std::string& word, LayoutTrack& track)
{
    using Property = LayoutTrack::Property;
    const size_t colon = word.find(':');
    float frame = 0;
    if (colon == word.npos || !toNumber(std::string_view(word).substr(0, colon), frame) || frame < 0)
        return false;
    LayoutTrack::Key key{.frame = int(frame), .word = word.substr(colon + 1)};
    if (!track.keys.empty() && track.keys.back().frame >= key.frame) return false;
    if (track.property == Property::Color) {
        Color color;
        if (!toColor(key.word, color)) return false;
        key.values = {float(color.r), float(color.g), float(color.b), 0};
    } else if (track.property != Property::Image && track.property != Property::Event) {
        const auto parts = split(key.word, ',');
        if (parts.size() > 2) return false;
        for (size_t i = 0; i < parts.size(); ++i)
            if (!toNumber(parts[i], key.values[i])) return false;
        if (parts.size() == 1) key.values[1] = key.values[0];
    }
    track.keys.push_back(std::move(key));
    return true;
}

const char* parseTrack(Words words, LayoutTrack& track)
{
    static constexpr const char* properties[] = {"position", "scale",   "rotation", "skew", "color",
                                                 "opacity",  "visible", "image",    "z",    "event"};
    static constexpr const char* curves[] = {"linear", "in", "out", "inout"};
    const auto indexOf = [](const auto& names, const std::string& name) {
        return int(std::find(std::begin(names), std::end(names), name) - std::begin(names));
    };
    std::string word;
    bool quoted = false;
    words.next(track.control, quoted);
    words.next(word, quoted);
    const int property = indexOf(properties, word);
    if (property == int(std::size(properties))) return "unknown property of an animation";
    track.property = LayoutTrack::Property(property);
    while (words.next(word, quoted)) {
        if (const int curve = indexOf(curves, word); curve < int(std::size(curves)))
            track.curve = LayoutTrack::Curve(curve);
        else if (!parseKey(word, track))
            return "keys are frame:value, in the order of their frames";
    }
    return track.keys.empty() ? "a track needs keys" : nullptr;
}

const char* parseAnimation(Words words, LayoutAnimation& animation)
{
    std::string word;
    bool quoted = false;
    float first = 0, last = 0;
    words.next(word, quoted); // "anim"
    words.next(animation.name, quoted);
    if (!words.next(word, quoted) || !toNumber(word, first) || !words.next(word, quoted) ||
        !toNumber(word, last) || first < 0 || last < first)
        return "an animation is: anim name first last";
    animation.first = int(first), animation.last = int(last);
    return nullptr;
}

} // namespace

std::shared_ptr<LayoutData> parseLayout(std::string_view text, std::string& problem)
{
    auto data = std::make_shared<LayoutData>();
    std::vector<LayoutNode*> path; // from the root to the last node read
    int number = 0;
    const auto fail = [&](const std::string& why) {
        problem = "line " + std::to_string(number) + ": " + why;
        return nullptr;
    };
    for (std::string_view line : split(text, '\n')) {
        ++number;
        if (!line.empty() && line.back() == '\r') line.remove_suffix(1);
        const size_t indent = line.find_first_not_of(' ');
        if (indent == line.npos || line[indent] == '#') continue;
        const size_t depth = indent / 2;
        const std::string_view content = line.substr(indent);
        const bool animates = content.substr(0, 5) == "anim ";
        if (!data->animations.empty() && !animates) {
            LayoutTrack track;
            if (const char* why = parseTrack(Words(content), track)) return fail(why);
            data->animations.back().tracks.push_back(std::move(track));
        } else if (animates) {
            LayoutAnimation animation;
            if (path.empty()) return fail("animations come after the controls");
            if (const char* why = parseAnimation(Words(content), animation)) return fail(why);
            data->animations.push_back(std::move(animation));
        } else {
            if (depth > path.size() || (depth == 0 && !path.empty()))
                return fail("indented too far, or a second root");
            if (depth > kDeepest) return fail("nested too deep");
            path.resize(depth);
            LayoutNode& node = depth ? path.back()->children.emplace_back() : data->root;
            node.line = number;
            if (const char* why = parseNode(Words(content), node)) return fail(why);
            for (const auto& [word, value] : node.words)
                if (!isLayoutWord(word, node.kind)) fail("a " + node.kind + " knows no \"" + word + '"');
            path.push_back(&node); // siblings that came before are complete: the vector may move them
        }
    }
    return path.empty() ? fail("there is no control") : data;
}

std::shared_ptr<const LayoutData> LayoutCache::get(const std::string& file)
{
    if (const auto known = m_files.find(file); known != m_files.end()) return known->second;
    if (!Files::singleton().exists(file)) return nullptr;
    std::string problem;
    auto data = parseLayout(Files::singleton().readText(file), problem);
    if (!problem.empty()) logLine("%s, %s", file.c_str(), problem.c_str());
    const auto turn = data ? mirror::turnOf(data->root) : mirror::Turn::No;
    if (turn != mirror::Turn::No) data->turns = turn == mirror::Turn::Yes || (m_turns && m_turns(file));
    return m_files[file] = data;
}

bool LayoutCache::isBroken(const std::string& file) const
{
    const auto known = m_files.find(file);
    return known != m_files.end() && !known->second;
}
