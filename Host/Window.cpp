#include "Host/Window.h"

#include "Engine/App/View.h"
#include "Engine/Core/Log.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Scene/Node.h"
#include "Host/MouseWheel.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <map>

static bool report(const char* what)
{
    logLine("%s: %s", what, SDL_GetError());
    return false;
}

static void useDesktopLanguage()
{
    SDL_Locale* preferred = SDL_GetPreferredLocales(); // the first one counts
    if (preferred && preferred->language) device().language = preferred->language;
    SDL_free(preferred);
}

std::unique_ptr<Window> Window::open(const Options& options)
{
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // each finger comes once
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that comes back to the game counts
    if (!options.isShown) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        report("cannot start the display");
        return nullptr;
    }
    const std::pair<SDL_GLattr, int> attributes[] = {
        {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
        {SDL_GL_CONTEXT_MAJOR_VERSION, 2},
        {SDL_GL_CONTEXT_MINOR_VERSION, 0},
        {SDL_GL_RED_SIZE, options.gl.red},
        {SDL_GL_GREEN_SIZE, options.gl.green},
        {SDL_GL_BLUE_SIZE, options.gl.blue},
        {SDL_GL_ALPHA_SIZE, options.gl.alpha},
        {SDL_GL_DEPTH_SIZE, options.gl.depth},
        {SDL_GL_STENCIL_SIZE, options.gl.stencil},
    };
    for (const auto& [attribute, value] : attributes)
        SDL_GL_SetAttribute(attribute, value);
    float fit = 1; // a desktop's screen is lower than a phone's, and a part of it is for the title
    if (SDL_Rect room; options.isShown && SDL_GetDisplayUsableBounds(0, &room) == 0)
        fit = std::min(
            {1.f, 0.92f * float(room.h) / float(options.height), float(room.w) / float(options.width)});
    std::unique_ptr<Window> window(new Window);
    window->m_window = SDL_CreateWindow(
        options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
        int(float(options.width) * fit), int(float(options.height) * fit),
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window->m_window) {
        report("cannot open a window");
        return nullptr;
    }
    if (!window->createContext()) return nullptr;
    float dpi = 0;
    if (options.isShown &&
        SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window->m_window), &dpi, nullptr, nullptr) == 0)
        View::singleton().setDpi(dpi);
    if (options.isShown) useDesktopLanguage(); // scripts find the same texts everywhere
    SDL_StopTextInput();
    return window;
}

Window::~Window()
{
    destroyContext();
    if (m_window) SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::createContext()
{
    m_context = SDL_GL_CreateContext(m_window);
    if (!m_context) return report("cannot use OpenGL ES 2");
    SDL_GL_SetSwapInterval(1);
    updateSize();
    Renderer::singleton().contextCreated();
    return true;
}

void Window::destroyContext()
{
    if (!m_context) return;
    Renderer::singleton().contextLost();
    SDL_GL_DeleteContext(m_context);
    m_context = nullptr;
}

void Window::recreateContext()
{
    destroyContext();
    createContext();
}

void Window::updateSize()
{
    int width = 0, height = 0, widthPx = 0, heightPx = 0;
    SDL_GetWindowSize(m_window, &width, &height);
    SDL_GL_GetDrawableSize(m_window, &widthPx, &heightPx);
    m_pixelsPerUnit = width > 0 && widthPx > 0 ? float(widthPx) / float(width) : 1;
    View::singleton().setFrameSize(widthPx, heightPx);
}

void Window::present()
{
    SDL_GL_SwapWindow(m_window);
}

bool Window::handleEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        handle(event);
    updateKeyboard();
    return m_isOpen;
}

// The on-screen keyboard is there while somebody wants text.
void Window::updateKeyboard()
{
    const bool wanted = View::singleton().getTextInput();
    if (wanted == bool(SDL_IsTextInputActive())) return;
    wanted ? SDL_StartTextInput() : SDL_StopTextInput();
}

int Window::fingerOf(long long id, bool isLifted)
{
    auto at = std::find(m_fingers.begin(), m_fingers.end(), id);
    if (at == m_fingers.end()) at = std::find(m_fingers.begin(), m_fingers.end(), -1);
    if (at == m_fingers.end()) at = m_fingers.insert(at, id);
    *at = isLifted ? -1 : id;
    return int(at - m_fingers.begin());
}

