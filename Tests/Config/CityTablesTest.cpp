/*
 * Checks how the tables for buildings, effects, research, prices and global values are read from
 * XML and asked. Each test loads a small document into a table and compares what the getters
 * return, with emphasis on incomplete records, repeated rows and values out of range. Effect and
 * skill texts also need language texts, which the fixture writes first. Missing entries mostly
 * give null, 0 or -1 instead of failing.
 */
#include "Config/Buff.h"
#include "Config/Building.h"
#include "Config/City.h"
#include "Config/Global.h"
#include "Config/Research.h"
#include "Config/Text.h"
#include "Tests/Config/ConfigTest.h"

namespace {
class CityTables : public ConfigTest {
protected:
    // The language list must be in place along with the text file before the manager reads, and
    // calling this again replaces the file with the new texts.
    static void write(const std::string& texts) // in English
    {
        memoryFiles()[CLanguageConfig::file] = "<r><l key='1' flag='en'/></r>";
        memoryFiles()["resource/local/text/text_en.xml"] = "<r><g>" + texts + "</g></r>";
        TextConfigManager::singleton().initFromFile(TextConfigManager::Main, kEnglish);
    }
};
using Ints = std::vector<int>;
} // namespace

TEST_F(CityTables, BuildingFunctions)
{
    const auto& functions = load<CBuildingFunctionConfig>(
        "<r><resource><item build_Type='52' item='7'><info harvest_num='3600' "
        "speed_up='5'/></item></resource>"
        "<hometown><item><info top_function='7'/><info top_function='8,9'/></item></hometown>"
        "<wall><item><info top_function='7'/><info top_function='8'/></item></wall>"
        "<walk><item><info soldier_name='a' soldier_lv='1'/><info soldier_attribute='2.5'/></item></walk>"
        "<dock><item><info trade_interest='30,1500,2550;1,2'/></item></dock><car/></r>");
    // The table gives the harvest per hour: 3600 / 3600 = 1.
    EXPECT_EQ(functions.getResourctFunction(52, 1)->harvest_num, 1); // a second
    // A single number is no pair, so speed_up stays at 0.
    EXPECT_EQ(functions.getResourctFunction(52, 1)->speed_up.second, 0);
    EXPECT_EQ(functions.getResourctFunction(52, 1)->item, 7);
    // Levels are counted from 1 by their place in the item. Here a level also includes the
    // functions of those before it, whereas the wall lists just its own.
    EXPECT_EQ(functions.getHomeTownFunction(1, 2)->top_function, (Ints{7, 8, 9}));
    EXPECT_EQ(functions.getWallFunction(2, 2)->top_function, Ints{8});
    EXPECT_EQ(functions.getSoldierFunction(28, 2)->soldier_name, "a"); // as before
    // The name carries over from level 1, but the soldier level does not and falls back to 0.
    EXPECT_EQ(functions.getSoldierFunction(28, 2)->soldier_lv, 0);
    // An entry needs three numbers, so 1,2 is dropped. The rate 2550 is divided by 100 and cut to
    // 25.
    ASSERT_EQ(functions.getBankFunction(10, 1)->trade_interest.size(), 1u);
    EXPECT_EQ(functions.getBankFunction(10, 1)->trade_interest[0].secondRate, 25);
    for (int level : {-1, 0, 3})
        EXPECT_FALSE(functions.getWallFunction(2, level)) << level;
    EXPECT_FALSE(functions.getWallFunction(3, 1)); // another kind of building
    EXPECT_FALSE(functions.getSoldierFunction(31, 1));
}

