#pragma once
#include "foundation/values/netenums.h"
#include "panels/screen.h"
#include "ui/panels/header_part.h"

namespace TQ::UI {

/// The player's vitality and currencies in the header, each with the way to more of it.
class UICurrencyPanel : public HeaderPart {
public:
    struct Money {
        void Init();
        void Update();

        NetProto::CurrencyType type{};
        Ref<Text> txt_Amount;
        Ref<Button> btn;
        REFLECT(Money, type, txt_Amount, btn, Update)
    };

    void onUpdate() override;

    Ref<Text> txt_PowerAmount;
    Ref<Button> btn_Vitality;
    std::vector<Money> moneys;

protected:
    void OnInit() override;
    void OnShow() override;

    REFLECT_DERIVED(UICurrencyPanel, HeaderPart, txt_PowerAmount, btn_Vitality, moneys)
};

} // namespace TQ::UI
