#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

class Node;

// What a host starts, pauses and asks. The game makes exactly one, in createApplication.
class Application {
public:
    struct GLAttributes {
        int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
    };
    virtual ~Application() = default;
    virtual GLAttributes initGLContextAttrs() { return {}; } // before there is a view
    virtual bool applicationDidFinishLaunching() = 0;        // false: the game can't start
    virtual void applicationDidEnterBackground() {}
    virtual void applicationWillEnterForeground() {}
    virtual bool applicationCanClose() { return true; }
    virtual void applicationWillEnd() {} // the host ends the game's managers next

    // For scripts and tests that drive the game from outside.
    virtual std::vector<std::pair<std::string, Node*>> getOpenScreens() { return {}; } // the topmost last
    // What a screen calls by a name that its layout lacks: "go_2" is the button of the second task.
    virtual Node* findControl(const std::string& /*name*/) { return nullptr; }
    virtual std::string getText(const std::string& /*id*/) { return {}; } // empty when there is none of that id
    virtual bool openScreen(const std::string& /*className*/) { return false; }
    virtual std::string describeState() { return {}; }
    virtual void clockMoved(int64_t /*milliseconds*/) {} // as if so much time had passed

    static Application* current();
    Application();
};

// What the game's library exports for its host.
extern "C" Application* createApplication();

// The device as the platform reports it.
struct Device {
    std::string language = "en"; // ISO 639-1
};
Device& device();
