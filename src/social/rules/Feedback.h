#pragma once

#include "engine/base/Owner.h"

namespace game {

// The ways by which a player's opinion reaches us. Each address is empty while its setting is.
namespace Feedback {

inline constexpr const char* PrefKey_TimesAsked = "k_time_asked";

const std::string& SupportAddress();
const std::string& StorePage();

// An address that opens the player's mail program, with version and player in the subject.
std::string MailUrl(std::string_view message = "");
std::string TesterMailUrl();
// The survey's address, with the answers that the game knows.
std::string SurveyUrl();

// Counts a wish to ask for a review, and says whether the player is asked: three times at most.
bool CountReviewRequest();
void NeverAskForReview();

// Fetches the news for testers. If they can't be loaded, `then` gets a text that says so and invites testers to write.
void FetchLatestNotes(engine::Owner owner, std::function<void(const std::string& notes)> then);

}   // namespace Feedback

}   // namespace game
