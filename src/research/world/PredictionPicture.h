#pragma once

#include "core/SoundId.h"
#include "engine/render/Particles.h"

namespace game {

class ItemInfo;

// Shows on a tile that its item is only predicted so far. In a transfer the picture of the item leaves the tile: it
// swells and shrinks away while its glow brightens. A transfer runs on real time, one at a time.
class Node_FX_Ref final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> nodeFX;          // shown once the item is owned
    engine::Ref<engine::SpriteRenderer> prediction;   // if null, nothing happens
    engine::Ref<engine::SpriteRenderer> glow, lockedSprite;
    engine::Ref<engine::ParticleSystem> dissolveOutParticles;
    float chargeDuration = 1;
    float transferScale = 1.5f, chargedGlowScale = 2;
    engine::Color chargedGlowColor{2, 2, 2, 1};
    SoundId chargeSound = "QuantumCharge"_sound;

    // Adds a new child, with a picture of this size, its glow and its sparks.
    static Node_FX_Ref& AddTo(engine::SceneObject& tile, const engine::Sprite* picture, float size, int order = 0);

    void Initialize(const ItemInfo& owner);
    void Refresh(bool canAfford);
    static engine::Color Dim(const engine::Color& color);

    // Begins a transfer that the caller drives. `peakTime` is a part of the duration; progress runs from 0 to 1.
    void BeginTransfer(float duration, float peakTime);
    void SetTransferProgress(float progress);
    void SetChargeProgress(float progress);
    void EndTransfer();
    float TransferRemaining() const;   // in seconds

    void PlayCharge();

    void OnFrame() override;
    void OnDisable() override { EndTransfer(); }

    // --- For tests and tools

    void PlayLocalDissolve(float duration, float peakTime);   // the transfer charges and ends by itself

private:
    engine::Routine LocalDissolve();
    float SecondsTransferring() const;

    engine::Ref<const ItemInfo> item;
    engine::Color predictionColor, glowColor, lockedColor;
    engine::Vector3 predictionScale{1, 1, 1}, glowScale{1, 1, 1};
    engine::RoutineHandle dissolveRoutine;
    bool initialized = false, affordable = false, transferring = false;
    double transferStarted = 0;
    float transferDuration = 0, transferPeakTime = 0;
};

}   // namespace game
