/*
 * Tests the tiled map's layers and the manager that lays such a map on tilted ground under its own
 * camera. Maps are made in memory, shown in the scene and moved; the tests then run a frame and
 * compare the blocks, the visible range or the number of tiles drawn, which is derived from the
 * renderer's vertex count. With clipping on, a layer draws what is listed in a static set of tile
 * keys, which the manager refills as the view moves. That set and the singletons outlive a single
 * map, so tests have to mind what they leave there.
 */
#include "Render/TMXTiledMap.h"

#include "Engine/Map/Ground.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Renderer.h"
#include "Render/RenderMgr.h"
#include "Render/TMXBlock.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

using vellow::TMXBlock;
using vellow::TMXLayer;
using vellow::TMXTiledMap;

class TMXTiledMapTest : public EngineTest {
protected:
    TMXTiledMapTest() { memoryFiles()["tiles.png"] = pngFile(64, 64); }

    // All tiles are 1, unless told otherwise; each is 32 x 16.
    static std::shared_ptr<TmxMap> makeMap(int width, int height, const char* orientation = "orthogonal")
    {
        std::string problem;
        // The XML describes a single tile, and the size is changed afterwards, so big maps need no
        // long text. Tile id 2 in a set that starts at 1 has the gid 3, which is the one with the
        // property kind.
        auto map = TmxMap::parse(
            "<map orientation='" + std::string(orientation) +
                "' width='1' height='1' tilewidth='32' tileheight='16'><properties><property name='season' "
                "value='spring'/></properties><tileset firstgid='1' tilewidth='32' tileheight='16'>"
                "<image source='tiles.png' width='64' height='64'/><tile id='2'><properties><property "
                "name='kind' "
                "value='pond'/></properties></tile></tileset><layer name='land' width='1' height='1'>"
                "<data encoding='csv'>1</data></layer></map>",
            "", problem);
        EXPECT_TRUE(map) << problem;
        // Map size, layer size and number of tiles have to agree, so they are changed together.
        map->width = map->layers[0].width = width;
        map->height = map->layers[0].height = height;
        map->layers[0].tiles.assign(size_t(width) * size_t(height), 1);
        return map;
    }
    // The map takes its layers from info while it is built, so a test makes its changes to info
    // before this call. The scene holds the map; the member map just points to the latest one.
    TMXLayer& show(
        std::shared_ptr<TmxMap> info, int blockDepth = 1, TMXTiledMap::Use use = TMXTiledMap::Use::Flat)
    {
        map = &add<TMXTiledMap>(blockDepth, use);
        map->buildWithMapInfo(std::move(info));
        return *map->getLayer("land");
    }
    // Counts four vertices for a tile. Sprites and whatever else is in the scene count as well, so
    // maps of earlier rounds have to be removed first. The redraw is needed because a frame
    // without changes may draw nothing and leave old statistics.
    size_t drawnTiles()
    {
        Director::singleton().redraw();
        frame();
        return Renderer::singleton().getStatistics().vertices / 4;
    }
    static std::string placesOf(const TMXLayer& layer) // of its blocks; "-": hidden
    {
        std::string text;
        for (const TMXBlock* block : layer.getBlocks()) {
            const Rect tiles = block->getTiles();
            text += (block->isVisible() ? "" : "-") + std::to_string(int(tiles.x)) + ',' +
                std::to_string(int(tiles.y)) + ' ';
        }
        return text;
    }
    const Size view = View::singleton().getDesignSize();
    TMXTiledMap* map = nullptr;
};

