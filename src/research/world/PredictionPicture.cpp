/*
 * Draws the picture of an item that the player doesn't own yet, dimmed while it can't be afforded,
 * and runs the transfer in which it swells and shrinks away. AddTo builds the parts, and
 * Initialize records their colours and scales as the resting look; without it BeginTransfer does
 * nothing. During a transfer OnFrame sets the scale from real time, while the caller sets the
 * charge and finishes with EndTransfer. PlayLocalDissolve does the caller's part in a routine.
 */
#include "research/world/PredictionPicture.h"

#include "engine/motion/Curve.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

Node_FX_Ref& Node_FX_Ref::AddTo(SceneObject& tile, const Sprite* picture, float size, int order) {
    SceneObject& holder = tile.AddChild("prediction");
    auto addPicture = [&](const char* name, const Sprite* sprite, const Color& color, int above) -> SpriteRenderer& {
        return holder.AddChild(name).Add<SpriteRenderer>([&](SpriteRenderer& added) {
            added.SetSprite(sprite);
            added.SetSize(Vector2(size));
            added.SetColor(color);
            added.order = order + above;
        });
    };
    return holder.Add<Node_FX_Ref>([&](Node_FX_Ref& effect) {
        effect.prediction = addPicture("picture", picture, Look::IDEAS, 1);
        // Drawn one order below the picture, so it shows around it and not over it.
        effect.glow = addPicture("glow", picture, Look::IDEAS.WithAlpha(0.5f), 0);
        effect.glow->material = Material::Find("halo");
        effect.glow->object().SetScale(1.6f);
        // The glow moves with the picture.
        effect.glow->object().SetParent(&effect.prediction->object(), Place::Drop);
        effect.dissolveOutParticles = holder.AddChild("sparks").Add<ParticleSystem>([&](ParticleSystem& sparks) {
            sparks.order = order + 1;
            sparks.playsAtOnce = sparks.isInWorld = false;
            sparks.source = ParticleStyle::Source::Disc;
            sparks.extent.x = size * 0.5f;
            sparks.rate = 40;
            sparks.speed = {size * 0.2f, size * 0.8f};
            sparks.size = {size * 0.06f, size * 0.2f};
            sparks.lifetime = {0.5f, 1.1f};
            sparks.color = {{0, WHITE}, {0.4f, Look::IDEAS}, {1, Look::IDEAS.WithAlpha(0)}};
        });
    });
}

void Node_FX_Ref::Initialize(const ItemInfo& owner) {
    item = owner;
    // The resting look is taken on the first call only. Later the picture may be dimmed, and a
    // second reading would make the dimmed colour the normal one.
    if (!std::exchange(initialized, true)) {
        if (prediction) predictionColor = prediction->GetColor(), predictionScale = prediction->object().Scale();
        if (glow) glowColor = glow->GetColor(), glowScale = glow->object().Scale();
        if (lockedSprite) lockedColor = lockedSprite->GetColor();
    }
    if (dissolveOutParticles) dissolveOutParticles->Stop(true);
    Refresh(false);
}

// Half the brightness without any hue, at the same alpha: white becomes a grey of 0.5.
Color Node_FX_Ref::Dim(const Color& color) {
    float grey = color.Grey() * 0.5f;
    return {grey, grey, grey, color.a};
}

void Node_FX_Ref::Refresh(bool canAfford) {
    affordable = canAfford;
    if (!item || !prediction) return;
    // A transfer keeps the picture visible although the item may be bought by now. Otherwise it
    // takes an item that was never bought and of which none is owned.
    bool isOwned = item->OwnsAnyAmountOf(), show = transferring || (item->TimesBought() <= 0 && !isOwned);
    prediction->object().SetActive(show);
    if (!transferring) {
        prediction->SetColor(affordable ? predictionColor : Dim(predictionColor));
        if (glow) glow->SetColor(affordable ? glowColor : Dim(glowColor));
    }
    if (lockedSprite) lockedSprite->SetColor(show ? BLACK : lockedColor);
    if (nodeFX) nodeFX->SetActive(!show && isOwned);
}

// -- The transfer

float Node_FX_Ref::SecondsTransferring() const { return float(clocks().RealTime() - transferStarted); }

