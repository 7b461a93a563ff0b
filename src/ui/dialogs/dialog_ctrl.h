#pragma once
#include "engine/scene/object.h"
#include "ui/dialogs/dialog_data.h"

namespace TQ::UI::Dialog {

/// A part of a dialog that shows one value of its request.
class IDialogCtrl {
public:
    virtual const std::string& oid() const = 0; // the value's name
    virtual Ptr<DialogBase> parent() const = 0;
    virtual void Init(Ptr<DialogBase> dialog) = 0;
    virtual void Release() = 0;
    /// Throws BadValue for a value of another kind.
    virtual void Set(const Any& data) = 0;
    /// What the player made of it; none for what only shows.
    virtual Any output() const = 0;

protected:
    ~IDialogCtrl() = default;
};

/// A control that shows a T. No value at all counts as an empty one.
template <class T>
class MonoDialogCtrl : public Component, public IDialogCtrl {
public:
    const std::string& oid() const override { return object().name(); }
    Ptr<DialogBase> parent() const override { return parent_.get(); }
    void Init(Ptr<DialogBase> dialog) override
    {
        parent_ = dialog;
        OnInit();
    }
    void Release() override { OnRelease(); }
    void Set(const Any& data) override { SetData(data.isNone() ? T() : data.to<T>()); }
    Any output() const override { return {}; }

protected:
    virtual void OnInit() {}
    virtual void OnRelease() {}
    virtual void SetData(const T& data) = 0;

private:
    Ref<DialogBase> parent_;

    REFLECT_DERIVED(MonoDialogCtrl, Component)
};

} // namespace TQ::UI::Dialog
