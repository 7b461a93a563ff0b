/*
 * Parses the package's description of the program into one shared instance, created at first use.
 */
#include "resources/update/program_config.h"

#include "engine/files/binary.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "engine/text/utf.h"
#include "foundation/log/log.h"
#include "resources/packs/package.h"

namespace Tovu {

ProgramConfig& ProgramConfig::Default()
{
    HOTFIX_STATIC(Default);
    if (instance)
        return *instance;
    // Set before the load, so a bad entry is logged once and 10.0.0 stays with the field defaults,
    // as Load throws before it assigns.
    instance = std::make_unique<ProgramConfig>();
    instance->version = {10, 0, 0};
    if (StreamingAssetLoad::IsExistFile(filename))
        if (auto stream = StreamingAssetLoad::GetFile(filename))
            Log::Guard([&] { instance->Load(*stream); });
    return *instance;
}

// Does not create the instance; false until both versions are there.
bool ProgramConfig::isRunVersion()
{
    HOTFIX_STATIC(isRunVersion);
    return ServerVersion && instance && *ServerVersion == instance->version;
}

void ProgramConfig::Load(Stream& text)
{
    HOTFIX(Load, text);
    const std::string content = textOfMarked(textOf(readAll(text)));
    auto lines = split(content, "\n");
    auto read = Version::parse(lines[0]);
    if (!read)
        throw FormatError("program_config has no version: " + std::string(lines[0]));
    version = *read;
    std::string* rest[] = {&packType, &configType, &langType, &configName};
    for (size_t i = 0; i < 4; ++i) {
        // A missing line gives "", also for packType, and the text is cut at a "\r".
        auto line = i + 1 < lines.size() ? lines[i + 1] : "";
        *rest[i] = line.substr(0, line.find('\r'));
    }
}

} // namespace Tovu
