#include "Engine/Text/Label.h"

#include "Engine/Text/Bidi.h"
#include "Engine/Text/Utf8.h"
#include "Host/Window.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

namespace {

class LabelTest : public EngineTest {
protected:
    ~LabelTest() override { textDirection() = {}; }
    // The lines of a text in an area, by the letters on them.
    static std::vector<std::string> linesOf(const std::string& text, float width)
    {
        const std::u32string all = toLetters(text);
        const TextRun run{all.size(), FontCache::singleton().get({}), 20};
        const auto layout = layOutText(all, {&run, 1}, {.width = width});
        std::vector<std::string> lines;
        for (const auto& line : layout.lines) {
            std::u32string letters;
            for (size_t i = line.firstLetter; i < line.endLetter; ++i)
                letters += layout.letters[i].code;
            lines.push_back(toUtf8(letters));
        }
        return lines;
    }
};

TEST_F(LabelTest, brokenUtf8BecomesReplacements)
{
    const struct {
        const char* utf8;
        std::u32string letters;
    } kCases[] = {
        {"a\xC3\xA9\xE4\xB8\xAD\xF0\x9F\x98\x80", U"a\u00E9\u4E2D\U0001F600"},
        {"\x80z", U"\uFFFDz"},
        {"\xC3z", U"\uFFFDz"},
        {"\xE4\xB8", U"\uFFFD"},
        {"\xC0\xAF", U"\uFFFD\uFFFD"},   // a slash in two bytes
        {"\xED\xA0\x80", U"\uFFFD"},     // half of a pair
        {"\xF4\x90\x80\x80", U"\uFFFD"}, // beyond Unicode
        {"\xFF\xFE", U"\uFFFD\uFFFD"},
    };
    for (const auto& [utf8, letters] : kCases) {
        EXPECT_EQ(toLetters(utf8), letters) << utf8;
        EXPECT_EQ(countLetters(utf8), letters.size()) << utf8;
        add<Label>().setText(utf8);
    }
    frame();
    EXPECT_EQ(toUtf8(U"a\u00E9\u4E2D\U0001F600"), kCases[0].utf8);
    EXPECT_EQ(firstLetters(kCases[0].utf8, 2), "a\xC3\xA9");
}

TEST_F(LabelTest, tokensAreWordsNumbersAndSingleLetters)
{
    using Tokens = std::vector<std::string>;
    EXPECT_EQ(tokenize("Lv12 größer, 中文!"), (Tokens{"Lv", "12", " ", "größer", ",", " ", "中", "文", "!"}));
    EXPECT_EQ(tokenize(""), Tokens());
}

TEST_F(LabelTest, linesBreakWhereTheLanguageWantsIt)
{
    using Lines = std::vector<std::string>;
    EXPECT_EQ(linesOf("one two three", 0), (Lines{"onetwothree"})); // spaces have no letters
    EXPECT_EQ(linesOf("one\ntwo\n\n", 0), (Lines{"one", "two", "", ""}));
    EXPECT_EQ(linesOf("", 50), (Lines{""}));
    EXPECT_EQ(linesOf("one two three", 90), (Lines{"onetwo", "three"}));
    EXPECT_EQ(linesOf("one  two", 40), (Lines{"one", "two"}));
    EXPECT_EQ(linesOf("WWWWWW", 60), (Lines{"WWW", "WWW"})); // longer than any line
    EXPECT_EQ(linesOf("WW", 1), (Lines{"W", "W"}));
    EXPECT_EQ(linesOf("aประเทศไทย!", 50).size(), 3u);
    textDirection().breakAtSpacesOnly = true;
    EXPECT_EQ(linesOf("a ประเทศไทย", 92), (Lines{"a", "ประเทศไทย"}));
}

TEST_F(LabelTest, isMeasuredAtOnce)
{
    auto& label = add<Label>();
    EXPECT_EQ(label.getContentSize(), Size());
    label.setText("Marching");
    const Size line = label.getContentSize();
    EXPECT_NEAR(line.w, 83, 8);
    EXPECT_NEAR(line.h, 26, 4);
    EXPECT_EQ(label.getRenderedSize(), line);
    label.setStyle({.size = 40});
    EXPECT_NEAR(label.getContentSize().w, line.w * 2, 0.1);
    label.setStyle({});
    label.setText("Marching Marching");
    label.setArea({100, 0});
    EXPECT_EQ(label.getContentSize(), (Size{100, line.h * 2}));
    EXPECT_NEAR(label.getRenderedSize().w, line.w, 0.1);
    label.setArea({100, 200});
    EXPECT_EQ(label.getContentSize(), (Size{100, 200}));
    const auto copy = label.clone();
    EXPECT_EQ(static_cast<Label&>(*copy).getRenderedSize(), label.getRenderedSize());
}

TEST_F(LabelTest, lettersOfAllLanguagesAreThere)
{
    const auto font = FontCache::singleton().get("Helvetica");
    const auto missing = font->getLetter(0xE000).advance; // of nobody
    EXPECT_GT(missing, 0);
    for (const char32_t letter : std::u32string(U"Aßñğ\u0416\u03A9\u0639\uFB92\u0E01\u05D0ế"))
        EXPECT_GE(font->getLetter(letter).file, 0) << int(letter);
    EXPECT_EQ(log(), "");
    EXPECT_EQ(FontCache::singleton().get("none.ttf"), font);
    EXPECT_EQ(log(), "missing font: none.ttf\n");
}

TEST_F(LabelTest, arabicIsJoinedAndBeginsAtTheRight)
{
    const auto shown = [](std::u32string_view text, bool rightToLeft = false) {
        const BidiParagraph paragraph(text, rightToLeft);
        std::u32string letters;
        for (const int i : paragraph.getOrder(0, text.size()))
            letters += paragraph.getJoined()[size_t(i)];
        return letters;
    };
    EXPECT_EQ(shown(U"\u0633\u0644\u0645"), U"\uFEE2\uFEE0\uFEB3"); // end, middle, beginning
    EXPECT_EQ(shown(U"\u0679\u06CC 12"), U"12 \uFBFD\uFB68");       // Urdu; numbers keep their order
    EXPECT_EQ(shown(U"ab \u05D0\u05D1"), U"ab \u05D1\u05D0");
    EXPECT_EQ(shown(U"ab \u05D0\u05D1", true), U"\u05D1\u05D0 ab");
    for (const std::u32string number :
         {U"2026-01-31", U"3 / 10", U"%15+", U"1,500+", U"1.2K+", U"1.2K / 3M", U"1-3", U"%4-", U"#2"})
        for (const std::u32string end : {U"", U" \u0633", U".", U"\u060C \u0633"}) {
            const std::u32string line = shown(U"\u0633 " + number + end, true);
            EXPECT_NE(line.find(number), line.npos) << std::string(number.begin(), number.end());
        }
    using Lines = std::vector<std::string>;
    EXPECT_EQ(linesOf("אב גד", 30), (Lines{"בא", "דג"}));
}

TEST_F(LabelTest, leftMeansWhereReadingBegins)
{
    for (const bool rightToLeft : {false, true}) {
        textDirection().rightToLeft = rightToLeft;
        for (const char* text : {"Mill", "סלם", "12"})
            for (const Align align : {Align::Left, Align::Right}) {
                TextBlock block;
                block.setText(text);
                block.setAlign(align, VerticalAlign::Top);
                const Size size = block.getSize();
                const bool isLeft = (align == Align::Left) != rightToLeft;
                EXPECT_EQ(block.getFirstBox(0, {300, 40}).x, isLeft ? 0 : 300 - size.w) << text;
            }
    }
}

TEST_F(LabelTest, manyTextsAreOneDrawCall)
{
    for (int i = 0; i < 50; ++i) {
        auto& label = add<Label>();
        label.setText("Text " + std::to_string(i));
        label.setStyle({.size = 10 + i, .outline = i % 3, .hasShadow = i % 2 == 0, .underline = true});
    }
    frame();
    EXPECT_EQ(Renderer::singleton().getStatistics().drawCalls, 1u);
}

TEST_F(LabelTest, lettersSurviveAFullAtlasAndALostContext)
{
    const auto window = openHiddenWindow(100, 100);
    ASSERT_TRUE(window);
    View::singleton().setDesignSize({100, 100});
    auto& label = add<Label>();
    label.setStyle({.size = 100, .color = {255, 0, 0}});
    label.setText("\u2588"); // a full block
    label.setPosition({50, 50});
    const auto isShown = [&] {
        frame();
        const Image picture = Renderer::singleton().readPicture();
        const uint8_t* middle = &picture.pixels[(50 * 100 + 50) * 4];
        return middle[0] == 255 && middle[1] == 0;
    };
    EXPECT_TRUE(isShown());
    const unsigned generation = FontCache::singleton().getAtlas().getGeneration();
    auto& other = add<Label>();
    other.setPosition({5000, 50});
    for (int size = 200; size < 220; ++size) {
        other.setStyle({.size = size});
        other.setText("ABCDEFGHIJKLMNOPQRSTUVWXYZ");
        EXPECT_TRUE(isShown()) << size;
    }
    EXPECT_NE(FontCache::singleton().getAtlas().getGeneration(), generation);
    window->recreateContext();
    EXPECT_TRUE(isShown());
}

TEST_F(LabelTest, clippingDropsWhatIsOutside)
{
    auto& label = add<Label>();
    const auto letters = [&] {
        Node::sceneChanged();
        frame();
        return Renderer::singleton().getStatistics().vertices / 4;
    };
    label.setText("WWWWWWWWWW");
    const float width = label.getContentSize().w;
    label.setContentSize({width * 0.8f, 30});
    EXPECT_EQ(letters(), 10u) << "smaller ones";
    label.setContentSize({width / 2, 30});
    EXPECT_EQ(letters(), 5u) << "the smallest don't fit";
    label.setClipping(true);
    EXPECT_EQ(letters(), 5u);
    label.setClipping(true, true);
    EXPECT_EQ(letters(), 5u);
}

TEST_F(LabelTest, bitmapFontsHaveTheirOwnSize)
{
    const std::string font = "info face=\"Numbers\" size=32\n"
                             "common lineHeight=36 base=28 scaleW=64 scaleH=64 pages=1\r\n"
                             "page id=0 file=\"numbers.png\"\n"
                             "chars count=3\n"
                             "char id=49 x=0 y=0 width=10 height=20 xoffset=1 yoffset=8 xadvance=12 page=0\n"
                             "char id=50 x=10 y=0 width=14 height=20 xoffset=1 yoffset=8 xadvance=16 page=0\n"
                             "kernings count=1\n"
                             "kerning first=49 second=50 amount=-2\n";
    memoryFiles()["font/numbers.png"] = pngFile(64, 64);
    memoryFiles()["font/numbers.fnt"] = font;
    auto& label = add<Label>();
    label.setStyle({.font = "font/numbers.fnt"});
    label.setText("2112\n1");
    EXPECT_NEAR(label.getContentSize().w, 16 + 12 + 12 + 16 - 2, 0.01);
    EXPECT_EQ(label.getContentSize().h, 72);
    EXPECT_EQ(log(), "");

    int number = 0;
    forEachDamage(font, [&](const std::string& damaged) {
        const std::string name = "font/" + std::to_string(++number) + ".fnt";
        memoryFiles()[name] = damaged;
        Label label;
        label.setStyle({.font = name});
        label.setText("12 x");
        label.draw(Renderer::singleton(), {});
    });
    log();
    Label missing;
    missing.setStyle({.font = "none.fnt"});
    missing.setText("12");
    EXPECT_GT(missing.getContentSize().w, 0);
    EXPECT_EQ(log(), "missing bitmap font: none.fnt\n");
}

} // namespace
