/*
 * Places a narrated figure in a garden and runs what follows a click on it. `Add` builds the
 * object, and a click starts `Unlock`, which hides the looks, plays the burst and opens the panel
 * with the voice. Completing that panel marks the achievement, and `OnFixedStep` switches the
 * object off once its item is owned. `ShowReplayPopup` opens the same panel without marking
 * anything. `Orbit` moves the moon independently of this sequence.
 */
#include "achievements/narrator/NarratedObject.h"

#include <numbers>

#include "achievements/narrator/VoicePlayer.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/render/Particles.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/Achievement.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game {

namespace {

constexpr Color AMBER = Color::Hex(0xffb347);

// Reads the narrator's table; "" if it has no such entry.
std::string EntryOf(std::string_view key, std::string_view what) {
    // The table is loaded at the first call and kept, so later changes to the file have no effect
    // while the program runs.
    static const DataFile table = DataFile::Load(ContentFolder() / "tables/narrator.txt");
    for (const DataNode& entry : table) {
        if (const DataNode* line = entry.Key() == key ? entry.Find(what) : nullptr) return line->Word(1);
    }
    return "";
}

// `complete` may be empty, as it is for a replay. It runs when the panel is dismissed or when the
// link button is pressed.
UIDecisionPanel* ShowEntry(const std::string& key, const std::function<void()>& complete) {
    auto playVoice = [id = EntryOf(key, "voice")](SceneObject& voice) {
        // An unknown or empty voice id leads to a null clip, which `Play` ignores; the panel then
        // opens without speech.
        SfxInfo* sound = AudioController::getSingleton().TryGetSfxInfo(id);
        voice.GetInChildren<VoicePlayer>(Inactive::Include)->Play(sound ? sound->GetClip() : nullptr, 1_s);
    };
    UIDecisionPanelParams panel{.headerText = key,
                                .bodyText = key + "_desc",
                                .footerText = "ui_narrator_name",
                                .sprite = ItemInfo::FindItem(key).icon(),
                                .buttonParams = {DismissButton("w_close")},
                                .objParams = {{.made = {"voice", VoicePlayer::Build}, .onInstantiated = playVoice}},
                                .pause = false,
                                .onDismiss = complete};
    if (std::string link = EntryOf(key, "link"); !link.empty()) {
        // The button calls `complete` itself before it visits the page, so whoever follows the
        // link gets the achievement too. Both values are captured by copy because the press comes
        // after this function has returned.
        auto watch = [link, complete] {
            if (complete) complete();
            VisitPage(link);
        };
        panel.buttonParams.push_back(
            {.color = Look::MAIN, .text = "ui_narrator_view_video", .onButtonDown = watch, .placeInRow = true});
    }
    return ui().ShowDecisionPanel(panel);
}

void AddRing(SceneObject& parent, float radius, int segments, float width) {
    std::vector<LinePoint> points;
    for (int i = 0; i < segments; ++i) {
        float angle = 2 * std::numbers::pi_v<float> * float(i) / float(segments);
        points.push_back({{std::cos(angle) * radius, 0, std::sin(angle) * radius}, width, AMBER});
    }
    LineRenderer& line = parent.AddChild("ring").Add<LineRenderer>();
    line.SetPoints(std::move(points));
    line.SetLook({.isLoop = true, .light = 1.5f});
}

}   // namespace

