#pragma once
#include "engine/draw/line_renderer.h"
#include "engine/scene/object.h"

/// Small components for the templates of effects and traps.
namespace TQ {

/// Shows one object after the other.
class ActiveAnim : public Component {
public:
    void onEnabled() override;
    void onUpdate() override;

    std::vector<Ref<SceneObject>> gos;
    float time = 1; // seconds for each

private:
    void show();

    float elapseTime = 0;
    size_t index = 0;

    REFLECT_DERIVED(ActiveAnim, Component, gos, time)
};

/// Ends an effect some real time after it was shown.
class DestroyOrDisableDelay : public Component {
public:
    /// Gives one to an object that has none, until it is hidden: its next use may last longer.
    static void Limit(SceneObject& object, float seconds);

    void onEnabled() override;
    void onUpdate() override;
    void onDisabled() override;

    float time = 0;         // seconds
    bool isDestroy = false; // else it is hidden, and may be shown again

private:
    float enableTime = 0;
    bool isAdded = false; // by `Limit`

    REFLECT_DERIVED(DestroyOrDisableDelay, Component, time, isDestroy)
};

/// Tells once when its object is hidden.
class DisableAction : public Component {
public:
    void onDisabled() override;

    std::function<void(DisableAction&)> disableAction;
    REFLECT_DERIVED(DisableAction, Component)
};

/// Tells once when its object is shown.
class EnableAction : public Component {
public:
    void onEnabled() override;

    std::function<void(EnableAction&)> enableAction;
    REFLECT_DERIVED(EnableAction, Component)
};

/// A line and how wide it shall be.
class LRWidth : public Component {
public:
    Ref<LineRenderer> lineRenderer;
    float width = 0;
    REFLECT_DERIVED(LRWidth, Component, lineRenderer, width)
};

} // namespace TQ