// Zero means that no transfer runs, or that its time is up and EndTransfer hasn't been called yet.
float Node_FX_Ref::TransferRemaining() const {
    return transferring ? std::max(transferDuration - SecondsTransferring(), 0.f) : 0;
}

// A call during a transfer is ignored, so the first one keeps its timing. The lower limit on the
// duration and the clamp on the peak keep the later divisions away from zero.
void Node_FX_Ref::BeginTransfer(float duration, float peakTime) {
    if (!initialized || !prediction || transferring) return;
    // Set before the calls below: SetTransferProgress returns at once without it, and Refresh
    // would hide the picture of an item that is already bought.
    transferring = true;
    transferStarted = clocks().RealTime();
    transferDuration = std::max(duration, 0.01f);
    transferPeakTime = std::clamp(peakTime, 0.01f, 0.99f);
    SetTransferProgress(0);
    SetChargeProgress(0);
    Refresh(affordable);
    AudioController::getSingleton().PlaySfx("EntropyBurst"_sound);
    if (!dissolveOutParticles) return;
    for (ParticleSystem* particles : dissolveOutParticles->object().GetAllInChildren<ParticleSystem>()) {
        particles->usesRealTime = true;
        particles->Play();
    }
}

void Node_FX_Ref::OnFrame() {
    if (transferring) SetTransferProgress(SecondsTransferring() / transferDuration);
}

// With transferScale 1.5 and a peak at 0.5, the factor goes from 1 to 1.5 in the first half and
// from 1.5 to 0 in the second. Both branches meet at transferScale, so there is no jump.
void Node_FX_Ref::SetTransferProgress(float progress) {
    if (!transferring || !prediction) return;
    float factor = progress <= transferPeakTime
                       ? std::lerp(1.f, transferScale, Smooth(progress / transferPeakTime))
                       : transferScale * (1 - Smooth((progress - transferPeakTime) / (1 - transferPeakTime)));
    prediction->object().SetScale(predictionScale * factor);
}

void Node_FX_Ref::SetChargeProgress(float progress) {
    float charge = Smooth(progress);
    if (prediction) prediction->SetColor(Mix(predictionColor, WHITE, charge));
    if (!glow) return;
    glow->SetColor(Mix(glowColor, chargedGlowColor, charge));
    // The glow is a child of the picture, so this growth comes on top of the swelling that the
    // transfer gives to both.
    glow->object().SetScale(glowScale * std::lerp(1.f, chargedGlowScale, charge));
}

void Node_FX_Ref::EndTransfer() {
    dissolveRoutine.Stop();
    transferring = false;
    // Before Initialize the stored scales are still 1, and writing them back, for instance when
    // the tile is disabled early, would lose the size that the glow was built with.
    if (initialized && glow) glow->object().SetScale(glowScale);
    if (initialized && prediction) prediction->object().SetScale(predictionScale);
    if (dissolveOutParticles) {
        for (auto* particles : dissolveOutParticles->object().GetAllInChildren<ParticleSystem>(Inactive::Include))
            particles->Stop(true);
    }
    // Runs after `transferring` is cleared, so it can restore the resting colours and hide the
    // picture if the item is now owned.
    Refresh(affordable);
}

void Node_FX_Ref::PlayCharge() {
    // Has no effect if a transfer already runs. From LocalDissolve, which starts during one,
    // PlayCharge therefore just adds the sound.
    BeginTransfer(3, 0.5f);
    if (chargeSound) AudioController::getSingleton().PlaySfx(chargeSound);
}

void Node_FX_Ref::PlayLocalDissolve(float duration, float peakTime) {
    if (!IsActive() || dissolveRoutine.IsRunning()) return;
    BeginTransfer(duration, peakTime);
    dissolveRoutine = StartRoutine(LocalDissolve());
}

Routine Node_FX_Ref::LocalDissolve() {
    PlayCharge();
    while (TransferRemaining() > 0) {
        // The charge has its own clock: with the default chargeDuration of 1, it reaches 1 after
        // one second, a third of the way through a transfer of three.
        SetChargeProgress(SecondsTransferring() / std::max(chargeDuration, 0.01f));
        co_await NextFrame{};
    }
    EndTransfer();
}

}   // namespace game
