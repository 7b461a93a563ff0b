#include "app/markers/red_manager.h"

#include "engine/hotfix.h"

namespace TQ {

void RedPrompt::Init()
{
    HOTFIX(Init);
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
    if (manager)
        manager->OnRedPromptClick(*this);
}

void RedPrompt::SetInfo(bool show, int32_t count)
{
    HOTFIX(SetInfo, show, count);
    if (root)
        root->setActive(show);
    if (this->count)
        this->count->setText(count >= 1 ? std::to_string(count) : "");
}

Ptr<Component> RedPrompt::parent() const
{
    HOTFIX(parent);
    const Type* panel = findType("TQ.UI.UIPanelBase");
    for (auto above = object().parent(); panel && above; above = above->parent())
        for (Ptr<Component> component : above->components())
            if (component->type().is(*panel))
                return component;
    return nullptr;
}

RedManager::RedManager()
{
    using enum RedType;
    redDeals[TestClick] = {false, true, 1};
    for (RedType type : {ZuDuiShenQing, BangPaiShenQing, YouJian, HuiHuaAnNiu, HaoYouShenQing,
                         QunLiaoYaoQing, HaoYouTianJia, HaoYouYeQian, HaoYouRuKou})
        redDeals[type] = {};
    for (RedType type : {Activity, BangPaiFuLi, MasterOrApprentice, Achievement})
        redDeals[type].showsNumber = false;
    HOTFIX_CTOR();
}

void RedManager::AddTypes(const std::vector<Ref<RedPrompt>>& prompts)
{
    HOTFIX(AddTypes, prompts);
    std::set<RedType> types;
    for (auto& prompt : prompts) {
        redPrompts.Add(prompt.get());
        prompt->manager = this;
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
    auto found = redDeals.find(type);
    if (found == redDeals.end())
        return;
    Deal deal = found->second;
    redPrompts.ForEach([&](RedPrompt& prompt) {
        if (prompt.type == type)
            prompt.SetInfo(deal.Count > 0, deal.showsNumber ? deal.Count : 0);
    });
}

void RedManager::AddNum(RedType type, int32_t count)
{
    HOTFIX(AddNum, type, count);
    auto deal = redDeals.find(type);
    if (deal != redDeals.end())
        SetNum(type, saturate<int32_t>(int64_t(deal->second.Count) + count));
}

void RedManager::SetNum(RedType type, int32_t count)
{
    HOTFIX(SetNum, type, count);
    auto deal = redDeals.find(type);
    if (deal == redDeals.end() || !deal->second.isCounted)
        return;
    deal->second.Count = count;
    OnRefresh(type);
}

void RedManager::OnRedPromptClick(RedPrompt& prompt)
{
    HOTFIX(OnRedPromptClick, prompt);
    auto deal = redDeals.find(prompt.type);
    if (deal == redDeals.end())
        return;
    deal->second.Count = 0;
    OnRefresh(prompt.type);
}

} // namespace TQ
