#pragma once
#include "engine/math.h"

#include <string>
#include <string_view>
#include <vector>

union SDL_Event;

/// What the player does, as it stands in this frame. Places are screen pixels, (0,0) is the lower
/// left corner; absent devices read as zero. Whatever a frame missed because it was too short shows
/// in the next one: a tap always begins, then ends.
namespace input {

struct Touch {
    enum Phase : int32_t { Began, Moved, Stationary, Ended, Canceled };
    int32_t fingerId = 0; // the lowest free number
    Phase phase = Began;
    Vector2 position;
    bool indirect = false; // on a pad, not on the screen
};
const std::vector<Touch>& touches();
bool hasTouch();

/// Buttons: 0 left, 1 right, 2 middle.
bool hasMouse();
Vector2 mousePosition();
Vector2 mouseScroll(); // notches in this frame, y up
bool isMouseHeld(int button);
bool isMousePressed(int button); // went down in this frame
bool isMouseReleased(int button);
Vector2 mousePressPosition(int button); // the mouse may have moved on since

/// Of the first touch; without one, where the last one was until the mouse moves.
Vector2 pointerPosition();
bool isCursorLocked();

/// Letters by what they type, all others by their place.
enum class Key : uint16_t {
    None = 0,
    A = 4, // to Z = 29
    C = 6,
    D = 7,
    S = 22,
    V = 25,
    W = 26,
    X = 27,
    Z = 29,
    Digit1 = 30, // to Digit0 = 39
    Return = 40,
    Escape = 41, // and a phone's "back"
    Backspace = 42,
    Tab = 43,
    Space = 44,
    F1 = 58, // to F12 = 69
    Home = 74,
    Delete = 76,
    End = 77,
    Right = 79,
    Left = 80,
    Down = 81,
    Up = 82,
    KeypadReturn = 88,
    Control = 224,
    Shift = 225,
    Alt = 226
};
bool isKeyHeld(Key key);
bool isKeyPressed(Key key);
bool isKeyReleased(Key key);

/// "Horizontal" (arrows, A and D), "Vertical" (arrows, S and W): -1, 0 or 1.
float axis(std::string_view name);
/// One of its keys went down in this frame.
bool isAxisPressed(std::string_view name);
/// "Submit" (return) and "Cancel" (escape) went down in this frame.
bool isButtonPressed(std::string_view name);

/// In units of the earth's, for phones.
Vector3 acceleration();

/// What was typed in this frame, in order: a text, or a key that went down or repeats.
struct Typed {
    Key key = Key::None;
    std::string text;
    bool control = false, shift = false;
};
const std::vector<Typed>& typed();
/// What an input method shows before it is a text.
struct Composition {
    std::string text;
    size_t caret = 0; // bytes
    bool operator==(const Composition&) const = default;
};
const Composition& composition();
/// Texts are typed only between these two.
void startTyping();
void stopTyping();
/// The input method's window stands at its lower left; a phone's keyboard keeps off it.
void setTypingArea(const Rect& area);
Rect typingArea();   // from the window's upper left
Rect keyboardArea(); // that a phone's keyboard covers; empty: none
std::string clipboard();
void setClipboard(const std::string& text);

// What the window feeds in:
void prepare(); // before the first window
void handle(const SDL_Event& event);

// The same by hand, for tests and imitated phones:
void setTouch(int64_t finger, Touch::Phase phase, Vector2 position, bool indirect = false);
void moveMouse(Vector2 position);
void setMouseButton(int button, bool down);
void scrollMouse(Vector2 notches);
void setKey(Key key, bool down);
void type(std::string_view text);
void setAcceleration(const Vector3& acceleration);
void setKeyboardArea(const Rect& area);
void lockCursor(bool locked);

} // namespace input
