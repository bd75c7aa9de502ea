#pragma once

#include "beyond/sky/rules/Clouds.h"
#include "beyond/sky/rules/Ramps.h"
#include "beyond/sky/rules/SkyState.h"

namespace engine {
class MeshRenderer;
class ParticleSystem;
}   // namespace engine

namespace game {

// The stars of our galaxy, from a star file. They fade in and out with the camera's distance, and are never too small
// or too large on the screen.
class LoadMilkyway final : public engine::Component {
public:
    std::filesystem::path starFile;
    float cutOff = 100;      // stars further out in the file are dropped
    float scale = 3200000;   // how many units of the engine are one unit of the file
    Ramps::Band band;
    float brightness = 1;

    // The size of the stars on the screen, in heights of the picture, stays within a window whose place changes from
    // the near size to the far size.
    bool enableParticleScaling = true;
    float particleWindowSize = 1, particleWindowNearSize = 1, particleWindowFarSize = 0.1f;
    double particleWindowNearDist = 1, particleWindowFarDist = 1;

    // The galaxy fades while `level` is below 0.
    static void SetStarLevel(int level) { skyState().starLevel = level; }
    // Every 12th star within the cut-off, in the colours of the spectral classes. Each call answers the same stars.
    static std::vector<Speck> ThinOut(std::span<const engine::Vector3> stars, float cutOff);
    size_t StarCount() const { return starCount; }

    void OnFrame() override;

    // --- For tests and tools

    float Visibility() const { return visibility; }

private:
    void InitOnce();
    engine::Vector2 ParticleSizes() const;

    engine::Ref<engine::MeshRenderer> cloud;
    size_t starCount = 0;
    float levelFade = 1, visibility = 0;
};

// Keeps fields of stars filled, each with the same stars whenever it is filled anew.
class Far_Starfield_Controller final : public engine::Component {
public:
    std::vector<engine::Ref<engine::ParticleSystem>> farStarfields;

    void UpdateStarfields(bool bForce);
    void OnFrame() override { UpdateStarfields(false); }
};

}   // namespace game
