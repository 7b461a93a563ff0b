/*
 * Runs what a configured button is set to do. ConfigTarget::Exe parses a text, finds the PortalLO
 * row by its id and hands the param to the row's ExeUnit. That shows a panel if ui is set, and
 * otherwise calls the action registered under ct. An action has to be added through AddCustomFunc
 * before its button is used, since an unknown name does nothing.
 */
#include "config/records/content/portal.h"

#include "config/needs.h"
#include "config/text_fields.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"

namespace Config {
namespace {

std::map<std::string, ExeUnit::Action, std::less<>>& CustomExeUnit()
{
    // Built on the first call, so actions can be added even while other static objects are being
    // initialised.
    static std::map<std::string, ExeUnit::Action, std::less<>> actions;
    return actions;
}

} // namespace

void ExeUnit::Exe(const Any& param) const
{
    HOTFIX(Exe, param);
    if (!ui.empty())
        return needs::showPanel(ui, {UIParam{this, param}}, true);
    auto action = CustomExeUnit().find(ct);
    if (action != CustomExeUnit().end())
        Log::Guard([&] { action->second(*this, param); });
}

void ExeUnit::AddCustomFunc(const std::string& name, Action action)
{
    HOTFIX_STATIC(AddCustomFunc, name, action);
    if (!CustomExeUnit().emplace(name, std::move(action)).second)
        throw std::invalid_argument("there is an action of that name: " + name);
}

int32_t ExeUnit::GetParam(int32_t byDefault, const Any& param)
{
    HOTFIX_STATIC(GetParam, byDefault, param);
    auto text = param.get<std::string>();
    return text ? parseNumber<int32_t>(*text).value_or(byDefault) : byDefault;
}

std::optional<ConfigTarget> ConfigTarget::Init(std::string_view text)
{
    HOTFIX_STATIC(Init, text);
    std::optional<ConfigTarget> target;
    // A throw from readFields ends here and leaves the target empty, so Exe then does nothing.
    Log::Guard([&] { target = readFields<ConfigTarget, '_', 1>(text); });
    return target;
}

void ConfigTarget::Exe(std::string_view text)
{
    HOTFIX_STATIC(Exe, text);
    auto target = Init(text);
    auto portal = target ? PortalLO::Get(target->id) : nullptr;
    // "12_bag" hands over the text "bag"; an empty param becomes an empty Any.
    if (portal && portal->exeUnit)
        portal->exeUnit->Exe(target->param.empty() ? Any() : Any(target->param));
}

} // namespace Config

DESCRIBE(Config::PortalLO);
