/*
 * Reads the columns of binary tables into C++ objects, or passes over them, guided by a
 * description made from reflection. columnOf builds one Column for each type on first use, with
 * describe choosing its form and linking the columns of keys, elements and members. readColumn
 * then picks a reader by that form, while skipMembers and skip walk the same bytes without keeping
 * a result. Both paths must consume exactly the same bytes for each form, so a change to one needs
 * its twin. A script may take over the reading of some records, and openColumnsToScripts offers
 * the text formats to scripts.
 */
#include "config/column.h"

#include "config/block_type.h"
#include "config/lang_text.h"
#include "config/rewards.h"
#include "engine/math.h"
#include "engine/reflection/adapt.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "engine/text/utf.h"
#include "foundation/codes/varints.h"
#include "foundation/log/log.h"
#include "foundation/values/netenums.h"
#include "foundation/values/str2enum.h"

namespace {

using namespace BinaryWRExtensions;

// Bounds the recursion that data can cause, since a record may hold itself. Depth grows by one on
// entering a record and not for lists or maps; 64 still passes and 65 throws.
constexpr int deepest = 64;

// Parts are split at underscores and go to the members in the order reflect gives them: "1_2" sets
// the first to 1 and the second to 2. Empty text yields the default vector, while a part that is
// no number throws.
template <class V>
V readVector(std::string_view text)
{
    V vector;
    if (text.empty())
        return vector;
    auto left = text;
    V::reflect([&](std::string_view, float V::*member) {
        auto part = left.substr(0, left.find('_'));
        // Drops the part and its underscore. The last part has none, so for "2" the size plus one
        // would be 2 with only 1 character left; min keeps the cut inside the text.
        left.remove_prefix(std::min(part.size() + 1, left.size()));
        auto number = parseNumber<float>(part);
        if (!number)
            throw FormatError(filled("no vector: {0}", text));
        vector.*member = *number;
    });
    return vector;
}

TQ::NetProto::RewardType readRewardType(std::string_view text)
{
    auto code = parseNumber<int32_t>(text);
    if (!code)
        throw FormatError(filled("no type of a reward: {0}", text));
    return TQ::NetProto::CodeToEnum::ToRewardType(*code);
}

// Each character is a digit of its own, not part of one number: "12" gives Water | Stone, which is
// 3. Other characters add nothing and empty text gives Null, so this cannot fail.
TQ::BlockType readBlockMask(std::string_view text)
{
    int32_t mask = 0;
    for (char digit : text)
        mask |= digit == '1'   ? int32_t(TQ::BlockType::Water)
                : digit == '2' ? int32_t(TQ::BlockType::Stone)
                               : 0;
    return TQ::BlockType(mask);
}

void acceptAll(std::string_view) {}

// parse writes into an object that already exists. The two checks return nothing and object by
// throwing: check is used when a column is skipped, checkStrictly when a script supplies the text.
struct TextForm {
    const Type* type;
    bool (*parse)(std::string_view text, void* value);
    void (*check)(std::string_view text);
    void (*checkStrictly)(std::string_view text);
};

template <auto function>
void parseWith(std::string_view text)
{
    function(text);
}

// The type is deduced from what the function returns, so a row in the table below needs just the
// function. By default both checks run the function and drop its result.
template <auto function>
TextForm textForm(void (*check)(std::string_view) = parseWith<function>,
                  void (*checkStrictly)(std::string_view) = parseWith<function>)
{
    using T = decltype(function(std::string_view()));
    return {&typeOf<T>(),
            [](std::string_view text, void* value) {
                *static_cast<T*>(value) = function(text);
                return true;
            },
            check, checkStrictly};
}

/// The types that are one text in the file although nothing about them says so.
const std::vector<TextForm>& textForms()
{
    // Rewards and costs are not looked at when skipped, but are checked when they come from a
    // script.
    static const std::vector<TextForm> forms = {
        textForm<&readVector<Vector2>>(),
        textForm<&readVector<Vector3>>(),
        textForm<&readRewardType>(),
        textForm<&readBlockMask>(acceptAll),
        textForm<&Config::AttributeMap::ReaderBinary>(Config::CheckAttributes),
        textForm<&Config::RewardSO::ReadRewardSOs>(acceptAll, Config::CheckRewards),
        textForm<&Config::CostSO::ReadCostSOs>(acceptAll, Config::CheckCosts),
    };
    return forms;
}

// Parsed and LangText are missing here because describe settles them before it asks for the kind.
std::optional<Column::Form> formOf(Kind kind)
{
    switch (kind) {
    case Kind::Bool:
        return Column::Bool;
    case Kind::Int32:
        return Column::Int32;
    case Kind::Int64:
        return Column::Int64;
    case Kind::Float:
        return Column::Float;
    case Kind::Text:
        return Column::Text;
    case Kind::Enum:
        return Column::Enum;
    case Kind::List:
        return Column::List;
    case Kind::Map:
        return Column::Map;
    case Kind::Optional:
        return Column::Optional;
    case Kind::Object:
        return Column::Record;
    default:
        return {};
    }
}

void describe(Column& column)
{
    const Type& type = *column.type;
    column.parse = type.parse;
    // An entry of the table takes precedence over the parse function that the type itself brings.
    for (auto& form : textForms())
        if (form.type == &type) {
            column.parse = form.parse;
            column.check = form.check;
            column.checkStrictly = form.checkStrictly;
        }
    // The order matters: a type with a parse function is one text in the file, even if its kind
    // would make it a record read member by member.
    auto form = column.parse                     ? Column::Parsed
                : &type == &typeOf<::LangText>() ? Column::LangText
                                                 : formOf(type.kind);
    assert(form && "a type that cannot stand in a table");
    // Set before the lines below descend into other columns: a record that holds itself meets its
    // own unfinished column there, and its form is already asked for.
    column.form = *form;
    if (column.form == Column::Parsed || column.form == Column::LangText)
        return;
    if (type.key)
        column.key = &columnOf(type.key());
    if (type.element && column.form != Column::Enum)
        column.element = &columnOf(type.element());
    // A script can replace the reading of an optional record; the method is looked up by the name
    // of the record, not of the optional.
    if (column.form == Column::Optional && column.element->form == Column::Record)
        column.reader = hotfix::find(column.element->type->name, "__Hotfix_Read");
    if (column.form == Column::List && column.element->reader)
        column.reader = hotfix::find(column.element->element->type->name, "__Hotfix_Reads");
    // The order of the fields is the order in the file, for reading and skipping alike. Fixed
    // fields take no bytes there.
    if (column.form == Column::Record)
        for (auto& field : type.fields)
            if (!field.fixed)
                column.members.push_back({field.name, field.offset, &columnOf(field.type())});
}

// The length comes first as a variable-length number. The result is a view and does not own its
// text.
[[gnu::always_inline]] inline std::string_view readText(BinaryReader& reader)
{
    return reader.readText(Read7BitEncodedUInt(reader));
}

void readString(BinaryReader& reader, std::string& value)
{
    auto text = readText(reader);
    if (isUtf8(text)) [[likely]]
        value.assign(text);
    else
        value = cleanUtf8(text);
}

bool parse(const Column& column, std::string_view text, void* value)
{
    // The cleaned text is a temporary that lives until the parse returns, so a parse function must
    // not keep the view.
    return isUtf8(text) ? column.parse(text, value) : column.parse(cleanUtf8(text), value);
}

/// A failure leaves the place empty and the load goes on.
void readPlace(BinaryReader& reader, const Column& column, void* value)
{
    // The whole text is taken before it is parsed, so after a failure the reader already stands at
    // the next place.
    auto text = readText(reader);
    bool mayBeNone = column.form == Column::Optional;
    if (mayBeNone && text.empty())
        return;
    auto& parsed = mayBeNone ? *column.element : column;
    bool good = false;
    try {
        good = parse(parsed, text, mayBeNone ? column.type->pointer->make(value) : value);
    } catch (const std::exception& error) {
        Log::Error("type:{0} Read Error!", parsed.type->shortName());
        Log::Exception(error);
    }
    // make has already put an object there, which has to go again if its text proved bad.
    if (mayBeNone && !good)
        column.type->pointer->reset(value);
}

/// False unless a script reads such columns in place of the client.
bool readByScript(BinaryReader& reader, const Column& column, void* value)
{
    if (!column.reader || !column.reader->isFilled()) [[likely]]
        return false;
    // The script gets the reader itself, not a copy, and so moves it on. It must consume exactly
    // the bytes of this column, or all that follows is misread.
    Any file = &reader;
    Any made = column.reader->method().call(nullptr, {&file, 1});
    column.type->assign(value, made.data());
    return true;
}

void readOptional(BinaryReader& reader, const Column& column, void* value, int depth)
{
    if (readByScript(reader, column, value))
        return;
    // A parsed element has no flag before it; empty text stands for none.
    if (column.element->form == Column::Parsed)
        return readPlace(reader, column, value);
    if (!reader.read<bool>())
        return;
    void* made = column.type->pointer->make(value);
    // Goes straight to the members, because readColumn would expect a flag for the record and the
    // optional's flag has just been read.
    if (column.element->form == Column::Record)
        readMembers(reader, *column.element, made, depth + 1);
    else
        readColumn(reader, *column.element, made, depth);
}

void readList(BinaryReader& reader, const Column& column, void* value, int depth)
{
    if (readByScript(reader, column, value))
        return;
    size_t count = Read7BitEncodedUInt(reader);
    auto& list = *column.type->list;
    auto& element = *column.element;
    size_t size = element.type->size, room = 0;
    char* items = nullptr;
    for (size_t i = 0; i < count; ++i, items += size) {
        if (i == room) { // the count may be wrong, so memory follows what was really read
            // A count of 100 with enough data gives room for 16, then 48, then 100. A count of
            // 1000000 with 5 bytes left gives 5; once these are used up the room cannot grow, and
            // the list ends in EndOfStream.
            room = std::min({count, i * 2 + 16, i + reader.left()});
            if (room == i)
                throw EndOfStream();
            list.resize(value, room);
            // Growing may move the items, so the pointer is fetched anew.
            items = static_cast<char*>(list.at(value, i));
        }
        // Within a list a bad text costs just its own place, whereas a parsed column outside lists
        // and optionals lets the exception through.
        if (element.form == Column::Parsed)
            readPlace(reader, element, items);
        else
            readColumn(reader, element, items, depth);
    }
}

void readMap(BinaryReader& reader, const Column& column, void* value, int depth)
{
    for (uint32_t left = Read7BitEncodedUInt(reader); left > 0; --left) {
        Any key = Any::make(*column.key->type);
        readColumn(reader, *column.key, key.data(), depth);
        bool isNew;
        void* item = column.type->map->insert(value, key.data(), isNew);
        if (!isNew)
            throw FormatError(filled("the key {0} is there twice", key));
        readColumn(reader, *column.element, item, depth);
    }
}

void readEnum(BinaryReader& reader, const Column& column, void* value, int)
{
    auto text = readText(reader);
    auto number = Str2Enum::parse(column.type->enumeration(), text);
    // Empty text silently means 0; an unknown name is logged and becomes 0 too.
    if (!number && !text.empty())
        Log::Error("{0} not to {1}!", text, column.type->name);
    int64_t written = number.value_or(0);
    // Copies as many bytes as the enum has, which relies on the low byte coming first: 5 in a
    // one-byte enum copies the byte 5.
    std::memcpy(value, &written, column.type->size);
}

void skipText(BinaryReader& reader, const Column& column)
{
    auto text = readText(reader);
    if (column.check)
        column.check(text);
    else
        parse(column, text, Any::make(*column.type).data());
}

void skipComposed(BinaryReader& reader, const Column& column, int depth);

/// Most numbers have one or two bytes, and nobody could foretell which.
template <auto read>
[[gnu::always_inline]] inline void skipNumber(BinaryReader& reader)
{
    // Looks ahead on a copy, so the real reader stays put. Bit 7 of a byte says that another
    // follows: 05 gives length 1, and 85 01 reads as 0x0185, whose bit 7 is set, so 2. If both
    // bytes have it, the full read below takes over.
    if (BinaryReader ahead = reader; ahead.left() >= 2) {
        auto two = ahead.read<uint16_t>();
        if ((two & 0x8080) != 0x8080)
            return void(reader.readBytes(1 + (two >> 7 & 1)));
    }
    read(reader);
}

/// The load runs through here for every value of the file.
[[gnu::always_inline]] inline void skip(BinaryReader& reader, const Column& column, int depth)
{
    switch (column.form) {
    case Column::Bool:
        return void(reader.readByte());
    case Column::Int32:
        return skipNumber<Read7BitEncodedInt>(reader);
    case Column::Int64:
        return skipNumber<Read7BitEncodedLong>(reader);
    case Column::Float:
        return void(reader.readBytes(sizeof(float)));
    case Column::Text:
    case Column::LangText:
    case Column::Enum:
        return void(readText(reader));
    default:
        skipComposed(reader, column, depth);
    }
}

void skipList(BinaryReader& reader, const Column& element, int depth)
{
    for (size_t left = Read7BitEncodedUInt(reader); left > 0; --left)
        if (element.form == Column::Parsed) // a failure would only leave its place empty
            readText(reader);
        else
            skip(reader, element, depth);
}

void skipOptional(BinaryReader& reader, const Column& element, int depth)
{
    if (element.form == Column::Parsed)
        readText(reader);
    else if (!reader.read<bool>())
        return;
    else if (element.form == Column::Record)
        skipMembers(reader, element, depth + 1);
    else
        skip(reader, element, depth);
}

/// The forms that hold others, or that have something to check.
[[gnu::noinline]] void skipComposed(BinaryReader& reader, const Column& column, int depth)
{
    // Even a skipped column goes to the script, since its reader decides how many bytes belong to
    // it; the result is discarded.
    if (column.reader && readByScript(reader, column, Any::make(*column.type).data()))
        return;
    switch (column.form) {
    case Column::Parsed:
        return skipText(reader, column);
    case Column::List:
        return skipList(reader, *column.element, depth);
    case Column::Map: // whose keys must differ
        return readColumn(reader, column, Any::make(*column.type).data(), depth);
    case Column::Optional:
        return skipOptional(reader, *column.element, depth);
    default:
        // Only records get here, as skip deals with the simple forms itself.
        if (reader.read<bool>())
            skipMembers(reader, column, depth + 1);
    }
}

using ReadForm = void (*)(BinaryReader& reader, const Column& column, void* value, int depth);

/// Makes one of a function that needs no more than the data.
template <auto read>
void plain(BinaryReader& reader, const Column&, void* value, int)
{
    using T = decltype(read(reader));
    *static_cast<T*>(value) = read(reader);
}

/// In the order of Column::Form.
constexpr ReadForm readers[] = {
    plain<[](BinaryReader& reader) { return reader.read<bool>(); }>,
    plain<Read7BitEncodedInt>,
    plain<Read7BitEncodedLong>,
    plain<[](BinaryReader& reader) { return reader.read<float>(); }>,
    [](BinaryReader& reader, const Column&, void* value, int) {
        readString(reader, *static_cast<std::string*>(value));
    },
    [](BinaryReader& reader, const Column&, void* value, int) {
        // Stores the text untranslated, unlike the script path at the end.
        readString(reader, static_cast<LangText*>(value)->lang);
    },
    readEnum,
    [](BinaryReader& reader, const Column& column, void* value, int) {
        parse(column, readText(reader), value);
    },
    readList,
    readMap,
    readOptional,
    [](BinaryReader& reader, const Column& column, void* value, int depth) {
        // Without the flag the members keep what they had.
        if (reader.read<bool>())
            readMembers(reader, column, value, depth + 1);
    },
};

} // namespace

