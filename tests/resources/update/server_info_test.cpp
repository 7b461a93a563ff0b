/*
 * Checks how the client's settings are read: a first line that is skipped, a number for the
 * default language, then one name=value for each line, where a value may hold a text for each
 * language. One table goes through the good and the rejected files; other tests look at the
 * shipped texts, at the choice between the saved and the shipped copy, and at the program's own
 * version file. The settings and the program's data are singletons, so the order of loading and
 * resetting matters.
 */
#include "log_guard.h"
#include "resources/client_folders.h"
#include "resources/update/ab_server_info.h"
#include "test_files.h"

using ServerInfoTest = ClientFolders;

// Five fields of different kinds are enough for the table. A file with only its head gives the
// defaults: 0|||True|False.
static std::string lines(const ABServerInfo& info)
{
    return filled("{0}|{1}|{2}|{3}|{4}", info.agent, info.key, info.errorBtn, info.isMicroend,
                  info.skipUpdate);
}

TEST_F(ServerInfoTest, ReadsASettingsFile)
{
    constexpr int english = 10, unknown = 42;
    struct {
        const char* what;
        std::string text;
        int language;
        // A value is split at its first equals sign only, and a written \n becomes a line break. A
        // text is looked for in the player's language, then in the default one, else it is empty.
        // Of two texts in the player's language the first counts, of two in the default one the
        // last.
        std::string read;
    } cases[] = {
        {"only the head", "x\n40", english, "0|||True|False"},
        {"values",
         "\xEF\xBB\xBF"
         "// x\r\n40\r\nagent= 12\r\nkey=a=b\r\nerrorBtn=a\\nb\r\nisMicroend=00\r\nskipUpdate=yes",
         english, "12|a=b|a\nb|False|True"},
        {"the language", "\n40\nerrorBtn=[40:重试][10:Retry[!]]", english,
         "0||Retry[!]|True|False"},
        {"the default one", "\n10\nerrorBtn=[40:重试] [10:Retry]", unknown, "0||Retry|True|False"},
        {"neither", "\n99\nerrorBtn=[40:重试][10:Retry]", 22, "0|||True|False"},
        {"the first of the language", "\n99\nkey=[10:a][10:b]", english, "0|a||True|False"},
        {"the last of the default", "\n10\nkey=[10:a][10:b]", 22, "0|b||True|False"},
        {"an empty flag", "\n40\nskipUpdate=", english, "rejected"},
        {"no number", "\n40\nagent=12a", english, "rejected"},
        {"a bad code", "\n40\nkey=[x:a]", english, "rejected"},
        {"a login page", "<html><body>Welcome! Please sign in.</body></html>", english, "rejected"},
        {"nothing", "", english, "rejected"},
    };
    expectError("key:Key not find Field!");
    expectError("no value not contain '='!");
    expectError("text:[a] 多语言格式配置出错!");
    allowError("text:");
    allowError("line:");
    allowError("FormatError");
    for (auto& [what, text, language, read] : cases) {
        auto info = ABServerInfo::Parse(bytesOf(text), language);
        EXPECT_EQ(info ? lines(*info) : "rejected", read) << what;
    }
    // A name in the wrong case, a line without a value and an empty line cost only themselves. A
    // text in a broken language format is kept as it stands.
    auto info = ABServerInfo::Parse(bytesOf("\n40\nKey=x\nno value\n\nkey=[a]"), english);
    EXPECT_EQ(info->key, "[a]");
}

/// Operators begin with these: without a text, a window has an empty button.
TEST_F(ServerInfoTest, TheContentHasAllTextsOfTheStartInBothLanguages)
{
    std::string file = *files::readText(testFile("../content/ABServerInfo.txt").string());
    auto chinese = ABServerInfo::Parse(bytesOf(file), 40);
    auto english = ABServerInfo::Parse(bytesOf(file), 10);
    int count = 0;
    // The fields are found by the ends of their names through reflection, so a new text is checked
    // without a change here.
    for (auto& field : typeOf<ABServerInfo>().fields) {
        std::string name(field.name);
        if (!name.ends_with("Title") && !name.ends_with("Content") && !name.ends_with("Btn"))
            continue;
        ++count;
        std::string texts[] = {field.get(&*chinese).text(), field.get(&*english).text()};
        // Two equal texts would mean that one of them was not translated.
        EXPECT_TRUE(!texts[0].empty() && !texts[1].empty() && texts[0] != texts[1]) << name;
    }
    // Without the count, the loop would also pass if it found no field at all.
    EXPECT_EQ(count, 16);
}

TEST_F(ServerInfoTest, TheSavedCopyCountsIfItCanBeRead)
{
    install("ABServerInfo.txt", "\n40\nkey=shipped");
    files::write(ABServerInfo::save_file(), "\n40\nkey=saved");
    ABServerInfo::LoadDefault(40);
    EXPECT_EQ(ABServerInfo::current().key, "saved");

    // The log may show the name but not the value, since a broken file can still hold a secret.
    // The shipped copy is used instead.
    expectError("text:key=***\n");
    expectError("no number");
    files::write(ABServerInfo::save_file(), "key=secret\n<html>");
    ABServerInfo::LoadDefault(40);
    EXPECT_EQ(ABServerInfo::current().key, "shipped");
}

TEST_F(ServerInfoTest, AProgramThatDoesNotTellItsVersionIsAnEditors)
{
    using Tovu::ProgramConfig;
    expectError("program_config has no version: official");
    for (const char* text : {"", "official\n1.2.3"}) {
        if (*text)
            install("program_config", text);
        // The instance is kept once it is read, so each round drops it to have the file read
        // again.
        ProgramConfig::instance = nullptr;
        auto& program = ProgramConfig::Default();
        EXPECT_EQ(toText(program.version) + program.packType, "10.0.0editor");
    }
    install("program_config", "\xEF\xBB\xBF"
                              "1.2.3\nofficial");
    ProgramConfig::instance = nullptr;
    EXPECT_EQ(toText(ProgramConfig::Default().version), "1.2.3") << "behind a byte-order mark";
}
