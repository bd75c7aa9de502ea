#pragma once

#include "beyond/rules/StarDatabase_Lootbox.h"
#include "engine/render/Particles.h"

namespace game {

class Shaker;

// What burns in boxes and on panels that show a star.
engine::SceneObject& AddStarSphere(engine::SceneObject& parent, const engine::Color& color, float radius,
                                   const char* material = "burning star");

// The star that a box of the Beyond is. Taps lead it through three phases in which dust gathers and glows, and then it
// explodes. One of the first series is born by that; one of the second was there before, and leaves its remnant. A last
// tap opens it.
class Stars final : public engine::Component {
public:
    static Stars& Add(engine::SceneObject& parent, const std::string& id);

    void HandleClick(const engine::Vector3& clickedPos);   // ignored while it passes from one phase to the next
    void PlayCollectSequenceBehindSummary();               // it taps itself, as fast as it can
    void AbortCollectSequence();                           // it stays as it is

    const LootboxStarData& Data() const { return starData; }
    int Phase() const { return phase; }
    bool IsReadyToOpen() const { return phase > EXPLOSION && (allowClicks || wasOpened); }
    bool WasOpened() const { return wasOpened; }

    engine::Event<> OnBorn, OnOpened;
    engine::Ref<Shaker> camShake;

private:
    static constexpr int EXPLOSION = 3;

    void Build();
    void BeginPhase();
    engine::Routine EndPhase();
    engine::Routine Explode();
    engine::Routine TapItself();
    engine::Routine Collapse();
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
