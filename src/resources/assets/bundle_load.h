#pragma once
#include "engine/content/asset_archive.h"
#include "resources/packs/packs.h"

namespace Tovu {

/// The open files of the bundles, each shared by all bundles that need it.
class BundleLoad {
public:
    using OnEnd = std::function<void(const Shared<AssetArchive>&)>;

    /// One file, and how many use it.
    struct AB {
        const std::string url;                 // the bundle's name
        Shared<AssetArchive::Opening> opening; // none while the file is fetched
        Shared<AssetArchive> ab;
        bool isDone = false;
        bool isFetchedAgain = false; // it was damaged
        int32_t RefCount = 0;
        std::vector<OnEnd> OnEnds;
    };

    /// One user more. Answers the archive if it is open, and does not call back then; else it calls
    /// back in a later frame, with none after a failure.
    static Shared<AssetArchive> GetOrLoad(const std::string& name, OnEnd onEnd);
    /// One user less: the bundle `parent`.
    static void Release(const std::string& name, const std::string& parent);
    /// Forgets the file without closing it for those who use it.
    static void Release(const std::string& name);
    /// What it holds is damaged: a micro-client fetches it anew when somebody asks for it. Others
    /// can't, which is the answer.
    static bool Forget(const std::string& name);
    /// Forgets all without closing them for those who use them.
    static void Renew();
    /// Whether few enough are opening; nobody waits for that.
    static bool IsCanLoading() { return LoadingCount < MaxLoadingCount; }
    static Ptr<const AB> Get(const std::string& name);
    /// Closes the files without users and destroys what was loaded from them.
    static void UnloadUnusedAssets();
    static void UnloadAll();
    static std::string GetDebugInfo();

    static constexpr int32_t MaxLoadingCount = 50;
    static inline int32_t LoadingCount = 0;

private:
    static void open(const Shared<AB>& file, const PackEntry& place);
    static bool update(const Shared<AB>& file);
    static void find(const Shared<AB>& file);
    static bool drop(const std::string& name);

    static inline std::unordered_map<std::string, Shared<AB>> ABs;
    static inline std::vector<Shared<AB>> forgotten; // open for the bundles that need them
};

} // namespace Tovu
