#pragma once
#include "battle/actors/object_id.h"
#include "battle/models/model_data.h"
#include "battle/models/model_hold.h"
#include "resources/assets/res_load.h"

class Animator;
class Collider;
class Material;
class SkinnedMeshRenderer;

namespace TQ {

class AnimEvent;
class IRTCamera;
class ITitle;
class ModelRTCameras;
class TitleBase;

/// The colours that a character's material can take on in three places.
enum class ChannelType : int32_t { R, G, B };

/// What is seen of an actor, in a battle or in a picture of the interface: a body, the parts it
/// wears and the title over its head. Several templates, handled as one.
///
///     model->Init(ModelData::InitByRoleSkin(skin), [model] { model->root->setPosition(where); });
///     model->SetAnimInteger("StateID", 20);
///
/// What is loaded (`root`, `animEvent`, `collider`) is none until `isInitEnd`.
class ModelBase final : public Referable {
public:
    /// One of the templates.
    struct Element;

    /// One in the interface has no owner.
    explicit ModelBase(Ptr<IObject> owner = nullptr);
    ModelBase(const ModelBase&) = delete;
    ~ModelBase();

    /// Once. Calls back when everything is in its place; never after `Destroy`.
    void Init(ModelData data, std::function<void()> onend);
    /// Looks otherwise as soon as that has loaded. What others have put on its root, hold or hear
    /// of it stays as it is.
    void Change(ModelData data, std::function<void()> onend);
    void Destroy();
    bool isInitEnd() const { return state == State::Inited; }

    Ptr<SceneObject> renderRoot() const; // of the body
    std::string GetLogName() const;
    /// By name, or by a path "a/b"; the body itself if there is none.
    Ptr<SceneObject> GetBone(const std::string& name);
    /// Never null: without a template it shows nothing.
    Ptr<ITitle> title() const;

    // All elements at once (model_look.cpp)
    Ptr<Animator> animator() const; // of the body
    float speed() const { return speed_; }
    void setSpeed(float speed); // of its animations, while nobody holds another one
    void SetAnimInteger(std::string_view name, int32_t value);
    int32_t GetAnimInteger(std::string_view name) const;
    void SetAnimBool(std::string_view name, bool value);
    bool GetAnimBool(std::string_view name) const;
    void SetAnimTrigger(std::string_view name);
    void ResetAnimTrigger(std::string_view name);
    /// It stands still while anybody holds a key.
    void SetPause(const std::string& key, bool value);
    bool isPause() const; // the key without a name
    void setIsPause(bool value) { SetPause("", value); }

    void setAlpha(float alpha); // 0 to 1
    void OpenChannel(ChannelType type, const Color& color);
    void CloseChannel(ChannelType type);
    /// The colour; none while it is closed.
    std::optional<Color> IsOpenChannel(ChannelType type) const;
    /// Tells the materials on what ground the model stands. Always true: a frame timer may run it.
    bool Update();
    void SetShadowEnable(bool value);
    bool isShadowEnable() const { return shadowEnable; }
    void ForEach(const std::function<void(SkinnedMeshRenderer&)>& visit) const;

    /// Where the body and its shadow rest, seen from the root.
    void setRest(const Vector3& place);

    /// Shows the model in a texture of that size, until the view is released. Null while too many
    /// other models are shown that way.
    Ptr<IRTCamera> BeginRT(uint16_t width, uint16_t height);
    int32_t RTCameraCount() const;
    std::function<void(Ptr<IRTCamera>)> OnBeginRT;
    std::function<void()> OnEndRT;

    Ref<IObject> owner; // none in the interface
    Ref<SceneObject> root, shadowPlane;
    Ref<AnimEvent> animEvent;
    Ref<Collider> collider; // whatever stands for it
    float height = 0;       // of a collider that the body brought
    DirType dirType = DirType::Tilt;
    bool isBattleModel = false;

private:
    enum class State : uint8_t { Initing, Inited, Destroy };

    friend class ModelHold;

    void load(ModelData data, std::function<void()> onend);
    void take(ModelBase& fresh);
    void loadTitle();
    void loadElement(const std::string& name, const std::string& path);
    void join();
    void assemble();
    void placeBody();
    void takeCollider(SceneObject& body);
    void placeParts();
    void chooseControllers();
    void showTitle();
    void placeShadow();
    void castShadow(); // or not
    void settle();
    void setTouchable(bool value);
    std::vector<Ref<Material>> materials() const;

    State state = State::Initing;
    ModelData modelData;
    std::function<void()> onend;
    int32_t loading = 0;                   // templates on their way
    std::vector<Shared<Element>> elements; // the body first
    Tovu::ResLoad resLoad;
    std::unordered_map<std::string, Ref<SceneObject>> bones; // that were asked for
    const std::unique_ptr<ITitle> emptyTitle;
    Ref<TitleBase> shownTitle;
    std::unique_ptr<ModelRTCameras> rtCameras;
    std::unique_ptr<ModelBase> next; // is loading
    std::vector<std::string> pauses;
    std::vector<ModelHold*> holds; // the latest one last
    Vector3 rest;
    float restSpeed = 1, speed_ = 1;
    std::vector<Ref<Collider>> untouchable; // were switched off
    float alpha = -1;                       // none yet
    bool shadowEnable = true;

public:
    REFLECT(ModelBase, modelData, elements, owner, root, shadowPlane, animEvent, collider, height,
            dirType, title, animator, RTCameraCount, isBattleModel, renderRoot, GetBone, speed,
            setSpeed, SetAnimInteger, GetAnimInteger, SetAnimBool, GetAnimBool, SetAnimTrigger,
            ResetAnimTrigger, SetPause, isPause, setIsPause, setAlpha, OpenChannel, CloseChannel,
            SetShadowEnable, isShadowEnable, isInitEnd, OnBeginRT, OnEndRT)
};
/// How the rest of a battle calls a model.
using IModel = ModelBase;

} // namespace TQ

DESCRIBED_ONCE(TQ::ModelBase);
