#pragma once
#include "battle/actors/object_base.h"

#include <unordered_set>

namespace TQ {

/// Finds who may be hit around a point.
struct FindObjects {
    struct Data {
        Ptr<IObject> obj;
        float sqrMagnitude = 0; // the squared distance
        REFLECT(Data, obj, sqrMagnitude)
    };

    /// The enemies of `fire`, nearest first, at most `count` unless that is negative.
    /// `check`: only those with a free line to the centre. `maxDis`: 0 for any distance.
    static std::vector<Ptr<IObject>>
    GetTargetObjs(Ptr<const IObject> fire, Vector2 center,
                  const std::unordered_set<Ptr<const IObject>>* exception, int32_t count,
                  bool check, float maxDis);
    /// Adds all of them.
    static void GetEnemyObjs(Ptr<const IObject> fire, Vector2 center, std::vector<Data>& objs,
                             const std::unordered_set<Ptr<const IObject>>* exception, bool check);
    /// Below 0 if `a` is nearer.
    static int32_t SortedData(const Data& a, const Data& b);
};

} // namespace TQ
