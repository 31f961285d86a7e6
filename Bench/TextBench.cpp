// What it costs to lay texts out. Each figure stands beside the font library measuring the same letters: "ratio" says
// how many times longer the engine takes than the library did in the same run.
#include "Engine/Text/FontFile.h"
#include "Engine/Widgets/RichText.h"

#include <SDL2/SDL_ttf.h>
#include <benchmark/benchmark.h>

#include <chrono>

namespace {

constexpr int kShortElements = 100;

// Whole sentences of 52 bytes are added until 2000 are reached: 39 of them make 2028, which the
// resize cuts back. The letters are plain ASCII, so the cut cannot split a character.
std::string longText()
{
    std::string text;
    while (text.size() < 2000)
        text += "The march to the northern fortress takes two hours; ";
    text.resize(2000);
    return text;
}

// The counter decides both halves: 7 gives "17:" and 8 gives "18 left". The number stays between
// 10 and 59, so it has two digits in every element.
std::string shortText(int number) // a count-down's parts
{
    return std::to_string(10 + number % 50) + (number % 2 ? ":" : " left");
}

// The work gets a counter that starts at 1, so that it can vary its text from pass to pass.
// Building that text is timed too.
template <class Work>
double measure(benchmark::State& state, Work work) // the mean time of one
{
    int times = 0;
    const auto begin = std::chrono::steady_clock::now();
    for (auto _ : state)
        work(++times);
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() / times;
}

class Library {
public:
    Library() { TTF_Init(), m_font = TTF_OpenFont(findSystemFont("NotoSans-Regular").c_str(), 20); }
    // The font has to be closed while the library is still initialized.
    ~Library() { TTF_CloseFont(m_font), TTF_Quit(); }
    void measure(const std::string& text)
    {
        int width = 0;
        TTF_SizeUTF8(m_font, text.c_str(), &width, nullptr);
        benchmark::DoNotOptimize(width);
    }

private:
    TTF_Font* m_font;
};

// Written by the two library benchmarks and read as divisors by the rich text ones. Benchmarks run
// in the order of their registration, so each library benchmark has to stay above its partner.
double s_longSec = 0, s_shortSec = 0; // the library's

void libraryMeasures2000Letters(benchmark::State& state)
{
    Library library;
    const std::string text = longText();
    s_longSec = measure(state, [&](int) { library.measure(text); });
}
BENCHMARK(libraryMeasures2000Letters);

void richTextOf2000Letters(benchmark::State& state)
{
    const auto rich = make<RichText>();
    rich->setAdaptToContent(false);
    rich->setContentSize({500, 0});
    const std::string text = longText();
    const double seconds = measure(state, [&](int) {
        rich->setText(text);
        rich->layOut();
    });
    state.counters["ratio"] = seconds / s_longSec;
}
BENCHMARK(richTextOf2000Letters);

void libraryMeasures100Texts(benchmark::State& state)
{
    Library library;
    // Each pass starts one number further, so every one of the 100 places gets another text than
    // in the pass before.
    s_shortSec = measure(state, [&](int second) {
        for (int i = 0; i < kShortElements; ++i)
            library.measure(shortText(second + i));
    });
}
BENCHMARK(libraryMeasures100Texts);

void richTextOf100ElementsRewritten(benchmark::State& state)
{
    const auto rich = make<RichText>();
    const double seconds = measure(state, [&](int second) {
        // Without this the elements of all passes would pile up, 100 more each time.
        rich->clear();
        // The green part of the colour is the index, 0 to 99, so no two elements look alike.
        // Elements 4, 9, 14 and so on end a line, which makes 20 lines of five.
        for (int i = 0; i < kShortElements; ++i)
            rich->add(
                {.text = shortText(second + i),
                 .style = {.color = {255, uint8_t(i), 0}},
                 .endsLine = i % 5 == 4});
        rich->layOut();
    });
    state.counters["ratio"] = seconds / s_shortSec;
}
BENCHMARK(richTextOf100ElementsRewritten);

} // namespace
