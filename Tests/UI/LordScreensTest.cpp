#include "Config/Building.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/Lord.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Tests/Directories.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Bag/CChipCompose.h"
#include "UI/Chat/ChatTwoPersonUI.h"
#include "UI/City/CUpRewardUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxConfirm.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Hero/HeroIntroductionUI.h"
#include "UI/Hero/SoulScreens.h"
#include "UI/Lord/CLordExpItemUI.h"
#include "UI/Lord/CLordSkillUI.h"
#include "UI/Lord/CRoleHeadSelect.h"
#include "UI/Lord/CRoleOther.h"
#include "UI/Lord/CRoleUI.h"
#include "UI/Lord/ChangeRoleNameUI.h"
#include "UI/Lord/Prison/LordOfferSettingUI.h"
#include "UI/Lord/Prison/PrisonDialogs.h"
#include "UI/Lord/RoleFacts.h"
#include "UI/Lord/RoleHeadChangeUI.h"

#include <fstream>

namespace {

constexpr int64_t kBaron = 2001;

class LordScreens : public ScreenTest {
protected:
    LordScreens() { LogicLordPrison::singleton(); }
    void hold()
    {
        server.push(CMSG_LORD_CATCH_INFO_RETURN{
            .prisoners = {{.playerId = kBaron, .endTime = server.now() + 900, .state = 1, .name = "Baron"}}});
        run();
    }
};

} // namespace

TEST_F(LordScreens, ADecisionIsNeverAboutAnother)
{
    hold();
    ASSERT_TRUE(showUniqueDialog<LordHandConfirmUI>({SPrisonerDecision::Execute, kBaron}));
    showUniqueDialog<LordRasomSettingUI>(kBaron);
    server.push(CMSG_LORD_ESCAPE{.playerId = kBaron});
    run(1);
    EXPECT_FALSE(LordHandConfirmUI::_getDialog());
    EXPECT_FALSE(LordRasomSettingUI::_getDialog());
    showUniqueDialog<LordHandConfirmUI>({SPrisonerDecision::Execute, kBaron + 1}); // nobody holds him
    run(1);
    EXPECT_FALSE(LordHandConfirmUI::_getDialog());
}

TEST_F(LordScreens, AnAmountLeftEmptyIsNone)
{
    useSample(kEnglish);
    hold();
    auto& field = *showUniqueDialog<LordRasomSettingUI>(kBaron)->ui.find(Name<TextField>("m_pTextField_0"));
    for (const char* typed : {"25", ""}) {
        field.openKeyboard();
        View::singleton().getTextInput()->insert(typed);
        field.closeKeyboard();
        EXPECT_EQ(field.getText(), *typed ? typed : "0");
    }
}

TEST_F(LordScreens, ARansomIsPaidOnlyInFull)
{
    const int64_t now = server.now();
    Probe page(showUniqueDialog<CRoleUI>());
    EXPECT_FALSE(page.visible("m_pPanelPrision"));
    server.push(CMSG_LORD_CATCH_BASE_SYN{
        .ransomFood = 50, .startTime = now, .endTime = now + 600, .captorId = kBaron, .state = 1});
    run();
    EXPECT_TRUE(page.visible("m_pPanelPrision"));
    EXPECT_TRUE(page.visible("m_pBtnAddRes"));
    server.push(CMSG_LORD_UPDATE_RANSOM{});
    run();
    EXPECT_FALSE(page.visible("m_pBtnAcceptWant"));
    EXPECT_TRUE(page.visible("m_pBtnOfferReward1"));
}

TEST_F(LordScreens, TheBackKeyClosesWhatLiesOnTop)
{
    Probe page(showUniqueDialog<CRoleUI>());
    page.click("m_pButtonEdit");
    EXPECT_TRUE(page.visible("m_pPanelEdit"));
    CRoleUI::_getDialog()->onKeyBackImplement();
    EXPECT_FALSE(page.visible("m_pPanelEdit"));
    EXPECT_TRUE(CRoleUI::_getDialog()->isOpen());
    CRoleUI::_getDialog()->onKeyBackImplement();
    run(1);
    EXPECT_FALSE(CRoleUI::_getDialog());
}

