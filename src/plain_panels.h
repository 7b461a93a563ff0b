#pragma once
#include "engine/object.h"
#include "net/needs.h"

/// Shows dialogs and notices plainly, until the interface has classes for them: a dialog is a text
/// with buttons.
class PlainPanels {
public:
    static PlainPanels& current();

    void show(const std::string& name);
    bool exists(std::string_view name) const { return panel(name); }
    void destroyAll();

    /// Answers what hides it.
    std::function<void()> dialog(const needs::TwoButtons& dialog);
    void toast(std::string_view text);
    /// Counts who waits.
    void waiting(bool show);

private:
    SceneObject* panel(std::string_view name) const;

    OrderedMap<std::string, Ref<SceneObject>> panels_;
    int waiting_ = 0;
};
