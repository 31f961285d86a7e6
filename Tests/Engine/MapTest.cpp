#include "Engine/Map/Ground.h"
#include "Engine/Map/TmxMap.h"
#include "Tests/Engine/EngineTest.h"

static std::string mapWith(const std::string& data, const std::string& attributes = "encoding='csv'")
{
    return "<map orientation='isometric' width='3' height='2' tilewidth='64' tileheight='32'>"
           "<properties><property name='season' value='autumn'/></properties>"
           "<tileset firstgid='1' name='ground' tilewidth='64' tileheight='32' spacing='2' margin='1'>"
           "<image source='ground.png' width='200' height='100'/>"
           "<tile id='1'><properties><property name='kind' value='water'/></properties><animation>"
           "<frame tileid='1' duration='500'/><frame tileid='4' duration='250'/><frame tileid='5' "
           "duration='0'/>"
           "</animation></tile></tileset>"
           "<layer name='land' width='3' height='2' opacity='0.5'><data " +
        attributes + ">" + data +
        "</data></layer>"
        "<objectgroup name='places'><object id='4' name='gate' x='10' y='20' width='5' height='6'>"
        "<polygon points='0,0 10,-5.5'/></object></objectgroup></map>";
}

class MapTest : public EngineTest {};

TEST_F(MapTest, ReadsTilesObjectsAndProperties)
{
    std::string problem;
    const auto map = TmxMap::parse(mapWith("1,2,0, 2147483651,1073741825,536870913"), "maps/", problem);
    ASSERT_TRUE(map) << problem;
    EXPECT_EQ(map->orientation, TmxMap::Orientation::Isometric);
    EXPECT_EQ(map->properties["season"], "autumn");
    EXPECT_EQ(map->tileProperties[2]["kind"], "water");
    ASSERT_EQ(map->animations[2].size(), 2u);
    EXPECT_EQ(map->animations[2][1].id, 5);
    EXPECT_EQ(map->animations[2][1].seconds, 0.25f);
    EXPECT_EQ(map->tilesets[0].image, "maps/ground.png");
    EXPECT_EQ(map->tilesets[0].getPx(5), (Rect{67, 35, 64, 32}));
    EXPECT_EQ(map->layers[0].tiles, (std::vector<TmxMap::Tile>{1, 2, 0, 0x8003, 0x4001, 0x2001}));
    EXPECT_EQ(map->groups[0].objects[0].points, (std::vector<Vec2>{{0, 0}, {10, -5.5f}}));
}

TEST_F(MapTest, TilesComeInSeveralEncodings)
{
    const struct {
        const char *name, *data, *attributes, *problem;
    } cases[] = {
        {"plain", "AQAAAAIAAAADAAAABAAAAAUAAAAGAAAA", "encoding='base64'", ""},
        {"zlib", "eJxjZGBgYAJiZiBmAWJWIGYDYgAA+AAW", "encoding='base64' compression='zlib'", ""},
        {"too few", "1,2,3", "encoding='csv'", "a layer has too few tiles"},
        {"cut off", "AQAAAAIAAAAD", "encoding='base64'", "a layer's tiles are cut off"},
        {"ids above 12 bits", "4096,1,1,1,1,1", "encoding='csv'", "a tile's id is above 4095"},
        {"unknown", "1", "encoding='runes'", "unknown encoding of tiles"},
    };
    for (const auto& c : cases) {
        std::string problem;
        const auto map = TmxMap::parse(mapWith(c.data, c.attributes), "", problem);
        EXPECT_EQ(problem, c.problem) << c.name;
        if (!map) continue;
        EXPECT_EQ(map->layers[0].tiles, (std::vector<TmxMap::Tile>{1, 2, 3, 4, 5, 6})) << c.name;
    }
}

TEST_F(MapTest, CutOffAndGarbledFilesAreRefused)
{
    const std::string whole = mapWith("1,2,3,4,5,6");
    std::string problem;
    for (size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(TmxMap::parse(whole.substr(0, length), "", problem));
    for (size_t at = 0; at < whole.size(); ++at) {
        std::string changed = whole;
        changed[at] = char(changed[at] ^ 2);
        TmxMap::parse(changed, "", problem); // must not crash, whatever it makes of it
    }
    EXPECT_FALSE(TmxMap::load("none.tmx"));
    EXPECT_EQ(log(), "none.tmx: missing\n");
}

TEST_F(MapTest, TheGroundProjectsBothWays)
{
    const Size view = View::singleton().getDesignSize();
    Ground& ground = Ground::singleton();
    ground.setCameraPosition({view.w / 2, view.h / 2, Ground::getEyeDistance()});
    for (const float tilt : {0.f, -20.f, -35.f}) {
        ground.set({0, 100, 0}, tilt);
        for (const Vec2 screen : {Vec2{0, 0}, Vec2{100, 300}, Vec2{view.w, view.h / 2}}) {
            const Vec3 point = ground.getPointOfScreen(screen);
            const Vec2 back = ground.getScreenOfPoint(point);
            EXPECT_NEAR(back.x, screen.x, 0.1) << tilt;
            EXPECT_NEAR(back.y, screen.y, 0.1) << tilt;
            EXPECT_NEAR(point.x, tilt == 0 ? screen.x : point.x, 0.1) << "one to one on the flat plane";
        }
    }
    const auto corners = ground.getCorners();
    EXPECT_LT(corners[0].x, corners[2].x) << "the far edge is wider";
}
