// What a frame costs the processor, the GL driver left out. Each figure stands beside a plain loop that does the least
// work possible: "ratio" says how many times longer the engine takes than that loop did in the same run.
#include "Engine/App/Director.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Scene/Scene.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

// Measures one frame of 10,000 sprites when all move, all turn, one changes or none does.
// plainLoop() comes first and leaves the time of its frame in a shared variable; the other
// benchmarks divide by it, so it has to stay registered ahead of them. Each of those builds a
// World, lets measure() run its frames, and reports while the World still lives, since its
// destructor ends the singletons.
constexpr int kSprites = 10'000;
constexpr float kSide = 32;

// Spreads the sprites over 768 by 1366 units and gives the same places on every run: sprite 200
// lands at 1400 % 768 = 632 and 2600 % 1366 = 1234.
Vec2 placeOf(int sprite)
{
    return {float(sprite * 7 % 768), float(sprite * 13 % 1366)};
}
constexpr Vec2 kStep{0.25f, 0.5f};

double s_plainSec = 0; // one frame of the plain loop

// Runs the frames and keeps the mean time of one.
template <class Frame>
double measure(benchmark::State& state, Frame frame)
{
    int frames = 0;
    const auto begin = std::chrono::steady_clock::now();
    // Frames are numbered from 1, and the step receives that number to derive a changing position
    // or angle.
    for (auto _ : state)
        frame(++frames);
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() / frames;
}

void plainLoop(benchmark::State& state)
{
    std::vector<Vec2> places(kSprites);
    std::vector<Vertex> vertices(kSprites * 4);
    for (int i = 0; i < kSprites; ++i)
        places[size_t(i)] = placeOf(i);
    s_plainSec = measure(state, [&](int) {
        for (int i = 0; i < kSprites; ++i) {
            const Vec2 at = places[size_t(i)] += kStep;
            // Bit 0 of the corner moves right and bit 1 moves up in y: corner 3 is {x + 32, y +
            // 32}. The second texture coordinate runs the other way, from 1 to 0.
            for (int corner = 0; corner < 4; ++corner)
                vertices[size_t(i * 4 + corner)] = {
                    at.x + (corner % 2 ? kSide : 0),
                    at.y + (corner / 2 ? kSide : 0),
                    0,
                    {},
                    float(corner % 2),
                    1 - float(corner / 2)};
        }
        benchmark::DoNotOptimize(vertices.data());
        // Makes the compiler treat the vertices as read, so that the writes of each frame really
        // happen.
        benchmark::ClobberMemory();
    });
}
BENCHMARK(plainLoop);

class World {
public:
    World()
    {
        Image image{256, 256};
        image.pixels.resize(256 * 256 * 4);
        Frame frame(make<Texture>(std::move(image)));
        frame.size = {kSide, kSide};
        auto scene = make<Scene>();
        for (int i = 0; i < kSprites; ++i) {
            // Cuts the 256 by 256 picture into 8 by 8 cells of 32: sprite 10 takes the cell at
            // {64, 32}. All sprites share one texture.
            frame.rect = {float(i % 8) * kSide, float(i / 8 % 8) * kSide, kSide, kSide};
            auto sprite = make<Sprite>();
            sprite->setFrame(frame);
            sprite->setPosition(placeOf(i));
            // A borrowed pointer. The scene holds the sprite once the local handle is gone, so it
            // is valid only while the scene lives.
            sprites.push_back(sprite.get());
            scene->addChild(sprite);
        }
        Director::singleton().runScene(scene);
        // One frame ahead of the clock, so that work done only for a new scene is not measured.
        Director::singleton().frame(0);
    }
    ~World() { Singles::endAll(); }
    std::vector<Sprite*> sprites;
};

void report(benchmark::State& state, double seconds)
{
    state.counters["ratio"] = seconds / s_plainSec;
    // The renderer is asked after the frames have run, because measure() is evaluated as an
    // argument before this body starts.
    state.counters["draw calls"] = double(Renderer::singleton().getStatistics().drawCalls);
}

void movingSprites(benchmark::State& state)
{
    World world;
    report(state, measure(state, [&](int) {
               for (Sprite* sprite : world.sprites)
                   sprite->setPosition(sprite->getPosition() + kStep);
               Director::singleton().frame(0);
           }));
}
BENCHMARK(movingSprites);

void turningSprites(benchmark::State& state)
{
    World world;
    report(state, measure(state, [&](int frame) {
               for (Sprite* sprite : world.sprites)
                   sprite->setRotation(float(frame));
               Director::singleton().frame(0);
           }));
}
BENCHMARK(turningSprites);

void oneChangeAmongMany(benchmark::State& state)
{
    World world;
    report(state, measure(state, [&](int frame) {
               // Successive frames give different x, so the sprite really changes each time while
               // the other 9,999 stay still.
               world.sprites[0]->setPosition({float(frame % 768), 0});
               Director::singleton().frame(0);
           }));
}
BENCHMARK(oneChangeAmongMany);

void unchangedFrame(benchmark::State& state)
{
    World world;
    // Nothing is touched between frames, which leaves the cost of a frame that has nothing new to
    // show.
    report(state, measure(state, [](int) { Director::singleton().frame(0); }));
}
BENCHMARK(unchangedFrame);

} // namespace
