#pragma once
#include "engine/files/stream.h"
#include "resources/assets/asset_manager.h"

/// Loads by the short names that the game uses.
///
///     RALoad::InstantiateTemplate("UIRoot", [](SceneObject* root) { ... });
class RALoad {
public:
    using OnEnd = Tovu::IAsset::OnEnd;

    /// A name without a "." gets the suffix. None, and calls back with none, if there is no such
    /// asset.
    template <class T>
    static Tovu::AssetRef Load(const std::string& name, std::string_view suffix, OnEnd onEnd = {})
    {
        return Load(name, suffix, &typeOf<T>(), std::move(onEnd));
    }
    static Tovu::AssetRef Load(const std::string& name, std::string_view suffix, const Type* type,
                               OnEnd onEnd);

    /// Whoever keeps the template copies the AssetRef in the callback.
    static void LoadTemplate(const std::string& name, OnEnd onEnd);
    /// Calls back with a new object of the template, or with none.
    static void InstantiateTemplate(const std::string& name,
                                    std::function<void(Ptr<SceneObject>)> onEnd);
    static void LoadScene(const std::string& assetPath, std::function<void()> onEnd);
    /// An entry of the packs by its full name; null without one.
    static std::unique_ptr<Stream> GetStream(const std::string& name);

    static constexpr std::string_view templateFile = ".object";
};
