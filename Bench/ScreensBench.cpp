// What screens cost a phone. No yardsticks: these are counts.
#include "Engine/App/Director.h"
#include "Engine/Render/Renderer.h"
#include "Tests/Engine/TemporaryDirectory.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/CMainUI.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>

namespace {

class Player final : TemporaryDirectory, public ScreenTest { // in his game
public:
    Player()
    {
        Files::singleton().setWritableDirectory(path);
        setDevice(720, 1280);
        enterSample();
        ScreenOpeners::singleton(); // else nobody ends the waiting of closed screens
    }
    ~Player() override { TearDown(); }
    using World::run;
    void open(std::string_view sample) // in place of the last one
    {
        ScreenClasses::open(std::string(sample));
        run(2);        // its opening effect
        server.sent(); // forgets its log, which would grow all the time
    }
    int countFrames(int seconds) // that are drawn, while nobody touches anything
    {
        constexpr float kFrameSec = 1 / 30.f;
        int drawn = 0;
        for (int i = 0; i < 30 * seconds; ++i) {
            sleep(kFrameSec);
            SSTimer::singleton().update();
            drawn += Director::singleton().frame(kFrameSec);
        }
        return drawn;
    }
    const Renderer::Statistics& draw()
    {
        Director::singleton().redraw();
        Director::singleton().frame(0);
        return Renderer::singleton().getStatistics();
    }

private:
    void TestBody() override {}
};

// Draw calls, counted as on a phone: its graphics card takes several textures in one call, and neighbours part where
// the program, the blending or the clip changes. Frames: while the player only looks at it, at 30 a second at most.
void screen(benchmark::State& state, const Sample& sample)
{
    Player player;
    player.open(sample.name);
    for (auto _ : state)
        player.draw();
    state.counters["draw calls"] = double(player.draw().drawCalls);
    state.counters["frames a second"] = player.countFrames(10) / 10.;
}

// The city with the main interface. How often it is drawn, start.txt counts in the running game.
void city(benchmark::State& state)
{
    Player player;
    showUniqueDialog<CMainUI>();
    showUniqueDialog<NewCityMapUI>();
    player.run(5);
    for (auto _ : state)
        player.draw();
    state.counters["draw calls"] = double(player.draw().drawCalls);
}
BENCHMARK(city)->Unit(benchmark::kMicrosecond);

// Memory that an hour of opening and closing everything leaves behind.
void openAndCloseAll(benchmark::State& state)
{
    Player player;
    size_t mostCalls = 0;
    const auto openAll = [&] {
        for (const Sample& sample : Samples::all()) {
            player.open(sample.name);
            const size_t calls = player.draw().drawCalls;
            if (calls > mostCalls) mostCalls = calls, state.SetLabel(std::string("busiest: ") + sample.name);
        }
        UIManager::singleton().purge();
        player.draw();
    };
    const auto inUse = [] {
        const auto memory = mallinfo2();
        return double(memory.uordblks + memory.hblkhd) / (1 << 20);
    };
    for (int i = 0; i < 5; ++i)
        openAll(); // until what is kept for good is there
    const double before = inUse();
    for (auto _ : state)
        openAll();
    state.counters["draw calls at most"] = double(mostCalls);
    state.counters["MB in use"] = before;
    state.counters["MB more each time"] = (inUse() - before) / double(state.iterations());
}
BENCHMARK(openAndCloseAll)->Unit(benchmark::kSecond)->Iterations(3);

} // namespace

void addScreens()
{
    for (const Sample& sample : Samples::all())
        benchmark::RegisterBenchmark((std::string("screen/") + sample.name).c_str(), screen, sample)
            ->Unit(benchmark::kMicrosecond)
            ->Iterations(20);
}
