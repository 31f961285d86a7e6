// The desktop program: it carries the game's library, as the activity does on a phone.
#include "Engine/App/Application.h"
#include "Engine/App/Director.h"
#include "Engine/App/MainThread.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/MessageBox.h"
#include "Engine/Java/JavaCallback.h"
#include "Engine/Render/Renderer.h"
#include "Host/JavaSide.h"
#include "Host/ScriptDriver.h"
#include "Host/Window.h"

#include <SDL2/SDL.h>
#include <malloc.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <optional>
#include <utility>

namespace {

constexpr char kHelp[] = R"(The game on a desktop.

  --headless           without a window; pictures can still be taken
  --size WxH           of the window, in pixels (768x1366)
  --resources DIR      look for files there first; may be repeated
  --data DIR           where the game keeps what it stores
  --statistics         show what frames cost
  --ahead SECONDS      the clock is so far ahead
  --server HOST:PORT   a login server in place of the configured list; may be repeated
  --script FILE        play these commands ("-": from standard input), then end

Commands of a script, one a line; a name is that of a visible control, screen or text (of several the frontmost, in a
list the last), "Screen/control" names a control of one screen; X and Y count from the lower left:
  wait NAME [seconds]   until it is there      tap NAME | tap X Y         drag X1 Y1 X2 Y2 [seconds]
  reach TEXT            until `state` has it
  type TEXT             into the open field    back                       open CLASS
  wheel STEPS           of the mouse, in the middle of the screen; above 0 a map comes nearer
  pause SECONDS         in the background      java NAME ARGUMENTS        a callback from the Java side
  server COMMAND        to the local server: "/event 601 before", see local_server --help
  if NAME COMMAND       only while that is there
  picture FILE.png      tree                   state                      sleep SECONDS              quit
  time WORDS            since the program began    frames SECONDS         how many are drawn meanwhile
)";

struct Arguments {
    bool headless = false, statistics = false;
    int width = 768, height = 1366;
    int64_t aheadSec = 0;
    std::vector<std::string> resources, servers;
    std::string data, script;
};

std::optional<Arguments> parse(int count, char** words)
{
    Arguments a;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--headless" || word == "--statistics") {
            (word == "--headless" ? a.headless : a.statistics) = true;
            continue;
        }
        const char* value = i + 1 < count ? words[++i] : nullptr;
        if (word == "--help" || !value) return std::nullopt;
        if (word == "--size") {
            if (std::sscanf(value, "%dx%d", &a.width, &a.height) != 2 || a.width < 64 || a.height < 64)
                return std::nullopt;
        } else if (word == "--resources") {
            a.resources.push_back(std::filesystem::absolute(value));
        } else if (word == "--data") {
            a.data = std::filesystem::absolute(value);
        } else if (word == "--ahead") {
            a.aheadSec = std::atoll(value);
        } else if (word == "--server") {
            a.servers.push_back(value);
        } else if (word == "--script") {
            a.script = value;
        } else {
            std::fprintf(stderr, "There is no option %s.\n\n", word.c_str());
            return std::nullopt;
        }
    }
    return a;
}

std::string defaultData()
{
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    return (data && *data ? std::string(data) : std::string(home ? home : ".") + "/.local/share") +
        "/pennywold";
}

// The frame loop: real time, one frame an interval, and the pauses that a script or the window makes.
class Loop {
public:
    Loop(Application& game, Window& window) : m_game(game), m_window(window)
    {
        window.onBackground = [this] { enterBackground(); };
        window.onForeground = [this] { leaveBackground(); };
    }
    void pause(float seconds) // of a script: nobody waits for it
    {
        enterBackground();
        m_game.clockMoved(int64_t(seconds * 1000));
        leaveBackground();
        m_gapSec = seconds;
    }
    int countDrawnFrames() const { return m_drawnFrames; }
    int run(ScriptDriver* script)
    {
        auto last = Clock::now();
        while (m_window.handleEvents() && !Director::singleton().isEnding()) {
            const auto now = Clock::now();
            if (script) {
                const auto result = script->frame(secondsOf(now - last));
                if (result == ScriptDriver::Result::Finished) break;
                if (result == ScriptDriver::Result::Failed) return 1;
            }
            if (Director::singleton().frame(secondsOf(now - last), std::exchange(m_gapSec, 0.f))) {
                m_window.present();
                ++m_drawnFrames;
            }
            last = now;
            const std::chrono::duration<float> interval(Director::singleton().getFrameInterval());
            MainThread::sleepUntil(now + std::chrono::duration_cast<Clock::duration>(interval));
        }
        return 0;
    }

private:
    using Clock = std::chrono::steady_clock;
    static float secondsOf(Clock::duration time) { return std::chrono::duration<float>(time).count(); }
    void enterBackground()
    {
        m_left = Clock::now();
        m_game.applicationDidEnterBackground();
    }
    void leaveBackground()
    {
        m_gapSec = secondsOf(Clock::now() - m_left);
        m_game.applicationWillEnterForeground();
    }
    Application& m_game;
    Window& m_window;
    Clock::time_point m_left;
    float m_gapSec = 0; // for the first frame after a pause
    int m_drawnFrames = 0;
};

int play(const Arguments& arguments)
{
    Files& files = Files::singleton();
    std::vector<std::string> roots = arguments.resources;
    roots.push_back(SAMPLE_DIR);
    files.setResourceRoots(roots);
    files.setWritableDirectory(arguments.data.empty() ? defaultData() : arguments.data);

    Application& game = *createApplication();
    auto window = Window::open({
        .title = "Pennywold",
        .width = arguments.width,
        .height = arguments.height,
        .isShown = !arguments.headless,
        .gl = game.initGLContextAttrs(),
    });
    const char* driver = SDL_GetCurrentVideoDriver(); // without a display it may be one that shows nothing
    if (!window || (!arguments.headless && driver == std::string_view("offscreen"))) {
        std::fprintf(stderr, "There is no display that can show the game; --headless plays without one.\n");
        return 1;
    }
    if (!arguments.headless && arguments.script.empty()) // else nobody is there to close it
        setMessageBox([](const std::string& text, const std::string& title) {
            logLine("%s: %s", title.c_str(), text.c_str());
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_WARNING, title.c_str(), text.c_str(), nullptr);
        });
    game.clockMoved(arguments.aheadSec * 1000);
    answerAsJavaSide(arguments.servers);
    if (!game.applicationDidFinishLaunching()) return 1;
    if (arguments.statistics) Director::singleton().setShowingStatistics(true);

    Loop loop(game, *window);
    std::unique_ptr<ScriptDriver> script;
    if (!arguments.script.empty())
        script = std::make_unique<ScriptDriver>(
            arguments.script,
            ScriptDriver::Host{
                .pause = [&](float seconds) { loop.pause(seconds); },
                .savePicture =
                    [](const std::string& file) { return Renderer::singleton().savePicture(file); },
                .countDrawnFrames = [&] { return loop.countDrawnFrames(); },
                .callFromJava = &jni::Callback::call,
            });
    const int status = loop.run(script.get());
    game.applicationWillEnd();
    return status;
}

} // namespace

int main(int count, char** words)
{
    mallopt(M_MMAP_THRESHOLD, 128 * 1024); // pictures that are gone leave no holes behind
    const auto arguments = parse(count, words);
    if (!arguments) {
        std::fputs(kHelp, count == 2 && !std::strcmp(words[1], "--help") ? stdout : stderr);
        return count == 2 && !std::strcmp(words[1], "--help") ? 0 : 2;
    }
    const int status = play(*arguments);
    Singles::endAll();
    SDL_Quit();
    return status;
}
