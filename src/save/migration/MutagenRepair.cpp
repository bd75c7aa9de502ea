#include "save/migration/MutagenRepair.h"

#include "core/BigDoubleUtil.h"
#include "engine/base/Log.h"

namespace game {

namespace {

const std::string MutagenBankKey = "bank_e";
const std::string KnowledgeBankKey = "bank_g";
constexpr double MinimumNormalMutagenEarning = 2;

std::optional<double> TryParseFiniteNonNegative(const std::string* text) {
    std::optional<BigNumber> value = text ? BigNumber::Parse(*text) : std::nullopt;
    if (!value || !value->IsFinite() || *value < 0) return {};
    auto plain = BigDoubleUtil::TryDowncast(*value, BigDoubleUtil::Silently);
    return plain.ok ? std::optional(plain.value) : std::nullopt;
}

}   // namespace

int LegacyMutagenSaveRepair::ApplyMigration(engine::OrderedMap<std::string, std::string>& customVars,
                                            int currentMigrationVersion, double maxMutagen) {
    if (currentMigrationVersion >= MigrationVersion) return currentMigrationVersion;
    std::optional<double> mutagen = TryParseFiniteNonNegative(customVars.Find(MutagenBankKey));
    if (!mutagen || *mutagen < PrecisionFreezeThreshold || *mutagen + MinimumNormalMutagenEarning != *mutagen)
        return MigrationVersion;

    const std::string* text = customVars.Find(KnowledgeBankKey);
    std::optional<double> knowledge = text ? TryParseFiniteNonNegative(text) : 0;
    if (!knowledge) {
        engine::LogWarning("Deferred legacy mutagen repair until Knowledge is sanitized by normal save loading.");
        return currentMigrationVersion;
    }
    double repaired = *mutagen - maxMutagen + *knowledge;
    if (!std::isfinite(repaired) || repaired <= *knowledge) {
        engine::LogWarning(
            "Skipped legacy mutagen repair because Knowledge could not safely receive the recovered balance.");
        return MigrationVersion;
    }
    customVars.Set(MutagenBankKey, fmt::format("{}", maxMutagen));
    customVars.Set(KnowledgeBankKey, fmt::format("{}", repaired));
    engine::LogWarning("Repaired a legacy frozen mutagen balance and returned its excess to Knowledge.");
    return MigrationVersion;
}

}   // namespace game
