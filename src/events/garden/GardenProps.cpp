/*
 * Gives the gardens of events their small toys: components that answer a tap or count down by
 * themselves, and below them the functions that build these components from lines of the garden's
 * file. A reader puts its component on the site's object or on a new child and fills in its
 * fields. Toys that are tapped get their collider from MakeTappable, mostly through AddPuffs or
 * directly in the reader. Lines that group others, such as "one_of" and "until", make a holder,
 * read the lines below into it, and then decide what is shown.
 */
#include "events/garden/GardenProps.h"

#include "core/GameController.h"
#include "core/NewLife.h"
#include "economy/EconomyLoop.h"
#include "economy/TapIncome.h"
#include "engine/base/RandomPlaces.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/motion/Tween.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/system/DataFile.h"
#include "events/garden/EventGarden.h"
#include "events/rules/EventRun.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "text/CurrencyTexts.h"
#include "tree/camera/CameraHandler.h"
#include "tree/cards/UITooltipToggle.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/hud/Hud.h"
#include "tree/photo/PhotoManager.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using namespace GardenLine;

// Running tweens are finished first, so that the scale read here is the resting one. Otherwise
// quick taps would take a half-squashed scale as the goal, and the object would lose its shape bit
// by bit. The tween gets its goal before the squash for the same reason. With 0.2 the object
// starts 1.2 times as wide and 0.8 times as high, and springs back.
static void Squash(SceneObject& object, float by) {
    FinishTweens(object);
    ScaleTo(object, object.Scale(), 0.35_s).Ease(OutBack);
    object.SetScale(object.Scale() * Vector3(1 + by, 1 - by, 1 + by));
}

// -- What is tapped

void BonusTap::OnStart() {
    // The upper end of Range is left out, hence the + 1: a limit of 5 draws from 1 to 5. The draw
    // replaces the limit, so later jackpots take the same number of taps.
    if (random) tapsNeeded = engine::random().Range(1, tapsNeeded + 1);
}

void BonusTap::OnPointerClick(PointerEvent& event) {
    if (!event.IsTap() || PhotoManager::IsLoaded() || !EconomyLoop::instance().AllowTapInput()) return;
    // Refused taps have returned above and don't count. With the usual numbers four taps pay a
    // boost of 1.15, and the fifth pays 1.15 * 5 = 5.75 and starts the count again.
    bool isJackpot = ++count == tapsNeeded;
    if (isJackpot) count = 0;
    Cry paid = TapIncome::Pay(CurrencyType::ZEZ, basePayoutBoost * (isJackpot ? jackpotPayoutBoost : 1), true).amount;

    if (const std::string& sound = isJackpot ? longMooSoundId : quickMooSoundId; !sound.empty())
        AudioController::getSingleton().PlaySfx(sound);
    Squash(object(), isJackpot ? 0.2f : 0.06f);
    Vector2 place = GameController::camHandler->cam().WorldToScreen(object().WorldPosition());
    ui().Popups->ShowCurrencyMessage(MakeReadableCry(paid), place);
}

void SpawnPourTea::OnPointerClick(PointerEvent&) {
    constexpr int DROPS = 5;
    constexpr float SCATTER = 0.5f;
    Squash(object(), 0.05f);
    for (int i = 0; i < DROPS; ++i) {
        SceneObject& made = drop.Make(object());
        made.SetPosition(spawn + RandomWithinOne<Vector3>(engine::random()) * SCATTER);
        // The drops are made at once and wait at the spout for their turn: the last sets out after
        // 0.28 s and is gone after 0.83 s. They are children of the pot, so the places are
        // relative to it.
        MoveTo(made, {spawn.x, 0.3f, spawn.z + 0.5f}, 0.55_s).Ease(InQuad).Delay(0.07_s * i).Then([&made] {
            made.Destroy();
        });
    }
}

void SpawnSteam::OnPointerClick(PointerEvent&) { steam->Emit(amountOfSteam); }

void SpawnNotes::ButtonClicked() {
    // A press that comes too early does nothing at all, neither notes nor sound. The first press
    // passes because `lastPlayed` is still empty.
    if (lastPlayed && clocks().RealTime() - *lastPlayed <= DelayBeforeNextSFXTigger) return;
    lastPlayed = clocks().RealTime();
    notes->Emit(amountOfNotes);
    // Three sounds play in the order 0, 1, 2, 0. The test for an empty list also prevents a
    // division by zero in the remainder.
    if (!soundClips.empty()) AudioController::getSingleton().PlaySfx(soundClips[lastClipIndex++ % soundClips.size()]);
}

// -- What comes by itself

