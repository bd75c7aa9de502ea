#include "beyond/portal/BeyondIntroScript.h"

#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "presentation/audio/AmbientController.h"
#include "presentation/audio/AudioController.h"
#include "rewards/boxes/PrizeCutsceneBase.h"
#include "tree/cinema/CinemaController.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

using Source = ParticleStyle::Source;

constexpr Color YOUNG = Color::Hex(0xffc23a), GIANT = Color::Hex(0xff3a10), GLOW = Color::Hex(0xffa040);
constexpr const char* SKY = "night of space";

const RegisterScene intro("Cut_Beyond_intro", [](Scene& scene) {
    BuildUI(scene);
    SceneObject& stage = scene.Add("intro");
    IntroScript::AddCameraBefore(stage, SKY);
    stage.Add<BeyondIntroScript>();
});

AudioController& Audio() { return AudioController::getSingleton(); }

ParticleSystem& AddFire(SceneObject& place, const char* name, ParticleStyle style) {
    style.playsAtOnce = false;
    style.color = {{0, WHITE.WithAlpha(0)}, {0.15f, WHITE}, {1, WHITE.WithAlpha(0)}};
    return AddParticles(place, name, style);
}

}   // namespace

void BeyondIntroScript::OnCreate() {
    IntroScript::OnCreate();
    SceneObject& hearth = object().AddChild("hearth");
    hearth.SetPosition(ballholder->Position());
    spark = &AddFire(hearth, "spark",
                     {.rate = 0,
                      .source = Source::Ball,
                      .speed = {4, 14},
                      .lifetime = {0.3f, 0.9f},
                      .size = {0.15f, 0.4f},
                      .startColor = YOUNG,
                      .drag = 0.9f,
                      .light = 2});
    flame = &AddFire(hearth, "flame",
                     {.rate = 90,
                      .source = Source::Ball,
                      .extent = Vector3(0.3f),
                      .speed = 0.2f,
                      .lifetime = {0.6f, 1.1f},
                      .size = {0.9f, 1.6f},
                      .startColor = {{0, YOUNG}, {1, GIANT}},
                      .force = {0, 5, 0},
                      .sizes = {{0, 1}, {1, 0.2f}},
                      .light = 0.8f});
    flame2 = &AddFire(hearth, "last flare",
                      {.rate = 80,
                       .source = Source::Ball,
                       .extent = Vector3(0.3f),
                       .speed = {0.5f, 2},
                       .lifetime = {0.4f, 0.8f},
                       .size = {0.5f, 1.1f},
                       .startColor = {{0, YOUNG}, {1, GIANT}},
                       .force = {0, 9, 0},
                       .sizes = {{0, 1}, {1, 0.2f}},
                       .light = 1.2f,
                       .duration = 0.4f,
                       .loops = false});
    smoke = &AddFire(hearth, "smoke",
                     {.rate = 30,
                      .speed = 0.3f,
                      .lifetime = {2, 3},
                      .size = {0.6f, 1.4f},
                      .startColor = Color::Hex(0x8a93a5, 0.25f),
                      .force = {0, 1.6f, 0},
                      .wander = 0.7f,
                      .duration = 2.5f,
                      .loops = false});
    embers = &AddFire(hearth, "embers",
                      {.rate = 0,
                       .source = Source::Shell,
                       .extent = Vector3(5),
                       .speed = {0.3f, 2},
                       .lifetime = {8, 16},
                       .size = {0.15f, 0.5f},
                       .startColor = {{0, GIANT}, {1, YOUNG}},
                       .light = 1.6f});

    sun = &hearth.AddChild("sun");
    sunSphere = &sun->AddChild("sphere");
    MeshRenderer& surface = sunSphere->Add<MeshRenderer>();
    surface.mesh = MakeSphere(1.6f, 48);
    surface.materials = {Material::Find("burning star")};
    sunFG = &AddHalo(*sun, GLOW, 8);
    sunBG = &AddHalo(*sun, GLOW, 14, "rays");
    PaintStar(YOUNG, GLOW);
    sun->SetActive(false);

    SetFontSize(12);
    OnScreenClick.Connect(this, [this] { CountTap(); });
}

// -- The story

Routine BeyondIntroScript::At(double seconds) {
    co_await Until{[until = began + seconds] { return clocks().Time() >= until; }};
}

void BeyondIntroScript::Say(const char* term, SoundId voice, Duration voiceDelay) {
    if (term) TypeLine(term, 0.5_s);
    CallLater(*this, voiceDelay, [this, voice] {
        ball->Talk();
        Audio().PlaySfx(voice);
    });
}

Routine BeyondIntroScript::Tell() {
    DisplaceCamera(300);
    ui().EnableUIInput();
    Audio().StopBgm();
    Audio().ambientController->FadeInMaster();
    Audio().ambientController->InitAmbientMusic();
    co_await 1.5_s;
    began = clocks().Time();
    Audio().PlaySfx("thx"_sound);
    GlideToRest(15_s);
    co_await At(2);
    cinema().MinorEffect3(0.25_s);

    co_await At(10.5);
    Say("s_story_rank0", "cutscene1"_sound, 0.5_s);
    Drive(*ballholder, 0.3_s, [this](float t) { ballholder->SetRotation(Euler({0, 360 * t, 0})); })
        .Ease(InOutBack)
        .Delay(0.5_s);
    co_await ShowFlame();
    co_await At(23);
    Say("s_story_rank0_1", "cutscene3"_sound);
    co_await At(26.5);
    Say(nullptr, "cutscene4"_sound);
    co_await ShowStar();

    co_await At(56.5);
    Say("s_story_rank0_4", "cutscene8"_sound, 0.5_s);
    co_await At(63.5);
    sun->SetActive(false);
    Darken(false);
    co_await At(65.5);
    Say("s_story_rank0_5", "cutscene9"_sound, 0.5_s);
    co_await At(68.5);
    EndTalk();
}

