// What the player's own deeds and the commands change, he is told in the message that is made for it.
#include "LocalServer/City/City.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueBossMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueStatusMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBossMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/RedEnvelopesMsg.h"
#include "Protocol/Wars/BlackKnightMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/MobilizationMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

namespace {
// Checks that a deed or a command brings the player a message of one given type. comesBy listens
// for that type, does the deed, lets a little time pass and says whether the message came; the
// tests name the type and hand over the deed as a lambda. The deeds of one test follow each other
// on the same server, so what one has changed is there for the next, and their order matters.
// Listeners are kept under the fixture itself, and the destructor removes whatever a test leaves
// registered.
class NewsAtHome : public LeagueAtHome {
protected:
    ~NewsAtHome() override { MessageSubject::singleton().unregisterListener(this); }
    // The listener writes to a local flag by reference, so it has to be gone before the method
    // returns. It is removed by its owner alone, without a type, so a listener that the test has
    // registered under the same owner goes with it. News that came before the call doesn't count,
    // and one message is as good as many.
    template <class News>
    bool comesBy(const std::function<void()>& deed)
    {
        bool hasCome = false;
        MessageSubject::singleton().registerListener<News>(this, [&](const News&) { hasCome = true; });
        deed();
        // News that is sent only as time goes on, and not during the deed itself, still gets its
        // chance here.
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
    // The same baron is attacked by the same two heroes whenever this is called, so two calls
    // differ only in what the first has left behind.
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
    // Six marches go to neighbouring tiles, x from 640 to 645 on the row y = 600. Nine of the item
    // are handed out first, so there are more of them than marches.
    const auto putUp = [this] {
        addItems(server, 10903, 9);
        for (uint16_t i = 0; i < 6; ++i)
            send(CMSG_START_MARCH{.marchType = kMarchPutUp, .tileX = uint16_t(640 + i), .tileY = 600}, 120);
    };
    EXPECT_TRUE(comesBy<CMSG_THIRDFORCE_SYNC>([this] { send(CMSG_QUERY_MAP{}); }));
    EXPECT_TRUE(comesBy<CMSG_SYNC_DOMINION_DEFEND_VERSION>(defendTown));
    // The first attack must not bring the message and the second, alike in everything, must.
    // Another attack put before these two would upset both expectations.
    EXPECT_FALSE(comesBy<CMSG_OBJECT_DELAY_LEAVE>(attack)) << "it only burns";
    EXPECT_TRUE(comesBy<CMSG_OBJECT_DELAY_LEAVE>(attack));
    EXPECT_TRUE(comesBy<CMSG_PLACEMENT_LIMIT_COUNT>(putUp));
    EXPECT_TRUE(comesBy<CMSG_DOMINION_BUILD_INFO>([this] { takeDominion(server, kTown); }));
    EXPECT_TRUE(comesBy<CMSG_SYNC_ALL_DOMINION_BUILD>([this] { enter(); }));
    EXPECT_TRUE(comesBy<CMSG_SYNC_MOBILIZATION_MY_TASK>([this] { enter(); }));
    EXPECT_TRUE(comesBy<CMSG_CHAT_UPDATE_WORLD_BATTLE_FLAG>([this] { enter(); }));
    // The command and the look at the map are one deed, so the test doesn't say which of the two
    // brings the message.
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
    // This takes down what the step before has put up on the same territory, so the two can't
    // change places.
    EXPECT_TRUE(comesBy<CMSG_DELETE_LEAGUEBUILD>([this] {
        send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{.operation = kTakeDown, .territoryId = kTerritory});
    }));
    EXPECT_TRUE(comesBy<CMSG_LORD_PACKAGE_SET_RETURN>([this] { send(CMSG_LORD_PACKAGE_SET{}); }));
}

// These commands go straight to the server through obey, without a message from the player's side;
// only what comes back is listened for.
TEST_F(NewsAtHome, ComeByCommands)
{
    EXPECT_TRUE(comesBy<CMSG_BOSS_POS_RETURN>([this] { server.obey("/giant"); }));
    EXPECT_TRUE(comesBy<CMSG_LORD_NEW_EQUIP_SYN>([this] { server.obey("/piece 101"); }));
    EXPECT_TRUE(comesBy<CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG>([this] { server.obey("/merge"); }));
    EXPECT_TRUE(comesBy<CMSG_PM_EFFECT_RETURN>([this] { server.obey("/effect 1"); }));
    EXPECT_TRUE(comesBy<CMSG_WEB_PLACARD>([this] { server.obey("/notice Soup is ready"); }));
    // An argument of 0 must bring the message as well.
    EXPECT_TRUE(comesBy<CMSG_SERVER_MAINTAIN>([this] { server.obey("/maintain 0"); }));
}

TEST_F(NewsAtHome, ComeWithTheDays)
{
    EXPECT_TRUE(comesBy<CMSG_SYN_VERSION_CONTROL>([this] { send(CMSG_QUICK_LOGIN_REQUEST{}); }));
    EXPECT_TRUE(comesBy<CMSG_CHAT_SHARE_CD>([this] { enter(); }));
    EXPECT_TRUE(comesBy<CMSG_STATUS_EXTRA_INFO>([this] { enter(); }));
    // The level is written straight into the city, without an upgrade, and the message is expected
    // when he enters after that. The binding is a reference, so the change reaches the city itself
    // and not a copy.
    EXPECT_TRUE(comesBy<CMSG_WIFE_UNLOCK_APPEARANCE_RETURN>([this] {
        for (auto& [position, building] : cityOf(server).buildings)
            if (building.kind == 1) building.level = 9;
        enter();
    }));
    // A whole week passes, 7 × 86'400 = 604'800 seconds, before he enters again.
    EXPECT_TRUE(comesBy<CMSG_NOTIFY_LEAGUE_MEMBER_LEVEL_NAME>([this] {
        sleep(7 * 86'400);
        enter();
    }));
    // Entering after a day is not all that is waited for: run(10) and the run(1) in comesBy give
    // the gift 11 seconds to start.
    EXPECT_TRUE(comesBy<CMSG_ACTIVITY_LUCKY_GIFT_START>([this] {
        sleep(86'400);
        enter();
        run(10);
    }));
    // The same line is said eleven times in a row, and the refusal may come at any of them; the
    // test only asks that it has come by the last.
    EXPECT_TRUE(comesBy<CMSG_CHAT_ERROR>([this] {
        for (int line = 0; line < 11; ++line)
            send(CMSG_CHAT_SEND{.channel = eCC_World, .content = "Soup!"});
    }));
    EXPECT_TRUE(comesBy<CMSG_LEAGUE_UPDATE_STATUS_RETURN>([this] {
        constexpr int kLunch = 10204;
        addItems(server, kLunch, 1);
        send(CMSG_CITY_BUFF_USE{.itemId = kLunch, .count = 1});
    }));
}

TEST_F(NewsAtHome, ComeOnTheMapsOfWars)
{
    constexpr int kBell = 10703, kTown = 7;
    // The troops are sent off by Marches itself, without a request from the player. The target
    // tile, 650 by 645, is the one where the bell is used, so both places must be changed
    // together.
    const auto strike = [this](int64_t guardian) {
        Marches(server).leave(
            {.target = guardian,
             .kind = kMarchAnubisRallyAttack,
             .toX = 650,
             .toY = 645,
             .troops = {{1, 10}}});
        run(300);
    };
    addItems(server, kBell, 1);
    send(CMSG_LEAGUE_BOSS_ITEM_USE_REQUEST{.itemId = kBell, .posX = 650, .posY = 645});
    // The test stops here unless there is exactly one guardian, because begin() of an empty map
    // must not be read, and with two it would be unclear which one was meant.
    ASSERT_EQ(travels.guardians.size(), 1u);
    const int64_t guardian = travels.guardians.begin()->first;
    // The rally is called before the strike and outside comesBy, so news sent at its start isn't
    // taken for news of the strike.
    send(CMSG_START_BUILDUP{
        .battleType = kMarchAnubisRally,
        .targetId = uint64_t(guardian),
        .buildupOption = 3,
        .heroes = {{{3, 100}}}});
    EXPECT_TRUE(comesBy<CMSG_UPDATE_OWNER_BUILDUP>([&] { strike(guardian); }));

    server.obey("/event 606 before");
    send(CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST{});
    uint64_t group = 0;
    // The group stays 0 if the answer lists none. This listener lasts only until the next comesBy,
    // which removes it along with its own; by then the group has been used for joining.
    MessageSubject::singleton().registerListener<CMSG_WORLD_BATTLE_GROUP_INFO_RETURN>(
        this, [&](const auto& m) { group = m.groups.empty() ? 0 : m.groups.front().groupId; });
    send(CMSG_WORLD_BATTLE_GROUP_INFO_REQUEST{});
    send(CMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST{.groupId = group});
    // He has to be in a group before he can be put out of it, so signing up, asking for the groups
    // and joining come first.
    EXPECT_TRUE(comesBy<CMSG_WORLD_BATTLE_SYNC_BE_KICKED>([this] { server.obey("/kicked"); }));
    sleep(86'400);
    enter();
    send(CMSG_WORLD_BATTLE_ENTER_REQUEST{});
    // A rally finds the dominion by kDominions + 7, while the order to defend one, in the first
    // test, takes the plain number 7.
    EXPECT_TRUE(comesBy<CMSG_LEAGUE_BATTLEFIELD_DOMINION_BATTLE>([&] {
        send(CMSG_START_BUILDUP{
            .battleType = kMarchDominionRally, .targetId = kDominions + kTown, .heroes = {{{3, 100}}}});
    }));
}

// He leaves his league before the event begins, so the news can't have reached him as a member.
// Only the quick entry into a league happens while comesBy listens, and it must bring the time.
TEST_F(NewsAtHome, TellWhenKnightsComeForWhoHasNoSay)
{
    send(CMSG_EXIT_LEAGUE{});
    server.obey("/event 621 now");
    EXPECT_TRUE(
        comesBy<CMSG_KNIGHT_ACTION_UPDATE_BEGIN_TIME>([this] { send(CMSG_APPLY_ENTER_LEAGUE_FAST{}); }));
}
