#pragma once
#include "app/cache_data.h"
#include "app/guide/guide_component.h"
#include "app/guide/guide_operat.h"
#include "foundation/events/game_events.h"

namespace TQ {

/// The tutorials that a player has completed, in that order.
struct GuideData {
    std::vector<int32_t> completes;
    REFLECT(GuideData, completes)

    bool isComplete(int32_t id) const;
    void OnComplete(int32_t id);
};

/// Leads the player through a tutorial, one step after the other.
///
/// A step is announced by EventID::OnGuideBegin as soon as its element is on the screen. Whoever
/// hears that shows it and calls `NextGuide` once the player has done it.
class GuideManager : public Referable {
public:
    GuideManager();
    /// After the tables are there.
    void Init();
    /// Of the player who is in the game. The tutorial of another one ends.
    void LoadData();

    static void AddGuideComponent(const std::string& id, UI::GuideComponent& component);
    static void RemoveGuideComponent(const std::string& id);
    static bool HasGuideComponent(const std::string& id);

    /// In place of the one that may be running, which does not count as completed.
    void BeginGuide(int32_t id);
    /// Begins the first one that the player is ready for.
    void CheckGuide();
    /// No tutorial begins by itself yet.
    bool IsCanGuide(const Config::GuideConfigLO& guide) const;
    void CheckCanGuide();
    /// `isComplete` ends the whole tutorial, not only this step.
    void NextGuide(bool isComplete);
    void CancelGuide();
    bool IsComplete(int32_t id) const;

    /// Makes it the one that runs.
    void InitGuideInfo(const Config::GuideConfigLO& guide);
    /// Takes note of the one that runs, which ends.
    void GuideComplete();

    Ptr<const Config::GOperat> CurrentOperate() const;
    std::string GuideDesc() const;
    int32_t Effect() const;
    bool ShowBGMask() const;
    bool IsForceGuide() const;
    int32_t GuideDescPos() const;

    static inline Ref<GuideManager> current; // the newest one
    static inline std::map<std::string, Ref<UI::GuideComponent>> GuideComponentDict; // on screen

    bool ShowGuide = true;
    bool needGuide = false; // one is running
    bool canGuide = false;  // and its element is on the screen
    Ptr<const Config::GuideConfigLO> currentGuide;
    PlayerCacheData<GuideData> guideData;

private:
    Ptr<const Config::GuideContentConfigLO> step() const;
    void clear();

    std::vector<Ptr<const Config::GuideContentConfigLO>> currentGuideSteps;
    size_t currentGuideStep = 0;
    std::unique_ptr<IGuideOperat> currentGuideOperate;
    EventAgent eventAgent;

    REFLECT(GuideManager, ShowGuide, BeginGuide, NextGuide, IsComplete, CancelGuide,
            GuideComponentDict, canGuide, current, currentGuide, guideData, needGuide)
};

} // namespace TQ
