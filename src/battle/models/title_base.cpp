/*
 * Binds a title to its model and passes names, colours and events on to it. Init first binds the
 * title to the model's root, then its pieces to the bones that are found, and only then starts the
 * listening parts. Since bound pieces leave the title, Destroy and BoneTarget look after them
 * separately.
 */
#include "battle/models/title_base.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void ITitle::SetEvent(TitleSetEvent kind, const Any& value)
{
    HOTFIX(SetEvent, kind, value);
    Event.fireEvent(int32_t(kind), value);
}

void TitleBase::Init(Ptr<IModel> model)
{
    HOTFIX(Init, model);
    this->model = model;
    if (auto system = bindType == BindType::Two ? t2d() : t3d())
        system->Bind(std::make_unique<TransformTarget>(*model->root, offset, instanceId()),
                     object());
    // Binding takes pieces out of the title, with the parts on them.
    auto parts = object().allInChildren<ITitleSetEvent>(true);
    bindingTargets.clear();
    for (auto piece : object().allInChildren<BindingTarget>(true))
        bindingTargets.push_back(piece);
    // Must come after both searches, since a bound piece and the parts on it can no longer be
    // found below the title.
    for (auto& piece : bindingTargets)
        piece->Set(*this);
    for (auto part : parts)
        part->Init(*this);
}

void TitleBase::Destroy()
{
    HOTFIX(Destroy);
    // Bound pieces don't go with the title's own object; the check skips those that are gone
    // already.
    for (auto& piece : bindingTargets)
        if (piece)
            piece->object().destroy();
    bindingTargets.clear();
    object().destroy();
}

void TitleBase::SetActive(bool active)
{
    HOTFIX(SetActive, active);
    object().setActive(active);
}

void TitleBase::SetName(const std::string& text)
{
    HOTFIX(SetName, text);
    if (Name)
        Name->setText(text);
}

void TitleBase::setNameColor(const Color& color)
{
    HOTFIX(setNameColor, color);
    if (Name)
        Name->setColor(color);
}

void TitleBase::SetTitle(const std::string& text)
{
    HOTFIX(SetTitle, text);
    if (!Title)
        return;
    Title->object().setActive(!text.empty());
    Title->setText(text);
}

Ptr<BindingTarget> TitleBase::GetTarget(std::string_view label) const
{
    HOTFIX(GetTarget, label);
    for (auto& piece : bindingTargets)
        if (piece && piece->typeName == label)
            return piece.get();
    return nullptr;
}

namespace {

/// Shown as long as the rest of the title is.
class BoneTarget final : public TransformTarget {
public:
    BoneTarget(SceneObject& bone, const BindingTarget& piece, SceneObject& title)
        : TransformTarget(bone, piece.offset, piece.object().instanceId()), title(&title)
    {
    }
    bool isVisable() const override
    {
        // The piece is no longer below the title, so hiding the title would not hide it without
        // this question.
        return TransformTarget::isVisable() && title && title->activeSelf();
    }

private:
    const Ref<SceneObject> title;
};

} // namespace

// Needs title.model, which Init sets first. Without the bone or the system the piece is not bound
// and stays below the title.
void BindingTarget::Set(TitleBase& title)
{
    HOTFIX(Set, title);
    auto system = bindType == BindType::Two ? title.t2d() : title.t3d();
    if (auto bone = title.model->GetBone(BoneName); bone && system)
        system->Bind(std::make_unique<BoneTarget>(*bone, *this, title.object()), object());
}

} // namespace TQ
