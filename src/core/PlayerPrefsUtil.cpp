/*
 * Hands each call straight to the engine's preferences and keeps no state of its own. Strings are
 * taken by value and moved onwards. Truth values have no storage form of their own: they go
 * through GetInt and SetInt.
 */
#include "core/PlayerPrefsUtil.h"

#include "engine/system/Preferences.h"

namespace game {

using engine::preferences;

std::string PlayerPrefsUtil::GetString(std::string_view key, std::string defaultValue) {
    return preferences().GetText(key, std::move(defaultValue));
}
void PlayerPrefsUtil::SetString(std::string_view key, std::string setValue) {
    preferences().SetText(key, std::move(setValue));
}
int PlayerPrefsUtil::GetInt(std::string_view key, int defaultValue) { return preferences().GetInt(key, defaultValue); }
void PlayerPrefsUtil::SetInt(std::string_view key, int setValue) { preferences().SetInt(key, setValue); }
float PlayerPrefsUtil::GetFloat(std::string_view key, float defaultValue) {
    return preferences().GetFloat(key, defaultValue);
}
void PlayerPrefsUtil::SetFloat(std::string_view key, float setValue) { preferences().SetFloat(key, setValue); }

// The default passes through GetInt as 0 or 1, and any number but 0 reads as true, so a 2 stored
// with SetInt counts as true.
bool PlayerPrefsUtil::readBoolPref(std::string_view key, bool defaultValue) { return GetInt(key, defaultValue) != 0; }
// Stores 1 for true and 0 for false.
void PlayerPrefsUtil::writeBoolPref(std::string_view key, bool value) { SetInt(key, value); }

bool PlayerPrefsUtil::HasKey(std::string_view key) { return preferences().Has(key); }
void PlayerPrefsUtil::DeleteKey(std::string_view key) { preferences().Delete(key); }
void PlayerPrefsUtil::DeleteAll() { preferences().DeleteAll(); }
void PlayerPrefsUtil::Save() { preferences().Flush(); }
void PlayerPrefsUtil::SaveSoon() { preferences().FlushSoon(); }

}   // namespace game
