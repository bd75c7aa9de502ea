// The [MS-NRBF] binary record format: objects as a row of records, all numbers little endian. Only what saves are made
// of is here; a reader that meets anything else refuses the stream.
#pragma once

namespace game::nrbf {

struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

enum class RecordType : uint8_t {
    StreamHeader = 0,
    ClassWithId = 1,                      // another object of a class that was described before
    SystemClassWithMembersAndTypes = 4,   // a class of the runtime library
    ClassWithMembersAndTypes = 5,         // a class of a program's own library
    ObjectString = 6,
    BinaryArray = 7,
    MemberReference = 9,
    ObjectNull = 10,
    MessageEnd = 11,
    BinaryLibrary = 12,
    ObjectNullMultiple256 = 13,   // several nulls in an array, counted in one byte
    ObjectNullMultiple = 14,      // several nulls in an array, counted in four bytes
    ArraySinglePrimitive = 15,
};

// What a member or an element is declared to be.
enum class MemberType : uint8_t {
    Primitive,
    String,
    Object,
    SystemClass,
    Class,
    ObjectArray,
    StringArray,
    PrimitiveArray
};

enum class PrimitiveType : uint8_t {
    None = 0,
    Boolean = 1,
    Byte = 2,
    Double = 6,
    Int16 = 7,
    Int32 = 8,
    Int64 = 9,
    SByte = 10,
    Single = 11,
    TimeSpan = 12,   // ticks of 100 ns
    DateTime = 13,   // ticks in 62 bits, the kind of clock in the upper two
    UInt16 = 14,
    UInt32 = 15,
    UInt64 = 16,
};

// 0 for what is none of the types above.
constexpr uint32_t SizeOf(PrimitiveType type) {
    switch (type) {
        case PrimitiveType::Boolean:
        case PrimitiveType::Byte:
        case PrimitiveType::SByte: return 1;
        case PrimitiveType::Int16:
        case PrimitiveType::UInt16: return 2;
        case PrimitiveType::Int32:
        case PrimitiveType::UInt32:
        case PrimitiveType::Single: return 4;
        case PrimitiveType::Double:
        case PrimitiveType::Int64:
        case PrimitiveType::UInt64:
        case PrimitiveType::TimeSpan:
        case PrimitiveType::DateTime: return 8;
        case PrimitiveType::None: break;
    }
    return 0;
}

constexpr uint64_t DATE_TICKS = (uint64_t(1) << 62) - 1;
constexpr uint64_t DATE_IS_UTC = uint64_t(1) << 62;

enum class ArrayShape : uint8_t { Single = 0 };

}   // namespace game::nrbf
