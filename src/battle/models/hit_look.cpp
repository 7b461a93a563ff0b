/*
 * Makes a hit visible by a flashing material or by a short shake of the body.
 * `HittedMatEffect::Init` loads a template; `OnOpen` copies its material onto the model's
 * renderers, `onUpdate` makes it pulse until its life is over, and `OnClose` takes it off.
 * `HitShake` picks one of three motions by the skin's `hitAction`; two of them are chains in which
 * the end of a step starts the next.
 */
#include "battle/models/hit_look.h"

#include "engine/content/template.h"
#include "engine/draw/skinned_mesh_renderer.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "resources/assets/ra_load.h"

namespace TQ {

static const PropertyId s_AllPower = propertyId("_AllPower"),
                        s_AlphaPower = propertyId("_AlphaPower");

static Ref<HittedMatEffect> s_HittedMatEffect; // of the template

void HittedMatEffect::Init(std::function<void()> onend)
{
    HOTFIX_STATIC(Init, onend);
    RALoad::LoadTemplate("HittedMatEffect", [onend](const Tovu::AssetRef& asset) {
        // The asset is held here, since `s_HittedMatEffect` just points into its template.
        loaded = asset;
        if (auto made = asset ? cast<Template>(asset->asset.get()) : nullptr)
            s_HittedMatEffect = made->root->get<HittedMatEffect>();
        // Called even if nothing was loaded, so whoever waits can go on.
        if (onend)
            onend();
    });
}

void HittedMatEffect::OnOpen()
{
    HOTFIX(OnOpen);
    // A hit during the flash neither adds a second material nor prolongs the first.
    if (isOpen)
        return;
    // Without a loaded template there is nothing to show, so the component turns itself off.
    if (!s_HittedMatEffect || !s_HittedMatEffect->hittedMatEffect)
        return setEnabled(false);
    Material& source = *s_HittedMatEffect->hittedMatEffect;
    // The copy is made once and used again for later hits; as its own, it can change without
    // touching the template.
    if (!flash)
        flash = std::make_unique<Material>(source);
    // The last flash ended by setting this to 0, so it has to be restored.
    flash->setFloat(s_AllPower, source.getFloat(s_AllPower));
    mLife = s_HittedMatEffect->mLife;
    isOpen = true;
    model->ForEach([this](SkinnedMeshRenderer& renderer) {
        renderer.addMaterial(*flash);
        renderers.push_back(&renderer);
    });
}

void HittedMatEffect::onUpdate()
{
    HOTFIX(onUpdate);
    if (!isOpen)
        return;
    mLife -= Clock::deltaTime();
    // Swings between 1 and 3, four times a second. From a life of 1 it starts at 2 and reaches 3
    // when 0.9375 is left, as the sine is then that of half pi.
    if (mLife >= 0)
        return flash->setFloat(s_AlphaPower, std::sin((1 - mLife) * 8 * 3.1415927f) + 2);
    flash->setFloat(s_AllPower, 0);
    Close();
}

void HittedMatEffect::OnClose()
{
    HOTFIX(OnClose);
    // The flag is cleared at once, so a further call, such as the one from `onDestroyed`, does
    // nothing.
    if (!std::exchange(isOpen, false))
        return;
    for (auto& renderer : std::exchange(renderers, {}))
        if (renderer)
            renderer->removeMaterial(*flash);
}

void HittedMatEffect::onDestroyed()
{
    HOTFIX(onDestroyed);
    // Has to happen while `flash` still exists, because it is what the renderers are asked to
    // remove.
    OnClose();
}

// Shaking

void HitShake::Init(Ptr<IModel> model, Ptr<const Config::RoleSkinLO> skin)
{
    HOTFIX(Init, model, skin);
    this->model = model;
    hitAction = skin->hitAction;
}

void HitShake::OnOpen()
{
    HOTFIX(OnOpen);
    enum : int32_t { Turn = 1, Jolt, Squash };
    auto body = model ? model->renderRoot() : nullptr;
    // A shake that is running is not restarted, and a number outside 1 to 3 means that this skin
    // does not shake.
    if (motion.isRunning() || !body || hitAction < Turn || hitAction > Squash)
        return;
    if (hitAction == Jolt)
        return jolt(0);
    if (hitAction == Squash)
        return squash(0);
    motion = tween::shakeRotation(*body, 0.5f, {16, 16, 16}, 10, 90, true);
}

void HitShake::OnClose()
{
    HOTFIX(OnClose);
    hold.reset();
}

void HitShake::jolt(size_t step)
{
    HOTFIX(jolt, step);
    // Six places make five moves of 0.03 seconds, 0.15 in all. The first and last are zero, so the
    // body ends where it began.
    static const std::array<Vector3, 6> places = {
        {{}, {-0.1f, 0.1f}, {0.085f, 0.085f}, {-0.07f, -0.07f}, {0.06f, -0.06f}, {}}};
    if (step + 1 >= places.size())
        return OnClose();
    // Made at the first step and kept for the whole chain; `OnClose` lets it go.
    if (!hold)
        hold.emplace(model.get());
    auto move = [self = Ref(this), step](float way) {
        if (self)
            self->hold->Set({.shift = lerp(places[step], places[step + 1], way)});
    };
    motion = tween::value([] { return 0.0f; }, move, 1, 0.03f);
    motion.onEnd([self = Ref(this), step] {
        if (self)
            self->jolt(step + 1);
    });
}

void HitShake::squash(size_t step)
{
    HOTFIX(squash, step);
    struct Scale {
        float across, up, seconds;
    };
    // Widths and heights go opposite ways, so the body seems to keep its volume. The eight steps
    // take 0.38 seconds, and the last one returns to full size.
    static constexpr Scale scales[] = {
        {0.8f, 1.2f, 0.04f},   {0.85f, 1.18f, 0.02f}, {0.8f, 1.2f, 0.02f},   {1.13f, 0.8f, 0.06f},
        {0.85f, 1.18f, 0.06f}, {1.05f, 0.95f, 0.06f}, {0.95f, 1.05f, 0.06f}, {1, 1, 0.06f}};
    // Asked for anew at each step, as the body may be gone by then; that ends the chain.
    auto body = model->renderRoot();
    if (step >= std::size(scales) || !body)
        return OnClose();
    auto& [across, up, duration] = scales[step];
    motion = tween::localScale(*body, {across, up, across}, duration);
    motion.onEnd([self = Ref(this), step] { self->squash(step + 1); });
}

} // namespace TQ
