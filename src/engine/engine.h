#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// The frame loop. Each facility of the engine joins at its place; game code uses components.
class Engine {
public:
    /// The steps of a frame, in order. Between them the scene runs its own: starts before Update
    /// and before LateUpdate, routines after Update, destructions after LateUpdate.
    enum class Phase {
        Input, // window events, transfers
        Update,
        Routines,
        Tweens,
        Animators,
        Particles,
        LateUpdate,
        Layout,
        Graphics,
        Draw, // cameras
        Gui,  // the immediate-mode pass
        Present,
        Count
    };

    static Engine& current();

    /// `step` runs in every frame, after those that joined the same phase earlier.
    void join(Phase phase, std::string_view name, std::function<void()> step);
    void leave(std::string_view name);

    /// One whole frame; tests and tools call it by hand.
    void frame(double seconds);
    /// Frames in real time, at most `targetFrameRate` a second, until `quit`.
    void run();
    void quit() { quitting_ = true; }
    bool isQuitting() const { return quitting_; }

    void setFocus(bool focus);
    void setPause(bool pause);
    /// Tells every component, destroys the scene and all loaded assets, and lets go of all steps.
    void shutDown();

    int targetFrameRate = 30;

private:
    struct Step {
        std::string name;
        std::function<void()> run;
    };
    void runPhase(Phase phase);

    std::array<std::vector<std::shared_ptr<Step>>, size_t(Phase::Count)> steps_;
    bool quitting_ = false;
};
