#include "engine/files/digest.h"
#include "log_guard.h"
#include "resources/client_folders.h"
#include "resources/packs/kept_packs.h"
#include "resources/update/ab_server_info.h"
#include "resources/update/file_list.h"
#include "resources/update/version_update.h"

#include <csignal>
#include <sys/resource.h>

using namespace Tovu;
using StandIn::Fault;
using Step = VersionUpdate::Step;

namespace {

struct VersionUpdateTest : ClientFolders {
    VersionUpdateTest()
    {
        install("program_config", "1.2.3\r\nofficial\r\n");
        install("Data.awb", pack("1.0.0", {{"a", "old a"}, {"b", "old b"}}));
        web.serve("/programs", "official\t1.2.3\thttp://page/\n");
        serve("1.0.1", "/1.awb", {{"a", "new a"}, {"c", "new c"}});
        serve("1.0.2", "/2.awb", {{"a", "newer a"}});
        ResourcesPack::InitUnite();
    }

    void serve(const std::string& version, const std::string& path, const Entries& entries)
    {
        std::string bytes = pack(version, entries);
        web.serve(path, bytes);
        rows += filled("{0}\t{1}\t{2}\t{3}\n", version, path, md5(bytesOf(bytes)), bytes.size());
        web.serve("/patches", rows);
    }

    Shared<VersionUpdate> start(bool isOnlyCheckProgram = false)
    {
        return VersionUpdate::Start(web.url("/programs"), web.url("/patches"), web.url(),
                                    ProgramConfig::Default().packType, isOnlyCheckProgram);
    }
    bool goOn(VersionUpdate& update, double limit = 60)
    {
        return engine.until(
            [&] {
                if (update.CurrentStep == Step::DownPatching)
                    update.isContinue = true;
                return update.isDone || update.CurrentStep == Step::ShowProgramUrl;
            },
            limit);
    }
    Shared<VersionUpdate> run(bool isOnlyCheckProgram = false)
    {
        auto update = start(isOnlyCheckProgram);
        EXPECT_TRUE(goOn(*update));
        return update;
    }

    std::string rows;
};

} // namespace

TEST_F(VersionUpdateTest, MergesThePatchesAndFindsNothingNewThen)
{
    auto update = run();
    EXPECT_EQ(update->error, "");
    EXPECT_TRUE(update->isAlterResources);
    EXPECT_EQ(found("a") + found("b") + found("c"), "newer aold bnew c");
    EXPECT_EQ(ResourcesPack::config.version, Version::parse("1.0.2"));
    EXPECT_EQ(persistent(), "patchs.awb patchs.awb.md5");
    EXPECT_FALSE(files::isFolder(folders().temporaryCache + "/UpdateTemp"));

    EXPECT_FALSE(run()->isAlterResources);
    serve("1.0.3", "/3.awb", {{"b", "new b"}});
    EXPECT_EQ(run()->error, "");
    EXPECT_EQ(found("a") + found("b") + found("c"), "newer anew bnew c");
    EXPECT_EQ(web.seen("/1.awb") + web.seen("/2.awb") + web.seen("/3.awb"), "0-0-0-");
}

/// The player has started the game twice at once.
TEST_F(VersionUpdateTest, WaitsWhileAnotherOneInstallsAndTakesItsPatches)
{
    files::createFolder(folders().persistent);
    File other(folders().persistent);
    ASSERT_TRUE(other.tryLock());
    auto update = start();
    EXPECT_FALSE(goOn(*update, 0.5));
    EXPECT_EQ(web.seen("/1.awb"), "") << "both would write it";
    files::write(ResourcesPath::LocalBasePath() + "patchs.awb", pack("1.0.2", {{"a", "theirs"}}));
    other.close();
    EXPECT_TRUE(goOn(*update));
    EXPECT_EQ(update->error, "");
    EXPECT_TRUE(update->isAlterResources);
    EXPECT_EQ(found("a") + found("b"), "theirsold b");
}

