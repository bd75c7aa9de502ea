#pragma once

namespace engine {

// The whole file; none when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// Replaces a file, or the one that a link leads to, so that at every moment, also when the power fails, either the old
// or the new one is there whole. False, with the reason in the log and in `fault`, if that failed; the old file stays
// then.
bool WriteFile(const std::filesystem::path& path, std::string_view bytes, std::string* fault = nullptr);

// Moves a file that can't be used out of the way, under a free name with the time in it, and logs that. Answers the new
// place; none when the file couldn't be moved.
std::optional<std::filesystem::path> SetFileAside(const std::filesystem::path& path, std::string_view reason);

// Whether a file of this name stays inside the folder that the name is added to.
bool IsPlainFileName(std::string_view name);

}   // namespace engine
