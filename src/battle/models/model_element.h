#pragma once
#include "battle/models/model_base.h"
#include "engine/animation/animator.h"
#include "engine/draw/skinned_mesh_renderer.h"
#include "foundation/time/owned_frame.h"

namespace TQ {

/// One template of a model, with its animator and whatever it draws.
struct ModelBase::Element : Referable {
    /// A renderer with the materials that are its own; a flash may add others for a while.
    struct SMR {
        Ref<SkinnedMeshRenderer> smr;
        Renderer::Materials srcMats;
        REFLECT(SMR, smr, srcMats)
    };

    explicit Element(std::string name) : name(std::move(name)) {}
    Element(const Element&) = delete;
    ~Element();

    /// Calls back in a later frame, also without a template. What was loaded is not shown yet.
    void Init(const std::string& path, std::function<void()> onend);
    /// Into its place on the model.
    void attachTo(SceneObject& parent);
    /// Fades over to a state, and tells when that is at its end. Nobody hears of one that repeats.
    void Play(const std::string& state, std::function<void(const std::string&)> onend);
    void SetRenderQueue(int32_t queue);
    /// The first animations that go with the weapon, if the template brings such.
    void SetRAC(std::string_view weapon);

    /// Null without animations.
    Ptr<Animator> playing() const
    {
        return animator && animator->controller() ? animator.get() : nullptr;
    }
    template <class F>
    void eachMaterial(F&& visit) const
    {
        for (auto& one : smrs)
            for (auto& material : one.srcMats)
                if (material)
                    visit(*material);
    }

    const std::string name; // "body", or the part's
    std::string resName;
    Ref<SceneObject> root;
    Ref<Animator> animator;
    std::vector<SMR> smrs;

private:
    void take(SceneObject& made);
    bool isPlaying(const std::string& state, const std::function<void(const std::string&)>& onend);

    Tovu::ResLoad resLoad;
    XTools::OwnedFrame watch; // for the end of a state

    REFLECT(Element, name, resName, root, animator, smrs, Play, SetRenderQueue)
};

/// The animations that a template can have, one for each kind of weapon; on its root.
class RACs : public Component {
public:
    std::vector<Ref<AnimatorController>> racs;
    REFLECT_DERIVED(RACs, Component, racs)
};

/// Older templates carry it.
class ModelAC : public Component {
public:
    std::vector<Ref<AnimatorController>> racs;
    REFLECT_DERIVED(ModelAC, Component, racs)
};

/// Marks a template.
class KeepModel : public Component {
    REFLECT_DERIVED(KeepModel, Component)
};

/// The shader's names for a colour channel.
struct ChannelNames {
    std::string_view keyword;
    PropertyId color;

    static const ChannelNames& of(ChannelType type);
};

} // namespace TQ
