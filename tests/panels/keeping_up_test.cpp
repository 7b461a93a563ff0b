#include "client/screen_test.h"

#include "config/lang.h"
#include "engine/text/utf.h"
#include "modules/account/account_module.h"
#include "standin/world/survivors.h"
#include "ui/widgets/grey_object.h"

#include <regex>

using namespace TQ;
using namespace TQ::UI;
using enum NetProto::CurrencyType;

namespace {

/// Screens that stay open while something changes.
struct KeepingUp : ScreenTest {
    ~KeepingUp() override { Lang::SetLang(Lang::defaultLang); }

    /// What the player reads there, and what is grey. Clocks go on, so they are left out.
    static std::string lookOf(UIPanelBase& panel)
    {
        static const std::regex clock(R"(\d+:\d+(:\d+)?|(\d+天)?(\d+时)?(\d+分)?\d+秒)");
        std::string all;
        auto add = [&](SceneObject& object, const std::string& what) {
            all += filled("{0}/{1}: {2}\n", object.parent()->name(), object.name(), what);
        };
        for (auto text : panel.object().allInChildren<Text>())
            add(text->object(), std::regex_replace(text->text(), clock, "#"));
        for (auto grey : panel.object().allInChildren<GreyObject>())
            if (grey->isEnabled())
                add(grey->object(), "is grey");
        return all;
    }
    /// Opens all that show themselves without an argument, one after the other.
    void eachPanel(const std::function<void(UIPanelBase&)>& look)
    {
        allowError("Source:BadValue"); // of those that need one
        allowError("不存在id:0");
        for (auto name : panelNames()) {
            if (name == "DialogPanel" || name == "LoginPanel" || // always there; signs out
                name == "GMShowPanel" ||                         // the frame rate
                name.find("RandomSkill") != name.npos)           // another each time
                continue;
            UISystem::instance->ShowPanel(name, {}, false);
            settle();
            if (shows(name))
                look(shown(name));
            UISystem::instance->HidePanel(name, false);
            settle();
        }
    }
    static void change(int32_t amount)
    {
        for (auto kind : {GOLD, JADE, DEVOTE, SOUL_IRON, TRADE_EXP, COMMISSION, CRUSADE_MEDAL})
            AccountModule::instance->walletInfo->ChangeCurrency(kind, amount);
    }
};

/// Players have names of their own.
std::string withoutNames(std::string text)
{
    for (auto& other : StandIn::survivors())
        text = replaced(text, std::string(other.name), "");
    return replaced(text, "老周", "");
}

bool isChinese(std::string_view text)
{
    return std::ranges::any_of(toUtf16(text), [](char16_t c) { return c >= 0x4e00 && c < 0xa000; });
}

} // namespace

/// The player buys gold or jade by the header, which lies over most screens.
TEST_F(KeepingUp, WithTheWallet)
{
    world.wallet = {{JADE, 0}};
    enter();
    eachPanel([&](UIPanelBase& panel) {
        std::string name = panel.panelType;
        change(1'000'000);
        client.frames(2);
        std::string kept = lookOf(panel);
        panel.Hide(false);
        EXPECT_EQ(kept, lookOf(open(name))) << name;
        change(-1'000'000);
    });
}

TEST_F(KeepingUp, WithTheLanguage)
{
    enter();
    tap("设置");
    for (auto caption : {"语言 Language", "English", "确定"})
        tap(caption);
    pass(3);
    settle();
    eachPanel([&](UIPanelBase& panel) {
        if (panel.panelType == "SwitchLangTips" || panel.panelType == "ChatPanel")
            return; // languages bear their own names, and players say what they like
        for (auto text : panel.object().allInChildren<Text>())
            EXPECT_FALSE(isChinese(withoutNames(text->text()))) << text->text();
    });
}
