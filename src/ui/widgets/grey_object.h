#pragma once
#include "engine/ui/graphic.h"

namespace TQ::UI {

/// Draws everything on and below its object in grey while it is enabled.
class GreyObject : public Component {
public:
    /// Also reaches what has come since it was enabled.
    void Set();
    /// The grey copy of a material; the material itself where its shader has no grey variant.
    Ptr<Material> GetDefaultMaterial(Ptr<Material> baseMaterial);

    void onEnabled() override { Set(); }
    void onDisabled() override;
    void onDestroyed() override { BaseMaterialToGreyMaterial.clear(); }

private:
    std::unordered_map<int32_t, std::unique_ptr<Material>> BaseMaterialToGreyMaterial;

    REFLECT_DERIVED(GreyObject, Component, Set)
};

/// Gives the graphic beside it the grey material while the GreyObject above is enabled.
class GreyMaterial : public Component, public MaterialModifier {
public:
    Ref<GreyObject> parent;

    void SetMaterialDirty();

    Ptr<Material> modifiedMaterial(Material* baseMaterial) override;
    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override { onEnabled(); }

private:
    Ref<Graphic> graphic_;

    REFLECT_DERIVED(GreyMaterial, Component)
};

} // namespace TQ::UI
