#include "engine/platform/input.h"

#include "engine/engine.h"

#include <SDL.h>

namespace input {
namespace {

/// A key or a mouse button.
struct Switch {
    bool held = false, pressed = false, released = false;

    void set(bool down)
    {
        pressed |= down && !held;
        released |= !down && held;
        held = down;
    }
    void endFrame() { pressed = released = false; }
};

struct TouchEvent {
    int64_t finger;
    Touch::Phase phase;
    Vector2 position;
    bool indirect;
};

/// Input methods show what they compose, such as a Chinese word, before they send it, some only
/// after the key that ended it. What is composed as typing stops goes into the field at once, and
/// some send it all the same when typing goes on.
struct InputMethod {
    Composition shown;      // now
    std::string lastShown;  // in this frame, even if it has ended since
    size_t lastShownAt = 0; // in `typed`
    std::string kept;       // by the field; what of it hasn't been sent yet
};

struct State {
    std::vector<Touch> touches;
    std::vector<int64_t> fingers; // whose touches these are
    std::vector<TouchEvent> later;
    bool touched = false;

    bool mouseSeen = false, cursorLocked = false;
    Vector2 mouse, scroll;
    Vector2 pointer; // where a finger or the mouse was last
    std::array<Switch, 3> buttons;
    std::array<Vector2, 3> presses; // where each went down last
    std::array<Switch, 512> keys;

    std::vector<Typed> typed;
    InputMethod method;
    std::string clipboard; // where there is no window
    Vector3 acceleration;
    Rect keyboard;
    SDL_Rect typingArea{};

