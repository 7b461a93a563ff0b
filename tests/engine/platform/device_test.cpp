/*
 * Checks what the engine learns from its platform and hands to it: preferences, the description of
 * the device, folders, the bridge and other processes. Preferences and the description depend on
 * the current folders, so tests switch folders to imitate a restart, another installation or
 * another device. The bridge tests install a RecordingBridge, which keeps calls and pages for
 * comparison. Errors that should be logged are announced with expectError before the call that
 * causes them.
 */
#include "log_guard.h"
#include "recording_bridge.h"
#include "test_engine.h"

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/preferences.h"
#include "engine/platform/device.h"
#include "engine/platform/process.h"
#include "engine/scene/scene.h"

#include <gtest/gtest.h>

TEST(Preferences, SurviveARestart)
{
    TestEngine engine;
    EXPECT_FALSE(preferences::has("a"));
    EXPECT_EQ(preferences::get("a", "none"), "none");
    // A quote, a line break and letters outside ASCII have to survive the file. The empty value of
    // b still counts as set.
    preferences::set("a", "中\"\n");
    preferences::set("b", "");
    // Kept because the next TestEngine brings its own folders; setting these again leads back to
    // the first installation.
    Folders first = folders();
    {
        TestEngine other;
        EXPECT_FALSE(preferences::has("a")) << "another installation";
    }
    setFolders(first);
    EXPECT_EQ(preferences::get("a"), "中\"\n");
    EXPECT_TRUE(preferences::has("b"));
}

TEST(Preferences, ADamagedFileCountsAsNone)
{
    TestEngine engine;
    // The JSON breaks off. That is logged, the file counts as empty, and a later set still works.
    files::write(folders().persistent + "/preferences.json", "{\"a\":");
    expectError("BadJson");
    EXPECT_FALSE(preferences::has("a"));
    preferences::set("a", "1");
    EXPECT_EQ(preferences::get("a"), "1");
}

TEST(Device, KnowsTheMachineAndImitatesOthers)
{
    TestEngine engine;
    EXPECT_EQ(device::platform(), device::Platform::Desktop);
    EXPECT_GT(device::memorySize(), 100);
    const std::string id = device::uniqueId();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_FALSE(device::operatingSystem().empty());
    EXPECT_TRUE(device::cutouts().empty());

    Folders first = folders();
    TestEngine phone;
    // The id belongs to the folders and not to the machine: going back to the first ones brings
    // the old id back.
    EXPECT_NE(device::uniqueId(), id) << "another installation on the same machine";
    setFolders(first);
    EXPECT_EQ(device::uniqueId(), id);
    setFolders(Folders::under(phone.folder));
    // What device.json names replaces the values of this machine. A static value is found under
    // class, dot and field. Those not listed don't follow the other entries, so MODEL stays PC
    // though the model is X 1.
    files::write(folders().persistent + "/device.json",
                 R"({"platform": "Android", "language": 22, "network": 1, "model": "X 1",
                     "processorFrequency": 2800, "hostAddresses": ["10.0.0.1", "192.168.1.23"],
                     "cutouts": [{"x": 0, "y": 0, "width": 300, "height": 80}],
                     "statics": {"android.os.Build$VERSION.SDK_INT": 21}})");
    EXPECT_EQ(device::platform(), device::Platform::Android);
    EXPECT_EQ(device::language(), device::Japanese);
    EXPECT_EQ(device::network(), device::Network::Carrier);
    EXPECT_EQ(device::model(), "X 1");
    EXPECT_EQ(device::processorFrequency(), 2800);
    EXPECT_EQ(device::hostAddresses().back(), "192.168.1.23");
    ASSERT_EQ(device::cutouts().size(), 1u);
    EXPECT_EQ(device::cutouts()[0].width, 300);
    auto& bridge = PlatformBridge::current();
    EXPECT_EQ(bridge.staticValue("android.os.Build$VERSION", "SDK_INT").to<int>(), 21);
    EXPECT_EQ(bridge.staticValue("android.os.Build", "MODEL"), Any("PC"));
    EXPECT_TRUE(bridge.staticValue("android.os.Build", "SERIAL").isNone());
}

TEST(Folders, LieInTheUsersOwnAndAreHisAlone)
{
    const std::string home = getenv("HOME") ? getenv("HOME") : "";
    unsetenv("HOME");
    Folders own = Folders::ofThisProgram();
    // HOME is put back before the first expectation, as the variable belongs to the whole process.
    setenv("HOME", home.c_str(), 1);
    EXPECT_FALSE(own.persistent.starts_with("/tmp")) << own.persistent;
    TestEngine engine;
    folders().makePrivate();
    for (auto& folder : {folders().persistent, folders().temporaryCache})
        EXPECT_EQ(std::filesystem::status(folder).permissions(), std::filesystem::perms::owner_all);
}

