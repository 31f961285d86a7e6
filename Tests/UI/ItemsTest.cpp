#include "Tests/UI/ItemsTest.h"

#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Xml/CitySkin.h"
#include "Config/Xml/Lord.h"
#include "Config/Xml/Soul.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/EquipmentCellUI.h"
#include "UI/Foundation/Items/ItemSelectedUI.h"

ItemManager& ItemsTest::begin()
{
    auto& files = memoryFiles();
    files[ItemConfig::file] =
        "<items><ItemQua Quality='2' ImageBg='blue' BeforeImage='glow' EquipImage2='gem_blue'/>"
        "<List Id='1' NameID='horn' DepictID='horn_d' Type='3' Value='8' Use='1' Quality='2'/>"
        "<List Id='2' NameID='chest' Type='1' Use='1' UseLevel='5' Txt='best'/>"
        "<List Id='3' NameID='soul box' Type='1' SubType='15' Use='1'/>"
        "<List Id='4' NameID='soul' Type='7' Use='1' Quality='2'/>"
        "<List Id='5' NameID='shield' Type='2' Value='2' Use='1'/>"
        "<List Id='6' NameID='bees' Type='2' Value='6' Use='1'/>"
        "<List Id='7' NameID='hero' Type='11' Value='9' Use='1'/>"
        "<List Id='8' NameID='piece' Type='23' Use='1'/>"
        "<List Id='9' NameID='chip' Type='23' SubType='1' Use='1'/>"
        "<List Id='10' NameID='skin' Type='22' Value='70' Use='1'/>"
        "<List Id='11' NameID='flag' Type='34' Value='6' Use='1'/>"
        "<List Id='12' NameID='bubble' Type='35' Use='1'/>"
        "<List Id='13' NameID='cart' Type='3' Value='2' Use='1'/>"
        "<List Id='14' NameID='manners' Type='1' Use='2'/>"
        "<List Id='15' NameID='envelope' Type='3' Value='10' Use='1'/>"
        "<List Id='16' NameID='stone' Type='19'/>"
        "<List Id='17' NameID='wish' Type='3' Value='5' Use='1'/>"
        "<List Id='18' NameID='armour box' Type='1' Use='1'/>"
        "<List Id='19' NameID='skin piece' Type='23' Value='10'/>"
        "<List Id='20' NameID='hero chip' Type='10' Hero='9'/>"
        "<List Id='417' NameID='ticket' DepictID='ticket_d' Type='3' Value='9'/></items>";
    files[BoxConfig::file] = "<boxes><List Id='2' Drop='1,1'/><List Id='14' Fixed='1,10,100'/>"
                             "<List Id='18' Fixed='6,101,1'/></boxes>";
    files[CBuffConfig::file] = "<buffs><buff ID='2' EffectID='600' Class='1' TimeRule='1'/>"
                               "<buff ID='6' EffectID='15000,7' Class='2'/></buffs>";
    files[CBuffEffect::file] = "<effects><List EffectID='600' Type='6'/>"
                               "<List EffectID='15000' ValueShow='500' Vtype='1' Type='150'/></effects>";
    files[CGlobalConfig::file] = "<root/>";
    auto& bag = ItemManager::singleton(); // reads the tables
    for (const auto& [id, item] : ItemConfig::singleton().getAllItemMap())
        bag.insertAnItem(id, 5);
    return bag;
}

// Cells

TEST_F(ItemsTest, CellShowsWhatItsPanelMeansByTheId)
{
    answers.findSoul = [](int soul) {
        return soul == 3 ? std::optional(ItemAnswers::SSoul{.itemId = kSoul, .level = 7}) : std::nullopt;
    };
    const struct {
        const char* name;
        int id;
        ItemPanelType panel;
        bool icon, level, count, effect;
    } cases[] = {
        {"an item", kHorn, ItemPanelType::Bag, true, false, true, false},
        {"one with a caption", kChest, ItemPanelType::Bag, true, false, true, true},
        {"a soul", 3, ItemPanelType::SoulUse, true, true, false, false},
        {"a soul that he has not", kHorn, ItemPanelType::SoulUse, false, false, false, false},
        {"no item", 99, ItemPanelType::Bag, false, false, false, false},
    };
    for (const auto& c : cases) {
        const auto cell = ItemCellUI::createItemCell();
        cell->setItemID(c.id, c.panel);
        Probe ui(cell.get());
        EXPECT_EQ(ui.visible("m_pLayerBaglist_2"), c.icon) << c.name;
        EXPECT_EQ(ui.visible("m_pPane_lv"), c.level) << c.name;
        EXPECT_EQ(ui.visible("m_pTextCount"), c.count) << c.name;
        EXPECT_EQ(ui.visible("m_pEffectText"), c.effect) << c.name;
    }
}

