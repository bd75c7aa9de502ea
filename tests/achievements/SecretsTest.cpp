/*
 * Puts secrets into a small garden scene and plays the visitor: clicks go to their handlers, Frame
 * and Pass move time on, and the outcome is read from Poll, Owned and the state of the scene. Poll
 * returns what has been earned since the poll before, so expecting nothing from it also closes one
 * phase of a test before the next begins. Later tests turn to what surrounds the secrets: the
 * narrator's panel, the voice bars, gates, late hints and notes. Steps within a test build on one
 * another, so their order matters.
 */
#include "achievements/secrets/SecretPlaces.h"

#include "achievements/moments/AchievementShows.h"
#include "achievements/narrator/VoiceVisualizer.h"
#include "achievements/secrets/FutureSpaceTrigger.h"
#include "core/FirstRunVariant.h"
#include "core/GameController.h"
#include "engine/canvas/Slider.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "gallery/widgets/SpareAchievementGates.h"
#include "support/Stage.h"
#include "support/worlds/Achieving.h"
#include "tree/camera/CameraHandler.h"
#include "ui/hud/HudBase.h"
#include "ui/hud/PopNote.h"
#include "ui/kit/AchievementGates.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;
using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Members are initialized in the order they are declared, so the log is already there while the UI
// is built, and root is bound before the constructor's body uses it.
class Secrets : public Stage, public Achieving {
protected:
    Secrets() { root.EnableUIInput(); }

    SceneObject& Place(std::string_view name) { return AddSecret(garden, name, {}); }
    // Calls the click handler directly, without casting a ray, so colliders play no part;
    // AnswerWhereverTheyAreDrawn tests those. The object must have a handler to find, as the
    // pointer is used unchecked, and no time passes between the taps of one call.
    static void Tap(SceneObject& object, int times = 1) {
        PointerEvent event;
        for (int i = 0; i < times; ++i) object.GetInChildren<PointerClickHandler>()->OnPointerClick(event);
    }

    LogWatch log;
    UIManager& root = BuildUI(scene);
    SceneObject& garden = scene.Add("garden");
};

}   // namespace

TEST_F(Secrets, AllHaveTheirFiguresClipsAndSounds) {
    for (std::string_view name : AllSecrets()) Tap(Place(name));
    Frame();
    for (const LogLine& line : log.Lines()) EXPECT_EQ(line.level, LogLevel::Info) << line.text;
    Poll();
    int found = 0;
    for (const auto& [id, item] : ItemInfo::items())
        found += item->ContainsMetaTag(MetaTag::ACHIEVEMENT_SECRET) && item->OwnsAnyAmountOf();
    EXPECT_EQ(found, 11) << "one for each that needs a single tap";
}

TEST_F(Secrets, AnswerWhereverTheyAreDrawn) {
    for (std::string_view name : AllSecrets()) {
        SceneObject& secret = Place(name);
        Frame();
        for (const MeshRenderer* part : secret.GetAllInChildren<MeshRenderer>()) {
            // PointerClickHandler is cast across to Component to reach its object. A null pointer
            // stays null through the cast, so one check skips the parts that nobody can click.
            auto* handler = dynamic_cast<Component*>(part->object().GetInParents<PointerClickHandler>());
            if (!handler) continue;
            constexpr float GROUND = 0.2f;   // what lies there needn't answer
            const Vector3 eye{0, 2, -8};
            int points = 0, answers = 0;
            for (const Vertex& vertex : part->mesh->vertices) {
                Vector3 place(part->object().WorldMatrix() * Vector4(vertex.position, 1));
                if (place.y < GROUND) continue;
                Ray look{eye, glm::normalize(place - eye)};
                ++points;
                // Any collider below the handler's object will do, not just the drawn part's own,
                // since all of them lead to the same handler.
                answers += std::ranges::any_of(handler->object().GetAllInChildren<Collider>(),
                                               [&](Collider* collider) { return bool(collider->Meet(look)); });
            }
            // Of 100 vertices above the ground 70 must answer. A part that lies wholly below it
            // passes with 0 >= 0.
            EXPECT_GE(answers, 0.7 * points) << name << ", " << part->object().name;
        }
        secret.SetActive(false);
    }
}

