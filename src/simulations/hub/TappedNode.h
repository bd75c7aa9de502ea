#pragma once

#include "core/SoundId.h"
#include "engine/canvas/Pointers.h"
#include "tree/nodes/NodeBase.h"

namespace game {

class NodeLabels;
struct WorldGate;

// Stands on the main tree before another world, and yields to taps. It is the node of its gate's item, at that item's
// position.
class TappedNode : public NodeBase, public engine::PointerClickHandler {
public:
    // How a tap looks and sounds.
    struct Hit {
        SoundId sound;
        engine::Color chips;
        int chipCount = 8;
        float volume = 1, pitch = 1;
    };

    virtual void Tap(const engine::Vector3& where) = 0;

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::ALL_BUT_SELECT; }
    bool IsNodeEnabled() const override { return holder->IsActive(); }

    void OnPointerClick(engine::PointerEvent& event) override;
    void OnFixedStep() override { Refresh(); }

protected:
    static engine::SceneObject& AddPlace(engine::SceneObject& tree, const std::string& name, const WorldGate& gate);
    // Adds the thing that the player taps. Tools press it by `name`; labels stand in front of it.
    void AddHolder(const WorldGate& gate, const std::string& name, float radius, float labelsInFront);
    void ShowHit(const Hit& hit, const engine::Vector3& where);
    void ShowNameAndTaps(float nameHeight, float tapsHeight, int taps, const engine::Color& color);

    engine::SceneObject* holder = nullptr;
    NodeLabels* labels = nullptr;
    int shownTaps = -1;

private:
    Way WayHere() const override { return Way::Hidden; }
};

}   // namespace game
