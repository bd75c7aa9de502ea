#pragma once

#include "support/WholeGame.h"
#include "tutorial/steps/Tutorial_Manager.h"

namespace game {

class ItemInfo;

// The whole game with its tutorials, and a player who does what they say.
class FollowingHints : public WholeGame {
protected:
    FollowingHints() { followsTutorials = true; }

    static ItemInfo& Item(std::string_view id);
    static Tutorial_Manager& Manager() { return *Tutorial_Manager::instance; }
    template <class T>
    static T& Lesson() {
        return *Manager().Find<T>();
    }

    static std::vector<std::string> SeenHints();   // the terms of the hints in sight
    static std::string PanelText();                // the text of the panel on top; "" if there is none

    // Starts the program anew on what was saved last, and goes past the intro.
    void Restart(std::string_view scene = "main");
    void SaveAndRestart(std::string_view scene = "main");

    static void PressAt(engine::Vector2 place);
    // Presses the main button of what lies on top, or else what an arrow points at. False if nothing asks for a press.
    bool FollowHint();
    // Follows a hint twice a second until `isSo`. While there is no hint, the player does what `otherwise` says.
    void FollowUntil(const std::function<bool()>& isSo, double mostSeconds,
                     const std::function<void()>& otherwise = {});

    void ExpectHintsInPlace();   // hints lie on the screen, and not on their targets
    void ExpectFreeHands();      // no lock of a tutorial is left
    // Disturbs each step of the scene in every way: the window is turned, Escape is hit, and the scene is left or the
    // game killed.
    void ExpectNoStepToLock(std::string_view scene);
};

}   // namespace game
