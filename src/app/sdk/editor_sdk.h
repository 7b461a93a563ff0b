#pragma once
#include "app/sdk/base_sdk.h"

/// The desktop, which has no publisher: anybody may sign in, and the packs name the servers.
class EditorSDK final : public BaseSDK {
public:
    /// An account of this device, as its file keeps it. Only its id is ever set.
    struct UserData {
        std::string token, uid, channel_code;
        REFLECT(UserData, token, uid, channel_code)
    };

    void Init(Done sdkInitEnd) override;
    void RequestLoginServer(OnServer onend) override;
    void Logout(std::function<void()> func) override;
    void ShareGameOnFacebookWithURL(const std::string& url, const std::string& title,
                                    const std::string& imgurl, const std::string& desc,
                                    Done onend) override;

    /// Signs the present account out.
    void SaveFile(const UserData& user);
    /// Without a file that can be read: the device's own.
    UserData LoadFile() const;

    REFLECT_DERIVED(EditorSDK, BaseSDK, SaveFile, LoadFile)

private:
    static std::string AccountFile();
};
