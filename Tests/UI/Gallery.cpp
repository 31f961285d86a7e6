#include "Tests/UI/Gallery.h"

#include "App/CSystemEnvironment.h"
#include "Base/LeftOut.h"
#include "Base/Markup.h"
#include "Config/XmlFile.h"
#include "Engine/App/Director.h"
#include "Engine/Layout/PictureIndex.h"
#include "LocalServer/County.h"
#include "Tests/Directories.h"
#include "Tests/Edition.h"
#include "Tests/Engine/Pictures.h"

#include <cmath>
#include <cstdlib>
#include <cstring>

static bool isOfTables(const std::string& text) // whose author says what he wants to
{
    static std::set<std::string> s_known; // the same are asked for again by every test
    if (s_known.contains(text)) return true;
    for (const char* file : {"text_en", "text_ar_diff"}) {
        const table::XmlFile xml("resource/local/text/" + std::string(file) + ".xml");
        for (const auto* group : table::children(xml.root()))
            for (const auto* e : table::children(group))
                if (table::text(e, "Id").starts_with("w_") && table::text(e, "t") == text)
                    return s_known.insert(text).second;
    }
    return false;
}

// A value that a text leaves out is something that the player isn't told.
static void expectNothingMissing(std::string_view text, const std::string& value)
{
    static constexpr const char* kSaysEnough[] = {
        // The price stands on the button, or in another state of the screen.
        "build_once_finish", "build_gold_up_text", "soldier_train_once", "msg_nogold_txt",
        "ui_flip_card_tip1", "ui_flip_card_tip2",
        // Colours of qualities are for dark wood.
        "lord_equip_mat_boxInfo_cell_quality_1", "lord_equip_mat_boxInfo_cell_quality_2",
        // The state says it, or the screen does already.
        "vip_level_up_subtitle1", "alliance_gift_open", "guild_science_type_lock",
        "activity_act_rank_onerank", "event_clock_over", "capture_text_tips10", "lord_skill_needs_first",
        "wife_favor_all", "sanctuary_event_tip1", "posterity_married_title"};
    const bool isSentence = text.find(' ') != text.npos;                 // "Free" needs no price
    const bool isZero = value == "0" || value.find("]0[") != value.npos; // in a colour
    if (value.empty() || isZero || !isSentence) return;
    const auto& texts = TextConfigManager::singleton();
    for (const char* id : kSaysEnough)
        if (texts.getText(id) == text) return;
    if (!isOfTables(std::string(text))) ADD_FAILURE() << '"' << text << "\" doesn't say " << value;
}

void useEdition(Edition edition)
{
    if (edition == Edition::Sample) return;
    Files::singleton().setDecoder([edition](const std::string& name, Files::Bytes& bytes) {
        if (edition == Edition::LongWords && name.find("local/text/") == name.npos) return;
        static std::map<std::string, std::string> s_made; // each is asked for again by every test
        std::string& larger = s_made[name];
        if (larger.empty()) larger = ofLargerEdition(name, {bytes.begin(), bytes.end()});
        bytes.assign(larger.begin(), larger.end());
    });
}

void useSample(E_LANGUAGE_TYPE language)
{
    Files& files = Files::singleton();
    files.setResourceRoots({kSampleDir});
    files.setSearchPaths({"resource/", ""});
    PictureIndex::singleton().addAll("art/");
    CLanguageConfig::singleton().loadData(); // a manager may have asked before there was a table
    TextConfigManager& texts = TextConfigManager::singleton();
    texts.initFromFile(TextConfigManager::Login, language);
    texts.initFromFile(TextConfigManager::Main, language);
    CSystemEnvironment::singleton().setCurLanguage(language);
    onValueLeftOut = expectNothingMissing;
    showMissingText = [](const std::string& id, const std::vector<TextValue>&) {
        // The text of a placeholder's control is its name.
        if (!isKnownName(id)) ADD_FAILURE() << "the sample has no text " << id;
        return id;
    };
}

static void expectWritten(const TextHolder& holder, const std::string& screen)
{
    const std::string text = holder.getText();
    EXPECT_FALSE(text.find('_') != text.npos && text == holder.getLayoutText())
        << screen << ": the text id " << text << " stands there";
    for (const char* place : {"{1}", "{2}", "{3}"})
        EXPECT_EQ(text.find(place), text.npos) << screen << ": a value is missing in " << text;
    EXPECT_EQ(text.find(escapeMarkup("[") + "color #"), text.npos) << screen << ": markup stands in " << text;
}

