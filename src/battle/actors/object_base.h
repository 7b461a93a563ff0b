#pragma once
#include "battle/actors/object_id.h"
#include "battle/scene/virtual_z.h"
#include "engine/scene/object.h"
#include "foundation/events/game_events.h"
#include "foundation/events/object_events.h"
#include "foundation/time/owned_frame.h"

namespace Config {
struct RoleSkinLO;
}
namespace TQ {

class AttSet;
class BuffMgr;
class IRTCamera;
class ModelBase;
class ModelHold;
struct ModelData;
class SkillMgr;
struct StateFactory;
class StateMgr;
namespace Battle {
class IHit;
}

/// An actor of a battle: the hero, a monster, a pet, a chest.
///
/// Whoever spawns one holds it by Ref, like everybody else: it owns itself until `Destroy`.
///
///     Ref monster = new Monster({ObjectType::Monster, 12}, row);
///     monster->Init(npc, [npc](IObject* loaded) { loaded->setPosition(npc.position); });
///
/// What comes with the model (`root`, `model`, `stateMgr`) is none before it has loaded.
class ObjectBase : public Referable,
                   public IVirtualZ,
                   public std::enable_shared_from_this<ObjectBase> {
public:
    using OwnsItself = void; // until `Destroy`

    using LoadEnd = std::function<void(Ptr<IObject> loaded)>;
    using TurnEnd = std::function<void(bool isHit)>; // false if it was cut short

    /// A smooth turn.
    class Rot {
    public:
        explicit Rot(ObjectBase& obj) : obj(obj) {}
        void SetAngle(float dstAngle, TurnEnd onend);
        void Update();
        void Cannel() { OnEnd(false); }

    private:
        void OnEnd(bool isHit);

        ObjectBase& obj;
        float speed = 270; // degrees a second
        float dstAngle = 0;
        TurnEnd onend;
        bool isRuning = false;
    };

    explicit ObjectBase(const ObjID& oid);
    ObjectBase(const ObjectBase&) = delete;

    /// `data` is what the kind needs from its spawner.
    void Init(const Any& data = {}, LoadEnd fun = {});
    void Update(); // each frame
    /// From its end on every Ref is none. The memory goes later, with the last thing that the actor
    /// fired: a dead monster's projectiles still ask for its attributes and enemies.
    void Destroy();
    /// Builds the model anew from the present skin. The actor goes on with what it does.
    void RefreshModel();
    void UpdateShowName();

    Vector2 position() const;
    void setPosition(Vector2 position);
    /// Degrees clockwise from the top of the screen. Writing it ends a smooth turn.
    float angle() const { return Angle; }
    void setAngle(float angle);
    void RotTo(Vector2 target, TurnEnd isOk = {});
    void RotTo(float angle, TurnEnd isOk = {});
    void SetRot(Vector2 target); // at once
    float ToAngle(Vector2 target) const;
    /// It stays off while its model is held without one.
    void SetEnableCollider(bool value);

    /// Somebody has touched it there.
    virtual void OnClick(const Vector3& point);

    virtual void OnHit(Ptr<Battle::IHit> fly);
    virtual bool IsCanRepel() const;
    virtual void Revival(float rate);
    /// Adds to a silence that lasts.
    void BeginSilence(float time);
    void EndSilence();
    virtual bool isCanSkill() const;
    virtual bool isCanMove() const;
    bool isDeath() const; // also without a state
    bool isIn(StateType st) const;

    virtual bool isEnemy(Ptr<const IObject> obj) const;
    virtual Ptr<IObject> GetEnemy() const;
    int32_t defaultSkillid() const { return GetDefaultSkill(); }
    virtual int32_t level() const;
    virtual std::string headIcon() const;
    std::string toString() const;

    bool isDestroy() const override { return initState == InitState::Destroy; }
    void UpdateVirtualZ() override;
    float interval() const override { return 1.5f; }
    int32_t virtualZ() const override { return VirtualZ; }
    void SetZ(float value) override;

    const ObjID oid;
    int32_t configid = 0;
    std::string name;
    InitState initState = InitState::Null;
    float speed = 3.8f; // units a second
    bool isSilence = false;

    const std::unique_ptr<AttSet> attSet;
    const std::unique_ptr<SkillMgr> skillMgr;
    const std::unique_ptr<BuffMgr> buffMgr;
    ObjEventSet eventSet;
    EventAgent Event; // global events, until the actor's end

    Ref<SceneObject> root; // of the model
    Ref<ModelBase> model;
    Ref<StateMgr> stateMgr;

protected:
    virtual ~ObjectBase();

    // What the kinds fill in.
    virtual Ptr<const Config::RoleSkinLO> roleSkinConfig() const = 0;
    virtual std::string GetTitleRes() const = 0; // empty: no title over its head
    virtual std::string GetShowName() const = 0;
    virtual int32_t GetDefaultSkill() const;
    virtual Ptr<const Config::RoleSkinLO> rendererSkinConfig() const;
    virtual Ptr<const StateFactory> GetStateFactory() const;
    virtual void OnCreateModel(const Any& data, LoadEnd fun);
    virtual void OnInitModelData(ModelData& md);
    virtual void InitAtt();
    virtual void OnLoadModelEnd();
    virtual void OnLoadEnd();
    virtual void OnRefreshModelEnd();
    virtual void OnUpdate();
    virtual void OnDestroy();
    virtual void OnCreateRTCamera(Ptr<IRTCamera> camera);
    void OnRTEnd(); // nobody looks at it alone any more

private:
    void LoadModel(std::function<void()> onend);
    void OnModelLoadEnd(const LoadEnd& fun);
    void LowerBody();
    void followClock();
    void RotAngle(float angle);
    void HitAction(Ptr<const Config::RoleSkinLO> skin);

    bool isEnding = false;
    /// Until `Destroy`. A constructor that fails ends the actor by itself.
    Shared<ObjectBase> own{this, [](auto actor) {
                               if (!actor->isEnding)
                                   delete actor;
                           }};
    std::unique_ptr<ModelBase> shown;
    std::unique_ptr<ModelHold> withoutCollider;
    XTools::OwnedFrame frame_update;
    Rot rotTo{*this};
    float Angle = 0;
    int32_t VirtualZ = 0;
    float zValue = 0;
    bool isHeld = false;       // by the clock, as it has seen last
    bool isHitTrigger = false; // "Hit" is set on the model, since that frame
    int32_t hitframeCount = 0;
    float endSilenceTime = 0; // battle time

    REFLECT(ObjectBase, oid, configid, name, speed, initState, isSilence, attSet, skillMgr, buffMgr,
            eventSet, Event, root, model, stateMgr, angle, setAngle, defaultSkillid, level,
            headIcon, Init, Destroy, isDeath, isCanMove, isCanSkill, IsCanRepel, Revival, toString,
            position, setPosition, SetRot)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::ObjectBase);
DESCRIBED_ONCE(TQ::ObjectBase*);
