#include "LocalServer/Lord/Bag.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/Growth/EffectLineCell.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Lord/CLordExpItemUI.h"
#include "UI/Lord/CLordSkillUseUI.h"
#include "UI/Lord/Equipment/LordEquipBookUI.h"
#include "UI/Lord/Equipment/LordEquipForgeUI.h"
#include "UI/Lord/Equipment/LordEquipForgeUI_WakeUp.h"
#include "UI/Lord/Equipment/LordEquipWarehouseUI.h"
#include "UI/Lord/Equipment/LordEquipmentChangeUI.h"
#include "UI/Lord/Equipment/LordEquipmentGemChangeUI.h"
#include "UI/Lord/Equipment/LordEquipmentInfoUI.h"
#include "UI/Lord/Equipment/LordEquipmentSuitListUI.h"
#include "UI/Lord/Equipment/LordMaterialForgeUI.h"
#include "UI/Store/CBuyResourceTypeCell.h"
#include "UI/Store/CIndependentShopListUI.h"

namespace {

constexpr int kTinHat = 7, kBrassHat = 1; // pieces; the brass one is worn and has a ruby

class Lord : public ScreenTest { // with the sample's tables and the local server's pieces
protected:
    Lord()
    {
        enterSample();
        run(1);
    }
    LogicLordEquipment& equipment = LogicLordEquipment::singleton();
};

} // namespace

TEST_F(Lord, AForgedPieceIsTakenByItselfAndTheNextStepFollows)
{
    auto* screen = showUniqueDialog<LordEquipForgeUI>({.config = 102});
    Probe ui(screen);
    const int64_t steel = GetMainPlayer()->getValue(kAttrSteel);
    ui.click("m_pBtnForge");
    run(1);
    EXPECT_TRUE(equipment.IsForging(kTinHat));
    EXPECT_TRUE(ui.visible("m_pPanelOnForge"));
    EXPECT_LT(GetMainPlayer()->getValue(kAttrSteel), steel);
    run(62);
    EXPECT_FALSE(equipment.IsForging());
    EXPECT_EQ(equipment.FindEquipment(kTinHat)->configId, 102);
    run(2);
    EXPECT_EQ(ui.text("m_pTxtForgeName"), "Hat of the County");
    EXPECT_TRUE(ui.visible("m_pPanelBeforeForge"));
}

TEST_F(Lord, ThePieceThatHeIsAskedAboutStaysInView)
{
    Probe ui(showUniqueDialog<LordEquipForgeUI>({.config = 201}));
    const std::string piece = ui.text("m_pTxtForgeName");
    equipment.requestGoldForge(equipment.getRecipe(201));
    run(1);
    ui.click("m_pBtnForgeQuick0");
    ASSERT_TRUE(CUIDialogManager::getUIByName("messagebox_ok"));
    run(3);
    EXPECT_EQ(ui.text("m_pTxtForgeName"), piece);
}

TEST_F(Lord, APieceForGoldIsPaidForOnce)
{
    Probe ui(showUniqueDialog<LordEquipForgeUI>({.config = 102}));
    server.delayMs = 9000;
    server.sent();
    const auto buy = [&] {
        ui.click("m_pBtnForgeQuick0");
        auto* question = CUIDialogManager::getUIByName("messagebox_ok");
        if (question && question->isVisible()) Probe(question).click("m_pButtonConfirm");
        tell(CMSG_LORD_GEM_MERGE_RETURN{}); // something else comes
        run(1);
        return server.sent().find("CMSG_LORD_EQUIP_GOLD_MERGE") != std::string::npos;
    };
    EXPECT_TRUE(buy());
    EXPECT_FALSE(buy());
}

TEST_F(Lord, APieceOnTheAnvilLeadsThere)
{
    const auto recipe = equipment.getRecipe(102);
    equipment.requestForge(recipe);
    run(1);
    auto* store = showUniqueDialog<LordEquipWarehouseUI>();
    run(1);
    for (auto* cell : Probe(store).cells<LordPieceCell>("m_pLayerBaglist"))
        if (Probe(cell).visible("m_pPanelMask0")) cell->click();
    run(1);
    EXPECT_TRUE(LordEquipForgeUI::_getDialog());
}

TEST_F(Lord, WhatIsMissingInSteelIsSoldForGold)
{
    GetMainPlayer()->setValue(kAttrSteel, 30);
    Probe(showUniqueDialog<LordEquipForgeUI>({.config = 102})).click("m_pBtnAddRes");
    ASSERT_TRUE(CIndependentShopListUI::_getDialog());
    auto* crate =
        Probe(CIndependentShopListUI::_getDialog()).cells<CBuyResourceTypeCell>("m_pListView").at(0);
    EXPECT_EQ(Probe(crate).text("m_pTextName"), "Steel Crate");
}

