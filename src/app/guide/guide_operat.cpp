/*
 * Turns the type name of a step into an object that carries it out, through a map that starts with
 * "click". ClickGuideOperat only stores what Run receives.
 */
#include "app/guide/guide_operat.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

void ClickGuideOperat::Run(const Config::GOperat& go, std::function<void(bool)> onend)
{
    HOTFIX(Run, go, onend);
    this->go = go;
    this->onend = std::move(onend);
}

void GOperatFactory::Add(const std::string& type, Creator creator)
{
    // emplace keeps the creator that is already there.
    if (!factorys.emplace(type, std::move(creator)).second)
        Log::Error("type:{0} GOperatFactory 重复!", type);
}

std::unique_ptr<IGuideOperat> GOperatFactory::Create(const std::string& type)
{
    HOTFIX_STATIC(Create, type);
    auto creator = factorys.find(type);
    if (creator != factorys.end())
        return creator->second();
    Log::Error("GOperatFactory type:{0} not find!", type);
    return nullptr;
}

} // namespace TQ
