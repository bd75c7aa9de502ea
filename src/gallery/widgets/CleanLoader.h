#pragma once

#include "engine/base/Clocks.h"
#include "engine/canvas/Label.h"
#include "engine/scene/Scene.h"

namespace game {

// Counts down in the sight of the player, and then starts the game over.
class CleanLoader final : public engine::Component {
public:
    float waitTime = 3;
    engine::Ref<engine::Label> timerText;

    void OnFrame() override {
        timer += float(engine::clocks().DeltaTime());
        if (timerText) timerText->SetText(fmt::format("{:.2f}", waitTime - timer));
        if (timer >= waitTime) engine::world().Load("Loader");
    }

private:
    float timer = 0;
};

// Makes the first word cyan, until the text is laid out again.
inline void ColorTextBox(engine::Label& text) {
    engine::TextLayout& layout = text.Layout();
    int character = 0;
    for (const engine::TextCharacter& each : layout.Characters()) {
        if (each.code == ' ' || each.code == '\n') break;
        layout.SetColor(character++, {0, 1, 1, 1});
    }
    text.Repaint();
}

}   // namespace game
