#pragma once
#include "engine/files/binary.h"
#include "engine/reflection/any.h"

namespace hotfix {
class Slot;
}
struct LangText;

/// How a value of one type stands in the file of tables. The type alone decides it.
struct Column {
    enum Form : uint8_t {
        Bool,
        Int32,
        Int64,
        Float,
        Text,
        LangText,
        Enum,
        Parsed, // one text, which the type parses
        List,
        Map,
        Optional,
        Record
    };
    struct Member {
        std::string_view name;
        ptrdiff_t offset;
        const Column* column;
    };

    Form form = Record;
    const Type* type = nullptr;
    /// Answers false for a text that gives no value.
    bool (*parse)(std::string_view text, void* value) = nullptr;
    /// Throws what parsing would throw.
    void (*check)(std::string_view text) = nullptr;
    /// For who writes tables: throws also what parsing would only log.
    void (*checkStrictly)(std::string_view text) = nullptr;
    const Column* key = nullptr;
    const Column* element = nullptr;
    const hotfix::Slot* reader = nullptr; // of one or several records, which scripts may replace
    std::vector<Member> members;
};

/// Asserts that the type can stand in a table. Belongs to the main thread.
const Column& columnOf(const Type& type);

void readColumn(BinaryReader& reader, const Column& column, void* value, int depth = 0);
/// The columns of a record one after another.
void readMembers(BinaryReader& reader, const Column& record, void* object, int depth = 0);

/// Moves past a record and throws what reading it would throw.
void skipMembers(BinaryReader& reader, const Column& record, int depth = 0);

/// Shows a text in the current language.
void translate(LangText& text);
/// Lets scripts write values as tables do: `row.trueCostStr = "0_1_25"`.
void openColumnsToScripts();

template <class T>
T readColumn(BinaryReader& reader)
{
    T value{};
    readColumn(reader, columnOf(typeOf<T>()), &value);
    return value;
}
