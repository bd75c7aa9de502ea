/*
 * Saves pictures as numbered PNG files in the data folder: the window on a key press, and all that
 * lies around the main camera as one panorama. For a screenshot, OnFrame only notes the key and
 * OnAfterFrame does the work. For a panorama, the camera is borrowed, turned to six sides and
 * drawn once for each, and then every pixel of the result is looked up in the side that faces its
 * direction best. Both get their file from NextFreeFile and keep the counter that it raises.
 */
#include "authoring/aids/Captures.h"

#include "core/DebugAnswer.h"
#include "engine/canvas/TextField.h"
#include "engine/render/Camera.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Png.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/render/Window.h"
#include "engine/system/Application.h"
#include "engine/system/Devices.h"
#include "engine/system/Files.h"

using namespace engine;

namespace game {

std::filesystem::path NextFreeFile(std::string_view head, int& number, std::string_view tail) {
    std::filesystem::path file;
    std::error_code error;   // ignored: whoever writes the file notices
    // The number is raised before each try: a counter at 0 tries 1 first, and one at 3 tries 4
    // without looking at the lower ones again. If the check itself fails, `exists` answers false
    // and the search ends there.
    do file = application().dataFolder / fmt::format("{}{}{}", head, ++number, tail);
    while (exists(file, error));
    create_directories(file.parent_path(), error);
    return file;
}

// Collected with "or", so that a press stays noted until OnAfterFrame takes it. A space typed into
// a text field doesn't count.
void TakeScreenShot::OnFrame() { grab |= input().WasPressed(Key::Space) && !TextField::IsAnyFocused(); }

void TakeScreenShot::OnAfterFrame() {
    // The exchange comes first, so the request is used up even if nothing can save the window.
    if (!std::exchange(grab, false) || !*savePictureOfWindow) return;
    std::filesystem::path file = NextFreeFile(fmt::format("Screenshots/screenshot_{}_", ssn), number, ".png");
    if (!(*savePictureOfWindow)(file)) return;
    // The picture shown is read back from the file just written. If it can't be read, ReadPng gets
    // an empty text.
    if (m_Display)
        m_Display->OwnMaterial().properties.Set("_MainTex", ReadPng(ReadFile(file).value_or(""), file.string()));
    LogInfo("saved {}", file.string());
}

}   // namespace game

namespace Quill::TheBeyond::EditorTools {

namespace {

// Makes a camera see 90 degrees, without effects and with a sky that lies around it. Its end gives the camera back as
// it was.
class BorrowedCamera {
public:
    explicit BorrowedCamera(Camera& camera) : camera(camera) {
        // The keyword goes to a copy, so that the usual material stays unchanged for whoever else
        // uses it.
        if (const Material* usual = WorldDrawer::SkyOf(camera)) {
            sky = usual->Copy();
            sky->SetKeyword("AROUND", true);
        }
        Exchange();
    }
    // The second exchange undoes the first. Position and rotation aren't part of it, because the
    // capture sets them on the object directly, so they are put back from the values read at the
    // start.
    ~BorrowedCamera() {
        Exchange();
        camera.object().SetPosition(position);
        camera.object().SetRotation(rotation);
    }

private:
    void Exchange() {
        std::swap(camera.fieldOfView, fieldOfView);
        std::swap(camera.hasPerspective, hasPerspective);
        std::swap(camera.lensShift, lensShift);
        std::swap(camera.area, area);
        std::swap(camera.effects, effects);
        std::swap(camera.sky, sky);
        std::swap(camera.ownProjection, ownProjection);
    }

