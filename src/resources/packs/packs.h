#pragma once
#include "engine/ordered_map.h"
#include "engine/scene/routine.h"
#include "resources/packs/archive.h"

namespace Tovu {

/// Where the bytes of an entry lie: `length` of them from `offset` on. Without a path nowhere.
struct PackEntry {
    std::string path;
    int64_t offset = 0, length = 0;
    Shared<const File> file = {}; // of an open pack: another one may have taken its path since

    explicit operator bool() const { return !path.empty(); }
};

/// Finds the entries of the packs by their exact names.
class IPackRead {
public:
    using OnFound = std::function<void(const PackEntry&)>;

    virtual ~IPackRead() = default;

    /// Null for an unknown name, and for one that is not on the device yet.
    virtual std::unique_ptr<Stream> FindBaseStream(const std::string& name) = 0;
    virtual PackEntry Find(const std::string& name) = 0;
    /// Calls back at once, unless the entry must be fetched first.
    virtual void Find(const std::string& name, const OnFound& onFound) { onFound(Find(name)); }
    virtual bool IsExistFile(const std::string& name) = 0;
    virtual void EachAllFile(const std::function<void(const std::string& name)>& each) = 0;
};

using Archives = std::vector<Archive>;

/// The merged entries of several archives: the last archive that has a name serves it.
class ResUnite final : public IPackRead {
public:
    struct Res {
        Shared<const PackFile> pag;
        int64_t offset = 0; // in the file
        int32_t size = 0;

        PackEntry place() const { return {pag->path, offset, size, {pag, &pag->file}}; }
        std::unique_ptr<Stream> open() const
        {
            return std::make_unique<PartialInputStream>(pag, offset, size);
        }
    };

    explicit ResUnite(Archives archives);

    std::unique_ptr<Stream> FindBaseStream(const std::string& name) override;
    using IPackRead::Find;
    PackEntry Find(const std::string& name) override;
    bool IsExistFile(const std::string& name) override;
    void EachAllFile(const std::function<void(const std::string& name)>& each) override;

    OrderedMap<std::string, Res> ResList; // the newest archive's first
};

/// The files of a folder, which ends with "/".
class DirectoryPackRead final : public IPackRead {
public:
    explicit DirectoryPackRead(std::string root);

    std::unique_ptr<Stream> FindBaseStream(const std::string& name) override;
    using IPackRead::Find;
    PackEntry Find(const std::string& name) override;
    bool IsExistFile(const std::string& name) override;
    void EachAllFile(const std::function<void(const std::string& name)>& each) override;

    std::vector<std::string> AllFiles;

private:
    std::string root_;
};

/// Knows no entry.
class EmptyPackRead final : public IPackRead {
public:
    std::unique_ptr<Stream> FindBaseStream(const std::string&) override { return nullptr; }
    using IPackRead::Find;
    PackEntry Find(const std::string&) override { return {}; }
    bool IsExistFile(const std::string&) override { return false; }
    void EachAllFile(const std::function<void(const std::string&)>&) override {}
};

struct PackReadFactory {
    static std::unique_ptr<IPackRead> CreateResUnitePackRead(Archives archives);
    static std::unique_ptr<IPackRead> CreateExterDirPackRead(const std::string& root);
};

/// The reader of the packs that are in use, and the packs' version.
class ResourcesPack {
public:
    // Without a reader nothing is found.
    static std::unique_ptr<Stream> FindBaseStream(const std::string& name);
    static PackEntry Find(const std::string& name);
    static void Find(const std::string& name, const IPackRead::OnFound& onFound);
    static bool IsExistFile(const std::string& name);
    static void EachAllFile(const std::function<void(const std::string& name)>& each);

    static bool IsVaild() { return packRead != nullptr; }
    /// The reader, if it is of that kind.
    template <class Reader>
    static Ptr<Reader> GetPack()
    {
        return cast<Reader>(packRead.get());
    }

    /// Opens the packs of this device anew, as the start-up and a patched client do.
    static void InitUnite();
    static void InitPatchUnite(Archives archives);
    static void InitEmpty();
    static void InitExterPath(const std::string& root);
    /// Opens those of a client that loads its content on demand. The action runs at the end.
    struct MicroendInitInfo;
    static Routine InitMicroend(Shared<MicroendInitInfo> info, std::function<void()> onEnd = {});
    /// Uses a reader of any kind and reads the version from it.
    static void Install(std::unique_ptr<IPackRead> reader);
    static void Release();

    // The packs of this device, open and read.
    static Archives GetDefaultUniteZips();
    static Archives GetUniteZips(); // deletes a patch pack that is no newer than the base pack
    static Archives GetMicroendUniteZips();
    static std::optional<Archive> GetMicroendZip();
    static std::optional<Archive> GetDebugArchive(); // wins over all others

    static ResourceConfig LoadResourceConfig(IPackRead& reader);

    static inline std::unique_ptr<IPackRead> packRead; // null before the first Init
    static inline ResourceConfig config;
};

} // namespace Tovu
