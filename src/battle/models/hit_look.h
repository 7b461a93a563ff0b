#pragma once
#include "battle/models/model_effect.h"
#include "engine/animation/tween.h"

class Renderer;

namespace TQ {

/// Lights a model up for a moment when it is hit. The template "HittedMatEffect" says how.
class HittedMatEffect : public ModelEffectBase {
public:
    /// Loads the template. Until then no hit shows.
    static void Init(std::function<void()> onend = {});

    void onUpdate() override;
    void onDestroyed() override;

    float mLife = 0.3f;            // seconds; of a model's flash what is left
    Ref<Material> hittedMatEffect; // of the template

protected:
    void OnInit() override {}
    void OnOpen() override;
    void OnClose() override;

private:
    static inline Tovu::AssetRef loaded;

    std::unique_ptr<Material> flash;                 // this model's own
    std::vector<Ref<SkinnedMeshRenderer>> renderers; // that show it
    bool isOpen = false;

    REFLECT_DERIVED(HittedMatEffect, ModelEffectBase, mLife, hittedMatEffect)
};

/// Twists, jolts or squashes a body when it is hit, as its skin says. On the model's root.
class HitShake : public Component {
public:
    void Init(Ptr<IModel> model, Ptr<const Config::RoleSkinLO> skin);
    /// A shake that runs goes on as it is.
    void OnOpen();

private:
    void jolt(size_t step);
    void squash(size_t step);
    void OnClose();

    Ref<IModel> model;
    int32_t hitAction = 0;
    Tween motion;                  // the present step
    std::optional<ModelHold> hold; // during a jolt

    REFLECT_DERIVED(HitShake, Component, OnOpen)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::HittedMatEffect);
