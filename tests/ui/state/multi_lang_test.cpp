/*
 * Checks how the current language picks a MultiLang state by name, and how localize rewrites the
 * texts held in state data. The language is static state, so both tests restore the default at
 * their end.
 */
#include "ui/state/multi_lang.h"

#include "config/lang.h"
#include "engine/platform/device.h"
#include "engine/ui/text.h"
#include "ui/state/state_screen.h"

TEST(MultiLang, ShowsTheStateOfThePlayersLanguage)
{
    StateScreen test;
    // States and stateData pair up by position: 英语 is index 0 and shows "EN", 中文 is index 1 and
    // shows "中".
    const char* const sign = R"({
        "Text": {"text": "?"},
        "MultiLang": {
            "States": [{"Name": "英语"}, {"Name": "中文"}],
            "elements": [{"type": "UText", "target": "",
                          "stateData": [{"strValue": "EN"}, {"strValue": "中"}]}]}})";
    auto shownText = [&] {
        auto& object = test.show(sign);
        int changes = 0;
        object.get<MultiLang>()->onStateChange.add([&] { ++changes; });
        test.frames(2);
        EXPECT_EQ(changes, 0);
        return object.get<Text>()->text();
    };
    test.write("Data/lang/英语.csv", "中文\t英语\n");
    test.write("Data/lang/日本.csv", "中文\t日本\n");
    EXPECT_EQ(shownText(), "中");
    Lang::SetLang(LangFactory::Create(device::English));
    EXPECT_EQ(shownText(), "EN");
    Lang::SetLang(LangFactory::Create(device::Japanese));
    // Japanese has a language file, but no state is named 日本, so the text keeps its initial "?".
    EXPECT_EQ(shownText(), "?");
    Lang::SetLang(Lang::defaultLang);
}

TEST(MultiLang, TranslatesTheTextsOfAllStates)
{
    StateScreen test;
    test.write("Data/lang/英语.csv", "中文\t英语\n开\tOn\n关\tOff\n");
    Lang::SetLang(LangFactory::Create(device::English));
    TQ::UI::StateRoot root;
    root.elements = {{"UText", {}, "", std::vector<TQ::UI::State::ElementStateData>(2)}};
    auto& values = root.elements[0].stateData;
    values[0].strValue = "开";
    values[1].strValue = "关";
    // Rewrites each strValue in place through the table above, so `values` sees the result.
    localize(root);
    EXPECT_EQ(values[0].strValue + values[1].strValue, "OnOff");
    Lang::SetLang(Lang::defaultLang);
}