TEST_F(TMXTiledMapTest, blocksComeWithTheViewAndGoAgain)
{
    TMXLayer& layer = show(makeMap(400, 400), 3);
    std::string told;
    layer.onBlockChanged = [&](TMXBlock& block, bool shown) {
        told += (shown ? '+' : '-') + std::to_string(int(block.getTiles().x / 100)) +
            std::to_string(int(block.getTiles().y / 100)) + ' ';
    };
    // Rows count downwards but y grows upwards: the upper edge of row y lies at (400 - y) * 16 in
    // the map, and this edge is moved to the top of the view.
    const auto lookAt = [&](int x, int y) { // the tile at the upper left of the view
        map->setPosition({-float(x) * 32, view.h - float(400 - y) * 16});
        frame();
    };
    // Blocks are 100 by 100 tiles here. Columns 10 to 34 and rows 10 to 96 fit into the first one.
    lookAt(10, 10);
    EXPECT_EQ(placesOf(layer), "0,0 ") << "24 by 86 tiles are in view";
    lookAt(90, 10);
    EXPECT_EQ(placesOf(layer), "0,0 100,0 ");
    lookAt(110, 105);
    EXPECT_EQ(placesOf(layer), "-0,0 -100,0 100,100 ") << "few blocks are only hidden";
    // Four blocks are needed. The hidden 100,0 is used again, while 0,0 would be the fifth and is
    // dropped.
    lookAt(190, 60);
    EXPECT_EQ(placesOf(layer), "100,0 100,100 200,0 200,100 ") << "from the fifth on they go";
    // Digits are column and row of the block in hundreds. New blocks are told before those that
    // get hidden or shown again, and dropping the hidden 0,0 is not told a second time.
    EXPECT_EQ(told, "+00 +10 +11 -00 -10 +20 +21 +10 ");
    map->clearLayerBlock();
    EXPECT_EQ(placesOf(layer), "");
    // The position is the same as before, yet the cleared blocks have to come back.
    lookAt(190, 60);
    EXPECT_EQ(layer.getBlocks().size(), 4u);
}

TEST_F(TMXTiledMapTest, whatIsInViewIsDrawnWhole)
{
    for (const int depth : {1, 3, 6})
        for (const char* orientation : {"orthogonal", "isometric"}) {
            TMXLayer& layer = show(makeMap(300, 300, orientation), depth);
            map->setPosition({-4000, -2000});
            // As many tiles as have a part in view, counted one by one.
            size_t expected = 0;
            for (int y = 0; y < 300; ++y)
                for (int x = 0; x < 300; ++x) {
                    const Vec2 at = layer.getPositionAt(x, y) + map->getPosition();
                    // A tile counts by its bounding rectangle, also in the isometric map where the
                    // picture is a diamond.
                    expected += Rect{0, 0, view.w, view.h}.intersects({at.x, at.y, 32, 16});
                }
            EXPECT_EQ(drawnTiles(), expected) << depth << orientation;
            // Keeps the comparison from passing with next to nothing in view.
            EXPECT_GT(expected, 2000u);
            map->removeFromParent();
        }
}

TEST_F(TMXTiledMapTest, tilesAreHiddenChangedAndTakenBySprites)
{
    auto info = makeMap(4, 4);
    // Index 5 is column 1, row 1, since the index is row * 4 + column.
    info->layers[0].tiles[5] = 0;
    TMXLayer& layer = show(info);
    EXPECT_EQ(drawnTiles(), 15u);

    // The result tells whether something changed: it is false for an empty place, for an index
    // outside 0 to 15 and, further down, for a tile that is visible already.
    EXPECT_FALSE(layer.setTileVisible(5, false)) << "there is no tile";
    EXPECT_FALSE(layer.setTileVisible(-1, false));
    EXPECT_FALSE(layer.setTileVisible(16, false));
    EXPECT_TRUE(layer.setTileVisible(6, false));
    EXPECT_FALSE(layer.getTileVisible(6));
    // The hidden state is a bit in the tile's word, and without the flips argument it is part of
    // the answer.
    EXPECT_EQ(layer.getTileGIDAt(2, 1), 1 | TmxMap::kHidden);
    EXPECT_EQ(drawnTiles(), 14u);
    layer.setTileGID(2, 2, 1);
    EXPECT_EQ(drawnTiles(), 14u) << "another tile in a hidden place";
    EXPECT_TRUE(layer.setTileVisible(6, true));
    EXPECT_FALSE(layer.setTileVisible(6, true));
    EXPECT_EQ(drawnTiles(), 15u);
    layer.setTileVisible(0, false);
    layer.clearTileVisibleMap();
    EXPECT_TRUE(layer.getTileVisible(0));

    // Fills the empty place at index 5, which makes 16 tiles until the one at 0, 0 is removed.
    layer.setTileGID(3, 1, 1, TmxMap::kVertical);
    TmxMap::Tile flips = 0;
    EXPECT_EQ(layer.getTileGIDAt(1, 1, &flips), 3);
    EXPECT_EQ(flips, TmxMap::kVertical);
    layer.removeTileAt(0, 0);
    EXPECT_EQ(drawnTiles(), 15u);

    // The tile leaves the layer's own drawing and becomes a sprite, so it must not be drawn twice.
    // Asking again gives the same sprite.
    Sprite* sprite = layer.getTileAt(1, 1);
    ASSERT_TRUE(sprite);
    EXPECT_EQ(layer.getTileAt(1, 1), sprite);
    EXPECT_EQ(layer.getTileGIDAt(1, 1), 3) << "the word is kept for the sprite";
    EXPECT_FALSE(layer.getTileAt(0, 0));
    EXPECT_EQ(drawnTiles(), 15u) << "14 tiles and the sprite";
    // Row 1 of 4 counted from the top has two rows below it, so y is 2 * 16 = 32.
    EXPECT_EQ(sprite->getBoundingBox(), (Rect{32, 32, 32, 16}));
    // Removing the tile takes its sprite away too.
    layer.removeTileAt(1, 1);
    EXPECT_EQ(drawnTiles(), 14u);
    EXPECT_FALSE(layer.getTileAt(9, 9));
}

