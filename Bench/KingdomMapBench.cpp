// The kingdom map with 5,000 objects known, about 100 of them in view, and ten marches. What a frame costs while the map is
// dragged, while only the marches walk, and how long the worst one takes. Processor time of the main thread, no GL.
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Layout/PictureIndex.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Logic/GameReloadManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Render/RenderMgr.h"
#include "Tests/Directories.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Map/KingdomMapView.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <ctime>

namespace {

// Puts objects and marches on the kingdom map and measures frames in three phases: the first ones,
// then a still view with marches, then a drag. The clock counts processor time of the calling
// thread, so waiting and work on other threads are left out. The scene and managers are set up
// before the view is shown, and the map is filled after that. The phases share one map and build
// on each other, so their order matters.
double threadSec()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

void fill(KingdomMap& map, int objects) // every other tile is taken, from the middle of the view outwards
{
    // The smallest square that holds all objects: 5000 gives side 71 and tiles 579 to 719, 100
    // gives side 10 and tiles 640 to 658, both in steps of two.
    const int side = int(std::ceil(std::sqrt(objects)));
    for (int i = 0; i < objects; ++i) {
        const auto x = uint16_t(650 - side + i % side * 2), y = uint16_t(650 - side + i / side * 2);
        // Starts as a monster and is replaced below for two of every three, so i % 3 == 2 keeps
        // it. Ids are i + 1, and the count of models further down relies on that.
        MapRecord record = SMonsterSyncInfoBase{
            .objectId = i + 1, .monsterId = uint32_t(1001 + i % 12), .tileX = x, .tileY = y};
        if (i % 3 == 0)
            record = SCastleSynInfoBase{
                .objectId = i + 1,
                .castleLevel = uint8_t(1 + i % 10),
                .tileX = x,
                .tileY = y,
                .playerName = "Lord " + std::to_string(i),
                .leagueShortName = "SPN"};
        if (i % 3 == 1)
            record = SResourceSyncInfoBase{
                .objectId = i + 1, .resourceId = uint32_t(301 + i % 3), .tileX = x, .tileY = y};
        map.objectChanged(map.getObjects().put(*toMapObject(record)));
    }
}

void kingdomMap(benchmark::State& state)
{
    Files::singleton().setResourceRoots({kSampleDir});
    Files::singleton().setSearchPaths({"resource/", ""});
    for (const char* folder : {"theme", "icons", "city", "map", "people"})
        PictureIndex::singleton().add(std::string("art/") + folder + '/');
    auto scene = make<Scene>();
    Director::singleton().runScene(scene); // first: what begins first ends last
    GameReloadManager::singleton();
    UIManager::singleton().initialize(scene.get());
    Director::singleton().frame(0);
    RenderMgr::singleton().Init();
    KingdomMapView& view = KingdomMapView::singleton();
    KingdomMap& map = KingdomMap::singleton();
    view.show();
    fill(map, int(state.range(0)));
    for (int i = 0; i < 10; ++i) {
        ModelMarchInfo march;
        // Starts run from x 640 to 649 and ends from 655 down to 646, so the ten routes cross near
        // the middle of the view.
        march.marchId = i + 1, march.ownerId = 5, march.marchType = 1, march.speed = 100;
        march.srcTileX = uint16_t(640 + i), march.srcTileY = 640, march.destTileX = uint16_t(655 - i),
        march.destTileY = 665;
        march.receivedMs = SSTimer::getTimeCountMS();
        march.armies = {{.soldierCount = 900, .soldierId = 1001}, {.soldierCount = 900, .soldierId = 2001}};
        map.marchChanged(march);
    }
    const auto frames = [&](const char* name, int count, auto step) {
        std::vector<double> times;
        for (int i = 0; i < count; ++i) {
            // Runs before the clock is read: what moving the view costs in the call itself is not
            // counted, only what it causes in the frame.
            step(i);
            const double begin = threadSec();
            Director::singleton().frame(1 / 30.f);
            times.push_back(threadSec() - begin);
        }
        double total = 0;
        for (const double time : times)
            total += time;
        std::ranges::sort(times);
        state.counters[std::string(name) + " us"] = total / count * 1e6;
        // Needs the sorted times. Of 300 frames it takes index 297; of 30 it takes index 29, which
        // is also the worst.
        state.counters[std::string(name) + " 99% us"] = times[times.size() * 99 / 100] * 1e6;
        state.counters[std::string(name) + " worst us"] = times.back() * 1e6;
    };
    for (auto _ : state) {
        view.focusPos({650, 650});
        // A phase of its own, so that the cost of bringing objects into view does not spoil the
        // figures of the later ones.
        frames("first", 30, [](int) {});
        int models = 0;
        // Asks for each id that fill() gave out and counts those the view has an object for.
        for (int64_t id = 1; id <= state.range(0); ++id)
            models += view.findMapObj(id) != nullptr;
        state.counters["models"] = models;
        frames("marches", 300, [](int) {});
        state.counters["draw calls"] = double(Renderer::singleton().getStatistics().drawCalls);
        // Goes from tile 620 to about 710 in steps of 0.15, so objects leave on one side and come
        // in on the other.
        frames("drag", 600, [&](int i) { view.focusPos({620 + float(i) * 0.15f, 650}); });
    }
    view.close();
    scene->removeAllChildren();
    // The last handle here is let go and the pool drained before the singletons end, so that
    // nothing of the scene outlives them.
    scene = {};
    ReleasePool::drain();
    Singles::endAll();
}
// One iteration already draws 930 frames, and a second would overwrite the counters.
BENCHMARK(kingdomMap)->ArgName("objects")->Arg(100)->Arg(5000)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