void MathSpawn::Spawn() {
    constexpr int OWNED_A_COPY = 5;
    for (SpawnPair& pair : spawn) {
        const ItemInfo& item = ItemInfo::FindItem(pair.id);
        int total = item.category == CategoryType::UPGRADE ? item.OwnedInt() : 0;
        // `num` climbs by one a frame towards the number owned, and each fifth step makes a
        // figure. With 12 owned, figures come at 5 and 10, and the count rests at 12 until more
        // are bought. It doesn't go down, so figures stay once they are made.
        if (pair.num < std::min(total, MAX) && ++pair.num % OWNED_A_COPY == 0) pair.go.Make(object());
    }
}

void Floater_Reward_Spawner_Event_Garden::OnFrame() {
    // The wait stands still during a new life and while a prize is about, and goes on from where
    // it was.
    if (reward || newLifeInProgress || EventRun::IsOver()) return;
    if (!timeLeft) timeLeft = engine::random().Range(minTimeSpawn, maxTimeSpawn);
    *timeLeft -= clocks().DeltaTime();
    if (*timeLeft > 0) return;
    timeLeft.reset();
    SpawnReward();
}

// The height on the screen at which the HUD hides the least of what flies by.
static float ClearestHeight(Vector2 picture) {
    // Tries heights from 90% down to 10% of the picture in steps of 5%. Around each lies a band of
    // 7% to either side, and the widths of the HUD's places that touch the band are added up. At a
    // picture height of 1000, the first band reaches from 830 to 970. On a tie the first one tried
    // wins, so without a HUD the result is 90%.
    constexpr int STEPS = 20;
    const Hud* hud = dynamic_cast<Hud*>(ui().hud.Get());
    std::vector<Rect> covered = hud ? hud->CoveredPlaces() : std::vector<Rect>();
    if (hud) covered.push_back(hud->Tooltips->Area());
    float best = 0, least = std::numeric_limits<float>::max(), room = picture.y * 0.07f;
    for (int step = STEPS - 2; step > 1; --step) {
        float height = picture.y * float(step) / STEPS, hidden = 0;
        for (const Rect& place : covered)
            if (place.min.y < height + room && place.max.y > height - room) hidden += place.Width();
        if (hidden < least) best = height, least = hidden;
    }
    return best;
}

void Floater_Reward_Spawner_Event_Garden::SpawnReward() {
    constexpr Duration CROSSING = 24_s;
    constexpr float NEARNESS = 0.65f;   // before all that stands in the garden
    SceneObject& prize = Template::Find("boosts/AdSuperCellGarden").Make(object());
    // Remembered so that OnFrame starts no new wait while this prize is flying.
    reward = prize;
    const Camera& eye = GameController::camHandler->cam();
    // Kept as a share of the picture, so that it still fits if the picture changes its size during
    // the flight.
    float height = ClearestHeight(eye.PictureSize()) / eye.PictureSize().y;
    // The prize crosses the picture, wherever the player turns the garden meanwhile.
    Drive(prize, CROSSING, [align = align, &prize, &eye, height](float way) {
        // `way` runs from 0 to 1, so the prize moves from -10% to 110% of the width and both
        // starts and ends out of sight.
        Vector2 place = eye.PictureSize() * Vector2(way * 1.2f - 0.1f, height);
        prize.SetWorldPosition(eye.ScreenToWorld({place, GameController::camHandler->CamDistance() * NEARNESS}));
        if (align) prize.SetWorldRotation(eye.object().WorldRotation());
    }).Then([&prize] { prize.Destroy(); });
}

// -- Lines of the garden's file