TEST_F(TMXTiledMapTest, onlyValidTilesAreDrawnWhileClippingIsOn)
{
    TMXLayer& layer = show(makeMap(4, 4));
    layer.setUseTileClipp(true);
    EXPECT_EQ(drawnTiles(), 0u);
    // The key for 9, 9 lies outside the 4 by 4 map and adds nothing, so two tiles remain.
    TMXLayer::s_validTileSet = {
        TMXLayer::keyOfTile(1, 2), TMXLayer::keyOfTile(3, 3), TMXLayer::keyOfTile(9, 9)};
    // The layer does not notice a change of the static set by itself; the dirty flag makes it look
    // again, and drawing clears the flag.
    map->setTiledDirty(true);
    EXPECT_EQ(drawnTiles(), 2u);
    EXPECT_FALSE(map->isTiledDirty());
    layer.setUseTileClipp(false);
    EXPECT_EQ(drawnTiles(), 16u);
    // The set is static and would otherwise reach the layers of later tests.
    TMXLayer::s_validTileSet.clear();
}

TEST_F(TMXTiledMapTest, farCamerasSeeMoreTiles)
{
    TMXLayer& layer = show(makeMap(1000, 1000));
    // Up to a scale of 1.2 the range stays as it is; beyond that it grows by a number of tiles on
    // each side checked here.
    const struct {
        float scale;
        int more;
    } cases[] = {{1, 0}, {1.2f, 0}, {1.5f, 3}, {3, 10}};
    // Far enough from the map's edges that ten more tiles still fit in, so the range is not cut
    // off.
    map->setPosition({-3200, -3200});
    frame();
    const int x = layer.getVisibleTiles().x, yEnd = layer.getVisibleTiles().yEnd;
    for (const auto& c : cases) {
        Ground::singleton().setCameraScale(c.scale);
        // The map itself has not moved, so it has to be told to work out its range again.
        map->setTiledDirty(true);
        drawnTiles();
        EXPECT_EQ(layer.getVisibleTiles().x, x - c.more) << c.scale;
        EXPECT_EQ(layer.getVisibleTiles().yEnd, yEnd + c.more) << c.scale;
    }
}

TEST_F(TMXTiledMapTest, tilesAnimate)
{
    auto info = makeMap(4, 4);
    // Tile 1 shows itself for 0.5 s and then tile 2 for 0.25 s.
    info->animations[1] = {{1, 0.5f}, {2, 0.25f}};
    show(info);
    frame(0);
    frame(0);
    // Tells whether the frame drew anything, which stands for a change of picture. The sums are
    // 0.4 s, 0.6 s with the change at 0.5, 0.7 s, and 0.8 s with the change at 0.75.
    const auto draws = [](float seconds) { return Director::singleton().frame(seconds); };
    EXPECT_FALSE(draws(0.4f));
    EXPECT_TRUE(draws(0.2f));
    EXPECT_FALSE(draws(0.1f));
    EXPECT_TRUE(draws(0.1f));
    const Ref<Node> alive(map);
    map->removeFromParent();
    scene->addChild(alive);
    draws(0);
    EXPECT_TRUE(draws(0.5f)) << "shown again, they go on";
    map->setVisible(false);
    // Hiding the map is a change of its own, so the check comes after frames that may still draw
    // because of it.
    draws(0);
    draws(1);
    EXPECT_FALSE(draws(1)) << "nobody sees it";
}

