#pragma once
#include "engine/scene/object.h"

/// The loaded scene: all root objects that are awake, and what is due in each frame.
class Scene {
public:
    static Scene& current();

    const std::vector<SceneObject*>& roots() const { return roots_; }
    Ptr<SceneObject> find(std::string_view path) const;
    /// In hierarchy order, active ones only unless asked. Stored templates are never found.
    template <class T>
    std::vector<T*> findAll(bool inactive = false) const
    {
        std::vector<T*> all;
        for (SceneObject* root : roots_) {
            auto found = root->allInChildren<T>(inactive);
            all.insert(all.end(), found.begin(), found.end());
        }
        return all;
    }
    template <class T>
    Ptr<T> findAny(bool inactive = false) const
    {
        for (SceneObject* root : roots_)
            if (T* found = root->inChildren<T>(inactive))
                return found;
        return nullptr;
    }
    /// Destroys every root that is not kept.
    void clear();

    // The steps of a frame, called by the engine:
    void runStarts();
    void runUpdates();
    void runRoutines();
    void runLateUpdates();
    void flushDestroyed();
    /// Destroys everything, with its hooks.
    void shutDown();

private:
    friend class SceneObject;
    friend struct Lifecycle;
    std::vector<SceneObject*> roots_;
};
