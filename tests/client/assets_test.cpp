#include "client/screen_test.h"

#include "app/hot_source.h"
#include "engine/text/parse.h"
#include "engine/text/text.h"
#include "resources/assets/asset_manager.h"
#include "resources/packs/int_group.h"

using Tovu::AssetManager;

namespace {

struct LoadedAssets : ScreenTest {
    /// Shows the panel once and destroys it.
    void visit(const std::string& panel)
    {
        open(panel);
        auto& ui = *TQ::UI::UISystem::instance;
        ui.HidePanel(panel);
        settle();
        EXPECT_TRUE(ui.DestroyPanel(panel));
        client.frames(2);
        for (int i = 0; i < 2; ++i) // atlases only go after their pictures
            AssetManager::UnloadUnusedAssets();
    }
    /// All assets with their users. The bundles behind them stay open.
    static std::set<std::string> counts()
    {
        std::string text = AssetManager::GetDebugInfo();
        auto lines = split(std::string_view(text).substr(0, text.find("\nAsset Count")), "\n");
        return {lines.begin(), lines.end()};
    }
};

} // namespace

TEST_F(LoadedAssets, GoWithTheirPanel)
{
    enter();
    for (std::string panel : {"EmailPanel", "SignPanel", "FriendPanel"}) {
        visit(panel); // what the client keeps for good is there now
        auto before = counts();
        std::string path;
        ASSERT_TRUE(Tovu::IntGroup::tryGetValue("Tovu", panel + ".object", path));
        EXPECT_FALSE(AssetManager::GetRequest(path)) << panel;
        visit(panel);
        std::string changed;
        for (auto& line : counts())
            changed += before.contains(line) ? "" : line + "\n";
        EXPECT_EQ(changed, "") << panel;
    }
}

TEST_F(LoadedAssets, ScriptsCountTheirUsersToo)
{
    enter();
    HotSource::load(R"({name = "Hot.Probe", methods = {{"Try", function(onEnd)
        local asset = Tovu.AssetManager.LoadByGroup("Tovu", "EmailPanel.object", "Template", onEnd)
        asset:AddEnd(onEnd)
        asset:AddRef()
        asset:AddRef()
        local most = asset:RefCount()
        asset:SubRef()
        asset:SubRef(1)
        return most - asset:RefCount()
    end, static = true}}})");
    int ends = 0;
    AssetManager::OnEnd onEnd = [&](auto&) { ++ends; };
    auto probe = qel::RefType(*qel::IL::Help::GetTypeByFullName("Hot.Probe"));
    EXPECT_EQ(probe.InvokeMethod("Try", onEnd), Any(2));
    EXPECT_TRUE(client.until([&] { return ends == 2; }));
    qel::hotMgr::ReleaseAll();
}
