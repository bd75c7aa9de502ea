#pragma once

namespace game {
struct SaveFile;
}

// Fingerprints for logs and reports. Nothing is checked against them. A missing one is replaced by the reason, in "<>".
namespace game::SaveFileIO {

inline engine::Lasting<bool> LogSaveLoadAndHashes = false;   // logs each record that a simulation starts from

std::string GenerateSHA256Hash(std::string_view bytes);
std::string GenerateSHA256Hash(const SaveFile& record);   // the hash of the file that the record would make
std::string GenerateSHA256HashFromFile(const std::filesystem::path& filename);
int64_t GetFileLength(const std::filesystem::path& filename);           // in bytes; -1 if there is no such file
std::string DebugDescribeFile(const std::filesystem::path& filename);   // its name, length and hash

}   // namespace game::SaveFileIO