    void touch(const TouchEvent& event);
    void endFrame();
    int32_t freeFingerId() const;
};

/// Lives as long as the engine runs.
State& state()
{
    static std::weak_ptr<State> present;
    auto state = present.lock();
    if (!state) {
        present = state = std::make_shared<State>();
        Engine::current().join(Engine::Phase::Present, "input", [state] { state->endFrame(); });
    }
    return *state;
}

bool isOver(Touch::Phase phase)
{
    return phase == Touch::Ended || phase == Touch::Canceled;
}

int32_t State::freeFingerId() const
{
    int32_t id = 0;
    while (std::any_of(touches.begin(), touches.end(), [id](auto& t) { return t.fingerId == id; }))
        ++id;
    return id;
}

/// Shows one phase a frame: what follows a beginning or an end waits for the next.
void State::touch(const TouchEvent& event)
{
    touched = true;
    auto found = std::find(fingers.begin(), fingers.end(), event.finger);
    bool waits = std::any_of(later.begin(), later.end(),
                             [&](auto& other) { return other.finger == event.finger; });
    if (found == fingers.end()) {
        if (event.phase != Touch::Began)
            return;
        touches.push_back({freeFingerId(), Touch::Began, event.position, event.indirect});
        fingers.push_back(event.finger);
        return;
    }
    Touch& touch = touches[size_t(found - fingers.begin())];
    if (waits || touch.phase == Touch::Began || isOver(touch.phase))
        return later.push_back(event);
    touch.phase = event.phase;
    touch.position = event.position;
}

void State::endFrame()
{
    if (!touches.empty())
        pointer = touches.front().position;
    for (size_t i = touches.size(); i-- > 0;) {
        if (isOver(touches[i].phase)) {
            touches.erase(touches.begin() + ptrdiff_t(i));
            fingers.erase(fingers.begin() + ptrdiff_t(i));
        } else {
            touches[i].phase = Touch::Stationary;
        }
    }
    for (auto& event : std::exchange(later, {}))
        touch(event);
    scroll = {};
    typed.clear();
    method.lastShown = method.shown.text;
    method.lastShownAt = 0;
    for (auto& button : buttons)
        button.endFrame();
    for (auto& key : keys)
        key.endFrame();
}

const Switch& keySwitch(Key key)
{
    return state().keys[std::min<size_t>(size_t(key), 511)];
}

const Switch& mouseSwitch(int button)
{
    static const Switch none;
    return button >= 0 && button < 3 ? state().buttons[size_t(button)] : none;
}

struct NamedKeys {
    std::string_view name;
    std::array<Key, 2> negative, positive;
};
constexpr NamedKeys namedKeys[] = {
    {"Horizontal", {Key::Left, Key::A}, {Key::Right, Key::D}},
    {"Vertical", {Key::Down, Key::S}, {Key::Up, Key::W}},
    {"Submit", {}, {Key::Return, Key::KeypadReturn}},
    {"Cancel", {}, {Key::Escape}},
};

bool any(const std::array<Key, 2>& keys, bool (*test)(Key))
{
    return test(keys[0]) || test(keys[1]);
}

/// Of the window's coordinates, which count from the top.
Vector2 screenPoint(uint32_t windowId, float x, float y)
{
    int width = 0, height = 0, pixelWidth = 0, pixelHeight = 0;
    SDL_Window* window = SDL_GetWindowFromID(windowId);
    if (!window)
        return {x, y};
    SDL_GetWindowSize(window, &width, &height);
    SDL_GetWindowSizeInPixels(window, &pixelWidth, &pixelHeight);
    float scale = float(pixelWidth) / float(std::max(width, 1));
    return {x * scale, (float(height) - y) * scale};
}

void handleTouch(const SDL_TouchFingerEvent& event, Touch::Phase phase)
{
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetWindowFromID(event.windowID))
        SDL_GetWindowSizeInPixels(window, &width, &height);
    bool indirect = SDL_GetTouchDeviceType(event.touchId) != SDL_TOUCH_DEVICE_DIRECT;
    setTouch(event.fingerId, phase, {event.x * float(width), (1 - event.y) * float(height)},
             indirect);
}

Key keyOf(const SDL_Keysym& symbol)
{
    if (symbol.sym >= SDLK_a && symbol.sym <= SDLK_z)
        return Key(int(Key::A) + symbol.sym - SDLK_a);
    switch (symbol.scancode) {
    case SDL_SCANCODE_AC_BACK:
        return Key::Escape;
    case SDL_SCANCODE_RCTRL:
        return Key::Control;
    case SDL_SCANCODE_RSHIFT:
        return Key::Shift;
    default:
        return Key(symbol.scancode);
    }
}

/// They type nothing; those that are held as the window gets the focus count as pressed then.
bool isModifier(SDL_Scancode code)
{
    return code >= SDL_SCANCODE_LCTRL && code <= SDL_SCANCODE_RGUI;
}

void handleKey(const SDL_KeyboardEvent& event)
{
    if (event.state == SDL_PRESSED && SDL_IsTextInputActive() && !isModifier(event.keysym.scancode))
        state().method.kept.clear();
    setKey(keyOf(event.keysym), event.state == SDL_PRESSED);
}

void handleButton(const SDL_MouseButtonEvent& event)
{
    moveMouse(screenPoint(event.windowID, float(event.x), float(event.y)));
    constexpr int numbers[] = {-1, 0, 2, 1}; // SDL's middle button comes before the right one
    int button = event.button < std::size(numbers) ? numbers[event.button] : -1;
    setMouseButton(button, event.state == SDL_PRESSED);
}

/// What was kept comes no second time; long texts come in pieces.
void handleText(std::string_view text)
{
    auto& method = state().method;
    if (method.kept.starts_with(text)) {
        method.kept.erase(0, text.size());
        return;
    }
    method.kept.clear();
    type(text);
    auto& typed = state().typed;
    if (text == method.lastShown) // it was typed before the key that ended it
        std::rotate(typed.begin() + ptrdiff_t(method.lastShownAt), typed.end() - 1, typed.end());
}

/// `start` and `length`, in characters, mark what the method changes next; -1 is none.
void compose(std::string_view text, int start, int length)
{
    int before = start < 0 ? INT_MAX : start + std::max(length, 0);
    size_t caret = 0;
    for (; caret < text.size(); ++caret)
        if ((uint8_t(text[caret]) & 0xc0) != 0x80 && before-- == 0)
            break;
    auto& method = state().method;
    method.shown = {std::string(text), caret};
    if (text.empty())
        return;
    method.kept.clear();
    method.lastShown = text;
    method.lastShownAt = state().typed.size();
}

/// Phones measure what holds them, we what pulls them.
void handleSensor(const SDL_SensorEvent& event)
{
    SDL_Sensor* sensor = SDL_SensorFromInstanceID(event.which);
    if (sensor && SDL_SensorGetType(sensor) == SDL_SENSOR_ACCEL)
        setAcceleration(Vector3(event.data[0], event.data[1], event.data[2]) *
                        (-1 / SDL_STANDARD_GRAVITY));
}

} // namespace

const std::vector<Touch>& touches()
{
    return state().touches;
}

bool hasTouch()
{
    return state().touched || SDL_GetNumTouchDevices() > 0;
}

bool hasMouse()
{
    return state().mouseSeen;
}

Vector2 mousePosition()
{
    return state().mouse;
}

Vector2 mouseScroll()
{
    return state().scroll;
}

bool isMouseHeld(int button)
{
    return mouseSwitch(button).held;
}

bool isMousePressed(int button)
{
    return mouseSwitch(button).pressed;
}

bool isMouseReleased(int button)
{
    return mouseSwitch(button).released;
}

Vector2 mousePressPosition(int button)
{
    return button >= 0 && button < 3 ? state().presses[size_t(button)] : Vector2();
}

