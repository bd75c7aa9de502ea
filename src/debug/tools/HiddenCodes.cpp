#include "debug/tools/HiddenCodes.h"

#include "debug/tools/FrameCounters.h"
#include "presentation/UIQualitySettings.h"
#include "presentation/audio/AudioController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using DebugCode = DebuggerCode::DebugCode;

void DebugGestures::AddTo(SceneObject& list) {
    if (DebuggerCode::Passwords().empty()) return;
    auto& gestures = list.Parent()->Add<DebugGestures>();
    SceneObject& row = Look::AddRow(list, "sign");
    row.Get<HorizontalLayout>()->SetAlignment(CENTER);
    row.MoveToBack();
    Image& sign = Look::AddIcon(row, FindSprite("ui/icons/life"), 36, Look::NOTE);
    sign.object().name = "credits sign";
    sign.takesPointer = true;
    sign.object().Add<Button>().OnClick.Connect(&gestures, [&gestures] { gestures.MouseTap(); });
    gestures.mouseImg = sign;
}

void DebugGestures::OnEndDrag(PointerEvent&) {
    if (Get<ScrollView>()->NormalizedPosition().y > 1) InputDetected(DebuggerCode::DebugInput::CREDITSWIPEDOWN);
}

void DebugGestures::InputDetected(DebuggerCode::DebugInput input) {
    DebugCode completed = entry.InputDetected(input);
    if (completed == DebugCode::None) return;
    AudioController::getSingleton().PlaySfx("zur"_sound, 0.5f);
    mouseImg->SetSprite(FindSprite("ui/icons/time"));
    mouseImg->SetColor(DebuggerCode::ReadCodeState(completed) ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
}

bool DebugFeatureRegistration::CheckIdExists(const std::string& id) { return bool((*oldInstances)[id]); }

void DebugFeatureRegistration::AddInstanceId(const std::string& id, DebugFeatureRegistration& instance) {
    (*oldInstances)[id] = instance;
}

bool DebugFeatureRegistration::TryDestroyId(const std::string& id, const DebugFeatureRegistration* mustMatchOrNull,
                                            bool bDestroy) {
    if (!CheckIdExists(id)) return false;
    DebugFeatureRegistration& known = *oldInstances->at(id);
    if (mustMatchOrNull && mustMatchOrNull != &known) return true;
    oldInstances->erase(id);
    if (bDestroy) known.object().Destroy();
    return true;
}

void DebugFeatureRegistration::OnCreate() {
    if (!IsEnabled()) return;
    if (serializeId.empty()) serializeId = object().name;
    if (dontDestroyOnLoad) {
        if (CheckIdExists(serializeId) && !destroyOldOnDuplicate) return object().Destroy();
        TryDestroyId(serializeId, nullptr, true);
        object().KeepAcrossScenes();
    }
    AddInstanceId(serializeId, *this);
    DebuggerCode::RegisterSpecificCallback(handleCode, this, [this](bool isOn) { HandleCallbacks(isOn); });
}

void DebugFeatureRegistration::HandleCallbacks(bool enableCode) {
    if (serializedCallbacks) serializedCallbacks(enableCode);
    for (const Ref<SceneObject>& controlled : controlledGameObjects) {
        if (controlled && controlActiveGameObjects) controlled->SetActive(enableCode);
    }
}

void AddHiddenFeatures() {
    auto add = [](const char* id, DebugCode code, void (*follow)(DebugFeatureRegistration&, bool)) {
        if (DebugFeatureRegistration::CheckIdExists(id)) return;
        world().Active().Add(id).Add<DebugFeatureRegistration>([&](DebugFeatureRegistration& feature) {
            feature.handleCode = code;
            feature.serializedCallbacks = std::bind_front(follow, std::ref(feature));
        });
    };
    add("| frame counters |", DebugCode::ShowPlayerDebug, [](DebugFeatureRegistration& feature, bool isOn) {
        if (isOn && feature.controlledGameObjects.empty())
            feature.controlledGameObjects.push_back(PerformanceOverlay::AddTo(feature.object()));
    });
    add("| frame limit |", DebugCode::UseTargetFrameRate30,
        [](DebugFeatureRegistration&, bool isOn) { UIQualitySettings::ForceFrameCap(isOn ? 30 : 0); });
}

}   // namespace game
