#pragma once
#include "Engine/App/Application.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

struct SDL_Window;
union SDL_Event;

// The window with its GL ES 2 context. It reports size, fingers, keys and text to the view; the mouse is finger 0,
// Escape the back key. One at a time.
class Window {
public:
    struct Options {
        std::string title;
        int width = 768, height = 1366; // in the system's units, which may be several pixels
        bool isShown = true;            // false: drawn to memory, without a display
        Application::GLAttributes gl;
    };
    static std::unique_ptr<Window> open(const Options& options); // null: the log says why
    ~Window();

    // Before each frame. False: the player closed the window.
    bool handleEvents();
    void present(); // after a frame that drew something
    // The app was hidden, or is shown again.
    std::function<void()> onBackground, onForeground;

    void recreateContext(); // as phones do it behind our back

private:
    Window() = default;
    bool createContext();
    void destroyContext();
    void handle(const SDL_Event& event);
    void pressKey(int key, unsigned modifiers);
    void updateSize();
    void updateKeyboard();
    int fingerOf(long long id, bool isLifted);
    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    std::vector<long long> m_fingers; // the system's ids; the place is ours. -1: free
    float m_pixelsPerUnit = 1;
    bool m_isMouseDown = false, m_isOpen = true, m_isMinimized = false;
};
