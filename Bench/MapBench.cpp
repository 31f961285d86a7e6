// A long scroll over the sample's world map, 1,280 by 1,280 tiles on the tilted ground. The worst frame counts as much
// as the average one: a hitch is seen. Both are processor time of the main thread, the GL driver left out; "ratio" says
// how many times longer the average frame takes than a plain loop that writes as many corners.
#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Scene/Scene.h"
#include "Render/RenderMgr.h"
#include "Render/TMXBlock.h"
#include "Render/TMXTiledMap.h"
#include "Tests/Directories.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

namespace {

double threadSec()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

double plainLoopSec(size_t corners)
{
    std::vector<Vertex> vertices(corners);
    const double begin = threadSec();
    constexpr int kRounds = 200;
    for (int round = 0; round < kRounds; ++round) {
        for (size_t i = 0; i < corners; ++i)
            vertices[i] = {float(i), float(round), 0, {}, 0, 1};
        benchmark::DoNotOptimize(vertices.data());
        benchmark::ClobberMemory();
    }
    return (threadSec() - begin) / kRounds;
}

// From one corner of the land to the other, 40 units a frame: a fast fling.
void longScroll(benchmark::State& state)
{
    Files::singleton().setResourceRoots({kSampleDir + "resource"});
    const Size view = View::singleton().getDesignSize();
    auto scene = make<Scene>();
    Director::singleton().runScene(scene);
    RenderMgr& ground = RenderMgr::singleton();
    ground.Init();
    const auto scrollView = make<OffsetScrollView>(view);
    ground.InitGround({}, -25);
    Node* mapNode = ground.CreateGroundNode(*scene, scrollView.get(), nullptr);
    const auto map = vellow::TMXTiledMap::create(
        "pmrt_new/map/big_map.tmx", int(state.range(0)), vellow::TMXTiledMap::Use::Ground);
    mapNode->addChild(map);
    ground.setGroundlayer(map->getLayers()[0]);
    map->getLayers()[0]->setUseTileClipp(true);
    ground.setGroundZoomScale(float(state.range(1)) / 10);

    std::vector<double> frames;
    size_t mostQuads = 0, mostBlocks = 0, corners = 0;
    const auto lookAt = [&](Vec2 tile) {
        const Vec2 place = RenderMgr::convertTileCoordToNodeCoord(map->getLayers()[0], tile, 40);
        scrollView->setOffset(Vec2{view.w / 2, view.h / 2} - place);
        ground.MoveMapToScreenCenter(place);
    };
    lookAt({30, 30});
    Director::singleton().frame(0);
    for (auto _ : state)
        for (float tile = 30; tile < 1170; tile += 0.3f) {
            lookAt({tile, tile * 0.7f + 100});
            const double begin = threadSec();
            Director::singleton().frame(1 / 30.f);
            frames.push_back(threadSec() - begin);
            size_t blocks = 0, quads = 0;
            for (const auto* layer : map->getLayers())
                for (const auto* block : layer->getBlocks())
                    ++blocks, quads += block->getQuads();
            mostBlocks = std::max(mostBlocks, blocks);
            mostQuads = std::max(mostQuads, quads);
            corners = std::max(corners, Renderer::singleton().getStatistics().vertices);
        }
    double total = 0;
    for (const double seconds : frames)
        total += seconds;
    const double average = total / double(frames.size());
    std::sort(frames.begin(), frames.end());
    state.counters["average us"] = average * 1e6;
    state.counters["worst us"] = frames.back() * 1e6;
    state.counters["99.9 % us"] = frames[frames.size() * 999 / 1000] * 1e6;
    state.counters["worst / average"] = frames.back() / average;
    state.counters["ratio"] = average / plainLoopSec(corners);
    state.counters["most tiles held"] = double(mostQuads);
    state.counters["most blocks"] = double(mostBlocks);
    ground.clearMap();
    scene = {};
    Singles::endAll();
}
BENCHMARK(longScroll)
    ->ArgNames({"block depth", "zoom x 10"})
    ->Args({5, 10})
    ->Args({5, 14})
    ->Args({1, 10})
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

} // namespace
