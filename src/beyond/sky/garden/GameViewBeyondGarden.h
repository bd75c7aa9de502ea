#pragma once

#include "beyond/sky/camera/SolarGardenCameraModule.h"
#include "beyond/sky/garden/SolarGardenSetup.h"
#include "beyond/sky/orbits/SolarRegistry.h"
#include "beyond/sky/rules/ZoomTiers.h"
#include "tree/views/GameView.h"

namespace game {

class BeyondSolarGardenObject;
class SolarGardenLoadingScreenFader;
class SpaceLineArt;

// The solar garden: everything from the Earth's Moon to the edge of what can be seen, in one view. It keeps the
// registry of the bodies below it, leads the camera through its module, and says how far out the player may go.
// See docs/sky.md.
class GameViewBeyondGarden final : public GameView,
                                   public SolarRegistry,
                                   public SolarCameraStrategy,
                                   private SolarGardenSetup {
public:
    inline static engine::Ref<GameViewBeyondGarden> instance;

    GameViewBeyondGarden();
    void SetUp(SolarGardenSetup built) { static_cast<SolarGardenSetup&>(*this) = std::move(built); }   // before Init
    const SolarGardenSetup& Setup() const { return *this; }

    // -- The floating origin

    static DVector3 GetFloatingOrigin() { return skyState().floatingOrigin; }
    static DVector3 ApplyFloatingOrigin(const DVector3& truePosition) { return truePosition - GetFloatingOrigin(); }
    static double CalculateDistanceToOrigin() { return GetFloatingOrigin().Magnitude(); }

    void SolveGardenObjects();   // once a frame, when the rig has moved
    void RegisterSLA(SpaceLineArt& art);

    // -- The camera's target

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

    double MaxCamDist() const;   // worked out anew when the player enters
    int ZoomTierIndex() const { return zoomTierIndex; }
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
    double GetCurrentSpecificZoomTarget() const;

    float NearPlane(bool inMapMode) const override;

    // -- Far out the camera lies level with the Milky Way

    double GetMilkywayFraction() const;
    engine::Quaternion CalcBasis() const;   // on the way from eulerBasis0 to eulerBasis1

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
    void ApplyZoomTier(const ZoomTier&);   // the view's own distance, the same for all tiers
    double GetLaniakeaFraction() const { return FractionBetween(eulerMinDistLaniakea, eulerMaxDistLaniakea); }
    engine::Quaternion CalcBasis2() const;   // as far on the way from eulerBasis1 to eulerBasis2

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
    int zoomTierIndex = 0;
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
