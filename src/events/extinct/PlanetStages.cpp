/*
 * Moves a planet picture through its list of stages, at once or as a fade of textures, tint and
 * clouds. SetTexture ends a running change and writes a stage's final look. UnlockTexture uses it
 * to set the starting point, then starts two tweens and a coroutine that takes the substages in
 * turn. `currentStage` names the target as soon as a fade begins, so OnDisable can jump straight
 * to its end.
 */
#include "events/extinct/PlanetStages.h"

#include "engine/canvas/Image.h"
#include "engine/render/Particles.h"
#include "engine/text/TextRenderer.h"
#include "items/NamesOfEvents.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

const PropertyId MAIN_TEX("_MainTex"), SEC_TEX("_SecTex"), BLEND("_Blend");
constexpr Duration CHANGE = 3_s;   // the time in which tint and clouds change

// The enum's value is the index, so this order must match CloudCover: Medium gives 1000.
float DensityOf(const LteStage& stage) { return std::array{0.f, 300.f, 1000.f, 5000.f}[size_t(stage.cloudCover)]; }

}   // namespace

void LteVisualController::OnEnable() {
    if (ui().fakeBloom) ui().fakeBloom->object().SetActive(bloomActive);
    cloudParticles->Emit(cloudParticles->most - int(cloudParticles->Particles().size()));
}

void LteVisualController::SetMaxCloud(float val) const {
    cloudParticles->most = int(std::nearbyint(val));
    // Enough new clouds to replace those that die: 1000 clouds that live at least 10 seconds need
    // at most 100 a second.
    cloudParticles->rate = val / cloudParticles->lifetime.least;
}

void LteVisualController::SetAgeText() const {
    if (!bottomText) return;
    const LteStage& stage = FindStage(currentStage);
    std::string span = fmt::format("{}-{}", MakeReadableMillions(int(stage.lastMillionYearsAgo)),
                                   MakeReadableMillions(int(stage.currentMillionYearsAgo)));
    bottomText->SetText(LocalizedUiText::Format(NamesOfEvents::YEARS_AGO, span));
}

void LteVisualController::SetTexture(int stageNum) {
    if (stageNum < 0 || stageNum >= int(stages.size()) || !renderer || !cloudParticles) return;
    fading.Stop();
    tinting.Cancel();
    clouding.Cancel();
    const LteStage& stage = FindStage(currentStage = stageNum);
    SetMaxCloud(DensityOf(stage));
    std::vector<Particle>& clouds = cloudParticles->Particles();
    clouds.resize(std::min(clouds.size(), size_t(cloudParticles->most)));
    // With the final texture in both slots, nothing of an interrupted fade shows through. A stage
    // needs at least one substage for back().
    for (PropertyId slot : {MAIN_TEX, SEC_TEX}) renderer->overrides.Set(slot, stage.substages.back().texture);
    renderer->overrides.Set(BLEND, 1.f);
    renderer->tint = cloudParticles->tint = stage.tint;
}

void LteVisualController::UnlockTexture(std::string_view itemKey) {
    auto own = std::ranges::find(stages, itemKey, &LteStage::unlockItemId);
    // An item of stage 3 shows stage 2 at once, and the code below then fades to 3.
    if (own != stages.end() && !itemKey.empty()) SetTexture(int(own - stages.begin()) - 1);
    if (currentStage + 1 >= int(stages.size())) return;
    const LteStage& stage = FindStage(++currentStage);

    clouding = DriveValue(*this, float(cloudParticles->most), DensityOf(stage), CHANGE,
                          [this](float density) { SetMaxCloud(density); })
                   .Delay(Duration::Seconds(stage.cloudShowDelay))
                   .InRealTime();
    tinting = Drive(*this, CHANGE, [this, from = renderer->tint, to = stage.tint](float t) {
        renderer->tint = cloudParticles->tint = Mix(from, to, t);
    });
    fading.Stop();
    fading = StartRoutine(Fade());
}

Routine LteVisualController::Fade() {
    const LteStage& stage = FindStage(currentStage);
    co_await Duration::Seconds(waitInterval + stage.startDelay);
    // The loop refers to the stage across its waits, so `stages` must not change during a fade.
    for (const LteSubstage& substage : stage.substages) co_await TriggerStage(substage);
}

Routine LteVisualController::TriggerStage(LteSubstage substage) const {
    Properties& picture = renderer->overrides;
    picture.Set(MAIN_TEX, picture.GetTexture(SEC_TEX));
    picture.Set(SEC_TEX, substage.texture);
    picture.Set(BLEND, 0.f);
    // By default the blend grows by 0.025 every 2 * 0.025 = 0.05 seconds. A step of 0 would never
    // end the loop.
    for (float blend = substage.blendStep; blend < 1; blend += substage.blendStep) {
        picture.Set(BLEND, blend);
        co_await Duration::Seconds(substage.animDuration * substage.blendStep);
    }
    co_await Duration::Seconds(substage.waitDuration);
    picture.Set(BLEND, 1.f);
}

}   // namespace game
