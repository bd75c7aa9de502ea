#pragma once

#include "core/SimulationOrigin.h"
#include "engine/canvas/Pointers.h"
#include "tree/nodes/TileFace.h"
#include "ui/navigation/IUINode.h"

namespace game {

// Stands in the tree for something that the player can't reach yet. A tap says what it will take.
class Ghost : public engine::Component, public IUINode, public engine::PointerClickHandler {
public:
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return object().IsActive(); }
    void OnPointerClick(engine::PointerEvent& event) override;

protected:
    virtual void TileClick() = 0;
    // Shows a panel where an item would show its card.
    static void ShowAnomaly(const std::string& title, const std::string& description, const std::string& explanation,
                            const engine::Sprite* icon);
};

// The door to a world that is still closed. The first tap explains it, the next one opens the hub of simulations.
class GhostPortal final : public Ghost {
public:
    enum class PortalKey : int { Dino, Beyond, Events, None, Future };
    PortalKey currentKey = PortalKey::None;
    inline static engine::Event<PortalKey> OnHubWanted;

    static GhostPortal* Find(SimulationOrigin world);   // null while it isn't seen on the tree
    void Show();                                        // moves the view to it, and explains it

    void OnCreate() override;

private:
    void TileClick() override;
    void ShowSelected(bool selected);
    bool isSelected = false;
};

// Adds the portals of the main tree, each of which shows while its gate lets it.
void AddGhostPortals(engine::SceneObject& tree);

}   // namespace game
