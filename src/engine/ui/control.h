#pragma once
#include "engine/ui/event_kinds.h"
#include "engine/ui/image.h"
#include "engine/ui/ui_event.h"

/// What a control's picture becomes; none leaves it as it is.
struct StateSprites {
    Ref<Sprite> highlighted, pressed, selected, disabled;

    REFLECT(StateSprites, highlighted, pressed, selected, disabled)
};

/// The base of what the player handles. It can be switched off without being hidden, and shows its
/// state by the sprite of its picture.
class Control : public Component,
                public PointerDownHandler,
                public PointerUpHandler,
                public PointerEnterHandler,
                public PointerExitHandler,
                public SelectHandler,
                public DeselectHandler {
public:
    bool interactable() const { return interactable_; }
    virtual void setInteractable(bool on);
    /// Active, and the player may use it.
    bool isUsable() const { return interactable_ && isActiveAndEnabled(); }

    const StateSprites& stateSprites() const { return stateSprites_; }
    void setStateSprites(const StateSprites& sprites);
    /// The one beside it where none is set.
    Ptr<Image> picture() const { return picture_ ? picture_.get() : get<Image>(); }

    void onPointerDown(PointerEvent& event) override;
    void onPointerUp(PointerEvent& event) override;
    void onPointerEnter(PointerEvent& event) override;
    void onPointerExit(PointerEvent& event) override;
    void onSelect(EventData& event) override;
    void onDeselect(EventData& event) override;
    void onCreated() override { object().addRect(); }
    void onEnabled() override { showState(); }
    void onDisabled() override;
    void onFieldChanged(std::string_view) override { showState(); }

protected:
    /// A finger or the left mouse button.
    static bool isPrimary(const PointerEvent& event)
    {
        return event.pointerId >= PointerEvent::MouseLeft;
    }
    bool isPressed() const { return pressed_; }
    virtual void showState();

private:
    bool interactable_ = true;
    bool pressed_ = false, entered_ = false, selected_ = false;
    Ref<Image> picture_;
    StateSprites stateSprites_;
    Ref<Sprite> normal_; // while another one is shown
    bool replaced_ = false;

public:
    REFLECT_DERIVED(Control, Component, interactable_, picture_, stateSprites_)
};

/// Reports clicks. Being drawn grey is a matter of its material: it clicks all the same.
class Button : public Control, public PointerClickHandler, public SubmitHandler {
public:
    UiEvent<> onClick;

    void onPointerClick(PointerEvent& event) override;
    void onSubmit(EventData& event) override;
    /// As the player's click does.
    void click();

    REFLECT_DERIVED(Button, Control, onClick, click)
};

DESCRIBED_ONCE(Button);
DESCRIBED_ONCE(Ref<Button>);