TEST_F(LordScreens, APortraitThatIsNotHisCanBeSeenButNotWorn)
{
    const auto head = [](int id, int condition) {
        LordHeadInfo row;
        row.ID = id, row.ShowType = 1, row.ConditionType = condition, row.ConditionValue = 99;
        return row;
    };
    auto& heads = CLordHeadConfig::singleton();
    heads.heads = {{1, head(1, 1)}, {2, head(2, 2)}, {3, head(3, 7)}};
    EXPECT_TRUE(IsHeadIconEnabled(1));
    for (const int id : {2, 3, 4})
        EXPECT_FALSE(IsHeadIconEnabled(id)) << id;
}

TEST_F(LordScreens, WhatCanBeMadeOfAPieceStandsOnTop)
{
    auto& items = ItemConfig::singleton().rows;
    for (const int id : {1, 2, 11, 12, 13})
        items[id].Id = id;
    memoryFiles()[CEquipConfig::file] =
        "<r><e Id='11' Forging='1,9'/><e Id='12' Forging='1,2;2,3'/><e Id='13' Forging='1,1;2,8'/></r>";
    ItemManager::singleton();
    server.push(CMSG_ITEM_INFO{.items = {{{1, 8}, {2, 7}}}});
    run(1);
    EXPECT_EQ(CChipCompose::getComposeMax(12), 2);
    EXPECT_EQ(CChipCompose::getComposeMax(11), 0);
    EXPECT_EQ(CChipCompose::getComposeMax(99), 0);
}

TEST_F(LordScreens, PercentagesHaveTheirSign)
{
    const struct {
        int32_t hundredths;
        Percent form;
        const char* text;
    } cases[] = {
        {250, Percent::Signed, "+2.5%"},
        {-250, Percent::Signed, "-2.5%"},
        {0, Percent::Signed, "0%"},
        {6400, Percent::Plain, "64%"}};
    for (const auto& c : cases)
        EXPECT_EQ(percentText(c.hundredths, c.form), c.text);
}

TEST_F(LordScreens, NewPointsForSkillsShowOnTheirOpenTree)
{
    enterSample();
    auto* tree = showUniqueDialog<CLordSkillUI>();
    ASSERT_TRUE(tree);
    const std::string before = Probe(tree).text("m_pSkillPoint");
    server.earn(kAttrLordLevel, 1);
    run();
    EXPECT_NE(Probe(tree).text("m_pSkillPoint"), before);
}

TEST_F(LordScreens, ASkillStandsAboveTheOneThatNamesItFirst)
{
    useSample(kEnglish);
    std::ifstream file(kSampleDir + "resource/" + Lord_skillXml::file);
    std::string table{std::istreambuf_iterator<char>(file), {}};
    const std::string needed = "10,1;11,1"; // each needs one of 2 and 3
    ASSERT_NE(table.find(needed), table.npos);
    memoryFiles()[Lord_skillXml::file] = table.replace(table.find(needed), needed.size(), "11,1;10,1");
    std::map<int, float> x;
    const auto cells = Probe(showUniqueDialog<CLordSkillUI>()).cells<CLordSkillCell>("m_pListView");
    ASSERT_EQ(cells.size(), 6u);
    for (size_t i = 0; const int skill : {1, 2, 3, 10, 11, 12})
        x[skill] = cells[i++]->getPosition().x;
    EXPECT_LT(x[11], x[10]);
    EXPECT_LT(x[3], x[2]);
}

TEST_F(LordScreens, NobodyPaysForTheNameThatHeHas)
{
    enterSample();
    const int ribbon = ItemManager::singleton().findChangedNameItem()->id;
    const auto ribbons = [&] { return ItemManager::singleton().getItemCount(ribbon); };
    const auto before = ribbons();
    for (int time = 0; time < 2; ++time) {
        auto* screen = showUniqueDialog<ChangeRoleNameUI>();
        screen->ui.find(Name<TextField>("m_pTextFieldName"))->setText("Merry");
        Probe(screen).click("Button_1");
        run(1);
        EXPECT_EQ(ribbons(), before - 1);
    }
}

TEST_F(LordScreens, ALateAnswerClosesTheWindowUnlessHeHasWrittenOn)
{
    enterSample();
    for (const bool writesOn : {false, true}) {
        auto* screen = showUniqueDialog<ChangeRoleNameUI>();
        auto* field = screen->ui.find(Name<TextField>("m_pTextFieldName"));
        field->setText(writesOn ? "Moss" : "Merry");
        server.delayMs = 9000;
        Probe(screen).click("Button_1");
        if (writesOn) field->setText("Mossy");
        run(10);
        server.delayMs = 0;
        EXPECT_EQ(ChangeRoleNameUI::_getDialog() != nullptr, writesOn);
    }
}

