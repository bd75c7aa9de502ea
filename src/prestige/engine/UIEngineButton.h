#pragma once

namespace game {

class ItemInfo;

// The HUD's way into the reality engine. Within the engine, the button leads to the two suggestions in turn.
class UIEngineButton {
public:
    static bool IsOpen();
    static const ItemInfo* AffordableSuggestion();   // null if there is none
    static void ShowSuggestion(bool forMetabits);    // or the one for knowledge
};

}   // namespace game
