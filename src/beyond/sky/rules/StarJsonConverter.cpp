/*
 * Turns star catalogues in JSON into a flat list of floats, and reads and writes the same floats
 * as packed binary files. The catalogue functions all end in ExtractStarsJSONImpl, which does the
 * parsing; ConvertFloatsSlow then groups the floats into vectors. Packed files skip both steps, as
 * their bytes are copied straight into the vectors. CheckStars compares two sets, such as one from
 * each route.
 */
#include "beyond/sky/rules/StarJsonConverter.h"

#include <bit>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/net/Json.h"
#include "engine/system/Files.h"
#include "text/NumberFormat.h"

using namespace engine;

namespace game::StarJsonConverter {

// Packed files are copied without swapping or padding, so a platform with another byte order or
// vector size must fail to build.
static_assert(std::endian::native == std::endian::little && sizeof(Vector3) == 12, "stars are copied as they lie");

std::optional<std::vector<float>> ExtractStarsJSON(const std::filesystem::path& file) {
    return ExtractStarsJSONImpl(file.string(), ReadFile(file).value_or(""));
}

// The name serves only the log. One faulty star throws and discards the whole catalogue, so a
// caller never gets part of it.
std::optional<std::vector<float>> ExtractStarsJSONImpl(std::string_view name, std::string_view rawText) try {
    std::optional<Json> catalogue = Json::Parse(rawText);
    if (!catalogue) throw JsonError("it is no JSON");
    std::vector<float> floats;
    for (const Json& star : (*catalogue)["universe"].Elements()) {
        const Json::Array& place = star["pos"].Elements();
        // Coordinates after the third are ignored.
        if (place.size() < 3) throw JsonError("a star has less than three coordinates");
        for (size_t axis = 0; axis < 3; ++axis) floats.push_back(float(place[axis].Number()));
    }
    return floats;
} catch (const JsonError& fault) {
    LogError("The star catalogue {} can't be converted: {}", name, fault.what());
    return std::nullopt;
}

std::optional<std::vector<float>> ExtractStarsJSONFromAsset(std::string_view text) {
    return ExtractStarsJSONImpl("asset", text);
}

Stars ConvertFloatsSlow(std::span<const float> floats) {
    if (floats.size() % 3 != 0) LogError("ConvertFloatsSlow: stars[] not modulo 3");
    Stars stars;
    // Writing `i + 2 < size` keeps an empty span from underflowing and drops an incomplete star: 7
    // floats give 2 stars.
    for (size_t i = 0; i + 2 < floats.size(); i += 3) stars.emplace_back(floats[i], floats[i + 1], floats[i + 2]);
    return stars;
}

Stars ReadStarsFromJSONAsset(std::string_view text) {
    return ConvertFloatsSlow(ExtractStarsJSONFromAsset(text).value_or(std::vector<float>()));
}

bool SaveStarsFloat32x3(const std::filesystem::path& file, std::span<const float> data) {
    LogError("saving stars. #stars={0}, numFloats={1}, numBytes={2}, expected: {2}", data.size() / 3, data.size(),
             data.size_bytes());
    // The floats are written as they lie, without a header, so 2 stars take 24 bytes.
    return WriteFile(file, {reinterpret_cast<const char*>(data.data()), data.size_bytes()});
}

std::optional<Stars> ReadStarsData_Float32x3(const std::filesystem::path& file) {
    std::optional<std::string> bytes = ReadFile(file);
    if (bytes) return ReadStarsData_Float32x3FromAsset(*bytes);
    LogError("ReadStarsData_Float32x3: file doesn't exist: '{}'", file.string());
    return std::nullopt;
}

Stars ReadStarsData_Float32x3FromAsset(std::string_view bytes) {
    // The division rounds down: 30 bytes make 2 stars, and the last 6 bytes are ignored.
    Stars stars(bytes.size() / sizeof(Vector3));
    // An empty view may hold a null pointer, which memcpy must not be given even for 0 bytes.
    if (!stars.empty()) std::memcpy(stars.data(), bytes.data(), stars.size() * sizeof(Vector3));
    return stars;
}

bool CheckStars(std::string_view srcA, const Stars& vecA, std::string_view srcB, const Stars& vecB) {
    // The loop below uses the indices of vecA on vecB, so the sizes must agree first.
    if (vecA.size() != vecB.size()) {
        LogError("checkstars: size mismatch! vecA({})={}, vecB({})={}", srcA, vecA.size(), srcB, vecB.size());
        return false;
    }
    auto text = [](const Vector3& star) {
        auto number = [](float value) { return FormatInvariant(double(value), "N17"); };
        return fmt::format("({}, {}, {})", number(star.x), number(star.y), number(star.z));
    };
    int errors = 0;
    float total = 0, largest = 0;
    for (size_t i = 0; i < vecA.size(); ++i) {
        float apart = glm::distance(vecA[i], vecB[i]);
        // There is no tolerance: a distance above 0 counts as a mismatch, however small.
        if (!(apart > 0)) continue;
        ++errors;
        total += apart;
        largest = std::max(largest, apart);
        LogError("\t[{}]: mismatch ab: a={}, b={}", i, text(vecA[i]), text(vecB[i]));
    }
    // The summary is logged for sets that match, too.
    LogError("CheckStars results: \n\tA: {}\n\tB: {}\n\ttotal errors: {}, totalErrorMag: {}, maxErrorMag={}", srcA,
             srcB, errors, total, largest);
    return errors == 0;
}

}   // namespace game::StarJsonConverter