TEST_F(Secrets, SomeTakeSeveralTaps) {
    for (auto [name, key, taps] :
         {std::tuple{"train", "achievement_choo_choo", 6}, {"library", "ach_great_library_fire", 11}}) {
        SceneObject& secret = Place(name);
        // One tap short must earn nothing: the train gets 5 taps and then its 6th, the library 10
        // and then its 11th.
        Tap(secret, taps - 1);
        EXPECT_THAT(Poll(), IsEmpty());
        Tap(secret);
        EXPECT_THAT(Poll(), ElementsAre(key));
    }
}

TEST_F(Secrets, TheSphereWantsAllRingsSpinningAtOnce) {
    SceneObject& sphere = Place("armillary");
    // With pauses of 2.5 s the third ring is tapped 5 s after the first, with 1 s only 2 s after
    // it. The poll that opens the second round proves that the slow one earned nothing.
    for (double pause : {2.5, 1.0}) {
        EXPECT_THAT(Poll(), IsEmpty());
        for (const char* ring : {"ring 1", "ring 2", "ring 3"}) {
            Tap(*sphere.FindChild(ring));
            Pass(pause);
        }
        Pass(5);
    }
    EXPECT_THAT(Poll(), ElementsAre("achievement_armillary"));
}

TEST_F(Secrets, TheRunnerCatchesUpOnlyWithEagerCheering) {
    SceneObject& track = Place("runner");
    // Both rounds last 25 s, so the pace decides and not the time: 25 taps a second apart fail,
    // 100 taps at quarter seconds succeed.
    for (double pause : {1.0, 0.25}) {
        EXPECT_THAT(Poll(), IsEmpty());
        for (double cheered = 0; cheered < 25; cheered += pause) Tap(track), Pass(pause);
    }
    EXPECT_THAT(Poll(), ElementsAre("ac_future_life_secret"));
}

TEST_F(Secrets, TheRocketExplodesAfterTwentyTapsOnItsWayUp) {
    SceneObject& site = Place("rocket");
    auto& rocket = *site.GetInChildren<FutureSpaceTrigger>();
    Tap(site, 30);   // the first tap launches the rocket; the others find it still on the pad
    Pass(2);
    // One tap short of twenty. The five taps 9 s after the launch must not make up for it, and by
    // 20 s the rocket is back on its pad with nothing earned.
    Tap(site, 19);
    Pass(7);
    Tap(site, 5);   // the rocket is past the highest point of its flight
    Pass(11);
    EXPECT_TRUE(rocket.IsParked());
    EXPECT_EQ(Owned("ac_future_space_secret"), 0);

    Tap(site);
    Pass(2);
    Tap(site, 20);
    EXPECT_FALSE(UIManager::IsInputEnabled);
    // Brackets the award: not yet there 4.7 s after the twentieth tap, but there at 4.95 s.
    Pass(4.7);
    EXPECT_EQ(Owned("ac_future_space_secret"), 0);
    Pass(0.25);
    EXPECT_EQ(Owned("ac_future_space_secret"), 1);
    EXPECT_TRUE(rocket.IsParked());
    site.SetActive(false);
    EXPECT_TRUE(UIManager::IsInputEnabled) << "also when the garden is left in the middle of it";
}

TEST_F(Secrets, AfterTheExplosionCameraAndInputComeBack) {
    CameraHandler& camera = *(GameController::camHandler = CameraHandler::AddTo(scene.Add("world")));
    SceneObject& site = Place("rocket");
    Tap(site);
    Pass(2);
    Tap(site, 20);
    // The award has been given by now, yet the camera is still raised; 10 s after the last tap
    // both the focus and the input must be back.
    Pass(6);
    EXPECT_GT(camera.GetRootPosition().y, 4);
    Pass(4);
    EXPECT_EQ(camera.focusTransform, &site);
    EXPECT_TRUE(UIManager::IsInputEnabled);
}

TEST_F(Secrets, TheNarratorSpeaksOnceAndIsGone) {
    SceneObject& stone = Place("ach_halvard_3");
    Tap(stone, 2);
    Pass(3.3);
    Ref<UIBasePanel> panel = UIBasePanel::ActivePanel();
    ASSERT_TRUE(panel);
    Slider& line = *panel->object().GetInChildren<Slider>();
    EXPECT_GT(line.Max(), 8) << "about as long as the text takes to read";
    Pass(0.5);
    EXPECT_EQ(line.Value(), 0);
    // Jumps to just before the end instead of waiting, so that a single frame completes the line.
    line.SetValue(line.Max() - 0.02f);
    Frame();
    EXPECT_EQ(line.Value(), line.Max());
    EXPECT_FALSE(Press("ui_narrator_view_video")) << "there is no film";

    EXPECT_TRUE(Press("w_close"));
    Pass(1);
    EXPECT_FALSE(UIBasePanel::HasActivePanels());
    EXPECT_EQ(Owned("ach_halvard_3"), 1);
    EXPECT_FALSE(stone.IsActive());
}

