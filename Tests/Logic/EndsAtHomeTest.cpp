// What takes time is there when its time is over, in whichever part of a second it began.
#include "LocalServer/City/City.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Account/SystemMsg.h"
#include "Tests/Logic/AtHome.h"

// A request that comes too early is one of the server's problems, which end each test.
TEST_F(AtHome, NothingIsAskedForTooEarlyOrTooLate)
{
    constexpr int kField = 71, kRiders = 2, kRider = 2002, kPatient = 1002, kBoots = 401, kWorkSec = 3,
                  kTimes = 7;
    auto& soldiers = LogicNewSoldier::singleton();
    auto& sciences = CScienceManager::singleton();
    auto& patrol = CHideSoldierManager::singleton();
    const auto& player = *GetMainPlayer();
    sciences.sendGoldSpeedUp(); // the one that runs
    run();
    const auto study = [&] {
        for (const auto& [id, science] : sciences.getAllScienceInfo()->sciences)
            if (!sciences.isFull(id)) return void(sciences.sendStudy(id));
    };
    server.workSec = kWorkSec;
    const auto recipe = equipment().getRecipe(kBoots);
    for (const auto& material : recipe.materials)
        addItems(server, int32_t(material.id), int32_t(material.count) * kTimes);
    for (const int resource : {kAttrFood, kAttrWood, kAttrIron, kAttrSilver, kAttrSteel})
        server.earn(resource, 1'000'000);
    run();
    const auto endIn = [&](int attribute) { server.setExtra(attribute, server.now() + kWorkSec); };
    const struct {
        const char* name;
        std::function<void()> begin;
        std::function<bool()> isRunning;
        std::function<void()> take; // what he does as soon as he can; else the game does it
    } works[] = {
        {"soldiers", [&] { soldiers.requestSoldierNormalProduce(kRider, 5); },
         [&] { return soldiers.getProduceInfo(kRiders); }, [&] { soldiers.collectSoldierProduce(); }},
        {"patients",
         [&] {
             soldiers.requestSoldierNormalCure({{kPatient, 1}});
         },
         [&] { return !soldiers.getAllCureInfo().empty(); }},
        {"a research", study, [&] { return sciences.isResearchScienceNow(); }},
        {"a building",
         [&] {
             cityOf(server).buildings.at(kField).level = 1;
             buildings().request(BuildingOperation::Upgrade, kField);
         },
         [] { return buildings().getBuilding(kField)->isBusy(); }},
        {"a piece", [] { equipment().requestForge(equipment().getRecipe(kBoots)); },
         [] { return equipment().IsForging(); },
         [] {
             if (equipment().isFinished()) equipment().tryGetEquip();
         }},
        {"a patrol",
         [&] {
             patrol.requestPatrol({{kRider, 5}});
         },
         [&] { return patrol.getAllHideSoldierNum() > 0; }},
        {"vigour", [&] { endIn(kExtraVigourEnd); },
         [&] { return player.getExtraAttr(kExtraVigourEnd) <= server.now() + kWorkSec; }},
    };
    for (const auto& work : works)
        for (int part = 0; part < kTimes; ++part) {
            SCOPED_TRACE(work.name + std::to_string(part));
            run(0.3);
            server.push(CMSG_SYN_SERVER_TIME{
                .clientTimeMs = uint64_t(SSTimer::getTimeCountMS()), .serverTime = server.now()});
            run(0.4);
            work.begin();
            run(0.1);
            ASSERT_TRUE(work.isRunning());
            for (int tenth = 0; tenth < 10 * (kWorkSec + 3) && work.isRunning(); ++tenth) {
                if (work.take) work.take();
                run(0.1);
            }
            EXPECT_FALSE(work.isRunning());
            EXPECT_EQ(server.problems(), "");
        }
}

TEST_F(AtHome, AServerThatRefusesAnEndIsNotAskedAgainAtOnce)
{
    constexpr int kField = 71, kUpgrading = 2;
    const MSG_BUILDING_INFO over{
        .position = kField,
        .kind = int16_t(buildings().getBuilding(kField)->getBuildTpye()),
        .level = 1,
        .state = kUpgrading};
    int asked = 0;
    server.on<CMSG_BUILDING_OPERAT_REQUEST>(
        [&](auto&) { ++asked, server.push(CMSG_UPDATE_BUILDING{.building = over}); });
    server.push(CMSG_UPDATE_BUILDING{.building = over});
    run(10);
    EXPECT_GT(asked, 1);
    EXPECT_LT(asked, 6);
}
