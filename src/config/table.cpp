#include "config/table.h"

#include "config/column.h"
#include "config/lang.h"
#include "foundation/log.h"
#include "foundation/varints.h"

void TableEntry::logMissing(std::string_view row, std::string_view key)
{
    Log::Error("{0} 不存在id:{1}", shortName(row), key);
}

void TableEntry::callHook(const Type& row, const char* name, void (*hook)())
{
    try {
        hook();
    } catch (...) {
        Log::Error("InvokeMethodReturn type:{0} name:{1}", row.shortName(), name);
        Log::Caught();
    }
}

static void logRepeated(const TableEntry& table, const void* row)
{
    auto name = table.name();
    if (name.ends_with("LO"))
        name.remove_suffix(2);
    Any key = table.type().fields.front().get(row);
    Log::Error("config: {0} key:{1}重复了!", name, key);
    Log::Exception(FormatError("the key is there already"));
}

void TableEntry::InitBytes(BinaryReader& reader) const
{
    auto& columns = columnOf(type());
    size_t count = BinaryWRExtensions::Read7BitEncodedUInt(reader);
    begin(std::min(count, reader.left() / columns.members.size()));
    for (; count > 0; --count) {
        void* row = addRow(count);
        readMembers(reader, columns, row);
        if (enterRow())
            continue;
        logRepeated(*this, row);
        dropRow();
    }
    end();
}

/// Calls back with every translated text, row by row.
template <class F>
static void eachText(const TableEntry& table, F&& visit)
{
    std::vector<ptrdiff_t> texts;
    for (auto& column : columnOf(table.type()).members)
        if (column.column->form == Column::LangText)
            texts.push_back(column.offset);
    if (!texts.empty())
        table.eachRow([&](void* row) {
            for (auto offset : texts)
                visit(*reinterpret_cast<LangText*>(static_cast<char*>(row) + offset));
        });
}

bool TableEntry::hasTexts() const
{
    return std::ranges::any_of(columnOf(type()).members, [](auto& column) {
        return column.column->form == Column::LangText;
    });
}

void TableEntry::LangToAll() const
{
    eachText(*this, [](LangText& text) {
        auto shown = Lang::To(text.lang);
        text.shown = shown == text.lang ? nullptr : std::make_shared<const std::string>(shown);
    });
}

void TableEntry::GetLang(std::unordered_set<std::string>& texts) const
{
    eachText(*this, [&](LangText& text) { texts.insert(text.lang); });
}
