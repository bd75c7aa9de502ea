#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Time.h"
#include "save/nrbf/Format.h"

namespace game::nrbf {

// How a class stands in the stream: its name, and its members in their order. One description serves writer and reader.
//
//     template <>
//     struct Schema<Planet> {
//         static std::string Name() { return "Planet"; }
//         static void Members(auto& planet, auto&& member) {
//             member("radius", planet.radius);
//             member("moons", AsList(planet.moons));
//         }
//     };
//
// A member can be a bool, a number, a text, a point in time, a duration, a described class, an optional of one, a
// vector (an array in the stream) or an ordered map from texts.
template <class T>
struct Schema;

// Classes of the runtime library say so in the stream; all others belong to the game's own.
template <class T>
constexpr bool IS_SYSTEM_CLASS = requires { Schema<T>::IS_SYSTEM; };

template <class T>
constexpr PrimitiveType PRIMITIVE = PrimitiveType::None;
template <>
inline constexpr PrimitiveType PRIMITIVE<bool> = PrimitiveType::Boolean;
template <>
inline constexpr PrimitiveType PRIMITIVE<int32_t> = PrimitiveType::Int32;
template <>
inline constexpr PrimitiveType PRIMITIVE<int64_t> = PrimitiveType::Int64;
template <>
inline constexpr PrimitiveType PRIMITIVE<float> = PrimitiveType::Single;
template <>
inline constexpr PrimitiveType PRIMITIVE<double> = PrimitiveType::Double;
template <>
inline constexpr PrimitiveType PRIMITIVE<engine::Duration> = PrimitiveType::TimeSpan;
template <>
inline constexpr PrimitiveType PRIMITIVE<engine::TimePoint> = PrimitiveType::DateTime;

template <class T>
concept Primitive = PRIMITIVE<T> != PrimitiveType::None;

template <class T>
std::string NameOf() {
    if constexpr (std::is_same_v<T, std::string>) {
        return "String";
    } else if constexpr (std::is_same_v<T, int32_t>) {
        return "Int32";
    } else {
        return Schema<T>::Name();
    }
}

// A list has a record of its own around its array, a map around an array of pairs.
template <class Vector>
struct AsList {
    explicit AsList(Vector& items) : items(items) {}
    Vector& items;
};
template <class Map>
struct PairsOf {
    explicit PairsOf(Map& map) : map(map) {}
    Map& map;
};
struct KeyComparer {};

template <>
struct Schema<KeyComparer> {
    static constexpr bool IS_SYSTEM = true;
    static std::string Name() { return "KeyComparer"; }
    static void Members(auto&, auto&&) {}
};

template <class Key, class Value>
struct Schema<std::pair<Key, Value>> {
    static constexpr bool IS_SYSTEM = true;
    static std::string Name() { return "KeyValuePair<" + NameOf<Value>() + ">"; }
    static void Members(auto& pair, auto&& member) {
        member("key", pair.first);
        member("value", pair.second);
    }
};

template <class Value>
struct Schema<engine::OrderedMap<std::string, Value>> {
    static constexpr bool IS_SYSTEM = true;
    static std::string Name() { return "Dictionary<" + NameOf<Value>() + ">"; }
    static void Members(auto& map, auto&& member) {
        KeyComparer comparer;
        int32_t version = 0, hashSize = int32_t(map.Size());
        member("Version", version);
        member("Comparer", comparer);
        member("HashSize", hashSize);
        member("KeyValuePairs", PairsOf(map));
    }
};

template <class Vector>
struct Schema<AsList<Vector>> {
    static constexpr bool IS_SYSTEM = true;
    static std::string Name() { return "List<" + NameOf<typename Vector::value_type>() + ">"; }
    static void Members(auto& list, auto&& member) {
        int32_t size = int32_t(list.items.size()), version = 0;
        member("_items", list.items);
        member("_size", size);
        member("_version", version);
        // The array may be longer than the list.
        if constexpr (!std::is_const_v<Vector>) {
            if (size < 0 || size_t(size) > list.items.size()) throw FormatError("a list is longer than its array");
            list.items.resize(size_t(size));
        }
    }
};

}   // namespace game::nrbf
