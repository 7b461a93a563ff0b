#include "engine/draw/window.h"

#include "engine/draw/drawing.h"
#include "engine/draw/gui.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/platform/device.h"
#include "engine/platform/input.h"

#include <SDL.h>

static void requireWindow(bool success, const char* what)
{
    if (!success)
        throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

/// Into the middle of what panels leave of the display, and no higher than that, in its shape.
static void fit(SDL_Rect& window)
{
    constexpr int titleBar = 40; // pixels; nobody knows it before the window is there
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0)
        return;
    room.h -= titleBar;
    float scale = std::min(float(room.h) / float(window.h), 1.0f);
    window.w = int(float(window.w) * scale);
    window.h = int(float(window.h) * scale);
    window.x = room.x + (room.w - window.w) / 2;
    window.y = room.y + (room.h - window.h) / 2;
}

/// Lives longer than the device, which frees its objects in it.
struct Window::Context {
    SDL_Window* window = nullptr;
    SDL_GLContext gl = nullptr;

    explicit Context(const std::string& title)
    {
        // Mesa's drivers then work on a thread of their own, and ours is free for the game.
        SDL_setenv("mesa_glthread", "true", 0);
        SDL_setenv("MESA_DEBUG", "silent", 0); // or it tells the console of that
        input::prepare();
        requireWindow(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "no display");
        SDL_StopTextInput(); // or input methods take the keys from the start on
        bool seen = SDL_GetCurrentVideoDriver() != std::string_view("offscreen");
        if (!seen && !title.empty() && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) { // it found no other
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            throw std::runtime_error("no display");
        }
        if (!seen)
            SDL_setenv("EGL_PLATFORM", "surfaceless", 0); // looks for no display
        const std::pair<SDL_GLattr, int> wanted[] = {
            {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
            {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
            {SDL_GL_CONTEXT_MINOR_VERSION, 0},
            {SDL_GL_DEPTH_SIZE, 24},
            {SDL_GL_STENCIL_SIZE, 8}};
        for (auto& [attribute, value] : wanted)
            SDL_GL_SetAttribute(attribute, value);
        SDL_Rect place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(screen::size().x),
                       int(screen::size().y)};
        if (seen && !title.empty())
            fit(place);
        window = SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h,
                                  SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
        gl = window ? SDL_GL_CreateContext(window) : nullptr;
        if (!gl)
            close();
        requireWindow(gl, "no window to draw in");
        SDL_GL_SetSwapInterval(1);
    }
    ~Context() { close(); }

    void close()
    {
        std::string error = SDL_GetError();
        if (gl)
            SDL_GL_DeleteContext(gl);
        if (window)
            SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        SDL_SetError("%s", error.c_str());
    }
};

static Vector2 sizeOf(SDL_Window* window)
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {float(width), float(height)};
}

static void takeSize(SDL_Window* window)
{
    auto resize = std::exchange(screen::resizeWindow, nullptr);
    screen::setSize(sizeOf(window));
    screen::resizeWindow = std::move(resize);
}

Window::Window(const std::string& title)
    : context_(std::make_unique<Context>(title)), device_(std::make_unique<GlDevice>())
{
    takeSize(context_->window);
    screen::resizeWindow = [window = context_->window](Vector2 wanted) {
        if (device::platform() == device::Platform::Desktop) // a phone's surface has one size
            SDL_SetWindowSize(window, int(wanted.x), int(wanted.y));
        return sizeOf(window);
    };
    DrawDevice::use(device_.get());
    Engine::current().join(Engine::Phase::Input, "window events", [this] { handleEvents(); });
    setShown(true);
}

Window::~Window()
{
    setShown(false);
    Engine::current().leave("window events");
    DrawDevice::use(nullptr);
    screen::resizeWindow = nullptr;
}

void Window::setShown(bool shown)
{
    auto& engine = Engine::current();
    engine.leave("drawing");
    engine.leave("window");
    if (!shown)
        return;
    drawing::start();
    engine.join(Engine::Phase::Present, "window",
                [window = context_->window] { SDL_GL_SwapWindow(window); });
}

/// Another window may hear of the release. Outside, the mouse clicks on nothing.
static void releaseMouse()
{
    SDL_FlushEvent(SDL_MOUSEMOTION); // or the mouse is back before anybody looks
    for (int button = 0; button < 3; ++button)
        if (input::isMouseHeld(button)) {
            input::moveMouse({-1, -1});
            input::setMouseButton(button, false);
        }
}

void Window::handle(const SDL_WindowEvent& event)
{
    auto& engine = Engine::current();
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        return takeSize(context_->window);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return engine.setFocus(true);
    case SDL_WINDOWEVENT_FOCUS_LOST:
        releaseMouse();
        return engine.setFocus(false);
    case SDL_WINDOWEVENT_MINIMIZED:
        setShown(false);
        return engine.setPause(true);
    case SDL_WINDOWEVENT_RESTORED:
        setShown(true);
        return engine.setPause(false);
    }
}

/// SDL misses a release over another window, and then says nothing of the next press.
static void findPress()
{
    SDL_Window* window = SDL_GetMouseFocus();
    if (!window || window != SDL_GetKeyboardFocus() || input::isMouseHeld(0))
        return;
    SDL_MouseButtonEvent press{.type = SDL_MOUSEBUTTONDOWN,
                               .windowID = SDL_GetWindowID(window),
                               .button = SDL_BUTTON_LEFT,
                               .state = SDL_PRESSED};
    if (SDL_GetMouseState(&press.x, &press.y) & SDL_BUTTON_LMASK &&
        SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK)
        input::handle({.button = press});
}

void Window::handleEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT)
            Engine::current().quit();
        else if (event.type == SDL_WINDOWEVENT)
            handle(event.window);
        else
            input::handle(event);
    }
    findPress();
}

Pixels Window::picture()
{
    drawing::frame();
    gui::draw();
    return device_->read(nullptr);
}