TEST_F(Lord, ATappedPieceIsNotNewAnyMore)
{
    constexpr int kRing = 601, kNew = 50;
    server.push(CMSG_LORD_NEW_EQUIP_SYN{.equips = {{kNew, kRing}}});
    run(1);
    Probe store(showUniqueDialog<LordEquipWarehouseUI>());
    const auto ring = [&]() -> LordPieceCell* {
        for (auto* cell : store.cells<LordPieceCell>("m_pLayerBaglist"))
            if (cell->getTag() == kNew) return cell;
        return nullptr;
    };
    ASSERT_TRUE(ring());
    EXPECT_TRUE(Probe(ring()).visible("m_pImageTip"));
    ring()->click();
    EXPECT_FALSE(Probe(ring()).visible("m_pImageTip"));
}

TEST_F(Lord, APieceForAFreePlaceIsAllGain)
{
    const auto colour = [](const SLordPlace& place) {
        const auto lines =
            Probe(showUniqueDialog<LordEquipmentChangeUI>(place)).cells<EffectLineCell>("m_pDescListView");
        return lines.at(0)->ui.find(Name<Text>("m_pTextValue"))->getTextStyle().color;
    };
    EXPECT_EQ(colour({.slot = 0, .worn = kBrassHat}), (Color{0x50, 0x38, 0x20, 255}));
    EXPECT_EQ(colour({.slot = 2}), (Color{0x3F, 0x8F, 0x43, 255}));
}

TEST_F(Lord, ATappedGemTellsWhatItIs)
{
    auto* screen = showUniqueDialog<LordEquipmentChangeUI>({.slot = 0, .worn = kBrassHat});
    const auto sockets = Probe(screen).cells<GemSocketCell>("m_pListView");
    EXPECT_FALSE(Probe(sockets.at(1)).visible("Point")) << "nothing there could be better";
    Probe ruby(sockets.at(0));
    ruby.click("m_pGemItem");
    ASSERT_TRUE(CItemViewUI::_getDialog());
    EXPECT_FALSE(CLordRemoveGemItemUI::_getDialog());
    CItemViewUI::_getDialog()->closeDirectly();
    ruby.click("Image_remove");
    EXPECT_TRUE(CLordRemoveGemItemUI::_getDialog());
}

TEST_F(Lord, APieceWornFromItsDetailsClosesTheListToo)
{
    Probe hats(showUniqueDialog<LordEquipmentChangeUI>({.slot = 0, .worn = kBrassHat}));
    hats.cells<LordPieceCell>("m_pLayerBaglist").at(1)->click();
    hats.click("m_pBtnCheck");
    Probe(LordEquipmentInfoUI::_getDialog()).click("m_pPutOn");
    run(1);
    EXPECT_TRUE(equipment.FindUseEquipment(kTinHat));
    EXPECT_FALSE(LordEquipmentInfoUI::_getDialog());
    EXPECT_FALSE(LordEquipmentChangeUI::_getDialog());
}

TEST_F(Lord, WhoLooksAtAnotherPieceByThenKeepsTheList)
{
    server.delayMs = 3000;
    Probe hats(showUniqueDialog<LordEquipmentChangeUI>({.slot = 0, .worn = kBrassHat}));
    const auto pieces = hats.cells<LordPieceCell>("m_pLayerBaglist");
    pieces.at(1)->click();
    hats.click("m_pPutOn");
    pieces.at(0)->click();
    run(4);
    EXPECT_TRUE(equipment.FindUseEquipment(kTinHat));
    EXPECT_TRUE(LordEquipmentChangeUI::_getDialog());
}

TEST_F(Lord, ALateAnswerAboutOnePlaceClosesNoOther)
{
    server.delayMs = 3000;
    auto* choice = showUniqueDialog<LordEquipmentChangeUI>({.slot = 0, .worn = kBrassHat});
    Probe(showUniqueDialog<LordEquipmentInfoUI>({.piece = kTinHat, .slot = 0})).click("m_pPutOn");
    LordEquipmentInfoUI::_getDialog()->closeDirectly();
    choice->closeDirectly();
    showUniqueDialog<LordEquipmentChangeUI>({.slot = 2});
    run(4);
    EXPECT_TRUE(equipment.FindUseEquipment(kTinHat));
    EXPECT_TRUE(LordEquipmentChangeUI::_getDialog());
}

