/*
 * Moves the excess of a frozen mutagen balance into knowledge, working on the texts in customVars
 * before they become items. ApplyMigration decides by the save's version whether to look at all,
 * and TryCreateRepair works out both new balances without touching the save. The version it leaves
 * behind decides whether a later load tries again.
 */
#include "save/migration/MutagenRepair.h"

#include "core/BigDoubleUtil.h"
#include "engine/base/Log.h"

namespace game {

using enum LegacyMutagenMigrationResult;

static const std::string MutagenBankKey = "bank_e", KnowledgeBankKey = "bank_g";

std::optional<double> LegacyMutagenSaveRepair::TryParseFiniteNonNegative(std::string_view rawValue) {
    std::optional<BigNumber> value = BigNumber::Parse(rawValue);
    if (!value || !value->IsFinite() || *value < 0) return {};
    auto plain = BigDoubleUtil::TryDowncast(*value, BigDoubleUtil::Silently);
    return plain.ok ? std::optional(plain.value) : std::nullopt;
}

auto LegacyMutagenSaveRepair::TryCreateRepair(std::string_view rawMutagen, std::string_view rawKnowledge,
                                              double maxMutagen) -> std::optional<Balances> {
    std::optional<double> mutagen = TryParseFiniteNonNegative(rawMutagen);
    std::optional<double> knowledge = TryParseFiniteNonNegative(rawKnowledge);
    if (!mutagen || !knowledge || maxMutagen <= 0 || !IsRepairCandidate(*mutagen)) return {};
    // With mutagen 4e16, a maximum of 1e7 and knowledge 800, mutagen becomes 1e7 and knowledge
    // 39999990000000800.
    double repaired = *mutagen - maxMutagen + *knowledge;
    // Knowledge of 1e40 is too coarse to change when 4e16 is added. The excess would vanish, so
    // there is no repair.
    if (!std::isfinite(repaired) || repaired <= *knowledge) return {};
    return {{fmt::format("{}", maxMutagen), fmt::format("{}", repaired)}};
}

LegacyMutagenMigrationResult LegacyMutagenSaveRepair::ApplyMigration(
    engine::OrderedMap<std::string, std::string>& customVars, int& version, double maxMutagen) {
    if (version >= MigrationVersion) return AlreadyApplied;
    const std::string *mutagen = customVars.Find(MutagenBankKey), *held = customVars.Find(KnowledgeBankKey);
    // Mutagen that can't be read counts as 0 here, which is no candidate.
    if (!mutagen || !IsRepairCandidate(TryParseFiniteNonNegative(*mutagen).value_or(0))) {
        version = MigrationVersion;
        return NoRepairNeeded;
    }
    std::string knowledge = held ? *held : "0";
    if (!TryParseFiniteNonNegative(knowledge)) {
        engine::LogWarning("Deferred legacy mutagen repair until Knowledge is sanitized by normal save loading.");
        return DeferredInvalidKnowledge;
    }
    // Raised before the attempt, so a repair that is skipped isn't tried again, unlike the
    // deferred one above.
    version = MigrationVersion;
    std::optional<Balances> repair = TryCreateRepair(*mutagen, knowledge, maxMutagen);
    if (!repair) {
        engine::LogWarning(
            "Skipped legacy mutagen repair because Knowledge could not safely receive the recovered balance.");
        return SkippedUnsafeKnowledge;
    }
    // Both texts were finished before this first change, so a refused repair leaves both balances
    // as they were.
    customVars.Set(MutagenBankKey, repair->mutagen);
    customVars.Set(KnowledgeBankKey, repair->knowledge);
    engine::LogWarning("Repaired a legacy frozen mutagen balance and returned its excess to Knowledge.");
    return Repaired;
}

}   // namespace game
