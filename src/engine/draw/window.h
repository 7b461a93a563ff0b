#pragma once
#include "engine/draw/gl_device.h"

struct SDL_WindowEvent;

/// The program's window, or with SDL's "offscreen" driver a picture that nobody sees. While it
/// exists, frames are drawn in it and its events reach the engine.
class Window {
public:
    /// As large as the screen is set. Throws std::runtime_error where nothing can be drawn. One
    /// with a title is for players: it is no higher than the display has room for, and it throws
    /// also where nobody would see it, unless that driver was asked for.
    explicit Window(const std::string& title = {});
    ~Window();

    /// Draws the frame once more and answers what it shows.
    Pixels picture();

private:
    struct Context;
    void handleEvents();
    void handle(const SDL_WindowEvent& event);
    void setShown(bool shown); // nothing is drawn for a window that nobody sees

    std::unique_ptr<Context> context_;
    std::unique_ptr<GlDevice> device_;
};
