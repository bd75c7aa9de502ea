#pragma once

// Classes call the chamber the map room.

#include "chamber/rules/ChamberGlitches.h"
#include "chamber/view/ChamberParts.h"
#include "tree/views/GameView.h"

namespace game {

class ChamberPhases;
class ChamberSphere;

// The terminus chamber, in which the simulation is watched: a glass node for each glitch, and the semblance in the
// middle. The chamber shows how far the missions are and counts nothing itself. ChamberEntry leads in and out, and
// ChamberCutscenes plays in the chamber. What ChamberGlitches answers can be asked of the chamber, too.
class GameViewMapRoom final : public GameView, public ChamberParts, public ChamberGlitches {
public:
    static GameViewMapRoom* GetInstance();   // null until the chamber is loaded
    static GameViewMapRoom* Fetch();         // loads the chamber at once if need be; null outside the main simulation

    // The item that is selected in the chamber. The event also tells when the same item is set again.
    static ItemInfo* CurrentInfo() { return currentInfo.Get(); }
    static void SetCurrentInfo(ItemInfo* info);
    inline static engine::Event<ItemInfo*> OnInfoChanged;

    ChamberSphere& sphere() const { return *glassSphere; }
    ChamberPhases& phases() const { return *semblancePhases; }

    // -- The room. It changes with the breach by itself, unless the first crash has taken over walls, hardware and
    // semblance.
    bool isStagedByCrash = false;
    void RefreshChamberWalls();
    void SampleHardwareUpgrade(float progress);   // shows the upgrade from 0, where there is none, to 1
    void RebuildSphere(bool expandedForRecovery);
    void CatchUpWithBreach();   // turns a cube that was built before the breach into the sphere
    void SyncRuzizudedHead();
    void ShowRepairedRuzizuded();
    void ForceSwapBGMat();   // shows the background of the crash
    void RestoreBGMat();
    void UpdateVignetteColor();

    // -- The camera
    static std::pair<float, float> FovLimits();
    bool TryFocusOnBackgroundCHT(float duration, bool playSound);   // false while the background isn't shown
    void FocusOnNode(std::string_view item);
    engine::Vector4 CalculateCameraHeightClamping() const override { return {0, 37, 321, 380}; }

    GameViewMapRoom();
    void Init() override;
    void Load(ItemInfo* info = nullptr) override;
    void Unload() override;
    void OnDisable() override;

    // --- Called by nobody today

    static void ReportMissingChamberSource(const std::string& message);   // for a TerminusChamberProgress to call

private:
    void FitCameraToEra();

    inline static engine::Ref<ItemInfo> currentInfo;
    engine::Ref<ChamberSphere> glassSphere;
    engine::Ref<ChamberPhases> semblancePhases;
};

}   // namespace game
