// Does each show give back what it took? After every interlude, panel and cutscene the game sounds, runs and reacts as
// before, whether the player has watched it, skipped it or closed it.

#include "boosts/rules/ADController.h"
#include "core/GameController.h"
#include "engine/sound/AudioSource.h"
#include "presentation/audio/AudioController.h"
#include "rewards/rules/PrizeQueue.h"
#include "support/AllWorlds.h"
#include "tree/cinema/StageHold.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/panels/UIBasePanel.h"

namespace game {

namespace {

class Shows : public AllWorlds {
protected:
    struct Show {
        std::string name;
        std::function<void()> begin;
        bool endsByItself = false;
    };
    // What the player hears, and what they can do.
    static std::map<std::string, double> Surroundings();
    void ExpectAllBackAfter(const Show& show);
};

std::map<std::string, double> Shows::Surroundings() {
    AudioController& audio = AudioController::getSingleton();
    const auto& music = *audio.object().Get<engine::AudioSource>();
    return {{"the volume of sounds", engine::mixer().Volume("SfxVol")},
            {"the volume of music", music.IsMuted() ? 0 : audio.BgmVolume()},
            {"the pace of time", engine::clocks().TimeScale()},
            {"the player's input", UIManager::IsInputEnabled},
            {"the back key", UIManager::bBackButtonActive},
            {"the HUD", int(ui().hud->GetState())},
            {"the HUD's buttons", ui().hudCanvasGroup->CanInteract()},
            {"the camera", !GameView::disableCamMovement}};
}

void Shows::ExpectAllBackAfter(const Show& show) {
    auto leave = [this] {
        if (UIBasePanel::ActivePanel()) Hit(engine::Key::Escape);
    };
    for (const auto& [ending, end] : std::vector<std::pair<const char*, std::function<void()>>>{
             {"watched", show.endsByItself ? [] {} : UIBasePanel::CloseAllPanels},
             {"left", leave},
             {"cut short", UIBasePanel::CloseAllPanels}}) {
        std::map<std::string, double> before = Surroundings();
        show.begin();
        Pass(0.5, 0.05);
        EXPECT_FALSE(IsStageFree()) << show.name << " doesn't begin";
        for (int i = 0; i < 100 && !IsStageFree(); ++i) {
            end();
            Pass(0.5, 0.05);
        }
        Pass(1, 0.05);
        for (const auto& [what, value] : Surroundings())
            EXPECT_EQ(value, before[what]) << what << " after " << show.name << ", which was " << ending;
    }
}

}   // namespace

TEST_F(Shows, GiveBackAllThatTheyTook) {
    Open();
    OpenTree();
    ExpectAllBackAfter({"an interlude", [] { WatchAd([] {}, [] {}); }, true});
    for (const char* panel :
         {"CanvasBuyGems", "DurireStore", "CanvasPublicPolicyOptions", "UIFeedback", "PatchNotes", "CanvasCredits",
          "CanvasCreditsFuture", "CanvasCreditsOld", "CanvasPause", "UIAchievement"})
        ExpectAllBackAfter({panel, [=] { ui().ShowPanel(fmt::format("ui/{}", panel)); }});
}

}   // namespace game
