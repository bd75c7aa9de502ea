#include "text/LocalizedExplorationText.h"

#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

namespace game::LocalizedExplorationText {

using LocalizedUiText::Format;

std::string ChallengeProgress(double level) { return Format("exploration_challenge_progress", level); }

std::string SubjectSubtitle(const std::string& localizedSubject, bool mini) {
    std::string subject = "<color=#FDF2C9>" + Utility::CapitalizeFirstLetter(localizedSubject) + "</color>";
    std::string size = mini ? "<b> (" + Utility::CapitalizeAllLetter(LocalizedUiText::Get("w_mini")) + ")</b>" : "";
    return " <color=#F8D649>" + Format("exploration_subject_subtitle", subject) + size + "</color>";
}

}   // namespace game::LocalizedExplorationText
