#pragma once
#include "config/records/growth/partner.h"
#include "engine/ui/slider.h"
#include "modules/partner/chat_data.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The lines of that kind in the partners' log.
std::vector<ChatData> chatLines(ChatType type);
/// With the latest in sight.
void showChat(ItemTileView& list, const std::vector<ChatData>& lines);
std::string sectName(int32_t sectId);

/// The row of a ChatData.
class SectPartnerChatCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> txt_Chat;
    REFLECT_DERIVED(SectPartnerChatCompontent, ItemComponentBase, txt_Chat)
};

/// How far a partner has recovered.
class PartneGrade : public Component {
public:
    void SetData(Ptr<const Config::PartnerConfigLO> partner);

    Ref<StateRoot> stateRoot;
    Ref<Text> txt_Grade, txt_Value;
    Ref<Slider> slider;
    REFLECT_DERIVED(PartneGrade, Component, stateRoot, txt_Grade, slider, txt_Value, SetData)
};

/// The row of a PartnerTempData.
class PartnerComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Image> img_Icon;
    Ref<Text> txt_Name, txt_Job;
    Ref<PartneGrade> partneGrade;
    Ref<Button> btn_Treat;
    Ref<StateRoot> state_btn; // 1: may be treated from here
    REFLECT_DERIVED(PartnerComponent, ItemComponentBase, img_Icon, txt_Name, txt_Job, partneGrade,
                    btn_Treat, state_btn)
};

/// The row of a help mate's PartnerData.
class AdventurePartnerComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Image> img_Icon;
    REFLECT_DERIVED(AdventurePartnerComponent, ItemComponentBase, img_Icon)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::PartneGrade);
DESCRIBED_ONCE(Ref<TQ::UI::PartneGrade>);
