#pragma once

namespace game {

// Asks the player for an opinion. A button whose address isn't set is left out.
class UIShowFeedbackForm {
public:
    static bool HasAnyWay();
    static void ShowFeedbackFrom();   // opens the page for reviews, or a mail
    static void SendFeedbackMail();
    static void AskForReview();   // asks three times at most, and never again once the player has gone to write one
};

}   // namespace game
