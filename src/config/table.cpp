/*
 * Indexes the rows of a table by key at load and builds a row from its bytes when it is first
 * asked for. InitBytes walks the rows to find where each starts, hands a copy of the bytes to
 * RowStore::begin and enters each key with its place. A later lookup reaches make, which reads the
 * row into room from add and keeps its address in the slot. LangToAll translates the rows that
 * exist by then, and make those that come after.
 */
#include "config/table.h"

#include "config/column.h"
#include "config/lang.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"

template class KeyedRows<int32_t>;
template class KeyedRows<std::string>;

RowStore::~RowStore()
{
    // Blocks are raw char arrays, so their rows are destroyed by hand, the last of a block first.
    for (auto& block : blocks)
        while (block.count > 0)
            block.type->destroy(&block.rows[--block.count * block.type->size]);
}

void RowStore::begin(const Column& columns, Bytes bytes, size_t expected)
{
    record = &columns;
    file = std::move(bytes);
    isTranslated = false;
    clear(expected);
}

void* RowStore::add(const Type& type) const
{
    if (blocks.empty() || blocks.back().count == blocks.back().room) {
        // Blocks have room for 4, 8, 16, 32 and then 64 rows each. A full one is not enlarged but
        // followed by another, so pointers to rows stay valid: the fifth row opens the block of 8.
        size_t room = blocks.empty() ? 4 : std::min<size_t>(blocks.back().room * 2, 64);
        blocks.push_back(
            {&type, std::make_unique_for_overwrite<char[]>(room * type.size), 0, room});
    }
    auto& block = blocks.back();
    char* place = &block.rows[block.count * type.size];
    type.construct(place);
    // Counted after construct, so that the destructor skips a row whose constructor threw.
    ++block.count;
    return place;
}

void translate(LangText& text)
{
    auto shown = Lang::To(text.lang);
    text.shown = shown == text.lang ? nullptr : std::make_shared<const std::string>(shown);
}

/// Calls back with every translated text of a row.
template <class F>
static void eachText(const Column& record, void* row, F&& visit)
{
    for (auto& member : record.members)
        if (member.column->form == Column::LangText)
            visit(*reinterpret_cast<LangText*>(static_cast<char*>(row) + member.offset));
}

/// A hot fix of the translation may read the same table, so the row stands in its slot before.
void* RowStore::make(const Slot& slot) const
{
    void* row = add(*record->type);
    BinaryReader reader(file);
    reader.moveTo(slot.place);
    Log::Guard([&] { readMembers(reader, *record, row); });
    if (onMade)
        onMade(row);
    slot.row = row;
    if (isTranslated)
        eachText(*record, row, translate);
    return row;
}

void RowStore::eachMade(const std::function<void(void*)>& visit) const
{
    for (size_t at = 0; at < blocks.size(); ++at) // a visit may make others
        for (size_t i = 0; i < blocks[at].count; ++i)
            visit(&blocks[at].rows[i * blocks[at].type->size]);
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

static void logRepeated(const TableEntry& table, const Any& key)
{
    auto name = table.name();
    if (name.ends_with("LO"))
        name.remove_suffix(2);
    Log::Error("config: {0} key:{1}重复了!", name, key);
    Log::Exception(FormatError("the key is there already"));
}

void TableEntry::InitBytes(BinaryReader& reader) const
{
    auto& record = columnOf(type());
    auto& table = rows();
    std::vector<size_t> places;
    std::exception_ptr failure;
    size_t start = reader.position(), end = start;
    try {
        for (size_t left = BinaryWRExtensions::Read7BitEncodedUInt(reader); left > 0; --left) {
            // Measured from the row count in front, where the kept bytes begin too: with fewer
            // than 128 rows the count takes one byte, and the first place is 1.
            size_t place = reader.position() - start;
            skipMembers(reader, record);
            places.push_back(place);
            end = reader.position();
        }
    } catch (...) {
        if (table.wasLoaded) // it keeps what it held
            throw;
        // Nothing was loaded before, so the rows up to here are entered below, and the exception
        // is thrown again at the end, without OnAllLoadEnd.
        failure = std::current_exception();
    }
    if (!failure && reader.left() > 0)
        return Log::Error("config: {0} has other columns in the file; it is left as it was", name());
    reader.moveTo(start);
    auto bytes = reader.readBytes(int64_t(end - start));

    table.onMade = onMade;
    if (std::exchange(table.wasLoaded, true))
        callHook(type(), "OnReload", onReload);
    table.begin(record, {bytes.begin(), bytes.end()}, places.size());
    auto& key = *record.members.front().column;
    Any id = Any::make(*key.type);
    // The key is the first column, so it starts at the row's place; the rest of the row stays
    // unread.
    for (BinaryReader keys(bytes); size_t place : places) {
        keys.moveTo(place);
        readColumn(keys, key, id.data());
        // For a repeated key the first row stays, the later one is logged, and the load goes on.
        if (!table.enter(id.data(), {place}))
            logRepeated(*this, id);
    }
    if (failure)
        std::rethrow_exception(failure);
    callHook(type(), "OnAllLoadEnd", onAllLoadEnd);
}

bool TableEntry::hasTexts() const
{
    return std::ranges::any_of(columnOf(type()).members, [](auto& column) {
        return column.column->form == Column::LangText;
    });
}

void TableEntry::LangToAll() const
{
    // Set before the walk, so that make translates the rows still to come; the walk itself touches
    // just those made already.
    rows().isTranslated = true;
    rows().eachMade([&](void* row) { eachText(columnOf(type()), row, translate); });
}

void TableEntry::GetLang(std::unordered_set<std::string>& texts) const
{
    // The walk makes every row of the table, so one without such texts is passed over.
    if (hasTexts())
        rows().each([&](void* row) {
            eachText(columnOf(type()), row, [&](LangText& text) { texts.insert(text.lang); });
        });
}

Any TableEntry::get(const Any& key) const
{
    if (auto row = rows().find(key))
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
