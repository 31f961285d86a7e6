/*
 * Loads the tables of models, kingdoms, monsters, harbours, march lines, dominions, lord heads and
 * shots from small XML texts and checks what their getters answer. Where a table needs side files,
 * the test puts them into memoryFiles() first and then calls load(), which ends the old singletons
 * and builds the named table. The texts hold short, repeated and incomplete rows on purpose, since
 * the tables treat these differently: some drop them, some keep the first, some merge the later
 * one into it.
 */
#include "Config/Battle.h"
#include "Config/Buff.h"
#include "Config/Dominion.h"
#include "Config/Lord.h"
#include "Config/Map.h"
#include "Config/Model.h"
#include "Config/Monster.h"
#include "Tests/Config/ConfigTest.h"

namespace {
class MapTables : public ConfigTest {};
} // namespace

TEST_F(MapTables, ModelsCarryFilesOverWithinTheirSection)
{
    // Row 2 names no ImageFile and takes over 'a.png' from row 1, while its Scale is 1 again and
    // not 2. The last row repeats Id 1 with 'later' and does not replace the first.
    const auto& models = load<CModelConfig>(
        "<r><Monster><m Id='1' ModelFile='f' ImageFile='a.png' Scale='2' actIdArray='1,x'/>"
        "<m Id='2' Offset='5' Prisionpos='5,6,7' ModelFile='g'><model type='3' file='three'/><model "
        "type='4'/></m>"
        "<m Id='1' ImageFile='later'/></Monster><Soldier><s Id='1'/></Soldier></r>");
    const auto *first = models.getMonsterInfo(1), *second = models.getMonsterInfo(2);
    EXPECT_EQ(first->ImageFile, "a.png");
    EXPECT_EQ(first->actIdArray, (std::vector{1, 0}));
    EXPECT_EQ(second->ImageFile, "a.png");
    EXPECT_EQ(second->Scale, 1);
    EXPECT_EQ(second->Offset.x, 5);
    EXPECT_EQ(second->Prisionpos.y, 7); // the last number
    EXPECT_EQ(second->getModelByType(3), "three");
    EXPECT_EQ(second->getModelByType(4), "f"); // its own ModelFile does not count beside models
    // A new section starts with nothing carried over.
    EXPECT_EQ(models.getSoldierInfo(1)->ImageFile, "");
    EXPECT_FALSE(models.getHeroInfo(1));
}

TEST_F(MapTables, KingdomsAndTheirNeighbours)
{
    // Kingdoms are neighbours when their places are one step apart: 1 at (3,4) and 2 at (4,4) find
    // each other along x.
    const auto& kingdoms =
        load<MapNeighbourConfig>("<r><world id='1' pos='3,4'/><world id='2' pos='4,4'/><world id='3' "
                                 "pos='4'/><world id='5' pos='0,9'/></r>");
    EXPECT_EQ(kingdoms.getInfo(1)->nextX, 2);
    EXPECT_EQ(kingdoms.getInfo(2)->prevX, 1);
    // No neighbour reads as 0, and the sum asks for both directions along y at once.
    EXPECT_EQ(kingdoms.getInfo(2)->prevY + kingdoms.getInfo(2)->nextY, 0);
    EXPECT_EQ(kingdoms.getInfo(5)->prevX, 0);
    // A place of one number drops the whole row.
    EXPECT_FALSE(kingdoms.getInfo(3));
}

TEST_F(MapTables, MonstersNeedAllTheirNumbers)
{
    // Leaves out lv and hit_effect, which the rows add themselves. Monster 1 gets no hit_effect
    // and is dropped, yet its lv of 9 still sets maxMonsterLv.
    const std::string numbers = "area='1' drop_id='1' battle_time='1' model='1' drop_item_first='1' ";
    const auto& monsters = load<CMonsterConfig>(
        "<root><monster id='1' lv='9' " + numbers +
        "/><monster id='2' lv='3' hit_effect='1' drop_item='1,2,x' " + numbers +
        "/><monster id='2' lv='4' hit_effect='1' " + numbers + "/><monster id='3' lv='5' hit_effect='1' " +
        numbers + "/></root>");
    EXPECT_FALSE(monsters.getMonsterConfigInfo(1));
    EXPECT_EQ(monsters.maxMonsterLv, 9);
    EXPECT_EQ(monsters.getMonsterConfigInfo(2)->drop_item, (std::vector{1, 2, 0}));
    EXPECT_EQ(monsters.getMonsterConfigInfo(2)->lv, 3); // the first stays
    EXPECT_TRUE(monsters.getMonsterConfigInfo(3));
    EXPECT_TRUE(load<CMonsterConfig>("<other><monster id='1'/></other>").rows.empty());
}

