/*
 * Fills the index from two index.txt files in memory and checks which drawing a file name or a
 * control name leads to, then that the texture and sheet caches reach one and the same texture
 * through such names.
 */
#include "Engine/Layout/PictureIndex.h"

#include "Engine/Render/Sheet.h"
#include "Tests/Engine/EngineTest.h"

class PictureIndexTest : public EngineTest {};

TEST_F(PictureIndexTest, FindsByNameThenByWords)
{
    memoryFiles()["art/icons/index.txt"] =
        "chest\tchest treasure box reward\ngift\tgift present box "
        "reward\ngold gold coin money as=ui/pay/price\nrun_1 run\nrun_2 run\n";
    memoryFiles()["art/theme/index.txt"] =
        "window window frame slice=24,8,24,12\nclose close exit slice=0,0,0,0\n";
    auto& index = PictureIndex::singleton();
    index.add("art/icons/");
    index.add("art/theme/");
    // No picture is called treasure, so that word leads to chest. The box in IconPresentBox fits
    // chest and gift alike, but present fits gift alone. The 02 of run_02 counts as 2.
    const struct {
        const char *file, *control, *found;
    } cases[] = {
        {"icons/chest.png", "", "art/icons/chest.svg"},
        {"ui/gift.png", "", "art/icons/gift.svg"},
        {"ui/treasure_3.png", "", "art/icons/chest.svg"},
        {"ui/IconPresentBox.png", "", "art/icons/gift.svg"},
        {"ui/x.png", "m_pImageGold", "art/icons/gold.svg"},
        {"people/run_02.png", "", "art/icons/run_2.svg"},
        {"ui/x.png", "", ""},
        {"", "", ""},
    };
    for (const auto& c : cases)
        EXPECT_EQ(index.find(c.file, c.control), c.found) << c.file;
    ASSERT_TRUE(index.getInsets("theme/window.png"));
    EXPECT_EQ(index.getInsets("theme/window.png")->bottom, 12);
    // Four zeros count as no insets at all.
    EXPECT_FALSE(index.getInsets("theme/close.png"));

    // The lookups above did without the picture itself; from here on textures are made, so the
    // file has to be there.
    memoryFiles()["art/icons/chest.svg"] = "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'/>";
    auto& textures = TextureCache::singleton();
    EXPECT_EQ(Files::singleton().getMeaning("ui/pay/price.png"), "art/icons/gold.svg");
    auto chest = textures.get("icons/chest.png");
    EXPECT_TRUE(chest);
    for (const char* name : {"icons/chest", "art/icons/chest.svg", "ui/chest_2.png"})
        EXPECT_EQ(textures.get(name), chest) << name;
    for (const char* name : {"icons/chest", "icons/chest.png"})
        EXPECT_EQ(SheetCache::singleton().getPicture(name)->texture, chest);
    // Names lead to a texture without keeping it alive, so it can go once chest lets go of it.
    chest = {};
    textures.purgeUnused();
    frame();
    EXPECT_FALSE(textures.find("icons/chest")) << "no name holds it";
}
