/*
 * Gives SHA-256 texts and file facts for logs. A record is first serialized to bytes, and a file
 * is read whole, so both end in the same hash function; where there is nothing to hash, the text
 * in its place tells why.
 */
#include "save/tools/SaveHashes.h"

#include "engine/base/Log.h"
#include "engine/net/Crypto.h"
#include "engine/system/Files.h"
#include "save/Serializer.h"

namespace game::SaveFileIO {

std::string GenerateSHA256Hash(std::string_view bytes) {
    return bytes.empty() ? "<zero length>" : engine::Sha256(bytes);
}

std::string GenerateSHA256Hash(const SaveFile& record) {
    return GenerateSHA256Hash(Quillon::Serializer::ToByteArray(record));
}

std::string GenerateSHA256HashFromFile(const std::filesystem::path& filename) {
    if (filename.empty()) return "<null or empty filename>";
    // The error_code keeps a failing lookup from throwing. A directory, or a path that can't be
    // examined, is answered like a missing file.
    std::error_code ignored;
    if (!std::filesystem::is_regular_file(filename, ignored)) return "<no such file>";
    std::optional<std::string> bytes = engine::ReadFile(filename);
    if (!bytes) {
        engine::LogError("Error generating SHA256 hash for file: '{}': it can't be read", filename.string());
        return "<runtime error>";
    }
    return bytes->empty() ? "<null or zero bytes read>" : engine::Sha256(*bytes);
}

int64_t GetFileLength(const std::filesystem::path& filename) {
    std::error_code error;
    uintmax_t size = std::filesystem::file_size(filename, error);
    return error ? -1 : int64_t(size);
}

std::string DebugDescribeFile(const std::filesystem::path& filename) {
    // Doubled braces print as single ones. Length and hash come from two separate looks at the
    // file, so they may disagree if it is being written meanwhile.
    return fmt::format("{{file: '{}', length: {}b, sha256: {}}}", filename.string(), GetFileLength(filename),
                       GenerateSHA256HashFromFile(filename));
}

}   // namespace game::SaveFileIO
