/*
 * Checks the corners, programs and copies of sprites. The fixture stores a picture of 32 x 16 in
 * memory, which the tests load by name. They compare a sprite's corner vertices with positions and
 * texture coordinates worked out by hand, follow how the program changes along with the textures,
 * and see that a missing picture draws nothing.
 */
#include "Engine/Render/Sprite.h"

#include "Engine/Render/NineSlice.h"
#include "Engine/Render/ProgramState.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

namespace {

class SpriteTest : public EngineTest {
protected:
    SpriteTest() { memoryFiles()["a.png"] = pngFile(32, 16); }
};

TEST_F(SpriteTest, placesTrimmedTurnedAndFlippedFrames)
{
    Frame frame(TextureCache::singleton().get("a.png"));
    frame.size = {20, 10};
    frame.rect = {2, 4, 8, 4};
    frame.offset = {3, 1};
    // The trimmed 8 x 4 part stands centered in 20 x 10 and is then shifted by its offset: (20 -
    // 8) / 2 + 3 = 9 and (10 - 4) / 2 + 1 = 4. Flipping mirrors the shift as well: 6 - 3 = 3.
    // Texture rows count downwards, so the lower edge is at 4 + 4 = 8. Turned, the part takes 4 x
    // 8 in the sheet, from 2, 4 to 6, 12.
    const struct {
        const char* what;
        bool rotated, flipX;
        Vec2 lowerLeft, uv; // of the lower left corner
    } rows[] = {
        {"as it is", false, false, {9, 4}, {2 / 32.f, 8 / 16.f}},
        {"flipped", false, true, {3, 4}, {10 / 32.f, 8 / 16.f}},
        {"turned in the sheet", true, false, {9, 4}, {2 / 32.f, 4 / 16.f}},
        {"both", true, true, {3, 4}, {2 / 32.f, 12 / 16.f}},
    };
    for (const auto& row : rows) {
        Sprite sprite;
        frame.rotated = row.rotated;
        sprite.setFlip(row.flipX, false);
        sprite.setFrame(frame);
        const Vertex& corner = sprite.getCorners()[0];
        EXPECT_EQ((Vec2{corner.x, corner.y}), row.lowerLeft) << row.what;
        EXPECT_EQ((Vec2{corner.u, corner.v}), row.uv) << row.what;
        EXPECT_EQ(sprite.getContentSize(), frame.size) << row.what;
    }
}

TEST_F(SpriteTest, missingPictureLeavesItEmpty)
{
    auto& sprite = add<Sprite>("gone.png");
    EXPECT_EQ(sprite.getContentSize(), Size{});
    EXPECT_TRUE(sprite.setPicture("a.png"));
    EXPECT_EQ(sprite.getContentSize(), (Size{32, 16}));
    // A failed load does not keep the old picture: the texture goes, and the frame below draws no
    // vertices.
    EXPECT_FALSE(sprite.setPicture("gone.png"));
    EXPECT_FALSE(sprite.getTexture());
    frame();
    EXPECT_EQ(Renderer::singleton().getStatistics().vertices, 0u);
}

TEST_F(SpriteTest, separateAlphaTextureTakesTheTwinOfTheStandardProgramOnly)
{
    const auto texture = TextureCache::singleton().get("a.png");
    auto& cache = ProgramCache::singleton();
    Sprite sprite(texture);
    EXPECT_EQ(sprite.getProgramState(), &cache.getStandard());
    // The picture serves as its own alpha texture, since just the choice of program matters here.
    sprite.setTextureAdd(texture);
    EXPECT_TRUE(sprite.getProgramState()->getProgram()->hasAlphaTexture());
    sprite.setPicture("a.png");
    EXPECT_EQ(sprite.getProgramState(), &cache.getStandard());
    // A program state set from outside has to stay when an alpha texture arrives.
    const auto own = make<ProgramState>(cache.get(ProgramCache::kSwapRedBlue));
    sprite.setProgramState(own);
    sprite.setTextureAdd(texture);
    EXPECT_EQ(sprite.getProgramState(), own.get());
}

TEST_F(SpriteTest, clonesDrawTheSame)
{
    Sprite sprite("a.png");
    sprite.setFlip(true, false);
    sprite.setBlend(Blend::kAdditive);
    // A corner moved by hand has to be copied as it stands, not worked out again from the frame.
    sprite.getCorners()[2].x += 5;
    NineSlice slices;
    slices.setPicture("a.png");
    slices.setContentSize({100, 50});
    slices.setInsets({1, 2, 3, 4});
    const auto copy = sprite.clone(), copyOfSlices = slices.clone();
    auto& same = dynamic_cast<Sprite&>(*copy);
    EXPECT_EQ(same.getTexture(), sprite.getTexture());
    EXPECT_TRUE(same.isFlippedX());
    EXPECT_EQ(same.getBlend(), Blend::kAdditive);
    EXPECT_EQ(same.getCorners()[2].x, 5);
    EXPECT_EQ(dynamic_cast<NineSlice&>(*copyOfSlices).getInsets(), slices.getInsets());
    EXPECT_EQ(copyOfSlices->getContentSize(), slices.getContentSize());
}

} // namespace
