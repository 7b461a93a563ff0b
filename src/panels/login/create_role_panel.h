#pragma once
#include "battle/models/rt_model.h"
#include "engine/ui/input_field.h"
#include "panels/screen.h"
#include "ui/state/state_toggle.h"

namespace TQ::UI {

/// Asks a new player for a name and a sex. It is shown with the function that gets them, and stays
/// until the first battle hides it.
class CreateRolePanel : public UIPanelBase {
public:
    using Create = std::function<void(const std::string& name, NetProto::Sex sex)>;
    using Names = std::vector<std::string>;

    bool OnEscapeKey() override;

    // Of the template's buttons:
    void BeginCreate();
    void OnRandomNameBtn();

    void SetCurrentRole(int32_t skinId, const std::vector<ModelPart>& parts);
    /// The lines of a data file.
    static Names ReadText(const std::string& path);

    Ref<InputField> roleName;
    Ref<StateToggle> sexToggle; // in the order of Sex
    Ref<RTModel> role;
    Names FemaleSurname, FemaleName, MaleSurname, MaleName;
    Create OnCreateBtn; // none while hidden

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void OnSexChange(StateRoot& entry, int32_t index);

    REFLECT_DERIVED(CreateRolePanel, UIPanelBase, roleName, sexToggle, role, FemaleSurname,
                    FemaleName, MaleSurname, MaleName, BeginCreate, OnRandomNameBtn, ReadText)
};

} // namespace TQ::UI
