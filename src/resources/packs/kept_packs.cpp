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

bool isDamaged(const std::string& archive, const std::string& itsRecord)
{
    auto digest = md5OfFile(archive);
    return digest && files::readText(itsRecord).value_or("").find(*digest) == std::string::npos;
}

void askForNewStart()
{
    needs::oneButton(needs::translate("提示"), needs::translate("游戏文件已损坏，请重新启动游戏！"),
                     needs::translate("确定"), false, [] { Engine::current().quit(); });
}

Routine lookForDamage()
{
    bool isFound = KeptPacks::ForgetDamaged();
    co_await XTools::foregroundTask;
    if (isFound)
        askForNewStart();
}

} // namespace

void KeptPacks::Seal(const std::string& archive)
{
    Log::Guard([&] { files::write(archive + record, md5OfFile(archive).value_or("")); });
}

void KeptPacks::Remove(const std::string& archive)
{
    files::remove(archive);
    files::remove(archive + record);
}

/// The full data stay until others have arrived: without their version file they count as none.
bool KeptPacks::ForgetDamaged()
{
    const std::string folder = ResourcesPath::LocalBasePath();
    const std::string patches = folder + ZipPack::patchPack, full = folder + ZipPack::fullDataPack;
    bool arePatches = isDamaged(patches, patches + record);
    bool isFull = isDamaged(full, full + ZipPack::versionFile);
    Log::Guard([&] {
        if (arePatches)
            Remove(patches);
        if (isFull)
            files::remove(full + ZipPack::versionFile);
    });
    return arePatches || isFull;
}

void KeptPacks::Suspect()
{
    if (StartInit::current || std::exchange(isSuspected, true)) // its dialogs help otherwise
        return;
    auto pack = ResourcesPack::GetPack<MicroendPack>();
    if (!pack)
        XTools::MagicThread::StartBackground(lookForDamage());
    else if (pack->ForgetDamaged())
        askForNewStart();
}

} // namespace Tovu
