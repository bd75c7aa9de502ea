#pragma once

#include "beyond/sky/camera/SolarGardenCameraModule.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "beyond/sky/rules/ZoomTiers.h"
#include "tree/views/GameView.h"

namespace engine {
class Light;
}

namespace game {

class BeyondSolarGardenObject;
class SolarGardenLoadingScreenFader;
class SpaceLineArt;

// The solar garden: everything from the Earth's Moon to the edge of what can be seen, in one view. It keeps the
// registry of the bodies below it, leads the camera through its module, and says how far out the player may go.
// See docs/sky.md.
class GameViewBeyondGarden final : public GameView, public SolarRegistry, public SolarCameraStrategy {
public:
    inline static engine::Ref<GameViewBeyondGarden> instance;

    GameViewBeyondGarden();

    // -- The floating origin

    static DVector3 GetFloatingOrigin() { return skyState().floatingOrigin; }
    static DVector3 ApplyFloatingOrigin(const DVector3& truePosition) { return truePosition - GetFloatingOrigin(); }
    static double CalculateDistanceToOrigin() { return GetFloatingOrigin().Magnitude(); }

    void SolveGardenObjects();   // once a frame, when the rig has moved
    void RegisterSLA(SpaceLineArt& art);
    engine::Ref<engine::Light> sunlight;   // lights figures; turned to come from the nearest sun

    // -- The camera's target

    engine::Ref<CameraHandlerTarget> moveableCHT, milkywayCHT;
    engine::Vector3 initialGardenCameraEuler{15, 0, 0};
    bool bDisableSyncTarget = false;   // at the first visit, the camera doesn't go to the item whose card is open

    SolarGardenCameraModule& GetSolarCamera() { return *solarGardenCamera; }   // available from Init on
    CameraHandlerTarget* FindTargetOf(std::string_view itemID) const;          // null while its body isn't shown
    void ForceSelectItemByID(std::string_view itemID, bool bInstant, bool bKeepDistance);
    BeyondSolarGardenObject* GetSelectedBSGO() const { return selectedBSGO.Get(); }
    engine::SceneObject* GetSelectedGardenObjectGO() const { return selectedGardenObjectGO.Get(); }
    CameraHandlerTarget* NeutralTarget() const;   // the target after the last "back"

    // -- Zoom (GameViewBeyondGardenZoom.cpp)

    static constexpr double GmPerAU_double = 149.598, gmToAu_double = 1 / GmPerAU_double;   // gigametres (Gm) and AU
    // How many AU are in one unit of the engine, which is half a gigametre.
    static constexpr double gmToAu_double_displayIncorrect = gmToAu_double / 2;
    double defaultCameraRadius = 4000;
    // The camera comes so near that the target fills this part of the view.
    bool enableAutoMinDist = true;
    float wantedScreenFraction = 0.8f;
    bool bEnableMinClipCase = true;   // the camera never comes nearer than twice the near plane
    int zoomTierIndex = 0;

    double MaxCamDist() const;   // worked out anew when the player enters
    const ZoomTier& CurrentZoomTier() const { return ZoomTiers()[size_t(zoomTierIndex)]; }
    double GetLastActualDistance() const { return lastActualDistance; }   // the camera's distance from its target
    static double CameraRadius();   // the camera's distance in the open garden; 100 without a garden
    double CalcIdealDist(const CameraHandlerTarget& target, float screenFraction) const;

    // `part` is a part of the present distance; above 0 the camera moves away.
    void SetTargetZoom(float part) override { SetTargetZoom(part, false); }
    void SetTargetZoom(float part, bool bForce);
    void SetTargetZoomToSpecificDistance(double distance, bool bUnclamped = false);
    void ModifyTargetZoomBySpecificAmount(double amount);
    void SetCamDistance(double distance);   // sets it within the limit of the zoom
    void ApplyZoomTier(const ZoomTier&);    // the view's own distance, the same for all tiers
    double GetCurrentSpecificZoomTarget() const;

    // The near plane grows from its least to its greatest distance as the camera's distance goes from minNearDist to
    // maxNearDist.
    bool enableNearClipPlaneFix = true;
    float minNearClipComic = 10, minNearClipReal = 0.005f, maxNearClip = 200;
    double minNearDist = 35, maxNearDist = 156947;
    float NearPlane(bool inMapMode) const override;

