#include "save/Serializer.h"

#include "save/SaveSchema.h"
#include "save/nrbf/Reader.h"
#include "save/nrbf/Writer.h"

namespace game::nrbf {

// A record as it is written: with other customVars than its own.
struct SealedSave {
    const SaveFile& save;
    decltype(SaveFile::customVars) customVars;
};

template <>
struct Schema<SealedSave> {
    static std::string Name() { return Schema<SaveFile>::Name(); }
    static void Members(const SealedSave& sealed, auto&& member) {
        Schema<SaveFile>::Members(sealed.save, [&]<class T>(std::string_view name, const T& value) {
            if constexpr (std::is_same_v<T, decltype(sealed.customVars)>) member(name, sealed.customVars);
            else member(name, value);
        });
    }
};

}   // namespace game::nrbf

namespace Quillon::Serializer {

namespace {

// The value is the mark and the digits. Key and mark each tell that there is a checksum: damage to one of them can't
// pass the record off as one from before there were checksums.
constexpr const char* CHECKSUM_KEY = "checksum";
constexpr std::string_view MARK = "fnv-1a/64:";
constexpr size_t DIGITS = 16;

// The checksum of all bytes but its own digits, which begin at `place`.
std::string Checksum(std::string_view bytes, size_t place) {
    uint64_t hash = 0xcbf29ce484222325;
    for (std::string_view part : {bytes.substr(0, place), bytes.substr(std::min(place + DIGITS, bytes.size()))})
        for (char byte : part) hash = (hash ^ uint8_t(byte)) * 0x100000001b3;
    return fmt::format("{:016x}", hash);
}

}   // namespace

std::string ToByteArray(const game::SaveFile& save) {
    // The checksum comes first, so that the first mark in the stream is its own, whatever texts follow.
    game::nrbf::SealedSave sealed{save, {}};
    sealed.customVars.Set(CHECKSUM_KEY, std::string(MARK) + std::string(DIGITS, '0'));
    for (const auto& [key, value] : save.customVars)
        if (key != CHECKSUM_KEY) sealed.customVars.Set(key, value);
    std::string bytes = game::nrbf::Writer::Write(sealed);
    size_t place = bytes.find(MARK) + MARK.size();
    bytes.replace(place, DIGITS, Checksum(bytes, place));
    return bytes;
}

game::SaveFile FromByteArray(std::string_view bytes) {
    auto save = game::nrbf::Reader::Read<game::SaveFile>(bytes);
    size_t mark = bytes.find(MARK), place = mark + MARK.size();
    bool isSound =
        mark == bytes.npos ? !save.customVars.Has(CHECKSUM_KEY) : bytes.substr(place, DIGITS) == Checksum(bytes, place);
    if (!isSound) throw game::nrbf::FormatError("its checksum is wrong");
    save.customVars.Remove(CHECKSUM_KEY);
    return save;
}

std::string VersionIn(std::string_view bytes) {
    constexpr std::string_view KEY = "saveVersion";
    constexpr size_t BEFORE_THE_LENGTH = 5;   // a record's type and the number of its object
    size_t key = bytes.find(KEY), length = key + KEY.size() + BEFORE_THE_LENGTH;
    if (key == bytes.npos || length >= bytes.size()) return "";
    std::string_view version = bytes.substr(length + 1, uint8_t(bytes[length]));
    return version.find_first_not_of("0123456789_.") == version.npos ? std::string(version) : "";
}

}   // namespace Quillon::Serializer