TEST_F(ItemsTest, CellCountsWhatIsHeldBesideWhatIsNeeded)
{
    memoryFiles()["texts.xml"] = "<t><g><t Id='item_ui_10' t='{1} of {2}' c='FF0000'/></g></t>";
    TextConfigManager::singleton().loadConfigFile("texts.xml");
    const auto cell = ItemCellUI::createItemCell();
    Probe ui(cell.get());
    cell->setItemID(kHorn);
    EXPECT_EQ(ui.text("m_pTextCount"), "m_pTextCount(5)");
    const Color usual = cell->ui.find(Name<Text>("m_pTextCount"))->getTextStyle().color;
    cell->setNeededCount(5);
    EXPECT_EQ(ui.text("m_pTextCount"), "item_ui_09(5, 5)");
    cell->setNeededCount(6);
    EXPECT_EQ(ui.text("m_pTextCount"), "5 of 6");
    cell->setItemCount(3);
    EXPECT_EQ(ui.text("m_pTextCount"), "m_pTextCount(3)");
    EXPECT_EQ(cell->ui.find(Name<Text>("m_pTextCount"))->getTextStyle().color, usual); // no longer red
    cell->setItemCount(0);
    EXPECT_FALSE(ui.visible("m_pTextCount"));
    cell->setItemCount("1 h", nullptr);
    EXPECT_FALSE(ui.visible("m_pTextCount"));
    EXPECT_EQ(ui.text("m_pTextCount2"), "m_pTextCount2(1 h)");
}

TEST_F(ItemsTest, TapOnACellTellsWhatItIsUnlessTheOwnerKnowsBetter)
{
    const auto cell = ItemCellUI::createItemCell();
    Probe ui(cell.get());
    cell->setItemID(kStone);
    ui.click("m_pLayerBaglistback");
    EXPECT_FALSE(CItemViewUI::_getDialog()); // clicks are not asked for
    cell->setClickEnabled(true);
    ui.click("m_pLayerBaglistback");
    ASSERT_TRUE(CItemViewUI::_getDialog());
    CItemViewUI::_getDialog()->closeUI();

    std::vector<int> clicked;
    cell->setRowIndex(3);
    cell->setClickedFun([&](int item, int row) { clicked = {item, row}; });
    ui.click("m_pLayerBaglistback");
    EXPECT_EQ(clicked, (std::vector<int>{kStone, 3}));
    EXPECT_FALSE(CItemViewUI::_getDialog());
}

TEST_F(ItemsTest, RowHidesTheSlotsThatItDoesNotNeed)
{
    const auto row = PropItem::createCell(ItemPanelType::Bag);
    row->setCellIndex(2);
    row->setItemIndex({kHorn, 0}, 0);
    auto cells = Probe(row.get()).cells<ItemCellUI>("m_pLayerBaglistback_1");
    ASSERT_EQ(cells.size(), 1u);
    const auto isShown = [&](int slot) {
        return Probe(row.get()).cells<ItemCellUI>(numbered("m_pLayerBaglistback_%d", slot))[0]->isVisible();
    };
    EXPECT_TRUE(isShown(2));
    EXPECT_FALSE(isShown(3));
    EXPECT_FALSE(Probe(cells[0]).visible("m_pLayerBaglist_3")); // 0 selects nothing

    std::vector<int> clicked;
    row->bindItemClickedCallback([&](int r, int item, int slot) { clicked = {r, item, slot}; });
    Probe(cells[0]).click("m_pLayerBaglistback");
    EXPECT_EQ(clicked, (std::vector<int>{2, kHorn, 0}));
}

