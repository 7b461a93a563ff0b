// The part of StartInit that fetches the operators' settings.
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/build_settings.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "foundation/time/frame_timer.h"
#include "resources/packs/package.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/http_down.h"
#include "resources/update/start_init.h"

namespace Tovu {

constexpr const char* locator = "LoginURL.txt";
constexpr int tries = 3;
constexpr int32_t noLanguage = -1; // so that the texts of all are looked at

/// From the file that names it, which a tester may put into the client's own folder.
std::string StartInit::serverInfoUrl()
{
    auto text = ABServerInfo::ReadFile(ResourcesPath::LocalBasePath() + locator);
    if (!text && StreamingAssetLoad::IsExistFile(locator))
        text = StreamingAssetLoad::GetFileBytes(locator);
    std::string content = text ? ABServerInfo::ReadText(*text) : "";
    std::string url(trimmed(content)); // editors end a file with a line break
    if (!text)
        Log::Error("Find LoginURL.txt error!");
    else if (url.empty())
        Log::Error("LoginURL is null!");
    return url.empty() ? buildSettings.serverInfo : url;
}

void StartInit::LoadOrDowningABServerInfo(std::function<void()> onEnd)
{
    HOTFIX(LoadOrDowningABServerInfo, onEnd);
    std::string url = serverInfoUrl();
    if (!url.empty() && url != "NO")
        return downloadServerInfo(url, std::move(onEnd), 0);
    Log::Warning(url.empty() ? "string.IsNullOrEmpty LoginURL is null!" : "loginURL == NO");
    onEnd();
}

/// What is no settings file, such as the login page of a foreign network, is a failure too.
void StartInit::downloadServerInfo(const std::string& url, std::function<void()> onEnd,
                                   int failures)
{
    DownFile(url, [self = Ref(this), url, onEnd, failures](Ptr<const Bytes> bytes) {
        if (bytes && ABServerInfo::Parse(*bytes, noLanguage)) {
            bool isSaved = Log::Guard([&] { files::write(ABServerInfo::save_file(), *bytes); });
            self->unsavedInfo = isSaved ? Bytes() : *bytes;
            return onEnd();
        }
        if (failures + 1 < tries)
            return self->downloadServerInfo(url, onEnd, failures + 1);
        self->showError(ABServerInfo::current().errorContent,
                        [self, url, onEnd] { self->downloadServerInfo(url, onEnd, 0); });
    });
}

void StartInit::DownFile(const std::string& url, std::function<void(Ptr<const Bytes>)> onEnd)
{
    HOTFIX_STATIC(DownFile, url, onEnd);
    auto down = HttpFactory::Down(url, 5);
    XTools::TimerMgrObj::Instance()->AddLateUpdate([down, onEnd] {
        if (!down->isDone())
            return true;
        onEnd(down->error.empty() ? &down->bytes : nullptr);
        return false;
    });
}

} // namespace Tovu
