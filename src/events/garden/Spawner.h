#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Template.h"

namespace engine {
class Animator;
}

namespace game {

class ItemInfo;

// For components above or below a spawner that have something to do before its reveal begins.
struct INewLifeSequenceHandler {
    virtual void OnBeforeNewLifeSequence() = 0;
};

// Shows something in an event's garden from the first purchase of an item on, with a reveal. What was revealed at an
// earlier visit is there at once.
class LteSpawnController : public engine::Component {
public:
    std::string itemID;
    std::string hideID;           // once the player owns this item, the object is hidden again
    bool forceCutscene = false;   // any new generator shows the object, with a card instead of the garden
    engine::Ref<engine::SceneObject> spawnObj;
    engine::Ref<engine::Animator> animator;   // if set, it plays `state`, and spawnObj isn't used
    int state = 0;
    float yRot = 0;   // heading of the camera in the reveal, in degrees

    void Init();   // without `spawnObj` and `animator`, the first child is shown

    void PlayAnimation() const;   // shows the end of the animation at once
    void PlayDelayedAnimation() const;
    void TriggerSpawnParticleSystems();   // lets sparks rise from the first figure

protected:
    virtual bool StartSequence(ItemInfo& item, std::function<void()> onShown);
    virtual void AnimationCallback();   // the reveal has come to its object
    void Appear();                      // shows the object, with its effect

private:
    void OnFirstBought(ItemInfo& item);
    bool IsHidden() const;
    void ShowAtOnce();

    bool isShown = false;
};

// The spawner in the event about extinctions. Its trophies have the reveal of an extinction. In each reveal the planet
// turns a given place to the player, and no sparks rise.
class LteSpawnController_Extinct final : public LteSpawnController {
public:
    engine::Ref<engine::SceneObject> earth;
    engine::Vector3 startRotation{0};

private:
    bool StartSequence(ItemInfo& item, std::function<void()> onShown) override;
    void AnimationCallback() override;
};

}   // namespace game
