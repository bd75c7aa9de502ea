#pragma once

namespace game {

// The one way in which the game reads and writes the preferences of this machine. Truth values are kept as integers.
class PlayerPrefsUtil {
public:
    static std::string GetString(std::string_view key, std::string defaultValue = "");
    static void SetString(std::string_view key, std::string setValue);
    static int GetInt(std::string_view key, int defaultValue = 0);
    static void SetInt(std::string_view key, int setValue);
    static float GetFloat(std::string_view key, float defaultValue = 0);
    static void SetFloat(std::string_view key, float setValue);

    static bool readBoolPref(std::string_view key, bool defaultValue);
    static void writeBoolPref(std::string_view key, bool value);

    static bool HasKey(std::string_view key);
    static void DeleteKey(std::string_view key);
    static void DeleteAll();
    static void Save();
    static void SaveSoon();   // in the background
};

}   // namespace game
