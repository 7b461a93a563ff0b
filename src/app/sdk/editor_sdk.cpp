/*
 * Plays the publisher's part on a desktop, without any platform calls. Init succeeds at once, and
 * the server list is read from the packs. The account is a small file in the write path: SaveFile
 * replaces it, Logout removes it, and LoadFile reads it back or falls back on the id of the
 * device.
 */
#include "app/sdk/editor_sdk.h"

#include "engine/files/files.h"
#include "engine/platform/device.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "foundation/time/frame_timer.h"
#include "resources/packs/kept_packs.h"
#include "resources/packs/text_load.h"

using TQ::LoginServerInfo;

std::string EditorSDK::AccountFile()
{
    return ResourcesPath::WritePath() + "unite_account";
}

void EditorSDK::Init(Done sdkInitEnd)
{
    HOTFIX(Init, sdkInitEnd);
    showloginState = 0;
    if (sdkInitEnd)
        sdkInitEnd(true);
}

void EditorSDK::RequestLoginServer(OnServer onend)
{
    HOTFIX(RequestLoginServer, onend);
    auto info = std::make_shared<LoginServerInfo>();
    bool isRead = Log::Guard([&] {
        info->servers =
            fromJson<decltype(info->servers)>(TQ::TextLoad::GetString("ServerList.json"));
    });
    // A list that can't be read becomes an empty one, and onend is still handed on below, so the
    // caller gets its answer either way.
    if (!isRead) {
        info->servers.clear();
        LogError("ServerList.json can't be read");
        Tovu::KeptPacks::Suspect();
    }
    XTools::TimerMgrObj::Instance()->AddLateUpdate(std::move(onend), info);
}

void EditorSDK::Logout(std::function<void()> func)
{
    HOTFIX(Logout, func);
    files::remove(AccountFile());
    // Guarded so that a callback that throws does not keep OnSdkLogout from running.
    if (func)
        Log::Guard(func);
    OnSdkLogout();
}

void EditorSDK::ShareGameOnFacebookWithURL(const std::string& url, const std::string& title,
                                           const std::string& imgurl, const std::string& desc,
                                           Done onend)
{
    HOTFIX(ShareGameOnFacebookWithURL, url, title, imgurl, desc, onend);
    // The base gets no callback, because onend is called here.
    BaseSDK::ShareGameOnFacebookWithURL(url, title, imgurl, desc, nullptr);
    if (onend)
        onend(true);
}

void EditorSDK::SaveFile(const UserData& user)
{
    HOTFIX(SaveFile, user);
    // Must come before the write: Logout removes the account file and would take the new one with
    // it.
    Logout(nullptr);
    Log::Guard([&] { files::write(AccountFile(), toJson(UserData{.uid = user.uid})); });
}

EditorSDK::UserData EditorSDK::LoadFile() const
{
    HOTFIX(LoadFile);
    UserData user;
    if (auto text = files::readText(AccountFile()))
        Log::Guard([&] { user.uid = fromJson<UserData>(*text).uid; });
    // Covers a missing file, one that can't be parsed and one whose uid is empty.
    if (user.uid.empty())
        user.uid = device::uniqueId();
    return user;
}
