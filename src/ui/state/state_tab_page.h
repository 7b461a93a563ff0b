#pragma once
#include "engine/ui/text.h"
#include "ui/state/state_root.h"

namespace TQ::UI {
namespace State {

/// What a tab shows.
class StatePageBase : public Component {
public:
    virtual void OnInit() = 0; // once
    virtual void OnShow(const Any& args) = 0;
    virtual void OnUpdate(const Any&) {}
    virtual void OnHide() {}

    REFLECT_DERIVED(StatePageBase, Component, OnInit, OnShow, OnUpdate, OnHide)
};

/// A tab: its button, how it looks when it is selected, and its page.
class StateTabPage : public Component {
public:
    virtual void OnInit(int32_t index);
    virtual void OnHide();
    virtual void Select(const Any& args);
    virtual void Deselect();
    virtual void OnUpdate(const Any& args);

    Ref<Button> btn;
    Ref<StateRoot> stateSelected; // 1: selected
    Ref<StatePageBase> page;
    int32_t index = 0; // in its group
    std::function<void(int32_t index)> onClick;

    REFLECT_DERIVED(StateTabPage, Component, btn, stateSelected, page, index, onClick)
};

/// Keeps one of its tabs selected. Its owner decides when and with what the page is shown:
///
///     tabs->onSelectPage = [](int32_t index, auto select) { select(rows[index]); };
///     tabs->OnInit();
///     tabs->SelectPage(0);
class StateTabPageGroup : public Component {
public:
    using SelectOperation = std::function<void(const Any& args)>;

    void OnInit();
    void SelectPage(int32_t index); // -1: none
    void UpdatePage(int32_t index, const Any& args);
    void OnHide();

    std::vector<Ref<StateTabPage>> pages;
    std::function<void(int32_t index, SelectOperation select)> onSelectPage;
    int32_t SelectedIndex = -1; // the last that the owner was told of

    REFLECT_DERIVED(StateTabPageGroup, Component, pages, SelectedIndex, SelectPage, onSelectPage)
};

} // namespace State

/// A button with a title that can look selected.
class StateButton : public Button {
public:
    void Selected();
    void DeSelected();

    Ref<StateRoot> stateRoot; // 1: selected
    std::string title;
    Ref<Text> titleTxt;

    void onStart() override;
    REFLECT_DERIVED(StateButton, Button, stateRoot, title, titleTxt, Selected, DeSelected)
};

} // namespace TQ::UI
