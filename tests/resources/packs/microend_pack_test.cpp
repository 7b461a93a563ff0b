#include "engine/scene/scene.h"
#include "log_guard.h"
#include "resources/client_folders.h"
#include "resources/needs.h"
#include "resources/packs/microend_pack.h"
#include "resources/update/ab_server_info.h"

using namespace Tovu;
using StandIn::Fault;

namespace {

/// A client that loads its content on demand; "AB/..." is not fetched at the start.
struct MicroendTest : ClientFolders {
    MicroendTest()
    {
        auto timer = XTools::TimerMgrObj::Instance();
        Engine::current().join(Engine::Phase::LateUpdate, "late", [timer] { timer->LateUpdate(); });
        ABServerInfo::current().microend_url = web.url("/");
        web.serve("/version.txt", "1");
        web.serve("/filelist.txt", "resoruce_config\t3\t1\nAB/a\t2\t1\nAB/b\t2\t1\n");
        web.serve("/resoruce_config", "1.0");
        web.serve("/AB/a", "aa");
        web.serve("/AB/b", "bb");
        needs::oneButton = [this](auto&, auto&, auto&, bool closable, auto action) {
            EXPECT_FALSE(closable);
            ++notices;
            isShown = true;
            confirm = action;
            return [this] { return isShown; };
        };
        install("Data.awb", pack("1.0", {}));
    }
    ~MicroendTest() { ABServerInfo::instance = nullptr; }

    void open()
    {
        bool isOpen = false;
        Routine routine = ResourcesPack::InitMicroend(
            std::make_shared<ResourcesPack::MicroendInitInfo>(), [&] { isOpen = true; });
        EXPECT_TRUE(engine.until([&] {
            routine.step();
            if (confirm && !isOpen)
                std::exchange(confirm, {})();
            return isOpen;
        }));
    }
    void find(const std::string& name)
    {
        ResourcesPack::Find(name, [this, name](const PackEntry& entry) {
            heard += name + "=" + files::readText(entry.path).value_or("-") + ";";
        });
    }

    std::string heard;
    std::function<void()> confirm;
    int notices = 0;
    bool isShown = false;
};

} // namespace

TEST_F(MicroendTest, FetchesAnEntryOnceForAllWhoAsk)
{
    open();
    EXPECT_EQ(found("AB/a"), "-");
    find("AB/a");
    find("AB/a");
    find("none");
    EXPECT_EQ(heard, "none=-;");
    EXPECT_TRUE(engine.until([&] { return heard == "none=-;AB/a=aa;AB/a=aa;"; })) << heard;
    find("AB/a");
    EXPECT_EQ(heard, "none=-;AB/a=aa;AB/a=aa;AB/a=aa;");
    EXPECT_EQ(web.seen("/AB/a"), "0-");
    open(); // as the next start
    EXPECT_EQ(found("AB/a"), "aa");
}

TEST_F(MicroendTest, OneNoticeServesAllThatFail)
{
    allowError("url:");
    open();
    for (int i = 0; i < 4; ++i) {
        web.fault("/AB/a", Fault::LoginPage); // of another length
        web.fault("/AB/b", Fault::Status, 500);
    }
    find("AB/a");
    find("AB/b");
    EXPECT_TRUE(engine.until([&] { return web.requests("/AB/b").size() == 4; }));
    engine.frames(20);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(notices, 1);
    isShown = false; // a change of language destroys all dialogs
    engine.frames(3);
    EXPECT_EQ(notices, 2);
    confirm();
    EXPECT_TRUE(engine.until([&] { return heard.size() == 16; })) << heard;
    EXPECT_EQ(web.requests("/AB/a").size() + web.requests("/AB/b").size(), 10u);
}

TEST_F(MicroendTest, TheNextPacksAnswerWhoStillWaits)
{
    open();
    find("AB/a");
    ResourcesPack::Release(); // as a reload of the debug pack does
    engine.frames(3);
    EXPECT_EQ(heard, "");
    open();
    EXPECT_TRUE(engine.until([&] { return heard == "AB/a=aa;"; })) << heard;
}

TEST_F(MicroendTest, AsksAgainForListsThatCannotBeFetched)
{
    allowError("version.txt");
    web.fault("/version.txt", Fault::Status, 500);
    open();
    EXPECT_EQ(notices, 1);
    EXPECT_EQ(found("resoruce_config"), "1.0");
}

TEST_F(MicroendTest, DrawsTheNoticeWhereThereAreNoDialogs)
{
    needs::oneButton = [](auto&&...) { return nullptr; };
    int retries = 0;
    MicroendPack::BeginNetCheck([&] { ++retries; });
    MicroendPack::BeginNetCheck([&] { ++retries; });
    EXPECT_TRUE(Scene::current().find("netcheckgui"));
    engine.frames(1);
    MicroendPack::OnNetSucce();
    EXPECT_EQ(retries, 2);
    EXPECT_EQ(MicroendPack::ToScenePoint({0, 100}, {200, 50}, {750, 1334}),
              (Rect{275, 742, 200, 50}));
}
