#pragma once
#include "config/iconfig.h"
#include "config/lang_text.h"
#include "engine/files/binary.h"
#include "engine/text/text.h"

struct Column;

/// The rows of one table, whatever their class. They are made when somebody first asks for them,
/// since a player meets few of them, and then never move.
class RowStore {
public:
    /// Where a row stands in the file, or the row itself.
    struct Slot {
        size_t place = 0;
        mutable void* row = nullptr;
    };

    RowStore() = default;
    RowStore(const RowStore&) = delete;
    virtual ~RowStore();

    /// Forgets what it knew; the rows that were made stay.
    void begin(const Column& record, Bytes file, size_t expected);
    /// A new empty row, which nobody finds before it is entered.
    void* add(const Type& type) const;
    /// False for a key that is there already.
    virtual bool enter(const void* key, Slot slot) = 0;
    virtual void* find(const Any& key) const = 0;
    /// In the order of the file.
    virtual void each(const std::function<void(void* row)>& visit) const = 0;
    void eachMade(const std::function<void(void* row)>& visit) const;

    void* rowAt(const Slot& slot) const { return slot.row ? slot.row : make(slot); }

    bool wasLoaded = false;
    bool isTranslated = false; // since the load: the rows to come are, too
    void (*onMade)(void* row) = nullptr;

protected:
    virtual void clear(size_t expected) = 0;

private:
    struct Block {
        const Type* type;
        std::unique_ptr<char[]> rows;
        size_t count, room;
    };
    void* make(const Slot& slot) const;

    const Column* record = nullptr;
    Bytes file; // its part of it
    mutable std::vector<Block> blocks;
};

template <class Id>
class KeyedRows : public RowStore {
public:
    using Argument = std::conditional_t<std::same_as<Id, std::string>, std::string_view, Id>;

    bool enter(const void* key, Slot slot) override
    {
        return byKey.emplace(*static_cast<const Id*>(key), slot).second;
    }
    void* find(const Any& key) const override
    {
        Id id{};
        return adapt(typeOf<Id>(), &id, key) ? get(id) : nullptr;
    }
    void each(const std::function<void(void* row)>& visit) const override
    {
        for (auto& [id, slot] : byKey)
            visit(rowAt(slot));
    }
    void* get(Argument id) const
    {
        auto found = byKey.find(id);
        return found == byKey.end() ? nullptr : rowAt(found->second);
    }

    /// In one piece of memory: an entry is small, and few tables get more after their load.
    using ByKey =
        tsl::ordered_map<Id, Slot, Hasher, std::equal_to<>, std::allocator<std::pair<Id, Slot>>,
                         std::vector<std::pair<Id, Slot>>>;
    ByKey byKey;

protected:
    void clear(size_t expected) override
    {
        byKey.clear();
        byKey.reserve(expected);
    }
};
extern template class KeyedRows<int32_t>;
extern template class KeyedRows<std::string>;

/// A table as the walk over the file sees it.
struct TableEntry {
    const Type& (*type)();
    RowStore& (*rows)();
    Any (*pointer)(const void* row);
    void (*onMade)(void* row) = nullptr;
    void (*onReload)() = nullptr;
    void (*onAllLoadEnd)() = nullptr;

    std::string_view name() const { return type().shortName(); }
    /// Reads the rows of one variant of the table, up to the end of the reader's data. Throws at the
    /// first one that can't be read: the rows before it stay if the table was empty, else it keeps
    /// what it held. It does so, too, if the file's rows have other columns than the record.
    void InitBytes(BinaryReader& reader) const;
    bool hasTexts() const;
    /// Shows every text in the current language.
    void LangToAll() const;
    void GetLang(std::unordered_set<std::string>& texts) const;
    /// None, with an error in the log, for an unknown key.
    Any get(const Any& key) const;
    AnyList getAll() const;

    static void logMissing(std::string_view row, std::string_view key);
};

/// A table is one record. Its columns stand in the order of the file, the key first; the type of a
/// member alone decides how its column is read. The file says nothing of its columns, so a program
/// reads only tables that were written for the same ones.
///
///     struct ConfigValueLO : Table<ConfigValueLO, std::string> {
///         std::string id;
///         std::string content;
///         REFLECT(ConfigValueLO, id, content)
///     };
///
/// One line in the list of its family makes it part of the load. It may have the static hooks
/// OnReload, before a table that was loaded before is emptied, and OnAllLoadEnd; OnMade corrects a
/// row when it is read. Rows never move
/// and are never freed; a reload makes new ones. Rows belong to the main thread. A row that parses
/// something on first use keeps it in a `mutable` member.
template <class Row, class Id>
struct Table : IConfig {
    using Argument = typename KeyedRows<Id>::Argument;

    Table() = default;
    Table(const Table&) = delete; // everybody shares the row

    /// Keys and rows in the order of the file.
    class Index {
    public:
        struct Entry {
            const Id& id;
            const Row* row;
        };
        class Iterator {
        public:
            using value_type = Entry;
            using difference_type = ptrdiff_t;

            Iterator() = default;
            Iterator(typename KeyedRows<Id>::ByKey::const_iterator at) : at(at) {}
            /// Const, so that `auto& [id, row]` takes it.
            const Entry operator*() const
            {
                return {at->first, static_cast<Row*>(Alls.rows.rowAt(at->second))};
            }
            Iterator& operator++() { return ++at, *this; }
            Iterator operator++(int) { return at++; }
            bool operator==(const Iterator&) const = default;

        private:
            typename KeyedRows<Id>::ByKey::const_iterator at;
        };

        Iterator begin() const { return rows.byKey.begin(); }
        Iterator end() const { return rows.byKey.end(); }
        size_t size() const { return rows.byKey.size(); }
        bool empty() const { return rows.byKey.empty(); }

        KeyedRows<Id> rows;
    };
    static inline Index& Alls = *new Index;

    static const Index& GetAll() { return Alls; }
    static Ptr<const Row> TryGetValue(Argument id) { return static_cast<Row*>(Alls.rows.get(id)); }
    static bool TryGetValue(Argument id, Ptr<const Row>& row) { return (row = TryGetValue(id)); }
    static bool Has(Argument id) { return TryGetValue(id); }
    /// Logs a key that is not there.
    static Ptr<const Row> Get(Argument id)
    {
        auto row = TryGetValue(id);
        if (!row)
            TableEntry::logMissing(typeName<Row>(), filled("{0}", id));
        return row;
    }
};

template <class Row>
TableEntry table()
{
    TableEntry entry{&typeOf<Row>, []() -> RowStore& { return Row::Alls.rows; },
                     [](const void* row) -> Any { return static_cast<const Row*>(row); }};
    if constexpr (requires(Row & row) { row.OnMade(); })
        entry.onMade = [](void* row) { static_cast<Row*>(row)->OnMade(); };
    if constexpr (requires { Row::OnReload(); })
        entry.onReload = [] { Row::OnReload(); };
    if constexpr (requires { Row::OnAllLoadEnd(); })
        entry.onAllLoadEnd = [] { Row::OnAllLoadEnd(); };
    return entry;
}