TEST_F(LordScreens, ARandomNameIsShortEnough)
{
    enterSample();
    auto* screen = showUniqueDialog<CRoleHeadSelect>(LordImage::Create);
    const auto* name = screen->ui.find(Name<TextField>("m_pTextFieldName"));
    for (int time = 0; time < 50; ++time) {
        Probe(screen).click("m_pButtonRandom");
        EXPECT_FALSE(name->getText().empty());
        EXPECT_LE(int(name->getText().size()), name->getMaxLength()) << name->getText();
    }
}

TEST_F(LordScreens, ARandomNameIsInHisLetters)
{
    enterSample(kArabic);
    auto* screen = showUniqueDialog<CRoleHeadSelect>(LordImage::Create);
    const auto* name = screen->ui.find(Name<TextField>("m_pTextFieldName"));
    for (int time = 0; time < 50; ++time) {
        Probe(screen).click("m_pButtonRandom");
        EXPECT_TRUE(std::ranges::none_of(name->getText(), [](char c) { return c > 0 && std::isalpha(c); }))
            << name->getText();
        EXPECT_LE(int(name->getText().size()), name->getMaxLength()) << name->getText();
    }
}

TEST_F(LordScreens, ANewNameCountsHoweverLateItIsConfirmed)
{
    enterSample();
    server.earn(kAttrGold, 10'000);
    run(1);
    Probe ui(showUniqueDialog<CRoleHeadSelect>(LordImage::Create));
    ui.click("m_pButtonRandom");
    server.delayMs = 9000;
    ui.click("m_pBtnChange");
    run(8.5);
    EXPECT_TRUE(CRoleHeadSelect::_getDialog());
    run(1);
    EXPECT_FALSE(CRoleHeadSelect::_getDialog());
}

TEST_F(LordScreens, ANewNameIsPaidOnceThoughItsAnswerWasLost)
{
    enterSample();
    auto* screen = showUniqueDialog<CRoleHeadSelect>(LordImage::Create);
    Probe(screen).click("m_pButtonRandom");
    GetMainPlayer()->setName(screen->ui.find(Name<TextField>("m_pTextFieldName"))->getText());
    server.sent();
    Probe(screen).click("m_pBtnChange");
    EXPECT_EQ(server.sent().find("CMSG_CHANGE_NAME_REQUEST"), std::string::npos);
    EXPECT_FALSE(CRoleHeadSelect::_getDialog());
}

TEST_F(LordScreens, ANewNameIsKnownByTheNextLogin)
{
    enterSample();
    auto* screen = showUniqueDialog<CRoleHeadSelect>(LordImage::Create);
    Probe(screen).click("m_pButtonRandom");
    server.once<CMSG_CHANGE_NAME_REQUEST>([](auto&) {});
    Probe(screen).click("m_pBtnChange");
    for (const bool isNamed : {false, true}) {
        if (isNamed)
            GetMainPlayer()->setName(screen->ui.find(Name<TextField>("m_pTextFieldName"))->getText());
        CGameLogic::singleton().userInfoComplete();
        EXPECT_EQ(bool(CRoleHeadSelect::_getDialog()), !isNamed);
    }
}

TEST_F(LordScreens, APortraitInUseTakesNoButtonFromTheNext)
{
    enterSample();
    auto* screen = showUniqueDialog<RoleHeadChangeUI>(HeadPanel::Heads);
    const auto choose = [&](const char* column) {
        for (auto* row : Probe(screen).cells<RoleHeadItemList>("m_pPanelAll"))
            if (Probe(row).visible(column)) return Probe(row).click(column);
    };
    const auto detail = [&] { return Probe(screen).cells<RoleHeadSelectedUI>("m_pPanelAll").at(0); };
    const auto canUse = [&] { return detail()->ui.find(Name<Widget>("m_pBtnItemuse"))->isEnabled(); };
    choose("m_pLayerback_2");
    run(1);
    ASSERT_TRUE(canUse());
    Probe(detail()).click("m_pBtnItemuse");
    run(1);
    EXPECT_FALSE(canUse());
    choose("m_pLayerback_3");
    run(1);
    ASSERT_TRUE(canUse());
    run(9); // longer than an answer is waited for
    EXPECT_TRUE(canUse());
}

TEST_F(LordScreens, ASkillThatWouldHelpNobodyIsNotUsedUp)
{
    constexpr int kHealsAll = 31;
    memoryFiles()[Lord_skillXml::file] =
        "<s><Skill ID='31' LordSkillType='2'><Level Lv='1' CDTime='7200'/></Skill></s>";
    LogicLordSkill::singleton();
    server.push(CMSG_LORD_SKILL_SYN{.levels = {{kHealsAll, 1}}});
    run();
    Probe(showUniqueDialog<CLordSkillInfoUI>(kHealsAll)).click("m_pBtnUse");
    EXPECT_EQ(server.sent(), "");
    EXPECT_TRUE(CSystemTip::_getDialog()); // he is told why
}

TEST_F(LordScreens, ASkillGivesNothingBeforeItIsLearnt)
{
    constexpr int kQuickFingers = 1;
    enterSample();
    for (const bool isLearnt : {false, true}) {
        server.push(CMSG_LORD_SKILL_SYN{.levels = {{kQuickFingers, isLearnt}}});
        run();
        Probe ui(showUniqueDialog<CLordSkillInfoUI>(kQuickFingers));
        EXPECT_EQ(ui.visible("m_pAddText"), isLearnt);
        EXPECT_EQ(ui.text("m_pAddText1") == "+0%", !isLearnt);
        EXPECT_TRUE(ui.visible("m_pAddText2"));
        CLordSkillInfoUI::_getDialog()->closeDirectly();
    }
}

TEST_F(LordScreens, ASecondTapOnLearnUsesNoSkill) // many need several
{
    constexpr int kHarvestSong = 10;
    enterSample();
    auto* screen = showUniqueDialog<CLordSkillInfoUI>(kHarvestSong);
    const auto boxOf = [&](const char* name) { return screen->ui.find(Name<>(name))->getBoundingBox(); };
    const auto learn = boxOf("m_pLearnBtn");
    server.push(CMSG_LORD_SKILL_SYN{.levels = {{kHarvestSong, 1}}});
    run();
    EXPECT_TRUE(Probe(screen).visible("m_pBtnUse"));
    EXPECT_FALSE(boxOf("m_pBtnUse").intersects(learn));
}

TEST_F(LordScreens, HisNewLevelIsToldRightAfterItsGift)
{
    enterSample();
    tellNews(News::LevelReward, [] { return showUniqueDialog<CUpRewardUI>({.level = 13, .kind = 1}); });
    tellNews(News::LordLevel, [] { return showUniqueDialog<LordLevelUpUI>({.from = 12, .to = 13}); });
    run(1);
    ASSERT_TRUE(CUpRewardUI::_getDialog());
    Probe(CUpRewardUI::_getDialog()).click("m_pBtnReceive");
    run(0.4);
    EXPECT_TRUE(LordLevelUpUI::_getDialog()); // before he taps for something in the city
}

TEST_F(LordScreens, WhatASoulIsToEatStaysChosenUntilItIsEaten)
{
    constexpr int kEarlyBird = 10801, kHungry = 1, kFood = 2, kNew = 3;
    enterSample();
    const HeroSoulInfo hungry{kHungry, kEarlyBird, 1};
    CMSG_SYNC_HERO_SOUL all;
    all.bag[kHungry] = hungry, all.bag[kFood] = {kFood, kEarlyBird, 1};
    server.push(all);
    run();
    auto* screen = showUniqueDialog<SoulUpgrade>(kHungry);
    ASSERT_TRUE(screen);
    Probe ui(screen);
    ui.click("m_pBtn_4");
    CMSG_SYNC_ADD_HERO_SOUL gained;
    gained.souls[kNew] = {kNew, kEarlyBird, 1};
    server.push(gained);
    run();
    EXPECT_TRUE(screen->isChosen(kFood));
    EXPECT_FALSE(screen->isChosen(kNew));
    for (const bool isEaten : {false, true}) { // the server may refuse; he can ask again at once
        server.once<CMSG_HERO_SOUL_STRENGTHEN>([&](auto& request) {
            server.push(CMSG_HERO_SOUL_STRENGTHEN_RESULT{
                .result = isEaten, .soul = hungry, .consumedSoulUids = request.consumedSoulUids});
        });
        ui.click("m_pBtnUpgrade");
        auto* question = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
        ASSERT_TRUE(question && question->isOpen());
        Probe(question).click("m_pButtonConfirm");
        if (isEaten) ui.click("m_pBtn_4"); // he chooses the next one while the answer comes
        run(0.1);
        EXPECT_EQ(screen->isChosen(kFood), !isEaten);
        EXPECT_EQ(screen->isChosen(kNew), isEaten);
    }
    EXPECT_FALSE(CSoulManager::singleton().getHeroSoulInfo(kFood));
    screen->closeDirectly();
}

TEST_F(LordScreens, AQuestionAboutASoulKnowsWhichOneHasTakenThePlaceMeanwhile)
{
    constexpr int kEarlyBird = 10801, kHero = 1, kWanted = 1, kLate = 2;
    enterSample();
    CMSG_SYNC_HERO_SOUL all;
    all.bag[kWanted] = {kWanted, kEarlyBird, 1}, all.bag[kLate] = {kLate, kEarlyBird, 1};
    server.push(all);
    run();
    SSoulExchange exchange;
    exchange.hero = kHero, exchange.chosen = kWanted;
    auto* screen = showUniqueDialog<SetHeroSoulCheckUI>(exchange);
    ASSERT_TRUE(screen);
    Probe ui(screen);
    for (const int slot : {1, 0}) { // the first answer is about another place
        EXPECT_TRUE(ui.visible("m_pBtnSoul_mosaic"));
        server.push(CMSG_HERO_SOUL_EMBED_RESULT{
            .heroId = kHero, .slot = uint8_t(slot), .soulUid = kLate, .result = 1});
        run();
    }
    EXPECT_TRUE(ui.visible("m_pBtnSoul_change"));
    screen->closeDirectly();
}

TEST_F(LordScreens, ASoulEatsNoMoreThanItsHighestLevelTakes)
{
    constexpr int kEarlyBird = 10801, kHungry = 1, kTasty = 2, kLast = 12;
    enterSample();
    CMSG_SYNC_HERO_SOUL souls;
    for (int uid = kHungry; uid <= kLast; ++uid)
        souls.bag[uid] = {uid, kEarlyBird, int8_t(uid == kTasty ? 3 : 1)};
    server.push(souls);
    run();
    auto* screen = showUniqueDialog<SoulUpgrade>(kHungry);
    ASSERT_TRUE(screen);
    Probe(screen).click("m_pBtn_4"); // it needs 300, and each of the others gives 50
    int chosen = 0;
    for (int uid = kHungry; uid <= kLast; ++uid)
        chosen += screen->isChosen(uid);
    EXPECT_EQ(chosen, 6);
    EXPECT_FALSE(screen->isChosen(kTasty));
    screen->closeDirectly();
}

TEST_F(LordScreens, EachNewHeroIsSeenThoughTwoComeAtOnce)
{
    constexpr int kGarrit = 8, kImara = 4;
    enterSample();
    ScreenOpeners::singleton();
    showUniqueDialog<CLordSkillUI>(); // neither waits until he has left the page
    for (const int hero : {kGarrit, kImara})
        HeroDataManager::singleton().heroJoined(hero);
    for (const int hero : {kGarrit, kImara}) {
        run(1);
        ASSERT_TRUE(HeroShowUI::_getDialog());
        Probe window(HeroShowUI::_getDialog());
        EXPECT_EQ(
            window.text("m_pTextHeroName"),
            HeroDataManager::singleton().getHeroInfoByID(hero)->getNameText());
        window.click("m_pBtnOK");
    }
    run(1);
    EXPECT_FALSE(HeroShowUI::_getDialog());
}

TEST_F(LordScreens, TheDetailsOfOneLordStayHis)
{
    enterSample();
    const auto lookAt = [](uint64_t player, const char* name) {
        tell(CMSG_SYN_OTHER_EXTRA_ATTRIBUTE{.data = {.playerId = player, .name = name, .serverId = 1}});
        return showUniqueDialog<CRoleOther>();
    };
    Probe(lookAt(kBaron, "Baron")).click("m_pButtonDetail");
    lookAt(kBaron + 1, "Pike")->closeDirectly();
    Probe details(CRoleDetailOther::_getDialog());
    EXPECT_NE(details.text("m_pTextInfo").find("Baron"), std::string::npos);
    details.click("m_pBtnSend");
    ASSERT_TRUE(ChatTwoPersonUI::_getDialog());
    EXPECT_NE(Probe(ChatTwoPersonUI::_getDialog()).text("m_pTextChatText").find("Baron"), std::string::npos);
}
