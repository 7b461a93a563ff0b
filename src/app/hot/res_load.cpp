#include "app/hot/res_load.h"

#include "engine/files/binary.h"
#include "foundation/codes/md5.h"
#include "foundation/log/log.h"
#include "resources/assets/ra_load.h"
#include "resources/update/update_config.h"

namespace qel {

std::unique_ptr<Stream> ABResLoad::GetStream(const std::string& name)
{
    return RALoad::GetStream(name);
}

std::unique_ptr<Stream> UpdateHotResLoad::GetStream(const std::string& name)
{
    if (name != "Data/DyncDll.dll")
        return nullptr;
    std::unique_ptr<Stream> verified;
    Log::Guard([&] {
        const std::string digest = ABServerInfo::current().update_dll_md5;
        if (!Md5::IsDigest(digest))
            throw FormatError("update_dll_md5 is no md5");
        FileStream file(Tovu::UpdateConfig::local_dll_file());
        Bytes bytes = readAll(file);
        if (Md5::MD5Encode(bytes) != digest)
            throw FormatError("the downloaded hot fix is damaged");
        verified = std::make_unique<MemoryStream>(std::move(bytes));
    });
    return verified;
}

} // namespace qel
