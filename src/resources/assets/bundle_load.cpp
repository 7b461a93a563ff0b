/*
 * Opens bundle files and shares each among its users by a count. GetOrLoad enters a file in ABs,
 * find looks up where it lies, open starts the opening, and update, run each frame, waits for it
 * and then answers the queued callbacks. A damaged file can go round from find once more before
 * its users hear of a failure. Giving back a use only lowers the count; files taken out of ABs by
 * name or by Renew are held in forgotten until UnloadAll.
 */
#include "resources/assets/bundle_load.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "resources/frames.h"
#include "resources/packs/kept_packs.h"
#include "resources/packs/microend_pack.h"

namespace Tovu {

Shared<AssetArchive> BundleLoad::GetOrLoad(const std::string& name, OnEnd onEnd)
{
    HOTFIX_STATIC(GetOrLoad, name, onEnd);
    // A known file is in one of three states: still opening, so the callback is queued; failed, so
    // null comes in a later frame; or open, so the archive is returned and the callback dropped.
    // The user is counted in all three.
    if (auto known = ABs.find(name); known != ABs.end()) {
        AB& file = *known->second;
        ++file.RefCount;
        if (!file.isDone)
            file.OnEnds.push_back(std::move(onEnd));
        else if (!file.ab)
            runNextFrame([onEnd = std::move(onEnd)] { onEnd(nullptr); });
        return file.ab;
    }
    if (!ResourcesPack::IsExistFile("AB/" + name)) {
        Log::Error("bundle {0}: file not found!", name);
        drop(name); // the next start looks for it
        runNextFrame([onEnd = std::move(onEnd)] { onEnd(nullptr); });
        return nullptr;
    }
    auto file = std::make_shared<AB>(AB{name});
    file->RefCount = 1;
    file->OnEnds.push_back(std::move(onEnd));
    // Entered before the search starts, so that others who ask meanwhile join this file's queue.
    ABs[name] = file;
    find(file);
    return nullptr;
}

void BundleLoad::find(const Shared<AB>& file)
{
    ResourcesPack::Find("AB/" + file->url, [file](const PackEntry& place) { open(file, place); });
}

void BundleLoad::open(const Shared<AB>& file, const PackEntry& place)
{
    ++LoadingCount;
    // Without a place opening stays empty, and update then treats the file as failed.
    if (place)
        file->opening = AssetArchive::open(place.path, uint64_t(place.offset), place.file);
    runEachFrame([file] { return update(file); });
}

/// True while the file is still opening. A micro-client fetches a damaged one anew, once.
bool BundleLoad::update(const Shared<AB>& shared)
{
    AB& file = *shared;
    if (file.opening && !file.opening->isDone())
        return true;
    --LoadingCount;
    if (file.opening)
        file.ab = file.opening->archive();
    file.opening = nullptr;
    if (!file.ab) {
        Log::Error("load ab:{0} is null Count:{1} LoadingCount:{2} openfile:{3}!", file.url,
                   ABs.size(), LoadingCount, PartialInputStream::current_open_file.load());
        // drop runs on each failure, but the flag allows one retry. The retry ends this per-frame
        // run and leaves isDone false, so the queued callbacks wait for the second try.
        if (drop(file.url) && !std::exchange(file.isFetchedAgain, true))
            return find(shared), false;
    }
    // Set before the callbacks, so one that asks for this file again is answered directly and not
    // queued.
    file.isDone = true;
    for (auto& onEnd : std::exchange(file.OnEnds, {}))
        Log::Guard([&] { onEnd(file.ab); });
    return false;
}

bool BundleLoad::Forget(const std::string& name)
{
    HOTFIX_STATIC(Forget, name);
    bool isFetchable = drop(name);
    if (isFetchable)
        Release(name);
    return isFetchable;
}

bool BundleLoad::drop(const std::string& name)
{
    auto pack = ResourcesPack::GetPack<MicroendPack>();
    if (pack)
        pack->Forget({"AB/" + name});
    else
        KeptPacks::Suspect();
    return bool(pack);
}

void BundleLoad::Renew()
{
    HOTFIX_STATIC(Renew);
    for (auto& [name, file] : std::exchange(ABs, {}))
        forgotten.push_back(file);
}

void BundleLoad::Release(const std::string& name)
{
    HOTFIX_STATIC(Release, name);
    if (auto file = ABs.extract(name))
        forgotten.push_back(file.mapped());
}

void BundleLoad::Release(const std::string& name, const std::string& parent)
{
    HOTFIX_STATIC(Release, name, parent);
    if (auto file = ABs.find(name); file != ABs.end())
        --file->second->RefCount;
    else
        Log::Error("ab {0} release must!", name);
}

Ptr<const BundleLoad::AB> BundleLoad::Get(const std::string& name)
{
    HOTFIX_STATIC(Get, name);
    auto file = ABs.find(name);
    return file == ABs.end() ? nullptr : file->second.get();
}

void BundleLoad::UnloadUnusedAssets()
{
    HOTFIX_STATIC(UnloadUnusedAssets);
    // A file still opening is kept even without users, because its callbacks are outstanding.
    std::erase_if(ABs,
                  [](auto& file) { return file.second->isDone && file.second->RefCount == 0; });
}

void BundleLoad::UnloadAll()
{
    HOTFIX_STATIC(UnloadAll);
    // Files still opening live on in their per-frame task and call back later, which also brings
    // LoadingCount down.
    ABs.clear();
    forgotten.clear();
}

std::string BundleLoad::GetDebugInfo()
{
    HOTFIX_STATIC(GetDebugInfo);
    std::string text = filled("AB Count:{0}\n", ABs.size());
    for (auto& [name, file] : ABs)
        text += filled("asset:{0} refCount:{1}\n", name, file->RefCount);
    return text;
}

} // namespace Tovu
