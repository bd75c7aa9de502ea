/*
 * Shows the galaxy as one cloud of specks and keeps other star fields filled. In each frame
 * LoadMilkyway moves its visibility towards the product of the level's fade and the distance band,
 * reads the star file when that first rises above 0, and then hands opacity and size limits to the
 * renderer as overrides. Far_Starfield_Controller refills a particle field whose count is off,
 * with a seed that depends on its place in the list.
 */
#include "beyond/sky/looks/LoadMilkyway.h"

#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/looks/SkyMeshes.h"
#include "beyond/sky/rules/StarJsonConverter.h"
#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/base/RandomPlaces.h"
#include "engine/render/Particles.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

static const PropertyId COLOR("_Color"), VIEW_SIZES("_ViewSizes");

// -- The galaxy

std::vector<Speck> LoadMilkyway::ThinOut(std::span<const Vector3> stars, float cutOff) {
    constexpr int ONE_IN = 12;
    constexpr uint64_t SEED = 490523453;
    constexpr std::array<uint32_t, 7> COLORS = {0x9bb0ff, 0xaabfff, 0xcad7ff, 0xf8f7ff, 0xfff4ea, 0xffd2a1, 0xffcc6f};
    Random dice(SEED);
    std::vector<Speck> specks;
    int count = 0;
    for (const Vector3& star : stars) {
        // Written as a negation so that a position that is not a number is dropped as well. Only
        // stars within the cut-off are counted: 25 of them give three specks, the 1st, 13th and
        // 25th.
        if (!(glm::dot(star, star) <= cutOff * cutOff) || count++ % ONE_IN != 0) continue;
        Color color = Color::Hex(dice.Pick(COLORS));
        float left = dice.Chance(0.2) ? 1 : 1 - 0.9f * float(dice.Value());
        // The size stays 0 here, because it depends on the component's scale; InitOnce fills it
        // in.
        specks.push_back({star, 0, color.Times(left).Faded(left)});
    }
    return specks;
}

void LoadMilkyway::InitOnce() {
    constexpr float STAR_SIZE = 300000;
    std::optional<StarJsonConverter::Stars> positions;
    if (starFile.empty()) {
        LogError("WARN: regenerating starsfloat32x3 asset!");
        LogError("starPositions missing - no StarsData_Float32x3 asset assigned!");
    } else {
        positions = StarJsonConverter::ReadStarsData_Float32x3(starFile);
    }
    // Without positions an empty cloud is made. It still sets `cloud`, so OnFrame doesn't try
    // again in each frame.
    std::vector<Speck> specks = ThinOut(positions.value_or(StarJsonConverter::Stars()), cutOff);
    // The child is scaled up by `scale`, which this division cancels: at 3200000 a speck is
    // 0.09375 wide, or 300000 units of the engine.
    for (Speck& speck : specks) speck.size = STAR_SIZE / scale;
    starCount = specks.size();
    SceneObject& stars = object().AddChild("stars");
    stars.SetScale(scale);
    cloud = stars.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = MakeCloud(specks);
        renderer.materials = {Material::Find("sky stars")};
    });
}

Vector2 LoadMilkyway::ParticleSizes() const {
    bool isWide = UIManager::Orientation() == GameOrientation::Landscape;
    if (!enableParticleScaling) return {isWide ? 0.006f : 0.009f, 1};
    double far =
        Ramps::FadeIn(GameViewBeyondGarden::CalculateDistanceToOrigin(), particleWindowNearDist, particleWindowFarDist);
    float middle = glm::mix(particleWindowNearSize, particleWindowFarSize, float(far));
    // With a window of 1, a middle of 1 gives 0.5 to 1.5, and a middle of 0.1 gives 0 to 0.6, as
    // the lower end can't be negative.
    Vector2 sizes(std::max(middle - particleWindowSize / 2, 0.f), middle + particleWindowSize / 2);
    // Sizes are parts of the picture's height, which is its shorter side only in a wide window.
    return isWide ? sizes : sizes / 2.f;
}

void LoadMilkyway::OnFrame() {
    constexpr float LEVELS_A_SECOND = 0.1f;
    double seconds = clocks().RealDeltaTime();
    // A whole fade takes ten seconds, and turning back midway goes on from the value reached.
    levelFade = std::clamp(
        levelFade + float(seconds) * (skyState().starLevel >= 0 ? LEVELS_A_SECOND : -LEVELS_A_SECOND), 0.f, 1.f);
    visibility = Ramps::Approach(visibility, levelFade * float(band.At(GameViewBeyondGarden::CameraRadius())), seconds);
    if (!cloud && visibility > 0) InitOnce();
    if (!cloud) return;
    cloud->SetEnabled(visibility > 0);
    cloud->overrides.Set(COLOR, WHITE.WithAlpha(visibility * brightness));
    cloud->overrides.Set(VIEW_SIZES, Vector4(ParticleSizes(), 0, 0));
}

// -- Other stars

void Far_Starfield_Controller::UpdateStarfields(bool bForce) {
    uint64_t seed = 0;
    for (const Ref<ParticleSystem>& field : farStarfields) {
        // Counted before the null check, so that a missing field doesn't change the stars of those
        // after it.
        ++seed;
        if (!field) continue;
        field->object().SetActive(true);
        if (!bForce && std::ssize(field->Particles()) == field->most) continue;
        field->Stop(true);
        field->Seed(seed);
        // Particles that don't expire keep the count at `most`, so the check above skips the field
        // in later frames.
        field->lifetime = std::numeric_limits<float>::max();
        field->Emit(field->most);
        field->playsAtOnce = false;
        field->Pause();   // nothing in the field moves
    }
}

}   // namespace game
