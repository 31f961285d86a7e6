#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Single.h"

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// One control as a layout file describes it; LayoutWords.cpp lists what may follow its numbers:
//   button m_pBtnClose 560 30 120 60 "common_close" image=theme/button.svg hidden
struct LayoutNode {
    std::string kind, name, text; // text: in quotes, mostly a text id
    Rect box;                     // in the parent, its lower left corner first
    std::array<bool, 4> shares{}; // which of its four numbers are percents of the parent's size
    std::vector<std::pair<std::string, std::string>> words; // key=value; a bare word has no value
    std::vector<LayoutNode> children;
    int line = 0;

    const std::string* find(std::string_view key) const; // null: the word is not there
    std::string get(std::string_view key, std::string fallback = {}) const;
    float getNumber(std::string_view key, float fallback) const;
    std::vector<float> getNumbers(std::string_view key) const;  // "1,2,3"
    Color getColor(std::string_view key, Color fallback) const; // "#rrggbb" or "#rrggbbaa"
};

// What changes over the frames of an animation: one property of one control.
struct LayoutTrack {
    enum class Property { Position, Scale, Rotation, Skew, Color, Opacity, Visible, Image, Z, Event };
    enum class Curve { Linear, In, Out, InOut };
    struct Key {
        int frame = 0;
        std::array<float, 4> values{};
        std::string word; // of images and events
    };
    std::string control; // "-": the layout's root
    Property property = Property::Position;
    Curve curve = Curve::Linear;
    std::vector<Key> keys; // by frame
};

// Frames belong to one timeline for the whole file; 60 last one second. A track acts while the frame lies in the
// range of its animation.
struct LayoutAnimation {
    std::string name;
    int first = 0, last = 0;
    std::vector<LayoutTrack> tracks;
};

struct LayoutData {
    LayoutNode root;
    std::vector<LayoutAnimation> animations;
    bool turns = false; // in languages that are read from the right: see Mirror.h
};

bool isLayoutWord(std::string_view word, std::string_view kind); // of control

// Null when the text is no layout; `problem` then says why, with the line. It also names a word that does nothing.
std::shared_ptr<LayoutData> parseLayout(std::string_view text, std::string& problem);

// Parsed files by name, until they are purged.
class LayoutCache final : public Single<LayoutCache> {
public:
    // null: missing, or unreadable; a file's problem is logged once
    std::shared_ptr<const LayoutData> get(const std::string& file);
    bool isBroken(const std::string& file) const; // it exists but cannot be read
    void purge() { m_files.clear(); }
    // Which files are drawn for those who read from the left and turn for the others. Without it: none.
    void setTurning(std::function<bool(const std::string& file)> turns) { m_turns = std::move(turns); }

private:
    std::unordered_map<std::string, std::shared_ptr<const LayoutData>> m_files;
    std::function<bool(const std::string&)> m_turns;
};