Vector2 pointerPosition()
{
    return touches().empty() ? state().pointer : touches().front().position;
}

bool isCursorLocked()
{
    return state().cursorLocked;
}

bool isKeyHeld(Key key)
{
    return keySwitch(key).held;
}

bool isKeyPressed(Key key)
{
    return keySwitch(key).pressed;
}

bool isKeyReleased(Key key)
{
    return keySwitch(key).released;
}

float axis(std::string_view name)
{
    for (auto& [known, negative, positive] : namedKeys)
        if (name == known)
            return float(any(positive, isKeyHeld)) - float(any(negative, isKeyHeld));
    return 0;
}

bool isAxisPressed(std::string_view name)
{
    for (auto& [known, negative, positive] : namedKeys)
        if (name == known)
            return any(positive, isKeyPressed) || any(negative, isKeyPressed);
    return false;
}

bool isButtonPressed(std::string_view name)
{
    return isAxisPressed(name);
}

Vector3 acceleration()
{
    return state().acceleration;
}

const std::vector<Typed>& typed()
{
    return state().typed;
}

const Composition& composition()
{
    return state().method.shown;
}

void startTyping()
{
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_StartTextInput();
}

void stopTyping()
{
    auto& method = state().method;
    if (auto last = std::exchange(method.shown, {}).text; !last.empty())
        method.kept = last;
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_StopTextInput();
}

void setTypingArea(const Rect& area)
{
    int height = 0;
    if (SDL_Window* window = SDL_GetKeyboardFocus())
        SDL_GetWindowSize(window, nullptr, &height);
    SDL_Rect place{int(area.x), height - int(area.max().y), int(area.width), int(area.height)};
    auto& known = state().typingArea;
    if (SDL_RectEquals(&place, &known))
        return;
    known = place;
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_SetTextInputRect(&place);
}

Rect typingArea()
{
    auto& area = state().typingArea;
    return {float(area.x), float(area.y), float(area.w), float(area.h)};
}

Rect keyboardArea()
{
    return state().keyboard;
}

std::string clipboard()
{
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        return state().clipboard;
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void setClipboard(const std::string& text)
{
    state().clipboard = text;
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_SetClipboardText(text.c_str());
}

void prepare()
{
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    if (SDL_InitSubSystem(SDL_INIT_SENSOR) != 0)
        return;
    for (int i = 0; i < SDL_NumSensors(); ++i)
        if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL)
            SDL_SensorOpen(i);
}

void handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_FINGERDOWN:
        return handleTouch(event.tfinger, Touch::Began);
    case SDL_FINGERMOTION:
        return handleTouch(event.tfinger, Touch::Moved);
    case SDL_FINGERUP:
        return handleTouch(event.tfinger, Touch::Ended);
    case SDL_MOUSEMOTION:
        return moveMouse(
            screenPoint(event.motion.windowID, float(event.motion.x), float(event.motion.y)));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return handleButton(event.button);
    case SDL_MOUSEWHEEL:
        return scrollMouse({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return handleKey(event.key);
    case SDL_TEXTINPUT:
        return handleText(event.text.text);
    case SDL_TEXTEDITING:
        return compose(event.edit.text, event.edit.start, event.edit.length);
    case SDL_TEXTEDITING_EXT: // a long one
        compose(event.editExt.text, event.editExt.start, event.editExt.length);
        return SDL_free(event.editExt.text);
    case SDL_SENSORUPDATE:
        return handleSensor(event.sensor);
    }
}

void setTouch(int64_t finger, Touch::Phase phase, Vector2 position, bool indirect)
{
    state().touch({finger, phase, position, indirect});
}

void moveMouse(Vector2 position)
{
    state().mouseSeen = true;
    state().mouse = state().pointer = position;
}

void setMouseButton(int button, bool down)
{
    state().mouseSeen = true;
    if (button < 0 || button >= 3)
        return;
    state().buttons[size_t(button)].set(down);
    if (down)
        state().presses[size_t(button)] = state().mouse;
}

void scrollMouse(Vector2 notches)
{
    state().mouseSeen = true;
    state().scroll += notches;
}

void setKey(Key key, bool down)
{
    if (size_t(key) >= state().keys.size())
        return;
    state().keys[size_t(key)].set(down);
    if (down)
        state().typed.push_back({key, "", isKeyHeld(Key::Control), isKeyHeld(Key::Shift)});
}

void type(std::string_view text)
{
    state().method.shown = {};
    state().typed.push_back({Key::None, std::string(text)});
}

void setAcceleration(const Vector3& acceleration)
{
    state().acceleration = acceleration;
}

void setKeyboardArea(const Rect& area)
{
    state().keyboard = area;
}

void lockCursor(bool locked)
{
    state().cursorLocked = locked;
}

} // namespace input