    // -- Far out the camera lies level with the Milky Way, and circles its middle

    engine::Vector3 eulerBasis0{0}, eulerBasis1{-60, 0, 10}, eulerBasis2{-160, 90, 0};
    float eulerLerpRate = 3.25f;
    // Whether the camera is far out depends on this body's fade or, without one, on the square of the distance from
    // eulerDistanceTarget.
    engine::Ref<BeyondSolarGardenObject> eulerBSGO;
    engine::Ref<engine::SceneObject> eulerDistanceTarget;
    double eulerMinDist = 1.4487163650771346e24, eulerMaxDist = 1.8159363799605124e24;
    double eulerMinDistLaniakea = 1.8159363799605123e25, eulerMaxDistLaniakea = 2.2159363799605123e25;
    struct MilkywayGroupLerpInfo {
        engine::Ref<CameraHandlerTarget> cht;
        float lerpValue = 1;
    };
    // With one of these in focus, `lerpValue` counts instead of the distance.
    std::vector<MilkywayGroupLerpInfo> forceMilkywayCases;
    double GetMilkywayFraction() const;
    double GetLaniakeaFraction() const { return FractionBetween(eulerMinDistLaniakea, eulerMaxDistLaniakea); }
    engine::Quaternion CalcBasis() const;    // on the way from eulerBasis0 to eulerBasis1
    engine::Quaternion CalcBasis2() const;   // as far on the way from eulerBasis1 to eulerBasis2

    bool applyCHTLerp = false;
    double moveableSolRange = 1443231131022, moveableMilkywayRange = 3166472899970;
    double moveableCHTLerpRate = 10;

    static void SetInUniverseRankUp(bool isRunning) { skyState().inRankUpCutscene = isRunning; }
    static bool GetInUniverseRankUp() { return skyState().inRankUpCutscene; }

    // -- Loading screens and plots

    std::vector<engine::Ref<SolarGardenLoadingScreenFader>> loadingScreens;
    bool useSolarCameraDebugPlot = false;
    SolarGardenCameraDebugState gardenCameraDebugState;

    void Init() override;
    void Cleanup() override;
    void Load(ItemInfo* info = nullptr) override;
    void Unload() override;
    void SetStartPosition(ItemInfo*) override {}
    void SetStartRotation() override {}
    void SpinCamera(engine::Vector2 degrees) override;
    bool GoBack() override;   // from a body to the one that it circles, and in the end to the whole

    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void OnFrame() override;

    // --- For tests and tools

    void SetDisableZoomLimit(bool isLifted) { disableZoomLimit = isLifted; }
    bool GetDisableZoomLimit() const;   // never in production

    // --- Called by nobody today

    static DVector3 InvertFloatingOrigin(const DVector3& inEngine) { return inEngine + GetFloatingOrigin(); }
    static constexpr bool DEV_EnableSeaOfStars() { return true; }

protected:
    float NotchesOf(float turned) override;

private:
    void SelectInitialTarget();
    void TrackSelection();
    void UpdateSun();
    void UpdateMoveableTarget();
    void UpdateRotationBasis();
    void UpdateBloom() const;
    std::optional<float> CheckIfForcedMilkyway() const;
    double FractionBetween(double least, double most) const;

    std::unique_ptr<SolarGardenCameraModule> solarGardenCamera;
    engine::Ref<CameraHandler> handler;   // the game's camera, which the module moves
    std::vector<engine::Ref<SpaceLineArt>> slaList;
    engine::Ref<engine::SceneObject> selectedGardenObjectGO;
    engine::Ref<BeyondSolarGardenObject> selectedBSGO;
    bool bRunSyncInGardenOnce = true, disableZoomLimit = false;
    double lastActualDistance = 100;
    mutable std::optional<double> cachedMaxDist;
    std::optional<double> leftAtDistance;
    double lastNotchAt = 0;   // in real time
    float notchesInARow = 0;
    float eulerBasisU = 0;
};

// Covers the garden for its first moments, and fades.
class SolarGardenLoadingScreenFader final : public engine::Component {
public:
    float fadeDelay = 0.5f, fadeDuration = 0.25f;
    void StartFade();

private:
    engine::Tween fading;
};

}   // namespace game
