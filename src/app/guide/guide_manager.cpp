/*
 * Runs tutorials by bringing together two things that arrive in either order: the step that is due
 * and the interface element it points at. Elements enter and leave the static GuideComponentDict,
 * and a new entry makes the current manager look again. InitGuideInfo collects the steps,
 * CheckCanGuide fires the event once the element of the step is registered, and NextGuide moves on
 * or ends in GuideComplete, which saves. The state of a run is reset in clear.
 */
#include "app/guide/guide_manager.h"

#include "engine/reflection/hotfix.h"

using Config::GuideConfigLO;
using Config::GuideContentConfigLO;

namespace TQ {

bool GuideData::isComplete(int32_t id) const
{
    HOTFIX(isComplete, id);
    return std::ranges::find(completes, id) != completes.end();
}

void GuideData::OnComplete(int32_t id)
{
    HOTFIX(OnComplete, id);
    if (!isComplete(id))
        completes.push_back(id);
}

GuideManager::GuideManager()
{
    current = this;
    HOTFIX_CTOR();
}

void GuideManager::Init()
{
    HOTFIX(Init);
    eventAgent.Subscribe(StateEvent::Begin, AppStateType::GameIn, [this] {
        // Loading comes first, since it clears the run when the player has changed and would undo
        // a tutorial begun before it.
        LoadData();
        CheckGuide();
    });
}

void GuideManager::LoadData()
{
    HOTFIX(LoadData);
    // PlayerCacheData changes save_file only when the player differs, so comparing the names
    // reveals a change. The first load counts as one too, as the name was empty.
    std::string before = guideData.save_file;
    guideData.Init();
    if (guideData.save_file != before) // the one that runs belongs to somebody else
        clear();
}

void GuideManager::AddGuideComponent(const std::string& id, UI::GuideComponent& component)
{
    HOTFIX_STATIC(AddGuideComponent, id, component);
    auto& registered = GuideComponentDict[id];
    // The present holder keeps the id; only an empty reference gives way.
    if (registered)
        return;
    registered = &component;
    if (current)
        current->CheckCanGuide();
}

void GuideManager::RemoveGuideComponent(const std::string& id)
{
    HOTFIX_STATIC(RemoveGuideComponent, id);
    GuideComponentDict.erase(id);
}

bool GuideManager::HasGuideComponent(const std::string& id)
{
    HOTFIX_STATIC(HasGuideComponent, id);
    auto found = GuideComponentDict.find(id);
    return found != GuideComponentDict.end() && found->second;
}

// Prepares the tutorial but announces nothing; that takes a later CheckCanGuide. An unknown id
// leaves the running one alone.
void GuideManager::BeginGuide(int32_t id)
{
    HOTFIX(BeginGuide, id);
    if (auto guide = GuideConfigLO::Get(id))
        InitGuideInfo(*guide);
}

void GuideManager::CheckGuide()
{
    HOTFIX(CheckGuide);
    for (auto& [id, guide] : GuideConfigLO::GetAll()) {
        if (!IsCanGuide(*guide))
            continue;
        InitGuideInfo(*guide);
        return CheckCanGuide();
    }
}

bool GuideManager::IsCanGuide(const GuideConfigLO& guide) const
{
    HOTFIX(IsCanGuide, guide);
    return false;
}

void GuideManager::InitGuideInfo(const GuideConfigLO& guide)
{
    HOTFIX(InitGuideInfo, guide);
    clear();
    currentGuide = &guide;
    for (int32_t id : guide.steps) {
        auto content = GuideContentConfigLO::Get(id);
        // CurrentOperate takes the first operation without a check, so steps that have none must
        // stay out of the list.
        if (content && !content->action.operats.empty())
            currentGuideSteps.push_back(content);
        else if (content)
            Log::Error("the step {0} of the guide {1} has nothing to do", id, guide.id);
    }
    if (auto operate = CurrentOperate())
        currentGuideOperate = GOperatFactory::Create(operate->type);
    needGuide = true;
}

void GuideManager::CheckCanGuide()
{
    HOTFIX(CheckCanGuide);
    if (!needGuide)
        return;
    auto operate = CurrentOperate();
    // Checked first, because the [] below would add an empty entry for an unknown id.
    canGuide = operate && HasGuideComponent(operate->param);
    // Any element that newly registers leads here, so listeners may hear of the same step again.
    if (canGuide)
        eventAgent.FireEvent(EventID::OnGuideBegin, GuideComponentDict[operate->param]);
}

void GuideManager::NextGuide(bool isComplete)
{
    HOTFIX(NextGuide, isComplete);
    if (!currentGuide)
        return;
    // With three steps, index 2 becomes 3 and the tutorial completes; a true isComplete does so
    // from any step.
    if (!isComplete && ++currentGuideStep < currentGuideSteps.size())
        return CheckCanGuide();
    GuideComplete();
}

bool GuideManager::IsComplete(int32_t id) const
{
    HOTFIX(IsComplete, id);
    return guideData.data.isComplete(id);
}

void GuideManager::GuideComplete()
{
    HOTFIX(GuideComplete);
    if (!currentGuide)
        return;
    guideData.data.OnComplete(currentGuide->id);
    guideData.Save();
    clear();
}

void GuideManager::clear()
{
    currentGuide = nullptr;
    currentGuideStep = 0;
    currentGuideSteps.clear();
    currentGuideOperate = nullptr;
    needGuide = canGuide = false;
}

void GuideManager::CancelGuide()
{
    HOTFIX(CancelGuide);
    if (currentGuideOperate)
        currentGuideOperate->Cannel();
}

// Null past the last step and when nothing runs, so the getters below fall back to fixed values.
Ptr<const GuideContentConfigLO> GuideManager::step() const
{
    return currentGuideStep < currentGuideSteps.size() ? currentGuideSteps[currentGuideStep]
                                                       : nullptr;
}

Ptr<const Config::GOperat> GuideManager::CurrentOperate() const
{
    HOTFIX(CurrentOperate);
    auto present = step();
    return present ? &present->action.operats.front() : nullptr;
}

std::string GuideManager::GuideDesc() const
{
    HOTFIX(GuideDesc);
    return step() ? step()->guideDesc : "";
}

int32_t GuideManager::Effect() const
{
    HOTFIX(Effect);
    return step() ? step()->effect : 0;
}

bool GuideManager::ShowBGMask() const
{
    HOTFIX(ShowBGMask);
    return step() && step()->showBGMask;
}

bool GuideManager::IsForceGuide() const
{
    HOTFIX(IsForceGuide);
    return step() && step()->forceGuide;
}

int32_t GuideManager::GuideDescPos() const
{
    HOTFIX(GuideDescPos);
    return step() ? step()->Guideposition : 4;
}

void UI::GuideComponent::SetId(const std::string& id)
{
    HOTFIX(SetId, id);
    // Done under the old id, as Disable looks the entry up by id_.
    if (state == State::Enabled)
        Disable();
    id_ = id;
    if (!isVaild() || !object().activeInHierarchy())
        return;
    // Frees the id from any other holder, since AddGuideComponent would leave that one in place.
    GuideManager::RemoveGuideComponent(id_);
    Enable();
}

void UI::GuideComponent::Enable()
{
    HOTFIX(Enable);
    if (!isVaild() || state == State::Enabled)
        return;
    state = State::Enabled;
    GuideManager::AddGuideComponent(id_, *this);
}

void UI::GuideComponent::Disable()
{
    HOTFIX(Disable);
    if (std::exchange(state, State::Disabled) == State::Disabled)
        return;
    auto found = GuideManager::GuideComponentDict.find(id_);
    if (found != GuideManager::GuideComponentDict.end() &&
        (!found->second || found->second == this)) // the id may be another one's by now
        GuideManager::RemoveGuideComponent(id_);
}

} // namespace TQ
