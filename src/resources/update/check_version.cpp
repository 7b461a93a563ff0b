#include "resources/update/check_version.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/codes/md5.h"
#include "foundation/time/magic_thread.h"
#include "foundation/values/csv_reader.h"
#include "foundation/values/csv_util.h"
#include "resources/packs/packs.h"
#include "resources/update/http_down.h"
#include "resources/update/update_config.h"

namespace Tovu {
namespace {

struct TabTable : CsvCommon::CsvReader {
    explicit TabTable(ByteView bytes) { Load(ABServerInfo::ReadText(bytes), '\t'); }
    const std::vector<CsvCommon::Row>& rows() const { return m_dataList; }
};

std::string cell(const CsvCommon::Row& row, size_t index)
{
    return index < row.size() ? row[index] : std::string();
}

Routine check(CheckVersion::OnChecked onChecked)
{
    using Type = CheckVersion::UpdateType;
    auto programs = HttpFactory::Down(ABServerInfo::current().program_url, 5);
    while (!programs->isDone())
        co_await nextFrame;
    auto row = programs->error.empty()
                   ? CheckVersion::InitProgramData(programs->bytes, UpdateConfig::login_channel())
                   : std::nullopt;
    auto& installed = ProgramConfig::Default().version;
    if (!row || row->version != installed) {
        bool isNewer = row && row->version > installed;
        onChecked(isNewer ? Type::Program : Type::Null, isNewer ? &*row : nullptr);
        co_return;
    }
    auto patches = HttpFactory::Down(ABServerInfo::current().resources_url, 5);
    while (!patches->isDone())
        co_await nextFrame;
    auto newer = patches->error.empty()
                     ? PatchVersionCheck::Load(patches->bytes, ResourcesPack::config.version)
                     : std::nullopt;
    onChecked(newer && !newer->empty() ? Type::Resources : Type::Null, nullptr);
}

} // namespace

std::optional<ProgramVersion::Data> ProgramVersion::Load(ByteView bytes, const std::string& channel)
{
    HOTFIX_STATIC(Load, bytes, channel);
    const Version& local = ProgramConfig::Default().version;
    const TabTable table(bytes);
    std::optional<Data> chosen;
    for (auto& row : table.rows()) {
        if (cell(row, 0) != channel)
            continue;
        auto version = cell(row, 1) == "0" ? local : Version::parse(cell(row, 1));
        if (!version)
            return {};
        chosen = {*version, cell(row, 2), cell(row, 3)};
        if (*version == local)
            break;
    }
    return chosen;
}

std::string PatchVersionCheck::Data::toString() const
{
    HOTFIX(toString);
    return filled("{1}{0}{2}{0}{3}{0}{4}", '\t', version, url, md5, size);
}

bool PatchVersionCheck::Data::Md5Check(const std::string& file, std::string& real) const
{
    HOTFIX(Md5Check, file, real);
    real = Md5::GetFileMd5(file).value_or("");
    return !real.empty() && real == md5;
}

std::optional<std::vector<PatchVersionCheck::Data>>
PatchVersionCheck::Load(ByteView bytes, const std::optional<Version>& current)
{
    HOTFIX_STATIC(Load, bytes, current);
    const TabTable table(bytes);
    std::vector<Data> newer;
    for (auto& row : table.rows()) {
        auto version = Version::parse(cell(row, 0));
        if (!version)
            return {};
        if (version > current)
            newer.push_back(
                {*version, cell(row, 1), cell(row, 2), CsvCommon::Util::IntParse(cell(row, 3))});
    }
    std::ranges::stable_sort(newer, {}, &Data::version);
    return newer;
}

std::optional<ProgramVersion::Data> CheckVersion::InitProgramData(ByteView bytes,
                                                                  const std::string& channel)
{
    HOTFIX_STATIC(InitProgramData, bytes, channel);
    auto own = ProgramVersion::Load(bytes, channel);
    return own ? own : ProgramVersion::Load(bytes, "0");
}

void CheckVersion::CheckUpdate(OnChecked onChecked)
{
    HOTFIX_STATIC(CheckUpdate, onChecked);
    XTools::MagicThread::Instance()->start(check(std::move(onChecked)));
}

} // namespace Tovu
