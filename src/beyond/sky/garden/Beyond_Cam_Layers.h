#pragma once

#include "engine/scene/Component.h"

namespace game {

class CameraHandlerTarget;
class GameViewBeyondGarden;
class GardenObject;
class GeneralParticleFader;

// Decides which bodies are drawn and labelled: those of the focused body's cull layer or, without a focus and further
// out, those of the zoom tier and its neighbours. A body that is culled fades first. This is a component of the garden
// view's object.
class Beyond_Cam_Layers final : public engine::Component {
public:
    static constexpr int CULLED = 17, DRAWN = 18;   // layers of scene objects

    // There is one cull layer for each zoom tier. A body may be in several; the first counts as its own.
    struct CullLayer {
        std::vector<engine::Ref<engine::SceneObject>> objs;
    };
    std::vector<CullLayer> layers;
    std::vector<engine::Ref<CameraHandlerTarget>> ignoredCHT;   // with one of these in focus, the zoom tier decides
    engine::Ref<GardenObject> sol;   // the Sun, which is in no layer and always has its label
    // While one of superClusterExceptionCHT is in focus, superClusterTargetCullObjs are culled: they would be in the
    // way.
    std::vector<engine::Ref<CameraHandlerTarget>> superClusterExceptionCHT;
    std::vector<engine::Ref<engine::SceneObject>> superClusterTargetCullObjs;
    bool newLifeNeedCullUpdate = false;   // asks for a new decision in the next frame

    inline static engine::Ref<Beyond_Cam_Layers> instance;

    static std::vector<int> LayersOfTier(int tier, int layerCount);

    // To be called when the player leaves the garden, and when they come back.
    void CullCachedBeyondGarden();
    void UnCullCachedBeyondGarden();
    void CullAllOverlays();
    void SyncOverlays();   // tells new labels whether their bodies are drawn

    void OnCreate() override;
    void OnFrame() override;

    // --- For tests and tools

    std::optional<int> GetCullLayer(const engine::SceneObject& object) const;
    bool IsCulled(const engine::SceneObject& body) const;   // true also while the body fades out

    // --- Called by nobody today

    void TurnOffAllLayersObjs() const;
    static void TurnOnLayerObjs(const CullLayer& layer);

private:
    struct Body {
        engine::Ref<engine::SceneObject> root;
        std::vector<int> layers;
        std::vector<engine::Ref<GardenObject>> gardenObjs;
        std::vector<engine::Ref<GeneralParticleFader>> faders;
        bool isWanted = false;
    };
    const Body* BodyOf(const engine::SceneObject& object) const;
    void Decide(const CameraHandlerTarget* target, int tier, bool isNewTarget);
    void Show(std::span<const int> drawn, const Body* focused);
    void ShowOverlays(bool areAllowed);
    void CullWhatHasFaded();

    engine::Ref<GameViewBeyondGarden> gameView;
    std::vector<Body> bodies;
    engine::Ref<CameraHandlerTarget> lastcht;
    int lastZoomTier = -1;
    bool wasInCutscene = false;
};

}   // namespace game
