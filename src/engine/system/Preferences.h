#pragma once

#include <future>

namespace engine {

// The settings and small marks of this machine, by name. They are kept in memory; changes are written at most every
// half a minute, when the program ends, and when somebody asks for it.
class Preferences {
public:
    // Reads what was stored. A file that can't be understood is set aside and the preferences begin anew.
    void Open(std::filesystem::path file);

    // A missing preference, or one of another kind, is `missing`.
    int32_t GetInt(std::string_view key, int32_t missing = 0) const { return Read(key, missing); }
    float GetFloat(std::string_view key, float missing = 0) const { return Read(key, missing); }
    std::string GetText(std::string_view key, std::string missing = "") const { return Read(key, std::move(missing)); }
    void SetInt(std::string_view key, int32_t value) { Write(key, value); }
    void SetFloat(std::string_view key, float value) { Write(key, value); }
    void SetText(std::string_view key, std::string value) { Write(key, std::move(value)); }

    bool Has(std::string_view key) const { return values.contains(key); }
    void Delete(std::string_view key);
    void DeleteAll();

    // Writes changes and waits for the disk. False when they couldn't be written; they stay pending.
    bool Flush();
    // Writes the changes in the background, while the frames go on.
    void FlushSoon();
    void FlushIfDue();

private:
    using Value = std::variant<int32_t, float, std::string>;

    template <class T>
    T Read(std::string_view key, T missing) const {
        auto found = values.find(key);
        const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : std::move(missing);
    }
    void Write(std::string_view key, Value value);
    bool Parse(std::string_view text);
    std::string Text() const;
    void WaitForWriting();

    std::map<std::string, Value, std::less<>> values;
    std::filesystem::path file;   // empty: the preferences live in memory only
    bool changed = false, isFlushWanted = false;
    double lastFlush = 0;
    std::shared_future<bool> writing;   // the write that is under way, or the outcome of the last one
};

Preferences& preferences();

}   // namespace engine
