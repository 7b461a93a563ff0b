/*
 * Translates source texts into the chosen language and switches languages while the client runs.
 * Texts go through one shared current language: either the default, which answers with the source
 * itself, or one whose constructor reads a table of texts and starts loading a font. A switch
 * replaces the current language first, then sees to the tables, the saved choice and the sprites,
 * and builds the panels anew only when the language reports isDone. Loading therefore has to end
 * with isDone set, even when there is no font, or the switch never finishes.
 */
#include "config/lang.h"

#include "config/csv_load_all.h"
#include "config/csv_load_key.h"
#include "config/needs.h"
#include "engine/platform/device.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"
#include "engine/ui/font.h"
#include "foundation/codes/escapes.h"
#include "foundation/log/log.h"
#include "foundation/time/frame_timer.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/sprites_load.h"
#include "resources/needs.h"
#include "resources/packs/int_group.h"

/// The text as tables hold it, which keep a line break as the two characters \\n.
static std::string writeEscapes(std::string text)
{
    // Steps over the two characters just written, so the search goes on behind them.
    for (size_t at = 0; (at = text.find('\n', at)) != text.npos; at += 2)
        text.replace(at, 1, "\\n");
    return text;
}

// Must stay above current, which copies this pointer when the statics are initialised in the order
// of their definitions.
const Shared<ILang> Lang::defaultLang = std::make_shared<CNLang>();
Shared<ILang> Lang::current = defaultLang;

ILang::~ILang() = default;

CNLang::CNLang() : ILang(device::ChineseSimplified, "中文", "cn")
{
    // Nothing is loaded here, so a switch to this language need not wait.
    isDone = true;
}

std::string CNLang::To(std::string_view text) const
{
    HOTFIX(To, text);
    return std::string(text);
}

void CNLang::Release()
{
    HOTFIX(Release);
}

ConfigLang::ConfigLang(int32_t systemLanguage, std::string_view code, std::string_view res)
    : ILang(systemLanguage, code, res)
{
    loadTexts();
    loadFont();
    HOTFIX_CTOR(systemLanguage, code, res);
}

void ConfigLang::loadTexts()
{
    // Row 0 is skipped; column 0 holds the source and column 1 its translation. A source is stored
    // with real line breaks, as the file has it, and with written ones, so a lookup succeeds
    // whichever spelling the caller holds. If a source occurs twice, the later row wins.
    CsvCommon::CsvLoadKey file;
    file.LoadFile(filled("lang/{0}.csv", code), '\t');
    for (int32_t row = 1; row < file.YCount(); ++row) {
        std::string source = file.getStr(row, 0), text = Check(file.getStr(row, 1));
        for (auto& key : {Check(source), source, writeEscapes(source)})
            cnToLang[key] = text;
    }
}

void ConfigLang::loadFont()
{
    std::string path;
    // Without an entry for the font there is nothing to wait for: isDone is set at once and
    // defaultFont stays empty.
    isDone = !Tovu::IntGroup::tryGetValue("Tovu", filled("Font_{0}.ttf", code), path);
    if (isDone)
        return;
    // The load may end after Release, which clears font_asset. The callback then still reports
    // isDone but leaves defaultFont empty, so a released language doesn't take up its font again.
    font_asset = Tovu::AssetManager::Load<Font>(path, [self = Ref(this)](const auto& request) {
        self->isDone = true;
        if (self->font_asset) // not released meanwhile
            self->defaultFont = cast<Font>(request->asset.get());
        Font::drawAnew(); // all other texts
    });
    // With no request to wait for, isDone has to be set here.
    if (!font_asset)
        isDone = true;
}

std::string ConfigLang::To(std::string_view text) const
{
    HOTFIX(To, text);
    auto translated = cnToLang.find(text);
    // A text without a translation is shown as its source.
    return translated == cnToLang.end() ? std::string(text) : translated->second;
}

void ConfigLang::Release()
{
    HOTFIX(Release);
    cnToLang.clear();
    defaultFont = nullptr;
    font_asset = nullptr;
}

std::string ConfigLang::Check(std::string_view text)
{
    HOTFIX_STATIC(Check, text);
    return readEscapes(text);
}