// The panel below a row

TEST_F(ItemsTest, PanelGrowsWithItsTextAndShrinksAgain)
{
    memoryFiles()["ui/itemuse.csb"] = "panel - 0 0 768 262\n"
                                      "  panel m_pTextItemuseb 44 24 680 146\n"
                                      "  button m_pBtnItemuse 524 24 200 72 \"\"\n";
    memoryFiles()["long.xml"] =
        "<t><g><t Id='horn_d' t='" + std::string(40, 'a') + std::string(2000, ' ') + "'/></g></t>";
    const auto panel = ItemSelectedUI::createSelectedUI(ItemPanelType::Bag);
    panel->setItemID(kHorn, 0);
    EXPECT_EQ(panel->getContentSize().h, 262);
    showMissingText = [](const std::string&, const std::vector<TextValue>&) {
        std::string lines;
        for (int i = 0; i < 30; ++i)
            lines += "a line\n";
        return lines;
    };
    panel->setItemID(kHorn, 0);
    const auto* text = panel->ui.find(Name<Layout>("m_pTextItemuseb"));
    EXPECT_NEAR(panel->getContentSize().h, 262 + text->getContentSize().h + 72 - 146, 1);
    EXPECT_GE(text->getBoundingBox().y, 24 + 72 - 1); // above the button
    showMissingText = [](const std::string& id, const std::vector<TextValue>&) { return id; };
    panel->setItemID(kHorn, 0);
    EXPECT_EQ(panel->getContentSize().h, 262);
}

TEST_F(ItemsTest, PanelLetsNobodyUseWhatHisCastleIsTooSmallFor)
{
    const auto panel = ItemSelectedUI::createSelectedUI(ItemPanelType::Bag);
    const auto isUsable = [&](int castle) {
        answers.buildingLevel = [castle](int) { return castle; };
        panel->setItemID(kChest, 0);
        return panel->ui.find(Name<Button>("m_pBtnItemuse"))->isTouchEnabled();
    };
    EXPECT_FALSE(isUsable(4));
    EXPECT_TRUE(isUsable(5));
    panel->setItemID(kStone, 0);
    EXPECT_FALSE(Probe(panel.get()).visible("m_pBtnItemuse")); // it has no use
}

TEST_F(ItemsTest, PanelShowsHowFarASoulIs)
{
    memoryFiles()[SoulXml::file] = "<s><T SoulId='4'><L Lv='1' BuffId='15000' EXP='200'/>"
                                   "<L Lv='2' BuffId='15000' EXP='400'/></T></s>";
    answers.findSoul = [](int level) {
        return std::optional(
            ItemAnswers::SSoul{.itemId = kSoul, .level = level, .exp = 50, .isUsed = level == 2});
    };
    const auto panel = ItemSelectedUI::createSelectedUI(ItemPanelType::SoulUse);
    Probe ui(panel.get());
    panel->setItemID(1, 0);
    EXPECT_EQ(ui.text("m_pTextExperience"), "m_pTextExperience(50, 200)");
    EXPECT_EQ(ui.percent("m_pLoadingBar_1"), 25);
    EXPECT_FALSE(ui.visible("m_TextUseTip"));
    panel->setItemID(2, 0); // the highest level
    EXPECT_FALSE(ui.visible("m_pTextExperience"));
    EXPECT_EQ(ui.percent("m_pLoadingBar_1"), 100);
    EXPECT_TRUE(ui.visible("m_TextUseTip"));
    EXPECT_FALSE(panel->ui.find(Name<Button>("m_pBtnItemView"))->isTouchEnabled());
}

// The view of one item

