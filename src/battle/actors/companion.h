#pragma once
#include "battle/actors/object_base.h"

namespace TQ {

/// An actor on its owner's side. It stays near, and nothing can hurt it.
class Companion : public ObjectBase {
public:
    Companion(const ObjID& oid, Ptr<IObject> owner) : ObjectBase(oid), owner(owner) {}

    void OnHit(Ptr<Battle::IHit> fly) override;
    bool isEnemy(Ptr<const IObject> obj) const override; // as its owner sees it
    Ptr<IObject> GetEnemy() const override;
    /// Shoots the nearest monster.
    void FindTarget();

    const Ref<IObject> owner;

protected:
    std::string GetTitleRes() const override;
    Ptr<const StateFactory> GetStateFactory() const override;
    void OnUpdate() override;
    /// How far away its owner may be.
    virtual float followDistance() const { return 3; }
    /// Stands beside its owner.
    virtual void OnNear();

    REFLECT_DERIVED(Companion, ObjectBase, owner, FindTarget)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::Companion);
