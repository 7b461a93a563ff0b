#pragma once
#include "engine/scene/scene.h"

/// What the scene knows of its components: who is updated, who still has to start, which routines
/// run and what is to be destroyed. Private to objects, components and the scene.
struct Lifecycle {
    struct Entry {
        int order;
        int32_t id;
        Component* component;
        auto key() const { return std::pair(order, id); }
    };
    /// Components in update order. One that joins during a walk waits for the next.
    struct UpdateList {
        std::vector<Entry> all, joined;
        void walk(bool Component::*wants, void (Component::*hook)());
    };
    struct Hosted {
        RoutineId id;
        Component* host;
        std::string name;
        Routine routine;
        int32_t frame; // of the last part that ran
        bool running = false, ended = false;
    };
    struct Sleeper {
        double wake; // game time
        std::unique_ptr<Hosted> hosted;
    };

    static Lifecycle& current();

    static void setAwake(SceneObject& object);
    static void refreshActive(SceneObject& object);
    static void create(Component& component);
    static void refreshLive(Component& component);
    static void markDestroyed(SceneObject& object);
    static void markRemoved(Component& component);
    static void runLastHooks(const std::vector<Component*>& components);
    static std::vector<Component*> componentsOf(SceneObject& tree);

    void startPass();
    void routinePass();
    RoutineId host(Component& component, Routine routine, std::string_view name);
    void step(size_t index);
    void end(Hosted& hosted);
    template <class Test>
    void endAll(Component& component, Test test);
    void endRoutines(SceneObject& object);
    void flush();

    UpdateList updates, lateUpdates;
    std::vector<Component*> starting;
    std::vector<Sleeper> routines; // ascending ids
    RoutineId lastRoutine = 0;
    std::vector<SceneObject*> dying; // their hooks are still to run
    std::vector<Component*> dyingComponents;
    std::vector<SceneObject*> dead; // only the memory is left
};
