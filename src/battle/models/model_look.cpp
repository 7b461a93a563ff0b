/*
 * Drives the look of a model over all its elements: animations, pauses, place, touchability,
 * materials and shadow. Speed, place and touchability are not patched bit by bit: setSpeed,
 * setRest and the holds store their share and call settle, which works the result out anew.
 * Parameters and material values go straight to the elements, while the animator and channel
 * getters answer from the first one that fits.
 */
#include "battle/models/model_element.h"
#include "battle/scene/shadow_update.h"
#include "engine/physics/collider.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

// Animations

Ptr<Animator> ModelBase::animator() const
{
    HOTFIX(animator);
    return elements.empty() ? nullptr : elements[0]->animator.get();
}

// Kept apart from the current speed, so that a hold can override it for a while and this one comes
// back when the hold is gone.
void ModelBase::setSpeed(float speed)
{
    HOTFIX(setSpeed, speed);
    restSpeed = speed;
    settle();
}

void ModelBase::SetAnimInteger(std::string_view name, int32_t value)
{
    HOTFIX(SetAnimInteger, name, value);
    for (auto& element : elements)
        if (auto animator = element->playing())
            animator->setInteger(name, value);
}

void ModelBase::SetAnimBool(std::string_view name, bool value)
{
    HOTFIX(SetAnimBool, name, value);
    for (auto& element : elements)
        if (auto animator = element->playing())
            animator->setBool(name, value);
}

void ModelBase::SetAnimTrigger(std::string_view name)
{
    HOTFIX(SetAnimTrigger, name);
    for (auto& element : elements)
        if (auto animator = element->playing())
            animator->setTrigger(name);
}

void ModelBase::ResetAnimTrigger(std::string_view name)
{
    HOTFIX(ResetAnimTrigger, name);
    for (auto& element : elements)
        if (auto animator = element->playing())
            animator->resetTrigger(name);
}

// The first element with a playing animator answers for all of them. Without one it logs an error
// and returns -1, which can't be told from a parameter that is -1.
int32_t ModelBase::GetAnimInteger(std::string_view name) const
{
    HOTFIX(GetAnimInteger, name);
    for (auto& element : elements)
        if (auto animator = element->playing())
            return animator->getInteger(name);
    Log::Error("Anim:{0} not find!", name);
    return -1;
}

bool ModelBase::GetAnimBool(std::string_view name) const
{
    HOTFIX(GetAnimBool, name);
    for (auto& element : elements)
        if (auto animator = element->playing())
            return animator->getBool(name);
    Log::Error("Anim:{0} not find!", name);
    return false;
}

// Several causes can pause at once, each under its own key. The key is erased before it is added,
// so pausing twice under one key still needs only one release. Animators are switched only when
// the list becomes filled or empty: with A and B set, releasing A changes nothing and releasing B
// starts them again.
void ModelBase::SetPause(const std::string& key, bool value)
{
    HOTFIX(SetPause, key, value);
    bool wasPaused = !pauses.empty();
    std::erase(pauses, key);
    if (value)
        pauses.push_back(key);
    if (wasPaused == !pauses.empty())
        return;
    for (auto& element : elements)
        if (element->animator)
            element->animator->setEnabled(wasPaused);
}

bool ModelBase::isPause() const
{
    HOTFIX(isPause);
    return std::ranges::count(pauses, "") > 0;
}

// Who holds it

ModelHold::ModelHold(Ptr<ModelBase> model) : model(model)
{
    if (model)
        model->holds.push_back(this);
}

ModelHold::~ModelHold()
{
    if (!model)
        return;
    // It leaves the list first, or settle would count its deed once more.
    std::erase(model->holds, this);
    model->settle();
}

void ModelHold::Set(const Deed& deed)
{
    this->deed = deed;
    if (model)
        model->settle();
}

// The shadow gets the bare rest place and the body gets rest plus all shifts, so a leaping body
// leaves its shadow behind.
void ModelBase::setRest(const Vector3& place)
{
    HOTFIX(setRest, place);
    rest = place;
    if (shadowPlane)
        shadowPlane->setLocalPosition(rest);
    settle();
}

