#pragma once
#include "engine/scene/routine.h"
#include "resources/packs/patch_unite.h"
#include "resources/update/check_version.h"
#include "resources/update/http_down.h"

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

    /// Begins in the next frame of the worker tasks. The first two are addresses, and
    /// `patch_Suffix` stands in front of the address of each patch.
    static Shared<VersionUpdate> Start(const std::string& patchlists_program,
                                       const std::string& patchlists_patch,
                                       const std::string& patch_Suffix, const std::string& channel,
                                       bool isOnlyCheckProgram);
    VersionUpdate(const std::string& patchlists_program, const std::string& patchlists_patch,
                  const std::string& patch_Suffix, const std::string& channel,
                  bool isOnlyCheckProgram);

    Routine Begin();
    void error_message(const std::string& text) override;

    std::atomic<Step> CurrentStep = Step::Null;
    ProgramVersion::Data programData; // the server's
    std::string program_down_url;     // empty: the program is up to date

    std::vector<PatchVersionCheck::Data> down_patch_list;
    PatchVersionCheck::Data current_down; // the present one
    std::atomic<bool> isContinue = false; // the downloads wait until somebody sets it
    std::string downingfile;              // the address of the present one
    int64_t downsize = 0, currentsize = 0;
    float downspeed = 0;

    Shared<PatchUnite> patchunite; // from InstallPatching on
    bool isAlterResources = false; // patches were installed
    bool isDisk = false;           // what has failed: there is no room, most of all

private:
    struct Downloaded {
        Version version;
        std::string file;
    };

    Routine run(Shared<VersionUpdate> held);
    Routine runSteps();
    Routine downloadList(std::string url, Ptr<Bytes> list);
    Routine checkProgram();
    bool choosePatches(ByteView list, File* turn);
    static Routine forgetDamaged();
    Routine downloadPatches();
    Routine downloadPatch();
    void onBadDigest(const std::string& real);
    void install();
    void mergePatches();
    bool isOver() const { return isDone || CurrentStep == Step::ShowProgramUrl; }

    const std::string mPatchlists_program, mPatchlists_patch, mPatch_Suffix;
    const std::string Channel;
    const bool isOnlyCheckProgram;
    std::vector<Downloaded> downloaded;

public:
    REFLECT_DERIVED(VersionUpdate, ASyncOperation, programData, program_down_url, down_patch_list,
                    current_down, downingfile, downsize, currentsize, downspeed, patchunite,
                    isAlterResources)
};

} // namespace Tovu
