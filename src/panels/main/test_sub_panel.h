#pragma once
#include "panels/main/common_main.h"
#include "ui/panels/sub_panel.h"

namespace TQ::UI {

/// The shortest page of the main screen: a pattern for others.
class TestSubPanel : public SubPanel {
public:
    Ref<CommonMain> commonMain;
    Ref<Button> storeBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

    REFLECT_DERIVED(TestSubPanel, SubPanel, commonMain, storeBtn)
};

} // namespace TQ::UI
