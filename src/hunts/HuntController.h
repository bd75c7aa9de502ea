#pragma once

#include "core/GameViewID.h"
#include "hunts/calendar/SeasonalEventLoader.h"

namespace game {

class HiddenThing;
class Hunt;

// Stands in a garden while a hunt is on, and so tells whoever comes by that there is something to find.
struct GardenPointer {
    GameViewID view = GameViewID::NONE;
    const char* figure = nullptr;
    engine::Vector2 place{0};
    float size = 1;
};

// Puts a hunt into the scene while it is open: its part of the HUD, and its things into each view that the player
// comes to.
class HuntController final : public SeasonalContent {
public:
    Hunt* hunt = nullptr;
    HiddenThing& (*addThing)(engine::SceneObject& object) = nullptr;
    // Called when the hunt first opens.
    void (*furnish)(HuntController& controller, engine::SceneObject& hudColumn) = nullptr;
    GardenPointer pointer;

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override { SetEventObjectsActive(false); }

private:
    void CheckEventActive();
    void HideThingsIn(GameViewID id);

    double checkTimer = 0;
    bool isActive = false, isFurnished = false;
    std::map<GameViewID, engine::Ref<engine::SceneObject>> groups;
};

}   // namespace game