TEST_F(TMXTiledMapTest, theAlphaChannelCountsHoweverItIsDrawn)
{
    for (const char* z : {"", "5", "automatic"})
        for (const char* alpha : {"", "tiles.png"}) {
            auto info = makeMap(2, 2);
            info->tilesets[0].image2 = alpha;
            info->layers[0].properties["cc_vertexz"] = z;
            // Whether the program has an alpha texture depends on image2 alone, whatever
            // cc_vertexz says.
            const Program* program = show(info).getProgramState()->getProgram();
            EXPECT_EQ(program->hasAlphaTexture(), *alpha != 0) << z;
        }
}

TEST_F(TMXTiledMapTest, answersForWhatItHas)
{
    show(makeMap(3, 5));
    EXPECT_EQ(map->getProperty("season"), "spring");
    EXPECT_EQ(map->getProperty("price"), "");
    EXPECT_EQ(map->getPropertiesForGID(3).at("kind"), "pond");
    EXPECT_TRUE(map->getPropertiesForGID(1).empty());
    EXPECT_FALSE(map->getLayer("sky"));
    EXPECT_FALSE(map->getObjectGroup("effect"));
    EXPECT_EQ(map->getContentSize(), (Size{96, 80}));
    // The one child is the layer land.
    EXPECT_EQ(map->getDescription(), "<TMXTiledMap | Tag = -1, Children = 1>");
    EXPECT_FALSE(TMXTiledMap::create("none.tmx"));
    EXPECT_FALSE(TMXTiledMap::createWithXML("<map", "maps"));
}

// The ground of a map

class RenderMgrTest : public TMXTiledMapTest {
protected:
    RenderMgrTest() { ground.Init(); }
    // The map lies on the tilted ground, as the world map has it.
    TMXLayer& layOut(int side = 200)
    {
        auto info = makeMap(side, side, "isometric");
        // Map and tileset both carry the tile size, so both are changed.
        info->tileSize = {256, 128};
        info->tilesets[0].tileSize = {256, 128};
        scrollView = make<OffsetScrollView>(view);
        // The order matters: the ground is set up before its node is created, and the layer is
        // handed over once the map is built and hangs in that node.
        ground.InitGround({}, -25);
        Node* mapNode = ground.CreateGroundNode(*scene, scrollView.get(), nullptr);
        auto made = make<TMXTiledMap>(1, TMXTiledMap::Use::Ground);
        made->buildWithMapInfo(info);
        map = made.get();
        mapNode->addChild(made);
        ground.setGroundlayer(map->getLayer("land"));
        return *map->getLayer("land");
    }
    // Scroll view and ground are moved to the same place together; the frame then lets the tiles
    // follow.
    void lookAt(Vec2 place)
    {
        scrollView->setOffset(Vec2{view.w / 2, view.h / 2} - place);
        ground.MoveMapToScreenCenter(place);
        frame();
    }
    // The manager is a singleton and was given the scroll view as a plain pointer, so it is
    // cleared before the scroll view is released.
    void TearDown() override
    {
        ground.clearMap();
        scrollView = {};
        TMXTiledMapTest::TearDown();
    }
    RenderMgr& ground = RenderMgr::singleton();
    Ref<OffsetScrollView> scrollView;
};

