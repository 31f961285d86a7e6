#include "Logic/Lord/LogicLordEquipment.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

#include <fstream>

namespace {

constexpr int kTinHat = 101, kBrassHat = 102, kTinCoat = 201; // the brass hat is forged from the tin one

class LordEquip : public World {
protected:
    LordEquip()
    {
        const std::string path(Lord_equipXml::file);
        std::ifstream table(kSampleDir + "resource/xml/" + path.substr(path.rfind('/') + 1));
        memoryFiles()[path] = {std::istreambuf_iterator(table), {}};
        GetMainPlayer()->setValue(kAttrLordLevel, 1);
        server.push(CMSG_LORD_EQUIP_SYN{
            .stored = {{7, kTinHat}, {8, kTinCoat}},
            .worn = {{{1, kBrassHat}, 0}},
            .suits = {{0, "Sunday", {7, 8}}}});
        run();
    }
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
    for (const auto& step : steps) {
        server.push(CMSG_LORD_EQUIP_PUT_RETURN{.equipId = step.piece, .slot = step.slot});
        run();
        EXPECT_EQ(worn(), step.worn) << step.name;
        EXPECT_EQ(equipment.GetAllEquipments().size(), 3u) << step.name;
    }
}

TEST_F(LordEquip, OnlyAKnownSuitIsPutOn)
{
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
    EXPECT_EQ(equipment.pieceToUse(kBrassHat), 7);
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
