#include "engine/system/Preferences.h"

#include "engine/base/Clocks.h"
#include "engine/base/Lasting.h"
#include "engine/base/Text.h"
#include "engine/system/Application.h"
#include "engine/system/DataFile.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

constexpr double SECONDS_BETWEEN_FLUSHES = 30;

std::string Quote(std::string_view text) {
    std::string quoted = ReplaceAll(ReplaceAll(std::string(text), "\\", "\\\\"), "\"", "\\\"");
    return '"' + ReplaceAll(std::move(quoted), "\n", "\\n") + '"';
}

}   // namespace

Preferences& preferences() {
    static Lasting<Preferences>& preferences = *new Lasting<Preferences>;
    return preferences;
}

void Preferences::Open(std::filesystem::path newFile) {
    WaitForWriting();
    file = std::move(newFile);
    values.clear();
    changed = false;
    std::error_code error;
    if (!std::filesystem::exists(file, error)) return;
    std::optional<std::string> text = ReadFile(file);
    if (text && Parse(*text)) return;
    values.clear();
    SetFileAside(file, "can't be read, preferences begin anew");
}

bool Preferences::Parse(std::string_view text) {
    int faults = DataFile::FaultCount();
    DataFile lines = DataFile::Parse(text, file.filename().string());
    for (const DataNode& line : lines) {
        const std::string& kind = line.Key();
        if (line.Size() != 3 || !line.Children().empty()) return false;
        if (kind == "int") {
            values[line.Word(1)] = line.Int(2);
        } else if (kind == "float") {
            values[line.Word(1)] = static_cast<float>(line.Number(2));
        } else if (kind == "text") {
            values[line.Word(1)] = line.Word(2);
        }   // values of other kinds come from a newer version, and are skipped
    }
    return DataFile::FaultCount() == faults;
}

void Preferences::Write(std::string_view key, Value value) {
    auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    if (found != values.end()) {
        found->second = std::move(value);
    } else {
        values.emplace(key, std::move(value));
    }
    changed = true;
}

void Preferences::Delete(std::string_view key) {
    auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    changed = true;
}

void Preferences::DeleteAll() {
    changed = changed || !values.empty();
    values.clear();
}

std::string Preferences::Text() const {
    std::string text;
    for (auto& [key, value] : values) {
        if (auto* number = std::get_if<int32_t>(&value)) text += fmt::format("int {} {}\n", Quote(key), *number);
        if (auto* number = std::get_if<float>(&value)) text += fmt::format("float {} {}\n", Quote(key), *number);
        if (auto* words = std::get_if<std::string>(&value))
            text += fmt::format("text {} {}\n", Quote(key), Quote(*words));
    }
    return text;
}

void Preferences::WaitForWriting() {
    if (writing.valid() && !writing.get()) changed = true;
    writing = {};
}

bool Preferences::Flush() {
    WaitForWriting();
    if (!changed || file.empty()) return true;
    if (!application().RestoreDataFolder().empty()) return false;
    lastFlush = clocks().RealTime();
    isFlushWanted = false;
    changed = !WriteFile(file, Text());
    return !changed;
}

void Preferences::FlushSoon() {
    isFlushWanted = true;
    FlushIfDue();
}

// There is only one write at a time, so that the newest comes last.
void Preferences::FlushIfDue() {
    if (writing.valid() && writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    WaitForWriting();
    bool isDue = isFlushWanted || clocks().RealTime() - lastFlush >= SECONDS_BETWEEN_FLUSHES;
    if (!changed || !isDue || file.empty()) return;
    // In a test, and where frames run as fast as they go, the disk's speed must not matter.
    if (clocks().IsWorkCounted() || application().frames) {
        Flush();
        return;
    }
    lastFlush = clocks().RealTime();
    isFlushWanted = false;
    if (!application().RestoreDataFolder().empty()) return;
    changed = false;
    writing = std::async(std::launch::async, [file = file, text = Text()] { return WriteFile(file, text); }).share();
}

}   // namespace engine
