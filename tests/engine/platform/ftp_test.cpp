/*
 * Stores files, lists and makes folders on a local FTP server, then looks at the files, folders
 * and commands the server has seen. Refusals by the server and unfit addresses end in FtpError, a
 * missing local file in std::system_error.
 */
#include "standin/ftp_server.h"
#include "temp_folder.h"

#include "engine/platform/ftp.h"

#include <gtest/gtest.h>

TEST(Ftp, StoresListsAndMakesFolders)
{
    StandIn::FtpServer server;
    TempFolder temp;
    std::string log(300'000, 'x');
    files::write(temp / "log", log);

    EXPECT_THROW(FtpPlace{server.url("logs")}.list(), FtpError);
    FtpPlace{server.url("logs/")}.makeFolder();
    // %20 and the three bytes of 中 are decoded before the server gets the name.
    FtpPlace{server.url("logs/X%20%E4%B8%AD")}.makeFolder();
    EXPECT_TRUE(server.folders().contains("logs/X 中"));
    EXPECT_THROW(FtpPlace{server.url("logs")}.makeFolder(), FtpError);
    EXPECT_TRUE(FtpPlace{server.url("logs")}.list().empty());

    FtpPlace{server.url("logs/X%20%E4%B8%AD/a.log")}.store(temp / "log");
    FtpPlace{server.url("logs/X%20%E4%B8%AD/b%23.log"), "me", "secret"}.store(temp / "log");
    EXPECT_TRUE(server.files()["logs/X 中/a.log"] == log);
    EXPECT_EQ(FtpPlace{server.url("logs/X%20%E4%B8%AD")}.list(),
              (std::vector<std::string>{"a.log", "b#.log"}));
}

TEST(Ftp, AFailureOfTheLastReplyIsAFailure)
{
    StandIn::FtpServer server;
    TempFolder temp;
    files::write(temp / "log", "x");
    // The failure comes with the reply that ends the upload, so store has to wait for that reply.
    server.failNextUpload("452 disk full");
    EXPECT_THROW(FtpPlace{server.url("a.log")}.store(temp / "log"), FtpError);
    EXPECT_TRUE(server.files().empty());
    EXPECT_THROW(FtpPlace{server.url("a.log")}.store(temp / "none"), std::system_error);
}

TEST(Ftp, RefusesAddressesThatWouldSmuggleCommands)
{
    StandIn::FtpServer server;
    // %0D%0A is a line break, which would end one command and begin another. Such an address is
    // refused before a command is sent.
    for (auto path : {"a%0D%0ADELE%20b", "", "/"})
        EXPECT_THROW(FtpPlace{server.url(path)}.makeFolder(), FtpError) << path;
    EXPECT_THROW(FtpPlace{"http://127.0.0.1/a"}.list(), FtpError);
    EXPECT_EQ(server.folders().size(), 1u);
    EXPECT_TRUE(server.commands().empty());
}
