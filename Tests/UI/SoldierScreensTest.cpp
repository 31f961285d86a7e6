#include "Logic/City/CBuildingDataManager.h"
#include "Protocol/City/SoldierMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Soldier/CFariyProduceUI.h"
#include "UI/Soldier/CFariyReliveUI.h"

namespace {

class SoldierScreens : public ScreenTest { // a player of the sample in his city
protected:
    SoldierScreens() { enterSample(); }
    template <class Request, class Screen>
    void expectAskedAgain(Screen* screen, const char* button)
    {
        int asked = 0;
        server.once<Request>([&](auto&) { ++asked; }); // it is not answered
        Probe ui(screen);
        ui.click(button);
        run(1);
        EXPECT_FALSE(screen->ui.find(Name<Widget>(button))->isEnabled());
        run(9);
        server.once<Request>([&](auto&) { ++asked; });
        ui.click(button);
        run();
        EXPECT_EQ(asked, 2);
        screen->closeDirectly();
    }
};

} // namespace

TEST_F(SoldierScreens, WhoGetsNoAnswerMayAskAgain)
{
    const int barracks = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kBarracks);
    expectAskedAgain<CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST>(
        showUniqueDialog<CFariyProduceUI>(barracks), "m_pBtnFairyrevive_revive");
    expectAskedAgain<CMSG_SOLDIER_NORMAL_CURE_REQUEST>(
        showUniqueDialog<CFariyReliveUI>(), "m_pBtnFairyrevive_revive");
}
