#include "achievements/secrets/SecretPlaces.h"

#include "achievements/narrator/NarratedObject.h"
#include "achievements/secrets/Armillary.h"
#include "achievements/secrets/FutureLifeTrigger.h"
#include "achievements/secrets/FutureSpaceTrigger.h"
#include "engine/animation/Animator.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

namespace {

// An object that answers every tap with its clip "OnSelect", and marks its achievement once it was tapped often enough.
class TapSecret final : public Component, public PointerClickHandler {
public:
    const char* key = "";
    int taps = 1;
    bool isCheckedAtOnce = false;
    std::function<void(bool isFound)> answer;

    void OnPointerClick(PointerEvent& event) override {
        if (event.isDragging || !event.IsPrimary()) return;
        touchCount = std::min(touchCount + 1, taps);
        bool isFound = touchCount == taps;
        if (isFound && isCheckedAtOnce) Achievement::MarkAndCheck(key);
        else if (isFound) Achievement::Mark(key);
        Get<Animator>()->Play("OnSelect", 0);
        answer(isFound);
    }

private:
    int touchCount = 0;
};

// The figure, the clips and the sound are named after the object.
TapSecret& MakeTappable(SceneObject& object, const char* key, Vector3 size) {
    AddFigure(object, "secrets/" + object.name).name = "figure";
    std::string name = "secret_" + object.name;
    AddAnimator(object, name);
    AddTouchBox(object, size);
    TapSecret& secret = object.Add<TapSecret>();
    secret.key = key;
    secret.answer = [name](bool) { AudioController::getSingleton().PlaySfx(name); };
    return secret;
}

void BuildTrain(SceneObject& object) {
    ParticleSystem& smoke = AddRising(object, "smoke", Color::Hex(0xe8ecef, 0.7f), 0.03f, false);
    smoke.object().SetPosition({0, 0.95f, 0.45f});
    smoke.duration = 1.5f;
    smoke.loops = false;
    TapSecret& train = MakeTappable(object, "achievement_choo_choo"_id, {0.7f, 1, 1.6f});
    train.taps = 6;
    train.answer = [&smoke](bool) {
        if (smoke.IsPlaying()) return;
        AudioController::getSingleton().PlaySfx("Choo_Choo"_sound);
        smoke.Play();
    };
}

void BuildLibrary(SceneObject& object) {
    ParticleSystem& spark = AddSparks(object, "spark", Color::Hex(0xffb347), 14, 1.6f);
    spark.object().SetPosition({0, 0.6f, 0.6f});
    ParticleSystem& fire = AddRising(object, "fire", Color::Hex(0xff7a2a), 0.55f, true);
    fire.object().SetPosition({0, 0.95f, 0});
    TapSecret& library = MakeTappable(object, "ach_great_library_fire"_id, {1.8f, 1.4f, 1.4f});
    library.taps = 11;
    library.answer = [&spark, &fire](bool isFound) {
        AudioController::getSingleton().PlaySfx("StarLootboxClick"_sound, float(engine::random().Range(0.2, 0.4)),
                                                0.5f);
        spark.Play();
        if (isFound && !fire.IsPlaying()) fire.Play();
    };
}

struct Simple {
    std::string_view name;
    const char* key;
    Vector3 size;
};
const Simple SIMPLE[] = {
    {"dolphin", "achievement_dolphins"_id, {0.8f, 1, 1.5f}},
    {"tropical", "achievement_tropical"_id, {1.4f, 1.5f, 1.2f}},
    {"galapagos", "achievement_galapagos"_id, {0.9f, 0.7f, 1.4f}},
    {"fossil", "achievement_fossil"_id, {1, 0.8f, 0.6f}},
    {"fox", "ach_tibet_fox"_id, {0.7f, 0.9f, 0.9f}},
    {"alpaca", "ach_alpaca"_id, {0.6f, 1.4f, 1}},
    {"dog", "ach_pet_the_dog"_id, {0.6f, 0.8f, 0.9f}},
    {"cat", "ach_pet_the_cat"_id, {0.6f, 0.8f, 0.8f}},
    {"mummy", "ach_mummy"_id, {0.7f, 0.5f, 1.3f}},
    {"trojan", "ach_trojan_soldier"_id, {0.8f, 1.9f, 1.6f}},
};

// Further figures of a secret, beside the one that has the secret's name.
const ModelParts PARTS[] = {
    {"secrets/armillary", {"secrets/armillary_ring"}},
    {"secrets/runner", {"secrets/track", "secrets/human", "secrets/augmented"}},
    {"secrets/rocket", {"secrets/launch_pad", "secrets/boosters"}},
    {"secrets/ach_halvard_1", {"secrets/narrator_bulb", "secrets/narrator_moon"}},
    {"secrets/ach_halvard_2", {"secrets/narrator_die", "secrets/narrator_moon"}},
    {"secrets/ach_halvard_3", {"secrets/narrator_stone", "secrets/narrator_moon"}},
    {"secrets/ach_halvard_4", {"secrets/narrator_tree", "secrets/narrator_moon"}},
    {"secrets/ach_halvard_5", {"secrets/narrator_kettle", "secrets/narrator_moon"}},
};

void Build(SceneObject& object) {
    const std::string& name = object.name;
    if (name == "train") return BuildTrain(object);
    if (name == "library") return BuildLibrary(object);
    if (name == "armillary") return ArmillaryTrigger::Build(object);
    if (name == "runner") return FutureLifeTrigger::Build(object);
    if (name == "rocket") return FutureSpaceTrigger::Build(object);
    if (name == "monolith") {
        MakeTappable(object, "ac_future_explore_secret"_id, {0.8f, 1.5f, 0.5f}).isCheckedAtOnce = true;
        return;
    }
    const Simple* simple = std::ranges::find(SIMPLE, name, &Simple::name);
    if (simple != std::end(SIMPLE)) MakeTappable(object, simple->key, simple->size);
    else LogError("[Achievements] There is no secret \"{}\"; its place stays empty", name);
}

}   // namespace

std::span<const std::string_view> AllSecrets() {
    static constexpr std::string_view ALL[] = {"dolphin",
                                               "tropical",
                                               "galapagos",
                                               "fossil",
                                               "fox",
                                               "alpaca",
                                               "dog",
                                               "cat",
                                               "mummy",
                                               "trojan",
                                               "library",
                                               "armillary",
                                               "train",
                                               "monolith",
                                               "runner",
                                               "rocket",
                                               "ach_halvard_1"_id,
                                               "ach_halvard_2"_id,
                                               "ach_halvard_3"_id,
                                               "ach_halvard_4"_id,
                                               "ach_halvard_5"_id};
    return ALL;
}

SceneObject& AddSecret(SceneObject& garden, std::string_view name, Vector3 place, float yaw, float scale) {
    BuildScope building;
    bool isNarrated = name.starts_with("ach_");
    SceneObject& object = isNarrated
                              ? NarratedObject::Add(garden, std::string(name), place + Vector3(0, 0.7f * scale, 0))
                              : garden.AddChild(std::string(name));
    if (!isNarrated) {
        object.SetPosition(place);
        Build(object);
    }
    object.SetRotation(Euler({0, yaw, 0}));
    object.SetScale(object.Scale() * scale);
    return object;
}

}   // namespace game
