#pragma once
#include "engine/routine.h"
#include "resources/check_version.h"
#include "resources/http_down.h"
#include "resources/patch_unite.h"

namespace Tovu {

/// Compares the client with the server's lists, downloads the patches that are missing and merges
/// them into "patchs.awb".
///
/// A newer program ends it in the step ShowProgramUrl, and it is never done. The last step runs on
/// a pool thread; whoever asks looks at the step first and then at what belongs to it.
class VersionUpdate : public ASyncOperation, public std::enable_shared_from_this<VersionUpdate> {
public:
    enum class Step : int32_t {
        Null,
        DownPathlisting,
        ShowProgramUrl,
        DownPatching,
        InstallPatching
    };
    struct Lists {
        std::string program, patch; // addresses
        std::string patchPrefix;    // in front of each patch's address
    };

    /// Begins in the next frame of the worker tasks.
    static Shared<VersionUpdate> Start(const Lists& lists, const std::string& channel,
                                                bool isOnlyCheckProgram);
    VersionUpdate(const Lists& lists, const std::string& channel, bool isOnlyCheckProgram);

    Routine Begin();
    void error_message(const std::string& text) override;

    std::atomic<Step> CurrentStep = Step::Null;
    ProgramVersion::Data programData; // the server's
    std::string program_down_url;     // empty: the program is up to date

    std::vector<PatchVersionCheck::Data> down_patch_list;
    std::atomic<bool> isContinue = false; // the downloads wait until somebody sets it
    std::string downingfile;              // the address of the present one
    int64_t downsize = 0, currentsize = 0;
    float downspeed = 0;

    Shared<PatchUnite> patchunite; // from InstallPatching on
    bool isAlterResources = false;          // patches were installed

private:
    struct Downloaded {
        Version version;
        std::string file;
    };

    Routine run(Shared<VersionUpdate> held);
    Routine runSteps();
    Routine downloadList(std::string url, Ptr<Bytes> list);
    Routine checkProgram();
    bool choosePatches(ByteView list);
    Routine downloadPatches();
    Routine downloadPatch(PatchVersionCheck::Data row);
    void onBadDigest(const PatchVersionCheck::Data& row, const std::string& real);
    void install();
    void mergePatches();
    bool isOver() const { return isDone || CurrentStep == Step::ShowProgramUrl; }

    const Lists lists;
    const std::string Channel;
    const bool isOnlyCheckProgram;
    std::vector<Downloaded> downloaded;
};

} // namespace Tovu
