/*
 * Feeds short XML texts to the client's global table and checks what its fields and getters then
 * hold. Each test writes its texts, loads the table through ConfigTest and compares, so that the
 * rules for short lists, repeated ids, absent elements and unknown keys are fixed by example.
 * These rules differ from column to column. An element that is there but lacks an attribute is
 * tested apart from one that is absent, since the defaults can differ.
 */
#include "Config/Client.h"
#include "Config/Text.h"
#include "Tests/Config/ConfigTest.h"

namespace {
class ClientGlobal : public ConfigTest {};
using Table = CClientGlobalConfig;
} // namespace

TEST_F(ClientGlobal, MainCity)
{
    const auto& client =
        load<Table>("<r><mainui><info fly_resource_num_min='4' effect='1,2,30;3,4,100' bg_effect='1,2,3,4;5' "
                    "recommended_task_tip_time='5,60;7;10,120'/></mainui><EnableFreeMarch enable='2'/>"
                    "<RedTidStyle r='200'/><UseItem/></r>");
    EXPECT_EQ(client.mainui.fly_resource_num_min, 4);
    EXPECT_EQ(client.mainui.for_city_max, 0); // the element is there
    // The 7 in the middle has no partner and is dropped, which leaves two pairs.
    EXPECT_EQ(client.mainui.recommended_task_tip_time.size(), 2u);
    // Keyed by the third number of a group, 30 in '1,2,30', with the second as its value.
    EXPECT_EQ(client.effect.at(30).value, 2);
    EXPECT_TRUE(client.getNowEffect());
    EXPECT_EQ(client.bg_effect[0].chance, 4);
    // Here a short group is kept: '5' makes a second entry, whose effectId reads as 0.
    EXPECT_EQ(client.bg_effect[1].effectId, 0);
    // On by default, but a 2 in the file does not count as on.
    EXPECT_FALSE(client.EnableFreeMarch);
    EXPECT_EQ(client.RedTidStyle, (Color{200, 0, 0, 0}));
    // An empty element leaves max at 1, whereas for_city_max above falls to 0.
    EXPECT_EQ(client.UseItem.max, 1);

    // Loading again ends the singletons, so `client` must not be used from here on.
    const auto& defaults = load<Table>("<r/>");
    EXPECT_EQ(defaults.mainui.for_city_max, 10);
    EXPECT_TRUE(defaults.EnableFreeMarch);
    EXPECT_FALSE(defaults.getNowEffect());
    EXPECT_EQ(defaults.getFlyAnimation()->scale_bigger, 1.5f);
    EXPECT_EQ(defaults.ProvinceMap.otherclr, (Color{255, 0, 0, 255}));
    EXPECT_EQ(defaults.getQualityInfo(3)->image, "");
}

TEST_F(ClientGlobal, Pictures)
{
    // Side files go in before load(), which builds the table. ID 1 stands both inside Race and
    // beside it, and the two must stay apart: 'r' for the race, 'a' for the icon.
    memoryFiles()[Table::iconFile] =
        "<r><Race><List ID='1' tid='r'/></Race><List ID='1' tid='a'/><List ID='2'/></r>";
    memoryFiles()[Table::messageFile] = "<r><m id='3' title='t'/></r>";
    const auto& client = load<Table>(
        "<r><Quality ImagePath='p/'><Quality id='1' image='a' nameTextColor='0xFF8000'/><Quality "
        "id='x'/></Quality>"
        "<DragonShopItemDiscount><Quality id='1' image='a' effid='3'/><Quality id='1' image='b' effid='4'/>"
        "</DragonShopItemDiscount><ChipQuality ImagePath='c/'><Quality id='1' image='a'/><Quality id='1' "
        "image='b'/>"
        "</ChipQuality><language_text><item key='7'/><item key='0' csb_path='z'/></language_text>"
        "<Ranking><Ranking rank='1' image='a'/><Ranking rank='2' image='b'/></Ranking>"
        "<ShowSpecPoptipsItem itemIds='5,6'/></r>");
    EXPECT_EQ(client.getQualityInfo(1)->image, "p/a");
    EXPECT_EQ(client.getQualityInfo(1)->nameTextColor, (Color{255, 128, 0, 255}));
    // Id 9 has no row and gets that of id 1, by the same pointer.
    EXPECT_EQ(client.getQualityInfo(9), client.getQualityInfo(1));
    // Of two rows with one id the first counts here, 'a' with 3; among the chip qualities below it
    // is the last, 'b'.
    EXPECT_EQ(client.getDragonShopDiscountImage(1), "a");
    EXPECT_EQ(client.getDragonShopDiscountEffect(1), 3);
    EXPECT_EQ(client.getDragonShopDiscountEffect(2), 0);
    std::string picture = "as before";
    EXPECT_FALSE(client.getChipQualityPic(2, picture));
    EXPECT_EQ(picture, "as before");
    EXPECT_TRUE(client.getChipQualityPic(1, picture));
    EXPECT_EQ(picture, "c/b");
    // Item 7 has no path of its own, so that of key 0 is used.
    EXPECT_EQ(client.getRechargeTextCsbPath(7), "z");
    EXPECT_EQ(client.getRankBackgroundImage(9), "b");
    EXPECT_TRUE(client.isShowSpecPoptipsItem(6));
    EXPECT_EQ(client.getUICommonIcon(2)->tid, "");
    EXPECT_EQ(client.getRaceInfo(1)->tid, "r");
    EXPECT_EQ(client.getUICommonIconTextInfo(1)->text, "a");
    EXPECT_EQ(client.getUICommonIconTextInfo(5)->text, "null UICommonIconTextInfo");
    EXPECT_EQ(client.getMessageConfig(3)->title, "t");
}