TEST_F(VersionUpdateTest, LeavesAnotherOneItsDownloads)
{
    run();
    std::string theirs = folders().temporaryCache + "/UpdateTemp/theirs";
    files::write(theirs, "half");
    File other(folders().persistent);
    ASSERT_TRUE(other.tryLock());
    run();
    EXPECT_TRUE(files::isFile(theirs));
    other.close();
    run();
    EXPECT_FALSE(files::isFile(theirs)) << "of use to nobody";
}

/// Older programs wrote no record, and any may be ended before its last step.
TEST_F(VersionUpdateTest, PatchesAreDamagedOnlyIfTheirRecordSaysSo)
{
    std::string live = ResourcesPath::LocalBasePath() + "patchs.awb", record = live + ".md5";
    run();
    std::string before = *files::readText(live);
    serve("1.0.3", "/3.awb", {{"b", "new b"}});
    run();
    EXPECT_FALSE(KeptPacks::ForgetDamaged());
    files::write(live, before); // the record comes first
    EXPECT_FALSE(KeptPacks::ForgetDamaged());
    for (bool hasRecord : {true, false}) { // ended once more
        if (!hasRecord)
            files::remove(record);
        ResourcesPack::InitUnite();
        run();
        files::write(live, before);
        EXPECT_FALSE(KeptPacks::ForgetDamaged()) << hasRecord;
    }
    files::remove(record);
    EXPECT_FALSE(KeptPacks::ForgetDamaged());
    KeptPacks::OnStarted();
    EXPECT_TRUE(engine.until([&] { return files::isFile(record); }));
    EXPECT_FALSE(KeptPacks::ForgetDamaged());
    files::write(live, std::string(before.size(), 0));
    EXPECT_TRUE(KeptPacks::ForgetDamaged());
    EXPECT_EQ(persistent(), "");

    files::write(record, md5(bytesOf(before)));
    std::filesystem::create_symlink("/proc/self/mem", live); // can't be read at its beginning
    EXPECT_TRUE(KeptPacks::ForgetDamaged());
    EXPECT_EQ(persistent(), "");
}

/// Merged with the next patch they would count as sound for good.
TEST_F(VersionUpdateTest, FetchesDamagedPatchesAnewBeforeOthersJoinThem)
{
    std::string live = ResourcesPath::LocalBasePath() + "patchs.awb", blank(7, 0);
    struct {
        const char* what;
        bool isDamaged, hasRecord;
        std::string version, a, downloads;
    } cases[] = {
        {"sound", false, true, "1.0.3", "newer a", "0-"},
        {"damaged", true, true, "1.0.4", "newer a", "0- 0-"},
        {"nobody knows", true, false, "1.0.5", blank, "0- 0-"},
    };
    run();
    for (auto& [what, isDamaged, hasRecord, version, a, downloads] : cases) {
        std::string bytes = *files::readText(live);
        if (isDamaged)
            files::write(live, bytes.replace(bytes.find("newer a"), 7, blank));
        if (!hasRecord)
            files::remove(live + ".md5");
        ResourcesPack::InitUnite();
        serve(version, "/" + version, {{"b", version}});
        auto update = run();
        EXPECT_EQ(update->error, "") << what;
        EXPECT_EQ(found("a") + found("b") + found("c"), a + version + "new c") << what;
        EXPECT_EQ(web.seen("/1.awb"), downloads) << what;
        EXPECT_EQ(update->currentsize, update->downsize) << what;
    }
    EXPECT_TRUE(KeptPacks::ForgetDamaged(true)); // by a start that fails with them
}

TEST_F(VersionUpdateTest, GoesOnWhereItBrokeOff)
{
    allowError("url:");
    expectError("补丁:1.0.2:");
    web.fault("/2.awb", Fault::BreakAfter, 5);
    auto update = run();
    EXPECT_TRUE(update->error.starts_with("补丁:1.0.2:" + web.url("/2.awb") + " 下载失败! error:"));
    EXPECT_EQ(run()->error, "");
    EXPECT_EQ(found("a"), "newer a");
    EXPECT_EQ(web.seen("/1.awb"), "0-");
    EXPECT_EQ(web.seen("/2.awb"), "0- 5-");
}

