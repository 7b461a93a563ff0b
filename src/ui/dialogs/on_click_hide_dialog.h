#pragma once
#include "engine/reflection/hotfix.h"
#include "ui/dialogs/dialog_base.h"
#include "ui/input/click_areas.h"

namespace TQ::UI {

/// Closes the dialog of its object at a tap that none of the controls takes.
class OnClickHideDialog : public OnClickEventBase {
public:
    void OnInit() override { dialog = get<DialogBase>(); }
    void OnClick() override
    {
        HOTFIX(OnClick);
        dialog->Hide(true);
    }

    Ref<DialogBase> dialog;
    REFLECT_DERIVED(OnClickHideDialog, OnClickEventBase)
};

} // namespace TQ::UI
