/*
 * Turns the bytes of a save back into a C++ object. Read lays a Document over the bytes and starts
 * at its root; from there the Member overloads call one another down the object, the type of each
 * target choosing the overload. A class gets its member names from Schema and looks them up among
 * the names in the stream, so the stream's own description decides where a value is found. Numbers
 * end in Decode, single ones as well as those in arrays.
 */
#pragma once

#include "save/nrbf/Document.h"
#include "save/nrbf/Schema.h"

namespace game::nrbf {

// Reads what Writer wrote. A member that the class lacks is passed over, whatever it holds; one that the stream lacks,
// or one of another type, is an error.
class Reader {
public:
    // Throws a FormatError when the bytes are not one sound object of this class.
    template <class T>
    static T Read(std::string_view bytes) {
        Document document(bytes);
        T root;
        Reader(document).Member(document.Root(), root);
        return root;
    }

private:
    using Value = Document::Value;

    explicit Reader(Document& document) : document(document) {}

    template <class T>
    void Member(Value value, T& target);
    void Member(Value value, std::string& text) { text = document.Text(value); }
    template <class T>
    void Member(Value value, std::optional<T>& object);
    template <class T>
    void Member(Value value, std::vector<T>& items);
    template <class Map>
    void Member(Value value, PairsOf<Map> pairs);

    template <class T>
    static T Decode(const Document& document, size_t place);

    Document& document;
};

template <class T>
T Reader::Decode(const Document& document, size_t place) {
    if constexpr (std::is_same_v<T, bool>) {
        return document.Read<uint8_t>(place) != 0;
    } else if constexpr (std::is_same_v<T, engine::Duration>) {
        return engine::Duration::Ticks(document.Read<int64_t>(place));
    } else if constexpr (std::is_same_v<T, engine::TimePoint>) {
        // The upper two bits hold the kind of clock and are dropped, so the ticks count the same
        // whatever the kind: DATE_IS_UTC | 5 gives 5 ticks.
        return engine::TimePoint::Ticks(int64_t(document.Read<uint64_t>(place) & DATE_TICKS));
    } else {
        return document.Read<T>(place);
    }
}

template <class T>
void Reader::Member(Value value, T& target) {
    if constexpr (Primitive<T>) {
        // The match is exact: an Int32 in the stream is not widened for an int64_t member.
        if (value.type != PRIMITIVE<T>) throw FormatError("a number has another type than it should");
        target = Decode<T>(document, value.place);
    } else {
        static const std::string name = NameOf<T>();
        const Document::Object& object = document.Take(value);
        if (!object.type || object.type->name != name)
            throw FormatError(fmt::format("there is no {} where one belongs", name));
        const std::vector<std::string_view>& names = object.type->members;
        size_t next = 0;   // members nearly always stand in their order
        // Each value is stored before Schema goes on to its next member. The Schema of a list
        // relies on this when it checks _size against the _items just read.
        Schema<T>::Members(target, [&](std::string_view member, auto&& part) {
            // If the stream has a, x, b and the class asks for a, then b, the name at 1 is x; the
            // search finds b at 2 and x is passed over. It starts from the front, so a changed
            // order works too.
            if (next >= names.size() || names[next] != member) {
                next = size_t(std::find(names.begin(), names.end(), member) - names.begin());
            }
            if (next == names.size()) throw FormatError(fmt::format("a {} lacks its {}", name, member));
            Member(document.At(object, next++), part);
        });
    }
}

template <class T>
void Reader::Member(Value value, std::optional<T>& object) {
    object.reset();
    if (value.kind != Value::Kind::Null) Member(value, object.emplace());
}

template <class T>
void Reader::Member(Value value, std::vector<T>& items) {
    items.clear();
    if (value.kind == Value::Kind::Null) return;
    const Document::Object& array = document.Take(value);
    // PRIMITIVE is None for texts and classes, so this one test also keeps an array of numbers out
    // of a vector of objects.
    if (array.type || array.elements != PRIMITIVE<T>)
        throw FormatError("there is no array of the right type where one belongs");
    // Four places holding two items and two nulls give a count of 2, and a _size of 2 then fits.
    uint32_t count = array.count;
    if constexpr (!Primitive<T>) {
        // Other writers leave spare places at the end of a list's array.
        while (count > 0 && document.At(array, count - 1).kind == Value::Kind::Null) --count;
    }
    items.resize(count);
    for (uint32_t i = 0; i < count; ++i) {
        if constexpr (Primitive<T>) {
            items[i] = Decode<T>(document, array.first + size_t(i) * SizeOf(PRIMITIVE<T>));
        } else {
            Member(document.At(array, i), items[i]);
        }
    }
}

template <class Map>
void Reader::Member(Value value, PairsOf<Map> pairs) {
    pairs.map.Clear();
    if (value.kind == Value::Kind::Null) return;
    const Document::Object& array = document.Take(value);
    if (array.type || array.elements != PrimitiveType::None)
        throw FormatError("there is no array of pairs where one belongs");
    for (uint32_t i = 0; i < array.count; ++i) {
        typename Map::Entry pair;
        Member(document.At(array, i), pair);
        pairs.map.Set(pair.first, std::move(pair.second));
    }
}

}   // namespace game::nrbf
