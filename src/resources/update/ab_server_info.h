#pragma once
#include "engine/files/bytes.h"
#include "engine/reflection/reflect.h"

#include <memory>
#include <optional>
#include <string>

/// What the operators publish for a build: addresses, switches, and the texts of the start-up.
///
/// The file holds a line that nobody reads, the default language, and lines such as
/// "errorBtn=[40:重试][10:Retry]". What it does not name is empty, not built in.
class ABServerInfo {
public:
    std::string program_url, resources_url, patch_url;
    std::string update_dll_url, update_dll_md5;
    bool skipUpdate = false, isReview = false, isMicroend = true;
    std::string microend_url, complete_data_url;
    int32_t agent = 0;
    std::string version, key, loginURL, chargeURL;
    bool showProgress = false;
    std::string updataContent;
    std::string mobileDataContent, mobileDataBtn;
    std::string mobileDataDowningContent; // {0} of {1}, {2} a second
    std::string programTitle, programContent, programBtn;
    std::string mobileTitle, mobileContent, mobileBtn; // {0} in all
    std::string errorTitle, errorContent, errorBtn;
    int32_t replaceSystemLanguage = 0;
    std::string resContent;    // {0} of {1}, {2} a second
    std::string instalContent; // patch {0} of {1}
    std::string enterContent;  // {0} percent
    REFLECT(ABServerInfo, program_url, resources_url, patch_url, update_dll_url, update_dll_md5,
            skipUpdate, isReview, isMicroend, microend_url, complete_data_url, agent, version, key,
            loginURL, chargeURL, showProgress, updataContent, mobileDataContent, mobileDataBtn,
            mobileDataDowningContent, programTitle, programContent, programBtn, mobileTitle,
            mobileContent, mobileBtn, errorTitle, errorContent, errorBtn, replaceSystemLanguage,
            resContent, instalContent, enterContent, current, save_file, instance)

    /// The settings in force: the built-in ones until a file is read.
    static ABServerInfo& current();
    /// Where the last download is kept.
    static std::string save_file();

    /// Reads the kept copy, or else the package's.
    static void LoadDefault(int32_t language);
    /// False, with nothing changed, for what cannot be read.
    static bool Init(ByteView bytes, int32_t language);
    /// The same without taking them over. None, with an error in the log, for what cannot be read.
    static std::optional<ABServerInfo> Parse(ByteView bytes, int32_t language);

    /// None if it is not there, or, with the failure in the log, if it can't be read.
    static std::optional<Bytes> ReadFile(const std::string& path);
    static std::string ReadText(ByteView bytes);
    /// Applies one line; throws FormatError for a bad value.
    static void ParserLine(const std::string& line, ABServerInfo& info, int32_t language,
                           int32_t defaultLanguage);
    /// Of "[40:中文][10:English]" the part for the language, or else for the default one.
    static std::string ReadTextByLang(const std::string& text, int32_t language,
                                      int32_t defaultLanguage);

    static inline std::unique_ptr<ABServerInfo> instance; // none before `current` was asked

private:
    static ABServerInfo builtIn();
};
