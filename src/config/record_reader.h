#pragma once
#include "config/column.h"
#include "engine/reflection/hotfix.h"

namespace Config {

/// How a record that stands inside a column is read. Scripts call and replace both by the record's
/// own name: `Config.TalkLO.Read(file)`.
template <class T>
struct RecordReader {
    /// None where the file has left it out.
    static std::optional<T> Read(BinaryReader& reader)
    {
        auto call = [](bool, T*, BinaryReader& reader) { return Read(reader); };
        return read<std::optional<T>>(call, reader);
    }
    static std::vector<std::optional<T>> Reads(BinaryReader& reader)
    {
        auto call = [](bool, T*, BinaryReader& reader) { return Reads(reader); };
        return read<std::vector<std::optional<T>>>(call, reader);
    }

private:
    template <class Result, class Call>
    static Result read(Call call, BinaryReader& reader)
    {
        constexpr T* owner = nullptr; // names the class
        auto& slot = hotfix::slotFor<hotfix::Form::Static, BinaryReader&>(call, owner);
        if (slot.isFilled() && slot.mayRun(nullptr))
            return slot.run(nullptr, reader);
        return readColumn<Result>(reader);
    }
};

} // namespace Config
