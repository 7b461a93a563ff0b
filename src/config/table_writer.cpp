/*
 * Turns tables given as JSON into one compressed file. WriteTables groups the input by table,
 * writeBlock puts a table's variants behind a directory of their names and lengths, and writeRows
 * and writeMembers lead down to write, which picks the encoding by the column's form. The file
 * carries no column names, so columns are written in the order of the record, absent ones
 * included. A fault throws BadTable, whose message gains member, row and table on its way up, and
 * no file is returned.
 */
#include "config/table_writer.h"

#include "config/column.h"
#include "config/expression.h"
#include "engine/files/json.h"
#include "engine/files/quicklz.h"
#include "engine/text/parse.h"
#include "engine/text/text.h"
#include "foundation/codes/varints.h"
#include "foundation/values/str2enum.h"

namespace Config {
namespace {

using namespace BinaryWRExtensions;

/// Messages begin with a colon; each member that they pass through puts its name in front.
void checkTable(bool good, const char* fault)
{
    if (!good)
        throw BadTable(std::string(": ") + fault);
}

void writeText(BinaryWriter& writer, std::string_view text)
{
    Write7BitEncodedUInt(writer, uint32_t(text.size()));
    writer.writeText(text);
}

/// None stands for a member that is not there.
void write(BinaryWriter& writer, const Column& column, const Any& json);

template <class T>
T integerOf(const Any& json)
{
    checkTable(json.isNone() || json.kind() == Kind::Int32 || json.kind() == Kind::Int64,
               "a whole number is needed");
    // Read at full width first, so that 3000000000 for an int32_t column is refused instead of
    // wrapped.
    auto number = json.number<int64_t>();
    checkTable(std::in_range<T>(number), "the number is too large");
    return T(number);
}

std::string textOf(const Any& json)
{
    checkTable(json.isNone() || json.kind() == Kind::Text, "a text is needed");
    return json.to<std::string>();
}

template <class T>
const T& partsOf(const Any& json, const char* fault)
{
    // A reference is returned, so what stands for an absent member has to outlive the call.
    static const T none;
    checkTable(json.isNone() || json.get<T>(), fault);
    return json.isNone() ? none : *json.get<T>();
}

std::string enumText(const Column& column, const Any& json)
{
    auto text = textOf(json);
    // An empty text passes; another has to be a name in the enumeration. The file gets the name,
    // not its number.
    checkTable(text.empty() || Str2Enum::parse(column.type->enumeration(), text),
               "no such name in the enumeration");
    return text;
}

/// The client would log a bad one when somebody first asks for its row, if ever.
std::string parsedText(const Column& column, const Any& json)
{
    auto text = textOf(json);
    try {
        // The strict check, where the column has one, throws for what parse would log and leave
        // out. Otherwise the text is parsed into a value that is thrown away. Either way the file
        // gets the text as it was given.
        if (column.checkStrictly)
            column.checkStrictly(text);
        else
            column.parse(text, Any::make(*column.type).data());
    } catch (const std::exception& error) {
        throw BadTable(filled(": {0}: {1}", text, error.what()));
    }
    return text;
}

/// Of the player's level. In these columns it is a text like any other until it is worked out.
constexpr std::string_view formulas[] = {"rewardGold", "expNumFormula"};

// Works the formula out once with level 1 and notes the names that it asks for. Another name gets
// 1 too, so the evaluation goes on, but isKnown then stays false and the text is refused.
void checkFormula(const std::string& text)
{
    struct Level : IParam {
        double GetValue(std::string_view name) const override
        {
            isKnown = isKnown && name == "level";
            return 1;
        }
        const IFunc* GetFunction(std::string_view) const override { return nullptr; }
        mutable bool isKnown = true;
    } level;
    try {
        if (!text.empty())
            Expression::InitConfig(text).GetValue(&level);
    } catch (const std::exception& error) {
        throw BadTable(filled(": {0}: {1}", text, error.what()));
    }
    checkTable(level.isKnown, "a formula knows nothing but the level");
}

/// The members of a JSON object are texts, whatever they are keys of.
Any keyOf(const Column& column, const Any& text)
{
    if (column.form != Column::Int32 && column.form != Column::Int64)
        return text;
    // Parsed as int64_t for both widths: "101" becomes 101, while "5000000000" for an int32_t
    // column passes here and is refused by integerOf.
    auto number = parseNumber<int64_t>(text.to<std::string>());
    checkTable(number.has_value(), "a key is no number");
    return *number;
}

/// None if it is not there.
Any memberOf(const AnyMap& object, std::string_view name)
{
    auto member = object.find(std::string(name));
    return member == object.end() ? Any() : member->second;
}

void writeMembers(BinaryWriter& writer, const Column& record, const Any& json)
{
    auto& members = partsOf<AnyMap>(json, "an object is needed");
    // The loop below asks just for the names of the record, so a misspelled column would be
    // dropped silently without this check.
    for (auto& [name, value] : members)
        if (std::ranges::find(record.members, name.to<std::string>(), &Column::Member::name) ==
            record.members.end())
            throw BadTable(filled("{0}: there is no such column", name));
    for (auto& member : record.members)
        try {
            auto value = memberOf(members, member.name);
            write(writer, *member.column, value);
            if (std::ranges::count(formulas, member.name))
                checkFormula(textOf(value));
        } catch (const BadTable& error) {
            // A fault that begins with a colon follows the name directly; one that has a name
            // already follows after a dot. So ": the number is too large" becomes "amount: the
            // number is too large" and, one level up, "cost.amount: the number is too large".
            std::string fault = error.what();
            throw BadTable(std::string(member.name) + (fault.starts_with(':') ? "" : ".") + fault);
        }
}

void writeOptional(BinaryWriter& writer, const Column& column, const Any& json)
{
    // A parsed element is written as its text alone, without the flag that says whether it is
    // there.
    if (column.element->form == Column::Parsed)
        return write(writer, *column.element, json);
    writer.write(!json.isNone());
    if (json.isNone())
        return;
    // The flag is out already, and write would put a second one in front of a record.
    if (column.element->form == Column::Record)
        writeMembers(writer, *column.element, json);
    else
        write(writer, *column.element, json);
}

void write(BinaryWriter& writer, const Column& column, const Any& json)
{
    switch (column.form) {
    case Column::Bool:
        checkTable(json.isNone() || json.kind() == Kind::Bool, "true or false is needed");
        return writer.write(json.number<bool>());
    case Column::Int32:
        return Write7BitEncodedInt(writer, integerOf<int32_t>(json));
    case Column::Int64:
        return Write7BitEncodedLong(writer, integerOf<int64_t>(json));
    case Column::Float:
        checkTable(json.isNone() || json.type().isNumber(), "a number is needed");
        return writer.write(json.number<float>());
    case Column::Text:
    case Column::LangText:
        return writeText(writer, textOf(json));
    case Column::Parsed:
        return writeText(writer, parsedText(column, json));
    case Column::Enum:
        return writeText(writer, enumText(column, json));
    case Column::Optional:
        return writeOptional(writer, column, json);
    case Column::Record:
        writer.write(!json.isNone());
        return json.isNone() ? void() : writeMembers(writer, column, json);
    case Column::List: {
        auto& items = partsOf<AnyList>(json, "a list is needed");
        Write7BitEncodedUInt(writer, uint32_t(items.size()));
        for (auto& item : items)
            write(writer, *column.element, item);
        return;
    }
    case Column::Map: {
        auto& pairs = partsOf<AnyMap>(json, "an object is needed");
        Write7BitEncodedUInt(writer, uint32_t(pairs.size()));
        for (auto& [key, value] : pairs) {
            write(writer, *column.key, keyOf(*column.key, key));
            write(writer, *column.element, value);
        }
    }
    }
}

AnyList parseRows(const TableRows& table)
{
    try {
        return fromJson<AnyList>(table.json);
    } catch (const BadJson& error) {
        throw BadTable(filled("{0}: {1}", table.table, error.what()));
    }
}

Bytes writeRows(const TableRows& table, const Column& record)
{
    AnyList rows = parseRows(table);
    BinaryWriter writer;
    Write7BitEncodedUInt(writer, uint32_t(rows.size()));
    // Keys are compared as the bytes they are written in, so one set serves numbers and texts
    // alike.
    std::set<Bytes> keys;
    for (size_t i = 0; i < rows.size(); ++i)
        try {
            writeMembers(writer, record, rows[i]);
            auto& id = record.members.front();
            BinaryWriter key;
            write(key, *id.column, memberOf(*rows[i].get<AnyMap>(), id.name));
            if (!keys.insert(std::move(key.bytes)).second)
                throw BadTable(filled("{0}: the key is there already", id.name));
        } catch (const BadTable& error) {
            throw BadTable(filled("{0} row {1} {2}", table.table, i + 1, error.what()));
        }
    // A member of a local is not moved by itself; without std::move the bytes would be copied.
    return std::move(writer.bytes);
}

Bytes writeBlock(const std::vector<const TableRows*>& variants, const Column& record)
{
    // The rows are gathered apart, since the lengths of all variants come before them. With
    // variants of 300 and 120 bytes, the second starts 300 bytes after the end of the directory.
    BinaryWriter directory, rows;
    Write7BitEncodedUInt(directory, uint32_t(variants.size()));
    for (auto variant : variants) {
        Bytes bytes = writeRows(*variant, record);
        writeText(directory, variant->variant);
        Write7BitEncodedUInt(directory, uint32_t(bytes.size()));
        rows.writeBytes(bytes);
    }
    directory.writeBytes(rows.bytes);
    return std::move(directory.bytes);
}

} // namespace

Bytes WriteTables(std::span<const TableRows> all, std::span<const TableEntry> records)
{
    std::map<std::string_view, std::vector<const TableRows*>> variants;
    for (auto& one : all)
        variants[one.table].push_back(&one);
    std::map<std::string_view, Bytes> blocks;
    // Taking out the tables that have a record leaves in variants just the names that no record
    // knows.
    for (auto& record : records)
        if (auto given = variants.extract(record.name()))
            blocks[record.name()] = writeBlock(given.mapped(), columnOf(record.type()));
    if (!variants.empty())
        throw BadTable(filled("{0}: there is no such table", variants.begin()->first));

    BinaryWriter file;
    for (auto name : CsvLoadAll::names) {
        auto block = blocks.find(name);
        // A table that was not given still takes its place, since the file holds no table names.
        // Its block is a single zero, a directory of no variants, so the file gets the bytes 1, 0.
        const Bytes& bytes = block == blocks.end() ? Bytes{0} : block->second;
        Write7BitEncodedUInt(file, uint32_t(bytes.size()));
        file.writeBytes(bytes);
    }
    return quicklz::compress(file.bytes);
}

} // namespace Config
