/*
 * Uploads files and makes folders through FtpUpload against a test server, then compares what the
 * server received, what was logged and what stayed on disk. A second test feeds PathPart, which
 * turns a free text into one segment of the URL.
 */
#include "foundation/ftp_upload.h"
#include "foundation/log/logger.h"
#include "log_guard.h"
#include "standin/ftp_server.h"
#include "temp_folder.h"

#include <gtest/gtest.h>

using TQ::FtpUpload;

TEST(FtpUpload, AnswersWhetherTheFileIsStored)
{
    StandIn::FtpServer server;
    TempFolder folder;
    files::write(folder / "a.log", std::string_view("lines"));

    FtpUpload place(server.url("logs/"), "me", "secret");
    EXPECT_FALSE(place.DirectoryIsExist());
    place.MakeDir();
    place.MakeDir();
    EXPECT_EQ(std::ranges::count(server.commands(), "MKD logs"), 1);
    EXPECT_EQ(place.GetFileList()->size(), 0u);

    FtpUpload file(server.url("logs/" + FtpUpload::PathPart("a b/c") + ".log"), "me", "secret");
    EXPECT_TRUE(file.Upload(folder / "a.log"));
    // PathPart makes "a%20b_c": the slash is replaced for good, while the escaped space reaches
    // the server as a space.
    EXPECT_EQ(server.files()["logs/a b_c.log"], "lines");
    expectError("does not exists fileName:");
    EXPECT_FALSE(file.Upload(folder / "none"));

    static std::string log;
    Logger::heard = [](Logger::Level, const std::string& text) { log += text; };
    server.failNextUpload("452 disk full");
    EXPECT_FALSE(file.Upload(folder / "a.log"));
    EXPECT_NE(log.find("452"), log.npos);
    // The password is among the constructor's arguments and must stay out of the failure's
    // message.
    EXPECT_EQ(log.find("secret"), log.npos) << log;
    EXPECT_EQ(files::list(folder.path), std::vector<std::string>{"a.log"});
}

TEST(FtpUpload, NamesFromOutsideLeadIntoNoOtherFolder)
{
    struct {
        std::string_view name;
        const char* part;
    } cases[] = {
        {"Pixel 7_a-b.c~", "Pixel%207_a-b.c~"},
        {"../../etc", ".._.._etc"},
        {"..", "_"},
        {".", "_"},
        {"", "_"},
        {"a\\b\r\nDELE", "a_b__DELE"},
        {"中#%", "%E4%B8%AD%23%25"},
    };
    for (auto& [name, part] : cases)
        EXPECT_EQ(FtpUpload::PathPart(name), part);
}
