#pragma once

#include "core/PlayerPrefsUtil.h"
#include "save/SavedValue.h"

namespace game {

// A number that the preferences remember and that goes with something in the save, such as the claim of a prize. The
// save has a copy, so that after a crash both are there or neither is. An older save lacks it: there the preference
// counts.
class SavedMark {
public:
    explicit SavedMark(const char* key) : key(key), copy(key, NONE) {}

    int Get() const { return copy == NONE ? PlayerPrefsUtil::GetInt(key) : *copy; }
    void Set(int value) {
        copy = value;
        PlayerPrefsUtil::SetInt(key, value);
    }

private:
    static constexpr int NONE = -1;

    const char* const key;
    SavedValue<int> copy;
};

}   // namespace game
