#pragma once

#include "core/SimulationOrigin.h"
#include "tree/nodes/Ghost.h"

namespace game {

// The door to a world that is still closed. The first tap explains it, the next one opens the hub of simulations.
class GhostPortal final : public Ghost {
public:
    enum class PortalKey : int { Dino, Beyond, Events, None, Future };
    PortalKey currentKey = PortalKey::None;
    inline static engine::Event<PortalKey> OnHubWanted;

    static GhostPortal* Find(SimulationOrigin world);   // null while the portal isn't seen on the tree
    void Show();                                        // moves the view to the portal, and explains it

    void OnCreate() override;

private:
    void TileClick() override;
    void ShowSelected(bool selected);
    bool isSelected = false;
};

// Adds the portals of the main tree, each of which shows while its gate is open.
void AddGhostPortals(engine::SceneObject& tree);

}   // namespace game
