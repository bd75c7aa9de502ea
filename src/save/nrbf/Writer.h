/*
 * Turns an object into the bytes that Reader takes apart. Write puts down the header and the root,
 * then works through the queue of arrays that turned up on the way, which may add further arrays
 * to it. The Member overloads choose the form of a value by its type, and Object walks the members
 * in the order Schema gives, first to describe the class and then for the values. All of them
 * append to one output and draw ids from one counter, so the order of the calls is the order of
 * the stream.
 */
#pragma once

#include "save/nrbf/Schema.h"

#include <cstring>

namespace game::nrbf {

// Writes one object and all that hangs on it. Arrays follow behind the object that holds them, as the format wants it;
// everything else stands in place.
class Writer {
public:
    template <class T>
    static std::string Write(const T& root);

private:
    // Arrays that are referred to and still have to be written.
    struct Waiting {
        int32_t id;
        // Points into the object being written and owns nothing. A Schema must therefore hand over
        // containers that live in that object; a temporary one would be gone when its turn comes.
        const void* items;
        void (*write)(Writer&, int32_t id, const void* items);
    };

    static constexpr int32_t ROOT_ID = 1;
    static constexpr int32_t LIBRARY_ID = 2;

    void Begin();

    // Writes as many bytes as the type has, in the machine's own order, which is the format's
    // order on a little endian machine. Callers cast constants to fix the width.
    template <class Number>
    void Put(Number value) {
        size_t end = out.size();
        out.resize(end + sizeof value);
        std::memcpy(out.data() + end, &value, sizeof value);
    }
    void PutType(PrimitiveType type) { Put(uint8_t(type)); }
    void PutRecord(RecordType type) { Put(uint8_t(type)); }
    void PutText(std::string_view text);

    void Member(const std::string& text);
    void Member(engine::Duration duration) { Put(duration.Ticks()); }
    // Masking first clears the two bits for the kind of clock, so that setting UTC leaves no other
    // bit there. Reader::Decode masks them off again.
    void Member(engine::TimePoint time) { Put((uint64_t(time.Ticks()) & DATE_TICKS) | DATE_IS_UTC); }
    template <class T>
    void Member(const std::optional<T>& object);
    template <class T>
    void Member(const std::vector<T>& items);
    template <class Map>
    void Member(PairsOf<Map> pairs);
    // Takes what no closer overload matches: numbers, described classes and the AsList wrapper.
    template <class T>
    void Member(const T& value);

    template <class T>
    void Object(const T& object, int32_t id);
    template <class Items>
    void Refer(const Items& items, void (*write)(Writer&, int32_t, const void*));
    template <class Items>
    static void ObjectArray(Writer& writer, int32_t id, const void* items);
    template <class T>
    static void PrimitiveArray(Writer& writer, int32_t id, const void* items);

    template <class T>
    struct Declaration;
    template <class T>
    void DeclareClass(std::string_view suffix = "");

    // Each class has a number of its own in this program, so that its description is found without comparing names.
    static size_t NextClassNumber();
    template <class T>
    int32_t& DescriptionOf() {
        // The number is fixed per class for the whole run, while the vector belongs to one Writer
        // and grows with zeros. A later call for another class may grow it and move its contents,
        // so the returned reference must not be used after that.
        static const size_t number = NextClassNumber();
        if (number >= descriptions.size()) descriptions.resize(number + 1);
        return descriptions[number];
    }