TEST_F(Lord, WhoLeavesTheSmithyAtWorkIsBackAtHisLord)
{
    showUniqueDialog<LordEquipmentChangeUI>({.slot = 0, .worn = kBrassHat});
    auto* smithy = showUniqueDialog<LordEquipForgeUI>({.config = 102});
    Probe(smithy).click("m_pBtnForge");
    run(1);
    ASSERT_TRUE(equipment.IsForging());
    smithy->closeUI();
    EXPECT_FALSE(LordEquipmentChangeUI::_getDialog());
}

TEST_F(Lord, AFinishedPieceComesBeforeTheScreenThatHeChose)
{
    openForge("LordEquipSuitUI");
    ASSERT_TRUE(LordEquipForgeUI::_getDialog());
    EXPECT_FALSE(LordEquipSuitUI::_getDialog());
    LordEquipForgeUI::_getDialog()->onKeyBackImplement();
    EXPECT_TRUE(LordEquipSuitUI::_getDialog());
}

TEST_F(Lord, AWornPieceOnTheAnvilIsNotAtHand)
{
    constexpr int kBestHat = 120;
    server.push(CMSG_LORD_EQUIP_MERGE_SYN{
        .state = 1, .equipId = kBrassHat, .configId = kBestHat, .endTime = server.now() + 60});
    run(1);
    Probe ui(showUniqueDialog<LordEquipmentChangeUI>({.slot = 0, .worn = kBrassHat}));
    EXPECT_TRUE(ui.visible("m_pPutOn")) << "another one";
    server.push(CMSG_LORD_EQUIP_SYN{.worn = {{{kBrassHat, 102}, 0}}});
    run(1);
    EXPECT_TRUE(ui.visible("m_pTextNoneItem"));
    EXPECT_FALSE(ui.visible("m_pPanelInfo"));
}

TEST_F(Lord, APieceThatAwakensStaysInView)
{
    constexpr int kGloves = 8; // he has others that could awaken
    server.push(CMSG_LORD_EQUIP_MERGE_SYN{
        .state = 1, .equipId = kGloves, .configId = 321, .endTime = server.now() + 60});
    run(1);
    Probe ui(showUniqueDialog<LordEquipForgeUI_WakeUp>(kGloves));
    const std::string name = ui.text("m_pTxtForgeName");
    ui.click("m_pPanelPart3");
    EXPECT_EQ(ui.text("m_pTxtForgeName"), name);
    EXPECT_TRUE(ui.visible("m_pImgPartSel2"));
    server.push(CMSG_LORD_EQUIP_MERGE_SYN{.state = 4, .equipId = kGloves, .configId = 321});
    run(1);
    EXPECT_FALSE(LogicLordEquipment::singleton().HasNewEquipment()) << "he has seen it";
}

TEST_F(Lord, ABookLeadsToWhatAnAwakenedPieceIsMadeFrom)
{
    constexpr int kHat = 121, kGloves = 321;
    showUniqueDialog<LordEquipForgeUI>({.config = kHat});
    EXPECT_EQ(Probe(LordEquipForgeUI::_getDialog()).text("m_pTxtForgeName"), "Hat of the County")
        << "he has none to awaken";
    showUniqueDialog<LordEquipForgeUI>({.config = kGloves});
    EXPECT_TRUE(LordEquipForgeUI_WakeUp::_getDialog());
}

TEST_F(Lord, TheBonusesOfASuitPushItsPiecesDown)
{
    constexpr int kSuit = 1;
    auto* book = showUniqueDialog<LordEquipSuitBookUI>(kSuit);
    const auto boxOf = [&](const char* name) {
        const Node* part = book->ui.find(Name<>(name));
        const float bottom = part->toWorldSpace({}).y;
        return std::pair(bottom, bottom + part->getContentSize().h);
    };
    const auto before = boxOf("m_pPanelList");
    Probe(book).click("m_pImgArrow");
    EXPECT_EQ(boxOf("m_pPanelList").first, before.first);
    EXPECT_LE(boxOf("m_pPanelList").second, boxOf("m_pPanelAttribute").first);
    EXPECT_LE(boxOf("m_pPanelAttribute").second, boxOf("m_pImgArrow").first);
    Probe(book).click("m_pImgArrow");
    EXPECT_EQ(boxOf("m_pPanelList"), before);
}

