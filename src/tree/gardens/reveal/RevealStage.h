#pragma once

#include "engine/scene/Component.h"

namespace game {

class GardenObject;
class ItemInfo;

// Stands beside a view whose reveals need more than the usual, such as the solar system: the view's time is slowed, its
// labels and lines go, and it moves the camera itself. The camera stays with the revealed object.
class RevealStage : public engine::Component {
public:
    // Called before the HUD leaves. The rate is in days a second, or -1 for the usual one.
    virtual void Begin(double timeRate) = 0;
    virtual void PlaceCamera(GardenObject& life) = 0;
    virtual void OnCardConfirmed() {}
    virtual void End() = 0;   // called however the reveal ends
};

}   // namespace game
