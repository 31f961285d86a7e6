/*
 * Checks the client's rules for the lord's equipment: wearing, suits, forging, awakening and gems.
 * The fixture puts sample tables into memory and pushes one starting state, and each test goes on
 * from there. A test pushes messages as the server would or makes requests itself, and calls run()
 * so that pushed messages arrive before it looks at the result. Refusals show in the returned
 * values, and what was really sent is read from server.sent(). Some tests replace a table with a
 * few rows of their own to reach cases the samples may not hold.
 */
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

#include <fstream>

namespace {

constexpr int kTinHat = 101, kBrassHat = 102, kTinCoat = 201; // the brass hat is forged from the tin one
// No ordinary forge leads on from the best hat, only awakening, and the other two are hats already
// awakened.
constexpr int kBestHat = 120, kAwakeHat = 121, kOtherAwakeHat = 122;
constexpr int kButton = 10602, kBuckle = 10604, kRuby = 10601, kBetterRuby = 10603;

using ItemPair = std::pair<int, int>;

class LordEquip : public World {
protected:
    LordEquip()
    {
        for (const std::string path :
             {Lord_equipXml::file, Lord_gemXml::file, Lord_materialXml::file, ItemConfig::file,
              Lord_DressupXml::file}) {
            // Only the name after the last slash is looked up among the samples. A path without a
            // slash is used whole, since npos + 1 is 0. A table that can't be opened becomes an
            // empty text and raises no error here.
            std::ifstream table(kSampleDir + "resource/xml/" + path.substr(path.rfind('/') + 1));
            memoryFiles()[path] = {std::istreambuf_iterator(table), {}};
        }
        GetMainPlayer()->setValue(kAttrLordLevel, 1);
        // Pieces are given as number and kind: 7 and 8 lie in the store, 1 is worn in slot 0. Suit
        // 0 puts 7 in slot 0 and 8 in slot 1. Many numbers below rest on this state.
        server.push(CMSG_LORD_EQUIP_SYN{
            .stored = {{7, kTinHat}, {8, kTinCoat}},
            .worn = {{{1, kBrassHat}, 0}},
            .suits = {{0, "Sunday", {7, 8}}}});
        run();
    }
    void give(std::initializer_list<ItemPair> items)
    {
        for (const auto& [id, count] : items)
            ItemManager::singleton().insertAnItem(id, count);
    }
    // The three slots in order, with 0 for an empty one.
    std::vector<int> worn() const
    {
        std::vector<int> all;
        for (int slot = 0; slot < 3; ++slot)
            all.push_back(equipment.GetSlotEquipID(slot));
        return all;
    }
    LogicLordEquipment& equipment = LogicLordEquipment::singleton();
};

} // namespace

TEST_F(LordEquip, APlaceHoldsOnePieceAndAPieceIsInOnePlace)
{
    const struct {
        const char* name;
        int piece;
        uint8_t slot;
        std::vector<int> worn;
    } steps[] = {
        {"another hat", 7, 0, {7, 0, 0}},
        {"to another place", 7, 1, {0, 7, 0}},
        {"taken off", 0, 1, {0, 0, 0}},
    };
    // The steps build on each other, so their order matters: 7 pushes out hat 1, then leaves slot
    // 0 empty as it moves to slot 1, and piece 0 clears that. The count stays 3, as a piece taken
    // off goes back to the store.
    for (const auto& step : steps) {
        server.push(CMSG_LORD_EQUIP_PUT_RETURN{.equipId = step.piece, .slot = step.slot});
        run();
        EXPECT_EQ(worn(), step.worn) << step.name;
        EXPECT_EQ(equipment.GetAllEquipments().size(), 3u) << step.name;
    }
}

TEST_F(LordEquip, OnlyAKnownSuitIsPutOn)
{
    // There is no suit 3, so hat 1 has to stay on instead of being taken off for nothing.
    server.push(CMSG_LORD_PACKAGE_USE_RETURN{.index = 3});
    run();
    EXPECT_EQ(worn(), (std::vector{1, 0, 0}));
    server.push(CMSG_LORD_PACKAGE_USE_RETURN{.index = 0});
    run();
    EXPECT_EQ(worn(), (std::vector{7, 8, 0}));
}

