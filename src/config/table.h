#pragma once
#include "config/iconfig.h"
#include "config/lang_text.h"
#include "engine/binary.h"
#include "engine/text.h"

/// A table as the walk over the file sees it.
struct TableEntry {
    const Type& (*type)();
    void (*begin)(size_t rows);       // empties it
    void* (*addRow)(size_t rowsLeft); // with the new one
    bool (*enterRow)();               // the last one, under its key; false for a repeated key
    void (*dropRow)();
    void (*end)();
    void (*eachRow)(const std::function<void(void* row)>& visit);
    Any (*get)(const Any& key); // none, with an error in the log, for an unknown one
    AnyList (*getAll)();

    std::string_view name() const { return type().shortName(); }
    /// Reads the rows of one variant of the table.
    void InitBytes(BinaryReader& reader) const;
    bool hasTexts() const;
    /// Shows every text in the current language.
    void LangToAll() const;
    void GetLang(std::unordered_set<std::string>& texts) const;

    static void logMissing(std::string_view row, std::string_view key);
    /// A hook that fails is logged, and the load goes on.
    static void callHook(const Type& row, const char* name, void (*hook)());
};

/// A table is one record. Its columns stand in the order of the file, the key first; the type of a
/// member alone decides how its column is read.
///
///     struct ConfigValueLO : Table<ConfigValueLO, std::string> {
///         std::string id;
///         std::string content;
///         REFLECT(ConfigValueLO, id, content)
///     };
///
/// One line in the list of its family makes it part of the load. It may have the static hooks
/// OnReload, before a table that was loaded before is emptied, and OnAllLoadEnd. Rows never move
/// and are never freed; a reload makes new ones. A row that parses something on first use keeps it
/// in a `mutable` member.
template <class Row, class Id>
struct Table : IConfig {
    using Key = Id;
    using Argument = std::conditional_t<std::same_as<Id, std::string>, std::string_view, Id>;
    using Index = OrderedMap<Id, const Row*>;

    static inline Index& Alls = *new Index;

    static const Index& GetAll() { return Alls; }
    static const Row* TryGetValue(Argument id)
    {
        auto row = Alls.find(id);
        return row == Alls.end() ? nullptr : row->second;
    }
    static bool TryGetValue(Argument id, const Row*& row) { return (row = TryGetValue(id)); }
    static bool Has(Argument id) { return TryGetValue(id); }
    /// Logs a key that is not there.
    static const Row* Get(Argument id)
    {
        auto* row = TryGetValue(id);
        if (!row)
            TableEntry::logMissing(typeName<Row>(), filled("{0}", id));
        return row;
    }

    /// For the hooks, which may still change the rows.
    template <class F>
    static void eachRow(F&& visit)
    {
        for (auto& [id, row] : Alls)
            visit(const_cast<Row&>(*row));
    }

    /// The rows of every load so far, in blocks that never grow.
    static inline std::vector<std::vector<Row>>& rows = *new std::vector<std::vector<Row>>;
    static inline bool wasLoaded = false;
};

template <class Row>
constexpr TableEntry table()
{
    return {&typeOf<Row>,
            [](size_t rows) {
                if constexpr (requires { Row::OnReload(); })
                    if (Row::wasLoaded)
                        TableEntry::callHook(typeOf<Row>(), "OnReload", [] { Row::OnReload(); });
                Row::wasLoaded = true;
                Row::Alls.clear();
                Row::Alls.reserve(rows);
            },
            [](size_t rowsLeft) -> void* {
                if (Row::rows.empty() || Row::rows.back().size() == Row::rows.back().capacity())
                    Row::rows.emplace_back().reserve(std::min<size_t>(rowsLeft, 64));
                return &Row::rows.back().emplace_back();
            },
            [] {
                const Row& row = Row::rows.back().back();
                return Row::Alls.emplace(row.id, &row).second;
            },
            [] { Row::rows.back().pop_back(); },
            [] {
                if constexpr (requires { Row::OnAllLoadEnd(); })
                    TableEntry::callHook(typeOf<Row>(), "OnAllLoadEnd",
                                         [] { Row::OnAllLoadEnd(); });
            },
            [](const std::function<void(void*)>& visit) {
                Row::eachRow([&](Row& row) { visit(&row); });
            },
            [](const Any& key) -> Any {
                typename Row::Key id{};
                return adapt(typeOf<typename Row::Key>(), &id, key) ? Row::Get(id) : nullptr;
            },
            [] {
                AnyList all;
                for (auto& [id, row] : Row::Alls)
                    all.push_back(row);
                return all;
            }};
}
