#pragma once

#include "core/SoundId.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Template.h"

namespace engine {
class ParticleSystem;
}

// Small things in the gardens of events that each do one thing, and save nothing.
namespace game {

// A creature that pays for a tap and answers it. One of every few taps is a jackpot.
class BonusTap final : public engine::Component, public engine::PointerClickHandler {
public:
    bool random = false;   // the number of taps to a jackpot is drawn once, from 1 to `tapsNeeded`
    int tapsNeeded = 5;
    double basePayoutBoost = 1.15, jackpotPayoutBoost = 5;
    std::string longMooSoundId, quickMooSoundId;

    void OnStart() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    int count = 0;
};

// A tap lets five drops fall from a spout.
class SpawnPourTea final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Vector3 spawn{0};
    engine::Template drop;

    void OnPointerClick(engine::PointerEvent& event) override;
};

class SpawnSteam final : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ref<engine::ParticleSystem> steam;
    int amountOfSteam = 8;

    void OnPointerClick(engine::PointerEvent& event) override;
};

// A press lets notes rise, with the next of its sounds; at most once a second.
class SpawnNotes : public engine::Component, public engine::PointerDownHandler {
public:
    engine::Ref<engine::ParticleSystem> notes;
    int amountOfNotes = 5;
    std::vector<std::string> soundClips;
    double DelayBeforeNextSFXTigger = 1;

    virtual void ButtonClicked();
    void OnPointerDown(engine::PointerEvent&) override { ButtonClicked(); }

private:
    size_t lastClipIndex = 0;
    std::optional<double> lastPlayed;   // in real time
};

// Adds a figure for every five pieces of a generator that the player owns, up to fifteen figures. The component counts
// one generator a frame, so that the figures come one by one.
class MathSpawn final : public engine::Component {
public:
    struct SpawnPair {
        std::string id;
        engine::Template go;
        int num = 0;
    };
    std::vector<SpawnPair> spawn;
    int MAX = 75;

    void Spawn();
    void OnFrame() override { Spawn(); }
};

// Now and then a prize floats across the garden, while the player is there to see it.
class Floater_Reward_Spawner_Event_Garden final : public engine::Component {
public:
    double minTimeSpawn = 60, maxTimeSpawn = 120;
    bool align = false;   // the prize is turned so that its right side points ahead
    engine::Ref<engine::SceneObject> reward;

    void SpawnReward();
    void OnFrame() override;

private:
    std::optional<double> timeLeft;
};

}   // namespace game