// In its own letters, or in the smallest that it takes before it leaves the box.
static void expectFits(const Text& label, Size box, const std::string& screen)
{
    constexpr float kTolerance = 3, kSmallest = 0.7f;
    const auto fits = [&](Size text) { return text.w <= box.w + kTolerance && text.h <= box.h + kTolerance; };
    if (fits(label.getRenderedSize())) return;
    Text small;
    TextStyle style = label.getTextStyle();
    style.size = int(std::ceil(kSmallest * float(style.size)));
    small.setTextStyle(style);
    small.setContentSize(box);
    small.setText(label.getText());
    const Size text = small.getRenderedSize();
    EXPECT_TRUE(fits(text)) << screen << ": " << label.getName() << " \"" << label.getText() << "\" needs "
                            << text.w << 'x' << text.h << ", not " << box.w << 'x' << box.h;
}

static void expectFits(const Text& label, const std::string& screen)
{
    const Size box = label.getContentSize();
    if (label.isClippingText() || label.getText().empty() || box == Size()) return;
    expectFits(label, box, screen);
    EXPECT_GE(label.getTextStyle().size, 20) << screen << ": " << label.getName();
}

static void expectFits(const Button& button, const std::string& screen)
{
    constexpr float kEdge = 8;
    const Size size = button.getContentSize();
    if (button.getText().empty() || size == Size()) return;
    Text title;
    title.setTextStyle(button.getTextStyle());
    title.setText(button.getText());
    expectFits(title, {size.w - 2 * kEdge, size.h}, screen + ", button " + button.getName());
}

struct SeenText {
    Rect box; // of its letters, on the screen
    std::string text;
};

static void collectTexts(Node& node, Rect window, std::vector<SeenText>& found)
{
    if (!node.isVisible() || node.getOpacity() == 0) return;
    const Mat4 t = node.getNodeToWorld();
    const auto onScreen = [&](Rect box) {
        return Rect{t[0] * box.x + t[12], t[5] * box.y + t[13], t[0] * box.w, t[5] * box.h};
    };
    const Size size = node.getContentSize();
    const auto* panel = dynamic_cast<Widget*>(&node);
    const auto* layout = dynamic_cast<Layout*>(&node);
    if (panel && panel->isClipping()) window = window.intersection(onScreen({0, 0, size.w, size.h}));
    if (dynamic_cast<PictureWidget*>(&node) ||
        (layout && layout->getBackground())) { // it lies on its own plate
        const Rect box = onScreen({0, 0, size.w, size.h});
        std::erase_if(found, [&](const SeenText& text) { return text.box.intersects(box); });
    }
    if (const auto* label = dynamic_cast<Text*>(&node); label && !label->getText().empty()) {
        const Size letters = label->getRenderedSize(),
                   seen{std::min(letters.w, size.w), std::min(letters.h, size.h)};
        const auto share = [](auto align) { return align == decltype(align)::Centre ? 0.5f : 0.f; };
        const Align right = textDirection().rightToLeft ? Align::Left : Align::Right;
        const float x = label->getAlign() == right ? 1 : share(label->getAlign());
        const float y =
            label->getVerticalAlign() == VerticalAlign::Top ? 1 : share(label->getVerticalAlign());
        const Rect box = onScreen({x * (size.w - seen.w), y * (size.h - seen.h), seen.w, seen.h});
        if (const Rect part = box.intersection(window); part.w > 0 && part.h > 0)
            found.push_back({part, label->getName() + " \"" + label->getText() + '"'});
    }
    for (const auto& child : node.getChildren())
        collectTexts(*child, window, found);
}

// No text lies over another one.
static void expectApart(Node& screen, const std::string& name)
{
    constexpr float kTouches = 8; // lines have some air
    std::vector<SeenText> texts;
    collectTexts(screen, {-5000, -5000, 10000, 10000}, texts);
    for (size_t i = 0; i < texts.size(); ++i)
        for (size_t k = 0; k < i; ++k) {
            const Rect both = texts[i].box.intersection(texts[k].box);
            EXPECT_FALSE(both.w > kTouches && both.h > kTouches)
                << name << ": " << texts[i].text << " lies over " << texts[k].text;
        }
}

static void expectEachReadable(Node& screen, const std::string& name);

