/*
 * Lets scripts use a table as a map, through the callbacks in rowOps. rowsForScripts wraps the
 * address of a TableEntry in a value of a map type; a callback gets the address of that pointer,
 * returns to the entry with tableAt and works on its RowStore, where withKeys restores the real
 * key type. Scripts get pointers to the stored rows themselves, not copies.
 */
#include "config/table_rows.h"

#include "foundation/values/netenums.h"

namespace {

template <class F>
auto withKeys(RowStore& rows, F&& use)
{
    using namespace TQ::NetProto;
    if (auto numbers = dynamic_cast<KeyedRows<int32_t>*>(&rows))
        return use(*numbers);
    if (auto texts = dynamic_cast<KeyedRows<std::string>*>(&rows))
        return use(*texts);
    if (auto fights = dynamic_cast<KeyedRows<FightType>*>(&rows))
        return use(*fights);
    // The cast to a reference throws std::bad_cast for a key of another type, so a new key type
    // needs a branch here.
    return use(dynamic_cast<KeyedRows<Sex>&>(rows));
}

const TableEntry& tableAt(const void* map)
{
    return **static_cast<const TableEntry* const*>(map);
}

Any keyOf(const TableEntry& table, const void* key)
{
    return Any::copyOf(table.type().fields.front().type(), key);
}

size_t countRows(const void* map)
{
    return withKeys(tableAt(map).rows(), [](auto& rows) { return rows.byKey.size(); });
}

/// The row as the map holds it, until the next one is asked for.
void* shown(const TableEntry& table, const void* row)
{
    static Any pointer;
    pointer = table.pointer(row);
    return &pointer;
}

void* findRow(void* map, const void* key)
{
    auto& table = tableAt(map);
    void* row = table.rows().find(keyOf(table, key));
    return row ? shown(table, row) : nullptr;
}

/// A new one has its key already.
void* enterRow(void* map, const void* key, bool& isNew)
{
    void* present = findRow(map, key);
    if (!(isNew = !present))
        return present;
    auto& table = tableAt(map);
    void* row = table.rows().add(table.type());
    table.type().fields.front().set(row, keyOf(table, key));
    // The slot has its row already, so rowAt returns that and never reads at place 0.
    table.rows().enter(key, {0, row});
    return shown(table, row);
}

void eachRow(void* map, const std::function<void(const void* key, void* row)>& visit)
{
    withKeys(tableAt(map).rows(), [&](auto& rows) {
        for (auto& [key, slot] : rows.byKey)
            visit(&key, shown(tableAt(map), rows.rowAt(slot)));
    });
}

void eraseRow(void* map, const void* key)
{
    withKeys(tableAt(map).rows(), [&]<class Id>(KeyedRows<Id>& rows) {
        // Takes away just the entry; the row stays in its block, and pointers to it remain valid.
        rows.byKey.erase(*static_cast<const Id*>(key));
    });
}

void eraseRows(void* map)
{
    withKeys(tableAt(map).rows(), [](auto& rows) { rows.byKey.clear(); });
}

constexpr MapOps rowOps{countRows, enterRow, findRow, eachRow, eraseRow, eraseRows};

/// A pointer to the table that behaves like the map itself.
const Type& typeOfRows(const TableEntry& table)
{
    // One type for each row class. Nodes of a std::map don't move, so the references handed out
    // hold.
    static auto& all = *new std::map<const Type*, Type>;
    auto [at, isNew] = all.try_emplace(&table.type(), typeOf<int64_t>());
    if (isNew) {
        Type& type = at->second;
        type.kind = Kind::Map;
        type.key = table.type().fields.front().type;
        type.element = &typeOf<Any>;
        type.map = &rowOps;
        type.construct = nullptr; // its rows are filled where they stand
    }
    return at->second;
}

} // namespace

Any rowsForScripts(const TableEntry& table)
{
    // The value keeps just this address, so the entry must outlive it.
    const TableEntry* pointer = &table;
    return Any::copyOf(typeOfRows(table), &pointer);
}
