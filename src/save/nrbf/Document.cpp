/*
 * Takes a binary stream of .NET records apart in a single pass, which the constructor runs to the
 * end. The cursor `at` moves through the bytes while objects and their members are entered in two
 * flat tables, `objects` and `values`, that point to each other by index. References are kept as
 * plain numbers and looked up only in Take, so an object may be referred to before its record has
 * come. Texts and numbers stay in the bytes and are decoded when asked for.
 */
#include "save/nrbf/Document.h"

namespace game::nrbf {

Document::Document(std::string_view bytes) : bytes(bytes) {
    // Comes first because places and indices are stored in uint32_t, which a stream of at most 8
    // << 20 bytes can't overflow.
    if (bytes.size() > MAX_SIZE) throw FormatError(fmt::format("{} bytes are too many", bytes.size()));
    ReadHeader();
    // What follows MessageEnd is not looked at. A stream without that record runs into the check
    // in Skip and throws.
    for (RecordType record = NextRecord(); record != RecordType::MessageEnd; record = NextRecord())
        ReadTopRecord(record);
}

Document::Value Document::Root() const {
    // Looked up only here, so a document can be built without a root and fail at this call.
    auto found = referable.find(rootId);
    if (found == referable.end()) throw FormatError("there is no root object");
    return {.place = found->second, .kind = Value::Kind::Object};
}

// Null throws like any other value that is no object, so a caller that allows null has to check
// the kind first. The answer stays valid because `objects` grows only during construction.
const Document::Object& Document::Take(Value value) {
    uint32_t number = value.place;
    if (value.kind == Value::Kind::Reference) {
        // The cast back restores negative numbers: -3 was stored as 4294967293 and becomes -3
        // again.
        auto found = referable.find(int32_t(value.place));
        if (found == referable.end()) throw FormatError(fmt::format("object {} is missing", int32_t(value.place)));
        number = found->second;
    } else if (value.kind != Value::Kind::Object) {
        throw FormatError("there is no object where one belongs");
    }
    Object& object = objects[number];
    if (std::exchange(object.isTaken, true)) throw FormatError("an object stands in two places");
    return object;
}

std::string_view Document::Text(Value value) const {
    if (value.kind != Value::Kind::Text) throw FormatError("there is no text where one belongs");
    // The place is that of the length, not of the first letter. It is copied because TextAt moves
    // what it is given.
    size_t place = value.place;
    return TextAt(place);
}

const char* Document::Skip(size_t size) {
    // Next reads through here, so this one check bounds its reads. Comparing with what is left,
    // instead of adding to `at` first, can't overflow.
    if (size > Left()) throw FormatError("the stream ends too early");
    at += size;
    return bytes.data() + at - size;
}

PrimitiveType Document::NextPrimitiveType() {
    auto type = PrimitiveType(Next<uint8_t>());
    if (SizeOf(type) == 0) throw FormatError(fmt::format("there is no primitive type {}", int(type)));
    return type;
}

std::string_view Document::TextAt(size_t& place) const {
    uint64_t length = 0;
    // The length comes in groups of seven bits, lowest first, and a set high bit says that another
    // follows: 0xAC 0x02 gives 44 + (2 << 7) = 300. Shifts up to 28 allow five groups, whose 35
    // bits need the 64-bit length.
    for (int shift = 0;; shift += 7) {
        if (place >= bytes.size() || shift > 28) throw FormatError("a text has no sound length");
        uint8_t group = uint8_t(bytes[place++]);
        length |= uint64_t(group & 0x7f) << shift;
        if (group < 0x80) break;
    }
    if (length > bytes.size() - place) throw FormatError("a text is longer than the stream");
    place += length;
    return bytes.substr(place - length, length);
}

uint32_t Document::NextCount() {
    int32_t count = Next<int32_t>();
    if (count < 0 || size_t(count) > Left()) throw FormatError(fmt::format("a count of {} can't be", count));
    return uint32_t(count);
}

void Document::ReadHeader() {
    if (NextRecord() != RecordType::StreamHeader) throw FormatError("this is no stream of records");
    rootId = Next<int32_t>();
    Next<int32_t>();   // skips the number of the header object: saves have none
    // Declared one after the other, major is surely read before minor; as arguments of one call,
    // their order would be open.
    int32_t major = Next<int32_t>(), minor = Next<int32_t>();
    if (major != 1 || minor != 0)
        throw FormatError(fmt::format("version {}.{} of the format is unknown", major, minor));
}

void Document::ReadLibrary() {
    Next<int32_t>();
    NextText();
}

void Document::ReadTopRecord(RecordType record) {
    switch (record) {
        case RecordType::BinaryLibrary: return ReadLibrary();
        case RecordType::BinaryArray: return ReadObjectArray();
        case RecordType::ArraySinglePrimitive: return ReadPrimitiveArray();
        default: {
            // ReadObject consumes the number without handing it out, so its place is kept and read
            // again. Read checks no bounds, but ReadObject has already passed these bytes. Records
            // that describe no object make it throw.
            size_t start = at;
            Value object = ReadObject(record, 0);
            AddReferable(Read<int32_t>(start), object.place);
        }
    }
}

Document::Value Document::ReadValue(PrimitiveType type, int depth) {
    uint32_t place = uint32_t(at);
    if (type != PrimitiveType::None) {
        Skip(SizeOf(type));
        return {.place = place, .kind = Value::Kind::Primitive, .type = type};
    }
    RecordType record = NextRecord();
    // A library may be announced right before the object that needs it, even in the middle of
    // another object's members.
    while (record == RecordType::BinaryLibrary) {
        ReadLibrary();
        record = NextRecord();
    }
    switch (record) {
        case RecordType::ObjectNull: return {};
        case RecordType::MemberReference: return {.place = uint32_t(Next<int32_t>()), .kind = Value::Kind::Reference};
        case RecordType::ObjectString: {
            Next<int32_t>();   // skips the text's number: nothing refers to texts
            uint32_t start = uint32_t(at);
            NextText();
            return {.place = start, .kind = Value::Kind::Text};
        }
        // A nested object is reached only through this value: its own number isn't entered in
        // `referable`, so a reference to it would be reported as missing.
        default: return ReadObject(record, depth + 1);
    }
}

Document::Value Document::ReadObject(RecordType record, int depth) {
    // Bounds the recursion between ReadObject and ReadValue, and with it the call stack. The
    // outermost object has depth 0, so 17 levels pass.
    if (depth > MAX_DEPTH) throw FormatError("objects stand too deep in each other");
    int32_t id = Next<int32_t>();
    const Class& type = ReadClass(record, id);
    uint32_t count = uint32_t(type.members.size());
    // The members get one unbroken block before any of them is read, since nested objects append
    // their own: with 10 values present, three members take 10 to 12 and a nested object starts at
    // 13.
    uint32_t first = ReserveValues(count);
    uint32_t number = uint32_t(objects.size());
    objects.push_back({.type = &type, .first = first, .count = count});
    for (uint32_t i = 0; i < count; ++i) {
        // Read into a local first: ReadValue can enlarge `values`, and a reference into it from
        // before the call would dangle.
        Value value = ReadValue(type.types[i], depth);
        values[first + i] = value;
    }
    return {.place = number, .kind = Value::Kind::Object};
}

const Document::Class& Document::ReadClass(RecordType record, int32_t id) {
    if (record == RecordType::ClassWithId) {
        // The number is that of an earlier object that brought the class description along, not of
        // the class itself.
        auto described = descriptions.find(Next<int32_t>());
        if (described == descriptions.end()) throw FormatError("an object has no class");
        return *described->second;
    }
    bool isSystem = record == RecordType::SystemClassWithMembersAndTypes;
    if (!isSystem && record != RecordType::ClassWithMembersAndTypes) {
        throw FormatError(fmt::format("a record of type {} has no place here", int(record)));
    }
    // A deque keeps its elements in place as it grows, so the pointers in `descriptions` and
    // `objects` stay valid.
    Class& type = classes.emplace_back();
    type.name = NextText();
    type.members.resize(NextCount());
    for (std::string_view& name : type.members) name = NextText();
    // The type bytes of all members come first, then the details of each in the same order, which
    // ReadDeclaration takes from the cursor.
    std::string_view declared(Skip(type.members.size()), type.members.size());
    for (char member : declared) type.types.push_back(ReadDeclaration(MemberType(member)));
    if (!isSystem) Next<int32_t>();   // skips the number of the class's library
    // Entered before the members are read, so that an object nested in this one can already use
    // the same class.
    if (!descriptions.emplace(id, &type).second) throw FormatError("two classes are described under one number");
    return type;
}

// The primitive type of a member or element, or None when each has a record of its own.
PrimitiveType Document::ReadDeclaration(MemberType type) {
    switch (type) {
        case MemberType::Primitive: return NextPrimitiveType();
        // The element type is read only to move the cursor on; the array's own record names it
        // again.
        case MemberType::PrimitiveArray: NextPrimitiveType(); break;
        case MemberType::SystemClass: NextText(); break;
        case MemberType::Class:
            NextText();
            Next<int32_t>();   // skips the number of the class's library
            break;
        case MemberType::String:
        case MemberType::Object:
        case MemberType::ObjectArray:
        case MemberType::StringArray: break;
        default: throw FormatError(fmt::format("there is no type {} of members", int(type)));
    }
    return PrimitiveType::None;
}

void Document::ReadObjectArray() {
    int32_t id = Next<int32_t>();
    auto shape = ArrayShape(Next<uint8_t>());
    int32_t dimensions = Next<int32_t>();
    if (shape != ArrayShape::Single || dimensions != 1) throw FormatError("an array has more than one dimension");
    uint32_t count = Next<uint32_t>();   // nulls take less than a byte each
    PrimitiveType elements = ReadDeclaration(MemberType(Next<uint8_t>()));
    if (elements != PrimitiveType::None) throw FormatError("an array of plain numbers is written as one of objects");
    // The unchecked count is bounded here, before any memory is taken for it. The new values start
    // as null, so a run of nulls needs no writing.
    uint32_t first = ReserveValues(count);
    AddReferable(id, uint32_t(objects.size()));
    objects.push_back({.first = first, .count = count});
    for (uint32_t i = 0; i < count;) {
        if (uint32_t nulls = SkipNulls()) {
            // Compared with the rest instead of added to i, which could wrap around. With 10
            // places and i at 7, a run of 4 is refused.
            if (nulls > count - i) throw FormatError("an array holds more than its length");
            i += nulls;
        } else {
            Value value = ReadValue(elements, 0);
            values[first + i++] = value;
        }
    }
}

uint32_t Document::SkipNulls() {
    size_t start = at;
    RecordType record = NextRecord();
    if (record == RecordType::ObjectNullMultiple256) return Next<uint8_t>();
    if (record == RecordType::ObjectNullMultiple) return Next<uint32_t>();
    // Goes back to before the record, so that ReadValue finds it whole. A single ObjectNull is
    // left to it as well.
    at = start;
    return 0;
}

void Document::ReadPrimitiveArray() {
    int32_t id = Next<int32_t>();
    uint32_t count = NextCount();
    PrimitiveType elements = NextPrimitiveType();
    // The elements stay in the bytes and get no places in `values`, so they have to be read with
    // Read from here on, not with At.
    uint32_t first = uint32_t(at);
    Skip(size_t(count) * SizeOf(elements));
    AddReferable(id, uint32_t(objects.size()));
    objects.push_back({.elements = elements, .first = first, .count = count});
}

// But for a few spare places in lists, each value takes a byte or more: more values than bytes are a lie.
uint32_t Document::ReserveValues(uint32_t count) {
    size_t first = values.size();
    // The limit holds for the values of all objects together: in a stream of 1000 bytes with 990
    // values, 11 more are refused.
    if (first + count > bytes.size()) throw FormatError("the stream promises more than it can hold");
    values.resize(first + count);
    return uint32_t(first);
}

void Document::AddReferable(int32_t id, uint32_t object) {
    // An emplace doesn't replace an existing entry, and a second object under the same number
    // would make references ambiguous.
    if (!referable.emplace(id, object).second) throw FormatError(fmt::format("there are two objects {}", id));
}

}   // namespace game::nrbf