TEST_F(VersionUpdateTest, AServerThatIsWrongSaysSoAndChangesNothing)
{
    allowError("版本更新失败:");
    allowError("/patches error!");
    allowError("Status Code: 500");
    std::string good = "official\t1.2.3\tu\n", digest(32, 'a');
    struct {
        std::string programs, patches, error;
    } cases[] = {
        {"other\t1.2.3\tu", rows, "查找不到对应的频道数据!official"},
        {"official\t1.2.3", rows, "补丁列表当中查找程序包失败!channel:official"},
        {good, "<html>\n</html>", "更新失败,请重试!"},
        {good, "1.0.1\t\t" + digest, "补丁:1.0.1 下载路径没有配置!"},
        {good, "1.0.1\t/1.awb\t" + digest,
         "补丁:" + web.url("/1.awb") + " md5效验失败! httpmd5:" + digest +
             " realmd5:" + md5(bytesOf(pack("1.0.1", {{"a", "new a"}, {"c", "new c"}}))) + " "},
        {good, "1.0.1\t/1.awb\t../../a",
         "补丁:" + web.url("/1.awb") + " md5效验失败! httpmd5:../../a realmd5: "},
    };
    for (auto& [programs, patches, error] : cases) {
        web.serve("/programs", programs);
        web.serve("/patches", patches);
        EXPECT_EQ(run()->error, error);
        EXPECT_EQ(found("a"), "old a");
        EXPECT_EQ(persistent(), "");
    }
    web.fault("/programs", Fault::Status, 500);
    EXPECT_TRUE(run()->error.starts_with("下载程序列表失败! error:Request finished"));
}

TEST_F(VersionUpdateTest, ComparesThePrograms)
{
    struct {
        const char *what, *programs;
        Step step;
        bool asksForPatches;
    } cases[] = {
        {"newer", "official\t1.2.4\tu", Step::ShowProgramUrl, false},
        {"older", "official\t1.2\tu", Step::DownPathlisting, false},
        {"the same among others", "official\t9.0\tu\nofficial\t1.2.3\tu\nofficial\t8.0\tu",
         Step::InstallPatching, true},
        {"the last of the channel", "official\t1.0\tu\nofficial\t2.0\tu\n0\t0\tu",
         Step::ShowProgramUrl, false},
        {"that of all channels", "//official\t2.0\tu\nOfficial\t2.0\tu\n0\t0\tu",
         Step::DownPathlisting, true},
    };
    for (auto& [what, programs, step, asksForPatches] : cases) {
        size_t before = web.requests("/patches").size();
        web.serve("/programs", programs);
        auto update = run();
        EXPECT_EQ(update->error, "") << what;
        EXPECT_EQ(update->CurrentStep, step) << what;
        EXPECT_EQ(update->isDone, step != Step::ShowProgramUrl) << what;
        EXPECT_EQ(web.requests("/patches").size() - before, asksForPatches) << what;
    }
    web.serve("/programs", "official\t1.2.3\tu");
    size_t before = web.requests("/patches").size();
    run(true);
    EXPECT_EQ(web.requests("/patches").size(), before);
}

TEST_F(VersionUpdateTest, OnlyChecksWhatThereIs)
{
    allowError("url:");
    using Type = CheckVersion::UpdateType;
    auto check = [this] {
        std::optional<Type> end;
        CheckVersion::CheckUpdate([&](Type type, auto) { end = type; });
        EXPECT_TRUE(engine.until([&] { return end.has_value(); }));
        return *end;
    };
    ABServerInfo::current().program_url = web.url("/programs");
    ABServerInfo::current().resources_url = web.url("/patches");
    EXPECT_EQ(check(), Type::Resources);
    run();
    EXPECT_EQ(check(), Type::Null);
    web.serve("/programs", "official\t1.2.4");
    EXPECT_EQ(check(), Type::Program);
    web.fault("/programs", Fault::Status, 500);
    EXPECT_EQ(check(), Type::Null);
    ABServerInfo::instance = nullptr;
}

