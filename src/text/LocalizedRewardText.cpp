#include "text/LocalizedRewardText.h"

#include "core/Cry.h"
#include "core/SimulationTraits.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

namespace game {

using LocalizedUiText::Format;

const char* CopiesSign() { return RunningTraits().cards.copiesSign; }

namespace {

const char* SeriesIcon(int series) { return series == 1 ? "<sprite name=series_1>" : "<sprite name=series_2>"; }
std::string Cards(int count) { return fmt::format("{}{}", CopiesSign(), count); }

std::string NamingSeries(const std::string& what, int series, const std::string& value) {
    return Format(fmt::format("lootbox_series_{}", what), "<color=yellow>", SeriesIcon(series), "</color>", value);
}

std::string Odds(const std::string& what, int series, const std::string& value) {
    return series == 0 ? Format(fmt::format("lootbox_{}", what), value) : NamingSeries(what, series, value);
}

// Keeps each icon on one line with the amount after it.
std::string KeepIconsWithAmounts(std::string text) {
    for (size_t icon = 0; (icon = text.find("<sprite", icon)) != text.npos;) {
        size_t close = text.find('>', icon);
        if (close == text.npos) break;
        size_t end = text.find_last_not_of(' ', std::min(text.find('<', close), text.size()) - 1) + 1;
        if (end > close + 1) {
            std::string run = "<nobr>" + text.substr(icon, end - icon) + "</nobr>";
            text.replace(icon, end - icon, run);
            end = icon + run.size();
        }
        icon = end;
    }
    return text;
}

}   // namespace

namespace LocalizedRewardText {

std::string OfflineSummary(const std::string& duration, int boostedPercent, const std::string& icon) {
    return Format("offline_summary", duration, boostedPercent, icon);
}

std::string OfflineDouble(const Cry& amount, std::string_view key, const std::string& color) {
    return Format(key, "<color=" + color + ">", "</color>", KeepIconsWithAmounts(MakeReadableCry(amount * 2.0)));
}

std::string SeriesCards(int series, int count) { return NamingSeries("cards", series, Cards(count)); }

std::string Guaranteed(bool epic, int count, int series) {
    return Odds(epic ? "guaranteed_epics" : "guaranteed_rares", series, Cards(count));
}

std::string EpicChance(const std::string& percentage, int series) { return Odds("epic_chance", series, percentage); }
std::string RareChance(const std::string& percentage, int series) { return Odds("rare_chance", series, percentage); }
std::string Percent(float chance) { return FormatNumber(double(chance), "0.##%"); }

}   // namespace LocalizedRewardText

namespace LocalizedChargeText {

std::string Highlight(const std::string& value) {
    return "<color=yellow><b>" + (localization().Code() == "en" ? value : KeepIconsWithAmounts(value)) + "</b></color>";
}

std::string QuantumReward(const std::string& formattedReward) {
    return Format("charge_quantum_reward", Highlight(formattedReward));
}

std::string EventReward(const std::string& formattedReward) {
    return Format("charge_event_reward", Highlight(formattedReward));
}

std::string EventHeader(const std::string& eventSubject) { return Format("charge_event_header", eventSubject); }

}   // namespace LocalizedChargeText

namespace LocalizedBeyondText {

std::string SeriesEnhancement(bool seriesTwo) {
    return Format("beyond_series_enhancement_header", SeriesIcon(seriesTwo ? 2 : 1));
}

std::string RareUpgrade(const std::string& highlightedType, bool interstellar) {
    return Format(interstellar ? "beyond_upgrade_interstellar_type" : "beyond_upgrade_celestial_type", highlightedType);
}

}   // namespace LocalizedBeyondText

namespace LocalizedExplorationText {

std::string ChallengeProgress(double level) { return Format("exploration_challenge_progress", level); }

std::string SubjectSubtitle(const std::string& localizedSubject, bool mini) {
    std::string subject = "<color=#FDF2C9>" + Utility::CapitalizeFirstLetter(localizedSubject) + "</color>";
    std::string size = mini ? "<b> (" + Utility::CapitalizeAllLetter(LocalizedUiText::Get("w_mini")) + ")</b>" : "";
    return " <color=#F8D649>" + Format("exploration_subject_subtitle", subject) + size + "</color>";
}

}   // namespace LocalizedExplorationText

}   // namespace game
