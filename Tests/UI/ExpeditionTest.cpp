#include "App/AudioManager.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Tests/Directories.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/March/HeroExpeditionUI.h"

#include <fstream>

namespace {
class Expedition : public ScreenTest {
protected:
    Expedition()
    {
        const std::string soldiers(SoldiersXml::file);
        std::ifstream table(kSampleDir + "resource/xml/" + soldiers.substr(soldiers.rfind('/') + 1));
        memoryFiles()[soldiers] = {std::istreambuf_iterator(table), {}};
        for (const int id : {1, 2, 3}) // each leads 100 of the first type, the third of the second
            HeroConfig::singleton().rows[id] = makeHero(id, id == 3 ? 2 : 1);
        HeroDataManager::singleton().OnGameReloaded();
        LogicNewSoldier::singleton(); // hears of the soldiers
        CGlobalConfig::singleton().QueueCount = 2;
        CGlobalConfig::singleton().HeroCountInQueue = 3;
        CMSG_HERO_INFO heroes;
        for (const int id : {1, 2, 3})
            heroes.heroes.push_back({.heroId = id, .level = 1, .grade = 1});
        server.push(heroes);
        server.push(CMSG_SYS_SOLDIER_INFO{.soldiers = {{1001, 500}, {2001, 1}}});
        run();
    }
    static HeroCfgInfo makeHero(int id, int army)
    {
        HeroCfgInfo hero;
        hero.ID = id, hero.ArmyBegin = 100, hero.arms.push_back(army);
        for (const int star : {0, 1})
            hero.stars[star].Troops = 100;
        return hero;
    }
    HeroExpeditionUI* open(int heroLimit = -1)
    {
        return showUniqueDialog<HeroExpeditionUI>(
            {.marchType = 3,
             .distance = 10,
             .heroLimit = heroLimit,
             .sendCallback = [this](auto& heroes, auto& soldiers, int) { sent = heroes, led = soldiers; }});
    }
    void tap(HeroExpeditionUI* screen, int hero)
    {
        for (const char* list : {"m_pListViewTeam1", "m_pListViewTeam2"})
            for (auto* cell : Probe(screen).cells<HeroHeadIcon>(list))
                if (cell->getHeroID() == hero) return cell->click();
        FAIL() << "hero " << hero << " is not listed";
    }
    std::vector<int> sent;
    std::map<int, int64_t> led;
};
} // namespace

TEST_F(Expedition, NobodyMarchesUnchosen)
{
    auto* screen = open();
    Probe(screen).click("m_pButtonGo");
    EXPECT_TRUE(sent.empty());
    EXPECT_TRUE(screen->isOpen());
    tap(screen, 1);
    tap(screen, 2);
    tap(screen, 2); // and home again
    Probe(screen).click("m_pButtonGo");
    EXPECT_EQ(sent, std::vector{1});
    EXPECT_EQ(led.size(), 1u);
    EXPECT_GT(led[1], 0);
    EXPECT_FALSE(HeroExpeditionUI::_getDialog());
}

TEST_F(Expedition, ATeamThatIsOutSaysSo)
{
    HeroQueueDataManager::singleton(); // hears of teams
    server.push(CMSG_HERO_CANDIDATE_QUEUE_INFO{.queues = {{1, {{1, 2}}}}});
    server.push(CMSG_HERO_QUEUE_EXPEDITION_INFO{
        .expeditions = {{.expeditionId = 1, .heroes = {{{.heroId = 1}, {.heroId = 2}}}}}});
    run();
    Probe(open()).click("m_pTeamBtn_1");
    EXPECT_TRUE(CSystemTip::_getDialog());
}

TEST_F(Expedition, WhoCannotComeIsSeenInHisPlaceBeforeTheOthersMarch)
{
    HeroQueueDataManager::singleton(); // hears of teams
    server.push(CMSG_HERO_CANDIDATE_QUEUE_INFO{.queues = {{1, {{1, 2}}}}});
    server.push(
        CMSG_HERO_QUEUE_EXPEDITION_INFO{.expeditions = {{.expeditionId = 1, .heroes = {{{.heroId = 1}}}}}});
    run();
    Probe screen(open());
    EXPECT_FALSE(screen.visible("m_pTeamTaken_1"));
    screen.click("m_pTeamBtn_1");
    EXPECT_TRUE(screen.visible("m_pTeamTaken_1"));
    const auto* go = HeroExpeditionUI::_getDialog()->ui.find(Name<Widget>("m_pButtonGo"));
    EXPECT_FALSE(go->isEnabled()) << "somebody is missing";
    run(5);
    ASSERT_TRUE(go->isEnabled());
    screen.click("m_pButtonGo");
    EXPECT_EQ(sent, std::vector{2});
}

TEST_F(Expedition, NoMoreHeroesThanTheMarchAllows)
{
    auto* screen = open(1);
    tap(screen, 1);
    tap(screen, 2);
    Probe(screen).click("m_pButtonGo");
    EXPECT_EQ(sent, std::vector{1});
}

TEST_F(Expedition, OpenedAgainItServesTheNewMarch)
{
    open(1);
    std::vector<int> others;
    auto* screen = showUniqueDialog<HeroExpeditionUI>(
        {.marchType = 3, .sendCallback = [&](auto& heroes, auto&, int) { others = heroes; }});
    tap(screen, 3);
    tap(screen, 1);
    Probe(screen).click("m_pButtonGo");
    EXPECT_TRUE(sent.empty());
    EXPECT_EQ(others.size(), 2u);
}

TEST_F(Expedition, WhoAFieldDoesNotNeedIsNotStamped)
{
    Probe screen(showUniqueDialog<HeroExpeditionUI>(
        {.marchType = 1,
         .distance = 10,
         .resourceAmount = 1,
         .sendCallback = [this](auto& heroes, auto&, int) { sent = heroes; }}));
    for (const int hero : {3, 2, 1})
        tap(HeroExpeditionUI::_getDialog(), hero);
    ASSERT_TRUE(HeroExpeditionUI::_getDialog()->ui.find(Name<Widget>("m_pButtonGo"))->isEnabled());
    screen.click("m_pButtonGo");
    EXPECT_EQ(sent, (std::vector{1, 2, 3})) << "the best first";
}

TEST_F(Expedition, ABattleThatHasClosedItSoundsForItself)
{
    constexpr int kBattle = -2, kFanfare = 90;
    memoryFiles()["resource/sound/sound.xml"] = "<sounds><Sound Id='90' TimeGap='60000'/></sounds>";
    ASSERT_TRUE(AudioManager::singleton().Init());
    auto* screen =
        showUniqueDialog<HeroExpeditionUI>({.marchType = kBattle, .sendCallback = [](auto&, auto&, int) {
                                                HeroExpeditionUI::_getDialog()->closeUI();
                                            }});
    tap(screen, 1);
    Probe(screen).click("m_pButtonGo");
    ASSERT_FALSE(HeroExpeditionUI::_getDialog());
    EXPECT_NE(AudioManager::singleton().PlayEffect(kFanfare), AudioManager::kTooSoon);
}
