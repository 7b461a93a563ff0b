#pragma once
#include "engine/reflection/reflect.h"

#include <optional>
#include <string>
#include <vector>

namespace TQ {

/// One folder or file on an FTP server, with what it takes to put something there. Every operation
/// blocks until the server has answered; failures are logged.
class FtpUpload {
public:
    FtpUpload(std::string ftpServerIP, std::string ftpUserId, std::string ftpPassword);

    /// The names in the folder; none if it cannot be listed.
    std::optional<std::vector<std::string>> GetFileList();
    bool DirectoryIsExist();
    /// Creates the folder unless it exists.
    void MakeDir();
    /// Answers whether the server has stored the file, as long as it was at the start.
    bool Upload(const std::string& path);

    /// A name from outside as one part of an address: it leads into no other folder.
    static std::string PathPart(std::string_view name);

private:
    void store(const std::string& path);
    static std::string GetCopyFile(const std::string& path);

    std::string ftpServerIP, ftpUserId, ftpPassword;

public:
    REFLECT(FtpUpload, GetFileList, DirectoryIsExist, MakeDir, Upload, PathPart)
};

} // namespace TQ
