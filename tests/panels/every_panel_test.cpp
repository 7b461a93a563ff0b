/*
 * Feeds the client bad input and checks that it stays usable. One test opens panels by name with
 * four unsuitable arguments and passes the same to their list rows; the other runs faulty script
 * lines, before and during a battle, and expects each to be logged under its line number. That
 * works because the generated script keeps one type to a line.
 */
#include "app/hot_source.h"
#include "battle/battle_test.h"

#include "foundation/log/log.h"
#include "ui/widgets/item_tile_view.h"

using namespace TQ::UI;

using EveryPanel = ScreenTest;

namespace {

using Lines = std::vector<std::string>;

/// Types of a script, each in a line of its own, that run these when they are loaded.
std::string typesThatRun(const Lines& lines)
{
    std::string types;
    // The newline comes first, so the first type lands on the line after the text before it. The
    // length so far makes the names differ, from Hot.T0 on.
    for (auto& line : lines)
        types += "\n{name = 'Hot.T" + std::to_string(types.size()) +
                 "', attributes = {{'qel.AutoInitAndRelease'}}, methods = {{'Init', function() " +
                 line + " end, static = true}}},";
    return types;
}

const Lines tooEarly = {"TQ.SignModule.instance:SendSign(1)", "TQ.App.my.moduleMgr:Start()",
                        "TQ.UI.UISystem.instance:ShowPanel('SignPanel')",
                        "TQ.BattleMgr.instance:BeginCapter(1)"};

struct ScriptsMistakes : BattleTest {
    ScriptsMistakes()
        : BattleTest([](packs::Entries& pack) {
              auto text = "return {{name = 'hot.hotApp'}," + typesThatRun(tooEarly) + "}";
              pack["Data/DyncDll.dll"] = Bytes(text.begin(), text.end());
          })
    {
        for (auto text :
             {"ScriptError:", "BadValue:", "chapter:1 not find!", "capterid:1 not find!"})
            allowError(text);
    }
};

} // namespace

/// Scripts, tables and links open panels by name, with whatever they like, and fill their lists.
TEST_F(EveryPanel, HasATemplateAndBearsAnyArgument)
{
    for (auto callersMistake : {"Source:BadValue", "Source:FormatError", "没有找到对应章节的卡组",
                                "不存在id:0", "不存在id:-7"})
        allowError(callersMistake);
    enter();
    auto& ui = *UISystem::instance;
    // Without a floor here and for the rows below, an empty list would let the loop pass with
    // nothing tried.
    ASSERT_GT(panelNames().size(), 80u);
    const Any nonsense[] = {Any(), Any("nonsense"), Any(-7), Any(AnyList{Any(), 0.5})};
    size_t rows = 0;
    for (auto name : panelNames()) {
        if (name == "DialogPanel" || name == "LoginPanel") // always there; ends the connection
            continue;
        for (const Any& args : nonsense) {
            ui.ShowPanel(name, args, false);
            ASSERT_TRUE(client.until([&] { return !ui.IsLoading(); })) << name;
            ASSERT_TRUE(UISystem::Get(name)) << name;
            client.frames(2);
            for (auto row : UISystem::Get(name)->object().allInChildren<ItemComponentBase>(true)) {
                Log::Guard([&] { row->SetData(args); });
                ++rows;
            }
            ui.HidePanel(name, false);
        }
    }
    EXPECT_GT(rows, 200u);
}

TEST_F(ScriptsMistakes, CostALineInTheLogEach)
{
    auto expectLines = [&](const Lines& lines, size_t first) {
        for (size_t i = 0; i < lines.size(); ++i)
            EXPECT_TRUE(client.logged(filled("hot:{0}:", first + i))) << lines[i];
    };
    enter();
    expectLines(tooEarly, 2);

    chapter(1);
    const Lines later = {
        "TQ.SignModule.instance:SendSing(1)",
        "TQ.SingModule.instance:SendSign(1)",
        "TQ.BattleMgr.instance:FrozenEnemy(nil, {x = 0, y = 0}, 5, 1, '')",
        "TQ.BattleMgr.instance.current.my:AddBuff('none')",
        "TQ.CommonModule.ShowRewardTips(5)",
        "local b = TQ.BattleMgr.instance.current b:EndBattle() b.my:Revival(1)",
        "TQ.BattleMgr.instance.logic:KillAllMonster()",
        "TQ.LocalPlayer.instance:Revival(1)",
    };
    size_t first = 2 + tooEarly.size();
    HotSource::load(std::string(first - 2, '\n') + typesThatRun(later));
    expectLines(later, first);

    // After all the mistakes the game must still get back to the main screen, open a panel and
    // start another battle.
    playUntil("MainPanel");
    open("SignPanel");
    chapter(1);
}
