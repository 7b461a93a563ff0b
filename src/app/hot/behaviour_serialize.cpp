/*
 * Turns the serialized fields of a scripted object into bytes and back. Writer takes the fields
 * that IL::Help lists for the type and writes each as two sized blocks, name and value; Reader
 * walks such blocks and sets the fields whose names it still finds. Both recurse by the form of
 * the declared type, so a nested object is a row of the same kind inside a value. References
 * become indexes into the list of EngineObject beside the bytes, so the bytes can only be read
 * with the list that they were written with.
 */
#include "app/hot/behaviour_serialize.h"

#include "app/hot/l.h"
#include "foundation/codes/varints.h"

namespace qel::BehaviourSerialize {
namespace {

using namespace BinaryWRExtensions;
using Form = SerializeType::Form;

class Reader {
public:
    explicit Reader(const std::vector<EngineObject>& objs) : objs_(objs) {}

    void readFields(const RefType& object, BinaryReader in) const
    {
        auto fields = IL::Help::GetSerializeField(object.type);
        // The guard is around the whole loop: a failure ends this row, and the fields set before
        // it stay set. A nested object comes back here with a guard of its own, so the outer row
        // goes on after it.
        L::Guard([&] {
            while (in.left() > 0) {
                auto name = in.readText(Read7BitEncodedInt(in));
                // The value is cut out by its size before the name is looked up. An unknown field
                // is thus skipped whole, and no read runs on into the next field.
                BinaryReader value(in.readBytes(Read7BitEncodedInt(in)));
                auto field = std::ranges::find(fields, name, &SerializeField::name);
                // An empty value stands for none, and the field keeps what it has. An empty text
                // does overwrite, since its length 0 still takes one byte.
                if (value.left() > 0 && field != fields.end())
                    object.SetField(name, read(field->type, object.GetField(name), value));
            }
        });
    }

private:
    /// `present` is the value so far; an object is filled, not replaced.
    Any read(const SerializeType& type, const Any& present, BinaryReader& in) const
    {
        switch (type.form) {
        case Form::Number: {
            Any number = Any::make(*type.type.native);
            // A number is stored without a size of its own. Its width comes from the declared
            // type, so that must be as wide as when it was written.
            ByteView bytes = in.readBytes(int64_t(number.type().size));
            std::memcpy(number.data(), bytes.data(), bytes.size());
            return number;
        }
        case Form::Text:
            return std::string(in.readText(Read7BitEncodedInt(in)));
        case Form::Reference:
            // An index beyond the list makes at() throw, which ends the row in readFields.
            return referred(objs_.at(in.read<uint16_t>()), *type.type.native);
        case Form::Object: {
            RefType object = RefType::Of(present.isNone() ? IL::Help::Create(type.type) : present);
            readFields(object, in);
            return object.instance;
        }
        default:
            return readItems(type, present, in);
        }
    }

    Any readItems(const SerializeType& type, const Any& present, BinaryReader& in) const
    {
        const uint32_t count = Read7BitEncodedUInt(in);
        // Checked before the list is made, so a damaged count can't ask for a huge one: 1000
        // elements with 3 bytes left throw.
        if (count > in.left())
            throw FormatError(filled("{0} elements in {1} bytes", count, in.left()));
        AnyList* old = present.as<AnyList>();
        // With an equal count the old elements serve as the present values, so that objects in the
        // list are filled. With any other count all of them start as none and objects are created.
        AnyList items = old && old->size() == count ? *old : AnyList(count);
        for (Any& item : items) {
            if (type.isPacked()) {
                item = read(*type.element, item, in);
                continue;
            }
            BinaryReader own(in.readBytes(Read7BitEncodedInt(in)));
            // An empty element becomes none, unlike an empty field, which keeps its value.
            item = own.left() > 0 ? read(*type.element, item, own) : Any();
        }
        return items;
    }

    static Any referred(const EngineObject& entry, const Type& wanted)
    {
        if (entry.asset)
            return entry.asset;
        if (!entry.object || !wanted.is(typeOf<Component>()))
            return entry.object ? Any(entry.object) : Any();
        // Writer stores just the scene object of a component, so the component is looked up on it
        // again by the declared type. If the object has none of that type, the answer is none.
        Ptr<Component> component = entry.object->get(wanted);
        return component ? Any(Ref(component)) : Any();
    }

    const std::vector<EngineObject>& objs_;
};

class Writer {
public:
    explicit Writer(std::vector<EngineObject>& objs) : objs_(objs) {}

    Bytes fieldsOf(const RefType& object)
    {
        BinaryWriter out;
        for (auto& [name, type] : IL::Help::GetSerializeField(object.type)) {
            writeSized(out, bytesOf(name));
            writeSized(out, valueOf(type, object.GetField(name)));
        }
        return out.bytes;
    }

private:
    static void writeSized(BinaryWriter& out, ByteView bytes)
    {
        // The size goes seven bits to a byte: up to 127 takes one byte, 200 takes two.
        Write7BitEncodedInt(out, int32_t(bytes.size()));
        out.writeBytes(bytes);
    }

    Bytes valueOf(const SerializeType& type, const Any& value)
    {
        BinaryWriter out;
        if (type.form == Form::Number) {
            // Fitted to the declared type first, since Reader takes the width from that type and
            // not from the value.
            Any number = fittedTo(*type.type.native, value, "a stored field");
            out.writeBytes({static_cast<uint8_t*>(number.data()), number.type().size});
        } else if (type.form == Form::Text) {
            writeSized(out, bytesOf(value.to<std::string>()));
        } else if (value.isNone()) {
            return {};
        } else if (type.form == Form::Reference) {
            out.write(indexOf(value));
        } else if (type.form == Form::Object) {
            return fieldsOf(RefType::Of(value));
        } else {
            writeItems(out, type, value);
        }
        return out.bytes;
    }

    void writeItems(BinaryWriter& out, const SerializeType& type, const Any& value)
    {
        AnyList items;
        if (!adapt(typeOf<AnyList>(), &items, value))
            throw BadValue(filled("{0} is no list", value.type().name));
        Write7BitEncodedInt(out, int32_t(items.size()));
        for (auto& item : items) {
            Bytes bytes = valueOf(*type.element, item);
            // Packed elements follow each other without sizes: three of four bytes each make 12
            // bytes after the count. The others need a size, also to tell a none, which has size
            // 0.
            if (type.isPacked())
                out.writeBytes(bytes);
            else
                writeSized(out, bytes);
        }
    }

    uint16_t indexOf(const Any& value)
    {
        EngineObject entry;
        if (auto component = value.as<Component>())
            entry.object = &component->object();
        else
            entry = {value.as<SceneObject>(), value.as<Asset>()};
        auto at = std::ranges::find(objs_, entry);
        // An entry that is already listed keeps its index, and a new one goes to the end, so
        // indexes written earlier stay right.
        if (at == objs_.end())
            at = objs_.insert(at, entry);
        return uint16_t(at - objs_.begin());
    }

    std::vector<EngineObject>& objs_;
};

} // namespace

void MergeFrom(const RefType& object, ByteView bytes, const std::vector<EngineObject>& objs)
{
    Reader(objs).readFields(object, BinaryReader(bytes));
}

Bytes WriteTo(const RefType& object, std::vector<EngineObject>& objs)
{
    return Writer(objs).fieldsOf(object);
}

} // namespace qel::BehaviourSerialize
