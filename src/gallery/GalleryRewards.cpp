// The screens of achievements and daily rewards, without a game behind them:
//
//     deep-time --scene "gallery rewards" --press "week A" --wait 1 --shot calendar.png
//     deep-time --scene "gallery secrets" --press ship --wait 3 --shot rocket.png

#include "achievements/moments/AchievementShows.h"
#include "achievements/moments/ThankYouNote.h"
#include "achievements/rules/AchievementSystem.h"
#include "achievements/secrets/SecretPlaces.h"
#include "achievements/tab/GridToolTip.h"
#include "boosts/Interlude.h"
#include "boosts/rules/ADController.h"
#include "core/GameScene.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "gallery/Gallery.h"
#include "items/Achievement.h"
#include "items/AchievementTable.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "rewards/calendar/DailyRewardsInterface.h"
#include "rewards/calendar/DailySynthesisStrip.h"
#include "rewards/rules/DailyRewards.h"
#include "rewards/rules/DailySynthesis.h"
#include "save/SaveFile.h"
#include "save/SaveSystem.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// Has items and achievements, but no save: nothing that is won here is kept.
struct Showroom final : Component {
    // No game runs here to move the achievement rules on, so this component steps them by the
    // fixed time of each step.
    void OnFixedStep() override { AchievementSystem::Step(Clocks::FIXED_STEP); }
};

}   // namespace

// Sets up what both scenes of rewards share and returns the camera, so that each caller can place
// it. The items are registered before the achievements are set up, and a caller must not look up
// an item before this has run. The components sit on the camera's object, so they last as long as
// it does.
Camera& Gallery::BuildShowroom(Scene& scene) {
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    RegisterItems(SimulationOrigin::MainSimulation);
    AchievementSystem::setup();
    InterludeProvider::Install();
    SceneObject& eye = scene.Add("camera");
    eye.Add<OpenScreens>();
    eye.Add<Showroom>();
    eye.Add<AchievementShows>();
    return eye.Add<Camera>([](Camera& camera) {
        camera.background = Camera::Background::Sky;
        camera.fieldOfView = 35;
        camera.effects.bloom.strength = 0.4f;
    });
}