TEST_F(MapTables, HarboursShortenLongWays)
{
    auto& harbors =
        load<CHarborConfig>("<r PassRange='100'><h ID='1' Pos='10:10'/><h ID='2' Pos='300:10'/></r>");
    EXPECT_EQ(harbors.getNearestHarbor(10, 10, 0), (Vec2{10, 10}));
    // With 100 as third argument the harbour on the spot itself is passed over for the one 290
    // away.
    EXPECT_EQ(harbors.getNearestHarbor(10, 10, 100), (Vec2{300, 10}));
    EXPECT_EQ(harbors.getNearestHarbor(20000, 10, 0), Vec2{});
    // Starts as 5 to show that the call sets it to 0.
    int unused = 5;
    // 10 to the harbour, 290 across, and 10,000 / (10 + 100) for the passage
    EXPECT_EQ(harbors.getExpeditionDistance(10, 20, 300, 10, unused), 390);
    EXPECT_EQ(unused, 0);
    EXPECT_EQ(load<CHarborConfig>("").getExpeditionDistance(1, 2, 3, 4, unused), 0);
}

TEST_F(MapTables, ClientMap)
{
    const auto& map = load<CClientMapConfig>(
        "<r zoom='2.0,1.5'><march_line><l type='1' colour='FF8000'/><l type='2'/></march_line>"
        "<march_buff><l type='1' colour='FF8000'/></march_buff><march_model><m type='2' "
        "model='7'/></march_model></r>");
    EXPECT_EQ(map.getMarchLineColorInfo(1)->colour, (Color{255, 128, 0}));
    EXPECT_EQ(map.getMarchLineColorInfo(2)->colour, (Color{0, 0, 0}));
    // The same text FF8000 reads here with green and blue exchanged.
    EXPECT_EQ(map.getMarchStatInfo(1)->colour, (Color{255, 0, 128}));
    EXPECT_EQ(map.zoom[1], 1.5f);
    // The file gives two steps only, and the third keeps its default.
    EXPECT_EQ(map.zoom[2], 0.8f);
    // Takes the kind of a march, not the type of a row: 104 leads to the row of type 2, while 2
    // finds none.
    EXPECT_EQ(map.getMarchModelID(104), 7);
    EXPECT_EQ(map.getMarchModelID(2), 0);

    const auto& servers = load<CServerMapConfigManager>(
        "<r><icon><i id='1' iconpath='a'/></icon><server_info count_per_page='10'><s id='3' icon_id='1'/>"
        "<s id='10' icon_id='2'/></server_info></r>");
    // Numbers repeat by pages of ten counted from 1: 23 falls on row 3, and 20 on row 10 rather
    // than on 0. Row 10 names icon 2, which has no path.
    EXPECT_EQ(servers.getServerMapConfig(23)->icon, "a");
    EXPECT_EQ(servers.getServerMapConfig(20)->icon, "");
    EXPECT_FALSE(servers.getServerMapConfig(1));
}

