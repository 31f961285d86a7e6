// What it costs to open a layout: reading its file, making 200 controls, entering the scene and the first frame.
// "ratio" compares that with parsing its text alone.
#include "Bench/Compare.h"
#include "Engine/App/Director.h"
#include "Engine/Core/Files.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Scene/Scene.h"

namespace {

std::string layoutOf(int controls)
{
    std::string text = "panel - 0 0 768 1366 \"\" image=box.svg\n";
    for (int i = 1; i < controls; i += 4) {
        const std::string n = std::to_string(i), y = std::to_string(i * 6);
        text += "  panel m_pRow_" + n + " 20 " + y + " 728 60 clip pin=left,right\n";
        text += "    image m_pIcon_" + n + " 10 5 50 50 image=box.svg\n";
        text +=
            "    text m_pName_" + n + " 70 10 300 40 \"The name of row " + n + "\" size=24 color=#ffe0a0\n";
        text += "    button m_pBtn_" + n + " 600 5 120 50 \"Go\" image=box.svg size=24 outline=1\n";
    }
    return text;
}

void openLayout(benchmark::State& state)
{
    const std::string text = memoryFiles()["bench.csb"] = layoutOf(200);
    memoryFiles()["box.svg"] = "<svg viewBox='0 0 50 50'><path d='M0 0h50v50H0z'/></svg>";
    const auto scene = make<Scene>();
    Director::singleton().runScene(scene);
    const auto open = [&] {
        LayoutCache::singleton().purge();
        const auto root = loadLayout("bench.csb");
        scene->addChild(root);
        Director::singleton().frame(0);
        root->removeFromParent();
    };
    open(); // the letters and the picture stay
    compare(
        state,
        [&] {
            open();
            ReleasePool::drain();
        },
        [&] {
            std::string problem;
            benchmark::DoNotOptimize(parseLayout(text, problem));
        });
    Singles::endAll();
    memoryFiles().clear();
}
BENCHMARK(openLayout)->UseManualTime();

} // namespace
