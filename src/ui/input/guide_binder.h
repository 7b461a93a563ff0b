#pragma once
#include "engine/ui/text.h"
#include "ui/input/event_handler.h"
#include "ui/state/state_root.h"

namespace TQ::UI {

/// Points at the element that a step of a tutorial is about, and ends the step with the player's
/// click on it.
class GuideBinder : public Component {
public:
    using OnClickEnd = std::function<void(bool isSuc)>;
    using OnFree = std::function<void(GuideBinder& binder)>;

    Ref<Graphic> guide; // the highlight
    Ref<SceneObject> guideDescObj;
    Ref<Text> guideContentTxt;
    Ref<State::StateRoot> sr; // on which side of the highlight the description stands

    /// Calls back once: whether the step was done or given up, and that the binder is free.
    void Binder(Ptr<SceneObject> target, OnClickEnd onclick, OnFree onfree);
    void SetGuideDesc(const std::string& text);
    /// Lets go without a word.
    void Release();
    Ptr<SceneObject> highlightRect() const { return guide ? &guide->object() : nullptr; }
    void OnResultEnd(bool isSuc);

    void onUpdate() override;
    void onDisabled() override;

private:
    bool OnClick(EventHandler::Handler::Data& data);
    bool follow();
    void moveAway();

    Ref<SceneObject> target;
    OnClickEnd onclick;
    OnFree onfree;
    int32_t onclickid = 0;

public:
    REFLECT_DERIVED(GuideBinder, Component, guide, guideDescObj, guideContentTxt, sr, highlightRect,
                    SetGuideDesc, Release, OnResultEnd)
};

} // namespace TQ::UI
