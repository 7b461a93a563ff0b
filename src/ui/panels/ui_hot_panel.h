#pragma once
#include "app/hot/il_behaviour.h"
#include "ui/panels/ui_panel_base.h"

namespace TQ::UI {

/// A screen that is written in the hot-fix assembly: its template names the type, whose object gets
/// this panel and hears of each step. It may leave out all but "Init" and "Show".
///
///     {name = "hot.MailPanel",
///      constructors = {{"TQ.UI.UIHotPanel", function(self, panel) self.panel = panel end}},
///      methods = {{"Init", function(self) end}, {"Show", function(self, args) end},
///                 {"ShowSync", function(self, args)
///                    return coroutine.create(function() coroutine.yield() end) end}, ...}}
class UIHotPanel : public UIPanelBase {
public:
    const qel::RefType& refType() const { return customizeData.refType_; }
    /// For controls of the template.
    void OnEvent(const std::string& name);

    qel::CustomizeData customizeData;
    std::string PanelType; // the name of the hot type

    void onAfterLoad() override;
    void onDestroyed() override;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    Routine OnInitSync() override;
    void OnBeginPlayAnimShow() override;
    void OnEndPlayAnimShow() override;
    void OnBeginPlayAnimHide() override;
    void OnEndPlayAnimHide() override;
    Routine OnShowSync(Any args) override;
    void OnHide() override;

public:
    REFLECT_DERIVED(UIHotPanel, UIPanelBase, customizeData, PanelType, refType, OnEvent)
};

/// Runs the coroutine that a script has answered, one step a frame; anything else ends at once.
Routine hotRoutine(Any answer);

} // namespace TQ::UI
