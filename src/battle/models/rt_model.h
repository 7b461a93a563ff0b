#pragma once
#include "battle/models/rt_camera.h"
#include "engine/ui/event_kinds.h"
#include "foundation/time/owner_timer.h"

class RawImage;

namespace TQ {
namespace NetProto {
struct PlayerFightModelVo;
}

/// Shows a model in a picture of the interface; the player turns it by dragging.
///
///     model->SetLocalPlayer();
///     model->Set(pet->roleSkinId, {});
class RTModel : public Component, public PointerClickHandler, public DragHandler {
public:
    void SetLocalPlayer(); // as the hero is dressed
    void SetLocalPlayerFashion(int32_t clothes, int32_t arms);
    void SetPlayerModelWithFashion(const NetProto::PlayerFightModelVo& player);
    void SetModel(const std::string& body);
    void Set(int32_t roleSkin, std::vector<ModelPart> parts = {});
    /// Keeps the model if it is the same.
    void Set(Ptr<const Config::RoleSkinLO> roleSkin, std::vector<ModelPart> parts = {});
    /// The very model that fights.
    void Set(Ptr<IObject> actor);
    void ReleaseCurrent();
    /// Lets the model go in a minute, unless one is set before.
    void OnBeginReleaseTimer();
    void OnEndReleaseTimer();

    void onCreated() override;
    void onEnabled() override { show(); }
    void onDisabled() override { hide(); }
    void onDestroyed() override { ReleaseCurrent(); }
    void onLateUpdate() override;
    void onPointerClick(PointerEvent&) override {} // keeps it from what lies below
    void onDrag(PointerEvent& event) override;

    Ref<RawImage> rawImage;
    float angle = 0; // of a model that is new
    Ref<IRTCamera> rtCamera;

private:
    void show();
    void hide();

    std::unique_ptr<ModelBase> own;
    Ref<IModel> shown; // that or an actor's
    Ptr<const Config::RoleSkinLO> roleSkin;
    std::vector<ModelPart> parts;
    bool isNew = false; // nobody has seen it yet
    std::unique_ptr<qTimer::SingleTimer> releaseTimer;

    REFLECT_DERIVED(RTModel, Component, rawImage, angle, SetLocalPlayer, SetLocalPlayerFashion,
                    SetModel, ReleaseCurrent)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::RTModel);
DESCRIBED_ONCE(Ref<TQ::RTModel>);
