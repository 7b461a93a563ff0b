/*
 * Checks how DeviceInfo grades a device and how it reads the values behind the grade. Init takes
 * them from the recording bridge and from device::settings(), looks for a fitting row in
 * Data/DeviceInfo.csv and otherwise goes by the frequency of the processor. The results are static
 * members, so they outlast the call and the fixture, and a test has to set its inputs before it
 * calls Init.
 */
#include "app/device_info.h"
#include "engine/platform/device.h"
#include "foundation/resources_path.h"
#include "game/test_content.h"
#include "log_guard.h"
#include "recording_bridge.h"

#include <gtest/gtest.h>

namespace {

struct DeviceInfoTest : testing::Test, TestContent {
    DeviceInfoTest()
    {
        bridge.statics = {{"android.os.Build$VERSION.SDK_INT", 29},
                          {"android.os.Build.BRAND", "Brand"},
                          {"android.os.Build.MODEL", "Pad 5"}};
        device::settings().processorFrequency = 2799;
        device::settings().memorySize = 6144;
        device::settings().hardwareAddress = "5E5CF862173A";
    }

    // Initialised before the body of the constructor runs, which already fills its statics.
    RecordingBridge& bridge = RecordingBridge::install();
};

} // namespace

TEST_F(DeviceInfoTest, GradesByTheTableOrElseByTheProcessor)
{
    using enum DeviceInfo::Type;
    // Neither "Pad 50" nor the row behind slashes fits "Pad 5". The first row that fits wins, so 3
    // gives Low even at 3000. Without a row or a readable grade the processor decides: High at
    // 2800, Medium at 2799. The 4 is readable but no grade, and gives Medium although 3000 would
    // be High.
    struct {
        const char *what, *table;
        int32_t mhz;
        DeviceInfo::Type grade;
    } cases[] = {
        {"first row of the model", "// Pad 5\t\t1\r\n\r\nPad 5\t\t3\r\nPad 5\t\t1\r\n", 3000, Low},
        {"no row, fast", "Pad 50\t\t3\n\t\t3\n", 2800, High},
        {"no row, not fast", "Pad 50\t\t3\n", 2799, Medium},
        {"a grade that does not exist", "Pad 5\t\t4", 3000, Medium},
        {"no number, fast", "Pad 5\t\tgood\n", 2800, High},
        {"no grade", "Pad 5\t", 2799, Medium},
    };
    allowError("没有查找到匹配的信息!");
    expectError("good is no grade");
    expectError("out_of_range");
    for (auto& [what, table, mhz, grade] : cases) {
        write("Data/DeviceInfo.csv", std::string_view(table));
        device::settings().processorFrequency = mhz;
        DeviceInfo::Init();
        EXPECT_EQ(DeviceInfo::type, grade) << what;
        files::remove(packs + "Data/DeviceInfo.csv");
    }
    EXPECT_EQ(DeviceInfo::android_sdk_int, 29);
    EXPECT_EQ(DeviceInfo::brand + DeviceInfo::model, "BrandPad 5");
    // The setting is 6144, and 6144 / 1024 = 6.
    EXPECT_EQ(DeviceInfo::systemMemorySize, 6);
    EXPECT_EQ(DeviceInfo::net_physical_address, "5E5CF862173A");

    DeviceInfo::model.clear();
    DeviceInfo::cpu = "SM8250";
    // The first row has the right processor but names another model, so it is passed over. The
    // second names no model, and its 2 means Medium. As grade starts at Low, the result must come
    // from Config.
    write("Data/DeviceInfo.csv", std::string_view("Other\tSM8250\t1\n\tSM8250\t2\n"));
    DeviceInfo::Type grade = Low;
    EXPECT_TRUE(DeviceInfo::Config(grade));
    EXPECT_EQ(grade, Medium);
}

TEST_F(DeviceInfoTest, GoesOnWithWhatItCouldFindOut)
{
    expectError("the platform has no android.os.Build.MODEL");
    expectError("查找设备信息文件失败!");
    bridge.statics.erase("android.os.Build.MODEL");
    DeviceInfo::Init();
    EXPECT_EQ(DeviceInfo::model, "");
    EXPECT_EQ(DeviceInfo::type, DeviceInfo::Type::Medium);
    expectError("the platform has no android.os.Build$VERSION.SDK_INT");
    bridge.statics.clear();
    DeviceInfo::Init();
    // The type was Medium before this call, and 2799 would make it Medium again. High therefore
    // comes from Init itself when it cannot learn the SDK level.
    EXPECT_EQ(DeviceInfo::type, DeviceInfo::Type::High);
}

TEST_F(DeviceInfoTest, ReadsTheProcessorAndTheAddress)
{
    // The name is the last word of the Hardware line, without the carriage return.
    EXPECT_EQ(DeviceInfo::CpuNameOf("a: b\nHardware\t: Qualcomm Technologies, Inc SM8250\r\n"),
              "SM8250");
    EXPECT_EQ(DeviceInfo::CpuNameOf("Hardware\t: Qualcomm MSM\n"), "MSM");
    EXPECT_EQ(DeviceInfo::CpuNameOf("model name\t: x\n"), "");
    // Text without a Hardware line gives an empty name, but this line, with one word and no line
    // end, throws.
    EXPECT_THROW(DeviceInfo::CpuNameOf("Hardware\t: x"), std::runtime_error);

    std::string file = ResourcesPath::WritePath() + "frequency";
    expectError("frequency not find!");
    EXPECT_EQ(DeviceInfo::IntParseByFile(file), 0);
    files::write(file, "2800\n");
    EXPECT_EQ(DeviceInfo::IntParseByFile(file), 2800);
    files::write(file, "fast");
    expectError("text:fast int parse error!");
    EXPECT_EQ(DeviceInfo::IntParseByFile(file), 0);

    device::settings().hostAddresses = {"10.0.0.2", "192.168.1.23", "10.0.0.1"};
    // The address is picked although it stands neither first nor last. Without one like it the
    // result is empty, not some other address.
    EXPECT_EQ(DeviceInfo::GetAddressIP(), "192.168.1.23");
    device::settings().hostAddresses = {"10.0.0.1"};
    EXPECT_EQ(DeviceInfo::GetAddressIP(), "");
}
