#pragma once

namespace game::LocalizedExplorationText {

std::string ChallengeProgress(double level);
std::string SubjectSubtitle(const std::string& localizedSubject, bool mini);

}   // namespace game::LocalizedExplorationText
