/*
 * Keeps the start-up settings, which begin as built-in values and are replaced as a whole by a
 * file that parses. `LoadDefault` tries the saved copy and then the shipped one; `Init` has
 * `Parse` fill a fresh object line by line through `ParserLine`, and `ReadTextByLang` picks the
 * language of each text. Only a complete parse replaces `instance`, so a bad file leaves the
 * earlier settings in force. That replacement also ends the object behind a reference obtained
 * from `current`, so ask again after an `Init`.
 */
#include "resources/update/ab_server_info.h"

#include "engine/files/binary.h"
#include "engine/platform/device.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "engine/text/utf.h"
#include "foundation/build_settings.h"
#include "foundation/codes/escapes.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"
#include "resources/packs/package.h"

namespace {

template <class T>
T numberFrom(std::string_view text)
{
    auto number = parseNumber<T>(text);
    if (!number)
        throw FormatError("no number"); // the text may be secret
    return *number;
}

// The lines are views into the caller's text, which has to outlive them.
std::vector<std::string_view> linesOf(std::string_view text)
{
    std::vector<std::string_view> lines;
    while (!text.empty())
        lines.push_back(takeLine(text));
    return lines;
}

/// The same text for the log, which others may read.
std::string withoutKey(std::string_view text)
{
    std::string masked;
    for (auto line : linesOf(text))
        masked.append(line.starts_with("key=") ? "key=***" : line).append("\n");
    return masked;
}

} // namespace

ABServerInfo& ABServerInfo::current()
{
    HOTFIX_STATIC(current);
    if (!instance)
        instance = std::make_unique<ABServerInfo>(builtIn());
    return *instance;
}

ABServerInfo ABServerInfo::builtIn()
{
    // Without a host the address stays empty, so it does not become a bare path such as
    // "/rk/login".
    auto under = [](const std::string& host, const char* path) {
        return host.empty() ? "" : host + path;
    };
    ABServerInfo info;
    info.agent = 11;
    info.version = "1";
    info.key = buildSettings.key;
    info.loginURL = under(buildSettings.loginHost, "/rk/login");
    info.chargeURL = under(buildSettings.chargeHost, "/rk/sdkCharge");
    info.updataContent = "正在下载服务器列表中";
    info.programTitle = info.mobileTitle = info.errorTitle = "更新";
    info.programContent = "当前有新版本可供使用，请下载新版本！";
    info.programBtn = "跳转官网";
    info.mobileContent = "本次更新的文件大小约为{0}\n建议在WIFI网络下载新版本";
    info.mobileBtn = "确定";
    info.errorContent = "下载服务器列表失败，请确定网络连接之后重试！";
    info.errorBtn = "重试";
    info.resContent = "正在下载资源中,{0}/{1}{2}/s";
    info.instalContent = "正在安装补丁中，请不要关闭游戏!{0}/{1}";
    info.enterContent = "正在进入游戏中";
    return info;
}

std::string ABServerInfo::save_file()
{
    HOTFIX_STATIC(save_file);
    return ResourcesPath::LocalBasePath() + "ABServerInfo.txt";
}

void ABServerInfo::LoadDefault(int32_t language)
{
    HOTFIX_STATIC(LoadDefault, language);
    auto saved = ReadFile(save_file());
    if (saved && Init(*saved, language))
        return;
    // The file is there but could not be read, so it is removed. One that was read but did not
    // parse stays.
    if (!saved && files::isFile(save_file()))
        Log::Guard([] { files::remove(save_file()); });
    if (!Tovu::StreamingAssetLoad::IsExistFile("ABServerInfo.txt"))
        return;
    // If this fails too, the settings in force stay as they are.
    if (auto shipped = Tovu::StreamingAssetLoad::GetFileBytes("ABServerInfo.txt"))
        Init(*shipped, language);
}

bool ABServerInfo::Init(ByteView bytes, int32_t language)
{
    HOTFIX_STATIC(Init, bytes, language);
    auto info = Parse(bytes, language);
    if (info)
        instance = std::make_unique<ABServerInfo>(std::move(*info));
    return info.has_value();
}

