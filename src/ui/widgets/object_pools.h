#pragma once
#include "engine/scene/object.h"

#include <deque>

namespace TQ::UI {

/// Copies of one template object for the entries that a screen shows, kept for its next refresh.
///
///     pool.FreeAll();
///     for (auto& reward : rewards)
///         pool.Get<RewardIcon>()->SetData(reward);
///
/// A copy is handed out as its last user left it.
class ObjectPools {
public:
    /// Hides the template. `OnCreate` gets each new copy once.
    explicit ObjectPools(SceneObject& temp, std::function<void(SceneObject&)> OnCreate = {});
    ObjectPools(ObjectPools&&) = default;
    ObjectPools& operator=(ObjectPools&&) = default;

    /// The copy that was freed longest ago, or a new one beside the template.
    SceneObject& Get();
    template <class T>
    Ptr<T> Get()
    {
        return Get().template get<T>();
    }
    /// What the pool didn't hand out is destroyed.
    void Free(SceneObject& object);
    void FreeAll();
    /// In the order in which they were taken.
    void ForEach(const std::function<void(SceneObject&, int32_t)>& action) const;
    std::vector<Ref<SceneObject>> CloneUsed() const { return useds; }
    /// Destroys all copies.
    void Release();

    Ref<SceneObject> template_;
    std::deque<Ref<SceneObject>> Pools;
    std::vector<Ref<SceneObject>> useds;
    std::function<void(SceneObject&)> OnCreate;
};

} // namespace TQ::UI
