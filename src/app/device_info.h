#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>
#include <string>

/// Facts about the device, gathered once at the start, and the grade that follows from them.
class DeviceInfo {
public:
    enum class Type : int32_t { High, Medium, Low };

    static void Init();
    /// Looks the device up in "Data/DeviceInfo.csv": lines of model, processor and grade from 1 to
    /// 3 between tabs. False if no line matches; then the grade is Medium.
    static bool Config(Type& grade);
    /// The hardware that "/proc/cpuinfo" names, or the empty text.
    static std::string GetCpuName();
    static std::string CpuNameOf(const std::string& cpuinfo);
    /// The number that is all of a file's text; else 0, with an error in the log.
    static int32_t IntParseByFile(const std::string& file);
    /// IPv4, or the empty text.
    static std::string GetAddressIP();

    static inline float cou_freq = 0;         // GHz
    static inline float systemMemorySize = 0; // GiB
    static inline std::string hardware;       // for hot fixes, as are the next two
    static inline float gpu_max_freq = 0, gpu_min_freq = 0;
    static inline int32_t android_sdk_int = 0;
    static inline std::string brand, model, cpu;
    static inline std::string net_physical_address; // of the first interface
    static inline Type type = Type::High;

    REFLECT(DeviceInfo, IntParseByFile, GetAddressIP, cou_freq, systemMemorySize, hardware,
            gpu_max_freq, gpu_min_freq, android_sdk_int, brand, model, cpu, net_physical_address,
            type)
};