namespace {

using Gallery::BuildShowroom;

// Shows the calendar as it stands a day after so many claims.
void ShowCalendar(bool isWeekly, int claimed) {
    // Static, so that the calendar is still there after this call returns and its screen is open.
    // The assignment below gives each press a fresh one, with nothing left from the press before.
    static Lasting<DailyRewards> calendar;
    *calendar = {};
    calendar->usesWeeklySchedule = isWeekly;
    // The number of claims goes into the save as text, and must be there before the calendar
    // loads.
    SaveSystem::save().customVars.Set("LastReward", std::to_string(claimed));
    calendar->SaveDebugTime();
    calendar->Load();
    // A day has 86400 seconds, so this stands one second past a full day.
    calendar->debugTime = Duration::Seconds(86401);
    DailyRewardsInterface::Load(*calendar);
}

// The count of days is set before the panel opens, so the strip is built with 3 days behind it.
// The panel calls the function in `made` to build its body.
void ShowStrip() {
    DailyRiduviManager::Init();
    "stat_daily_riduvi_day"_item->SetOwned(3);
    ui().ShowDecisionPanel(
        {.objParams = {{.made = {"strip", AddDailyRiduviStrip}}}, .pause = false, .showCloseButton = true});
}

// The interface comes first because the buttons hang on its canvas. The showroom comes next
// because it registers the items that the lines after it look up.
void BuildRewards(Scene& scene) {
    UIManager& screens = BuildUI(scene);
    BuildShowroom(scene).object().SetPosition({-5.5f, 0.2f, -14});
    for (const char* reached : {"achievement_first_human", "ach_trex", "ach_cetaceans", "ach_complete_planets"})
        ItemInfo::FindItem(reached).SetOwned(Achievement::CLAIMED);

    SceneObject& buttons =
        AddRect(screens.hudCanvasGroup->object(), "shows").PlaceAt(TOP_LEFT, {16, 0}, {530, 700}).object();
    GridLayout& grid = buttons.Add<GridLayout>();
    // Three columns of 172 with two gaps of 4 take 524 of the 530 units of width. A fourth would
    // need 700.
    grid.SetCellSize({172, 48});
    grid.SetSpacing(4);
    grid.SetAlignment(LEFT);
    // `buttons` is captured by reference, as `add` is used only while the scene is being built.
    // The action is moved into its button, which keeps it.
    auto add = [&](const std::string& name, std::function<void()> show) {
        Look::AddButton(buttons, name, Look::DISMISS, std::move(show));
    };
    // The numbers are claims made so far. Counted in sevens, 2 falls in the first week, 11 in the
    // second and 20 is the last place of the third, while 21 opens the fourth.
    add("starter week", [] { ShowCalendar(true, 2); });
    add("week A", [] { ShowCalendar(true, 11); });
    add("week B", [] { ShowCalendar(true, 20); });
    add("fourth week", [] { ShowCalendar(true, 21); });
    add("plain", [] { ShowCalendar(false, 5); });
    add("strip", ShowStrip);
    add("all tiles", ShowAchievements);
    add("Varadodiz", ShowVaradodizExplanation);
    add("interlude", [] { WatchAd(nullptr, nullptr); });
    // The buttons keep a reference to their row, so the table must outlive them.
    for (const auto& [key, row] : AchievementTable()) {
        using enum AchievementEffect::Kind;
        auto isPanel = [](const AchievementEffect& effect) {
            return effect.kind == Story || effect.kind == Omen || effect.kind == Entropy;
        };
        // A row may have no item. The null then only rules out the supporter's button, and the
        // test of effects still applies. A row that passes both tests gets two buttons with the
        // same key.
        ItemInfo* item = ItemInfo::FindItemOrNull(key);
        // The press completes the achievement itself instead of opening a panel directly, so what
        // appears comes from the achievement's own rules.
        if (std::ranges::any_of(row.effects, isPanel))
            add(key, [&row] { Achievement::findAchievement(row.key).Complete(); });
        if (item && item->ContainsMetaTag(MetaTag::ACHIEVEMENT_SUPPORTER))
            add(key, [&row] { ThankYouNote::ShowFor(ItemInfo::FindItem(row.key)); });
    }
}
const RegisterScene rewards("gallery rewards", BuildRewards);

void BuildSecrets(Scene& scene) {
    BuildUI(scene);
    SceneObject& eye = BuildShowroom(scene).object();
    // The camera's position is given through this component, and only its rotation is set
    // directly. Looking 28 degrees down from a height of 9, the middle of the view meets the floor
    // about 17 units ahead, near z = 1.4, among the secrets.
    eye.Add<Gallery::StepBack>([](Gallery::StepBack& back) { back.place = {0, 9, -15.5f}; });
    eye.SetRotation(Euler({28, 0, 0}));
    SceneObject& sun = scene.Add("sun");
    sun.SetRotation(Euler({50, 30, 0}));
    sun.Add<Light>();

    // Small things stand in front. The race and the rocket need room.
    SceneObject& table = scene.Add("table");
    // Both counters advance as places are handed out, so `placeOf` must be called exactly once for
    // each secret. A second call for the same name would return another place and leave a gap.
    int hidden = 0, narrated = 0;
    auto placeOf = [&](std::string_view name) -> Vector3 {
        constexpr int IN_A_ROW = 7;
        // These stand in a row of their own, 2 apart from x = -4: the first at -4, the second at
        // -2, the third at 0.
        if (name.starts_with("ach_")) return {2 * narrated++ - 4, 0, -4.4f};
        if (name == "runner") return {-7, 0, 6.5f};
        if (name == "rocket") return {6.3f, 0, 6.5f};
        // The other secrets fill rows of seven, centred on x = 0. The ninth has index 8, which
        // gives row 1 and column 1, so x = 2.1 * -2 = -4.2 and z = 3.4 - 1.6 = 1.8. The runner and
        // the rocket return earlier and use up no place here.
        auto [row, column] = std::div(hidden++, IN_A_ROW);
        return {2.1f * float(column - 3), 0, 3.4f * float(row) - 1.6f};
    };
    for (std::string_view name : AllSecrets()) AddSecret(table, name, placeOf(name), 150);
}
const RegisterScene secrets("gallery secrets", BuildSecrets);

}   // namespace

}   // namespace game
