/*
 * Puts a model into a picture of the interface. All ways to set one end in two: a model of its own
 * is built and loaded, or an actor's is borrowed. show and hide then take and give back a view of
 * it as loading, enabling or disabling changes what can be seen, while dragging turns the view and
 * each late frame tells it whether its panel is in sight.
 */
#include "battle/models/rt_model.h"

#include "app/app.h"
#include "battle/actors/object_base.h"
#include "engine/draw/render_texture.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/image.h"
#include "modules/fashion/fashion_module.h"
#include "net/messages/fight.h"
#include "ui/panels/ui_panel_base.h"

namespace TQ {

void RTModel::SetLocalPlayer()
{
    HOTFIX(SetLocalPlayer);
    auto look = FashionModule::instance->GetRoleModelInfo();
    Set(look.skinId, look.parts);
}

void RTModel::SetLocalPlayerFashion(int32_t clothes, int32_t arms)
{
    HOTFIX(SetLocalPlayerFashion, clothes, arms);
    auto look = FashionModule::instance->GetRoleModelInfo(clothes, arms);
    Set(look.skinId, look.parts);
}

void RTModel::SetPlayerModelWithFashion(const NetProto::PlayerFightModelVo& player)
{
    HOTFIX(SetPlayerModelWithFashion, player);
    auto look =
        FashionModule::instance->GetRoleModelInfo(player.fashion, player.sex, player.armsBaseId);
    Set(look.skinId, look.parts);
}

void RTModel::SetModel(const std::string& body)
{
    HOTFIX(SetModel, body);
    Set(Config::RoleSkinLO::GetOrCreateByModel(body));
}

// An unknown id leaves the current model as it is.
void RTModel::Set(int32_t roleSkin, std::vector<ModelPart> parts)
{
    HOTFIX(Set, roleSkin, parts);
    if (auto row = Config::RoleSkinLO::Get(roleSkin))
        Set(row, std::move(parts));
}

void RTModel::Set(Ptr<const Config::RoleSkinLO> roleSkin, std::vector<ModelPart> parts)
{
    HOTFIX(Set, roleSkin, parts);
    OnEndReleaseTimer();
    // own is checked too, as ReleaseCurrent leaves roleSkin behind. The timer is stopped before
    // this, or a model kept here would still go when it runs out.
    if (own && this->roleSkin == roleSkin && this->parts == parts)
        return show();
    ReleaseCurrent();
    this->roleSkin = roleSkin;
    this->parts = parts;
    rawImage->setColor({0, 0, 0, 0}); // until it has loaded
    // Both are set before Init, since its callback goes through them whenever it comes.
    own = std::make_unique<ModelBase>();
    shown = own.get();
    ModelData data = ModelData::InitByRoleSkin(roleSkin);
    data.modelParts = std::move(parts);
    own->Init(data, [self = Ref(this)] {
        self->own->root->setPosition({-100, 0, 0}); // outside of every room
        self->isNew = true;
        self->show();
    });
}

void RTModel::Set(Ptr<IObject> actor)
{
    HOTFIX(Set, actor);
    OnEndReleaseTimer();
    ReleaseCurrent();
    shown = actor->model;
    show();
}

void RTModel::ReleaseCurrent()
{
    HOTFIX(ReleaseCurrent);
    // The view goes first, while its model still exists; otherwise the picture would keep a
    // texture that has been given back.
    hide();
    own = nullptr;
    shown = nullptr;
    isNew = false;
    parts.clear();
}

/// Once the model has loaded, and as long as somebody can see it.
void RTModel::show()
{
    HOTFIX(show);
    // May be called too early or twice: loading, enabling and Set each call it again, and an open
    // view makes it return.
    if (rtCamera || !shown || !shown->isInitEnd() || !isActiveAndEnabled())
        return;
    Vector2 size = rawImage->object().rect()->size();
    rtCamera = shown->BeginRT(uint16_t(size.x), uint16_t(size.y));
    if (!rtCamera)
        return;
    if (std::exchange(isNew, false)) // a later view begins with its own
        rtCamera->angle = angle;
    rawImage->setTexture(rtCamera->texture);
    rawImage->setColor({});
}

void RTModel::hide()
{
    HOTFIX(hide);
    if (!rtCamera)
        return;
    rtCamera->Release();
    if (!rawImage)
        return;
    rawImage->setTexture(nullptr); // others draw into it now
    rawImage->setColor({0, 0, 0, 0});
}

void RTModel::onCreated()
{
    HOTFIX(onCreated);
    if (!rawImage)
        rawImage = get<RawImage>();
    if (!rawImage->texture())
        rawImage->setColor({0, 0, 0, 0});
}

/// The main screen is moved out of view below others.
void RTModel::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    if (!rtCamera)
        return;
    // Without a panel above it the view counts as seen.
    auto panel = object().inParents<UI::UIPanelBase>();
    rtCamera->setSeen(!panel || !panel->temporaryHide());
}

void RTModel::onDrag(PointerEvent& event)
{
    HOTFIX(onDrag, event);
    // The whole way counts, also up and down: a delta of (3, 4) turns the angle by -5, one of (-3,
    // 4) by 5.
    float way = length(event.delta);
    if (rtCamera)
        rtCamera->angle += event.delta.x > 0 ? -way : way;
}

void RTModel::OnBeginReleaseTimer()
{
    HOTFIX(OnBeginReleaseTimer);
    if (!releaseTimer)
        releaseTimer = std::make_unique<qTimer::SingleTimer>(&App::my->mainTimer);
    releaseTimer->Register(60, 1, [self = Ref(this)] { self->ReleaseCurrent(); });
}

void RTModel::OnEndReleaseTimer()
{
    HOTFIX(OnEndReleaseTimer);
    if (releaseTimer)
        releaseTimer->Release();
}

} // namespace TQ

DESCRIBE(TQ::RTModel);
DESCRIBE(Ref<TQ::RTModel>);
