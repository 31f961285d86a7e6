#include "Tests/UI/Gallery.h"
#include "UI/MainUI/CMainUI.h"

TEST_F(ScreenTest, NoButtonOfTheHudCoversAnother)
{
    useSample(kEnglish);
    const auto* hud = showUniqueDialog<CMainUI>();
    std::set<std::pair<int, int>> places;
    size_t shown = 0;
    for (const auto& button : hud->ui.reader.FindController("panel_top_gift")->getChildren()) {
        if (!button->isVisible()) continue;
        places.emplace(int(button->getPosition().x) / 50, int(button->getPosition().y) / 50);
        ++shown;
    }
    EXPECT_GT(shown, 2u);
    EXPECT_EQ(places.size(), shown);
}

TEST_F(ScreenTest, TheSeasonStandsHigherWhileThereIsNoCalendar)
{
    useSample(kEnglish);
    auto* hud = showUniqueDialog<CMainUI>();
    const Node& season = *hud->ui.reader.FindController("m_pContest");
    const Node& calendar = *hud->ui.reader.FindController("m_pLayerBtn_Activity");
    for (const bool hasCalendar : {true, false}) {
        hud->ui.show("m_pLayerBtn_Activity", hasCalendar);
        run(1.1f);
        EXPECT_EQ(season.getPosition().y == calendar.getPosition().y, !hasCalendar);
    }
}