/// The body stands, moves and can be hit as all who hold it say.
void ModelBase::settle()
{
    Vector3 place = rest;
    speed_ = restSpeed;
    bool isTouchable = true;
    // Shifts add up and one untouchable hold is enough, but of the speeds the last in the list
    // wins: the order is that of making the holds, not of calling Set. With a rest speed of 1, a
    // first hold of 0.7 and a second without a speed, the result is 0.7.
    for (auto hold : holds) {
        place = place + hold->deed.shift;
        speed_ = hold->deed.speed.value_or(speed_);
        isTouchable &= !hold->deed.isUntouchable;
    }
    if (auto body = renderRoot())
        body->setLocalPosition(place);
    for (auto& element : elements)
        if (element->animator)
            element->animator->speed = speed_;
    setTouchable(isTouchable);
}

// The list remembers just the colliders that were enabled, so those switched off by others stay
// off when the model can be hit again. A filled list stands for the untouchable state, so a
// repeated call returns early.
void ModelBase::setTouchable(bool value)
{
    if (value == untouchable.empty() || !root)
        return;
    if (!value)
        for (auto collider : root->allInChildren<Collider>())
            if (collider->isEnabled())
                untouchable.emplace_back(collider);
    for (auto& collider : untouchable)
        if (collider)
            collider->setEnabled(value);
    if (value)
        untouchable.clear();
}

// Materials

std::vector<Ref<Material>> ModelBase::materials() const
{
    std::vector<Ref<Material>> all;
    for (auto& element : elements)
        element->eachMaterial([&](Material& material) { all.push_back(&material); });
    return all;
}

void ModelBase::setAlpha(float alpha)
{
    HOTFIX(setAlpha, alpha);
    if (std::exchange(this->alpha, alpha) == alpha)
        return;
    for (auto& element : elements)
        element->eachMaterial([&](Material& material) { material.setColor({1, 1, 1, alpha}); });
}

void ModelBase::OpenChannel(ChannelType type, const Color& color)
{
    HOTFIX(OpenChannel, type, color);
    auto& names = ChannelNames::of(type);
    for (auto& element : elements)
        element->eachMaterial([&](Material& material) {
            material.setKeyword(names.keyword, true);
            material.setColor(names.color, color);
        });
}

// Only the keyword goes off; the colour stays in the material until OpenChannel writes a new one.
void ModelBase::CloseChannel(ChannelType type)
{
    HOTFIX(CloseChannel, type);
    for (auto& element : elements)
        element->eachMaterial([&](Material& material) {
            material.setKeyword(ChannelNames::of(type).keyword, false);
        });
}

std::optional<Color> ModelBase::IsOpenChannel(ChannelType type) const
{
    HOTFIX(IsOpenChannel, type);
    auto& names = ChannelNames::of(type);
    for (auto& material : materials())
        if (material->isKeywordOn(names.keyword))
            return material->getColor(names.color);
    return {};
}

void ModelBase::ForEach(const std::function<void(SkinnedMeshRenderer&)>& visit) const
{
    HOTFIX(ForEach, visit);
    for (auto& element : elements)
        for (auto& one : element->smrs)
            if (one.smr)
                visit(*one.smr);
}

bool ModelBase::Update()
{
    HOTFIX(Update);
    static const PropertyId _ShadowPlane = propertyId("_ShadowPlane");
    if (!root)
        return true;
    Vector3 forward = root->forward();
    // The root's direction goes into x, y and z and its height into w, renewed as the model moves.
    for (auto& material : materials())
        material->setVector(_ShadowPlane, {forward.x, forward.y, forward.z, root->position().y});
    return true;
}

void ModelBase::SetShadowEnable(bool value)
{
    HOTFIX(SetShadowEnable, value);
    if (std::exchange(shadowEnable, value) != value)
        castShadow();
}

void ModelBase::castShadow()
{
    HOTFIX(castShadow);
    auto all = materials();
    if (shadowPlane && shadowEnable)
        return ShadowUpdate::Add(shadowPlane.get(), all);
    ShadowUpdate::Remove(shadowPlane.get(), all);
    for (auto& material : all)
        ShadowUpdate::DisableShadow(*material);
}

} // namespace TQ
