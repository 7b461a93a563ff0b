#pragma once
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"

/// What a ray meets in the world. It sees every place as it is now. A collider that holds the start
/// is not met: whoever fires does not hit itself.
struct RayHit {
    Ref<Collider> collider;
    Vector3 point;  // of a box that moved: its middle when it touched
    Vector3 normal; // of the side that was hit
    float distance = 0;
};

/// All layers but "NoRay".
inline const int32_t rayLayers = ~(1 << layerNumber("NoRay"));

/// Says of a hit that the cast goes on past it.
using GoesPast = std::function<bool(const RayHit&)>;

/// The first hit. The direction may have any length; without one nothing is hit. `length` may be
/// INFINITY.
std::optional<RayHit> castRay(const Ray& ray, float length = INFINITY,
                              int32_t layerMask = rayLayers, const GoesPast& goesPast = {});
/// The nearest ten, in order. `hits` is yours to use again: then a cast takes no memory.
void castRay(const Ray& ray, float length, std::vector<RayHit>& hits,
             int32_t layerMask = rayLayers);
std::optional<RayHit> castLine(const Vector3& start, const Vector3& end,
                               int32_t layerMask = rayLayers, const GoesPast& goesPast = {});
/// The first hit of a box that moves without turning.
std::optional<RayHit> castBox(const Vector3& center, const Vector3& half, const Vector3& direction,
                              float length, int32_t layerMask = rayLayers,
                              const GoesPast& goesPast = {});