TEST_F(RenderMgrTest, placesOfTheScreenLeadToTheMapAndBack)
{
    TMXLayer& layer = layOut();
    lookAt({20000, 9000});
    const Vec2 middle = ground.GetMapPosOfScreenPos({view.w / 2, view.h / 2});
    EXPECT_NEAR(middle.x, 20000, 1);
    EXPECT_NEAR(middle.y, 9000, 1);
    const Rect seen = ground.GetVisiableRectOfMap();
    EXPECT_TRUE(seen.contains({20000, 9000}));
    EXPECT_GT(seen.w, view.w);
    for (const int shift : {0, 40}) {
        const Vec2 node = RenderMgr::convertTileCoordToNodeCoord(&layer, {12.5f, 30}, shift);
        const Vec2 tile = RenderMgr::convertNodeCoordToTileCoord(&layer, node, shift);
        EXPECT_NEAR(tile.x, 12.5f, 0.01f);
        EXPECT_NEAR(tile.y, 30, 0.01f);
    }
    EXPECT_EQ(RenderMgr::convertTileCoordToNodeCoord(nullptr, {1, 2}, 3), Vec2());
    const Vec2 before = ground.GetMapPosOfScreenPos({100, 100});
    // The map moves 50 to the right and 20 down under a fixed point of the screen, so the place
    // found there shifts the opposite way.
    ground.MoveMap(50, -20);
    const Vec2 after = ground.GetMapPosOfScreenPos({100, 100});
    EXPECT_NEAR(after.x, before.x - 50, 0.1f);
    EXPECT_NEAR(after.y, before.y + 20, 0.1f);
}

TEST_F(RenderMgrTest, zoomMovesTheCameraAway)
{
    layOut();
    const float near = ground.getCameraGround()->getPositionZ();
    EXPECT_FLOAT_EQ(near, Ground::getEyeDistance());
    ground.setGroundZoomScale(1.5f);
    EXPECT_FLOAT_EQ(ground.getCameraGround()->getPositionZ(), near + 500);
    EXPECT_EQ(Ground::singleton().getCameraScale(), 1.5f);
    // Keeping the old camera alive means that a new one cannot get the same address, which the
    // comparison after clearMap relies on.
    const Ref<Camera> former(ground.getCameraGround());
    // Setting up again without clearMap keeps the camera.
    ground.InitGround({}, -25);
    EXPECT_EQ(ground.getCameraGround(), former.get());
    ground.clearMap();
    EXPECT_FALSE(ground.getCameraGround());
    ground.InitGround({}, -25);
    EXPECT_NE(ground.getCameraGround(), former.get());
    EXPECT_EQ(ground.getGroundZoomScale(), 1);
}

TEST_F(RenderMgrTest, clippingLeavesNoHolesInTheView)
{
    TMXLayer& layer = layOut();
    for (const float zoom : {1.f, 0.6f, 1.4f, 2.f}) {
        ground.setGroundZoomScale(zoom);
        lookAt({25000, 12800});
        // Up to 64 units the set stays, and must do.
        for (const Vec2 way : {Vec2{}, Vec2{64, 0}, Vec2{-64, 0}, Vec2{0, 64}, Vec2{0, -64}}) {
            // Telling the layer again has the set worked out afresh at the starting place, so that
            // each way is tested from there.
            ground.setGroundlayer(&layer);
            lookAt({25000, 12800});
            lookAt(Vec2{25000, 12800} + way);
            layer.setUseTileClipp(false);
            const size_t all = drawnTiles();
            layer.setUseTileClipp(true);
            EXPECT_GT(all, 50u);
            // Clipping may leave out up to a tenth of the tiles drawn without it, for these can
            // lie outside the view. The grid of screen points below checks that none is missing
            // inside.
            EXPECT_GE(drawnTiles() * 10, all * 9) << zoom << ' ' << way.x << ' ' << way.y;
            for (float x = 0; x <= view.w; x += view.w / 8)
                for (float y = 0; y <= view.h; y += view.h / 8) {
                    const Vec2 tile = RenderMgr::convertNodeCoordToTileCoord(
                        &layer, ground.GetMapPosOfScreenPos({x, y}), 0);
                    // Rounds to the nearest tile, as whole coordinates lie in the middle of a
                    // tile: 12.6 + 0.5 = 13.1 gives column 13.
                    const int column = int(std::floor(tile.x + 0.5f)), row = int(std::floor(tile.y + 0.5f));
                    EXPECT_TRUE(TMXLayer::s_validTileSet.count(TMXLayer::keyOfTile(column, row)))
                        << zoom << ": " << x << ' ' << y;
                }
        }
    }
}