/// No file grows beyond the limit: at some length each of the steps fails.
TEST_F(VersionUpdateTest, AFullDiskLosesNothing)
{
    for (auto text : {"write: File too large", "存储空间不足!", "硬盘空间不足"})
        allowError(text);
    signal(SIGXFSZ, SIG_IGN);
    auto limitFiles = [](rlim_t size) {
        rlimit limit{size, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
    };
    EXPECT_EQ(run()->error, "");
    std::string live = ResourcesPath::LocalBasePath() + "patchs.awb", old = *files::readText(live);
    serve("1.0.3", "/3.awb", {{"b", std::string(100, 'b')}});
    std::set<std::string> ends;
    for (rlim_t size = 0; size < 300; size += 10) {
        files::write(live, old);
        ResourcesPack::InitUnite();
        limitFiles(size);
        std::string error = run()->error;
        limitFiles(RLIM_INFINITY);
        ends.insert(error.substr(0, error.find(':')));
        EXPECT_EQ(found("a") + found("c"), "newer anew c") << size;
        EXPECT_EQ(found("b"), error.empty() ? std::string(100, 'b') : "old b") << size;
        EXPECT_EQ(persistent(), "patchs.awb patchs.awb.md5") << size;
    }
    EXPECT_EQ(ends, (std::set<std::string>{"", "补丁",
                                           "硬盘空间不足，安装补丁失败!请清理部分空间后再尝试!"}));
}

TEST(PatchList, IsSortedAndCutAtThePresentVersion)
{
    auto load = [](std::string_view text) {
        std::string all;
        auto rows = PatchVersionCheck::Load(bytesOf(text), Version::parse("1.0.1"));
        for (auto& row : rows.value_or(std::vector<PatchVersionCheck::Data>()))
            all += row.toString() + "|";
        return rows ? all : "unreadable";
    };
    EXPECT_EQ(load("1.0.3\tc\tm3\t30\r\n1.0.1\ta\tm1\t1\r\n//x\r\n1.0.2\tb\tm2\t"),
              "1.0.2\tb\tm2\t0|1.0.3\tc\tm3\t30|");
    EXPECT_EQ(load("1.0.3\tc\tm\t3\n\n1.0.4\tc\tm\t3"), "unreadable");
    expectError("int.TryParse Error! str:many");
    EXPECT_EQ(load("1.0.3\tc\tm\tmany"), "1.0.3\tc\tm\t0|");
}

/// Whatever a server sends is read or refused.
TEST_F(VersionUpdateTest, ListsMayBeCutOrChangedAnywhere)
{
    allowError("");
    std::string texts[] = {
        "\xEF\xBB\xBFx\r\n40\r\nagent=12\nerrorBtn=[40:重试][10:a[b]]\nisMicroend=0",
        "official\t1.2.3\thttp://page/\t\"a\nb\"\n0\t0\tu",
        "1.0.2\t/2.awb\t" + std::string(32, 'a') + "\t300\n1.0.3\t/3.awb\tb\t1",
        "Data/英语.csv\t10\t4294967295\r\na b\t0\t0",
    };
    auto readAs = [](const std::string& text) {
        ByteView bytes = bytesOf(text);
        ABServerInfo::Parse(bytes, 10);
        CheckVersion::InitProgramData(bytes, "official");
        PatchVersionCheck::Load(bytes, Version());
        MemoryStream stream(Bytes(bytes.begin(), bytes.end()));
        FileList list;
        Log::Guard([&] { list.Init(stream); });
        for (auto& [name, info] : list.fileToCrc32)
            EXPECT_TRUE(FileList::isSafe(name)) << name;
    };
    for (auto& text : texts)
        for (size_t i = 0; i < text.size(); ++i) {
            readAs(text.substr(0, i));
            for (char other : {'\0', '\t', '\n', '/', '[', '"', '\xff'}) {
                std::string changed = text;
                changed[i] = other;
                readAs(changed);
            }
        }
}
