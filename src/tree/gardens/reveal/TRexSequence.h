#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "tree/gardens/reveal/Reveal.h"

namespace game {

// The reveal of the last dinosaur, beside the view of their garden: after its card the simulation comes apart, piece by
// piece, and the ending begins. Input and HUD stay away until the ending gives them back.
class TRexSequence final : public engine::Component {
public:
    static constexpr std::string_view ITEM = "d_trex";
    static constexpr double trexZoomDuration = 20;   // in seconds; the steps come at parts of this time

    // The pieces of the garden. Any may be missing.
    engine::Ref<engine::SceneObject> waterMesh, propsContainer, godRayContainer, treesContainer, brownDirtContainer,
        underwaterContainer, terrainMesh1, terrainMesh2, terrainMesh2Wires, dinoContainer, invertedSphere;
    engine::Template dinoEndingPrefab;   // the ending, which is made beside the garden
    float farDistance = 1200;            // how far the camera draws back
    float farZoom = 120;                 // the camera's field of view at that distance

    void Start(ItemInfo& item, SpawnLifeFunction spawnLife);

private:
    static engine::Routine TRexUnlockedSequenceCR(engine::Ref<TRexSequence> self, engine::Ref<ItemInfo> item,
                                                  SpawnLifeFunction spawnLife);
    void DrawBack();
    void TakeApart();
};

}   // namespace game
