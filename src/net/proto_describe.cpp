/*
 * Keeps a schema in a local file behind its own MD5 sum. Save writes the length of the sum, the
 * sum and the schema; GetCurrent reads them in that order and compares the sums.
 */
#include "net/proto_describe.h"

#include "engine/files/digest.h"
#include "engine/files/files.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"
#include "foundation/resources_path.h"

namespace TQ {

std::string ProtoDescribe::cache_file()
{
    HOTFIX_STATIC(cache_file);
    return ResourcesPath::LocalBasePath() + "proto.bytes";
}

bool ProtoDescribe::Has()
{
    HOTFIX_STATIC(Has);
    // Tells only that the file exists; its content is checked in GetCurrent.
    return files::isFile(cache_file());
}

std::optional<ProtoDescribe::Cached> ProtoDescribe::GetCurrent()
{
    HOTFIX_STATIC(GetCurrent);
    std::optional<Cached> cached;
    Log::Guard([&] {
        auto content = files::read(cache_file());
        if (!content)
            return;
        BinaryReader reader(*content);
        std::string noted(reader.readText(BinaryWRExtensions::Read7BitEncodedInt(reader)));
        // The schema has no length of its own: it is all that is left.
        ByteView schema = reader.readBytes(int64_t(reader.left()));
        std::string md5 = ::md5(schema);
        if (md5 != noted)
            throw FormatError("proto.bytes is damaged");
        // Set last, so a missing file or a wrong sum leaves the answer empty.
        cached = {Bytes(schema.begin(), schema.end()), md5};
    });
    return cached;
}

void ProtoDescribe::Save(ByteView schema)
{
    HOTFIX_STATIC(Save, schema);
    Log::Guard([&] {
        std::string md5 = ::md5(schema);
        BinaryWriter writer;
        BinaryWRExtensions::Write7BitEncodedUInt(writer, uint32_t(md5.size()));
        writer.writeText(md5);
        writer.writeBytes(schema);
        files::write(cache_file(), ByteView(writer.bytes));
    });
}

} // namespace TQ
