#pragma once
#include "engine/files/binary.h"
#include "engine/reflection/any.h"
#include "engine/text/text.h"
#include "resources/assets/asset_ref.h"

class Font;

/// A language that the player can choose. The Chinese text is the key of every translation.
class ILang : public Referable {
public:
    ILang(int32_t systemLanguage, std::string_view code, std::string_view res)
        : code(code), res(res), systemLanguage(systemLanguage)
    {
    }
    virtual ~ILang();

    virtual std::string To(std::string_view text) const = 0;
    /// Drops what the language holds.
    virtual void Release() = 0;

    const std::string code;       // its Chinese name, which its files have too
    const std::string res;        // the suffix of its resources
    const int32_t systemLanguage; // in the device's numbering, as the settings keep it
    Ref<Font> defaultFont;        // none: every text keeps the font of its layout
    bool isDone = false;          // nothing is loading any more

    REFLECT(ILang, code, res, systemLanguage, isDone, To, Release, defaultFont)
};

/// The language of all source texts.
class CNLang : public ILang {
public:
    CNLang();
    std::string To(std::string_view text) const override;
    void Release() override;
    REFLECT_DERIVED(CNLang, ILang)
};

/// A language that is read from "lang/CODE.csv", with a font of its own.
class ConfigLang : public ILang {
public:
    ConfigLang(int32_t systemLanguage, std::string_view code, std::string_view res);

    std::string To(std::string_view text) const override;
    void Release() override;

    /// Real line breaks in place of the written ones.
    static std::string Check(std::string_view text);
    /// The place of the first character that needs a translation, marks left aside; or -1.
    static int32_t FirstCN(std::string_view text);

private:
    void loadTexts();
    void loadFont();

    std::unordered_map<std::string, std::string, Hasher, std::equal_to<>> cnToLang;
    Tovu::AssetRef font_asset;

public:
    REFLECT_DERIVED(ConfigLang, ILang, Check, FirstCN)
};

/// Translates every text that the player sees.
///
///     Lang::To("确定");
///     Lang::To("{0}级开放", level);
class Lang {
public:
    static const Shared<ILang> defaultLang;
    static Shared<ILang> current;

    static bool isDefault() { return current == defaultLang; }

    static std::string To(std::string_view text);
    static std::vector<std::string>& To(std::vector<std::string>& texts);
    /// Translates the format, then fills it; what does not fit its arguments stays as written.
    template <class... Args>
    requires(sizeof...(Args) > 0) static std::string
        To(std::string_view format, const Args&... args)
    {
        return filled(To(format), args...);
    }

    static void SetLang(Shared<ILang> lang);
    /// Switches while the client runs: saves the choice and builds the interface anew.
    static void SwitchLang(int32_t systemLanguage, std::function<void()> onEnd = {});
    static void ResetUISystem(const std::function<void()>& onEnd);

    REFLECT(Lang, isDefault, current, defaultLang)
};

class LangFactory {
public:
    /// The default language for all that has no translation.
    static Shared<ILang> Create(int32_t systemLanguage);
    /// The device's language for the settings of a new player.
    static int32_t GetSystemLanguage();
};

/// One entry of the list of languages that the player chooses from.
struct LangData {
    LangData(std::string_view name, int32_t systemLanguage);

    std::string langName;
    int32_t systemLanguage;
    std::function<void()> OnClick;
};

/// A table as a collector of source texts sees it.
struct LangConfig {
    std::function<void(BinaryReader&)> reader;
    std::function<void(std::unordered_set<std::string>& texts)> getLang; // none without texts
};