void Window::pressKey(int key, unsigned modifiers)
{
    View& view = View::singleton();
    const View::TextInput* input = view.getTextInput();
    if (!input) {
        EventDispatcher::singleton().keyPressed(key);
        return;
    }
    const auto call = [](std::function<void()> function) { // a copy: it may close the input
        if (function) function();
    };
    static const std::map<int, View::EditKey> s_keys{
        {SDLK_LEFT, View::EditKey::Left},    {SDLK_RIGHT, View::EditKey::Right},
        {SDLK_UP, View::EditKey::Up},        {SDLK_DOWN, View::EditKey::Down},
        {SDLK_HOME, View::EditKey::Home},    {SDLK_END, View::EditKey::End},
        {SDLK_DELETE, View::EditKey::Delete}};
    if (const auto found = s_keys.find(key); found != s_keys.end()) {
        const auto press = input->press;
        if (press) press(found->second);
    } else if (key == SDLK_BACKSPACE) {
        call(input->deleteBackward);
    } else if (key == SDLK_RETURN || key == SDLK_KP_ENTER) {
        call(input->enter);
    } else if (key == SDLK_v && (modifiers & (KMOD_CTRL | KMOD_GUI))) {
        char* text = SDL_GetClipboardText();
        const auto insert = input->insert;
        if (insert && text && *text) insert(text);
        SDL_free(text);
    }
}

void Window::handle(const SDL_Event& event)
{
    View& view = View::singleton();
    const auto ofMouse = [&](int x, int y) { return Vec2{float(x), float(y)} * m_pixelsPerUnit; };
    const auto ofFinger = [&] {
        return Vec2{event.tfinger.x * view.getFrameSize().w, event.tfinger.y * view.getFrameSize().h};
    };
    switch (event.type) {
    case SDL_QUIT: m_isOpen = false; break;
    case SDL_MOUSEBUTTONDOWN:
        if (event.button.button != SDL_BUTTON_LEFT) break;
        m_isMouseDown = true;
        view.touchBegan(0, ofMouse(event.button.x, event.button.y));
        break;
    case SDL_MOUSEMOTION:
        if (m_isMouseDown) view.touchMoved(0, ofMouse(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT) break;
        m_isMouseDown = false;
        view.touchEnded(0, ofMouse(event.button.x, event.button.y));
        break;
    case SDL_MOUSEWHEEL: {
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        if (!m_isMouseDown) turnWheel(view.toDesign(ofMouse(x, y)), float(event.wheel.y));
        break;
    }
    case SDL_FINGERDOWN: view.touchBegan(fingerOf(event.tfinger.fingerId, false), ofFinger()); break;
    case SDL_FINGERMOTION: view.touchMoved(fingerOf(event.tfinger.fingerId, false), ofFinger()); break;
    case SDL_FINGERUP: view.touchEnded(fingerOf(event.tfinger.fingerId, true), ofFinger()); break;
    case SDL_KEYDOWN: {
        const int key = event.key.keysym.sym;
        if (event.key.repeat == 0 || view.getTextInput()) pressKey(key, event.key.keysym.mod);
        break;
    }
    case SDL_KEYUP: {
        const int key = event.key.keysym.sym == SDLK_AC_BACK ? kBackKey : event.key.keysym.sym;
        if (!view.getTextInput())
            EventDispatcher::singleton().keyReleased(key);
        else if (key == kBackKey)
            view.closeKeyboard();
        break;
    }
    case SDL_TEXTINPUT:
        if (const auto* input = view.getTextInput()) {
            const auto insert = input->insert;
            if (insert) insert(event.text.text);
        }
        break;
    case SDL_WINDOWEVENT:
        switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: updateSize(); break;
        case SDL_WINDOWEVENT_EXPOSED: Node::sceneChanged(); break;
        case SDL_WINDOWEVENT_MINIMIZED:
            m_isMinimized = true;
            view.touchesCancelled();
            if (onBackground) onBackground();
            break;
        case SDL_WINDOWEVENT_RESTORED: // also when it was maximized
            if (std::exchange(m_isMinimized, false) && onForeground) onForeground();
            break;
        }
        break;
    case SDL_RENDER_DEVICE_RESET: // the system has made a new context in place of a lost one
        Renderer::singleton().contextLost();
        Renderer::singleton().contextCreated();
        break;
    }
}