TEST_F(MapTables, Dominions)
{
    // The side files must stand before load(). Dominions of three files are joined in one table,
    // and getConfig(9) without a second argument finds the one from championFile.
    memoryFiles()[CDominionConfig::championFile] = "<r><d ID='9' Pos='1:1' TID='nine'/></r>";
    memoryFiles()[CDominionConfig::lordWarFile] = "<r><g Type='2'><d ID='8' Pos='5:5' TID='eight'/></g></r>";
    memoryFiles()[CDominionConfig::profitFile] =
        "<r><DominionProfit ID='2' Profit='3,10;4'><List LV='1' Profit='3,5'/></DominionProfit></r>";
    memoryFiles()[CDominionBuildingConfig::file] = "<r><Dominion ID='1'><b BuildID='1' NoHero='5,1,2;6,9'><l "
                                                   "Hero='5,1,2;6,9;0,1' Wealth='1,2'/></b></Dominion></r>";
    memoryFiles()[CBuffEffect::file] = "<r><List EffectID='1' Type='353' ValueShow='500'/><List EffectID='2' "
                                       "Type='353' ValueShow='250'/></r>";
    const auto& dominions =
        load<CDominionConfig>("<r><d ID='1' Pos='3:2' Lv='2' CanAttack='0'/><d ID='2' Lv='5'/></r>");
    EXPECT_EQ(dominions.getConfigByPos(3, 2)->ID, 1);
    EXPECT_FALSE(dominions.getConfig(1)->CanAttack);
    EXPECT_EQ(dominions.getConfig(2)->Lv, 0); // without a place nothing else counts
    EXPECT_EQ(dominions.getConfig(9)->TID, "nine");
    // The second argument picks the file: 1 is that of lordWarFile, which has no dominion 1.
    EXPECT_FALSE(dominions.getConfig(1, 1));
    EXPECT_EQ(dominions.getAllConfig(1, 2).size(), 1u);
    EXPECT_TRUE(dominions.getAllConfig(1, 3).empty());
    EXPECT_EQ(dominions.getProfitInfo(1)->Profit.size(), 1u);
    EXPECT_FALSE(dominions.getProfitInfo(2));

    const auto& buildings = CDominionBuildingConfig::singleton();
    // The key is the second number: '5,1,2' is stored under 1, with 2 as n2.
    EXPECT_EQ(buildings.getBuildingConifig(1, 1)->NoHero.at(1).n2, 2);
    const auto* level = buildings.getBuildingLvlUpConfig(1, 1, 1);
    // '0,1' is dropped for its 0, while '6,9' stays and lacks only n2. The ASSERT guards the
    // access to Hero[1].
    ASSERT_EQ(level->Hero.size(), 2u);
    EXPECT_EQ(level->Hero[1].n2, 0);
    // Both effects are of type 353 and add up: 500 + 250 = 750 parts in ten thousand, which makes
    // 1000 + 75.
    EXPECT_EQ(level->calcDominionMaxArmyAmount(1000), 1075);
    // The building file has no dominion 8. Its building comes from the row in lordWarFile, under
    // the same number and without levels.
    EXPECT_EQ(buildings.getBuildingConifig(8, 8)->Tid, "eight");
    EXPECT_FALSE(buildings.getBuildingLvlUpConfig(8, 8, 1));
    EXPECT_EQ(buildings.getBuildingNum(7), 0);
}

TEST_F(MapTables, PlacesAndComputerLeagues)
{
    // King='5,2' takes one place out of the count for dominion 5, which has two in the file.
    memoryFiles()[BannerInfoConfig::file] = "<r King='5,2'><b Id='1'/><b Id='1' CostBanner='3'/></r>";
    const auto& places = load<CDominionPlaceConfig>(
        "<r><d ID='5'><p PlaceID='1' PlaceType='1' EffectID='101,102'/><p PlaceID='2'/></d>"
        "<d ID='6'><p PlaceID='1' PlaceType='1' EffectID='7'/><p PlaceID='2'/></d>"
        "<d ID='6'><p PlaceID='1' TID='again'/></d></r>");
    EXPECT_EQ(places.getPlaceNum(5), 1); // the king's
    EXPECT_EQ(places.getPlaceNum(6), 2);
    EXPECT_EQ(places.getPlaceNum(7), 0);
    EXPECT_EQ(places.getPlaceInfo(5, 1)->EffectID, (std::vector{101, 102}));
    // The second element for place 1 of dominion 6 names no PlaceType and leaves the earlier one
    // standing, unlike the list below.
    EXPECT_EQ(places.getPlaceInfo(6, 1)->PlaceType, 1);
    EXPECT_TRUE(places.getPlaceInfo(6, 1)->EffectID.empty()); // the later element has none
    EXPECT_EQ(BannerInfoConfig::singleton().getBannerInfo().size(), 2u);
    // One number is too few for the king's entry, which keeps its default id.
    EXPECT_EQ(load<BannerInfoConfig>("<r King='5'/>").King.id, 4001);

    const auto& leagues = load<CDominionNpcConfig>("<r><NpcLeague ID='7' Pos='120:340'/></r>");
    EXPECT_EQ(leagues.getInfoByPos(120, 340), leagues.getinfo(7));
    EXPECT_FALSE(leagues.getInfoByPos(120, 341));
    EXPECT_EQ(leagues.getinfo(7)->ForceColor, Color{});
}