TEST_F(Secrets, TheVoicesBarsStandWhereItsTonesAre) {
    auto& bars = AddRect(root.object(), "bars").PlaceAt(CENTER, {}, {300, 50}).object().Add<VoiceVisualizer>();
    // The nearest power of two is used, held between 64 and 8192. 3000 is 952 away from 2048 and
    // 1096 from 4096, so it goes down; 3072 lies halfway and goes up. The last case leaves 2048 in
    // use, the length of the spectrum below.
    for (auto [asked, used] : {std::pair{10, 64}, {1000, 1024}, {3072, 4096}, {20000, 8192}, {3000, 2048}}) {
        bars.fftSize = asked;
        EXPECT_EQ(bars.SpectrumSize(), used);
    }
    std::vector<float> spectrum(2048);
    // Integer division gives index 54 (1310720 / 24000 = 54.6). This lone tone must raise bar 12
    // to full height while the others rest at about 0.06.
    spectrum[2048 * 640 / 24000] = 0.5f;
    bars.Follow(spectrum, 1);
    for (size_t bar = 0; bar < 24; ++bar)
        EXPECT_NEAR(bars.object().Child(bar).Scale().y, bar == 12 ? 1 : 0.06, 0.01) << bar;
}

TEST_F(Secrets, GatesFollowAchievementsRebootsAndTheVariant) {
    auto open = [] {
        Gates::TechUnlock unlock{"achievement_earth", "item_dna"};
        return std::array{Gates::HideOnAchievement("achievement_earth")(),
                          Gates::HideOnAchievement("achievement_earth", false)(), Gates::UITechUnlockAB(unlock)()};
    };
    EXPECT_THAT(open(), ElementsAre(true, true, false));
    Own("stat_ascend");
    // A reboot counts like the achievement itself for the first and third gates; the second, made
    // with false, ignores it and waits for the achievement.
    EXPECT_THAT(open(), ElementsAre(false, true, true));
    Own("stat_ascend", 0);
    Own("achievement_earth");
    EXPECT_THAT(open(), ElementsAre(false, false, true));
    useFTUERadical_1 = true;
    // The achievement is still owned, but under the variant it no longer opens the third gate by
    // itself.
    EXPECT_THAT(open(), ElementsAre(false, false, false));

    EXPECT_FALSE(Gates::CheckRewardAch(false)());
    Own("achievement_reward");
    Own("item_shark");
    EXPECT_TRUE(Gates::CheckRewardAch(true)() && !Gates::CheckRewardAch(false)());
}

TEST_F(Secrets, ALateHintComesOnlyIfItsOwnerStays) {
    SceneObject &hint = garden.AddChild("hint"), &owner = garden.AddChild("owner");
    owner.Add<DisableThenReEnable>([&](DisableThenReEnable& late) { late.targetEnableObject = hint; });
    Pass(6);
    // Twelve seconds pass in all, more than the 7.1 that suffice below, but the owner is active
    // for just the first six.
    owner.SetActive(false);
    Pass(6);
    EXPECT_FALSE(hint.IsActive());
    owner.SetActive(true);
    Pass(7.1);
    EXPECT_TRUE(hint.IsActive());
}

TEST_F(Secrets, NotesComeLateForTheBeyondsRanksAndNeverForTwoConstellations) {
    Enter(SimulationOrigin::Beyond);
    root.hudCanvasGroup->object().Add<PopNotes>();
    garden.Add<AchievementShows>();
    std::vector<std::string> noted;
    UIManager::onNotification.Connect(&garden, [&](ItemInfo& item) { noted.push_back(item.GetId()); });
    for (const char* key : {"ab_sol_1", "ab_aqua_5", "ab_leo_5"}) Achievement::findAchievement(key).Complete();
    UIManager::ShowNote(ItemInfo::FindItem("s_sol"));   // the item has no tile
    Pass(11.5);
    // Completed last but noted first, as the note for ab_sol_1 is held back until some time
    // between 11.5 and 12.5 s. ab_aqua_5 and s_sol must not appear at all.
    EXPECT_THAT(noted, ElementsAre("ab_leo_5"));
    Pass(1);
    EXPECT_THAT(noted, ElementsAre("ab_leo_5", "ab_sol_1"));
}
