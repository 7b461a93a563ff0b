/*
 * Compares downloaded archives with the MD5 digests recorded beside them, and removes damaged
 * ones, or what makes them count, so that the next update replaces them. A record may hold several
 * digests, and an archive is valid if its own is among them. Seal() relies on that to cover the
 * swap of an old archive for a new one. Suspect() just sets a flag while the start runs, and
 * OnStarted() then does the search.
 */
#include "resources/packs/kept_packs.h"

#include "engine/engine.h"
#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "foundation/time/magic_thread.h"
#include "resources/needs.h"
#include "resources/packs/microend_pack.h"
#include "resources/packs/package.h"
#include "resources/update/start_init.h"

namespace Tovu {
namespace {

bool isDamaged(const std::string& archive, const std::string& itsRecord, bool ifUnknown)
{
    if (!files::isFile(archive))
        return false;
    // Looked up first, so an archive without a record isn't read through for nothing.
    auto known = files::readText(itsRecord);
    if (!known)
        return ifUnknown;
    auto digest = md5OfFile(archive); // none if a part of the disk can't be read any more
    return !digest || known->find(*digest) == known->npos;
}

std::string patchPack()
{
    return ResourcesPath::LocalBasePath() + ZipPack::patchPack;
}

void askForNewStart()
{
    needs::oneButton(needs::translate("提示"), needs::translate("游戏文件已损坏，请重新启动游戏！"),
                     needs::translate("确定"), false, [] { Engine::current().quit(); });
}

Routine lookForDamage()
{
    // Runs in the background, as digests need the whole files. Patches without a record are left
    // alone here.
    bool isFound = KeptPacks::ForgetDamaged();
    // The message to the player has to come from the foreground.
    co_await XTools::foregroundTask;
    if (isFound)
        askForNewStart();
}

void lookForDamageNow()
{
    auto pack = ResourcesPack::GetPack<MicroendPack>();
    if (!pack)
        XTools::MagicThread::StartBackground(lookForDamage());
    else if (pack->ForgetDamaged())
        askForNewStart();
}

} // namespace

void KeptPacks::Seal(const std::string& archive, const std::string& next)
{
    const std::string file = archive + record;
    auto known = files::readText(file);
    if (!known && next != archive && files::isFile(archive))
        return; // what is made from unknown patches is as unknown
    auto note = [&] {
        // Throws if the new file can't be read, which ends in the removal of the record below.
        std::string digest = md5OfFile(next).value();
        // Put in front of the older digests: "A" becomes "BA", so both the old and the new archive
        // are valid until the swap is done. Sealing the same file again adds nothing.
        if (!known || known->find(digest) == known->npos)
            files::write(file, digest + known.value_or(""));
    };
    if (!Log::Guard(note))
        files::remove(file); // none is better than a wrong one
}

void KeptPacks::Remove(const std::string& archive)
{
    // The archive goes first: if the client ends in between, a record alone does no harm, while an
    // archive alone would count as unknown.
    files::remove(archive);
    files::remove(archive + record);
}

/// The full data stay until others have arrived: without their version file they count as none.
bool KeptPacks::ForgetDamaged(bool suspected)
{
    const std::string full = ResourcesPath::LocalBasePath() + ZipPack::fullDataPack;
    bool arePatches = ForgetDamagedPatches(suspected);
    // Here the version file serves as the record. This check runs even if the patches are damaged,
    // so one call finds both.
    bool isFull = isDamaged(full, full + ZipPack::versionFile, false);
    if (isFull)
        Log::Guard([&] { files::remove(full + ZipPack::versionFile); });
    return arePatches || isFull;
}

bool KeptPacks::ForgetDamagedPatches(bool suspected)
{
    const std::string patches = patchPack();
    bool isFound = isDamaged(patches, patches + record, suspected);
    if (isFound)
        Log::Guard([&] { Remove(patches); });
    // Damage is reported even if the removal failed.
    return isFound;
}

void KeptPacks::Suspect()
{
    // The first suspicion alone starts a search; later ones find the flag set.
    if (!std::exchange(isSuspected, true) && !StartInit::current)
        lookForDamageNow();
}

void KeptPacks::OnStarted()
{
    if (isSuspected)
        lookForDamageNow();
    XTools::MagicThread::StartBackground([] {
        std::string patches = patchPack();
        // The start has read these patches, so their present digest is noted as valid. With the
        // archive as its own successor, Seal() doesn't return early.
        if (files::isFile(patches) && !files::isFile(patches + record))
            Seal(patches, patches);
    });
}

} // namespace Tovu