TEST_F(MapTables, LordHeadsAndTheOrderOfBonuses)
{
    const auto& heads = load<CLordHeadConfig>(
        "<r><h ID='1' ShowType='1' BigIcon='b' LordRank='3'/><h ID='2' LordRank='1'/><h ID='3' LordRank='2'/>"
        "<h ID='5' ShowType='2' LordRank='9'/><h ID='4' LordRank='1'/></r>");
    EXPECT_EQ(heads.getHeadInfo(2)->BigIcon, "b");
    // Heads 2 and 3 take over ShowType 1 from the row before. This type is sorted by LordRank, so
    // ranks 3, 1, 2 of heads 1, 2, 3 give 2, 3, 1. Type 2 keeps the order of the file: 5 with rank
    // 9 before 4 with rank 1.
    EXPECT_EQ(*heads.getHeadIDVectorByType(1), (std::vector{2, 3, 1}));
    EXPECT_EQ(*heads.getHeadIDVectorByType(2), (std::vector{5, 4}));
    EXPECT_FALSE(heads.getHeadIDVectorByType(3));

    const auto& order = load<Lord_orderXml>(
        "<r><e effect='7' Limit='1,2'/><e effect='7' Target='3' Limit='9,9'/><e effect='8'/></r>");
    // The rows have the indices 0 to 2, and an effect that fits none gets 4, behind them all. A
    // Limit must agree both ways: effect 7 without one does not fit row 0, nor does effect 8 with
    // one fit row 2.
    const struct {
        Buff_Effect_Data effect;
        int index;
    } cases[] = {
        {{{.Type = 7, .Limit = {{{1, 2}}}}}, 0},
        {{{.Type = 7, .Target = 3}}, 1}, // its Limit stands out of place and does not count
        {{{.Type = 7}}, 4},
        {{{.Type = 8}}, 2},
        {{{.Type = 8, .Limit = {{{1, 2}}}}}, 4},
    };
    for (const auto& c : cases)
        EXPECT_EQ(order.getOrderIndex(c.effect), c.index) << c.effect.getNameTid();
}

TEST_F(MapTables, ShotsBeginAndFlyByDirectionAndDistance)
{
    const auto& table = load<BallisticActConfig>(
        "<a><Shots><Bow type='4' speed='600' jumpHeight='70' refenRange='300'><SrcOffset>"
        "<Up value='1,10'/><Up value='2'/><Up value='3,30'/></SrcOffset></Bow></Shots><Others/></a>");
    EXPECT_FALSE(table.getBallisticParamData(8));
    const auto& shot = *table.getBallisticParamData(4);
    // Half the range gives half the height, 70 * 150 / 300 = 35; beyond the range it stays at 70.
    EXPECT_EQ(shot.GetJumpHeight(150), 35);
    EXPECT_EQ(shot.GetJumpHeight(900), 70);
    EXPECT_EQ(SBallisticParamData{}.GetJumpHeight(900), 0);
    // The first number is a quarter turn, and kSector a twelfth of a turn. The cases keep 0.01
    // away from the borders, so that rounding to float can't carry them across.
    constexpr double kLast = 1.5707963 + 0.26279938, kSector = 0.5235988;
    const struct {
        const char* name;
        double radians;
        int y;
    } cases[] = {
        {"below the last one begins the first", kLast - 0.01, 10},
        {"the one after it", kLast - kSector - 0.01, 30}, // one without two numbers counts for nothing
        {"none is given", kLast + 0.01, 0},
        {"a turn more", kLast - 0.01 + 6.2831853, 10},
    };
    for (const auto& c : cases)
        EXPECT_EQ(shot.GetSrcOffset(float(c.radians)).y, c.y) << c.name;
}