void expectReadable(Node& screen, const std::string& name)
{
    expectEachReadable(screen, name);
    expectApart(screen, name);
}

static void renamePlayers(Node& node, size_t& renamed)
{
    static constexpr const char *kOwn = "Merrit of Larkstead", *kLongNames[] = {County::kZamir.name, kOwn};
    std::vector<const char*> known{kOwn};
    for (const County::Resident* resident : County::kAll)
        known.push_back(resident->name);
    if (auto* label = dynamic_cast<Text*>(&node))
        for (const char* name : known)
            if (const size_t at = label->getText().find(name); at != std::string::npos) {
                std::string text = label->getText();
                label->setText(text.replace(at, std::strlen(name), kLongNames[renamed++ % 2]));
                break;
            }
    for (const auto& child : node.getChildren())
        renamePlayers(*child, renamed);
}

void expectRoomForNames(Node& screen, const std::string& name)
{
    for (size_t first : {0, 1}) { // each row gets both
        renamePlayers(screen, first);
        expectReadable(screen, name + " with long names");
    }
}

static void expectEachReadable(Node& screen, const std::string& name)
{
    if (!screen.isVisible()) return;
    if (const auto* holder = dynamic_cast<TextHolder*>(&screen)) expectWritten(*holder, name);
    if (const auto* label = dynamic_cast<Text*>(&screen)) expectFits(*label, name);
    if (const auto* holder = dynamic_cast<TextHolder*>(&screen);
        holder && holder->getText().find('_') != std::string::npos) {
        EXPECT_NE(holder->getText(), holder->getLayoutText()) << name << ": " << screen.getName();
    }
    const auto* button = dynamic_cast<Button*>(&screen);
    if (button) expectFits(*button, name);
    if (button && button->getClickFunction()) {
        EXPECT_GE(button->getContentSize().h * button->getScaleY(), 64) << name << ": " << button->getName();
    }
    for (const auto& child : screen.getChildren())
        expectEachReadable(*child, name);
}

static void addPlaces(const Node& node, const std::string& way, Places& places)
{
    // Places on a map, and words that run through the screen
    static constexpr std::string_view kNeverTurned[] = {
        "m_pViewContainer", "m_pPanelFlag", "m_pTextContents"};
    if (!node.isVisible() || std::ranges::count(kNeverTurned, node.getName())) return;
    const Size size = node.getContentSize();
    const bool isKept = !node.isMirrored() && node.getUserObject(); // its layout says so
    const bool isTurned =
        node.isMirrored() || (!isKept && node.getParent() && node.getParent()->isMirrored());
    places[way] = {transformed({0, 0, size.w, size.h}, node.getNodeToWorld()), isTurned};
    if (isKept && textDirection().rightToLeft) return;
    std::map<std::string, int> names;
    for (const auto& child : node.getChildren()) {
        const std::string name = child->getName().empty() ? child->kind() : child->getName();
        addPlaces(*child, way + '/' + name + '#' + std::to_string(names[name]++), places);
    }
}

Places placesOf(const Node& screen)
{
    Places places;
    addPlaces(screen, "", places);
    return places;
}

void expectMirrored(const Places& fromRight, const Places& fromLeft, const std::string& name)
{
    constexpr float kTolerance = 2;
    const float width = View::singleton().getDesignSize().w;
    for (const auto& [way, place] : fromRight) {
        const auto other = fromLeft.find(way);
        if (!place.isTurned || other == fromLeft.end()) continue;
        const Rect &box = place.box, &usual = other->second.box;
        if (std::abs(box.w - usual.w) > kTolerance) continue; // its text has its own width
        EXPECT_NEAR(box.x, width - usual.right(), kTolerance) << name << ": " << way;
    }
}

void savePicture(const std::string& name)
{
    const char* folder = std::getenv("GALLERY");
    if (!folder) return;
    const Size size = View::singleton().getFrameSize();
    const auto window = openHiddenWindow(int(size.w), int(size.h));
    ASSERT_TRUE(window);
    for (int i = 0; i < 2; ++i) { // drawings come sharp with the second
        Director::singleton().redraw();
        Director::singleton().frame(0);
    }
    std::string file = name;
    std::replace(file.begin(), file.end(), ' ', '_');
    EXPECT_TRUE(Renderer::singleton().savePicture(folder + ('/' + file) + ".png"));
}
