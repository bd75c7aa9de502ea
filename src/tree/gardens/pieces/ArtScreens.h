#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/canvas/Pointers.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class SpriteRenderer;
struct Sprite;
}   // namespace engine

// A wall of screens that shows one programme after the other.
namespace game {

// One screen: its picture, and in front of it a layer which covers the picture between two programmes.
class ArtScreen final : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> sr, transSR;
    engine::Ref<engine::Animator> dodecAnim;   // moves an empty screen, until the first programme; null for none

    engine::Tween RestoreOrigScale(float delay, float dur) const;

    void OnCreate() override;

private:
    engine::Vector3 origScale{1};
};

// The pictures: small collections that belong together, and a broad pool of whole atlases.
class ArtScreenContentCatalog {
public:
    static constexpr int BROAD_POOL_CONTENT_ID = -1;
    struct Collection {
        std::string name;
        std::vector<std::string> sprites;   // paths of pictures
    };

    std::vector<Collection> curatedCollections;
    std::vector<std::string> broadContentGroups;
    int curatedSelectionWeight = 7, broadSelectionWeight = 23;

    int PickContentID() const;
    const engine::Sprite* GetRandomSprite(int contentID);   // null for a collection without pictures

    // --- Called by nobody today

    void InvalidateRuntimeCache() { broadSprites.reset(); }

private:
    const std::vector<const engine::Sprite*>& BroadPool();

    std::optional<std::vector<const engine::Sprite*>> broadSprites;
};

// Changes the programme of the screens below this object every few seconds, and at a tap.
class ArtScreenController final : public engine::Component, public engine::PointerClickHandler {
public:
    enum class Transition { BlackFade, WhiteFade, RainbowFade, ScaleOutFadeIn, VHSCut, BSOD, COUNT };
    enum class TransitionSequence {
        Simultaneous,
        Random,
        WaveUp,
        WaveDown,
        WaveLeft,
        WaveIn,
        WaveOut,
        WaveDiag,
        WaveDiag2,
        COUNT
    };
    enum class Mode { ContentFast, ContentBlackFades, ContentBlackFades2, ContentRainbow, Rainbows, Synthwave, COUNT };

    std::optional<ArtScreenContentCatalog> contentCatalog;
    const engine::Sprite *emptySprite = nullptr, *vhsSprite = nullptr, *bsodSprite = nullptr;
    std::vector<engine::Color> rainbowColors{engine::WHITE};
    engine::Ref<engine::SceneObject> center, corner;   // where the waves of a transition begin

    bool autoShuffle = false;   // the five fields below are chosen at random for each programme
    Transition transition = Transition::BlackFade;
    TransitionSequence outSequence = TransitionSequence::Simultaneous, inSequence = TransitionSequence::Simultaneous;
    Mode mode = Mode::ContentFast;
    int contentID = 0;
    // In seconds: the delay from one screen to the next, and how long each one's transition takes.
    float outDelayFactor = 0.2f, inDelayFactor = 0.2f, outTransDur = 0.5f, inTransDur = 0.5f;

    void TransitionOut();
    void TransitionIn();
    std::vector<ArtScreen*> OrderScreens(TransitionSequence sequence) const;
    const engine::Sprite* GetRandomSprite(int collectionID);

    void OnFrame() override;
    void OnDisable() override;
    void OnPointerClick(engine::PointerEvent&) override { transitionTimer = 0; }

private:
    engine::Tween Cover(ArtScreen& screen, engine::Duration delay);
    void StartMode(engine::SpriteRenderer& picture, size_t index);
    engine::Routine ChangeFast(engine::Ref<engine::SpriteRenderer> picture);
    engine::Routine ChangeInTheDark(engine::Ref<engine::SpriteRenderer> picture, float startDelay, float fadeTime);
    void Pulse(engine::SpriteRenderer& picture, engine::Color from, engine::Color to, float delay);

    std::vector<engine::Tween> transitionTweens;
    float transitionTimer = 0;
    bool missingCatalogReported = false;
};

}   // namespace game
