/*
 * Passes the actor's overridable methods on, by name, to an object of the class that `type` names.
 * Methods called with InvokeMethod are expected of that class; those called with TryInvokeMethod
 * are optional. Answers are checked for their kind before use, and most of the optional ones fall
 * back on ObjectBase.
 */
#include "battle/actors/hot_object_base.h"

#include "config/records/combat/role.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

static qel::RefType make(const std::string& type, Ptr<ObjectBase> actor)
{
    // The actor is the only constructor argument. It is still being built at this point, so the
    // class may keep it but can't rely on all of its members yet.
    Any parent = Ref(actor);
    return qel::RefType(type, &parent);
}

HotObjectBase::HotObjectBase(const std::string& type, const ObjID& oid)
    : ObjectBase(oid), refType(make(type, this))
{
    HOTFIX_CTOR(type, oid);
}

int32_t HotObjectBase::level() const
{
    HOTFIX(level);
    return refType.InvokeMethod("level").number<int32_t>();
}

std::string HotObjectBase::headIcon() const
{
    HOTFIX(headIcon);
    Any icon = refType.TryInvokeMethod("headIcon");
    return icon.kind() == Kind::Text ? icon.text() : ObjectBase::headIcon();
}

int32_t HotObjectBase::GetDefaultSkill() const
{
    HOTFIX(GetDefaultSkill);
    Any skill = refType.TryInvokeMethod("GetDefaultSkill");
    return skill.type().isNumber() ? skill.number<int32_t>() : ObjectBase::GetDefaultSkill();
}

bool HotObjectBase::isEnemy(Ptr<const IObject> obj) const
{
    HOTFIX(isEnemy, obj);
    // The const is cast away only to wrap the object in a Ref for the call.
    Any answer = refType.TryInvokeMethod("isEnemy", Ref(const_cast<IObject*>(obj.get())));
    return answer.kind() == Kind::Bool ? answer.to<bool>() : ObjectBase::isEnemy(obj);
}

Ptr<const Config::RoleSkinLO> HotObjectBase::roleSkinConfig() const
{
    HOTFIX(roleSkinConfig);
    return refType.InvokeMethod("roleSkinConfig").as<Config::RoleSkinLO>();
}

std::string HotObjectBase::GetTitleRes() const
{
    HOTFIX(GetTitleRes);
    Any title = refType.TryInvokeMethod("GetTitleRes");
    // Unlike the icon, a missing title gives an empty text and not the one of ObjectBase.
    return title.kind() == Kind::Text ? title.text() : "";
}

std::string HotObjectBase::GetShowName() const
{
    HOTFIX(GetShowName);
    Any name = refType.InvokeMethod("GetShowName");
    return name.kind() == Kind::Text ? name.text() : "";
}

Ptr<const StateFactory> HotObjectBase::GetStateFactory() const
{
    HOTFIX(GetStateFactory);
    Any given = refType.InvokeMethod("GetStateFactory");
    // The answer is converted into a member, so the returned pointer stays good as long as the
    // actor lives. The next call writes to the same member.
    return adapt(typeOf<StateFactory>(), &states, given) ? &states : ObjectBase::GetStateFactory();
}

void HotObjectBase::InitAtt()
{
    HOTFIX(InitAtt);
    refType.InvokeMethod("InitAtt");
}

void HotObjectBase::OnLoadModelEnd()
{
    HOTFIX(OnLoadModelEnd);
    refType.InvokeMethod("OnLoadModelEnd");
}

void HotObjectBase::OnLoadEnd()
{
    HOTFIX(OnLoadEnd);
    refType.InvokeMethod("OnLoadEnd");
}

void HotObjectBase::OnUpdate()
{
    HOTFIX(OnUpdate);
    // ObjectBase::OnUpdate isn't called from here; the class takes over the whole step.
    refType.InvokeMethod("OnUpdate");
}

void HotObjectBase::OnDestroy()
{
    HOTFIX(OnDestroy);
    refType.InvokeMethod("OnDestroy");
}

} // namespace TQ
