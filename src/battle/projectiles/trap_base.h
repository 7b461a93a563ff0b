#pragma once
#include "engine/physics/collider.h"

namespace TQ {

class ObjectBase;

enum class TrapType : int32_t { Damage, Restrict };

/// Hurts the hero where it stands in the room. The terrain moves the traps on with each step of the
/// battle.
class TrapBase : public Component {
public:
    /// `localRect` is the hero's footprint.
    void UpdateLogic(float delta, const Rect& localRect);
    /// A footprint. It begins in the middle of the bounds: all of them do.
    static Rect ToRect(const Bounds& bounds);

    void onCreated() override;

    virtual float DamageRate() const;
    virtual TQ::TrapType TrapType() const;

    float damageRate = 0.7f; // of the attack of the map
    TQ::TrapType trapType{};
    float spaceTime = 0.2f; // between two hits, in battle time

protected:
    virtual void OnInit() {}
    virtual void OnUpdate(float) {}
    virtual void OnTrapDamage(Ptr<ObjectBase> obj);

    bool isCheckNow = true; // it can hurt now
    float lastDamageTime = 0;
    std::vector<Ref<BoxCollider>> boxColliders;

public:
    REFLECT_DERIVED(TrapBase, Component, damageRate, trapType, spaceTime, DamageRate, TrapType)
};

using ITrap = TrapBase;

} // namespace TQ
