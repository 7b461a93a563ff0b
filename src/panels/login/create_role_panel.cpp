/*
 * Lets a new player pick a sex, see the matching model and type or draw a name, then passes both
 * to the function that came with the show call. Name lists are read once in OnInit, by language.
 * The sex toggle is the shared state: its index picks the model, the name lists and the value that
 * is handed over.
 */
#include "panels/login/create_role_panel.h"

#include "config/shield_config.h"
#include "engine/random.h"
#include "engine/reflection/adapt.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"
#include "resources/packs/text_load.h"

namespace TQ::UI {

using NetProto::Sex;

CreateRolePanel::Names CreateRolePanel::ReadText(const std::string& path)
{
    HOTFIX_STATIC(ReadText, path);
    if (!TextLoad::GetStream(path)) {
        Log::Error("path:{0} not find!", path);
        return {};
    }
    std::string text = replaced(TextLoad::GetString(path), "\r\n", "\n");
    auto lines = split(text, "\n");
    // A file that ends in a newline splits into one empty last element: "a\nb\n" gives a, b and
    // "". Without this, that one could be drawn as a name.
    if (lines.back().empty())
        lines.pop_back();
    return {lines.begin(), lines.end()};
}

void CreateRolePanel::OnInit()
{
    HOTFIX(OnInit);
    auto read = [](const char* kind) {
        return ReadText(filled("Config/randName/{0}_{1}.txt", kind, Lang::current->code));
    };
    // Both sexes draw from the same surname file; only the given names differ.
    MaleSurname = FemaleSurname = read("姓");
    FemaleName = read("女名");
    MaleName = read("男名");
    sexToggle->OnSelectChange = [self = Ref(this)](auto& entry, int32_t index) {
        self->OnSexChange(entry, index);
    };
}

void CreateRolePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    roleName->setText("");
    sexToggle->Select(int32_t(Sex::FEMALE));
    // Arguments of another type leave the function null, which BeginCreate tests before it calls.
    auto create = fit<Create>(args);
    OnCreateBtn = create ? *create : nullptr;
}

void CreateRolePanel::OnHide()
{
    HOTFIX(OnHide);
    OnCreateBtn = nullptr;
}

bool CreateRolePanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return false;
}

void CreateRolePanel::OnSexChange(StateRoot& entry, int32_t index)
{
    HOTFIX(OnSexChange, entry, index);
    // The toggle index is cast straight to Sex, so the entries must keep the order of that enum. A
    // sex without a record leaves the model as it is.
    auto hero = Config::RoleConfigLO::Get(Sex(index));
    if (!hero)
        return;
    std::vector<ModelPart> parts;
    for (auto& part : hero->parts)
        if (part)
            parts.push_back(*part);
    SetCurrentRole(hero->skinId, parts);
}

void CreateRolePanel::SetCurrentRole(int32_t skinId, const std::vector<ModelPart>& parts)
{
    HOTFIX(SetCurrentRole, skinId, parts);
    role->Set(skinId, parts);
}

void CreateRolePanel::OnRandomNameBtn()
{
    HOTFIX(OnRandomNameBtn);
    bool isFemale = sexToggle->Select() == int32_t(Sex::FEMALE);
    auto& surnames = isFemale ? FemaleSurname : MaleSurname;
    auto& names = isFemale ? FemaleName : MaleName;
    // With either list empty there is nothing to draw from, so the field is cleared instead.
    if (surnames.empty() || names.empty())
        return roleName->setText("");
    auto oneOf = [](auto& all) { return all[size_t(chance::between(0, int32_t(all.size())))]; };
    roleName->setText(filled("{0}·{1}", oneOf(surnames), oneOf(names)));
}

void CreateRolePanel::BeginCreate()
{
    HOTFIX(BeginCreate);
    if (roleName->text().empty())
        return toast("请输入角色名!");
    // A negative index means that no sex is chosen.
    if (sexToggle->Select() < 0)
        return toast("请选择角色性别!");
    if (ShieldConfig::isMatch(roleName->text()))
        return toast("名字含有非法字符!");
    if (OnCreateBtn)
        OnCreateBtn(roleName->text(), Sex(sexToggle->Select()));
}

} // namespace TQ::UI
