#pragma once

#include "core/AnalyticsNames.h"
#include "core/GameController.h"
#include "engine/base/Lasting.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Label;
}   // namespace engine

namespace game {

// The screen that the game starts with: it tells what is being made ready, a line at a time, until the main simulation
// can be looked at.
class Preloader final : public engine::Component {
public:
    static constexpr engine::Lasting<bool>& bLoadComplete = GameController::isTreeBuilt;
    inline static engine::Lasting<bool> bStartViewReady = false;   // the player sees the first view
    static bool IsSceneReady() { return bLoadComplete || bStartViewReady; }

    static constexpr int MinStatusLines = 10;   // shown at least, so that one can read them
    static constexpr engine::Duration A_LINE = engine::Duration::Seconds(0.256);

    void OnCreate() override;
    void OnStart() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;

    // --- For tests and tools

    void AnimationExitFast();   // leaves at once, whatever is still to come

private:
    engine::Routine Run();
    engine::Routine GatherConsent();
    engine::Routine ShowPolicy();
    void RecordStartupStage(const std::string& stage, const std::string& details = "") const;
    void ReportLoading(std::string_view outcome) const;
    void AddLine(const std::string& term);
    std::string NextTerm();

    engine::Lock::Hold change = GameController::changesScene.Take();   // what comes by itself is seen from its start
    engine::Label *title = nullptr, *subtitle = nullptr, *lines = nullptr;
    engine::CanvasGroup *group = nullptr, *words = nullptr;
    std::vector<std::string> shown;   // the newest first
    std::vector<std::string> left;    // terms that the present round hasn't shown yet

    double loadtime = 0;   // when loading began, or went on after a pause
    const char* initState = AnalyticsNames::UNLOADED;
    std::string startupAttemptId;
    double startupAttemptStartedAt = 0;
};

}   // namespace game
