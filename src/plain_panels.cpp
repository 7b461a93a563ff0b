/*
 * Keeps panels made from templates by name, and uses one of them, "DialogPanel", as the layer for
 * dialogs, toasts and the waiting sign. That panel has to be shown and loaded first; the other
 * methods look it up at each call and do without it if it is absent. Dialogs and toasts are clones
 * of its children, which stay as patterns.
 */
#include "plain_panels.h"

#include "engine/console.h"
#include "engine/content/clone.h"
#include "engine/scene.h"
#include "engine/ui/control.h"
#include "engine/ui/text.h"
#include "resources/ra_load.h"

static void setText(SceneObject& object, std::string_view path, std::string_view text)
{
    auto* child = object.find(path);
    if (auto* label = child ? child->inChildren<Text>(true) : nullptr)
        label->setText(text);
}

PlainPanels& PlainPanels::current()
{
    static PlainPanels panels;
    return panels;
}

SceneObject* PlainPanels::panel(std::string_view name) const
{
    auto at = panels_.find(name);
    // An entry can outlast its object. Its Ref is null then, which reads like an unknown name, so
    // show makes the panel anew.
    return at == panels_.end() ? nullptr : at->second.get();
}

void PlainPanels::show(const std::string& name)
{
    if (auto* present = panel(name)) {
        present->setActive(true);
        present->moveToBack();
        return;
    }
    RALoad::InstantiateTemplate(name, [this, name](SceneObject* made) {
        auto* root = Scene::current().find("UIRoot/Tips");
        if (!made || !root)
            return console::error("the panel {0} can't be shown", name);
        made->setParent(root, false);
        panels_[name] = made;
    });
}

void PlainPanels::destroyAll()
{
    for (auto& [name, panel] : panels_)
        if (panel)
            panel->destroy();
    panels_.clear();
}

std::function<void()> PlainPanels::dialog(const needs::TwoButtons& dialog)
{
    auto* layer = panel("DialogPanel");
    auto* source = layer ? layer->find("Dialog") : nullptr;
    // The empty function can't be called, so the caller has to test the result first.
    if (!source)
        return {};
    SceneObject& shown = clone(*source, layer);
    shown.setName("Shown");
    shown.setActive(true);
    setText(shown, "Title", dialog.title);
    setText(shown, "Text", dialog.content);
    // Both buttons and the caller get copies of this. The Ref lets a copy that is called after the
    // clone has gone end before onHide.
    auto hide = [shown = Ref(&shown), onHide = dialog.onHide] {
        if (!shown)
            return;
        shown->destroy();
        if (onHide)
            onHide();
    };
    auto button = [&](std::string_view path, const std::string& text, auto action) {
        auto* object = shown.find(path);
        if (!object)
            return;
        setText(*object, "Text", text);
        // The handler outlives this call and therefore copies hide and action. The dialog is
        // hidden first, so onHide runs before the button's own action.
        object->get<Button>()->onClick.add([hide, action] {
            hide();
            if (action)
                action();
        });
    };
    button("First", dialog.first, dialog.onFirst);
    button("Second", dialog.second, dialog.onSecond);
    if (auto* second = shown.find("Second"))
        second->setActive(!dialog.second.empty());
    return hide;
}

void PlainPanels::toast(std::string_view text)
{
    auto* layer = panel("DialogPanel");
    auto* source = layer ? layer->find("Toast") : nullptr;
    if (!source)
        return console::info("{0}", text);
    SceneObject& shown = clone(*source, layer);
    shown.setActive(true);
    if (auto* label = shown.inChildren<Text>())
        label->setText(text);
    shown.destroyAfter(2);
}

void PlainPanels::waiting(bool show)
{
    // Two who wait make 2; when one ends, 1 is left and the sign stays. An end without a beginning
    // stops at 0.
    waiting_ = std::max(0, waiting_ + (show ? 1 : -1));
    auto* layer = panel("DialogPanel");
    if (auto* spinner = layer ? layer->find("Waiting") : nullptr)
        spinner->setActive(waiting_ > 0);
}