TEST_F(CityTables, WhatBuildingsNeed)
{
    const auto& levels =
        load<CBuildingLevelUpConfig>("<r><item build_Type='3' could_remove='1'><l "
                                     "requirement_build_level='1,5;1,7;2' requirement_worker='2'/>"
                                     "<l requirement_worker='1'/></item></r>");
    EXPECT_TRUE(levels.isTopBuildLevel(3, 2));
    EXPECT_FALSE(levels.isTopBuildLevel(3, 1));
    // A building that the table does not know counts as being at its top, so no further level is
    // offered for it.
    EXPECT_TRUE(levels.isTopBuildLevel(4, 1));
    EXPECT_TRUE(levels.isBuildingCanRemove(3));
    // The flag is true for 1 alone; a 2 reads as false.
    EXPECT_FALSE(levels.getBuildInfo(3, 1)->requirement_worker);
    EXPECT_TRUE(levels.getBuildInfo(3, 2)->requirement_worker);
    // Building 1 is required twice, with 5 and 7, and the first entry counts. A null level asks
    // for nothing and gives 0.
    EXPECT_EQ(CBuildingLevelUpConfig::getBuildRequirelvlFromInfo(levels.getBuildInfo(3, 1), 1), 5);
    EXPECT_EQ(CBuildingLevelUpConfig::getBuildRequirelvlFromInfo(nullptr, 1), 0);

    const auto& areas = load<CBuildingAreaConfig>(
        "<r><empty_area><a index='7' allow_build='1,2' if_move='1'/></empty_area>"
        "<open_area><a areaIndex='2' area_id='7,8'/><a areaIndex='5' area_id='8'/></open_area></r>");
    EXPECT_EQ(*areas.getBuildVec(7), (Ints{1, 2}));
    EXPECT_TRUE(areas.isCanMove(7));
    // Area 8 is listed under 2 and 5; the later entry wins.
    EXPECT_EQ(areas.getOpenIndex(8), 5);
    EXPECT_EQ(areas.getOpenIndex(9), -1);
}

TEST_F(CityTables, EffectTexts)
{
    write("<t Id='buff_value_minute' t='{1} min'/><t Id='buff_value_text' t=' {1}'/>"
          "<t Id='buff_value_text_add' t=' +{1}'/><t Id='Effect_3_1_0_5_2' t='Attack'/>");
    // With Vtype 1 the value is in hundredths of a percent, so 1550 is cut to 15. Type 110 gives
    // seconds: 150 / 60 is cut to 2 minutes. A negative value shows nothing.
    const struct {
        const char *attributes, *value;
        bool percentFirst;
    } cases[] = {
        {"ValueShow='1550,3' Vtype='1'", "15%", false},
        {"ValueShow='1550' Vtype='1'", "%15", true},
        {"ValueShow='1550'", "1550", true},
        {"ValueShow='-5'", "", false},
        {"ValueShow='150' Type='110'", "2 min", false},
    };
    for (const auto& c : cases) {
        memoryFiles()[CBuffEffect::file] =
            std::string("<r><List ") + c.attributes + " EffectID='1'/><x/></r>";
        EXPECT_EQ(CBuffEffect().rows.size(), 0u); // a table is filled when it is first asked for
        CBuffEffect table;
        table.loadData();
        EXPECT_EQ(table.getBuffEffectData(1)->getValueString(c.percentFirst), c.value) << c.attributes;
        // The second element has no effect number and must not become a row.
        EXPECT_EQ(table.rows.size(), 1u);
    }
    // The exact form keeps the fraction that the other one cuts: 750 / 100 is 7.5, while 1000
    // gives 10 without decimals.
    const std::pair<Buff_Effect_Data, const char*> exact[] = {
        {{{.ValueShow = 750, .Vtype = 1}}, "7.5%"},
        {{{.ValueShow = 1000, .Vtype = 1}}, "10%"},
        {{{.ValueShow = 7}}, "7"},
        {{{.ValueShow = 150, .Type = 110}}, "2 min"},
        {{{.Vtype = 1}}, ""}};
    for (const auto& [effect, value] : exact)
        EXPECT_EQ(effect.getExactValueString(), value);
    // The text key is built from the numbers of the effect: 3 for Type, 1 for Target, a 0, then
    // the limit as 5 and 2.
    const Buff_Effect_Data attack{{.ValueShow = 7, .Type = 3, .Target = 1, .Limit = {{{5, 2}}}}};
    EXPECT_EQ(attack.getNameAndValueString(), "Attack +7");

    const auto& effects =
        load<CBuffEffect>("<r><List EffectID='1' Type='3' ValueShow='5' Value='5,6' Limit='5,2;7,1'/>"
                          "<List EffectID='1' Limit='4,1;7,2' Value='8'/></r>");
    // Rows with the same number are merged in part: Type survives and the limits are joined,
    // sorted by key, with the later 2 for key 7. ValueShow and Value are taken from the later row,
    // even where it leaves them out.
    EXPECT_EQ(effects.getBuffEffectData(1)->getNameTid(), "Effect_3_0_0_4_1_5_2_7_2"); // both together
    EXPECT_EQ(effects.getBuffEffectData(1)->ValueShow, 0);
    EXPECT_EQ(effects.getBuffEffectData(1)->Value, Ints{8});

    IntMap one, other;
    one.set(1, 2);
    EXPECT_FALSE(CBuffEffect::bEffectLimit(one, other));
    other.set(1, 3);
    EXPECT_TRUE(CBuffEffect::bEffectLimit(one, other));
    // A value of 0 counts like a missing key, so it gives false just as the empty map does.
    other.set(1, 0);
    EXPECT_FALSE(CBuffEffect::bEffectLimit(one, other));
}

