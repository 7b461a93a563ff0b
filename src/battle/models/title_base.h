#pragma once
#include "battle/models/title.h"
#include "battle/models/title_system.h"
#include "ui/richtext/symbol_text.h"

namespace TQ {

class BindingTarget;

/// A title made from a template, with the actor's name, its bars and flags.
class TitleBase : public Component, public ITitle {
public:
    void Init(Ptr<IModel> model) override;
    void Destroy() override;
    Ptr<SceneObject> root() const override { return &object(); }
    Ptr<IBindSys> t2d() const override { return IBindSys::Get(BindType::Two); }
    Ptr<IBindSys> t3d() const override { return IBindSys::Get(BindType::Three); }
    bool IsActive() const override { return object().activeSelf(); }
    void SetActive(bool active) override;
    void SetName(const std::string& text) override;
    void SetTitle(const std::string& text) override;
    void setNameColor(const Color& color);
    Ptr<BindingTarget> GetTarget(std::string_view label) const;

    Ref<QEL::SymbolText> Name, Title;
    Vector3 offset; // of the point that it follows, from the model's root
    BindType bindType = BindType::Two;

private:
    std::vector<Ref<BindingTarget>> bindingTargets;

    REFLECT_DERIVED(TitleBase, Component, Name, Title, offset, bindType, model, Destroy, IsActive,
                    SetActive, SetName, SetTitle, SetEvent, setNameColor, GetTarget)
};

/// The title of every actor that has one.
class PlayerTitle : public TitleBase {
    REFLECT_DERIVED(PlayerTitle, TitleBase)
};

/// A piece of a title that follows a bone of the model on its own.
class BindingTarget : public Component {
public:
    void Set(TitleBase& title);

    BindType bindType = BindType::Two;
    std::string BoneName = "Bip001 Head";
    Vector3 offset;       // in the bone's space
    std::string typeName; // by which the title finds it
    REFLECT_DERIVED(BindingTarget, Component, bindType, BoneName, offset, typeName)
};

} // namespace TQ
