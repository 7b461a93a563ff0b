/*
 * Switches character materials between a plain and a shadow shader, and hands the shadowed ones
 * the plane of their ground each frame. ShadowMono gathers the materials below its object when it
 * is enabled and adds them under one ground object, by which a shared list groups them. The first
 * group starts a late update that runs until no group is left; disabling takes the same materials
 * out again.
 */
#include "battle/scene/shadow_update.h"

#include "app/app.h"
#include "engine/draw/renderer.h"
#include "engine/reflection/hotfix.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/shader_load.h"

namespace TQ {

static constexpr const char* normalName = "Character";
static constexpr const char* shadowName = "CharacterShadow";

/// Until the packs bring others, the ones known by these names.
struct Shaders {
    Ref<Shader> shader, shader_shadow;
};
static Shaders& shaders()
{
    static Shaders known;
    // A shader that isn't found is looked for again at the next call, so an early miss isn't
    // final.
    if (!known.shader)
        known.shader = Tovu::ShaderLoad::Find(normalName);
    if (!known.shader_shadow)
        known.shader_shadow = Tovu::ShaderLoad::Find(shadowName);
    return known;
}

static void use(Material& mat, const Ref<Shader>& shader, bool isShadowed)
{
    // Changing the shader may change the queue too, so it is read before and put back after.
    // Without a shader the material keeps its present one and only the pass is switched.
    int32_t queue = mat.renderQueue();
    if (shader)
        mat.setShader(shader.get());
    mat.setRenderQueue(queue);
    mat.setPass("LightMode", isShadowed);
}

void ShadowUpdate::EnableShadow(Material& mat)
{
    HOTFIX_STATIC(EnableShadow, mat);
    use(mat, shaders().shader_shadow, true);
}

void ShadowUpdate::DisableShadow(Material& mat)
{
    HOTFIX_STATIC(DisableShadow, mat);
    use(mat, shaders().shader, false);
}

ShadowUpdate::Materials& ShadowUpdate::materialsOf(SceneObject& root)
{
    HOTFIX_STATIC(materialsOf, root);
    if (update_frame.expired())
        update_frame = XTools::TimerMgrObj::Instance()->AddLateUpdate([] { return Update(); });
    // Remove comes through here as well: an unknown root gets an empty group, which the next
    // Update drops. The reference points into `groups`, so it holds only until a group is added or
    // dropped.
    auto at = std::ranges::find(groups, Ref(&root), &Group::root);
    return at == groups.end() ? groups.emplace_back(Group{&root, {}}).materials : at->materials;
}

void ShadowUpdate::Add(Ptr<SceneObject> root, const Materials& addMats)
{
    HOTFIX_STATIC(Add, root, addMats);
    if (!root || addMats.empty())
        return;
    auto& materials = materialsOf(*root);
    for (auto& mat : addMats) {
        EnableShadow(*mat);
        materials.push_back(mat);
    }
}

void ShadowUpdate::Add(Ptr<SceneObject> root, Ptr<Material> mat)
{
    HOTFIX_STATIC(Add, root, mat);
    if (root && mat)
        materialsOf(*root).emplace_back(mat);
}

void ShadowUpdate::Remove(Ptr<SceneObject> root, const Materials& addMats)
{
    HOTFIX_STATIC(Remove, root, addMats);
    if (!root || addMats.empty())
        return;
    auto& materials = materialsOf(*root);
    for (auto& mat : addMats) {
        if (mat)
            DisableShadow(*mat);
        // One entry goes for each material given: what was added twice must be removed twice.
        if (auto at = std::ranges::find(materials, mat); at != materials.end())
            materials.erase(at);
    }
}

bool ShadowUpdate::Update()
{
    HOTFIX_STATIC(Update);
    static const PropertyId _Plane = propertyId("_Plane");
    for (auto& [root, materials] : groups) {
        std::erase(materials, nullptr);
        if (!root || materials.empty())
            continue;
        // Two edges of the x-y plane in world space give its normal, and dot(normal, p) equals w
        // for each point p on it. An unrotated root at (0, 0, 5) gives (0, 0, 1, 5).
        Vector3 origin = root->position();
        Vector3 normal =
            normalized(cross(root->toWorld({1, 0, 0}) - origin, root->toWorld({0, 1, 0}) - origin));
        for (auto& mat : materials)
            mat->setVector(_Plane, {normal.x, normal.y, normal.z, dot(normal, origin)});
    }
    // Only after the loop, as erasing within it would invalidate its iterators.
    std::erase_if(groups, [](auto& group) { return !group.root || group.materials.empty(); });
    if (groups.empty())
        update_frame.reset();
    return !groups.empty();
}

void ShadowUpdate::LoadShader(std::function<void()> onend)
{
    HOTFIX_STATIC(LoadShader, onend);
    static std::vector<Tovu::AssetRef> kept;
    kept.clear();
    auto load = [&](const char* name, Ref<Shader> Shaders::*place) {
        // Copies its captures, since it may run after LoadShader has returned. A failed load
        // counts too, so `onend` follows the second answer in either order; the null it leaves
        // sends shaders() back to the search by name.
        auto onLoaded = [=](const Tovu::AssetRef& asset) {
            shaders().*place = asset ? cast<Shader>(asset->asset.get()) : nullptr;
            kept.push_back(asset);
            if (kept.size() == 2 && onend)
                onend();
        };
        Tovu::AssetManager::LoadByGroup<Shader>("ShaderExport", std::string(name) + ".shader",
                                                onLoaded);
    };
    load(shadowName, &Shaders::shader_shadow);
    load(normalName, &Shaders::shader);
}

ShadowUpdate::Materials ShadowMono::materials() const
{
    HOTFIX(materials);
    ShadowUpdate::Materials found;
    for (auto renderer : object().allInChildren<Renderer>())
        if (&renderer->object() != shadow.get())
            for (auto& mat : renderer->materials())
                if (mat && mat->shader() && mat->shader()->name() == normalName)
                    found.push_back(mat);
    return found;
}

void ShadowMono::onEnabled()
{
    HOTFIX(onEnabled);
    if (!shadow && App::my && App::my->shadow) {
        shadow = App::my->shadow->Instantiate();
        shadow->setParent(&object(), false);
        shadow->setLocalPosition({});
        shadow->setLocalEulerAngles({90, 0, 0});
        shadow->setLocalScale({1, 1, 1});
        shadow->setActive(true);
    }
    // Remembered for onDisabled, because materials() goes by the plain shader's name and may not
    // find them once they are switched.
    opened = materials();
    ShadowUpdate::Add(shadow.get(), opened);
}

void ShadowMono::onDisabled()
{
    HOTFIX(onDisabled);
    // Emptied in the same step, so that disabling twice removes nothing more.
    ShadowUpdate::Remove(shadow.get(), std::exchange(opened, {}));
}

} // namespace TQ