namespace {

Vector3 PointAt(const DataNode& line, size_t word) { return {PlaceAt(line, word), FloatAt(line, word + 2)}; }

// Path and size are captured by value, because the template is used long after the line was read.
// Unlike a "figure" line, a model without a Figure keeps its own scale.
Template Sized(const std::string& path, float size) {
    return {path, [=](SceneObject& parent) -> SceneObject& {
                SceneObject& made = FindModel(path).Make(parent);
                if (auto* figure = made.Get<Figure>()) figure->FitInto(size);
                return made;
            }};
}

// The puffs get a child of their own, while the collider goes on the object that takes the taps. A
// rate of 0 leaves just the bursts from Emit. Puffs fade in over the first fifth of their life and
// then out; without a sprite they stay fainter, at 0.35.
ParticleSystem& AddPuffs(SceneObject& on, Vector3 place, const Sprite* sprite, float rate) {
    MakeTappable(on);
    SceneObject& source = on.AddChild("puffs");
    source.SetPosition(place);
    return source.Add<ParticleSystem>([&](ParticleSystem& puffs) {
        puffs.rate = rate;
        puffs.sprite = sprite;
        puffs.source = ParticleStyle::Source::Ball;
        puffs.extent = Vector3(0.2f);
        puffs.speed = 0.25f;
        puffs.force = Y_AXIS * 0.6f;
        puffs.wander = 0.3f;
        puffs.lifetime = {1.8f, 3};
        puffs.size = {0.5f, 0.9f};
        puffs.additive = 0.3f;
        puffs.color = {{0, WHITE.WithAlpha(0)}, {0.2f, WHITE.WithAlpha(sprite ? 1 : 0.35f)}, {1, WHITE.WithAlpha(0)}};
    });
}

void ReadBonusTap(const GardenSite& site, const DataNode& line) {
    MakeTappable(site.object);
    site.object.Add<BonusTap>([&](BonusTap& tap) {
        if (NamesSound(line, 1)) tap.quickMooSoundId = line.Word(1);
        if (NamesSound(line, 2)) tap.longMooSoundId = line.Word(2);
        // At least 1, because the count is compared after it has been raised, and would never
        // equal 0.
        tap.tapsNeeded = std::max(line.Int(3, tap.tapsNeeded), 1);
        tap.random = line.Word(4) == "random";
    });
}

void ReadPours(const GardenSite& site, const DataNode& line) {
    if (!NamesModel(line, 1)) return;
    MakeTappable(site.object);
    SpawnPourTea& pot = site.object.Add<SpawnPourTea>();
    pot.drop = Sized(line.Word(1), FloatAt(line, 2));
    pot.spawn = PointAt(line, 3);
}

void ReadSteams(const GardenSite& site, const DataNode& line) {
    site.object.Add<SpawnSteam>().steam = AddPuffs(site.object, PointAt(line, 1), nullptr, 1.5f);
}

void ReadNotes(const GardenSite& site, const DataNode& line) {
    SpawnNotes& instrument = site.object.Add<SpawnNotes>();
    instrument.notes = AddPuffs(site.object, Y_AXIS * FloatAt(line, 2), FindSprite(line.Word(1)), 0);
    // Words from the third on are sounds, as many as the line has; one that isn't known is left
    // out.
    for (size_t i = 3; i < line.Size(); ++i) {
        if (NamesSound(line, i)) instrument.soundClips.push_back(line.Word(i));
    }
}

void ReadCopies(const GardenSite& site, const DataNode& line) {
    if (!ItemOf(line) || !NamesModel(line, 2)) return;
    // Runs whenever MathSpawn adds a figure, so it owns a copy of the terrain instead of the
    // site's reference. The lambda is mutable because its dice move on with each copy, which gives
    // the next one another place and turn.
    auto copy = [model = Sized(line.Word(2), FloatAt(line, 5)), terrain = site.terrain, middle = PlaceAt(line, 3),
                 reach = FloatAt(line, 6), dice = Random()](SceneObject& parent) mutable -> SceneObject& {
        SceneObject& made = model.Make(parent);
        made.SetPosition(terrain.PointAt(middle + RandomWithinOne<Vector2>(dice) * reach));
        made.SetRotation(Euler({0, dice.Range(0, 360), 0}));
        return made;
    };
    site.object.AddChild("copies").Add<MathSpawn>().spawn = {{line.Word(1), Template(line.Word(2), copy)}};
}

void ReadOneOf(const GardenSite& site, const DataNode& line) {
    SceneObject& all = site.object.AddChild("one of these");
    ReadGardenParts({all, site.terrain}, line);
    // All candidates are built first, and then all but one are switched off. With three children
    // and a draw of 1, the countdown gives 1, 0, -1, so the second is shown. A line that adds no
    // child of its own is no candidate.
    int chosen = engine::random().Range(0, int(all.Children().size()));
    for (const auto& child : all.Children()) child->SetActive(chosen-- == 0);
}

// "until ITEM" and its opposite "from ITEM"
void ReadUntil(const GardenSite& site, const DataNode& line) {
    // Without a known item the lines below are not read either.
    if (!ItemOf(line)) return;
    SceneObject& holder = site.object.AddChild(line.Key() + " " + line.Word(1));
    ReadGardenParts({holder, site.terrain}, line);
    Gate isOwned = Gates::Owned(line.Word(1));
    ShowWhile(holder, line.Key() == "from" ? isOwned : Gates::Not(isOwned));
}

void ReadFloater(const GardenSite& site, const DataNode& line) {
    auto& floater = site.object.AddChild("floater").Add<Floater_Reward_Spawner_Event_Garden>();
    // Both times are in seconds and replace the usual 60 and 120, so the line has to give both.
    floater.minTimeSpawn = line.Number(1), floater.maxTimeSpawn = line.Number(2);
    floater.align = line.Word(3) == "aligned";
}

const RegisterGardenPart PARTS[] = {{"bonus_tap", ReadBonusTap}, {"pours", ReadPours},    {"steams", ReadSteams},
                                    {"notes", ReadNotes},        {"copies", ReadCopies},  {"one_of", ReadOneOf},
                                    {"until", ReadUntil},        {"floater", ReadFloater}};
// Shares its function with "until"; ReadUntil tells them apart by the line's key.
const RegisterGardenPart from("from", ReadUntil);

}   // namespace

}   // namespace game
