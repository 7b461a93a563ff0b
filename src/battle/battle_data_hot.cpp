/*
 * Lets a script class act as a kind of battle progress by passing the virtual calls on to the
 * object behind refType. For the file, the binary stream is wrapped in a small adapter on the
 * stack, and the script gets a Ref to that. The common fields come first in the file, so the
 * script starts where the base class stopped.
 */
#include "battle/battle_data_hot.h"

#include "battle/battle_base.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"

namespace TQ {

/// The file as scripts read it, during that call only.
struct ResumeReader : Referable {
    BinaryReader& reader;

    explicit ResumeReader(BinaryReader& reader) : reader(reader) {}
    // Takes four bytes, unlike the 7-bit numbers of the common part. A script must read with the
    // same calls, in the same order, as it wrote, since nothing in the file marks types.
    int32_t ReadInt32() { return reader.read<int32_t>(); }
    int64_t ReadInt64() { return reader.read<int64_t>(); }
    double ReadDouble() { return reader.read<double>(); }
    std::string ReadString() { return std::string(BinaryWRExtensions::ReadString(reader)); }
    REFLECT(ResumeReader, ReadInt32, ReadInt64, ReadDouble, ReadString)
};

/// The file as scripts write it, during that call only.
struct ResumeWriter : Referable {
    BinaryWriter& writer;

    explicit ResumeWriter(BinaryWriter& writer) : writer(writer) {}
    void WriteInt32(int32_t value) { writer.write(value); }
    void WriteInt64(int64_t value) { writer.write(value); }
    void WriteDouble(double value) { writer.write(value); }
    void WriteString(const std::string& text) { BinaryWRExtensions::WriteString(writer, text); }
    REFLECT(ResumeWriter, WriteInt32, WriteInt64, WriteDouble, WriteString)
};

/// Unlike a hook that fails, a part of the file that does spoils all of it.
static void callOrThrow(const qel::RefType& data, std::string_view name, Any file)
{
    // With no such method in the script class, the call below only logs, and the kind adds nothing
    // to the file.
    auto method = data.type.hot ? data.type.hot->method(name) : nullptr;
    if (method)
        data.type.domain->invoke(*method, data.instance, std::span(&file, 1));
    else
        data.InvokeMethod(name, file); // which logs that there is none
}

BattleDataHot::BattleDataHot(const std::string& typeName) : refType(typeName)
{
    HOTFIX_CTOR(typeName);
}

bool BattleDataHot::isCanSave() const
{
    HOTFIX(isCanSave);
    // Anything but true, such as no result at all, means that the battle is not saved.
    return refType.InvokeMethod("isCanSave") == Any(true);
}

Shared<BattleBase> BattleDataHot::Create()
{
    HOTFIX(Create);
    Any made = refType.InvokeMethod("Create");
    // Tested before the conversion, as a script can return anything. BattleMgr::start copes with
    // the null that follows.
    if (made.as<BattleBase>())
        return made.to<Shared<BattleBase>>();
    Log::Error("type:{0} Create is no battle!", refType.type.fullName);
    return nullptr;
}

std::string BattleDataHot::GetFileSuffix() const
{
    HOTFIX(GetFileSuffix);
    // The base would name the C++ class, and all script kinds would then share one file.
    return std::string(shortName(refType.type.fullName));
}

void BattleDataHot::OnReader(BinaryReader& reader)
{
    ResumeReader file(reader);
    callOrThrow(refType, "OnReader", Ref(&file));
}

void BattleDataHot::OnWriter(BinaryWriter& writer) const
{
    ResumeWriter file(writer);
    callOrThrow(refType, "OnWriter", Ref(&file));
}

} // namespace TQ
