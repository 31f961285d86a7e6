#include "Tests/UI/Probe.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/Tips/CTipUI.h"
#include "UI/Foundation/Tips/TextSysTips.h"
#include "UI/Foundation/UIManager.h"

class TipScreens : public ScreenTest {
protected:
    static std::string banner()
    {
        CSystemTip* tip = CSystemTip::_getDialog();
        return tip ? Probe(tip).text("m_pTextIntermediate") : "none";
    }
};

TEST_F(TipScreens, BannerGivesWayToTheSameOrAHigherPriority)
{
    ScreenOpeners::singleton();
    showTip({.textId = "full", .values = {"soup"}});
    EXPECT_EQ(banner(), "full(soup)");
    showTip({.textId = "gain", .priority = 1});
    showTip({.textId = "full"});
    EXPECT_EQ(banner(), "gain");
    CSystemTip::showInfo({.text = "urgent", .priority = 5});
    run(1.5);
    CSystemTip::showTid("idle", 7);
    EXPECT_EQ(banner(), "urgent");
    CSystemTip::showInfo({.text = "again", .priority = 5});
    run(1.5);
    EXPECT_EQ(banner(), "again"); // its time began anew
    run(1);
    EXPECT_EQ(banner(), "none");
    CSystemTip::showTid("idle", 7);
    EXPECT_EQ(banner(), "idle(7)");
}

TEST_F(TipScreens, BannerWithATitleStandsAroundItsMiddle)
{
    memoryFiles()["ui/march.csb"] = "panel - 0 0 768 1366\n"
                                    "  panel Panel_1 0 0 640 900\n"
                                    "    text m_pTextOne 320 0 500 36 \"\" anchor=0.5,1\n"
                                    "    text m_pTextTwo 320 0 500 36 \"\" anchor=0.5,1\n"
                                    "    node m_pNodeStopPos 320 700 0 0\n";
    CSystemTip::showInfo({.text = FilledText::plain("a\nb\nc"), .title = "t"});
    Controls& ui = CSystemTip::_getDialog()->ui;
    const auto box = [&](const char* name) { return ui.find(Name<Text>(name))->getBoundingBox(); };
    const Rect title = box("m_pTextOne"), text = box("m_pTextTwo");
    EXPECT_FLOAT_EQ(title.y, text.y + text.h + 5);
    EXPECT_FLOAT_EQ((title.y + title.h + text.y) / 2, 700);
}

TEST_F(TipScreens, FiveGainsStandAboveEachOther)
{
    const auto& shown = UIManager::singleton().getMainLayer()->getChildren();
    for (int i = 0; i < 6; ++i)
        CTipUIManager::singleton().showTip({{"icons/wood", {"count", i}}});
    ASSERT_EQ(shown.size(), 5u);
    for (size_t i = 1; i < shown.size(); ++i)
        EXPECT_LT(shown[i]->getPosition().y, shown[i - 1]->getPosition().y);
    run(3);
    EXPECT_TRUE(shown.empty());
}

TEST_F(TipScreens, FloatingTextsPileUpAndFade)
{
    const auto& shown = UIManager::singleton().getEffectLayer()->getChildren();
    for (int i = 0; i < 4; ++i)
        TextSysTips::singleton().show({"power", i});
    TextSysTips::singleton().show("power", TextSysTips::Bottom);
    EXPECT_EQ(shown.size(), 4u);
    run(4);
    EXPECT_TRUE(shown.empty());
}
