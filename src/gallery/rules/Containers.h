#pragma once

#include "engine/base/OrderedMap.h"

namespace game {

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
    const engine::OrderedMap<Key, int>& Counts() const { return counts; }

private:
    engine::OrderedMap<Key, int> counts;
};

// A value, and the limit up to which it counts.
template <class Value>
struct Limit {
    int limit = 0;
    Value value{};
};

}   // namespace game
