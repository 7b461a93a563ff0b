/*
 * Chooses which object stays sharp above the blur. Roots enter a shared list when they are enabled
 * and leave it when disabled; each BlurUpdate sorts the list by canvas order, closes the former
 * choice, switches the blur and opens the last root. Opening and closing move the object between
 * two parents, which dialogs replace with their own.
 */
#include "ui/panels/ui_blur_excep_root.h"

#include "engine/reflection/hotfix.h"
#include "ui/panels/ui_blur_control.h"
#include "ui/panels/ui_system.h"
#include "ui/widgets/helper.h"
#include "ui/widgets/ui_tools.h"

namespace TQ::UI {

static Ptr<UIBlurControl> control()
{
    return UISystem::instance ? UISystem::instance->Blur.get() : nullptr;
}

void UIBlurExcepRoot::onCreated()
{
    HOTFIX(onCreated);
    canvas_ = object().inParents<Canvas>();
}

void UIBlurExcepRoot::onEnabled()
{
    HOTFIX(onEnabled);
    // Get adds a component that is enabled for a moment before it is switched off; it must not
    // enter the list in between.
    if (!isIniting)
        ActiveList.push_back(this);
}

void UIBlurExcepRoot::onDisabled()
{
    HOTFIX(onDisabled);
    // One that is being destroyed is none already.
    auto gone = [this](auto& root) { return !root || root == this; };
    if (std::erase_if(ActiveList, gone))
        Close();
}

int32_t UIBlurExcepRoot::depth() const
{
    HOTFIX(depth);
    return canvas_ ? canvas_->currentOrder() : 0;
}

Ptr<SceneObject> UIBlurExcepRoot::activeParent() const
{
    HOTFIX(activeParent);
    return control() ? &control()->blurRect() : nullptr;
}

Ptr<SceneObject> UIBlurExcepRoot::disableParent() const
{
    HOTFIX(disableParent);
    return UISystem::instance ? UISystem::instance->PanelRoot.get() : nullptr;
}

void UIBlurExcepRoot::Open()
{
    HOTFIX(Open);
    if (!std::exchange(isActive_, true))
        ResetParent(activeParent());
}

void UIBlurExcepRoot::Close()
{
    HOTFIX(Close);
    // The flag is cleared even if the object stays where it is, which happens when it is inactive
    // in the hierarchy.
    if (std::exchange(isActive_, false) && resetParent())
        ResetParent(disableParent());
}

void UIBlurExcepRoot::ResetParent(Ptr<SceneObject> parent)
{
    HOTFIX(ResetParent, parent);
    if (parent)
        Helper::SetParent(object(), parent);
}

// Dialogs

void UIBlurRoot::onCreated()
{
    HOTFIX(onCreated);
    UIBlurExcepRoot::onCreated();
    startParent = object().parent();
}

void UIBlurRoot::onEnabled()
{
    HOTFIX(onEnabled);
    UIBlurExcepRoot::onEnabled();
    auto root = activeParent();
    // The count rises even without a root, so that it stays in balance with onDisabled.
    if (++total != 1 || !root)
        return;
    Helper::SetParent(*root, root->parent());
    root->get<Canvas>()->setEnabled(true);
}

void UIBlurRoot::onDisabled()
{
    HOTFIX(onDisabled);
    UIBlurExcepRoot::onDisabled();
    auto root = activeParent();
    if (--total == 0 && root)
        root->get<Canvas>()->setEnabled(false);
}

void UIBlurRoot::onUpdate()
{
    HOTFIX(onUpdate);
    // While lifted, the dialog doesn't stand below its first parent and wouldn't go with it, so it
    // watches for that parent's end.
    if (!startParent)
        UITools::Destroy(&object());
}

Ptr<SceneObject> UIBlurRoot::activeParent() const
{
    HOTFIX(activeParent);
    return control() ? control()->dialogRoot.get() : nullptr;
}

// Which one

void BlurUpdate::Update()
{
    HOTFIX(Update);
    auto& roots = UIBlurExcepRoot::ActiveList;
    std::erase_if(roots, [](auto& root) { return !root; });
    // The sort is stable: with orders 10, 30 and 30, the second 30 stays last and wins, such as
    // one that was just enabled.
    std::ranges::stable_sort(roots, {}, [](auto& root) { return root->depth(); });
    Ref<UIBlurExcepRoot> target = roots.empty() ? nullptr : roots.back();
    if (current && current != target)
        current->Close();
    if (control() && control()->isBlur() != bool(target))
        control()->setBlur(bool(target));
    if (target)
        target->Open();
    current = target;
}

Ptr<SceneObject> UIBlurRoot::disableParent() const
{
    HOTFIX(disableParent);
    return startParent.get();
}

} // namespace TQ::UI
