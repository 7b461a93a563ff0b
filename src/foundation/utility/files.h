#pragma once
#include "engine/files/stream.h"

#include <functional>

/// Whole folders copied and cleared. Links are not followed.
namespace XTools::Utility {

/// In the folder of downloads that are not done yet.
std::string GetUpdateTempPath(std::string_view filename = {});
/// Copies through the buffer to the end of the input; false, with the exception in the log, if that
/// fails.
bool CopyStream(Stream& input, Stream& output, std::span<uint8_t> bytes);

/// Gets the path of each copy. False leaves the file out; it may also name another path.
using CopyFolderFunc = std::function<bool(std::string& target)>;
void copyFolder(const std::string& source, const std::string& target, const CopyFolderFunc& fun,
                bool passErrors);

/// With a function that takes `std::string&` a copy that fails is left out; otherwise it throws.
template <class F>
void CopyFolder(const std::string& source, const std::string& target, F&& fun)
{
    copyFolder(source, target, fun, std::is_invocable_v<F&, const std::string&>);
}
/// With the file that the editor keeps beside the folder, "<dir>.meta".
void DeleteFolder(std::string dir);
/// Deletes from the target what the source has under the same path. `fun` gets the bare name.
void RemoveFile(const std::string& source, const std::string& target,
                const std::function<bool(const std::string& name)>& fun = {});

inline constexpr const char* FmodPlatformKey = "Mobile";
inline constexpr const char* programsuffix = ".apk";

inline bool isLzma(std::string_view)
{
    return false;
}

} // namespace XTools::Utility
