/*
 * Runs the program frame by frame. A frame moves the clock, then alternates the scene's own passes
 * with the steps joined to each phase, so input is in before updates and destructions are done
 * before layout and drawing. Steps and component callbacks go through `guarded`, while the scene's
 * passes are called directly.
 */
#include "engine/engine.h"

#include "engine/content/asset_archive.h"
#include "engine/guard.h"
#include "engine/scene/scene.h"

Engine& Engine::current()
{
    static auto engine = new Engine; // stays, for libraries may end the program from within a frame
    return *engine;
}

void Engine::join(Phase phase, std::string_view name, std::function<void()> step)
{
    steps_[size_t(phase)].push_back(
        std::make_shared<Step>(Step{std::string(name), std::move(step)}));
}

void Engine::leave(std::string_view name)
{
    for (auto& phase : steps_)
        std::erase_if(phase, [&](auto& step) { return step->name == name; });
}

void Engine::runPhase(Phase phase)
{
    // A copy, so that a step may join or leave during the phase without upsetting the loop. One
    // that leaves now may still run this once, kept alive by the shared pointer.
    auto present = steps_[size_t(phase)];
    for (auto& step : present)
        guarded(step->run);
}

void Engine::frame(double seconds)
{
    Clock::advance(seconds);
    auto& scene = Scene::current();
    runPhase(Phase::Input);
    scene.runStarts();
    scene.runUpdates();
    runPhase(Phase::Update);
    scene.runRoutines();
    for (auto phase : {Phase::Routines, Phase::Tweens, Phase::Animators, Phase::Particles})
        runPhase(phase);
    scene.runStarts();
    scene.runLateUpdates();
    runPhase(Phase::LateUpdate);
    scene.flushDestroyed();
    for (auto phase : {Phase::Layout, Phase::Graphics, Phase::Draw, Phase::Gui, Phase::Present})
        runPhase(phase);
}

void Engine::run()
{
    quitting_ = false;
    double last = Clock::realTime();
    while (!quitting_) {
        double now = Clock::realTime();
        frame(now - last);
        last = now;
        // What remains of the frame's share, counted from its start: at 30 a second, 10 ms of work
        // leave about 23 ms. A rate below one counts as one, which also avoids dividing by zero.
        double left = now + 1.0 / std::max(targetFrameRate, 1) - Clock::realTime();
        if (left > 0)
            std::this_thread::sleep_for(std::chrono::duration<double>(left));
    }
}

static void tellAll(const std::function<void(Component&)>& tell)
{
    for (Component* component : Scene::current().findAll<Component>(true))
        guarded([&] { tell(*component); });
}

void Engine::setFocus(bool focus)
{
    tellAll([focus](Component& component) { component.onApplicationFocus(focus); });
}

void Engine::setPause(bool pause)
{
    tellAll([pause](Component& component) { component.onApplicationPause(pause); });
}

void Engine::shutDown()
{
    tellAll([](Component& component) { component.onApplicationQuit(); });
    Scene::current().shutDown();
    for (auto& phase : steps_)
        phase.clear();
    unloadAssets();
    quitting_ = false;
}
