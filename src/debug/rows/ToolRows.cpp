/*
 * Fills the Tools page with switches for debug mode, drawing, popups and test scenes, along with a
 * line about the device. Most rows pass straight on to the class that owns the state, and the
 * lambdas look up the camera or the UI when they run, so a row does not hold on to an object of an
 * earlier scene. DinoGardenDebug gathers what concerns light, sky and quality, and its functions
 * share the camera that Eye returns.
 */
#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "debug/rows/Rows.h"
#include "debug/rules/DebugController.h"
#include "debug/rules/DebuggerCodes.h"
#include "debug/tools/EmptyScene.h"
#include "debug/tools/RuntimeDebugTools.h"
#include "debug/tools/TrailerBuddy.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "gallery/rules/SpareConstants.h"
#include "items/SheetRegistry.h"
#include "presentation/UIQualitySettings.h"
#include "save/SaveSystem.h"
#include "text/TextEdits.h"
#include "tree/camera/CameraHandler.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

using namespace engine;

namespace game::DebugTables {

namespace {

// Passed to its row as a function, so a playtest name that is set later can appear without new
// rows. An empty name is shown as NOT SET.
std::string DeviceText() {
    std::string playtest = PlayerPrefsUtil::GetString("playtest-name");
    return fmt::format("OS Raw: {}    OS:{}    DeviceID: {}    Playtest Name: <b>{}</b>",
                       Constants::CheckOperatingSystemRaw(), engine::NameOf(Constants::CheckOperatingSystem()),
                       Utility::Verbatim(DebugController::GetUniqueIdentifier().first),
                       playtest.empty() ? "NOT SET" : Utility::Verbatim(playtest));
}

// The state is read again at the press, and its opposite is written, so the switch keeps no copy
// that could fall behind.
Row Code(const char* label, DebuggerCode::DebugCode code) {
    return Row::Switch(
        label, [code] { return DebuggerCode::ReadCodeState(code); },
        [code] { DebuggerCode::ModifyCodeState(code, !DebuggerCode::ReadCodeState(code)); });
}

// A button that loads a scene at once, without the screen between two scenes.
Row TestLoad(const char* label, const char* scene) {
    // Goes through the save system, so that progress is saved before the scene changes.
    return Row::Button(label, [scene] { SaveSystem::SaveAndLoad(scene); });
}

// For trying out what light and sky cost.
namespace DinoGardenDebug {

// Kept as typed text. It becomes a number only in SetShadowDistance.
Lasting<std::string> typedReach;

// Asks the camera handler at each call, so there must be one whenever a row that uses it is read
// or pressed.
Camera& Eye() { return GameController::camHandler->cam(); }

void SetShadowDistance() {
    std::optional<BigNumber> reach = BigNumber::Parse(Trim(*typedReach));
    // An empty result compares as less than any number, so text that cannot be read fails the test
    // against 0 and leaves the light as it was. 250 is taken, while 0, negative numbers and
    // 1,000,000 are not. The sun is tested first, as a scene may have none.
    if (Light::Sun() && reach > 0 && reach < 1e6) Light::Sun()->shadowReach = float(reach->ToDouble());
}

// A camera that has a sky loses it, and one without gets the material found under this name.
void ToggleSkyMaterial() { Eye().sky = Eye().sky ? nullptr : Material::Find("night"); }

bool IsHighQuality() {
    return UIQualitySettings::CurrentQualityLevel() == UIQualitySettings::QualityLevel::HighQuality;
}

// Any level other than high counts as not high. From a lower level the first press gives high
// quality and the next gives BalancedPower, not the level of before.
void ToggleHighQuality() {
    using enum UIQualitySettings::QualityLevel;
    UIQualitySettings::SetGraphicsQuality(IsHighQuality() ? BalancedPower : HighQuality);
}

}   // namespace DinoGardenDebug

const DebugGroup mode(DebugPage::Tools, "Debug mode", []() -> Rows {
    return {Row::Switch(
                "Debug objects", [] { return *DebugController::debugActive; }, DebugController::ToggleDebugObjects),
            Row::Button("Turn off debug", DebugController::TurnOffDebug), Row::Line(DeviceText)};
});

// The shadow and sky rows read the camera itself, so they also show changes made elsewhere.
const DebugGroup drawing(DebugPage::Tools, "Drawing", []() -> Rows {
    using namespace DinoGardenDebug;
    return {Code("Frame counters", DebuggerCode::DebugCode::ShowPlayerDebug),
            Code("30 frames", DebuggerCode::DebugCode::UseTargetFrameRate30),
            Row::Button("Trailer camera", TrailerBuddy::Toggle).Closing().Saying([] {
                return *TrailerBuddy::ShowTrailerBuddy ? "TrailerBuddy O_O" : "TrailerBuddy -_-";
            }),
            Row::Button("To the next unlock", [] { ui().ShowNextUnlock(); }).In(MAIN).Closing(),
            Row::Switch("High quality", IsHighQuality, ToggleHighQuality),
            Row::Switch(
                "Shadows", [] { return Eye().drawsShadows; }, [] { Eye().drawsShadows ^= true; }),
            Logging("Log loaded pictures", [] { LogInfo("{}", SheetRegistry::GetResidencyReport()); }),
            Row::Field("Shadow distance", typedReach, SetShadowDistance).In(DINOSAURS),
            Row::Switch("Plain sky", [] { return bool(Eye().sky); }, ToggleSkyMaterial).In(DINOSAURS)};
});

// The title comes from a constant of the tool, and its one row is a widget that the tool builds
// for itself.
const DebugGroup memory(DebugPage::Tools, DebugCustomFunctionality::DefaultCaptionDebugWidget,
                        []() -> Rows { return {Row::Widget(DebugMenuCustomFunctionHandler::AddTo)}; });

// These act on the pool of the UI that is present at the press.
const DebugGroup popups(DebugPage::Tools, "Pool of popups", []() -> Rows {
    return {Logging("Log the pool", [] { ui().Popups->PrintDebugPoolStatus(); }),
            Row::Button("Number them", [] { ui().Popups->SetDebugCaptions(); }),
            Row::Button("Free them", [] { ui().Popups->DebugResetPool(); }),
            Row::Button("Remove dead ones", [] { ui().Popups->RemoveDeadPoolItems(); })};
});

const DebugGroup scenes(DebugPage::Tools, "Scenes", []() -> Rows {
    // The first two rows use scene changes of their own, while the TestLoad rows name a scene
    // directly. The label is for the reader only: the second argument is what gets loaded.
    return {Row::Button("Empty scene", PressKeyToReturnToPriorScene::DoEmptyScene),
            Row::Button("Loading test", UIManager::ExitLoadingTesting).Closing(), TestLoad("Main at once", "Main"),
            TestLoad("Dinosaurs at once", "lte_template"), TestLoad("A world that is shut down", "reboot")};
});

}   // namespace

}   // namespace game::DebugTables
