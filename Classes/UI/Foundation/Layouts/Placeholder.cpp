#include "UI/Foundation/Layouts/Placeholder.h"

#include "Base/LookUp.h"
#include "Engine/App/View.h"
#include "Engine/Layout/PictureIndex.h"
#include "Engine/Widgets/CheckBox.h"
#include "Engine/Widgets/ImageView.h"
#include "Engine/Widgets/RichText.h"
#include "Engine/Widgets/Slider.h"
#include "Engine/Widgets/TextField.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

Ref<Node> makeControlByName(std::string_view name, bool holdsText)
{
    const auto has = [&](const char* word) { return name.find(word) != name.npos; };
    const bool isButton = has("Btn") || has("Button");
    if (holdsText && !isButton) return make<Text>();
    if (has("ListView") || has("Lst")) return make<ListView>();
    if (has("LoadingBar")) return make<LoadingBar>();
    if (has("Text") || has("Txt")) return make<Text>();
    if (isButton) return make<Button>();
    if (has("Im")) return make<ImageView>();
    return make<Layout>();
}

const char* numbered(const char* format, int number)
{
    static std::unordered_set<std::string> names; // their places never change
    std::string name(format);
    if (const size_t at = name.find("%d"); at != name.npos) name.replace(at, 2, std::to_string(number));
    return names.insert(std::move(name)).first->c_str();
}

PlaceholderMode& placeholderMode()
{
    static PlaceholderMode mode;
    return mode;
}

std::set<std::string>& controlNames()
{
    static std::set<std::string> names;
    return names;
}

std::vector<std::string>& layoutProblems()
{
    static std::vector<std::string> problems;
    return problems;
}

bool isKnownName(const std::string& name)
{
    const auto& all = controlNames();
    std::string pattern;
    for (size_t i = 0; i < name.size(); ++i) {
        const auto isDigit = [&](size_t at) { return name[at] >= '0' && name[at] <= '9'; };
        if (!isDigit(i))
            pattern += name[i];
        else if (i == 0 || !isDigit(i - 1))
            pattern += "%d";
    }
    return all.empty() || all.count(name) || all.count(pattern);
}

// What a control looks like when no designer has drawn it: the skin of the sample art.
static void wearSkin(Node& control, const std::string& file, const std::string& name)
{
    const auto picture = [&](const char* fallback) {
        const std::string found = PictureIndex::singleton().find(file.substr(0, file.rfind('.')), name);
        return found.empty() ? std::string(fallback) : found;
    };
    if (auto* button = dynamic_cast<Button*>(&control))
        button->setPictures("theme/button", "theme/button_pressed", "theme/button_disabled");
    if (auto* image = dynamic_cast<ImageView*>(&control)) image->setPicture(picture("theme/frame_white"));
    if (auto* panel = dynamic_cast<Layout*>(&control)) panel->setBackground("theme/panel");
    if (auto* bar = dynamic_cast<LoadingBar*>(&control)) bar->setPicture("theme/bar_green");
    if (auto* box = dynamic_cast<CheckBox*>(&control)) box->setPictures("theme/check_off", "theme/check_on");
    if (auto* slider = dynamic_cast<Slider*>(&control))
        slider->setPictures("theme/slider_track", "theme/bar_blue", "theme/slider_knob");
    if (auto* text = dynamic_cast<Text*>(&control)) text->setAlign(Align::Left, VerticalAlign::Centre);
}

static Size sizeOf(const Node& control)
{
    static const std::unordered_map<std::string, Size> sizes{
        {"text", {340, 30}},   {"rich", {340, 30}}, {"field", {340, 44}},  {"button", {220, 60}},
        {"image", {90, 90}},   {"bar", {340, 24}},  {"list", {700, 400}},  {"panel", {165, 60}},
        {"slider", {340, 30}}, {"check", {50, 50}}, {"pages", {700, 400}}, {"scroll", {700, 400}}};
    return lookUp(sizes, control.kind(), Size{90, 90});
}

PlaceholderRoot::PlaceholderRoot(Size size) : m_size(size)
{
    setAnchorPoint({0, 0});
    setContentSize(size);
}

Node* PlaceholderRoot::addControl(const std::string& file, const char* name, Ref<Node> control)
{
    if (!isKnownName(name)) layoutProblems().push_back(file + ": no layout has a " + name);
    control->setName(name);
    wearSkin(*control, file, name);
    const Size size = sizeOf(*control);
    control->setAnchorPoint({0.5f, 0.5f});
    control->setContentSize(size);
    control->setPosition({size.w / 2, size.h / 2});
    if (auto* holder = dynamic_cast<TextHolder*>(control.get())) {
        holder->setLayoutText(name);
        holder->setText(name);
    }
    auto holder = make<Layout>();
    holder->setAnchorPoint({0, 0});
    holder->setContentSize(size);
    holder->addChild(control);
    addChild(holder);
    arrange();
    return control.get();
}

void PlaceholderRoot::reserve(Node& control, Size size)
{
    if (!control.getParent() || control.getParent()->getParent() != this) return;
    control.setContentSize(size);
    control.setPosition({size.w / 2, size.h / 2});
    control.getParent()->setContentSize(size);
    arrange();
}

// Lines of that width; returns their height.
static float breakIntoLines(const Node& root, float width, std::vector<Vec2>& corners)
{
    constexpr float kGapX = 10, kGapY = 6;
    float x = 0, y = 0, line = 0;
    corners.clear(); // upper left, y downwards
    for (const auto& holder : root.getChildren()) {
        const Size size = holder->getContentSize();
        if (x > 0 && x + size.w > width) x = 0, y += line + kGapY, line = 0;
        corners.push_back({x, y});
        x += size.w + kGapX;
        line = std::max(line, size.h);
    }
    return y + line;
}

void PlaceholderRoot::arrange()
{
    std::vector<Vec2> corners;
    const bool isScreen = m_size.h > 0;
    float width = m_size.w, lines = breakIntoLines(*this, width, corners);
    while (isScreen && lines * m_size.w > m_size.h * width) // the screen shows all of it, smaller
        lines = breakIntoLines(*this, width *= 1.1f, corners);
    const float height = std::max(m_size.h * width / m_size.w, lines);
    for (size_t i = 0; i < corners.size(); ++i) {
        Node& holder = *getChildren()[i];
        holder.setPosition({corners[i].x, height - corners[i].y - holder.getContentSize().h});
    }
    setContentSize({width, height});
    setScale(m_size.w / width);
    if (getParent()) getParent()->setContentSize(getContentSize()); // a cell is as large as its layout
}

Ref<Node> PlaceholderRoot::createCloneInstance() const
{
    return make<PlaceholderRoot>(m_size);
}