TEST_F(ItemsTest, ViewListsWhatAnItemDoes)
{
    memoryFiles()[City_skinXml::file] = "<s><T Type='1'><L ID='70' BuffID='6'/></T></s>";
    answers.gemText = [](int) { return std::string("shiny"); };
    const struct {
        const char* name;
        int item;
        size_t lines; // with gaps
    } cases[] = {
        {"a plain item", kHorn, 1},
        {"pieces of a skin: a line, a title, two effects", kSkinPiece, 5},
        {"pieces of something else", kPiece, 1},
        {"an unknown item", 99, 0},
    };
    for (const auto& c : cases) {
        CItemViewUI::showItemViewUIByItemID(c.item, CItemViewUI::Boxes::LikeItems);
        ASSERT_TRUE(CItemViewUI::_getDialog()) << c.name;
        EXPECT_EQ(Probe(CItemViewUI::_getDialog()).cells("m_pListContent").size(), c.lines) << c.name;
        const auto* name = CItemViewUI::_getDialog()->ui.find(Name<Layout>("m_pPanelItemName"));
        EXPECT_EQ(name->getChildren().empty(), c.lines == 0) << c.name;
    }
    CItemViewUI::_getDialog()->closeUI();
    CItemViewUI::showItemViewUIByItemID(99);
    EXPECT_FALSE(CItemViewUI::_getDialog());
}

TEST_F(ItemsTest, ViewTellsHowStrongTheHeroOfAChipIs)
{
    answers.findHero = [](int hero) {
        return hero == 9 ? std::optional(ItemAnswers::SHero{.power = 4}) : std::nullopt;
    };
    CItemViewUI::showItemViewUIByItemID(kHeroChip);
    Probe ui(CItemViewUI::_getDialog());
    EXPECT_TRUE(ui.visible("m_pTextHeroPowerLv"));
    EXPECT_TRUE(ui.visible("img_hero_power_lv_4"));
    EXPECT_FALSE(ui.visible("img_hero_power_lv_5"));
}

TEST_F(ItemsTest, ViewCountsDownToTheEndOfATicket)
{
    showMissingText = [](const std::string& id, const std::vector<TextValue>& values) {
        return id == "ui_item_view_item_des" ? values[0].text : id;
    };
    memoryFiles()["texts.xml"] = "<t><g><t Id='ticket_d' t='Below {1}: still {1} of {3}'/></g></t>";
    TextConfigManager::singleton().loadConfigFile("texts.xml");
    GetMainPlayer()->setExtraAttr(kExtraMigrationEnd, SSTimer::getServerTime() + 90);
    CItemViewUI::showItemViewUIByItemID(kMoveTicket);
    auto cells = Probe(CItemViewUI::_getDialog()).cells<ItemViewCell>("m_pListContent");
    ASSERT_EQ(cells.size(), 1u);
    const auto shown = [&] {
        const Node& text = *cells[0]->ui.find(Name<Layout>("m_pPanelDes"))->getChildren()[0];
        return dynamic_cast<const TextHolder&>(text).getText();
    };
    EXPECT_EQ(shown(), "Below 0: still 00:01:30 of 00:00:00");
    run(30);
    EXPECT_EQ(shown(), "Below 0: still 00:01:00 of 00:00:00");
    run(100);
    EXPECT_EQ(shown(), "Below 0: still 00:00:00 of 00:00:00");
}

// Equipment

TEST_F(ItemsTest, EquipmentCellMarksWhatIsWorn)
{
    memoryFiles()[Lord_equipXml::file] = "<e><P id='101' icon='hat'/></e>";
    answers.findPiece = [](int piece) {
        if (piece > 2) return std::optional<ItemAnswers::SPiece>();
        return std::optional(ItemAnswers::SPiece{.kind = 101, .gems = {kStone}, .isWorn = piece == 1});
    };
    answers.isInEditedSuit = [](int piece) { return piece == 2; };
    const auto cell = EquipmentCellUI::createItemCell();
    Probe ui(cell.get());
    cell->setEquipmentID(1);
    EXPECT_TRUE(cell->isUsed() && cell->isUse());
    EXPECT_TRUE(ui.visible("Gem0") && !ui.visible("Gem1"));
    cell->setEquipmentID(1, EquipmentCellUI::UsedMark::Never);
    EXPECT_TRUE(cell->isUsed() && !cell->isUse());
    cell->setEquipmentOfSuit(1);
    EXPECT_FALSE(cell->isUsed());
    cell->setEquipmentOfSuit(2);
    EXPECT_TRUE(cell->isUsed());
    cell->setEquipmentID(3); // nobody has it
    EXPECT_FALSE(ui.visible("Gem0"));
}
