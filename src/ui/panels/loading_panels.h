#pragma once
#include "engine/ui/image.h"
#include "ui/panels/ui_panel_base.h"

namespace TQ::UI {

/// Covers the screen while a battle loads: fades in, breathes until that is done, and fades out.
class SceneLoadPanel : public UIPanelBase {
public:
    struct Data {
        std::function<void()> onShow; // the screen is covered
        std::function<bool()> isEndFunc;
        std::function<void()> onEnd; // the panel has closed

        REFLECT(Data, onShow, isEndFunc, onEnd)
    };
    static void ShowPanel(std::function<void()> done, std::function<bool()> isend,
                          std::function<void()> end);
    bool OnEscapeKey() override;

    Ref<Image> image;
    // Alpha a second:
    float inSpeed = 2, loopSpeed = 0.5f, outSpeed = 3;
    Color startColor; // of the template

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;
    void OnHide() override;

private:
    void StartBegin(const Data& data);
    Routine UpdateFade(Data data);
    Routine SetAlpha(float target, float speed);
    Routine LoopAlpha(float begin, float end, float speed);
    Routine fade(Data data);
    Routine approach(float target, float speed);
    Routine breathe(float begin, float end, float speed);

    int32_t running_ = 0; // sequences; the last one closes the panel

    REFLECT_DERIVED(SceneLoadPanel, UIPanelBase, image, inSpeed, loopSpeed, outSpeed, ShowPanel)
};

/// Counts some seconds down and runs an action then. Its arguments are the list of both.
class WaitNextPanel : public UIPanelBase {
public:
    Ref<Text> waitTime;

protected:
    void OnInit() override { waitTime->setText(""); }
    void OnShow(const Any& args) override;

private:
    Routine WaitEnd(float seconds, std::function<void()> action);
    Routine count(float seconds, std::function<void()> action);

    REFLECT_DERIVED(WaitNextPanel, UIPanelBase, waitTime)
};

} // namespace TQ::UI
