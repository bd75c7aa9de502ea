/*
 * Chooses the text shown for a glitch or a statistic, and collects the lines spoken about a
 * chapter. In the garden view the state of the glitch decides first; otherwise, or if the glitch
 * is still locked, the text depends on the owned amount and then on the current missions. No
 * result means that there is nothing to say.
 */
#include "chamber/rules/ChamberText.h"

#include "chamber/rules/ChamberGlitches.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Text.h"
#include "items/ItemInfo.h"
#include "missions/rules/PrimaryMissionController.h"
#include "text/LocalizedUiText.h"

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

static std::string TextOfChapter(const ItemInfo& item) {
    const PrimaryMissionController* missions = primaryMissions();
    auto [completed, collected, total] =
        missions ? missions->GetChapterProgress(item.type) : PrimaryMissionController::ChapterProgress();
    auto blue = [](const std::string& text) { return fmt::format("<b><color=#305BAB>{}</color></b>", text); };
    // Guards against a chapter without missions. With 3 of 4 collected this is 75 percent, and 1
    // is left.
    double percent = total > 0 ? 100.0 * collected / total : 0;
    int left = total - collected;
    return Format("w_terminus_researching_progress", blue(InPercent(FormatNumber(percent, "0"))),
                  Counted{double(left), blue(std::to_string(left))});
}

std::optional<std::string> ChamberText(const ItemInfo& shown) {
    bool isGlitch = shown.category == CategoryType::GLITCH;
    if (!GameScene::IsMainSim() || (!isGlitch && shown.category != CategoryType::STAT)) return {};
    const ItemInfo& counted = Calculator::GetItemFromFactoryStatID(shown.type);   // the error item for a glitch

    if (GameController::currentViewID == GameViewID::GARDEN_SIMULACRUM) {
        // Either kind of item leads to the same pair, so a statistic in the garden is described
        // through its glitch.
        const ItemInfo& glitch = isGlitch ? shown : ChamberGlitches::GetGlitchFromFactoryStatID(shown.type);
        const ItemInfo& chapter = isGlitch ? ChamberGlitches::GetItemFromGlitchID(shown.type) : counted;
        if (glitch.OwnsAnyAmountOf()) return glitch.IsChapterPast() ? Get("w_crystallized") : TextOfChapter(chapter);
        // Unlocked but not owned gives no text, while a locked glitch goes on to the general rules
        // below.
        if (!glitch.locked()) return {};
    }
    if (shown.OwnsAnyAmountOf()) return Format("glass_null_desc_complete", shown.OwnedInt());
    const PrimaryMissionController* missions = primaryMissions();
    if (missions && missions->IsCurrentMissionItem(counted.type)) return Get("glass_null_desc_in_progress");
    return {};
}

std::vector<std::string> ChapterWords(const std::string& chapter, std::string_view moment) {
    constexpr int MOST = 3;
    std::vector<std::string> lines;
    for (int i = 0; i < MOST; ++i) {
        // The keys look like item_fish_intro0 to item_fish_intro2. A missing or blank line is
        // skipped and doesn't end the search.
        const std::string* line = localization().Find(fmt::format("{}_{}{}", chapter, moment, i));
        if (line && !engine::Trim(*line).empty()) lines.push_back(*line);
    }
    return lines;
}

}   // namespace game
