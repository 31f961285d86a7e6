// What the player's own deeds and the commands change, he is told in the message that is made for it.
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBossMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/MobilizationMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

namespace {
class NewsAtHome : public LeagueAtHome {
protected:
    ~NewsAtHome() override { MessageSubject::singleton().unregisterListener(this); }
    template <class News>
    bool comesBy(const std::function<void()>& deed)
    {
        bool hasCome = false;
        MessageSubject::singleton().registerListener<News>(this, [&](const News&) { hasCome = true; });
        deed();
        run(1);
        MessageSubject::singleton().unregisterListener(this);
        return hasCome;
    }
};
} // namespace

TEST_F(NewsAtHome, ComeInPlay)
{
    constexpr int kBuild = 1, kTakeDown = 3, kTerritory = 9102, kTown = 7;
    const auto defendTown = [this] {
        send(
            CMSG_START_DEFEND{.battleType = kMarchDefendDominion, .targetId = kTown, .heroes = {{{3, 100}}}},
            600);
    };
    const auto attack = [this] {
        const auto& baron = County::kGrumbold;
        send(
            CMSG_START_MARCH{
                .marchType = kMarchAttack,
                .targetId = baron.id,
                .tileX = baron.x,
                .tileY = baron.y,
                .heroes = {{{1, 900}, {2, 900}}}},
            100);
    };
    const auto putUp = [this] {
        addItems(server, 10903, 9);
        for (uint16_t i = 0; i < 6; ++i)
            send(CMSG_START_MARCH{.marchType = kMarchPutUp, .tileX = uint16_t(640 + i), .tileY = 600}, 120);
    };
    EXPECT_TRUE(comesBy<CMSG_THIRDFORCE_SYNC>([this] { send(CMSG_QUERY_MAP{}); }));
    EXPECT_TRUE(comesBy<CMSG_SYNC_DOMINION_DEFEND_VERSION>(defendTown));
    EXPECT_TRUE(comesBy<CMSG_OBJECT_DELAY_LEAVE>(attack));
    EXPECT_TRUE(comesBy<CMSG_PLACEMENT_LIMIT_COUNT>(putUp));
    EXPECT_TRUE(comesBy<CMSG_DOMINION_BUILD_INFO>([this] { takeDominion(server, kTown); }));
    EXPECT_TRUE(comesBy<CMSG_SYNC_ALL_DOMINION_BUILD>([this] { enter(); }));
    EXPECT_TRUE(comesBy<CMSG_SYNC_MOBILIZATION_MY_TASK>([this] { enter(); }));
    EXPECT_TRUE(comesBy<CMSG_CHAT_UPDATE_WORLD_BATTLE_FLAG>([this] { enter(); }));
    EXPECT_TRUE(comesBy<CMSG_SIGNATURE_UPDATE>([this] {
        server.obey("/captured");
        send(CMSG_QUERY_MAP{});
    }));
    EXPECT_TRUE(comesBy<CMSG_UPDATE_LEAGUEBUILD>([this] {
        send(
            CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{
                .operation = kBuild, .territoryId = kTerritory, .posX = 650, .posY = 640},
            10'000);
    }));
    EXPECT_TRUE(comesBy<CMSG_DELETE_LEAGUEBUILD>([this] {
        send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{.operation = kTakeDown, .territoryId = kTerritory});
    }));
    EXPECT_TRUE(comesBy<CMSG_LORD_PACKAGE_SET_RETURN>([this] { send(CMSG_LORD_PACKAGE_SET{}); }));
}

TEST_F(NewsAtHome, ComeByCommands)
{
    EXPECT_TRUE(comesBy<CMSG_BOSS_POS_RETURN>([this] { server.obey("/giant"); }));
    EXPECT_TRUE(comesBy<CMSG_LORD_NEW_EQUIP_SYN>([this] { server.obey("/piece 101"); }));
    EXPECT_TRUE(comesBy<CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG>([this] { server.obey("/merge"); }));
}
