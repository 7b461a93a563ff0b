/*
 * Runs the developers' panel, the controls on its pages and the frame rate display. On init the
 * panel loads its cache, indexes its element templates by name and clones a sheet and a tab for
 * each entry of GMPage::All. A page builds itself by asking the panel for a template and cloning
 * it under its own object, so the templates have to be indexed before a page makes controls. The
 * last page and the accepted texts of keyed inputs live in cacheData, which is saved when the
 * panel hides and whenever an entry is set.
 */
#include "panels/debug/gm_panel.h"

#include "app/hot/ref_type.h"
#include "engine/content/clone.h"
#include "engine/engine.h"
#include "foundation/time/frame_timer.h"
#include "modules/rows.h"

namespace TQ::UI {

Any GMCacheData::Get(const std::string& key) const
{
    HOTFIX(Get, key);
    return valueIn(kvs, key);
}

void GMCacheData::Set(const std::string& key, const Any& value)
{
    HOTFIX(Set, key, value);
    // KV::value relies on this branch: it sets an empty Any to drop an entry whose type does not
    // match.
    if (value.isNone())
        kvs.erase(key);
    else
        kvs[key] = value;
}

// The panel

void GMPanel::OnInit()
{
    HOTFIX(OnInit);
    // Has to come before the choice of the page below, which reads the remembered one from the
    // cache.
    cacheData.Init();
    if (auto elements = object().find("元素")) {
        // The object names are the keys that CreateElement looks up: the short name of a class, or
        // a given one such as "InputAndBtn".
        for (auto element : elements->children())
            elementsTemplate[element->name()] = element;
        // Hides the originals through their parent and leaves their own active flags alone, so
        // that a clone under a page shows without being activated.
        elements->setActive(false);
    }
    setShown(btnTemplate, false);
    setShown(pageTemplate, false);
    for (auto& [name, type] : GMPage::All())
        PageList.push_back({&CreatePageData(name, type)});
    // The remembered page wins over one that is already set; the first of the list is used only if
    // there is neither.
    if (!cacheData.data.page.empty())
        CurrentPage = cacheData.data.page;
    else if (CurrentPage.empty() && !PageList.empty())
        CurrentPage = PageList[0].Get()->pageType();
}

TablePage& GMPanel::CreatePageData(std::string_view name, const Type& type)
{
    HOTFIX(CreatePageData, name, type);
    auto& sheet = clone(*pageTemplate, pageTemplate->parent());
    // The sheet's name also becomes the text of the tab below.
    sheet.setName(name.empty() ? type.shortName() : name);
    // The cast to a reference throws std::bad_cast if the type is not a TablePage.
    auto& page = dynamic_cast<TablePage&>(*sheet.add(type));
    auto& tab = clone(btnTemplate->object(), btnTemplate->object().parent());
    tab.inChildren<Text>(true)->setText(Lang::To(sheet.name()));
    page.stateRoot = tab.get<StateRoot>();
    // Ties the new tab to its own sheet. The template for tabs needs a second element for this.
    page.stateRoot->elements.at(1).target = &sheet;
    // Needed because OnInit has hidden the tab's template itself, not a parent of it.
    tab.setActive(true);
    return page;
}

// Answers the original, not a copy. Callers clone it, and a change to it would show in every later
// clone.
Ptr<SceneObject> GMPanel::CreateTemplate(const std::string& name) const
{
    HOTFIX(CreateTemplate, name);
    return valueIn(elementsTemplate, name).get();
}

void GMPanel::OnHide()
{
    HOTFIX(OnHide);
    TablePanel::OnHide();
    // Without a current page the one remembered earlier is kept.
    if (!CurrentPage.empty())
        cacheData.data.page = CurrentPage;
    cacheData.Save();
}

// Its pages

Routine GMPageBase::OnInit()
{
    HOTFIX(OnInit);
    // These controls are made before those of OnInited and so stand above them.
    InitByUI(*this, buttonMethods());
    OnInited();
    return {};
}

void GMPageBase::OnInited()
{
    HOTFIX(OnInited);
}

Ptr<GMPanel> GMPageBase::gmPanel() const
{
    HOTFIX(gmPanel);
    // Null under a parent of another class; CreateElement then makes nothing.
    return cast<GMPanel>(parent.get());
}

Ptr<SceneObject> GMPageBase::CreateElement(const std::string& name)
{
    HOTFIX(CreateElement, name);
    auto original = gmPanel() ? gmPanel()->CreateTemplate(name) : nullptr;
    return original ? &clone(*original, &object()) : nullptr;
}

Ptr<Text> GMPageBase::CreateLabel(const std::string& text)
{
    HOTFIX(CreateLabel, text);
    auto label = CreateElement<Text>();
    if (!label)
        return nullptr;
    label->setHorizontalOverflow(true);
    label->setVerticalOverflow(true);
    label->setText(text);
    return label;
}

Ptr<Button> GMPageBase::CreateButton(const std::string& name, std::function<void()> action)
{
    HOTFIX(CreateButton, name, action);
    auto button = CreateElement<Button>();
    if (!button)
        return nullptr;
    button->object().inChildren<Text>(true)->setText(name);
    onClick(button, std::move(action));
    return button;
}

Ptr<InputField> GMPageBase::CreateInputField()
{
    HOTFIX(CreateInputField);
    return CreateElement<InputField>();
}

Ptr<InputField> GMPageBase::CreateInputField(const std::string& key, OnInput action,
                                             std::string hint)
{
    HOTFIX(CreateInputField, key, action, hint);
    auto pair = CreateElement("InputAndBtn");
    if (!pair)
        return nullptr;
    Ref input = pair->inChildren<InputField>(true);
    Ref button = pair->inChildren<Button>(true);
    // Completed before the click action copies it, because the same hint is the toast for an empty
    // input.
    if (hint.empty())
        hint = Lang::To("请输入") + key;
    if (auto placeholder = cast<Text>(input->placeholder()))
        placeholder->setText(hint);
    // The key is both label and cache key, so a translated label remembers its text per language.
    // The panel cannot be null here, since CreateElement has just got a template from it. No
    // entry, or one of another type, starts blank.
    input->setText(gmPanel()->GetCacheValue<std::string>(key).value().value_or(""));
    button->object().inChildren<Text>(true)->setText(key);
    // Only accepted text is stored. If "abc" is typed where a guide's number is wanted, the action
    // answers false and the text remembered before stays.
    onClick(button, [panel = Ref(gmPanel()), input, key, action, hint] {
        std::string typed = input->text();
        if (typed.empty())
            toast(hint);
        else if (action(typed))
            panel->GetCacheValue<std::string>(key).set(typed);
    });
    return input.get();
}

void GMPageBase::InitByUI(Component& owner, std::span<const ButtonMethod> methods)
{
    HOTFIX(InitByUI, owner, methods);
    for (auto [label, name] : methods) {
        auto method = owner.type().method(name);
        // Taking any number of arguments lets one lambda serve both kinds of control: a button
        // calls it with none, an input with the typed text. The true it returns makes the input
        // keep that text.
        auto call = [target = Ref(&owner), name = std::string(name)](auto... text) {
            qel::RefType::Of(target).InvokeMethod(name, text...);
            return true;
        };
        // A method the type does not describe also gets a plain button. Two or more parameters get
        // no control, only the log entry.
        if (!method || method->parameters.empty())
            CreateButton(Lang::To(label), call);
        else if (method->parameters.size() == 1)
            CreateInputField(Lang::To(label), call);
        else
            Log::Error("method:{0} 不支持多个参数!", name);
    }
}

// The frame rate

void GMShowPanel::OnInit()
{
    HOTFIX(OnInit);
    text = object().inChildren<Text>(true);
}

void GMShowPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // The callback holds its own Ref to the text and tests it at each call, as the text may be
    // gone by then. It shows measured and target rate, such as 58/60.
    XTools::TimerMgrObj::Instance()->OnUpdateFPS = [shown = text](int32_t frames) {
        if (shown)
            shown->setText(filled("{0}/{1}", frames, Engine::current().targetFrameRate));
    };
}

bool GMShowPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return false;
}

/// It outlives the rest of the interface.
void GMShowPanel::DestroySelf()
{
    HOTFIX(DestroySelf);
    // Only the callback is taken off; the base class is not called, so this does not destroy the
    // panel.
    XTools::TimerMgrObj::Instance()->OnUpdateFPS = nullptr;
}

} // namespace TQ::UI
