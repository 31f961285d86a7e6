// What a player sees at home on his first day agrees with itself.
#include "Config/Xml/Lord.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Tests/Logic/AtHome.h"

namespace {
struct NewPlayersServer {
    LocalServer home{{}, LocalServer::Player::New};
};
class NewAtHome : NewPlayersServer, public Road {
protected:
    NewAtHome() : Road(&home)
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        login();
    }
};
} // namespace

static void expectPowerOfAllHeHas()
{
    constexpr size_t kOfBuildings = 62 - 6; // and research
    const auto& player = *GetMainPlayer();
    const auto* level = Lord_level_growXml::singleton().getCellByKey(int(player.getValue(kAttrLordLevel)));
    EXPECT_EQ(
        player.getValue(kAttrPower),
        level->Power + HeroDataManager::singleton().getActivityHeroTotalPower() +
            HeroDataManager::getAllSoldierPower() +
            CUserManager::singleton().getMyAttrData().detailValues[kOfBuildings]);
}

TEST_F(NewAtHome, PowerIsThatOfAllHeHas)
{
    MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
    run();
    expectPowerOfAllHeHas();
}

TEST_F(AtHome, PowerIsThatOfAllHeHas)
{
    MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
    run();
    expectPowerOfAllHeHas();
}

TEST_F(NewAtHome, NoDayWasMissedBeforeHeCame)
{
    EXPECT_TRUE(CDailySignManager::singleton().isCanSign());
    EXPECT_FALSE(CDailySignManager::singleton().isCanAppendSign());
}
