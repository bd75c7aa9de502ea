#pragma once

#include "engine/canvas/Label.h"

namespace game {

enum class PredictionCodeAlphabet : int { Binary, Hexadecimal };

// Turns the label beside it into digits that never stand still. The label's text only gives the block its shape: it is
// laid out once, and then its characters are drawn as other ones.
class PredictionMatrixCodeEffect final : public engine::Component {
public:
    float refreshRate = 30;   // changes a second, from 1 to 60

    void SetAlphabet(PredictionCodeAlphabet mode);
    void SetRunning(bool active);   // the label is hidden otherwise
    int Changes() const { return changes; }

    void OnCreate() override;
    void OnAfterFrame() override;

private:
    bool IsVisible() const;

    engine::Label* label = nullptr;
    std::string_view alphabet;
    bool running = false, showsAllDigits = false;
    uint32_t randomState = 1;
    double nextRefresh = 0;
    int changes = 0;
};

}   // namespace game