SceneObject& NarratedObject::Add(SceneObject& garden, const std::string& key, Vector3 place) {
    BuildScope building;
    SceneObject& object = garden.AddChild(key);
    object.SetPosition(place);
    object.SetScale(0.4f);
    SceneObject& looks = object.AddChild("looks");
    // The sphere has the radius of the ring, so a click anywhere within the ring counts. It sits
    // on `looks` and is switched off together with it.
    looks.Add<SphereCollider>().radius = 1.3f;
    AddFigure(looks, EntryOf(key, "figure")).SetPosition({0, -0.7f, 0});
    SceneObject& circling = looks.AddChild("circling");
    // Ring and moon share this tilted parent, so the moon's circle stays in the plane of the ring.
    circling.SetRotation(Euler({14, 0, 12}));
    AddRing(circling, 1.3f, 96, 0.03f);
    SceneObject& moon = AddFigure(circling, "secrets/narrator_moon");
    circling.Add<Orbit>([&](Orbit& orbit) { orbit.orbiter = moon; });
    SceneObject& burst = AddSparks(object, "burst", AMBER, 70, 2.5f).object();
    object.Add<NarratedObject>([&](NarratedObject& narrated) {
        // The key must be set before `OnCreate` runs, because that looks up the item at once to
        // hide an object whose achievement is already owned.
        narrated.objectID = key;
        narrated.looks = looks;
        narrated.burst = burst;
    });
    return object;
}

void NarratedObject::ShowReplayPopup(const std::string& key) { ShowEntry(key, nullptr); }

void NarratedObject::OnFixedStep() {
    const ItemInfo* achievement = ItemInfo::FindItemOrNull(objectID);
    if (achievement && achievement->OwnsAnyAmountOf()) object().SetActive(false);
}

void NarratedObject::OnPointerClick(PointerEvent& event) {
    // A drag that ends here is no click, and a second click during the sequence must not start
    // another one.
    if (event.IsPrimary() && !event.isDragging && !unlocking.IsRunning()) unlocking = StartRoutine(Unlock());
}

// Shows the object again after a sequence that was cut short, so that the player can start it anew.
void NarratedObject::OnDisable() { looks->SetActive(true); }

// Takes 3 seconds from click to panel: 0.5 for the bounce, 1 with the input held, and 1.5 for the
// burst.
Routine NarratedObject::Unlock() {
    looks->SetScale(1.2f);
    ScaleTo(*looks, 1, 0.5_s).Ease(OutBack);
    co_await 0.5_s;
    {
        // The holds live in this inner block so that they end before the panel opens; otherwise
        // the player could not press its buttons.
        InputHold input = ui().HoldInput();
        HudHold hud = ui().HideHud();
        co_await 1_s;
        // Only `looks` is hidden. The burst is its sibling and stays visible, and this object
        // stays active so that the routine can go on.
        looks->SetActive(false);
        burst->Get<ParticleSystem>()->Play();
        AudioController::getSingleton().PlaySfx("vo_unlock"_sound);
        co_await 1.5_s;
        DoCancelSelectionHelper();
    }
    // The key is copied, so the panel's callback doesn't depend on this component.
    ShowEntry(objectID, [key = objectID] { Achievement::MarkAndCheck(key); });
}

void Orbit::OnEnable() {
    angle = startAngle;
    // The orbiter is moved to its start before the trails are cleared; the other way round, the
    // jump could leave a streak.
    Place();
    for (TrailRenderer* trail : object().GetAllInChildren<TrailRenderer>()) trail->Clear();
}

void Orbit::OnAfterFrame() {
    double seconds = useUnscaledTime ? clocks().RealDeltaTime() : clocks().DeltaTime();
    // The remainder keeps the angle small, so it doesn't lose precision over time: 350 degrees
    // plus 18 becomes 8.
    angle = std::fmod(angle + degreesPerSecond * float(seconds), 360.f);
    Place();
}

void Orbit::Place() {
    if (!orbiter) return;
    // `side` turns the view around for a negative speed. At angle 0 and radius 1.25 the orbiter is
    // at (1.25, 0, 0) and looks along +z, or along -z if it runs backwards.
    float turn = glm::radians(angle), side = degreesPerSecond < 0 ? -1 : 1;
    orbiter->SetPosition(Vector3(std::cos(turn), 0, std::sin(turn)) * orbitRadius);
    if (faceTravelDirection)
        orbiter->SetRotation(LookRotation(Vector3(-std::sin(turn), 0, std::cos(turn)) * side) *
                             Euler(modelRotationOffset));
}

}   // namespace game