TEST_F(ClientGlobal, LordAndMarches)
{
    const auto& client = load<Table>(
        "<r><LordEquipbox><a id='1' box='1,2'/><b id='2'/><c id='3' box='1'/></LordEquipbox>"
        "<FBShareGetHero heroIDToIndex='1001,3,9;1002'/><KingBattleChatItem id='7,8'/>"
        "<BuildingLvUpItem item='10102,3,68;10103'/><TowerDefenseAnimation auto='1,2'/>"
        "<MarchFormation><List id='1'><l count='50'/><l count='200'/><l count='100' lineCsb='x'/></List>"
        "<Buildup><b num='3'/></Buildup><Other/></MarchFormation>"
        "<MoveNpcAction1><a main_city_parent_name='n1,n2' build_limit='0,5,6'/><b "
        "csb_path='no'/></MoveNpcAction1>"
        "<MoveCloudAction><c offsetX='1' offsetY='1,2'/></MoveCloudAction><SoldierAttrValue "
        "attr_1='5,1,7'/></r>");
    EXPECT_TRUE(client.getLordEquipSuitBox(1));
    EXPECT_FALSE(client.getLordEquipSuitBox(3)); // behind an incomplete row
    std::string text;
    EXPECT_TRUE(client.getNewHeroToIndex(1001, text));
    EXPECT_EQ(text, "3");
    EXPECT_EQ(client.getKingBattleChatItem(2).id, 8);
    // Positions count from 1: 0 and 3 lie outside the two entries and give an empty one.
    EXPECT_EQ(client.getKingBattleChatItem(0).value, 0);
    EXPECT_EQ(client.getKingBattleChatItem(3).id, 0);
    std::vector<int> kinds;
    EXPECT_TRUE(client.isFindBuildingLvUpItem(10102, kinds));
    EXPECT_EQ(kinds, (std::vector{3, 68}));
    EXPECT_FALSE(client.isFindBuildingLvUpItem(10103, kinds));
    // What the call before had found is cleared even when this one finds nothing.
    EXPECT_TRUE(kinds.empty());
    EXPECT_EQ(client.getHangUpAutoFightEffectID().size(), 2u);
    // The row with the highest count not above 150 is taken, 100, though 200 stands before it in
    // the file. 20 lies below the lowest count, 50, and finds none.
    EXPECT_EQ(client.getMarchLineCsbMeta(4, 150)->lineCsb, "x");
    EXPECT_FALSE(client.getMarchLineCsbMeta(4, 20));
    EXPECT_FALSE(client.getMarchLineCsbMeta(3, 150));
    EXPECT_EQ(client.getBuildupMarchStyleMeta().at(0).num, 3);
    // Names and limits pair by position: n1 has 0 and is left out, n2 has 5, and the 6 has no
    // name.
    EXPECT_EQ(client.npcBuildings, (std::map<std::string, int>{{"n2", 5}}));
    // Comes from the first element, so the path in the second one does not show.
    EXPECT_EQ(client.MoveNpcAction1.csb_path, "");
    // One number is too few for a point and leaves even x at 0.
    EXPECT_EQ(client.MoveCloudAction.at(0).offsetX.x, 0);
    EXPECT_EQ(client.MoveCloudAction.at(0).offsetY.y, 2);
    EXPECT_TRUE(client.SoldierAttrValue[1].flag);
}