TEST_F(LordEquip, AForgedPieceIsThePieceItWasMadeFrom)
{
    EXPECT_EQ(equipment.GetEquipAdvanceSheet(kBrassHat).front(), kTinHat);
    // With no piece named, the recipe finds the stored tin hat, number 7, by itself.
    EXPECT_EQ(equipment.getRecipe(kBrassHat).piece, 7);
    // State 1 lays the piece on the anvil, and it leaves the list: 2 remain of 3. After 61 seconds
    // the clock alone makes it finished, without a message. Only state 4 gives it back, under its
    // old number with the new kind.
    server.push(CMSG_LORD_EQUIP_MERGE_SYN{
        .state = 1, .equipId = 7, .configId = kBrassHat, .endTime = server.now() + 60});
    run();
    EXPECT_TRUE(equipment.IsForging(7));
    EXPECT_EQ(equipment.GetAllEquipments().size(), 2u);
    EXPECT_FALSE(equipment.isFinished());
    run(61);
    EXPECT_TRUE(equipment.isFinished());
    server.push(CMSG_LORD_EQUIP_MERGE_SYN{.state = 4, .equipId = 7, .configId = kBrassHat});
    run();
    EXPECT_FALSE(equipment.IsForging());
    EXPECT_EQ(equipment.FindEquipment(7)->configId, kBrassHat);
    EXPECT_TRUE(equipment.IsNewEquipment(7));
}

TEST_F(LordEquip, ASmithySaysWhatIsMissing)
{
    using enum LogicLordEquipment::Obstacle;
    const auto why = [&](int config) { return equipment.whyNotForge(equipment.getRecipe(config)); };
    EXPECT_EQ(why(999), Unknown);
    EXPECT_EQ(why(kTinHat), Missing);
    give({{kButton, 50}, {10651, 50}});
    // The materials suffice now, so steel alone decides between Missing and None.
    GetMainPlayer()->setValue(kAttrSteel, 49);
    EXPECT_EQ(why(kTinHat), Missing) << "a bit of steel";
    GetMainPlayer()->setValue(kAttrSteel, 1000);
    EXPECT_EQ(why(kTinHat), None);
    EXPECT_EQ(why(kBrassHat), LordLevel);
    GetMainPlayer()->setValue(kAttrLordLevel, 5);
    EXPECT_EQ(why(kBrassHat), None);

    CMSG_LORD_EQUIP_SYN full;
    // Fills the store to its limit. A tin hat would need one more place and is refused, while a
    // brass hat uses up a tin one and still fits.
    for (int piece = 1; piece <= LogicLordEquipment::kMost; ++piece)
        full.stored.push_back({piece, kTinHat});
    server.push(full);
    run();
    EXPECT_EQ(why(kTinHat), StoreFull);
    EXPECT_EQ(why(kBrassHat), None) << "it takes a piece for each that it gives";
    EXPECT_FALSE(equipment.requestForge(equipment.getRecipe(kTinHat)));
    EXPECT_FALSE(equipment.tryGetEquip());
    // The refused forge and the empty anvil show one tip between them.
    EXPECT_EQ(tips, std::vector<std::string>{"lord_equip_build_text33"});
    // An end time of 1 is long past, so the piece is ready at once. Its own place in the store
    // became free when it went on the anvil.
    server.push(CMSG_LORD_EQUIP_MERGE_SYN{.state = 1, .equipId = 1, .configId = kBrassHat, .endTime = 1});
    run();
    EXPECT_TRUE(equipment.tryGetEquip()) << "and comes back into its place";
}

