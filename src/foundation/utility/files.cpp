#include "foundation/utility/files.h"

#include "foundation/log/log.h"
#include "foundation/resources_path.h"

namespace XTools::Utility {

std::string GetUpdateTempPath(std::string_view filename)
{
    std::string path = ResourcesPath::LocalTempPath() + "UpdateTemp";
    return filename.empty() ? path : path.append("/").append(filename);
}

bool CopyStream(Stream& input, Stream& output, std::span<uint8_t> bytes)
{
    return Log::Guard([&] {
        while (size_t count = input.read(bytes))
            output.write(bytes.first(count));
    });
}

void copyFolder(const std::string& source, const std::string& target, const CopyFolderFunc& fun,
                bool passErrors)
{
    for (auto& name : files::list(source)) {
        std::string to = target + "/" + name;
        if (fun && !fun(to))
            continue;
        try {
            files::copy(source + "/" + name, to);
        } catch (const std::system_error&) {
            if (passErrors)
                throw;
        }
    }
}

void DeleteFolder(std::string dir)
{
    if (dir.ends_with('/'))
        dir.pop_back();
    if (!files::isFolder(dir))
        return;
    for (auto& name : files::list(dir))
        files::remove(dir + "/" + name);
    try {
        files::remove(dir);
    } catch (const std::system_error&) { // its files are gone, which is what matters
    }
    files::remove(dir + ".meta");
}

void RemoveFile(const std::string& source, const std::string& target,
                const std::function<bool(const std::string& name)>& fun)
{
    for (auto& name : files::list(source)) {
        bool wanted = !fun || fun(name.substr(name.rfind('/') + 1));
        std::error_code ignored;
        if (wanted && files::isFile(target + "/" + name))
            std::filesystem::remove(target + "/" + name, ignored);
    }
}

} // namespace XTools::Utility
