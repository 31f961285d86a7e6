#include "Config/Item.h"
#include "Config/Shop.h"
#include "Config/Xml/Chat.h"
#include "Config/Xml/Item.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Tests/UI/ItemsTest.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Items/ItemSelectedUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/UIManager.h"

// What comes of the use button: a request, a tip, a question or a screen.
namespace {

class ItemUse : public ItemsTest {
protected:
    ItemUse()
    {
        auto& files = memoryFiles();
        files[CClientDropConfig::file] = "<d><Random DropID='3'><List Type='9' ID='1'/></Random></d>";
        files[Item_refiningXml::file] = "<r><P DebrisID='8' Num='6' ItemID='2,1'/></r>";
        files[Chat_bubbleXml::file] = "<b><T Type='1'><L ID='31' ItemID='12'/></T></b>";
        for (const char* name :
             {"NormalPieceComposeUI", "HeroShowUI", "RedEnvelopesUseUI", "UsedItemInBatches"})
            m_replaced[name] = ScreenClasses::add(name, [this, name](const std::any& data) {
                opened = name;
                if (const auto* given = std::any_cast<UseParams>(&data)) batch = *given;
            });
        answers.buildingLevel = [](int) { return 10; };
        answers.findHero = [this](int id) {
            return std::optional(ItemAnswers::SHero{.id = id, .isOwned = hasHero, .name = "Hobb"});
        };
        answers.soulCount = [this] { return souls; };
        answers.redEnvelopes = [this] { return envelopes; };
        answers.isHeroAway = [this] { return isAway; };
        answers.isInLeague = [this] { return isInLeague; };
        answers.isCityBuffRunning = [this](int) { return isBuffRunning; };
        answers.isExpeditionOut = [this] { return isAway; };
        answers.isCityAttacked = [this] { return isAttacked; };
        answers.isEquipmentStoreFull = [this] { return isStoreFull; };
        answers.isBubbleUnlocked = [this](int bubble) { return bubble == 31 && hasBubble; };
        answers.useOnCity = [](int bonus, int item, int count) {
            CCityPlusManager::singleton().sendNormalUse(bonus, item, count);
        };
    }
    ~ItemUse() override
    {
        for (auto& [name, open] : m_replaced)
            ScreenClasses::add(name, open);
    }
    std::string use(int item) // all that follows at once
    {
        opened.clear();
        tips.clear();
        server.sent();
        panel->setItemID(item, 0);
        panel->onUseButtonClicked();
        std::string result = server.sent();
        for (const auto& tip : tips)
            result += "tip " + tip;
        if (!opened.empty()) result += "screen " + opened;
        if (const auto* box = CUIDialogManager::getUIByName("messagebox_ok"); box && box->isOpen())
            result += "asks";
        if (CMessageBoxChoice::_getDialog()) result += "asks";
        return result;
    }
    Ref<ItemSelectedUI> panel = ItemSelectedUI::createSelectedUI(ItemPanelType::Bag);
    std::string opened;
    UseParams batch;
    int souls = 0, envelopes = 0;
    bool hasHero = false, isAway = false, isInLeague = false, isBuffRunning = false, isAttacked = false,
         isStoreFull = false, hasBubble = false;

private:
    std::map<std::string, ScreenClasses::Open> m_replaced;
};

std::string sentUse(int item, int count = 1)
{
    return "CMSG_ITEM_USE " + std::to_string(item) + ' ' + std::to_string(count);
}

} // namespace

