/*
 * Tests how texts are translated, how a language is chosen and loaded together with its font, and
 * how the running client changes over to it. The fixture writes an English table into fresh packs
 * and restores the default language and the needs afterwards, since both are global. A language is
 * ready at once when there is no font to load; otherwise a test has to let the packs run until
 * isDone.
 */
#include "config/lang.h"

#include "config/config_value.h"
#include "config/csv_load_all.h"
#include "config/csv_load_key.h"
#include "config/needs.h"
#include "config/packs.h"
#include "config/table_writer.h"
#include "engine/platform/device.h"
#include "engine/ui/font.h"
#include "foundation/time/frame_timer.h"
#include "log_guard.h"
#include "resources/assets/asset_manager.h"
#include "resources/needs.h"

#include <gtest/gtest.h>

namespace {

// Each row is the Chinese text, a tab and the translation. The row without a second column has an
// empty translation, and the doubled backslashes put a written \n into the file, not a line break.
const char* const english = "中文\t英语\n"
                            "确定\tOK\n"
                            "第{0}天\tDay {0}\n"
                            "两\\n行\ttwo\\nlines\n"
                            "空\n"
                            "太多\t{0} of {1}\n";

/// Ends with the default language again.
struct LangTest : testing::Test {
    LangTest()
    {
        NeedBase::resetAll();
        packs.write("lang/英语.csv", english);
    }
    ~LangTest()
    {
        Lang::SetLang(Lang::defaultLang);
        // Hooks such as those in SwitchesTheWholeClient capture locals of their test by reference,
        // so they must not outlive it.
        NeedBase::resetAll();
    }

    void addFont(const Bytes& file)
    {
        packs.addBundle("fonts", {{"Assets/Tovu/Font_英语.ttf", file}});
        packs.open();
    }

    Packs packs;
};

const std::string anyFont = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

} // namespace

TEST_F(LangTest, TranslatesTexts)
{
    EXPECT_TRUE(Lang::isDefault());
    EXPECT_EQ(Lang::To("确定"), "确定");
    Lang::SetLang(LangFactory::Create(device::English));
    EXPECT_TRUE(Lang::current->isDone);
    EXPECT_EQ(Lang::To("确定"), "OK");
    // A text without a row comes back as it is, while one whose translation is empty, two lines
    // below, gives an empty text.
    EXPECT_EQ(Lang::To("未知"), "未知");
    EXPECT_EQ(Lang::To(""), "");
    EXPECT_EQ(Lang::To("空"), "");
    // A real line break and a written \n find the same row, and the translation has real line
    // breaks.
    EXPECT_EQ(Lang::To("两\n行"), "two\nlines");
    EXPECT_EQ(Lang::To("两\\n行"), "two\nlines");
    EXPECT_EQ(Lang::To("第{0}天", 3), "Day 3");
    // The row has two placeholders and the call one argument, so {1} is left standing.
    EXPECT_EQ(Lang::To("太多", 3), "3 of {1}");
    std::vector<std::string> texts = {"确定", ""};
    EXPECT_EQ(Lang::To(texts), (std::vector<std::string>{"OK", ""}));
}

TEST_F(LangTest, FallsBackToChinese)
{
    for (int32_t id : {6, 40, 42, 14})
        EXPECT_EQ(LangFactory::Create(id), Lang::defaultLang) << id;
    // A language without a table is reported and then answers with the Chinese text.
    expectError("file:lang/韩国.csv not find!");
    EXPECT_EQ(LangFactory::Create(device::Korean)->To("确定"), "确定");

    struct {
        int32_t device, setting;
    } cases[] = {{6, 40}, {10, 10}, {41, 41}, {15, 42}};
    // The device's 6 becomes the setting 40 and its 15 becomes 42, while 10 and 41 stay what they
    // are.
    for (auto [ofDevice, setting] : cases) {
        device::settings().language = ofDevice;
        EXPECT_EQ(LangFactory::GetSystemLanguage(), setting);
    }
    device::settings().language.reset();
    EXPECT_EQ(LangData("简体中文", 6).systemLanguage, 40);
}

