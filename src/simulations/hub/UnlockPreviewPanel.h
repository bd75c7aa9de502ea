#pragma once

#include <string>

#include "engine/base/Color.h"
#include "simulations/rules/UnlockRequirement.h"

namespace game {

class UIDecisionPanel;

// The panel about a world or a garden that is still locked: a picture, a few words, and in the main simulation one row
// for each need. Tools press a row by "needs " and the id of its item.
struct UnlockPreviewPanel {
    std::string title;    // a term
    std::string banner;   // the path of a picture
    engine::Color color;
    PreviewInfo info;
    std::string eventName{};   // the event that runs here or is announced, whose time is counted down

    UIDecisionPanel* Show() const;
};

}   // namespace game
