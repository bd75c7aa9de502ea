#pragma once

#include "level/LevelSequence.h"

namespace engine {
class Image;
}

namespace game {

// A bar of the singularity's progress, which runs from one value to another when the player presses its button.
class SingularityLevelUpUI final : public engine::Component {
public:
    static SingularityLevelUpUI& AddTo(engine::SceneObject& place);
    void Init(float startPerc, float endPerc);   // from 0 to 1
    void OnPressed();
    bool isFinished = false;

private:
    void Fill(float amount);

    engine::Ref<engine::Image> bar;
    engine::Ref<engine::Label> fillText;
    engine::Ref<engine::SceneObject> buttonGO;
    float start = 0, end = 0;
};

// Shows that a shard has raised the singularity: the semblance flies in, a tap lets it burst, and a button leads back.
class SingularityLevelUpCutscene final : public LevelSequence {
public:
    // The two numbers say how far the singularity was, and is, from 0 to 1. Null where no sequence can be shown now.
    static SingularityLevelUpCutscene* Show(float before, float after);
    void Close(int chips);   // lets so many level points fly to the HUD

private:
    void Appear() override;
    engine::Routine Reveal() override;
    void Returned() override;

    float startPerc = 0, endPerc = 0;
    int earnedChips = 0;
};

}   // namespace game