    // Must stay the first member: the initialisers of position and rotation read through it, and
    // members are initialised in the order of their declaration.
    Camera& camera;
    Vector3 position = camera.object().Position();
    Quaternion rotation = camera.object().Rotation();
    // From here on, the members hold the settings for the capture until the first exchange, and
    // the camera's own settings until the second.
    float fieldOfView = 90;
    bool hasPerspective = true;
    Vector2 lensShift{0, 0};
    Rect area{{0, 0}, {1, 1}};
    ScreenEffects effects;
    std::shared_ptr<Material> sky;
    std::optional<Matrix> ownProjection;
};

// The turn is relative to the panorama's middle, not to the world.
struct Side {
    Quaternion turn;
    VibeSphereCaptureHelper::View pixels;
};

// Each pixel is a direction: around from left to right, and from the zenith down to the nadir.
std::vector<uint8_t> PutTogether(const std::vector<Side>& sides, int side, int width, int height) {
    std::vector<glm::mat3> into;
    // The inverse brings a direction of the panorama into the side's own space, where z points
    // into the picture.
    for (const Side& each : sides) into.push_back(glm::mat3_cast(glm::inverse(each.turn)));
    std::vector<uint8_t> panorama;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The half aims at the pixel's centre. In a picture of 8 by 4, pixel (0, 0) gets (0.5
            // / 8 - 0.5) * 360 = -157.5 degrees around and (0.5 / 4 - 0.5) * -180 = 67.5 degrees
            // up.
            Vector2 angle = glm::radians(((Vector2(x, y) + 0.5f) / Vector2(width, height) - 0.5f) * Vector2(360, -180));
            Vector3 way(std::sin(angle.x) * std::cos(angle.y), std::sin(angle.y),
                        std::cos(angle.x) * std::cos(angle.y));
            // The side with the largest z looks closest along the direction. With all six sides of
            // a cube, that z is at least about 0.57, so the division below never meets zero.
            auto facing = std::ranges::max_element(into, {}, [&](const glm::mat3& turn) { return (turn * way).z; });
            Vector3 seen = *facing * way;
            // Dividing by z puts the direction on a plane where a view of 90 degrees reaches from
            // -1 to 1. With a side of 1024, x / z = 0.5 gives column 1.5 * 0.5 * 1024 = 768.
            // Exactly 1 would give 1024, one too many, hence the clamp. The y is negated because
            // rows run downwards.
            glm::ivec2 at =
                glm::clamp(glm::ivec2((Vector2(seen.x, -seen.y) / seen.z + 1.0f) * 0.5f * float(side)), 0, side - 1);
            const uint8_t* pixel = &sides[size_t(facing - into.begin())].pixels[4 * size_t(at.y * side + at.x)];
            panorama.insert(panorama.end(), {pixel[0], pixel[1], pixel[2], 255});
        }
    }
    return panorama;
}

}   // namespace

VibeSphereCaptureHelper::View VibeSphereCaptureHelper::DrawView(Camera& camera, int side) {
    if (!Window::Current()) return {};
    auto picture = std::make_shared<Texture>(side, side, PixelFormat::Light);
    camera.target = picture;
    FrameDrawer().Draw(RenderTarget(16, 16, PixelFormat::Color, true));   // the screen's picture isn't wanted
    camera.target = nullptr;
    return RenderTarget(picture).ReadPixels();
}

bool VibeSphereCaptureHelper::CaptureVibeSphere() {
    // In degrees. Four views around the horizon and two along the vertical, each 90 degrees wide,
    // close a cube without gaps.
    constexpr Vector2 PITCHES_AND_YAWS[] = {{0, 0}, {0, 90}, {0, 180}, {0, 270}, {-90, 0}, {90, 0}};
    Camera* camera = Camera::Main();
    if (!camera) return LogWarning("There is no camera for a panorama"), false;
    // From here on, each return gives the camera back through the destructor.
    BorrowedCamera borrowed(*camera);
    if (atPosition) camera->object().SetWorldPosition(atPosition->WorldPosition());
    Quaternion ahead = useCameraDirection ? camera->object().WorldRotation() : Quaternion(1, 0, 0, 0);

    // A resolution of 4096 gives a picture of 4096 by 2048 from sides of 1024, a quarter of the
    // width for a quarter of the circle. The minimum of 2 keeps a side at one pixel or more.
    int height = std::max(captureResolution / 2, 2), side = height / 2;
    std::vector<Side> sides;
    for (Vector2 angles : PITCHES_AND_YAWS) {
        Quaternion turn(glm::radians(Vector3(angles, 0)));
        // The turn applies within the frame of `ahead`. Only the turn is kept with the pixels,
        // which puts `ahead` in the middle of the panorama.
        camera->object().SetWorldRotation(ahead * turn);
        sides.push_back({turn, drawView(*camera, side)});
        if (sides.back().pixels.empty()) return LogWarning("There is no panorama without a window"), false;
    }
    // With the default name and a counter at 0, the first try is
    // "Screenshots/panorama.1.vibe.png".
    std::filesystem::path file = game::NextFreeFile(filename + ".", vibeCounter, ".vibe.png");
    if (!SavePng(file, 2 * height, height, PutTogether(sides, side, 2 * height, height))) return false;
    game::DebugAnswer::Say("VIBE CAPTURED: {}", file.string());
    return true;
}

}   // namespace Quill::TheBeyond::EditorTools
