#pragma once
#include <stdexcept>
#include <string>
#include <vector>

/// The message never holds the password.
class FtpError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// A place on an FTP server. Each operation connects, blocks until the server's last reply and
/// throws FtpError if it failed.
struct FtpPlace {
    std::string url; // "ftp://host/folder/file", every part percent-encoded
    std::string user = "Anonymous";
    std::string password;

    std::vector<std::string> list() const; // the names in the folder
    void makeFolder() const;               // those above it must exist
    void store(const std::string& file) const;
};
