#pragma once
#include "ui/state/state_root.h"

/// Shows the state that is named like the player's language, "中文" or "英语"; without such a state
/// it stays as it was laid out.
class MultiLang : public TQ::UI::StateRoot {
public:
    void onCreated() override;
    REFLECT_DERIVED(MultiLang, StateRoot)
};