TEST_F(LordEquip, NothingIsNeededThatTheAnvilHasNoRoomToShow)
{
    std::string table = "<r>";
    // Each row lists six materials. Five fit, or four when the piece itself takes a place. The
    // third row also names a piece but, at equip_lv 21, keeps all five.
    for (const char* step :
         {"id='1' equip_lv='1'", "id='2' equip_lv='2' consume_equip='1'",
          "id='3' equip_lv='21' consume_equip='2'"})
        table += std::string("<Piece ") + step + " forging='1,1;2,1;3,1;4,1;5,1;6,1'/>";
    memoryFiles()[Lord_equipXml::file] = table + "</r>";
    // Changing the text is not enough: the table has to be told to read it again.
    Lord_equipXml::singleton().OnGameReloaded();
    EXPECT_EQ(equipment.getRecipe(1).materials.size(), 5u);
    EXPECT_EQ(equipment.getRecipe(2).materials.size(), 4u) << "beside the piece";
    EXPECT_EQ(equipment.getRecipe(3).materials.size(), 5u);
}

TEST_F(LordEquip, AStepMayTakeNothingButThePieceBelowIt)
{
    memoryFiles()[Lord_equipXml::file] =
        "<r><Piece id='1' equip_lv='1'/><Piece id='2' equip_lv='2' consume_equip='1'/></r>";
    Lord_equipXml::singleton().OnGameReloaded();
    server.push(CMSG_LORD_EQUIP_SYN{.stored = {{3, 1}}});
    run();
    using enum LogicLordEquipment::Obstacle;
    // A row that asks for neither material nor piece is no recipe, but a piece alone is enough for
    // one.
    EXPECT_EQ(equipment.whyNotForge(equipment.getRecipe(1)), Unknown);
    EXPECT_EQ(equipment.whyNotForge(equipment.getRecipe(2)), None);
}

TEST_F(LordEquip, AwakeningTakesThePieceAgainAndAgain)
{
    server.push(CMSG_LORD_EQUIP_SYN{.stored = {{3, kBestHat}, {4, kOtherAwakeHat}}});
    GetMainPlayer()->setValue(kAttrLordLevel, 20);
    GetMainPlayer()->setValue(kAttrSteel, 1000);
    run();
    constexpr int kSilk = 10653;
    give({{kBuckle, 4}, {kSilk, 1}});
    EXPECT_EQ(LogicLordEquipment::GetNextForgeEquipID(kBestHat), 0);
    EXPECT_EQ(LogicLordEquipment::GetHonourForgeEquipID(kBestHat), kAwakeHat);
    EXPECT_EQ(LogicLordEquipment::getAllHonourRandomEffect(kAwakeHat).size(), 2u);
    // The pieces are named here, and the second recipe turns an awakened hat into its own kind
    // again, at its own price: 400 steel instead of 300.
    const auto first = equipment.getRecipe(kAwakeHat, 3), again = equipment.getRecipe(kOtherAwakeHat, 4);
    EXPECT_EQ(first.steel, 300);
    EXPECT_EQ(again.steel, 400);
    server.once<CMSG_LORD_EQUIP_NORMAL_AWAKE>([](auto&) {});
    equipment.requestForge(first);
    server.once<CMSG_LORD_EQUIP_NORMAL_AWAKE>([](auto&) {});
    equipment.requestForge(again);
    run();
    // The first number is 0 for a hat not yet awakened and its present kind for one that is; the
    // second is the piece.
    EXPECT_EQ(server.sent(), "CMSG_LORD_EQUIP_NORMAL_AWAKE 0 3\nCMSG_LORD_EQUIP_NORMAL_AWAKE 122 4");
    // The end lies far ahead, so piece 4 stays on the anvil, and its recipe must be found although
    // it has left the store.
    server.push(CMSG_LORD_EQUIP_MERGE_SYN{.equipId = 4, .configId = kOtherAwakeHat, .endTime = 1LL << 40});
    run();
    EXPECT_EQ(equipment.getRecipe(kOtherAwakeHat, 4).steel, again.steel); // while it is on the anvil, too
}