const Column& columnOf(const Type& type)
{
    static std::unordered_map<const Type*, std::unique_ptr<Column>> columns;
    auto& column = columns[&type];
    if (!column) {
        // The entry exists before it is described, which ends the recursion. Columns are held by
        // pointer, so their addresses stay valid as the map grows.
        column = std::make_unique<Column>();
        column->type = &type;
        describe(*column); // which may come back here for a record that holds itself
    }
    return *column;
}

void readColumn(BinaryReader& reader, const Column& column, void* value, int depth)
{
    readers[column.form](reader, column, value, depth);
}

void readMembers(BinaryReader& reader, const Column& record, void* object, int depth)
{
    if (depth > deepest)
        throw FormatError("records are nested too deeply");
    for (auto& member : record.members)
        readColumn(reader, *member.column, static_cast<char*>(object) + member.offset, depth);
}

void skipMembers(BinaryReader& reader, const Column& record, int depth)
{
    if (depth > deepest)
        throw FormatError("records are nested too deeply");
    for (auto& member : record.members)
        skip(reader, *member.column, depth);
}

void openColumnsToScripts()
{
    // The lambda keeps a reference to the form, which holds because the table is static and never
    // changes.
    for (auto& form : textForms())
        readTextsOf(*form.type, [&form](std::string_view text, void* value) {
            // Checked first, so a refused text leaves the value untouched.
            form.checkStrictly(text);
            form.parse(text, value);
        });
    readTextsOf(typeOf<LangText>(), [](std::string_view text, void* value) {
        auto& shown = *static_cast<LangText*>(value);
        shown.lang = text;
        translate(shown);
    });
}