TEST_F(LangTest, KeepsAFontOnlyWhileItIsInUse)
{
    addFont(*files::read(anyFont));
    auto lang = LangFactory::Create(device::English);
    EXPECT_FALSE(lang->isDone);
    ASSERT_TRUE(packs.until([&] { return lang->isDone; }));
    EXPECT_TRUE(lang->defaultFont);
    lang->Release();
    EXPECT_EQ(lang->defaultFont, nullptr);
    EXPECT_EQ(lang->To("确定"), "确定");
    EXPECT_EQ(Tovu::AssetManager::ZeroCount(), 1);

    // Released while its font is still loading: the load has to finish, but must not give the
    // language a font again.
    lang = LangFactory::Create(device::English);
    lang->Release();
    ASSERT_TRUE(packs.until([&] { return lang->isDone; }));
    EXPECT_EQ(lang->defaultFont, nullptr);
}

TEST_F(LangTest, ItsFontHelpsTheOthers)
{
    addFont(*files::read("/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"));
    auto font = Font::load(*files::read(anyFont));
    // Measures one Hebrew letter in a font that was loaded before the language. Once the language
    // has brought its own font the width changes, because the glyph then comes from there.
    auto width = [&] { return font->need(U'ש', 40)->maxX; };
    auto box = width();
    auto lang = LangFactory::Create(device::English);
    ASSERT_TRUE(packs.until([&] { return lang->isDone; }));
    EXPECT_NE(width(), box);
}

TEST_F(LangTest, SwitchesTheWholeClient)
{
    std::string calls;
    // The hooks write their calls into one string, so the comparisons below check the order as
    // well as the calls.
    needs::saveLanguage = [&](int32_t id) { calls += filled("save:{0} ", id); };
    needs::waiting = [&] {
        calls += "wait ";
        return lease([&] { calls += "go on "; });
    };
    needs::destroyAllPanels = [&] { calls += "destroy "; };
    needs::showPanel = [&](std::string_view name, const AnyList& args, bool animated) {
        calls += filled("{0}:{1}:{2} ", name, args.size(), animated);
    };
    addFont({}); // a broken font, and no sprites of that language, must not hold the player up
    allowError("lang_atlas_en_a");
    allowError("Font_英语");

    bool ended = false;
    Lang::SwitchLang(device::English, [&] { calls += ended ? "" : "end ", ended = true; });
    // Saving and the waiting screen come at once; panels are rebuilt only after loading, and the
    // wait ends last, after the callback.
    EXPECT_EQ(calls, "save:10 wait ");
    ASSERT_TRUE(packs.until([&] { return ended; }));
    const char* rebuilt = "destroy DialogPanel:0:False MainPanel:0:False ";
    EXPECT_EQ(calls, std::string("save:10 wait ") + rebuilt + "end go on ");

    calls.clear();
    Lang::SwitchLang(15); // French, which nobody translated
    EXPECT_TRUE(Lang::isDefault());
    // Holds without letting the packs run, so the return to the default language is finished
    // inside the call. No end here, as no callback was given.
    EXPECT_EQ(calls, std::string("save:15 wait ") + rebuilt + "go on ");
}

TEST_F(LangTest, FindsWhatNeedsATranslation)
{
    struct {
        const char* text;
        // Counts characters and not bytes: in abc，中 the wide comma takes three bytes in UTF-8, yet
        // 中 is at 4. The comma itself does not count as a find, but an emoji or é does.
        int32_t first;
    } cases[] = {{"abc，中", 4}, {"【】", -1}, {"", -1}, {"中", 0}, {"😀中", 0}, {"“é", 1}};
    for (auto& [text, first] : cases)
        EXPECT_EQ(ConfigLang::FirstCN(text), first) << text;
}

TEST_F(LangTest, CellsHaveDefaults)
{
    packs.write("table.csv", "id\tflags\n7\t1,0\n");
    CsvCommon::CsvLoadKey table;
    ASSERT_TRUE(table.LoadFile("table.csv", '\t'));
    table.generateKey(0);
    int32_t flags = table.GetIndex("flags");
    // Row 0 is the header, so row 1 is the first with data. A missing row gives the default of the
    // caller, and a missing column an empty text.
    EXPECT_EQ(table.getInt(1, 0), 7);
    EXPECT_EQ(table.getInts(1, flags, ','), (std::vector{1, 0}));
    EXPECT_EQ(table.getStrs(1, flags, ','), (std::vector<std::string>{"1", "0"}));
    EXPECT_EQ(table.getInt(9, 0, -1), -1);
    EXPECT_EQ(table.getStr(1, -1), "");
}