int32_t ConfigLang::FirstCN(std::string_view text)
{
    HOTFIX_STATIC(FirstCN, text);
    // Marks above 127 that need no translation. The result counts UTF-16 units, not bytes: "Lv·等级"
    // gives 3, since the dot at 2 is passed over.
    constexpr std::u16string_view marks = u"·“”…★　、。【】！，：；";
    auto units = toUtf16(text);
    auto first = std::ranges::find_if(
        units, [&](char16_t unit) { return unit > 127 && marks.find(unit) == marks.npos; });
    return first == units.end() ? -1 : int32_t(first - units.begin());
}

std::string Lang::To(std::string_view text)
{
    HOTFIX_STATIC(To, text);
    return text.empty() ? std::string() : current->To(text);
}

std::vector<std::string>& Lang::To(std::vector<std::string>& texts)
{
    HOTFIX_STATIC(To, texts);
    // Changes the caller's vector in place and returns the same one.
    for (auto& text : texts)
        text = current->To(text);
    return texts;
}

void Lang::SetLang(Shared<ILang> lang)
{
    HOTFIX_STATIC(SetLang, lang);
    // The default is shared and gets used again, so only a language made for one switch is
    // released.
    if (!isDefault())
        current->Release();
    current = std::move(lang);
}

void Lang::SwitchLang(int32_t systemLanguage, std::function<void()> onEnd)
{
    HOTFIX_STATIC(SwitchLang, systemLanguage, onEnd);
    // Comes first, because the steps below work with the new current language.
    SetLang(LangFactory::Create(systemLanguage));
    Config::CsvLoadAll::LangTo();
    needs::saveLanguage(systemLanguage);
    // The callbacks hold a copy of the waiting lease, which keeps the screen blocked until the
    // last of them is gone.
    TQ::SpritesLoad::SetLang(current->code, current->res, [onEnd, wait = needs::waiting()] {
        if (current->isDone)
            return ResetUISystem(onEnd);
        // The sprites are ready but the font is not, so the timer looks again until isDone is set.
        XTools::TimerMgrObj::Instance()->AddUpdate([onEnd, wait] {
            if (current->isDone)
                ResetUISystem(onEnd);
            return !current->isDone;
        });
    });
}

void Lang::ResetUISystem(const std::function<void()>& onEnd)
{
    HOTFIX_STATIC(ResetUISystem, onEnd);
    std::string home = needs::homePanel();
    // An empty name means that the screens must not be touched now, so nothing is destroyed yet
    // and the timer tries again later.
    if (home.empty()) {
        XTools::TimerMgrObj::Instance()->AddUpdate([onEnd] { ResetUISystem(onEnd); });
        return;
    }
    needs::destroyAllPanels();
    needs::showPanel("DialogPanel", {}, false);
    needs::showPanel(home, {}, false);
    if (onEnd)
        onEnd();
}

Shared<ILang> LangFactory::Create(int32_t systemLanguage)
{
    HOTFIX_STATIC(Create, systemLanguage);
    switch (systemLanguage) {
    case device::English:
        return std::make_shared<ConfigLang>(systemLanguage, "英语", "en");
    case device::Japanese:
        return std::make_shared<ConfigLang>(systemLanguage, "日本", "jp");
    case device::Korean:
        return std::make_shared<ConfigLang>(systemLanguage, "韩国", "kr");
    case device::ChineseTraditional:
        return std::make_shared<ConfigLang>(systemLanguage, "繁体", "tr");
    // Also covers simplified Chinese and an unknown language. It returns the shared object itself,
    // because isDefault compares pointers.
    default:
        return Lang::defaultLang;
    }
}

int32_t LangFactory::GetSystemLanguage()
{
    HOTFIX_STATIC(GetSystemLanguage);
    switch (int32_t language = device::language()) {
    // Plain Chinese counts as simplified, as in LangData, so that both give the same number for
    // it.
    case device::Chinese:
        return device::ChineseSimplified;
    case device::English:
    case device::Japanese:
    case device::Korean:
    case device::ChineseSimplified:
    case device::ChineseTraditional:
        return language;
    default:
        return device::UnknownLanguage;
    }
}

LangData::LangData(std::string_view name, int32_t systemLanguage)
    : langName(name),
      systemLanguage(systemLanguage == device::Chinese ? device::ChineseSimplified : systemLanguage)
{
    HOTFIX_CTOR(name, systemLanguage);
}

DESCRIBE(LangText);
