#pragma once

#include "engine/base/Text.h"

namespace engine {

// A map that remembers the order in which its keys came. A replaced value keeps its place.
template <class Key, class Value>
class OrderedMap {
public:
    using Entry = std::pair<Key, Value>;

    Value* Find(const auto& key) {
        auto found = places.find(key);
        return found == places.end() ? nullptr : &entries[found->second].second;
    }
    const Value* Find(const auto& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Has(const auto& key) const { return places.find(key) != places.end(); }

    // The value under this key, made at the end when there is none.
    Value& operator[](const Key& key) {
        auto [place, added] = places.try_emplace(key, entries.size());
        if (added) entries.emplace_back(key, Value());
        return entries[place->second].second;
    }
    void Set(const Key& key, Value value) { (*this)[key] = std::move(value); }

    // Keeps the order of the other entries; the more there are, the longer it takes.
    bool Remove(const auto& key) {
        auto found = places.find(key);
        if (found == places.end()) return false;
        size_t place = found->second;
        places.erase(found);
        entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(place));
        for (auto& [other, index] : places) {
            if (index > place) --index;
        }
        return true;
    }
    void Clear() {
        entries.clear();
        places.clear();
    }

    size_t Size() const { return entries.size(); }
    bool IsEmpty() const { return entries.empty(); }
    const Entry& At(size_t place) const { return entries[place]; }

    // Entries in their order. Values may be changed, keys not.
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    bool operator==(const OrderedMap& other) const { return entries == other.entries; }

private:
    using Hash = std::conditional_t<std::is_same_v<Key, std::string>, TextHash, std::hash<Key>>;

    std::vector<Entry> entries;
    std::unordered_map<Key, size_t, Hash, std::equal_to<>> places;
};

}   // namespace engine