TEST_F(CityTables, Research)
{
    const auto& research = load<ScienceConfig>(
        "<r><ScienceType Return='50' Type='2'><ScienceID ID='1' Tid='b' Position='3,2'><List Lv='1' "
        "Previous='4,1;5'/><List/></ScienceID></ScienceType><ScienceType Type='1'><ScienceID ID='1' Tid='a' "
        "Position='3,2,4'/></ScienceType><ScienceType Type='7'><ScienceID ID='9'/></ScienceType></r>");
    // Number 1 stands under two types, and the lower type is found first although it comes later
    // in the document.
    EXPECT_EQ(research.getScienceInfoByScienceId(1)->Tid, "a");
    EXPECT_EQ(research.getScienceInfoByScienceId(1)->Position.columns, 4);
    // Return stands at the first type in the document and holds for the other type as well.
    EXPECT_EQ(research.getScienceInfoByScienceId(1)->Return, 50);
    // Types are counted from 0 here, so this is Type 2. Its position has two numbers instead of
    // three and is not taken over.
    EXPECT_EQ(research.getScienceInfo(1, 1)->Position.row, 0);
    // The 5 has no level with it and is dropped; likewise the List without Lv adds no level.
    EXPECT_EQ(research.getScienceLvInfo(1, 1, 1)->Previous.size(), 1u);
    EXPECT_EQ(research.getScienceInfo(1, 1)->levels.size(), 1u);
    // Type 7 is outside the range of known types, so neither it nor its research can be found.
    EXPECT_FALSE(research.getScienceInfoByScienceId(9));
    EXPECT_FALSE(research.getScience(6));
    EXPECT_FALSE(
        load<ScienceConfig>("<r><ScienceType Type='1'><ScienceID ID='1'/></ScienceType></r>")
            .getScienceInfoByScienceId(1)); // the first type must say what a cancelled research returns

    write("<t Id='ui_show_1' t='[{1}]'/><t Id='ui_show_2' t='[{1}-{2}]'/><t Id='up' t='{1} {2}'/>");
    const SkillLvCfg skill{.infoTid = "up", .upTid = "up", .values = {"1", "2"}, .nextValues = {"3"}};
    // A value with a successor is shown as a range, one without as itself: the second has no next
    // value.
    EXPECT_EQ(skill.getUpInfoText(), "[1-3] [2]");
    EXPECT_EQ(skill.getInfoText(), "[1] [2]");
}

