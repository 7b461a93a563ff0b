#include "config/records/content/portal.h"

#include "config/needs.h"
#include "config/records/load_rows.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;
using needs::Belonging;

namespace {

/// Notes what the buttons ask of the client. The things are given as texts: "item 2" is a stack of
/// two.
struct Buttons : testing::Test {
    Buttons()
    {
        needs::belonging = [](auto& data) -> Belonging {
            auto text = data.text();
            Belonging thing{.id = 77, .code = 5, .equipLv = 30};
            thing.family = text.starts_with("item")    ? Belonging::Item
                           : text.starts_with("equip") ? Belonging::Equip
                                                       : Belonging::Other;
            thing.amount = text.ends_with('2') ? 2 : 1;
            thing.isLocked = text.ends_with("locked");
            return text == "nonsense" ? throw BadValue("no icon data") : thing;
        };
        needs::player = [this] { return needs::Player{.level = level}; };
        needs::toast = [this](auto text) { note("toast " + std::string(text)); };
        needs::hidePanel = [this](auto name, bool) { note("hide " + std::string(name)); };
        needs::showPanel = [this](auto name, auto& args, bool) {
            auto forge = args.at(0).template as<TQ::UI::EquipOperateData>();
            auto param = args.at(0).template as<ExeUnit::UIParam>();
            note("show " + std::string(name) + " " +
                 (forge   ? filled("{0} {1}", forge->type, forge->currentEquip)
                  : param ? filled("{0} {1}", param->self->ui, param->param)
                          : args[0].text()));
        };
        needs::useItem = [this](int64_t id, auto onDone) {
            note(filled("use {0}", id));
            done = onDone;
        };
        needs::learnSkill = [this](int32_t code, auto onDone) {
            note(filled("learn {0}", code));
            done = onDone;
        };
        needs::wearEquip = [this](auto& data) { note("wear " + data.text()); };
        needs::takeOffEquip = [this](auto& data) { note("take off " + data.text()); };
    }
    void note(const std::string& what) { notes += (notes.empty() ? "" : ", ") + what; }
    std::string press(const std::string& name, const Any& data)
    {
        ExeUnit button;
        button.ct = name;
        button.Exe(data);
        return std::exchange(notes, "");
    }

    std::string notes;
    std::function<void()> done;
    int32_t level = 30;
};

} // namespace

TEST_F(Buttons, DoWhatTheyAreNamedAfter)
{
    struct {
        const char* name;
        const char* thing;
        const char* notes;
    } cases[] = {
        {"useItem", "item 2", "hide ItemTipsPanel, show ItemBatchUsePanel item 2"},
        {"useItem", "item", "use 77"},
        {"useItem", "equip", ""},
        {"useItemAsBox", "item", "hide ItemTipsPanel, show ItemBoxBatchUsePanel item"},
        {"useSkillBox", "item 2", "hide ItemTipsPanel, show ItemBatchUsePanel item 2"},
        {"useSkillBox", "item", "learn 5"},
        {"forgeEquip", "equip", "show EquipOperatePanel Upgrade equip, hide ItemTipsPanel"},
        {"forgeEquip", "item", "hide ItemTipsPanel"},
        {"wearEquip", "equip", "wear equip, hide ItemTipsPanel"},
        {"wearEquip", "item", ""},
        {"takeOffEquip", "equip", "take off equip, hide ItemTipsPanel"},
        {"openSingleResloveUI", "equip", "show SingleReslovePanel equip, hide ItemTipsPanel"},
        {"openSingleResloveUI", "equip locked", "toast 锁定的装备无法被分解"},
        {"", "item", ""},
        {"unknown", "item", ""},
    };
    for (auto& [name, thing, notes] : cases)
        EXPECT_EQ(press(name, thing), notes) << name << " " << thing;
    EXPECT_EQ(press("forgeEquip", Any()), "");

    press("useItem", "item");
    done();
    EXPECT_EQ(notes, "hide ItemTipsPanel") << "only after the server's answer";
    notes.clear();

    level = 29;
    EXPECT_EQ(press("wearEquip", "equip"), "toast 角色等级不足装备穿戴等级, hide ItemTipsPanel");
    expectError("no icon data");
    EXPECT_EQ(press("useItem", "nonsense"), "");
}

TEST_F(Buttons, AreFoundByTextsThatNameThem)
{
    loadRows({{"PortalLO", R"([{"id":12,"exeUnit":{"ct":"useItem","ui":"BagPanel"}},
                                 {"id":13,"exeUnit":{"ct":"tell"}},{"id":14}])"}});
    ExeUnit::AddCustomFunc("tell", [this](auto&, auto& data) {
        note(filled("told {0}", ExeUnit::GetParam(5, data)));
    });
    EXPECT_ANY_THROW(ExeUnit::AddCustomFunc("tell", {}));
    expectError("a field is wrong or missing: bag");
    expectError("PortalLO 不存在id:99");
    for (auto text : {"12_tab_x", "13_8", "13", "13_x", "14_8", "", "bag_12", "99"})
        ConfigTarget::Exe(text);
    EXPECT_EQ(notes, "show BagPanel BagPanel tab, told 8, told 5, told 5");
}
