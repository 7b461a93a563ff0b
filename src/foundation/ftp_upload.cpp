/*
 * Lists, creates and fills one place on an FTP server, opening a new FtpPlace for each operation.
 * Upload checks the local file and then lets store send it, through a temporary copy if the file
 * itself cannot be read. Failures end here as an empty result, false or a log entry.
 */
#include "foundation/ftp_upload.h"

#include "engine/files/files.h"
#include "engine/platform/ftp.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {
namespace {

struct TemporaryCopy {
    std::string path;
    ~TemporaryCopy()
    {
        // An exception that left a destructor would end the program, so a failed removal is only
        // logged.
        Log::Guard([this] { files::remove(path); });
    }
};

bool staysInAddresses(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
           c == '.' || c == '_' || c == '~';
}

} // namespace

FtpUpload::FtpUpload(std::string ftpServerIP, std::string ftpUserId, std::string ftpPassword)
    : ftpServerIP(std::move(ftpServerIP)), ftpUserId(std::move(ftpUserId)),
      ftpPassword(std::move(ftpPassword))
{
    // The parameter of the same name has been moved from, hence this->. One slash goes:
    // "host/logs/" becomes "host/logs".
    if (this->ftpServerIP.ends_with('/'))
        this->ftpServerIP.pop_back();
    HOTFIX_CTOR(this->ftpServerIP, this->ftpUserId, this->ftpPassword);
}

std::optional<std::vector<std::string>> FtpUpload::GetFileList()
{
    HOTFIX(GetFileList);
    try {
        return FtpPlace{ftpServerIP, ftpUserId, ftpPassword}.list();
    } catch (const FtpError&) {
        return {};
    }
}

bool FtpUpload::DirectoryIsExist()
{
    HOTFIX(DirectoryIsExist);
    // Listing is the only test: an FtpError there counts as no folder.
    return GetFileList().has_value();
}

void FtpUpload::MakeDir()
{
    HOTFIX(MakeDir);
    if (!DirectoryIsExist())
        Log::Guard([&] { FtpPlace{ftpServerIP, ftpUserId, ftpPassword}.makeFolder(); });
}

bool FtpUpload::Upload(const std::string& path)
{
    HOTFIX(Upload, path);
    if (!files::isFile(path)) {
        Log::Error("does not exists fileName:{0}", path);
        return false;
    }
    return Log::Guard([&] { store(path); });
}

void FtpUpload::store(const std::string& path)
{
    HOTFIX(store, path);
    FtpPlace place{ftpServerIP, ftpUserId, ftpPassword};
    try {
        place.store(path);
    } catch (const std::system_error&) { // a writer keeps others out
        // The guard exists before the copying starts, so a half-made copy is removed as well.
        TemporaryCopy copy{GetCopyFile(path)};
        files::copy(path, copy.path);
        place.store(copy.path);
    }
}

std::string FtpUpload::GetCopyFile(const std::string& path)
{
    HOTFIX_STATIC(GetCopyFile, path);
    std::filesystem::path copy = path;
    // The name changes at least once, so it never equals the source: "a.txt" gives "a__copy__.txt"
    // and, if that is taken, "a__copy____copy__.txt".
    do
        copy.replace_filename(copy.stem().string() + "__copy__" + copy.extension().string());
    while (files::isFile(copy.string()));
    return copy.string();
}

std::string FtpUpload::PathPart(std::string_view name)
{
    HOTFIX_STATIC(PathPart, name);
    if (name.empty() || name == "." || name == "..")
        return "_";
    std::string part;
    for (char c : name) {
        // Where char is signed, bytes above 0x7F are negative and would pass for control
        // characters without the first test. They are escaped below instead: a space becomes
        // "%20", the byte 0xE9 "%E9".
        if ((c >= 0 && c < ' ') || c == 0x7F || c == '/' || c == '\\')
            part += '_';
        else if (staysInAddresses(c))
            part += c;
        else
            part += filled("%{0:X2}", uint8_t(c));
    }
    return part;
}

} // namespace TQ
