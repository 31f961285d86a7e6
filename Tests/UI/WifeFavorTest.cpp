#include "Logic/Wife/WifeDataManager.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Wife/WifeFavorRewardUI.h"

namespace {

class WifeFavor : public ScreenTest {
protected:
    WifeFavor()
    {
        useSample(kEnglish);
        WifeDataManager::singleton();
    }
    void like(int level, int points)
    {
        server.push(CMSG_SYNC_WIFE_INFO{
            .wives = {{.wifeId = 1, .impressionLevel = level, .impressionValue = points}}});
        run();
    }
};

} // namespace

TEST_F(WifeFavor, FavourShowsTheWayToTheNextLevel)
{
    like(3, 120);
    Probe page(showUniqueDialog<WifeFavorRewardUI>(1));
    EXPECT_EQ(page.percent("m_pLoadingBar"), 40);
    EXPECT_EQ(page.cells("m_pListView").size(), 1u);
    EXPECT_EQ(page.cells<WifeHelpCell>("m_pListView_1").size(), 5u);
    like(5, 7); // the highest, while the page is open
    EXPECT_EQ(page.percent("m_pLoadingBar"), 100);
    EXPECT_TRUE(page.cells("m_pListView").empty());
}

TEST_F(WifeFavor, OnlyWhatTheFamilyGivesHasATitle)
{
    like(3, 120);
    Probe page(showUniqueDialog<WifeFavorRewardUI>(1));
    page.click("m_pBtnBuff");
    EXPECT_EQ(page.cells<WifeBuffTitleCell>("m_pBuffListView").size(), 1u); // no day to remember yet
    EXPECT_EQ(page.cells<EffectLineCell>("m_pBuffListView").size(), 2u);
}
