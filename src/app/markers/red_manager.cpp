/*
 * Drives the red dots at buttons. The manager holds one deal for each kind it knows, which keeps
 * what is new, and the prompts on the screen; OnRefresh asks the deal once and passes the result
 * to the prompts of that kind. A click travels from the prompt to the manager to the deal, which
 * clears itself and has the manager refresh. Prompts and deals reach the manager through
 * RedManager::current, so without one clicks and notifications go nowhere.
 */
#include "app/markers/red_manager.h"

#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"

namespace TQ {

void RedPrompt::Init()
{
    HOTFIX(Init);
    // A second call must not add the handler again, or one click would be reported twice.
    if (std::exchange(isInit, true))
        return;
    if (button)
        button->onClick.add([self = Ref(this)] { self->OnBtnClick(); });
    if (!root)
        root = &object();
}

void RedPrompt::OnBtnClick()
{
    HOTFIX(OnBtnClick);
    if (auto manager = RedManager::current)
        manager->OnRedPromptClick(*this);
}

void RedPrompt::SetInfo(bool show, int32_t count)
{
    HOTFIX(SetInfo, show, count);
    if (root)
        root->setActive(show);
    // Below 1 the text is emptied, so a dot can show without a number.
    if (this->count)
        this->count->setText(count >= 1 ? std::to_string(count) : "");
}

Ptr<Component> RedPrompt::parent() const
{
    HOTFIX(parent);
    const Type* panel = findType("TQ.UI.UIPanelBase");
    // Starts above its own object and returns the nearest match; an unknown panel type skips the
    // loop and gives null.
    for (auto above = object().parent(); panel && above; above = above->parent())
        for (Ptr<Component> component : above->components())
            if (component->type().is(*panel))
                return component;
    return nullptr;
}

void IRedDeal::Notify()
{
    HOTFIX(Notify);
    if (auto manager = RedManager::current)
        manager->OnRefresh(redType);
}

void RedWithCountDeal::GetInfo(bool& show, int32_t& count) const
{
    HOTFIX(GetInfo, show, count);
    show = Count > 0;
    count = Count;
}

void RedWithCountDeal::OnDeal(RedPrompt& redPrompt)
{
    HOTFIX(OnDeal, redPrompt);
    // Cleared before notifying, since the refresh reads Count back through GetInfo.
    Count = 0;
    Notify();
}

void RedWithOutCountDeal::GetInfo(bool& show, int32_t& count) const
{
    HOTFIX(GetInfo, show, count);
    show = Count > 0;
    // With a Count of 5 the dot shows, and this 0 keeps the 5 out of its text.
    count = 0;
}

void TestRedDeal::GetInfo(bool& show, int32_t& count) const
{
    HOTFIX(GetInfo, show, count);
    show = isShow;
    count = 1;
}

void TestRedDeal::OnDeal(RedPrompt& redPrompt)
{
    HOTFIX(OnDeal, redPrompt);
    isShow = false;
    Notify();
}

RedManager::RedManager()
{
    current = this;
    using enum RedType;
    // None, HuiHuaItem and UIMainPanel_Guild get no deal, so refreshes, counts and clicks pass
    // over them.
    redDeals[TestClick] = std::make_unique<TestRedDeal>();
    for (RedType type : {ZuDuiShenQing, BangPaiShenQing, YouJian, HuiHuaAnNiu, HaoYouShenQing,
                         QunLiaoYaoQing, HaoYouTianJia, HaoYouYeQian, HaoYouRuKou})
        redDeals[type] = std::make_unique<RedWithCountDeal>(type);
    for (RedType type : {Activity, BangPaiFuLi, MasterOrApprentice, Achievement})
        redDeals[type] = std::make_unique<RedWithOutCountDeal>(type);
    HOTFIX_CTOR();
}

Ptr<IRedDeal> RedManager::GetDealByType(RedType type) const
{
    HOTFIX(GetDealByType, type);
    auto found = redDeals.find(type);
    return found == redDeals.end() ? nullptr : found->second.get();
}

void RedManager::AddType(RedPrompt& prompt)
{
    HOTFIX(AddType, prompt);
    AddTypes({&prompt});
}

void RedManager::RemoveType(RedPrompt& prompt)
{
    HOTFIX(RemoveType, prompt);
    redPrompts.Remove(&prompt);
}

void RedManager::AddTypes(const std::vector<Ref<RedPrompt>>& prompts)
{
    HOTFIX(AddTypes, prompts);
    // Each kind is refreshed once, however many of its prompts arrive: three prompts of two kinds
    // make two refreshes.
    std::set<RedType> types;
    for (auto& prompt : prompts) {
        redPrompts.Add(prompt.get());
        types.insert(prompt->type);
    }
    for (RedType type : types)
        OnRefresh(type);
}

void RedManager::Removes(std::vector<Ref<RedPrompt>>& prompts)
{
    HOTFIX(Removes, prompts);
    for (auto& prompt : prompts)
        redPrompts.Remove(prompt.get());
    prompts.clear();
}

void RedManager::OnRefresh(RedType type)
{
    HOTFIX(OnRefresh, type);
    Ptr<IRedDeal> deal = GetDealByType(type);
    if (!deal)
        return;
    bool show = false;
    int32_t count = 0;
    deal->GetInfo(show, count);
    redPrompts.ForEach([&](RedPrompt& prompt) {
        if (prompt.type == type)
            prompt.SetInfo(show, count);
    });
}

void RedManager::AddNum(RedType type, int32_t count)
{
    HOTFIX(AddNum, type, count);
    // RedWithOutCountDeal derives from this class and is counted too; for TestClick the call is
    // ignored. A Count of 2 and a count of 3 set 5, and a negative count takes away.
    if (auto deal = cast<RedWithCountDeal>(GetDealByType(type)))
        SetNum(type, plus(deal->Count, count));
}

void RedManager::SetNum(RedType type, int32_t count)
{
    HOTFIX(SetNum, type, count);
    if (auto deal = cast<RedWithCountDeal>(GetDealByType(type))) {
        // Stored as given; at 0 or below, GetInfo hides the dot.
        deal->Count = count;
        OnRefresh(type);
    }
}

void RedManager::OnRedPromptClick(RedPrompt& prompt)
{
    HOTFIX(OnRedPromptClick, prompt);
    if (auto deal = GetDealByType(prompt.type))
        deal->OnDeal(prompt);
}

} // namespace TQ
