#include "battle/models/model_element.h"
#include "battle/scene/shadow_update.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

// Animations

Ptr<Animator> ModelBase::animator() const
{
    return elements.empty() ? nullptr : elements[0]->animator.get();
}

void ModelBase::setSpeed(float speed)
{
    HOTFIX(setSpeed, speed);
    if (std::exchange(speed_, speed) == speed)
        return;
    for (auto& element : elements)
        if (element->animator)
            element->animator->speed = speed;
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

void ModelBase::TakeLook(const ModelBase& other)
{
    HOTFIX(TakeLook, other);
    for (auto& key : other.pauses)
        SetPause(key, true);
    setSpeed(other.speed_);
    setAlpha(other.alpha);
    auto has = [](auto& element) { return element->playing() != nullptr; };
    if (!std::ranges::any_of(other.elements, has))
        return;
    SetAnimBool("Die", other.GetAnimBool("Die"));
    SetAnimInteger("StateID", other.GetAnimInteger("StateID"));
}

bool ModelBase::isPause() const
{
    return std::ranges::count(pauses, "") > 0;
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
