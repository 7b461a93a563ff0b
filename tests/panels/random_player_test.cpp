#include "panels/random_player.h"

#include "config/csv_load_all.h"
#include "config/table.h"
#include "engine/content/template.h"
#include "panels/battle/battle_panel.h"
#include "standin/odd_data.h"

namespace {

/// The same where others have made mistakes: they may cost lines in the log and the screen that
/// they belong to.
class HardyPlayer : public RandomPlayer {
protected:
    HardyPlayer() { allowError(""); }

    void openEverything()
    {
        for (auto panel : panelNames()) {
            if (shows(panel))
                continue;
            note(filled("open {0}", panel));
            UISystem::instance->ShowPanel(panel, {}, false);
            frames(5);
            UISystem::instance->HidePanel(panel, false);
        }
        UISystem::instance->ShowPanel("MainPanel", {}, false); // which some of them hide
    }

    void playOn()
    {
        for (int i = 0, count = lengthBy("MOVES", 300); i < count; ++i) {
            move();
            if (lag_ > 0 || comes([&] { return canTap(); }))
                continue;
            pressEscape(); // the only button may be what a screen lacks
            if (comes([&] { return canTap(); }))
                continue;
            picture(filled("hardy_{0}", GetParam()));
            FAIL() << "move " << i << ": nothing can be tapped\n" << story();
        }
    }
};

/// The data of the server are well-formed, but odd, and in half of the games the tables too.
class OddWorld : public HardyPlayer {
protected:
    OddWorld()
    {
        client.game.change = [odd = odd_](Any& body) { (*odd)(body); };
        if (GetParam() / 4 % 2)
            loading_->fill([this](std::span<Any> args) {
                Any result = loading_->callOriginal(args);
                for (auto& table : Config::CsvLoadAll::tables())
                    makeOdd(table);
                return result;
            });
    }
    ~OddWorld() override
    {
        loading_->clear();
        EXPECT_GT(odd_->made, 0);
    }

private:
    /// As if it had been loaded so.
    void makeOdd(const TableEntry& table)
    {
        if (table.onReload)
            table.onReload();
        table.rows().each([&](void* row) { odd_->change(table.type(), row); });
        if (table.onAllLoadEnd)
            table.onAllLoadEnd();
    }

    Shared<StandIn::OddData> odd_ = std::make_shared<StandIn::OddData>(
        GetParam(), std::array{30, 100, 300, 1000}[GetParam() % 4]);
    hotfix::Slot* loading_ = hotfix::find("ConfigUtility", "__Hotfix_LoadAllConfig");
};

/// Each template lacks some component.
class TornTemplates : public HardyPlayer {
protected:
    ~TornTemplates() override { making_->clear(); }

    void tearWhatIsLoaded()
    {
        making_->fill([this](std::span<Any> args) {
            auto asset = args[0].as<Tovu::IAsset>();
            auto torn = cast<Template>(asset->asset.get());
            bool isOnlyWayIn = torn && torn->root->name() == "LoginPanel";
            if (torn && !isOnlyWayIn && all_.insert(torn).second)
                tear(*torn->root);
            return making_->callOriginal(args);
        });
    }

private:
    void tear(SceneObject& root)
    {
        std::vector<Component*> parts;
        root.each([&](SceneObject& object) {
            parts.insert(parts.end(), object.components().begin(), object.components().end());
        });
        if (parts.empty())
            return;
        auto part = parts[size_t(below(parts.size()))];
        if (cast<BattlePanel>(part)) // the only way out of a battle
            return;
        note(filled("{0} lacks a {1}", root.name(), part->type().name));
        part->object().remove(*part);
    }

    std::set<const Template*> all_;
    hotfix::Slot* making_ = hotfix::find("Tovu.IAsset", "__Hotfix_Instantiate");
};

} // namespace

TEST_P(RandomPlayer, BreaksNothing)
{
    chooseFortune();
    enter();
    for (int i = 0, count = lengthBy("MOVES", 300); i < count; ++i) {
        move();
        if (auto found = obstacle(); !found.empty()) {
            picture(filled("random_{0}", GetParam()));
            FAIL() << "move " << i << ": " << found << "\n" << story();
        }
    }
    client.game.forget(); // or a planned trouble would turn the pages
    frames(30);           // and so would what the last tap opens
    goHome();
    if (std::exchange(isUninformed_, false))
        comeBack();
    auto before = mainTexts();
    comeBack();
    EXPECT_EQ(differences(before, mainTexts()), "") << story();
}

INSTANTIATE_TEST_SUITE_P(Seed, RandomPlayer, seeds(), testing::PrintToStringParamName());

TEST_P(OddWorld, CostsNoMoreThanLinesInTheLog)
{
    if (Log::Guard([&] { enter(); })) { // it may refuse, or want another name
        openEverything();
        world.startFight(FightType::DUNGEON, 1);
    }
    playOn();
}

INSTANTIATE_TEST_SUITE_P(Seed, OddWorld, seeds(), testing::PrintToStringParamName());

TEST_P(TornTemplates, CostNoMoreThanTheirOwnScreen)
{
    enter();
    tearWhatIsLoaded();
    openEverything();
    playOn();
}

INSTANTIATE_TEST_SUITE_P(Seed, TornTemplates, seeds(), testing::PrintToStringParamName());