TEST_F(Lord, ABookStaysOpenWhereItIsReadWhenTheBagChanges)
{
    constexpr int kSuit = 1, kSteelPlate = 10652;
    auto* book = showUniqueDialog<LordEquipSuitBookUI>(kSuit);
    auto& list = dynamic_cast<TableView&>(*book->ui.find(Name<>("m_pPanelList"))->getChildren()[0]);
    list.setOffset(list.getMaxOffset());
    run(1);
    ASSERT_GT(list.getOffset().y, list.getMinOffset().y);
    const float before = list.getOffset().y;
    server.push(CMSG_ITEM_INFO{.items = {{{kSteelPlate, 77}}}});
    run(1);
    EXPECT_FLOAT_EQ(list.getOffset().y, before);
}

TEST_F(Lord, ABookSeesThePieceThatHasJustBeenForged)
{
    constexpr int kSuit = 1, kCoat = 220; // the first recipe needs it
    auto* book = showUniqueDialog<LordEquipSuitBookUI>(kSuit);
    const auto look = [book] { // grey: he has none
        auto* print = Probe(book).cells<LordEquipBluePrint>("m_pPanelList").at(0);
        return print->ui.find(Name<>("m_pImgPreEquip"))->getInnerRenderer()->getProgramState();
    };
    const auto* before = look();
    server.push(CMSG_LORD_NEW_EQUIP_SYN{.equips = {{50, kCoat}}});
    run(1);
    EXPECT_NE(look(), before);
}

TEST_F(Lord, HimselfWearsASuitWhateverHisPortraitShows)
{
    constexpr int kHero = 11, kWoman = 2;
    GetMainPlayer()->setValue(kAttrPortrait, kHero);
    GetMainPlayer()->setValue(kAttrFigure, kWoman);
    auto* suit = showUniqueDialog<LordEquipmentSuitInfoUI>(0);
    EXPECT_EQ(suit->ui.find(Name<ImageView>("m_pImgHero"))->getPicture(), "people/lord_full_woman.png");
}

TEST_F(Lord, ASuitIsFilledFromTheSamePagesAsTheLord)
{
    showUniqueDialog<LordEquipmentSuitInfoUI>(0);
    server.enter(); // a new day tells everything again
    run(1);
    ASSERT_TRUE(LordEquipmentSuitInfoUI::_getDialog());
    Probe suit(LordEquipmentSuitInfoUI::_getDialog());
    suit.click("Slot_4");
    Probe pieces(LordEquipmentChangeUI::_getDialog());
    pieces.cells<LordPieceCell>("m_pLayerBaglist").at(0)->click();
    pieces.click("m_pPutOn");
    run(1);
    EXPECT_FALSE(LordEquipmentChangeUI::_getDialog());
    EXPECT_FALSE(equipment.GetSlotEquipID(3)) << "he does not wear it yet";
    EXPECT_TRUE(equipment.IsEditSuitInfoHasChange());
    equipment.requestSaveSuit();
    run(1);
    EXPECT_FALSE(LordEquipmentSuitInfoUI::_getDialog());
    EXPECT_FALSE(equipment.isEditingSuit());
    showUniqueDialog<LordEquipmentSuitListUI>();
    equipment.requestUseSuit(0);
    run(1);
    EXPECT_TRUE(equipment.GetSlotEquipID(3));
    EXPECT_FALSE(LordEquipmentSuitListUI::_getDialog());
}

TEST_F(Lord, APieceHasOneGemOfAKind)
{
    constexpr int kBetterRuby = 10603, kSapphire = 10611;
    const auto set = [&](int gem) {
        auto* screen = showUniqueDialog<LordEquipmentGemChangeUI>({.piece = kBrassHat, .socket = 1});
        Probe ui(screen);
        for (auto* cell : ui.cells<LordPieceCell>("m_pLayerBaglist"))
            if (cell->getTag() == gem) {
                cell->click();
                break;
            }
        ui.click("m_pPutOn");
        run(1);
        if (LordEquipmentGemChangeUI::_getDialog()) LordEquipmentGemChangeUI::_getDialog()->closeUI();
        return equipment.FindEquipment(kBrassHat)->gems[1];
    };
    EXPECT_EQ(set(kBetterRuby), 0);
    EXPECT_EQ(set(kSapphire), kSapphire);
}

