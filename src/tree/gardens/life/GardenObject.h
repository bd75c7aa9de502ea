#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/base/Lock.h"
#include "engine/base/Vector.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class AudioSource;
class Renderer;
}   // namespace engine

namespace game {

class CameraHandlerTarget;
class ItemInfo;
enum class ZoomTierID : int;

// Something in a garden that stands for an item: an animal, a building, a ship. A tap selects it and shows the item's
// card. An object with a Look gets its figure only when the figure is needed, so that items the player doesn't own cost
// next to nothing. An object without a Look stands beside a body that its garden has made.
class GardenObject final : public engine::Component,
                           public engine::PointerDownHandler,
                           public engine::PointerUpHandler {
public:
    struct Look {
        std::string model;   // a figure or a template that is one unit large; the item's own figure if empty
        float size = 1;      // the length of the figure's longest side
        float yaw = 0;       // how the figure is turned within the object, in degrees
    };
    static GardenObject& Add(engine::SceneObject& parent, ItemInfo& item, Look look);

    // -- The object's item: the one that is given, the one of this id, or that of the state manager above the object
    engine::Ref<ItemInfo> item;
    std::string overrideItemID;
    void InitItemInfo();

    // -- Selection. At most one object is selected in the whole game.
    inline static engine::Ref<GardenObject> selected;
    inline static engine::Permission allowSelectGlobal;
    bool allowSelect = true, applyOnPointerDown = false, disableCollidersOnSelect = false;
    engine::Event<> OnSelectedListeners;
    void Select(bool allowDisableColliders = true);
    static void Deselect();
    static bool HasSelected() { return selected && selected->IsActive(); }
    static bool IsSelectedGardenObject(const GardenObject* object) { return HasSelected() && selected == object; }
    bool IsSelected() const { return IsSelectedGardenObject(this); }
    void DisableColliders() const { SetColliders(false); }
    void EnableColliders() const { SetColliders(true); }

    // -- How the object moves and answers. Without an animator it bounces when it is selected.
    engine::Ref<engine::Animator> animator;
    float minAnimSpeed = 1, maxAnimSpeed = 1;
    float overrideAnimSpeed = 0, animOffset = 0;   // values above 0 replace the random ones
    std::string boolString;                        // a flag of the animator that stays set
    std::string onSelectAnimTrigger = "OnSelect";
    engine::Ref<engine::AudioSource> audioSource;   // the first below the object, unless another is given
    std::string onSelectSfx;
    bool alwaysPlayAudio = false;
    float moveProgress = 0;   // how far the object has come along a GardenPath

    // -- The object's reveal
    float newLifeYRotationOffset = 120;   // the side from which the camera looks; 180 is the front
    // The offset also counts in crowded gardens, where the camera stands at the rim.
    bool forceUseNewLifeYRotationOffset = false;
    bool useWorldYRotationOffset = false;
    float overrideNewLifeTimeRate = -1;   // the rate of time in the Beyond; below 0 it stays as it is

    // -- The object's marker on the screen
    engine::Color overlayColor = engine::WHITE;
    engine::Ref<engine::Renderer> rend;
    std::vector<ZoomTierID> allowedZoomTiers;
    bool showFixedSizeOverlay = false, useCivOverlay = false;
    float minCivDist = 60, maxCivDist = 100;   // the camera's distances at which the marker is fully visible, and gone
    engine::Vector3 civOverlayWorldOffset{0, 3, 0};
    // The marker's colour: `overlayColor`, or for white that of the object's orbit.
    engine::Color CalculateOverlayColor();
    struct OrbitTint {
        virtual engine::Color TintColor() const = 0;
    };

    // The first below the object; an object that has none gets a plain one.
    CameraHandlerTarget& CamHandlerTarget() const;
    // The origin of a body with a Look is the middle of the figure.
    engine::SceneObject& Body() const { return look ? object().Child(0) : object(); }

    // -- The object's figure
    bool LacksFigure() const { return look && !isDressed; }
    std::string ModelPath() const;      // "" for an object without a Look
    void Dress();                       // makes the object's figure now, if there is none yet
    void Wear(std::string_view skin);   // shows another model in place of the object's own; "" takes it off
    void GrowIn(engine::Duration delay = {});
    void DissolveIn();

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;

private:
    bool MayBeTapped(const engine::PointerEvent& event) const;
    void SetColliders(bool areOn) const;
    void PlaySelectSound();
    void Bounce();
    engine::Routine DressInTime();

    std::optional<Look> look;
    std::string worn;
    bool isDressed = false;
    engine::Tween scaling, dissolving;
};

}   // namespace game
