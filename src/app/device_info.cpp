/*
 * Gathers facts about the device into static members and derives a quality grade from them. Init
 * reads frequency, model and processor name before it asks Config, which compares the last two
 * with a table. Where the table has no match, the frequency may decide. Failures inside Init end
 * in Log::Guard, and what was set by then stays.
 */
#include "app/device_info.h"

#include "engine/files/binary.h"
#include "engine/files/files.h"
#include "engine/platform/device.h"
#include "engine/platform/platform_bridge.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"
#include "resources/assets/ra_load.h"

namespace {

template <class T>
T platformValue(std::string_view className, std::string_view member)
{
    Any value = PlatformBridge::current().staticValue(className, member);
    if (value.isNone())
        throw BadValue(filled("the platform has no {0}.{1}", className, member));
    return value.to<T>();
}

/// A line with a model is for that model alone, one without for its processor.
bool isThisDevice(const std::vector<std::string_view>& cells)
{
    if (!cells[0].empty())
        return cells[0] == DeviceInfo::model;
    // An empty processor cell never matches, or it would fit a device whose cpu could not be read.
    return !cells.at(1).empty() && cells[1] == DeviceInfo::cpu;
}

// The first match wins, so a processor line above a model line hides it. A matching line without a
// readable grade ends the search with an exception.
std::optional<int32_t> gradeOfThisDevice(std::string_view table)
{
    for (std::string_view line : split(table, "\n")) {
        if (line.ends_with('\r'))
            line.remove_suffix(1);
        if (line.empty() || line.starts_with("//"))
            continue;
        auto cells = split(line, "\t");
        if (!isThisDevice(cells))
            continue;
        // The table counts from 1 and Type from 0: a 3 becomes 2, Type::Low.
        if (auto grade = parseNumber<int32_t>(cells.at(2)))
            return *grade - 1;
        throw FormatError(filled("{0} is no grade", cells[2]));
    }
    return {};
}

} // namespace

void DeviceInfo::Init()
{
    HOTFIX_STATIC(Init);
    type = Type::High;
    Log::Guard([] {
        cou_freq = float(device::processorFrequency()) * 0.001f;
        model.clear();
        net_physical_address = device::hardwareAddress();
        android_sdk_int = platformValue<int32_t>("android.os.Build$VERSION", "SDK_INT");
        // Has its own Guard, as the processor can still find a grade without brand or model. A
        // missing SDK_INT above skips all that follows.
        Log::Guard([] {
            brand = platformValue<std::string>("android.os.Build", "BRAND");
            model = platformValue<std::string>("android.os.Build", "MODEL");
        });
        cpu = GetCpuName();
        // Counts only if the table gave no grade. 2800 MHz becomes about 2.8000002 as a float and
        // so passes.
        if (!Config(type) && double(cou_freq) >= 2.8)
            type = Type::High;
        // A table grade outside 1 to 3 lands here: 5 becomes Type(4), then Medium.
        if (type < Type::High || type > Type::Low)
            type = Type::Medium;
        systemMemorySize = float(device::memorySize()) / 1024;
    });
}

bool DeviceInfo::Config(Type& grade)
{
    HOTFIX_STATIC(Config, grade);
    grade = Type::Medium;
    auto stream = RALoad::GetStream("Data/DeviceInfo.csv");
    if (!stream) {
        Log::Error("查找设备信息文件失败!");
        return false;
    }
    std::optional<int32_t> found;
    // Guard logs a fault in the table; isRead keeps it from being reported as a missing match too.
    bool isRead = Log::Guard([&] { found = gradeOfThisDevice(textOf(readAll(*stream))); });
    if (found)
        grade = Type(*found);
    else if (isRead)
        Log::Error("model:{0} cpu:{1}，没有查找到匹配的信息!", model, cpu);
    return found.has_value();
}

std::string DeviceInfo::GetCpuName()
{
    HOTFIX_STATIC(GetCpuName);
    std::string name;
    Log::Guard([&] {
        auto text = files::readText("/proc/cpuinfo");
        if (!text)
            throw FormatError("there is no /proc/cpuinfo");
        name = CpuNameOf(*text);
    });
    return name;
}

std::string DeviceInfo::CpuNameOf(const std::string& cpuinfo)
{
    HOTFIX_STATIC(CpuNameOf, cpuinfo);
    constexpr std::string_view mark = "Hardware\t: ";
    size_t begin = cpuinfo.find(mark);
    if (begin == cpuinfo.npos)
        return {};
    begin += mark.size();
    size_t end = cpuinfo.find_first_of("\r\n", begin);
    if (end == cpuinfo.npos)
        throw FormatError("the hardware line of cpuinfo has no end");
    std::string_view name = std::string_view(cpuinfo).substr(begin, end - begin);
    // The longer prefix comes first, since the shorter one fits the same names and would leave
    // part of the maker in them.
    for (std::string_view maker : {"Qualcomm Technologies, Inc ", "Qualcomm "})
        if (name.starts_with(maker))
            return std::string(name.substr(maker.size()));
    return std::string(name);
}

int32_t DeviceInfo::IntParseByFile(const std::string& file)
{
    HOTFIX_STATIC(IntParseByFile, file);
    std::optional<std::string> text;
    if (!Log::GuardNamed([&] { text = files::readText(file); }, "file:{0} errir!", file))
        return 0;
    auto number = parseNumber<int32_t>(text.value_or(""));
    if (!text)
        Log::Error("file:{0} not find!", file);
    else if (!number)
        Log::Error("file:{0} text:{1} int parse error!", file, *text);
    return number.value_or(0);
}

std::string DeviceInfo::GetAddressIP()
{
    HOTFIX_STATIC(GetAddressIP);
    auto addresses = device::hostAddresses();
    // Searched from the back: the last address that does not end in .1 wins, which passes over
    // loopback.
    auto at = std::find_if(addresses.rbegin(), addresses.rend(),
                           [](auto& address) { return !address.ends_with(".1"); });
    return at == addresses.rend() ? "" : *at;
}
