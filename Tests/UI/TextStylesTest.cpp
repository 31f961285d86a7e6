#include "UI/Foundation/Texts/TextStyles.h"

#include "Engine/Core/Files.h"
#include "Engine/Widgets/Text.h"

#include <gtest/gtest.h>

namespace {
struct Caption : TextHolder {
    std::string text = "Tab";
    TextStyle style{.size = 26, .outline = 2, .hasShadow = true};
    void setText(const std::string& t) override { text = t; }
    std::string getText() const override { return text; }
    void setTextStyle(const TextStyle& s) override { style = s; }
    TextStyle getTextStyle() const override { return style; }
};
} // namespace

TEST(TextStyles, OnlyABitmapFontReplacesTheLayouts)
{
    EXPECT_EQ(
        withStyle({.font = "a.ttf"}, {.fontFile = "resource/ui/font/b.fnt"}).font, "resource/ui/font/b.fnt");
    EXPECT_EQ(withStyle({.font = "a.ttf"}, {.fontFile = "resource/ui/font/b.ttf"}).font, "a.ttf");
}

TEST(TextStyles, NothingOfAnEarlierTextStays)
{
    const auto label = make<Text>();
    const TextStyle own{.size = 26, .color = {80, 56, 32, 255}, .outline = 2};
    label->setTextStyle(own);
    applyText(
        *label,
        {.color = {255, 0, 0, 255},
         .hasColor = true,
         .fontSize = 40,
         .outlineSize = 0.2f,
         .shadowOffsetX = 0.1f},
        "Gone!");
    EXPECT_TRUE(label->getTextStyle().hasShadow);
    applyText(*label, {}, "All is well.");
    EXPECT_EQ(label->getTextStyle(), own);
}

TEST(TextStyles, ColoursOfTheTextTables)
{
    memoryFiles() = {
        {CLanguageConfig::file, "<r><l key='1' flag='en'/></r>"},
        {"resource/local/text/text_en.xml",
         "<r><g><t Id='ui_tab_btn_color_nor' t='' c='010000'/><t Id='ui_tab_btn_color_click_1' t='' "
         "c='020000'/>"
         "<t Id='txt_quality_5' t='' c='030000'/><t Id='txt_quality_white_4' t='' c='040000'/></g></r>"},
    };
    TextConfigManager::singleton().initFromFile(TextConfigManager::Main, kEnglish);
    const struct {
        const char* name;
        void (*colour)(TextHolder&);
        int red;
    } cases[] = {
        {"tab", [](TextHolder& t) { setTabBtnTextColor(t, false, false); }, 1},
        {"chosen tab", [](TextHolder& t) { setTabBtnTextColor(t, true, true); }, 2},
        {"quality", [](TextHolder& t) { setTxtQuality(t, 5); }, 3},
        {"quality on white", [](TextHolder& t) { setTxtWhiteBackgroundQuality(t, 4); }, 4},
    };
    for (const auto& c : cases) {
        Caption caption;
        c.colour(caption);
        EXPECT_EQ(caption.style, (TextStyle{.size = 26, .color = {uint8_t(c.red), 0, 0, 255}})) << c.name;
        EXPECT_EQ(caption.text, "Tab") << c.name;
    }
    Caption caption;
    setTxtQuality(caption, 6);
    setTxtWhiteBackgroundQuality(caption, 5);
    EXPECT_EQ(caption.style, Caption().style);
    Singles::endAll();
    memoryFiles().clear();
}
