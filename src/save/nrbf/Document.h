#pragma once

#include "save/nrbf/Format.h"

#include <cstring>
#include <deque>

namespace game::nrbf {

// A stream taken apart: which objects there are and where their members lie, also of classes that nobody knows here.
// Nothing in the bytes is trusted: every count is checked against what is left of the stream, and each object can be
// taken once, so that a few bytes can't unfold into a heap of memory. The bytes must outlive the document.
class Document {
public:
    static constexpr size_t MAX_SIZE = 8 << 20;   // many times what the largest save needs
    static constexpr int MAX_DEPTH = 16;

    // A member of an object, or an element of an array.
    struct Value {
        enum class Kind : uint8_t { Null, Primitive, Text, Object, Reference };
        uint32_t place = 0;   // the place of the bytes, or the number of the object
        Kind kind = Kind::Null;
        PrimitiveType type = PrimitiveType::None;
    };

    struct Class {
        std::string_view name;
        std::vector<std::string_view> members;
        std::vector<PrimitiveType> types;   // None for what has a record of its own
    };

    // An object or an array: `count` values from `first` on. Arrays have no class; for an array of primitives, `first`
    // is the place of the bytes.
    struct Object {
        const Class* type = nullptr;
        PrimitiveType elements = PrimitiveType::None;
        uint32_t first = 0;
        uint32_t count = 0;
        bool isTaken = false;
    };

    // Throws a FormatError for whatever isn't sound.
    explicit Document(std::string_view bytes);

    Value Root() const;
    // The object behind a value, which must be there and not have been taken before.
    const Object& Take(Value value);
    const Value& At(const Object& object, size_t index) const { return values[object.first + index]; }
    std::string_view Text(Value value) const;
    template <class Number>
    Number Read(size_t place) const {
        Number number;
        std::memcpy(&number, bytes.data() + place, sizeof number);
        return number;
    }

private:
    size_t Left() const { return bytes.size() - at; }
    const char* Skip(size_t size);
    template <class Number>
    Number Next() {
        Number number;
        std::memcpy(&number, Skip(sizeof number), sizeof number);
        return number;
    }
    RecordType NextRecord() { return RecordType(Next<uint8_t>()); }
    PrimitiveType NextPrimitiveType();
    std::string_view NextText() { return TextAt(at); }
    std::string_view TextAt(size_t& place) const;   // moves the place behind the text
    // Reads a count of things that take at least one byte each.
    uint32_t NextCount();

    void ReadHeader();
    void ReadLibrary();
    void ReadTopRecord(RecordType record);
    Value ReadValue(PrimitiveType type, int depth);
    Value ReadObject(RecordType record, int depth);
    const Class& ReadClass(RecordType record, int32_t id);
    PrimitiveType ReadDeclaration(MemberType type);
    void ReadObjectArray();
    uint32_t SkipNulls();   // skips a run of nulls, if one comes next, and answers how many
    void ReadPrimitiveArray();
    uint32_t ReserveValues(uint32_t count);
    void AddReferable(int32_t id, uint32_t object);

    std::string_view bytes;
    size_t at = 0;
    int32_t rootId = 0;
    std::deque<Class> classes;
    std::unordered_map<int32_t, const Class*> descriptions;   // by the number of the object that came with them
    std::unordered_map<int32_t, uint32_t> referable;          // objects to which members can refer, by their numbers
    std::vector<Object> objects;
    std::vector<Value> values;
};

}   // namespace game::nrbf
