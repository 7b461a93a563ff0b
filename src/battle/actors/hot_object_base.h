#pragma once
#include "app/hot/ref_type.h"
#include "battle/actors/object_base.h"
#include "battle/actors/state_mgr.h"

namespace TQ {

/// An actor whose behaviour a class of the hot-fix assembly writes. What that class leaves out is
/// as for any other actor.
class HotObjectBase : public ObjectBase {
public:
    /// The object of the class gets this actor.
    HotObjectBase(const std::string& type, const ObjID& oid);

    int32_t level() const override;
    std::string headIcon() const override;
    bool isEnemy(Ptr<const IObject> obj) const override;

    const qel::RefType refType;

protected:
    Ptr<const Config::RoleSkinLO> roleSkinConfig() const override;
    std::string GetTitleRes() const override;
    std::string GetShowName() const override;
    int32_t GetDefaultSkill() const override;
    Ptr<const StateFactory> GetStateFactory() const override;
    void InitAtt() override;
    void OnLoadModelEnd() override;
    void OnLoadEnd() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    mutable StateFactory states; // of its own making

    REFLECT_DERIVED(HotObjectBase, ObjectBase, refType)
};

} // namespace TQ
