/*
 * Runs a star from a box through phases of gathering dust, an explosion and its opening, driven by
 * taps. Add() fills in the star's data and builds its parts; HandleClick() counts taps until
 * EndPhase() moves on to the next phase or to Explode(), after which a tap opens the star. `phase`
 * decides what a tap does, and `allowClicks` shuts taps out while a routine is between phases. In
 * the second series the body shows from the start and collapses into a remnant; in the first it
 * appears with the explosion.
 */
#include "beyond/starbox/Stars.h"

#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/motion/Shaker.h"
#include "rewards/boxes/PrizeCutsceneBase.h"

using namespace engine;

namespace game {

// Puts the part on its parent's layer, so that nested parts all end up on the layer of the object
// the star was added to.
static SceneObject& AddPart(SceneObject& parent, std::string name) {
    SceneObject& part = parent.AddChild(std::move(name));
    part.SetLayer(parent.Layer());
    return part;
}

SceneObject& AddStarSphere(SceneObject& parent, const Color& color, float radius, const char* material) {
    SceneObject& sphere = AddPart(parent, "sphere");
    MeshRenderer& renderer = sphere.Add<MeshRenderer>();
    renderer.mesh = MakeSphere(radius, 40);
    renderer.materials = {Material::Find(material)};
    // The colour goes into the renderer's overrides and not into the material, which is looked up
    // by name. Explode() later animates another value in the same overrides.
    renderer.overrides.Set("_Color", color);
    return sphere;
}

namespace {

using Source = ParticleStyle::Source;

// The phases before the explosion. In each, the dust falls in faster, hotter and nearer.
constexpr struct PhaseInfo {
    // The number of taps that ends the phase.
    int clicks;
    double minTime;   // seconds until the next phase takes taps
    // How many grains each tap throws out.
    int emitCount;
    Color color;
    // How the dust falls in, circles and is supplied; BeginPhase() hands these to the particle
    // systems.
    float inwards, around, rate;
    float core;   // how brightly the middle of the star glows
    SoundId endSound;
} PHASES[] = {
    {2, 0.3, 14, Color::Hex(0x7f6ad8), 0.35f, 14, 150, 0.45f, "StarLootboxTransition02"_sound},
    {2, 0.3, 22, Color::Hex(0xe070b0), 0.9f, 55, 300, 0.7f, "StarLootboxTransition02"_sound},
    {2, 0.9, 30, Color::Hex(0xffc58a), 1.9f, 150, 520, 1.f, "StarLootboxTransition01"_sound},
};

constexpr Color RED_GLOW{1, 0.47f, 0, 1}, BLUE_GLOW{0, 0.79f, 1, 1};
// Particles fade in over the first quarter of their life and out over the rest, so none pops up or
// vanishes at once.
const Gradient COMES_AND_GOES = {{0, WHITE.WithAlpha(0)}, {0.25f, WHITE}, {1, WHITE.WithAlpha(0)}};

// The colours of a star's surface and glow, by the first letter of its spectral class.
std::pair<Color, Color> DetermineStarColor(const LootboxStarData& star) {
    // For an empty spectral type, c_str()[0] is the terminating zero, which is in neither list, so
    // the star gets the last pair of colours. So does a type such as "G2".
    auto isOf = [&](std::string_view letters) { return letters.find(star.spectralType.c_str()[0]) != letters.npos; };
    if (isOf("OBA")) return {Color::Hex(0x6fb4ff), BLUE_GLOW};
    if (isOf("MLT")) return {Color::Hex(0xff4d1c), RED_GLOW};
    return {Color::Hex(0xffb52e), RED_GLOW};
}

void Play(SoundId sound, float volume = 1, float pitch = 1) {
    AudioController::getSingleton().PlaySfx(sound, volume, pitch);
}

// A shell of gas that a star has thrown off.
void AddNebula(SceneObject& parent, const Gradient& colors, float radius) {
    // The system is advanced by 3 seconds so that the shell is already filled when it appears. Its
    // particles belong to the parent's space, since the callers let the shell grow by scaling the
    // parent.
    AddParticles(parent, "nebula",
                 {.rate = 110,
                  .source = Source::Circle,
                  .extent = Vector3(radius),
                  .speed = {-0.1f, 0.25f},
                  .lifetime = {2, 4},
                  .size = {0.4f, 1},
                  .startColor = colors,
                  .wander = 0.2f,
                  .color = COMES_AND_GOES,
                  .softness = 1,
                  .light = 0.16f,
                  .isInWorld = false})
        .Advance(3);
}

void AddWhiteDwarf(SceneObject& remnant) {
    AddStarSphere(remnant, Color::Hex(0xdcecff), 0.17f);
    AddHalo(remnant, Color::Hex(0xbcd8ff), 2.2f);
}

// A neutron star, whose two beams sweep round.
void AddNeutronStar(SceneObject& remnant) {
    AddStarSphere(remnant, Color::Hex(0x9fd0ff), 0.13f);
    AddHalo(remnant, BLUE_GLOW, 2);
    SceneObject& beams = AddHalo(remnant, Color::Hex(0xa8dcff).Times(2.5f), 1);
    // Stretches a round halo into a thin streak, which reads as two opposite beams.
    beams.SetScale({0.22f, 7, 1});
    // A whole turn at constant pace ends where it began, so the loop has no visible seam.
    Drive(beams, 3_s, [&beams](float t) { beams.SetRotation(Euler({0, 0, 360 * t})); }).Ease(Linear).Loops();
}

void AddStellarBlackHole(SceneObject& remnant) {
    AddStarSphere(remnant, BLACK, 0.42f, "shining");
    AddHalo(remnant, RED_GLOW.Times(1.6f), 2.4f);
    // A negative `outwards` draws the grains towards the middle while they circle it.
    ParticleSystem& disc = AddParticles(remnant, "disc",
                                        {.rate = 700,
                                         .source = Source::Circle,
                                         .extent = Vector3(1.4f),
                                         .speed = 0,
                                         .lifetime = {1, 2.2f},
                                         .size = {0.04f, 0.1f},
                                         .startColor = {{0, RED_GLOW}, {1, Color::Hex(0xffe6b0)}},
                                         .most = 1600,
                                         .outwards = -0.42f,
                                         .around = 160,
                                         .color = COMES_AND_GOES,
                                         .light = 0.55f,
                                         .isInWorld = false});
    // The right-hand rotation applies first: the disc is tipped by 76 degrees until it is seen
    // almost from its edge, and then leans by 12.
    disc.object().SetRotation(Euler({0, 0, 12}) * Euler({76, 0, 0}));
}

}   // namespace

Stars& Stars::Add(SceneObject& parent, const std::string& id) {
    Stars& star = AddPart(parent, "star").Add<Stars>();
    star.id = id;
    star.isSecondSeries = id.starts_with("s2_");
    star.starData = StarDatabase_Lootbox::Loaded().GetStarDataForID(id);
    // The data, the series and the colours must be set before Build(), which reads them all.
    std::tie(star.color, star.glow) = DetermineStarColor(star.starData);
    star.Build();
    return star;
}

void Stars::Build() {
    // Types 0, 1 and 2 give radii of 0.4, 0.6 and 0.8; type 3 starts again at 0.4.
    float radius = 0.4f + 0.2f * float(starData.type % 3);
    starObj = &AddPart(object(), "body");
    sphere = &AddStarSphere(*starObj, color, radius);
    AddHalo(*starObj, Mix(glow, color, 0.5f).Times(1.5f), radius * 5);
    AddHalo(*starObj, glow.Times(0.45f), radius * 8, "rays");
    // A star of the first series stays hidden in its dust until Explode() switches the body on.
    starObj->SetActive(isSecondSeries);
    // It starts clear because BeginPhase() gives it the colour of the phase.
    core = &AddHalo(object(), CLEAR, 4);
    starburst = &AddHalo(object(), Mix(glow, WHITE, 0.5f).Times(1.3f), 3, "rays");
    starburst->SetScale(0);

    // Both dust systems start from this style, which is altered between the two calls. It sets no
    // rate, as that depends on the phase.
    ParticleStyle dust{.source = Source::Disc,
                       .extent = Vector3(REACH),
                       .speed = 0,
                       .lifetime = {1, 2.4f},
                       .size = {0.02f, 0.07f},
                       .most = 1500,
                       .color = COMES_AND_GOES,
                       .light = 1.6f,
                       .isInWorld = false};
    outerDust = &AddParticles(object(), "outer dust", dust);
    dust.extent = Vector3(2.3f);
    dust.size = {0.7f, 1.6f};
    dust.softness = 1;
    dust.light = 0.09f;
    glowDust = &AddParticles(object(), "glow dust", dust);

    // With a rate of 0, sparks come only from calls of Emit().
    ParticleStyle sparks{.rate = 0,
                         .source = Source::Ball,
                         .extent = Vector3(0.1f),
                         .speed = {0.6f, 3},
                         .lifetime = {0.4f, 0.9f},
                         .size = {0.03f, 0.09f},
                         .drag = 2,
                         .color = {{0, WHITE}, {1, WHITE.WithAlpha(0)}},
                         .light = 2.5f};
    clickDust = &AddParticles(object(), "click dust", sparks);
    sparks.speed = {2, 11};
    sparks.lifetime = {1, 3.5f};
    sparks.stretch = 0.4f;
    // The end dust keeps these colours, whereas BeginPhase() recolours the click dust in each
    // phase.
    sparks.startColor = {{0, glow}, {1, WHITE}};
    endDust = &AddParticles(object(), "end dust", sparks);

    // All particle systems and the core must exist by now, because BeginPhase() writes to them.
    // The dust is advanced only afterwards, once it has a rate and colours.
    BeginPhase();
    outerDust->Advance(2);
}

void Stars::BeginPhase() {
    // Valid only while `phase` is below EXPLOSION, as PHASES has no row for the explosion itself.
    const PhaseInfo& info = PHASES[phase];
    for (ParticleSystem* system : {outerDust, glowDust, clickDust})
        system->startColor = {{0, info.color}, {1, Mix(info.color, glow, 0.5f)}};
    for (ParticleSystem* system : {outerDust, glowDust}) {
        system->outwards = -info.inwards;
        system->around = info.around;
    }
    // A star of the second series has used up most of its dust.
    outerDust->rate = info.rate * (isSecondSeries ? 0.3f : 1);
    // In the second row, the first series gets 300 grains and 60 clouds, the second series 90 and
    // 18.
    glowDust->rate = phase > 0 ? outerDust->rate / 5 : 0;   // the first phase has no clouds yet
    SetHaloColor(*core, info.color.Times(info.core));
    clickCount = 0;
    allowClicks = true;
    ShakeBeforeExplosion();
}

// In the last phase the camera shakes at the beginning and at each tap.
void Stars::ShakeBeforeExplosion() const {
    if (phase == EXPLOSION - 1 && camShake) camShake->Shake(25, 0.12f, 1);
}

void Stars::HandleClick(const Vector3& clickedPos) {
    // Taps are dropped while a phase ends and during the explosion. That also keeps a tap from
    // indexing PHASES when `phase` equals EXPLOSION.
    if (!allowClicks) return;
    Bounce();
    // After the explosion a single tap is enough, and it still bounces the star first.
    if (phase > EXPLOSION) return Open();

    const PhaseInfo& info = PHASES[phase];
    Play("StarLootboxClick"_sound, float(engine::random().Range(0.2, 0.4)), 0.5f);
    clickDust->object().SetWorldPosition(clickedPos);
    clickDust->Emit(info.emitCount);
    ShakeBeforeExplosion();
    if (++clickCount >= info.clicks) StartRoutine(EndPhase());
}

// With each tap a star of the second series grows a little, and swells, with its dust and whatever is left of it. In
// the first series the glow in the middle flares.
void Stars::Bounce() {
    if (isSecondSeries) {
        // Setting the scale outright gives each bounce a definite start, even if the last tween
        // was cut short. With two taps and the bounce in EndPhase(), `size` grows by 0.15 in each
        // phase.
        object().SetScale(size);
        size += 0.05f;
        bouncing = ScaleTo(object(), size * 1.015f, 0.14_s).PingPong(2).InRealTime();
    } else {
        // The glow jumps to 1.4 times its size and sinks back, so quick taps restart the flare
        // instead of adding up.
        core->SetScale(size * 1.4f);
        bouncing = ScaleTo(*core, size, 0.28_s).Ease(OutQuad).InRealTime();
    }
}

Routine Stars::EndPhase() {
    allowClicks = false;
    Play(PHASES[phase].endSound);
    // The collapse starts before the wait, so that the body has shrunk away by the time of the
    // explosion: it takes at most 0.75 s, and the last row waits 0.9 s.
    if (phase == EXPLOSION - 1 && isSecondSeries) Collapse();
    // The wait belongs to the phase that ends, so it must be read before `phase` is raised.
    co_await Duration::Seconds(PHASES[phase].minTime);
    ++phase;
    if (isSecondSeries) Bounce();
    if (phase < EXPLOSION) BeginPhase();
    else co_await Explode();
}

// A small star sheds its shell gently; a large one falls into itself.
void Stars::Collapse() {
    bool isSmall = id.starts_with("s2_red_dwarf");
    if (isSmall) {
        SceneObject& shell = AddPart(object(), "planetary nebula");
        AddNebula(shell, {{0, Color::Hex(0x3fd8c8)}, {1, Color::Hex(0xff7a5a)}}, 1.2f);
        shell.SetScale(0);
        // The shell is a child of the star and inherits its scale. Dividing by `size` cancels
        // that: at a size of 1.25 it grows to 0.8, which appears as 1.
        ScaleTo(shell, 1 / size, 0.75_s).Ease(OutQuad).Delay(0.5_s);
    }
    ScaleTo(*starObj, 0, isSmall ? 0.75_s : 0.25_s).Ease(InQuad);
}

// However far the taps have made the star grow, what is left of it has a size of its own.
void Stars::ShowRemnant() {
    bool isSmall = id.starts_with("s2_red_dwarf");
    if (!isSmall) {
        SceneObject& supernova = AddPart(object(), "supernova");
        AddNebula(supernova, {{0, Color::Hex(0x5a7cff)}, {1, Color::Hex(0xff5a8a)}}, 2);
        supernova.SetScale(0);
        ScaleTo(supernova, 1 / size, 3_s).Ease(OutExpo);
    }
    // Red dwarfs leave a white dwarf, "s2_blue_giant" leaves a black hole, and every other id
    // leaves a neutron star.
    SceneObject& remnant = AddPart(object(), "remnant");
    (isSmall ? AddWhiteDwarf : id == "s2_blue_giant" ? AddStellarBlackHole : AddNeutronStar)(remnant);
    remnant.SetScale(0);
    // The remnant of a large star waits out the 3 seconds in which the supernova spreads.
    ScaleTo(remnant, 1 / size, 1_s).Ease(OutQuad).Delay(isSmall ? 0_s : 3_s);
}

Routine Stars::Explode() {
    ScaleTo(*starburst, 6, 1_s).Ease(OutBack);
    if (isSecondSeries) ShowRemnant();
    else if (camShake) camShake->Abort();
    Play("StarLootboxExplosion"_sound);
    // From here on a tap means opening the star, but `allowClicks` holds taps back until the end
    // of this routine.
    phase = EXPLOSION + 1;

    co_await 0.3_s;
    // Starts at the brightness that Build() gave the starburst, so the fade begins without a jump.
    DriveValue(*starburst, 1.3f, 0, 0.5_s,
               [this](float light) { SetHaloColor(*starburst, Mix(glow, WHITE, 0.5f).Times(light)); });
    for (SceneObject* part : {&outerDust->object(), &glowDust->object(), core}) part->SetActive(false);
    endDust->Emit(400);
    // Matters to the first series only; in the second the body was already active, and Collapse()
    // has scaled it to 0.
    starObj->SetActive(true);
    // The new star cools from white to its own colour.
    Properties& surface = sphere->Get<MeshRenderer>()->overrides;
    // The tween below waits 0.6 s before it starts, so the first value has to be set by hand.
    surface.Set("_RimInnerScalar", 0.f);
    DriveValue(*sphere, 0, 1.6f, 3_s, [&surface](float value) { surface.Set("_RimInnerScalar", value); })
        .Ease(OutQuad)
        .Delay(0.6_s)
        .InRealTime();
    OnBorn.Raise();

    co_await 0.7_s;
    // Taps count again one second after the explosion began, 0.3 s and 0.7 s of waiting together.
    allowClicks = true;
}

void Stars::Open() {
    // The flag is raised in the same step as it is tested, so OnOpened is raised once at most,
    // even if a listener calls back into this star.
    if (std::exchange(wasOpened, true)) return LogWarning("Tried to multiply open geode!");
    allowClicks = false;
    OnOpened.Raise();
    for (SoundId sound : {"GeodeHit"_sound, "GeodeBurst"_sound}) Play(sound);
}

void Stars::PlayCollectSequenceBehindSummary() {
    // Does nothing if the star is already tapping itself or has been opened.
    if (!autoCollect.IsRunning() && !wasOpened) autoCollect = StartRoutine(TapItself());
}

Routine Stars::TapItself() {
    while (!wasOpened) {
        // Tapping in every frame needs no timing of its own: HandleClick() ignores the taps that
        // come too early, and the one that opens the star ends the loop.
        HandleClick(object().WorldPosition());
        co_await NextFrame{};
    }
}

void Stars::AbortCollectSequence() {
    // With its routines stopped, nothing here would allow taps again, so the star stays closed to
    // them.
    allowClicks = false;
    StopRoutines();
    CancelTweens(object());
    // Tweens are cancelled apart from the routines, on the star itself and on each of its direct
    // children.
    for (const auto& part : object().Children()) CancelTweens(*part);
}

}   // namespace game
