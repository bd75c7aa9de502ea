/*
 * Builds an upside-down copy of an object under the same parent, then ties parts of the copy to
 * their originals.
 */
#include "gallery/effects/ReflectSelf.h"

#include "engine/render/Renderer.h"
#include "gallery/effects/DrawingFixes.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/pieces/ArtScreens.h"

using namespace engine;

namespace game {

// Matches children by index, so both trees must list them in the same order.
static void PairUp(SceneObject& original, SceneObject& copy,
                   std::vector<std::pair<SceneObject*, SceneObject*>>& twins) {
    twins.emplace_back(&original, &copy);
    for (size_t index = 0; index < copy.Children().size(); ++index)
        PairUp(original.Child(index), copy.Child(index), twins);
}

SceneObject& ReflectSelf::Reflect() const {
    SceneObject& copy = object().CopyLook(object().Parent());
    copy.SetScale({1, -1, 1});
    std::vector<std::pair<SceneObject*, SceneObject*>> twins;
    // The pairs are gathered before anything changes, because SetParent below takes twins out of
    // the tree being walked. Parents come before their children in the list, so a screen's sprites
    // are looked up by name before a twin below it is renamed.
    PairUp(object(), copy, twins);
    for (auto [original, twin] : twins) {
        if (auto* screen = original->Get<ArtScreen>()) {
            ArtScreenMirror& mirror = twin->Add<ArtScreenMirror>();
            mirror.target = screen;
            mirror.sr = twin->FindChild(screen->sr->object().name)->Get<SpriteRenderer>();
            mirror.transSR = twin->FindChild(screen->transSR->object().name)->Get<SpriteRenderer>();
        }
        if (!original->Get<GameStateManager>()) continue;
        twin->name += "REFLECTION";
        twin->SetParent(original);
    }
    return copy;
}

}   // namespace game
