#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Camera;
class MeshRenderer;
}   // namespace engine

namespace game {

// The first file that doesn't exist yet, of "HEAD1TAIL", "HEAD2TAIL" and so on in the data folder. The search begins at
// `number`, which becomes the number of the file. The file's folder is made.
std::filesystem::path NextFreeFile(std::string_view head, int& number, std::string_view tail);

// While it is switched on, the space key puts the screen into "Screenshots" in the data folder.
class TakeScreenShot final : public engine::Component {
public:
    std::string ssn = "1";                         // names the series
    engine::Ref<engine::MeshRenderer> m_Display;   // shows the last picture

    void OnFrame() override;
    void OnAfterFrame() override;

private:
    bool grab = false;
    int number = 0;
};

}   // namespace game

namespace Quill::TheBeyond::EditorTools {

// Saves all that is around the main camera as one picture, twice as wide as high.
class VibeSphereCaptureHelper {
public:
    engine::Ref<engine::SceneObject> atPosition;     // where to capture from; the camera's place if there is none
    std::string filename = "Screenshots/panorama";   // in the data folder; its number and ".vibe.png" follow
    int vibeCounter = 0;
    int captureResolution = 4096;     // width of the picture
    bool useCameraDirection = true;   // the picture's middle is where the camera looks, or else the world's z

    // What a camera sees, as a square of pixels from the upper row to the lowest; none without a window.
    using View = std::vector<uint8_t>;
    std::function<View(engine::Camera& camera, int side)> drawView = DrawView;

    bool CaptureVibeSphere();   // the camera is as it was afterwards, whatever happened

private:
    static View DrawView(engine::Camera& camera, int side);
};

}   // namespace Quill::TheBeyond::EditorTools
