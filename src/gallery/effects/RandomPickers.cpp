/*
 * Each of these components shows one object of a list and hides the rest, chosen by chance or in
 * turn. They all go through ShowOnly, which sets the whole list anew and so needs no record of
 * what was shown before.
 */
#include "gallery/effects/RandomPickers.h"

#include "presentation/effects/FrameTime.h"

using namespace engine;

namespace game {

static void ShowOnly(const ObjectList& objects, size_t shown) {
    for (size_t i = 0; i < objects.size(); ++i) {
        if (objects[i]) objects[i]->SetActive(i == shown);
    }
}

// An empty list is harmless whatever number is drawn, since the loop in ShowOnly then has nothing
// to visit.
static void ShowAny(const ObjectList& objects) {
    ShowOnly(objects, size_t(engine::random().Range(0, int(objects.size()))));
}

void Random_Model_Picker::OnStart() { ShowAny(toggleObjs); }

void RandomPrefabSwitcher::TurnOnRandomPrefab() { ShowAny(prefabs); }

Routine RandomPrefabSwitcher::SwitchPrefabRoutine() {
    while (true) {
        TurnOnRandomPrefab();
        co_await Duration::Seconds(switchInterval);
    }
}

void ManOrWoman::OnStart() {
    bool isMan = engine::random().Range(0, 2) == 1;
    ShowOnly({woman, man}, isMan);
    // The exchange empties the member of the one not chosen, so no reference to the destroyed
    // object stays behind.
    if (Ref<SceneObject> other = std::exchange(isMan ? woman : man, {})) other->Destroy();
}

void VoxelAnim::OnStart() { ShowOnly(frames, curFrame); }

void VoxelAnim::OnFrame() {
    timer += FrameTime::Scaled();
    if (timer <= animSpeed) return;
    NextFrame();
    timer = 0;
}

void VoxelAnim::NextFrame() {
    if (frames.empty()) return;
    curFrame = (curFrame + 1) % frames.size();
    ShowOnly(frames, curFrame);
}

}   // namespace game