    std::string out;
    // Counting goes on from the two fixed ids, so the first id handed out is 3.
    int32_t lastId = LIBRARY_ID;
    std::vector<int32_t>
        descriptions;   // by class: the object that was written with the description, 0 until there is one
    std::vector<Waiting> waiting;
};

template <class T>
std::string Writer::Write(const T& root) {
    Writer writer;
    writer.Begin();
    writer.Object(root, ROOT_ID);
    // Writing an array can append to the queue and move its storage. Hence the loop goes by index,
    // asks for the size each time and works on a copy of the entry.
    for (size_t i = 0; i < writer.waiting.size(); ++i) {
        Waiting next = writer.waiting[i];
        next.write(writer, next.id, next.items);
    }
    writer.PutRecord(RecordType::MessageEnd);
    // A member of a local is not moved by itself; without the move the whole output would be
    // copied.
    return std::move(writer.out);
}

// What a class record says about a member before it gives its value: a type, and for some types more.
template <class T>
struct Writer::Declaration {
    static constexpr MemberType TYPE = Primitive<T>         ? MemberType::Primitive
                                       : IS_SYSTEM_CLASS<T> ? MemberType::SystemClass
                                                            : MemberType::Class;
    static void More(Writer& writer) {
        if constexpr (Primitive<T>) {
            writer.PutType(PRIMITIVE<T>);
        } else {
            writer.DeclareClass<T>();
        }
    }
};
template <>
struct Writer::Declaration<std::string> {
    static constexpr MemberType TYPE = MemberType::String;
    static void More(Writer&) {}
};
// An optional is declared as the class it may hold. That it is empty shows only in its value, an
// ObjectNull record.
template <class T>
struct Writer::Declaration<std::optional<T>> : Declaration<T> {};
template <class T>
struct Writer::Declaration<std::vector<T>> {
    static constexpr MemberType TYPE = Primitive<T> ? MemberType::PrimitiveArray : MemberType::Class;
    static void More(Writer& writer) {
        if constexpr (Primitive<T>) {
            writer.PutType(PRIMITIVE<T>);
        } else {
            writer.DeclareClass<T>("[]");
        }
    }
};
template <class Map>
struct Writer::Declaration<PairsOf<Map>> {
    static constexpr MemberType TYPE = MemberType::SystemClass;
    static void More(Writer& writer) { writer.DeclareClass<typename Map::Entry>("[]"); }
};

template <class T>
void Writer::DeclareClass(std::string_view suffix) {
    PutText(NameOf<T>() + std::string(suffix));
    // The library id belongs to the declaration of a game class; a class of the runtime library is
    // declared by name alone.
    if (!IS_SYSTEM_CLASS<T>) Put(LIBRARY_ID);
}

template <class T>
void Writer::Object(const T& object, int32_t id) {
    int32_t& description = DescriptionOf<T>();
    if (description) {
        PutRecord(RecordType::ClassWithId);
        Put(id);
        Put(description);
    } else {
        // Noted before any member is written, because writing members can grow the vector behind
        // this reference.
        description = id;
        PutRecord(IS_SYSTEM_CLASS<T> ? RecordType::SystemClassWithMembersAndTypes
                                     : RecordType::ClassWithMembersAndTypes);
        Put(id);
        PutText(NameOf<T>());
        int32_t count = 0;
        Schema<T>::Members(object, [&](std::string_view, const auto&) { ++count; });
        Put(count);
        // Names, types and extras stand in separate runs, hence a walk for each. A pair of a text
        // and an int32_t gives the count 2, the names key and value, the type bytes 1 and 0, and
        // then a single extra byte, 8 for Int32, since a text has none.
        Schema<T>::Members(object, [&](std::string_view name, const auto&) { PutText(name); });
        Schema<T>::Members(object, [&]<class M>(std::string_view, const M&) { Put(uint8_t(Declaration<M>::TYPE)); });
        Schema<T>::Members(object, [&]<class M>(std::string_view, const M&) { Declaration<M>::More(*this); });
        if (!IS_SYSTEM_CLASS<T>) Put(LIBRARY_ID);
    }
    Schema<T>::Members(object, [&](std::string_view, const auto& value) { Member(value); });
}

template <class T>
void Writer::Member(const T& value) {
    if constexpr (Primitive<T>) {
        Put(value);
    } else {
        Object(value, ++lastId);
    }
}

template <class T>
void Writer::Member(const std::optional<T>& object) {
    if (object) {
        Member(*object);
    } else {
        PutRecord(RecordType::ObjectNull);
    }
}

template <class T>
void Writer::Member(const std::vector<T>& items) {
    // An empty vector of objects still gets an array of length 0, while an empty one of numbers
    // becomes a null. Reader makes an empty vector of both.
    if constexpr (!Primitive<T>) {
        Refer(items, &ObjectArray<std::vector<T>>);
    } else if (items.empty()) {
        PutRecord(RecordType::ObjectNull);   // most items have no extra values
    } else {
        Refer(items, &PrimitiveArray<T>);
    }
}

template <class Map>
void Writer::Member(PairsOf<Map> pairs) {
    Refer(pairs.map, &ObjectArray<std::remove_const_t<Map>>);
}

template <class Items>
void Writer::Refer(const Items& items, void (*write)(Writer&, int32_t, const void*)) {
    PutRecord(RecordType::MemberReference);
    // The id is given out now and kept in the queue, so that the array written later carries the
    // id this reference names.
    Put(++lastId);
    waiting.push_back({lastId, &items, write});
}

template <class Items>
void Writer::ObjectArray(Writer& writer, int32_t id, const void* items) {
    using Item = std::remove_cvref_t<decltype(*std::declval<const Items&>().begin())>;
    const Items& all = *static_cast<const Items*>(items);
    writer.PutRecord(RecordType::BinaryArray);
    writer.Put(id);
    writer.Put(uint8_t(ArrayShape::Single));
    writer.Put(int32_t(1));   // the number of dimensions
    writer.Put(int32_t(std::distance(all.begin(), all.end())));
    writer.Put(uint8_t(Declaration<Item>::TYPE));
    Declaration<Item>::More(writer);
    // The first item of a class not yet described brings the description along; the items after it
    // refer to that one with ClassWithId.
    for (const Item& item : all) writer.Member(item);
}

template <class T>
void Writer::PrimitiveArray(Writer& writer, int32_t id, const void* items) {
    const auto& all = *static_cast<const std::vector<T>*>(items);
    writer.PutRecord(RecordType::ArraySinglePrimitive);
    writer.Put(id);
    writer.Put(int32_t(all.size()));
    writer.PutType(PRIMITIVE<T>);
    // Elements stand bare, without a record or an id, since the type byte above holds for the
    // whole array.
    for (const T& item : all) writer.Member(item);
}

}   // namespace game::nrbf
