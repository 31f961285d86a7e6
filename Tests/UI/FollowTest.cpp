#include "LocalServer/Lord/Bag.h"
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/City/BankMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Probe.h"
#include "UI/Bank/BankInfoUI.h"
#include "UI/Building/CBuildingBuyRes.h"
#include "UI/Child/ChildMarriageRequestUI.h"
#include "UI/City/CCityPlusDetail.h"
#include "UI/City/CWishPoolUI.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/League/LeagueFlagChangeUI.h"
#include "UI/Map/Servers/CServerMapBanner.h"
#include "UI/March/HeroExpeditionUI.h"
#include "UI/March/MapDetailCollectUI.h"
#include "UI/March/MarchItems.h"
#include "UI/March/TargetAttackUI.h"
#include "UI/Science/CScienceInfoUI.h"
#include "UI/Science/CScienceMainUI.h"
#include "UI/Science/ScienceTreeSkill.h"
#include "UI/Store/CBuyResourceUI.h"
#include "UI/Wife/WifeScheduleUI.h"

TEST_F(ScreenTest, TheStudyPanelFollowsTheResources)
{
    enterSample();
    auto* panel = showUniqueDialog<ScienceTreeSkill_Second>(105);
    ASSERT_TRUE(panel);
    run(0.2);
    const auto shown = [&] {
        std::string all;
        for (auto* cell : Probe(panel).cells<ScienceResourceList>("m_pLayer_Science_list"))
            all += Probe(cell).text("m_pTextScience_have_num") + "|" +
                Probe(cell).text("m_pTextScience_need_num") + " ";
        return all;
    };
    const std::string before = shown();
    server.earn(kAttrFood, 777'000);
    run(0.2);
    EXPECT_NE(shown(), before) << before;
}

TEST_F(ScreenTest, AResearchsLevelIsRedAlsoWhileOnlyResourcesAreMissing)
{
    enterSample();
    sciences().sendGoldSpeedUp(); // the research that runs
    run();
    int research = 101;
    while (sciences().checkIsCanUpSkill(research) == CScienceManager::Study::Impossible && research < 500)
        ++research;
    auto* panel = showUniqueDialog<ScienceTreeSkill_Second>(research);
    const auto* level = panel->ui.find(Name<Text>("m_pTextLvNum"));
    const auto colorWith = [&](int64_t amount) {
        for (const int resource : {kAttrFood, kAttrWood, kAttrIron, kAttrSilver})
            server.earn(resource, amount - server.has(resource));
        run(0.2);
        return level->getTextStyle().color;
    };
    EXPECT_NE(colorWith(0), colorWith(10'000'000));
}

TEST_F(ScreenTest, AnArmyFollowsTheVigourThatWasBought)
{
    enterSample();
    auto* screen = showUniqueDialog<HeroExpeditionUI>({.marchType = kMarchMonster, .vigourTimes = 1});
    ASSERT_TRUE(screen);
    const std::string before = Probe(screen).text("m_pTextStamina");
    server.earn(kAttrVigour, 7);
    run();
    EXPECT_NE(Probe(screen).text("m_pTextStamina"), before);
}

TEST_F(ScreenTest, ALostConnectionLeavesAMarchOnItsScreen)
{
    enterSample();
    CMSG_NOTIFY_OWNER_MARCH march;
    march.march.marchId = 77, march.march.marchType = kMarchMonster, march.march.speed = 1;
    march.march.srcTileX = 630, march.march.destTileX = 620;
    server.push(march);
    run();
    ASSERT_TRUE(showUniqueDialog<CMarchSpeedUpUI>(77));
    ASSERT_TRUE(showUniqueDialog<MarchInfoUI>(77));
    const auto logInAgain = [&](bool isStillOnItsWay) {
        KingdomMap::singleton().onQuickLogin();
        if (isStillOnItsWay) server.push(march);
        run(1);
    };
    logInAgain(true);
    EXPECT_TRUE(CMarchSpeedUpUI::_getDialog());
    EXPECT_TRUE(MarchInfoUI::_getDialog());
    logInAgain(false);
    EXPECT_FALSE(CMarchSpeedUpUI::_getDialog());
    EXPECT_FALSE(MarchInfoUI::_getDialog());
}

TEST_F(ScreenTest, AnInvaderStaysOnItsScreenUntilTheMapIsToldAgain)
{
    enterSample();
    KingdomMap& map = KingdomMap::singleton();
    map.enableSync();
    map.viewMoved({612, 634});
    run();
    server.push(CMSG_ALIEN_SYNC{
        .aliens = {{.objectId = 7, .invasionId = 2, .tileX = 612, .tileY = 634, .hpRemaining = 8250}},
        .serverId = uint32_t(map.getCurrentServer())});
    run();
    ASSERT_TRUE(showUniqueDialog<AlienAttackUI>(7));
    server.delayMs = 3000;
    CGameLogic::singleton().userInfoComplete(); // the new connection knows nothing of the view
    run(2);
    EXPECT_TRUE(AlienAttackUI::_getDialog());
    run(3);
    EXPECT_FALSE(AlienAttackUI::_getDialog()) << "it has left meanwhile";
}

TEST_F(ScreenTest, TheBankTellsWhenGoldHasGrown)
{
    enterSample();
    server.push(CMSG_INVEST_INFO{
        .goldAmount = 500, .planIndex = 1, .investEndTime = SSTimer::getServerTime() + 5, .bankLevel = 1});
    run();
    auto* screen = showUniqueDialog<BankInfoUI>();
    ASSERT_TRUE(screen);
    const auto isReady = [&] {
        return Probe(Probe(screen).cells<BankInfoCell>("m_pListView")[1]).visible("m_pPanelFinish");
    };
    EXPECT_FALSE(isReady());
    run(7);
    EXPECT_TRUE(isReady());
}

TEST_F(ScreenTest, AListThatIsFilledAgainKeepsItsCellsAndTheirPictures)
{
    enterSample();
    auto* screen = showUniqueDialog<CCityPlusDetail>(CCityPlusManager::kShield);
    ASSERT_TRUE(screen);
    const auto cells = Probe(screen).cells<CCityPlusDetailItemCell>("m_pListView");
    ASSERT_FALSE(cells.empty());
    run(3);
    EXPECT_EQ(Probe(screen).cells<CCityPlusDetailItemCell>("m_pListView"), cells);
    EXPECT_EQ(Probe(cells[0]).cells<ItemCellUI>("m_pLayerItem").size(), 1u);
}

TEST_F(ScreenTest, AnOpenScreenUnlocksWhatTheGrownCastleBrings)
{
    enterSample();
    const auto expectUnlocking = [this](auto* screen, const char* lock) {
        ASSERT_TRUE(screen);
        for (const int16_t level : {2, 9}) {
            server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = kCastle, .level = level}}});
            run(0.2);
            EXPECT_EQ(Probe(screen).visible(lock), level < 9) << lock << " at level " << level;
        }
        screen->closeUI();
    };
    expectUnlocking(showUniqueDialog<CScienceMainUI>(), "m_pPanelBtnFormationLock");
    expectUnlocking(showUniqueDialog<CScienceInfoUI>(), "m_pPanelBtnFormationLock");
    expectUnlocking(showUniqueDialog<CBuyResourceUI>(), "m_pPanelLock_4");
    expectUnlocking(showUniqueDialog<CWishPoolUI>(), "Panel_Material_lock_4");
}