// The semblance turns into a candle's flame, which goes out.
Routine BeyondIntroScript::ShowFlame() {
    co_await At(13.5);
    cinema().MinorEffect3(0.1_s);
    co_await ScaleTo(*ballholder, 0.001f, 0.3_s).Ease(InQuad);
    spark->Emit(60);
    flame->Play();
    Audio().PlaySfx("quantum"_sound, 0.1f);
    co_await At(16);
    Say("s_story_rank0b", "cutscene2"_sound);

    co_await At(18.2);
    float steady = std::exchange(flame->rate, 12.f);
    auto steadyLife = std::exchange(flame->lifetime, {0.8f, 1});
    flame->Emit(2);
    flame2->Play();
    smoke->Play();
    Audio().PlaySfx("extinguish"_sound);
    co_await At(20.25);
    flame->Stop();
    flame->rate = steady;
    flame->lifetime = steadyLife;
    co_await At(22);
    ScaleTo(*ballholder, 1, 0.8_s).Ease(OutBack);
}

Routine BeyondIntroScript::ShowStar() {
    constexpr float SWOLLEN = 4;   // leaves the line below free
    co_await At(30);
    ShowLine("");
    ScaleTo(*ballholder, 0.001f, 0.3_s).Ease(InQuad);
    cinema().MinorEffect3(0.15_s);
    Darken(true);
    co_await At(30.5);
    sun->SetActive(true);
    for (SceneObject* part : {sunSphere, sunFG, sunBG}) {
        part->SetScale(0.001f);
        ScaleTo(*part, 1, part == sunSphere ? 0.5_s : 0.25_s).Ease(OutQuad);
    }
    co_await At(32);
    Say("s_story_rank0_2", "cutscene5"_sound);

    co_await At(35);
    ScaleTo(*sun, SWOLLEN, 12_s).Ease(InQuad);
    Drive(*sun, 6_s, [this](float t) { PaintStar(Mix(YOUNG, GIANT, std::min(t * 1.25f, 1.f)), Mix(GLOW, GIANT, t)); });
    co_await At(41);
    ShowLine("");
    Drive(*sun, 6_s, [this](float t) {
        PaintStar(Mix(GIANT, Color::Hex(0x010000), std::min(2 * t, 1.f)), Mix(GIANT, CLEAR, std::min(t / 0.6f, 1.f)));
        sunSphere->Get<MeshRenderer>()->overrides.Set("_RimColor", Mix(GIANT, BLACK, t));
    });
    co_await At(43);
    flame->Play();
    co_await At(45);
    Say("s_story_rank0_2b", "cutscene6"_sound);
    co_await At(47.5);
    ShowLine("");

    co_await At(48);
    ScaleTo(*sun, 0.001f, 1.5_s).Ease(InQuad);
    embers->Emit(700);
    DriveValue(*embers, 1, 0, 18_s, [this](float speed) { embers->timeScale = speed; });
    Say("s_story_rank0_3", "cutscene7"_sound, 0.5_s);
    co_await At(55.5);
    flame->Stop();
    cinema().MinorEffect3(0.01_s);
    ScaleTo(*ballholder, 1, 0.8_s).Ease(OutBack);
}

void BeyondIntroScript::PaintStar(const Color& surface, const Color& glow) {
    sunSphere->Get<MeshRenderer>()->overrides.Set("_Color", surface);
    SetHaloColor(*sunFG, glow.Times(1.3f));
    SetHaloColor(*sunBG, glow.Times(0.4f));
}

// Fades the colours of the night sky and the dark edges of the picture out, or in again.
void BeyondIntroScript::Darken(bool isDark) {
    std::shared_ptr<Material> whole = Material::Find(SKY), sky = cinema().cam().sky = whole->Copy();
    Drive(*this, 2_s, [=](float t) {
        for (const char* part : {"_Deep", "_Low", "_High", "_Warm"})
            sky->properties.Set(part, Mix(whole->properties.GetColor(part), BLACK, isDark ? t : 1 - t));
    });
    float& vignette = cinema().cam().effects.vignette.strength;
    DriveValue(*this, vignette, isDark ? 0 : 0.7f, 4_s, [&vignette](float strength) {
        vignette = strength;
    }).InRealTime();
}

// -- Leaving

void BeyondIntroScript::CountTap() {
    constexpr int GROWS_FROM = 5, SKIPS_AT = 10;
    if (!skippingEnabled || !tapToSkip) return;
    if (++numOfClicks >= GROWS_FROM) ScaleTo(*ballholder, float(numOfClicks - GROWS_FROM + 1), 0.5_s);
    if (numOfClicks == SKIPS_AT) Skip();
}

void BeyondIntroScript::Skip() { UIManager::EnterBeyond(); }

void BeyondIntroScript::Boot() { cinema().BeyondIntroBoot(); }

}   // namespace game
