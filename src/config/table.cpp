#include "config/table.h"

#include "config/column.h"
#include "config/lang.h"
#include "foundation/log.h"
#include "foundation/varints.h"

template class KeyedRows<int32_t>;
template class KeyedRows<std::string>;

RowStore::~RowStore()
{
    for (auto& block : blocks)
        while (block.count > 0)
            block.type->destroy(&block.rows[--block.count * block.type->size]);
}

void* RowStore::add(const Type& row, size_t left)
{
    if (blocks.empty() || blocks.back().count == blocks.back().room) {
        size_t room = std::min<size_t>(left, 64);
        blocks.push_back({&row, std::make_unique_for_overwrite<char[]>(room * row.size), 0, room});
    }
    auto& block = blocks.back();
    char* place = &block.rows[block.count * row.size];
    row.construct(place);
    ++block.count;
    return place;
}

void RowStore::drop()
{
    auto& block = blocks.back();
    block.type->destroy(&block.rows[--block.count * block.type->size]);
}

void TableEntry::logMissing(std::string_view row, std::string_view key)
{
    Log::Error("{0} 不存在id:{1}", shortName(row), key);
}

/// A hook that fails is logged, and the load goes on.
static void callHook(const Type& row, const char* name, void (*hook)())
{
    if (!hook)
        return;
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
    auto& table = rows();
    size_t count = BinaryWRExtensions::Read7BitEncodedUInt(reader);
    if (std::exchange(table.wasLoaded, true))
        callHook(type(), "OnReload", onReload);
    table.clear(std::min(count, reader.left() / columns.members.size()));
    for (; count > 0; --count) {
        auto* row = static_cast<char*>(table.add(type(), count));
        readMembers(reader, columns, row);
        if (table.enter(row + columns.members.front().offset, row))
            continue;
        logRepeated(*this, row);
        table.drop();
    }
    callHook(type(), "OnAllLoadEnd", onAllLoadEnd);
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
        table.rows().each([&](void* row) {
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

Any TableEntry::get(const Any& key) const
{
    if (auto* row = rows().find(key))
        return pointer(row);
    logMissing(name(), key.text());
    return {};
}

AnyList TableEntry::getAll() const
{
    AnyList all;
    rows().each([&](void* row) { all.push_back(pointer(row)); });
    return all;
}
