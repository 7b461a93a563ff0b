#pragma once
#include "engine/math.h"

#include <string_view>

/// Buttons, labels and scrolling areas that exist for as long as they are called for: for tools,
/// and for notices before there is a UI. Places are pixels, (0,0) is the upper left corner and y
/// grows DOWNWARDS.
///
///     void onGui() override
///     {
///         gui::label({0, 0, 300, 50}, "The download failed.");
///         if (gui::button({0, 100, 200, 50}, "Again"))
///             retry();
///     }
namespace gui {

/// Of all that follows in the pass; it begins with white.
void setColor(const Color& color);
void label(const Rect& place, std::string_view text);
/// True in the frame in which the pointer lets go of it.
bool button(const Rect& place, std::string_view text);

/// What follows is seen through `area`, moved by `position`. Answers the position that wheel and
/// finger have scrolled to, to be passed in next time.
Vector2 beginScroll(const Rect& area, Vector2 position);
void label(std::string_view text, float width); // below the one before
void endScroll();

/// Derive a component from it to be called in each pass while that is enabled.
class User {
public:
    virtual void onGui() = 0;

protected:
    User();
    User(const User&) = delete;
    virtual ~User();
};

// Steps of a frame:
void pass(); // calls all users
void draw(); // shows what the last pass made

} // namespace gui