TEST(Device, TakesTheLanguageOfItsUser)
{
    TestEngine engine;
    struct {
        const char* name;
        int32_t language;
    } cases[] = {{"zh_CN.UTF-8", 40}, {"zh_TW.UTF-8", 41}, {"en_GB", 10}, {"ja_JP.UTF-8", 22},
                 {"ko_KR", 23},       {"de_DE", 42},       {"C", 42}};
    // LC_ALL outranks the other locale variables. The region decides between 40 and 41 for
    // Chinese, and German gives 42 just as C does.
    for (auto& [name, language] : cases) {
        setenv("LC_ALL", name, 1);
        EXPECT_EQ(device::language(), language) << name;
    }
    unsetenv("LC_ALL");
}

namespace {

// REFLECT_DERIVED makes RecMsg_login callable by its name, which is how a message finds it. The
// semicolons show how often it was called.
struct Listener : Component {
    void RecMsg_login(std::string code) { heard += code + ";"; }
    std::string heard;
    REFLECT_DERIVED(Listener, Component, heard, RecMsg_login)
};

} // namespace

TEST(PlatformBridge, CarriesCallsOutAndMessagesIn)
{
    TestEngine engine;
    auto& bridge = RecordingBridge::install();
    PlatformBridge::current().call("pay", std::array<Any, 2>{"17", 3});
    EXPECT_EQ(bridge.calls, std::vector<std::string>{"pay 17 3"});
    EXPECT_TRUE(bridge.arguments[1].get<int32_t>());

    auto& listener = SceneObject::create("SDKMsgListener").add<Listener>();
    // A message may come from another thread. It waits until frames run, and one for an unknown
    // method or object is dropped without disturbing the others.
    std::thread([] { PlatformBridge::receive("SDKMsgListener", "RecMsg_login", "code"); }).join();
    PlatformBridge::receive("SDKMsgListener", "unknown", "x");
    PlatformBridge::receive("Nobody", "RecMsg_login", "x");
    EXPECT_EQ(listener.heard, "");
    engine.frames(2);
    EXPECT_EQ(listener.heard, "code;");
}

TEST(PlatformBridge, OpensPagesAndStartsNoProgram)
{
    TestEngine engine;
    auto& bridge = RecordingBridge::install();
    for (std::string page :
         {"https://game/?a=b c", "http://game", "market://details?id=game", "itms://game",
          "itms-apps://game", "itms-appss://game", "HTTPS://页"}) {
        // Blanks and line ends around the address are dropped, while a blank inside stays.
        PlatformBridge::current().openUrl(" " + page + "\r\n");
        EXPECT_EQ(bridge.opened.back(), page);
    }
    bridge.opened.clear();
    for (auto other : {"", "https", "https:/game", "/usr/bin/game", "file:///usr/bin/game",
                       "httpsx://game", "steam://run/1", "https://game\nfile:///usr/bin/game"}) {
        // The whole address counts and not just its start: the last one begins like a page but
        // goes on after a line break.
        expectError(filled("url:{0} is no page", other));
        PlatformBridge::current().openUrl(other);
        EXPECT_TRUE(bridge.opened.empty()) << other;
    }
}

TEST(Process, PassesArgumentsWithoutAShell)
{
    TestEngine engine;
    std::string folder = engine.folder;
    std::string tricky = "a b; echo \"$HOME\" > c";
    // The second "sh" becomes $0 and tricky arrives as $1 in one piece, so its quotes, semicolon
    // and $HOME have no meaning to the shell.
    EXPECT_EQ(process::run("sh", {"-c", "printf %s \"$1\" > out; exit 7", "sh", tricky}, folder),
              7);
    EXPECT_EQ(files::readText(folder + "/out"), tricky);
    // An end by a signal gives 128 plus its number, here 128 + 9.
    EXPECT_EQ(process::run("sh", {"-c", "kill -9 $$"}), 137);
    EXPECT_THROW(process::run(folder + "/none"), std::system_error);
    EXPECT_THROW(process::run("sh", {}, folder + "/none"), std::system_error);
    process::start("sh", {"-c", "echo > started"}, folder);
    // start doesn't wait for the process, so the test has to wait for the file.
    EXPECT_TRUE(engine.until([&] { return files::isFile(folder + "/started"); }));
}