TEST_F(ItemUse, RefusesWhatWouldBeWasted)
{
    struct Case {
        const char* name;
        int item;
        std::function<void()> given;
        std::string result;
    };
    const Case cases[] = {
        {"nothing to use", kStone, [] {}, ""},
        {"the 400th soul fits", kSoulBox, [&] { souls = 399; }, sentUse(kSoulBox)},
        {"no room for a soul in a box", kSoulBox, [&] { souls = 400; }, "tip soul_max_tip"},
        {"no room for a soul", kSoul, [] {}, "tip soul_max_tip"},
        {"nobody is away", kHorn, [] {}, "tip msg_item_recall"},
        {"somebody is away", kHorn, [&] { isAway = true; }, sentUse(kHorn)},
        {"moving while armies are out", kCart, [] {}, "tip map_move_city_limit_note"},
        {"moving out of a siege", kCart, [&] { isAway = false, isAttacked = true; }, "asks"},
        {"no league", kFlag, [&] { CMessageBoxChoice::_getDialog()->closeDirectly(); },
         "tip daily_tasks_limit_no_guild"},
        {"in a league", kFlag, [&] { isInLeague = true; }, sentUse(kFlag)},
        {"nine envelopes", kEnvelope, [&] { envelopes = 9; }, "screen RedEnvelopesUseUI"},
        {"ten envelopes", kEnvelope, [&] { envelopes = 10; }, "tip msg_item_red_envelopes_max"},
        {"a new bubble", kBubble, [] {}, sentUse(kBubble)},
        {"a known bubble", kBubble, [&] { hasBubble = true; }, "tip chat_bubble_pops_1"},
        {"a castle's skin", kSkin, [] {}, sentUse(kSkin)},
        {"a skin that he has for ever", kSkin,
         [&] { answers.isSkinForEver = [](int item) { return item == kSkin; }; },
         "tip city_skin_main_btn_tips_5"},
        {"room for armour", kArmourBox, [] {}, sentUse(kArmourBox)},
        {"no room for armour", kArmourBox, [&] { isStoreFull = true; }, "tip lord_equip_build_text33"},
        {"no well", kWish, [&] { answers.buildingLevel = nullptr; }, "tip item_use_wishing_note"},
        {"too few pieces", kPiece, [] {}, "asks"},
        {"enough pieces", kPiece,
         [&] {
             CUIDialogManager::getUIByName("messagebox_ok")->closeDirectly();
             bag.insertAnItem(kPiece, 6);
         },
         "screen NormalPieceComposeUI"},
    };
    for (const Case& c : cases) {
        c.given();
        EXPECT_EQ(use(c.item), c.result) << c.name;
    }
}

TEST_F(ItemUse, HeroPresentsHimselfForAMoment)
{
    EXPECT_EQ(use(kHero), sentUse(kHero) + "screen HeroShowUI");
    run(6);
    hasHero = true;
    EXPECT_EQ(use(kHero), "tip msg_item_heroitem_no");
}

TEST_F(ItemUse, SecondBuffIsAskedFor)
{
    EXPECT_EQ(use(kBees), sentUse(kBees));
    run();
    isBuffRunning = true;
    EXPECT_EQ(use(kBees), "asks");
    auto* box = CUIDialogManager::getUIByName("messagebox_ok");
    EXPECT_EQ(Probe(box).text("m_pTextshuoming"), "msg_item_replace"); // the shield's time would add up
    Probe(box).click("m_pButtonConfirm");
    EXPECT_EQ(server.sent(), sentUse(kBees));
}

TEST_F(ItemUse, ShieldWaitsForThePrison)
{
    for (int i = 0; i < 2; ++i)
        server.once<CMSG_CITY_BUFF_USE>([](auto&) {});
    EXPECT_EQ(use(kShield), "CMSG_CITY_BUFF_USE 2 5 1");
    run();
    std::function<void()> goOn;
    answers.asksBeforeShield = [&](std::function<void()> go) {
        goOn = go;
        return true;
    };
    EXPECT_EQ(use(kShield), "");
    goOn();
    EXPECT_EQ(server.sent(), "CMSG_CITY_BUFF_USE 2 5 1");
    answers.isShieldRefused = [] { return true; };
    goOn = nullptr;
    EXPECT_EQ(use(kShield), "");
    EXPECT_FALSE(goOn);
}

TEST_F(ItemUse, BatchGoesNoFurtherThanTheHighestLevel)
{
    memoryFiles()[CVipCfg::file] =
        "<v><vip_lv><List Lv='1' VipPoint='250'/><List Lv='2' VipPoint='90'/><List Lv='3' VipPoint='500'/>"
        "</vip_lv></v>";
    const struct {
        const char* name;
        int level, points, most;
    } cases[] = {{"all levels", 1, 0, 4}, {"the last step", 2, 10, 1}, {"none is left", 3, 0, 0}};
    for (const auto& c : cases) {
        GetMainPlayer()->setValue(kAttrVipLevel, c.level);
        GetMainPlayer()->setValue(kAttrVipPoints, c.points);
        EXPECT_EQ(use(kManners), "screen UsedItemInBatches") << c.name;
        EXPECT_EQ(batch.most(), c.most) << c.name;
    }
    batch.use(kManners, 3);
    EXPECT_EQ(server.sent(), sentUse(kManners, 3));
}
