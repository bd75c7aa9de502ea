/*
 * Converts values by a chain of compile-time tests on their type, calling itself for whatever they
 * contain. Write and Read must agree on each type's form and be given the same Maps value, since a
 * list of entries can't be read as an object. Types that match none of the tests need an
 * nrbf::Schema, whose Members hands over each member with its name.
 */
#pragma once

#include "engine/net/Json.h"
#include "save/SaveSchema.h"

// Whatever has a schema, as JSON and back: its members have the names that they have in a save file. Times are ticks,
// and numbers that JSON lacks are the texts "inf", "-inf" and "nan".
namespace game::SchemaJson {

using engine::Json;

// A map is an object, or a list of {"key", "value"}.
enum class Maps { AsObjects, AsEntries };

template <class T, template <class...> class Kind>
constexpr bool IS_A = false;
// Chosen when T is an instance of the template Kind, as std::vector<int> is of std::vector.
template <class... Parts, template <class...> class Kind>
constexpr bool IS_A<Kind<Parts...>, Kind> = true;

template <class T>
constexpr bool IS_TIME = std::is_same_v<T, engine::Duration> || std::is_same_v<T, engine::TimePoint>;

template <Maps FORM = Maps::AsObjects, class T>
Json Write(const T& value) {
    if constexpr (std::is_floating_point_v<T>) {
        return std::isfinite(value) ? Json(double(value))
                                    : Json(std::isnan(value) ? "nan"
                                           : value > 0       ? "inf"
                                                             : "-inf");
    } else if constexpr (std::is_integral_v<T> || std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (IS_TIME<T>) {
        return value.Ticks();
    } else if constexpr (IS_A<T, std::optional>) {
        return value ? Write<FORM>(*value) : Json();
    } else if constexpr (IS_A<T, nrbf::AsList>) {
        return Write<FORM>(value.items);
    } else if constexpr (IS_A<T, std::vector> || (IS_A<T, engine::OrderedMap> && FORM == Maps::AsEntries)) {
        Json::Array elements;
        // With AsEntries a map comes here too, and each of its entries is written through its own
        // schema by the last branch.
        for (const auto& element : value) elements.push_back(Write<FORM>(element));
        return elements;
    } else {
        Json::Object members;
        auto add = [&](std::string_view name, const auto& member) { members.emplace_back(name, Write<FORM>(member)); };
        if constexpr (IS_A<T, engine::OrderedMap>) {
            for (const auto& [key, member] : value) add(key, member);
        } else {
            nrbf::Schema<T>::Members(value, add);
        }
        return members;
    }
}

double ReadNumber(const Json& json);

// Throws a JsonError for what is missing, of another kind, or there twice.
template <Maps FORM = Maps::AsObjects, class T>
void Read(const Json& json, T& value) {
    // Stops at a null instead of leaving the old value in place unnoticed.
    if (json.IsNull()) throw engine::JsonError("a value is missing");
    if constexpr (std::is_floating_point_v<T>) {
        value = T(ReadNumber(json));
    } else if constexpr (std::is_same_v<T, bool>) {
        // bool is an integral type as well, so it has to be tested before the integers.
        value = json.Bool();
    } else if constexpr (std::is_integral_v<T>) {
        value = sizeof(T) == sizeof(int) ? T(json.Int()) : T(json.Int64());
    } else if constexpr (std::is_same_v<T, std::string>) {
        value = json.Text();
    } else if constexpr (IS_TIME<T>) {
        value = T::Ticks(json.Int64());
    } else if constexpr (IS_A<T, nrbf::AsList>) {
        Read<FORM>(json, value.items);
    } else if constexpr (IS_A<T, std::vector>) {
        // Old elements are removed first, so reading replaces and doesn't append. An exception
        // further on leaves the value partly filled, so callers should read into a record that
        // they can discard.
        value.clear();
        for (const Json& element : json.Elements()) Read<FORM>(element, value.emplace_back());
    } else if constexpr (IS_A<T, engine::OrderedMap>) {
        value.Clear();
        auto add = [&](const std::string& key, const Json& member) {
            // This check must precede value[key], which creates the entry. A second "gold" is thus
            // an error and doesn't silently overwrite the first.
            if (value.Has(key)) throw engine::JsonError(fmt::format("the key \"{}\" is there twice", key));
            Read<FORM>(member, value[key]);
        };
        if constexpr (FORM == Maps::AsEntries) {
            for (const Json& entry : json.Elements()) add(entry["key"].Text(), entry["value"]);
        } else {
            for (const auto& [key, member] : json.Members()) add(key, member);
        }
    } else {
        // Members are looked up by name, so their order in the JSON doesn't matter and names
        // unknown to the schema are ignored.
        nrbf::Schema<T>::Members(value, [&](std::string_view name, auto&& member) { Read<FORM>(json[name], member); });
    }
}

}   // namespace game::SchemaJson