TEST_F(CityTables, PricesFollowACurve)
{
    const auto& prices =
        load<CValueCountConfig>("<r><record type='3' interval='0,100,1000' value='0,10,50,60'/><record "
                                "type='4' interval='5' value='5'/>"
                                "<record type='5' interval='0,100' value='10,10'/><record type='6'/>"
                                "<record type='7' interval='0,1' value='0,1'/></r>");
    // Costs are interpolated between the points and rounded up: 101 lies 1/900 of the way from 10
    // to 50, about 10.04, so 11. Beyond the last point the last slope goes on: 50 + 1000 * 40 /
    // 900 is about 94.4, so 95. One point makes no line and costs 0.
    const struct {
        unsigned type;
        int64_t amount, cost;
    } cases[] = {{3, 50, 5}, {3, 100, 10}, {3, 101, 11}, {3, 2000, 95}, {3, 0, 0},
                 {3, -1, 0}, {4, 9, 0},    {5, 500, 10}, {7, 5, 0}, // an incomplete row ends the reading
                 {9, 5, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(prices.costImpl(c.type, c.amount), c.cost) << c.type << ' ' << c.amount;
}

TEST_F(CityTables, WishesAndSmallTables)
{
    const auto& wishes = load<CWishingPoolConfig>(
        "<r><Base/><Resource><Level lv='2'><List num='1' data='3,10'/><List num='2' "
        "data='3,20'/></Level></Resource>"
        "<Gold><List buy_num='1' need_gold='5'/><List buy_num='2' need_gold='9'/></Gold></r>");
    // Past the last row, the last price goes on.
    EXPECT_EQ(wishes.getConfigWishingPoolGold(7)->need_gold, 9);
    // The number of wishes is held within the rows, so 0 reads the first and 9 the last. An
    // unknown type or level gives 0.
    EXPECT_EQ(wishes.getResourceByWishTimesAndType(2, 0, 3), 10);
    EXPECT_EQ(wishes.getResourceByWishTimesAndType(2, 9, 3), 20);
    EXPECT_EQ(wishes.getResourceByWishTimesAndType(2, 1, 4), 0);
    EXPECT_EQ(wishes.getResourceByWishTimesAndType(3, 1, 3), 0);

    const auto& bonuses = load<CCityPlusConfig>(
        "<r><b PlusType='1' ItemId='1,2' ShopId='5'/><b PlusType='1' ItemId='1,2' ShopId='5,6'/></r>");
    // Items and shop numbers are paired by place, so the second item gets 6. The first row has two
    // items but one shop number and therefore yields no pairs.
    EXPECT_EQ(bonuses.getCityPlusData(1)->items.at(1), std::pair(2, 6));
    EXPECT_TRUE(bonuses.getAllConfig()[0].items.empty());

    const auto& wall =
        load<CCityHpConfig>("<r><list BurnTime='600' OutfireGold='1,50'/><list ReplyTime='5'/></r>");
    EXPECT_EQ(wall.getCityHpCfgInfo()->BurnTime, 600);
    // The price is the second number of the pair.
    EXPECT_EQ(wall.getCityHpCfgInfo()->getOutFireGold(), 50);

    // An empty document stands for a file that cannot be read; the table reports its path.
    load<WarDamageRecoupConfig>("");
    EXPECT_EQ(s_told, "loadConfig: cannot read xml: resource/xml/army_loss.xml");
}

TEST_F(CityTables, GlobalValuesKeepTheirDefaults)
{
    const auto& global = load<CGlobalConfig>(
        "<r><a Build_FreeTime='1' MovePower='1,5;2'/><b "
        "Build_FreeTime='2'/><Chat><Global/></Chat><CamelShop/>"
        "<Overlord PlayerRally='3'/><Judgment Min='9000' Max='11000'/><BlackBlock Pos='10,20,5,8;1,2'/>"
        "<Leader_parameter/><ShareCd><x share_union_cd='1'/><y share_kingdom_cd='2'/></ShareCd>"
        "<prison tax='4'><b minLevel='1' maxLevel='9' att='5'/></prison></r>");
    // Both elements set this value, and the later one wins.
    EXPECT_EQ(global.getBuildingFreeTimeWithoutEffect(), 2);
    EXPECT_EQ(global.getVigourCost(1), 5);
    EXPECT_EQ(global.getVigourCost(2), 0);
    EXPECT_EQ(global.Chat.Global.max_store_count, 0); // the element is there
    EXPECT_EQ(global.Chat.Contact.max_count, 50);
    // An element that is present but lacks the attribute sets it to 0, whereas a missing element
    // keeps the default, which is 1 here. Leader_parameter differs: it keeps its 200 although its
    // element is empty.
    EXPECT_EQ(global.CamelShop.RefreshMaxTimes, 0);
    EXPECT_EQ(global.ServerMigrate.ClientItemid_1, 417);
    EXPECT_EQ(global.Leader_parameter.SkillID, 200);
    EXPECT_EQ(global.getBuildupWaveLimitCount(3), 3);
    // A rally without a configured limit gets the largest int, so comparisons against it need no
    // special case.
    EXPECT_EQ(global.getBuildupWaveLimitCount(1), 2147483647);
    EXPECT_EQ(global.ShareCd.share_kingdom_cd, 2);
    // The upper level belongs to the range; 10 lies beyond it and gives 0.
    EXPECT_EQ(global.getPrisonAtkBound(9), 5);
    EXPECT_EQ(global.getPrisonAtkBound(10), 0);
    int low, high;
    global.getJudgmentRange(15000, low, high);
    // Min and Max are parts of 10000: 15000 * 0.9 = 13500 and 15000 * 1.1 = 16500.
    EXPECT_EQ(std::pair(low, high), std::pair(13500, 16500));
    ASSERT_EQ(global.BlackBlock.size(), 1u);
    // The corners 10,20 and 5,8 come in any order and are sorted per axis. The record 1,2 is too
    // short and is left out.
    EXPECT_EQ(global.BlackBlock[0].minX, 5);
    EXPECT_EQ(global.BlackBlock[0].maxY, 20);
    EXPECT_EQ(load<CGlobalConfig>("").CamelShop.RefreshMaxTimes, 1);
    // With one limit missing, no range is formed and both results are set to 0.
    load<CGlobalConfig>("<r><Judgment Min='9000'/></r>").getJudgmentRange(15000, low, high);
    EXPECT_EQ(std::pair(low, high), std::pair(0, 0));
}
