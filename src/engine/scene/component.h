#pragma once
#include "engine/reflection/any.h"
#include "engine/scene/routine.h"

class SceneObject;
class Transform;

/// Names a running routine; 0 is none.
using RoutineId = int64_t;

/// A part of a scene object: what it shows, does or knows. Derive from it and override the hooks.
///
/// A hook that throws is logged, and the component goes on. In any of them it may disable or
/// remove itself, add others, or destroy its object.
class Component : public Referable {
public:
    virtual ~Component();

    SceneObject& object() const { return *object_; }
    SceneObject& transform() const { return *object_; }
    int32_t instanceId() const { return instanceId_; }
    /// The real class.
    const Type& type() const { return *type_; }

    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled);
    /// Enabled, and its object active with all ancestors.
    bool isActiveAndEnabled() const;

    /// Hosts a routine: its first part runs inside this call, the next ones once a frame. It ends
    /// with the object's destruction or deactivation, by `stop`, or by an exception.
    RoutineId start(Routine routine, std::string_view name = {});
    void stop(RoutineId id);
    void stopAll(std::string_view name); // of this component
    void stopAll();

    /// The first component of that class on the same object.
    template <class T>
    Ptr<T> get() const;

    /// Of a screen or a row, the base that it shares with others: references of the classes above
    /// it that a template leaves empty get plain elements. Null: they stay empty.
    virtual const Type* plainElementsFrom() const { return nullptr; }
    /// Smaller ones are updated first; the same numbers in the order of creation.
    virtual int updateOrder() const { return 0; }

    // The hooks, in the order in which they run. Code may call a step by hand.
    virtual void onAfterLoad() {} // on a clone, once its fields are set, even if inactive
    virtual void onCreated() {}   // once, when first active, also for a disabled component
    virtual void onEnabled() {}
    virtual void onStart() {}    // once, in a later pass of the frame
    virtual void onUpdate();     // each frame while enabled, active and started; an override
    virtual void onLateUpdate(); // must not call these two, which end the updates
    virtual void onDisabled() {}
    virtual void onDestroyed() {} // if onCreated ever ran
    // Whatever the activity:
    virtual void onRectChanged() {} // the size of the object's rectangle
    virtual void onParentChanged() {}
    virtual void onChildrenChanged() {}
    /// A template, a script or a clip wrote the member of that name; empty: any of them.
    virtual void onFieldChanged(std::string_view) {}
    // The application's:
    virtual void onApplicationQuit() {}
    virtual void onApplicationFocus(bool) {}
    virtual void onApplicationPause(bool) {}

private:
    friend class SceneObject;
    friend class Scene;
    friend class Engine;
    friend struct Lifecycle;
    friend class Cloner;

    SceneObject* object_ = nullptr;
    const Type* type_ = nullptr;
    int32_t instanceId_ = 0;
    bool enabled_ = true;
    bool created_ = false; // onCreated has run
    bool live_ = false;    // onEnabled has run, onDisabled has not
    bool started_ = false;
    bool removed_ = false;
    bool updates_ = true, lateUpdates_ = true; // until the empty hooks of this class have run
    int32_t routines_ = 0;                     // how many it hosts
    mutable Component* copy_ = nullptr;        // while it is being cloned

public:
    REFLECT(Component, enabled_)
};

DESCRIBED_ONCE(Component);
DESCRIBED_ONCE(Ref<Component>);
