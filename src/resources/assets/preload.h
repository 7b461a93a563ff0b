#pragma once
#include <set>

namespace TQ {

class AssetCache;

/// Something that knows which templates it will need.
class IPreload {
public:
    using Set = std::set<Ptr<const IPreload>>;

    virtual ~IPreload() = default;
    /// Hands all of them to the cache, and everything that it leads to.
    virtual void Preload(AssetCache& cache, Set& sets) const = 0;
};

} // namespace TQ
