/*
 * Loads the templates of a model's body, parts and title, and joins them under one root. `load`
 * counts what is on its way, and `join` runs the stored callback when the count reaches zero;
 * `assemble` then places everything, body first, since the parts hang on its bones. `Change` lets
 * a second model do the loading and then takes over its templates, so the old look stays until
 * then and the root survives. `Destroy` moves the state on, after which late loads do nothing.
 */
#include "battle/models/model_base.h"

#include "app/app.h"
#include "battle/actors/object_base.h"
#include "battle/actors/object_colliders.h"
#include "battle/models/anim_event.h"
#include "battle/models/model_element.h"
#include "battle/models/rt_camera.h"
#include "battle/models/title_base.h"
#include "battle/scene/layer.h"
#include "engine/content/template.h"
#include "engine/physics/collider.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "resources/assets/ra_load.h"

namespace TQ {

ModelData ModelData::InitByRoleSkin(Ptr<const Config::RoleSkinLO> skin)
{
    HOTFIX_STATIC(InitByRoleSkin, skin);
    ModelData data;
    if (!skin)
        return data;
    data.roleSkin = skin;
    data.bodyName = skin->body;
    data.scale = skin->Scale();
    return data;
}

ModelBase::ModelBase(Ptr<IObject> owner) : owner(owner), emptyTitle(new EmptyTitle)
{
    HOTFIX_CTOR(owner);
}

ModelBase::~ModelBase()
{
    Log::Guard([this] { Destroy(); });
}

// Loading

void ModelBase::Init(ModelData data, std::function<void()> onend)
{
    HOTFIX(Init, data, onend);
    load(std::move(data), [this, onend] {
        assemble();
        state = State::Inited;
        if (onend)
            onend();
    });
}

void ModelBase::Change(ModelData data, std::function<void()> onend)
{
    HOTFIX(Change, data, onend);
    // A second `Change` during the load replaces `next`; destroying the earlier one drops its
    // callback, so only the latest look arrives.
    next = std::make_unique<ModelBase>(owner.get());
    next->load(std::move(data), [this, onend] {
        // Lives until this callback ends and is then destroyed with whatever `take` has left in
        // it. `join` has already moved the running callback out of it.
        auto fresh = std::move(next);
        take(*fresh);
        if (onend)
            onend();
    });
}

void ModelBase::load(ModelData data, std::function<void()> onend)
{
    modelData = std::move(data);
    this->onend = std::move(onend);
    // The extra one keeps the count above zero while requests are still being made: a title and
    // two parts raise it to 5, and the closing `join` takes it to 4 if none has finished by then.
    loading = 1; // until all are on their way
    loadTitle();
    loadElement("body", modelData.bodyName);
    for (auto& part : modelData.modelParts)
        loadElement(part.type, part.resPath);
    join();
}

void ModelBase::loadTitle()
{
    HOTFIX(loadTitle);
    if (modelData.titleName.empty())
        return;
    ++loading;
    resLoad.LoadAssetByGroup<Template>(
        Tovu::IntGroup::Tovu, modelData.titleName + std::string(RALoad::templateFile),
        [self = Ref(this)](const Tovu::AssetRef& asset) {
            if (!self || self->state != State::Initing)
                return;
            if (auto made = asset && asset->asset ? asset->Instantiate() : nullptr) {
                made->setActive(false);
                self->shownTitle = made->get<TitleBase>();
                if (!self->shownTitle)
                    made->destroy();
            }
            // Counted down also when the template failed, or the model would wait forever.
            self->join();
        });
}

void ModelBase::loadElement(const std::string& name, const std::string& path)
{
    HOTFIX(loadElement, name, path);
    ++loading;
    elements.push_back(std::make_shared<Element>(name));
    elements.back()->Init(path, [self = Ref(this)] {
        if (self)
            self->join();
    });
}

void ModelBase::join()
{
    HOTFIX(join);
    if (state != State::Initing || --loading)
        return;
    // Moved into a local first, because the call may destroy this model and `onend` with it.
    if (auto call = std::exchange(onend, nullptr))
        call(); // may end the model
}

// Putting it together

/// The templates of the other one in place of its own.
void ModelBase::take(ModelBase& fresh)
{
    // The animation state, the title's visibility and the listeners belong to objects that are
    // about to go, so they are read first and put back after `assemble`.
    auto has = [](auto& element) { return element->playing() != nullptr; };
    bool isPlaying = std::ranges::any_of(elements, has);
    int32_t state = isPlaying ? GetAnimInteger("StateID") : 0;
    bool isDead = isPlaying && GetAnimBool("Die"), isNamed = title()->IsActive();
    auto heard = animEvent ? animEvent->Event : nullptr;

    title()->Destroy();
    // `fresh` is destroyed soon, along with whatever title it still has, so it must give this one
    // up.
    shownTitle = std::exchange(fresh.shownTitle, nullptr);
    elements = std::move(fresh.elements);
    resLoad = std::move(fresh.resLoad);
    modelData = std::move(fresh.modelData);
    // Bones found in the old body must not answer for the new one.
    bones.clear();
    untouchable.clear();
    assemble();

    title()->SetActive(isNamed);
    if (heard && animEvent)
        animEvent->Event = heard;
    SetAnimBool("Die", isDead);
    SetAnimInteger("StateID", state);
}

// Runs after the first load and again after each `Change`, which keeps the root and its shadow.
// The order counts: the body must be in before `placeParts` looks for bones, and alpha, layer and
// pauses come when all elements are in.
void ModelBase::assemble()
{
    HOTFIX(assemble);
    if (!root) {
        root = &SceneObject::create(modelData.bodyName);
        root->setLayer(Layer::role);
    }
    root->setLocalScale({modelData.scale, modelData.scale, modelData.scale});
    if (renderRoot())
        placeBody();
    placeParts();
    chooseControllers();
    showTitle();
    placeShadow();
    // A negative `alpha` means none was set, which gives 1. Otherwise 0.5, say, is passed on while
    // the field already reads -1, so the value differs from the field.
    setAlpha(alpha < 0 ? 1 : std::exchange(alpha, -1.0f)); // also on new materials
    root->setLayer(root->layer(), true);
    castShadow();
    for (auto& element : elements)
        if (element->animator)
            element->animator->setEnabled(pauses.empty()); // some are faster than the load
    settle();
}

void ModelBase::placeBody()
{
    HOTFIX(placeBody);
    SceneObject& body = *renderRoot();
    auto info = body.get<IModelInfo>();
    dirType = info ? info->dirType() : DirType::Tilt;
    body.setActive(true);
    takeCollider(body); // at its own size
    elements[0]->attachTo(*root);
    SceneObject& listener = animator() ? animator()->object() : body;
    animEvent = &listener.getOrAdd<AnimEvent>();
    animEvent->Init(this, animator());
}

/// A body without a collider gets a box around its largest mesh.
void ModelBase::takeCollider(SceneObject& body)
{
    HOTFIX(takeCollider, body);
    collider = body.inChildren<Collider>();
    height = collider ? collider->bounds().size.y : 0;
    if (collider)
        return;
    auto skins = body.allInChildren<SkinnedMeshRenderer>();
    if (skins.empty())
        return;
    // Compares squared diagonals, not volumes: a mesh of 0 by 3 by 0 scores 9 and beats one of 1
    // by 2 by 1 with 6.
    auto sizeOf = [](auto skin) { return dot(skin->bounds().size, skin->bounds().size); };
    SceneObject& around = SceneObject::create("ObjectCollider1", &body);
    auto& fitted = around.add<ObjectCollider1>();
    fitted.skin = *std::ranges::max_element(skins, {}, sizeOf);
    fitted.boxCollider = &around.getOrAdd<BoxCollider>();
    collider = fitted.boxCollider;
}

void ModelBase::placeParts()
{
    HOTFIX(placeParts);
    // Element 0 is the body, so part `i` is element `i + 1`. A part whose template failed has no
    // root and is skipped.
    for (size_t i = 0; i < modelData.modelParts.size(); ++i)
        if (elements[i + 1]->root)
            elements[i + 1]->attachTo(*GetBone(modelData.modelParts[i].bindBone));
}

/// The first part is the weapon; its template ends in "_" and the weapon's kind.
void ModelBase::chooseControllers()
{
    HOTFIX(chooseControllers);
    std::string weapon = modelData.racName;
    // Takes the text after the last underscore: "a_b_Nu" gives "Nu". Without one, `npos` plus 1
    // wraps to 0 and the whole name is used.
    if (weapon.empty() && elements.size() > 1)
        weapon = elements[1]->resName.substr(elements[1]->resName.rfind('_') + 1);
    if (weapon.empty())
        return;
    for (auto& element : elements)
        element->SetRAC(weapon);
}

/// One that fails makes way for none: the actor shall come all the same.
void ModelBase::showTitle()
{
    HOTFIX(showTitle);
    bool isShown = Log::Guard([&] {
        title()->Init(this);
        title()->SetActive(true);
    });
    if (isShown)
        return;
    title()->Destroy();
    shownTitle = nullptr;
    title()->Init(this);
}

void ModelBase::placeShadow()
{
    HOTFIX(placeShadow);
    if (shadowPlane || !App::my || !App::my->shadow || !App::my->shadow->asset)
        return;
    shadowPlane = App::my->shadow->Instantiate();
    shadowPlane->setParent(root.get(), false);
    shadowPlane->setLocalPosition({});
    shadowPlane->setLocalEulerAngles({90, 0, 0});
    shadowPlane->setLocalScale({1, 1, 1});
    shadowPlane->setActive(true);
}

// What others look up

std::string ModelBase::GetLogName() const
{
    HOTFIX(GetLogName);
    return filled("{0}({1}) fc:{2}", owner ? owner->name : "", std::hash<const void*>()(this),
                  XTools::TimerMgrObj::frameCount);
}

Ptr<ITitle> ModelBase::title() const
{
    HOTFIX(title);
    return shownTitle ? shownTitle.get() : emptyTitle.get();
}

Ptr<SceneObject> ModelBase::renderRoot() const
{
    HOTFIX(renderRoot);
    return elements.empty() ? nullptr : elements[0]->root.get();
}

// Depth first, and `parent` itself doesn't count: a match inside the first child wins over a
// second child of that name.
static Ptr<SceneObject> findBelow(const SceneObject& parent, const std::string& name)
{
    for (Ptr<SceneObject> child : parent.children()) {
        if (child->name() == name)
            return child;
        if (auto found = findBelow(*child, name))
            return found;
    }
    return nullptr;
}

Ptr<SceneObject> ModelBase::GetBone(const std::string& name)
{
    HOTFIX(GetBone, name);
    Ptr<SceneObject> body = renderRoot();
    if (!body) { // parts hang on the root then
        if (!elements.empty() && !name.empty())
            Log::Error("Bones root == null");
        return root.get();
    }
    if (name.empty())
        return body;
    if (name.find('/') != name.npos) {
        if (auto bone = body->find(name))
            return bone;
        Log::Error("root:{0} not find bone {1}!", root->name(), name);
        return body;
    }
    // A plain name is searched once and kept, and searched again if its object has gone. A name
    // that isn't found is stored as the body, so later calls return that without a search or a log
    // entry.
    auto [known, fresh] = bones.try_emplace(name);
    if (fresh || !known->second)
        known->second = findBelow(*body, name);
    if (!known->second)
        known->second = body;
    return known->second.get();
}

// Views

Ptr<IRTCamera> ModelBase::BeginRT(uint16_t width, uint16_t height)
{
    HOTFIX(BeginRT, width, height);
    if (!rtCameras)
        rtCameras = std::make_unique<ModelRTCameras>(*this);
    Ptr<IRTCamera> view = rtCameras->BeginRT(width, height);
    if (!view)
        return nullptr;
    if (modelData.roleSkin)
        view->SetData(modelData.roleSkin->rtInfo);
    if (OnBeginRT)
        OnBeginRT(view);
    return view;
}

int32_t ModelBase::RTCameraCount() const
{
    HOTFIX(RTCameraCount);
    return rtCameras ? rtCameras->Count() : 0;
}

void ModelBase::Destroy()
{
    HOTFIX(Destroy);
    // The state changes first, so a second call, such as the destructor's, returns here, and loads
    // that end during the teardown are ignored.
    if (std::exchange(state, State::Destroy) == State::Destroy)
        return;
    resLoad.Reset();
    title()->Destroy();
    next = nullptr;
    elements.clear();
    rtCameras = nullptr;
    if (root)
        root->destroy();
    onend = nullptr;
}

} // namespace TQ
