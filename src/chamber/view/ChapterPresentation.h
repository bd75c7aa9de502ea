#pragma once

#include "chamber/semblance/SemblancePhaseCameraFocus.h"
#include "engine/motion/Tween.h"
#include "presentation/effects/materials/PropertyTint.h"

namespace game {

class GameViewMapRoom;

// Clears the chamber for the semblance for as long as this object lives: nodes and lines shrink away, beam and
// holosphere fade, the hardware moves apart, and the camera makes room for words. Its end gives back exactly what it
// found.
class ChapterPresentation {
public:
    ChapterPresentation(GameViewMapRoom& chamber, bool immediate);
    ~ChapterPresentation();
    ChapterPresentation(const ChapterPresentation&) = delete;

    engine::Routine RecenterOnRuzizuded(float fieldOfView);
    engine::Routine ZoomAfterRuzizudedTaps(float fieldOfView);

private:
    // How far the chamber is cleared: from 0, as it was found, to 1.
    void Isolate(float t);
    void SetHardware(float t);
    void StageCamera(bool immediate);

    engine::Ref<GameViewMapRoom> room;
    RuzizudedPhaseCameraFocus cameraFocus;
    PropertyTint holosphere;
    std::vector<std::pair<engine::Ref<engine::SceneObject>, engine::Vector3>> nodes;   // the nodes with their scales
    std::vector<std::pair<engine::Ref<engine::LineRenderer>, float>> lines;            // the lines with their widths
    engine::Vector3 topPosition, bottomPosition;
    bool topVisible, bottomVisible, particlesPlaying;
    engine::Tween isolating, parting;
};

}   // namespace game
