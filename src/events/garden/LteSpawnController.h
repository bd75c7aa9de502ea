#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Template.h"

namespace engine {
class Animator;
}

namespace game {

class ItemInfo;

// For what stands below or above a spawner, and has something to do before a reveal takes the screen.
struct INewLifeSequenceHandler {
    virtual void OnBeforeNewLifeSequence() = 0;
};

// Shows something in an event's garden from the first purchase of an item on, with a reveal. What was revealed at an
// earlier visit is there at once.
class LteSpawnController : public engine::Component {
public:
    std::string itemID;
    std::string hideID;           // with this item it goes again
    bool forceCutscene = false;   // any new generator brings it, with a card instead of the garden
    engine::Ref<engine::SceneObject> spawnObj;
    engine::Ref<engine::Animator> animator;   // instead of showing the object, it plays the state of this number
    int state = 0;
    float yRot = 0;   // from where the camera sees it

    void Init();

protected:
    virtual bool StartSequence(ItemInfo& item, std::function<void()> onShown);
    virtual void AnimationCallback();   // it appears

private:
    void OnFirstBought(ItemInfo& item);
    bool IsHidden() const;
    void ShowAtOnce();

    bool isShown = false;
};

// In the event about extinctions, a trophy is one; and the planet turns the place that is meant to the player.
class LteSpawnController_Extinct final : public LteSpawnController {
public:
    engine::Ref<engine::SceneObject> earth;
    engine::Vector3 startRotation{0};

private:
    bool StartSequence(ItemInfo& item, std::function<void()> onShown) override;
    void AnimationCallback() override;
};

}   // namespace game
