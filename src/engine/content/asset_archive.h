#pragma once
#include "engine/scene/asset.h"

class File;

/// Done at once if nothing is left for the background; else its result shows in a later frame.
class AssetLoad {
public:
    virtual ~AssetLoad() = default;
    virtual bool isDone() = 0;
    /// Null before the end, and after it if the load failed: then the log says why.
    virtual Ptr<Asset> asset() = 0;
};

/// Many assets in one file: an index and the raw files behind it. A plain folder can stand in.
///
///     auto opening = AssetArchive::open("packs/base.awb", offset);
///     co_await until([&] { return opening->isDone(); });
///     if (auto archive = opening->archive()) ...
class AssetArchive : public std::enable_shared_from_this<AssetArchive> {
public:
    struct Entry {
        std::string path; // "Assets/Tovu/UI/LoginPanel.object"
        std::string type; // the short name of its first kind: "Template"
        uint64_t offset = 0, size = 0;
        std::string atlas; // of a sprite that has no file of its own: the atlas that holds it
        REFLECT(Entry, path, type, offset, size, atlas)
    };
    struct Opening {
        virtual ~Opening() = default;
        virtual bool isDone() = 0;
        /// None before the end and after a failure. The first caller owns it.
        virtual std::shared_ptr<AssetArchive> archive() = 0;
    };

    /// The archive begins at `offset` and knows its own length. `opened`: the file, if it is open.
    static std::shared_ptr<Opening> open(std::string file, uint64_t offset = 0,
                                         std::shared_ptr<const File> opened = nullptr);
    /// The same inside the call; throws what is wrong.
    static std::shared_ptr<AssetArchive> openNow(const std::string& file, uint64_t offset = 0);
    static std::shared_ptr<AssetArchive> openBytes(Bytes bytes);
    /// Every file below the folder, under `prefix` and its own path.
    static std::shared_ptr<AssetArchive> openFolder(const std::string& folder,
                                                    const std::string& prefix = "Assets/");

    virtual ~AssetArchive();

    const std::vector<Entry>& entries() const { return entries_; }
    Ptr<const Entry> find(std::string_view path) const;
    /// The bytes of a file as it was packed. Usable from every thread.
    virtual Bytes read(const Entry& entry) const = 0;

    /// One path gives one asset a type. Several kinds may read one file: ".png" is a texture and a
    /// sprite.
    std::shared_ptr<AssetLoad> load(std::string_view path, const Type& type);
    Ptr<Asset> loadNow(std::string_view path, const Type& type);
    template <class T>
    Ptr<T> loadNow(std::string_view path)
    {
        return static_cast<T*>(loadNow(path, typeOf<T>()));
    }
    std::vector<Asset*> loadAll(const Type& type);
    /// Destroys everything that was loaded from it.
    void unload() { loaded_.clear(); }

    bool isOpen = false; // among those that references look through

protected:
    AssetArchive(std::vector<Entry> entries);

private:
    friend class LoadFromArchive;
    Ptr<Asset> keep(const Entry& entry, const Type& type, std::unique_ptr<Asset> asset);
    Ptr<Asset> present(std::string_view path, const Type& type) const;

    std::vector<Entry> entries_;
    OrderedMap<std::string, size_t> byPath_;
    std::multimap<std::string, std::unique_ptr<Asset>, std::less<>> loaded_;
};

/// Looks through all open archives, the newest first, and loads at once. Null if nobody has it.
Ptr<Asset> findAsset(std::string_view path, const Type& type);
template <class T>
Ptr<T> findAsset(std::string_view path)
{
    return static_cast<T*>(findAsset(path, typeOf<T>()));
}

/// Destroys what was loaded from any archive; they stay open.
void unloadAssets();

/// Begins to load the first asset whose path ends so. Null if nobody has it.
std::shared_ptr<AssetLoad> loadAsset(std::string_view pathEnd, const Type& type);

/// Writes an archive of files by their asset paths. `atlases` tells which sprites lie in which
/// atlas.
Bytes writeArchive(const std::vector<std::pair<std::string, Bytes>>& files,
                   const std::vector<std::pair<std::string, std::string>>& atlases = {});
