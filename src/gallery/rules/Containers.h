#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

// The keys of a map, in their order.
template <class Key, class Value>
std::vector<Key> KeysOf(const engine::OrderedMap<Key, Value>& map) {
    std::vector<Key> keys;
    for (const auto& [key, value] : map) keys.push_back(key);
    return keys;
}

// How often each key was counted; 0 for a key that never was.
template <class Key>
class Histogram {
public:
    void Add(const Key& key) { AddCount(key, 1); }
    void AddCount(const Key& key, int delta) { counts[key] += delta; }
    int ReadCount(const Key& key) const {
        const int* count = counts.Find(key);
        return count ? *count : 0;
    }
    std::vector<Key> Keys() const { return KeysOf(counts); }
    size_t GetKeyCount() const { return counts.Size(); }

private:
    engine::OrderedMap<Key, int> counts;
};

// Several values for a key, in the order in which they came.
template <class Key, class Value>
class DictionaryList {
public:
    void Add(const Key& key, Value value) { lists[key].push_back(std::move(value)); }
    std::vector<Value>* TryGetValue(const Key& key) { return lists.Find(key); }   // null for a key without values
    std::vector<Key> Keys() const { return KeysOf(lists); }
    size_t Count() const { return lists.Size(); }
    bool Empty() const { return lists.IsEmpty(); }
    void Clear() { lists.Clear(); }

private:
    engine::OrderedMap<Key, std::vector<Value>> lists;
};

// A value, and the limit up to which it counts.
template <class Value>
struct Limit {
    int limit = 0;
    Value value{};
};

}   // namespace game

namespace UniTools {

// A map in two lists, as files keep it: each value stands where its key does. Lists that a damaged file has left with
// different lengths are emptied by the next search.
template <class Key, class Value>
class UniDictionary {
public:
    std::vector<Key> keys;
    std::vector<Value> values;

    void Add(const Key& key, Value value) {   // a key keeps the value that it has
        if (std::ranges::count(keys, key) > 0) return;
        keys.push_back(key);
        values.push_back(std::move(value));
    }
    void Remove(const Key& key) {
        Value* value = TryGetValue(key);
        if (!value) return;
        keys.erase(keys.begin() + (value - values.data()));
        values.erase(values.begin() + (value - values.data()));
    }
    Value* TryGetValue(const Key& key) {   // null for a key that isn't there
        if (keys.size() != values.size()) keys.clear(), values.clear();
        auto found = std::ranges::find(keys, key);
        return found == keys.end() ? nullptr : &values[size_t(found - keys.begin())];
    }
    void ChangeValue(const Key& key, Value value) {
        if (Value* old = TryGetValue(key)) *old = std::move(value);
    }
};

}   // namespace UniTools
