#include "app/hot/script_fence.h"

#include "engine/script/members.h"
#include "engine/text/text.h"

namespace qel {
namespace {

struct Given {
    const hotfix::Slot* slot;
    std::vector<std::string> texts;
};
std::vector<Given> given;

std::vector<std::string> textsIn(std::span<const Any> args)
{
    std::vector<std::string> texts;
    for (auto& arg : args)
        if (auto text = arg.get<std::string>())
            texts.push_back(*text);
    return texts;
}

} // namespace

void fenceScripts()
{
    struct {
        std::string_view owner, method;
        size_t parameters = 0; // only with so many; the others load into memory
    } all[] = {
        {"ABServerInfo", "ReadFile"},
        {"DeviceInfo", "IntParseByFile"},
        {"DownFullData.VersionInfo", "LoadByFile"},
        {"TQ.App", "_c"}, // there is one
        {"TQ.FtpUpload", "_c"},
        {"TQ.FtpUpload", "Upload"},
        {"TQ.UI.DebugPage", "ReloadConfig"},
        {"TQ.UI.DebugPage", "UploadFtpServer"},
        {"Tovu.CheckUpdateByPC", "MoveFile"},
        {"Tovu.DirectoryPackRead", "_c"},
        {"Tovu.FileCache", "FileDelete"},
        {"Tovu.FileCache", "FindList"},
        {"Tovu.FileCache", "Init"},
        {"Tovu.FileList", "Init"},
        {"Tovu.FileList", "Record"},
        {"Tovu.FileList", "Save"},
        {"Tovu.HttpFactory", "Down", 3},
        {"Tovu.MicroendPack", "CreateHttpDown"},
        {"Tovu.PackReadFactory", "CreateExterDirPackRead"},
        {"Tovu.PatchVersionCheck.Data", "Md5Check"},
        {"Tovu.ResourcesPack", "InitExterPath"},
        {"Tovu.ResumableHttpDown", "Begin"},
        {"Tovu.ResumableHttpDown", "DeleteTempSize"},
        {"Tovu.ResumableHttpDown", "Down", 3},
        {"Tovu.ResumableHttpDown", "ReadTempSize"},
        {"Tovu.ResumableHttpDown", "WriteTempSize"},
        {"Tovu.WebRequestDown", "Begin"},
        {"Tovu.WebRequestDown", "Down", 3},
    };
    for (auto& one : all)
        members::close(one.owner, one.method, one.parameters);
    for (auto hook :
         {"onAfterLoad", "onCreated", "onEnabled", "onStart", "onDisabled", "onDestroyed"})
        members::close("", hook);
}

bool isClosedToScripts(const hotfix::Slot& slot)
{
    return members::isClosed(slot.owner(), slot.method());
}

GivenPaths::GivenPaths(const hotfix::Slot& slot, std::span<const Any> args)
{
    given.push_back({&slot, textsIn(args)});
}

GivenPaths::~GivenPaths()
{
    given.pop_back();
}

void GivenPaths::check(const hotfix::Slot& slot, std::span<const Any> args)
{
    auto running =
        std::find_if(given.rbegin(), given.rend(), [&](auto& one) { return one.slot == &slot; });
    for (auto& text : textsIn(args)) {
        bool isAddress = text.find("://") != text.npos;
        if (!isAddress && (running == given.rend() || !std::ranges::count(running->texts, text)))
            throw BadValue(filled("{0}.{1} takes a path, which scripts can't choose", slot.owner(),
                                  slot.method().name));
    }
}

} // namespace qel