std::optional<ABServerInfo> ABServerInfo::Parse(ByteView bytes, int32_t language)
{
    HOTFIX_STATIC(Parse, bytes, language);
    std::string text = ReadText(bytes);
    auto lines = linesOf(text);
    int32_t defaultLanguage = 0;
    try {
        // A file with fewer than two lines gives an empty number here and ends in the catch below.
        defaultLanguage = numberFrom<int32_t>(lines.size() > 1 ? lines[1] : "");
    } catch (const std::exception& failure) {
        Log::Error("text:{0}", withoutKey(text));
        Log::Exception(failure);
        return {};
    }
    // An unknown device language takes the file's default, so texts are then chosen by that one.
    if (language == device::UnknownLanguage)
        language = defaultLanguage;
    ABServerInfo info;
    // Skips the unread line and the default language. A bad value in any later line discards the
    // whole file, while an unknown key is only logged by `ParserLine`.
    for (size_t i = 2; i < lines.size(); ++i)
        try {
            ParserLine(std::string(lines[i]), info, language, defaultLanguage);
        } catch (const std::exception& failure) {
            Log::Error("line:{0}", withoutKey(lines[i]));
            Log::Exception(failure);
            return {};
        }
    return info;
}

std::optional<Bytes> ABServerInfo::ReadFile(const std::string& path)
{
    HOTFIX_STATIC(ReadFile, path);
    std::optional<Bytes> bytes;
    if (files::isFile(path))
        Log::Guard([&] {
            FileStream file(path);
            // Assigned only after the whole read has succeeded, so a failure leaves none and no
            // partial content.
            bytes = readAll(file);
        });
    return bytes;
}

std::string ABServerInfo::ReadText(ByteView bytes)
{
    HOTFIX_STATIC(ReadText, bytes);
    return textOfMarked(textOf(bytes));
}

void ABServerInfo::ParserLine(const std::string& line, ABServerInfo& info, int32_t language,
                              int32_t defaultLanguage)
{
    HOTFIX_STATIC(ParserLine, line, info, language, defaultLanguage);
    if (line.empty())
        return;
    // Splits at the first '=', so "version=a=b" gives the value "a=b".
    size_t equals = line.find('=');
    if (equals == line.npos)
        return Log::Error("{0} not contain '='!", line);
    std::string key = line.substr(0, equals), value = line.substr(equals + 1);
    const Field* field = typeOf<ABServerInfo>().field(key);
    if (!field)
        return Log::Error("key:{0} not find Field!", key);

    void* target = field->at(&info);
    switch (field->type().kind) {
    // Escapes are resolved before the language is chosen, so the brackets are counted in the
    // resolved text.
    case Kind::Text:
        *static_cast<std::string*>(target) =
            ReadTextByLang(readEscapes(value), language, defaultLanguage);
        break;
    // Only the first character counts: "0" is false, "1" is true. An empty value has to be
    // refused, since its `value[0]` is the end character and would pass for true.
    case Kind::Bool:
        if (value.empty())
            throw FormatError("an empty flag");
        *static_cast<bool*>(target) = value[0] != '0';
        break;
    case Kind::Int32:
        *static_cast<int32_t*>(target) = numberFrom<int32_t>(value);
        break;
    default:
        Log::Error("field:{0} type:{1} not parser!", key, field->type().name);
    }
}

std::string ABServerInfo::ReadTextByLang(const std::string& text, int32_t language,
                                         int32_t defaultLanguage)
{
    HOTFIX_STATIC(ReadTextByLang, text, language, defaultLanguage);
    // A text without the outer brackets is the same for all languages.
    if (!text.starts_with('[') || !text.ends_with(']'))
        return text;
    std::string part, fallback;
    // Only brackets at the outermost level separate the parts; inner ones belong to the text.
    // "[40:a[b]]" gives the part "40:a[b]", as the depth goes 1, 2, 1, 0 and only the last step
    // closes.
    int depth = 0;
    for (char c : text) {
        bool opens = c == '[' && depth++ == 0;
        bool closes = c == ']' && depth-- == 1;
        if (!opens && !closes)
            part += c;
        if (!closes)
            continue;
        // The first colon ends the code, so the text after it may hold more of them.
        size_t colon = part.find(':');
        if (colon == part.npos) {
            Log::Error("text:{0} 多语言格式配置出错!", text);
            return text;
        }
        // A code that is no number throws, and through `ParserLine` this makes `Parse` give up the
        // file.
        auto code = numberFrom<int32_t>(std::string_view(part).substr(0, colon));
        std::string own = part.substr(colon + 1);
        part.clear();
        // For "[40:重试][10:Retry]" with default 40, language 10 returns "Retry" at once, while
        // language 7 matches neither part and gets "重试" after the loop. If the default is missing
        // as well, the result is empty.
        if (code == language)
            return own;
        if (code == defaultLanguage)
            fallback = own;
    }
    return fallback;
}
