#pragma once
#include "engine/scene/ref.h"

#include <algorithm>
#include <vector>

namespace TQ {

/// The components of one kind that are on the screen, each once, in the order in which they came.
template <class T>
class Markers {
public:
    void Add(T* marker)
    {
        std::erase_if(all_, [](auto& known) { return !known; });
        if (marker && std::ranges::find(all_, marker) == all_.end())
            all_.push_back(marker);
    }
    void Remove(T* marker) { std::erase(all_, marker); }
    void Clear() { all_.clear(); }
    size_t Count() const { return all_.size(); }

    /// The visitor may show and hide others.
    template <class F>
    void ForEach(F&& visit) const
    {
        for (auto& marker : std::vector(all_))
            if (marker)
                visit(*marker);
    }

private:
    std::vector<Ref<T>> all_;

    REFLECT(Markers, all_, Count, Add, Remove, Clear)
};

} // namespace TQ