TEST_F(ScreenTest, NothingIsUsedUpForWhatHasComeMeanwhile)
{
    enterSample();
    ScreenOpeners::singleton();
    std::vector<NumberValue> used;
    const auto askFor = [&](int64_t more) {
        BuildingBuyResManager::singleton().pay(
            BuildingBuyResManager::Upgrade,
            {{kAttrWood, int(GetMainPlayer()->getResValue(kAttrWood) + more)}},
            [&](auto items) { used = items.value(); });
        return CBuildingUseRes::_getDialog();
    };
    const auto bundles = [] {
        int all = 0;
        for (const auto& [id, count] : BuildingBuyResManager::singleton().getItems())
            all += count;
        return all;
    };
    CBuildingUseRes* screen = askFor(15'000);
    ASSERT_TRUE(screen);
    const int before = bundles();
    server.earn(kAttrWood, 10'000);
    run(0.2);
    EXPECT_LT(bundles(), before);
    EXPECT_GT(bundles(), 0);
    server.earn(kAttrWood, 10'000);
    run(0.2);
    EXPECT_EQ(Probe(screen).text("m_pTextUse"), "Go on");
    used = {{1, 1}};
    Probe(screen).click("m_pBtnUse");
    EXPECT_TRUE(used.empty());
    askFor(9'000'000);
    for (const auto& [id, count] : std::vector(BuildingBuyResManager::singleton().getItems()))
        spendItems(server, id, count);
    run(1);
    EXPECT_FALSE(CBuildingUseRes::_getDialog());
    EXPECT_TRUE(CBuildingBuyRes::_getDialog());
}

TEST_F(ScreenTest, APriceIsRedUntilThePlayerHasTheGold)
{
    enterSample();
    const auto setGold = [this](int64_t gold) {
        server.earn(kAttrGold, gold - server.has(kAttrGold));
        run(0.2);
    };
    const auto check = [&](auto open, Name<Text> price) {
        setGold(0);
        auto* screen = open();
        ASSERT_TRUE(screen);
        const Text* label = screen->ui.find(price);
        const Color before = label->getTextStyle().color;
        setGold(1'000'000);
        EXPECT_NE(label->getTextStyle().color, before) << label->getText();
    };
    check(
        [] {
            BuildingBuyResManager::singleton().showBuyDialog(
                BuildingBuyResManager::Upgrade, {{kAttrSilver, 9'000'000}}, {});
            return showUniqueDialog<CBuildingBuyRes>();
        },
        "m_pTextBuildgoldnum");
    check(
        [] {
            return showUniqueDialog<WifeScheduleModifyUI>({1, WifeDataManager::kMorning});
        },
        "m_pTextMoney");
    check(
        [] {
            auto* screen = showUniqueDialog<CServerMapBanner>();
            screen->setBannerID(2);
            return screen;
        },
        "m_pTextGold");
    check([] { return showUniqueDialog<CServerMapChangeCountryName>(); }, "m_pTextGold");
    check([] { return showUniqueDialog<LeagueFlagChangeUI>(); }, "m_pTextCose");
    check([] { return showUniqueDialog<ChildMarriageRequestUI>(9002); }, "m_pTxtItemCount2");
}

TEST_F(ScreenTest, AnArmyWaitsForTheSoldiersThatWerePaidFor)
{
    enterSample();
    server.earn(kAttrGold, 100'000);
    run(1);
    auto* screen = showUniqueDialog<HeroExpeditionUI>({.marchType = kMarchHolyMonster});
    Probe ui(screen);
    EXPECT_EQ(ui.text("m_pTextStamina").substr(0, 2), "0 ") << "vigour: this fight is free";
    ui.cells<HeroHeadIcon>("m_pListViewTeam1").at(0)->click();
    const auto* go = screen->ui.find(Name<Widget>("m_pButtonGo"));
    EXPECT_TRUE(go->isEnabled());
    server.delayMs = 3000;
    for (int i = 0; i < 2; ++i) { // he doubts that he was heard
        ui.click("m_pButtonFill");
        auto* question = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
        ASSERT_TRUE(question);
        Probe(question).click("m_pButtonConfirm");
        run(1);
        EXPECT_FALSE(go->isEnabled());
    }
    run(3);
    EXPECT_TRUE(go->isEnabled());
}
