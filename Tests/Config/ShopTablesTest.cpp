/*
 * Each test feeds short XML texts to the config classes through load and compares what their
 * lookups return with values worked out by hand. The texts leave out attributes, repeat ids or cut
 * lists short, so that defaults and fallbacks show as well as plain reading. Where a class draws
 * on a second file, that text goes into memoryFiles() before the load. The server time and the
 * showMissingText hook are shared state: a test sets them before the calls that depend on them.
 */
#include "Base/SSTimer.h"
#include "Config/Activity.h"
#include "Config/Dominion.h"
#include "Config/Hero.h"
#include "Config/Item.h"
#include "Config/League.h"
#include "Config/Mail.h"
#include "Config/Quest.h"
#include "Config/Shop.h"
#include "Config/Soul.h"
#include "Config/Text.h"
#include "Tests/Config/ConfigTest.h"

namespace {
class ShopTables : public ConfigTest {
protected:
    // Time-dependent lookups are tested by moving the timer singleton to a chosen second, so the
    // results don't hang on the real clock.
    static void setServerTime(int64_t seconds) { SSTimer::singleton().initServerTime(seconds); }
};
} // namespace

TEST_F(ShopTables, Items)
{
    // Of SellPrice '3,10;4,5' the value kept is 10, the second number of the first group. Quality
    // 1 has an ItemQua row and so a background; quality 2 has none and gets an empty path.
    const auto& items = load<ItemConfig>(
        "<r ImagePath='p/'><ItemQua Quality='1' ImageBg='bg'/><List Id='1' Quality='1' SellPrice='3,10;4,5'/>"
        "<List Id='2' Quality='2' Type='7' Value='5' IconFile='i'/><List Id='3' Quality='5' Type='7' "
        "Value='6'/></r>");
    EXPECT_EQ(items.getItemInofByID(1)->qualityBg, "p/bg");
    // Without an IconFile the image path prefix is left standing alone.
    EXPECT_EQ(items.getItemInofByID(1)->IconFile, "p/");
    EXPECT_EQ(items.getItemInofByID(1)->sellValue, 10);
    EXPECT_EQ(items.getItemInofByID(2)->qualityBg, "");
    // The number is matched against Value in the items of Type 7: 5 finds item 2, whose Quality 2
    // picks the picture. Item 3 has Quality 5 and gets picture 0, while 7 matches no item and gets
    // picture 1.
    EXPECT_EQ(items.getSoulQuality(5, true), "pmrt_new/ui3/hero/hero_soul_quality2.png");
    EXPECT_EQ(items.getSoulQuality(6, false), "pmrt_new/ui3/common/common_item_quality0.png");
    EXPECT_EQ(items.getSoulQuality(7, false), "pmrt_new/ui3/common/common_item_quality1.png");
    std::string picture = "as before";
    // The output string is left untouched when there is no picture for the piece, so the caller's
    // earlier value survives.
    ItemConfig::getPieceQuality(5, picture);
    EXPECT_EQ(picture, "as before");
    load<ItemConfig>("");
    EXPECT_EQ(s_told, "loadItemConfig: cannot read xml: resource/xml/item.xml");

    // A group needs all three numbers, so '2,7' is dropped. The count is above the 32-bit range
    // and must be kept in 64 bits.
    const auto& boxes = load<BoxConfig>("<r><List Id='1' Fixed='1,100,5000000000;2,7'/></r>");
    ASSERT_EQ(boxes.getBoxInfoByID(1)->Fixed.size(), 1u);
    EXPECT_EQ(boxes.getBoxInfoByID(1)->Fixed[0].count, 5'000'000'000);
    // A drop row without a Type counts as type 2, not 0.
    EXPECT_EQ(
        load<CClientDropConfig>("<r><Random DropID='1'><List/></Random></r>")
            .getDropBoxInfo(1)
            ->items[0]
            .Type,
        2);
    EXPECT_EQ(
        load<CItemShopConfig>("<r><List ID='1' Price='3'/></r>").getItemShopCfgInfoByID(1)->priceType, 0);
}

TEST_F(ShopTables, PacksAndPrices)
{
    // A missing Android attribute means yes, and '0' also takes the pack out of the shop. Month is
    // set by an attribute that is present but empty.
    const auto& packs = load<CGiftPackConfig>("<r><p Type='12' Page='3,7'/><p Type='13' Page='3' "
                                              "Android='0'/><p Type='14' Page='4' Month=''/></r>");
    EXPECT_TRUE(packs.getInfo(12)->Android && packs.getInfo(12)->Shop);
    EXPECT_FALSE(packs.getInfo(13)->Shop);
    EXPECT_TRUE(packs.getInfo(14)->Month);
    std::vector<unsigned> ids{1};
    // The list is replaced, not added to: the 1 put in beforehand is gone. Pack 13 is on page 3
    // too, but is left out because it isn't in the shop; isInPackagePage ignores that.
    EXPECT_TRUE(packs.getPackagesIDByPageID(3, ids));
    EXPECT_EQ(ids, std::vector<unsigned>{12});
    EXPECT_TRUE(packs.isInPackagePage(13, 3));
    // A page without packs returns false and still empties the list.
    EXPECT_FALSE(packs.getPackagesIDByPageID(0, ids));
    EXPECT_TRUE(ids.empty());
    // The percentage is what remains of the old price: 4.99 / 0.50 = 9.98, given as the whole
    // number 10.
    EXPECT_EQ(CGiftPackConfig::getOriginPrice(4.99f, 50), 10);
    EXPECT_EQ(CGiftPackConfig::getOriginPrice(4.99f, 100), 5);
    EXPECT_EQ(CGiftPackConfig::getPrice("1,299.00"), 1299);
    EXPECT_EQ(
        CGiftPackConfig::getPriceString("", "4.99") + CGiftPackConfig::getPriceString("$", "4"), "4.99$ 4");
}

TEST_F(ShopTables, SalePeriodsRepeat)
{
    // Gift 7 stands in both packs and gift 5 comes after it, which is what the lookups by gift id
    // below depend on.
    const auto& packs = load<CPackageShopConfig>(
        "<r><p Type='1' duration='2' interval='5' start_time='20200105'><g id='7' reward='300,200,5;3,9' "
        "client_reward='1,2,3'/><g id='5' client_reward='1,9,3' item_id='4'/></p><p Type='2'><g id='7' "
        "base='3'/></p></r>");
    // Midnight UTC of 5 January 2020 plus five hours: a sale day begins at 05:00 UTC.
    const int64_t start = 1578182400 + 5 * 3600;
    EXPECT_EQ(packs.getInfo(1)->startTime, start);
    const struct {
        int day;
        int64_t left;
    } cases[] = {{-1, 0}, {1, 86400}, {3, -86400}, {7, 172800}};
    for (const auto& c : cases) {
        setServerTime(start + c.day * 86400);
        EXPECT_EQ(packs.getActiveRemainTime(1), c.left) << c.day;
        // Pack 2 has no duration, so it has no remaining time on any of these days.
        EXPECT_EQ(packs.getActiveRemainTime(2), 0);
    }
    // The group '3,9' is too short and is skipped. The type 44 is not a number from the file, so
    // loading translates it.
    const auto& rewards = packs.getSmallGiftConfig(1, 7)->rewards;
    ASSERT_EQ(rewards.size(), 1u);
    EXPECT_EQ(rewards[0].rewardType, 44);
    // For a gift id used twice the two lookups differ: the gift data come from the later pack,
    // with base 3, while the pack id is that of the first.
    EXPECT_EQ(packs.getSmallGiftConfigBySmallId(7)->baseGold, 3);
    EXPECT_EQ(packs.getPackageTypeIDBySmallID(7), 1u);
    EXPECT_EQ(packs.getClientItems(1, 0)->at(0).rewardId, 9); // of the lowest gift
    // Pack 2 has a gift but no client_reward, which gives no list at all, not an empty one.
    EXPECT_FALSE(packs.getClientItems(2, 0));
    EXPECT_EQ(packs.getShowItemInfo(1)->items.at(5), 4);
}

TEST_F(ShopTables, EventsAndDates)
{
    const struct {
        // The rows cover the epoch, the day after a leap day in a century year, the last second of
        // a year, a month 13 that runs over into January 2024, and a leap day itself.
        int date[6], seconds;
    } dates[] = {
        {{1970, 1, 1, 0, 0, 0}, 0},
        {{2000, 3, 1, 0, 0, 0}, 951868800},
        {{2016, 12, 31, 23, 59, 59}, 1483228799},
        {{2023, 13, 1, 0, 0, 0}, 1704067200},
        {{2024, 2, 29, 0, 0, 0}, 1709164800},
    };
    for (const auto& [d, seconds] : dates)
        EXPECT_EQ(mkgmtime(d[0], d[1], d[2], d[3], d[4], d[5]), seconds) << d[0];
    EXPECT_TRUE(IsLeapYear(2000) && IsLeapYear(2024) && !IsLeapYear(1900) && !IsLeapYear(2023));

    // In seconds, event 1 runs from 200 to 300 and event 2 starts at 100 with no end. The group
    // takes the earliest start and the latest end, and the missing end doesn't disturb the 300.
    const auto& events = load<CSpecialEventConfig>(
        "<r><List ID='1' GroupID='7' Start_Time='1970-01-01 00:03:20' End_Time='1970-01-01 00:05:00'/>"
        "<List ID='2' GroupID='7' Start_Time='1970-01-01 00:01:40'/></r>");
    int64_t start, end;
    events.getActivityTimeByGroupID(7, start, end);
    EXPECT_EQ(start, 100);
    EXPECT_EQ(end, 300);
    // Both ends are exclusive: at exactly 200 and exactly 300 the event is not active.
    for (const auto& [now, active] : {std::pair(200, false), {201, true}, {299, true}, {300, false}}) {
        setServerTime(now);
        EXPECT_EQ(events.isActionActive(1), active) << now;
    }
    const auto& global = load<SpecialGlobalConfig>(
        "<r><List Type='3' ActivityID='0' WishMultiple='10,2;x;20,3,9'/><List Type='3' ActivityID='5'/></r>");
    // An activity without a row of its own falls back to the row with ActivityID 0 of the same
    // type; type 4 has no such row. In WishMultiple the malformed 'x' is skipped and the other two
    // groups stay.
    EXPECT_EQ(global.getInfoByID(3, 7), global.getInfoByID(3, 0));
    EXPECT_EQ(global.getInfoByID(3, 0)->WishMultiple.size(), 2u);
    EXPECT_FALSE(global.getInfoByID(4, 0));
}

TEST_F(ShopTables, Heroes)
{
    // HeroConfig reads the growth table along with the heroes, so this text must be in place
    // before the load.
    memoryFiles()[HeroConfig::growFile] =
        "<r><LVGrowType ID='1'><List Lv='10' LVUpNeedHome='1' Troops='3' TroopsFive='5'/>"
        "<List Lv='30' LVUpNeedHome='5'/></LVGrowType></r>";
    const auto& heroes = load<HeroConfig>("<r ImagePath='p/'><Hero ID='1' IconSmall='a' arms='1,2'><Star><Lv "
                                          "LV='2' Exp='5'/></Star></Hero><Hero/></r>");
    EXPECT_EQ(heroes.getHeroCfgInfoByID(1)->IconSmall, "p/a");
    EXPECT_EQ(heroes.getHeroCfgInfoByID(1)->maxLevel, 2);
    EXPECT_EQ(heroes.getHeroCfgInfoByID(1)->stars.at(2).Exp, 5);
    // A second argument of 4 takes Troops, and 5 takes TroopsFive.
    EXPECT_EQ(heroes.getLvGrowTroops(1, 4), 3);
    EXPECT_EQ(heroes.getLvGrowTroops(1, 5), 5);
    EXPECT_FALSE(heroes.getHeroLvGrowInfo(0));
    EXPECT_FALSE(heroes.getHeroLvGrowInfo(3));
    // The result is one above the Lv of the last row whose LVUpNeedHome is met: castle 3 passes 1
    // but not 5, so 10 + 1 = 11. Castle 0 meets neither and still gets the first row's 11.
    for (const auto& [castle, level] : {std::pair(0, 11), {3, 11}, {5, 31}, {9, 31}})
        EXPECT_EQ(heroes.getHeroMaxLevelByHomeLevel(castle), level) << castle;

    const auto& skills =
        load<HeroSkillConfig>("<r><Heroskill ID='1'><List LV='1' Power='5'/></Heroskill><Heroskill "
                              "ID='1'><List LV='1'/><List LV='2'/>"
                              "</Heroskill></r>");
    // A repeated skill ID adds its levels to the first entry, 1 + 2 = 3, and a search for level 1
    // finds the earlier one with Power 5.
    EXPECT_EQ(skills.getSkillInfo(1)->levels.size(), 3u);
    EXPECT_EQ(skills.getSkillLvInfo(1, 1)->Power, 5);

    const auto& equipment =
        load<CEquipConfig>("<r><e Id='1' Forging='7,1;7,2'/><e Id='2' Forging='7,1'/></r>");
    // Equipment is listed once for each forging entry that uses the chip, so item 1 appears twice.
    EXPECT_EQ(*equipment.getChipToItems(7), (std::vector{1, 1, 2}));

    memoryFiles()[SoulConfig::evolutionFile] =
        "<r><SoulEvo><list Lv='3' PowerAddition='0.5'/></SoulEvo><SoulStrongthen LuckyLimit='0' "
        "Parameter='2'/></r>";
    const std::string souls =
        "<r><SoulType SoulId='1' Power='100'><List Lv='3'/><List Lv='4'/></SoulType></r>";
    // Levels are counted from 1 in file order, whatever Lv says. The first has 100 * 0.5 = 50; the
    // second has no PowerAddition row and ends up at 0.
    EXPECT_EQ(load<SoulConfig>(souls).getSoulLvInfo(1, 1)->power, 50);
    EXPECT_EQ(SoulConfig::singleton().getSoulLvInfo(1, 2)->power, 0);
    // A LuckyLimit of 0 is replaced by 1000.
    EXPECT_EQ(SoulConfig::singleton().SoulStrongthen.LuckyLimit, 1000);
    EXPECT_TRUE(SoulConfig::singleton().isMaxLv(1, 2) && !SoulConfig::singleton().isMaxLv(1, 1));
    // When the evolution file can't be read, no soul is kept, though the soul text itself is good.
    memoryFiles()[SoulConfig::evolutionFile] = "";
    EXPECT_FALSE(load<SoulConfig>(souls).getSoulConfigInfo(1));
}

TEST_F(ShopTables, QuestTexts)
{
    // The hook writes the values after the text id, which shows both which text was chosen and
    // what was filled in.
    showMissingText = [](const std::string& id, const std::vector<TextValue>& values) {
        std::string text = id;
        for (const auto& value : values)
            text += ' ' + value.text;
        return text;
    };
    // Type 57 adds SubType as a second value; type 39 does too, but shows 277 in place of the
    // progress.
    const struct {
        const char *attributes, *name, *info;
    } cases[] = {
        {"", "n 1,000,000", "i 1,000,000"},
        {"Type='57' SubType='4'", "n 1,000,000 4", "i 1,000,000 4"},
        {"Type='39' SubType='4'", "n 277 4", "i 277 4"},
        {"SkipType='2' SkipValue='1'", "n 1,000,000", "i"}, // no such building
    };
    for (const auto& c : cases) {
        // The same -1 turns ShowFinish on and leaves Recommend off, and a single SkipWeb fills
        // both SkipWebA and SkipWebB.
        const auto& quests = load<QuestConfig>(
            std::string(
                "<r><QuestID ID='1' TidName='n' TidInfo='i' Recommend='-1' ShowFinish='-1' SkipWeb='a' ") +
            c.attributes + "><List Progress='1000000'/></QuestID></r>");
        const auto* quest = quests.getQuestConfigInfo(1);
        EXPECT_EQ(quest->getNameText(1), c.name);
        EXPECT_EQ(quest->getInfoText(1), c.info);
        // Only progress level 1 exists, so the levels on either side give empty texts.
        EXPECT_EQ(quest->getNameText(0) + quest->getNameText(2), "");
        EXPECT_TRUE(quest->ShowFinish && !quest->Recommend && !quest->Visible);
        EXPECT_EQ(quest->SkipWebA + quest->SkipWebB, "aa");
        EXPECT_FALSE(quests.getQuestLvInfo(1, 2));
    }
    // The hook outlives this test, so it is set to return the bare id, as the office names in the
    // tests below expect.
    showMissingText = [](const std::string& id, const std::vector<TextValue>&) { return id; };
}

TEST_F(ShopTables, LeagueRules)
{
    const auto& league =
        load<LeagueConfigManager>("<r><league rename_cost='1,5'/><power><quality id='1' power='48'/></power>"
                                  "<member><item id='1' icon='a'/><item id='2'/></member></r>");
    EXPECT_EQ(league.rename_cost.value, 5);
    // The second argument is a bit mask: 48 is 32 + 16, so 16 is granted and 1 is not. A quality
    // without a row grants nothing.
    EXPECT_TRUE(league.checkPower(1, 16));
    EXPECT_FALSE(league.checkPower(1, 1) || league.checkPower(2, 16));
    // A member without an icon takes over the one from item 1.
    EXPECT_EQ(league.getMemberConfig(2)->icon, "a");
    // A rank is a single bit and its exponent is the number in the text: 8 = 2^3 gives 3. Values
    // that aren't a power of two, negative ones and 64 fall back to 0.
    for (const auto& [rank, tid] : {std::pair(1, 0), {8, 3}, {32, 5}, {6, 0}, {64, 0}, {-1, 0}})
        EXPECT_EQ(league.getLeaguePower2OfficeTid(rank), "guild_leaguer_type_" + std::to_string(tid));

    const auto& techs = load<CLeagueTechConfig>("<r Type_open='4'><t ID='1' Tid='a'><l Lv='0' EffectID='5' "
                                                "Previous='1,2;3'/><l Lv='1'/><l Lv='0'/></t>"
                                                "<t ID='2'/></r>");
    // Unlike member icons, a tech's EffectID isn't carried over from the level before.
    EXPECT_EQ(techs.getTechInfo(1, 1)->EffectID, 0);
    EXPECT_EQ(techs.getTechInfo(1, 0)->next, techs.getTechInfo(1, 1));
    EXPECT_FALSE(techs.getTechInfo(1, 1)->next); // also when the file repeats a level
    EXPECT_EQ(techs.getTechMaxLevel(1), 1);
    // An unknown tech also reports 1 as its highest level.
    EXPECT_EQ(techs.getTechMaxLevel(9), 1);
    EXPECT_EQ(techs.getTimesFreeMax(), 1);
    EXPECT_EQ(techs.getLimitByType(1), 4);
    EXPECT_EQ(techs.getLimitByType(2), 0);
    EXPECT_FALSE(techs.getLeagueDonateData(3));
}

TEST_F(ShopTables, SystemMailArguments)
{
    // Mail arguments carry ids, and these three files supply the names for packs, dominions and
    // places.
    memoryFiles()[CGiftPackConfig::file] = "<r><p Type='1' Tid='pack'/></r>";
    memoryFiles()[CDominionConfig::file] = "<r><d ID='5' Pos='1:1' TID='five'/></r>";
    memoryFiles()[CDominionPlaceConfig::file] =
        "<r><d ID='7'><p PlaceID='8' TID='cook'/></d><d ID='4001'><p PlaceID='2' TID='king'/></d></r>";
    // For types 16 and 17 a part before the name goes in brackets, 'a,b,c' giving '(b)c', and an
    // empty one leaves no brackets. An unknown dominion keeps its slot as an empty string, but an
    // unknown pack or place adds no value. Type 46 looks up its last two numbers, 7 and 8, as
    // dominion and place, and puts 'cook' before the 6.
    const struct {
        const char* name;
        // A pointer to member lets titles and contents share one table and one loop.
        void (CSystemMailConfig::*build)(int, const std::string&, std::vector<std::string>&) const;
        int type;
        const char* arguments;
        std::vector<std::string> values;
    } cases[] = {
        {"pack", &CSystemMailConfig::getTitleArg, 11, "1", {"pack"}},
        {"unknown pack", &CSystemMailConfig::getTitleArg, 11, "2", {}},
        {"two parts", &CSystemMailConfig::getTitleArg, 16, "a,b", {"a", "b"}},
        {"three parts", &CSystemMailConfig::getTitleArg, 16, "a,b,c", {"a", "(b)c"}},
        {"in no league", &CSystemMailConfig::getTitleArg, 16, "a,,c", {"a", "c"}},
        {"dominion with server", &CSystemMailConfig::getTitleArg, 17, "s,5", {"(s)five"}},
        {"unknown dominion", &CSystemMailConfig::getTitleArg, 31, "6", {""}},
        {"nothing sent", &CSystemMailConfig::getTitleArg, 17, "", {}},
        {"plain", &CSystemMailConfig::getTitleArg, 40, "a,b", {"a", "b"}},
        {"an empty one at the end", &CSystemMailConfig::getTitleArg, 40, "a,", {"a", ""}},
        {"too few parts", &CSystemMailConfig::getContentArg, 12, "a,1", {}},
        {"present", &CSystemMailConfig::getContentArg, 12, "a,1,2", {"a", "pack", "package_tid_2"}},
        {"office", &CSystemMailConfig::getContentArg, 33, "8,x,7,8", {"guild_leaguer_type_3", "x", "cook"}},
        {"office without place",
         &CSystemMailConfig::getContentArg,
         34,
         "8,x,7,9",
         {"guild_leaguer_type_3", "x"}},
        {"report",
         &CSystemMailConfig::getContentArg,
         46,
         "0,1,2,3,4,5,6,7,8",
         {"0", "1", "2", "3", "4", "5", "cook", "6"}},
        {"king's officer", &CSystemMailConfig::getContentArg, 200, "2", {"king"}},
    };
    const auto& mails = load<CSystemMailConfig>("");
    for (const auto& c : cases) {
        std::vector<std::string> values;
        (mails.*c.build)(c.type, c.arguments, values);
        EXPECT_EQ(values, c.values) << c.name;
    }
    // An unknown mail id yields a blank entry that can be read, not a null pointer.
    EXPECT_EQ(mails.getSysMailInfo(1)->Title_Tid, "");
}
