/*
 * Turns the game's short names into requests to the asset manager, in the group Tovu.
 * InstantiateTemplate builds on LoadTemplate and that on Load, while scenes go by their path and
 * streams come straight from the packs.
 */
#include "resources/assets/ra_load.h"

#include "engine/content/template.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "resources/packs/packs.h"

using Tovu::AssetRef;

AssetRef RALoad::Load(const std::string& name, std::string_view suffix, const Type* type,
                      OnEnd onEnd)
{
    HOTFIX_STATIC(Load, name, suffix, type, onEnd);
    // With the suffix ".object", "UIRoot" becomes "UIRoot.object", but "a.b" stays as it is, since
    // a dot anywhere counts.
    std::string file = name.find('.') == name.npos ? name + std::string(suffix) : name;
    return Tovu::AssetManager::LoadByGroup(Tovu::IntGroup::Tovu, file, type, std::move(onEnd));
}

void RALoad::LoadTemplate(const std::string& name, OnEnd onEnd)
{
    HOTFIX_STATIC(LoadTemplate, name, onEnd);
    // The lambda owns a copy of the name, as the load may end after the caller's string is gone.
    Load<Template>(name, templateFile, [name, onEnd = std::move(onEnd)](const AssetRef& request) {
        Log::GuardNamed([&] { onEnd(request); }, "the user of template {0} failed", name);
    });
}

void RALoad::InstantiateTemplate(const std::string& name,
                                 std::function<void(Ptr<SceneObject>)> onEnd)
{
    HOTFIX_STATIC(InstantiateTemplate, name, onEnd);
    LoadTemplate(name, [onEnd = std::move(onEnd)](const AssetRef& request) {
        onEnd(request ? request->Instantiate() : nullptr);
    });
}

void RALoad::LoadScene(const std::string& assetPath, std::function<void()> onEnd)
{
    HOTFIX_STATIC(LoadScene, assetPath, onEnd);
    Tovu::AssetManager::LoadScene(assetPath, [onEnd = std::move(onEnd)](const auto&) { onEnd(); });
}

std::unique_ptr<Stream> RALoad::GetStream(const std::string& name)
{
    HOTFIX_STATIC(GetStream, name);
    return Tovu::ResourcesPack::FindBaseStream(name);
}
