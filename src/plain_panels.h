#pragma once
#include "engine/object.h"
#include "net/needs.h"

/// Shows panels and dialogs plainly, until the interface has classes for them: a panel is the
/// template of its name below the UI root, a dialog is a text with buttons.
class PlainPanels {
public:
    static PlainPanels& current();

    void show(const std::string& name);
    bool exists(std::string_view name) const { return panel(name); }
    void hideAll();
    void destroyAll();

    /// Answers what hides it.
    std::function<void()> dialog(const needs::TwoButtons& dialog);
    void toast(std::string_view text);
    /// Counts who waits.
    void waiting(bool show);

private:
    SceneObject* panel(std::string_view name) const;
    void opened(const std::string& name, SceneObject& panel);

    OrderedMap<std::string, Ref<SceneObject>> panels_;
    int waiting_ = 0;
};
