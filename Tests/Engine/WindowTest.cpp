/*
 * Pushes SDL events into the queue, lets the window handle them and compares what reaches the
 * engine's listeners. Nothing is delivered before told() calls handleEvents(), so a test can line
 * up a whole gesture and check the order at once. Pixels count from the top of the window and
 * engine units from the bottom, which turns y around.
 */
#include "Host/Window.h"

#include "Engine/Events/EventDispatcher.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

#include <cstring>

namespace {

class WindowTest : public EngineTest {
protected:
    WindowTest()
    {
        View::singleton().setDesignSize({200, 200});
        window = openHiddenWindow(400, 400); // two pixels a unit
        touches->began = [this](Touch& touch) { return write("began", touch), true; };
        touches->moved = [this](Touch& touch) { write("moved", touch); };
        touches->ended = [this](Touch& touch) { write("ended", touch); };
        EventDispatcher::singleton().add(touches, 1);
        keys->released = [this](int key) { story += "key " + std::to_string(key) + "; "; };
        EventDispatcher::singleton().add(keys, 1);
    }
    // Not in the constructor, because ASSERT_TRUE needs a function it can return from; a failure
    // here keeps the test body from running.
    void SetUp() override { ASSERT_TRUE(window); }
    void TearDown() override
    {
        window.reset();
        EngineTest::TearDown();
    }
    void write(const char* what, const Touch& touch)
    {
        story += std::string(what) + ' ' + std::to_string(touch.getId()) + " at " +
            std::to_string(int(touch.getLocation().x)) + ' ' + std::to_string(int(touch.getLocation().y)) +
            "; ";
    }
    // SDL_Event is a union, so the type decides which member takes the position.
    static void mouse(unsigned type, int x, int y, unsigned char button = SDL_BUTTON_LEFT)
    {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION)
            event.motion.x = x, event.motion.y = y;
        else
            event.button.x = x, event.button.y = y, event.button.button = button;
        SDL_PushEvent(&event);
    }
    static void finger(unsigned type, SDL_FingerID id, float x, float y)
    {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id, event.tfinger.x = x, event.tfinger.y = y;
        SDL_PushEvent(&event);
    }
    // SDL copies an event when it is pushed, so one variable serves for both.
    static void key(int key, unsigned short modifiers = 0)
    {
        SDL_Event event{};
        event.key.keysym.sym = key, event.key.keysym.mod = modifiers;
        event.type = SDL_KEYDOWN;
        SDL_PushEvent(&event);
        event.type = SDL_KEYUP;
        SDL_PushEvent(&event);
    }
    std::string told()
    {
        EXPECT_TRUE(window->handleEvents());
        return std::exchange(story, {});
    }
    std::unique_ptr<Window> window;
    Ref<TouchListener> touches = make<TouchListener>();
    Ref<KeyListener> keys = make<KeyListener>();
    std::string story;
};

TEST_F(WindowTest, theMouseIsAFingerWhileItsLeftButtonIsDown)
{
    mouse(SDL_MOUSEMOTION, 1, 1);
    mouse(SDL_MOUSEBUTTONDOWN, 9, 9, SDL_BUTTON_RIGHT);
    // Two pixels a unit: 100, 100 becomes 50 and 200 - 50 = 150, and 120, 80 becomes 60 and 200 -
    // 40 = 160. Moves without the left button and the right button's press leave no trace.
    mouse(SDL_MOUSEBUTTONDOWN, 100, 100);
    mouse(SDL_MOUSEMOTION, 120, 80);
    mouse(SDL_MOUSEBUTTONUP, 120, 80);
    mouse(SDL_MOUSEMOTION, 1, 1);
    EXPECT_EQ(told(), "began 0 at 50 150; moved 0 at 60 160; ended 0 at 60 160; ");
}

TEST_F(WindowTest, fingersKeepTheirNumberUntilTheyAreLifted)
{
    // SDL gives positions as shares of the window. Lifting 77 frees number 0, which 99 then takes,
    // while 12 keeps its 1.
    finger(SDL_FINGERDOWN, 77, 0.5f, 0.5f);
    finger(SDL_FINGERDOWN, 12, 0, 0);
    finger(SDL_FINGERUP, 77, 0.5f, 0.5f);
    finger(SDL_FINGERMOTION, 12, 0.25f, 0);
    finger(SDL_FINGERDOWN, 99, 1, 1);
    EXPECT_EQ(
        told(),
        "began 0 at 100 100; began 1 at 0 200; ended 0 at 100 100; moved 1 at 50 200; "
        "began 0 at 200 0; ");
}

TEST_F(WindowTest, keysGoToTheOpenTextFieldFirst)
{
    key(SDLK_ESCAPE);
    key(SDLK_AC_BACK);
    EXPECT_EQ(told(), "key 27; key 27; ");
    View::TextInput input;
    input.insert = [&](const std::string& text) { story += "insert " + text + "; "; };
    input.deleteBackward = [&] { story += "delete; "; };
    input.enter = [&] { story += "enter; "; };
    input.closed = [&] { story += "closed; "; };
    input.press = [&](View::EditKey key) { story += "press " + std::to_string(int(key)) + "; "; };
    // The view gets the address of a local object, so input has to live until the field is closed,
    // which the Escape below does.
    View::singleton().openKeyboard(&input);
    EXPECT_EQ(told(), "");
    EXPECT_TRUE(SDL_IsTextInputActive());
    SDL_SetClipboardText("pasted");
    SDL_Event text{};
    text.type = SDL_TEXTINPUT;
    // Two bytes of UTF-8 and the closing zero.
    std::memcpy(text.text.text, "\xc3\xa4", 3);
    SDL_PushEvent(&text);
    key(SDLK_LEFT);
    key(SDLK_DELETE);
    key(SDLK_BACKSPACE);
    key(SDLK_v, KMOD_LCTRL);
    key(SDLK_RETURN);
    // With a field open, Escape closes it and no longer arrives as key 27.
    key(SDLK_ESCAPE);
    EXPECT_EQ(told(), "insert \xc3\xa4; press 0; press 6; delete; insert pasted; enter; closed; ");
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(WindowTest, theDesktopsLanguageIsTheDevices)
{
    // The language is read while a window opens, so the old one makes room for a new one under the
    // changed LANG. Resetting device() keeps "ar" from later tests.
    window.reset();
    setenv("LANG", "ar_EG.UTF-8", 1);
    window = Window::open({.title = "test", .isShown = true}); // the driver is still the hidden one
    EXPECT_EQ(device().language, "ar");
    setenv("LANG", "C", 1);
    device() = {};
}

TEST_F(WindowTest, closingEndsTheLoop)
{
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    // Called directly, since told() expects the loop to go on.
    EXPECT_FALSE(window->handleEvents());
}

} // namespace