TEST_F(Lord, MaterialsBecomeAsManyAsTheBagAllows)
{
    constexpr int kButton = 10602, kBuckle = 10604;
    auto* screen = showUniqueDialog<LordMaterialForgeUI>({{SLordThing::Material, kBuckle}});
    auto& bag = ItemManager::singleton();
    const int buttons = bag.getItemCount(kButton), buckles = bag.getItemCount(kBuckle);
    Probe(screen).click("m_pBtnMerge");
    run(1);
    EXPECT_EQ(bag.getItemCount(kBuckle), buckles + buttons / 4);
    EXPECT_EQ(bag.getItemCount(kButton), buttons % 4);
    static_cast<IGameLogicListener&>(bag).onLogicUpdate(1); // the bag tells its changes now and then
    EXPECT_FALSE(Probe(screen).visible("m_pLayerInput")) << "nothing is left to combine";
}

TEST_F(Lord, OnlyAsManyAreSplitAsChosenWhateverComesIn)
{
    constexpr int kBuckle = 10604, kWheat = 10001;
    auto* screen = showUniqueDialog<LordMaterialForgeUI>({{SLordThing::Material, kBuckle}, true});
    auto& bag = ItemManager::singleton();
    const int buckles = bag.getItemCount(kBuckle);
    ASSERT_GT(buckles, 1);
    EXPECT_EQ(Probe(screen).text("m_pTxtItemNum"), std::to_string(buckles) + "/1") << "beside the buckle";
    EXPECT_FALSE(Probe(screen).visible("m_pTxtMatNum0"));
    Widget& less = *screen->ui.find(Name<Widget>("m_pBtnLess"));
    for (const TouchKind kind : {TouchKind::Began, TouchKind::Ended})
        less.getTouchFunction()(less, kind);
    addItems(server, kWheat, 1);
    run();
    static_cast<IGameLogicListener&>(bag).onLogicUpdate(1);
    Probe(screen).click("m_pBtnMerge");
    run(1);
    EXPECT_EQ(bag.getItemCount(kBuckle), 1);
}

TEST_F(Lord, ALateAnswerLeavesWhatHeChoosesNext)
{
    constexpr int kBuckle = 10604;
    auto* screen = showUniqueDialog<LordMaterialForgeUI>({{SLordThing::Material, kBuckle}});
    auto& bag = ItemManager::singleton();
    const int buckles = bag.getItemCount(kBuckle);
    Probe ui(screen);
    server.delayMs = 3000;
    ui.click("m_pBtnMerge");
    ui.click("m_pTopButtonTypeResolve");
    const std::string chosen = ui.text("m_pTextFairyrevivelist_num");
    run(4);
    static_cast<IGameLogicListener&>(bag).onLogicUpdate(1);
    EXPECT_GT(bag.getItemCount(kBuckle), buckles);
    EXPECT_EQ(ui.text("m_pTextFairyrevivelist_num"), chosen);
}

TEST_F(Lord, TwoNewLevelsAreToldAtOnce)
{
    showUniqueDialog<LordLevelUpUI>({.from = 12, .to = 13});
    showUniqueDialog<LordLevelUpUI>({.from = 13, .to = 15});
    Probe ui(LordLevelUpUI::_getDialog());
    EXPECT_EQ(ui.text("m_pTxtOldLv"), "12");
    EXPECT_EQ(ui.text("m_pTxtNewLv"), "15");
    EXPECT_EQ(ui.text("m_pTxtSkill"), "+3");
}

TEST_F(Lord, HisOwnSkillGlowsWhenHeWantsToUseIt) // it always works
{
    auto* screen = showUniqueDialog<CLordSkillUseUI>();
    Probe ui(screen);
    ui.click("m_pTableBtn2");
    auto* skill = ui.cells<CLordSkillUseCell>("m_pSkillListView").at(0);
    EXPECT_FALSE(Probe(skill).visible("m_pEffectNode"));
    ui.click("m_pUseBtn");
    EXPECT_TRUE(Probe(skill).visible("m_pEffectNode"));
    EXPECT_FALSE(screen->ui.find(Name<Widget>("m_pUseBtn"))->isEnabled());
}

TEST_F(Lord, AFinishedPieceLeavesHimAtTheOneThatHeLooksAtByThen)
{
    Probe ui(showUniqueDialog<LordEquipForgeUI>({.config = 102}));
    server.delayMs = 3000;
    ui.click("m_pBtnForgeQuick0");
    Probe(CUIDialogManager::getUIByName("messagebox_ok")).click("m_pButtonConfirm");
    run(1);
    server.delayMs = 0; // for what follows
    ui.cells<ForgeStepCell>("m_pListEquip").at(0)->click();
    const std::string name = ui.text("m_pTxtForgeName");
    run(6);
    EXPECT_EQ(equipment.FindEquipment(kTinHat)->configId, 102);
    EXPECT_EQ(ui.text("m_pTxtForgeName"), name);
}
