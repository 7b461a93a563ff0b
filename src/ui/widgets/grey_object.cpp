/*
 * Greys graphics by putting a modifier beside each one, which swaps the graphic's material for a
 * grey copy kept by the GreyObject. Set adds the missing modifiers and marks the materials dirty;
 * modifiedMaterial then asks the parent for the copy. Disabling the parent marks them dirty again,
 * and the same path then hands back the base material.
 */
#include "ui/widgets/grey_object.h"

#include "engine/reflection/hotfix.h"
#include "resources/assets/shader_load.h"
#include "ui/widgets/ui_tools.h"

namespace TQ::UI {

void GreyObject::Set()
{
    HOTFIX(Set);
    for (auto graphic : object().allInChildren<Graphic>(true)) {
        if (!graphic->get<GreyMaterial>())
            graphic->object().add<GreyMaterial>().parent = this;
        graphic->markMaterialDirty();
    }
}

void GreyObject::onDisabled()
{
    HOTFIX(onDisabled);
    for (auto grey : object().allInChildren<GreyMaterial>())
        grey->SetMaterialDirty();
}

Ptr<Material> GreyObject::GetDefaultMaterial(Ptr<Material> baseMaterial)
{
    HOTFIX(GetDefaultMaterial, baseMaterial);
    if (!baseMaterial || !baseMaterial->shader())
        return baseMaterial;
    auto known = BaseMaterialToGreyMaterial.find(baseMaterial->instanceId());
    // Graphics with the same base material share one grey copy, which the map owns until the
    // GreyObject is destroyed.
    if (known != BaseMaterialToGreyMaterial.end())
        return known->second.get();
    auto shader = Tovu::ShaderLoad::Find(baseMaterial->shader()->name() + " Grey");
    if (!shader)
        return baseMaterial;
    // The entry is made only once the grey shader is found. Made earlier, it would stay empty and
    // the next call would return null from it.
    auto& grey = BaseMaterialToGreyMaterial[baseMaterial->instanceId()];
    grey = std::make_unique<Material>(*baseMaterial);
    grey->setShader(shader);
    grey->setRenderQueue(baseMaterial->renderQueue());
    return grey.get();
}

void GreyMaterial::onCreated()
{
    HOTFIX(onCreated);
    graphic_ = get<Graphic>();
    if (!graphic_)
        UITools::Destroy(this);
}

void GreyMaterial::onEnabled()
{
    HOTFIX(onEnabled);
    // onDisabled comes here too. During the PreRender phase the graphic is not marked dirty.
    if (rebuilding::phase() != RebuildPhase::PreRender)
        SetMaterialDirty();
}

void GreyMaterial::SetMaterialDirty()
{
    HOTFIX(SetMaterialDirty);
    if (graphic_)
        graphic_->markMaterialDirty();
}

Ptr<Material> GreyMaterial::modifiedMaterial(Material* baseMaterial)
{
    HOTFIX(modifiedMaterial, baseMaterial);
    if (!isEnabled())
        return baseMaterial;
    if (!parent)
        parent = object().inParents<GreyObject>();
    // Without a GreyObject above, the modifier has no use: it removes itself and the graphic keeps
    // its base material.
    if (!parent) {
        UITools::Destroy(this);
        return baseMaterial;
    }
    return parent->isEnabled() ? parent->GetDefaultMaterial(baseMaterial) : Ptr(baseMaterial);
}

} // namespace TQ::UI
