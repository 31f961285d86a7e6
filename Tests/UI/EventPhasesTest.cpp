#include "Config/Text.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Gallery.h"
#include "UI/Activity/ActivityRandDetailUI.h"

// The sample's events through their whole life, as `/event` of the local server moves them.
class EventPhases : public ScreenTest {
protected:
    EventPhases()
    {
        enterSample();
        restart();
    }
    void move(int event, const char* when)
    {
        server.obey("/event " + std::to_string(event) + ' ' + when);
        run();
    }
    void restart()
    {
        GameReloadManager::singleton().doReloaded();
        GetMainPlayer()->setServerId(1);
        enter();
        CGameLogic::singleton().userInfoComplete();
        run();
    }
};

TEST_F(EventPhases, APageOfTheHubRunsWithItsEvent)
{
    const struct {
        int event, page;
    } cases[] = {{1, 33},   {605, 4}, {624, 25}, {625, 21}, {634, 24}, {635, 11},
                 {636, 27}, {637, 8}, {638, 19}, {643, 38}, {646, 36}};
    const auto isRunning = [](int page) { return hub().getRound(page).isRunning(); };
    for (const auto& [event, page] : cases) {
        for (const bool now : {false, true}) {
            move(event, now ? "now" : "before");
            EXPECT_EQ(isRunning(page), now) << page;
            restart();
            EXPECT_EQ(isRunning(page), now) << page << " after a restart";
        }
        move(event, "soon");
        EXPECT_FALSE(isRunning(page)) << page;
        run(11);
        EXPECT_TRUE(isRunning(page)) << page << " has begun";
        move(event, "after");
        EXPECT_FALSE(isRunning(page)) << page;
        restart();
        EXPECT_FALSE(isRunning(page)) << page << " after a restart";
    }
}

TEST_F(EventPhases, AListedEventRunsInItsTime)
{
    constexpr unsigned kHolyPlaces = 638; // they began with the server
    for (const auto& event : events().getListed()) {
        if (event.isSpecial || event.id == kHolyPlaces) continue;
        for (const char* when : {"before", "now", "after"}) {
            move(int(event.id), when);
            const bool isRunning = events().getRound(event.id).isRunning();
            EXPECT_EQ(isRunning, when == std::string("now")) << event.id << ' ' << when;
            restart();
            EXPECT_EQ(events().getRound(event.id).isRunning(), isRunning) << event.id << " after a restart";
        }
    }
}

TEST_F(EventPhases, TheExpeditionBeginsWhileItsPageIsOpen)
{
    move(631, "soon");
    Probe page(showUniqueDialog<ActivityRandDetailUI>(631));
    run(1);
    EXPECT_NE(page.text("m_pTextPageTitle"), tr("kvk_activity_3"));
    run(11);
    EXPECT_EQ(page.text("m_pTextPageTitle"), tr("kvk_activity_3")); // the first stage
    EXPECT_EQ(events().getMyActivityInfo().score, 420);
}
