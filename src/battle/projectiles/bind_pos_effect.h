#pragma once
#include "battle/models/model_effect.h"
#include "resources/assets/asset_pools.h"

namespace TQ {

class ObjectMono;

/// An effect that stays beside a model without turning with it.
///
///     auto mark = std::make_shared<BindPosEffect::ResData>("zhishi_01", Vector3(0, 2, 0));
///     ModelEffectBase::Open<BindPosEffect>(model, mark);
class BindPosEffect final : public ModelEffectBase {
public:
    struct ResData final : KeyBase {
        ResData(std::string resPath, const Vector3& offset)
            : resPath(std::move(resPath)), offset(offset)
        {
        }
        const std::string resPath;
        const Vector3 offset; // in the space of the drawn model
    };

    void onUpdate() override;
    void onDestroyed() override { OnClose(); }

    Shared<const ResData> data;
    Lent effectRoot; // none while it loads

private:
    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;

    REFLECT_DERIVED(BindPosEffect, ModelEffectBase)
};

/// Keeps its object beside one that belongs to an actor.
class EffectBindObject : public Component {
public:
    void onUpdate() override;

    Ref<ObjectMono> obj;
    Vector3 offset; // in its space
    REFLECT_DERIVED(EffectBindObject, Component, obj, offset)
};

/// Keeps a collider on the floor below the effect that it belongs to.
class EffectCollider : public Component {
public:
    void onLateUpdate() override;
    REFLECT_DERIVED(EffectCollider, Component)
};

} // namespace TQ
