#pragma once
#include "engine/math.h"
#include "engine/reflection/need.h"
#include "engine/scene/ref.h"
#include "engine/scene/routine.h"
#include "resources/packs/packs.h"
#include "resources/update/file_cache.h"

namespace Tovu {

/// How far the content of a micro-client has come, and the player's word in it.
struct ResourcesPack::MicroendInitInfo {
    int32_t total = 0, current = 0; // entries
    int64_t totalSize = 0, currentSize = 0;
    std::function<bool()> isCanDowning = [] { return true; };
};

/// The packs of a client that was installed with little content. An entry comes from an archive on
/// the device, from a file downloaded earlier, or from the server when somebody first asks for it.
class MicroendPack final : public IPackRead, public Referable {
public:
    using InitInfo = ResourcesPack::MicroendInitInfo;
    enum class Type : int32_t { Archive, Local, Server };
    struct Res {
        Type type;
        FileList::Info info;
        ResUnite::Res res; // of an archive

        /// Of one that is still on the server: where it will be.
        PackEntry GetDiskFile(const std::string& localRoot, const std::string& name) const;
        /// Null for one that is still on the server.
        std::unique_ptr<Stream> GetStream(const std::string& localRoot,
                                          const std::string& name) const;
    };

    /// Both end with "/".
    MicroendPack(std::string localRoot, std::string serverRoot);

    /// Compares with the server and downloads all but the asset archives. Ends when that is there;
    /// the player is asked to try again for as long as it fails.
    Routine Init(Archives archives, Shared<InitInfo> info);

    std::unique_ptr<Stream> FindBaseStream(const std::string& name) override;
    PackEntry Find(const std::string& name) override;
    void Find(const std::string& name, const OnFound& onFound) override;
    bool IsExistFile(const std::string& name) override;
    void EachAllFile(const std::function<void(const std::string& name)>& each) override;

    /// Serves from the archives what they hold unchanged, by their own "filelist.txt".
    void InitByArchive(const Archives& archives);
    /// Serves from it whatever it holds.
    void SetByArchive(const Archive& archive);
    /// What turned out to be damaged: it is fetched anew when somebody asks for it.
    void Forget(const std::vector<std::string>& names);
    /// For what is as the server has sent it and yet can't be read: once for each of its lists.
    void ForgetOnce(const std::vector<std::string>& names);
    /// The same for whatever the disk has changed since it was downloaded. False if that is
    /// nothing.
    bool ForgetDamaged();
    /// Asset archives are fetched when somebody uses them.
    static bool isFetchedLater(std::string_view name);
    static HttpDown CreateHttpDown(const std::string& url, const std::string& file);

    /// Tells the player that downloads fail, once for all that wait. `retry` runs when he confirms.
    static void BeginNetCheck(std::function<void()> retry);
    static void OnNetSucce();
    /// A box around the middle of the screen, in pixels.
    static Rect ToScenePoint(Vector2 center, Vector2 size, Vector2 screen);

    OrderedMap<std::string, Res> ResList;
    int32_t MaxDownCount = 1; // at once, while it prepares the packs
    int32_t downSpeed = 0;

private:
    using Places = std::unordered_map<std::string, ResUnite::Res>;
    static std::optional<FileList> ReadByArchive(const Places& places);

    Routine run(Archives archives, Shared<InitInfo> info);
    Routine compareWithServer(Shared<InitInfo> info);
    std::vector<std::string> missing(InitInfo& info) const;
    Routine fetchAll(std::vector<std::string> names, Shared<InitInfo> info);

    /// An entry on its way.
    struct Fetch {
        std::vector<OnFound> callbacks; // who waits for it
        std::weak_ptr<IHttpDown> http;  // it ends with these packs
    };
    void startFetch(const std::string& name, const OnFound& onFound);
    ptrdiff_t arriving() const;
    int64_t arrivedSize() const;
    Routine fetch(std::string name);
    bool isOnServer(const std::string& name) const;
    bool take(const ListedDown& down);
    bool checkScript(const std::string& file, const FileList::Info& info);
    void dropScript();
    std::string refusedFile() const { return localRoot + "refused.txt"; }
    Routine readList();
    void answer(const std::string& name);

    static Routine waitForPlayer(bool isDisk = false);
    static bool keepNotice();
    static std::function<bool()> drawNotice();

    const std::string localRoot, serverRoot;
    FileList currentList; // what is in `localRoot`
    std::unordered_map<std::string, Shared<Fetch>> fetches;
    std::string refusedScript;

    static constexpr std::string_view script = "Data/DyncDll.dll"; // a program

    static inline std::function<bool()> isNoticeShown; // none: there is no notice
    static inline bool isDiskFull = false;             // what it is about; or else the network
    static inline std::vector<std::function<void()>> onNetSucce;
    static inline Lease freeScreen; // while the notice is a dialog

public:
    REFLECT(MicroendPack, MaxDownCount, downSpeed)
};

} // namespace Tovu
