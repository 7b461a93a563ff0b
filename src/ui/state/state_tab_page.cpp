/*
 * Connects tabs with their pages. A click goes from a tab's button through onClick to the group's
 * SelectPage, which deselects the other tabs and offers the owner a function; the chosen tab and
 * its page are shown only when the owner calls it with the page's arguments. The group's OnInit
 * has to run first, as it joins these links.
 */
#include "ui/state/state_tab_page.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {
namespace State {

void StateTabPage::OnInit(int32_t index)
{
    HOTFIX(OnInit, index);
    this->index = index;
    // onClick is read at the time of the click, so the group can assign it after this.
    btn->onClick.add([self = Ref(this)] {
        if (self->onClick)
            self->onClick(self->index);
    });
    stateSelected->CurrentState(0);
    page->OnInit();
}

void StateTabPage::OnHide()
{
    HOTFIX(OnHide);
    page->OnHide();
}

void StateTabPage::Select(const Any& args)
{
    HOTFIX(Select, args);
    stateSelected->CurrentState(1);
    page->OnShow(args);
}

void StateTabPage::Deselect()
{
    HOTFIX(Deselect);
    stateSelected->CurrentState(0);
    page->OnHide();
}

void StateTabPage::OnUpdate(const Any& args)
{
    HOTFIX(OnUpdate, args);
    page->OnUpdate(args);
}

void StateTabPageGroup::OnInit()
{
    HOTFIX(OnInit);
    for (size_t i = 0; i < pages.size(); ++i) {
        pages[i]->OnInit(int32_t(i));
        pages[i]->onClick = [self = Ref(this)](int32_t index) { self->SelectPage(index); };
    }
}

void StateTabPageGroup::SelectPage(int32_t index)
{
    HOTFIX(SelectPage, index);
    // Too large an index changes nothing, while a negative one goes on and deselects all.
    if (index >= int32_t(pages.size()))
        return;
    for (size_t i = 0; i < pages.size(); ++i)
        if (int32_t(i) != index)
            pages[i]->Deselect();
    if (index < 0 || !onSelectPage)
        return;
    // The function keeps its own Ref to the page, so the owner may call it later. During
    // onSelectPage, SelectedIndex still has its former value.
    onSelectPage(index, [page = pages[size_t(index)]](const Any& args) { page->Select(args); });
    SelectedIndex = index;
}

void StateTabPageGroup::UpdatePage(int32_t index, const Any& args)
{
    HOTFIX(UpdatePage, index, args);
    if (size_t(index) < pages.size())
        pages[size_t(index)]->OnUpdate(args);
}

void StateTabPageGroup::OnHide()
{
    HOTFIX(OnHide);
    for (auto& page : pages)
        page->OnHide();
}

} // namespace State

void StateButton::Selected()
{
    HOTFIX(Selected);
    stateRoot->CurrentState(1);
}

void StateButton::DeSelected()
{
    HOTFIX(DeSelected);
    stateRoot->CurrentState(0);
}

void StateButton::onStart()
{
    HOTFIX(onStart);
    if (titleTxt)
        titleTxt->setText(title);
}

} // namespace TQ::UI
