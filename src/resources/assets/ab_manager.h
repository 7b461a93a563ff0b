#pragma once
#include "engine/content/asset_archive.h"
#include "resources/packs/int_group.h"

namespace Tovu {

/// The bundles: engine asset archives that the packs keep as "AB/" and their names.
///
/// A bundle is opened after the ones that it needs, and stays open while somebody uses it.
class ABManager {
public:
    /// A bundle in use.
    struct Asset {
        using Pointer = Shared<Asset>;

        void SubRef() { --RefCount; }

        const std::string abName;
        std::vector<Name> dependencies;
        Shared<AssetArchive> bundle; // none before the end, and after a failure
        bool isDone = false;
        int32_t RefCount = 0;

        std::vector<std::function<void(const Pointer&)>> OnEnds;
        int32_t load_total_res = 0; // of its dependencies that are still opening
    };
    using OnEnd = std::function<void(const Asset::Pointer&)>;

    /// Reads the pack's index "allassets". Throws for a missing or a damaged one.
    static void Initialize();
    static bool HasAssetPath(const std::string& assetPath);
    /// Empty, with an error in the log, for an asset that no bundle holds.
    static std::string GetABNameByAssetPath(const std::string& assetPath);
    static void
    ForEachAssetPath(const std::function<void(const std::string& path, const std::string& ab)>&);
    /// Throws for an asset that another bundle holds already.
    static void AddToAssetToBundle(const std::string& assetPath, const Name& abName);
    static const std::vector<Name>& GetDependencies(const std::string& abName);

    /// One user more. Answers a bundle that is done, and does not call back then; else it calls
    /// back in a later frame.
    static Asset::Pointer GetOrLoad(const std::string& abName, OnEnd onEnd);
    static Asset::Pointer Get(const std::string& abName);
    /// Closes the bundles without users.
    static void UnloadUnusedAssets();
    static std::string GetDebugInfo();
    /// Whoever asks for it from now on gets it from the packs as they are then.
    static void Forget(const std::string& abName) { Assets.erase(abName); }
    /// The same for all.
    static void Renew();
    /// Closes them all and forgets the index.
    static void Clear();

private:
    static void load(const Asset::Pointer& asset);
    static void loadBundle(const Asset::Pointer& asset);
    static void onLoadBundleEnd(const Asset::Pointer& asset, Shared<AssetArchive> bundle);

    static inline OrderedMap<std::string, Name> AssetToBundle;
    static inline std::unordered_map<std::string, std::vector<Name>> Dependencies;
    static inline std::unordered_map<std::string, Asset::Pointer> Assets;
};

} // namespace Tovu
