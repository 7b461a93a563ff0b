/*
 * Runs buttons by their texts and collects in notes what each one did, so the comparison at the
 * end also checks the order. A text is an id with parameters after underscores; the id finds a
 * PortalLO row, whose exeUnit opens a panel or calls a registered function.
 */
#include "config/records/content/portal.h"

#include "config/needs.h"
#include "config/records/load_rows.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(Buttons, AreFoundByTextsThatNameThem)
{
    std::string notes;
    auto note = [&](const std::string& what) { notes += (notes.empty() ? "" : ", ") + what; };
    needs::showPanel = [&](auto name, auto& args, bool) {
        auto& opened = *args.at(0).template as<ExeUnit::UIParam>();
        note(filled("show {0} {1} {2}", name, opened.self->ui, opened.param));
    };
    loadRows({{"PortalLO", R"([{"id":12,"exeUnit":{"ct":"useItem","ui":"BagPanel"}},
                                 {"id":13,"exeUnit":{"ct":"tell"}},{"id":14}])"}});
    ExeUnit::AddCustomFunc(
        "tell", [&](auto&, auto& data) { note(filled("told {0}", ExeUnit::GetParam(5, data))); });
    EXPECT_ANY_THROW(ExeUnit::AddCustomFunc("tell", {}));
    expectError("a field is wrong or missing: bag");
    expectError("PortalLO 不存在id:99");
    // 13 and 13_x both tell 5, the fallback given to GetParam, while 14 has no exeUnit and adds no
    // note.
    for (auto text : {"12_tab_x", "13_8", "13", "13_x", "14_8", "", "bag_12", "99"})
        ConfigTarget::Exe(text);
    EXPECT_EQ(notes, "show BagPanel BagPanel tab, told 8, told 5, told 5");
}