TEST_F(RenderMgrTest, groundThatMovesShowsOtherTiles)
{
    TMXLayer& layer = layOut();
    layer.setUseTileClipp(true);
    lookAt({25000, 12800});
    for (const float y : {0.f, 900.f, -900.f}) {
        // The place looked at stays the same, so the set has to be renewed because the ground
        // itself has moved.
        ground.MoveDistanceMap(y);
        frame();
        for (const Vec2 corner : {Vec2{0, 0}, Vec2{view.w, 0}, Vec2{0, view.h}, Vec2{view.w, view.h}}) {
            const Vec2 tile =
                RenderMgr::convertNodeCoordToTileCoord(&layer, ground.GetMapPosOfScreenPos(corner), 0);
            const int column = int(std::floor(tile.x + 0.5f)), row = int(std::floor(tile.y + 0.5f));
            EXPECT_TRUE(TMXLayer::s_validTileSet.count(TMXLayer::keyOfTile(column, row)))
                << y << ": " << corner.x << ' ' << corner.y;
        }
    }
}

TEST_F(RenderMgrTest, tilesAreThereAsSoonAsTheirLayerIsTold)
{
    TMXLayer& layer = layOut();
    layer.setUseTileClipp(true);
    ground.setGroundlayer(nullptr);
    lookAt({25000, 12800});
    EXPECT_EQ(drawnTiles(), 0u);
    ground.setGroundlayer(&layer);
    // A plain frame and not drawnTiles, which would ask for a redraw itself and hide that
    // setGroundlayer has to bring one about.
    frame();
    EXPECT_GT(Renderer::singleton().getStatistics().vertices / 4, 50u);
}

TEST_F(RenderMgrTest, tilesInViewAreLookedForAfterAWhileOnly)
{
    layOut();
    lookAt({25000, 12800});
    const auto first = TMXLayer::s_validTileSet;
    EXPECT_FALSE(first.empty());
    // A marker in place of the real set: if its size is still 1, nobody has looked for tiles
    // again. A way of 64 leaves it, 65 from the place of the last search replaces it.
    TMXLayer::s_validTileSet = {1};
    lookAt({25064, 12800});
    EXPECT_EQ(TMXLayer::s_validTileSet.size(), 1u);
    lookAt({25065, 12800});
    EXPECT_GT(TMXLayer::s_validTileSet.size(), 50u);
}

TEST_F(RenderMgrTest, theGroundAndTheScreensAreNeverSeenByTheSameCamera)
{
    // Notes the view and projection of each pass that draws it, which tells how often and by which
    // camera it was seen.
    struct Seen : Node {
        void draw(Renderer& renderer, const Mat4&) override { views.push_back(renderer.getViewProjection()); }
        std::vector<Mat4> views;
    };
    layOut();
    auto onGround = make<Seen>(), onScreen = make<Seen>(), effect = make<Seen>(), hidden = make<Seen>();
    map->getParent()->addChild(onGround);
    ground.CreateUINode(*scene)->addChild(onScreen);
    scene->addChild(effect);
    scene->addChild(hidden);
    hidden->setVisible(false);
    ground.setGroundZoomScale(2);
    frame();
    ASSERT_EQ(onGround->views.size(), 1u);
    EXPECT_EQ(onGround->views[0], ground.getCameraGround()->getViewProjection());
    EXPECT_EQ(onScreen->views, std::vector{Camera::standardViewProjection(view)});
    EXPECT_EQ(effect->views.size(), 1u);
    // Switching nodes on and off between the passes must not make a node visible that was hidden
    // before.
    EXPECT_FALSE(hidden->isVisible());
    // Outside its own pass the ground is kept hidden; setHootVisible brings it back until it is
    // called with false.
    EXPECT_FALSE(onGround->isShown());
    ground.setHootVisible(true);
    EXPECT_TRUE(onGround->isShown());
    ground.getCameraGround()->setVisible(false); // a full screen covers it
    ground.setHootVisible(false);
    frame();
    // With its camera hidden the ground is left out, so the count is still that of the first
    // frame.
    EXPECT_EQ(onGround->views.size(), 1u);
}
