#pragma once

#include "beyond/rules/StarDatabase_Lootbox.h"
#include "engine/render/Particles.h"

namespace game {

class Shaker;

// A burning ball, for boxes and for panels that show a star.
engine::SceneObject& AddStarSphere(engine::SceneObject& parent, const engine::Color& color, float radius,
                                   const char* material = "burning star");

// A box of the Beyond, which is a star. Taps lead the star through three phases in which dust gathers and glows; then
// it explodes. A star of the first series is born by the explosion. A star of the second series is there from the
// start, and leaves a remnant. A last tap opens the box.
class Stars final : public engine::Component {
public:
    static Stars& Add(engine::SceneObject& parent, const std::string& id);

    void HandleClick(const engine::Vector3& clickedPos);   // ignored between two phases
    void PlayCollectSequenceBehindSummary();               // goes through all phases by itself, as fast as possible
    void AbortCollectSequence();                           // stops that sequence, and leaves the star as it is

    static constexpr float REACH = 3.4f;   // how far its dust lies around it

    const LootboxStarData& Data() const { return starData; }
    bool IsThereFromStart() const { return isSecondSeries; }
    int Phase() const { return phase; }
    bool IsReadyToOpen() const { return phase > EXPLOSION && (allowClicks || wasOpened); }
    bool WasOpened() const { return wasOpened; }

    engine::Event<> OnBorn, OnOpened;
    engine::Ref<Shaker> camShake;

private:
    static constexpr int EXPLOSION = 3;

    void Build();
    void BeginPhase();
    void ShakeBeforeExplosion() const;
    engine::Routine EndPhase();
    engine::Routine Explode();
    engine::Routine TapItself();
    void Collapse();
    void ShowRemnant();
    void Bounce();
    void Open();

    std::string id;
    bool isSecondSeries = false;
    LootboxStarData starData;
    engine::Color color, glow;
    int phase = 0, clickCount = 0;
    bool allowClicks = true, wasOpened = false;
    float size = 1;

    engine::SceneObject *starObj = nullptr, *sphere = nullptr, *core = nullptr, *starburst = nullptr;
    engine::ParticleSystem *outerDust = nullptr, *glowDust = nullptr, *endDust = nullptr, *clickDust = nullptr;
    engine::RoutineHandle autoCollect;
    engine::Tween bouncing;
};

}   // namespace game
