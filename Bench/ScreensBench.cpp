// Draw calls of the busiest screens, counted as on a phone: its graphics card takes several textures in one call, and
// neighbours part where the program, the blending or the clip changes. No yardstick: a call costs the same everywhere.
#include "Engine/App/Director.h"
#include "Engine/Render/Renderer.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/Samples.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

class Player final : public ScreenTest { // in his game, with one screen open
public:
    explicit Player(const Sample& sample)
    {
        setDevice(720, 1280);
        enterSample();
        m_screen = sample.open();
        run(2); // its opening effect
    }
    ~Player() override
    {
        m_screen = {};
        TearDown();
    }
    const Renderer::Statistics& draw()
    {
        Director::singleton().redraw();
        Director::singleton().frame(0);
        return Renderer::singleton().getStatistics();
    }

private:
    void TestBody() override {}
    Ref<Node> m_screen;
};

void screen(benchmark::State& state, const char* name)
{
    const auto sample = std::ranges::find(Samples::all(), std::string_view(name), &Sample::name);
    if (sample == Samples::all().end()) return state.SkipWithError("there is no such sample");
    Player player(*sample);
    for (auto _ : state)
        player.draw();
    state.counters["draw calls"] = double(player.draw().drawCalls);
}

#define SCREEN(name) BENCHMARK_CAPTURE(screen, name, name)->Unit(benchmark::kMicrosecond)
SCREEN("hud");
SCREEN("item cells");
SCREEN("item panel");
SCREEN("rewards many");
SCREEN("chat");
SCREEN("mail");
SCREEN("hero skills");
SCREEN("research tree");
SCREEN("event hub");
SCREEN("battlefield");

} // namespace