TEST_F(LordEquip, TheTutorialOnlyPlaysAForge)
{
    CGameLogic::singleton().isInTutorial = [] { return true; };
    // He has been given neither material nor steel, yet the forge starts: in the tutorial nothing
    // is checked against the bag, and nothing reaches the server.
    ASSERT_TRUE(equipment.requestForge(equipment.getRecipe(kTinHat)));
    EXPECT_TRUE(equipment.IsForging());
    run(1);
    EXPECT_TRUE(equipment.isFinished());
    int taken = 0;
    listen(equipment.pieceTaken, [&](int) { ++taken; });
    EXPECT_TRUE(equipment.tryGetEquip());
    EXPECT_EQ(taken, 1) << "the smithy shows how it ends";
    EXPECT_FALSE(equipment.IsForging());
    EXPECT_EQ(server.sent(), "");
}

TEST_F(LordEquip, FourGemsMakeABetterOne)
{
    give({{kRuby, 11}, {kBetterRuby, 2}});
    EXPECT_EQ(LogicLordEquipment::GetGemAdvanceSheet(kBetterRuby), (std::vector{kRuby, kBetterRuby}));
    // Four rubies make one better gem, so 11 give 11 / 4 = 2 and three are left over.
    EXPECT_EQ(LogicLordEquipment::mostToMerge(kBetterRuby), 2);
    EXPECT_EQ(LogicLordEquipment::mostToMerge(kRuby), 0) << "nothing lies below it";
    // The requests are made while this list is filled, from top to bottom, before the loop looks
    // at any of them. Three better gems would take 12 rubies.
    const struct {
        const char* name;
        bool isSent;
    } cases[] = {
        {"more than there are", equipment.requestMerge(kBetterRuby, 3)},
        {"none", equipment.requestMerge(kBetterRuby, 0)},
        {"the lowest one taken apart", equipment.requestDecompose(kRuby, 1)},
        {"more than he has taken apart", equipment.requestDecompose(kBetterRuby, 3)},
    };
    for (const auto& c : cases)
        EXPECT_FALSE(c.isSent) << c.name;
}

TEST_F(LordEquip, ATableThatRunsInACircleEnds)
{
    memoryFiles()[Lord_gemXml::file] = "<gems><Gem item_id=\"1\" type=\"1\" forging=\"2,4\"/>"
                                       "<Gem item_id=\"2\" type=\"1\" forging=\"1,4\"/></gems>";
    // Each gem is made from the other, so the walk down has to stop at one it has already seen:
    // two entries and no endless loop.
    EXPECT_EQ(LogicLordEquipment::GetGemAdvanceSheet(1).size(), 2u);
}

TEST_F(LordEquip, ASuitIsChangedByItself)
{
    equipment.requestEditSuit(5);
    EXPECT_FALSE(equipment.isEditingSuit());
    equipment.requestEditSuit(0);
    // Editing works on a copy. Moving 7 clears its old slot there, while the saved suit and what
    // he wears stay as they were.
    equipment.requestSetSuitSlot(7, 2); // from its first place
    EXPECT_EQ(equipment.GetEquipEditSuitInfo()->equipIds[0], 0);
    EXPECT_EQ(equipment.GetEditSuitSlot(7), 2);
    EXPECT_EQ(equipment.GetEquipSuit()[0].equipIds[0], 7) << "nothing is saved yet";
    EXPECT_EQ(worn(), (std::vector{1, 0, 0}));
    EXPECT_TRUE(equipment.IsEditSuitInfoHasChange());
    // The server sends the edited suit back as the saved one. Copy and original are equal again,
    // so nothing counts as changed.
    server.push(CMSG_LORD_EQUIP_SYN{.stored = {{7, kTinHat}}, .suits = {*equipment.GetEquipEditSuitInfo()}});
    run();
    EXPECT_FALSE(equipment.IsEditSuitInfoHasChange());
    EXPECT_EQ(equipment.GetEquipSuit()[0].equipIds[2], 7);
    // A piece taken apart must leave the open copy too, or saving it would name a piece that no
    // longer exists.
    server.push(CMSG_LORD_EQUIP_DECOMPOSE_RETURN{.equipId = 7});
    run();
    EXPECT_EQ(equipment.GetEditSuitSlot(7), -1) << "it is no more";
    equipment.OnGameReloaded();
    EXPECT_FALSE(equipment.isEditingSuit());
}
