#pragma once
#include <string>

/// What the start-up says before the translations are there.
namespace early {

inline constexpr const char* noRoom = "硬盘空间不足，安装补丁失败!请清理部分空间后再尝试!";

/// In English for players who read no Chinese.
std::string text(const std::string& chinese);

} // namespace early
