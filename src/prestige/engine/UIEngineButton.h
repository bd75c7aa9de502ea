#pragma once

namespace game {

class ItemInfo;

// The HUD's way into the reality engine. Within the engine, the button leads to the two suggestions in turn.
class UIEngineButton {
public:
    static bool IsOpen();
    static const ItemInfo* AffordableSuggestion();   // null if there is none
    // Leads to the suggestion for knowledge if the last one was for metabits, and the other way round.
    static void ShowNextSuggestion(bool& showEntropy);
};

}   // namespace game
