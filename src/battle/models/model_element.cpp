/*
 * Runs one template of a model: loads it, hides it until `attachTo` hangs it in its place, then
 * picks its animations and plays its states. While the element lives, `Init` ends in the callback
 * whether or not a template came, so `root` and `animator` can be null afterwards. Destroying an
 * element destroys its scene object too.
 */
#include "battle/models/model_element.h"

#include "engine/content/template.h"
#include "engine/reflection/hotfix.h"
#include "resources/assets/ra_load.h"

using XTools::TimerMgrObj;

namespace TQ {

const ChannelNames& ChannelNames::of(ChannelType type)
{
    static const std::array<ChannelNames, 3> all = {{{"_R", propertyId("_RColor")},
                                                     {"_G", propertyId("_GColor")},
                                                     {"_B", propertyId("_BColor")}}};
    // The table follows the enum's order, so G, which is 1, gives "_G" and `_GColor`; `at` throws
    // for a value beyond it.
    return all.at(size_t(type));
}

ModelBase::Element::~Element()
{
    if (root)
        root->destroy();
}

void ModelBase::Element::Init(const std::string& path, std::function<void()> onend)
{
    HOTFIX(Init, path, onend);
    // Kept even if loading fails, as `chooseControllers` reads the weapon from it.
    resName = path;
    if (path.empty()) {
        TimerMgrObj::Instance()->AddLateUpdate([onend] { onend(); });
        return;
    }
    resLoad.LoadAssetByGroup<Template>(
        Tovu::IntGroup::Tovu, path + std::string(RALoad::templateFile),
        [self = Ref(this), onend](const Tovu::AssetRef& asset) {
            if (!self)
                return;
            if (auto made = asset && asset->asset ? asset->Instantiate() : nullptr)
                self->take(*made);
            onend();
        });
}

void ModelBase::Element::take(SceneObject& made)
{
    HOTFIX(take, made);
    root = &made;
    animator = made.inChildren<Animator>();
    for (auto renderer : made.allInChildren<SkinnedMeshRenderer>(true)) // a clip may show it
        smrs.push_back({renderer, renderer->materials()});
    eachMaterial([](Material& material) {
        for (auto type : {ChannelType::R, ChannelType::G, ChannelType::B})
            material.setKeyword(ChannelNames::of(type).keyword, false);
    });
    made.setActive(false); // until the model stands
}

// Needs a `root`. The template's own placement is dropped for that of `parent`.
void ModelBase::Element::attachTo(SceneObject& parent)
{
    HOTFIX(attachTo, parent);
    root->setParent(&parent, false);
    root->setLocalPosition({});
    root->setLocalRotation({});
    root->setLocalScale({1, 1, 1});
    root->setActive(true);
}

void ModelBase::Element::SetRAC(std::string_view weapon)
{
    HOTFIX(SetRAC, weapon);
    auto choice = root && animator ? root->get<RACs>() : nullptr;
    if (!choice)
        return;
    // "aTong" ends in "Tong" and becomes "DaPao"; then the first controller whose name ends in
    // "DaPao" is taken. A weapon in no row is looked for by its own name, and without a fit the
    // controller stays.
    static constexpr std::pair<std::string_view, std::string_view> animationsOf[] = {
        {"ShouQiang", "ShuangQiang"}, {"Nu", "Nu"}, {"Tong", "DaPao"}};
    for (auto& [weapons, animations] : animationsOf)
        if (weapon.ends_with(weapons)) {
            weapon = animations;
            break;
        }
    auto fits = [&](auto& one) { return one && one->name().ends_with(weapon); };
    if (auto found = std::ranges::find_if(choice->racs, fits); found != choice->racs.end())
        animator->setController(found->get());
}

void ModelBase::Element::SetRenderQueue(int32_t queue)
{
    HOTFIX(SetRenderQueue, queue);
    eachMaterial([&](Material& material) { material.setRenderQueue(queue); });
}

void ModelBase::Element::Play(const std::string& state,
                              std::function<void(const std::string&)> onend)
{
    HOTFIX(Play, state, onend);
    if (!animator)
        return;
    // Ends the earlier watch, so a state that is replaced midway doesn't report its end.
    watch.end();
    animator->crossFade(state, 0.05f);
    if (onend)
        watch = TimerMgrObj::Instance()->AddLateUpdate(
            [self = Ref(this), state, onend] { return self && self->isPlaying(state, onend); });
}

// Returns whether to go on watching. Until the fade arrives the name differs, and it waits. With a
// length of 2 seconds, a normalized time of 0.9 leaves 0.2 and waits; 0.98 leaves 0.04 and calls
// `onend`.
bool ModelBase::Element::isPlaying(const std::string& state,
                                   const std::function<void(const std::string&)>& onend)
{
    HOTFIX(isPlaying, state, onend);
    if (!animator)
        return false;
    auto now = animator->state();
    if (now.name != state)
        return true;
    if (now.loops)
        return false;
    if (now.length - now.normalizedTime * now.length > 0.05f)
        return true;
    onend(state);
    return false;
}

} // namespace TQ
